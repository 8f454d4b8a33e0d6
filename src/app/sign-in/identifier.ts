import type { Contact } from "@/data/records";
import { keepsZero, withoutOwnCode } from "@/kit/controls/read-phone";

/** Without what people group a number with. */
const ungrouped = (text: string) => text.replace(/[()./-]/g, "");

/** Digits are a mobile number; anything else has to be an e-mail address. */
export const isMobileNumber = (text: string) => text.length >= 2 && /^\+?\d+$/.test(ungrouped(text));

/** An Indian number without the ways in which people write its country and trunk codes. */
export const withoutPrefix = (digits: string) => digits.replace(/^(?:00)?(?:91)?0?(?=[1-9]\d{9}$)/, "");

/** A number that begins with "+" or "00" brings its own dial code, whatever country is chosen. */
export function completeNumber(text: string, dialCode: string) {
  const number = ungrouped(text.replace("(0)", "")).replace(/^00/, "+");
  if (number.startsWith("+")) return number.replace(/^\+910/, "+91");
  if (keepsZero(dialCode)) return `+${dialCode}${number}`;
  const national =
    dialCode === "91" ? withoutPrefix(number) : withoutOwnCode(number.replace(/^0/, ""), dialCode);
  return `+${dialCode}${national}`;
}

export function emailProblem(text: string): string | undefined {
  if (!text.trim()) return "Please fill email field!";
  return /\S+@\S+\.\S+/.test(text) ? undefined : "Please enter a valid email!";
}

export const identifierProblem = (text: string) => (isMobileNumber(text) ? undefined : emailProblem(text));

export function contactOf(text: string, dialCode: string): Contact {
  return isMobileNumber(text) ? { mobile_no: completeNumber(text, dialCode) } : { email_id: text };
}
