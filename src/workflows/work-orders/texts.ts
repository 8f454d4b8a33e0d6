import { round, upperFirst } from "es-toolkit";
import { figureText, litresOf } from "@/data/generator-figures";
import { listOf, numberOf, wholeOf } from "@/data/lenient";
import { isOverdue } from "@/data/maintenance";
import { type ServiceTicket, type ServiceTicketData, WorkOrderStatus } from "@/data/records";
import { formatTime, minuteText, now } from "@/data/time";
import { workOrderKinds } from "./kinds";
import type { WorkOrder } from "./load";

const shortTime = (at: number | undefined) => (at ? formatTime(at, "DD MMM, HH:mm") : "NA");

/** From the last pre-alert back to the fifth before the due point. */
const preAlertColours = ["FF3434", "FF8B8B", "FC773C", "FFC078", "FFE478"];

export function getAlertStageClass(order: WorkOrder): string | undefined {
  const { type, alert_stage, ticket_data } = order;
  if (isOverdue(order)) return "alert_stage_D40000";
  if (!workOrderKinds[type].hasPreAlerts) return alert_stage === "Due" ? "alert_stage_FF3434" : undefined;
  const stagesLeft = numberOf(ticket_data?.pre_alert_count) - wholeOf(alert_stage?.slice(-1));
  const colour = preAlertColours[stagesLeft];
  return colour && `alert_stage_${colour}`;
}

function spanText(seconds: number): string {
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  if (hours >= 24) return `${Math.floor(hours / 24)} days`;
  return hours > 0 ? `${hours} hrs ${minutes % 60} minutes` : `${minutes} minutes`;
}

export function getIssueDueInfo(due_at: number | undefined) {
  if (!due_at) return undefined;
  const left = due_at - now();
  const distance = `${left < 0 ? "Overdue since" : "In"} ${spanText(Math.abs(left))}`;
  return { time: minuteText(due_at), distance, isLate: left < 0 };
}

export function getMaintenanceIntervalText(data: ServiceTicketData | undefined): string {
  const { maintenance_required_runhour: hours, maintenance_required_timout: days } = data ?? {};
  return [hours && `${hours} Run Hrs`, days && `${days} days`].filter(Boolean).join(" or ") || "-";
}

export const priorityText = ({ priority }: ServiceTicket) => upperFirst(priority ?? "") || "-";

/** A fuel fill has one. */
export const assigneeOf = ({ assigned_to }: ServiceTicket) => listOf(assigned_to)[0];

export const assigneesText = ({ assigned_to }: ServiceTicket) =>
  listOf(assigned_to)
    .map(({ name }) => name)
    .join(", ") || "-";

export function litresText(value: unknown, decimals?: number): string | undefined {
  const litres = numberOf(value);
  if (Number.isNaN(litres)) return undefined;
  return decimals === undefined ? `${litres} L` : figureText(litres, "L", { decimals });
}

export function fuelLevelText(data: ServiceTicketData | undefined): string {
  const { current_fuel_percentage: percent, tank_capacity } = data ?? {};
  const litres = litresOf(percent, tank_capacity);
  return litres === undefined ? "-" : `${round(litres, 2)} L (${percent}%)`;
}

export const filledOnText = (data: ServiceTicketData | undefined) =>
  litresText(data?.system_fuel_filled) && data?.fuel_filled_time
    ? `(Filled on: ${shortTime(data.fuel_filled_time)})`
    : undefined;

/** Who closed a work order, and when. */
export function closingText(order: WorkOrder): string | undefined {
  const { type, status, ticket_data } = order;
  if (status === WorkOrderStatus.open) return undefined;
  const { hasPreAlerts, isDelivery, isReported, needsApproval } = workOrderKinds[type];
  if (isReported) return shortTime(order.update_time);
  if (needsApproval) {
    return `Closed by ${order.requested_by || "NA"} on ${shortTime(order.request_time)}`;
  }
  const closing = `by ${order.update_by || "NA"} on ${shortTime(order.update_time)}`;
  if (isDelivery && ticket_data?.fuel_filled) {
    return `${closing} (Fuel Filled: ${ticket_data.fuel_filled} L)`;
  }
  return hasPreAlerts && order.alert_stage ? `${closing} at ${order.alert_stage} stage` : closing;
}

/** How a work order ended while somebody was still asked about it. */
export const outcomeText = (order: WorkOrder | undefined) =>
  order
    ? `${order.entity_name}: ${workOrderKinds[order.type].statusLabels[order.status]} ${closingText(order)}`
    : "This work order is no longer in the list.";
