import type { RentalOrder, RentalOrders } from "@/data/records";
import { formatTime, now } from "@/data/time";
import { describe, heading, lines, table, titleBand } from "@/kit/report/blocks";
import type { ReportDescriptor } from "@/kit/report/description";
import { assigneeText, type ById } from "../people";
import type { PlainDocument } from "../plain-pdf";
import { orderZone, plainCurrency, rentStatusTexts, type Vendor } from "../rules";

/** A file holds the first so many orders. */
export const REPORT_PAGING = { page: 1, pageSize: 200 };

export interface ReportSetting {
  client_name: string;
  currency: string;
  vendor: Pick<Vendor, "isTestDrive">;
  salesExecutiveList?: ById;
  filtersText?: string;
}

type Column = readonly [title: string, cell: (order: RentalOrder) => string | number | undefined];

const dateText = (at: number | undefined, pattern = "DD MMM YYYY") =>
  at ? formatTime(at, pattern, orderZone()) : undefined;

export function assetText({ assets }: RentalOrder): string {
  const asset = assets?.[0];
  if (!asset) return "NA";
  return (asset.group_name || "-") + (asset.thing_name ? ` (${asset.thing_name})` : "");
}

function columnsOf({ currency, vendor, salesExecutiveList = {} }: ReportSetting): Column[] {
  if (vendor.isTestDrive) {
    return [
      ["Enquiry No.", (order) => order.custom_order_id],
      ["Customer", (order) => order.customer_name],
      ["Start Date", (order) => dateText(order.start_date, "DD MMM YYYY, HH:mm")],
      ["Asset", assetText],
      ["Assigned To", (order) => assigneeText(order, salesExecutiveList)],
      ["Status", (order) => order.rent_status && rentStatusTexts[order.rent_status]],
    ];
  }
  return [
    ["Order Id", (order) => order.custom_order_id],
    ["Customer", (order) => order.customer_name],
    ["Start Date", (order) => dateText(order.start_date)],
    ["End Date", (order) => dateText(order.end_date)],
    ["Order Type", (order) => (order.order_type === "closed" ? "close" : order.order_type)],
    ["Things Count", (order) => order.asset_count],
    ["Order Status", (order) => order.rent_status],
    [`Bill(${plainCurrency(currency)})`, (order) => order.bill],
  ];
}

export function orderTableOf(orders: readonly RentalOrder[], setting: ReportSetting) {
  const columns = columnsOf(setting);
  return {
    head: columns.map(([title]) => title),
    rows: orders.map((order) => columns.map(([, cell]) => cell(order) ?? "-")),
  };
}

/** A part of the orders must not pass for all of them. */
export const shareText = ({ orders, total_order_count: count = 0 }: RentalOrders) =>
  count > orders.length ? `The first ${orders.length} of ${count} orders` : undefined;

export function orderListReport(list: RentalOrders, setting: ReportSetting): ReportDescriptor {
  const { client_name, filtersText } = setting;
  const { head, rows } = orderTableOf(list.orders, setting);
  // It takes the place of an empty line, as other programs read the file by the places of its lines.
  const share = shareText(list) ?? "";
  return describe(
    [
      titleBand({
        title: `Orders List Report - ${client_name}`,
        period: `Generated on: ${formatTime(now(), "DD MMM YYYY, HH:mm")}`,
      }),
      ...(filtersText ? [heading("Filters"), lines([filtersText, share])] : [lines([share])]),
      table(
        head.map((title, place) => ({ title, dataIndex: String(place) })),
        rows.map((cells) => Object.fromEntries(cells.entries())),
        { rowsPerPage: 10, columnsPerPage: 8 },
      ),
    ],
    `Order List Report - ${client_name}`,
  );
}

export const plainOrderList = (list: RentalOrders, setting: ReportSetting): PlainDocument => ({
  title: setting.client_name,
  subtitle: shareText(list),
  tables: [{ title: "Rental Orders List", ...orderTableOf(list.orders, setting) }],
});
