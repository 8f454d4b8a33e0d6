import { Component } from "react";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import SearchOutlined from "@ant-design/icons/SearchOutlined";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getAvailableRentalAssets, getStoreItemGroups } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { ItemGroup } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { matches } from "@/data/searching";
import { RENEWAL } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { RideWindowFields } from "../../ride/RideWindowFields";
import { periodOf, pickHours, type RideWindow } from "../../ride/window";
import { storeHub } from "../hub";
import { EarlierPayment } from "../payment/EarlierPayment";
import { StoreImageCarousel } from "../StoreImageCarousel";
import { BookingPreviewDrawer } from "./BookingPreviewDrawer";
import "../store.css";

interface State {
  ride: RideWindow;
  searchValue: string;
  /** Its preview is open. */
  selected?: ItemGroup;
}

/** Where a rider chooses the hours and the bike. */
export class Home extends Component<PageProps, State> {
  override state: State = { ride: {}, searchValue: "" };

  override componentDidMount() {
    if (!this.props.location.pathname.includes("/home")) this.props.history.replace("/store/home");
  }

  /** All bikes, until both ends of the ride are known; then those that are free. */
  private readonly fetchAvailableItems = async () => {
    const { vendor_id = CustomerSpecificIds.storeVendor, application_id } = this.props;
    const period = periodOf(this.state.ride);
    if (!period) return listOf((await replyOf(getStoreItemGroups(vendor_id))).groups);
    const query = { from_time: period.start_time, upto_time: period.end_time, type: "group" };
    return listOf((await replyOf(getAvailableRentalAssets({ vendor_id, application_id }, query))).groups);
  };

  /** A ride whose first hour has come can't be booked any more. One that is being paid for is left alone. */
  private readonly dropPastRide = () => {
    const { ride, selected } = this.state;
    const isOver = ride.start_time && !pickHours(ride, "rider").includes(ride.start_time);
    if (isOver && !selected) this.setState({ ride: {} });
  };

  private readonly showBookings = () => this.props.history.push("/store/bookings");

  private head() {
    return (
      <>
        <h2>Bikes Available in City</h2>
        <AntInput
          allowClear
          aria-label="Search your ride"
          placeholder="Search your ride"
          prefix={<SearchOutlined aria-hidden />}
          value={this.state.searchValue}
          onChange={(event) => this.setState({ searchValue: event.target.value })}
        />
      </>
    );
  }

  private readonly renderItems = (groups: ItemGroup[]) => {
    const { ride, searchValue } = this.state;
    const period = periodOf(ride);
    if (groups.length === 0) {
      const text = period ? "No Bikes Available" : "Select Pick and Drop Time";
      return <NoDataComponent height="40vh" text={text} />;
    }
    const found = groups.filter(({ name }) => matches(name, searchValue));
    return found.map((group) => (
      <article key={group.id} className="klvr-card store-card" aria-label={group.name}>
        <StoreImageCarousel imagesArray={listOf(group.images)} />
        <div>
          <h3>{group.name}</h3>
          <AntButton type="primary" disabled={!period} onClick={() => this.setState({ selected: group })}>
            Book Now
          </AntButton>
        </div>
      </article>
    ));
  };

  override render() {
    const { client_id } = this.props;
    const { ride, selected } = this.state;
    const period = periodOf(ride);
    return (
      <div id="store_home_page" className="store-page">
        <section className="klvr-card store-stack">
          <h1 title="Pickup location">
            <EnvironmentOutlined className="store-accent" aria-hidden /> {storeHub.city}
          </h1>
          <p className="store-quiet">Please select Pick up and Drop off dates for ride booking</p>
          <RideWindowFields
            booker="rider"
            value={ride}
            onChange={(chosen) => this.setState({ ride: chosen })}
          />
        </section>
        <Asking question={period} every={RENEWAL} ask={this.fetchAvailableItems} onAnswer={this.dropPastRide}>
          {(answer) => (
            <>
              {/* Somebody may be typing there when the bikes come. */}
              {!answer.hasFailed && answer.data?.length !== 0 && this.head()}
              <Answered answer={answer} waiting={<SkeletonRows rows={3} />}>
                {this.renderItems}
              </Answered>
              {selected && period && (
                <BookingPreviewDrawer
                  group={selected}
                  period={{ id: selected.id, ...period }}
                  client_id={client_id}
                  onClose={() => {
                    this.setState({ selected: undefined }, this.dropPastRide);
                    // Somebody else may have been faster.
                    answer.retry();
                  }}
                  onPaid={this.showBookings}
                />
              )}
            </>
          )}
        </Asking>
        <EarlierPayment client_id={client_id} onDone={this.showBookings} />
      </div>
    );
  }
}
