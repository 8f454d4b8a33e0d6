import { digitsOf } from "@/data/contacts";
import { callingCode, countryOf } from "./countries";

/** Their numbers begin with the 0 that elsewhere only stands for "within the country". */
const keepingZero = ["it", "va", "sm", "ci", "cg"];

/** Their numbers have at most ten digits: what is longer has the code itself in front. */
const codesOfShort = ["91", "44", "1"];
const withoutOwnCode = (digits: string, dialCode: string) =>
  codesOfShort.includes(dialCode) ? digits.replace(new RegExp(`^${dialCode}(?=\\d{10}$)`), "") : digits;

interface PhoneNumber {
  country: string;
  /** The digits behind the country's code. */
  national: string;
}

/**
 * A number as people type and paste it, also with its country in front: "+91 98…", "0091…", "091…".
 * Nothing as long as that can't be told.
 */
export function readPhone(text: string, likely: string): PhoneNumber | undefined {
  const digits = digitsOf(text);
  const isAbroad = /^\D*\+/.test(text) || digits.startsWith("00");
  // On the islands of +1 people give all ten digits.
  const isIslander = !isAbroad && callingCode(likely).length > 3;
  if (isIslander && /^1?[2-9]\d{9}$/.test(digits)) return readPhone(`+1${digits.slice(-10)}`, likely);
  const full = isAbroad ? digits.replace(/^00/, "") : callingCode(likely) + digits;
  const country = isAbroad ? countryOf(full, likely) : likely;
  if (!country) return undefined;
  const national = full.slice(callingCode(country).length);
  if (keepingZero.includes(country)) return { country, national };
  // It may become "00".
  if (!isAbroad && national === "0") return undefined;
  return { country, national: withoutOwnCode(national.replace(/^0+/, ""), callingCode(country)) };
}

export const isWholePhone = ({ country, national }: PhoneNumber) =>
  !national || country !== "in" || national.length === 10;
