import { isEmailAddress } from "@/data/checks/email";
import { numberNameOf, withPlus, type ContactKind } from "@/data/contacts";
import { ContactVerification, type Verification } from "@/kit/contacts/ContactVerification";
import { OtpInput } from "@/kit/contacts/OtpInput";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { InputPhone } from "@/kit/controls/InputPhone";
import { Field } from "@/kit/forms/Field";

interface Props {
  kind: ContactKind;
  client_id: number;
  value: string;
  error?: string | false;
  onChange(value: string): void;
  /** For the signed-in user's own contact, which changes only with its one-time code. */
  own?: { saved: string; onVerified(value: string): void };
}

/** Emptying a contact needs no code. */
export const awaitsCode = (kind: ContactKind, value: string, saved: string) =>
  value !== saved && (kind === "email" ? isEmailAddress(value) : value !== "");

function Input({ kind, client_id, value, error, onChange }: Props) {
  const label = `${numberNameOf(client_id)} No`;
  return kind === "email" ? (
    <Field label="Email" error={error}>
      <AntInput
        inputMode="email"
        autoComplete="off"
        autoCapitalize="none"
        placeholder="Please enter email"
        value={value}
        onChange={(event) => onChange(event.target.value.trim())}
      />
    </Field>
  ) : (
    <Field label={label}>
      <InputPhone
        country="in"
        placeholder={label}
        value={value}
        onChange={(number) => onChange(withPlus(number))}
      />
    </Field>
  );
}

function Steps({ title, verification }: { title: string; verification: Verification }) {
  const { step, isBusy, verify, verifyNow, cancel } = verification;
  const hasCode = step === "code";
  return (
    <div className="user-verification">
      {hasCode && (
        <label htmlFor={`otp-${title}`}>
          OTP <OtpInput id={`otp-${title}`} verification={verification} />
        </label>
      )}
      <AntButton type="primary" title={title} loading={isBusy} onClick={hasCode ? verify : verifyNow}>
        {hasCode ? "Verify" : "Save"}
      </AntButton>
      <AntButton title={title} onClick={cancel}>
        Cancel
      </AntButton>
    </div>
  );
}

/** The address or the number in the user's form. */
export function ContactInput(props: Props) {
  const { kind, client_id, own, onChange } = props;
  if (!own) return <Input {...props} />;
  const numberName = numberNameOf(client_id);
  return (
    <ContactVerification kind={kind} numberName={numberName} onChange={onChange} {...own}>
      {(verification) => (
        <>
          <Input {...props} value={verification.value} onChange={verification.change} />
          {awaitsCode(kind, verification.value, own.saved) && (
            <Steps title={kind === "email" ? "Email" : numberName} verification={verification} />
          )}
        </>
      )}
    </ContactVerification>
  );
}
