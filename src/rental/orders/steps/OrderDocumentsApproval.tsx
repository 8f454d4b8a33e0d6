import { Component } from "react";
import { updateUserDocuments } from "@/data/endpoints/customers";
import { APPROVED, identityDocuments, REJECTED } from "@/data/identity-documents";
import type { RentalOrder } from "@/data/records";
import { mayHaveChanged, outcomeOf } from "@/data/requests/outcome";
import { isWiderThanPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { BackModal } from "@/kit/controls/BackModal";
import { Checkbox, Input } from "@/kit/controls/plain";
import { DocumentSides } from "@/kit/documents/DocumentSides";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { OrdersHost } from "../host";
import {
  type Decision,
  decisionOf,
  type DocumentKey,
  documentsOf,
  hasRejected,
  reviewOf,
  showCheckBox,
  undecidedOf,
} from "./review";
import "./steps.css";

interface Props {
  host: OrdersHost;
  /** Missing while it is loaded. */
  order?: RentalOrder;
  onDecided(): void;
  onClose(): void;
}

interface State {
  /** Until the user has touched a box, those of the undecided documents are checked. */
  checkedDoc?: readonly DocumentKey[];
  remarks: string;
  sending?: Decision;
}

const titles: Record<DocumentKey, string> = { aadhar: "Aadhaar", driving_licence: "Driving License" };

/** The hub looks at a rider's documents, and approves or rejects them. */
export class OrderDocumentsApproval extends Component<Props, State> {
  override state: State = { remarks: "" };

  private checked() {
    const { order } = this.props;
    return this.state.checkedDoc ?? (order ? undecidedOf(documentsOf(order)) : []);
  }

  private onDocCheck(isChecked: boolean, key: DocumentKey) {
    const others = this.checked().filter((other) => other !== key);
    this.setState({ checkedDoc: isChecked ? [...others, key] : others });
  }

  private async onSubmit({ customer_id, user_list }: RentalOrder, decision: Decision) {
    const { host, onDecided } = this.props;
    const user_id = user_list?.[0]?.id;
    const SOMETHING_WRONG = "Something went wrong!";
    if (this.state.sending) return;
    if (!customer_id || !user_id) return void tellOutcome({ kind: "failed", message: SOMETHING_WRONG });
    this.setState({ sending: decision });
    const request = updateUserDocuments(
      { vendor_id: host.vendor.vendor_id, client_id: customer_id, user_id },
      reviewOf(this.checked(), decision, this.state.remarks),
    );
    const outcome = await outcomeOf(
      request.then((reply) => ({ ...reply, message: reply.message || reply.Message || SOMETHING_WRONG })),
    );
    this.setState({ sending: undefined });
    tellOutcome(outcome, "Document status updated!");
    if (!mayHaveChanged(outcome)) return;
    this.setState({ checkedDoc: [], remarks: "" });
    onDecided();
  }

  private content(order: RentalOrder) {
    const documents = documentsOf(order);
    return (
      <div className="identity-documents">
        <p className="order-review-customer">
          {[order.customer_name, order.custom_order_id].filter(Boolean).join(" · ")}
        </p>
        {identityDocuments.map(({ key }) => (
          <DocumentSides
            key={key}
            title={titles[key]}
            heading={
              showCheckBox(documents[key]) ? (
                <Checkbox
                  checked={this.checked().includes(key)}
                  onChange={({ target }) => this.onDocCheck(target.checked, key)}
                >
                  {titles[key]}
                </Checkbox>
              ) : undefined
            }
            pictures={documents[key]}
            review={decisionOf(documents[key])}
          />
        ))}
        {hasRejected(documents) && documents.document_remarks && (
          <p>
            <strong>Remarks added:</strong> {documents.document_remarks}
          </p>
        )}
      </div>
    );
  }

  private footer(order: RentalOrder) {
    const { remarks, sending } = this.state;
    const button = (name: string, decision: Decision) => (
      <AntButton
        type={decision === APPROVED ? "primary" : "default"}
        danger={decision === REJECTED}
        aria-label={name}
        loading={sending === decision}
        disabled={sending !== undefined && sending !== decision}
        onClick={() => void this.onSubmit(order, decision)}
      >
        {name}
      </AntButton>
    );
    return (
      <div className="order-review-actions">
        <Input
          aria-label="Remarks"
          placeholder="Remarks"
          value={remarks}
          onChange={({ target }) => this.setState({ remarks: target.value })}
        />
        {button("Approve", APPROVED)}
        {button("Reject", REJECTED)}
      </div>
    );
  }

  override render() {
    const { order, onClose } = this.props;
    const frame = {
      open: true,
      title: "Documents Approval",
      className: "order-review",
      mask: { closable: false },
      keyboard: false,
      footer: order && this.checked().length > 0 ? this.footer(order) : null,
      children: order ? this.content(order) : <SkeletonRows count={2} />,
    };
    return isWiderThanPhone() ? (
      <BackModal {...frame} centered width={540} onCancel={onClose} />
    ) : (
      <AntDrawer {...frame} width="100%" onClose={onClose} />
    );
  }
}
