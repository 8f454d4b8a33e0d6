import { expect, test } from "vitest";
import type { ThingCategory, ThingInfo } from "@/data/records";
import { handleSelectAll } from "../assets/ticks";
import { withFields } from "../editor/draft/changes";
import { withMachine } from "../editor/draft/machine";
import { keysOf } from "../shared/catalogue";
import { withParameterValues } from "../systems/edits";
import { setupOfEntries } from "../systems/system-entries";
import { withOwner } from "./GeneralSection";
import type { CustomerData } from "./load";
import {
  isInvalidLocation,
  problemOf,
  processData,
  recordOf,
  withDevices,
  withTemplateTicks,
} from "./mobile-draft";

const category = {
  id: 67,
  parameter_details: [{ key: "lat" }, { key: "long" }, { key: "speed" }],
} as ThingCategory;

const configurations = [
  {
    source_id: 5,
    system_details: [{ template_id: 143 }],
    parameters: [{ destination_key: "long" }, { destination_key: "lat", address: "4" }],
  },
];
const stored = {
  name: "Van",
  category: 67,
  customer_id: 1,
  latitude: 20,
  longitude: 85,
  thing_details: { make: "a" },
  configurations,
} as unknown as ThingInfo;

test("an untouched thing is saved as it is stored", () => {
  const more = {
    address: "Gate 2",
    vendor_id: 500,
    is_rental: 1,
    rented_to: 8,
    is_iot_enabled: 1,
    offline_timeout: 600,
  };
  expect(recordOf(processData({ ...stored, ...more }, category))).toEqual({
    ...more,
    name: "Van",
    latitude: 20,
    longitude: 85,
    category: 67,
    thing_templates: {},
    parameter_details: {},
    configurations,
    thing_details: { make: "a" },
  });
});

test("a device goes on recording what it did beside another one, and when it was taken out and picked again", () => {
  const draft = processData(stored, category);
  expect(recordOf(withDevices(draft, [5, 7])).configurations![0]).toEqual(configurations[0]);
  expect(recordOf(withDevices(withDevices(draft, []), [5]))).toEqual(recordOf(draft));
});

test("a second device of a new thing leaves the first one what was ticked for it", () => {
  const first = withDevices(processData(undefined, category), [5]);
  const ticks = handleSelectAll(first.choice.ticks, 5, "general", first.choice.catalogue);
  const both = withDevices({ ...first, choice: { ...first.choice, ticks } }, [5, 7]);
  const [own] = recordOf(both).configurations!;
  expect([own!.source_id, ...keysOf(own!.parameters!)]).toEqual([5, "speed", "lat", "long"]);
});

test("a device that takes another one's place can record what that one did", () => {
  const draft = withDevices(processData(stored, category), [7]);
  const { ticks, catalogue } = draft.choice;
  const choice = { ...draft.choice, ticks: handleSelectAll(ticks, 7, "general", catalogue) };
  const read = recordOf({ ...draft, choice }).configurations!.map(({ source_id, parameters }) => [
    source_id,
    ...keysOf(parameters!),
  ]);
  expect(read).toEqual([[7, "speed", "lat", "long"]]);
});

test("a changed address is saved, and its parameter keeps the rest", () => {
  const speed = { destination_key: "speed", address: "1", function_code: "3", name: "Own" };
  const own = [{ ...configurations[0]!, parameters: [speed] }];
  const draft = processData({ ...stored, configurations: own }, category);
  const shown = setupOfEntries(own, [], draft.choice.catalogue);
  expect(shown.systems["1"]!.param_values.general["speed"]).toMatchObject({ address: "1" });
  const edited = withParameterValues(shown, "1", "general", "speed", { address: "8" });
  expect(recordOf({ ...draft, systems: { 5: edited } }).configurations).toEqual([
    { ...own[0], parameters: [{ ...speed, address: "8" }] },
  ]);
});

test("the one location tick stands for both coordinates", () => {
  const empty = processData({ ...stored, configurations: [] }, category);
  const picked = { ...empty, choice: { ...empty.choice, devices: [7] } };
  expect(problemOf(picked)).toBe("Please select atleast one parameter for each device");
  const draft = withTemplateTicks(picked, { parameters: { general: ["long", "speed"] } });
  expect(keysOf(recordOf(draft).configurations![0]!.parameters!)).toEqual(["speed", "lat", "long"]);
});

test("a new generator of another customer keeps its type and its numbers, but not the former one's device", () => {
  const types = [{ id: 18 }, { id: 67 }];
  const data = {
    categories: types,
    typesOf: (customer: number) => (customer === 3 ? types.slice(1) : types),
    partnerOf: () => 11,
  } as unknown as CustomerData;
  const numbers = { engine_sl_no: "E1", genset_sl_no: "G1" };
  const begun = withOwner(processData(), data, 1, 18);
  const typed = withDevices({ ...begun, thing: withMachine(begun.thing, numbers) }, [7]);
  const next = withOwner(typed, data, 2);
  expect(recordOf(next)).toMatchObject({ category: 18, thing_details: numbers });
  expect(next.choice.devices).toEqual([]);
  const other = recordOf(withOwner(typed, data, 3));
  expect(other.category).toBe(67);
  expect(other.thing_details).not.toHaveProperty("engine_sl_no");
});

test("a generator can be added by its name alone, but with a device or a template it needs its ratings", () => {
  const entries = { customerName: 1, thingType: 18, thingName: "Roof", latitude: 20, longitude: 85 };
  const begun = processData();
  expect(problemOf(begun)).toBe("Mandatory Fields are not filled: Customer Name, Thing Type, Thing Name");
  const named = { ...begun, thing: withFields(begun.thing, { ...entries, is_iot_enabled: true }) };
  const lacking = "Mandatory Fields are not filled: KVA, Fuel Tank Capacity (L), DG Type";
  expect(problemOf(named)).toBeUndefined();
  expect(problemOf(withDevices(named, [7]))).toBe(lacking);
  expect(problemOf({ ...named, thing: withFields(named.thing, { thingTemplate: "201" }) })).toBe(lacking);
});

test.each([
  ["-20.5", "85", false],
  [0, 85, true],
  [91, 85, true],
  [20, 181, true],
  [20, undefined, true],
])("the place %s, %s is invalid: %s", (latitude, longitude, isInvalid) => {
  expect(isInvalidLocation({ latitude, longitude })).toBe(isInvalid);
});
