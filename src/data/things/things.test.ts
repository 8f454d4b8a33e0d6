import { expect, test, vi } from "vitest";
import { getThingCategoryDetails } from "../endpoints/things";
import type { FormSection, Thing } from "../records";
import { hasRemoteControl, hasRemoteLock } from "./controls";
import {
  getFuelChamberKeys,
  getOnlineOfflineStatus,
  getThingIcon,
  getThingMakeNames,
  getThingsOfCategory,
  isActiveStatus,
  sortParamsByOrder,
  sortThingsByCategoryPriority,
} from ".";

vi.mock("../endpoints/things", () => ({ getThingCategoryDetails: vi.fn() }));

const thingOf = (id: number, category: number): Thing => ({ id, name: `Thing ${id}`, category });

test("stations come before display boards, and these before all other things", () => {
  const things = [thingOf(1, 18), thingOf(2, 85), thingOf(3, 23), thingOf(4, 18), thingOf(5, 21)];
  expect(sortThingsByCategoryPriority({ things })).toBe(things);
  expect(things.map(({ id }) => id)).toEqual([5, 3, 2, 1, 4]);
  expect(sortThingsByCategoryPriority(null)).toBeUndefined();
});

test("parameters take the order of their category", () => {
  const category = {
    parameter_details: [
      { key: "temp", order: 0 },
      { key: "fuel", order: 2 },
      { key: "rnhr", order: 1 },
    ],
  };
  const parameters = ["temp", "volt", "fuel", "rnhr"].map((key) => ({ key }));
  expect(sortParamsByOrder(category, parameters)).toBe(parameters);
  expect(parameters.map(({ key }) => key)).toEqual(["rnhr", "fuel", "temp", "volt"]);
  expect(category.parameter_details.map(({ key }) => key)).toEqual(["rnhr", "fuel", "temp"]);
  expect(sortParamsByOrder(undefined, parameters).map(({ key }) => key)).toEqual([
    "rnhr",
    "fuel",
    "temp",
    "volt",
  ]);
  expect(sortParamsByOrder(category, null)).toEqual([]);
});

test("picks the things of a category", () => {
  const things = [thingOf(7, 71), thingOf(1, 18), thingOf(8, 71)];
  expect(getThingsOfCategory({ things }, 71)).toEqual({
    filteredThingWithFuelTankThingIds: [7, 8],
    totalThings: [things[0], things[2]],
  });
  expect(getThingsOfCategory(null, 71).totalThings).toEqual([]);
});

test.each([
  ["3", ["fuel_c3", "fuel", "fuel_c1", "fuel_c4"], ["fuel_c1", "fuel_c3"]],
  [undefined, ["fuel_c1"], []],
])("fuel chambers of %s", (number_of_chambers, keys, chambers) => {
  const parameters = keys.map((key) => ({ key, name: key }));
  expect(
    getFuelChamberKeys({ ...thingOf(1, 74), thing_details: { number_of_chambers }, parameters }),
  ).toEqual(chambers);
});

test("a machine is started or locked from afar only where it is set up for that", () => {
  const setUp = [
    { is_start_stop_control_enabled: "enable" },
    { is_lock_unlock_control_enabled: "enable" },
    {},
  ];
  const machines = setUp.map((thing_details) => ({ ...thingOf(1, 18), thing_details }));
  expect(machines.map(hasRemoteControl)).toEqual([true, false, false]);
  expect(machines.map(hasRemoteLock)).toEqual([false, true, false]);
});

test("a stopped machine is online", () => {
  expect(["1", "0", "", "2", undefined].map(getOnlineOfflineStatus)).toEqual([
    "online",
    "online",
    "online",
    "offline",
    "offline",
  ]);
});

test("who is neither inactive nor archived counts as active", () => {
  const states = ["active", undefined, "trial", "inactive", "archived"];
  expect(states.map(isActiveStatus)).toEqual([true, true, true, false, false]);
});

test("only the air-quality brand has a picture of its own, and only for its stations", () => {
  const iconOf = (category: number, vendor_id: number) =>
    getThingIcon({ ...thingOf(1, category), thing_category_icon: "kind.svg" }, vendor_id);
  expect([iconOf(22, 1819) === "kind.svg", iconOf(22, 1100), iconOf(18, 1819)]).toEqual([
    false,
    "kind.svg",
    "kind.svg",
  ]);
});

test("makes come from the first section with items only", async () => {
  const make = { name: "make", data: [{ value: 3, name: "Corvane" }] };
  const withSections = (...sections: FormSection[]) =>
    vi
      .mocked(getThingCategoryDetails)
      .mockResolvedValueOnce({ status: "success", thing_category_details: { sections } });

  withSections({}, { form_items: [{ name: "model" }, make] });
  expect(await getThingMakeNames(1, 16, 18)).toEqual({ 3: "Corvane" });
  const asked = { client_id: 1, application_id: 16, category_id: 18 };
  expect(vi.mocked(getThingCategoryDetails).mock.lastCall).toEqual([asked]);
  withSections({ form_items: [{ name: "model" }] }, { form_items: [make] });
  expect(await getThingMakeNames(1, 16, 18)).toEqual({});
  vi.mocked(getThingCategoryDetails).mockResolvedValueOnce({ status: 403 });
  await expect(getThingMakeNames(1, 16, 18)).rejects.toThrow("Unable to load data!");
});
