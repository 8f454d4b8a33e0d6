import type { Contact } from "../records";
import type { Id } from "../requests/endpoint";

export type ContactKind = "email" | "mobile";

export const withPlus = <Text extends string | undefined>(number: Text) =>
  number && !number.includes("+") ? `+${number}` : number;

export const contactOf = (kind: ContactKind, value: string): Contact =>
  kind === "email" ? { email_id: value } : { mobile_no: withPlus(value) };

/** This customer's people get their codes by text message, all others by WhatsApp. */
const CODES_BY_TEXT_MESSAGE = 392;

/** What a number is called for the people of these clients or partners. */
export const numberNameOf = (...client_ids: (Id | undefined)[]) =>
  client_ids.some((id) => Number(id) === CODES_BY_TEXT_MESSAGE) ? "Mobile" : "Whatsapp";

export const unchangedMessage = (kind: ContactKind, numberName: string) =>
  `${kind === "email" ? "Email id" : `${numberName} number`} should be different from current!`;

export const digitsOf = (text = "") => text.replace(/\D/g, "");
