import type { TextLookup } from "@/data/access";
import { billingCycleLabels, type Subscription, type SubscriptionTemplate } from "@/data/records";
import type { Tab } from "./access";
import { type Catalogue, customerNameOf, typeNameOf } from "./catalogue";
import { cyclesText, moneyText, mrrText, statuses, termDayText } from "./texts";

/** A line of either list. */
export type Row = Subscription & SubscriptionTemplate & { id: number };

/** A column as the file has it; the table draws a few of them in its own way. */
export interface ListField {
  dataIndex: string;
  pdf_title: string;
  sorter_key?: string;
  isFigure?: boolean;
  valueOf(row: Row): string | number;
}

export function fieldsOf(tab: Tab, catalogue: Catalogue, t: TextLookup): ListField[] {
  const field = (
    dataIndex: string,
    pdf_title: string,
    valueOf: ListField["valueOf"],
    sorter_key?: string,
  ) => ({
    dataIndex,
    pdf_title,
    valueOf,
    sorter_key,
  });
  const figure = (...given: Parameters<typeof field>) => ({ ...field(...given), isFigure: true });
  const type = field("thing_type", "Thing Type", (row) => typeNameOf(catalogue, row));
  const terms = [
    field("billing_freq", "Billing Frequency", (row) => billingCycleLabels[row.billing_freq ?? ""] ?? ""),
    figure("fixed_price", "Fixed Price", (row) => moneyText(t, row.fixed_price, row.currency)),
    figure("price_per_thing", "Price Per Thing", (row) =>
      row.plan_type === "free" ? "Free-Trial" : moneyText(t, row.price_per_thing, row.currency),
    ),
  ];
  const buffer = field("buffer_period", "Buffer Period (Days)", (row) => row.buffer_period ?? "");
  if (tab === "template") {
    return [
      field("vendor_id", "Partner", (row) => customerNameOf(catalogue, row.vendor_id)),
      type,
      ...terms,
      figure("no_of_billing_cycle", "Billing Cycles", cyclesText),
      buffer,
    ];
  }
  const billed = (row: Row) => (row.plan_type === "free" ? row.things_no : row.max_things) ?? "";
  const unbilled = ({ things_no, max_things }: Row) =>
    Math.max(Number(things_no) - Number(max_things), 0) || 0;
  return [
    field("owner_id", "Owner", (row) => customerNameOf(catalogue, row.owner_id)),
    field("end_customer_id", "End Customer", (row) => customerNameOf(catalogue, row.end_customer_id)),
    type,
    field("status", "Status", (row) => statuses[row.status ?? ""]?.label ?? row.status ?? ""),
    figure("max_things", "Billed Things", billed, "max_things"),
    figure("un_billed_things", "Unbilled Things", unbilled),
    ...terms,
    figure("mrr", "MRR", (row) => mrrText(t, row.mrr), "mrr"),
    field("start_date", "Start Date", (row) => termDayText(row.start_date), "start_date"),
    field("last_billed", "Last Billed", (row) => termDayText(row.last_billed), "last_billed"),
    field("renew_time", "Renewal", (row) => termDayText(row.renew_time), "end_date"),
    figure("expire_remaining_day", "Days Left", (row) => row.expire_remaining_day ?? ""),
    buffer,
  ];
}

/** The platform keeps prices from some users. A trial has none either, nor what costs a fixed price. */
export const hasPrices = (rows: readonly Row[]) => rows.some((row) => "price_per_thing" in row);

/** For those who get none: a column of dashes tells nothing. */
export const withoutPrices = (fields: readonly ListField[]) =>
  fields.filter(({ dataIndex }) => dataIndex !== "price_per_thing");
