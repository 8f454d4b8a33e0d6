import { Component, type ReactNode } from "react";
import { updateUserDocuments } from "@/data/endpoints/customers";
import { APPROVED, hasPicture, identityDocuments, REJECTED } from "@/data/identity-documents";
import type { RentalOrder } from "@/data/records";
import { replyOf, settled } from "@/data/requests/outcome";
import { isWiderThanPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { BackModal } from "@/kit/controls/BackModal";
import { onFirstPress } from "@/kit/controls/first-press";
import { Checkbox, Input } from "@/kit/controls/plain";
import { DocumentSides } from "@/kit/documents/DocumentSides";
import { type Job, type Sender, Sending } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { StateTag } from "@/kit/text/StateTag";
import type { OrdersHost } from "../host";
import {
  areSame,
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
  /** Missing while it is loaded. What was entered stays meanwhile. */
  order?: RentalOrder;
  /** Why it is still missing. */
  notice?: ReactNode;
  /** The order that is shown is an older one by now. */
  onOutdated(): void;
  onClose(): void;
}

interface State {
  /** Until the user has touched a box, those of the undecided documents are checked. */
  checkedDoc?: readonly DocumentKey[];
  remarks: string;
  /** The one that was pressed last. */
  decision?: Decision;
}

const SOMETHING_WRONG = "Something went wrong!";
const titles: Record<DocumentKey, string> = { aadhar: "Aadhaar", driving_licence: "Driving License" };

/** The hub looks at a rider's documents, and approves or rejects them. */
export class OrderDocumentsApproval extends Component<Props, State> {
  override state: State = { remarks: "" };

  private checked() {
    const documents = this.props.order ? documentsOf(this.props.order) : {};
    return this.state.checkedDoc?.filter((key) => showCheckBox(documents[key])) ?? undecidedOf(documents);
  }

  private onDocCheck(isChecked: boolean, key: DocumentKey) {
    const others = this.checked().filter((other) => other !== key);
    this.setState({ checkedDoc: isChecked ? [...others, key] : others });
  }

  private readonly review =
    (order: RentalOrder, decision: Decision): Job =>
    async (endIfLeft) => {
      const { customer_id, user_list } = order;
      const user_id = user_list?.[0]?.id;
      if (!customer_id || !user_id) return { kind: "failed", message: SOMETHING_WRONG };
      const { host, onOutdated } = this.props;
      const checked = this.checked();
      this.setState({ decision });
      const latest = await settled(host.askOrder(order.order_id));
      const refusal = (reason: string) =>
        ({ kind: "failed", message: `${reason} Nothing was sent.` }) as const;
      if (latest.kind !== "done") return refusal(latest.message);
      // The rider may have replaced a picture, and nobody decides on one that they haven't seen.
      if (!latest.reply || !areSame(checked, documentsOf(order), documentsOf(latest.reply))) {
        onOutdated();
        return refusal("The documents have changed since you opened them.");
      }
      endIfLeft();
      const request = updateUserDocuments(
        { vendor_id: host.vendor.vendor_id, client_id: customer_id, user_id },
        reviewOf(checked, decision, this.state.remarks),
      );
      return settled(replyOf(request, SOMETHING_WRONG));
    };

  /** Nothing is decided twice unseen. */
  private readonly lookAgain = () => {
    this.setState({ checkedDoc: [] });
    this.props.onOutdated();
  };

  private readonly onReviewed = () => {
    this.setState({ remarks: "" });
    this.lookAgain();
  };

  private content(order: RentalOrder, isHeld: boolean) {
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
                  // What a decision on its way is about stays as it is.
                  disabled={isHeld}
                  checked={this.checked().includes(key)}
                  onChange={({ target }) => this.onDocCheck(target.checked, key)}
                >
                  {titles[key]}
                </Checkbox>
              ) : undefined
            }
            pictures={documents[key]}
            review={decisionOf(documents[key])}
            extra={!hasPicture(documents[key]) && <StateTag>Not uploaded</StateTag>}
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

  private footer(order: RentalOrder, { isBusy, isHeld, send }: Sender) {
    const { remarks } = this.state;
    const ends = {
      doneText: "Document status updated!",
      onDone: this.onReviewed,
      onLost: this.lookAgain,
    };
    const button = (name: string, decision: Decision) => (
      <AntButton
        type={decision === APPROVED ? "primary" : "default"}
        danger={decision === REJECTED}
        aria-label={name}
        loading={isBusy && decision === this.state.decision}
        disabled={isBusy && decision !== this.state.decision}
        onClick={onFirstPress(() => void send(this.review(order, decision), ends))}
      >
        {name}
      </AntButton>
    );
    return (
      <div className="order-review-actions">
        <Input
          aria-label="Remarks"
          placeholder="Remarks"
          disabled={isHeld}
          value={remarks}
          onChange={({ target }) => this.setState({ remarks: target.value })}
        />
        {button("Approve", APPROVED)}
        {button("Reject", REJECTED)}
      </div>
    );
  }

  private dialog(sender: Sender) {
    const { order, notice } = this.props;
    const onClose = () => sender.isHeld || this.props.onClose();
    const frame = {
      open: true,
      title: "Documents Approval",
      className: "order-review",
      mask: { closable: false },
      keyboard: false,
      footer: order && this.checked().length > 0 ? this.footer(order, sender) : null,
      children: order ? this.content(order, sender.isHeld) : (notice ?? <SkeletonRows count={2} />),
    };
    return isWiderThanPhone() ? (
      <BackModal {...frame} centered width={540} onCancel={onClose} />
    ) : (
      <AntDrawer {...frame} width="100%" onClose={onClose} />
    );
  }

  override render() {
    return <Sending>{(sender) => this.dialog(sender)}</Sending>;
  }
}
