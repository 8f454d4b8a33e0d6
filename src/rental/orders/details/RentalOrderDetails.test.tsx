import {
  notes,
  at,
  barred,
  booked,
  closeDialog,
  cycle,
  DAYS,
  driven,
  DRIVES,
  DRIVES_WITH_APPROVAL,
  entered,
  figure,
  formOpens,
  isFormOpen,
  notices,
  open,
  openOrder,
  ORDERS,
  partner,
  partOf,
  pricesWith,
  rental,
  ride,
  shows,
  signIn,
  socket,
  STORE,
} from "../fake-orders";
import type { ReactNode } from "react";
import { uniq } from "es-toolkit";
import { act, cleanup, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, onTestFinished, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { now, RENEWAL, setUserZone } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { chosenIn, choose, isDialogOpen, press, takeOut, textsOf, type } from "@/kit/fake-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { phone } from "@/phone";

vi.mock("@/kit/files/save-report-file-on-device");
vi.mock("../plain-pdf", () => ({ plainPdf: async (content: object) => content }));
const toast = vi.fn<(type: string, text: ReactNode) => void>();
showToastsWith(toast);

const gensets = [7, 9].map((id) => ({
  id,
  name: `Genset ${id}`,
  category: 18,
  last_data_received_time: at("11-17T09:59"),
  customer_id: 1101,
  application_id: 16,
  parameters: [
    { key: "mc_st", value: id === 7 ? 1 : 0 },
    { key: "dg_lock_status", value: id === 7 ? 0 : 1 },
  ],
  thing_details: { is_lock_unlock_control_enabled: "enable", operation_mode: "manual" },
  commands: { dg_unlock: { status: "allowed" } },
}));
const [machineWithoutDevice] = rental.order_data!.thing_wise_breakup!;
const readByHand: Partial<RentalOrder> = {
  category_id: 18,
  order_data: { thing_wise_breakup: [{ ...machineWithoutDevice!, is_iot_enabled: 0 }] },
};
const withMachines = {
  ...partner,
  "/vendors/1100/applications/17/things/list?rental=true": { things: gensets },
};

const machinesReport = () => screen.findByText("Running");

test("above an order stand whose it is, how it is and what was agreed", async () => {
  const shown = async (vendor_id: number, order: RentalOrder) => {
    await open(vendor_id, `${ORDERS}/${order.order_id}/details`, order, partner);
    await shows("#order_details h1");
    const [names] = textsOf(".order-names");
    cleanup();
    return names;
  };
  expect([await shown(DAYS, rental), await shown(STORE, ride), await shown(DRIVES, booked)]).toEqual([
    "Mill OngoingOrder ID: NPR/5  |  Closed order  |  Weekly billing cycle",
    "Leela UpcomingDocuments not verifiedOrder ID: ZR-4  |  Closed order  |  One Time billing cycle",
    "Ira UpcomingEnquiry No: ENQ-6  |  Test Drive",
  ]);
  const nameless = { ...booked, customer_name: undefined, custom_order_id: undefined };
  expect(await shown(DRIVES, nameless)).toBe("- UpcomingTest Drive");
});

test("an order's page has its bill and its machines' hours, of all or of the chosen one, in figures and drawn", async () => {
  // Who works abroad reads the partner's days.
  setUserZone("Asia/Dubai");
  await open(DAYS, ORDERS, rental, withMachines);
  await press("NPR/5");
  await machinesReport();
  expect(screen.getByLabelText("Back to the orders").getAttribute("href")).toBe(ORDERS);
  expect(["Start Date", "End Date", "Expected Total Bill (Rs)", "Cable"].map(figure)).toEqual([
    ...["02 Nov 2026", "29 Nov 2026"],
    ...["1000.00", "20 m"],
  ]);
  const bill = () => textsOf("#order_details .ant-table-row > td");
  const machine = () => ["Runhour (HH:MM)", "Fuel Consumed(L)"].map(figure);
  const drawn = () => textsOf("output");
  expect([bill(), machine(), drawn()]).toEqual([
    ["02 Nov-08 Nov", "1000.00", "1000.00"],
    ["04:00", "16.00"],
    ["[[4]]"],
  ]);
  await press("Graph");
  expect([bill(), drawn()]).toEqual([[], ["[[1000]]", "[[4]]"]]);
  await press("Genset 9");
  // Who may not lock machines has no lock.
  expect(document.querySelector("[role=switch]")).toBeNull();
  await choose("Thing of the bill", "Genset 7");
  expect([machine(), drawn()]).toEqual([
    ["06:00", "24.00"],
    ["[[400]]", "[[6]]"],
  ]);
  await press("Table");
  expect([bill(), chosenIn("Thing of the bill")]).toEqual([
    ["02 Nov-08 Nov", "500.00", "400.00"],
    "Genset 7",
  ]);
  await press("Download");
  await waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  const [file, name] = vi.mocked(saveReportFileOnDevice).mock.lastCall!;
  expect(name).toBe("Order Report NPR/5.pdf");
  expect(file).toHaveProperty("tables.1.title", "Billing cycle trend (Genset 7)");
  await takeOut("Thing of the bill");
  expect(bill()).toEqual(["02 Nov-08 Nov", "1000.00", "1000.00"]);
});

test("whoever asks how an order is billed reads its prices, and an example of what they come to", async () => {
  await open(DAYS, `${ORDERS}/5/details`, rental, partner);
  await press("Billing Details");
  expect(textsOf(".order-billing-details")).toEqual([
    "Billing CycleWeeklyBilling StructureFixedFixedPrice/week: Rs 1000",
  ]);
  await closeDialog();
  expect(isDialogOpen()).toBe(false);
  await press("Billing Details");
  await press("Bill Calculation Example");
  expect(textsOf(".bill-example :is(h3, li, strong)")).toEqual([
    "One time price",
    "Price: Rs 5000",
    "Rs 5000",
    "Fixed price",
    "Price/week: Rs 1000",
    "1 thing for 4 weeks",
    "Rs 4000",
    "Variable price",
    "Runhour limit/thing/week: 56 Hrs",
    "Price/thing/week: Rs 12600",
    "Price/extra runhour/thing: Rs 120",
    "1 thing runs for 60 Hrs in a week",
    // 4 hours beyond the limit.
    "Rs 13080",
  ]);
  await closeDialog();
  expect(isDialogOpen()).toBe(false);
});

test("a rental that is closed ends now, and is shown so with its final bill", async () => {
  const page = await open(DAYS, ORDERS, rental, {
    ...partner,
    // The list is slower to follow than the order's own page.
    "page_no=1&results_per_page=25": { data: { orders: [rental] } },
  });
  const ended = { rent_status: "completed", end_date: at("11-17T10:00") } as const;
  page.after("5/edit", ended);
  await press("NPR/5");
  await shows("#order_details h1");
  await press("Order actions");
  expect(barred()).toEqual(["Cancel the order"]);
  await press("Close the order");
  expect(textsOf(".order-action p")).toEqual([
    "Close the order",
    "NPR/5 of Mill",
    "Are you sure you want to close this order?",
  ]);
  await press("Yes, close");
  expect(page.taken()).toEqual([
    [
      "/vendors/1100/applications/16/clients/30/rental-orders/5/edit",
      { otp: "", rental_status: "completed", end_date: ended.end_date },
    ],
  ]);
  expect(notices()).toContain("NPR/5 of Mill: Order closed successfully");
  expect([openOrder(), figure("End Date"), figure("Total Bill (Rs)")]).toEqual([
    ...["Mill: Completed", "17 Nov 2026", "1000.00"],
  ]);
  // Only test drives are rated.
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
});

test("a machine of a rental that is billed once shows its own hours, day by day", async () => {
  const once: RentalOrder = {
    ...rental,
    billing_cycle: "one_time",
    billing_structure: { one_time: 9000 },
    start_date: at("11-14T00:00"),
    // This one went back early, and runs for somebody else since.
    things: [{ id: 7 }, { id: 9, end_time: at("11-17T00:00") - 1 }],
    order_data: { thing_wise_breakup: [{ ...partOf(7, 4), is_iot_enabled: 0 }, partOf(9, 6)] },
  };
  const dayOf = (day: number, hours: number) => ({
    thing_id: 9,
    time: at(`11-${day}T00:00`),
    parameter_values: { calculated_runhour: { sum: hours * 3600 } },
  });
  const page = await open(DAYS, `${ORDERS}/5/details`, once, {
    ...partner,
    "things/data": { data: [dayOf(14, 2), dayOf(16, 3), dayOf(17, 5)] },
  });
  // What was read by hand comes with the order.
  expect([page.taken(), textsOf("output")]).toEqual([[], ["[[4]]"]]);
  await press("Genset 9");
  expect(page.taken()).toMatchObject([["/clients/1100/applications/17/things/data", { things: [9] }]]);
  const drawn = [2, 0, 3].map((hours, day) => [at(`11-${14 + day}T00:00`) * 1000, hours]);
  expect(textsOf("output")).toEqual([JSON.stringify([drawn])]);
  // It has no billing cycles.
  expect(textsOf("#order_details h2")).toEqual(["Things Summary", "Items"]);
});

test("an open order follows what others do with it, and its machines as they report", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const thing_wise_breakup = [partOf(7, 4), partOf(9, 6), { ...partOf(11, 2), is_iot_enabled: 0 }];
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data: { ...rental.order_data, thing_wise_breakup } },
    withMachines,
  );
  await machinesReport();
  // Nobody enters the fuel of a machine that is read by hand.
  screen.getByText("(without Non-IoT)");
  const machines = () => textsOf(".order-things button");
  expect(machines()).toEqual(["RunningGenset 7", "StoppedGenset 9", "Genset 11Non-IoT"]);
  act(() => {
    socket.connect();
    socket.receive(SocketMessage.newData, { thing_id: 9, time: now(), type: "raw", data: { mc_st: 1 } });
  });
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(machines()).toEqual(["RunningGenset 7", "RunningGenset 9", "Genset 11Non-IoT"]);
  await press("Genset 9");
  const next = { cycle_start: at("11-09T00:00"), cycle_end: at("11-16T00:00") - 1 };
  page.byOthers({
    rent_status: "completed",
    order_data: {
      summary: { total_consumption: 43_200, total_fuel_consumption: 48, total_bill: 2200 },
      billing_cycle_wise_breakup: [
        { ...cycle, fixed_bill: 1000, total_bill: 1000 },
        { ...next, fixed_bill: 1000, total_bill: 1200 },
      ],
      thing_wise_breakup: [partOf(7, 4), partOf(9, 8), { ...partOf(11, 2), is_iot_enabled: 0 }],
    },
  });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(openOrder()).toBe("Mill: Completed");
  // Who looks at a machine goes on with that one.
  expect(textsOf(".order-things [aria-pressed=true]")).toEqual(["RunningGenset 9"]);
  expect([figure("Total Bill (Rs)"), figure("Runhour (HH:MM)"), ...textsOf("output")]).toEqual([
    ...["2200.00", "08:00", "[[8]]"],
  ]);
  expect(textsOf("#order_details .ant-table-row > td:first-child")).toEqual([
    "02 Nov-08 Nov",
    "09 Nov-15 Nov",
  ]);
});

test.each<[string, Partial<RentalOrder>, string[]]>([
  [
    "is yet to begin",
    { rent_status: "upcoming", start_date: at("11-20T00:00") },
    ["No billing cycle has begun yet.", "The order has not begun yet."],
  ],
  ["was cancelled", { rent_status: "cancelled" }, ["The order was cancelled."]],
])("a rental that %s says so in place of its bill and its days", async (_, change, told) => {
  const order_data = { thing_wise_breakup: [{ thing_id: 7, thing_name: "Genset 7", is_iot_enabled: 0 }] };
  await open(DAYS, `${ORDERS}/5/details`, { ...rental, ...change, order_data }, partner);
  await shows(".runhour-panel");
  expect([...textsOf(".order-empty"), ...textsOf("output")]).toEqual(told);
  // Nor are there readings to enter.
  expect(textsOf(".runhour-panel button:not(:disabled)")).toEqual([]);
});

test("who may lock machines unlocks the chosen one from its order's page", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  signIn({ getRemoteLockAccess: () => true });
  const ask = vi.fn<(name: string, command: object) => Promise<unknown>>(async () => ({}));
  Object.assign(socket, { ask });
  // The first one went back early, and may be with another customer.
  const things = [{ id: 7, end_time: at("11-10T00:00") }, { id: 9 }];
  await open(DAYS, `${ORDERS}/5/details`, { ...rental, things }, withMachines);
  await machinesReport();
  expect(textsOf(".order-lock")).toEqual([]);
  await press("Genset 9");
  await press("DG Status: Locked");
  expect(textsOf("[role=dialog]").join()).toContain("Genset 9");
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  await press("Apply Changes");
  expect(ask.mock.calls).toEqual([
    [
      "trigger_thing_command",
      { command: "dg_unlock", password: "secret", thing_id: 9, client_id: 1101, application_id: 16 },
    ],
  ]);
  // Nobody sends it twice.
  const details = { commands: { dg_unlock: { status: "in_process" } } };
  await act(async () => {
    socket.connect();
    socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: 9, details });
  });
  await waitFor(() =>
    expect(document.querySelector(".order-lock [role=switch]")!.getAttribute("aria-label")).toBe(
      "Loading...",
    ),
  );
  const done = { commands: { dg_unlock: { status: "allowed" }, dg_lock: { status: "allowed" } } };
  act(() => {
    socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: 9, details: done });
    const data = { dg_lock_status: 0 };
    socket.receive(SocketMessage.newData, { thing_id: 9, time: now(), type: "raw", data });
  });
  await act(() => vi.advanceTimersByTimeAsync(2000));
  screen.getByLabelText("DG Status: Unlocked");
  // Once the order is closed, its machines may be with others.
  cleanup();
  await open(DAYS, `${ORDERS}/5/details`, { ...rental, rent_status: "completed" }, withMachines);
  await shows(".order-lock");
  screen.getByLabelText("The order is closed !");
});

test("on a phone an order's page lists what was agreed, a ride's what it costs, and a drive's where it goes", async () => {
  vi.stubGlobal("innerWidth", 390);
  const variable = { consumption_limit: 56, consumption_price: 12_600, extra_consumption_rate: 120 };
  const prices = { fixed: 1000, variable };
  await open(DAYS, `${ORDERS}/5/details`, { ...rental, billing_structure: prices }, partner);
  await shows(".order-information");
  expect([figure("Billing Cycle"), figure("Billing Structure")]).toEqual(["Weekly", "Fixed & Variable"]);
  expect(textsOf(".order-information .order-prices").join()).toMatch(
    /Price\/week: Rs 1000.*: 56.*12600.*120$/,
  );
  const cards = "#order_details > .klvr-card:not(.order-section)";
  expect(textsOf(`${cards} dd`)).toContain("1000.00");
  // Nothing is told twice.
  const names = textsOf(`${cards} dt`);
  expect(names).toEqual(uniq(names));
  cleanup();
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const bill = { total_hour: 4, hourly_rate: 60, gst_percentage: 18, gst: 43.2, grand_total_bill: 283.2 };
  await open(STORE, `${ORDERS}/4/details`, { ...ride, assets, asset_count: 1 }, { "21/bill": bill });
  await shows(".order-information");
  expect(["Total Bill (Rs)", "Asset"].map(figure)).toEqual(["Rs 283.2", "Bike 2 (Zip City)"]);
  cleanup();
  const drive: RentalOrder = {
    ...booked,
    type: "test_drive",
    start_date: at("11-18T10:00"),
    assigned_to: 70,
    assets: [{ thing_name: "Car 1", group_name: "Orlan" }],
    location: { address: "Pune", lat: 18.5, long: 73.8 },
  };
  await open(DRIVES, `${ORDERS}/6/details`, drive);
  await shows(".order-information");
  expect([figure("Address"), textsOf(".order-tiles")]).toEqual(["Pune", []]);
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  fireEvent.click(document.querySelector(".order-address :is(a, button)")!);
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.5,73\.8$/)]]);
});

test("a booking whose price can't be had says so, and has no figures in its place, until another try", async () => {
  const bill = { status: "failure", message: "No tariff yet" };
  await open(STORE, `${ORDERS}/4/details`, ride, { "21/bill": bill });
  await shows(".order-tiles");
  screen.getByText("The price could not be loaded.", { exact: false });
  screen.getByText("No asset is assigned to this order.");
  const price = () => ["Total Duration", "Hourly Rate", "Total Bill (Rs)"].map(figure);
  expect(price()).toEqual(["-", "-", "-"]);
  // Nor is the rate of its tax known.
  expect(textsOf(".order-tiles")[0]).toContain("(-)");
  Object.assign(bill, { status: "success", total_hour: 4, grand_total_bill: 283.2 });
  await press("Try again");
  expect(price()).toEqual(["4 hrs", "-", "Rs 283.2"]);
  expect(screen.queryByText("The price could not be loaded.", { exact: false })).toBeNull();
});

test("an order that isn't there any more is said to be missing, with a way back to the list", async () => {
  await open(DAYS, `${ORDERS}/99/details?page=2&pageSize=25`, rental, partner);
  await screen.findByText("This order could not be found.");
  expect(screen.getByLabelText("Back to the orders").getAttribute("href")).toBe(ORDERS);
  cleanup();
  await open(DAYS, `${ORDERS}/99/edit`, rental, partner);
  await screen.findByText("This order could not be found.");
  expect(isFormOpen()).toBe(false);
});

test.each<[string, number, string, RentalOrder, string, string]>([
  ["orders", DAYS, "", rental, "applications/16/rental-orders/list", ".ant-table-row"],
  ["partner's days and money", DAYS, "", rental, "1100/details", ".ant-table-row"],
  ["order", DAYS, "/5/details", rental, "applications/16/rental-orders/list", "#order_details h1"],
  ["machines", DAYS, "/5/details", rental, "things/list?rental=true", ".status-dot"],
  ["days", DAYS, "/5/details", { ...rental, billing_cycle: "one_time" }, "things/data", "output"],
  ["readings", DAYS, "/5/details", { ...rental, ...readByHand }, "runhour-readings/list", ".runhour-cycles"],
  ["notes", DRIVES, "/6/edit", booked, "notes/list", "[role=dialog] li"],
  ["customers", DRIVES, "/6/details", driven, "customers/list", "#order_details h1 small"],
  ["trips", DRIVES, "/6/details", driven, "trips/list", "#test_drive_trip_reports table"],
  ["way", DRIVES, "/6/details", driven, "things/data", ".address-timeline"],
])(
  "a page without its %s says so, and shows nothing in their place",
  async (_, vendor, path, order, end, part) => {
    const answers = { ...partner, [end]: { status: "failure", message: "Not now." } };
    await open(vendor, ORDERS + path, order, answers);
    await waitFor(() => expect(textsOf("[role=alert]").join()).toContain("Not now."));
    expect(document.querySelector(part)).toBeNull();
  },
);

test("orders that are chosen beside the open one are shown in its place, and rated for themselves", async () => {
  const drive: RentalOrder = { ...booked, rent_status: "ongoing" };
  const others = [8, 9].map((order_id) => ({
    ...drive,
    order_id,
    custom_order_id: `ENQ-${order_id}`,
    customer_name: `Customer ${order_id}`,
  }));
  const data = { orders: [drive, ...others], total_order_count: 3 };
  const page = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, drive, {
    "/vendors/2325/applications/16/rental-orders/list?page_no=1&results_per_page=25": { data },
    "order_id=8&user_details=true": { data: { orders: [{ ...others[0], rent_status: "completed" }] } },
    "order_id=9&user_details=true": { data: { orders: [others[1]] } },
    "rental-orders/9/notes/list": { notes: [{ note: "Wants red" }] },
  });
  const isListOpen = () => document.querySelector(".ant-drawer-open") !== null;
  await press("Other orders");
  expect(isListOpen()).toBe(true);
  await act(async () => void fireEvent.click(document.querySelector(".ant-drawer-mask")!));
  expect([isListOpen(), openOrder()]).toEqual([false, "Ira: Ongoing"]);
  await press("Other orders");
  // The list came an hour ago.
  vi.setSystemTime(at("11-17T11:00") * 1000);
  await press("Customer 8");
  expect([isListOpen(), openOrder()]).toEqual([false, "Customer 8: Completed"]);
  await press("Other orders");
  await press("Customer 9");
  expect(openOrder()).toBe("Customer 9: Ongoing");
  await press("Notes");
  expect(notes()).toEqual(["Wants red"]);
  await closeDialog();
  await press("Feedback");
  await press("Satisfied");
  await press("Save");
  expect(page.taken()).toEqual([
    ["/clients/2325/applications/16/rental-orders/9/feedbacks/add", { feedback: { rating: 4 } }],
  ]);
});

const LOOKS_ONLY = 3;
const always = ["Other orders", "Download"];
test.each<[string, number, number, Partial<RentalOrder>, string[]]>([
  [
    "a rental",
    DAYS,
    RoleType.manager,
    readByHand,
    ["Billing Details", ...always, "Order actions", "Genset 7Non-IoT", "Add Data"],
  ],
  [
    "a rental that is billed by energy, which nobody reads by hand,",
    DAYS,
    RoleType.manager,
    { ...readByHand, category_id: 78 },
    ["Billing Details", ...always, "Order actions", "Genset 7Non-IoT"],
  ],
  [
    "a rental that is only looked at",
    DAYS,
    LOOKS_ONLY,
    readByHand,
    ["Billing Details", ...always, "Genset 7Non-IoT"],
  ],
  [
    "a cancelled rental",
    DAYS,
    RoleType.manager,
    { ...readByHand, rent_status: "cancelled" },
    ["Billing Details", ...always, "Genset 7Non-IoT"],
  ],
  ["a closed rental", DAYS, RoleType.manager, { rent_status: "completed" }, ["Billing Details", ...always]],
  [
    "a representative's own drive",
    DRIVES,
    RoleType.salesRepresentative,
    { rent_status: "upcoming", assigned_to: 70 },
    ["Start", "Notes", ...always, "Order actions"],
  ],
  [
    "somebody else's drive",
    DRIVES,
    RoleType.salesRepresentative,
    { rent_status: "ongoing", assigned_to: 71 },
    ["Notes", ...always],
  ],
  [
    "a drive that is yet to begin",
    DRIVES_WITH_APPROVAL,
    RoleType.manager,
    { rent_status: "upcoming" },
    ["Start", "Notes", ...always, "Order actions"],
  ],
  [
    "a drive that can be rated",
    DRIVES_WITH_APPROVAL,
    RoleType.manager,
    {},
    ["Notes", "Feedback", ...always, "Order actions"],
  ],
  [
    "a drive that is over",
    DRIVES_WITH_APPROVAL,
    RoleType.manager,
    { rent_status: "completed" },
    ["Notes", "Feedback", ...always],
  ],
])("the page of %s has only the buttons of its user", async (_, vendor_id, role, change, names) => {
  signIn({ user_id: 70, logged_in_user_role_type: role });
  await open(
    vendor_id,
    `${ORDERS}/5/details`,
    { order_id: 5, rent_status: "ongoing", ...change },
    { "runhour-readings/list": { start_runhour: 100 } },
  );
  await shows(".order-buttons");
  // A machine's figures come together with the buttons of its readings.
  if (change.order_data) await shows(".order-section:last-of-type .order-tiles");
  const buttons = [...document.querySelectorAll("#order_details button")];
  expect(buttons.map((button) => button.getAttribute("aria-label") ?? button.textContent)).toEqual(names);
});

const dial = async (code: string) => {
  await shows("#klvr_otp_input_container");
  [...code].forEach((digit, place) => type(`Digit ${place + 1}`, digit));
};

test("the code for a drive goes to its customer's phone, and with it the drive is under way", async () => {
  const coords = { latitude: 18.5, longitude: 73.8 };
  const getCurrentPosition = (tell: (position: object) => void) => tell({ coords });
  Object.defineProperty(navigator, "geolocation", { value: { getCurrentPosition }, configurable: true });
  onTestFinished(() => void Reflect.deleteProperty(navigator, "geolocation"));
  const drive: RentalOrder = { ...booked, customer_id: 31 };
  const customers = [30, 31].map((id) => ({ id, name: `Customer ${id}`, mobile_no: `+9191234567${id}` }));
  const page = await open(DRIVES, `${ORDERS}/6/details`, drive, { "customers/list": { customers } });
  page.after("6/edit", { rent_status: "ongoing" });
  await press("Start");
  await dial("12345");
  // It lacks a digit, and isn't sent.
  await press("Yes, start");
  await dial("123456");
  await press("Yes, start");
  expect(page.taken()).toEqual([
    ["/v1.0/otp/send", { mobile_no: "+919123456731" }],
    [
      "/vendors/2149/applications/16/clients/31/rental-orders/6/edit",
      {
        otp: "123456",
        rental_status: "started",
        location: { order_start: { lat: 18.5, long: 73.8 } },
      },
    ],
  ]);
  expect(openOrder()).toBe("Ira (+919123456731): Ongoing");
  expect(notices()).toContain("ENQ-6 of Ira: Order started successfully");
});

test("a car that is moved without a customer starts without a code", async () => {
  const page = await open(DRIVES, `${ORDERS}/6/details`, { ...booked, purpose: "internal_transfer" });
  await press("Start");
  await press("Yes, start");
  expect(page.taken().map(([, sent]) => sent)).toEqual([{ otp: "", rental_status: "started" }]);
});

test("a rental that was closed although the answer was lost is shown as closed, and not closed twice", async () => {
  const page = await open(DAYS, `${ORDERS}/5/details`, rental, partner);
  page.after("5/edit", { rent_status: "completed" });
  await press("Order actions");
  await press("Close the order");
  page.loseAnswers();
  await press("Yes, close");
  await waitFor(() => expect(openOrder()).toBe("Mill: Completed"));
  expect(page.taken()).toHaveLength(1);
  expect(isDialogOpen()).toBe(false);
  expect(screen.queryByLabelText("Order actions")).toBeNull();
});

test("whoever closes a drive is asked how it was, and whoever cancels one isn't", async () => {
  const drive: RentalOrder = { ...booked, rent_status: "ongoing" };
  const page = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, drive);
  page.after("6/edit", { rent_status: "completed" });
  await press("Order actions");
  await press("Close the order");
  await press("Yes, close");
  expect(page.taken().at(-1)).toMatchObject([/./, { rental_status: "completed" }]);
  await shows(".rental-feedback-form");
  await closeDialog();
  expect(isDialogOpen()).toBe(false);
  cleanup();
  // Not every hub asks for that.
  const unrated = await open(DRIVES, `${ORDERS}/6/details`, drive);
  unrated.after("6/edit", { rent_status: "completed" });
  await press("Order actions");
  await press("Close the order");
  await press("Yes, close");
  expect(openOrder()).toBe("Ira: Completed");
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
  cleanup();
  const other = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, booked);
  other.after("6/edit", { rent_status: "cancelled" });
  await press("Order actions");
  await press("Cancel the order");
  // Who thinks better of it has changed nothing.
  await press("Back");
  expect([isDialogOpen(), other.taken()]).toEqual([false, []]);
  await press("Order actions");
  await press("Cancel the order");
  await press("Yes, cancel");
  expect(openOrder()).toBe("Ira: Cancelled");
  expect(notices()).toContain("ENQ-6 of Ira: Order cancelled successfully");
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
});

test.each<[string, number, RentalOrder, string, string, () => unknown, string, object]>([
  [
    "starts a drive with a wrong code",
    DRIVES,
    booked,
    "/6/details",
    "6/edit",
    async () => {
      await press("Start");
      await dial("123456");
    },
    "Yes, start",
    { otp: "123456", rental_status: "started" },
  ],
  [
    "cancels a rental",
    DAYS,
    { ...rental, rent_status: "upcoming" },
    "/5/details",
    "5/edit",
    async () => {
      await press("Order actions");
      await press("Cancel the order");
    },
    "Yes, cancel",
    { otp: "", rental_status: "cancelled" },
  ],
  [
    "approves a rider",
    STORE,
    ride,
    "/4/doc-verification",
    "documents/edit",
    async () => {
      await screen.findByLabelText("Approve");
      type("Remarks", "Clear");
    },
    "Approve",
    { aadhar_verified: 1, dl_verified: 1, document_remarks: "Clear" },
  ],
  [
    "rates a drive",
    DRIVES_WITH_APPROVAL,
    { ...booked, rent_status: "completed" },
    "/6/details",
    "feedbacks/add",
    async () => {
      await press("Feedback");
      type(/^Describe/, "Quiet");
    },
    "Save",
    { feedback: { message: "Quiet" } },
  ],
  [
    "changes a rental",
    DAYS,
    rental,
    "/5/edit",
    "5/edit",
    async () => {
      await formOpens();
      type("Order ID", "NPR/5B");
      type("Price/week", "1200");
    },
    "Save changes",
    { custom_order_id: "NPR/5B", billing_structure: pricesWith({ fixed: 1200 }) },
  ],
  [
    "enters a reading",
    DAYS,
    { ...rental, ...readByHand },
    "/5/details",
    "runhour-readings/add",
    async () => {
      await press("Add Data");
      type("Runhour reading at End", "90");
    },
    "Save",
    { data: { rnhr: 90 } },
  ],
])(
  "who %s, and is refused, reads why, and has it all before him as entered",
  async (who, vendor_id, order, path, end, enter, button, body) => {
    const page = await open(vendor_id, ORDERS + path, order, {
      ...partner,
      "customers/list": { customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780" }] },
      "inventories/list": { data: [{ id: 1, name: "Cable", unit: "m", stock_in_hand: 5 }] },
      "runhour-readings/list": { start_runhour: 100 },
      [end]: { status: "failure", message: `Nobody ${who}` },
    });
    await enter();
    const shown = () => [...textsOf("[role=dialog], #order_details h1"), ...entered()];
    const before = shown();
    page.taken();
    await press(button);
    const told = [...toast.mock.calls.flat(), ...notices()];
    expect(told).toContain(`Nobody ${who}`);
    expect(page.taken().map(([, sent]) => sent)).toMatchObject([body]);
    expect(shown()).toEqual(before);
  },
);

test("a reading or a feedback that is being typed stays while the order's page is loaded anew", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, ...readByHand },
    { ...partner, "runhour-readings/list": { start_runhour: 100 } },
  );
  await press("Add Data");
  type("Runhour reading at End", "170");
  page.byOthers({ customer_name: "Mill & Co" });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(openOrder()).toBe("Mill & Co: Ongoing");
  expect(screen.getByLabelText("Runhour reading at End")).toHaveProperty("value", "170");
  cleanup();
  const drive = { ...booked, rent_status: "ongoing" } as const;
  const drivePage = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, drive);
  await press("Feedback");
  type(/^Describe/, "Quiet");
  drivePage.byOthers({ rent_status: "completed" });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(openOrder()).toBe("Ira: Completed");
  expect(screen.getByLabelText(/^Describe/)).toHaveProperty("value", "Quiet");
});
