import { RoleType } from "@/data/access";
import type { RentalOrder, RentStatus } from "@/data/records";
import type { Vendor } from "./vendor";

export const rentStatusTexts: Record<RentStatus, string> = {
  approval_pending: "New Order",
  customer_approved: "New Order",
  upcoming: "Upcoming",
  delayed: "Delayed",
  ongoing: "Ongoing",
  completed: "Completed",
  cancelled: "Cancelled",
};

/** "one_time" reads "One Time". */
export const toDisplayText = (code = "") =>
  code.replaceAll("_", " ").replace(/(^| )[a-z]/g, (first) => first.toUpperCase());

const approvalNotes: Partial<Record<RentStatus, string>> = {
  approval_pending: " (Approval Pending)",
  customer_approved: " (Approved)",
};

export function statusTextOf({ rent_status }: RentalOrder, { testDriveV2 }: Pick<Vendor, "testDriveV2">) {
  if (!rent_status) return "-";
  const text = rentStatusTexts[rent_status] ?? toDisplayText(rent_status);
  return text + ((testDriveV2 && approvalNotes[rent_status]) || "");
}

export const isOrderActive = (status: RentStatus | undefined) =>
  status !== "completed" && status !== "cancelled";

/** A test drive that has no car yet. */
export const isNewOrder = (status: RentStatus | undefined) =>
  status === "approval_pending" || status === "customer_approved";

/** "upcoming_delayed" is either of the two, earliest first. */
export type StatusFilter = Exclude<RentStatus, "delayed"> | "all" | "upcoming_delayed";

export interface StatusOption {
  value: StatusFilter;
  title: string;
}

const option = (value: StatusFilter, title: string): StatusOption => ({ value, title });
const all = option("all", "All");
const upcoming = option("upcoming", "Upcoming");
const due = option("upcoming_delayed", "Upcoming");
const approved = option("customer_approved", "New Order (Approved)");
const ongoing = option("ongoing", "Ongoing");
const ended = [option("completed", "Completed"), option("cancelled", "Cancelled")];

export function getRentalStatusOptions({ rentalPageType, role_type }: Vendor): StatusOption[] {
  switch (rentalPageType) {
    case "bike_rental":
      return [all, upcoming, ongoing, ...ended];
    case "test_drive":
      return [all, option("approval_pending", "New Order"), due, ongoing, ...ended];
    case "test_drive_v2":
      return role_type === RoleType.testDriveViewer
        ? [approved, due, ongoing]
        : [all, option("approval_pending", "New Order (Pending)"), approved, due, ongoing, ...ended];
    case "others":
      return [all, upcoming, option("ongoing", "Ongoing Rent"), option("completed", "Completed Rent")];
  }
}

/** A list begins with the orders that wait for this user. */
export function getRadioValue({ isRentalStore, isTestDrive, testDriveV2, role_type }: Vendor): StatusFilter {
  if (isRentalStore) return "upcoming";
  if (!isTestDrive) return "all";
  if (role_type === RoleType.salesRepresentative) return "upcoming_delayed";
  if (testDriveV2 && role_type === RoleType.testDriveViewer) return "customer_approved";
  const takesNewOrders: (number | undefined)[] = testDriveV2
    ? [RoleType.testDriveApprover]
    : [RoleType.administrator, RoleType.manager];
  return takesNewOrders.includes(role_type) ? "approval_pending" : "all";
}
