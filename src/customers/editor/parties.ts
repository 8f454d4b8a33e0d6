import { accountTypeOptions, ApplicationCode, CustomerSpecificIds } from "@/data/access";
import type { CustomerInfo, ResoldApplication } from "@/data/records";
import type { Viewer as PageViewer } from "../viewer";
import { isEndCustomer, isRental } from "./customer-types";

const { platformOwnerClient, fuelDeliveryPartner } = CustomerSpecificIds;

/** Of who adds or edits a customer, what the forms depend on. */
export type Viewer = Pick<
  PageViewer,
  "client_id" | "side" | "isRentalStore" | "isTestDrive" | "isTerritoryEnabled"
>;

/** Whose customer it is: the one that the owner chooses, or the signed-in partner itself. */
export interface Partner {
  id: number;
  account_type: string;
  /** What it may sell; absent where that isn't limited, or not known. */
  resold?: Record<string, ResoldApplication>;
  alert_media: string[];
  rentsWithFuel: boolean;
}

export function partnerOf(id: number, info: CustomerInfo = { status: "success" }): Partner {
  const entry = info.application_details?.find(
    ({ application_id }) => application_id === ApplicationCode.iotPlatform,
  );
  return {
    id,
    account_type: info.account_type ?? "production",
    resold: entry?.applications,
    alert_media: entry?.alert_delivery_media ?? [],
    rentsWithFuel: isRental(info.customer_type ?? []) && Boolean(info.fuel_delivery?.length),
  };
}

export const isDirect = (partner: Partner) => partner.id === platformOwnerClient;

export function isFuelDeliveryAllowed(viewer: Viewer, partner: Partner, types: readonly number[]) {
  if (partner.rentsWithFuel) return true;
  if (viewer.side !== "owner") return false;
  return (
    partner.id === fuelDeliveryPartner || (isDirect(partner) && (isEndCustomer(types) || isRental(types)))
  );
}

/** An account stays what it is, except that a trial with a real partner may become real. */
export function getAccountTypeOptions(partner: Partner, stored?: string) {
  const isReal = partner.account_type === "production";
  const isOffered = (type: string) => {
    if (stored) return type === stored || (stored === "sandbox" && isReal && type === "production");
    if (isDirect(partner)) return true;
    return isReal ? type !== "development" : type === partner.account_type;
  };
  return accountTypeOptions.filter(({ value }) => isOffered(value));
}
