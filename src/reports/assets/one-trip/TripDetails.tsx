import { Component } from "react";
import { getPagePath } from "@/data/page-paths";
import { ThingCategoryId } from "@/data/records";
import { type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { formattedAddressOf } from "@/kit/maps/places";
import { type AddressedPoint, loadStops } from "@/kit/maps/trip-path";
import { shownPartOf } from "../../framework/address";
import { Ask } from "../../framework/Ask";
import type { ReportProps } from "../../framework/definition";
import { dateTimeText } from "../../framework/file-blocks";
import { ReportDownload } from "../../framework/ReportDownload";
import { ReportHeader } from "../../framework/ReportHeader";
import { LoadingCard } from "../../framework/SectionBody";
import { loadThings } from "../../framework/things";
import { loadTrip } from "./load-trip";
import { describeTrip, namedTripOf, type Trip } from "./trip-details";
import { TripBody } from "./TripBody";
import "../../framework/report-page.css";
import "./trip-details.css";

interface Props {
  page: ReportProps;
  categories: number[];
  /** The report that lists these vehicles' trips. */
  listPage: string;
}

interface State {
  /** Missing while it loads; without a reply when the address names no trip of these vehicles. */
  trip?: Outcome<Trip | undefined>;
  stops?: AddressedPoint[];
}

/** One trip of a car or a tanker truck. */
class TripDetails extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.show();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private async apiFetch(): Promise<Trip | undefined> {
    const { page, categories } = this.props;
    const named = namedTripOf(page.location.search);
    if (!named) return undefined;
    const ids = { client_id: page.client_id, application_id: page.application_id };
    const vehicle = (await loadThings({ categories }, ids, page)).find(({ id }) => id === named.thing_id);
    if (!vehicle) return undefined;
    const [readings, missions] = await Promise.all([
      loadTrip(ids, vehicle.id, named.range),
      new Ask(ids, [vehicle.id], named.range).runs(),
    ]);
    return { ...named, vehicle, readings, missions };
  }

  private readonly show = async () => {
    const isCurrent = this.requests.claim("trip");
    this.setState({ trip: undefined });
    const trip = await settled(this.apiFetch());
    if (!isCurrent()) return;
    this.setState({ trip });
    if (trip.kind !== "done" || !trip.reply) return;
    const stops = await loadStops(trip.reply.readings.path, formattedAddressOf);
    if (isCurrent()) this.setState({ stops });
  };

  private readonly goBackPage = () => {
    const { page, listPage } = this.props;
    page.history.returnTo(getPagePath(page, listPage + shownPartOf(page.location.search)));
  };

  private renderHeader(trip: Trip | undefined) {
    if (!trip) return <ReportHeader title="Trip Details" onBack={this.goBackPage} />;
    const { is_white_label, vendor_name } = this.props.page;
    const [from, upto] = trip.range.map((at) => dateTimeText(at));
    const prepare = () => ({ description: describeTrip(trip), look: { is_white_label, vendor_name } });
    return (
      <ReportDownload formats={["pdf"]} prepare={prepare}>
        {(download, isBusy) => (
          <ReportHeader
            title={trip.vehicle.name}
            onBack={this.goBackPage}
            onDownload={download}
            downloadText="Download PDF"
            isDownloading={isBusy}
          >
            <p className="report-period-text">
              (Trip - {trip.trip_no} from <time>{from}</time> to <time>{upto}</time>)
            </p>
          </ReportHeader>
        )}
      </ReportDownload>
    );
  }

  private renderContent() {
    const { trip, stops } = this.state;
    if (!trip) return <LoadingCard />;
    if (trip.kind !== "done") return <FailedNotice failure={trip} onRetry={this.show} />;
    return trip.reply ? (
      <TripBody trip={trip.reply} stops={stops} />
    ) : (
      <NoDataComponent text="No Trip Data Found" />
    );
  }

  override render() {
    const { trip } = this.state;
    return (
      <div id="trip_details" className="report-page">
        {this.renderHeader(replyIn(trip))}
        {this.renderContent()}
      </div>
    );
  }
}

/** It starts anew for another customer, or another trip in the address. */
const tripPage = (kind: Omit<Props, "page">) =>
  function TripPage(page: ReportProps) {
    const key = [page.client_id, page.application_id, page.filter_client_id, page.location.search].join();
    return <TripDetails key={key} page={page} {...kind} />;
  };

export const FleetTripDetails = tripPage({
  categories: [ThingCategoryId.vehicle, ThingCategoryId.electricVehicle],
  listPage: "reports/fleet/trip-reports",
});

export const TankerTruckTripDetails = tripPage({
  categories: [ThingCategoryId.tankerTruck],
  listPage: "reports/tanker-truck/trip-reports",
});
