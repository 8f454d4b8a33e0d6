import type { Contact } from "@/data/records";

/** Digits are a mobile number; anything else has to be an e-mail address. */
export const isMobileNumber = (text: string) => text.length >= 2 && /^\+?\d+$/.test(text);

/** A number that begins with "+" brings its own dial code, whatever country is chosen. */
export const completeNumber = (text: string, dialCode: string) =>
  text.startsWith("+") ? text : `+${dialCode}${text}`;

export function emailProblem(text: string): string | undefined {
  if (!text.trim()) return "Please fill email field!";
  return /\S+@\S+\.\S+/.test(text) ? undefined : "Please enter a valid email!";
}

export const identifierProblem = (text: string) => (isMobileNumber(text) ? undefined : emailProblem(text));

export function contactOf(text: string, dialCode: string): Contact {
  return isMobileNumber(text) ? { mobile_no: completeNumber(text, dialCode) } : { email_id: text };
}
