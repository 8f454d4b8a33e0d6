import { expect, test } from "vitest";
import type { Mission, Thing } from "@/data/records";
import { chambersOf, lifetimeDistanceOf, litresInTank, liveFiguresOf } from "./figures";
import { ongoingValuesOf, periodText, tripChoicesOf, tripFiguresOf, tripsOf } from "./vehicle-trips";

const rowOf = (data: Record<string, number>) => ({ thing_id: 7, time: 1000, data });
const tanker: Thing = {
  id: 7,
  name: "Tanker",
  category: 74,
  thing_details: { number_of_chambers: "4", capacity_c1: "2000", capacity_c4: 500 },
  parameters: ["fuel", "fuel_c1", "fuel_c2", "fuel_c4"].map((key) => ({ key, name: key, value: 55 })),
  latest_events: {
    tags: { "Fuel Filled C2": { data: { fuel_filled_c2: 1200 }, event_time: 1_700_000_000 } },
  },
};

test("each chamber has its own capacity and fill, and one that reports 0 is empty", () => {
  expect(chambersOf(tanker, rowOf({ fuel_c1: 0, fuel_c2: 80 }))).toMatchObject([
    { key: "fuel_c1", capacity: 2000, level: 0, filled: "NA", filledOn: undefined },
    { key: "fuel_c2", capacity: undefined, level: 80, filled: "1200.00 L" },
    { key: "fuel_c4", capacity: 500, level: 55 },
  ]);
  expect(litresInTank(tanker, rowOf({ fuel: 50 }))).toBeUndefined();
});

test.each([
  ["by its own counter", 90.4, "90"],
  ["by the sum of all distances where that is 0", 0, "12"],
])("a vehicle's life goes %s", (_, counted, value) => {
  const parameters = [
    { key: "lifetime_distance", name: "lifetime_distance", value: counted },
    {
      key: "distance_travelled",
      name: "distance_travelled",
      unit: "mi",
      aggregated_value: { lifetime: { sum: 12.9 } },
    },
  ];
  expect(lifetimeDistanceOf({ ...tanker, parameters })).toEqual({ value, unit: "mi" });
});

test("a live value of 0 is none, but for the fuel in a tank", () => {
  const thing = { ...tanker, parameters: ["vbat", "fuel"].map((key) => ({ key, name: key, value: 9 })) };
  expect(liveFiguresOf(thing, rowOf({ vbat: 0 }), []).map(({ value }) => value)).toEqual(["-", "-"]);
  expect(litresInTank({ ...thing, thing_details: { capacity: 200 } }, rowOf({ fuel: 0 }))).toBe(0);
});

test("trips are the vehicle's own, numbered from the oldest; an open one has no end", () => {
  const trip = (Id: number, EndDate: string, device = "7"): Mission => ({
    Id,
    StartDate: `2026-03-0${Id}T13:00:00Z`,
    EndDate,
    Devices: [device],
  });
  const ended = [1, 2].map((Id) => trip(Id, `2026-03-0${Id}T14:10:00Z`));
  const trips = tripsOf([...ended, trip(3, "NA"), trip(4, "NA", "8")], 7);
  const labels = (since?: number) => tripChoicesOf(trips, since).map(({ label }) => label);
  const before = ["Trip 1 (01 Mar, 13:00 - 01 Mar, 14:10)"];
  expect(labels(Date.parse("2026-03-04T15:30:00Z") / 1000)).toEqual([
    "Current Trip (04 Mar, 15:30 - Now)",
    "Last Trip (02 Mar, 13:00 - 02 Mar, 14:10)",
    ...before,
  ]);
  expect(labels()).toEqual([
    "Last Trip (03 Mar, 13:00 - Now)",
    "Trip 2 (02 Mar, 13:00 - 02 Mar, 14:10)",
    ...before,
  ]);
  expect(periodText(trips[0]!)).toBe("03 Mar 2026, 13:00 (00 : 00 Hr)");
  expect(ongoingValuesOf(tanker, rowOf({ trip_dist: 1 }), 1000).speed).toBeUndefined();
  // Sixty kilometres in an hour and a half.
  const underWay = { ...rowOf({ trip_dist: 60, trip_fuel_consumption: 8 }), time: 6400 };
  expect(ongoingValuesOf(tanker, underWay, 1000)).toEqual({ speed: 40, distance: 60, used: 8 });
  const electric = { ...underWay, data: { trip_dist: 60, trip_vbat_consumed: 11 } };
  expect(ongoingValuesOf({ ...tanker, category: 76 }, electric, 1000).used).toBe(11);
});

test("a vehicle that doesn't add up its trip itself has the platform's sums of the trip under way, and none of one that has ended", () => {
  const aggregate_data = {
    speed: { avg: 38 },
    distance_travelled: { sum: 19 },
    fuel_consumption: { sum: 3 },
    vbat_consumed: { sum: 11 },
  };
  const trip = { Id: 2, StartDate: "2026-03-02T10:00:00Z", Devices: ["7"], Details: { aggregate_data } };
  const told = (vehicle: Thing, EndDate: string) =>
    tripFiguresOf(vehicle, ongoingValuesOf(vehicle, rowOf({}), 1000, [{ ...trip, EndDate }]))
      .map(({ name, value, unit }) => [name, value, unit].join(" ").trim())
      .join(", ");
  expect(told(tanker, "NA")).toBe("Average Speed 38.00 km/hr, Distance 19.00 km, Fuel Consumed 3.00 L");
  expect(told({ ...tanker, category: 76 }, "NA")).toContain("Battery Consumed 11.00 %");
  // A sum that stands still beside a distance that goes on would be wrong.
  const electric = { ...tanker, category: 76 };
  const trips = [{ ...trip, EndDate: "NA" }];
  expect(ongoingValuesOf(electric, { ...rowOf({ trip_dist: 60 }), time: 4600 }, 1000, trips)).toEqual({
    speed: 60,
    distance: 60,
    used: undefined,
  });
  expect(told(tanker, "2026-03-02T11:00:00Z")).toBe("Average Speed NA, Distance NA, Fuel Consumed NA");
});
