import { afterEach, expect, test, vi } from "vitest";

const screenWidth = window.innerWidth;
afterEach(() => void (window.innerWidth = screenWidth));

const stations = [21, 22, 23];
const accessories = [44, 85];
const generic = [...stations, ...accessories, 45, 67, 69, 74, 76, 77, 79, 80, 83, 86];

const onDesk = {
  "map-view": [18, 45, 67, 69, 71, 73, 74, 76, 77, 78, 79, 80, 81, 82],
  dashboard: [18, 42, 71, 73],
  "real-time": [18, 69, 73, 78, 79, 80, 81, 82, 83, 86],
  "detailed-view": [18, ...stations, ...accessories, 45, 69, 73, 78, 79, 80, 81, 82, 83, 86],
  "panel-view": [18, 71, 73, 78, 81, 82, ...generic],
  "asset-dashboard": [18, 86],
  "trip-view": [18, 67, 76],
  reports: [18, 42, 71, 73, ...generic],
};
const onPhone = {
  ...onDesk,
  "map-view": [18, 71, 73, 78, 81, 82, ...generic],
  "real-time": [18, 73, 78, 81, 82],
  "detailed-view": [18, 73, 78, 81, 82],
  "panel-view": [18, 71, 73, 78, 81, 82],
  "asset-dashboard": [18],
};

const inOrder = (ids: number[]) => ids.toSorted((one, other) => one - other);
const sorted = (lists: Record<string, number[]>) =>
  Object.fromEntries(Object.entries(lists).map(([name, ids]) => [name, inOrder(ids)]));

test.each([
  ["a desk", 1440, onDesk],
  ["a phone", 390, onPhone],
])("the kinds of things in each of a partner's views on %s", async (_name, width, lists) => {
  vi.resetModules();
  window.innerWidth = width;
  const { viewThingCategories } = await import("../access/views");
  expect(sorted(viewThingCategories())).toEqual(sorted(lists));
});

test("each kind of things is in the lists of what its customers can do with it", async () => {
  const { accessoryCategories, categoriesWhere, isInHub, stationCategories } = await import("./kinds");
  const { genericThingCategories } = await import("../access/views");
  expect(
    sorted({
      stationCategories,
      accessoryCategories,
      genericThingCategories,
      genericForCustomers: categoriesWhere(({ isGeneric }) => isGeneric),
      inHub: Array.from({ length: 100 }, (_, id) => id).filter(isInHub),
      beginsOnMap: categoriesWhere(({ beginsOnMap }) => beginsOnMap),
    }),
  ).toEqual(
    sorted({
      stationCategories: stations,
      accessoryCategories: accessories,
      genericThingCategories: generic,
      genericForCustomers: [...generic, 43, 89],
      inHub: [...generic, 18, 42, 71, 73, 78],
      beginsOnMap: [67, 71, 74, 76, 77],
    }),
  );
  // Here the order counts.
  expect(categoriesWhere(({ isListedFirst }) => isListedFirst)).toEqual([21, 22, 23, 86, 44, 85]);
});
