import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getEventsList, getVendorEventsList } from "@/data/endpoints/data";
import type { LiveBucket, LiveOptions } from "@/data/live";
import { onDayCount } from "@/data/notifications";
import type { Event, Thing } from "@/data/records";
import { choose, offered, press, textsOf } from "@/kit/fake-user";
import { type AccessState, noAccess } from "../access/state";
import { buildRoutes } from "../routes";
import UserNotificationDrawer from "./UserNotificationDrawer";

let feed: LiveOptions;
vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    close = noop;
  },
}));

beforeEach(() => void vi.resetAllMocks());

const event = (message: string, time: string, details?: object) =>
  ({
    entity_type: "thing",
    entity_id: 7,
    generated_at: Date.parse(`2026-11-${time}Z`) / 1000,
    tags: ["Fault"],
    message,
    details,
  }) as unknown as Event;

const close = vi.fn();
const open = (access: AccessState) =>
  render(
    <MemoryRouter>
      <UserNotificationDrawer
        clientId={access.client_id}
        access={access}
        routes={buildRoutes(access)}
        handleAppNotificationClose={close}
      />
    </MemoryRouter>,
  );

test("the drawer tells what happened, where to see it, and what happens meanwhile", async () => {
  const events = [
    event("Overload", "16T09:05"),
    event("Low oil", "17T08:00", { service_id: 9 }),
    // People are told of no fillings.
    { ...event("Filled", "17T08:10"), tags: ["Fuel Filled"] },
  ];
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
  open(access);
  const tellBell = vi.fn();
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
  const own = { client_id: 5, application_id: 16 };
  expect(vi.mocked(getEventsList).mock.calls.map(([ids]) => ids)).toEqual([own, own]);
  expect(feed.subscriptions!()).toEqual({ events: own });
  const filled = { ...event("Filled", "17T08:35"), tags: ["Fuel Filled"] };
  const leak = event("Leak", "17T08:20");
  // The last one is listed and counted already.
  const event_data = [event("Smoke", "17T08:30"), leak, filled, events[1]];
  await act(async () => feed.onData!({ event_data } as unknown as LiveBucket));
  expect(told()).toBe(
    `Received 3 notifications in last 24 hoursTuesday, November 17, 2026Smoke08:30 AMLeak08:20 AM${older}`,
  );
  // What was missed while there was no connection.
  events.push(leak, event("Smoke", "17T08:30"), event("Theft", "17T08:45"));
  const stopListening = onDayCount(({ length }) => tellBell(length));
  await act(async () => void feed.catchUp!());
  const newer = "Theft08:45 AMSmoke08:30 AMLeak08:20 AM";
  const all = `Received 4 notifications in last 24 hoursTuesday, November 17, 2026${newer}${older}`;
  expect(told()).toBe(all);
  // What is there stays when it can't be had anew.
  const failure = { response: { status: "failure", message: "Too busy." } } as never;
  vi.mocked(getEventsList).mockResolvedValue(failure);
  await act(async () => void feed.catchUp!());
  expect(told()).toBe(all);
  expect(tellBell.mock.calls).toEqual([[4]]);
  stopListening();
  // A work order opens in a window of its own. Whoever goes on to a machine has done with the notifications.
  expect(screen.getByText("View").getAttribute("target")).toBe("_blank");
  expect(close).not.toHaveBeenCalled();
  for (const way of ["Overload", "View All Notifications", "Close"]) {
    close.mockClear();
    await press(way);
    expect(close).toHaveBeenCalledOnce();
  }
});

test("a customer reads what happened also where that can't be counted, which is said", async () => {
  const counted = { status: "failure", message: "Too busy to count." };
  const listed = { status: "success", events: [event("Overload", "17T08:00")], event_types: [] };
  vi.mocked(getEventsList).mockImplementation(
    async (_, query) => ({ response: query?.generated_after ? counted : listed }) as never,
  );
  open({ ...noAccess, application_id: 16, client_id: 5, logged_in_user_client_id: 5 });
  await screen.findByText("Overload");
  await screen.findByText("Too busy to count.");
  // What comes since would pass for all.
  await act(async () => feed.onData!({ event_data: [event("Smoke", "17T08:30")] } as unknown as LiveBucket));
  expect(textsOf("[role=tabpanel]")).toEqual(["Tuesday, November 17, 2026Smoke08:30Overload08:00"]);
});

test("the owner is told of one partner after another", async () => {
  const partner = (id: number, name: string, application: number) => ({
    ...{ id, name },
    is_vendor: 1,
    access_applications: [application],
  });
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [
      { id: 16, name: "DG Monitoring" },
      { id: 6, name: "Air Monitoring" },
    ],
    customers: [partner(1100, "Hire", 16), partner(1200, "Power", 16), partner(1300, "Air", 6)],
  });
  vi.mocked(getVendorEventsList).mockImplementation(async ({ vendor_id }) => ({
    response: { status: "success", events: [event(`Fault at ${vendor_id}`, "17T08:00")], event_types: [] },
  }));
  open({ ...noAccess, app_name: "kelvra-x", application_id: 12, client_id: 1 });
  await screen.findByText("Fault at 1100");
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  const tell = vi.mocked(getVendorEventsList).getMockImplementation()!;
  vi.mocked(getVendorEventsList).mockImplementationOnce((...asked) => answered.then(() => tell(...asked)));
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Partner" }));
  const power = await screen.findByTitle("Power");
  // The third one has another application.
  expect(offered()).toEqual(["Hire", "Power"]);
  fireEvent.click(power);
  // Nobody takes them for those of the other one.
  expect(screen.queryByText("Fault at 1100")).toBeNull();
  answer();
  await screen.findByText("Fault at 1200");
  const all = screen.getByRole("link", { name: "View All Notifications" });
  expect(all.getAttribute("href")).toBe("/kelvra-x/user-notifications?selected_application=16");
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Application" }));
  fireEvent.click(await screen.findByTitle("Air Monitoring"));
  await screen.findByText("Fault at 1300");
  expect(textsOf(".notification-drawer .ant-select-content")).toEqual(["Air Monitoring", "Air"]);
  const target = { client_id: "all", application_id: 6, vendor_id: 1300 };
  expect(vi.mocked(getVendorEventsList).mock.lastCall).toEqual([
    expect.objectContaining(target),
    { get_details: true, exclude_count: true },
  ]);
  // What was asked for before comes late.
  let answerLate = () => {};
  vi.mocked(getVendorEventsList).mockImplementationOnce(
    () =>
      new Promise((resolve) => {
        const events = [event("Fault at 1100", "17T08:00")];
        answerLate = () => resolve({ response: { status: "success", events, event_types: [] } });
      }),
  );
  await choose("Application", "DG Monitoring");
  await choose("Application", "Air Monitoring");
  await screen.findByText("Fault at 1300");
  await act(async () => answerLate());
  expect(screen.queryByText("Fault at 1100")).toBeNull();
});

test("a partner without the list of customers reads that there is nothing to choose from, and is told all the same", async () => {
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "failure", message: "No customers now." });
  const events = [event("Overload", "17T08:00")];
  vi.mocked(getVendorEventsList).mockResolvedValue({
    response: { status: "success", events, event_types: [] },
  });
  open({ ...noAccess, app_name: "iot-platform", application_id: 17, client_id: 1100 });
  await screen.findByText("Overload");
  const told = "The applications and partners to choose from could not be loaded. No customers now.";
  expect(await screen.findByText(told)).toBeTruthy();
});

test("a partner is told of its own customers, and why where that fails", async () => {
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [
      { id: 16, name: "DG Monitoring" },
      { id: 6, name: "Air Monitoring" },
    ],
    customers: [{ id: 5, name: "Mills", applications: [16, 6] }],
  });
  const answer = vi.mocked(getVendorEventsList);
  answer.mockResolvedValueOnce({ response: { status: "failure", message: "Not now." } } as never);
  open({ ...noAccess, app_name: "iot-platform", application_id: 17, client_id: 1100 });
  await screen.findByText("Not now.");
  expect(screen.queryByText("No notifications")).toBeNull();
  expect(screen.queryByLabelText("Partner")).toBeNull();
  const events = [event("Overload", "17T08:00"), { ...event("Filled", "17T09:00"), tags: ["Fuel Filled"] }];
  answer.mockResolvedValue({ response: { status: "success", events, event_types: [] } } as never);
  await press("Try again");
  expect(textsOf("[role=tabpanel]")).toEqual(["Tuesday, November 17, 2026Overload08:00"]);
  const target = { client_id: "all", application_id: 16, vendor_id: 1100 };
  expect(answer.mock.lastCall![0]).toMatchObject(target);
  // Nobody takes them for those of another application that can't be loaded.
  answer.mockResolvedValueOnce({ response: { status: "failure", message: "Too busy." } } as never);
  await choose("Application", "Air Monitoring");
  screen.getByText("Too busy.");
  expect(screen.queryByText("Overload")).toBeNull();
  const smoke = [event("Smoke", "17T08:30")];
  answer.mockResolvedValue({ response: { status: "success", events: smoke, event_types: [] } } as never);
  await press("Try again");
  expect(textsOf("[role=tabpanel]")).toEqual(["Tuesday, November 17, 2026Smoke08:30"]);
  expect(answer.mock.lastCall![0]).toMatchObject({ ...target, application_id: 6 });
  // The page with all of them begins with the same application.
  const all = screen.getByText("View All Notifications").getAttribute("href");
  expect(all).toBe("/iot-platform/user-notifications?selected_application=6");
});

test("the rental store's hub is told of its orders, too, and has nothing to choose", async () => {
  const order = { ...event("Booked", "17T08:00"), entity_type: "order" };
  vi.mocked(getVendorEventsList).mockResolvedValue({
    response: { status: "success", events: [order], event_types: [] },
  } as never);
  open({ ...noAccess, app_name: "iot-platform", application_id: 17, client_id: 2067 });
  await screen.findByText("Booked");
  const target = { client_id: 2067, application_id: "all", vendor_id: 2067 };
  expect(vi.mocked(getVendorEventsList).mock.lastCall![0]).toMatchObject(target);
  expect(getClientCustomersList).not.toHaveBeenCalled();
  expect(screen.queryByLabelText("Application")).toBeNull();
});

test("who had nothing to be told reads so, and is led to no page that the plan leaves out", async () => {
  vi.mocked(getEventsList).mockResolvedValue({
    response: { status: "success", events: [], event_types: [] },
  });
  const plan = { template_id: 17, plan_description: { dashboard: true } };
  open({ ...noAccess, application_id: 16, client_id: 5, logged_in_user_client_id: 5, ...plan });
  await screen.findByText("No notifications");
  expect(screen.queryByText("View All Notifications")).toBeNull();
  expect(textsOf("[role=tabpanel]")).toEqual(["No notifications"]);
});
