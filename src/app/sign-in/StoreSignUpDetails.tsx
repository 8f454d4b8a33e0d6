import { type ReactNode, type SyntheticEvent, useState } from "react";
import { settings } from "@/data/settings";
import { OutsideLink } from "@/kit/controls/OutsideLink";
import { Spinner } from "./Spinner";

export type SignUpField = "sign_up_name" | "sign_up_email";

interface Props {
  sign_up_name: string;
  sign_up_email: string;
  /** The field that the error belongs to. */
  error_key?: SignUpField;
  errorMessage: ReactNode;
  isBusy: boolean;
  onChange(event: { target: { value: string } }, key: SignUpField): void;
  onSubmit(): void;
  onBackClicked(): void;
}

export function StoreSignUpDetails(props: Props) {
  const { sign_up_name, sign_up_email, error_key, errorMessage, isBusy, onChange, onSubmit, onBackClicked } =
    props;
  const [hasAgreed, setHasAgreed] = useState(false);
  const handleSubmit = (event: SyntheticEvent) => {
    event.preventDefault();
    onSubmit();
  };
  return (
    <form noValidate onSubmit={handleSubmit}>
      <h2>
        Just one more step to <br />
        complete your onboarding!
      </h2>
      <div>
        <label className="klvr-label" htmlFor="sign_up_name">
          Name*
        </label>
        <input
          id="sign_up_name"
          className="klvr-input"
          autoComplete="name"
          placeholder="Please enter your name"
          readOnly={isBusy}
          value={sign_up_name}
          onChange={(event) => onChange(event, "sign_up_name")}
        />
        {error_key === "sign_up_name" && errorMessage}
      </div>
      <div>
        <label className="klvr-label" htmlFor="sign_up_email">
          Email Address*
        </label>
        <input
          id="sign_up_email"
          className="klvr-input"
          type="email"
          autoComplete="email"
          placeholder="Please enter your email"
          readOnly={isBusy}
          value={sign_up_email}
          onChange={(event) => onChange(event, "sign_up_email")}
        />
        {error_key === "sign_up_email" && errorMessage}
      </div>
      <label className="store-terms">
        <input type="checkbox" checked={hasAgreed} onChange={(event) => setHasAgreed(event.target.checked)} />
        <span>
          I have read and agree to the{" "}
          <OutsideLink href={settings.STORE_TERMS_URL}>Terms & Conditions</OutsideLink> and the{" "}
          <OutsideLink href={settings.STORE_PRIVACY_POLICY_URL}>Privacy Policy</OutsideLink>*
        </span>
      </label>
      <div className="sign-in-row">
        <button type="button" className="klvr-button" onClick={onBackClicked}>
          Back
        </button>
        <button
          type="submit"
          className="klvr-button store-button"
          disabled={!hasAgreed || !sign_up_name || !sign_up_email}
        >
          Create Account {isBusy && <Spinner label="Creating the account" />}
        </button>
      </div>
    </form>
  );
}
