import type { PageProps } from "@/data/access";
import { wholeOf } from "@/data/lenient";
import { getPagePath, readQuery, writeQuery } from "@/data/page-paths";
import type { RentalOrder } from "@/data/records";
import { accessAvailable, isCustomerApproved, waitsForAsset } from "./rights";
import { isNewOrder } from "./status";
import type { Vendor } from "./vendor";

export interface Paging {
  page: number;
  pageSize: number;
}

export const orderName = ({ custom_order_id, order_id }: RentalOrder) => custom_order_id || `#${order_id}`;

/** "NPR/105 of Millbrook Hospitals". */
export const orderText = (order: RentalOrder) =>
  [orderName(order), order.customer_name].filter(Boolean).join(" of ");

/** Where the user stands. */
export interface LinkBase extends Paging {
  vendor: Vendor;
  listPath: string;
  /** The user has come from a row of the list, and is led from step to step. */
  isClicked?: boolean;
}

export const NO_LINK = "#";
export const Step = { edit: 1, documents: 1, asset: 2 } as const;

export const ordersPath = (page: PageProps) => getPagePath(page, "rental-orders");

export function readPaging(search: string): Paging {
  const query = readQuery(search);
  const read = (key: string) => (wholeOf(query[key]) > 0 ? wholeOf(query[key]) : undefined);
  return { page: read("page") ?? 1, pageSize: read("pageSize") ?? 25 };
}

export const hasNoOrderLink = ({ rent_status }: RentalOrder, { isRentalStore }: Vendor) =>
  isRentalStore && rent_status === "cancelled";

export const stepPath = (
  { order_id }: RentalOrder,
  { listPath }: Pick<LinkBase, "listPath">,
  step: "edit" | "doc-verification" | "asset-assign",
) => `${listPath}/${order_id}/${step}`;

export const openDetails = (
  { order_id }: Pick<RentalOrder, "order_id">,
  { listPath, page, pageSize }: Omit<LinkBase, "vendor">,
  custom_order_id?: string,
) => `${listPath}/${order_id}/details${writeQuery({ page, pageSize, custom_order_id })}`;

/** `choose` names the step that comes next; without one the way ends at the details. */
function linkOf(order: RentalOrder, base: LinkBase, step: number | undefined, choose: () => string | false) {
  if (hasNoOrderLink(order, base.vendor)) return NO_LINK;
  if (step && !base.isClicked) return base.listPath;
  const path = choose() || openDetails(order, base, order.custom_order_id);
  return `${path}${path.includes("?") ? "&" : "?"}order_clicked=true`;
}

/** What a store order needs next: from the list, or after `step`. */
export const getPageLink = (order: RentalOrder, base: LinkBase, step = 0) =>
  linkOf(order, base, step, () => {
    if (!base.vendor.isRentalStore || !accessAvailable(base.vendor, "edit")) return false;
    if (step < Step.documents && !isCustomerApproved(order))
      return order.rent_status !== "completed" && stepPath(order, base, "doc-verification");
    return step < Step.asset && waitsForAsset(order) && stepPath(order, base, "asset-assign");
  });

export const getTestDriveLink = (order: RentalOrder, base: LinkBase, step = 0) =>
  linkOf(order, base, step, () => {
    if (!isNewOrder(order.rent_status)) return false;
    return !step && accessAvailable(base.vendor, "edit") ? stepPath(order, base, "edit") : base.listPath;
  });

/** Where a row of the list leads; nothing for one that would only lead back to the list. */
export function rowLinkOf(order: RentalOrder, base: LinkBase): string | undefined {
  const { isTestDrive, isRentalStore } = base.vendor;
  if (!isTestDrive && !isRentalStore) return openDetails(order, base);
  const link = (isTestDrive ? getTestDriveLink : getPageLink)(order, base);
  return link === NO_LINK || link.split("?")[0] === base.listPath ? undefined : link;
}
