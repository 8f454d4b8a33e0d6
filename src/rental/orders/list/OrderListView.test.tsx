import {
  at,
  barred,
  booked,
  closeDialog,
  DAYS,
  DRIVES,
  DRIVES_WITH_APPROVAL,
  figure,
  notices,
  open,
  ORDERS,
  partner,
  partnerAbroad,
  rental,
  ride,
  shows,
  signIn,
  STORE,
} from "../fake-orders";
import { column } from "../../fake-list";
import { act, cleanup, fireEvent, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { setUserZone } from "@/data/time";
import { chosenIn, choose, isDialogOpen, press, textsOf, type } from "@/kit/fake-user";
import { askFirst } from "@/kit/feedback/ask-first";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";

vi.mock("@/kit/feedback/ask-first", async (original) => ({
  ...(await original<object>()),
  askFirst: vi.fn(),
}));
vi.mock("@/kit/files/save-report-file-on-device");
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Order List Report.pdf"),
}));
vi.mock("../plain-pdf", () => ({ plainPdf: async (content: object) => content }));

const LOOKS_ONLY = 3;
const pageShown = () => textsOf(".ant-pagination-item-active").at(-1);

test.each<[string, number, number, RentalOrder, string[]]>([
  ["manages rentals", DAYS, RoleType.manager, rental, ["Add", "NPR/5", "Actions of NPR/5"]],
  ["only looks at rentals", DAYS, LOOKS_ONLY, rental, ["NPR/5"]],
  [
    "manages rides",
    STORE,
    RoleType.manager,
    ride,
    ["Add", "ZR-4", "Documents of ZR-4: To review", "Actions of ZR-4"],
  ],
  ["only looks at rides", STORE, LOOKS_ONLY, ride, ["ZR-4"]],
  [
    "manages a ride that was cancelled",
    STORE,
    RoleType.manager,
    { ...ride, rent_status: "cancelled" },
    ["Add", "Actions of ZR-4"],
  ],
  [
    "enters drives",
    DRIVES_WITH_APPROVAL,
    RoleType.administrator,
    booked,
    ["Add", "ENQ-6", "Actions of ENQ-6"],
  ],
  [
    "approves drives",
    DRIVES_WITH_APPROVAL,
    RoleType.testDriveApprover,
    { ...booked, rent_status: "ongoing" },
    ["ENQ-6", "Feedback of ENQ-6", "Actions of ENQ-6"],
  ],
])("who %s has only the controls for that in the list", async (_, vendor_id, role, order, names) => {
  signIn({ user_id: 70, logged_in_user_role_type: role });
  await open(vendor_id, ORDERS, order, partner);
  const controls = [...document.querySelectorAll("#rental-list-container :is(button, a)")];
  const named = controls.map((control) =>
    control.closest(".list-page-add") ? "Add" : (control.getAttribute("aria-label") ?? control.textContent),
  );
  expect(named.filter((name) => /^Add$|[A-Z]+[-/]\d/.test(name))).toEqual(names);
});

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

test("who works abroad reads rentals in the partner's days and money, and rides in the own hours", async () => {
  setUserZone("Asia/Dubai");
  const details = { client_time_zone: "Asia/Kolkata", client_currency: "AED" };
  const listed = () => ["Start Date", "End Date", "Bill (AED)"].flatMap(column);
  const page = await open(
    DAYS,
    ORDERS,
    { ...rental, asset_count: 2, bill: 4000 },
    { "1100/details": details },
  );
  expect(listed()).toEqual(["02 Nov 2026", "29 Nov 2026", "expected 4000.00"]);
  expect(figure("Total Bill till now")).toBe("AED 5000.00");
  await choose("Date range", "Last Month");
  expect(chosenIn("Date range")).toBe("Last Month");
  const [from, upto] = [at("10-01T00:00"), at("11-01T00:00") - 1];
  expect(page.asked.at(-1)).toBe(`page_no=1&results_per_page=25&from_time=${from}&upto_time=${upto}`);
  await press("NPR/5");
  await shows("#order_details dl");
  expect(["Start Date", "Expected Total Bill (AED)"].map(figure)).toEqual(["02 Nov 2026", "1000.00"]);
  await press("Billing Details");
  expect(textsOf(".order-billing-details .order-prices")).toEqual(["FixedPrice/week: AED 1000"]);
  cleanup();
  await open(STORE, ORDERS, { ...ride, bill: 240 }, { "2067/details": details });
  expect(listed()).toEqual(["18 Nov 2026, 08:30", "18 Nov 2026, 12:30", "240.00"]);
});

test("above the list stand the partner's orders and money, and a test drive hub has no money there", async () => {
  const endless = { ...rental, order_type: "open", end_date: "0" } as unknown as RentalOrder;
  await open(DAYS, ORDERS, endless, partner);
  expect(column("End Date")).toEqual(["NA (Open order)"]);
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
  expect(column("Bill (AED)")).toEqual(["expected 4000.00"]);
});

test("who may not read the partner's days and money has the rentals all the same, in the own days and in rupees", async () => {
  setUserZone("Asia/Dubai");
  await open(DAYS, ORDERS, { ...rental, bill: 4000 }, { "1100/details": { status: 403 } });
  expect(column("Bill (₹)")).toEqual(["expected 4000.00"]);
  // It began at midnight in India.
  expect(column("Start Date")).toEqual(["01 Nov 2026"]);
});

test("a booking is cancelled in its customer's name, and the list is asked for as before", async () => {
  // Who gets no new orders still has these.
  const customers = [{ id: 30, name: "Leela", status: "inactive" }];
  const page = await open(STORE, ORDERS, ride, {
    "customers/list": { customers },
    "4/edit": { message: "Cancelled, and refunded" },
  });
  const pageOf = (number: number, more = "") =>
    `page_no=${number}&results_per_page=25${more}&rental_status=ongoing&user_details=true`;
  await press("Page 2");
  await choose("Order Status", "Ongoing");
  // Another status begins at its first page.
  expect(page.asked.at(-1)).toBe(pageOf(1));
  await press("Page 3");
  await press("Actions of ZR-4");
  await press("Cancel");
  const before = page.asked.length;
  const { about, content, okText, onOk } = vi.mocked(askFirst).mock.lastCall![0];
  await act(async () => onOk(() => {}));
  expect([about, content, okText, ...page.taken()]).toEqual([
    "ZR-4 of Leela",
    "Are you sure you want to cancel the order ZR-4 of Leela?",
    "Yes, cancel",
    ["/vendors/2067/applications/16/clients/30/rental-orders/4/edit", { rental_status: "cancelled" }],
  ]);
  expect(notices()).toContain("ZR-4 of Leela: Cancelled, and refunded");
  expect(page.asked.slice(before)).toContain(pageOf(3));
  const shown = () => [pageShown(), ...["Order Status", "Customer", "Date range"].map(chosenIn)];
  expect(shown()).toEqual(["3", "Ongoing", "Customer", "Select Range"]);
  await choose("Customer", "Leela");
  expect(shown()).toEqual(["1", "Ongoing", "Leela", "Select Range"]);
  expect(page.asked.at(-1)).toBe(pageOf(1, "&client_id=30"));
  await press("Clear All Filters");
  expect(page.asked.at(-1)).toBe(pageOf(1));
  await choose("Page Size", "50 / page");
  expect(page.asked.at(-1)).toBe(pageOf(1).replace("=25", "=50"));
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
  expect(notices()).toContain("It has a bill");
  Object.assign(refusal, { status: "success", message: "" });
  const asked = page.asked.length;
  await act(async () => void (next = await onOk(() => {})));
  expect([next, page.asked.length - asked]).toEqual([undefined, 1]);
  expect(notices()).toContain("NPR/8 of Quarry: Order deleted successfully !");
  const path = "/vendors/1100/applications/16/rental-orders/8/delete";
  expect(page.taken()).toEqual([[path], [path]]);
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
  await closeDialog();
  expect(isDialogOpen()).toBe(false);
  expect(page.taken()).toEqual([
    ["/clients/2325/applications/16/rental-orders/6/feedbacks/add", { feedback: { rating: 4 } }],
  ]);
});

test("who comes back from an order finds the list as it was", async () => {
  vi.useFakeTimers({ now: at("11-17T10:00") * 1000, shouldAdvanceTime: true });
  const page = await open(DAYS, ORDERS, rental, partner);
  await choose("Order Status", "Ongoing Rent");
  type("Search by Order ID", "NPR");
  await act(() => vi.advanceTimersByTimeAsync(1500));
  await press("Page 2");
  await press("NPR/5");
  await shows("#order_details h1");
  await press("Back to the orders");
  expect([pageShown(), chosenIn("Order Status"), ...column("Order ID")]).toEqual([
    "2",
    "Ongoing Rent",
    "NPR/5",
  ]);
  expect(screen.getByLabelText("Search by Order ID")).toHaveProperty("value", "NPR");
  expect(page.asked.at(-1)).toBe("page_no=2&results_per_page=25&rental_status=ongoing&search_query=NPR");
});

test("on a phone the filters that its drawer hides are named above the list, whose cards open their orders", async () => {
  vi.stubGlobal("innerWidth", 390);
  const customers = [{ id: 30, name: "Mill", status: "active" }];
  const page = await open(DAYS, ORDERS, rental, { ...partner, "customers/list": { customers } });
  await press("Filters");
  await choose("Customer", "Mill");
  expect(textsOf(".order-filters-text")).toEqual(["Customer - Mill"]);
  expect(page.asked.at(-1)).toBe("page_no=1&results_per_page=25&client_id=30");
  await act(async () => void fireEvent.click(document.querySelector("article button.row-card-title")!));
  await shows("#order_details h1");
});

test("a phone's file has all orders, whatever the list is filtered by", async () => {
  vi.stubGlobal("innerWidth", 390);
  // Who works abroad gets the partner's days.
  setUserZone("Asia/Dubai");
  signIn({ client_name: "Northfield" });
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
  signIn({ client_name: "Orlan Hub", is_white_label: true });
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
  expect(column("Assigned To")).toEqual(["Asha"]);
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
