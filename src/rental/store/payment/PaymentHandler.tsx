import { Component, createRef, type ReactNode } from "react";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { settings } from "@/data/settings";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntSpin } from "@/kit/controls/AntSpin";
import { notifyUser } from "@/kit/feedback/notify-user";
import { pay, type PaymentInitiation } from "@/phone";
import { PaymentSuccessPage } from "./PaymentSuccessPage";
import { forgetCharged, payOrder, type Verdict, verifyEarlierPayment } from "./settle";
import "./payment.css";

export interface PaymentMessage {
  text: string;
  /** False where nothing is known to have failed. */
  isFailure: boolean;
  /** The booking can't be paid any more: what still offers that shows an old state. */
  isOver?: boolean;
}

interface Props {
  /** The order that is due, or how to make one; that is asked until it gives an id. Without one nothing is charged. */
  order?: number | (() => Promise<{ order_id?: number; isPaid?: boolean; message?: string }>);
  /** With it the success page asks for the documents that this rider lacks. */
  client_id?: number;
  /** Nothing clears the former message. */
  setMessage(message?: PaymentMessage): void;
  /** The success page's button. */
  onDone(): void;
  children(onPayButtonClick: () => void): ReactNode;
}

interface State {
  /** "paidEarlier": it is not this attempt that came through. */
  step?: "starting" | "verifying" | "paid" | "paidEarlier";
  /** Back was pressed, but a request still holds the screen: the next press leaves it. */
  isLeaving?: boolean;
}

export function tellPayment(message?: PaymentMessage) {
  if (message) notifyUser(message.isFailure ? "error" : "warning", message.text, "toast");
}

const waitingTexts = {
  starting: "Please wait while we take you to the payments page!",
  verifying: "Processing your payment. Please wait!",
};
const retryError = "We encountered an issue processing your payment. We kindly ask that you try again!";
export const firstError =
  'We have encountered an issue processing your payment. To book your ride, kindly pay within 15 minutes! Please try one more time, or you may do it later from the "Rides" Page.';
const unconfirmed =
  "We could not confirm your payment yet. Keep the app open and try again: we check that payment first, before anything new is charged.";

/** Pays for one order. Meanwhile it covers the screen, and afterwards it shows the success page. */
export class PaymentHandler extends Component<Props, State> {
  override state: State = {};
  private readonly cover = createRef<HTMLDivElement>();
  private isShown = false;
  /** Aborted when the rider leaves this attempt. */
  private attempt = new AbortController();
  /** A second press can come before the cover is drawn. */
  private isPaying = false;
  private order_id = typeof this.props.order === "number" ? this.props.order : undefined;

  override componentDidMount() {
    this.isShown = true;
  }

  override componentWillUnmount() {
    this.isShown = false;
    this.attempt.abort();
  }

  private readonly gateway = (payment: PaymentInitiation) =>
    pay(payment, {
      callbackUrl: settings.PAYMENT_CALLBACK_URL,
      pageUrl: settings.PAYMENT_PAGE_URL,
      place: this.cover.current,
      stop: this.attempt.signal,
    });

  private readonly showVerifying = () => this.setState({ step: "verifying", isLeaving: false });

  private async run(): Promise<Verdict | "paidEarlier" | PaymentMessage> {
    const { order } = this.props;
    const earlier = await verifyEarlierPayment(this.showVerifying);
    if (earlier && earlier.verdict !== "failed") {
      // Of a payment from before a restart nobody knows the order: it is none that somebody pays for now.
      const isOfThis = earlier.entity_id ? earlier.entity_id === this.order_id : !order;
      return earlier.verdict === "paid" && !isOfThis ? "paidEarlier" : earlier.verdict;
    }
    if (!order || this.attempt.signal.aborted) return "failed";
    this.setState({ step: "starting" });
    if (!this.order_id && typeof order === "function") {
      const { order_id, isPaid, message } = await order();
      if (isPaid) return "paidEarlier";
      if (!order_id) return { text: message || "Incomplete order details!", isFailure: true };
      this.order_id = order_id;
    }
    const result = await payOrder(this.order_id!, this.gateway, this.showVerifying);
    if (typeof result === "string") return result;
    if (typeof order === "number") return { text: result.reason, isFailure: true, isOver: true };
    this.order_id = undefined;
    return { text: `${result.reason} Try once more to book this ride anew.`, isFailure: true, isOver: true };
  }

  private readonly onPayButtonClick = async () => {
    if (this.isPaying) return;
    this.isPaying = true;
    this.attempt = new AbortController();
    this.setState({ step: "starting" });
    this.props.setMessage();
    const result = await this.run();
    this.isPaying = false;
    const isPaid = result === "paid" || result === "paidEarlier";
    // Whoever books the same ride from now on wants a second bike.
    if (isPaid) forgetCharged();
    if (!this.isShown) {
      // Who went back and hears nothing would book once more.
      if (isPaid) {
        notifyUser("success", "Payment Successful.", "toast");
        // What is shown since then still waits for the payment.
        tellLostAnswer();
      } else if (result === "unconfirmed") notifyUser("warning", unconfirmed, "toast");
      return;
    }
    this.setState({ step: isPaid ? result : undefined, isLeaving: false });
    const { setMessage, order } = this.props;
    if (typeof result === "object") setMessage(result);
    else if (result === "unconfirmed") setMessage({ text: unconfirmed, isFailure: false });
    else if (result === "failed")
      setMessage({ text: typeof order === "number" ? retryError : firstError, isFailure: true });
  };

  private readonly finish = () => {
    this.setState({ step: undefined });
    this.props.onDone();
  };

  /** Back cancels an open checkout. What was paid is verified first, and then leads on. */
  private readonly goBack = () => {
    const { step } = this.state;
    if (step === "starting") this.setState({ isLeaving: true }, () => this.attempt.abort());
    else if (step !== "verifying") this.finish();
  };

  override render() {
    const { step, isLeaving } = this.state;
    return (
      <div id="kelvra_payment_handler">
        {this.props.children(this.onPayButtonClick)}
        {step && (
          <AntDrawer
            visible
            className="payment-screen"
            aria-label="Payment"
            width="100%"
            closable={false}
            maskClosable={false}
            keyboard={false}
            push={false}
            onClose={isLeaving ? undefined : this.goBack}
          >
            {step === "paid" || step === "paidEarlier" ? (
              <PaymentSuccessPage
                client_id={this.props.client_id}
                isEarlier={step === "paidEarlier"}
                onDone={this.finish}
              />
            ) : (
              <div id="payment_loading_screen">
                <AntSpin size="large" aria-label="loading" />
                <output>{waitingTexts[step]} Kindly do not close the app or go back.</output>
                <div ref={this.cover} />
              </div>
            )}
          </AntDrawer>
        )}
      </div>
    );
  }
}
