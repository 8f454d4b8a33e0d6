import { beforeAll, expect, test, vi } from "vitest";
import type { RentalOrder } from "@/data/records";
import { notePlatformTime, now, setUserZone, startOf } from "@/data/time";
import { nobody } from "../people";
import { draftOf, withStartDay } from "../forms/order-draft";
import { inOrderZone, type RentalPageType, setOrderZone, vendorOfType } from "../rules";
import { actionBodyOf } from "./actions";
import { createRunhourGraphData, windowOf } from "./charts";
import { createColumns, cycleRows, cyclesOf } from "./cycles";
import { createKpiData } from "./figures";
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
  expect(createKpiData(shown({ order_type, rent_status })).map(({ name, value }) => [name, value])).toEqual([
    ["Start Date", "01 Oct 2022"],
    ["End Date", end],
    ["Total Runhour (HH:MM)", "01:30"],
    ["Total Fuel Consumed (L)", "0"],
    [bill, "900.00"],
  ]);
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
  ["a delayed one", 1, { rent_status: "delayed" }, [2, true, false]],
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
  ["joins the others later", { things: [{ id: 9, start_time: now() + DAY }] }, 9, "no longer out"],
] as const)("a machine that %s: the lock answers", async (_, changes, thing_id, told) => {
  const ask = vi.fn(async () => ({ status: "success", message: "Locked" }));
  const answered = vi.fn<(answer: { message?: string }) => void>();
  const latest = { ...order, rent_status: "ongoing", ...changes } as RentalOrder;
  const host = { askOrder: async () => latest, onChanged: vi.fn<() => void>() };
  const send = lockWhileRented(host, order, async () => 8);
  send({ ask } as never, "dg_lock", "secret", thing_id, 1, 16, answered);
  await vi.waitFor(() => expect(answered.mock.lastCall?.[0].message).toContain(told));
  expect(ask).toHaveBeenCalledTimes(told === "Locked" ? 1 : 0);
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
});

test("the file of every order begins with its type, cycle and status", () => {
  const drive = { custom_order_id: "ENQ-1", order_type: "open", rent_status: "ongoing" } as const;
  expect(orderReportOf({ ...shown(drive), vendor: vendor("test_drive") }).subtitle).toBe(
    "Order ID: ENQ-1  |  Open order  |  Weekly billing cycle  |  Ongoing",
  );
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
