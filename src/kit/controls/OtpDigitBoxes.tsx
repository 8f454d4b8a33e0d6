import { createRef, type KeyboardEvent, type MouseEvent, useEffect, useMemo } from "react";
import { codeIn } from "@/data/contacts";
import { plainDigits } from "@/data/plain-digits";
import "./OtpDigitBoxes.css";

interface Props {
  /** Six texts of at most one digit. */
  otp: string[];
  setOtp(values: string[]): void;
}

export const emptyOtp = ["", "", "", "", "", ""];

/** A one-time code with a box for each digit. The sign-in screen shows it: it takes nothing of the control kit. */
export function OtpDigitBoxes({ otp, setOtp }: Props) {
  const boxes = useMemo(() => emptyOtp.map(() => createRef<HTMLInputElement>()), []);
  const isEmpty = otp.every((digit) => !digit);
  useEffect(() => {
    if (isEmpty) boxes[0]?.current?.focus();
  }, [boxes, isEmpty]);

  const handleChange = (index: number, text: string) => {
    // Phones and clipboards hand over the whole code at once.
    const code = codeIn(text);
    if (code.length === emptyOtp.length) return setOtp([...code]);
    if (!/^\d?$/.test(text)) return;
    setOtp(otp.map((old, place) => (place === index ? text : old)));
    if (text) boxes[index + 1]?.current?.focus();
  };

  /** Before the digit, Backspace would delete nothing. One that is marked can be typed over. */
  const handleClick = ({ currentTarget: box }: MouseEvent<HTMLInputElement>) => {
    if (box.selectionStart === box.selectionEnd) box.setSelectionRange(1, 1);
  };

  const handleKey = (index: number, event: KeyboardEvent) => {
    if (event.key === "Backspace" && otp.slice(index).every((digit) => !digit)) {
      boxes[index - 1]?.current?.focus();
    }
  };

  return (
    <fieldset id="otp_input_container" aria-label="OTP">
      {otp.map((digit, index) => (
        <input
          // eslint-disable-next-line react/no-array-index-key -- a box is its place
          key={index}
          ref={boxes[index]}
          className="klvr-input"
          inputMode="numeric"
          autoComplete={index === 0 ? "one-time-code" : "off"}
          aria-label={`Digit ${index + 1}`}
          value={digit}
          onChange={(event) => handleChange(index, plainDigits(event.target.value))}
          onClick={handleClick}
          onKeyDown={(event) => handleKey(index, event)}
        />
      ))}
    </fieldset>
  );
}
