import { getServicesList } from "../endpoints/services";
import type { Id } from "../requests/endpoint";
import { listOf, numberOf } from "../lenient";
import { type ServiceTicket, WorkOrderStatus } from "../records";
import { type Outcome, replyOf, settled } from "../requests/outcome";
import { formatTime, now } from "../time";

export { getServiceDueText } from "./schedule";

export type MaintenanceOrders = Outcome<{ data?: ServiceTicket[] }>;

export const askMaintenanceOrders = (client_id: Id) =>
  replyOf(getServicesList(client_id, { type: "maintenance" }));

/** It never rejects: a failure has its line, too. */
export const getMaintenanceServiceAlerts = (client_id: Id): Promise<MaintenanceOrders> =>
  settled(askMaintenanceOrders(client_id));

const NOTHING_SCHEDULED = "No maintenance scheduled";
/** Below zero for a date that has passed, until the platform calls it overdue. */
const daysText = (seconds: number) => {
  const days = Math.floor(seconds / 86_400);
  return `${days} ${days === 1 ? "day" : "days"}`;
};
const closedOn = (how: string, order: ServiceTicket) =>
  `Maintenance ${how} on ${formatTime(order.update_time, "DD MMM YYYY, HH:mm")}`;

export const isOverdue = ({ alert_stage }: ServiceTicket) => alert_stage === "Overdue";

/** How far a work order is from its due points, or how far past them: "12 Run Hrs or 3 days". Empty when there is nothing to say. */
export function getWorkOrderDueText(order: ServiceTicket): string {
  if (!numberOf(order.due_at)) return "";
  const hours = numberOf(order.due_hours) || 0;
  const remaining = numberOf(order.due_at) - now();
  const points = isOverdue(order)
    ? [hours < 0 && `${-hours} Run Hrs`, remaining < 0 && daysText(-remaining)]
    : [hours !== 0 && `${hours} Run Hrs`, remaining !== 0 && daysText(remaining)];
  return points.filter(Boolean).join(" or ");
}

function dueText(order: ServiceTicket): string {
  const due_at = numberOf(order.due_at) || 0;
  if (!due_at) return NOTHING_SCHEDULED;
  const status = Number(order.status);
  if (status === WorkOrderStatus.done) return closedOn("completed", order);
  if (status === WorkOrderStatus.dismissed) return closedOn("ignored", order);

  const text = getWorkOrderDueText(order);
  if (!text) return NOTHING_SCHEDULED;
  return `Maintenance ${isOverdue(order) ? "overdue since" : "due at"} ${text}`;
}

/** One line about a thing's next maintenance, or nothing while it is asked for and for a customer who has none. */
export function getMaintenanceDueText(
  answer: MaintenanceOrders | undefined,
  thing_id: Id,
): string | undefined {
  if (!answer) return undefined;
  if (answer.kind !== "done") return "Maintenance could not be loaded";
  const orders = listOf(answer.reply.data);
  if (orders.length === 0) return undefined;
  const order = orders.find(({ entity_id }) => Number(entity_id) === Number.parseInt(String(thing_id), 10));
  return order ? dueText(order) : NOTHING_SCHEDULED;
}
