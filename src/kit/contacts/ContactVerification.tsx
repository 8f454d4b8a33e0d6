import { Component, type ReactNode } from "react";
import { codeIn, contactOf, unchangedMessage, withPlus, type ContactKind } from "@/data/contacts";
import { getUserProfile, sendVerificationOtp, verifyContactOtp } from "@/data/endpoints/session";
import { outcomeOf, replyIn } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { now } from "@/data/time";
import { type NoticePlace, notifyUser } from "@/kit/feedback/notify-user";

interface State {
  /** "editing": a value waits for its code to be asked for. "code": the code was sent. */
  step: "shown" | "editing" | "code";
  /** What is typed; `saved` as long as the step is "shown". */
  value: string;
  otp: string;
  isBusy: boolean;
  /** Seconds until the code may be asked for again. */
  wait: number;
}

/** Where a verification stands, and what its controls can do. */
export interface Verification extends State {
  enableEdit(): void;
  change(value: string): void;
  /** Asks for the code of a changed value. */
  verifyNow(): void;
  /** Asks again; in the step "shown", for the saved value. */
  resend(): void;
  onOtpChange(text: string): void;
  verify(): void;
  cancel(): void;
}

interface Props {
  kind: ContactKind;
  /** What the platform has; a number with its "+". */
  saved: string;
  /** What messages call a number, such as `numberNameOf(client_id)`. */
  numberName: string;
  /** Seconds between two codes. */
  resendAfter?: number;
  noticePlace?: NoticePlace;
  /** Told after each change of the step or the value. */
  onChange?(value: string, step: State["step"]): void;
  /** The platform has this value now. */
  onVerified(value: string): void;
  children(verification: Verification): ReactNode;
}

const updated = { email: "Email Id Updated", mobile: "Mobile Number Updated" };

/**
 * A new address or number of the signed-in user counts once its one-time code has been given.
 * This keeps the steps and makes the requests; whoever uses it draws them.
 */
export class ContactVerification extends Component<Props, State> {
  override state: State = { step: "shown", value: "", otp: "", isBusy: false, wait: 0 };
  /** Whoever types on or gives up has no use for the code that was asked for. */
  private readonly requests = new RequestSlots();
  private timer?: ReturnType<typeof setTimeout>;

  override componentDidUpdate(_props: Props, before: State) {
    const { step, value } = this.state;
    if (step !== before.step || value !== before.value) this.props.onChange?.(this.value(), step);
  }

  override componentWillUnmount() {
    this.requests.close();
    clearTimeout(this.timer);
  }

  private value() {
    return this.state.step === "shown" ? this.props.saved : this.state.value;
  }

  private notify(type: "success" | "error", message: string) {
    notifyUser(type, message, this.props.noticePlace);
  }

  /** By the clock: people leave the application to read the code, and timers sleep meanwhile. */
  private countDown(end: number) {
    clearTimeout(this.timer);
    const wait = Math.max(0, end - now());
    this.setState({ wait });
    if (wait > 0) this.timer = setTimeout(() => this.countDown(end), 1000);
  }

  private begin(step: State["step"], value: string) {
    this.requests.close();
    this.countDown(0);
    this.setState({ step, value, otp: "", isBusy: false });
  }

  private async askForCode(isResend: boolean) {
    const { kind, saved, numberName, resendAfter = 0 } = this.props;
    const value = this.value();
    if (this.state.isBusy || this.state.wait > 0 || !value) return;
    if (value === saved && !isResend) return this.notify("error", unchangedMessage(kind, numberName));
    const isCurrent = this.requests.claim("code");
    const { otp } = this.state;
    // On a slow network the new code is there before the answer: what is typed from now on belongs to it.
    this.setState({ isBusy: true, otp: "" });
    const request = sendVerificationOtp(contactOf(kind, value), { purpose: "VERIFY_CONTACT" });
    const outcome = await outcomeOf(request);
    if (!isCurrent()) return;
    this.setState({ isBusy: false });
    if (outcome.kind !== "done") {
      this.setState((now) => ({ otp: now.otp || otp }));
      return this.notify("error", outcome.message);
    }
    this.setState({ step: "code", value });
    this.countDown(now() + resendAfter);
    this.notify("success", "OTP sent successfully");
  }

  /** A code counts once. When its answer was lost, the profile tells whether the platform took it. */
  private async isTaken(value: string) {
    const { kind } = this.props;
    const profile = replyIn(await outcomeOf(getUserProfile()));
    return kind === "email" ? profile?.EmailId === value : withPlus(profile?.ContactNo ?? "") === value;
  }

  /** Its reply counts even after "Cancel": the platform has changed the contact by then. */
  private async checkCode() {
    const { kind } = this.props;
    const { value, otp, isBusy } = this.state;
    if (isBusy) return;
    this.setState({ isBusy: true });
    const outcome = await outcomeOf(
      verifyContactOtp({ ...contactOf(kind, value), otp: Number.parseInt(otp, 10) }),
    );
    const isDone = outcome.kind === "done" || (outcome.mayBeDone && (await this.isTaken(value)));
    this.setState({ isBusy: false });
    if (!isDone) return this.notify("error", outcome.message);
    this.props.onVerified(value);
    this.begin("shown", "");
    this.notify("success", updated[kind]);
  }

  private readonly actions: Omit<Verification, keyof State> = {
    enableEdit: () => this.begin("editing", this.props.saved),
    change: (value) => this.begin("editing", this.props.kind === "email" ? value.trim() : withPlus(value)),
    verifyNow: () => void this.askForCode(false),
    resend: () => void this.askForCode(true),
    onOtpChange: (text) => this.setState({ otp: codeIn(text).slice(0, 6) }),
    verify: () => void this.checkCode(),
    cancel: () => this.begin("shown", ""),
  };

  override render() {
    return this.props.children({ ...this.state, value: this.value(), ...this.actions });
  }
}
