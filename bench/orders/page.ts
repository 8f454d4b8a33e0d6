// Runs in the browser that orders.bench.ts opens.
import { Backyard } from "@/data/backyard/Backyard";
import type { RentalOrder } from "@/data/records";
import { reportFile } from "@/kit/report/write-report";
import { orderListReport, orderTableOf } from "@/rental/orders/list/report";
import { vendorOfType } from "@/rental/orders/rules";
import type { writeBare } from "../files/bare.worker";

const DAY = 86_400;
const orders = Array.from({ length: 200 }, (_, order_id): RentalOrder => {
  const start_date = 1_770_000_000 + order_id * DAY;
  return {
    order_id,
    custom_order_id: `ID/1100/${3000 + order_id}/2026`,
    customer_name: `Customer ${order_id % 40}`,
    start_date,
    end_date: start_date + 30 * DAY,
    order_type: "closed",
    asset_count: 1 + (order_id % 4),
    rent_status: "completed",
    bill: 1000 + order_id * 379,
  };
});
const setting = {
  client_name: "Rentals",
  currency: "₹",
  vendor: vendorOfType("others", { vendor_id: 1100 }),
  filtersText: "Status - Completed Rent",
};
const { head: titles, rows: cells } = orderTableOf(orders, setting);

const report = async () => (await reportFile(orderListReport({ orders }, setting), "pdf")).size;

async function bare() {
  const worker = new Worker(new URL("../files/bare.worker.ts", import.meta.url), { type: "module" });
  return (await new Backyard<typeof writeBare>(worker, { format: "pdf", titles, cells }).answer).size;
}

Object.assign(globalThis, { report, bare });
