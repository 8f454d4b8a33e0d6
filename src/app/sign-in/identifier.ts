import { plainDigits } from "@/data/plain-digits";
import type { Contact } from "@/data/records";
import { callingCode, countryOf } from "@/kit/controls/countries";
import { readPhone } from "@/kit/controls/read-phone";

/** Without what people group a number with. */
const ungrouped = (text: string) => plainDigits(text).replace(/[()./\p{Pd}]/gu, "");

/** Digits are a mobile number; anything else has to be an e-mail address. */
export const isMobileNumber = (text: string) => text.length >= 2 && /^\+?\d+$/.test(ungrouped(text));

/** A number that begins with "+" or "00" brings its own dial code, whatever country is chosen. */
export function completeNumber(text: string, dialCode: string) {
  const number = ungrouped(text).replace(/^00/, "+");
  const read = readPhone(number, countryOf(dialCode, "")!);
  return read ? `+${callingCode(read.country)}${read.national}` : number;
}

export function emailProblem(text: string): string | undefined {
  if (!text.trim()) return "Please fill email field!";
  return /\S+@\S+\.\S+/.test(text) ? undefined : "Please enter a valid email!";
}

export const identifierProblem = (text: string) => (isMobileNumber(text) ? undefined : emailProblem(text));

export function contactOf(text: string, dialCode: string): Contact {
  return isMobileNumber(text) ? { mobile_no: completeNumber(text, dialCode) } : { email_id: text };
}
