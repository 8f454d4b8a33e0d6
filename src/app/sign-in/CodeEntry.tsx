import type { ReactNode, Ref } from "react";
import { codeIn } from "@/data/contacts";

interface Props {
  value: string;
  isRefused: boolean;
  field: Ref<HTMLInputElement>;
  onChange(digits: string): void;
  /** The way to another code. */
  children: ReactNode;
}

export function CodeEntry({ value, isRefused, field, onChange, children }: Props) {
  return (
    <div id="otp_form">
      <div className="sign-in-label-row">
        <label htmlFor="otp">OTP</label>
        {children}
      </div>
      <input
        id="otp"
        ref={field}
        className="klvr-input"
        inputMode="numeric"
        autoComplete="one-time-code"
        value={value}
        aria-invalid={isRefused}
        aria-describedby="error_msg"
        onChange={(event) => onChange(codeIn(event.target.value))}
      />
    </div>
  );
}
