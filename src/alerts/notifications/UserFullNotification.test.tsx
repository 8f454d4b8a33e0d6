import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getEventsList, getVendorEventsList } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { LiveBucket, LiveOptions } from "@/data/live";
import { onDayCount } from "@/data/notifications";
import type { Event } from "@/data/records";
import { type ChosenPeriod, now, RENEWAL, setUserZone } from "@/data/time";
import { choose, press, textsOf } from "@/kit/fake-user";
import { RangeChooser } from "./RangeChooser";
import { UserFullNotification } from "./UserFullNotification";

afterEach(() => vi.useRealTimers());

let feed: LiveOptions;
vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/live", async (actual) => ({
  ...(await actual<object>()),
  LiveFeed: class {
    open = (options: LiveOptions) => (feed = options);
    close = noop;
  },
}));

const event = (message: string) =>
  ({ entity_type: "thing", entity_id: 7, generated_at: now(), tags: ["Fault"], message }) as unknown as Event;
const [known, fresh] = [event("Low oil pressure"), event("High water temperature")] as const;
const eventsReply = (events: Event[], total_results = events.length) => ({
  response: { status: "success", events, event_types: [], total_results },
});
const generators = [7, 8].map((id) => ({ id, name: `DG ${id}`, category: 18 }));
const ofCustomer = {
  ...{ client_id: 5, application_id: 16, user_preferences: {} },
  location: { search: "" },
} as unknown as PageProps;
const messages = () => textsOf(".notification-text");

test.each([
  ["lacks", [known]],
  ["holds", [fresh, known]],
])(
  "a fault that happens while the list is on its way stands there once, also if the answer %s it",
  async (_, events) => {
    let answer = noop;
    const answered = new Promise<void>((resolve) => (answer = resolve));
    vi.mocked(getEventsList).mockImplementation(async () => {
      await answered;
      return eventsReply(events);
    });
    render(<UserFullNotification {...ofCustomer} />);
    act(() => feed.onData!({ event_data: [fresh] } as unknown as LiveBucket));
    // One alone must not pass for all of the day.
    expect(screen.queryByText("in last 24 hours")).toBeNull();
    await act(async () => answer());
    screen.getByText("in last 24 hours");
    screen.getByText("Low oil pressure");
    expect(screen.getAllByText("High water temperature")).toHaveLength(1);
  },
);

test("what is chosen is asked for, and nothing else is shown", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-11-17T10:00+05:30"), toFake: ["Date"] });
  setUserZone("Asia/Kolkata");
  const told = (entity_id: number, tag: string, message: string, time: string) =>
    ({ ...event(message), entity_id, tags: [tag], generated_at: Date.parse(time) / 1000 }) as Event;
  const events = [
    told(7, "Fault", "Low oil pressure", "2026-11-16T09:05+05:30"),
    told(8, "Fault", "Overload", "2026-11-17T09:30+05:30"),
    told(8, "Maintenance", "Service due", "2026-11-17T08:00+05:30"),
  ];
  vi.mocked(getEventsList).mockImplementation(async (_, { generated_after = 0 } = {}) =>
    eventsReply(events.filter(({ generated_at }) => generated_at! >= Number(generated_after))),
  );
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: generators });
  render(<UserFullNotification {...ofCustomer} />);
  const listed = () => document.querySelector(".notification-card > div")!.textContent;
  const asked = () => vi.mocked(getEventsList).mock.lastCall;
  const query = {
    get_details: true,
    generated_after: Date.parse("2026-09-01T00:00+05:30") / 1000,
    generated_before: Date.parse("2026-11-17T23:59:59+05:30") / 1000,
    page_no: 1,
    results_per_page: 30,
  };
  const own = { client_id: 5, application_id: 16 };

  await screen.findByText("Overload");
  expect(asked()).toEqual([own, query]);
  expect(vi.mocked(getClientThingsList).mock.lastCall).toEqual([own, { lite: true }]);
  expect(feed.subscriptions!()).toEqual({ events: own });
  expect(document.querySelector("h1")!.textContent).toContain("2in last 24 hours");
  expect(listed()).toBe(
    "Tuesday, November 17, 2026Overload09:30Service due08:00Monday, November 16, 2026Low oil pressure09:05",
  );
  await choose("All Things", "DG 8");
  expect(asked()).toEqual([own, { ...query, entity_type: "thing", entity_id: 8 }]);
  expect(listed()).toBe("Tuesday, November 17, 2026Overload09:30Service due08:00");
  await choose("All Categories", "Maintenance");
  expect(asked()).toEqual([own, { ...query, entity_type: "thing", entity_id: 8, tag: "Maintenance" }]);
  expect(listed()).toBe("Tuesday, November 17, 2026Service due08:00");
  for (const [period, begin] of [
    ["This Month", "2026-11-01T00:00+05:30"],
    ["Last 15 Days", "2026-11-02T00:00+05:30"],
  ] as const) {
    await choose("Date range", period);
    const generated_after = Date.parse(begin) / 1000;
    expect(asked()![1]).toEqual({
      ...{ ...query, generated_after },
      ...{ entity_type: "thing", entity_id: 8, tag: "Maintenance" },
    });
  }
  await choose("Date range", "Last 3 Months");
  const chosen = textsOf(".notification-choices .ant-select-content");
  expect(chosen).toEqual(["Maintenance", "DG 8", "Last 3 Months"]);
  const event_data = [
    told(8, "Maintenance", "Oil change due", "2026-11-17T09:59+05:30"),
    told(7, "Fault", "Overspeed", "2026-11-17T09:58+05:30"),
  ];
  act(() => feed.onData!({ event_data } as LiveBucket));
  expect(listed()).toBe("Tuesday, November 17, 2026Oil change due09:59Service due08:00");
  expect(document.querySelector("h1 [title]")!.getAttribute("title")).toBe("4");
  // What is hidden takes no place of what is shown, however much happens.
  const storm = Array.from({ length: 30 }, () => told(7, "Fault", "Overload", "2026-11-17T10:00+05:30"));
  act(() => feed.onData!({ event_data: storm } as unknown as LiveBucket));
  expect(listed()).toBe("Tuesday, November 17, 2026Oil change due09:59Service due08:00");

  // The calendar opens at what was chosen before.
  await choose("Date range", "This Month");
  await choose("Date range", "Custom");
  for (const day of ["2026-11-10", "2026-11-12"]) fireEvent.click(screen.getAllByTitle(day)[0]!);
  await press("Ok");
  expect(asked()![1]).toMatchObject({
    generated_after: Date.parse("2026-11-10T00:00+05:30") / 1000,
    generated_before: Date.parse("2026-11-12T23:59:59+05:30") / 1000,
  });
  // What happens now isn't of those days, and only counted.
  const due = told(8, "Maintenance", "Filter change due", "2026-11-17T10:00+05:30");
  act(() => feed.onData!({ event_data: [due] } as unknown as LiveBucket));
  expect(listed()).toBe("Tuesday, November 17, 2026Service due08:00");
  expect(document.querySelector("h1 [title]")!.getAttribute("title")).toBe("35");
});

test("who opens the calendar again and picks no days keeps the named range, and doesn't get the days from before", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-11-17T10:00+05:30"), toFake: ["Date"] });
  setUserZone("Asia/Kolkata");
  const chosen: ChosenPeriod[] = [];
  function Chooser() {
    const [period, setPeriod] = useState<ChosenPeriod>("This Month");
    return <RangeChooser period={period} onChange={(next) => (chosen.push(next), setPeriod(next))} />;
  }
  render(<Chooser />);
  await choose("Date range", "Custom");
  // The first and the last day.
  fireEvent.click(screen.getAllByTitle("2026-11-10")[0]!);
  fireEvent.click(screen.getAllByTitle("2026-11-12")[0]!);
  await press("Ok");
  await press("Back to the named ranges");
  await choose("Date range", "Custom");
  await press("Ok");
  const days = ["2026-11-10T00:00+05:30", "2026-11-12T23:59:59+05:30"].map((at) => Date.parse(at) / 1000);
  expect(chosen).toEqual([days, "This Month"]);
  expect(screen.getByLabelText("Date range").getAttribute("aria-expanded")).toBe("false");
});

test("the owner looks into one partner after another, and at one of its customers", async () => {
  const partner = (id: number, name: string) => ({ id, name, is_vendor: 1, access_applications: [16] });
  const customer = (id: number, name: string, vendor_id: number) => ({
    id,
    name,
    vendor_id,
    applications: [16],
  });
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, name: "DG Monitoring" }],
    customers: [
      ...[partner(1100, "Hire"), partner(1200, "Power")],
      ...[customer(3001, "Mills", 1100), customer(3002, "Dairy", 1200)],
    ],
  });
  vi.mocked(getVendorEventsList).mockImplementation(async ({ vendor_id, client_id, application_id }) =>
    eventsReply([event(`Of ${vendor_id}, ${client_id}, ${application_id}`)]),
  );
  const history = { name: noop, replace: noop, location: { search: "" } };
  const address = { location: { pathname: "/kelvra-x/user-notifications", search: "" }, history };
  const page = { client_id: 1, application_id: 12, user_preferences: {}, ...address };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  await screen.findByText("Of 1100, all, 16");
  await choose("All Partners", "Power");
  await screen.findByText("Of 1200, all, 16");
  fireEvent.mouseDown(screen.getByLabelText("All Customers"));
  const dairy = await screen.findByTitle("Dairy");
  expect(screen.queryByTitle("Mills")).toBeNull();
  fireEvent.click(dairy);
  await screen.findByText("Of 1200, 3002, 16");
  const ofDairy = { client_id: 3002, application_id: 16 };
  expect(vi.mocked(getClientThingsList).mock.lastCall).toEqual([ofDairy, { lite: true }]);
  // The customer was the other partner's.
  await choose("All Partners", "Hire");
  await screen.findByText("Of 1100, all, 16");
});

test("the people of the rental store also read what happens to its orders, and have nothing to filter", async () => {
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, name: "Generators" }],
    customers: [{ id: 3001, name: "Rider", vendor_id: 2067, applications: [16] }],
  });
  const ordered = { ...event("Order 12 was placed"), entity_type: "order" } as Event;
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([ordered, known]));
  const location = { pathname: "/iot-platform/user-notifications", search: "" };
  const history = { name: noop, location };
  const page = { client_id: 2067, application_id: 17, user_preferences: {}, location, history };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  await screen.findByText("Order 12 was placed");
  expect(messages()).toEqual(["Order 12 was placed", "Low oil pressure"]);
  const ofStore = { vendor_id: 2067, client_id: 2067, application_id: "all" };
  expect(vi.mocked(getVendorEventsList).mock.lastCall![0]).toEqual(ofStore);
  expect(screen.queryByLabelText(/^All /)).toBeNull();
});

test("what can't be loaded is said in its place, and another try brings it", async () => {
  const failure = { status: "failure", message: "The database is down." };
  vi.mocked(getEventsList).mockResolvedValue({ response: failure } as never);
  vi.mocked(getClientThingsList).mockResolvedValue(failure as never);
  render(<UserFullNotification {...ofCustomer} />);
  const alerts = () => textsOf("#user-full-notification-view [role=alert]");
  await screen.findByText("The database is down.");
  expect(alerts()).toEqual([
    "The things could not be loaded. The database is down.Try again",
    "The database is down.Try again",
  ]);

  vi.mocked(getEventsList).mockResolvedValue(eventsReply([known]));
  await press("Try again");
  expect(messages()).toEqual(["Low oil pressure"]);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: generators });
  await press("Try again");
  expect(alerts()).toEqual([]);
  screen.getByLabelText("All Things");

  // What is known stays below the news that it is old.
  vi.mocked(getEventsList).mockResolvedValue({ response: failure } as never);
  await act(async () => void (await feed.catchUp!()));
  expect(alerts()).toEqual(["The newest notifications could not be loaded. The database is down.Try again"]);
  expect(messages()).toEqual(["Low oil pressure"]);

  // Another try asks for what is chosen.
  await choose("All Things", "DG 7");
  expect(messages()).toEqual([]);
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([known]));
  await press("Try again");
  expect(messages()).toEqual(["Low oil pressure"]);
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toMatchObject({ entity_id: 7 });

  // A refusal is not told as none.
  const refusal = { status: "403", message: "Access denied" };
  vi.mocked(getEventsList).mockResolvedValue({ response: refusal } as never);
  await choose("All Things", "DG 8");
  screen.getByText("Access denied");
});

test("a partner reads what happens also while the customers, or one's things, can't be loaded", async () => {
  const failure = { status: "failure", message: "The database is down." };
  vi.mocked(getClientCustomersList).mockResolvedValue(failure as never);
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([known]));
  const location = { pathname: "/iot-platform/user-notifications", search: "" };
  const history = { name: noop, replace: noop, location };
  const page = { client_id: 1100, application_id: 17, user_preferences: {}, location, history };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  const alerts = () => textsOf("#user-full-notification-view [role=alert]");
  await screen.findByText("Low oil pressure");
  expect(alerts()).toEqual(["The customers could not be loaded. The database is down.Try again"]);
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, name: "Generators" }],
    customers: [{ id: 3001, name: "Mills", vendor_id: 1100, applications: [16] }],
  });
  await press("Try again");
  expect([alerts(), messages()]).toEqual([[], ["Low oil pressure"]]);
  expect(vi.mocked(getClientCustomersList).mock.lastCall).toEqual([1100]);

  vi.mocked(getClientThingsList).mockResolvedValue(failure as never);
  await choose("All Customers", "Mills");
  expect(alerts()).toEqual(["The things could not be loaded. The database is down.Try again"]);
  expect(messages()).toEqual(["Low oil pressure"]);
  vi.mocked(getVendorEventsList).mockResolvedValue({ response: failure } as never);
  await choose("All Categories", "Faults");
  expect([alerts()[1], messages()]).toEqual(["The database is down.Try again", []]);
});

test("an answer for the former choice that comes late doesn't take the place of the newer one's", async () => {
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([]));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: generators });
  render(<UserFullNotification {...ofCustomer} />);
  await screen.findByText("No notifications");
  await choose("All Categories", "Maintenance");
  screen.getByText("There are no maintenance alerts!");
  let answer!: (reply: ReturnType<typeof eventsReply>) => void;
  vi.mocked(getEventsList).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await choose("All Things", "DG 7");
  const serviced = { ...fresh, entity_id: 8, tags: ["Maintenance"] } as Event;
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([serviced]));
  await choose("All Things", "DG 8");
  await act(async () => answer(eventsReply([known])));
  expect(messages()).toEqual(["High water temperature"]);
});

test.each([
  ["customer's", ofCustomer, getEventsList],
  ["partner's", { ...ofCustomer, application_id: 17, history: { name: noop } }, getVendorEventsList],
])("after midnight a %s notifications reach to the end of the new day", async (_name, page, request) => {
  vi.useFakeTimers({ now: Date.parse("2026-11-17T23:59+05:30") });
  setUserZone("Asia/Kolkata");
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", applications: [], customers: [] });
  vi.mocked<(...asked: never[]) => unknown>(request).mockResolvedValue(eventsReply([known]));
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  await act(() => vi.advanceTimersByTimeAsync(90_000));
  const queries = vi.mocked(request).mock.calls.map(([, query]) => query!);
  expect(queries.findLast((query) => "page_no" in query)).toMatchObject({
    generated_before: Date.parse("2026-11-18T23:59:59+05:30") / 1000,
  });
});

test("new events come on top of the first page, with their work order, and on others they are only counted", async () => {
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([known], 61));
  const bell = vi.fn();
  onTestFinished(onDayCount(({ length }) => bell(length)));
  const more = { user_preferences: { time_format: "12_hr" }, isServed: () => true };
  render(<UserFullNotification {...ofCustomer} {...(more as object)} />, { wrapper: MemoryRouter });
  await screen.findByText("Low oil pressure");
  expect(bell).toHaveBeenCalledWith(1);
  const tell = (more: object) =>
    act(() => feed.onData!({ event_data: [{ ...fresh, ...more }] } as unknown as LiveBucket));
  const count = () => document.querySelector("h1 sup")!.getAttribute("title");
  // What an answer holds already may be told a moment later.
  tell(known);
  expect([messages(), count()]).toEqual([["Low oil pressure"], "1"]);
  tell({ details: { service_id: 9 } });
  tell({ tags: ["Fuel Filled"] });
  expect(messages()).toEqual(["High water temperatureView", "Low oil pressure"]);
  expect(screen.getByText("View").getAttribute("href")).toBe("/dg-monitoring/work-orders?id=9");
  expect(textsOf(".notification-entry time")[0]).toMatch(/^\d\d:\d\d [AP]M$/);
  expect(count()).toBe("2");

  // Further pages come without the total.
  const further = { status: "success", events: [known] };
  vi.mocked(getEventsList).mockResolvedValue({ response: further } as never);
  await press("Next Page");
  const query = { page_no: 2, results_per_page: 30, exclude_count: true };
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toMatchObject(query);
  tell({ message: "Overspeed" });
  expect(messages()).toEqual(["Low oil pressure"]);
  expect(count()).toBe("3");
  expect(screen.getAllByText("Showing 31-60 of 61")).toHaveLength(2);
  // Nor does a connection that comes back turn the page.
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([known], 62));
  await act(async () => void (await feed.catchUp!()));
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toMatchObject({ page_no: 2, results_per_page: 30 });
  expect(screen.getAllByText("Showing 31-60 of 62")).toHaveLength(2);

  await choose("Page Size", "20 / page");
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toMatchObject({ page_no: 2, results_per_page: 20 });
  // Other notifications begin with their first page, and are counted anew.
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([known], 21));
  await choose("All Categories", "Faults");
  const ofFaults = { tag: "Fault", page_no: 1, results_per_page: 20, exclude_count: undefined };
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toMatchObject(ofFaults);
  screen.getAllByText("Showing 1-20 of 21");
});

test("what is older than a day leaves a customer's count by itself", async () => {
  vi.useFakeTimers();
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([fresh, known]));
  render(<UserFullNotification {...ofCustomer} />);
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  const count = () => document.querySelector("h1 sup")!.getAttribute("title");
  await wait(0);
  expect(count()).toBe("2");
  vi.mocked(getEventsList).mockResolvedValue(eventsReply([fresh]));
  await wait(RENEWAL);
  expect(count()).toBe("1");
});

test("a partner reads what happens meanwhile without a press, but not while he reads an older page", async () => {
  vi.useFakeTimers();
  vi.mocked(getClientCustomersList).mockResolvedValue({ status: "success", applications: [], customers: [] });
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([known], 61));
  const address = { location: { pathname: "/user-notifications", search: "" }, history: { name: noop } };
  const page = { client_id: 1100, application_id: 17, user_preferences: {}, ...address };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  await wait(0);
  expect(messages()).toEqual(["Low oil pressure"]);
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([fresh, known], 62));
  await wait(RENEWAL);
  expect(messages()).toEqual(["High water temperature", "Low oil pressure"]);
  await press("Next Page");
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([known], 63));
  await wait(RENEWAL);
  expect(messages()).toEqual(["High water temperature", "Low oil pressure"]);

  // Who picks no days of his own keeps what he has.
  const { length } = vi.mocked(getVendorEventsList).mock.calls;
  await choose("Date range", "Custom");
  await press("Ok");
  expect(getVendorEventsList).toHaveBeenCalledTimes(length);
});

test("a partner begins with the application that the address names, and its things wait for their customer", async () => {
  const customer = (id: number, name: string, application: number) => ({
    ...{ id, name, vendor_id: 1100 },
    applications: [application],
  });
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    applications: [
      { id: 16, name: "Generators" },
      { id: 6, name: "Air" },
    ],
    customers: [customer(3001, "Mills", 16), customer(3002, "City", 6), customer(3003, "Port", 6)],
  });
  const things = [7, 8].map((id) => ({ id, name: `Gate ${id}`, category: 22 }));
  vi.mocked(getClientThingsList).mockClear().mockResolvedValue({ status: "success", things });
  vi.mocked(getVendorEventsList).mockResolvedValue(eventsReply([known]));
  const replace = vi.fn();
  const pageAt = (search: string) => {
    const location = { pathname: "/iot-platform/user-notifications", search };
    const page = { client_id: 1100, application_id: 17, user_preferences: {}, location };
    return (
      <UserFullNotification
        {...({ ...page, history: { name: noop, replace, location } } as unknown as PageProps)}
      />
    );
  };
  const { rerender } = render(pageAt("?selected_application=6"));
  await screen.findByText("Low oil pressure");
  const asked = () => {
    const [of, query = {}] = vi.mocked(getVendorEventsList).mock.lastCall!;
    return [of.vendor_id, of.client_id, of.application_id, query.entity_id, query.tag].filter(Boolean);
  };
  expect(asked()).toEqual([1100, "all", 6]);
  expect(screen.getByLabelText("All Things")).toHaveProperty("disabled", true);
  expect(getClientThingsList).not.toHaveBeenCalled();

  await choose("All Customers", "City");
  expect(vi.mocked(getClientThingsList).mock.lastCall![0]).toEqual({ client_id: 3002, application_id: 6 });
  await choose("All Things", "Gate 7");
  expect(asked()).toEqual([1100, 3002, 6, 7]);
  // Another customer has other things.
  await choose("All Customers", "Port");
  expect(asked()).toEqual([1100, 3003, 6]);
  expect(messages()).toEqual(["Low oil pressure"]);
  expect(vi.mocked(getClientThingsList).mock.lastCall![0]).toEqual({ client_id: 3003, application_id: 6 });
  await choose("All Things", "Gate 8");

  await choose("All Categories", "Faults");
  await choose("All Applications", "Generators");
  expect(asked()).toEqual([1100, "all", 16, "Fault"]);
  expect(replace).toHaveBeenLastCalledWith("/iot-platform/user-notifications?selected_application=16");
  // So do the notifications in the header, with an application of their own.
  rerender(pageAt("?selected_application=16"));
  rerender(pageAt("?selected_application=6"));
  await vi.waitFor(() => expect(asked()).toEqual([1100, "all", 6, "Fault"]));
});
