import { formatTime, instantOf, userZone, wallClock } from "@/data/time";
import type { Vendor } from "./vendor";

let partnerZone: string | undefined;

/** Set for partners who rent by the day. Who rents by the hour reads the user's own clock. */
export const setOrderZone = (zone?: string) => void (partnerZone = zone);

/** An order by the day begins and ends with the partner's days, whichever zone one of its users has chosen. */
export const orderZone = () => partnerZone || userZone();

/** When an order begins or ends: by the hour, or by the day. */
export const orderTimeText = (at: number, { rentalConfig }: Pick<Vendor, "rentalConfig">) =>
  formatTime(at, rentalConfig.isTimed ? "DD MMM YYYY, HH:mm" : "DD MMM YYYY", orderZone());

/** From a day as the user's calendars give it to the same day of the orders. */
export const inOrderZone = (at: number) => instantOf(wallClock(at).unix(), orderZone());
