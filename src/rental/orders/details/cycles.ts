import { decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import type { BillingCycleBreakup, RentalOrder } from "@/data/records";
import { formatTime, now } from "@/data/time";
import { orderZone, toDisplayText } from "../rules";
import { categoryOf } from "./figures";

export interface CycleColumn {
  title: string;
  /** The platform has computed the bill: a cell only writes one of its numbers. */
  cell(cycle: BillingCycleBreakup): string;
}

const haveBegun = (cycles: readonly BillingCycleBreakup[] | undefined) =>
  listOf(cycles).filter(({ cycle_start }) => cycle_start <= now());

/** The cycles so far, of the whole order or of one of its things. */
export const cyclesOf = ({ order_data }: RentalOrder, thing_id?: number) =>
  haveBegun(
    thing_id === undefined
      ? order_data?.billing_cycle_wise_breakup
      : listOf(order_data?.thing_wise_breakup).find((thing) => Number(thing.thing_id) === thing_id)
          ?.thing_billing_cycle_wise_breakup,
  );

/** A cycle ends one second before the next begins, so its end names its own last day. */
export const cycleText = ({ cycle_start, cycle_end }: BillingCycleBreakup, between = " - ") =>
  [cycle_start, cycle_end].map((at) => formatTime(at, "DD MMM", orderZone())).join(between);

export const limitOf = ({ billing_structure }: RentalOrder) =>
  numberOf(billing_structure?.variable?.consumption_limit) || 0;

const unlessZero = (value: unknown, factor = 1) =>
  numberOf(value) ? decimals(numberOf(value) * factor) : "-";

export function createColumns(order: RentalOrder, currency: string): CycleColumn[] {
  const { param_name, unit, factor } = categoryOf(order);
  const agreed = `${toDisplayText(order.billing_cycle)} ${param_name}`;
  const fixed: CycleColumn = {
    title: `Fixed price (${currency})`,
    cell: (row) => unlessZero(row.fixed_bill),
  };
  const variable: CycleColumn[] = [
    { title: `${agreed} limit(${unit})`, cell: (row) => unlessZero(row.consumption_limit, factor) },
    { title: `Extra ${param_name}(${unit})`, cell: (row) => unlessZero(row.extra_consumption, factor) },
    { title: `${agreed} bill(${currency})`, cell: (row) => unlessZero(row.consumption_price) },
    { title: `Extra ${param_name} bill(${currency})`, cell: (row) => decimals(row.extra_bill) },
  ];
  return [
    { title: "Billing cycle", cell: (row) => cycleText(row, "-") },
    ...(numberOf(order.billing_structure?.fixed) ? [fixed] : []),
    ...(limitOf(order) ? variable : []),
    { title: `Total bill(${currency})`, cell: (row) => decimals(row.total_bill) },
  ];
}

export const cycleRows = (columns: readonly CycleColumn[], cycles: readonly BillingCycleBreakup[]) =>
  cycles.map((cycle) => columns.map(({ cell }) => cell(cycle)));
