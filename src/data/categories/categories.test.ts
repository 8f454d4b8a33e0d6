import { expect, test } from "vitest";
import { ThingCategoryId } from "../records";
import { baseThingCategories, buildThingCategories, isPellmoraThing, isPellmoraVendor } from "./index";

test("every category that the application gives a meaning to is described once", () => {
  for (const isPellmora of [false, true]) {
    const ids = buildThingCategories(isPellmora).map((category) => category.id);
    expect(ids.sort()).toEqual(Object.values(ThingCategoryId).sort());
  }
});

test("changing a built list changes neither the next one nor the base", () => {
  const first = buildThingCategories(false);
  first[0]!.name = "Mine";
  first[0]!.pages!.map = false;
  first.push({ id: 1, name: "New" });
  expect(buildThingCategories(false)[0]).toEqual(baseThingCategories[0]);
  expect(baseThingCategories[0]!.name).not.toBe("Mine");
});

test("things of the Pellmora brand", () => {
  expect(["1819", 1819, 1820, undefined, ""].map(isPellmoraVendor)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  expect(isPellmoraThing(22, 1000)).toBe(false);
  expect(isPellmoraThing(22, "1819")).toBe(true);
  expect(isPellmoraThing(89, 1000)).toBe(true);
});
