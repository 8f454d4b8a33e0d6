import { useState } from "react";
import CloseCircleFilled from "@ant-design/icons/CloseCircleFilled";
import type { StoreBooking } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { StateTag, type Tone } from "@/kit/text/StateTag";
import { PaymentHandler, type PaymentMessage, tellPayment } from "../payment/PaymentHandler";

const chips = new Map<string | undefined, { text: string; tone: Tone }>([
  ["ongoing", { text: "Ongoing", tone: "good" }],
  ["completed", { text: "Completed", tone: "neutral" }],
  ["upcoming", { text: "Upcoming Ride", tone: "information" }],
  ["payment_due", { text: "Payment Pending", tone: "warning" }],
  ["payment_failure", { text: "Payment Failure", tone: "bad" }],
  ["vendor_cancelled", { text: "by Hub Manager", tone: "bad" }],
]);

interface Props {
  booking: StoreBooking;
  /** It is paid, or can't be paid any more. */
  onSettled(): void;
}

/** The state of a booking and, while its payment is due, the way to pay. */
export function RideStatusChip({ booking, onSettled }: Props) {
  const chip = chips.get(booking.status);
  const isDue = booking.status === "payment_due";
  // The list is renewed while somebody pays, and his payment must not end with that.
  const [wasDue] = useState(isDue);
  const tell = (message?: PaymentMessage) => {
    tellPayment(message);
    if (message?.isOver) onSettled();
  };
  return (
    <>
      {chip && (
        <StateTag tone={chip.tone}>
          {chip.tone === "bad" && (
            <>
              <CloseCircleFilled aria-hidden /> Cancelled -{" "}
            </>
          )}
          {chip.text}
        </StateTag>
      )}
      {(isDue || wasDue) && (
        <PaymentHandler order={booking.id} setMessage={tell} onDone={onSettled}>
          {(pay) =>
            isDue && (
              <AntButton type="primary" onClick={pay}>
                Try Again
              </AntButton>
            )
          }
        </PaymentHandler>
      )}
    </>
  );
}
