import ExclamationCircleFilled from "@ant-design/icons/ExclamationCircleFilled";
import { Link } from "react-router";
import { getStoreBookings } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { RentalPeriod } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, RENEWAL } from "@/data/time";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { Asking } from "@/kit/feedback/Asking";

type Hours = Omit<RentalPeriod, "id">;

async function findUnpaid({ start_time, end_time }: Hours) {
  const { orders } = await replyOf(getStoreBookings());
  return listOf(orders).find(
    (booking) =>
      booking.status === "payment_due" &&
      Number(booking.start_time) < end_time &&
      Number(booking.end_time) > start_time,
  );
}

const timeText = (at?: number) => formatTime(at, "DD MMM, HH:mm");

/** Why a bike may be missing among the free ones: the rider's own booking holds it, and isn't paid yet. */
export const UnpaidBooking = ({ hours }: { hours: Hours }) => (
  <Asking question={hours} every={RENEWAL} ask={() => findUnpaid(hours)}>
    {({ data: unpaid, retry }) => (
      <>
        <AfterLostAnswer load={retry} />
        {unpaid && (
          <p className="store-warning">
            <ExclamationCircleFilled aria-hidden />
            <span>
              Your own booking of {unpaid.items?.name ?? "a bike"}, {timeText(unpaid.start_time)} to{" "}
              {timeText(unpaid.end_time)}, still waits for its payment.
            </span>
            <Link to="/store/bookings">My Rides</Link>
          </p>
        )}
      </>
    )}
  </Asking>
);
