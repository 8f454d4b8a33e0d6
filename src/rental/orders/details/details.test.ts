import { beforeAll, expect, test, vi } from "vitest";
import type { RentalBillQuote, RentalOrder } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { notePlatformTime, now, setUserZone, startOf } from "@/data/time";
import { nobody } from "../people";
import { draftOf, withStartDay } from "../forms/order-draft";
import { inOrderZone, type RentalPageType, setOrderZone, vendorOfType } from "../rules";
import { actionBodyOf } from "./actions";
import { billGraph, consumptionGraph, createRunhourGraphData, windowOf } from "./charts";
import { createColumns, cycleRows, cyclesOf } from "./cycles";
import { createKpiData, createMobileInfoData, type Figure } from "./figures";
import { createHeaderData } from "./header";
import { lockWhileRented } from "./lock-command";
import { orderReportOf } from "./report";

beforeAll(() => setUserZone("Asia/Kolkata"));

const DAY = 86_400;
/** 1 October 2022, midnight in India. */
const START = 1_664_562_600;
const cycle = {
  cycle_start: START,
  cycle_end: START + 7 * DAY - 1,
  consumption_limit: 201_600,
  total_bill: 900,
};
const order: RentalOrder = {
  order_id: 1,
  category_id: 18,
  start_date: START,
  end_date: START + 7 * DAY - 1,
  billing_cycle: "weekly",
  billing_structure: { fixed: 1000, variable: { consumption_limit: 28, consumption_price: 0 } },
  order_data: {
    summary: { total_consumption: 5400, total_fuel_consumption: 0, total_bill: 900 },
    billing_cycle_wise_breakup: [cycle, { ...cycle, cycle_start: now() + DAY }],
    thing_wise_breakup: [
      {
        thing_id: 9,
        thing_name: "Wired",
        is_iot_enabled: 1,
        total_consumption: 1800,
      },
      { thing_id: 3, thing_name: "By hand", is_iot_enabled: 0, total_consumption: 3600 },
    ],
  },
};
const vendor = (type: RentalPageType, role_type = 1) =>
  vendorOfType(type, { vendor_id: 5, role_type, user_id: 77 });
const shown = (changes: Partial<RentalOrder>) => ({
  order: { ...order, ...changes },
  vendor: vendor("others"),
  people: nobody,
  currency: "Rs",
});

test.each([
  ["open", "ongoing", "NA (Open order)", "Total Bill till now (Rs)"],
  ["open", "completed", "07 Oct 2022", "Total Bill (Rs)"],
  ["open", "upcoming", "NA (Open order)", "Total Bill till now (Rs)"],
  ["closed", "ongoing", "07 Oct 2022", "Expected Total Bill (Rs)"],
] as const)("an %s order that is %s ends %s and names its bill %s", (order_type, rent_status, end, bill) => {
  expect(createKpiData(shown({ order_type, rent_status }))).toEqual(
    expect.arrayContaining([
      { name: "End Date", value: end },
      { name: bill, value: "900.00" },
    ]),
  );
});

const at = (clock: string, day = 1) => Date.parse(`2022-10-0${day}T${clock}+05:30`) / 1000;
const told = (figures: Figure[]) =>
  figures.map(({ name, value, note }) => `${name}: ${value}${note ? ` / ${note}` : ""}`);

test("a day's, a test drive's and a store's order each have their own figures, on a desk and on a phone", () => {
  const people = {
    ...nobody,
    salesExecutiveList: { 70: "Asha" },
    allUsersList: { 71: "Ravi" },
    customerMobileMap: { 30: "+9198" },
  };
  const look = (type: RentalPageType, changes: Partial<RentalOrder>, billDetails?: RentalBillQuote) => {
    const one = { ...shown(changes), vendor: vendor(type), people, billDetails };
    const header = createHeaderData(one.order, one.vendor, people);
    return { header, desk: told(createKpiData(one)), phone: told(createMobileInfoData(one, header)) };
  };
  const closed = { custom_order_id: "NPR/1", order_type: "closed" } as const;
  const rental = look("others", closed);
  expect(rental.desk).toEqual([
    ...["Start Date: 01 Oct 2022", "End Date: 07 Oct 2022", "Total Runhour (HH:MM): 01:30"],
    "Total Fuel Consumed (L): 0 / (without Non-IoT)",
    "Expected Total Bill (Rs): 900.00",
  ]);
  expect(rental.phone).toEqual([
    "Order ID: NPR/1",
    "Order Type: Closed order",
    "Start Date: 01 Oct 2022",
    "End Date: 07 Oct 2022",
    "Billing Cycle: Weekly",
    "Billing Structure: Fixed & Variable",
  ]);

  const drive = look("test_drive", {
    custom_order_id: "ENQ-1",
    customer_id: 30,
    customer_name: "Ira Bose",
    purpose: "test_drive",
    type: "internal_transfer",
    rent_status: "completed",
    start_date: at("10:00"),
    actual_start_time: at("10:15"),
    end_date: at("12:00"),
    update_by: 71,
    update_time: at("12:05"),
    assigned_to: 70,
    assets: [{ thing_name: "MH 12", group_name: "Orlan" }],
    location: { address: "Pune", lat: 18.5, long: 73.8 },
  });
  expect(drive.header).toMatchObject({
    customer_name: "Ira Bose",
    mobile_no: "+9198",
    purpose: "Test Drive",
    update_text: "by Ravi at 01 Oct, 12:05",
  });
  // Whoever has closed it may not be in the list of users.
  const closedByOthers = look("test_drive", { rent_status: "completed", update_by: 99, update_time: 1 });
  expect(closedByOthers.header.update_text).toBeUndefined();
  expect(closedByOthers.desk).toContain("Actual start date & time: -");
  expect(drive.desk).toEqual([
    "Start Date: 01 Oct 2022, 10:00",
    "Actual start date & time: 01 Oct 2022, 10:15",
    "Assigned To: Asha",
    "Asset: MH 12 / Orlan",
    "Address: Pune",
    "End Date: 01 Oct 2022, 12:00",
  ]);
  expect(drive.phone).toEqual([
    "Enquiry No: ENQ-1",
    "Date and Time: 01 Oct 2022, 10:00",
    "Actual start date & time: 01 Oct 2022, 10:15",
    "End Date: 01 Oct 2022, 12:00",
    "Type: Internal Transfer",
    "Assigned To: Asha",
    "Asset: MH 12 (Orlan)",
    "Address: Pune",
  ]);

  const ride = look(
    "bike_rental",
    {
      custom_order_id: "ZR-1",
      order_type: "closed",
      rent_status: "upcoming",
      start_date: at("10:00"),
      end_date: at("11:00", 2),
      asset_count: 3,
      assets: [{ thing_name: "Bike 7", group_name: "Zip City" }],
    },
    {
      hourly_rate: 60,
      total_hour: 25,
      total_bill: 1500,
      gst_percentage: 18,
      gst: 270,
      grand_total_bill: 1770,
    },
  );
  const window = ["Start Date: 01 Oct 2022, 10:00", "End Date: 02 Oct 2022, 11:00"];
  expect(ride.desk).toEqual([
    ...window,
    "Total Duration: 1 day 1 hr",
    "Hourly Rate: Rs 60",
    "GST(18%): Rs 270",
    "Total Bill (Rs): Rs 1770",
  ]);
  expect(ride.phone).toEqual([
    "Order ID: ZR-1",
    "Order Type: Closed order",
    ...window,
    "Total Asset on Rent: 03",
    "Asset: Bike 7 (Zip City)",
  ]);
});

test("a cycle's bill stands part by part under its heads, and in both charts", () => {
  const whole = {
    ...cycle,
    total_consumption: 208_800,
    extra_consumption: 7200,
    fixed_bill: 1000,
    consumption_price: 5000,
    extra_bill: 240,
    total_bill: 6240,
  };
  const ofThing = { ...whole, total_consumption: 36_000, total_bill: 1500 };
  const billed: RentalOrder = {
    ...order,
    order_data: {
      billing_cycle_wise_breakup: [whole],
      thing_wise_breakup: [{ thing_id: 9, thing_billing_cycle_wise_breakup: [ofThing] }],
    },
  };
  const columns = createColumns(billed, "Rs");
  const [cells] = cycleRows(columns, cyclesOf(billed));
  expect(columns.map(({ title }, place) => `${title}: ${cells![place]}`)).toEqual([
    "Billing cycle: 01 Oct-07 Oct",
    "Fixed price (Rs): 1000.00",
    "Weekly runhour limit(Hrs): 56.00",
    "Extra runhour(Hrs): 2.00",
    "Weekly runhour bill(Rs): 5000.00",
    "Extra runhour bill(Rs): 240.00",
    "Total bill(Rs): 6240.00",
  ]);
  expect(cycleRows(columns, cyclesOf(billed, 9))[0]!.at(-1)).toBe("1500.00");
  const categories = ["01 Oct - 07 Oct"];
  expect(billGraph(cyclesOf(billed), "Rs")).toMatchObject({
    config: { xAxis: { categories }, yAxis: { title: { text: "Rs" } } },
    series_data: [{ data: [6240] }],
  });
  expect(consumptionGraph(billed, 9)).toMatchObject({
    config: { xAxis: { categories }, yAxis: { title: { text: "Hrs" }, plotLines: [{ value: 28 }] } },
    series_data: [{ name: "Runhour", data: [10] }],
  });
});

test("an action sends its status, the code, and where the phone was at the start or at the end", () => {
  const here = { lat: 18.5, long: 73.8 };
  expect(actionBodyOf("start", [..."123456"], here)).toEqual({
    otp: "123456",
    rental_status: "started",
    location: { order_start: here },
  });
  expect(actionBodyOf("cancel", [])).toEqual({ otp: "", rental_status: "cancelled" });
  expect(actionBodyOf("cancel", [], here)).toMatchObject({ location: { order_end: here } });
  expect(actionBodyOf("close", [], here)).toEqual({
    otp: "",
    rental_status: "completed",
    end_date: expect.any(Number),
    location: { order_end: here },
  });
});

test.each([
  ["ongoing", 1203.6, "Rs 183.6", "Rs 1203.6"],
  ["closed early", 1203.6, "-", "Rs 3823"],
  ["closed in time", 3823.2, "Rs 583.2", "Rs 3823"],
])("a ride that is %s and quoted at %d shows GST of %s in a total of %s", (state, quoted, gst, total) => {
  const rent_status = state === "ongoing" ? state : "completed";
  const billDetails = {
    hourly_rate: 60,
    total_hour: 17,
    total_bill: 0,
    gst_percentage: 18,
    gst: quoted === 1203.6 ? 183.6 : 583.2,
    grand_total_bill: quoted,
  };
  const ride = { ...shown({ rent_status, bill: 3823 }), vendor: vendor("bike_rental"), billDetails };
  expect(
    createKpiData(ride)
      .slice(-2)
      .map(({ value }) => value),
  ).toEqual([gst, total]);
});

test.each([
  ["a representative's own drive", 7, { rent_status: "ongoing", assigned_to: 77 }, [1, false, true]],
  ["somebody else's", 7, { rent_status: "ongoing", assigned_to: 78 }, [2, false, true]],
  ["one that is assigned to a viewer", 9, { rent_status: "ongoing", assigned_to: 77 }, [2, false, true]],
  ["a delayed one", 1, { rent_status: "delayed" }, [2, true, false]],
  ["one that was started", 1, { rent_status: "delayed", actual_start_time: START }, [2, false, false]],
  ["one that a viewer looks at", 9, { rent_status: "delayed" }, [2, false, true]],
  ["one that has ended", 1, { rent_status: "completed" }, [undefined, false, true]],
] as const)("closing, starting and cancelling %s", (_, role, changes, expected) => {
  const header = createHeaderData({ ...order, ...changes }, vendor("test_drive_v2", role), nobody);
  expect([header.close_order, header.start_order, header.cancel_disabled]).toEqual(expected);
});

test.each([
  ["is still out", {}, 9, "Locked"],
  ["came back since the page was opened", { rent_status: "completed" }, 9, "no longer out"],
  ["was exchanged for another", {}, 4, "no longer out"],
  ["went back before the others", { things: [{ id: 9, end_time: START + DAY }] }, 9, "no longer out"],
  ["is kept beyond its own end", { things: [{ id: 9, end_time: START + DAY }], customer_id: 8 }, 9, "Locked"],
  ["stays beyond the agreed end", { things: [{ id: 9, end_time: order.end_date }] }, 9, "Locked"],
  [
    "comes and goes with the others, and is kept longer than agreed",
    { billing_type: "uniform", things: [{ id: 9, end_time: START + DAY }] },
    9,
    "Locked",
  ],
  ["joins the others later", { things: [{ id: 9, start_time: now() + DAY }] }, 9, "no longer out"],
] as const)("a machine that %s: the lock answers", async (_, changes, thing_id, told) => {
  const ask = vi.fn(async () => ({ status: "success", message: "Locked" }));
  const answered = vi.fn<(answer: { message?: string }) => void>();
  const latest = { ...order, rent_status: "ongoing", ...changes } as RentalOrder;
  const askOrder = async (id: number) => (id === 1 ? latest : undefined);
  const host = { askOrder, onChanged: vi.fn<() => void>() };
  const send = lockWhileRented(host, order, async () => 8);
  send({ ask } as never, "dg_lock", "secret", thing_id, 1, 16, answered);
  await vi.waitFor(() => expect(answered.mock.lastCall?.[0].message).toContain(told));
  expect(ask).toHaveBeenCalledTimes(told === "Locked" ? 1 : 0);
});

test("a machine isn't locked while nobody can tell whether it is still out, and says so", async () => {
  const ask = vi.fn();
  const askOrder = () => Promise.reject(new RequestFailure("failed", "No answer came."));
  const answered = vi.fn<(answer: { message?: string }) => void>();
  const send = lockWhileRented({ askOrder, onChanged: vi.fn<() => void>() }, order, async () => 8);
  send({ ask } as never, "dg_lock", "secret", 9, 1, 16, answered);
  await vi.waitFor(() =>
    expect(answered.mock.calls).toEqual([
      [{ status: "failure", message: "No answer came. Nothing was sent." }],
    ]),
  );
  expect(ask).not.toHaveBeenCalled();
});

test("an order that begins today, or is closed, does so now, also on a phone whose clock is an hour late", () => {
  vi.useFakeTimers({ now: START * 1000 });
  notePlatformTime(new Date((START + 3600) * 1000).toUTCString());
  const { start_date } = withStartDay(draftOf(undefined, false), START);
  const { end_date } = actionBodyOf("close", []);
  notePlatformTime(new Date().toUTCString());
  vi.useRealTimers();
  expect([start_date, end_date]).toEqual([START + 3600, START + 3600]);
});

test("cycles that have begun get a cell under each column, also with a limit that has no price", () => {
  expect(cycleRows(createColumns(order, "Rs"), cyclesOf(order))).toEqual([
    ["01 Oct-07 Oct", "-", "56.00", "-", "-", "-", "900.00"],
  ]);
  expect(createColumns({ ...order, billing_structure: {} }, "Rs")).toHaveLength(2);
});

test("who has chosen another zone reads the days of the partner's, and picks them", () => {
  setUserZone("Asia/Dubai");
  setOrderZone("Asia/Kolkata");
  expect(cycleRows(createColumns(order, "Rs"), cyclesOf(order))[0]![0]).toBe("01 Oct-07 Oct");
  expect(createKpiData(shown({}))).toContainEqual({ name: "Start Date", value: "01 Oct 2022" });
  expect(withStartDay(draftOf(undefined, false), START + 3600).start_date).toBe(START);
  expect(inOrderZone(startOf("day", START + DAY))).toBe(START);
  setOrderZone();
  setUserZone("Asia/Kolkata");
});

test("the daily trend keeps each value on its day when the order begins in the afternoon, and has no gap", () => {
  const ride = {
    ...order,
    start_date: START + 14 * 3600,
    end_date: START + 2.5 * DAY,
    rent_status: "completed" as const,
  };
  const rows = [0, 2].map((day) => ({
    thing_id: 9,
    time: START + day * DAY,
    parameter_values: { calculated_runhour: { sum: 3600 * (day + 1) } },
  }));
  const [series] = createRunhourGraphData(ride, 9, rows, windowOf(ride)).series_data!;
  expect(series).toMatchObject({
    data: [1, 0, 3].map((hours, day) => [startOf("day", START + day * DAY) * 1000, hours]),
  });
});

test.each([
  ["late", 600],
  ["a day early", -DAY],
])("the window of a drive that was started %s holds that drive alone", (_, startedAfter) => {
  const drive = { ...order, actual_start_time: START + startedAfter, end_date: START + startedAfter + 3600 };
  expect(windowOf({ ...drive, rent_status: "completed" })).toEqual([drive.actual_start_time, drive.end_date]);
  // One that takes longer than agreed is shown until now.
  vi.setSystemTime((START + 2 * DAY) * 1000);
  expect(windowOf({ ...drive, rent_status: "ongoing" })).toEqual([drive.actual_start_time, START + 2 * DAY]);
  vi.useRealTimers();
});

test("the file of every order begins with its customer, type, cycle and status", () => {
  const drive = shown({
    custom_order_id: "ENQ-1",
    customer_id: 30,
    customer_name: "Ira Bose",
    order_type: "open",
    rent_status: "ongoing",
  });
  const people = { ...nobody, customerMobileMap: { 30: "+9198" } };
  expect(orderReportOf({ ...drive, people, vendor: vendor("test_drive") })).toMatchObject({
    title: "Ira Bose (+9198)",
    subtitle: "Order ID: ENQ-1  |  Open order  |  Weekly billing cycle  |  Ongoing",
  });
});

test("the file puts the figures of mixed things under their own heads", () => {
  const { subtitle, tables } = orderReportOf(shown({ billing_cycle: "one_time", billing_structure: {} }));
  expect(subtitle).toBe("Order ID: -  |  -  |  One Time billing cycle  |  -");
  expect(tables.slice(1)).toEqual([
    {
      title: "Things Summary",
      head: ["Thing Name", "Total Runhour (HH:MM)", "Runhour (HH:MM)", "Fuel Consumed(L)"],
      rows: [
        ["By hand", "01:00", "-", "-"],
        ["Wired", "-", "00:30", "0"],
      ],
    },
  ]);
});

test("an order that is billed by energy tells kWh, its agreed limit beside each machine, and no fuel", () => {
  const mixer = { thing_id: 4, thing_name: "Mixer", is_iot_enabled: 1, total_consumption: 640.5 };
  const used = { ...cycle, total_consumption: 640.5, consumption_limit: 500, extra_consumption: 140.5 };
  const billed = shown({
    category_id: 78,
    billing_structure: { variable: { consumption_limit: 500, consumption_price: 4000 } },
    order_data: {
      summary: { total_consumption: 640.5, total_fuel_consumption: 12, total_bill: 5124 },
      billing_cycle_wise_breakup: [{ ...used, consumption_price: 4000, extra_bill: 1124, total_bill: 5124 }],
      thing_wise_breakup: [{ ...mixer, thing_billing_cycle_wise_breakup: [used] }],
    },
  });
  const [figures, cycles, things] = orderReportOf(billed).tables.map(({ head, rows }) =>
    head.map((name, place) => `${name}: ${rows[0]![place]}`),
  );
  expect([figures!.slice(2), cycles!.slice(1), things]).toEqual([
    ["Total Energy (kWh): 640.50", "Expected Total Bill (Rs): 5124.00"],
    [
      "Weekly energy limit(kWh): 500.00",
      "Extra energy(kWh): 140.50",
      "Weekly energy bill(Rs): 4000.00",
      "Extra energy bill(Rs): 1124.00",
      "Total bill(Rs): 5124.00",
    ],
    ["Thing Name: Mixer", "Total Energy (kWh): 640.50", "Weekly Energy Limit(kWh): 500.00"],
  ]);
  expect(consumptionGraph(billed.order, 4).series_data).toEqual([{ name: "Energy", data: [640.5] }]);
  // An order that names no kind of machines is billed by energy, too.
  expect(orderReportOf(shown({ category_id: undefined })).tables[0]!.head).toContain("Total Energy (kWh)");
  // A limit of hours is written like the hours.
  expect(orderReportOf(shown({})).tables.at(-1)!.rows).toEqual([
    ["By hand", "01:00", "28:00", "-", "-"],
    ["Wired", "-", "28:00", "00:30", "0"],
  ]);
});

test("the file of an order has its figures, its cycles or those of the chosen thing, and its items", () => {
  const [ofOrder, ofThing] = [cycle, { ...cycle, total_bill: 450 }];
  const wired = { thing_id: 9, thing_name: "Wired", is_iot_enabled: 1, total_consumption: 1800 };
  const billed = shown({
    custom_order_id: "NPR/1",
    customer_name: "Mill",
    order_type: "closed",
    rent_status: "ongoing",
    billing_structure: { fixed: 1000 },
    inventory_items: [{ id: 1, name: "Cable", quantity: 20, unit: "m" }],
    order_data: {
      summary: { total_consumption: 5400, total_fuel_consumption: 12.5, total_bill: 900 },
      billing_cycle_wise_breakup: [ofOrder],
      thing_wise_breakup: [{ ...wired, thing_billing_cycle_wise_breakup: [ofThing] }],
    },
  });
  const cycles = (title: string, bill: string) => ({
    title,
    head: ["Billing cycle", "Fixed price (Rs)", "Total bill(Rs)"],
    rows: [["01\u00A0Oct-07\u00A0Oct", "-", bill]],
  });
  const file = {
    title: "Mill",
    subtitle: "Order ID: NPR/1  |  Closed order  |  Weekly billing cycle  |  Ongoing",
    tables: [
      {
        head: [
          "Start Date",
          "End Date",
          "Total Runhour (HH:MM)",
          "Total Fuel Consumed (L)",
          "Expected Total Bill (Rs)",
        ],
        rows: [["01 Oct 2022", "07 Oct 2022", "01:30", "12.50", "900.00"]],
      },
      cycles("Billing cycle trend", "900.00"),
      {
        title: "Things Summary",
        head: ["Thing Name", "Runhour (HH:MM)", "Fuel Consumed(L)"],
        rows: [["Wired", "00:30", "0"]],
      },
      { title: "Items", head: ["Item", "Quantity", "Unit"], rows: [["Cable", 20, "m"]] },
    ],
  };
  expect(orderReportOf(billed)).toEqual(file);
  expect(orderReportOf(billed, 9).tables[1]).toEqual(cycles("Billing cycle trend (Wired)", "450.00"));
});
