import type { ReactNode, Ref } from "react";
import { digitsOf } from "@/data/contacts";

interface Props {
  value: string;
  isRefused: boolean;
  field: Ref<HTMLInputElement>;
  onChange(digits: string): void;
  /** The way to another code. */
  children: ReactNode;
}

/** Phones copy a message as a whole, and it may also say for how many minutes its code holds. */
const codeIn = (text: string) => /\b\d{6}\b/.exec(text)?.[0] ?? digitsOf(text);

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
