import { expect, test } from "vitest";
import type { Mission } from "@/data/records";
import { toIsoTime } from "@/data/time";
import { tripRowsOf } from "./figures";
import { showsRawData } from "./request";
import { buildTripPath, pinsOf, rowsWithin } from "./route";

const rows = [
  [10, 20],
  [10, 21],
  [-11, -22],
  [10, 21],
  ["", 5],
  [12, 23],
].map(([lat, long], index) => ({ thing_id: 1, time: 100 + index, parameter_values: { lat, long } }));

const trip = (Id: number, start: number, end?: number): Mission => ({
  Id,
  StartDate: toIsoTime(start),
  EndDate: end ? toIsoTime(end) : "NA",
  Devices: [1],
  Details: { aggregate_data: { calculated_runhour: { sum: 4509 } } },
});

const told = (path: ReturnType<typeof buildTripPath>) => path.map(({ time, tripNode }) => [time, tripNode]);

test("a path has each position once, and a trip's end takes its position over", () => {
  const whole = buildTripPath(rows, [trip(1, 100, 102), trip(2, 103, 104)]);
  expect(told(whole)).toEqual([
    [100, true],
    [103, true],
    [102, true],
    [105, false],
  ]);
  expect(pinsOf(whole).map(({ hoverText }) => hoverText)).toEqual(["Start", "Stop", "End"]);
  // Points of equal latitude both stay.
  expect(told(buildTripPath(rows.slice(0, 4)))).toEqual([
    [100, true],
    [101, false],
    [102, true],
  ]);
  expect(pinsOf(buildTripPath(rows.slice(0, 1), [])).map(({ hoverText }) => hoverText)).toEqual(["End"]);
});

test("the end of a trip under way is where the car is, not where it set off", () => {
  const pins = pinsOf(buildTripPath(rows, [trip(1, 100)]));
  expect(pins.map(({ hoverText, lng }) => [hoverText, lng])).toEqual([
    ["Start", 20],
    ["End", 23],
  ]);
});

test("a trip has the rows at both its ends, and an order of 73 hours has none", () => {
  expect(rowsWithin(rows, [101, 103]).map(({ time }) => time)).toEqual([101, 102, 103]);
  expect([72, 73].map((hours) => showsRawData([0, hours * 3600]))).toEqual([true, false]);
});

test("trips count down, and say where they reach beyond the order", () => {
  const order = {
    order_id: 1,
    start_date: 50,
    actual_start_time: 100,
    end_date: 300,
    rent_status: "completed" as const,
  };
  expect(tripRowsOf([trip(7, 250), trip(8, 150, 300), trip(9, 90, 120)], order)).toMatchObject([
    {
      sl_no: "#3",
      off_time: "-",
      beganBefore: false,
      endedAfter: true,
      runhour: "01 : 15 : 09",
      mileage: "-",
    },
    { sl_no: "#2", beganBefore: false, endedAfter: false },
    { sl_no: "#1", beganBefore: true, endedAfter: false },
  ]);
});
