import { groupBy, sortBy } from "es-toolkit";
import { type ServiceTicket, type Thing, WorkOrderStatus } from "@/data/records";
import { now, startOf } from "@/data/time";
import { idsOf, ofTypes, type Count } from "./site-things";

const isCritical = ({ priority }: ServiceTicket) => priority?.toLowerCase() === "critical";

export function countOpen(orders: readonly ServiceTicket[], at = now()) {
  const open = orders.filter(({ status }) => status === WorkOrderStatus.open);
  const overdue = open.filter(({ due_at }) => due_at && due_at < at);
  return {
    open_tickets: open.length,
    critical_overdue: overdue.filter(isCritical).length,
    critical: open.filter(isCritical).length,
    overdue: overdue.length,
  };
}

export function getWorkorderValues(orders: readonly ServiceTicket[]): Count[] {
  const { open_tickets, critical_overdue, critical, overdue } = countOpen(orders);
  return [
    { title: "Open", value: open_tickets },
    { title: "Critical Overdue", value: critical_overdue },
    { title: "Critical", value: critical },
    { title: "Overdue", value: overdue },
  ];
}

/** The work orders of some sites, or of all; with types, only those about such things. */
export function ordersOf(
  orders: readonly ServiceTicket[],
  sites: readonly number[] | undefined,
  types: readonly number[],
  things: readonly Thing[],
) {
  const thing_ids = new Set(idsOf(ofTypes(things, types)));
  return orders.filter(
    ({ site_id = 0, entity_id = 0 }) =>
      (!sites || sites.includes(site_id)) && (types.length === 0 || thing_ids.has(entity_id)),
  );
}

export interface TrendDay {
  day: number;
  ticket_created: number;
  ticket_closed: number;
}

/** A closed work order counts on the day when it was raised. */
export function buildWorkorderTrend(orders: readonly ServiceTicket[]): TrendDay[] {
  const dated = orders.filter(({ generated_at }) => generated_at);
  const days = Object.entries(groupBy(dated, ({ generated_at }) => startOf("day", generated_at))).map(
    ([day, raised]) => ({
      day: Number(day),
      ticket_created: raised.length,
      ticket_closed: raised.filter(({ submit_time }) => submit_time).length,
    }),
  );
  return sortBy(days, ["day"]);
}
