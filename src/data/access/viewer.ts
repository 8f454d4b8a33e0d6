import type { AccessKey } from "../records/access";
import { ApplicationCode, CustomerSpecificIds, RoleType } from "./codes";

/** Numbers, or texts out of the storage. */
type Code = number | string | null;

/** What is left out is unknown: then nobody is staff or at home. */
interface Looking {
  application_id?: Code;
  client_id?: Code;
  logged_in_user_client_id?: Code;
}
interface InRole {
  logged_in_user_role_type?: Code;
}

/** In whose application somebody works: the platform owner's, a partner's, or a customer's own. */
export type Side = "owner" | "partner" | "customer";

const sides: Record<number, Side> = {
  [ApplicationCode.platformOwner]: "owner",
  [ApplicationCode.iotPlatform]: "partner",
};

/** Who looks at a page. The rooms add their own rights to this; none finds it out in another way. */
export function viewerOf({ application_id, client_id, logged_in_user_client_id }: Looking) {
  const own = Number(logged_in_user_client_id ?? undefined);
  return {
    /** On a page inside the views hub "customer", whoever looks: such a page stands in the customer's application. */
    side: sides[Number(application_id)] ?? "customer",
    /** One of the platform owner's own people, also where they look at somebody else's application. */
    isStaff: own === CustomerSpecificIds.platformOwnerClient,
    /** The page shows the user's own company, not one that it looks after. */
    isAtHome: own === Number(client_id),
  };
}

export const isTerritoryEnabled = (page: Looking & { enabled_features: readonly AccessKey[] }) =>
  viewerOf(page).side === "owner" || page.enabled_features.includes("UserManagement:Territory");

export const isAdminOrManager = ({ logged_in_user_role_type: role }: InRole) =>
  Number(role) === RoleType.administrator || Number(role) === RoleType.manager;
