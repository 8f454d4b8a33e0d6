import { RoleType } from "@/data/access";
import { createCustomer, removeCustomer } from "@/data/endpoints/customers";
import { addClientUser, getRolesList } from "@/data/endpoints/users";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { type Failure, type Outcome, outcomeOf } from "@/data/requests/outcome";
import { type ApplicationDraft, sentOf } from "../editor/applications";
import { type CustomerDraft, newRecordOf } from "../editor/draft";
import type { Offer } from "../editor/offer";
import { type Administrator, isEntered, userRecordOf } from "./administrator";

const NO_USER = "Its first user was not added.";

export interface AddedCustomer {
  id: number;
  /** The customer is there, but its first user isn't. */
  userErrorMessage?: string;
}

/** Gives the platform's reason, which may be empty, when the user wasn't added or nobody knows. */
async function addAdminUser(
  customer_id: number,
  user: Administrator,
  applications: readonly ApplicationDraft[],
): Promise<Omit<Failure, "kind"> | undefined> {
  const roles = await outcomeOf(
    getRolesList({ client_id: customer_id, application_id: applications[0]!.application_id }),
  );
  if (roles.kind !== "done") return roles;
  const role = roles.reply.roles_list?.find(({ role_type }) => role_type === RoleType.administrator);
  if (!role) return { message: "" };
  const added = await outcomeOf(addClientUser(customer_id, userRecordOf(user, applications, role.id)));
  return added.kind === "done" ? undefined : added;
}

/** The customer and its first user. It fails only where no customer stays behind, so a retry adds no second one. */
export async function addCustomer(
  draft: CustomerDraft,
  offer: Offer,
  user: Administrator,
  client_logo?: string,
): Promise<Outcome<AddedCustomer>> {
  const created = await outcomeOf(createCustomer(newRecordOf(draft, offer, { client_logo })));
  if (created.kind !== "done") {
    const isUserMissing = created.mayBeDone && isEntered(user);
    return isUserMissing ? { ...created, message: `${created.message} ${NO_USER}` } : created;
  }
  const id = created.reply.new_customer_id!;
  const failure = isEntered(user) ? await addAdminUser(id, user, sentOf(draft.applications)) : undefined;
  if (!failure) return { kind: "done", reply: { id } };
  // The store has no use for a rider who can't sign in. Without an answer, the rider may be able to.
  const isUseless = offer.viewer.isRentalStore && !failure.mayBeDone;
  if (isUseless && (await outcomeOf(removeCustomer(id))).kind === "done") {
    // The refused user had the list loaded anew while the customer was still in it.
    tellLostAnswer();
    return { kind: "failed", message: `Customer addition failed! ${failure.message}`.trim() };
  }
  const what = failure.mayBeDone ? "First user:" : "User addition failed !";
  return { kind: "done", reply: { id, userErrorMessage: `${what} ${failure.message}`.trim() } };
}
