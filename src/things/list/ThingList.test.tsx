import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { mapValues, noop } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import type { Thing } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { settings } from "@/data/settings";
import { NOT_SENT } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { choose, enterDate, isDialogOpen, offered, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import type { DebuggedThing } from "../debug/paths";
import { ThingDetails } from "../details/ThingDetails";
import { ThingList } from "./ThingList";
import type { ThingPageProps } from "./list-view";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("../debug/ThingDebug", () => ({
  ThingDebug: ({ thingDetails, closeDebug }: { thingDetails?: DebuggedThing; closeDebug(): void }) => (
    <button type="button" onClick={closeDebug}>
      Debug of {thingDetails?.thing_id}
    </button>
  ),
}));
vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

beforeEach(() => {
  socket = new FakeSocket();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const at = (time: string) => Date.parse(time) / 1000;

const generator: Thing = {
  id: 1,
  name: "DG 2",
  category: 18,
  customer_id: 20,
  vendor_id: 7,
  vendor_name: "Norval Rentals",
  application_id: 16,
  active_status: "active",
  status_code: 2,
  is_iot_enabled: 1,
  thing_details: { kva: "125" },
  devices: ["KQ5", "KQ6", "KQ8"].map((qr_code, id) => ({ id: 5 + id, qr_code })),
  curr_month_data_availability: 89.6,
  added_at: at("2026-01-02T10:00:00Z"),
  last_data_received_time: at("2026-02-03T10:00:00Z"),
  // By now the next day at its customer.
  subscription_start_time: at("2026-03-04T20:00:00Z"),
};
const rented: Thing = {
  id: 2,
  name: "Lift",
  category: 30,
  customer_id: 7,
  vendor_id: 7,
  vendor_name: "Norval Rentals",
  current_assigned_customer: 20,
  application_id: 16,
  active_status: "inactive",
  is_iot_enabled: 0,
  is_rental: 1,
  functional_status: "breakdown",
  rental_status: "on_rent",
};

/** It was set up, and has never sent anything. */
const silent: Thing = {
  id: 3,
  name: "Stack",
  category: 22,
  customer_id: 20,
  vendor_id: 7,
  application_id: 16,
  active_status: "active",
  is_iot_enabled: 1,
  added_at: at("2026-01-02T10:00:00Z"),
  devices: [{ id: 9, qr_code: "KQ9", online_status: 1 }],
  curr_month_data_availability: 0,
};

const customers = [
  { id: 20, name: "Mill", vendor_id: 7, client_time_zone: "Asia/Kolkata" },
  { id: 7, name: "Norval Rentals", is_vendor: 1 },
];
const details = "clients/20/applications/16/things/1/details";

/** What a thing's details tell of it, line by line. */
const facts = () => textsOf(".thing-details .facts > *");
const detailsCame = () => waitFor(() => expect(facts()).not.toEqual([]));
const answers = {
  [details]: {
    ...generator,
    is_rental: 1,
    functional_status: "functional",
    rental_status: "available",
    first_data_recieved: at("2026-01-03T20:00:00Z"),
    thing_details: {
      kva: "125",
      make: "halden",
      engine_sl_no: "E7",
      commissioning_date: "2024-01-05T10:00:00.000Z",
    },
    thing_category_icon: "any.svg",
    thing_details_icon: "roof.svg",
    configurations: [
      {
        source_id: 5,
        parameters: [
          { destination_key: "rpm", name: "Shaft Speed" },
          { destination_key: "trip" },
          { destination_key: "hours" },
        ],
      },
      // A second system of the device reads the speed, too.
      {
        source_id: 5,
        parameters: [{ destination_key: "rpm", name: "Shaft Speed" }],
      },
    ],
  },
  "clients/20/applications/16/things/3/details": { ...silent, spcb_status: 1 },
  "clients/20/applications/16/thing-categories/18/details": {
    thing_category_details: {
      v2: {
        Form: {
          compo: "Form",
          child: {
            kva: { compo: "Form.Item", props: { name: "kva", label: "KVA *" } },
            since: { compo: "Form.Item", props: { name: "commissioning_date", label: "Commissioned on" } },
            make: {
              compo: "Form.Item",
              props: { name: "make", label: "Make" },
              child: {
                select: {
                  compo: "Select",
                  child: {
                    one: { compo: "Select.Option", props: { value: "halden" }, child: "Halden Power" },
                  },
                },
              },
            },
          },
        },
      },
    },
  },
  "clients/20/applications/16/devices/list": {
    devices: [{ id: 5, qr_code: "KQ5", last_data_receive_time: at("2026-02-03T10:00:00Z") }],
  },
  "thing-categories/list": {
    things_categories: [
      {
        id: 18,
        name: "DG Set",
        parameter_details: [
          { key: "rpm", name: "Speed" },
          { key: "trip", name: "Trip", type: "fault" },
          { key: "hours", name: "Run Hours", source: "derived_optional" },
        ],
      },
      { id: 30, name: "Scissor Lift" },
    ],
    applications: [
      { id: 16, name: "Machines", slug: "dg-monitoring", categories: [18, 30] },
      { id: 20, name: "Air", slug: "pollution-monitoring", categories: [] },
    ],
  },
  "clients/7/customers/list": { customers },
  "clients/all/customers/list": { customers },
};

const pageIn = (application_id: number, more: Partial<ThingPageProps> = {}) =>
  ({
    client_id: 7,
    application_id,
    logged_in_user_client_id: 7,
    customer_type: [4],
    enabled_features: ["ThingManagement:ThingList", "ThingsRental:ThingsRental"],
    user_preferences: {},
    getViewAccess: () => true,
    location: { pathname: "/things", search: "" },
    history: { location: { search: "" } },
    match: { params: {} },
    ...more,
  }) as unknown as ThingPageProps;

const partners = "/vendors/7/applications/17/things/list";

/** `list` is all that the things are asked for by. */
async function open(
  application_id: number,
  more?: Partial<ThingPageProps>,
  list = partners,
  things = [generator, rented],
) {
  const platform = fakeAnswers({ ...answers, [list]: { things } });
  vi.stubGlobal("fetch", platform.fetch);
  const { rerender } = render(<ThingList {...pageIn(application_id, more)} />, { wrapper: MemoryRouter });
  await waitFor(() => expect(document.querySelector(".ant-table-row, .row-card")).toBeTruthy());
  const turnTo = (other: Partial<ThingPageProps>) =>
    rerender(<ThingList {...pageIn(application_id, other)} />);
  return { ...platform, turnTo };
}

const rows = () => [...document.querySelectorAll(".ant-table-row")];
const titles = () => textsOf(".ant-table-thead th");

/** The cells of a column, thing by thing. */
const below = (title: string) => rows().map((row) => row.children[titles().indexOf(title)]);
const textsBelow = (title: string) => below(title).map((cell) => cell?.textContent);

/** Where a thing's links lead. */
const linksOf = (place: number) =>
  [...rows()[place]!.querySelectorAll("a")].map((link) => link.getAttribute("href"));

/** The things in sight, in a table or on a phone's cards. */
const names = () => textsOf(":is(.ant-table-row, .row-card) strong").map((name) => name.trim());

test("the platform's staff read in its row all that is known of a thing", async () => {
  await open(12, {}, staffs);
  expect(titles().map((title) => [title, ...textsBelow(title)])).toEqual([
    ["Asset Name", "DG 2 Added on: 10:00, 02 Jan 2026", "Lift RentNon-IoTAdded on: -"],
    ["Devices", "KQ5KQ6+ 1 more", "-"],
    ["Customer Name", "MillNorval Rentals", "Mill"],
    ["Data Availability (%) (This Month)", "90", "-"],
    ...["Debug", "Configure", "Dashboard"].map((title) => [title, "", ""]),
    ["Subscribed On", "05 Mar 2026", "NA"],
    ["Status", "ActiveInactive", "ActiveInactive"],
    ["Delete", "", ""],
  ]);
  expect(linksOf(0)).toEqual([
    "/kelvra-x/customers/20/applications/16/things/1/thing-details",
    "/kelvra-x/things/1/devices/5/debug",
    "/kelvra-x/things/1/devices/5/debug?tab=raw_log",
    "/kelvra-x/customers/20/applications/16/things/1/configuration/general",
    "/kelvra-x/dg-monitoring/detailed-view?thing_type=18&is_rental=false&client_id=20&end_iot_views=1&thing_id=1",
  ]);
});

test.each([
  [
    "a partner who rents things out",
    17,
    partners,
    {
      "Customer Name": ["Mill", "Mill"],
      "Functional Status": ["-", "Breakdown"],
      "Rental Status": ["-", "On rent"],
    },
    [
      "/iot-platform/customers/20/applications/16/things/1/thing-details",
      "/iot-platform/things/1/devices/5/debug",
      "/iot-platform/customers/20/applications/16/things/1/configuration/general",
    ],
  ],
  [
    "a customer",
    16,
    "/clients/7/applications/16/things/list?status=all&without_device=true",
    { "Partner Name": ["Norval Rentals", "-"] },
    [
      "/customers/20/applications/16/things/1/thing-details",
      "/customers/20/applications/16/things/1/configuration/general",
    ],
  ],
])(
  "%s reads of each thing what is meant for him, and has the links that lead on",
  async (_, application, list, cells, links) => {
    const { vendor_id: _id, vendor_name: _name, ...own } = rented;
    await open(application, {}, list, [generator, application === 16 ? own : rented]);
    expect(mapValues(cells, (_texts, title) => textsBelow(title))).toEqual(cells);
    // Who looks at his own things reads what they are.
    expect(screen.queryAllByText("Scissor Lift")).toHaveLength(application === 16 ? 1 : 0);
    expect(linksOf(0)).toEqual(links);
  },
);

test("the air-quality brand also gets a link to the raw logs of its things, and none to a dashboard", async () => {
  const enabled_features = ["ThingManagement:ThingList", "AccessThingData:AccessThingData"] as never;
  await open(
    17,
    { client_id: CustomerSpecificIds.pellmoraVendor, enabled_features },
    "/vendors/1819/applications/17/things/list",
  );
  expect(linksOf(0)).toEqual([
    "/iot-platform/customers/20/applications/16/things/1/thing-details",
    "/iot-platform/things/1/devices/5/debug",
    "/iot-platform/things/1/devices/5/debug?tab=raw_log",
    "/iot-platform/customers/20/applications/16/things/1/configuration/general",
  ]);
});

test("a partner's user who may only look finds nothing in the list that changes a thing", async () => {
  await open(17, { getViewAccess: () => false });
  const controls = ":is(.list-page-head, .ant-table-row) :is(a, button:enabled)";
  const usable = [...document.querySelectorAll(controls)].map(
    (control) => control.getAttribute("aria-label") ?? control.querySelector("strong")?.textContent.trim(),
  );
  expect(usable).toEqual(["DG 2", "Thing Debug", "Lift"]);
  expect(textsBelow("Functional Status")).toEqual(["-", "Breakdown"]);
});

test("inside a customer, the things of the chosen application are listed, and lead to pages below that customer", async () => {
  const push = vi.fn<(path: string) => void>();
  const replace = vi.fn<(path: string) => void>();
  const returnTo = vi.fn<(path: string) => void>();
  const pump = { ...generator, id: 3, name: "Pump", active_status: "inactive" };
  const inside = {
    is_application_filter: true,
    customer_id: 20,
    customer_list: [{ key: 20, name: "Mill" }],
    user_preferences: { time_format: "12_hr" } as never,
    application_select_list: [
      { value: 4, name: "Energy" },
      { value: 16, name: "Machines" },
      { value: 17, name: "Partners" },
    ],
    match: { params: { application_id: "16" } } as never,
    history: { location: { search: "" }, push, replace, returnTo } as never,
  };
  const all = "things/list?status=all&without_device=true";
  const meters = { things_categories: [{ id: 18, name: "Meter" }], applications: [] };
  const platform = fakeAnswers({
    "/applications/4/thing-categories/list": meters,
    ...answers,
    [`/clients/20/applications/16/${all}`]: {
      things: [generator, { ...rented, active_status: "active" }],
    },
    [`/clients/20/applications/4/${all}`]: { things: [pump] },
    "/vendors/20/applications/17/things/list": { things: [{ ...pump, name: "Of its customers" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const { rerender } = render(<ThingList {...pageIn(17, inside)} />, { wrapper: MemoryRouter });
  await screen.findByText("Lift");
  screen.getByText(/10:00 AM, 02 Jan 2026/);
  screen.getByText("Scissor Lift");
  expect(linksOf(0)).toEqual([
    "/iot-platform/customers/20/applications/16/things/1/thing-details",
    "/iot-platform/things/1/devices/5/debug",
    "/iot-platform/customer-management/20/applications/16/things/1/configuration/general?customer_id=20",
  ]);
  // What the customer rents is opened under its owner's name.
  expect(linksOf(1)).toEqual([
    "/iot-platform/customers/7/applications/16/things/2/thing-details",
    "/iot-platform/customer-management/20/applications/16/things/2/configuration/general?customer_id=7",
  ]);
  expect(document.querySelector("h1, .thing-lacks")).toBeNull();
  await choose("Application", "Energy");
  await screen.findByText("Pump");
  // Its type is one of that application's.
  screen.getByText("Meter");
  // Only what is in use is configured from here.
  expect(screen.queryByLabelText("Configure Thing", { selector: "a" })).toBeNull();
  await press("Add Thing");
  await press("Quick Add");
  const below = "/iot-platform/customer-management/20/applications/4/things";
  expect([...replace.mock.calls, ...push.mock.calls]).toEqual([
    [`${below}/list`],
    [`${below}/add`],
    [`${below}/quick-add`],
  ]);
  await choose("Application", "Partners");
  await screen.findByText("Of its customers");
  const debugged = {
    match: { params: { application_id: "17", thing_id: "3" } } as never,
    location: { pathname: "/things/3/devices/5/debug", search: "" } as never,
  };
  rerender(<ThingList {...pageIn(17, { ...inside, ...debugged })} />);
  await screen.findByText("Debug of 3");
  await press("Debug of 3");
  expect(returnTo).toHaveBeenCalledWith("/iot-platform/customer-management/20/applications/17/things/list");
});

test("the address of a debug page inside a customer opens it in the application that it names", async () => {
  const all = "things/list?status=all&without_device=true";
  const known = {
    ...answers,
    [`/clients/20/applications/16/${all}`]: { things: [generator] },
    [`/clients/20/applications/4/${all}`]: { things: [{ ...generator, id: 3, name: "Pump" }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const page = pageIn(17, {
    // Who may see no other things than those of a customer.
    enabled_features: [],
    is_application_filter: true,
    customer_id: 20,
    customer_list: [{ key: 20, name: "Mill" }],
    application_select_list: [
      { value: 16, name: "Machines" },
      { value: 4, name: "Energy" },
    ],
    match: { params: { thing_id: "3", device_id: "5" } } as never,
    location: {
      pathname: "/iot-platform/customer-management/20/things/3/devices/5/debug",
      search: "?application_id=4",
    } as never,
  });
  render(<ThingList {...page} />, { wrapper: MemoryRouter });
  await screen.findByText("Debug of 3");
  expect(names()).toEqual(["Pump"]);
});

test("on a phone a customer's things can be searched, and his next application is listed without the type that was chosen for the former one", async () => {
  vi.stubGlobal("innerWidth", 390);
  const all = "things/list?status=all&without_device=true";
  const inside = {
    is_application_filter: true,
    customer_id: 20,
    customer_list: [{ key: 20, name: "Mill" }],
    application_select_list: [
      { value: 16, name: "Machines" },
      { value: 4, name: "Energy" },
    ],
    history: { location: { search: "" }, replace: () => {} } as never,
  };
  const known = {
    ...answers,
    [`/clients/20/applications/16/${all}`]: { things: [generator, rented] },
    [`/clients/20/applications/4/${all}`]: { things: [{ ...generator, id: 3, name: "Pump" }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  render(<ThingList {...pageIn(17, inside)} />, { wrapper: MemoryRouter });
  await screen.findByText("Lift");
  type(/^Search/, "lif");
  await waitFor(() => expect(names()).toEqual(["Lift"]));
  type(/^Search/, "");
  await waitFor(() => expect(names()).toEqual(["DG 2", "Lift"]));
  await press("Filters");
  await choose(/^All Asset Types/, "Scissor Lift");
  expect(names()).toEqual(["Lift"]);
  await press("Done");
  await choose("Application", "Energy");
  await waitFor(() => expect(names()).toEqual(["Pump"]));
});

const lift = { ...rented, id: 3, name: "Crane", devices: [{ id: 12, qr_code: "KQ12" }] };
const staffs = "/vendors/7/applications/12/things/list?account_type=production";

test("the platform's staff see live whether the devices in sight run their stored settings, and push them again", async () => {
  await open(12, {}, staffs, [generator, rented, lift]);
  const states = () =>
    [...document.querySelectorAll(".ant-table-row a[aria-label='Configure Thing'] + button")].map((state) =>
      state.getAttribute("aria-label"),
    );
  const tell = (event: string, message?: object) => act(async () => socket.receive(event, message));
  await act(async () => socket.connect());
  await tell("dashboard_successfully_connected");
  await tell("unsubscribe_from_devices_successful");
  expect(socket.sent.at(-1)).toEqual({ name: "subscribe_to_devices", payload: { device_ids: [5, 12] } });
  expect(states()).toEqual(["Fetching sync status...", "Not configured", "Fetching sync status..."]);
  await tell("update_device_details", { device_id: 5, device_sync_status: "in_sync" });
  await tell("update_device_details", { device_id: 12, device_sync_status: "not_in_sync" });
  await tell("update_device_details", { device_id: 12, online_status: 1 });
  expect(states()).toEqual(["Data synced", "Not configured", "Not synced"]);
  const waiting = document.querySelectorAll("a[aria-label='Configure Thing'] + button:enabled");
  expect([...waiting].map((state) => state.getAttribute("aria-label"))).toEqual(["Not synced"]);

  await press("Not synced");
  expect(vi.mocked(askFirst).mock.lastCall![0].about).toBe("KQ12");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  expect(socket.sent.at(-1)).toEqual({ name: "sync_settings_to_device", payload: { device_id: 12 } });
  expect(states()[2]).toBe("Syncing is in process");
  await tell("request_refused", { event: "sync_settings_to_device", message: "It is busy" });
  await screen.findByText("It is busy");
  expect(states()[2]).toBe("Not synced");
  // Once one has taken its settings, a refusal is the next one's.
  const retry = async (state: HTMLElement) => {
    fireEvent.click(state);
    await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  };
  await tell("update_device_details", { device_id: 5, device_sync_status: "not_in_sync" });
  await retry(screen.getAllByLabelText("Not synced")[0]!);
  await tell("update_device_details", { device_id: 5, device_sync_status: "in_sync" });
  await retry(screen.getByLabelText("Not synced"));
  await tell("request_refused", { event: "sync_settings_to_device", message: "It is busy" });
  expect(states()).toEqual(["Data synced", "Not configured", "Not synced"]);

  await choose(/^All Asset Types/, "Scissor Lift");
  await tell("unsubscribe_from_devices_successful");
  expect(socket.sent.slice(-2)).toEqual([
    { name: "unsubscribe_from_devices", payload: { device_ids: [5, 12] } },
    { name: "subscribe_to_devices", payload: { device_ids: [12] } },
  ]);
  expect(states()).toEqual(["Not configured", "Not synced"]);
  socket.drop();
  await press("Not synced");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await screen.findByText(NOT_SENT);
  expect(states()).toEqual(["Not configured", "Not synced"]);
  await act(async () => socket.connect());
  await press("Not synced");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await tell("update_device_details", { device_id: 12, device_sync_status: "in_sync" });
  expect(states()).toEqual(["Not configured", "Data synced"]);
});

test("the platform's staff see the things of one account type, and filter them until they choose another", async () => {
  const trial: Thing = {
    ...generator,
    id: 4,
    name: "Trial DG",
    category: 22,
    vendor_id: 8,
    vendor_name: "Aerlin",
    customer_id: 21,
    devices: [{ id: 13, qr_code: "KQ13" }],
    spcb_status: 1,
    thing_details: { kva: "125", spcb_data_push_details: { server_type: "3", data_push_medium: "0" } },
  };
  const platform = fakeAnswers({
    ...answers,
    [staffs]: {
      things: [
        generator,
        rented,
        { ...generator, id: 3, name: "DG 3", vendor_id: 8, customer_id: 21, category: 30 },
      ],
    },
    "things/list?account_type=sandbox": { things: [trial, { ...trial, id: 5, name: "Mixer", category: 30 }] },
    "clients/all/customers/list": {
      customers: [
        ...customers,
        { id: 8, name: "Aerlin", is_vendor: 1 },
        // When the subscription began, it was still the day before in London.
        { id: 21, name: "Dairy", vendor_id: 8, client_time_zone: "Europe/London" },
        { id: 22, name: "Port", vendor_id: 8 },
        { id: 23, name: "Quarry", vendor_id: 7 },
      ],
    },
  });
  let answer = noop;
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (address.endsWith("account_type=sandbox")) await late;
    return platform.fetch(address, request);
  });
  render(<ThingList {...pageIn(12)} />, { wrapper: MemoryRouter });
  await screen.findByText("DG 2");
  type(/^Search/, "dg");
  await waitFor(() => expect(names()).toEqual(["DG 2", "DG 3"]));
  await choose(/^All Vendors/, "Aerlin");
  await choose(/^All Clients/, "Dairy");
  await choose(/^All Asset Types/, "Scissor Lift");
  expect(names()).toEqual(["DG 3"]);
  // Its clients and types aren't those of another one.
  await choose(/^All Vendors/, "Norval Rentals");
  expect(names()).toEqual(["DG 2"]);
  await choose(/^All Clients/, "Mill");
  await choose(/^Account Type/, "Sandbox");
  // Nobody takes the former type's things for those that are on their way.
  expect(names()).toEqual([]);
  await act(async () => answer());
  await screen.findByText("Trial DG");
  expect(names()).toEqual(["Trial DG"]);
  await choose(/^All Asset Types/, "Scissor Lift");
  expect(names()).toEqual([]);
  screen.getByText("No thing matches.");
  await press("Clear All Filters");
  expect(names()).toEqual(["Trial DG", "Mixer"]);
  expect(textsBelow("Devices")[0]).toBe("KQ13");
  expect(textsBelow("Customer Name")[0]).toBe("DairyAerlin");
  expect(textsBelow("Subscribed On")[0]).toBe("04 Mar 2026");
  expect(textsOf(".thing-availability-ring")[0]).toBe("89.6");
  // The mixer hands nothing on.
  expect(textsBelow("Other Status")).toEqual(["S 3sC", ""]);
});

test("things of another account type that can't be had say so in place of the former ones, and come with another try", async () => {
  const sandbox = "things/list?account_type=sandbox";
  const known: Record<string, object> = {
    ...answers,
    [staffs]: { things: [generator] },
    [sandbox]: { status: "failure", message: "Not now" },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  render(<ThingList {...pageIn(12)} />, { wrapper: MemoryRouter });
  await screen.findByText("DG 2");
  await choose(/^Account Type/, "Sandbox");
  await screen.findByText("This list could not be loaded. Not now");
  expect(names()).toEqual([]);
  known[sandbox] = { things: [{ ...generator, name: "Trial DG" }] };
  await press("Try again");
  await waitFor(() => expect(names()).toEqual(["Trial DG"]));
});

test("the platform's staff debug a thing of any account by its address, and then go on with those in production", async () => {
  const returnTo = vi.fn<(path: string) => void>();
  const history = { location: { search: "" }, returnTo } as never;
  const platform = fakeAnswers({
    ...answers,
    [staffs]: { things: [generator] },
    "vendors/7/applications/12/things/list": { things: [generator, { ...generator, id: 4, name: "Trial" }] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const debugged = {
    history,
    match: { params: { thing_id: "4", device_id: "5" } } as never,
    location: { pathname: "/kelvra-x/things/4/devices/5/debug", search: "" } as never,
  };
  const { rerender } = render(<ThingList {...pageIn(12, debugged)} />, { wrapper: MemoryRouter });
  await screen.findByText("Debug of 4");
  expect(names()).toEqual(["DG 2", "Trial"]);
  await press("Debug of 4");
  expect(returnTo).toHaveBeenCalledWith("/kelvra-x/things");
  rerender(<ThingList {...pageIn(12, { history })} />);
  await waitFor(() => expect(names()).toEqual(["DG 2"]));
  expect(screen.queryByText("Debug of 4")).toBeNull();
});

test("the list marks what is online and what lacks something, and puts those with the fewest data first, also after a look at one of them", async () => {
  const place = { latitude: 12.97, longitude: 77.59 };
  const online: Thing = { ...generator, ...place, status_code: 1, devices: [{ id: 5, qr_code: "KQ5" }] };
  const [one, other] = [1, 2].map((online_status, id) => ({ id, qr_code: `KQ${id}`, online_status }));
  const { turnTo } = await open(17, {}, partners, [
    { ...online, name: "Whole", devices: [one!, other!] },
    {
      ...online,
      id: 3,
      name: "Unplaced",
      customer_id: 7,
      status_code: 2,
      latitude: 0,
      curr_month_data_availability: 7,
    },
    { ...online, id: 4, name: "Bare", thing_details: {}, latitude: 0, curr_month_data_availability: 100 },
  ]);
  const marked = () =>
    [...document.querySelectorAll(".ant-table-row")].map((row) =>
      [...row.querySelectorAll("strong, .status-circle.green, .state-tag.is-good, .thing-lacks")].map(
        (mark) => mark.textContent.trim() || mark.getAttribute("title"),
      ),
    );
  const rows = [
    ["online", "Whole", "KQ0"],
    ["Unplaced", "The location is missing"],
    ["online", "Bare", "Details are missing"],
  ];
  expect(marked()).toEqual(rows);
  fireEvent.click(screen.getAllByText(/^Data Availability/)[0]!);
  const sorted = [rows[1], rows[0], rows[2]];
  expect(marked()).toEqual(sorted);
  turnTo({
    match: { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never,
    location: { pathname: "/things/thing-details", search: "" } as never,
  });
  await detailsCame();
  const isListHidden = () => document.querySelector("table")!.closest("[hidden]") !== null;
  expect(isListHidden()).toBe(true);
  turnTo({});
  expect(isListHidden()).toBe(false);
  expect(facts()).toEqual([]);
  expect(marked()).toEqual(sorted);
  fireEvent.click(screen.getAllByText("Asset Name")[0]!);
  expect(names()).toEqual(["Bare", "Unplaced", "Whole"]);
  fireEvent.click(screen.getAllByText("Customer Name")[0]!);
  expect(names()).toEqual(["Whole", "Bare", "Unplaced"]);
});

test("a thing's row tells on a closer look when each of its parts has last sent something, and when the first data came", async () => {
  const devices = ["2026-02-03T09:00Z", "", "2026-02-03T11:00Z", ""].map((time, id) => ({
    id,
    qr_code: `KQ${id}`,
    last_data_received_time: time ? at(time) : 0,
  }));
  // By then it was the next day at its customer.
  const first_data_time = at("2026-01-03T20:00Z");
  const pushing = {
    spcb_data_push_details: { server_type: "3", data_push_medium: "1" },
    cpcb_data_push_details: { push_data: 1 },
  };
  await open(12, {}, staffs, [
    { ...generator, status_code: 1, devices, first_data_time },
    { ...silent, spcb_status: 1, cpcb_status: 0, dmd_status: 1, thing_details: pushing },
    { ...silent, id: 4, spcb_status: 2, cpcb_status: 1, dmd_status: 0, thing_details: pushing },
    { ...silent, id: 5 },
  ]);
  const toldBelow = (title: string) =>
    [...below(title)[0]!.querySelectorAll("span[title]")].map((part) => part.getAttribute("title"));
  const told = {
    "Asset Name": ["DG 2\nstatus : online\nLast data received time : 03 Feb 2026, 10:00"],
    Devices: [
      "Last Data Received 03 Feb 2026, 09:00",
      "Last Data Received -",
      "KQ2 (03 Feb 2026, 11:00), KQ3",
    ],
    "Data Availability (%) (This Month)": ["This Month Data Availability - 90%"],
    "Subscribed On": ["First Data Received on 04 Jan 2026"],
  };
  expect(mapValues(told, (_, title) => toldBelow(title))).toEqual(told);
  const pushes = [...document.querySelectorAll(".data-push-badges")].map((badges) =>
    [...badges.querySelectorAll(":scope > [title]")].map((badge) => badge.getAttribute("title")),
  );
  expect(pushes).toEqual([
    ["State board: working", "Central board: failing", "DMD Status: ONLINE"],
    ["State board: warning", "Central board: working", "DMD Status: OFFLINE"],
    ["State board: no status", "Central board: no status", "DMD Not Installed"],
  ]);
});

test("only a thing without a device can be deleted, and only a station has a dashboard without one, maybe in an application of its own", async () => {
  const bare = { ...generator, devices: [] };
  const station = { ...bare, id: 3, name: "Stack", category: 22 };
  vi.spyOn(settings, "POLLUTION_WEB_APP_URL", "get").mockReturnValue("https://air.test");
  await open(12, {}, staffs, [
    { ...bare, id: 2 },
    station,
    { ...station, id: 4, application_id: 20 },
    generator,
    { ...lift, id: 5 },
  ]);
  const behind = (picture: string) =>
    [...document.querySelectorAll(`.ant-table-row .anticon-${picture}`)].map((one) => {
      const sign = one.closest("a, button")!;
      return sign.getAttribute("href") ?? sign.getAttribute("title");
    });
  expect(behind("bug")).toEqual([
    "No Device Available",
    "No Device Available",
    "No Device Available",
    "/kelvra-x/things/1/devices/5/debug",
    "/kelvra-x/things/5/devices/12/debug",
  ]);
  expect(behind("dashboard")).toEqual([
    "Device Not Configured",
    "/kelvra-x/dg-monitoring/panel-view?thing_type=22&is_rental=false&client_id=20&end_iot_views=1",
    "https://air.test",
    "/kelvra-x/dg-monitoring/detailed-view?thing_type=18&is_rental=false&client_id=20&end_iot_views=1&thing_id=1",
    // It can't be opened: there are no pages for lifts.
    "Open Dashboard",
  ]);
  // What has a device isn't deleted.
  expect(behind("delete")).toEqual([
    "Delete",
    "Delete",
    "Delete",
    "Please delink device and deactivate thing to delete",
    "Please delink device to delete",
  ]);
});

test("on a phone, who has no things yet is told so", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, [partners]: { things: [] } }).fetch);
  render(<ThingList {...pageIn(17)} />, { wrapper: MemoryRouter });
  await screen.findByText("No Things! Please add your things here.");
  expect(screen.getByLabelText<HTMLButtonElement>("Add Thing").disabled).toBe(false);
});

test("on a phone, the platform's staff go on from an account type or a status without things to another one", async () => {
  vi.stubGlobal("innerWidth", 390);
  const sandbox = { things: [{ ...generator, name: "Trial DG" }] };
  const known = { ...answers, [staffs]: { things: [] }, "things/list?account_type=sandbox": sandbox };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  render(<ThingList {...pageIn(12)} />, { wrapper: MemoryRouter });
  await waitFor(() => screen.getByLabelText("Filters"));
  await press("Filters");
  await choose(/^Account Type/, "Sandbox");
  await screen.findByText("Trial DG");
  await choose(/^Asset Status/, "Inactive");
  expect(names()).toEqual([]);
  // The later one takes its place: no thing is both.
  await choose(/^Asset Status/, "Active");
  expect(names()).toEqual(["Trial DG"]);
});

test("a list without its customers and types says so, and has them with the next attempt", async () => {
  const lacking: Record<string, object> = {
    ...answers,
    "clients/7/customers/list": { status: "failure", message: "Not now" },
    [partners]: { things: [generator, rented] },
  };
  vi.stubGlobal("fetch", fakeAnswers(lacking).fetch);
  render(<ThingList {...pageIn(17)} />, { wrapper: MemoryRouter });
  await screen.findByText(/^The types or customers of the things could not be loaded/);
  expect(names()).toEqual(["DG 2", "Lift"]);
  expect(screen.queryByText("Mill")).toBeNull();
  lacking["clients/7/customers/list"] = { customers };
  await press("Try again");
  await waitFor(() => expect(screen.getAllByText("Mill")).toHaveLength(2));
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
  await act(async () => void fireEvent.mouseDown(screen.getByLabelText(/^All Asset Types/)));
  expect(offered()).toEqual(["DG Set", "Scissor Lift"]);
});

test.each([
  ["a partner's list is renewed every few minutes", 17, partners, 5 * 60],
  ["the whole platform's list is renewed every hour", 12, staffs, 60 * 60],
])("%s, and stays as it was searched and sorted", async (_, application, list, seconds) => {
  vi.useFakeTimers();
  const other = { ...generator, id: 4, name: "DG 1" };
  const known: Record<string, object> = { ...answers, [list]: { things: [generator, silent, other] } };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  // The rest of the application knows them from it.
  const noteThings = vi.fn<NonNullable<ThingPageProps["noteThings"]>>();
  render(<ThingList {...pageIn(application, { noteThings })} />, { wrapper: MemoryRouter });
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(1000 * time));
  await pass(1);
  type(/^Search/, "dg");
  fireEvent.click(screen.getAllByText("Asset Name")[0]!);
  known[list] = { things: [{ ...generator, name: "DG 3" }, silent, other] };
  await pass(seconds - 60);
  expect(names()).toEqual(["DG 1", "DG 2"]);
  await pass(120);
  expect(names()).toEqual(["DG 1", "DG 3"]);
  expect(noteThings.mock.lastCall).toMatchObject([known[list]]);
  known[list] = { status: "failure", message: "Not now" };
  await pass(seconds);
  expect(names()).toEqual(["DG 1", "DG 3"]);
});

test("whoever looks at a further page of the things stays there while the list is renewed", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.useFakeTimers();
  const named = (name: string) =>
    Array.from({ length: 22 }, (_, id) => ({ ...generator, id: id + 1, name: `${name} ${id + 1}` }));
  const known: Record<string, object> = { ...answers, [partners]: { things: named("DG") } };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  render(<ThingList {...pageIn(17)} />, { wrapper: MemoryRouter });
  await act(() => vi.advanceTimersByTimeAsync(1000));
  await press("Next Page");
  expect(names()).toEqual(["DG 21", "DG 22"]);
  known[partners] = { things: named("Set") };
  await act(() => vi.advanceTimersByTimeAsync(6 * 60 * 1000));
  expect(names()).toEqual(["Set 21", "Set 22"]);
});

test("a thing's details tell of its last data as the list does, which is renewed below them", async () => {
  vi.useFakeTimers();
  const things = [{ ...generator, curr_month_data_availability: undefined }];
  const known: Record<string, object> = { ...answers, [partners]: { things } };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const location = { pathname: "/things/thing-details" } as never;
  render(<ThingList {...pageIn(17, { match, location })} />, { wrapper: MemoryRouter });
  const ofData = () => facts().filter((fact) => /^Connectivity|Data /.test(fact));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(ofData()).toEqual([
    "Connectivity StatusOFFLINE",
    "Last Data Received at03 Feb 2026, 10:00",
    "Data Availability (This Month)-",
  ]);
  const last_data_received_time = at("2026-02-03T10:06:00Z");
  known[partners] = { things: [{ ...generator, status_code: 1, last_data_received_time }] };
  await act(() => vi.advanceTimersByTimeAsync(6 * 60 * 1000));
  expect(ofData()).toEqual([
    "Connectivity StatusONLINE",
    "Last Data Received at03 Feb 2026, 10:06",
    "Data Availability (This Month)90 %",
  ]);
});

test("a list of things that is refused says why, and isn't taken for an empty one", async () => {
  const refusal = { status: 403, message: "Not your things" };
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, [partners]: refusal }).fetch);
  render(<ThingList {...pageIn(17)} />, { wrapper: MemoryRouter });
  await screen.findByText("Not your things");
  expect(document.querySelector("table, .row-card")).toBeNull();
});

test.each([
  ["the platform's staff", 12, "/kelvra-x/", staffs],
  ["a partner", 17, "/iot-platform/", partners],
  ["a customer", 16, "/", "/clients/7/applications/16/things/list?status=all&without_device=true"],
])(
  "on a phone %s has a card for each thing, finds it by its name, and may add another",
  async (_, application, prefix, list) => {
    vi.stubGlobal("innerWidth", 390);
    const push = vi.fn<(path: string) => void>();
    const things = [{ ...generator, status_code: 1 }, silent, rented];
    await open(application, { history: { location: { search: "" }, push } as never }, list, things);
    const cards = () =>
      [...document.querySelectorAll(".row-card")].map((card) => [
        card.textContent,
        (card.closest("a") ?? card.querySelector("a"))?.getAttribute("href"),
        ...[...card.querySelectorAll(".status-circle.green, .thing-bad")].map((mark) =>
          mark.getAttribute("title"),
        ),
      ]);
    const detailsOf = (customer: number, thing: number) =>
      `${prefix}customers/${customer}/applications/16/things/${thing}/thing-details`;
    // Whoever rents it, it is the partner's.
    const lift = ["Lift RentNon-IoT", detailsOf(7, 2), "Inactive"];
    expect(cards()).toEqual([
      ["DG 2 Last data received: 03 Feb 2026, 10:00", detailsOf(20, 1), "online"],
      ["Stack Last data received: Never", detailsOf(20, 3)],
      lift,
    ]);
    type(/^Search/, "lif");
    await waitFor(() => expect(cards()).toEqual([lift]));
    await press("Add Thing");
    expect(push.mock.calls).toEqual([[`${prefix}things/add`]]);
  },
);

test("on a phone a search or a filter on a further page begins with the first thing that is found", async () => {
  vi.stubGlobal("innerWidth", 390);
  const things = Array.from({ length: 41 }, (_, at) => ({ ...generator, id: at, name: `DG ${at}` }));
  await open(17, {}, partners, things);
  const first = () => textsOf(".row-card strong")[0]!.trim();
  await press("Next Page");
  expect(first()).toBe("DG 20");
  type(/^Search/, "dg");
  await waitFor(() => expect(first()).toBe("DG 0"));
  await press("Next Page");
  expect(first()).toBe("DG 20");
  await press("Filters");
  await choose(/^All Clients/, "Mill");
  expect(first()).toBe("DG 0");
});

test("a partner without the list of things can't have it by its address, but the details that his customers' pages lead to", async () => {
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, [partners]: { things: [generator] } }).fetch);
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const pageAt = (pathname: string) => (
    <ThingList
      {...pageIn(17, { enabled_features: [], match, location: { pathname, search: "" } as never })}
    />
  );
  const { rerender } = render(pageAt("/things"), { wrapper: MemoryRouter });
  screen.getByText("Access Denied");
  rerender(pageAt("/customers/20/applications/16/things/1/thing-details"));
  await detailsCame();
  expect(screen.queryByText("Access Denied")).toBeNull();
});

test("a partner adds one thing or several, as far as there are pages for it", async () => {
  const push = vi.fn<(path: string) => void>();
  const history = { location: { search: "" }, push } as never;
  await open(17, { history });
  expect(textsOf(".list-page-head :is(h1, button)").map((text) => text.trim())).toEqual([
    "Things",
    "Bulk Add",
    "Add Thing",
  ]);
  await press("Add Thing");
  await press("Bulk Add");
  expect(push.mock.calls.flat()).toEqual(["/iot-platform/things/add", "/iot-platform/things/quick-add"]);
  cleanup();
  await open(17, { history, isServed: (path) => !path.endsWith("quick-add") });
  expect(textsOf(".list-page-add button").map((text) => text.trim())).toEqual(["Add Thing"]);
});

test("on a phone who may not add things finds the button for it greyed", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open(17, { getViewAccess: (keys = []) => !keys.includes("ThingManagement:Add") });
  expect(screen.getByLabelText<HTMLButtonElement>("Add Thing").disabled).toBe(true);
});

test("a thing is switched off, deleted and repaired under its owner's name, and the list follows", async () => {
  const bare = { ...generator, devices: [] };
  // Another customer has put it up for rent.
  const hired = { ...rented, customer_id: 21 };
  const known: Record<string, object> = {
    ...answers,
    [partners]: { things: [bare, hired] },
    "things/1/deactivate": { status: "failure", message: "It is under load" },
  };
  const platform = fakeAnswers(known);
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingList {...pageIn(17)} />, { wrapper: MemoryRouter });
  await screen.findByText("DG 2");
  const agree = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  const isActive = () => screen.getByLabelText("DG 2 is active").getAttribute("aria-checked");
  await press("DG 2 is active");
  expect(vi.mocked(askFirst).mock.lastCall![0]).toMatchObject({ about: "DG 2", okText: "Inactive" });
  await agree();
  await screen.findByText("It is under load");
  expect(isActive()).toBe("true");
  known["things/1/deactivate"] = {};
  known[partners] = { things: [{ ...bare, active_status: "inactive" }, hired] };
  await agree();
  await waitFor(() => expect(isActive()).toBe("false"));
  screen.getByText("Thing status updated: DG 2");
  expect(textsOf(".thing-availability-ring")).toEqual(["89.6", "-"]);
  const switchedOff = ["/clients/20/applications/16/things/1/deactivate"];
  expect(platform.taken()).toEqual([switchedOff, switchedOff]);
  await press("Lift is active");
  expect(vi.mocked(askFirst).mock.lastCall![0]).toMatchObject({ about: "Lift", okText: "Active" });
  await agree();
  expect(platform.taken()).toEqual([["/clients/21/applications/16/things/2/activate"]]);
  await press("Delete DG 2");
  expect(vi.mocked(askFirst).mock.lastCall![0]).toMatchObject({ about: "DG 2", okText: "Delete" });
  known["things/1/delete"] = { status: "failure", message: "It has an open order" };
  await agree();
  await screen.findByText("It has an open order");
  expect(names()).toEqual(["DG 2", "Lift"]);
  known["things/1/delete"] = {};
  known[partners] = { things: [hired] };
  await agree();
  const deleted = ["/clients/20/applications/16/things/1/delete"];
  expect(platform.taken()).toEqual([deleted, deleted]);
  await waitFor(() => expect(names()).toEqual(["Lift"]));
  screen.getByText("Thing deleted successfully: DG 2");
  await press("Change the functional status of Lift");
  const states = () => textsOf(".ant-dropdown-menu-item");
  expect(states()).toEqual(["Functional", "Maintenance", "Disposed"]);
  await press("Functional");
  await screen.findByText(
    "Do you want to change the functional status for Lift from Breakdown to Functional?",
  );
  known["functional-status/edit"] = { status: "failure", message: "It is in the workshop" };
  await press("Yes");
  await screen.findByText("It is in the workshop");
  known["functional-status/edit"] = {};
  known[partners] = { things: [{ ...hired, functional_status: "functional" }] };
  const state = () =>
    screen.getByLabelText("Change the functional status of Lift").closest("td")!.textContent;
  expect(state()).toBe("Breakdown");
  await press("Yes");
  await waitFor(() => expect(state()).toBe("Functional"));
  screen.getByText("Functional status updated: Lift");
  expect(isDialogOpen()).toBe(false);
  // The partner says so, whoever owns it.
  const repaired = [
    "/clients/7/applications/16/things/2/functional-status/edit",
    { functional_status: "functional" },
  ];
  expect(platform.taken()).toEqual([repaired, repaired]);
});

test("a thing's details stand over the list, and on a page of their own on phones, where its subscription can be moved", async () => {
  const params = { thing_id: "1", customer_id: "20", application_id: "16" };
  const match = { params } as never;
  const location = { pathname: "/things/thing-details" } as never;
  const platform = await open(17, { match, location }, partners, [generator, rented, silent]);
  await detailsCame();
  expect(textsOf(".thing-availability-ring")).toEqual(["90", "-", "0"]);
  screen.getByText("(Thing ID: 1)");
  const picture = () => screen.getByAltText("Thing Icon").getAttribute("src");
  expect(picture()).toBe("roof.svg");
  const shownOf = () =>
    textsOf("#thing_details_desktop :is(.facts > *, [role=tab], .thing-details-parameters li)");
  expect(shownOf()).toEqual([
    "Connectivity StatusOFFLINE",
    "Last Data Received at03 Feb 2026, 10:00",
    "Thing TypeDG Set",
    "IoT enabledYes",
    "DevicesKQ5KQ6KQ8",
    "CustomerMill",
    "Subscribed On05 Mar 2026",
    "Functional StatusFunctional",
    "Rental StatusAvailable",
    "Data Availability (This Month)90 %",
    "KVA125",
    "MakeHalden Power",
    "Engine Serial No.E7",
    "Commissioned onJan 5th 2024",
    "General",
    "Fault",
    "Calculated",
    "Shaft Speed",
  ]);
  type("Search parameters", "trip");
  await screen.findByText("No parameters");
  const found = () => textsOf("[role=tabpanel]:not([aria-hidden=true]) .thing-details-parameters li");
  for (const [tab, names] of Object.entries({ Calculated: "Run Hours", Fault: "Trip" })) {
    await press(tab);
    expect(found()).toEqual([names]);
  }
  const returnTo = vi.fn<(path: string) => void>();
  const push = vi.fn<(path: string) => void>();
  const history = { location: { search: "" }, returnTo, push } as never;
  platform.turnTo({ match: { params: { ...params, thing_id: "3" } } as never, location, history });
  await screen.findByText("No machine information");
  expect(picture()).toBe("images/icons/thing-category/default.svg");
  expect(shownOf()).toEqual([
    "Connectivity StatusOFFLINE",
    "Last Data Received atNever",
    "Thing Type-",
    "IoT enabledYes",
    "DevicesKQ9",
    "CustomerMill",
    "Subscribed OnNA",
    "Data Availability (This Month)0 %",
    "Data Push StatusSC",
    "General",
    "Fault",
  ]);
  fireEvent.click(screen.getByLabelText("Configure Thing", { selector: ".thing-details button" }));
  expect(push.mock.calls).toEqual([
    ["/iot-platform/customers/20/applications/16/things/3/configuration/general"],
  ]);
  await press("Back to the things");
  expect(returnTo.mock.calls).toEqual([["/iot-platform/things"]]);
  cleanup();
  render(<ThingDetails {...pageIn(17, { match })} />, { wrapper: MemoryRouter });
  await detailsCame();
  expect(facts()).toEqual([
    "DevicesKQ5",
    "CustomerMill",
    "IoT enabledYes",
    "Subscribed On05 Mar 2026 ",
    "StatusActiveInactive",
    "Functional StatusFunctional",
    "Rental StatusAvailable",
  ]);
  expect(textsOf(".facts .state-tag.is-good")).toEqual([]);
  await press("Thing Parameter");
  expect(textsOf(".thing-details-parameters li")).toEqual(["Shaft Speed"]);
  vi.mocked(askFirst).mockClear();
  fireEvent.click(screen.getByLabelText("Delete DG 2"));
  await screen.findByText("Please delink device to delete");
  expect(askFirst).not.toHaveBeenCalled();

  screen.getByText("Thing ID: 1");
  fireEvent.click(screen.getByLabelText("Change"));
  const date = await screen.findByLabelText("Subscribed on");
  screen.getByText("First data received at 04 Jan 2026");
  fireEvent.mouseDown(date);
  fireEvent.click(date);
  fireEvent.click(await screen.findByTitle("2026-03-10"));
  fireEvent.click(screen.getByText("Save"));
  await screen.findByText(/Thing subscription date updated/);
  // Mill's day begins at its own midnight.
  expect(platform.taken()).toEqual([
    [
      "/clients/20/applications/16/things/1/subscription-date/edit",
      { subscription_start_time: at("2026-03-10T00:00+05:30") },
    ],
  ]);
});

test.each<[string, number, Partial<ThingPageProps>, string[]]>([
  ["a customer", 16, { client_id: 20, client_name: "Mill" }, ["CustomerMillNorval Rentals"]],
  [
    "a partner inside that customer",
    17,
    {
      is_application_filter: true,
      customer_id: 20,
      customer_list: [{ key: 20, name: "Mill", client_time_zone: "Europe/London" }],
      application_select_list: [{ value: 16, name: "Machines" }],
      user_preferences: { time_format: "12_hr" } as never,
    },
    // By then it was the day before in London.
    ["Last Data Received at03 Feb 2026, 10:00 AM", "CustomerMill", "Subscribed On04 Mar 2026"],
  ],
])(
  "%s reads in a thing's details whose it is, with days in the customer's zone and times in the chosen format",
  async (_, application, viewer, told) => {
    const things = "/clients/20/applications/16/things/list?status=all&without_device=true";
    const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
    const location = { pathname: "/things/thing-details" } as never;
    await open(application, { ...viewer, match, location }, things);
    await detailsCame();
    expect(facts()).toEqual(expect.arrayContaining(told));
  },
);

test("the details of a thing without IoT say who has it, and nothing of connections, devices or parameters", async () => {
  const known = {
    ...answers,
    [partners]: { things: [generator, rented] },
    "clients/7/applications/16/things/2/details": { ...rented, configurations: [] },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const match = { params: { thing_id: "2", customer_id: "7", application_id: "16" } } as never;
  const location = { pathname: "/things/thing-details" } as never;
  render(<ThingList {...pageIn(17, { match, location })} />, { wrapper: MemoryRouter });
  await detailsCame();
  const ofIot = /^(IoT|Customer|Connectivity|Devices|Last Data|Data )/;
  expect(facts().filter((fact) => ofIot.test(fact))).toEqual(["IoT enabledNO", "CustomerMill"]);
  // What it is, and how its subscription and its rental stand, is told all the same.
  expect(facts().join()).toMatch(/Scissor Lift,.*NA,.*Breakdown,.*On rent/);
  // Its parameters would stand in tabs.
  expect(textsOf("[role=tab]")).toEqual([]);
});

test("on a phone a thing is switched off, repaired and deleted from its details, which tell of each change and refusal", async () => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const returnTo = vi.fn<(path: string) => void>();
  const push = vi.fn<(path: string) => void>();
  const { devices: _, ...bare } = { ...answers[details], configurations: [], subscription_start_time: 0 };
  const known: Record<string, object> = {
    ...answers,
    [details]: bare,
    "things/1/deactivate": { status: "failure", message: "It is running" },
  };
  const platform = fakeAnswers(known);
  vi.stubGlobal("fetch", platform.fetch);
  render(<ThingDetails {...pageIn(17, { match, history: { returnTo, push } as never })} />, {
    wrapper: MemoryRouter,
  });
  const states = () => facts().filter((fact) => /^(Devices|Functional)/.test(fact));
  const agree = () => act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await detailsCame();
  // What has changed is known, whether or not the details can be loaded anew.
  const notNow = { status: "failure", message: "Not now" };
  known[details] = notNow;
  await press("DG 2 is active");
  await agree();
  await screen.findByText("It is running");
  const isActive = () => screen.getByLabelText("DG 2 is active").getAttribute("aria-checked");
  expect(isActive()).toBe("true");
  known["things/1/deactivate"] = {};
  await press("DG 2 is active");
  await agree();
  await waitFor(() => expect(isActive()).toBe("false"));
  known[details] = { ...bare, active_status: "inactive" };

  await press("Change the functional status of DG 2");
  const offered = ["Functional", "Maintenance", "Breakdown", "Disposed"];
  expect(textsOf(".ant-dropdown-menu-item")).toEqual(offered);
  await press("Breakdown");
  expect(vi.mocked(askFirst).mock.lastCall![0].content).toBe(
    "Do you want to change the functional status for DG 2 from Functional to Breakdown?",
  );
  known["functional-status/edit"] = { status: "failure", message: "It is being repaired" };
  await agree();
  await screen.findByText("It is being repaired");
  expect(states()).toEqual(["Devices-", "Functional StatusFunctional"]);
  known["functional-status/edit"] = {};
  known[details] = { ...bare, active_status: "inactive", functional_status: "breakdown" };
  await agree();
  await waitFor(() => expect(states()).toEqual(["Devices-", "Functional StatusBreakdown"]));

  // Nobody has set its subscription yet.
  const subscribed = () => screen.getByLabelText<HTMLInputElement>("Subscribed on");
  await press("Change");
  expect(subscribed().value).toBe("");
  expect(screen.getByText("Save").closest("button")!.disabled).toBe(true);
  enterDate(subscribed(), "10 Mar 2026");
  known[details] = notNow;
  known["subscription-date/edit"] = { status: "failure", message: "It was billed" };
  await press("Save");
  await screen.findByText("It was billed");
  expect(subscribed().value).toBe("10 Mar 2026");
  known["subscription-date/edit"] = {};
  await press("Save");
  await waitFor(() => expect(facts()).toContain("Subscribed On10 Mar 2026 "));
  // One change leaves the others, also while the details can't be loaded anew.
  await press("DG 2 is active");
  await agree();
  await waitFor(() => expect(isActive()).toBe("true"));
  expect(states()).toEqual(["Devices-", "Functional StatusBreakdown"]);
  expect(facts()).toContain("Subscribed On10 Mar 2026 ");
  // A day that was picked and not saved is forgotten.
  await press("Change");
  enterDate(subscribed(), "12 Mar 2026");
  // Notices have such a button, too.
  fireEvent.click(screen.getByText("Close"));
  await press("Change");
  expect(subscribed().value).toBe("10 Mar 2026");
  fireEvent.click(screen.getByText("Close"));
  await press("Configure Thing");
  expect(push).toHaveBeenCalledWith(
    "/iot-platform/customers/20/applications/16/things/1/configuration/general",
  );
  known["things/1/delete"] = { status: "failure", message: "It is on rent" };
  await press("Delete DG 2");
  await agree();
  await screen.findByText("It is on rent");
  expect(returnTo).not.toHaveBeenCalled();
  known["things/1/delete"] = {};
  await agree();
  await waitFor(() => expect(returnTo).toHaveBeenCalledWith("/iot-platform/things"));
  const of = (client: number) => `/clients/${client}/applications/16/things/1`;
  const refusedOnce = (...change: [path: string, body?: object]) => [change, change];
  expect(platform.taken()).toEqual([
    ...refusedOnce(`${of(20)}/deactivate`),
    // Of the partner, who rents it out.
    ...refusedOnce(`${of(7)}/functional-status/edit`, { functional_status: "breakdown" }),
    ...refusedOnce(`${of(20)}/subscription-date/edit`, {
      subscription_start_time: at("2026-03-10T00:00+05:30"),
    }),
    [`${of(20)}/activate`],
    ...refusedOnce(`${of(20)}/delete`),
  ]);
});

test.each([
  [
    "edit things",
    "ThingManagement:Edit",
    ["Configure Thing", "05 Mar 2026", "Change the functional status of DG 2"],
  ],
  ["delete them", "ThingManagement:Delete", ["Delete DG 2", "DG 2 is active"]],
])("on a phone, who may only %s has only the controls for that in the details", async (_, right, names) => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  const getViewAccess = (keys: string[] = []) => keys.includes(right);
  render(<ThingDetails {...pageIn(17, { match, getViewAccess })} />, { wrapper: MemoryRouter });
  await detailsCame();
  const controls = [...document.querySelectorAll(".thing-details > header button, .facts button")];
  const named = controls.map((control) => control.getAttribute("aria-label") ?? control.textContent.trim());
  expect(named).toEqual(["Back to the things", ...names]);
});

test("on a phone, the details of another thing are that one's", async () => {
  const lift = { ...rented, thing_details: { make: "halden" }, configurations: [] };
  const brand = { compo: "Form.Item", props: { name: "make", label: "Brand" } };
  const known = {
    ...answers,
    "things/2/details": lift,
    "things/3/details": {
      ...lift,
      name: "Stack",
      category: 22,
      spcb_status: 1,
      thing_details: {},
      functional_status: "functional",
      rental_status: "available",
    },
    "clients/7/applications/16/thing-categories/30/details": {
      thing_category_details: { v2: { Form: { compo: "Form", child: { brand } } } },
    },
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  const pageOf = (thing_id: string, customer_id: string) => {
    const match = { params: { thing_id, customer_id, application_id: "16" } } as never;
    return <ThingDetails {...pageIn(17, { match })} />;
  };
  const { rerender } = render(pageOf("1", "20"), { wrapper: MemoryRouter });
  await screen.findByText("DG 2");
  rerender(pageOf("2", "7"));
  await screen.findByText("Lift");
  await press("Machine Info Details");
  const ofLift = ["CustomerNorval Rentals", "IoT enabledNO", "Functional StatusBreakdown", "Brandhalden"];
  expect(facts()).toEqual(expect.arrayContaining(ofLift));
  expect(facts().join()).toMatch(/NA ,.*ActiveInactive,.*On rent/);
  rerender(pageOf("3", "7"));
  await screen.findByText("Stack");
  expect(facts()).toEqual(expect.arrayContaining(["Functional StatusFunctional", "Data Push StatusSC"]));
  expect(facts()).not.toContain("Brandhalden");
});

test("on a phone, a thing whose change got no answer is shown as it is stored by then", async () => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const known: Record<string, object> = { ...answers };
  const { fetch } = fakeAnswers(known);
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    if (!address.includes("things/1/deactivate")) return fetch(address, request);
    known[details] = { ...answers[details], active_status: "inactive" };
    throw new TypeError("Lost");
  });
  render(<ThingDetails {...pageIn(17, { match })} />, { wrapper: MemoryRouter });
  const isActive = () => screen.getByLabelText("DG 2 is active").getAttribute("aria-checked");
  await detailsCame();
  expect(isActive()).toBe("true");
  await press("DG 2 is active");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await waitFor(() => expect(isActive()).toBe("false"));
});

test("details that lack something say so, and have it with the next attempt", async () => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const failure = { status: "failure", message: "Not now" };
  const known: Record<string, object> = {
    ...answers,
    "clients/20/applications/16/devices/list": failure,
    "thing-categories/list": failure,
  };
  vi.stubGlobal("fetch", fakeAnswers(known).fetch);
  render(<ThingDetails {...pageIn(17, { match })} />, { wrapper: MemoryRouter });
  await screen.findByText("Some details could not be loaded. Not now");
  const whose = () => facts().filter((fact) => /^(Devices|Customer)/.test(fact));
  // Only its number is known.
  expect(whose()).toEqual(["Devices5", "CustomerMill"]);
  await press("Thing Parameter");
  const parameters = () => textsOf(":is(.thing-details-none, .thing-details-parameters li)");
  // Nobody knows whether it has any.
  expect(parameters()).toEqual(["-"]);
  const last_data_receive_time = Date.now() / 1000 - 600;
  const devices = [{ id: 5, qr_code: "KQ5", last_data_receive_time }];
  Object.assign(known, answers, { "clients/20/applications/16/devices/list": { devices } });
  await press("Try again");
  await waitFor(() => expect(whose()).toEqual(["DevicesKQ5", "CustomerMill"]));
  expect(parameters()).toEqual(["Shaft Speed"]);
  expect(textsOf(".facts .state-tag.is-good")).toEqual(["KQ5"]);
  expect(screen.queryByText(/could not be loaded/)).toBeNull();
});

test("who only manages customers goes back from a thing to where he came from, and from a deleted one to the customers", async () => {
  const match = { params: { thing_id: "1", customer_id: "20", application_id: "16" } } as never;
  const only = { configurations: [], is_rental: 0, is_iot_enabled: 0 };
  const { devices: _, ...bare } = { ...answers[details], ...only };
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, [details]: bare }).fetch);
  const [goBack, returnTo] = [vi.fn<() => void>(), vi.fn<(path: string) => void>()];
  const history = { goBack, returnTo } as never;
  render(<ThingDetails {...pageIn(17, { match, history, enabled_features: [] })} />, {
    wrapper: MemoryRouter,
  });
  await detailsCame();
  // It is neither for rent nor watched.
  expect(screen.queryByText(/^(Functional Status|Rental Status|Thing Parameter)$/)).toBeNull();
  expect(screen.queryByLabelText("Configure Thing")).toBeNull();
  await press("Back to the things");
  expect(goBack).toHaveBeenCalledOnce();
  await press("Delete DG 2");
  await act(async () => vi.mocked(askFirst).mock.lastCall![0].onOk(() => {}));
  await waitFor(() => expect(returnTo.mock.calls).toEqual([["/iot-platform/customer-management/"]]));
});
