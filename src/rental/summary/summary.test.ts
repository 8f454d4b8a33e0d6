import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getClientRentalOrders } from "@/data/endpoints/rental";
import { getClientThingsList } from "@/data/endpoints/things";
import { getThingRows } from "@/data/live";
import type { Mission, RentalOrder } from "@/data/records";
import {
  formatTime,
  instantOf,
  nearestDay,
  setCustomerZone,
  setUserZone,
  type TimeRange,
  toIsoTime,
} from "@/data/time";
import { shownDays } from "../rented-days";
import { criticalKpiGraphFunction } from "./daily-graph";
import { loadRentedDays, loadRentedRun, violationsOf } from "./load";
import { runFigures } from "./run-figures";
import { getFromUptoTime, requestsOf } from "./windows";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/live", { spy: true });

setUserZone("UTC");
const ids = { client_id: 1, application_id: 16 };
const HOUR = 3600;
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
  ["one that is overdue", order("ongoing", -10, -3), undefined, [-10, 0]],
  [
    "a generator of an overdue one",
    order("ongoing", -10, -3, { things: [{ id: 1, end_time: day(-3) }] }),
    1,
    [-10, 0],
  ],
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
  expect(requestsOf(order("ongoing", -40), undefined, [day(-20), day(0)])).toMatchObject([
    { things: [2], range: [day(-15), day(0)] },
  ]);
});

test.each([
  ["whole days", day(1), day(3) - 1, [24, 24]],
  ["begun at noon and closed at 9:20", day(1) + 12 * HOUR, day(3) + 9 * HOUR + 1200, [12, 24, 9]],
  ["within one day", day(1) + 8 * HOUR, day(1) + 11 * HOUR, [3]],
])(
  "of a set that never stops, a rental of %s counts its own hours alone",
  async (_name, from, upto, hours) => {
    vi.mocked(getThingRows).mockImplementation(async (_ids, [thing_id], [first, last], period) =>
      range(first - (first % period), last + 1, period).map((time) => ({
        thing_id,
        time,
        // Two litres an hour.
        parameter_values: { calculated_runhour: { sum: period }, fuel_consumption: { sum: period / 1800 } },
      })),
    );
    const rental = order("completed", 0, 0, {
      start_date: from,
      end_date: upto,
      billing_type: "uniform",
      things: [{ id: 1 }],
    });
    const rows = await loadRentedDays(ids, requestsOf(rental, undefined, [from, upto]));
    const drawn = (perHour: number) => hours.map((count, place) => [day(1 + place) * 1000, count * perHour]);
    expect(criticalKpiGraphFunction(rows, [1], [from, upto]).series_data).toMatchObject([
      { name: "Runhour", data: drawn(1) },
      { name: "Fuel Consumption", data: drawn(2) },
    ]);
    expect(vi.mocked(getThingRows).mock.lastCall![0]).toEqual(ids);
  },
);

test.each([
  ["Asia/Kolkata", "Asia/Kolkata"],
  ["Europe/London", "Asia/Kolkata"],
  ["America/New_York", "Asia/Kolkata"],
  ["Asia/Singapore", "Asia/Kolkata"],
  ["America/Los_Angeles", "Asia/Kolkata"],
])("who reads in %s sees each rented day of %s once, and whole", async (user, customer) => {
  setUserZone(user);
  setCustomerZone(customer);
  const dates = ["11", "12", "13", "14", "15", "16"];
  const midnights = dates.map((date) => instantOf(Date.parse(`2026-11-${date}T00:00:00Z`) / 1000, customer));
  vi.mocked(getThingRows).mockImplementation(async (_ids, [thing_id], [first, last], period) => {
    const times = period === DAY ? midnights.map(nearestDay) : range(midnights[0], midnights[5], HOUR);
    return times
      .filter((time) => time >= first && time <= last)
      .map((time) => ({ thing_id, time, parameter_values: { calculated_runhour: { sum: period } } }));
  });
  const span: TimeRange = [midnights[1], midnights[4] + 6 * HOUR];
  const request = { things: [1], range: span, rented: span };
  const rows = await loadRentedDays(ids, [request]);
  const { series_data } = criticalKpiGraphFunction(rows, [1], shownDays(span, span));
  const { data } = series_data![0] as { data: [number, number | null][] };
  expect(data.map(([at, hours]) => [formatTime(at / 1000, "DD HH:mm"), hours])).toEqual([
    ["12 00:00", 24],
    ["13 00:00", 24],
    ["14 00:00", 24],
    ["15 00:00", 6],
  ]);
  setUserZone("UTC");
  setCustomerZone();
});

test.each([
  ["within the rental", 1, [-12, -11], [-12, -11]],
  ["beyond its end", 1, [-12, -2], [-12, -10]],
  ["of the next renter", 1, [-5, -4], undefined],
  ["of somebody else's order", 9, [-12, -11], undefined],
])(
  "an address that names a run %s shows only what was rented",
  async (_name, order_id, [from, upto], days) => {
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [{ id: 2 }] } as never);
    vi.mocked(getClientRentalOrders).mockImplementation(async (_, { page_no }) => ({
      status: "success",
      data: {
        total_order_count: 26,
        orders: [order("completed", -40, -10, { order_id: page_no === 2 ? 1 : 5 })],
      },
    }));
    expect((await loadRentedRun(ids, order_id, 2, [day(from), day(upto)]))?.range).toEqual(days?.map(day));
  },
);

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
    run(0, { rnhr: 3600, fuel_consumption: 2, enrg: 5 }),
    run(1, { rnhr: 450_180 }),
    run(2),
    // Where the platform has calculated a figure as well, that one counts.
    run(3, {
      calculated_runhour: 28_800,
      rnhr: 28_900,
      fuel_consumption: 4,
      calculated_energy: 10,
      enrg: 11,
    }),
    run(4, { rnhr: 60 }, false),
  ]);
  expect(
    runs.map((one) => [one.id, one.runhour, one.fuel_consumed, one.energy_per_fuel, one.mileage]),
  ).toEqual([
    [1, "08 : 00 Hr", "4 Litre", "2.50 KWh/L", "2 Hr/L"],
    [3, "125 : 03 Hr", "", "", ""],
    [4, "01 : 00 Hr", "2 Litre", "2.50 KWh/L", "0.50 Hr/L"],
  ]);
});

test("a day's values stay on their day when the rental begins at noon, and a day without data is 0", () => {
  const row = (thing_id: number) => ({
    thing_id,
    time: day(1),
    parameter_values: { calculated_runhour: { sum: 3600 }, fuel_consumption: { sum: 4.5 } },
  });
  const { series_data } = criticalKpiGraphFunction([row(1), row(2)], [1, 2], [day(0) + DAY / 2, day(1) + 60]);
  const days = (first: number, second: number) => [
    [day(0) * 1000, first],
    [day(1) * 1000, second],
  ];
  expect(series_data).toMatchObject([
    { name: "Runhour", data: days(0, 2) },
    // Litres have a scale of their own.
    { name: "Fuel Consumption", data: days(0, 9), yAxis: 1 },
  ]);
});

test("without any data there is nothing to draw, rather than machines that stood still", async () => {
  vi.mocked(getThingRows).mockResolvedValue([]);
  const span: TimeRange = [day(1) + 12 * HOUR, day(3)];
  const rows = await loadRentedDays(ids, [{ things: [1], range: span, rented: span }]);
  expect(criticalKpiGraphFunction(rows, [1], span).series_data).toEqual([]);
});

test("of very many violations the newest are listed", () => {
  const events = Array.from({ length: 600 }, (_, at) => ({
    type: 1,
    entity_id: "1",
    generated_at: at,
    message: "Hot at 9",
  }));
  const { count, listed } = violationsOf(events, { id: 1, name: "DG" });
  expect([count, listed.length, listed[0].generated_at, listed[0].event]).toEqual([600, 500, 599, "Hot"]);
});

test("a violation loses its time, and nothing of a machine's name", () => {
  const event = { type: 1, entity_id: 1, generated_at: 0, message: "DG at Mill 2 - Hot at 9" };
  const { listed } = violationsOf([event], { id: 1, name: "DG at Mill 2" });
  expect(listed[0].event).toBe("DG at Mill 2 - Hot");
});
