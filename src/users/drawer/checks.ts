import { isEmailAddress } from "@/data/checks/email";
import type { ContactKind } from "@/data/contacts";
import type { UserDraft } from "./draft";
import { kindOf, type Scope } from "./scope";

export const hasWrongEmail = ({ email }: UserDraft) => email !== "" && !isEmailAddress(email);

/** One of the fields says so itself. */
export const hasFieldError = (draft: UserDraft) =>
  !draft.name.trim() ||
  hasWrongEmail(draft) ||
  draft.entries.length === 0 ||
  draft.entries.some(({ role_id }) => !role_id);

/** The first thing that stands in the way of saving a form without field errors. */
export function objectionTo(draft: UserDraft, scope: Scope, pending: Record<ContactKind, boolean>) {
  const kinds = draft.entries.map((entry) => kindOf(scope, entry));
  const number = `${scope.numberName.toLowerCase()} number`;
  const contact =
    !kinds.every(({ isTracking }) => isTracking) &&
    !draft.email &&
    !draft.phone &&
    `Please enter either email or ${number}`;
  const email = pending.email && "Please verify email id";
  const mobile = pending.mobile && `Please verify ${number}`;
  const fuel = kinds.some(({ isFuelDelivery }) => isFuelDelivery) && !draft.phone && `Please enter ${number}`;
  const tracking =
    kinds.some(({ isTracking }) => isTracking) &&
    !draft.employee_id &&
    !draft.tracking_id &&
    "Please enter either tracking or employee id";
  const applications = draft.applications.length === 0 && "Please select an application";
  const inOrder =
    scope.setting === "staff"
      ? [contact, email, mobile, fuel, tracking, applications]
      : [fuel, email, mobile, contact, tracking];
  return inOrder.find((message) => message !== false);
}
