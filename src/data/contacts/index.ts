import { CustomerSpecificIds } from "../access/codes";
import { plainDigits } from "../plain-digits";
import type { Contact } from "../records";
import type { Id } from "../requests/endpoint";

export type ContactKind = "email" | "mobile";

export const withPlus = <Text extends string | undefined>(number: Text) =>
  number && !number.includes("+") ? `+${number}` : number;

export const contactOf = (kind: ContactKind, value: string): Contact =>
  kind === "email" ? { email_id: value } : { mobile_no: withPlus(value) };

/** What a number is called for the people of these clients or partners: one gets its codes by text message. */
export const numberNameOf = (...client_ids: (Id | undefined)[]) =>
  client_ids.some((id) => Number(id) === CustomerSpecificIds.plainDevicesClient) ? "Mobile" : "Whatsapp";

export const unchangedMessage = (kind: ContactKind, numberName: string) =>
  `${kind === "email" ? "Email id" : `${numberName} number`} should be different from current!`;

export const digitsOf = (text = "") => plainDigits(text).replace(/\D/g, "");

/** A one-time code. Phones copy its message as a whole, which may also say for how many minutes it holds. */
export const codeIn = (text: string) => /\b\d{6}\b/.exec(text)?.[0] ?? digitsOf(text);
