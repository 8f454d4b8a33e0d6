import { expect, test } from "vitest";
import type { OrderSummary, RentalOrder } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { reportCsv } from "@/kit/report/report-csv";
import { shapeReport } from "@/kit/report/shape-report";
import { nobody } from "../people";
import { type RentalPageType, vendorOfType } from "../rules";
import { stepRefusal } from "../steps/guard";
import { documentsStateOf, reviewOf, undecidedOf } from "../steps/review";
import { getSelectedFiltersString } from "./filters";
import { billKpisOf, orderKpisOf } from "./kpis";
import { orderListReport, orderTableOf, shareText } from "./report";

setUserZone("Asia/Kolkata");
const vendor = (type: RentalPageType, role_type = 1) => vendorOfType(type, { vendor_id: 5, role_type });
const counts = {
  approval_pending: 1,
  customer_approved: 0,
  upcoming: 3,
  delayed: 2,
  ongoing: 4,
  completed: 2,
};

test.each<[RentalPageType, OrderSummary, string]>([
  ["bike_rental", { ...counts, cancelled: 7 }, "Total 12, Upcoming 3, Ongoing 4, Completed 2, Cancelled 7"],
  [
    "test_drive",
    { ...counts, total_orders: 15 },
    "Total 15, New Orders 1, Upcoming 5, Ongoing 4, Completed 2, Cancelled -",
  ],
  [
    "test_drive_v2",
    { total_orders: 15, upcoming: 3 },
    "New Orders -, Upcoming NA, Ongoing -, Completed -, Cancelled -",
  ],
])("the counts of %s", (type, summary, shown) => {
  expect(
    orderKpisOf(summary, vendor(type))
      .map(({ label, value }) => `${label} ${value}`)
      .join(", "),
  ).toBe(shown);
});

test("amounts have two decimals, and nothing is a bare 0", () => {
  expect(billKpisOf({ total_bill_till_now: 1234.5, this_month_income: 0 }, "$")).toMatchObject([
    { value: "$ 1234.50" },
    { value: "0", lastMonth: "0" },
  ]);
});

test("a report tells its filters, and its times in the user's zone", () => {
  const start_date = readIsoTime("2026-11-16T19:00:00Z");
  const order: RentalOrder = {
    order_id: 1,
    custom_order_id: "A/1",
    start_date,
    end_date: 0,
    order_type: "closed",
    rent_status: "ongoing",
    bill: 0,
    assets: [{ thing_name: "MH 12" }],
  };
  const setting = { client_name: "Hub", currency: "₹", vendor: vendor("others") };
  const { head, rows } = orderTableOf([order], setting);
  expect([head.at(-1), ...rows[0]]).toEqual([
    "Bill(Rs)",
    "A/1",
    "-",
    "17 Nov 2026",
    "-",
    "close",
    "-",
    "ongoing",
    0,
  ]);
  expect(orderTableOf([order], { ...setting, vendor: vendor("test_drive") }).rows).toEqual([
    ["A/1", "-", "17 Nov 2026, 00:30", "- (MH 12)", "-", "Ongoing"],
  ]);
  const assigned = { ...setting, vendor: vendor("test_drive"), salesExecutiveList: { 70: "Asha" } };
  // Whose name isn't there still has the order.
  const orders = [70, 71, 0].map((assigned_to) => ({ ...order, assigned_to }));
  expect(orderTableOf(orders, assigned).rows.map((row) => row[4])).toEqual(["Asha", "#71", "-"]);
  expect([1, 350].map((total_order_count) => shareText({ orders: [order], total_order_count }))).toEqual([
    undefined,
    "The first 1 of 350 orders",
  ]);
  const people = { ...nobody, customerOptions: [{ value: 3, label: "Mill", isActive: true }] };
  expect(
    getSelectedFiltersString({ status: "ongoing", customer: 3, search: "abc" }, vendor("others"), people),
  ).toBe("Status - Ongoing Rent | Customer - Mill | Search Text - abc");
  expect(getSelectedFiltersString({ status: "all" }, vendor("others"), people)).toBe("");
});

test.each([
  [1, "", 9],
  [1, "Customer - Mill", 12],
  [350, "", 9],
  [350, "Customer - Mill", 12],
])(
  "the file with 1 of %i orders, filtered by %j, has its titles in line %i",
  async (count, filtersText, line) => {
    const list = { orders: [{ order_id: 1 }], total_order_count: count };
    const setting = { client_name: "Hub", currency: "$", vendor: vendor("others"), filtersText };
    const text = await reportCsv(shapeReport(orderListReport(list, setting)).flat()).text();
    expect(text.split("\n")[line - 1]).toMatch(/^"Order Id"/);
    expect(text.includes("The first 1 of 350 orders")).toBe(count === 350);
  },
);

test.each([
  ["edit", "test_drive_v2", 9, "upcoming", false],
  ["edit", "test_drive_v2", 8, "approval_pending", true],
  ["edit", "others", 1, "ongoing", true],
  ["edit", "others", 1, "completed", false],
  ["edit", "bike_rental", 1, "ongoing", false],
  ["asset-assign", "bike_rental", 1, "ongoing", true],
  ["asset-assign", "bike_rental", 1, "cancelled", false],
  ["asset-assign", "others", 1, "upcoming", false],
  ["doc-verification", "bike_rental", 3, "upcoming", false],
] as const)(
  "the address of %s, for %s in role %i, of an order that is %s, opens: %s",
  (step, type, role, rent_status, opens) => {
    expect(stepRefusal(step, vendor(type, role), { order_id: 1, rent_status }) === undefined).toBe(opens);
  },
);

test("a review decides only documents that have a picture and are checked", () => {
  const documents = { aadhar: { front: "a.png" }, driving_licence: { front: "b.png", verified: 2 } };
  expect(reviewOf(undecidedOf(documents), 2, " Blurred ")).toEqual({
    aadhar_verified: 2,
    document_remarks: "Blurred",
  });
  expect(undecidedOf({ aadhar: { front: "a.png", verified: 1 }, driving_licence: {} })).toEqual([]);
  expect(documentsStateOf({ order_id: 1, user_list: [{ documents }] }).text).toBe("To review");
});
