import { sumBy } from "es-toolkit";
import { withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import { type ServiceTicket, WorkOrderStatus } from "@/data/records";
import type { SummaryItem } from "../framework/builder";

/** How many calls for fuel the platform raised, and what came of them. */
export function fuelDeliverySummary(orders: readonly ServiceTicket[], customers: number): SummaryItem[] {
  const completed = orders.filter(({ status }) => Number(status) === WorkOrderStatus.done);
  const sum = sumBy(completed, ({ ticket_data }) => numberOf(ticket_data?.fuel_filled) || 0);
  // All the digits that were entered, without those that adding fractions makes up.
  const litres = Number(sum.toPrecision(12));
  const success = (100 * completed.length) / orders.length;
  return [
    { name: "Current Active Customers", value: customers },
    { name: "Total Delivery Alert Triggers", value: orders.length },
    { name: "Total Fuel Deliveries", value: completed.length },
    { name: "Delivery Success (%)", value: withUnit(success, "%") },
    { name: "Amount of Fuel Delivered", value: litres ? `${litres} L` : 0 },
  ];
}
