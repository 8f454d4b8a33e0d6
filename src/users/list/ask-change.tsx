import { deleteClientUser, updateUserStatus } from "@/data/endpoints/users";
import { outcomeOf } from "@/data/requests/outcome";
import { askFirst } from "@/kit/feedback/ask-first";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { Named } from "@/data/records";
import { nameIn } from "../choice";
import type { AppChoice } from "../place";
import { lookOf } from "./actions";
import { applicationsToChange, type UserRow } from "./rows";

type Change = "delete" | "status";

interface Asked {
  client_id: number;
  change: Change;
  row: UserRow;
  application: AppChoice;
  applications?: readonly Named[];
}

function send({ change, row, application, client_id }: Asked) {
  const ids = applicationsToChange(row, change, application);
  if (change === "delete") return deleteClientUser({ client_id, user_id: row.id }, { applications: ids });
  return updateUserStatus(
    { client_id, user_id: row.id },
    { application_details: ids, is_active: row.isActive ? 0 : 1 },
  );
}

function subjectOf({ change, row, application, applications = [] }: Asked) {
  const isOfAll = application === "all";
  // Each application has a status of its own, which this replaces.
  if (change === "status") return isOfAll ? `${row.name} in all applications` : row.name;
  const from = isOfAll ? "all applications" : nameIn(applications, application);
  return from ? `${row.name} from ${from}` : row.name;
}

const doneTexts = { delete: "User deleted successfully", status: "User status updated successfully" };

/** Asks before a user is deleted, deactivated or activated, and does it. */
export function askChange(asked: Asked, onDone: () => void) {
  const { change, row } = asked;
  const { label, icon } = lookOf(change, row);
  return askFirst({
    icon,
    title: `Do you want to ${label.toLowerCase()} ?`,
    about: subjectOf(asked),
    okText: "Yes",
    cancelText: "Close",
    isDangerous: change === "delete" || row.isActive,
    onOk: async () => {
      if (tellOutcome(await outcomeOf(send(asked)), `${doneTexts[change]}: ${row.name}`)) onDone();
    },
  });
}
