import type { CustomerInfo } from "@/data/records";
import { type ApplicationDraft, resoldIdsOf, sentOf } from "./applications";
import type { CustomerDetails } from "./draft";
import { type Offer, PLATFORM } from "./offer";

/** A sandbox partner's limit holds for all of its customers. */
export const asksDeviceCount = ({ account_type }: CustomerDetails, { viewer, partner }: Offer) =>
  viewer.side === "owner" && account_type === "sandbox" && partner.account_type !== "sandbox";

export function deviceCountProblem(details: CustomerDetails, offer: Offer): string | undefined {
  const count = details.max_device_count ?? 0;
  const isValid = !asksDeviceCount(details, offer) || (Number.isInteger(count) && count > 0);
  return isValid ? undefined : "Please enter valid device count!";
}

/** The first thing about the details that keeps a customer from being saved. */
export function detailsProblem(details: CustomerDetails, offer: Offer): string | undefined {
  if (!details.customer_name.trim()) return "Please enter customer name";
  // Only the owner is asked for it. A partner's customer may be stored without one.
  if (details.customer_type.length === 0 && offer.viewer.side === "owner")
    return "Please select customer type";
  return deviceCountProblem(details, offer);
}

/** The same for its applications. */
export function formatAssignApplication(applications: readonly ApplicationDraft[]): string | undefined {
  const sent = sentOf(applications);
  const platform = sent.find(({ application_id }) => application_id === PLATFORM);
  const resold = platform ? resoldIdsOf(platform) : [];
  if ((platform ? resold : sent).length === 0) return "Please select an application";
  const hasPlans = resold.every((id) => platform?.resold[id]?.plan_ids?.length);
  return hasPlans ? undefined : "Please select atleast one plan";
}

/** The stored entry of an application whose limit was lowered below the number of its users. */
export function overfilledOf(applications: readonly ApplicationDraft[], info: CustomerInfo) {
  return info.application_details?.find(({ application_id, max_users }) => {
    const limit = sentOf(applications).find((draft) => draft.application_id === application_id)?.max_users;
    if (!max_users || typeof limit !== "number" || limit === max_users) return false;
    const users = info.contact_details?.filter(
      (contact) => contact.is_user && contact.application_subscribed?.includes(application_id),
    );
    return limit < (users?.length ?? 0);
  });
}
