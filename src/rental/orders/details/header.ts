import type { RentalOrder } from "@/data/records";
import { formatTime } from "@/data/time";
import type { People } from "../people";
import {
  accessAvailable,
  isCancelDisabled,
  isOrderActive,
  mayStartStop,
  toDisplayText,
  type Vendor,
} from "../rules";

export interface HeaderData {
  customer_name: string;
  /** Of a test drive's customer. */
  mobile_no?: string;
  order_id: string;
  order_type: string;
  billing_cycle: string;
  rent_status: string;
  purpose?: string;
  update_text?: string;
  /** 1: the user can close it now. 2: it is active, but not for the user to close. */
  close_order?: 1 | 2;
  start_order: boolean;
  cancel_disabled: boolean;
}

export const purposeText = (purpose = "") =>
  purpose === "test_drive" || purpose === "internal_transfer" ? toDisplayText(purpose) : purpose;

function updateText({ rent_status, update_by = 0, update_time }: RentalOrder, { allUsersList }: People) {
  const name = rent_status === "completed" && allUsersList[update_by];
  return name ? `by ${name} at ${update_time ? formatTime(update_time, "DD MMM, HH:mm") : "NA"}` : undefined;
}

export function createHeaderData(order: RentalOrder, vendor: Vendor, people: People): HeaderData {
  const { rent_status, order_type, billing_cycle } = order;
  const mayEdit = accessAvailable(vendor, "edit");
  const mayAct = vendor.isTestDrive ? mayStartStop(vendor, order) : mayEdit;
  const isDue = !order.actual_start_time && (rent_status === "upcoming" || rent_status === "delayed");
  const closing = rent_status === "ongoing" && mayAct ? 1 : 2;
  return {
    customer_name: order.customer_name ?? "",
    order_id: order.custom_order_id ?? "",
    order_type: order_type ? `${toDisplayText(order_type)} order` : "",
    billing_cycle: billing_cycle ? `${toDisplayText(billing_cycle)} billing cycle` : "",
    rent_status: toDisplayText(rent_status),
    close_order: isOrderActive(rent_status) ? closing : undefined,
    start_order: vendor.isTestDrive && isDue && mayAct,
    cancel_disabled: isCancelDisabled(order) || !mayEdit,
    ...(vendor.isTestDrive && {
      mobile_no: people.customerMobileMap[order.customer_id ?? 0],
      purpose: purposeText(order.purpose),
      update_text: updateText(order, people),
    }),
  };
}
