import { useState } from "react";
import { mergeCustomers } from "@/data/endpoints/customers";
import { outcomeOf } from "@/data/requests/outcome";
import { AntSelect } from "@/kit/controls/AntSelect";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { ActionDialog } from "@/kit/dialogs/ActionDialog";
import type { Job } from "@/kit/feedback/Sending";
import type { CustomerListRow } from "./rows";

interface Props {
  /** Of one partner, in the order in which they were ticked. */
  rows: readonly CustomerListRow[];
  countText: string;
  onMerged(): void;
  /** Left after a lost answer: the list loads anew, perhaps without them. */
  onLost(): void;
  onClose(): void;
}

export function MergeDialog({ rows, countText, onMerged, onLost, onClose }: Props) {
  const [primary_customer_id, setPrimary] = useState<number>();
  const [isUnsure, setUnsure] = useState(false);
  const options = namedApart(rows);
  const names = (isWanted: (id: number) => boolean) =>
    options.flatMap(({ value, label }) => (isWanted(value) ? label : [])).join(", ");
  const merge: Job = async () => {
    const vendor_id = rows[0]?.customer.vendor_id;
    if (!primary_customer_id) return { kind: "failed", message: "Please select a primary customer!" };
    if (rows.length === 0) return { kind: "failed", message: "Please select at least one customer!" };
    if (!vendor_id) return { kind: "failed", message: "No vendor found for selected customers!" };
    const customer_ids = rows.map(({ id }) => id);
    const outcome = await outcomeOf(mergeCustomers(vendor_id, { primary_customer_id, customer_ids }));
    setUnsure(outcome.kind !== "done" && Boolean(outcome.mayBeDone));
    return outcome;
  };
  return (
    <ActionDialog
      title="Merge Customers"
      about={options.map(({ label }) => label)}
      okText="Merge"
      submit={merge}
      doneText={`Customer merge successful! ${names((id) => id === primary_customer_id)}`}
      noticePlace="toast"
      onDone={onMerged}
      onClose={isUnsure ? onLost : onClose}
    >
      <div className="customer-merge">
        <p>
          {
            "Please choose the primary customer from the list below. All other selected customers will be deleted and merged into the primary customer."
          }
        </p>
        {countText && <p>{countText}</p>}
        <AntSelect
          aria-label="Primary customer"
          placeholder="Select primary customer"
          showSearch={searchByLabel}
          options={options}
          value={primary_customer_id}
          onChange={setPrimary}
        />
        {primary_customer_id && rows.length > 1 && (
          <p>
            Will be deleted: <strong>{names((id) => id !== primary_customer_id)}</strong>
          </p>
        )}
      </div>
    </ActionDialog>
  );
}
