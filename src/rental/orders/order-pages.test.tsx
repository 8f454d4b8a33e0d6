import type { ReactNode } from "react";
import { act, cleanup, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { range } from "es-toolkit";
import { MemoryRouter, useLocation, useNavigate } from "react-router";
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { type PageProps, RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, RENEWAL, setUserZone, toIsoTime } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import type { MapViewProps } from "@/kit/maps/MapView";
import type { View } from "@/kit/maps/view";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";
import { phone } from "@/phone";
import { OrdersList } from "./OrdersList";
// Here already, so that no test waits for it.
import "./details/RentalOrderDetails";
import "./steps/OrderDocumentsApproval";

vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));

vi.mock("@/kit/files/save-report-file-on-device");
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Order List Report.pdf"),
}));
vi.mock("./plain-pdf", () => ({ plainPdf: async (content: object) => content }));

vi.mock("@/kit/maps/MapView", () => ({
  MapView: ({ center, pins = [], path }: MapViewProps & View) => (
    <address>
      {[center.lat, ...pins.map(({ lat, hoverText }) => `${hoverText} ${lat}`), path?.points.length].join()}
    </address>
  ),
}));
vi.mock("@/kit/maps/places", async (original) => ({
  ...(await original<object>()),
  shortAddressOf: async ({ lat }: { lat: number }) => `Street ${lat}, Pune`,
}));

Element.prototype.scrollIntoView = () => {};

const toast = vi.fn<(type: string, text: ReactNode) => void>();
showToastsWith(toast);

let socket: FakeSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output>{JSON.stringify(graphData.series_data?.map((one) => (one as { data: unknown }).data))}</output>
  ),
}));

const texts = { zipparo_vendor_id: 2067, testdrive_vendor_id: [2149, 2325], inr: "₹", aed: "AED" };
const administrator: Partial<PageProps> = { user_id: 70, logged_in_user_role_type: RoleType.administrator };
let user = administrator;
const STORE = 2067;
const DRIVES = 2149;
const DRIVES_WITH_APPROVAL = 2325;
const DAYS = 1100;
const ORDERS = "/iot-platform/rental-orders";

const at = (time: string) => Date.parse(`2026-${time}+05:30`) / 1000;

beforeEach(() => {
  socket = new FakeSocket();
  user = administrator;
  setUserZone("Asia/Kolkata");
  vi.setSystemTime(at("11-17T10:00") * 1000);
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const summary = {
  total_orders: 60,
  approval_pending: 0,
  customer_approved: 0,
  upcoming: 3,
  delayed: 0,
  ongoing: 4,
  completed: 53,
  this_month_order: 6,
  last_month_order: 8,
  total_bill_till_now: 5000,
  this_month_income: 700,
};

/** A vendor's page, and a platform that keeps one order: `changes` has what a request makes of it. */
async function open(
  vendor_id: number,
  path: string,
  order: RentalOrder,
  answers: Record<string, object> = {},
  changes: Record<string, Partial<RentalOrder>> = {},
) {
  let stored = order;
  const asked: string[] = [];
  const platform = fakeAnswers({
    ...answers,
    // Another vendor has none of them.
    [`/vendors/${vendor_id}/applications/16/rental-orders/list`]: {
      get data() {
        return { orders: [stored], total_order_count: 60, summary };
      },
    },
  });
  vi.stubGlobal("fetch", (address: string, request: RequestInit) => {
    if (address.includes("rental-orders/list")) asked.push(address.split("?")[1]!);
    // Whoever asks for one order alone finds it on the first page, and on no other.
    if (/page_no=(?!1&).*&order_id=/.test(address))
      return Promise.resolve(
        Response.json({ status: "success", data: { orders: [], total_order_count: 1 } }),
      );
    const change = Object.entries(changes).find(([end]) => address.endsWith(end))?.[1];
    stored = { ...stored, ...change };
    return platform.fetch(address, request);
  });
  function Page() {
    const { pathname, search } = useLocation();
    const go = useNavigate();
    const [order_id, step] = pathname.split("/").slice(3);
    const page = {
      client_id: vendor_id,
      application_id: 17,
      app_name: "iot-platform",
      t: (key: keyof typeof texts) => texts[key],
      user_preferences: {},
      ...user,
      location: { pathname, search },
      history: { location: { search }, push: go, replace: go, returnTo: go },
      match: {
        path: step ? `/rental-orders/:order_id/${step}` : "/rental-orders",
        url: pathname,
        params: { order_id },
      },
    } as unknown as PageProps;
    return <OrdersList {...page} />;
  }
  await act(async () =>
    render(
      <MemoryRouter initialEntries={[path]}>
        <Page />
      </MemoryRouter>,
    ),
  );
  return { taken: platform.taken, asked };
}

/** Waits for it. To look for a text or a label meanwhile takes long. */
const shows = (selector: string) => waitFor(() => expect(document.querySelector(selector)).toBeTruthy());

/** Until it has all that it offers, too. */
async function formOpens() {
  await shows(".order-fields");
  await waitFor(() => expect(document.querySelector(".ant-select-loading")).toBeNull());
}

/** From now on an order that is added or edited reaches the platform, and the answer doesn't come back. */
function loseAnswers() {
  const answered = fetch;
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    const answer = await answered(address, request);
    if (/\/(add|edit)$/.test(address)) throw new TypeError("The network is gone");
    return answer;
  });
}

/** What is chosen and entered in the open form. */
function entered() {
  const form = document.querySelector("[role=dialog]")!;
  const fields = form.querySelectorAll<HTMLInputElement>(
    "input:not([type=radio], [type=checkbox]), textarea",
  );
  return [...textsOf(".ant-select-content", form), ...[...fields].map(({ value }) => value)].filter(Boolean);
}

/** What the open form shows and doesn't let anybody change. */
const fixed = () =>
  [...document.querySelectorAll<HTMLInputElement>("[role=dialog] input:disabled")].map(
    ({ labels }) => labels?.[0]?.textContent,
  );

/** Opens a picker of days or hours, and takes them. */
async function pick(field: string, ...cells: string[]) {
  const openPicker = () => {
    fireEvent.mouseDown(screen.getByLabelText(field));
    fireEvent.click(screen.getByLabelText(field));
  };
  await act(async () => openPicker());
  for (const cell of cells) {
    const one = await waitFor(() => {
      const shown = [...document.querySelectorAll(`.ant-picker-dropdown :is([title="${cell}"], li, button)`)];
      const named = shown.filter((at) => at.getAttribute("title") === cell || at.textContent === cell);
      // On a busy machine the picker before may still be closing, and takes this one along.
      if (named.length === 0) openPicker();
      expect(named).not.toEqual([]);
      return named.at(-1)!;
    });
    await act(
      async () => void fireEvent.click(one.querySelector(".ant-picker-time-panel-cell-inner") ?? one),
    );
  }
}

/** Whether an open calendar offers a day. */
const isOffered = (day: string) =>
  !/disabled/.test(document.querySelector(`.ant-picker-cell[title="${day}"]`)!.className);

/** What a menu names and doesn't do now. */
const barred = () => textsOf(".ant-dropdown-menu-item-disabled");

const pricesWith = (agreed: { fixed?: number }) => ({
  one_time: 0,
  fixed: 0,
  variable: { consumption_limit: 0, consumption_price: 0, extra_consumption_rate: 0 },
  ...agreed,
});

const booked: RentalOrder = {
  order_id: 6,
  custom_order_id: "ENQ-6",
  customer_id: 30,
  customer_name: "Ira",
  purpose: "test_drive",
  rent_status: "upcoming",
};

const picture = { front: "/front.png", back: "/back.png" };
const ridersOf = (verified?: 1 | 2, more = {}) => {
  const document = { ...picture, verified };
  return { user_list: [{ id: 8, documents: { aadhar: document, driving_licence: document, ...more } }] };
};
const ride: RentalOrder = {
  order_id: 4,
  custom_order_id: "ZR-4",
  customer_id: 30,
  customer_name: "Leela",
  rent_status: "upcoming",
  order_type: "closed",
  billing_cycle: "one_time",
  start_date: at("11-18T10:00"),
  end_date: at("11-18T14:00"),
  assets: [{ group_id: 21, group_name: "Zip City" }],
  ...ridersOf(),
};

test.each([
  ["who only looks at rides sees no rider's documents", STORE, 3, "You are not authorised to edit orders."],
  ["a rental has no rider's documents", DAYS, 1, "Only orders of the rental store have this step."],
])("%s, not even at their address", async (_, vendor_id, role, told) => {
  user = { user_id: 70, logged_in_user_role_type: role };
  await open(vendor_id, `${ORDERS}/4/doc-verification`, ride, partner);
  await screen.findByText(told);
  expect(document.querySelector(".document-sides")).toBeNull();
});

test("whoever rejects a rider's documents reads that in the dialog and in the list", async () => {
  const rejected = ridersOf(2, { document_remarks: "Blurred" });
  const page = await open(STORE, ORDERS, ride, {}, { "documents/edit": rejected });
  const shown = () => textsOf(".order-review, .order-documents");
  expect(document.querySelector(".order-documents")!.getAttribute("href")).toBe(
    `${ORDERS}/4/doc-verification`,
  );
  await press("ZR-4");
  await shows(".order-review");
  const [rider, sides] = ["Documents ApprovalLeela · ZR-4", "FrontBack"];
  expect(shown()).toEqual([
    " To review",
    `${rider}Aadhaar Unverified${sides}Driving License Unverified${sides}ApproveReject`,
  ]);
  // Who unticks one by mistake ticks it again, beside the other.
  const aadhaar = screen.getByLabelText("Aadhaar", { selector: "input" });
  await act(async () => void fireEvent.click(aadhaar));
  await act(async () => void fireEvent.click(aadhaar));
  type("Remarks", "Blurred");
  await press("Reject");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/clients/30/users/8/documents/edit",
      { aadhar_verified: 2, dl_verified: 2, document_remarks: "Blurred" },
    ],
  ]);
  expect(shown()).toEqual([
    " Rejected",
    `${rider}Aadhaar Rejected${sides}Driving License Rejected${sides}Remarks added: Blurred`,
  ]);
  // Whoever has come from the list and closes the dialog goes on to the bike, also then.
  await act(async () => void fireEvent.click(document.querySelector(".ant-modal-close")!));
  await waitFor(() => expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Add Asset"]));
});

test("whoever approves a rider's documents is led on to the bike", async () => {
  const path = `${ORDERS}/4/doc-verification?order_clicked=true`;
  // Each reply has new links to the same pictures.
  let replies = 0;
  const signed = {
    back: "/back.png",
    get front() {
      return `/front.png?signature=${++replies}`;
    },
  };
  const order = { ...ride, user_list: [{ id: 8, documents: { aadhar: signed, driving_licence: signed } }] };
  await open(STORE, path, order, {}, { "documents/edit": ridersOf(1) });
  await shows(".order-review-actions");
  await press("Approve");
  await formOpens();
  expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Add Asset"]);
});

test("on a phone, too, a rider's only document is reviewed, and the other one is said to be missing", async () => {
  vi.stubGlobal("innerWidth", 390);
  const order = { ...ride, ...ridersOf(undefined, { driving_licence: {} }) };
  const page = await open(STORE, `${ORDERS}/4/doc-verification`, order);
  await shows(".order-review-actions");
  expect(textsOf(".order-review .document-sides header")).toEqual([
    "Aadhaar Unverified",
    "Driving LicenseNot uploaded",
  ]);
  await press("Approve");
  expect(page.taken().map(([, sent]) => sent)).toEqual([{ aadhar_verified: 1 }]);
});

test("who opens the documents of an approved rider can look at them, and reject one after all", async () => {
  const reviewed = {
    aadhar: { ...picture, verified: 1 as const },
    driving_licence: { ...picture, verified: 2 as const },
  };
  const page = await open(
    STORE,
    `${ORDERS}/4/doc-verification`,
    { ...ride, ...ridersOf(1) },
    {},
    { "documents/edit": { user_list: [{ id: 8, documents: reviewed }] } },
  );
  await shows(".order-review .document-sides");
  const shown = () => textsOf(".order-review .document-sides header");
  expect(shown()).toEqual(["Aadhaar verified", "Driving License verified"]);
  await act(
    async () => void fireEvent.click(screen.getByLabelText("Driving License", { selector: "input" })),
  );
  await press("Reject");
  expect(page.taken().map(([, sent]) => sent)).toEqual([{ dl_verified: 2 }]);
  expect(shown()).toEqual(["Aadhaar verified", "Driving License Rejected"]);
  await press("Close");
  await waitFor(() => expect(isDialogOpen()).toBe(false));
  expect(page.taken()).toEqual([]);
});

test("a booking gets its bike, its items and another id, and then shows them with its price", async () => {
  // It holds the last helmets.
  const inventory_items = [{ id: 7, name: "Helmet", quantity: 2 }];
  const approved = { ...ride, ...ridersOf(1), inventory_items };
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const bill = {
    total_hour: 4,
    hourly_rate: 60,
    total_bill: 240,
    gst_percentage: 18,
    gst: 43.2,
    grand_total_bill: 283.2,
  };
  const page = await open(
    STORE,
    ORDERS,
    approved,
    {
      [`available?from_time=${ride.start_date}&upto_time=${ride.end_date}&group_id=21&customer_id=30`]: {
        things: [
          { id: 1, name: "Bike 1" },
          { id: 2, name: "Bike 2" },
        ],
      },
      "/customers/2067/inventories/list": {
        data: [
          { id: 7, name: "Helmet", stock_in_hand: 0 },
          { id: 8, name: "Lock", stock_in_hand: 5 },
        ],
      },
      [`21/bill?start_time=${ride.start_date}&end_time=${ride.end_date}`]: bill,
    },
    {
      "4/edit": {
        custom_order_id: "ZR-4B",
        assets,
        inventory_items: [
          { id: 7, name: "Helmet", quantity: 2 },
          { id: 8, name: "Lock", quantity: 1 },
        ],
      },
    },
  );
  await press("ZR-4");
  await formOpens();
  expect(textsOf("[role=dialog] .facts > *")).toEqual([
    "CustomerLeela",
    "Start date & time18 Nov 2026, 10:00",
    "End date & time18 Nov 2026, 14:00",
    "ProductZip City",
    "Duration4 hrs",
    "Hourly RateRs 60",
    "Total CostRs 283.2",
  ]);
  // An empty field gets the stored id again, and another one stays.
  for (const [typed, kept] of [
    ["", "ZR-4"],
    ["ZR-4B", "ZR-4B"],
  ] as const) {
    type("Order Id:", typed);
    fireEvent.blur(screen.getByLabelText("Order Id:"));
    expect(screen.getByLabelText("Order Id:")).toHaveProperty("value", kept);
  }
  await choose("Add Things *", "Bike 2");
  await press("Add item");
  await choose("Item 2", "Lock");
  type("Quantity 2", "1");
  await press("Save");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/applications/16/clients/30/rental-orders/4/edit",
      {
        custom_order_id: "ZR-4B",
        order_type: "closed",
        start_date: ride.start_date,
        end_date: ride.end_date,
        things: [2],
        inventory_items: [
          { id: 7, quantity: 2 },
          { id: 8, quantity: 1 },
        ],
      },
    ],
  ]);
  expect(textsOf(".order-names, .order-tiles")).toEqual([
    "Leela UpcomingDocuments verifiedOrder ID: ZR-4B  |  Closed order  |  One Time billing cycle",
    "Start Date18 Nov 2026, 10:00End Date18 Nov 2026, 14:00Total Duration4 hrsHourly RateRs 60GST(18%)Rs 43.2Total Bill (Rs)Rs 283.2",
    "Helmet2 Lock1 ",
  ]);
});

test("whoever gives a booking its bike reads that a colleague has just given it another, and other hours, and may still decide", async () => {
  const byOthers: Record<string, Partial<RentalOrder>> = {};
  const things = [1, 2].map((id) => ({ id, name: `Bike ${id}` }));
  const approved = { ...ride, ...ridersOf(1) };
  const answers = { "rental-assets/available": { things } };
  const page = await open(STORE, `${ORDERS}/4/asset-assign`, approved, answers, byOthers);
  await formOpens();
  // Its bike doesn't wait for the price.
  expect(textsOf("[role=dialog] [role=alert]")).toEqual(["The bill could not be loaded.Try again"]);
  await choose("Add Things *", "Bike 2");
  // Any request finds it so.
  byOthers[""] = {
    end_date: at("11-18T16:00"),
    assets: [{ group_id: 21, group_name: "Zip City", thing_id: 1, thing_name: "Bike 1" }],
  };
  await press("Save");
  expect(page.taken()).toEqual([]);
  expect(textsOf(".ant-notification-notice-title")).toContainEqual(
    expect.stringMatching(
      /somebody else has changed this meanwhile\. End date & time: 18 Nov 2026, 16:00, Things: Bike 1$/,
    ),
  );
  await press("Save");
  // A ride has one bike.
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ end_date: at("11-18T16:00"), things: [2] }]);
});

test("a booking that lacks its product can't get a bike, and says so", async () => {
  const incomplete = { ...ride, ...ridersOf(1), assets: [] };
  const page = await open(STORE, `${ORDERS}/4/asset-assign`, incomplete);
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    "Cannot add asset. The details of this order is incomplete.",
  ]);
  await press("Save");
  expect(page.taken()).toEqual([]);
});

test("a ride that the hub books is sent with its bike and hours, at the price that was shown, and as unpaid", async () => {
  const hours = { start_date: at("11-18T11:00"), end_date: at("11-19T15:00") };
  const free = `from_time=${hours.start_date}&upto_time=${hours.end_date}&customer_id=30`;
  const page = await open(STORE, ORDERS, ride, {
    "customers/list": {
      customers: [
        { id: 30, name: "Leela", status: "active" },
        { id: 31, name: "Omar", status: "inactive" },
      ],
    },
    [`available?${free}&available_things=true`]: { things: [{ id: 2, name: "Bike 2", group_id: 21 }] },
    [`21/bill?start_time=${hours.start_date}&end_time=${hours.end_date}`]: { grand_total_bill: 283.2 },
  });
  await press("Add New Order");
  await formOpens();
  await choose("Customer *", "Leela");
  expect(textsOf(".ant-select-item-option")).toEqual(["Leela"]);
  await pick("Start date", "2026-11-18");
  await pick("Start time", "11:00", "OK");
  expect(["16", "18"].map((day) => isOffered(`2026-11-${day}`))).toEqual([false, true]);
  await pick("End date", "2026-11-19");
  await pick("End time", "15:00", "OK");
  await choose("Add Things *", "Bike 2");
  await press("Payment received");
  expect(entered()).toEqual([
    ...["Leela", "Bike 2", "Please select an item..."],
    ...["18 November", "11:00", "19 November", "15:00"],
  ]);
  screen.getByText("Rs 283.2");
  loseAnswers();
  await press("Add New Order");
  // It may have been booked all the same: the list has it then, whatever its status.
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&user_details=true");
  expect(page.taken()).toEqual([
    [
      "/vendors/2067/applications/16/clients/30/rental-orders/add",
      {
        ...hours,
        order_type: "closed",
        things: [2],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: { ...pricesWith({}), one_time: 283 },
        payment_received: false,
      },
    ],
  ]);
});

test("a booking is cancelled in its customer's name, and the list is asked for as before", async () => {
  const customers = [{ id: 30, name: "Leela", status: "active" }];
  const page = await open(STORE, ORDERS, ride, {
    "customers/list": { customers },
    "4/edit": { message: "Cancelled, and refunded" },
  });
  await press("Page 2");
  await choose("Order Status", "Ongoing");
  await press("Page 3");
  await press("Actions of ZR-4");
  await press("Cancel");
  const { about, content, okText, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  await act(async () => onOk(() => {}));
  expect([about, content, okText, ...page.taken()]).toEqual([
    "ZR-4 of Leela",
    "Are you sure you want to cancel the order ZR-4 of Leela?",
    "Yes, cancel",
    ["/vendors/2067/applications/16/clients/30/rental-orders/4/edit", { rental_status: "cancelled" }],
  ]);
  expect(textsOf(".ant-notification-notice-title")).toContain("ZR-4 of Leela: Cancelled, and refunded");
  const shown = () => [
    ...textsOf(".ant-pagination-item-active").slice(-1),
    ...textsOf("#rental-list-container .ant-select-content").slice(0, 3),
  ];
  expect(shown()).toEqual(["3", "Ongoing", "Customer", "Select Range"]);
  await choose("Customer", "Leela");
  expect(shown()).toEqual(["1", "Ongoing", "Leela", "Select Range"]);
  await press("Clear All Filters");
  await choose("Page Size", "50 / page");
  const pageOf = (number: number, status: string, customer = "") =>
    `page_no=${number}&results_per_page=25${customer}&rental_status=${status}&user_details=true`;
  expect(page.asked).toEqual([
    pageOf(1, "upcoming"),
    pageOf(2, "upcoming"),
    // Another status begins at its first page.
    pageOf(1, "ongoing"),
    pageOf(3, "ongoing"),
    pageOf(3, "ongoing"),
    pageOf(1, "ongoing", "&client_id=30"),
    pageOf(1, "ongoing"),
    pageOf(1, "ongoing").replace("=25", "=50"),
  ]);
});

test("a test drive begins with what is stored, and is saved with its car, its representative and the new note", async () => {
  const drive: RentalOrder = {
    order_id: 6,
    custom_order_id: "ENQ-6",
    customer_id: 30,
    customer_name: "Ira",
    purpose: "test_drive",
    rent_status: "approval_pending",
    order_type: "open",
    created_by: 70,
    start_date: at("11-18T10:00"),
    location: { address: "Pune", lat: 18.5, long: 73.8 },
    assets: [{ group_id: 21, group_name: "Orlan" }],
  };
  const person = (contact_id: number, first_name: string) => ({
    contact_id,
    first_name,
    role_details: [{ role_type: 7 }],
    activation_status_details: [{ application_id: 17, is_active: 1 }],
  });
  const page = await open(DRIVES, `${ORDERS}/6/edit`, drive, {
    "/clients/2149/customers/list": {
      customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }],
    },
    "/clients/2149/applications/17/users/list": { user_details: [person(70, "Asha"), person(71, "Sunil")] },
    "/vendors/2149/applications/16/things/list?thing_group=21": { things: [{ id: 1, name: "Car 1" }] },
    "/vendors/2149/applications/16/rental-orders/6/notes/list": {
      notes: [{ added_by: 71, added_at: at("11-16T16:05"), note: "Calls back" }],
    },
  });
  await shows(".rental-notes li");
  await formOpens();
  expect(entered()).toEqual([
    ...["Test Drive", "+91", "Ira (+919123456780)", "Asha", "Orlan", "Select Asset"],
    ...["ENQ-6", "91234 56780", "18 November", "10:00 AM", "Pune"],
  ]);
  expect(fixed().filter(Boolean)).toEqual([
    ...["Type *", "Mobile Number *", "Customer Name *", "Select Product *"],
  ]);
  expect(textsOf(".rental-notes li")).toEqual(["Calls backSunil, 16 Nov 04:05 PM"]);
  expect(screen.getByText("Order added by:").textContent).toBe("Order added by: Asha");
  await choose("Assign Asset", "Car 1");
  // The place on the map stays.
  type("Site Address", "Pune, Gate 4");
  type("Notes", " Wants red ");
  await press("Save changes");
  expect(page.taken()).toEqual([
    [
      "/vendors/2149/applications/16/clients/30/rental-orders/6/edit",
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-6",
        order_type: "open",
        start_date: drive.start_date,
        end_date: 0,
        things: [1],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 70,
        location: { address: "Pune, Gate 4", lat: 18.5, long: 73.8 },
        notes: "Wants red",
      },
    ],
  ]);
});

test("a note that was saved although the answer was lost leaves the form, or it would be written twice", async () => {
  const notes: object[] = [];
  const drive = { ...booked, start_date: at("11-18T10:00"), assets: [{ group_id: 21, group_name: "Orlan" }] };
  const page = await open(DRIVES, `${ORDERS}/6/edit`, drive, { "6/notes/list": { notes } });
  await formOpens();
  type("Notes", "Wants red ");
  notes.push({ note: "Wants red" });
  loseAnswers();
  await press("Save changes");
  await waitFor(() => expect(screen.getByLabelText("Notes")).toHaveProperty("value", ""));
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ notes: "Wants red" }]);
});

const cycle = { cycle_start: at("11-02T00:00"), cycle_end: at("11-09T00:00") - 1 };
const partOf = (thing_id: number, hours: number) => ({
  thing_id,
  thing_name: `Genset ${thing_id}`,
  is_iot_enabled: 1,
  total_consumption: hours * 3600,
  total_fuel_consumption: 4 * hours,
  thing_billing_cycle_wise_breakup: [
    { ...cycle, total_consumption: hours * 3600, fixed_bill: 500, total_bill: 100 * hours },
  ],
});
const rental: RentalOrder = {
  order_id: 5,
  custom_order_id: "NPR/5",
  customer_id: 30,
  customer_name: "Mill",
  category_id: 18,
  rent_status: "ongoing",
  order_type: "closed",
  billing_cycle: "weekly",
  billing_structure: { fixed: 1000 },
  start_date: at("11-02T00:00"),
  end_date: at("11-30T00:00") - 1,
  things: [{ id: 7 }, { id: 9 }],
  inventory_items: [{ id: 1, name: "Cable", quantity: 20, unit: "m" }],
  order_data: {
    summary: { total_consumption: 36_000, total_fuel_consumption: 40, total_bill: 1000 },
    billing_cycle_wise_breakup: [{ ...cycle, fixed_bill: 1000, total_bill: 1000 }],
    thing_wise_breakup: [partOf(7, 4), partOf(9, 6)],
  },
};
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
const driven: RentalOrder = {
  ...booked,
  rent_status: "completed",
  start_date: at("11-16T10:00"),
  end_date: at("11-16T12:00"),
  order_data: { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] },
};
const partner = { "1100/details": { client_time_zone: "Asia/Kolkata", client_currency: "INR" } };
const partnerAbroad = { "1100/details": { client_time_zone: "Asia/Kolkata", client_currency: "AED" } };

test("an order's page has its figures, those of the chosen machine and its bill, and closes the order", async () => {
  // Who works abroad reads the partner's days.
  setUserZone("Asia/Dubai");
  const ended = { rent_status: "completed", end_date: at("11-17T10:00") } as const;
  const page = await open(
    DAYS,
    ORDERS,
    rental,
    {
      ...partner,
      "/vendors/1100/applications/17/things/list?rental=true": { things: gensets },
      // The list is slower to follow than the order's own page.
      "page_no=1&results_per_page=25": { data: { orders: [rental] } },
    },
    { "5/edit": ended },
  );
  await press("NPR/5");
  await shows(".order-things .status-dot");
  const parts = () =>
    textsOf("#order_details :is(.order-names, .order-tiles, .runhour-panel button, tbody, output)");
  const whole = (state: string, end: string, bill: string) => [
    `Mill ${state}Order ID: NPR/5  |  Closed order  |  Weekly billing cycle`,
    `Start Date02 Nov 2026End Date${end}Total Runhour (HH:MM)10:00Total Fuel Consumed (L)40.00${bill} (Rs)1000.00`,
  ];
  const cycles = (fixed: string, total: string) =>
    `Billing cycleFixed price (Rs)Total bill(Rs)02 Nov-08 Nov${fixed}${total}`;
  const first = ["Runhour (HH:MM)04:00Fuel Consumed(L)16.00", "[[4]]", "Cable20 m"];
  expect(screen.getByLabelText("Back to the orders").getAttribute("href")).toBe(ORDERS);
  const ongoing = whole("Ongoing", "29 Nov 2026", "Expected Total Bill");
  expect(parts()).toEqual([...ongoing, cycles("1000.00", "1000.00"), ...first]);
  await press("Graph");
  expect(parts()).toEqual([...ongoing, "[[1000]]", ...first]);
  await press("Genset 9");
  // Who may not lock machines has no lock.
  expect(document.querySelector("[role=switch]")).toBeNull();
  await choose("Thing of the bill", "Genset 7");
  const second = ["Runhour (HH:MM)06:00Fuel Consumed(L)24.00", "[[6]]", "Cable20 m"];
  expect(parts()).toEqual([...ongoing, "[[400]]", ...second]);
  await press("Table");
  expect(parts()).toEqual([...ongoing, cycles("500.00", "400.00"), ...second]);
  expect(textsOf("#order_details .ant-select-content")).toEqual(["Genset 7"]);
  await press("Download");
  await waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  const [file, name] = vi.mocked(saveReportFileOnDevice).mock.lastCall!;
  expect([name, file]).toMatchObject([
    "Order Report NPR/5.pdf",
    {
      tables: [
        {},
        { title: "Billing cycle trend (Genset 7)", rows: [["02\u00A0Nov-08\u00A0Nov", "500.00", "400.00"]] },
        {},
        {},
      ],
    },
  ]);
  await act(async () => void fireEvent.click(document.querySelector(".ant-select-clear")!));
  expect(parts()).toEqual([...ongoing, cycles("1000.00", "1000.00"), ...second]);
  await press("Billing Details");
  expect(textsOf(".order-billing-details")).toEqual([
    "Billing CycleWeeklyBilling StructureFixedFixedPrice/week: Rs 1000",
  ]);
  await act(async () => void fireEvent.click(screen.getByText("Close")));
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
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  expect(isDialogOpen()).toBe(false);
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
  expect(textsOf(".ant-notification-notice-title")).toContain("NPR/5 of Mill: Order closed successfully");
  expect(parts()).toEqual([
    ...whole("Completed", "17 Nov 2026", "Total Bill"),
    cycles("1000.00", "1000.00"),
    ...first,
  ]);
  // Only test drives are rated.
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
});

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
  const shown = () => textsOf(".order-names");
  await press("Other orders");
  expect(isListOpen()).toBe(true);
  await act(async () => void fireEvent.click(document.querySelector(".ant-drawer-mask")!));
  expect([isListOpen(), ...shown()]).toEqual([false, "Ira OngoingEnquiry No: ENQ-6  |  Test Drive"]);
  await press("Other orders");
  // The list came an hour ago.
  vi.setSystemTime(at("11-17T11:00") * 1000);
  await press("Customer 8");
  expect([isListOpen(), ...shown()]).toEqual([false, "Customer 8 CompletedEnquiry No: ENQ-8  |  Test Drive"]);
  await press("Other orders");
  await press("Customer 9");
  expect(shown()).toEqual(["Customer 9 OngoingEnquiry No: ENQ-9  |  Test Drive"]);
  await press("Notes");
  expect(textsOf(".rental-notes li")).toEqual(["Wants red"]);
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  await press("Feedback");
  await press("Satisfied");
  await press("Save");
  expect(page.taken()).toEqual([
    ["/clients/2325/applications/16/rental-orders/9/feedbacks/add", { feedback: { rating: 4 } }],
  ]);
});

test("a machine without a device has its readings cycle by cycle, a new one for today, and old ones corrected", async () => {
  const [machine] = rental.order_data!.thing_wise_breakup!;
  const order_data = { ...rental.order_data, thing_wise_breakup: [{ ...machine!, is_iot_enabled: 0 }] };
  const reading = (id: number, day: string, runhour_reading: number, total_runhour: number) => ({
    id,
    time: at(`11-${day}T00:00`),
    runhour_reading,
    total_runhour,
  });
  const firstCycle = {
    ...cycle,
    total_runhour: 30,
    start_reading: 100,
    end_reading: 130,
    runhour_readings: [reading(2, "05", 120, 20), reading(3, "08", 130, 10)],
  };
  const present = { cycle_start: at("11-09T00:00"), runhour_readings: [reading(4, "12", 155, 25)] };
  let start = 100;
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data },
    {
      ...partner,
      "/clients/1100/things/7/runhour-readings/list?order_id=5": {
        get start_runhour() {
          return start;
        },
        start_runhour_id: 1,
        billing_cycle: [firstCycle, present],
      },
    },
    { "readings/add": { order_data: { ...order_data, summary: { total_bill: 1450 } } } },
  );
  await press("Add Data");
  screen.getByText("Previous Reading: 155 noted on 12 Nov 2026");
  // Nothing is entered yet, and nothing is sent.
  await press("Save");
  expect(textsOf(".ant-notification-notice-title")).toContain("Please enter a valid runhour");
  type("Runhour reading at End", "170");
  present.runhour_readings.push(reading(5, "17", 170, 15));
  await press("Save");
  screen.getByText("1450.00");
  screen.getByText("Previous Reading: 170 noted on 17 Nov 2026");
  expect(screen.getByLabelText<HTMLInputElement>("Runhour reading at End").value).toBe("");
  expect(textsOf(".runhour-cycles li")).toEqual([
    "09 Nov 2026 - Total Runhour: - Hrs",
    "02 Nov 2026 - 08 Nov 2026Total Runhour: 30 Hrs [100 - 130]",
  ]);
  await press("02 Nov - 08 Nov, 2026");
  expect(textsOf(".runhour-browser .facts > *, .runhour-table td:not(:last-child)")).toEqual([
    ...["Total Run Hour30", "Runhour at start100", "End Runhour130"],
    ...["05 Nov 2026", "120", "20"],
    ...["08 Nov 2026", "130", "10"],
  ]);
  await press("Edit");
  expect(screen.getByLabelText<HTMLInputElement>("Runhour Reading").value).toBe("130");
  type("Runhour Reading", "131");
  firstCycle.end_reading = 131;
  await press("Save");
  // The dialog has it now, and the page below.
  screen.getByText("131", { selector: ".runhour-browser .facts *" });
  expect(textsOf(".runhour-cycles li")[1]).toBe("02 Nov 2026 - 08 Nov 2026Total Runhour: 30 Hrs [100 - 131]");
  await press("Edit the start runhour");
  // The meter was new.
  type("Runhour at the start of Order", "0");
  start = 0;
  await act(async () => void fireEvent.click(screen.getAllByText("Save")[0]!));
  expect(textsOf(".runhour-line")).toEqual(["Runhour at the start of Order\u00A0-0 Hrs"]);
  const readings = "/clients/1100/things/7/runhour-readings";
  expect(page.taken()).toEqual([
    [`${readings}/add`, { time: at("11-17T00:00"), data: { rnhr: 170 }, order_id: 5 }],
    [
      `${readings}/edit`,
      { id: 3, time: at("11-08T00:00"), is_start: false, data: { rnhr: 131 }, order_id: 5 },
    ],
    [`${readings}/edit`, { id: 1, time: rental.start_date, is_start: true, data: { rnhr: 0 }, order_id: 5 }],
  ]);
});

test("a reading or a feedback that is being typed stays while the order's page is loaded anew", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const byOthers: Record<string, Partial<RentalOrder>> = {};
  await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, ...readByHand },
    { ...partner, "runhour-readings/list": { start_runhour: 100 } },
    byOthers,
  );
  await press("Add Data");
  type("Runhour reading at End", "170");
  // Any request finds it so.
  byOthers[""] = { custom_order_id: "NPR/5B" };
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf(".order-names p")[0]).toMatch(/^Order ID: NPR\/5B /);
  expect(screen.getByLabelText("Runhour reading at End")).toHaveProperty("value", "170");
  cleanup();
  const drive = { ...booked, rent_status: "ongoing" } as const;
  const closed: Record<string, Partial<RentalOrder>> = {};
  await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, drive, {}, closed);
  await press("Feedback");
  type(/^Describe/, "Quiet");
  closed[""] = { rent_status: "completed" };
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(textsOf(".order-names")).toEqual(["Ira CompletedEnquiry No: ENQ-6  |  Test Drive"]);
  expect(screen.getByLabelText(/^Describe/)).toHaveProperty("value", "Quiet");
});

test("of two machines without a device each has its own readings, and shows a new one at once", async () => {
  // Who works abroad enters them for the partner's days.
  setUserZone("Asia/Dubai");
  const read: object[] = [];
  const machines = [7, 9].map((id) => ({ ...partOf(id, 4), is_iot_enabled: 0 }));
  const page = await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data: { thing_wise_breakup: machines } },
    {
      ...partner,
      "things/7/runhour-readings/list": { start_runhour: 100 },
      "things/9/runhour-readings/list": {
        start_runhour: 2000,
        get billing_cycle() {
          return read;
        },
      },
    },
  );
  const start = () => textsOf(".runhour-panel .order-tiles");
  expect(start()).toEqual(["Runhour at the start of the order100"]);
  await press(/^Genset 9/);
  expect(start()).toEqual(["Runhour at the start of the order2000"]);
  await press("Add Data");
  await pick("Date");
  // It was read as it went out, on the 2nd, and today is the 17th.
  const offered = ["02", "03", "17", "18"].filter((day) => isOffered(`2026-11-${day}`));
  expect(offered).toEqual(["03", "17"]);
  await pick("Date", "2026-11-05");
  type("Runhour reading at End", "2010");
  read.push({ ...cycle, total_runhour: 10, start_reading: 2000, end_reading: 2010 });
  await press("Save");
  expect(page.taken()).toMatchObject([
    ["/clients/1100/things/9/runhour-readings/add", { time: at("11-05T00:00"), data: { rnhr: 2010 } }],
  ]);
  expect(textsOf(".runhour-cycles li")).toEqual([
    "02 Nov 2026 - 08 Nov 2026Total Runhour: 10 Hrs [2000 - 2010]",
  ]);
});

test("a rental is stored as its form shows it", async () => {
  const page = await open(
    DAYS,
    `${ORDERS}/5/edit`,
    rental,
    {
      ...partner,
      // At its own time an order keeps its machines, whether they are offered or not.
      "/vendors/1100/applications/16/rental-assets/available": {
        things: [{ id: 8, name: "Genset 8", category_id: 18 }],
      },
      "/customers/1100/inventories/list": {
        data: [
          { id: 1, name: "Cable", unit: "m", stock_in_hand: 5 },
          { id: 2, name: "Ramp", stock_in_hand: 3 },
        ],
      },
    },
    { "5/edit": { custom_order_id: "NPR/5B" } },
  );
  await formOpens();
  expect(entered()).toEqual([
    ...["Mill", "Genset 7Genset 9", "Cable", "Weekly"],
    ...["NPR/5", "02-11-2026", "29-11-2026", "20", "1000"],
  ]);
  expect(fixed()).toEqual(["Customer *"]);
  // It can't begin after its end.
  await pick("Start Date *");
  expect(["29", "30"].map((day) => isOffered(`2026-11-${day}`))).toEqual([true, false]);
  type("Order ID", "NPR/5B");
  await choose("Add Things *", "Genset 8");
  type("Quantity 1", "25");
  type("Price/week", "1200.6");
  screen.getByText("Saved as 1200");
  expect(textsOf(".order-estimate > :not(button)")).toEqual([
    "Expected Bill ₹ 4800",
    "This is a rough estimate. The bill counts whole billing cycles, the fixed price for each thing, and use beyond the limit.",
  ]);
  await press("Save changes");
  expect(page.taken()).toEqual([
    [
      "/vendors/1100/applications/16/clients/30/rental-orders/5/edit",
      {
        custom_order_id: "NPR/5B",
        order_type: "closed",
        start_date: rental.start_date,
        end_date: rental.end_date,
        things: [7, 9, 8],
        inventory_items: [{ id: 1, quantity: 25 }],
        billing_cycle: "weekly",
        billing_structure: pricesWith({ fixed: 1200 }),
      },
    ],
  ]);
  // What lies below it is the list, which has it so.
  expect(document.querySelector("[role=dialog] .order-fields")).toBeNull();
  expect(textsOf(".ant-table-row > td:first-child")).toEqual(["NPR/5B"]);
});

test("the form of an open rental takes no end date, says that its estimate is the one-time price alone, and keeps its machines", async () => {
  const endless: RentalOrder = {
    ...rental,
    order_type: "open",
    end_date: 0,
    billing_structure: { one_time: 300, fixed: 1000 },
  };
  await open(DAYS, `${ORDERS}/5/edit`, endless, partner);
  await formOpens();
  expect(textsOf(".ant-radio-wrapper-checked, .order-price .ant-checkbox-wrapper-checked")).toEqual([
    "Open order",
    "One time",
    "Fixed",
  ]);
  expect(fixed()).toEqual(["Customer *", "End Date"]);
  expect(textsOf(".order-estimate > :not(button)")).toEqual([
    "Expected Bill ₹ 300",
    "This is the one-time price alone. The bill adds the prices of each billing cycle.",
  ]);
  // Another day or type takes no machine out of it.
  await pick("Start Date *", "2026-11-04");
  expect(entered()).toEqual(expect.arrayContaining(["Genset 7Genset 9", "04-11-2026"]));
  await press("Close order");
  // Its machines can be chosen again once the end is known.
  expect(fixed()).toEqual(["Customer *", "Add Things *"]);
  expect(entered()).toContain("Genset 7Genset 9");
});

test("a rental is edited as colleagues have left it, and keeps what they change meanwhile", async () => {
  const byOthers: Record<string, Partial<RentalOrder>> = {};
  const page = await open(DAYS, `${ORDERS}?page=2&pageSize=25`, rental, partner, byOthers);
  // Any request finds it so.
  byOthers[""] = { billing_structure: { fixed: 1500 } };
  await press("Actions of NPR/5");
  await press("Edit");
  await formOpens();
  expect(entered().at(-1)).toBe("1500");
  byOthers[""] = { inventory_items: [] };
  type("Order ID", "NPR/5B");
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    { custom_order_id: "NPR/5B", inventory_items: [], billing_structure: { fixed: 1500 } },
  ]);
  // The list stays where it was.
  expect(page.asked.at(-1)).toBe("page_no=2&results_per_page=25");
});

test("whoever changes a price in an open form reads that a colleague has changed it, too, or has closed the order", async () => {
  const byOthers: Record<string, Partial<RentalOrder>> = {};
  const page = await open(DAYS, `${ORDERS}/5/edit`, rental, partner, byOthers);
  await formOpens();
  const isTold = (why: string) =>
    expect(textsOf(".ant-notification-notice-title")).toContainEqual(expect.stringContaining(why));
  // Any request finds it so.
  byOthers[""] = { billing_structure: { fixed: 1700 } };
  type("Price/week", "1600");
  await press("Save changes");
  isTold("somebody else has changed this meanwhile. Price/week: 1700");
  expect(entered().at(-1)).toBe("1600");
  byOthers[""] = { rent_status: "completed" };
  await press("Save changes");
  isTold("This order can no longer be changed.");
  expect(page.taken()).toEqual([]);
});

test("a rental that is made longer keeps its machines, also when it is billed once from now on", async () => {
  // Who works abroad picks the partner's days.
  setUserZone("Asia/Dubai");
  const things = [7, 9].map((id) => ({ id, name: `Genset ${id}`, category_id: 18 }));
  const end_date = at("12-07T00:00") - 1;
  const free = `available?from_time=${rental.start_date}&upto_time=${end_date}&order_id=5&customer_id=30`;
  const overdue = { ...rental, end_date: at("11-16T00:00") - 1 };
  const page = await open(DAYS, `${ORDERS}/5/edit`, overdue, { ...partner, [free]: { things } });
  await formOpens();
  const warning = "This day is over: saving closes the order.";
  screen.getByText(warning);
  await pick("End Date *");
  expect(["01", "02"].map((day) => isOffered(`2026-11-${day}`))).toEqual([false, true]);
  await pick("End Date *", "2026-12-06");
  expect(screen.queryByText(warning)).toBeNull();
  await choose("Billing Cycle *", "One Time");
  expect(textsOf(".order-price .ant-checkbox-wrapper")).toEqual(["One time"]);
  type("Price", "9000");
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    {
      custom_order_id: "NPR/5",
      order_type: "closed",
      start_date: rental.start_date,
      end_date,
      things: [7, 9],
      inventory_items: [{ id: 1, quantity: 20 }],
      billing_cycle: "one_time",
      billing_structure: { ...pricesWith({}), one_time: 9000 },
    },
  ]);
});

test("a phone's form takes a rental in three steps, stays at one that lacks something, and sends all", async () => {
  vi.stubGlobal("innerWidth", 390);
  const page = await open(DAYS, `${ORDERS}/5/edit`, rental, {
    ...partnerAbroad,
    "inventories/list": { data: [{ id: 1, name: "Cable", unit: "m", stock_in_hand: 5 }] },
  });
  await formOpens();
  type("Order ID", "NPR/5B");
  await press("Continue");
  expect(entered()).toEqual(["Cable", "20"]);
  type("Quantity 1", "26");
  await press("Continue");
  screen.getByText("Only 25 m of Cable available");
  type("Quantity 1", "25");
  await press("Continue");
  expect(entered()).toEqual(["Weekly", "1000"]);
  expect(textsOf(".order-price .ant-input-number-prefix")).toEqual(["AED"]);
  await press("Previous");
  expect(entered()).toEqual(["Cable", "25"]);
  await press("Continue");
  type("Price/week", "");
  expect(textsOf(".order-estimate output")).toEqual(["-"]);
  type("Price/week", "1200");
  // For four weeks.
  expect(textsOf(".order-estimate output")).toEqual(["AED 4800"]);
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    {
      custom_order_id: "NPR/5B",
      inventory_items: [{ id: 1, quantity: 25 }],
      billing_structure: pricesWith({ fixed: 1200 }),
    },
  ]);
});

test("a form says which lists it lacks, and why", async () => {
  const refusal = (message: string) => ({ status: "failure", message });
  const stock = refusal("No stock now");
  await open(DAYS, `${ORDERS}/5/edit`, rental, {
    ...partnerAbroad,
    "rental-assets/available": refusal("No machines now"),
    "inventories/list": stock,
  });
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    "The things could not be loaded. No machines nowTry again",
    "The items could not be loaded. No stock nowTry again",
  ]);
  // What was agreed is there all the same.
  expect(entered().slice(0, 3)).toEqual(["Mill", "Genset 7Genset 9", "Cable"]);
  await press("Bill Calculation Example");
  expect(textsOf(".bill-example strong")).toEqual(["AED 5000", "AED 4000", "AED 13080"]);
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  expect([isDialogOpen(), entered()[0]]).toEqual([false, "Mill"]);
  Object.assign(stock, { status: "success", data: [{ id: 1, name: "Cable", unit: "m", stock_in_hand: 5 }] });
  await press("Try again");
  screen.getByText("Stock available: 5 (+20 reserved)");
  await press("Close");
  expect(document.querySelector("[role=dialog] .order-fields")).toBeNull();
});

test("a ride that is made longer keeps its bike, and costs what its new hours do", async () => {
  const hours = { start_date: ride.start_date!, end_date: at("11-18T15:00") };
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    {
      ...ride,
      assets: [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }],
      things: [{ id: 2, thing_name: "Bike 2" }],
      billing_structure: { one_time: 283 },
    },
    {
      "rental-assets/available": { things: [{ id: 2, name: "Bike 2", group_id: 21 }] },
      [`21/bill?start_time=${hours.start_date}&end_time=${hours.end_date}`]: { grand_total_bill: 354 },
    },
  );
  await formOpens();
  screen.getByText(/^This ride was booked at Rs 283\. That stays its price/);
  await pick("End time", "15:00", "OK");
  // It ends after it has begun, and before the hub closes.
  expect(textsOf(".ant-picker-time-panel-cell")).toEqual(range(11, 20).map((hour) => `${hour}:00`));
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    {
      custom_order_id: "ZR-4",
      ...hours,
      order_type: "closed",
      things: [2],
      inventory_items: [],
      billing_cycle: "one_time",
      billing_structure: { ...pricesWith({}), one_time: 354 },
    },
  ]);
});

test("a ride whose price can't be had isn't saved without one, and says why, until another try", async () => {
  const bill = { status: "failure", message: "No tariff yet" };
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    { ...ride, assets, things: [{ id: 2, thing_name: "Bike 2" }] },
    { "rental-assets/available": { things: [{ id: 2, name: "Bike 2", group_id: 21 }] }, "21/bill": bill },
  );
  await formOpens();
  expect(textsOf("[role=dialog] [role=alert] p")).toEqual(["No tariff yet"]);
  await press("Save changes");
  expect(page.taken()).toEqual([]);
  screen.getByText("Couldn't fetch price");
  Object.assign(bill, { status: "success", grand_total_bill: 283.2 });
  await press("Try again");
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([{ billing_structure: { one_time: 283 } }]);
});

test("a ride that gets a bike of another product costs what that one does", async () => {
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const billing_structure = { one_time: 283 };
  const page = await open(
    STORE,
    `${ORDERS}/4/edit`,
    { ...ride, assets, things: [{ id: 2, thing_name: "Bike 2" }], billing_structure },
    {
      "rental-assets/available": {
        things: [
          { id: 2, name: "Bike 2", group_id: 21 },
          { id: 3, name: "Bike 3", group_id: 22 },
        ],
      },
      "21/bill": { grand_total_bill: 283.2 },
      "22/bill": { grand_total_bill: 590 },
    },
  );
  await formOpens();
  await choose("Add Things *", "Bike 3");
  screen.getByText("Rs 590");
  await press("Save changes");
  expect(page.taken().map(([, sent]) => sent)).toMatchObject([
    { things: [3], billing_structure: { one_time: 590 } },
  ]);
});

test("an order that isn't there any more is said to be missing, with a way back to the list", async () => {
  await open(DAYS, `${ORDERS}/99/details?page=2&pageSize=25`, rental, partner);
  await screen.findByText("This order could not be found.");
  expect(screen.getByLabelText("Back to the orders").getAttribute("href")).toBe(ORDERS);
  cleanup();
  await open(DAYS, `${ORDERS}/99/edit`, rental, partner);
  await screen.findByText("This order could not be found.");
  expect(document.querySelector(".order-fields")).toBeNull();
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

test("who may lock machines unlocks the chosen one from its order's page", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  user = { ...administrator, getRemoteLockAccess: () => true };
  const ask = vi.fn<(name: string, command: object) => Promise<unknown>>(async () => ({}));
  Object.assign(socket, { ask });
  // The first one went back early, and may be with another customer.
  const things = [{ id: 7, end_time: at("11-10T00:00") }, { id: 9 }];
  await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, things },
    { ...partner, "things/list?rental=true": { things: gensets } },
  );
  await shows(".order-things .status-dot");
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
  await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, rent_status: "completed" },
    { ...partner, "things/list?rental=true": { things: gensets } },
  );
  await shows(".order-lock");
  screen.getByLabelText("The order is closed !");
});

test("a test drive's page has the trips of its car, all or the chosen one, and their sums", async () => {
  user = { ...administrator, user_preferences: { time_format: "12_hr" } as PageProps["user_preferences"] };
  const start = at("11-16T10:00");
  const trip = (Id: number, began: number, km: number) => ({
    Id,
    StartDate: toIsoTime(began),
    EndDate: toIsoTime(began + 1800),
    Details: {
      aggregate_data: {
        distance_travelled: { sum: km },
        calculated_runhour: { sum: 1500 },
        fuel_litre: { initial: 30 + km, snapshot: 28 + km },
        fuel_consumption: { sum: 1.5 },
        distance_travelled_p_fuel_consumption: { snapshot: km / 1.5 },
        speed: { avg: 2 * km },
      },
    },
  });
  const drive: RentalOrder = {
    order_id: 6,
    purpose: "test_drive",
    rent_status: "completed",
    created_by: 70,
    update_by: 71,
    update_time: at("11-16T11:25"),
    start_date: start,
    // The first trip had begun by then, and the last one goes on behind the end.
    actual_start_time: start + 60,
    end_date: start + 5000,
    order_data: {
      thing_wise_breakup: [
        { thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 },
        { thing_id: 4, thing_name: "Car 4", is_iot_enabled: 1 },
      ],
    },
  };
  const Missions = [trip(8, start + 3600, 12), trip(7, start, 8)];
  const speedAt = (time: number, speed: number) => ({
    thing_id: 3,
    time,
    parameter_values: { speed, lat: speed, long: 73 },
  });
  const page = await open(DRIVES, `${ORDERS}/6/details`, drive, {
    "/clients/2149/applications/17/things/data": {
      data: [speedAt(start + 60, 30), speedAt(start + 3660, 50)],
    },
    "/clients/2149/applications/17/trips/list": {
      response: {
        Status: "Success",
        Missions,
        total_mission_count: 3,
        trip_summary: { total_distance: 20, top_speed: 61.5 },
      },
    },
    "users/list": {
      user_details: [
        { contact_id: 70, first_name: "Asha" },
        { contact_id: 71, first_name: "Sunil" },
      ],
    },
    "rental-orders/6/notes/list": { notes: [{ note: "Calls back", added_by: 71, added_at: start }] },
  });
  await shows(".drive-table");
  const raw = { data_type: "raw", aggregation_period: 0, parameter_attributes: [] };
  const drivenTime = { from_time: start + 60, upto_time: start + 5000 };
  expect(page.taken()).toEqual([
    [
      "/clients/2149/applications/17/things/data",
      { ...raw, ...drivenTime, things: [3], parameters: ["fuel", "speed", "lat", "long"] },
    ],
  ]);
  expect(textsOf(".order-names")).toEqual(["- Completedby Sunil at 16 Nov, 11:25Test Drive"]);
  const trips = () => textsOf(".drive-table .ant-table-row");
  expect(textsOf("#test_drive_trip_reports .order-tiles")).toEqual([
    "Total Trips3Total Runhour-Total Distance20.00 KmAvg Trip Distance (Km)6.67Fuel Consumed-Average Speed-Top Speed61.50 Km/Hr",
  ]);
  screen.getByText("The newest 2 of 3 trips are listed.");
  const latest = "#216 Nov 202611:00 AM11:30 AM00 : 25 : 0012.0042.001.5040.008.0024.00";
  const first = "#116 Nov 202610:00 AM10:30 AM00 : 25 : 008.0038.001.5036.005.3316.00";
  expect(trips()).toEqual([latest, first]);
  expect(textsOf(".drive-table thead tr")[0]).toBe(
    "Sl NoDateOn TimeOff TimeRunhour(HH:MM:SS)Distance(Km)Fuel Before Trip(L)Fuel Consumed(L)Fuel After Trip(L)Mileage(Km/L)Average Speed(Km/Hr)",
  );
  const remarks = [...document.querySelectorAll(".drive-table td button")];
  expect(remarks.map((remark) => remark.getAttribute("aria-label"))).toEqual([
    "Trip ended after the order was stopped. Displayed data represents the entire trip duration.",
    "Trip started prior to order initiation. Displayed data represents the entire trip duration.",
  ]);
  const speeds = () => [...(textsOf("output")[0] ?? "").matchAll(/,(\d+)]/g)].map(([, speed]) => speed);
  expect(speeds()).toEqual(["30", "50"]);
  expect(textsOf("address")).toEqual(["40,Start 30,End 50,2"]);
  const stops = () => textsOf(".address-timeline li");
  expect(stops()).toEqual(["Street 30, Pune10:01", "Street 50, Pune11:01"]);
  await choose("Filter by trips", "Trip 2");
  expect(textsOf("#test_drive_trip_reports .ant-select-content")).toEqual(["Trip 2 [12.00 Kms]"]);
  expect(trips()).toEqual([latest]);
  expect(speeds()).toEqual(["50"]);
  expect(stops()).toEqual(["Street 50, Pune11:01"]);
  expect(textsOf("address")).toEqual(["50,End 50,1"]);
  await act(async () => void fireEvent.click(document.querySelector(".ant-select-clear")!));
  expect(trips()).toHaveLength(2);
  // The other car has trips of its own.
  await press("Car 4");
  await waitFor(() => expect(page.taken()).toMatchObject([[/./, { ...drivenTime, things: [4] }]]));
  await press("Notes");
  expect(textsOf(".rental-notes li")).toEqual(["Calls backSunil, 16 Nov 10:00 AM"]);
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  expect(isDialogOpen()).toBe(false);
});

test("a booking whose price can't be had says so, and has no figures in its place, until another try", async () => {
  const bill = { status: "failure", message: "No tariff yet" };
  await open(STORE, `${ORDERS}/4/details`, ride, { "21/bill": bill });
  await shows(".order-tiles");
  screen.getByText("The price could not be loaded.", { exact: false });
  expect(textsOf(".order-names, .order-empty")).toEqual([
    "Leela UpcomingDocuments not verifiedOrder ID: ZR-4  |  Closed order  |  One Time billing cycle",
    "No asset is assigned to this order.",
  ]);
  expect(textsOf(".order-tiles")).toEqual([
    "Start Date18 Nov 2026, 10:00End Date18 Nov 2026, 14:00Total Duration-Hourly Rate-GST(-)-Total Bill (Rs)-",
  ]);
  Object.assign(bill, { status: "success", total_hour: 4, grand_total_bill: 283.2 });
  await press("Try again");
  expect(textsOf(".order-tiles")[0]).toMatch(/Total Duration4 hrs.*Rs 283\.2$/);
  expect(screen.queryByText("The price could not be loaded.", { exact: false })).toBeNull();
});

test.each<[string, number, string, RentalOrder, string, string]>([
  ["orders", DAYS, "", rental, "applications/16/rental-orders/list", ".ant-table-row"],
  ["partner's days and money", DAYS, "", rental, "1100/details", ".ant-table-row"],
  ["order", DAYS, "/5/details", rental, "applications/16/rental-orders/list", ".order-names"],
  ["machines", DAYS, "/5/details", rental, "things/list?rental=true", ".status-dot"],
  ["days", DAYS, "/5/details", { ...rental, billing_cycle: "one_time" }, "things/data", "output"],
  ["readings", DAYS, "/5/details", { ...rental, ...readByHand }, "runhour-readings/list", ".runhour-cycles"],
  ["notes", DRIVES, "/6/edit", booked, "notes/list", ".rental-notes li"],
  ["customers", DRIVES, "/6/details", driven, "customers/list", ".order-names small"],
  ["trips", DRIVES, "/6/details", driven, "trips/list", ".drive-table"],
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

test.each<[string, number, RentalOrder, string[]]>([
  ["a coming ride can be edited and cancelled", STORE, ride, []],
  [
    "a ride under way can't be edited or cancelled",
    STORE,
    { ...ride, rent_status: "ongoing" },
    ["Edit", "Cancel"],
  ],
  ["a rental under way can be edited and deleted", DAYS, rental, []],
  [
    "a completed rental can't be edited or deleted",
    DAYS,
    { ...rental, rent_status: "completed" },
    ["Edit", "Delete"],
  ],
])("from the list %s", async (_, vendor_id, order, names) => {
  await open(vendor_id, ORDERS, order, partner);
  await press(`Actions of ${order.custom_order_id}`);
  expect(barred()).toEqual(names);
});

test("a drive that is over can be rated from the list, and not be changed", async () => {
  const drive: RentalOrder = {
    order_id: 6,
    custom_order_id: "ENQ-6",
    customer_id: 30,
    rent_status: "completed",
  };
  const later = { ...drive, order_id: 7, custom_order_id: "ENQ-7" };
  const page = await open(DRIVES_WITH_APPROVAL, ORDERS, drive, {
    "user_details=true": { data: { orders: [later, drive] } },
  });
  await press("Actions of ENQ-6");
  expect(barred()).toEqual(["Edit", "Cancel"]);
  await press("Feedback of ENQ-6");
  await shows("[role=dialog] input");
  await press("Satisfied");
  await press("Save");
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  expect(isDialogOpen()).toBe(false);
  expect(page.taken()).toEqual([
    ["/clients/2325/applications/16/rental-orders/6/feedbacks/add", { feedback: { rating: 4 } }],
  ]);
});

test("a phone's file has all orders, whatever the list is filtered by", async () => {
  vi.stubGlobal("innerWidth", 390);
  // Who works abroad gets the partner's days.
  setUserZone("Asia/Dubai");
  user = { ...administrator, client_name: "Northfield" };
  const page = await open(DAYS, ORDERS, { ...rental, asset_count: 2, bill: 4000 }, partnerAbroad);
  await choose("Order Status", "Ongoing Rent");
  await press("All orders as PDF");
  await waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalled());
  expect(page.asked.slice(-2)).toEqual([
    "page_no=1&results_per_page=25&rental_status=ongoing",
    "page_no=1&results_per_page=200",
  ]);
  const [head, row] = [
    "Order Id,Customer,Start Date,End Date,Order Type,Things Count,Order Status,Bill(AED)",
    ["NPR/5", "Mill", "02 Nov 2026", "29 Nov 2026", "close", 2, "ongoing", 4000],
  ];
  expect(vi.mocked(saveReportFileOnDevice).mock.lastCall).toEqual([
    {
      title: "Northfield",
      subtitle: "The first 1 of 60 orders",
      tables: [{ title: "Rental Orders List", head: head.split(","), rows: [row] }],
    },
    "Rental Order List Report for Northfield.pdf",
  ]);
});

test("a hub's report has the drives that its filters leave, each with its representative", async () => {
  user = { ...administrator, client_name: "Orlan Hub", is_white_label: true };
  const drive: RentalOrder = {
    ...booked,
    start_date: at("11-18T10:00"),
    assigned_to: 70,
    assets: [{ thing_name: "Car 1", group_name: "Orlan" }],
  };
  const page = await open(DRIVES, ORDERS, drive, {
    "users/list": {
      user_details: [{ contact_id: 70, first_name: "Asha", role_details: [{ role_type: 7 }] }],
    },
  });
  await choose("Order Status", "Ongoing");
  await choose("Assigned To", "Asha");
  expect(textsOf(".ant-table-row > td").slice(0, 6)).toEqual([
    "ENQ-6",
    "Ira",
    "18 Nov 2026, 10:00",
    "Orlan (Car 1)",
    "Asha",
    "Upcoming",
  ]);
  await press("Report");
  await press("Download");
  expect(page.asked.slice(-2)).toEqual(
    [25, 200].map(
      (size) => `page_no=1&results_per_page=${size}&rental_status=ongoing&user_details=true&assigned_to=70`,
    ),
  );
  const [description, , look] = vi.mocked(writeReport).mock.lastCall!;
  expect(look).toEqual({ is_white_label: true, vendor_name: "Orlan Hub" });
  expect(await csvLinesOf(description)).toEqual([
    "Orders List Report - Orlan Hub",
    "Generated on: 17 Nov 2026, 10:00",
    "Filters",
    "Status - Ongoing | Assigned To - Asha",
    "The first 1 of 60 orders",
    "Enquiry No.,Customer,Start Date,Asset,Assigned To,Status",
    "ENQ-6,Ira,18 Nov 2026, 10:00,Orlan (Car 1),Asha,Upcoming",
  ]);
});

const dial = async (code: string) => {
  await shows("#klvr_otp_input_container");
  [...code].forEach((digit, place) => type(`Digit ${place + 1}`, digit));
};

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
      await shows(".order-review-actions");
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
    const shown = () => [...textsOf("[role=dialog], .order-names"), ...entered()];
    const before = shown();
    page.taken();
    await press(button);
    const told = [...toast.mock.calls.flat(), ...textsOf(".ant-notification-notice-title")];
    expect(told).toContain(`Nobody ${who}`);
    expect(page.taken().map(([, sent]) => sent)).toMatchObject([body]);
    expect(shown()).toEqual(before);
  },
);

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
  user = { user_id: 70, logged_in_user_role_type: role };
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

test.each<[string, number, number, RentalOrder, string[]]>([
  ["manages rentals", DAYS, RoleType.manager, rental, ["Add New Order", "NPR/5", "Actions of NPR/5"]],
  ["only looks at rentals", DAYS, LOOKS_ONLY, rental, ["NPR/5"]],
  [
    "manages rides",
    STORE,
    RoleType.manager,
    ride,
    ["Add New Order", "ZR-4", "Documents of ZR-4: To review", "Actions of ZR-4"],
  ],
  ["only looks at rides", STORE, LOOKS_ONLY, ride, ["ZR-4"]],
  [
    "manages a ride that was cancelled",
    STORE,
    RoleType.manager,
    { ...ride, rent_status: "cancelled" },
    ["Add New Order", "Actions of ZR-4"],
  ],
  [
    "enters drives",
    DRIVES_WITH_APPROVAL,
    RoleType.administrator,
    booked,
    ["Add New Order", "ENQ-6", "Actions of ENQ-6"],
  ],
  [
    "approves drives",
    DRIVES_WITH_APPROVAL,
    RoleType.testDriveApprover,
    { ...booked, rent_status: "ongoing" },
    ["ENQ-6", "Feedback of ENQ-6", "Actions of ENQ-6"],
  ],
])("who %s has only the controls for that in the list", async (_, vendor_id, role, order, names) => {
  user = { user_id: 70, logged_in_user_role_type: role };
  await open(vendor_id, ORDERS, order, partner);
  const controls = [...document.querySelectorAll("#rental-list-container :is(button, a)")];
  const named = controls.map((control) => control.getAttribute("aria-label") ?? control.textContent);
  expect(named.filter((name) => /Order$|[A-Z]+[-/]\d/.test(name))).toEqual(names);
});

test.each([
  [
    "rental",
    DAYS,
    ["Select a customer", "Select dates first", "Please select an item...", "Select a billing cycle"],
    ["Close order"],
    ["a customer", "a start date", "an end date", "a billing cycle"],
  ],
  [
    "ride",
    STORE,
    ["Select a customer", "Select dates first", "Please select an item..."],
    ["Payment received"],
    ["a customer", "a start date"],
  ],
  [
    "test drive",
    DRIVES,
    [
      ...["Test Drive", "+91", "Select a customer", "Select Sales Representative"],
      ...["Select Product", "Select product first"],
    ],
    [],
    ["a customer", "a start date", "a product"],
  ],
  [
    // Its car and its representative are chosen with the approval.
    "test drive that waits for its approval",
    DRIVES_WITH_APPROVAL,
    ["Test Drive", "+91", "Select a customer", "Select Product"],
    [],
    ["a customer", "a start date", "a product"],
  ],
])("a new %s begins empty, and says what it still needs", async (_, vendor_id, fields, ticked, missing) => {
  const page = await open(vendor_id, ORDERS, rental, partner);
  await press("Add New Order");
  await formOpens();
  expect(entered()).toEqual(fields);
  expect(textsOf(":is(.ant-radio-wrapper-checked, .ant-checkbox-wrapper-checked)")).toEqual(ticked);
  await press("Add New Order");
  expect(textsOf("[role=dialog] :is(.ant-form-item-explain-error, .form-problem)")).toEqual(
    missing.map((what) => `Please select ${what}`),
  );
  expect(page.taken()).toEqual([]);
});

test("what is entered for a new rental stays while the list below it is renewed", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const customers = [{ id: 30, name: "Mill", status: "active" }];
  const page = await open(DAYS, ORDERS, rental, { ...partner, "customers/list": { customers } });
  await press("Add New Order");
  await formOpens();
  await choose("Customer *", "Mill");
  type("Order ID", "NPR/6");
  const asked = page.asked.length;
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(page.asked.length).toBeGreaterThan(asked);
  expect(entered()).toEqual([
    ...["Mill", "Select dates first", "Please select an item...", "Select a billing cycle"],
    "NPR/6",
  ]);
});

test("a rental is deleted from the list, or stays there with the reason why it can't be", async () => {
  const refusal = { status: "failure", message: "It has a bill" };
  const second = { ...rental, order_id: 8, custom_order_id: "NPR/8", customer_name: "Quarry" };
  const page = await open(DAYS, ORDERS, rental, {
    ...partner,
    "8/delete": refusal,
    "page_no=1&results_per_page=25": { data: { orders: [rental, second] } },
  });
  await press("Actions of NPR/8");
  await press("Delete");
  const { about, content, okText, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  let next: unknown;
  await act(async () => void (next = await onOk(() => {})));
  expect([about, content, okText, next]).toEqual([
    "NPR/8 of Quarry",
    "Are you sure you want to delete the order NPR/8 of Quarry?",
    "Yes, delete",
    "again",
  ]);
  expect(textsOf(".ant-notification-notice-title")).toContain("It has a bill");
  Object.assign(refusal, { status: "success", message: "" });
  const asked = page.asked.length;
  await act(async () => void (next = await onOk(() => {})));
  expect([next, page.asked.length - asked]).toEqual([undefined, 1]);
  expect(textsOf(".ant-notification-notice-title")).toContain(
    "NPR/8 of Quarry: Order deleted successfully !",
  );
  const path = "/vendors/1100/applications/16/rental-orders/8/delete";
  expect(page.taken()).toEqual([[path], [path]]);
});

test("an open order follows what others do with it, and its machines as they report", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const byOthers: Record<string, Partial<RentalOrder>> = {};
  const thing_wise_breakup = [partOf(7, 4), partOf(9, 6), { ...partOf(11, 2), is_iot_enabled: 0 }];
  await open(
    DAYS,
    `${ORDERS}/5/details`,
    { ...rental, order_data: { ...rental.order_data, thing_wise_breakup } },
    {
      ...partner,
      "things/list?rental=true": { things: gensets },
    },
    byOthers,
  );
  await shows(".order-things .status-dot");
  // Nobody enters the fuel of a machine that is read by hand.
  expect(textsOf(".order-tiles")[0]).toBe(
    "Start Date02 Nov 2026End Date29 Nov 2026Total Runhour (HH:MM)10:00Total Fuel Consumed (L)40.00(without Non-IoT)Expected Total Bill (Rs)1000.00",
  );
  const shown = () => textsOf(".order-names, .order-things button");
  const text = (state: string) => `Mill ${state}Order ID: NPR/5  |  Closed order  |  Weekly billing cycle`;
  expect(shown()).toEqual([text("Ongoing"), "RunningGenset 7", "StoppedGenset 9", "Genset 11Non-IoT"]);
  act(() => {
    socket.connect();
    socket.receive(SocketMessage.newData, { thing_id: 9, time: now(), type: "raw", data: { mc_st: 1 } });
  });
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(shown()).toEqual([text("Ongoing"), "RunningGenset 7", "RunningGenset 9", "Genset 11Non-IoT"]);
  await press("Genset 9");
  // Any request finds it so.
  const next = { cycle_start: at("11-09T00:00"), cycle_end: at("11-16T00:00") - 1 };
  byOthers[""] = {
    rent_status: "completed",
    order_data: {
      summary: { total_consumption: 43_200, total_fuel_consumption: 48, total_bill: 2200 },
      billing_cycle_wise_breakup: [
        { ...cycle, fixed_bill: 1000, total_bill: 1000 },
        { ...next, fixed_bill: 1000, total_bill: 1200 },
      ],
      thing_wise_breakup: [partOf(7, 4), partOf(9, 8), { ...partOf(11, 2), is_iot_enabled: 0 }],
    },
  };
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(shown()[0]).toBe(text("Completed"));
  // Who looks at a machine goes on with that one.
  expect(textsOf(".order-things [aria-pressed=true]")).toEqual(["RunningGenset 9"]);
  expect(textsOf("#order_details :is(.order-tiles, tbody, output)")).toEqual([
    "Start Date02 Nov 2026End Date29 Nov 2026Total Runhour (HH:MM)12:00Total Fuel Consumed (L)48.00(without Non-IoT)Total Bill (Rs)2200.00",
    "Billing cycleFixed price (Rs)Total bill(Rs)02 Nov-08 Nov1000.001000.0009 Nov-15 Nov1000.001200.00",
    "Runhour (HH:MM)08:00Fuel Consumed(L)32.00",
    "[[8]]",
    "Cable20 m",
  ]);
});

test("the code for a drive goes to its customer's phone, and with it the drive is under way", async () => {
  const coords = { latitude: 18.5, longitude: 73.8 };
  const getCurrentPosition = (tell: (position: object) => void) => tell({ coords });
  Object.defineProperty(navigator, "geolocation", { value: { getCurrentPosition }, configurable: true });
  onTestFinished(() => void Reflect.deleteProperty(navigator, "geolocation"));
  const drive: RentalOrder = { ...booked, customer_id: 31 };
  const customers = [30, 31].map((id) => ({ id, name: `Customer ${id}`, mobile_no: `+9191234567${id}` }));
  const page = await open(
    DRIVES,
    `${ORDERS}/6/details`,
    drive,
    { "customers/list": { customers } },
    { "6/edit": { rent_status: "ongoing" } },
  );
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
  expect(textsOf(".order-names")).toEqual(["Ira (+919123456731)OngoingEnquiry No: ENQ-6  |  Test Drive"]);
  expect(textsOf(".ant-notification-notice-title")).toContain("ENQ-6 of Ira: Order started successfully");
});

test.each<[string, string, () => unknown, string, object]>([
  [
    "somebody new",
    "9000000001",
    () => type("Customer Name *", "Ravi"),
    "undefined",
    { customer_name: "Ravi", mobile_no: "+919000000001" },
  ],
  ["a customer whose number is typed", "9123456780", () => screen.getByText("Ira (+919123456780)"), "30", {}],
  ["a customer whose name is chosen", "", () => choose("Customer Name *", "Ira (+919123456780)"), "30", {}],
])("a test drive is entered for %s", async (_, number, enterOrReadName, client, person) => {
  const page = await open(DRIVES, ORDERS, booked, {
    "/vendors/2149/store/item-groups/list": { groups: [{ id: 21, name: "Orlan" }] },
    "customers/list": {
      customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }],
    },
  });
  await press("Add New Order");
  await formOpens();
  type("Enquiry Number:", "ENQ-7");
  await pick("Date *", "2026-11-18");
  await pick("Time *", "30", "PM", "OK");
  await choose("Select Product *", "Orlan");
  type("Mobile Number *", number);
  await enterOrReadName();
  const asked = page.asked.length;
  await press("Add New Order");
  expect(page.asked).toHaveLength(asked + 1);
  expect(page.taken()).toEqual([
    [
      `/vendors/2149/applications/16/clients/${client}/rental-orders/add`,
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-7",
        ...person,
        order_type: "open",
        start_date: at("11-18T12:30"),
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
      },
    ],
  ]);
  expect(document.querySelector(".order-fields")).toBeNull();
});

test("whoever approves test drives does so by saving one that waits for it", async () => {
  user = { user_id: 70, logged_in_user_role_type: RoleType.testDriveApprover };
  const drive: RentalOrder = {
    ...booked,
    rent_status: "approval_pending",
    start_date: at("11-18T10:00"),
    assets: [{ group_id: 21, group_name: "Orlan" }],
  };
  const page = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/edit`, drive, {
    "customers/list": { customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }] },
  });
  await formOpens();
  expect(textsOf("[role=dialog] .ant-drawer-title")).toEqual(["Approve Order"]);
  await press("Approve");
  expect(page.taken()).toEqual([
    [
      "/vendors/2325/applications/16/clients/30/rental-orders/6/edit",
      {
        order_purpose: "test_drive",
        custom_order_id: "ENQ-6",
        order_type: "open",
        start_date: drive.start_date,
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
        rental_status: "customer_approved",
      },
    ],
  ]);
  expect(document.querySelector(".order-fields")).toBeNull();
});

test("a car is moved without a customer: it is entered so, and starts without a code", async () => {
  const transfer: RentalOrder = { ...booked, purpose: "internal_transfer" };
  const page = await open(DRIVES, ORDERS, transfer, {
    "item-groups/list": { groups: [{ id: 21, name: "Orlan" }] },
  });
  await press("Add New Order");
  await formOpens();
  await choose("Type *", "Internal Transfer");
  expect(screen.queryByLabelText("Mobile Number *")).toBeNull();
  await pick("Date *", "2026-11-18");
  expect(isOffered("2026-11-16")).toBe(false);
  await pick("Time *", "30", "PM", "OK");
  await choose("Select Product *", "Orlan");
  type("Site Address", "Pune");
  loseAnswers();
  await press("Add New Order");
  // It may be there all the same.
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&user_details=true");
  expect(page.taken()).toEqual([
    [
      "/vendors/2149/applications/16/clients/2149/rental-orders/add",
      {
        order_purpose: "internal_transfer",
        order_type: "open",
        start_date: at("11-18T12:30"),
        end_date: 0,
        thing_groups: [21],
        things: [],
        inventory_items: [],
        billing_cycle: "one_time",
        billing_structure: pricesWith({}),
        assigned_to: 0,
        location: { address: "Pune" },
      },
    ],
  ]);
  cleanup();
  const details = await open(DRIVES, `${ORDERS}/6/details`, transfer);
  await press("Start");
  await press("Yes, start");
  expect(details.taken().map(([, sent]) => sent)).toEqual([{ otp: "", rental_status: "started" }]);
});

test("who works abroad reads rentals in the partner's days and money, and rides in the own hours", async () => {
  setUserZone("Asia/Dubai");
  const details = { client_time_zone: "Asia/Kolkata", client_currency: "AED" };
  const listed = () => [textsOf("th:nth-last-child(2)")[0], ...textsOf(".ant-table-row > td")];
  const page = await open(
    DAYS,
    ORDERS,
    { ...rental, asset_count: 2, bill: 4000 },
    { "1100/details": details },
  );
  expect(listed()).toEqual([
    "Bill (AED)",
    "NPR/5",
    "Mill",
    "02 Nov 2026",
    "29 Nov 2026",
    "Closed",
    "2",
    "Ongoing",
    "expected 4000.00",
    "",
  ]);
  expect(textsOf(".order-kpis").at(-1)).toBe(
    "BillTotal Bill till now AED 5000.00 This month income AED 700.00 Last month 0",
  );
  await choose("Date range", "Last Month");
  expect(textsOf(".ant-select-content")).toContain("Last Month");
  const [from, upto] = [at("10-01T00:00"), at("11-01T00:00") - 1];
  expect(page.asked.at(-1)).toBe(`page_no=1&results_per_page=25&from_time=${from}&upto_time=${upto}`);
  await press("NPR/5");
  await shows("#order_details .order-tiles");
  expect(textsOf(".order-tiles")[0]).toMatch(/^Start Date02 Nov 2026.*Expected Total Bill \(AED\)1000\.00$/);
  await press("Billing Details");
  expect(textsOf(".order-billing-details .order-prices")).toEqual(["FixedPrice/week: AED 1000"]);
  cleanup();
  await open(STORE, ORDERS, { ...ride, bill: 240 }, { "2067/details": details });
  expect(listed()).toEqual([
    "Bill (AED)",
    "ZR-4",
    "Leela",
    "18 Nov 2026, 08:30",
    "18 Nov 2026, 12:30",
    "Zip City",
    " To review",
    "Upcoming",
    "240.00",
    "",
  ]);
});

test("above the list stand the partner's orders and money, and a test drive hub has no money there", async () => {
  const endless = { ...rental, order_type: "open", end_date: "0" } as unknown as RentalOrder;
  await open(DAYS, ORDERS, endless, partner);
  expect(textsOf(".ant-table-row > td").slice(2, 5)).toEqual(["02 Nov 2026", "NA (Open order)", "Open"]);
  expect(textsOf(".order-kpis")).toEqual([
    "OrdersTotal 60 Upcoming 3 Ongoing 4 Completed 53 This month order 6 Last month 8",
    "BillTotal Bill till now ₹ 5000.00 This month income ₹ 700.00 Last month 0",
  ]);
  cleanup();
  await open(DRIVES, ORDERS, booked);
  expect(textsOf(".order-kpis")).toHaveLength(1);
});

test("rentals wait until the partner's days and money are known, and come with another try", async () => {
  const details = { status: "failure", message: "Not now." };
  await open(DAYS, ORDERS, { ...rental, bill: 4000 }, { "1100/details": details });
  expect(textsOf("[role=alert] p")).toEqual(["Not now."]);
  expect(textsOf(".ant-table-row")).toEqual([]);
  Object.assign(details, { status: "success", client_time_zone: "Asia/Kolkata", client_currency: "AED" });
  await press("Try again");
  expect(textsOf("th:nth-last-child(2)")[0]).toBe("Bill (AED)");
  expect(textsOf(".ant-table-row > td:nth-last-child(2)")).toEqual(["expected 4000.00"]);
});

test("who may not read the partner's days and money has the rentals all the same, in the own days and in rupees", async () => {
  setUserZone("Asia/Dubai");
  await open(DAYS, ORDERS, { ...rental, bill: 4000 }, { "1100/details": { status: 403 } });
  expect(textsOf("th:nth-last-child(2)")[0]).toBe("Bill (₹)");
  // It began at midnight in India.
  expect(textsOf(".ant-table-row > td").slice(0, 3)).toEqual(["NPR/5", "Mill", "01 Nov 2026"]);
});

test("a representative who may not see the hub's users enters a test drive all the same", async () => {
  user = { user_id: 70, logged_in_user_role_type: RoleType.salesRepresentative };
  await open(DRIVES, ORDERS, booked, {
    "customers/list": { customers: [{ id: 30, name: "Ira", mobile_no: "+919123456780", status: "active" }] },
    "users/list": { status: 403 },
  });
  await press("Add New Order");
  await formOpens();
  await choose("Customer Name *", "Ira (+919123456780)");
  await press("Add New Order");
  // Nothing is missing but what was left open here.
  expect(textsOf("[role=dialog] .ant-form-item-explain-error")).toEqual([
    "Please select a start date",
    "Please select a product",
  ]);
});

test("a rental that was closed although the answer was lost is shown as closed, and not closed twice", async () => {
  const changes = { "5/edit": { rent_status: "completed" } } as const;
  const page = await open(DAYS, `${ORDERS}/5/details`, rental, partner, changes);
  await press("Order actions");
  await press("Close the order");
  loseAnswers();
  await press("Yes, close");
  await waitFor(() => expect(textsOf(".order-names")[0]).toMatch(/^Mill Completed/));
  expect(page.taken()).toHaveLength(1);
  expect(isDialogOpen()).toBe(false);
  expect(screen.queryByLabelText("Order actions")).toBeNull();
});

test("who comes back from an order finds the list as it was", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const page = await open(DAYS, ORDERS, rental, partner);
  await choose("Order Status", "Ongoing Rent");
  type("Search by Order ID", "NPR");
  await act(() => vi.advanceTimersByTimeAsync(1500));
  await press("Page 2");
  await press("NPR/5");
  await shows("#order_details .order-names");
  await press("Back to the orders");
  expect([
    ...textsOf(".ant-pagination-item-active").slice(-1),
    ...textsOf("#rental-list-container .ant-select-content").slice(0, 1),
    ...textsOf(".ant-table-row > td").slice(0, 1),
  ]).toEqual(["2", "Ongoing Rent", "NPR/5"]);
  expect(screen.getByLabelText("Search by Order ID")).toHaveProperty("value", "NPR");
  expect(page.asked.at(-1)).toBe("page_no=2&results_per_page=25&rental_status=ongoing&search_query=NPR");
});

test("a drive without trips says why: it hasn't begun, was cancelled, or nobody drove", async () => {
  const order_data = { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] };
  const Missions = [{ Id: 7, StartDate: toIsoTime(now()), EndDate: "NA" }];
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, start_date: now() - 3600, order_data },
    {
      "trips/list": { response: { Status: "Success", Missions } },
    },
  );
  await shows("#test_drive_trip_reports");
  expect(textsOf("#test_drive_trip_reports")).toEqual(["The trips show once the order is started."]);
  cleanup();
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, rent_status: "cancelled", start_date: now() - 3600, order_data },
    { "trips/list": { response: { Status: "Success", Missions } } },
  );
  await shows("#test_drive_trip_reports");
  expect(textsOf("#test_drive_trip_reports")).toEqual(["The order was cancelled."]);
  cleanup();
  await open(DRIVES, `${ORDERS}/6/details`, driven, { "trips/list": { response: { Status: "Success" } } });
  await waitFor(() => expect(textsOf("#test_drive_trip_reports")).toEqual(["No data available!"]));
});

test("a drive of more than three days has its trips, and neither a map nor charts", async () => {
  const Missions = [8, 7].map((Id) => ({ Id, StartDate: toIsoTime(at("11-16T10:00")), EndDate: "NA" }));
  const page = await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...driven, start_date: at("11-13T10:00") },
    { "trips/list": { response: { Status: "Success", Missions } } },
  );
  await shows(".drive-table");
  expect(textsOf(".drive-table .ant-table-row > td:first-child")).toEqual(["#2", "#1"]);
  expect(document.querySelector(".drive-route")).toBeNull();
  // Their readings aren't even asked for.
  expect(page.taken()).toEqual([]);
});

test("a drive under way gets its new trips while its page is open", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const trips = [{ Id: 7, StartDate: toIsoTime(now() - 1800), EndDate: "NA" }];
  const order_data = { thing_wise_breakup: [{ thing_id: 3, thing_name: "Car 3", is_iot_enabled: 1 }] };
  await open(
    DRIVES,
    `${ORDERS}/6/details`,
    { ...booked, rent_status: "ongoing", start_date: now() - 3600, order_data },
    {
      "trips/list": {
        get response() {
          return { Status: "Success", Missions: trips };
        },
      },
    },
  );
  await shows(".drive-table");
  const numbers = () => textsOf(".drive-table .ant-table-row > td:first-child");
  expect(numbers()).toEqual(["#1"]);
  // Its car has no GPS, and of a single trip there is no choice.
  screen.getByText("No positions were reported.");
  expect(screen.queryByLabelText("Filter by trips")).toBeNull();
  trips.unshift({ ...trips[0]!, Id: 8 });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(numbers()).toEqual(["#2", "#1"]);
  // The chosen one stays when there are others.
  await choose("Filter by trips", "Trip 1");
  trips.unshift({ ...trips[0]!, Id: 9 });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(numbers()).toEqual(["#1"]);
});

test("a document is approved only as it was looked at, and only if it is ticked", async () => {
  const changes: Record<string, Partial<RentalOrder>> = {};
  const page = await open(STORE, `${ORDERS}/4/doc-verification`, ride, {}, changes);
  await shows(".order-review-actions");
  const driving_licence = { ...picture, front: "/other.png" };
  changes["user_details=true"] = { user_list: [{ id: 8, documents: { aadhar: picture, driving_licence } }] };
  await press("Approve");
  expect(page.taken()).toEqual([]);
  expect(textsOf(".ant-notification-notice-title")).toContain(
    "The documents have changed since you opened them. Nothing was sent.",
  );
  await shows('.order-review [src*="other.png"]');
  await act(async () => void fireEvent.click(screen.getByLabelText("Aadhaar", { selector: "input" })));
  type("Remarks", "Clear");
  changes["documents/edit"] = {
    user_list: [
      { id: 8, documents: { aadhar: picture, driving_licence: { ...driving_licence, verified: 1 } } },
    ],
  };
  delete changes["user_details=true"];
  await press("Approve");
  // The next decision has its own remarks.
  await act(async () => void fireEvent.click(screen.getByLabelText("Aadhaar", { selector: "input" })));
  await press("Reject");
  expect(page.taken().map(([, sent]) => sent)).toEqual([
    { dl_verified: 1, document_remarks: "Clear" },
    { aadhar_verified: 2 },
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

test("whoever closes a drive is asked how it was, and whoever cancels one isn't", async () => {
  const drive: RentalOrder = { ...booked, rent_status: "ongoing" };
  const changes = { "6/edit": { rent_status: "completed" } } as const;
  const page = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, drive, {}, changes);
  await press("Order actions");
  await press("Close the order");
  await press("Yes, close");
  expect(page.taken().at(-1)).toMatchObject([/./, { rental_status: "completed" }]);
  await shows(".rental-feedback-form");
  await act(async () => void fireEvent.click(screen.getByText("Close")));
  expect(isDialogOpen()).toBe(false);
  cleanup();
  // Not every hub asks for that.
  await open(DRIVES, `${ORDERS}/6/details`, drive, {}, changes);
  await press("Order actions");
  await press("Close the order");
  await press("Yes, close");
  expect(textsOf(".order-names")).toEqual(["Ira CompletedEnquiry No: ENQ-6  |  Test Drive"]);
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
  cleanup();
  const cancelled = { "6/edit": { rent_status: "cancelled" } } as const;
  const other = await open(DRIVES_WITH_APPROVAL, `${ORDERS}/6/details`, booked, {}, cancelled);
  await press("Order actions");
  await press("Cancel the order");
  // Who thinks better of it has changed nothing.
  await press("Back");
  expect([isDialogOpen(), other.taken()]).toEqual([false, []]);
  await press("Order actions");
  await press("Cancel the order");
  await press("Yes, cancel");
  expect(textsOf(".order-names")).toEqual(["Ira CancelledEnquiry No: ENQ-6  |  Test Drive"]);
  expect(textsOf(".ant-notification-notice-title")).toContain("ENQ-6 of Ira: Order cancelled successfully");
  expect(document.querySelector(".rental-feedback-form")).toBeNull();
});

test("on a phone an order's page lists what was agreed, a ride's what it costs, and a drive's where it goes", async () => {
  vi.stubGlobal("innerWidth", 390);
  const variable = { consumption_limit: 56, consumption_price: 12_600, extra_consumption_rate: 120 };
  const prices = { fixed: 1000, variable };
  await open(DAYS, `${ORDERS}/5/details`, { ...rental, billing_structure: prices }, partner);
  const cards = () => textsOf("#order_details > .klvr-card:not(.order-section)");
  await shows(".order-information");
  expect(cards()).toEqual([
    "Total Runhour (HH:MM)10:00Total Fuel Consumed (L)40.00Expected Total Bill (Rs)1000.00",
    "Order IDNPR/5Order TypeClosed orderStart Date02 Nov 2026End Date29 Nov 2026Billing CycleWeeklyBilling StructureFixed & VariableFixedPrice/week: Rs 1000VariableRunhour limit/thing/week: 56Price/thing/week: Rs 12600Price/extra runhour/thing: Rs 120",
  ]);
  cleanup();
  const assets = [{ group_id: 21, group_name: "Zip City", thing_id: 2, thing_name: "Bike 2" }];
  const bill = { total_hour: 4, hourly_rate: 60, gst_percentage: 18, gst: 43.2, grand_total_bill: 283.2 };
  await open(STORE, `${ORDERS}/4/details`, { ...ride, assets, asset_count: 1 }, { "21/bill": bill });
  await shows(".order-information");
  expect(cards()).toEqual([
    "Total Duration4 hrsHourly RateRs 60GST(18%)Rs 43.2Total Bill (Rs)Rs 283.2",
    "Order IDZR-4Order TypeClosed orderStart Date18 Nov 2026, 10:00End Date18 Nov 2026, 14:00Total Asset on Rent01AssetBike 2 (Zip City)",
  ]);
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
  expect(cards()).toEqual([
    "Enquiry NoENQ-6Date and Time18 Nov 2026, 10:00Actual start date & time-TypeTest DriveAssigned To#70AssetCar 1 (Orlan)AddressPune",
  ]);
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  fireEvent.click(document.querySelector(".order-address :is(a, button)")!);
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.5,73\.8$/)]]);
});

test.each([
  ["desk", 1440, [], 18, "Runhour", "Hrs"],
  ["phone, step by step,", 390, ["Continue", "Continue"], 78, "Energy", "kWh"],
])(
  "on a %s an open rental is sent without an end, with its prices and a machine that is free from its start on",
  async (_, width, steps, category_id, measure, unit) => {
    vi.stubGlobal("innerWidth", width);
    const start_date = at("11-18T00:00");
    const things = [{ id: 8, name: "Genset 8", category_id }];
    const page = await open(DAYS, ORDERS, rental, {
      ...partner,
      "customers/list": { customers: [{ id: 30, name: "Mill", status: "active" }] },
      [`available?from_time=${start_date}&customer_id=30`]: { things },
    });
    await press("Add New Order");
    await formOpens();
    await choose("Customer *", "Mill");
    await press("Open order");
    await pick("Start Date *", "2026-11-18");
    await choose("Add Things *", "Genset 8");
    for (const step of steps) await press(step);
    await choose("Billing Cycle *", "Monthly");
    await press("Fixed");
    type("Price/month", "900");
    await press("Variable");
    type(`${measure} limit/thing/month`, "60");
    expect(textsOf(".order-price .ant-input-number-suffix")).toEqual([unit]);
    type("Price/thing/month", "5000");
    type(`Price/extra ${measure.toLowerCase()}/thing`, "100");
    const asked = page.asked.length;
    await press("Add New Order");
    // The list has it now.
    expect(page.asked).toHaveLength(asked + 1);
    expect(page.taken()).toEqual([
      [
        "/vendors/1100/applications/16/clients/30/rental-orders/add",
        {
          order_type: "open",
          start_date,
          end_date: 0,
          things: [8],
          inventory_items: [],
          billing_cycle: "monthly",
          billing_structure: {
            one_time: 0,
            fixed: 900,
            variable: { consumption_limit: 60, consumption_price: 5000, extra_consumption_rate: 100 },
          },
        },
      ],
    ]);
  },
);

test("on a phone the filters that its drawer hides are named above the list, whose cards open their orders", async () => {
  vi.stubGlobal("innerWidth", 390);
  const customers = [{ id: 30, name: "Mill", status: "active" }];
  const page = await open(DAYS, ORDERS, rental, { ...partner, "customers/list": { customers } });
  await press("Filters");
  await choose("Customer", "Mill");
  expect(textsOf(".order-filters-text")).toEqual(["Customer - Mill"]);
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&client_id=30");
  await act(async () => void fireEvent.click(document.querySelector("article button.row-card-title")!));
  await shows("#order_details .order-names");
});

test.each([
  ["rental", DAYS, "The customers", "Customer *"],
  ["test drive", DRIVES, "Customers or users", "Customer Name *"],
])("a new %s without its customers says why, until another try", async (_, vendor_id, missing, field) => {
  const refusal = { status: "failure", message: "No customers now." };
  await open(vendor_id, ORDERS, rental, { ...partner, "customers/list": refusal });
  await press("Add New Order");
  await waitFor(() => expect(textsOf("[role=dialog] [role=alert]")).toHaveLength(1));
  expect(textsOf("[role=dialog] [role=alert]")).toEqual([
    `${missing} could not be loaded. No customers now.Try again`,
  ]);
  const customers = ["Mill", "Quarry"].map((name, at) => ({ id: 30 + at, name, status: "active" }));
  Object.assign(refusal, { status: "success", customers });
  await press("Try again");
  await formOpens();
  // Whoever has many of them types a part of the name.
  type(field, "QUA");
  expect(textsOf(".ant-select-item-option")).toEqual(["Quarry"]);
  await choose(field, "Quarry");
  expect(entered()).toContain("Quarry");
});

test("an item that is taken out of a rental's form leaves the others there, and can be added again", async () => {
  const items = [1, 2, 3].map((id) => ({ id, name: `Item no. ${id}`, quantity: 10 + id }));
  const data = items.map(({ id, name }) => ({ id, name, stock_in_hand: 5 }));
  const page = await open(
    DAYS,
    `${ORDERS}/5/edit`,
    { ...rental, inventory_items: items },
    { ...partner, "inventories/list": { data } },
  );
  await formOpens();
  await press("Remove item 2");
  expect(entered().filter((text) => /^(Item|1\d$)/.test(text!))).toEqual([
    ...["Item no. 1", "Item no. 3", "11", "13"],
  ]);
  expect(textsOf(".order-item-row > small")).toEqual([
    "Stock available: 5 (+11 reserved)",
    "Stock available: 5 (+13 reserved)",
  ]);
  // None is offered twice.
  await press("Add item");
  await act(async () => void fireEvent.mouseDown(screen.getByLabelText("Item 3")));
  expect(textsOf(".ant-select-item-option:not(.ant-select-item-option-disabled)")).toEqual(["Item no. 2"]);
  await act(async () => void fireEvent.click(screen.getAllByTitle("Item no. 2").at(-1)!));
  type("Quantity 3", "4");
  await press("Save changes");
  expect(page.taken().map(([, sent]) => (sent as RentalOrder).inventory_items)).toEqual([
    [
      { id: 1, quantity: 11 },
      { id: 3, quantity: 13 },
      { id: 2, quantity: 4 },
    ],
  ]);
});
