import { customerZone, formatTime } from "@/data/time";
import { DEVICE_ZONE } from "@/devices";

/**
 * In whose days a thing's subscription is counted, which its list and its details must agree on: in its
 * customer's. Partners and customers miss only their own company among those that they know.
 */
export const subscriptionZone = (side: string, zone?: string) =>
  zone || (side === "owner" ? DEVICE_ZONE : customerZone());

export const subscriptionDay = (at: number | undefined, zone: string) =>
  at && at > 0 ? formatTime(at, "DD MMM YYYY", zone) : "NA";
