import { Component } from "react";
import { mergeCustomers } from "@/data/endpoints/customers";
import { outcomeOf } from "@/data/requests/outcome";
import { AntSelect } from "@/kit/controls/AntSelect";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { CommonModal } from "@/kit/dialogs/CommonModal";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { CustomerListRow } from "./rows";

interface Props {
  /** Of one partner, in the order in which they were ticked. */
  rows: readonly CustomerListRow[];
  countText: string;
  onMerged(): void;
  /** No answer came. The list loads anew, perhaps without them. */
  onLost(): void;
  onClose(): void;
}

interface State {
  primaryMergeId?: number;
  mergeLoading: boolean;
}

export class MergeDialog extends Component<Props, State> {
  override state: State = { mergeLoading: false };

  private readonly onMergeClick = async () => {
    const { rows, onMerged, onLost } = this.props;
    const { primaryMergeId: primary_customer_id } = this.state;
    const vendor_id = rows[0]?.customer.vendor_id;
    if (!primary_customer_id) return notifyUser("error", "Please select a primary customer!", "toast");
    if (rows.length === 0) return notifyUser("error", "Please select at least one customer!", "toast");
    if (!vendor_id) return notifyUser("error", "No vendor found for selected customers!", "toast");
    this.setState({ mergeLoading: true });
    const customer_ids = rows.map(({ id }) => id);
    const outcome = await outcomeOf(mergeCustomers(vendor_id, { primary_customer_id, customer_ids }));
    this.setState({ mergeLoading: false });
    if (outcome.kind !== "done") {
      if (outcome.mayBeDone) onLost();
      return notifyUser("error", outcome.message, "toast");
    }
    onMerged();
    return notifyUser("success", "Customer merge successful!", "toast");
  };

  override render() {
    const { primaryMergeId, mergeLoading } = this.state;
    return (
      <CommonModal
        isVisible
        noIcon
        custom_body_className="fixed-width customer-merge-dialog"
        title="Merge Customers"
        okTitle="Merge"
        cancelTitle="Cancel"
        closeLoading={mergeLoading}
        onOk={this.onMergeClick}
        onCancel={this.props.onClose}
        customBody={
          <div className="customer-merge">
            <p>
              {
                "Please choose the primary customer from the list below. All other selected customers will be deleted and merged into the primary customer."
              }
            </p>
            {this.props.countText && <p>{this.props.countText}</p>}
            <AntSelect
              aria-label="Primary customer"
              placeholder="Select primary customer"
              showSearch={searchByLabel}
              options={this.props.rows.map(asOption)}
              value={primaryMergeId}
              disabled={mergeLoading}
              onChange={(id: number) => this.setState({ primaryMergeId: id })}
            />
          </div>
        }
      />
    );
  }
}
