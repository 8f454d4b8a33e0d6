import { expect, test } from "vitest";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import { knownPlaceOf } from "./pointers";

const there = { lat: 18.91, long: 73.321 };

test.each([
  ["a generator where it was set up", Category.generator, there, "Karjat"],
  ["one that has left", Category.generator, { lat: 18.99, long: 73.11 }, "18.9900000, 73.1100000"],
  // The platform may keep the last position of a vehicle as its own.
  ["a vehicle", Category.vehicle, there, "18.9100000, 73.3210000"],
  ["a vehicle without satellites", Category.vehicle, { lat: 0, long: -1 }, "Karjat"],
])("without the place service, the place of %s", (_name, category, data, place) => {
  const thing: Thing = { id: 7, name: "", category, address: "Karjat", latitude: 18.91, longitude: 73.32 };
  expect(knownPlaceOf(thing, { thing_id: 7, time: 1, data })).toBe(place);
});
