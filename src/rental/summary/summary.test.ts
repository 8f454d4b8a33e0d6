import { expect, test } from "vitest";
import type { Mission, RentalOrder } from "@/data/records";
import { setUserZone, toIsoTime } from "@/data/time";
import { criticalKpiGraphFunction } from "./daily-graph";
import { getActivityData } from "./load";
import { runFigures } from "./run-figures";
import { getFromUptoTime, requestsOf } from "./windows";

setUserZone("UTC");
const DAY = 86_400;
const day = (count: number) => (20_000 + count) * DAY;
const things = [
  { id: 1, start_time: day(-40), end_time: day(-25) },
  { id: 2, start_time: day(-15) },
];
const order = (
  rent_status: RentalOrder["rent_status"],
  from: number,
  upto?: number,
  more = {},
): RentalOrder => ({
  order_id: 1,
  rent_status,
  start_date: day(from),
  end_date: upto === undefined ? 0 : day(upto),
  things,
  ...more,
});

test.each<[string, RentalOrder, number | undefined, number[] | undefined]>([
  ["an ongoing rental", order("ongoing", -10, 20), undefined, [-10, 0]],
  ["a long one", order("ongoing", -50), undefined, [-30, 0]],
  ["a long completed one", order("completed", -55, -10), undefined, [-40, -10]],
  ["a generator that went back early", order("ongoing", -40), 1, [-40, -25]],
  ["a generator of a completed one", order("completed", -40, -10), 2, [-15, -10]],
  [
    "one cancelled before its start",
    order("cancelled", -9, -2, { update_time: day(-12) }),
    undefined,
    undefined,
  ],
  ["an open one that was cancelled", order("cancelled", -9), undefined, undefined],
  ["an upcoming one", order("upcoming", 3, 9), undefined, undefined],
])("the window of %s never reaches into the next renter's time", (_name, rental, thing_id, days) =>
  expect(getFromUptoTime(rental, thing_id, day(0))).toEqual(days?.map(day)),
);

test("generators with times of their own are asked for within those", () => {
  const range: [number, number] = [day(-20), day(0)];
  expect(requestsOf(order("ongoing", -40), undefined, range)).toEqual([
    { things: [2], range: [day(-15), day(0)] },
  ]);
});

const run = (start: number, sums?: Record<string, number>, hasEnded = true): Mission => ({
  Id: start,
  Devices: ["1"],
  StartDate: toIsoTime(day(start)),
  EndDate: hasEnded ? toIsoTime(day(start) + 3600) : "NA",
  Details: sums && {
    aggregate_data: Object.fromEntries(Object.entries(sums).map(([key, sum]) => [key, { sum }])),
  },
});

test("each finished run has its own figures, and blanks for what wasn't measured", () => {
  const runs = runFigures([
    run(1, { rnhr: 450_180 }),
    run(2),
    run(3, { calculated_runhour: 28_800, fuel_consumption: 4, enrg: 10 }),
    run(4, { rnhr: 60 }, false),
  ]);
  expect(
    runs.map((one) => [one.id, one.runhour, one.fuel_consumed, one.energy_per_fuel, one.mileage]),
  ).toEqual([
    [1, "08 : 00 Hr", "4 Litre", "2.50 KWh/L", "2 Hr/L"],
    [3, "125 : 03 Hr", "", "", ""],
  ]);
});

test("a day's values stay on their day when the rental begins at noon", () => {
  const row = (thing_id: number) => ({
    thing_id,
    time: day(1),
    parameter_values: { calculated_runhour: { sum: 3600 } },
  });
  const { series_data } = criticalKpiGraphFunction([row(1), row(2)], [1, 2], [day(0) + DAY / 2, day(1) + 60]);
  expect(series_data![0]).toMatchObject({
    data: [
      [day(0) * 1000, 0],
      [day(1) * 1000, 2],
    ],
  });
});

test("of very many violations the newest are listed", () => {
  const events = Array.from({ length: 600 }, (_, at) => ({
    type: 1,
    entity_id: "1",
    generated_at: at,
    message: "Hot at 9",
  }));
  const listed = getActivityData(events, 1);
  expect([listed.length, listed[0].generated_at, listed[0].event]).toEqual([500, 599, "Hot"]);
});
