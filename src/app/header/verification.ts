import type { Id } from "@/data/requests/endpoint";
import type { Contact } from "@/data/records";

export type ContactKind = "email" | "mobile";

export const withPlus = (number: string) => (number && !number.includes("+") ? `+${number}` : number);

export const contactOf = (kind: ContactKind, value: string): Contact =>
  kind === "email" ? { email_id: value } : { mobile_no: withPlus(value) };

/** This customer's people get their codes by text message, all others by WhatsApp. */
const CODES_BY_TEXT_MESSAGE = 392;

export function unchangedMessage(kind: ContactKind, client_id: Id): string {
  if (kind === "email") return "Email id should be different from current!";
  const name = Number(client_id) === CODES_BY_TEXT_MESSAGE ? "Mobile" : "Whatsapp";
  return `${name} number should be different from current!`;
}
