import { isEqual, mapValues } from "es-toolkit";
import { APPROVED, hasPicture, identityDocuments, REJECTED } from "@/data/identity-documents";
import type { DocumentsReview, OrderDocuments, RentalOrder, ReviewedDocument } from "@/data/records";
import type { Tone } from "@/kit/text/StateTag";
import { isCustomerApproved } from "../rules";

export type DocumentKey = (typeof identityDocuments)[number]["key"];
export type Decision = typeof APPROVED | typeof REJECTED;

export const documentsOf = ({ user_list }: RentalOrder): OrderDocuments => user_list?.[0]?.documents ?? {};

export const decisionOf = (document?: ReviewedDocument) => Number(document?.verified) || 0;

/** A rejected document waits for new pictures; an approved one can still be rejected. */
export const showCheckBox = (document?: ReviewedDocument) =>
  hasPicture(document) && decisionOf(document) !== REJECTED;

export const undecidedOf = (documents: OrderDocuments): DocumentKey[] =>
  identityDocuments
    .map(({ key }) => key)
    .filter((key) => showCheckBox(documents[key]) && decisionOf(documents[key]) !== APPROVED);

export const hasRejected = (documents: OrderDocuments) =>
  identityDocuments.some(({ key }) => decisionOf(documents[key]) === REJECTED);

/** The link to a picture may be signed anew for each reply: only what stands before the "?" names it. */
const withoutSignature = (value: unknown) => (typeof value === "string" ? value.split("?")[0] : value);

export const areSame = (keys: readonly DocumentKey[], one: OrderDocuments, other: OrderDocuments) =>
  keys.every((key) =>
    isEqual(mapValues(one[key] ?? {}, withoutSignature), mapValues(other[key] ?? {}, withoutSignature)),
  );

/** Documents that aren't named keep their decision. */
export function reviewOf(
  checked: readonly DocumentKey[],
  decision: Decision,
  remarks: string,
): DocumentsReview {
  const body: DocumentsReview = remarks.trim() ? { document_remarks: remarks.trim() } : {};
  for (const { key, review } of identityDocuments) if (checked.includes(key)) body[review] = decision;
  return body;
}

export function documentsStateOf(order: RentalOrder): { text: string; tone: Tone } {
  const documents = documentsOf(order);
  if (isCustomerApproved(order)) return { text: "Verified", tone: "good" };
  if (undecidedOf(documents).length > 0) return { text: "To review", tone: "warning" };
  return hasRejected(documents)
    ? { text: "Rejected", tone: "bad" }
    : { text: "Not uploaded", tone: "neutral" };
}
