import { expect, test } from "vitest";
import type { LatestRow } from "@/data/live";
import { ThingCategoryId as Category, type Thing } from "@/data/records";
import type { PinState } from "@/data/categories/pins";
import { thingPin } from "@/kit/maps/pictures";
import { knownPlaceOf, legendOf, pointersOf } from "./pointers";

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

const onLorry = { is_moving: 1, moving_start_time: 100 };

test.each<
  [string, status: string, data: LatestRow["data"], category: number, canMove: boolean, state: PinState]
>([
  ["runs", "1", {}, Category.generator, true, "running"],
  ["stands", "", {}, Category.generator, true, "stopped"],
  ["is silent", "2", {}, Category.generator, true, "notConnected"],
  ["is on a lorry", "", onLorry, Category.generator, true, "moving"],
  ["was lost on a lorry", "2", onLorry, Category.generator, true, "notConnected"],
  ["is on a lorry, where the page shows no ways", "1", onLorry, Category.generator, false, "running"],
  ["is a tank on a lorry", "1", onLorry, Category.fuelTank, true, "running"],
])("the pin of a machine that %s", (_name, status, data, category, canMove, state) => {
  const thing: Thing = {
    id: 7,
    name: "Mill",
    category,
    address: "Karjat",
    latitude: 18.9,
    longitude: 73.3,
    thing_details: { kva: 125 },
  };
  const row = { thing_id: 7, time: 1, data };
  const [pin] = pointersOf([7], [thing], [row], () => status, { canMove });
  expect(pin).toEqual({
    id: 7,
    lat: 18.9,
    lng: 73.3,
    hoverText: "Mill",
    kva: "(125 KVA)",
    is_moving: canMove && data === onLorry,
    moving_start_time: data === onLorry ? 100 : undefined,
    isDgOffline: status === "2",
    icon: thingPin(category, state),
  });
});

test.each<[string, LatestRow["data"], place: [lat: unknown, lng: unknown]]>([
  ["that was moved stands where it says that it is", { lat: "18.99", long: "73.11" }, [18.99, 73.11]],
  ["without a satellite fix stands where it was set up", { lat: -1, long: -1 }, [18.9, 73.3]],
  ["without a receiver stands where it was set up", { lat: 0, long: 0 }, [18.9, 73.3]],
])("the pin of a machine %s", (_name, data, place) => {
  const thing: Thing = { id: 7, name: "Mill", category: Category.generator, latitude: 18.9, longitude: 73.3 };
  const [pin] = pointersOf([7], [thing], [{ thing_id: 7, time: 1, data }], () => "1", { canMove: true });
  expect([pin!.lat, pin!.lng]).toEqual(place);
});

test.each([
  ["all_things", true, "Running Moving Stopped Not Connected"],
  ["all_things", false, "Running Stopped Not Connected"],
  ["switch_off", true, "Stopped Moving"],
  ["offline", true, "Not Connected"],
])(
  "under the tile %s, on a page that shows machines on lorries (%s), the map's legend has %s",
  (tile, canMove, names) => {
    expect(
      legendOf(tile, canMove)
        .map(({ name }) => name)
        .join(" "),
    ).toBe(names);
  },
);
