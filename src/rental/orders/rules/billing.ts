import { isBlank, numberOf } from "@/data/lenient";
import type { BillingCycle, BillingStructure, OrderType, RentalOrder } from "@/data/records";
import { wallClock } from "@/data/time";
import type { RentalCategoryConfig } from "./categories";
import { orderZone } from "./days";
import { isOrderActive, toDisplayText } from "./status";
import type { Vendor } from "./vendor";

const MEAN_MONTH = 30.436875;

/** `least`: the calendar days that a closed order must cover to be billed so. */
const cycles: Record<BillingCycle, { least: number; days: number }> = {
  one_time: { least: 0, days: Infinity },
  weekly: { least: 7, days: 7 },
  "15_days": { least: 15, days: 15 },
  monthly: { least: 30, days: MEAN_MONTH },
  quarterly: { least: 90, days: MEAN_MONTH * 3 },
};

export const billingCycleOptions = (Object.keys(cycles) as BillingCycle[]).map((value) => ({
  value,
  label: toDisplayText(value),
}));

export const billingPeriodWords: Record<BillingCycle, string> = {
  one_time: "order",
  weekly: "week",
  "15_days": "15 days",
  monthly: "month",
  quarterly: "quarter",
};

export function getBillingCycleOptions(start: number | undefined, end: number | undefined, type: OrderType) {
  if (type === "open") return billingCycleOptions;
  const dayOf = (at: number) => wallClock(at, orderZone()).startOf("day");
  const days = start && end ? dayOf(end).diff(dayOf(start), "day") + 1 : 0;
  return billingCycleOptions.filter(({ value }) => cycles[value].least <= Math.max(days, 0));
}

/** A billing structure as it is sent: 0 for what is not agreed. */
export interface Prices {
  one_time: number;
  fixed: number;
  variable: Required<NonNullable<BillingStructure["variable"]>>;
}

const amountOf = (amount: unknown) => numberOf(amount) || 0;

export const billingStructureOf = ({ one_time, fixed, variable }: BillingStructure = {}): Prices => ({
  one_time: amountOf(one_time),
  fixed: amountOf(fixed),
  variable: {
    consumption_limit: amountOf(variable?.consumption_limit),
    consumption_price: amountOf(variable?.consumption_price),
    extra_consumption_rate: amountOf(variable?.extra_consumption_rate),
  },
});

interface Terms extends Pick<RentalOrder, "order_type" | "start_date" | "end_date" | "billing_cycle"> {
  billing_structure: Prices;
  things: readonly number[];
}

/**
 * An estimate while an order is entered; "" without one. It counts the fixed price once and
 * prorates the cycles, which the platform's own bill doesn't: the form says so beside it.
 */
export function calculateExpectedBill(terms: Terms, currency: string): string {
  const { order_type, start_date, end_date, billing_cycle, things } = terms;
  const { one_time, fixed, variable } = terms.billing_structure;
  const perCycle = fixed + variable.consumption_price * things.length;
  let bill = one_time;
  if (order_type !== "open" && billing_cycle !== "one_time" && perCycle !== 0) {
    if (!billing_cycle || !start_date || !end_date) return "";
    const days =
      (wallClock(end_date, orderZone()).unix() - wallClock(start_date, orderZone()).unix() + 1) / 86_400;
    bill += (days / cycles[billing_cycle].days) * perCycle;
  }
  return Math.round(bill) > 0 ? `${currency} ${Math.round(bill)}` : "";
}

/** As the order holds it: "Rs 120", "Rs 21.6", or with a suffix "18%"; "-" for what is absent. */
export function formatAmount(value: number | string | null | undefined, prefix = "", suffix = "") {
  return isBlank(value) ? "-" : `${prefix} ${value}${suffix}`.trimStart();
}

/** A closed order is billed up to its agreed end from the start; what others cost is known only so far. */
export const isBillExpected = (
  { order_type, rent_status }: RentalOrder,
  { rentalConfig }: Pick<Vendor, "rentalConfig">,
) => order_type !== "open" && isOrderActive(rent_status) && !rentalConfig.isTimed;

export interface PriceGroup {
  label: string;
  rows: { label: string; value: string }[];
}

/** The names of the prices, in the form and in an order's details. */
export function priceLabels(cycle: BillingCycle | undefined, { param_name }: RentalCategoryConfig) {
  const period = (cycle && billingPeriodWords[cycle]) || "cycle";
  return {
    fixed: `Price/${period}`,
    consumption_limit: `${toDisplayText(param_name)} limit/thing/${period}`,
    consumption_price: `Price/thing/${period}`,
    extra_consumption_rate: `Price/extra ${param_name}/thing`,
  };
}

/** An order's prices in words. */
export function createStrData(order: RentalOrder, currency: string, category: RentalCategoryConfig) {
  const { one_time, fixed, variable } = order.billing_structure ?? {};
  const labels = priceLabels(order.billing_cycle, category);
  const price = (label: string, amount?: number) => ({ label, value: formatAmount(amount, currency) });
  const data: PriceGroup[] = [];
  if (Number(one_time)) data.push({ label: "One time", rows: [price("Price", one_time)] });
  if (Number(fixed)) data.push({ label: "Fixed", rows: [price(labels.fixed, fixed)] });
  if (variable && Number(variable.consumption_limit)) {
    const rows = [
      { label: labels.consumption_limit, value: String(variable.consumption_limit) },
      price(labels.consumption_price, variable.consumption_price),
      price(labels.extra_consumption_rate, Number(variable.extra_consumption_rate) || undefined),
    ];
    data.push({ label: "Variable", rows });
  }
  const strData = data
    .map(({ label }) => label)
    .join(", ")
    .replace(", Variable", " & Variable");
  return { strData, data, cycle: toDisplayText(order.billing_cycle) };
}
