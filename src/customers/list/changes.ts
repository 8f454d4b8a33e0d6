import {
  archiveCustomer,
  deactivateCustomer,
  deleteCustomerGroup,
  reactivateCustomer,
  removeCustomer,
} from "@/data/endpoints/customers";
import { outcomeOf } from "@/data/requests/outcome";
import { isActiveStatus } from "@/data/things";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { Row } from "./rows";

/** The changes of a customer's standing. Each needs only a question. */
export const changes = {
  deactivate: {
    label: "Deactivate",
    ask: (name: string) => `Do you want to deactivate ${name} ?`,
    send: deactivateCustomer,
    done: "Industry deactivated successfully",
  },
  activate: {
    label: "Activate",
    ask: (name: string) => `Do you want to activate ${name}?`,
    send: reactivateCustomer,
    done: "Industry made active successfully",
  },
  archive: {
    label: "Archive",
    ask: (name: string) => `Do you want to archive ${name} ?`,
    send: archiveCustomer,
    done: "Industry archived successfully",
  },
  delete: {
    label: "Delete",
    ask: (name: string) => `Do you want to delete ${name} ?`,
    send: removeCustomer,
    done: "Customer deleted successfully",
  },
  deleteGroup: {
    label: "Delete",
    ask: () => "Do you want to delete this industry ?",
    send: deleteCustomerGroup,
    done: "Industry group deleted successfully",
  },
};

export type Change = keyof typeof changes;

export function changesOn(row: Row): Change[] {
  if (row.members) return ["deleteGroup"];
  const { status } = row.customer;
  if (status === "archived") return ["activate", "delete"];
  return [isActiveStatus(status) ? "deactivate" : "activate", "archive", "delete"];
}

export const isDeleting = (change: Change) => change === "delete" || change === "deleteGroup";

export function confirmChange(change: Change, row: Row, onDone: () => void) {
  const { ask, send, done } = changes[change];
  const name = row.name || "this industry";
  askFirst({
    title: ask(name),
    about: name,
    content: row.members && "All contacts will be deleted from this group !!!",
    isDangerous: change !== "activate",
    onOk: async () => {
      const outcome = await outcomeOf(send(row.members ? row.group_id : row.id));
      if (tellOutcome(outcome, `${done}: ${name}`)) onDone();
    },
  });
}
