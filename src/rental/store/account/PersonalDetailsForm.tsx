import { useState } from "react";
import { type ContactKind, withPlus } from "@/data/contacts";
import { updateUserProfile } from "@/data/endpoints/session";
import { outcomeOf } from "@/data/requests/outcome";
import { ContactControl } from "@/kit/contacts/ContactControl";
import { ContactVerification, type Verification } from "@/kit/contacts/ContactVerification";
import { OtpInput } from "@/kit/contacts/OtpInput";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { StatusIcon } from "@/kit/documents/StatusIcon";
import type { EditProps } from "./AddressForm";
import type { Rider } from "./rider";

function NameField({ stored, isSaving, save }: EditProps & { stored: string }) {
  const [name, setName] = useState(stored);
  const saveName = () =>
    save(() => outcomeOf(updateUserProfile({ FirstName: name.trim(), LastName: "" })), "User name updated!");
  return (
    <section className="klvr-card store-stack">
      <label htmlFor="rider_name">Full name</label>
      <AntInput
        id="rider_name"
        autoComplete="name"
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      {name.trim() !== stored && (
        <div className="store-buttons">
          <AntButton disabled={isSaving} onClick={() => setName(stored)}>
            Cancel
          </AntButton>
          <AntButton
            type="primary"
            aria-label="Save"
            loading={isSaving}
            disabled={!name.trim()}
            onClick={saveName}
          >
            Save
          </AntButton>
        </div>
      )}
    </section>
  );
}

function CodeEntry({ verification }: { verification: Verification }) {
  const { value, otp, wait, isBusy, resend, cancel, verify } = verification;
  return (
    <>
      <p className="store-quiet">Enter the OTP that was sent to {value}.</p>
      <OtpInput verification={verification} />
      <AntButton type="link" disabled={isBusy || wait > 0} onClick={resend}>
        {wait > 0 ? `Resend OTP in ${wait} s` : "Resend OTP"}
      </AntButton>
      <div className="store-buttons">
        <AntButton onClick={cancel}>Cancel</AntButton>
        <AntButton type="primary" aria-label="Verify" loading={isBusy} disabled={!otp} onClick={verify}>
          Verify
        </AntButton>
      </div>
    </>
  );
}

interface ContactProps {
  kind: ContactKind;
  saved: string;
  is_verified?: number;
  onVerified(): void;
}

function ContactField({ kind, saved, is_verified, onVerified }: ContactProps) {
  const id = `rider_${kind}`;
  const draw = (verification: Verification) => {
    const { step, value, isBusy, cancel, verifyNow, resend } = verification;
    const isStored = step === "shown" && saved !== "";
    return (
      <section className="klvr-card store-stack">
        <div>
          <label htmlFor={id}>{kind === "email" ? "Email id" : "Mobile"}</label>{" "}
          <StatusIcon visible={isStored} is_verified={is_verified} showText={is_verified !== 1} />
        </div>
        <ContactControl id={id} kind={kind} verification={verification} />
        {step === "code" && <CodeEntry verification={verification} />}
        {(step === "editing" || (isStored && is_verified !== 1)) && (
          <div className="store-buttons">
            {step === "editing" && <AntButton onClick={cancel}>Cancel</AntButton>}
            <AntButton
              type="primary"
              aria-label="Verify Now"
              loading={isBusy}
              disabled={!value}
              onClick={isStored ? resend : verifyNow}
            >
              Verify Now
            </AntButton>
          </div>
        )}
      </section>
    );
  };
  return (
    <ContactVerification
      kind={kind}
      saved={saved}
      numberName="Phone"
      resendAfter={20}
      noticePlace="toast"
      onVerified={onVerified}
    >
      {draw}
    </ContactVerification>
  );
}

/** Each of the three is saved by itself; an address or a number once its code has been given. */
export function PersonalDetailsForm({
  rider,
  onVerified,
  ...edit
}: EditProps & { rider: Rider; onVerified(): void }) {
  const { EmailId, ContactNo, email_verified, mobile_verified } = rider.profile;
  return (
    <>
      <NameField stored={rider.name} {...edit} />
      <ContactField kind="email" saved={EmailId ?? ""} is_verified={email_verified} onVerified={onVerified} />
      <ContactField
        kind="mobile"
        saved={withPlus(String(ContactNo ?? ""))}
        is_verified={mobile_verified}
        onVerified={onVerified}
      />
    </>
  );
}
