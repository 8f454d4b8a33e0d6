import { updateService } from "@/data/endpoints/services";
import { wholeOf } from "@/data/lenient";
import { type ServiceChanges, WorkOrderStatus } from "@/data/records";
import { type Outcome, outcomeOf } from "@/data/requests/outcome";
import { notifyUser } from "@/kit/feedback/notify-user";
import { workOrderKinds } from "./kinds";
import type { WorkOrder } from "./load";

/** What goes to the platform, or why nothing does. */
export type Change = { problem: string } | { body: ServiceChanges; doneText?: string };

export async function changeOrder(
  { id, customer_id, entity_name }: WorkOrder,
  change: Change,
  reload: () => void,
  sender = customer_id!,
): Promise<Outcome<unknown>> {
  if ("problem" in change) return { kind: "failed", message: change.problem };
  const outcome = await outcomeOf(updateService({ customer_id: sender, service_id: id }, change.body));
  if (outcome.kind === "done") {
    reload();
    const text = change.doneText ?? (outcome.reply.message || "Updated Successfully!");
    notifyUser("success", `${entity_name}: ${text}`, "toast");
  }
  return outcome;
}

type Litres = number | string | null;

/** Of the status cell: a work order is done or dismissed. */
export function closingOf({ type }: WorkOrder, status: number, litres: Litres): Change {
  if (!workOrderKinds[type].isDelivery || status !== WorkOrderStatus.done) return { body: { status } };
  const fuel_filled = wholeOf(litres);
  return fuel_filled > 0
    ? { body: { status, fuel_filled } }
    : { problem: "Please Enter Valid Fuel Filled in Litres" };
}

export const assignmentOf = (contact_id: number | undefined): Change =>
  contact_id
    ? { body: { assigned_to: [contact_id] }, doneText: "Assigned Successfully!" }
    : { problem: "Please select a user!" };

/** The next step of a fuel fill: the technician's litres, then the manager's verdict. */
export function fuelFillStepOf(
  { status }: WorkOrder,
  { litres, remarks }: { litres: Litres; remarks: string },
  isRejected = false,
): Change {
  if (status === WorkOrderStatus.open) {
    const fuel_filled = wholeOf(litres);
    return fuel_filled > 0
      ? {
          body: { status: WorkOrderStatus.awaitingApproval, fuel_filled },
          doneText: "Ticket Completed Successfully!",
        }
      : { problem: "Please Enter Fuel Filled Value in Litres" };
  }
  if (status !== WorkOrderStatus.awaitingApproval) return { problem: "Invalid request!" };
  if (!remarks.trim()) return { problem: "Please write your remarks!" };
  return {
    body: { status: isRejected ? WorkOrderStatus.dismissed : WorkOrderStatus.done, notes: remarks },
    doneText: `${isRejected ? "Rejected" : "Approved"} Successfully!`,
  };
}
