import ExclamationCircleFilled from "@ant-design/icons/ExclamationCircleFilled";
import { Link } from "react-router";
import { getStoreBookings } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { RentalPeriod } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { formatTime } from "@/data/time";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";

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

/** In place of the bikes. The last one may be held by a booking that the rider hasn't paid yet. */
export const NoFreeBikes = ({ hours }: { hours: Hours }) => (
  <NoDataComponent height="40vh" text="No Bikes Available">
    <Asking question={hours} ask={() => findUnpaid(hours)}>
      {({ data: unpaid }) =>
        unpaid && (
          <p className="store-warning">
            <ExclamationCircleFilled aria-hidden />
            <span>
              Your own booking of {unpaid.items?.name ?? "a bike"}, {timeText(unpaid.start_time)} to{" "}
              {timeText(unpaid.end_time)}, still waits for its payment.
            </span>
            <Link to="/store/bookings">My Rides</Link>
          </p>
        )
      }
    </Asking>
  </NoDataComponent>
);
