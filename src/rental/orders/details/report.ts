import { compact, uniq } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { ReportFile } from "@/reports";
import type { PlainDocument } from "../plain-pdf";
import { createColumns, cycleRows, cyclesOf } from "./cycles";
import { createKpiData, type ShownOrder } from "./figures";
import { createHeaderData } from "./header";
import { createThingsData } from "./things";

/** The long heads would else squeeze a cycle's dates onto three lines. */
const unbroken = (text: string) => text.replaceAll(" ", "\u00A0");

/** `filtered_id`: the thing whose cycles the page shows in place of the order's. */
export function orderReportOf(shown: ShownOrder, filtered_id?: number): PlainDocument {
  const { order, vendor, people, currency } = shown;
  const header = createHeaderData(order, vendor, people);
  const kpis = createKpiData(shown);
  const columns = createColumns(order, currency);
  const things = createThingsData(order).sort((one, other) => one.id - other.id);
  // Things with and without a device have different figures.
  const names = uniq(things.flatMap(({ summary }) => summary.map(({ name }) => name)));
  const items = listOf(order.inventory_items);
  const line = [header.order_id, header.order_type, header.billing_cycle, header.rent_status];
  const filtered = things.find(({ id }) => id === filtered_id);
  return {
    title: compact([header.customer_name, header.mobile_no && `(${header.mobile_no})`]).join(" "),
    subtitle: `Order ID: ${line.map((text) => text || "-").join("  |  ")}`,
    tables: compact([
      {
        head: kpis.map(({ name }) => name),
        rows: [kpis.map(({ value, note }) => compact([value, note]).join("\n") || "-")],
      },
      order.billing_cycle !== "one_time" && {
        title: `Billing cycle trend${filtered ? ` (${filtered.name})` : ""}`,
        head: columns.map(({ title }) => title),
        rows: cycleRows(columns, cyclesOf(order, filtered_id)).map((cells) => cells.map(unbroken)),
      },
      {
        title: "Things Summary",
        head: ["Thing Name", ...names],
        rows: things.map(({ name, summary }) => [
          name,
          ...names.map((wanted) => summary.find((figure) => figure.name === wanted)?.value ?? "-"),
        ]),
      },
      items.length > 0 && {
        title: "Items",
        head: ["Item", "Quantity", "Unit"],
        rows: items.map(({ name, quantity, unit }) => [name || "-", quantity ?? "-", unit || "-"]),
      },
    ]),
  };
}

export async function orderReportFile(shown: ShownOrder, filtered_id?: number): Promise<ReportFile> {
  const { plainPdf } = await import("../plain-pdf");
  const { custom_order_id, order_id } = shown.order;
  const blob = await plainPdf(orderReportOf(shown, filtered_id));
  return { blob, name: `Order Report ${custom_order_id || order_id}.pdf` };
}
