import { noop } from "es-toolkit";
import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getEventsList } from "@/data/endpoints/data";
import type { LiveBucket, LiveOptions } from "@/data/live";
import { tellDayCount } from "@/data/notifications";
import type { Event } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { notifyUser } from "@/kit/feedback/notify-user";
import { NotificationBell } from "./NotificationBell";

let feed: LiveOptions;
let next: () => void;
/** After how many seconds it counts anew. */
const waits: number[] = [];
vi.mock("@/data/endpoints/data");
vi.mock("@/kit/feedback/notify-user");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    later = (wait: number, job: () => void) => {
      waits.push(wait / 1000);
      next = job;
    };
    close = noop;
  },
}));

test("the bell says what the page below it has counted since", () => {
  vi.mocked(getEventsList).mockReturnValue(new Promise(() => {}));
  render(<NotificationBell client_id={1} application_id={16} counts onClick={() => {}} />);
  act(() => tellDayCount(Array(3)));
  expect(screen.getByRole("button", { name: "Notifications, 3 in the last day" })).toBeTruthy();
  act(() => tellDayCount(Array(120)));
  const many = "Notifications, 120 in the last day, shown as 99+";
  expect(screen.getByRole("button", { name: many }).textContent).toBe("99+");
});

test("the bell counts the last day's notifications and those that come, also behind a lost network", async () => {
  const event = { entity_type: "thing", entity_id: 7, tags: ["Fault"] } as unknown as Event;
  const counted = (faults: number) => {
    const events = [...Array<Event>(faults).fill(event), { ...event, tags: ["Fuel Filled"] }];
    return { response: { status: "success", events, event_types: [] } };
  };
  const told = () => screen.getByRole("button").getAttribute("aria-label");
  vi.mocked(getEventsList).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  vi.mocked(getEventsList).mockResolvedValueOnce(counted(2)).mockResolvedValueOnce(counted(5));
  await act(async () =>
    render(<NotificationBell client_id={1} application_id={16} counts onClick={() => {}} />),
  );
  expect(told()).toBe("Notifications");
  await act(async () => next());
  expect(told()).toBe("Notifications, 2 in the last day");
  const [ids, query] = vi.mocked(getEventsList).mock.lastCall!;
  expect(ids).toEqual({ client_id: 1, application_id: 16 });
  expect(Number(query!.generated_before) - Number(query!.generated_after)).toBe(86_400);
  expect(feed.subscriptions!()).toEqual({ events: { client_id: 1, application_id: 16 } });
  // People are told of no fillings, and the first one is counted already.
  const event_data = [event, { ...event, generated_at: 9 }, { ...event, tags: ["Fuel Filled"] }];
  act(() => feed.onData!({ event_data } as unknown as LiveBucket));
  expect(told()).toBe("Notifications, 3 in the last day");
  await act(async () => void feed.catchUp!());
  expect(told()).toBe("Notifications, 5 in the last day");
  expect(document.querySelector(".ant-badge-count")!.getAttribute("title")).toBe("5");
  // What happened more than a day ago leaves the count.
  vi.mocked(getEventsList).mockResolvedValueOnce(counted(1));
  await act(async () => next());
  expect(told()).toBe("Notifications, 1 in the last day");
  // A count that is refused is no count of none.
  const refusal = { response: { status: "failure", message: "Too busy." } };
  vi.mocked(getEventsList).mockResolvedValueOnce(refusal as never);
  await act(async () => next());
  expect(told()).toBe("Notifications, 1 in the last day");
  expect(vi.mocked(notifyUser).mock.calls).toEqual([["error", "Notifications: Too busy.", "corner"]]);
  expect(waits).toEqual([30, 3600, 3600, 3600]);
});
