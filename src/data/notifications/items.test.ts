import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { groupByDay, lastDayQuery, newestOf, notificationsOf } from "@/data/notifications/items";

const event = (tags: string[], entity_type = "thing", generated_at = 0) => ({
  entity_type,
  entity_id: "7",
  generated_at,
  message: tags.join(),
  tags,
});

test.each([
  ["one event with two of the tags", [event(["Fault", "Activity"])], 1],
  ["an event that has other tags, too", [event(["Critical", "Fault"])], 1],
  ["a fault that is over", [event(["Fault OK"])], 1],
  ["tags that people are not told about", [event(["Fuel Filled"])], 0],
  ["an event that is not about a thing", [event(["Activity"], "device")], 0],
  ["no reply", undefined, 0],
])("counts %s", (_name, events, count) => {
  expect(notificationsOf(events)).toHaveLength(count);
});

test("a notification has one category, the most serious of its tags", () => {
  const tagged = [
    ["Fault"],
    ["Fault OK"],
    ["Fault OK", "Activity"],
    ["Violation", "Fuel Theft"],
    ["Activity", "Violation"],
    ["Activity"],
    ["Maintenance"],
  ];
  const events = tagged.map((tags) => event(tags));
  expect(notificationsOf(events).map(({ category }) => category)).toEqual([
    "Fault",
    "Fault",
    "Fault",
    "Violation",
    "Violation",
    "Activity",
    "Maintenance",
  ]);
});

test("a notification tells what happened to which thing, when, and of which work order; the store's are of other things, too", () => {
  const due = {
    ...event(["Maintenance"], "thing", 60),
    message: "Service is due",
    details: { service_id: 9 },
  };
  const paid = { ...event(["Activity"], "order", 120), entity_id: "31", message: "Order paid" };
  const ofThing = {
    message: "Service is due",
    thing_id: 7,
    timestamp: 60,
    category: "Maintenance",
    service_id: 9,
  };
  expect(notificationsOf([due, paid])).toEqual([ofThing]);
  const ofOrder = { message: "Order paid", thing_id: 31, timestamp: 120, category: "Activity" };
  expect(notificationsOf([due, paid], true)).toEqual([ofThing, ofOrder]);
});

test("the newest fifty are shown, by the days of the user's zone", () => {
  setUserZone("Asia/Kolkata");
  const midnight = Date.parse("2026-03-02T00:00:00+05:30") / 1000;
  const events = Array.from({ length: 60 }, (_, minute) =>
    event(["Fault"], "thing", midnight + (minute - 50) * 60),
  );
  const days = groupByDay(newestOf(notificationsOf(events), 50));
  expect(days.map(({ day, items }) => [day, items.length])).toEqual([
    ["Monday, March 02, 2026", 10],
    ["Sunday, March 01, 2026", 40],
  ]);
  expect(days[0]!.items[0]!.timestamp).toBe(midnight + 9 * 60);
});

test("the bell counts what happened in the last 24 hours", () => {
  vi.useFakeTimers({ toFake: ["Date"], now: 1_700_000_000_000 });
  const query = lastDayQuery();
  vi.useRealTimers();
  expect(query).toMatchObject({ generated_after: 1_699_913_600, generated_before: 1_700_000_000 });
});
