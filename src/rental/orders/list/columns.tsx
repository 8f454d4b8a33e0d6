import { Link } from "react-router";
import { decimals } from "@/data/days/texts";
import { formatTime } from "@/data/time";
import type { ListColumn } from "@/kit/lists/list-columns";
import { RowCard } from "@/kit/lists/RowCard";
import { OrderStatus } from "../OrderStatus";
import { assigneeText } from "../people";
import {
  accessAvailable,
  isBillExpected,
  orderName,
  orderTimeText,
  orderZone,
  rowLinkOf,
  toDisplayText,
} from "../rules";
import { DocOpener, OrderActions, type OrderListing, type OrderRow } from "./cells";
import { assetText } from "./report";

type Column = ListColumn<OrderRow>;

export function createColumns(listing: OrderListing): Column[] {
  const { vendor, people, currency } = listing;
  const { isTestDrive, isRentalStore, rentalConfig } = vendor;
  const column = (title: string, render: Column["render"], look?: Partial<Column>): Column => ({
    key: title,
    title,
    render,
    ...look,
  });
  const date = (title: string, key: "start_date" | "end_date") =>
    column(
      title,
      ({ [key]: at, order_type }) => {
        if (at) return orderTimeText(at, vendor);
        return key === "end_date" && order_type === "open" ? "NA (Open order)" : "NA";
      },
      { width: rentalConfig.isTimed ? 160 : 140 },
    );
  const name = (order: OrderRow) => {
    const link = rowLinkOf(order, listing);
    return link ? <Link to={link}>{orderName(order)}</Link> : orderName(order);
  };
  const bill = (order: OrderRow) => (
    <>
      {isBillExpected(order, vendor) && <small className="order-expected">expected </small>}
      {decimals(order.bill)}
    </>
  );
  // The store's table has the most columns, and vehicles with long names.
  const narrow = isRentalStore ? { width: "9%" } : {};
  return [
    column(isTestDrive ? "Enquiry No." : "Order ID", name, narrow),
    column("Customer", ({ customer_name }) => customer_name || "-", narrow),
    date("Start Date", "start_date"),
    !isTestDrive && date("End Date", "end_date"),
    rentalConfig.isTimed &&
      column("Asset", assetText, isRentalStore ? { leastWidth: 170 } : { width: "22%" }),
    !rentalConfig.isTimed &&
      column("Order Type", ({ order_type }) => toDisplayText(order_type) || "-", { width: 110 }),
    !rentalConfig.isTimed &&
      column("Things", ({ asset_count }) => asset_count ?? "-", { width: 80, align: "right" }),
    isTestDrive && column("Assigned To", (order) => assigneeText(order, people.salesExecutiveList)),
    isRentalStore &&
      column("Documents", (order) => <DocOpener order={order} listing={listing} />, { width: 140 }),
    column("Status", (order) => <OrderStatus order={order} vendor={vendor} />, {
      width: vendor.testDriveV2 ? 220 : 110,
    }),
    rentalConfig.kpi.bill &&
      column(`Bill (${currency})`, bill, {
        // Only rentals by day have an "expected" bill.
        width: rentalConfig.isTimed ? 100 : 150,
        align: "right",
      }),
    accessAvailable(vendor, "edit") &&
      column("Action", (order) => <OrderActions order={order} listing={listing} />, {
        width: rentalConfig.feedback ? 100 : 70,
        align: "right",
      }),
  ].filter((shown) => shown !== false);
}

function OrderCard({ order, listing }: { order: OrderRow; listing: OrderListing }) {
  const { vendor } = listing;
  const link = rowLinkOf(order, listing);
  const pattern = vendor.rentalConfig.isTimed ? "DD/MM/YYYY, HH:mm" : "DD/MM/YYYY";
  const period = [order.start_date, order.end_date].map((at) =>
    at ? formatTime(at, pattern, orderZone()) : "NA",
  );
  return (
    <RowCard
      title={order.customer_name || orderName(order)}
      caption={
        <>
          {orderName(order)}
          <br />
          {period.join(" - ")}
          <span className="order-card-states">
            <OrderStatus order={order} vendor={vendor} />
            {vendor.isRentalStore && <DocOpener order={order} listing={listing} />}
          </span>
        </>
      }
      corner={<OrderActions order={order} listing={listing} />}
      onOpen={link ? () => listing.go(link) : undefined}
    />
  );
}

export const cardOf = (listing: OrderListing) => (order: OrderRow) => (
  <OrderCard order={order} listing={listing} />
);
