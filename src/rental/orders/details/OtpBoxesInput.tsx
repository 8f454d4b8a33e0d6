import { Component } from "react";
import { sendLoginOtp } from "@/data/endpoints/session";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AntButton } from "@/kit/controls/AntButton";
import { OtpDigitBoxes } from "@/kit/controls/OtpDigitBoxes";
import { notifyUser } from "@/kit/feedback/notify-user";

interface Props {
  /** The customer's, who gets the code as soon as the boxes show. */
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

/** The customer reads this code out to a stranger, so it must never be one that signs in. */
const purpose = "START_ORDER";

export class OtpBoxesInput extends Component<Props, State> {
  override state: State = { isSending: false, wait: 0 };
  private readonly requests = new RequestSlots();
  private timer?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    void this.send();
  }

  override componentWillUnmount() {
    this.requests.close();
    clearTimeout(this.timer);
  }

  private countDown(wait: number) {
    this.setState({ wait });
    if (wait > 0) this.timer = setTimeout(() => this.countDown(wait - 1), 1000);
  }

  private readonly send = async () => {
    const isCurrent = this.requests.claim("code");
    this.setState({ isSending: true });
    const outcome = await outcomeOf(sendLoginOtp({ mobile_no: this.props.mobile_no }, { purpose }));
    if (!isCurrent()) return;
    this.setState({ isSending: false });
    if (outcome.kind !== "done") return void notifyUser("error", outcome.message, "toast");
    notifyUser("success", "OTP sent successfully", "toast");
    this.countDown(RESEND_AFTER);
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
