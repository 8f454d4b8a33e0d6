import { Component } from "react";

interface Props {
  isSigningIn: boolean;
  /** Has another code sent, and tells whether it was. */
  onResend(): Promise<boolean>;
  /** The pause after a code is over. */
  onTimeUp(): void;
}

interface State {
  /** Codes that were sent, with the one that this began with. */
  sends: number;
  secondsLeft: number;
  isSending: boolean;
}

const pauseAfter = (sends: number) => ({ 2: 20, 3: 30 })[sends] ?? 15;
/** After the third code the user has to begin again. */
const MOST_SENDS = 3;

/** Stands beside the field from the first code on: counts down, and then offers the next one. */
export class CodeResend extends Component<Props, State> {
  override state: State = { sends: 1, secondsLeft: pauseAfter(1), isSending: false };
  private timer?: ReturnType<typeof setInterval>;

  override componentDidMount() {
    this.countDown(1);
  }

  override componentWillUnmount() {
    clearInterval(this.timer);
  }

  private countDown(sends: number) {
    const pause = pauseAfter(sends);
    const sentAt = Date.now();
    this.setState({ sends, secondsLeft: pause });
    this.timer = setInterval(() => {
      // People leave the app to read the code, and timers sleep meanwhile: the time itself counts.
      const secondsLeft = pause - Math.round((Date.now() - sentAt) / 1000);
      this.setState({ secondsLeft });
      if (secondsLeft >= 0) return;
      clearInterval(this.timer);
      this.props.onTimeUp();
    }, 1000);
  }

  private readonly resend = async () => {
    this.setState({ isSending: true });
    const isSent = await this.props.onResend();
    this.setState({ isSending: false });
    if (isSent) this.countDown(this.state.sends + 1);
  };

  override render() {
    const { sends, secondsLeft, isSending } = this.state;
    if (secondsLeft >= 0) {
      return <span id="resend_timer">{`Resend in : ${String(secondsLeft).padStart(2, "0")}s`}</span>;
    }
    if (sends === MOST_SENDS) return null;
    return (
      <button
        id="resend_btn"
        type="button"
        className="klvr-button-link"
        disabled={isSending || this.props.isSigningIn}
        onClick={this.resend}
      >
        Resend OTP
      </button>
    );
  }
}
