import { afterEach, expect, it, vi } from "vitest";
import { getThingsParameterData } from "../endpoints/data";
import { AggregationPeriod } from "../records";
import {
  formatTime,
  lastDays,
  nearestDay,
  readIsoTime,
  setCustomerZone,
  setUserZone,
  userZone,
} from "../time";
import { Batch, type LiveBucket } from "./batch";
import { getThingRows, withPlatformDays } from "./requests";
import { replaceDailyRows } from "./updates";

vi.mock("../endpoints/data");

const zone = userZone();
afterEach(() => {
  vi.useRealTimers();
  setUserZone(zone);
  setCustomerZone();
});

it.each<[user: string, customer: string, own?: string]>([
  ["Asia/Kolkata", "Asia/Kolkata"],
  ["Asia/Dubai", "Asia/Kolkata"],
  ["Asia/Singapore", "Asia/Kolkata"],
  // Its clocks change on the second of the three days.
  ["Europe/London", "UTC"],
  ["America/New_York", "Europe/London"],
  // There that day begins at one o'clock.
  ["Asia/Dubai", "Asia/Beirut", "Asia/Beirut"],
  // More than half a day away, which only the own customer can be.
  ["America/Los_Angeles", "Asia/Kolkata", "Asia/Kolkata"],
  ["Asia/Kolkata", "America/Los_Angeles", "America/Los_Angeles"],
])("in %s each day of a customer in %s comes once, under its own date", async (user, customer, own) => {
  setCustomerZone(own);
  setUserZone(customer);
  const starts = ["27", "28", "29", "30", "31"].map((day) => readIsoTime(`2026-03-${day}`));
  const month = readIsoTime("2026-03-01");
  // Days that began before the time asked from don't come.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { from_time, upto_time }) => ({
    status: "success",
    data: starts
      .filter((time) => time >= from_time && time <= upto_time)
      .map((time) => ({ thing_id: 1, time, parameter_values: { day: formatTime(time, "DD", customer) } })),
  }));
  setUserZone(user);
  const range: [number, number] = [readIsoTime("2026-03-28"), readIsoTime("2026-03-30T23:59:59")];
  const rows = await getThingRows({ client_id: 5, application_id: 16 }, [1], range, AggregationPeriod.day, [
    "day",
  ]);
  const told = (some = rows) =>
    some.map(({ time, parameter_values }) => [formatTime(time, "DD HH:mm"), parameter_values["day"]]);
  expect(told()).toEqual(["28", "29", "30"].map((day) => [`${day} 00:00`, day]));
  // What happened belongs to the day as the platform counts it.
  expect(rows.map(({ time, began }) => began ?? time)).toEqual(starts.slice(1, 4));

  vi.useFakeTimers();
  const deliver = vi.fn<(bucket: LiveBucket) => void>();
  const batch = new Batch(deliver);
  for (const time of starts) batch.addData({ thing_id: 1, time, type: "1_day_avg", data: { day: "live" } });
  vi.runAllTimers();
  const { day_data } = deliver.mock.calls[0]![0];
  expect(told(replaceDailyRows(rows, day_data, ...range))).toEqual(
    ["28", "29", "30"].map((day) => [`${day} 00:00`, "live"]),
  );

  expect(formatTime(nearestDay(month), "DD MMM HH:mm")).toBe("01 Mar 00:00");
});

it.each([
  ["Asia/Kolkata", true, 0],
  ["Asia/Calcutta", true, 0],
  // Another customer's day may begin earlier.
  ["Asia/Kolkata", false, 43_200],
  ["Asia/Dubai", true, 43_200],
])(
  "in %s, with things of one customer in India alone: %s, days are asked for %i seconds earlier",
  (...given) => {
    const [user, isOnlyCustomer, earlier] = given;
    setUserZone(user);
    setCustomerZone("Asia/Kolkata", isOnlyCustomer);
    const [from, upto] = lastDays(7);
    expect(withPlatformDays([from, upto])).toEqual([from - earlier, upto + earlier]);
  },
);
