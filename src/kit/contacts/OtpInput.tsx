import { AntInput } from "@/kit/controls/AntInput";
import type { Verification } from "./ContactVerification";

export const OtpInput = ({ id, verification }: { id?: string; verification: Verification }) => (
  <AntInput
    id={id}
    aria-label="OTP"
    inputMode="numeric"
    autoComplete="one-time-code"
    value={verification.otp}
    onChange={(event) => verification.onOtpChange(event.target.value)}
    onPressEnter={verification.otp ? verification.verify : undefined}
  />
);
