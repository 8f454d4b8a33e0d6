import { Component, createRef } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import { type PageProps, viewerOf } from "@/data/access";
import { DASH } from "@/data/days/texts";
import { listOf } from "@/data/lenient";
import type { Mission, Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { type Outcome, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { getThingMakeNames } from "@/data/things";
import { formatClockTimeByPreference, readIsoTime } from "@/data/time";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AntButton } from "@/kit/controls/AntButton";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { type AddressedPoint, loadStops } from "@/kit/maps/trip-path";
import type { ReportRecord } from "@/kit/report/description";
import {
  loadTrip,
  ReportCard,
  ReportDownload,
  type ReportFile,
  SummaryTiles,
  type TripReadings,
} from "@/reports";
import { type Column, titleOf } from "../columns";
import { GENERATOR } from "../kinds";
import { ONGOING } from "../list/trip-sheet";
import { readingIdsOf } from "../viewer";
import { describeTrip, fullThingOf, valueColumnsOf, valuesOf, windowOf } from "./trip";
import { TripParamTrendPanel } from "./TripParamTrendPanel";
import { TripRoute } from "./TripRoute";
import "./trip-details.css";

interface Props {
  page: PageProps;
  trip: Mission;
  /** The trip's row of the list. */
  row: ReportRecord;
  columns: Column[];
  things: Thing[];
  category: number;
  isNarrow: boolean;
  goBack(): void;
}

/** Each is missing while it loads. */
interface State {
  thing?: Outcome<Thing | undefined>;
  readings?: Outcome<TripReadings>;
  stops?: AddressedPoint[];
}

/** A make is stored as a code, which stands for it where the platform has no name. */
function Facts({ ids, thing }: { ids: ClientApplication; thing: Thing }) {
  const { make, model, kva } = thing.thing_details ?? {};
  const askMakes = () => getThingMakeNames(ids.client_id, ids.application_id, thing.category);
  return (
    <Asking ask={askMakes} waits={!make}>
      {({ data: makes, hasCome, hasFailed }) => {
        const facts = [
          make && `Make: ${hasCome || hasFailed ? (makes?.[make] ?? make) : "…"}`,
          model && `Model: ${model}`,
          kva && `${kva} kva`,
        ].filter(Boolean);
        return facts.length > 0 && <p>{facts.join(" · ")}</p>;
      }}
    </Asking>
  );
}

/** One trip. What the list knows of it shows at once; its way and its trends follow, and each may fail alone. */
export class TripDetailsPanel extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();
  private readonly root = createRef<HTMLElement>();
  private readonly range = windowOf(this.props.trip);
  private readonly thing_id = Number(listOf(this.props.trip.Devices)[0]);
  private readonly listed = this.props.things.find(({ id }) => id === this.thing_id);
  private readonly ids = readingIdsOf(
    (viewerOf(this.props.page).side !== "customer" && this.listed?.customer_id) || this.props.page.client_id,
  );
  /** Without a start there is no telling which readings are the trip's. */
  private readonly hasStart = !Number.isNaN(this.range[0]);
  private readonly isVehicle = this.props.category !== GENERATOR;
  private readonly showMap = this.isVehicle && this.hasStart;

  override componentDidMount() {
    this.root.current?.focus({ preventScroll: true });
    this.root.current?.scrollIntoView();
    if (!this.props.isNarrow) void this.loadThing();
    if (this.showMap) void this.loadWay();
  }

  override componentDidUpdate(previous: Props) {
    if (previous.isNarrow && !this.props.isNarrow && !this.state.thing) void this.loadThing();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly loadThing = async () => {
    const isCurrent = this.requests.claim("thing");
    this.setState({ thing: undefined });
    const thing = await settled(fullThingOf(this.ids, this.thing_id, this.listed));
    if (isCurrent()) this.setState({ thing });
  };

  private readonly loadWay = async () => {
    const isCurrent = this.requests.claim("way");
    this.setState({ readings: undefined });
    const readings = await settled(loadTrip(this.ids, this.thing_id, this.range));
    if (!isCurrent()) return;
    this.setState({ readings });
    if (readings.kind !== "done") return;
    const stops = await loadStops(readings.reply.path);
    if (isCurrent()) this.setState({ stops });
  };

  private readonly prepare = async (): Promise<ReportFile> => {
    const { page, row, columns } = this.props;
    const known = this.state.readings;
    const readings =
      known?.kind === "done" ? known.reply : await loadTrip(this.ids, this.thing_id, this.range);
    const { is_white_label, vendor_name, client_name } = page;
    return {
      description: describeTrip({ thing: this.listed, range: this.range, row, columns, readings }),
      look: { is_white_label, vendor_name, header: { left: { text: "" }, right: { text: client_name } } },
    };
  };

  private renderHeader() {
    const { page, trip, isNarrow } = this.props;
    const { thing } = this.state;
    const [start, end] = [trip.StartDate, trip.EndDate].map((iso) =>
      formatClockTimeByPreference(page.user_preferences.time_format, readIsoTime(iso), "DD MMM YYYY, HH:mm"),
    );
    return (
      <div className="klvr-card trip-tools">
        <div className="trip-title">
          {!isNarrow && <ThingTypeImage src={this.listed?.thing_category_icon} />}
          <div>
            <h2>{this.listed?.name ?? "NA"}</h2>
            {!isNarrow && thing?.kind === "done" && thing.reply && (
              <Facts ids={this.ids} thing={thing.reply} />
            )}
            <p>{[start || DASH, end || ONGOING].join(isNarrow ? " - " : " to ")}</p>
          </div>
        </div>
        {this.showMap && !isNarrow && (
          <ReportDownload formats={["pdf"]} prepare={this.prepare}>
            {(download, isBusy) => (
              <AntButton icon={<DownloadOutlined aria-hidden />} loading={isBusy} onClick={download}>
                Download PDF
              </AntButton>
            )}
          </ReportDownload>
        )}
        <CloseButton onClick={() => this.props.goBack()} />
      </div>
    );
  }

  private renderWay() {
    const { readings, stops } = this.state;
    if (!readings) return <SkeletonRows />;
    if (readings.kind !== "done") return <FailedNotice failure={readings} onRetry={this.loadWay} />;
    const { page, trip, isNarrow } = this.props;
    const { time_format } = page.user_preferences;
    const isOngoing = !readIsoTime(trip.EndDate);
    return <TripRoute path={readings.reply.path} {...{ stops, isOngoing, isNarrow, time_format }} />;
  }

  private renderTrends() {
    const { thing } = this.state;
    if (!thing) return <SkeletonRows count={2} rows={3} />;
    if (thing.kind !== "done") return <FailedNotice failure={thing} onRetry={this.loadThing} />;
    return <TripParamTrendPanel ids={this.ids} thing={thing.reply} range={this.range} />;
  }

  override render() {
    const { row, columns, isNarrow } = this.props;
    const way = this.showMap && <ReportCard>{this.renderWay()}</ReportCard>;
    return (
      <section ref={this.root} className="trip-stack trip-details" aria-label="Trip Details" tabIndex={-1}>
        {this.renderHeader()}
        {isNarrow && way}
        {(this.isVehicle || isNarrow) && (
          <ReportCard>
            <SummaryTiles items={valuesOf(row, valueColumnsOf(columns, isNarrow), titleOf)} />
          </ReportCard>
        )}
        {!isNarrow && way}
        {!isNarrow && this.hasStart && this.renderTrends()}
        {!this.hasStart && (
          <ReportCard>
            <NoDataComponent text="It is not known when this trip began, so its readings can't be shown." />
          </ReportCard>
        )}
      </section>
    );
  }
}
