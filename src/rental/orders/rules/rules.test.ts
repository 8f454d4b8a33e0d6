import { afterEach, expect, test } from "vitest";
import type { RentalOrder } from "@/data/records";
import { addTime, endOf, readIsoTime, setUserZone } from "@/data/time";
import { getRentalApiParams } from "../request";
import * as rules from ".";
import { demoRentalOrder, withSampleOrder } from "./sample-order";

afterEach(() => setUserZone("Asia/Kolkata"));

const vendor = (type: rules.RentalPageType, role_type = 1) =>
  rules.vendorOfType(type, { vendor_id: 5, role_type, user_id: 70 });

test.each([
  ["bike_rental", 1, "upcoming", "add edit approve assign start_stop"],
  ["test_drive", 2, "approval_pending", "add edit approve assign start_stop"],
  ["test_drive", 7, "upcoming_delayed", "add edit"],
  ["test_drive", 8, "all", "approve"],
  ["test_drive_v2", 1, "all", "add edit approve assign start_stop"],
  ["test_drive_v2", 8, "approval_pending", "edit approve"],
  ["test_drive_v2", 9, "customer_approved", ""],
  ["others", 3, "all", ""],
] as const)("%s, role %i: begins at %s and may %s", (type, role, status, may) => {
  const user = vendor(type, role);
  const actions = ["add", "edit", "approve", "assign", "start_stop"] as const;
  expect(actions.filter((action) => rules.accessAvailable(user, action)).join(" ")).toBe(may);
  expect(rules.getRadioValue(user)).toBe(status);
  expect(rules.getRentalStatusOptions(user).map(({ value }) => value)).toContain(status);
});

test.each([
  ["others", 1, "all upcoming ongoing completed"],
  ["bike_rental", 1, "all upcoming ongoing completed cancelled"],
  ["test_drive", 1, "all approval_pending upcoming_delayed ongoing completed cancelled"],
  ["test_drive_v2", 1, "all approval_pending customer_approved upcoming_delayed ongoing completed cancelled"],
  ["test_drive_v2", 9, "customer_approved upcoming_delayed ongoing"],
] as const)("the orders of %s can be narrowed by role %i to %s", (type, role, statuses) => {
  const options = rules.getRentalStatusOptions(vendor(type, role));
  expect(options.map(({ value }) => value).join(" ")).toBe(statuses);
});

const verified = { aadhar: { verified: 1 }, driving_licence: { verified: 1 } };
const approved = { user_list: [{ documents: verified }] };
const assigned = { assets: [{ thing_name: "Bike" }] };
const details = "/o/4/details?page=2&pageSize=25&custom_order_id=A%2F1%26b&order_clicked=true";
const linkBase = (user: rules.Vendor, isClicked = true) => ({
  vendor: user,
  listPath: "/o",
  page: 2,
  pageSize: 25,
  isClicked,
});
const orderWith = (fields: Partial<RentalOrder>): RentalOrder => ({
  order_id: 4,
  custom_order_id: "A/1&b",
  rent_status: "upcoming",
  ...fields,
});

test.each<[string, Partial<RentalOrder>, number, string]>([
  ["an unreviewed rider", {}, 0, "/o/4/doc-verification?order_clicked=true"],
  [
    "the platform's no over two approved documents",
    { user_list: [{ is_approved: false, documents: verified }] },
    0,
    "/o/4/doc-verification?order_clicked=true",
  ],
  [
    "one approved document of two",
    { user_list: [{ documents: { ...verified, driving_licence: { verified: 2 } } }] },
    0,
    "/o/4/doc-verification?order_clicked=true",
  ],
  ["a completed ride", { rent_status: "completed" }, 0, details],
  ["no bike yet", approved, 0, "/o/4/asset-assign?order_clicked=true"],
  ["no bike, and begun", { ...approved, rent_status: "ongoing" }, 0, "/o/4/asset-assign?order_clicked=true"],
  ["no bike, and over", { ...approved, rent_status: "completed" }, 0, details],
  ["all done", { ...approved, ...assigned }, 0, details],
  ["after the review", {}, 1, "/o/4/asset-assign?order_clicked=true"],
  ["after the assignment", {}, 2, details],
  ["cancelled", { rent_status: "cancelled" }, 0, "#"],
])("a store order's next page: %s", (_, fields, step, link) => {
  expect(rules.getPageLink(orderWith(fields), linkBase(vendor("bike_rental")), step)).toBe(link);
});

test("links follow the user's right, and a step that was opened directly ends at the list", () => {
  const pending = orderWith({ rent_status: "approval_pending" });
  expect(rules.rowLinkOf(orderWith({}), linkBase(vendor("bike_rental", 3)))).toBe(details);
  expect(rules.getPageLink(orderWith({}), linkBase(vendor("bike_rental"), false), 1)).toBe("/o");
  expect(rules.rowLinkOf(pending, linkBase(vendor("test_drive_v2", 8)))).toBe("/o/4/edit?order_clicked=true");
  const approvedDrive = orderWith({ rent_status: "customer_approved" });
  expect(rules.rowLinkOf(approvedDrive, linkBase(vendor("test_drive_v2")))).toBe(
    "/o/4/edit?order_clicked=true",
  );
  expect(rules.rowLinkOf(pending, linkBase(vendor("test_drive_v2", 9)))).toBeUndefined();
});

test("the list's request names only what this kind of vendor filters by", () => {
  const filters = { status: "upcoming_delayed", assigned_to: 9, search: "a&b=c" } as const;
  const ask = (type: rules.RentalPageType) =>
    getRentalApiParams(vendor(type), { page: 3, pageSize: 50 }, { ...filters, range: [1, 2] })[1];
  const asked = {
    page_no: 3,
    results_per_page: 50,
    rental_status: "upcoming_delayed",
    search_query: "a&b=c",
    from_time: 1,
    upto_time: 2,
  };
  expect(ask("others")).toEqual(asked);
  expect(ask("test_drive")).toEqual({
    ...asked,
    user_details: true,
    ORDER_KEY: "start_date",
    ORDER_BY: "ASC",
    assigned_to: 9,
  });
  const brief = getRentalApiParams(vendor("test_drive"), { page: 1, pageSize: 25 }, { user_details: false });
  expect(brief[1]).toEqual({ page_no: 1, results_per_page: 25 });
});

/** Across the night in which London's clocks go forward. */
function closedOrder(days: number) {
  setUserZone("Europe/London");
  const start_date = readIsoTime("2026-03-27T00:00:00");
  return {
    order_type: "closed",
    start_date,
    end_date: endOf("day", addTime(start_date, days - 1, "day")),
  } as const;
}

test.each([
  [6, 1],
  [7, 2],
  [14, 2],
  [15, 3],
  [30, 4],
  [89, 4],
  [90, 5],
])("an order of %i calendar days has %i cycles to choose from", (days, count) => {
  const { start_date, end_date } = closedOrder(days);
  expect(rules.getBillingCycleOptions(start_date, end_date, "closed")).toHaveLength(count);
});

test.each([
  [30, "closed", "monthly", 2000, "₹ 3971"],
  [14, "closed", "weekly", 0, "₹ 4000"],
  [30, "closed", "15_days", 0, "₹ 4000"],
  [30, "closed", "one_time", 300, "₹ 300"],
  [90, "closed", "quarterly", 0, "₹ 1971"],
  [14, "open", "weekly", 300, "₹ 300"],
  [14, "open", "weekly", 0, ""],
  [14, "closed", undefined, 300, ""],
] as const)(
  "the estimate of %i days, %s, %s, with %i once",
  (days, order_type, billing_cycle, one_time, bill) => {
    const billing_structure = rules.billingStructureOf({
      one_time,
      fixed: 1000,
      variable: { consumption_price: 500 },
    });
    const terms = { ...closedOrder(days), order_type, billing_cycle, billing_structure, things: [1, 2] };
    expect(rules.calculateExpectedBill(terms, "₹")).toBe(bill);
  },
);

test("prices in words: a variable price counts only with its limit", () => {
  const inWords = (order: RentalOrder) => rules.createStrData(order, "Rs", rules.categoryConfigOf(18));
  expect(inWords(demoRentalOrder).strData).toBe("One time, Fixed & Variable");
  const rows = inWords(demoRentalOrder).data.map(({ label, rows }) => [
    label,
    ...rows.map((row) => `${row.label}: ${row.value}`),
  ]);
  expect(rows).toEqual([
    ["One time", "Price: Rs 2000"],
    ["Fixed", "Price/week: Rs 1000"],
    [
      "Variable",
      ...["Runhour limit/thing/week: 56", "Price/thing/week: Rs 12600", "Price/extra runhour/thing: Rs 120"],
    ],
  ]);
  // What isn't agreed isn't named, and machines that are billed by energy have a limit of it.
  const byEnergy = { one_time: 0, fixed: 0, variable: { consumption_limit: 500, consumption_price: 4000 } };
  const agreed = orderWith({ billing_cycle: "monthly", billing_structure: byEnergy });
  expect(rules.createStrData(agreed, "Rs", rules.categoryConfigOf(78))).toEqual({
    cycle: "Monthly",
    strData: "Variable",
    data: [
      {
        label: "Variable",
        rows: [
          { label: "Energy limit/thing/month", value: "500" },
          { label: "Price/thing/month", value: "Rs 4000" },
          { label: "Price/extra energy/thing", value: "-" },
        ],
      },
    ],
  });
  const billing_structure = { fixed: 12.345, variable: { consumption_price: 9 } };
  expect(inWords(orderWith({ billing_structure })).data).toMatchObject([
    { label: "Fixed", rows: [{ value: "Rs 12.345" }] },
  ]);
});

test("the sample order adds up, and stands in for one vendor's order alone", () => {
  const cycles = demoRentalOrder.order_data!.billing_cycle_wise_breakup!;
  expect(cycles.map(({ total_bill }) => total_bill)).toEqual([27_440, 27_440, 27_680, 27_680]);
  expect(withSampleOrder([{ order_id: 63 }, { order_id: 64 }], 1074)).toEqual([
    demoRentalOrder,
    { order_id: 64 },
  ]);
  expect(withSampleOrder([{ order_id: 63 }], 1100)).toEqual([{ order_id: 63 }]);
});
