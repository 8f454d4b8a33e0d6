import {
  CustomerSpecificIds,
  isAdminOrManager,
  isTerritoryEnabled,
  type PageProps,
  viewerOf,
} from "@/data/access";
import { getPagePath } from "@/data/page-paths";

/** What somebody may do with the customers: worked out once, and asked by buttons and addresses. */
export function customersViewerOf(page: PageProps) {
  const viewer = viewerOf(page);
  const client_id = Number(page.client_id);
  const isRentalStore = client_id === CustomerSpecificIds.storeVendor;
  const isTestDrive = (CustomerSpecificIds.testDriveVendors as readonly number[]).includes(client_id);
  return {
    ...viewer,
    client_id,
    application_id: Number(page.application_id),
    logged_in_user_client_id: Number(page.logged_in_user_client_id),
    /** The list's path, without a "/" at its end. */
    root: getPagePath(page, "customer-management"),
    isRentalStore,
    isTestDrive,
    isTerritoryEnabled: isTerritoryEnabled(page),
    /** Its customers are people who ride, and have little to be set up. */
    servesRiders: isRentalStore || isTestDrive,
    may: {
      add: page.getViewAccess(["IndustryManagement:Add"]),
      edit: page.getViewAccess(["IndustryManagement:Edit"]),
      merge: viewer.isStaff && isAdminOrManager(page),
    },
  };
}

export type Viewer = ReturnType<typeof customersViewerOf>;
