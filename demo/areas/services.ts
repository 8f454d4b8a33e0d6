/*
 * Lists service tickets for the assets that a user may see, and moves a ticket on to its next
 * step. Calibrations come from a source of their own, the other types from the work orders of a
 * period. An update has to pass two gates before changeOrder runs: the user must be able to see
 * the ticket's asset, and objectionTo must find nothing against the step.
 */
import { RoleType } from "@/data/access";
import * as paths from "@/data/paths/services";
import { type ServiceChanges, type ServiceTicket, WorkOrderStatus } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { failure } from "../replies";
import { refused, serve } from "../serve";
import { changeOrder, orderOf, ordersOf } from "../work-orders";
import { userOf } from "../users";
import { calibrationOrdersOf } from "../workflows/calibrations";
import { DAY } from "../world/calendar";
import { now } from "../world/clock";
import { seenBy, visibleAssets } from "./visible";

serve(paths.servicesList, ({ user, params, query }) => {
  const assets = visibleAssets(user, params.customer_id);
  if (!assets) return refused;
  const type = query.get("type");
  if (type === "calibration") return { status: "success", data: calibrationOrdersOf(assets) };
  const upto = Number(query.get("end_time")) || now();
  // Without a start, issues go back to the very beginning, other types to 30 days before the end
  // asked for.
  const from = Number(query.get("start_time")) || (type === "issue" ? 0 : upto - 30 * DAY);
  const orders = ordersOf(assets, type, from, upto);
  const onlyOpen = query.get("status") === "open";
  return {
    status: "success",
    data: onlyOpen ? orders.filter((order) => order.status === WorkOrderStatus.open) : orders,
  };
});

const managers: number[] = [RoleType.administrator, RoleType.manager];

function objectionTo(change: ServiceChanges, order: ServiceTicket, user: Account): string | undefined {
  const isFuelFill = order.type === "fuel_management";
  const isOpen = order.status === WorkOrderStatus.open;
  const closes = change.status === WorkOrderStatus.done || change.status === WorkOrderStatus.dismissed;
  // Others may still send an open fuel fill for approval, as that neither closes nor assigns it.
  if (isFuelFill && (closes || change.assigned_to) && !managers.includes(user.role_type)) {
    return "Only a manager can do this.";
  }
  if (change.assigned_to) {
    // An unknown user fails too, because undefined is not the ticket's customer.
    const areOwn = change.assigned_to.every((id) => userOf(id)?.account.client_id === order.customer_id);
    return isOpen && areOwn ? undefined : "This ticket can't be assigned to that user.";
  }
  // A fuel fill goes from open to awaiting approval, and only from there to done or dismissed.
  // Other tickets close straight from open, except issues, which can't be closed here.
  const isNextStep = isFuelFill
    ? (isOpen && change.status === WorkOrderStatus.awaitingApproval) ||
      (order.status === WorkOrderStatus.awaitingApproval && closes)
    : isOpen && closes && order.type !== "issue";
  return isNextStep ? undefined : "This ticket has been changed meanwhile.";
}

serve(paths.updateService, ({ user, params, body }) => {
  const order = orderOf(Number(params.service_id));
  if (!customerFor(user, params.customer_id) || !order || !seenBy(user, order.entity_id)) return refused;
  const objection = objectionTo(body, order, user);
  if (objection) return failure(objection);
  changeOrder(order, body, user);
  return { status: "success", message: "Work order updated." };
});
