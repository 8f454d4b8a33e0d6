import { noop } from "es-toolkit";
import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getEventsList } from "@/data/endpoints/data";
import type { LiveBucket, LiveOptions } from "@/data/live";
import { tellDayCount } from "@/data/notifications";
import type { Event } from "@/data/records";
import { NotificationBell } from "./NotificationBell";

let feed: LiveOptions;
vi.mock("@/data/endpoints/data");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    later = noop;
    close = noop;
  },
}));

test("the bell says what the page below it has counted since", () => {
  vi.mocked(getEventsList).mockReturnValue(new Promise(() => {}));
  render(<NotificationBell client_id={1} application_id={16} counts onClick={() => {}} />);
  act(() => tellDayCount(3));
  expect(screen.getByRole("button", { name: "Notifications, 3 in the last day" })).toBeTruthy();
});

test("the bell counts the last day's notifications, and those that come", async () => {
  const event = { entity_type: "thing", entity_id: 7, tags: ["Fault"] } as unknown as Event;
  const events = [event, event, { ...event, tags: ["Fuel Filled"] }];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events, event_types: [] } });
  render(<NotificationBell client_id={1} application_id={16} counts onClick={() => {}} />);
  await screen.findByRole("button", { name: "Notifications, 2 in the last day" });
  act(() => feed.onData!({ event_data: [event] } as unknown as LiveBucket));
  expect(screen.getByRole("button", { name: "Notifications, 3 in the last day" })).toBeTruthy();
});
