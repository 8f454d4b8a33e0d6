import { expect, test } from "vitest";
import type { OrderSummary, RentalOrder } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { reportCsv } from "@/kit/report/report-csv";
import { shapeReport } from "@/kit/report/shape-report";
import { filterBarOf } from "@/kit/filters/named";
import type { FilterValue } from "@/kit/filters/items";
import { nobody } from "../people";
import { getRentalApiParams, type OrderFilters } from "../request";
import { type RentalPageType, vendorOfType } from "../rules";
import { stepRefusal } from "../steps/guard";
import { documentsStateOf, reviewOf, undecidedOf } from "../steps/review";
import { filtersOf, getSelectedFiltersString, orderFiltersOf, valuesOf } from "./filters";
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
    "New Orders (Pending)-, Upcoming NA, Ongoing -, Completed -, Cancelled -",
  ],
  [
    "test_drive_v2",
    { ...counts, total_orders: 12 },
    "Total 12, New Orders (Pending)1, New Orders (Approved)0, Upcoming 5, Ongoing 4, Completed 2, Cancelled -",
  ],
  [
    "others",
    { ...counts, this_month_order: 6, last_month_order: 8 },
    "Total 12, Upcoming 3, Ongoing 4, Completed 2, This month order 6 / 8",
  ],
])("the counts of %s", (type, summary, shown) => {
  expect(
    orderKpisOf(summary, vendor(type))
      .map(
        ({ label, note = "", value, lastMonth }) =>
          `${label} ${note}${value}${lastMonth ? ` / ${lastMonth}` : ""}`,
      )
      .join(", "),
  ).toBe(shown);
});

test("amounts have two decimals, and nothing is a bare 0", () => {
  expect(billKpisOf({ total_bill_till_now: 1234.5, last_month_income: 99 }, "$")).toEqual([
    { label: "Total Bill till now", value: "$ 1234.50" },
    { label: "This month income", value: "0", lastMonth: "$ 99.00" },
  ]);
});

test("each of the list's filters is asked for as it is chosen, beside the others", () => {
  const people = {
    ...nobody,
    customerOptions: [{ value: 30, label: "Mill", isActive: false }],
    salesExecutiveList: { 70: "Asha" },
  };
  const drives = vendor("test_drive");
  const filters = orderFiltersOf(drives, people);
  expect(filters.slice(1, 3).map(({ item }) => item.optionData?.map(({ value }) => value))).toEqual([
    [30],
    [70],
  ]);
  let chosen: OrderFilters = { status: "ongoing" };
  const choose = (place: number, value: FilterValue) =>
    filterBarOf(filters, valuesOf(chosen), (values) => (chosen = filtersOf(values))).applyFilterSelect(
      value,
      place,
    );
  choose(0, "completed");
  choose(1, 30);
  choose(2, 70);
  choose(3, "1794162600-1794248999");
  expect(getRentalApiParams(drives, { page: 1, pageSize: 25 }, chosen)).toEqual([
    { vendor_id: 5, application_id: 16 },
    {
      page_no: 1,
      results_per_page: 25,
      user_details: true,
      rental_status: "completed",
      client_id: 30,
      assigned_to: 70,
      from_time: 1_794_162_600,
      upto_time: 1_794_248_999,
    },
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
  expect(orderTableOf([order], { ...setting, currency: "$" }).head.at(-1)).toBe("Bill($)");
  expect(orderTableOf([order], { ...setting, vendor: vendor("test_drive") }).rows).toEqual([
    ["A/1", "-", "17 Nov 2026, 00:30", "- (MH 12)", "-", "Ongoing"],
  ]);
  const assigned = { ...setting, vendor: vendor("test_drive"), salesExecutiveList: { 70: "Asha" } };
  // Whose name isn't there still has the order.
  const orders = [70, 71, 0].map((assigned_to) => ({ ...order, assigned_to }));
  expect(orderTableOf(orders, assigned).rows.map((row) => row[4])).toEqual(["Asha", "#71", "-"]);
  const whole = {
    ...orders[0]!,
    customer_name: "Mill",
    end_date: start_date + 86_400,
    asset_count: 2,
    bill: 900,
  };
  const endless: RentalOrder = { ...whole, order_type: "open", end_date: 0 };
  expect(orderTableOf([whole, endless], setting).rows).toEqual([
    ["A/1", "Mill", "17 Nov 2026", "18 Nov 2026", "close", 2, "ongoing", 900],
    ["A/1", "Mill", "17 Nov 2026", "-", "open", 2, "ongoing", 900],
  ]);
  const driven = { ...whole, assets: [{ thing_name: "MH 12", group_name: "Orlan" }] };
  expect(orderTableOf([driven], assigned).rows).toEqual([
    ["A/1", "Mill", "17 Nov 2026, 00:30", "Orlan (MH 12)", "Asha", "Ongoing"],
  ]);
  expect([1, 350].map((total_order_count) => shareText({ orders: [order], total_order_count }))).toEqual([
    undefined,
    "The first 1 of 350 orders",
  ]);
  const people = { ...nobody, customerOptions: [{ value: 3, label: "Mill", isActive: true }] };
  const drivers = { ...nobody, salesExecutiveList: { 70: "Asha" } };
  expect(
    getSelectedFiltersString({ status: "ongoing", customer: 3, search: "abc" }, vendor("others"), people),
  ).toBe("Status - Ongoing Rent | Customer - Mill | Search Text - abc");
  expect(getSelectedFiltersString({ status: "all" }, vendor("others"), people)).toBe("");
  const range: [number, number] = [readIsoTime("2026-11-09T00:00:00"), readIsoTime("2026-11-11T23:59:59")];
  expect(getSelectedFiltersString({ range, assigned_to: 70 }, vendor("test_drive"), drivers)).toBe(
    "Assigned To - Asha | Date Range - 09 Nov 2026 To 11 Nov 2026",
  );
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
