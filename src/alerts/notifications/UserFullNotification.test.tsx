import { act, fireEvent, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getEventsList, getVendorEventsList } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { LiveBucket, LiveOptions } from "@/data/live";
import type { Event } from "@/data/records";
import { now, setUserZone } from "@/data/time";
import { UserFullNotification } from "./UserFullNotification";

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
const [known, fresh] = [event("Low oil pressure"), event("High water temperature")];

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
      return { response: { status: "success", events, event_types: [], total_results: events.length } };
    });
    const page = { client_id: 5, application_id: 16, user_preferences: {}, location: { search: "" } };
    render(<UserFullNotification {...(page as unknown as PageProps)} />);
    act(() => feed.onData!({ event_data: [fresh] } as unknown as LiveBucket));
    await act(async () => answer());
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
  vi.mocked(getEventsList).mockImplementation(async (_, { generated_after = 0 } = {}) => ({
    response: {
      status: "success",
      events: events.filter(({ generated_at }) => generated_at! >= Number(generated_after)),
      event_types: [],
      total_results: 61,
    },
  }));
  const things = [7, 8].map((id) => ({ id, name: `DG ${id}`, category: 18 }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location: { search: "" } };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  const choose = async (filter: string, option: string) => {
    fireEvent.mouseDown(await screen.findByLabelText(filter));
    // Each notification has its category for a title, too.
    fireEvent.click((await screen.findAllByTitle(option)).at(-1)!);
    await screen.findAllByText(/09:30|08:00/);
  };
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
  await choose("Date range", "This Month");
  const generated_after = Date.parse("2026-11-01T00:00+05:30") / 1000;
  expect(asked()![1]).toMatchObject({ generated_after, entity_id: 8, tag: "Maintenance" });
  await choose("Date range", "Last 3 Months");
  const event_data = [
    told(8, "Maintenance", "Oil change due", "2026-11-17T09:59+05:30"),
    told(7, "Fault", "Overspeed", "2026-11-17T09:58+05:30"),
  ];
  act(() => feed.onData!({ event_data } as LiveBucket));
  expect(listed()).toBe("Tuesday, November 17, 2026Oil change due09:59Service due08:00");
  expect(document.querySelector("h1 [title]")!.getAttribute("title")).toBe("4");
  vi.useRealTimers();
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
  vi.mocked(getVendorEventsList).mockImplementation(async ({ vendor_id, client_id, application_id }) => ({
    response: {
      status: "success",
      events: [event(`Of ${vendor_id}, ${client_id}, ${application_id}`)],
      event_types: [],
    },
  }));
  const history = { name: noop, replace: noop, location: { search: "" } };
  const address = { location: { pathname: "/kelvra-x/user-notifications", search: "" }, history };
  const page = { client_id: 1, application_id: 12, user_preferences: {}, ...address };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  await screen.findByText("Of 1100, all, 16");
  fireEvent.mouseDown(screen.getByLabelText("All Partners"));
  fireEvent.click(await screen.findByTitle("Power"));
  await screen.findByText("Of 1200, all, 16");
  fireEvent.mouseDown(screen.getByLabelText("All Customers"));
  const dairy = await screen.findByTitle("Dairy");
  expect(screen.queryByTitle("Mills")).toBeNull();
  fireEvent.click(dairy);
  await screen.findByText("Of 1200, 3002, 16");
  const ofDairy = { client_id: 3002, application_id: 16 };
  expect(vi.mocked(getClientThingsList).mock.lastCall).toEqual([ofDairy, { lite: true }]);
});

test("refused notifications are not told as none", async () => {
  vi.mocked(getEventsList).mockResolvedValue({
    response: { status: "403", message: "Access denied" },
  } as never);
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location: { search: "" } };
  render(<UserFullNotification {...(page as unknown as PageProps)} />);
  expect(await screen.findByText("Access denied")).toBeTruthy();
});
