import { Component } from "react";
import { sendLoginOtp } from "@/data/endpoints/session";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { now } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { emptyOtp, OtpDigitBoxes } from "@/kit/controls/OtpDigitBoxes";
import { notifyUser } from "@/kit/feedback/notify-user";

interface Props {
  /** The customer's, who gets the code as soon as the boxes show, unless one was sent a moment ago. */
  mobile_no: string;
  otp: string[];
  setOtp(otp: string[]): void;
}

interface State {
  isSending: boolean;
  /** Seconds until the code may be sent again. */
  wait: number;
}

const RESEND_AFTER = 20;

/** When a number was last sent a code, which holds for who closes the question and opens it again. */
const sentAt = new Map<string, number>();

/** The customer reads this code out to a stranger, so it must never be one that signs in. */
const purpose = "START_ORDER";

export class OtpBoxesInput extends Component<Props, State> {
  override state: State = { isSending: false, wait: 0 };
  private readonly requests = new RequestSlots();
  private timer?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    const end = (sentAt.get(this.props.mobile_no) ?? 0) + RESEND_AFTER;
    if (end > now()) this.countDown(end);
    else void this.send();
  }

  override componentWillUnmount() {
    this.requests.close();
    clearTimeout(this.timer);
  }

  /** By the clock: people leave the application to read the code, and timers sleep meanwhile. */
  private countDown(end: number) {
    const wait = end - now();
    this.setState({ wait });
    if (wait > 0) this.timer = setTimeout(() => this.countDown(end), 1000);
  }

  private readonly send = async () => {
    const isCurrent = this.requests.claim("code");
    const { mobile_no, otp, setOtp } = this.props;
    this.setState({ isSending: true });
    // On a slow network the new code is there before the answer: what is typed from now on belongs to it.
    setOtp(emptyOtp);
    const outcome = await outcomeOf(sendLoginOtp({ mobile_no }, { purpose }));
    if (outcome.kind === "done") sentAt.set(mobile_no, now());
    if (!isCurrent()) return;
    this.setState({ isSending: false });
    if (outcome.kind !== "done") {
      if (!this.props.otp.some(Boolean)) setOtp(otp);
      return void notifyUser("error", outcome.message, "toast");
    }
    notifyUser("success", "OTP sent successfully", "toast");
    this.countDown(now() + RESEND_AFTER);
  };

  override render() {
    const { mobile_no, otp, setOtp } = this.props;
    const { isSending, wait } = this.state;
    return (
      <section id="klvr_otp_input_container">
        <OtpDigitBoxes otp={otp} setOtp={setOtp} />
        <p className="otp-title">Enter the OTP sent to {mobile_no}</p>
        {wait > 0 ? (
          <p className="otp-wait">Resend OTP in {wait} seconds</p>
        ) : (
          <AntButton type="link" disabled={isSending} onClick={this.send}>
            {isSending ? "Sending..." : "Resend OTP"}
          </AntButton>
        )}
      </section>
    );
  }
}
