import type { RentalOrder, RentalOrderWrite } from "@/data/records";
import { now } from "@/data/time";
import type { Vendor } from "../rules";

export const orderActions = {
  start: { status: "started", title: "Start the order", done: "Order started successfully" },
  close: { status: "completed", title: "Close the order", done: "Order closed successfully" },
  cancel: { status: "cancelled", title: "Cancel the order", done: "Order cancelled successfully" },
} as const;

export type OrderActionName = keyof typeof orderActions;

/** The customer of a test drive agrees to its start with a one-time code. */
export const needsCode = (action: OrderActionName, { purpose }: RentalOrder, { isTestDrive }: Vendor) =>
  isTestDrive && purpose === "test_drive" && action === "start";

export function actionBodyOf(
  action: OrderActionName,
  otp: readonly string[],
  deviceLocation?: { lat: number; long: number },
): RentalOrderWrite {
  return {
    otp: otp.join(""),
    rental_status: orderActions[action].status,
    // The bill counts until then, whatever this phone's clock shows.
    ...(action === "close" && { end_date: now() }),
    ...(deviceLocation && {
      location: action === "start" ? { order_start: deviceLocation } : { order_end: deviceLocation },
    }),
  };
}
