import { resendText, type Resend } from "./resend-clock";

interface Props {
  resend: Resend;
  isSending: boolean;
  onResend(): void;
}

export function CodeResend({ resend, isSending, onResend }: Props) {
  if (resend.secondsLeft !== undefined) {
    return <span id="resend_timer">{resendText(resend.secondsLeft)}</span>;
  }
  if (!resend.isOffered) return null;
  return (
    <button
      id="resend_btn"
      type="button"
      className="klvr-button-link"
      disabled={isSending}
      onClick={onResend}
    >
      Resend OTP
    </button>
  );
}
