import type { RentalOrder, RentStatus } from "@/data/records";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { statusTextOf, type Vendor } from "./rules";

const tones: Record<RentStatus, Tone> = {
  approval_pending: "warning",
  customer_approved: "information",
  upcoming: "information",
  delayed: "warning",
  ongoing: "good",
  completed: "neutral",
  cancelled: "bad",
};

export const OrderStatus = ({ order, vendor }: { order: RentalOrder; vendor: Vendor }) => (
  <StateTag tone={order.rent_status && tones[order.rent_status]}>{statusTextOf(order, vendor)}</StateTag>
);
