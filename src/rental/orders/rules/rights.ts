import { RoleType } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { isOrderActive } from "./status";
import type { Vendor } from "./vendor";

export type OrderAction = "add" | "edit" | "approve" | "assign" | "start_stop";

const leaders = [RoleType.administrator, RoleType.manager];
const roles: Record<OrderAction, readonly (number | undefined)[]> = {
  add: [...leaders, RoleType.salesRepresentative],
  edit: [...leaders, RoleType.salesRepresentative],
  approve: [...leaders, RoleType.testDriveApprover],
  assign: leaders,
  start_stop: leaders,
};

/** Approving is done in the edit form, so who approves may open it. */
export const accessAvailable = (vendor: Vendor, action: OrderAction): boolean =>
  roles[action].includes(vendor.role_type) ||
  (action === "edit" && vendor.testDriveV2 && accessAvailable(vendor, "approve"));

/** Sales representatives start and stop the test drives that are theirs. */
export const mayStartStop = (vendor: Vendor, { assigned_to }: RentalOrder) =>
  accessAvailable(vendor, "start_stop") ||
  (vendor.role_type === RoleType.salesRepresentative && Number(assigned_to) === vendor.user_id);

/** A ride that has begun is paid for as it was booked. */
export const isEditDisabled = ({ rent_status }: RentalOrder, { isRentalStore }: Vendor) =>
  !isOrderActive(rent_status) || (isRentalStore && rent_status === "ongoing");

/** Also once the ride has begun: its rider may come late. */
export const waitsForAsset = ({ rent_status, assets }: RentalOrder) =>
  isOrderActive(rent_status) && !assets?.[0]?.thing_name;

export const isCancelDisabled = ({ rent_status }: RentalOrder) =>
  !isOrderActive(rent_status) || rent_status === "ongoing";

/** Of the list's "Cancel" or "Delete". */
export const isRemovalDisabled = (order: RentalOrder, { rentalConfig }: Vendor) =>
  rentalConfig.removal === "cancel" ? isCancelDisabled(order) : order.rent_status === "completed";

/** The platform's own verdict where it sends one; else both documents must be approved. */
export function isCustomerApproved({ user_list }: RentalOrder): boolean {
  const { is_approved, documents } = user_list?.[0] ?? {};
  if (is_approved !== undefined && is_approved !== null) return Number(is_approved) === 1;
  return Number(documents?.aadhar?.verified) === 1 && Number(documents?.driving_licence?.verified) === 1;
}
