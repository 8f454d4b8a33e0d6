import { ApplicationCode, CustomerSpecificIds, isAdminOrManager, type PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";

/** Who looks at the customers, and what they may do: worked out once, and asked by buttons and addresses. */
export function viewerOf(page: PageProps) {
  const client_id = Number(page.client_id);
  const application_id = Number(page.application_id);
  const isStaff = client_id === CustomerSpecificIds.platformOwnerClient;
  const inOwnerApplication = application_id === ApplicationCode.platformOwner;
  const isRentalStore = client_id === CustomerSpecificIds.storeVendor;
  const isTestDrive = (CustomerSpecificIds.testDriveVendors as readonly number[]).includes(client_id);
  const isKelvraXAdminManager =
    Number(page.logged_in_user_client_id) === CustomerSpecificIds.platformOwnerClient &&
    isAdminOrManager(page);
  return {
    client_id,
    application_id,
    logged_in_user_client_id: Number(page.logged_in_user_client_id),
    /** The list's path, without a "/" at its end. */
    root: getPagePath(page, "customer-management"),
    /** Of the platform owner, in whichever application. */
    isStaff,
    inOwnerApplication,
    isOwner: isStaff && inOwnerApplication,
    isPartner: application_id === ApplicationCode.iotPlatform,
    isRentalStore,
    isTestDrive,
    isTerritoryEnabled: inOwnerApplication || page.enabled_features.includes("UserManagement:Territory"),
    /** Its customers are people who ride, and have little to be set up. */
    servesRiders: isRentalStore || isTestDrive,
    may: {
      add: page.getViewAccess(["IndustryManagement:Add"]),
      edit: page.getViewAccess(["IndustryManagement:Edit"]),
      merge: isKelvraXAdminManager,
    },
  };
}

export type Viewer = ReturnType<typeof viewerOf>;
