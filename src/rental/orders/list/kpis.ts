import { sumBy } from "es-toolkit";
import { figureText } from "@/data/generator-figures";
import { numberOf, wholeOf } from "@/data/lenient";
import type { OrderSummary } from "@/data/records";
import type { OrderCount, Vendor } from "../rules";

export interface OrderKpi {
  label: string;
  /** Smaller, behind the label. */
  note?: string;
  value: string;
  lastMonth?: string;
}

/** Cancelled orders don't count. */
const counted = [
  "approval_pending",
  "customer_approved",
  "upcoming",
  "delayed",
  "ongoing",
  "completed",
] as const;

const isCount = (count: unknown) => Number.isFinite(wholeOf(count));
const countText = (count: unknown, absent = "-") => (isCount(count) ? String(wholeOf(count)) : absent);

export function orderKpisOf(summary: OrderSummary, { rentalConfig, isTestDrive }: Vendor): OrderKpi[] {
  const sumOf = (keys: readonly (keyof OrderSummary)[]) => sumBy(keys, (key) => wholeOf(summary[key]));
  const of = (label: string, key: keyof OrderSummary) => ({ label, value: countText(summary[key]) });
  const sum = sumOf(counted);
  const all: Record<OrderCount, OrderKpi | false> = {
    total_order: isCount(sum) && { label: "Total", value: countText(summary.total_orders, String(sum)) },
    new_order: of("New Orders", "approval_pending"),
    new_order_pending: { ...of("New Orders", "approval_pending"), note: "(Pending)" },
    new_order_approved: isCount(summary.customer_approved) && {
      ...of("New Orders", "customer_approved"),
      note: "(Approved)",
    },
    upcoming: isTestDrive
      ? { label: "Upcoming", value: countText(sumOf(["upcoming", "delayed"]), "NA") }
      : of("Upcoming", "upcoming"),
    ongoing: of("Ongoing", "ongoing"),
    completed: of("Completed", "completed"),
    cancelled: of("Cancelled", "cancelled"),
    this_month: {
      ...of("This month order", "this_month_order"),
      lastMonth: countText(summary.last_month_order),
    },
  };
  return Object.entries(all).flatMap(([key, kpi]) =>
    kpi && rentalConfig.kpi.order_count[key as OrderCount] ? kpi : [],
  );
}

export function billKpisOf(summary: OrderSummary, currency: string): OrderKpi[] {
  const textOf = (key: keyof OrderSummary) => {
    const amount = numberOf(summary[key]);
    return amount ? `${currency} ${figureText(amount)}` : "0";
  };
  return [
    { label: "Total Bill till now", value: textOf("total_bill_till_now") },
    {
      label: "This month income",
      value: textOf("this_month_income"),
      lastMonth: textOf("last_month_income"),
    },
  ];
}
