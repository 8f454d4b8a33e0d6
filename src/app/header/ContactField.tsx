import { Component } from "react";
import type { Id } from "@/data/requests/endpoint";
import { sendVerificationOtp, verifyContactOtp } from "@/data/endpoints/session";
import { RequestSlots } from "@/data/requests/slots";
import { outcomeOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { InputPhone } from "@/kit/controls/InputPhone";
import { openNotification } from "@/kit/feedback/open-notification";
import { ProfileRow } from "./ProfileRow";
import { contactOf, unchangedMessage, withPlus, type ContactKind } from "./verification";

interface Props {
  kind: ContactKind;
  /** What the platform has. */
  saved: string;
  isVerified: boolean;
  client_id: Id;
  onVerified(): void;
}

interface State {
  step: "shown" | "editing" | "code";
  value: string;
  otp: string;
  isBusy: boolean;
}

const labels = { email: "Email", mobile: "Mobile Number" };
const updated = { email: "Email Id Updated", mobile: "Mobile Number Updated" };

/** An address or number of the user. A new one is saved when its one-time code has been given. */
export class ContactField extends Component<Props, State> {
  override state: State = { step: "shown", value: this.props.saved, otp: "", isBusy: false };
  /** Whoever types on or gives up has no use for the code that was asked for. */
  private readonly requests = new RequestSlots();

  private readonly enableEdit = () => this.setState({ step: "editing", value: this.props.saved });
  private readonly cancel = () => {
    this.requests.close();
    this.setState({ step: "shown", otp: "", isBusy: false });
  };

  private readonly change = (value: string) => {
    this.requests.close();
    this.setState({ value: this.props.kind === "email" ? value.trim() : withPlus(value), isBusy: false });
  };

  private async verifyNow(resend = false) {
    const { kind, saved, client_id } = this.props;
    const { value, isBusy } = this.state;
    if (isBusy || !value) return;
    if (value === saved && !resend) return openNotification("error", unchangedMessage(kind, client_id));
    const isCurrent = this.requests.claim("code");
    this.setState({ isBusy: true });
    const request = { query_text: "?purpose=VERIFY_CONTACT", ...contactOf(kind, value) };
    const outcome = await outcomeOf(sendVerificationOtp(request));
    if (!isCurrent()) return;
    this.setState({ isBusy: false });
    if (outcome.kind !== "done") return openNotification("error", outcome.message);
    this.setState({ step: "code", otp: "" });
    openNotification("success", "OTP sent successfully");
  }

  private readonly sendCode = () => this.verifyNow();
  private readonly resendCode = () => this.verifyNow(true);
  /** Confirms what the platform has, whatever has been typed and given up before. */
  private readonly verifySaved = () => this.setState({ value: this.props.saved }, this.resendCode);

  private readonly verify = async () => {
    const { kind, onVerified } = this.props;
    const { value, otp, isBusy } = this.state;
    if (isBusy || !otp) return;
    this.setState({ isBusy: true });
    const outcome = await outcomeOf(
      verifyContactOtp({ ...contactOf(kind, value), otp: Number.parseInt(otp, 10) }),
    );
    this.setState({ isBusy: false });
    if (outcome.kind !== "done") return openNotification("error", outcome.message);
    this.cancel();
    openNotification("success", updated[kind]);
    onVerified();
  };

  private renderEditing(fieldId: string) {
    const { value, isBusy } = this.state;
    return (
      <>
        {this.props.kind === "email" ? (
          <AntInput
            id={fieldId}
            type="email"
            autoComplete="email"
            value={value}
            onChange={(event) => this.change(event.target.value)}
            onPressEnter={this.sendCode}
          />
        ) : (
          <InputPhone id={fieldId} value={value} onChange={this.change} />
        )}
        <div className="profile-actions">
          <AntButton onClick={this.cancel}>Cancel</AntButton>
          <AntButton type="primary" loading={isBusy} disabled={!value} onClick={this.sendCode}>
            Verify Now
          </AntButton>
        </div>
      </>
    );
  }

  private renderCode(fieldId: string) {
    const { value, otp, isBusy } = this.state;
    return (
      <>
        <p className="profile-hint">Enter the OTP that was sent to {value}.</p>
        <AntInput
          id={fieldId}
          aria-label="OTP"
          inputMode="numeric"
          autoComplete="one-time-code"
          maxLength={6}
          value={otp}
          onChange={(event) => this.setState({ otp: event.target.value.replace(/\D/g, "") })}
          onPressEnter={this.verify}
        />
        <div className="profile-actions">
          <AntButton type="link" disabled={isBusy} onClick={this.resendCode}>
            Resend OTP
          </AntButton>
          <AntButton onClick={this.cancel}>Cancel</AntButton>
          <AntButton type="primary" loading={isBusy} disabled={!otp} onClick={this.verify}>
            Verify
          </AntButton>
        </div>
      </>
    );
  }

  override render() {
    const { kind, saved, isVerified } = this.props;
    const { step } = this.state;
    const fieldId = `profile-${kind}-${step}`;
    if (step === "shown") {
      return (
        <ProfileRow
          label={labels[kind]}
          value={saved}
          isVerified={isVerified}
          onEdit={this.enableEdit}
          onVerify={this.verifySaved}
        />
      );
    }
    return (
      <ProfileRow label={labels[kind]} fieldId={fieldId}>
        {step === "editing" ? this.renderEditing(fieldId) : this.renderCode(fieldId)}
      </ProfileRow>
    );
  }
}
