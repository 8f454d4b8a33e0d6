import { useState } from "react";
import { deleteClientUser, updateUserStatus } from "@/data/endpoints/users";
import { outcomeOf } from "@/data/requests/outcome";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { nameIn } from "../choice";
import type { AppChoice } from "../place";
import { lookOf } from "./actions";
import type { CellProps } from "./list-view";
import { applicationsToChange } from "./rows";

export type Change = "delete" | "status";

interface Props extends CellProps {
  change: Change;
  application: AppChoice;
  onDone(): void;
  onClose(): void;
}

function send({ change, row, application, view: { client_id } }: Props) {
  const ids = applicationsToChange(row, change, application);
  if (change === "delete") return deleteClientUser({ client_id, user_id: row.id }, { applications: ids });
  return updateUserStatus(
    { client_id, user_id: row.id },
    { application_details: ids, is_active: row.isActive ? 0 : 1 },
  );
}

function subjectOf({ change, row, application, view }: Props) {
  const isOfAll = application === "all";
  // Each application has a status of its own, which this replaces.
  if (change === "status") return isOfAll ? `${row.name} in all applications` : row.name;
  const from = isOfAll ? "all applications" : nameIn(view.directory.allApplications, application);
  return from ? `${row.name} from ${from}` : row.name;
}

const doneTexts = { delete: "User deleted successfully", status: "User status updated successfully" };

/** Asks before a user is deleted, deactivated or activated, and does it. */
export function UserConfirmation(props: Props) {
  const { change, row, onDone, onClose } = props;
  const [isBusy, setBusy] = useState(false);
  const { label, icon } = lookOf(change, row);
  const onOk = async () => {
    setBusy(true);
    const outcome = await outcomeOf(send(props));
    onClose();
    if (tellOutcome(outcome, doneTexts[change])) onDone();
  };
  return (
    <AntPasswordModal
      isVisible
      icon={icon}
      title={`Do you want to ${label.toLowerCase()} ?`}
      customBody={<p className="users-question">{subjectOf(props)}</p>}
      okTitle="Yes"
      closeLoading={isBusy}
      onOk={onOk}
      onCancel={onClose}
      onClose={onClose}
    />
  );
}
