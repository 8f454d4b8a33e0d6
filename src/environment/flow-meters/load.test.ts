import { sortBy, sum } from "es-toolkit";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { Values } from "@/data/days";
import { getThingsParameterData } from "@/data/endpoints/data";
import { formatTime, readIsoTime, setCustomerZone, setUserZone, startOf } from "@/data/time";
import { loadVolumes } from "./load";
import { customPeriod } from "./ranges";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));

const HOUR = 3600;
const INDIA = "Asia/Kolkata";

beforeAll(() => {
  setCustomerZone(INDIA);
  // A cubic metre an hour, told by the hours and days that begin with the customer's.
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { from_time, upto_time, aggregation_period: period }) => {
      const midnight = startOf("day", from_time, INDIA);
      const count = Math.ceil((upto_time - midnight) / period);
      const times = Array.from({ length: count }, (_hour, place) => midnight + place * period);
      return {
        status: "success",
        data: times
          .filter((time) => time >= from_time)
          .map((time) => ({ thing_id: 1, time, parameter_values: { t_flow: { sum: period / HOUR } } })),
      };
    },
  );
});
afterAll(() => {
  setCustomerZone(undefined);
  setUserZone("UTC");
});

test.each([
  ["two days from noon to noon", INDIA, "20T12:00:00", "22T12:00:00", "20: 12, 21: 24, 22: 12"],
  ["a day and two hours", INDIA, "20T23:00:00", "22T01:00:00", "20: 1, 21: 24, 22: 1"],
  ["whole days until midnight", INDIA, "20T00:00:00", "22T00:00:00", "20: 24, 21: 24"],
  ["whole days until their last second", INDIA, "20T00:00:00", "21T23:59:59", "20: 24, 21: 24"],
  ["hours of one day", INDIA, "20T12:00:00", "20T14:00:00", "20: 1, 20: 1"],
  // The customer's days begin at 19:30 there, and bear the next date.
  [
    "days that begin earlier than the user's",
    "Europe/Berlin",
    "20T12:30:00",
    "22T12:30:00",
    "20: 7, 21: 24, 22: 17",
  ],
  [
    "a late end, already on the customer's next day",
    "Europe/Berlin",
    "20T12:30:00",
    "22T21:30:00",
    "20: 7, 21: 24, 22: 26",
  ],
  // And here at half past three.
  ["days that begin later", "Asia/Tokyo", "20T12:30:00", "22T12:30:00", "20: 15, 21: 24, 22: 9"],
  [
    "an early start, still on the customer's day before",
    "Asia/Tokyo",
    "20T01:30:00",
    "22T12:30:00",
    "20: 26, 21: 24, 22: 9",
  ],
])("%s hold what flowed in them", async (_name, zone, from, upto, volumes) => {
  setUserZone(zone);
  const [start, end] = [from, upto].map((time) => readIsoTime(`2026-12-${time}`)) as [number, number];
  const rows = await loadVolumes({ client_id: 1, application_id: 16 }, [1], customPeriod([start, end]));
  const volumeOf = (row: (typeof rows)[number]) => new Values(row.parameter_values).sum("t_flow")!;
  const told = sortBy(rows, ["time"]).map((row) => `${formatTime(row.time, "DD")}: ${volumeOf(row)}`);
  expect(told.join(", ")).toBe(volumes);
  expect(sum(rows.map(volumeOf))).toBe(Math.round((end - start) / HOUR));
});
