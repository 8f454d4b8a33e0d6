/*
 * Works out what a rental order costs, per thing and per billing cycle, and lists the run hours
 * behind it. cyclesOf cuts the order's time into cycles, and thingBillOf makes one row per cycle
 * for each thing, from what the thing reported or from readings taken by hand. billOf adds these
 * rows up in both directions, which works because all things share the same cycles in the same
 * order. Nothing is stored: an open order gives a longer bill as time goes on.
 */
import { sumBy } from "es-toolkit";
import {
  ThingCategoryId as Category,
  type BillingCycleBreakup,
  type OrderRunhourReadings,
  type ThingBillBreakup,
} from "@/data/records";
import { customerOf } from "../customers";
import { assetOf } from "../world/assets";
import { DAY, dayOf, HOUR, startOfDay } from "../world/calendar";
import { now } from "../world/clock";
import { round } from "../world/noise";
import { rentalThingOf } from "./fleet";
import { statusOf, type StoredOrder } from "./orders";

type Cycle = Pick<BillingCycleBreakup, "cycle_start" | "cycle_end">;

export const zoneOf = (vendor_id: number) => customerOf(vendor_id)?.timezone ?? "Asia/Kolkata";

/** The same day of a later month, or that month's last. */
function monthsAfter(day: number, months: number): number {
  const date = new Date(day * DAY * 1000);
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth() + months];
  // Date.UTC rolls over, so one month after 31 January would be a day in March; day 0 of the month
  // after gives the last of February, and the smaller one wins. Months beyond December roll into
  // the next year the same way.
  return Math.min(Date.UTC(year, month, date.getUTCDate()), Date.UTC(year, month + 1, 0)) / 1000 / DAY;
}

/**
 * Each takes the order's first day and the cycle's index, not the cycle before, so a monthly order
 * from the 31st returns to the 31st after a short month.
 */
const firstDayOfCycle = {
  weekly: (day: number, index: number) => day + 7 * index,
  "15_days": (day: number, index: number) => day + 15 * index,
  monthly: monthsAfter,
  quarterly: (day: number, index: number) => monthsAfter(day, 3 * index),
};

/** Whole cycles: up to the end, or those that have begun while the order is open. */
function cyclesOf(order: StoredOrder): Cycle[] {
  const { billing_cycle, start_date, end_date } = order;
  // An end date of 0 means that the order is open. One that starts in the future still gets its
  // first cycle.
  const last = end_date || Math.max(now(), start_date);
  if (order.step === "cancelled") return [];
  if (billing_cycle === "one_time") return [{ cycle_start: start_date, cycle_end: last }];
  const zone = zoneOf(order.vendor_id);
  // Cycles begin at midnight in the vendor's zone, except the first, which begins with the order.
  const startOf = (index: number) =>
    Math.max(start_date, startOfDay(zone, firstDayOfCycle[billing_cycle](dayOf(zone, start_date), index)));
  const cycles: Cycle[] = [];
  // The last cycle is not cut at the end of the order. A weekly order from day 100 to day 110 has
  // cycles from days 100 and 107, and the second runs to the end of day 113.
  for (let index = 0; startOf(index) <= last; index++) {
    cycles.push({ cycle_start: startOf(index), cycle_end: startOf(index + 1) - 1 });
  }
  return cycles;
}

/** The start reading first, the others by time. */
export const readingsOf = ({ readings }: StoredOrder, thing_id: number) =>
  readings
    .filter((reading) => reading.thing_id === thing_id)
    .toSorted((a, b) => Number(b.is_start) - Number(a.is_start) || a.time - b.time);

function meterIn(order: StoredOrder, thing_id: number, { cycle_start, cycle_end }: Cycle) {
  const readings = readingsOf(order, thing_id);
  // The last reading before a time, with the start reading standing in whatever its own time is;
  // without either it is 0. This relies on readingsOf putting the start reading first.
  const hoursBefore = (time: number) =>
    readings.findLast((reading) => reading.is_start || reading.time < time)?.hours ?? 0;
  // The end is exclusive, so a reading in the cycle's last second still counts. With 120 hours at
  // the start, 130 read in the first cycle and 145 in the second, the cycles get 10 and 15 hours.
  const [start_reading, end_reading] = [hoursBefore(cycle_start), hoursBefore(cycle_end + 1)];
  return { start_reading, end_reading, total_runhour: round(end_reading - start_reading, 6) };
}

export function runhourReadingsOf(order: StoredOrder, thing_id: number): Partial<OrderRunhourReadings> {
  const readings = readingsOf(order, thing_id);
  const start = readings.find(({ is_start }) => is_start);
  // The cycle that is running now is shown without an end.
  const isRunning = ({ cycle_start, cycle_end }: Cycle) =>
    statusOf(order) === "ongoing" && cycle_start <= now() && now() <= cycle_end;
  // Each row's hours are the step from the reading before it, even if that one lies in an earlier
  // cycle, which is why the index runs over all readings. The start reading gets no row of its own
  // but is the base for the next.
  return {
    start_runhour: start?.hours,
    start_runhour_id: start?.id,
    billing_cycle: cyclesOf(order).map((cycle) => ({
      cycle_start: cycle.cycle_start,
      cycle_end: isRunning(cycle) ? undefined : cycle.cycle_end,
      ...meterIn(order, thing_id, cycle),
      runhour_readings: readings.flatMap(({ id, time, hours, is_start }, index) =>
        is_start || time < cycle.cycle_start || time > cycle.cycle_end
          ? []
          : {
              id,
              time,
              runhour_reading: hours,
              total_runhour: round(hours - (readings[index - 1]?.hours ?? hours), 6),
            },
      ),
    })),
  };
}

/** What a thing reported within a cycle, as far as the order covers it. */
function reported(order: StoredOrder, thing_id: number, key: string, cycle: Cycle): number {
  const asset = assetOf(thing_id)!;
  // Stops at the earliest of the cycle's end, the order's end and the thing's last report. A cycle
  // that this doesn't reach yet counts 0.
  const upto = Math.min(cycle.cycle_end + 1, order.end_date || Infinity, asset.connection.lastReport(now()));
  return upto > cycle.cycle_start ? round(asset.behaviour.sum?.(key, cycle.cycle_start, upto) ?? 0) : 0;
}

const amounts = [
  "total_consumption",
  "total_fuel_consumption",
  "consumption_limit",
  "extra_consumption",
  "consumption_price",
  "fixed_bill",
  "extra_bill",
  "total_bill",
] as const;

const total = <Row>(rows: Row[], of: (row: Row) => number | undefined) =>
  round(sumBy(rows, (row) => of(row) ?? 0));

function thingBillOf(order: StoredOrder, thing_id: number, cycles: Cycle[]): ThingBillBreakup {
  const thing = rentalThingOf(thing_id)!;
  const { fixed = 0, variable = {} } = order.billing_structure;
  const { consumption_limit: limit = 0, consumption_price = 0, extra_consumption_rate = 0 } = variable;
  // One parameter for the whole order, or hours would be added to kWh.
  const isByEnergy = rentalThingOf(order.things[0]!)!.category === Category.electricalMachine;
  // The limit and the rate are per kWh or per hour, while run hours are summed in seconds; unit
  // converts between the two.
  const [key, unit] = isByEnergy ? ["calculated_energy", 1] : ["calculated_runhour", HOUR];
  const consumedIn = (cycle: Cycle) => {
    if (thing.is_iot_enabled) return reported(order, thing_id, key, cycle);
    // Only hours are read by hand.
    return isByEnergy ? 0 : meterIn(order, thing_id, cycle).total_runhour * HOUR;
  };
  // With a limit of 100 hours and 130 consumed, 30 are extra; at a rate of 50 that makes 1500. A
  // fixed price of 2000 and a consumption price of 800 bring the row to 4300. Without a limit
  // neither the extra nor the consumption price is charged. The fixed price is due in full for
  // each cycle, however little of it the order covers.
  const rows = cycles.map((cycle) => {
    const total_consumption = consumedIn(cycle);
    const extra_consumption = limit ? Math.max(total_consumption - limit * unit, 0) : 0;
    const extra_bill = round((extra_consumption / unit) * extra_consumption_rate);
    const price = limit ? consumption_price : 0;
    return {
      ...cycle,
      total_consumption,
      total_fuel_consumption: thing.is_iot_enabled ? reported(order, thing_id, "fuel_consumption", cycle) : 0,
      consumption_limit: limit * unit,
      extra_consumption,
      consumption_price: price,
      fixed_bill: fixed,
      extra_bill,
      total_bill: round(fixed + price + extra_bill),
    };
  });
  // Added up from the rounded rows, so the thing's total agrees with the rows that are shown.
  const total_bill = total(rows, (row) => row.total_bill);
  return {
    thing_id,
    thing_name: thing.name,
    is_iot_enabled: thing.is_iot_enabled ? 1 : 0,
    total_consumption: total(rows, (row) => row.total_consumption),
    total_fuel_consumption: total(rows, (row) => row.total_fuel_consumption),
    total_bill,
    bill: total_bill,
    thing_billing_cycle_wise_breakup: rows,
  };
}

export const oneTimePriceOf = ({ step, billing_structure }: StoredOrder) =>
  step === "cancelled" ? 0 : (billing_structure.one_time ?? 0);

/**
 * The one-time price belongs to no thing and no cycle and enters only the summary: with 500 once
 * and two things of 4300 the summary says 9100, the breakups together 8600. A cancelled order has
 * no cycles and comes to 0.
 */
export function billOf(order: StoredOrder) {
  const cycles = cyclesOf(order);
  const things = order.things.map((id) => thingBillOf(order, id, cycles));
  // Holds seconds, or kWh if the order is billed by energy, in spite of its name.
  const runhour = total(things, (thing) => thing.total_consumption);
  const fuel_consumption = total(things, (thing) => thing.total_fuel_consumption);
  return {
    summary: {
      total_consumption: runhour,
      total_fuel_consumption: fuel_consumption,
      total_bill: round(oneTimePriceOf(order) + total(things, (thing) => thing.total_bill)),
      runhour,
      fuel_consumption,
    },
    thing_wise_breakup: things,
    billing_cycle_wise_breakup: cycles.map((cycle, index): BillingCycleBreakup => {
      // The same index is the same cycle for every thing, as thingBillOf made its rows from this
      // very list.
      const rows = things.map((thing) => thing.thing_billing_cycle_wise_breakup![index]!);
      return { ...cycle, ...Object.fromEntries(amounts.map((key) => [key, total(rows, (row) => row[key])])) };
    }),
  };
}
