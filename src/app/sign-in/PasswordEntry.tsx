import type { Ref } from "react";

interface Props {
  value: string;
  isRefused: boolean;
  field: Ref<HTMLInputElement>;
  onChange(text: string): void;
  onUseCode(): void;
}

export function PasswordEntry({ value, isRefused, field, onChange, onUseCode }: Props) {
  return (
    <div id="password_form">
      <div className="sign-in-label-row">
        <label htmlFor="password">Password</label>
        <button type="button" className="klvr-button-link" onClick={onUseCode}>
          Login with OTP
        </button>
      </div>
      <input
        id="password"
        ref={field}
        className="klvr-input"
        type="password"
        autoComplete="current-password"
        value={value}
        aria-invalid={isRefused}
        aria-describedby="error_msg"
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  );
}
