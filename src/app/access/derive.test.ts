import { describe, expect, test } from "vitest";
import { hasViewAccess } from "@/data/access";
import type { Thing } from "@/data/records";
import { getAppKind, isGenericApplication, mapThingsList, needsComplianceBanner } from "./derive";

const thingsOf = (...categories: number[]): Thing[] =>
  categories.map((category, id) => ({ id, name: `Thing ${id}`, category }));

test.each([
  ["no things", [], "dg"],
  ["a compressor first", [73, 18], "compressor"],
  ["a generator first", [18, 73], "dg"],
  ["a fuel tank first, no compressor", [71], "dg"],
  ["a fuel tank first, with a compressor", [71, 73], "compressor"],
  ["a vehicle first", [76, 18], "fleet"],
  ["a category without a kind of its own", [89], "dg"],
])("kind of application: %s", (_name, categories, kind) => {
  expect(getAppKind(thingsOf(...categories))).toBe(kind);
});

test.each([
  ["generators of an ordinary customer", 3001, 16, [18], false],
  ["generators of a customer with several sites", 1381, 16, [18], true],
  ["the brand's own air-quality monitor", 3001, 16, [18, 89], true],
  ["a partner's customers' vehicles", 1100, 17, [67], false],
  ["a listed customer without things", 1381, 16, [], false],
])("generic application: %s", (_name, client_id, application_id, categories, generic) => {
  expect(isGenericApplication({ client_id, application_id }, thingsOf(...categories))).toBe(generic);
});

test("a partner's things tell whether any sends data, and their categories in order", () => {
  const things = thingsOf(73, 18, 73);
  things[2]!.is_iot_enabled = 1;
  expect(mapThingsList({ things })).toEqual({ is_iot_enabled: true, availableThingCats: [73, 18] });
  expect(mapThingsList({})).toEqual({ is_iot_enabled: false, availableThingCats: [] });
});

test("the compliance banner stands over pollution stations, but not for the brand that has none", () => {
  const facts = {
    application_id: 16,
    vendor_id: 1100,
    isGenericApp: true,
    things_list: { things: thingsOf(22) },
  };
  expect(needsComplianceBanner(facts)).toBe(true);
  expect(needsComplianceBanner({ ...facts, vendor_id: 1819 })).toBe(false);
  expect(needsComplianceBanner({ ...facts, things_list: { things: thingsOf(67) } })).toBe(false);
  // A camera beside no station reports nothing.
  expect(needsComplianceBanner({ ...facts, things_list: { things: thingsOf(44) } })).toBe(false);
});

describe("view access", () => {
  test.each([
    ["everything granted", "*", ["View:View"], true],
    ["everything granted, nothing asked", "*", [], false],
    ["one of two granted", ["View:View"], ["DDS:DDS", "View:View"], true],
    ["another one granted", ["View:View"], ["DDS:DDS"], false],
    ["nothing loaded yet", undefined, ["View:View"], false],
  ] as const)("%s", (_name, granted, keys, allowed) => {
    expect(hasViewAccess(granted as never, [...keys])).toBe(allowed);
  });
});
