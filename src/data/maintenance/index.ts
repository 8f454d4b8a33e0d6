import { getServicesList } from "../endpoints/services";
import type { Id } from "../requests/endpoint";
import { listOf, numberOf } from "../lenient";
import type { ServiceTicket } from "../records";
import { outcomeOf, type Outcome } from "../requests/outcome";
import { formatTime, now } from "../time";

export { getServiceDueText } from "./schedule";

/** The state of a maintenance service, as the services page writes it. */
export const MaintenanceStatus = { pending: 0, completed: 1, ignored: 2 } as const;

export type MaintenanceServices = Outcome<{ data?: ServiceTicket[] }>;

/** It never rejects: a failure has its line, too. */
export const getMaintenanceServiceAlerts = (client_id: Id): Promise<MaintenanceServices> =>
  outcomeOf(getServicesList(client_id, { type: "maintenance" }));

/** Those that are known already are better than a failure. */
export const newerServices = (known: MaintenanceServices | undefined, news: MaintenanceServices) =>
  known?.kind === "done" && news.kind !== "done" ? known : news;

const NOTHING_SCHEDULED = "No maintenance scheduled";
/** A date that has just passed is due, until the platform calls it overdue. */
const daysText = (seconds: number) => {
  const days = Math.max(0, Math.floor(seconds / 86_400));
  return `${days} ${days === 1 ? "day" : "days"}`;
};
const closedOn = (how: string, ticket: ServiceTicket) =>
  `Maintenance ${how} on ${formatTime(ticket.update_time, "DD MMM YYYY, HH:mm")}`;

export const isOverdue = ({ alert_stage }: ServiceTicket) => alert_stage === "Overdue";

/** How far a ticket is from its due points, or how far past them: "12 Run Hrs or 3 days". Empty when there is nothing to say. */
export function getTicketDueText(ticket: ServiceTicket): string {
  if (!numberOf(ticket.due_at)) return "";
  const hours = numberOf(ticket.due_hours) || 0;
  const remaining = numberOf(ticket.due_at) - now();
  const points = isOverdue(ticket)
    ? [hours < 0 && `${-hours} Run Hrs`, remaining < 0 && daysText(-remaining)]
    : [hours !== 0 && `${hours} Run Hrs`, remaining !== 0 && daysText(remaining)];
  return points.filter(Boolean).join(" or ");
}

function dueText(ticket: ServiceTicket): string {
  const due_at = numberOf(ticket.due_at) || 0;
  if (!due_at) return NOTHING_SCHEDULED;
  const status = Number(ticket.status);
  if (status === MaintenanceStatus.completed) return closedOn("completed", ticket);
  if (status === MaintenanceStatus.ignored) return closedOn("ignored", ticket);

  const text = getTicketDueText(ticket);
  if (!text) return NOTHING_SCHEDULED;
  return `Maintenance ${isOverdue(ticket) ? "overdue since" : "due at"} ${text}`;
}

/** One line about a thing's next service, or nothing while they are asked for and for a customer who has none. */
export function getMaintenanceDueText(
  services: MaintenanceServices | undefined,
  thing_id: Id,
): string | undefined {
  if (!services) return undefined;
  if (services.kind !== "done") return "Maintenance could not be loaded";
  const tickets = listOf(services.reply.data);
  if (tickets.length === 0) return undefined;
  const ticket = tickets.find(({ entity_id }) => Number(entity_id) === Number.parseInt(String(thing_id), 10));
  return ticket ? dueText(ticket) : NOTHING_SCHEDULED;
}
