import { numberNameOf, type ContactKind } from "@/data/contacts";
import type { Id } from "@/data/requests/endpoint";
import { ContactControl } from "@/kit/contacts/ContactControl";
import { ContactVerification, type Verification } from "@/kit/contacts/ContactVerification";
import { OtpInput } from "@/kit/contacts/OtpInput";
import { AntButton } from "@/kit/controls/AntButton";
import { ProfileRow } from "./ProfileRow";

interface Props {
  kind: ContactKind;
  /** What the platform has. */
  saved: string;
  isVerified: boolean;
  client_id: Id;
  onVerified(): void;
}

interface StepProps {
  kind: ContactKind;
  fieldId: string;
  verification: Verification;
}

const labels = { email: "Email", mobile: "Mobile Number" };

function Editing({ kind, fieldId, verification }: StepProps) {
  const { value, isBusy, cancel, verifyNow } = verification;
  return (
    <>
      <ContactControl id={fieldId} kind={kind} verification={verification} onEnter={verifyNow} />
      <div className="profile-actions">
        <AntButton onClick={cancel}>Cancel</AntButton>
        <AntButton type="primary" loading={isBusy} disabled={!value} onClick={verifyNow}>
          Verify Now
        </AntButton>
      </div>
    </>
  );
}

function Code({ fieldId, verification }: StepProps) {
  const { value, otp, isBusy, resend, cancel, verify } = verification;
  return (
    <>
      <p className="profile-hint">Enter the OTP that was sent to {value}.</p>
      <OtpInput id={fieldId} verification={verification} />
      <div className="profile-actions">
        <AntButton type="link" disabled={isBusy} onClick={resend}>
          Resend OTP
        </AntButton>
        <AntButton onClick={cancel}>Cancel</AntButton>
        <AntButton type="primary" loading={isBusy} disabled={!otp} onClick={verify}>
          Verify
        </AntButton>
      </div>
    </>
  );
}

/** An address or number in the user's profile. */
export const ContactField = ({ kind, saved, isVerified, client_id, onVerified }: Props) => (
  <ContactVerification kind={kind} saved={saved} numberName={numberNameOf(client_id)} onVerified={onVerified}>
    {(verification) => {
      const { step, enableEdit, resend } = verification;
      const fieldId = `profile-${kind}-${step}`;
      const Step = step === "editing" ? Editing : Code;
      return step === "shown" ? (
        <ProfileRow
          label={labels[kind]}
          value={saved}
          isVerified={isVerified}
          onEdit={enableEdit}
          onVerify={resend}
        />
      ) : (
        <ProfileRow label={labels[kind]} fieldId={fieldId}>
          <Step kind={kind} fieldId={fieldId} verification={verification} />
        </ProfileRow>
      );
    }}
  </ContactVerification>
);
