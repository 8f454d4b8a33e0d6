import { activateThing, deactivateThing } from "@/data/endpoints/things";
import { outcomeOf } from "@/data/requests/outcome";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { confirmStatus } from "@/kit/feedback/confirm-status";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { ThingListRow } from "./rows";
import "./list.css";

interface Props {
  row: Pick<ThingListRow, "id" | "thing_name" | "customer_id" | "application_id" | "status">;
  onChanged(status: ThingListRow["status"]): void;
}

/** Activates or deactivates a thing after a question. It moves only when it is given the new status. */
export function StatusSwitch({ row, onChanged }: Props) {
  const isActive = row.status === "active";
  const setStatusThing = async () => {
    const of = { client_id: row.customer_id, application_id: row.application_id, thing_id: row.id };
    const outcome = await outcomeOf(isActive ? deactivateThing(of) : activateThing(of));
    if (tellOutcome(outcome, `Thing status updated: ${row.thing_name}`))
      onChanged(isActive ? "inactive" : "active");
  };
  const onUpdateStatus = () => confirmStatus(row.thing_name, isActive, setStatusThing);
  return (
    <AntSwitch
      className="thing-switch"
      checked={isActive}
      checkedChildren="Active"
      unCheckedChildren="Inactive"
      title={isActive ? "Active" : "Inactive"}
      aria-label={`${row.thing_name} is active`}
      onChange={onUpdateStatus}
    />
  );
}
