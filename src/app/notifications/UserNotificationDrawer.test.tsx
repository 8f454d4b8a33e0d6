import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { getEventsList } from "@/data/endpoints/data";
import type { LiveBucket, LiveOptions } from "@/data/live";
import type { Event, Thing } from "@/data/records";
import { noAccess } from "../access/state";
import { buildRoutes } from "../routes";
import UserNotificationDrawer from "./UserNotificationDrawer";

let feed: LiveOptions;
vi.mock("@/data/endpoints/data");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    close = noop;
  },
}));

const event = (message: string, time: string, details?: object) =>
  ({
    entity_type: "thing",
    entity_id: 7,
    generated_at: Date.parse(`2026-11-${time}Z`) / 1000,
    tags: ["Fault"],
    message,
    details,
  }) as unknown as Event;

test("the drawer tells what happened, where to see it, and what happens meanwhile", async () => {
  const events = [event("Overload", "16T09:05"), event("Low oil", "17T08:00", { service_id: 9 })];
  vi.mocked(getEventsList).mockImplementation(async (_, query) => ({
    response: { status: "success", events: events.slice(query?.generated_after ? 1 : 0), event_types: [] },
  }));
  const access = {
    ...noAccess,
    application_id: 16,
    client_id: 5,
    logged_in_user_client_id: 5,
    enabled_features: ["ServiceManagement:ServiceManagement" as const],
    user_preferences: { time_format: "12_hr" as const },
    things_list: { things: [{ id: 7, name: "DG 1", category: 18 }] as Thing[] },
  };
  render(
    <MemoryRouter>
      <UserNotificationDrawer
        clientId={5}
        access={access}
        routes={buildRoutes(access)}
        handleAppNotificationClose={noop}
      />
    </MemoryRouter>,
  );
  const told = () => document.querySelector(".notification-drawer-list [role=tabpanel]")!.textContent;
  await screen.findByText("Overload");
  const older = "Low oilView08:00 AMMonday, November 16, 2026Overload09:05 AM";
  expect(told()).toBe(`Received 1 notification in last 24 hoursTuesday, November 17, 2026${older}`);
  const links = screen
    .getAllByRole("link")
    .map((link) => `${link.textContent}: ${link.getAttribute("href")}`);
  expect(links).toEqual([
    "Low oil: /detailed-view/?thing_id=7",
    "View: /dg-monitoring/work-orders?id=9",
    "Overload: /detailed-view/?thing_id=7",
    "View All Notifications: /dg-monitoring/user-notifications",
  ]);
  await act(async () => feed.onData!({ event_data: [event("Smoke", "17T08:30")] } as unknown as LiveBucket));
  expect(told()).toBe(
    `Received 2 notifications in last 24 hoursTuesday, November 17, 2026Smoke08:30 AM${older}`,
  );
});
