import { RoleType } from "@/data/access";
import * as paths from "@/data/paths/services";
import type { ServiceChanges, ServiceTicket } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { changeTicket, status, ticketOf, ticketsOf } from "../tickets";
import { userOf } from "../users";
import { calibrationTicketsOf } from "../workflows/calibrations";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { seenBy, visibleAssets } from "./visible";

serve(paths.servicesList, ({ user, params, query }) => {
  const assets = visibleAssets(user, params.customer_id);
  if (!assets) return refused;
  const type = query.get("type");
  if (type === "calibration") return { status: "success", data: calibrationTicketsOf(assets) };
  const upto = Number(query.get("end_time")) || now();
  const from = Number(query.get("start_time")) || (type === "issue" ? 0 : upto - 30 * DAY);
  const tickets = ticketsOf(assets, type, from, upto);
  const onlyOpen = query.get("status") === "open";
  return { status: "success", data: onlyOpen ? tickets.filter((ticket) => ticket.status === 0) : tickets };
});

const managers: number[] = [RoleType.administrator, RoleType.manager];

function objectionTo(change: ServiceChanges, ticket: ServiceTicket, user: Account): string | undefined {
  const isFuelFill = ticket.type === "fuel_management";
  const isOpen = ticket.status === status.pending;
  const closes = change.status === status.completed || change.status === status.ignored;
  if (isFuelFill && (closes || change.assigned_to) && !managers.includes(user.role_type)) {
    return "Only a manager can do this.";
  }
  if (change.assigned_to) {
    const areOwn = change.assigned_to.every((id) => userOf(id)?.account.client_id === ticket.customer_id);
    return isOpen && areOwn ? undefined : "This ticket can't be assigned to that user.";
  }
  const isNextStep = isFuelFill
    ? (isOpen && change.status === status.awaitingApproval) ||
      (ticket.status === status.awaitingApproval && closes)
    : isOpen && closes && ticket.type !== "issue";
  return isNextStep ? undefined : "This ticket has been changed meanwhile.";
}

serve(paths.updateService, ({ user, params, body }) => {
  const ticket = ticketOf(Number(params.service_id));
  if (!customerFor(user, params.customer_id) || !ticket || !seenBy(user, ticket.entity_id)) return refused;
  const objection = objectionTo(body, ticket, user);
  if (objection) return failure(objection);
  changeTicket(ticket, body, user);
  return { status: "success", message: "Work order updated." };
});
