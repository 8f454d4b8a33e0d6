import { Component } from "react";
import MessageOutlined from "@ant-design/icons/MessageOutlined";
import { addOrderFeedback, getOrderFeedbacks } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { OrderFeedback } from "@/data/records";
import { replyOf, settled } from "@/data/requests/outcome";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { AntTabs } from "@/kit/controls/AntTabs";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntTimeline } from "@/kit/controls/AntTimeline";
import { DialogFrame } from "@/kit/dialogs/DialogFrame";
import { notifyUser } from "@/kit/feedback/notify-user";
import { Asked } from "@/kit/feedback/Asked";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { ById } from "../people";
import { ORDER_APPLICATION } from "../rules";
import { noteLine } from "./note-line";
import "./notes.css";

interface Props {
  /** The vendor. */
  client_id: number;
  orderId: number;
  allUsersList: ById;
  onClose(): void;
}

interface State {
  activeKey: "form" | "list";
  rating?: number;
  message: string;
}

const RATING = "How satisfied were you with the overall performance of the vehicle during the test drive?";
const MESSAGE = "Describe your test drive experience.";

const feedbackRatingLabels: Record<number, string | undefined> = {
  5: "Very satisfied",
  4: "Satisfied",
  3: "Neutral",
  2: "Dissatisfied",
  1: "Very dissatisfied",
};
const ratings = [5, 4, 3, 2, 1].map((value) => ({ value, label: feedbackRatingLabels[value] }));

const unfilled = { rating: undefined, message: "" };

/** What the customer thought of a test drive: a dialog, open while it is mounted. */
export class RentalFeedback extends Component<Props, State> {
  override state: State = { ...unfilled, activeKey: "form" };

  private get ids() {
    const { client_id, orderId } = this.props;
    return { client_id, application_id: ORDER_APPLICATION, order_id: orderId };
  }

  private readonly fetchFeedback = async () => listOf((await replyOf(getOrderFeedbacks(this.ids))).feedbacks);

  private readonly save: Job = async () => {
    const feedback = { rating: this.state.rating, message: this.state.message.trim() || undefined };
    if (!feedback.rating && !feedback.message) {
      return void notifyUser("error", "Please fill the form to submit feedback!", "toast");
    }
    return settled(replyOf(addOrderFeedback(this.ids, { feedback }), "Something went wrong!"));
  };

  private readonly ends = {
    doneText: "Feedback added successfully!",
    onDone: () => this.setState({ ...unfilled, activeKey: "list" }),
    // It tells whether the feedback was saved.
    onLost: () => this.setState({ activeKey: "list" }),
  };

  private form() {
    const { rating, message } = this.state;
    return (
      <div className="rental-feedback-form">
        <fieldset>
          <legend>{RATING}</legend>
          <AntRadioGroup
            vertical
            options={ratings}
            value={rating}
            onChange={(event) => this.setState({ rating: event.target.value })}
          />
        </fieldset>
        <label htmlFor="feedback_message">{MESSAGE}</label>
        <AntTextArea
          id="feedback_message"
          rows={4}
          value={message}
          onChange={(event) => this.setState({ message: event.target.value })}
        />
      </div>
    );
  }

  private list(feedbacks: OrderFeedback[]) {
    if (feedbacks.length === 0) return <p className="rental-notes-none">No feedbacks added yet!</p>;
    const items = feedbacks.map(({ feedback, ...written }) => ({
      content: (
        <>
          <strong>{noteLine(written, this.props.allUsersList)}</strong>
          <small>{RATING}</small>
          <p>{feedbackRatingLabels[feedback?.rating ?? 0] ?? "-"}</p>
          <small>{MESSAGE}</small>
          <p>{feedback?.message || "-"}</p>
        </>
      ),
    }));
    return (
      <div className="rental-notes">
        <AntTimeline items={items} />
      </div>
    );
  }

  override render() {
    const { activeKey } = this.state;
    // Mounted with its tab, the list is fetched whenever it is shown.
    const list = activeKey === "list" && (
      <Asked ask={this.fetchFeedback} waiting={<SkeletonRows count={2} rows={2} />}>
        {(feedbacks) => this.list(feedbacks)}
      </Asked>
    );
    return (
      <Sending noticePlace="toast">
        {({ isBusy, isHeld, send }) => (
          <DialogFrame
            icon={<MessageOutlined />}
            title="Feedback"
            hidesTitle
            okText="Save"
            onOk={activeKey === "form" ? () => void send(this.save, this.ends) : undefined}
            onClose={this.props.onClose}
            isBusy={isBusy}
            isHeld={isHeld}
            modal={{ mask: { closable: false }, keyboard: false }}
          >
            <AntTabs
              activeKey={activeKey}
              onChange={(key) => this.setState({ activeKey: key as State["activeKey"] })}
              items={[
                { key: "form", label: "New Feedback", children: this.form() },
                { key: "list", label: "Feedbacks", children: list },
              ]}
            />
          </DialogFrame>
        )}
      </Sending>
    );
  }
}
