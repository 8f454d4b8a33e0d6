import { afterEach, expect, it, vi } from "vitest";
import { getEventsList, getThingsParameterData } from "../endpoints/data";
import { AggregationPeriod } from "../records";
import { formatTime, readIsoTime, setUserZone, userZone } from "../time";
import { getEvents, getThingRows } from "./requests";

vi.mock("../endpoints/data", () => ({
  getEventsList: vi.fn<typeof getEventsList>(),
  getThingsParameterData: vi.fn<typeof getThingsParameterData>(),
}));
const ids = { client_id: 5, application_id: 16 };

it("events are asked for a window and, with an open panel, for its thing", async () => {
  vi.mocked(getEventsList)
    .mockResolvedValueOnce({ response: { status: "success" } })
    .mockResolvedValue({});
  expect(await getEvents(ids, [10, 20], 7)).toEqual({ events: [], event_types: [] });
  await expect(getEvents(ids, [10, 20])).rejects.toMatchObject({ kind: "failed" });
  const window = { get_details: true, generated_after: 10, generated_before: 20 };
  expect(vi.mocked(getEventsList).mock.calls).toEqual([
    [ids, { ...window, entity_type: "thing", entity_id: 7 }],
    [ids, window],
  ]);
});

const zone = userZone();
afterEach(() => setUserZone(zone));

it.each([
  ["Asia/Kolkata", "Asia/Kolkata"],
  ["Asia/Dubai", "Asia/Kolkata"],
  ["Asia/Singapore", "Asia/Kolkata"],
  // Its clocks change on the second of the three days.
  ["Europe/London", "UTC"],
  ["America/New_York", "Europe/London"],
])("somebody in %s gets every day of a customer in %s once, under its own date", async (user, customer) => {
  setUserZone(customer);
  const starts = ["27", "28", "29", "30", "31"].map((day) => readIsoTime(`2026-03-${day}`));
  // Days that began before the time asked from don't come.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { from_time, upto_time }) => ({
    status: "success",
    data: starts
      .filter((time) => time >= from_time && time <= upto_time)
      .map((time) => ({ thing_id: 1, time, parameter_values: { day: formatTime(time, "DD", customer) } })),
  }));
  setUserZone(user);
  const range: [number, number] = [readIsoTime("2026-03-28"), readIsoTime("2026-03-30T23:59:59")];
  const rows = await getThingRows(ids, [1], range, AggregationPeriod.day, ["day"]);
  const days = rows.map(({ time, parameter_values }) => [
    formatTime(time, "DD HH:mm"),
    parameter_values["day"],
  ]);
  expect(days).toEqual(["28", "29", "30"].map((day) => [`${day} 00:00`, day]));
});
