import { Component } from "react";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import type { PageProps } from "@/data/access";
import { getStoreBookings } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { StoreBooking, UserProfile } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, RENEWAL } from "@/data/time";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { Answered } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { loadProfile } from "../documents/profile";
import { storeHub } from "../hub";
import { EarlierPayment } from "../payment/EarlierPayment";
import { StoreImageCarousel } from "../StoreImageCarousel";
import { DocumentWarning } from "./DocumentWarning";
import { RideDetails } from "./RideDetails";
import { RideStatusChip } from "./RideStatusChip";
import "../store.css";

interface State {
  /** Shown on the path of the details, as it was when it was opened. */
  opened?: StoreBooking;
  /** Each payment makes the list another question. */
  payments: number;
  waitsForWarning: boolean;
}

const LIST = "/store/bookings";

/** Rides that come before the warning would be pushed from under the finger; but they don't wait longer for it. */
const WARNING_COMES_WITHIN = 2000;

const fetchBookings = async () => [...listOf((await replyOf(getStoreBookings())).orders)].reverse();

const timeText = (at?: number) => formatTime(at, "ddd, MMM DD, hh:mm A");

const periodOf = ({ items, start_time, end_time }: StoreBooking) =>
  items && start_time && end_time ? { id: items.id, start_time, end_time } : undefined;

/** The rider's bookings, the latest first, and one of them in detail. */
export class Bookings extends Component<PageProps, State> {
  override state: State = { payments: 0, waitsForWarning: true };
  private patience?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.patience = setTimeout(() => this.setState({ waitsForWarning: false }), WARNING_COMES_WITHIN);
    this.leaveEmptyDetails();
  }

  override componentDidUpdate({ location }: PageProps) {
    if (location.pathname !== this.props.location.pathname) this.leaveEmptyDetails();
  }

  override componentWillUnmount() {
    clearTimeout(this.patience);
  }

  private get isAtDetails() {
    return this.props.location.pathname.includes("/details");
  }

  private leaveEmptyDetails() {
    if (!this.isAtDetails || this.state.opened) return;
    notifyUser("error", "Booking details incomplete!", "toast");
    this.props.history.replace(LIST);
  }

  private open(booking: StoreBooking) {
    if (!periodOf(booking)) return notifyUser("error", "Booking details incomplete!", "toast");
    this.setState({ opened: booking }, () => this.props.history.push(`${LIST}/details`));
  }

  private readonly onSettled = () => {
    if (this.isAtDetails) this.props.history.returnTo(LIST);
    this.setState(({ payments }) => ({ payments: payments + 1, opened: undefined }));
  };

  private readonly renderCard = (booking: StoreBooking) => (
    <article key={booking.id} className="klvr-card store-card store-booking">
      <StoreImageCarousel imagesArray={listOf(booking.items?.images).slice(0, 1)} />
      <div>
        <RideStatusChip booking={booking} onSettled={this.onSettled} />
        <button type="button" className="store-booking-times" onClick={() => this.open(booking)}>
          <span>{timeText(booking.start_time)} -</span> <span>{timeText(booking.end_time)}</span>
        </button>
        <p className="store-quiet">
          <EnvironmentOutlined aria-hidden /> {storeHub.city}, {storeHub.name}
        </p>
        {booking.status === "upcoming" && <MapsOpener lat={storeHub.lat} lng={storeHub.lng} />}
      </div>
    </article>
  );

  private renderList(bookings: StoreBooking[], profile?: UserProfile) {
    if (bookings.length === 0) return <NoDataComponent height="60vh" text="No Rides Available!" />;
    return (
      <>
        {profile && <DocumentWarning profile={profile} />}
        {bookings.map(this.renderCard)}
      </>
    );
  }

  private readonly renderPage = (answer: Answer<StoreBooking[]>) => {
    const opened = answer.data?.find(({ id }) => id === this.state.opened?.id) ?? this.state.opened;
    const period = opened && periodOf(opened);
    if (this.isAtDetails && period) {
      return (
        <RideDetails
          group={opened.items!}
          period={period}
          chip={<RideStatusChip booking={opened} onSettled={this.onSettled} />}
          onBack={() => this.props.history.returnTo(LIST)}
        />
      );
    }
    return (
      <>
        <h1>My Rides</h1>
        <Asking every={RENEWAL} ask={loadProfile}>
          {({ data: profile, isLoading }) => (
            <Answered
              answer={{ ...answer, hasCome: answer.hasCome && !(isLoading && this.state.waitsForWarning) }}
              waiting={<SkeletonRows count={4} rows={3} />}
            >
              {(bookings) => this.renderList(bookings, profile)}
            </Answered>
          )}
        </Asking>
      </>
    );
  };

  override render() {
    return (
      <div id="store_bookings_page" className="store-page">
        <Asking question={this.state.payments} every={RENEWAL} ask={fetchBookings}>
          {(answer) => (
            <>
              <AfterLostAnswer load={answer.retry} />
              {this.renderPage(answer)}
            </>
          )}
        </Asking>
        <EarlierPayment client_id={this.props.client_id} onDone={this.onSettled} />
      </div>
    );
  }
}
