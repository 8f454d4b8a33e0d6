import { Component, createRef } from "react";
import { pick } from "es-toolkit";
import { viewerOf } from "@/data/access";
import { listOf } from "@/data/lenient";
import { readQuery, readQueryId, writeQuery } from "@/data/page-paths";
import type { Mission } from "@/data/records";
import { failureOf, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { growsUntil, now, readIsoTime } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { filterTextOf } from "@/kit/filters/address";
import { turnedPage } from "@/kit/lists/turned-page";
import { ReportCard, SectionChart, SummaryTiles } from "@/reports";
import { type Choice, columnsOf, loadInput, prepareFile } from "./choice";
import { TripDetailsPanel } from "./details/TripDetailsPanel";
import { NO_TRIPS, type SheetInput } from "./job";
import { pageOfTrip } from "./list/load";
import type { Paging } from "./list/query";
import { type Tags, tagsOf } from "./list/tags";
import type { Sheet } from "./sheet";
import { SheetList } from "./SheetList";
import { SheetTable } from "./SheetTable";
import { TripTools } from "./TripTools";
import { buildSheet } from "./worker";

interface Props extends Choice {
  isNarrow: boolean;
}

/** What came for one filter. */
interface Shown extends Sheet {
  filter: Choice["filter"];
  input: SheetInput;
  paging: Paging;
  /** When all of it was asked for. */
  askedAt: number;
}

interface State {
  shown?: Shown;
  /** Those of the last reply: the filter offers them while the next one loads, too. */
  tags: Tags;
  isLoading: boolean;
  failure?: Failure & { paging: Paging; isWhole: boolean };
}

const tripIdOf = ({ page }: Choice) => readQuery(page.location.search)["trip"];

/** The filters, and the summary and rows that they leave; in their place the trip that the address names. */
export class TripBoard extends Component<Props, State> {
  override state: State = { tags: {}, isLoading: true };
  private readonly requests = new RequestSlots();
  private readonly list = createRef<HTMLDivElement>();
  /** The list is the step before in the history. */
  private hasOpenedTrip = false;
  /** The day has begun while a trip was open, which stays until it is closed. */
  private isOfYesterday = false;

  override componentDidMount() {
    void this.load({ page: 1, pageSize: 25 });
  }

  override componentDidUpdate(previous: Props) {
    const [closed, opened] = [tripIdOf(previous), tripIdOf(this.props)];
    if (this.props.filter !== previous.filter) {
      void this.load({ page: 1, pageSize: this.state.shown?.paging.pageSize ?? 25 });
    } else if (closed && !opened) {
      if (this.isOfYesterday) this.beginDay();
      this.list.current?.querySelector<HTMLElement>(`[data-trip="${Number(closed)}"]`)?.focus();
    } else if (opened !== closed && this.shown && this.tripPlace < 0) {
      // A link that is opened in this tab, or Forward, may lead to any page of the list.
      void this.load({ page: 1, pageSize: this.shown.paging.pageSize }, true);
    }
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  /** What is still there of another filter is not this one's. */
  private get shown() {
    const { shown } = this.state;
    return shown?.filter === this.props.filter ? shown : undefined;
  }

  private get trips(): Mission[] {
    const input = this.shown?.input;
    return input?.pageType === "trips" ? listOf(input.reply.Missions) : [];
  }

  private get tripPlace() {
    const id = tripIdOf(this.props);
    return id ? this.trips.findIndex(({ Id }) => String(Id) === id) : -1;
  }

  private get listAddress() {
    const { pathname, search } = this.props.page.location;
    const text = filterTextOf(search);
    return text ? `${pathname}?filter=${text}` : pathname;
  }

  private readonly beginDay = () => {
    const { shown } = this;
    this.isOfYesterday = Boolean(tripIdOf(this.props));
    if (!shown || this.isOfYesterday) return;
    if (typeof this.props.filter.period !== "string") return this.renew();
    const paging = { ...shown.paging, page: 1 };
    this.setState({ shown: undefined }, () => void this.load(paging));
  };

  /** Trips that still came and grew when they were asked for. What somebody reads stands until they are there. */
  private readonly renew = () => {
    const { shown } = this;
    if (!shown || tripIdOf(this.props) || growsUntil(shown.filter.range) < shown.askedAt) return;
    void this.load(shown.paging, true);
  };

  /** After a reload the trip that the address names may be on any page. */
  private async pagingToTrip(paging: Paging): Promise<Paging> {
    const { page, filter } = this.props;
    const began = readQueryId(page.location.search, "start");
    return began ? { ...paging, page: await pageOfTrip(page, filter, began, paging.pageSize) } : paging;
  }

  private async load(asked: Paging, isWhole = !this.shown) {
    const isCurrent = this.requests.claim("rows");
    const { filter } = this.props;
    // Summary and chart are of all pages, and stay when another one is turned to.
    const kept = !isWhole && this.shown && pick(this.shown, ["summary", "chart", "askedAt"]);
    const askedAt = now();
    this.setState({ isLoading: true, failure: undefined });
    try {
      const paging = isWhole ? await this.pagingToTrip(asked) : asked;
      const input = await loadInput(this.props, paging, isWhole);
      if (!isCurrent()) return;
      const shown = { ...(await buildSheet(input)), askedAt, ...kept, filter, input, paging };
      const tags = input.pageType === "trips" ? tagsOf(input.reply) : {};
      if (isCurrent()) this.setState({ shown, tags, isLoading: false }, this.forgetUnknownTrip);
    } catch (error) {
      const failure = { ...failureOf(error), paging: asked, isWhole };
      if (isCurrent()) this.setState({ failure, isLoading: false });
    }
  }

  /** One that isn't there must not spring open when another page is turned to. */
  private readonly forgetUnknownTrip = () => {
    if (tripIdOf(this.props) && this.tripPlace < 0) this.props.page.history.replace(this.listAddress);
  };

  private readonly onPageChange = (paging: Paging) => {
    const { shown } = this;
    if (shown?.input.pageType === "daily") this.setState({ shown: { ...shown, paging } });
    else void this.load(paging);
  };

  private readonly openTrip = (id: number) => {
    const start = readIsoTime(this.trips.find(({ Id }) => Id === id)?.StartDate) || undefined;
    this.hasOpenedTrip = true;
    this.props.page.history.push(this.listAddress + writeQuery({ trip: id, start }));
  };

  private readonly goBack = () => {
    const { history } = this.props.page;
    if (this.hasOpenedTrip) history.goBack();
    else history.replace(this.listAddress);
  };

  private renderSheet({ rows, summary, chart, input, paging }: Shown) {
    const { page, isNarrow } = this.props;
    if (summary.length === 0) {
      return (
        <ReportCard>
          <NoDataComponent text={NO_TRIPS} />
        </ReportCard>
      );
    }
    const isDaily = input.pageType === "daily";
    const Rows = isNarrow ? SheetList : SheetTable;
    return (
      <>
        <ReportCard title="Summary">
          <SummaryTiles items={summary} />
          {!isNarrow && viewerOf(page).side !== "owner" && <SectionChart chart={chart} />}
        </ReportCard>
        <ReportCard title={isNarrow ? "Trips" : "Detailed List"}>
          {this.renderFailure(true)}
          <Rows
            choice={this.props}
            rows={isDaily ? turnedPage(rows, paging.page, paging.pageSize).rows : rows}
            total={isDaily ? rows.length : (input.reply.total_mission_count ?? 0)}
            trips={this.trips}
            tags={this.state.tags}
            paging={paging}
            isLoading={this.state.isLoading}
            onPageChange={this.onPageChange}
            onOpen={this.openTrip}
          />
        </ReportCard>
      </>
    );
  }

  private renderFailure(isLine?: boolean) {
    const { failure } = this.state;
    if (!failure) return null;
    const retry = () => void this.load(failure.paging, failure.isWhole);
    return <FailedNotice isLine={isLine} failure={failure} onRetry={retry} onReturn={retry} />;
  }

  override render() {
    const { shown, tripPlace } = this;
    const { page, catalogue, filter, isNarrow } = this.props;
    const trip = this.trips[tripPlace];
    return (
      <>
        {shown && trip && (
          <TripDetailsPanel
            key={trip.Id}
            page={page}
            trip={trip}
            row={shown.rows[tripPlace]!}
            columns={columnsOf(this.props)}
            things={catalogue.things}
            category={filter.category}
            isNarrow={isNarrow}
            goBack={this.goBack}
          />
        )}
        <NewDay onBegin={this.beginDay} />
        <div ref={this.list} className="trip-stack" hidden={Boolean(trip)}>
          <TripTools
            {...this.props}
            tags={this.state.tags}
            isLoaded={Boolean(shown)}
            prepare={() => prepareFile(this.props, shown)}
          />
          {shown ? this.renderSheet(shown) : (this.renderFailure() ?? <SkeletonRows count={3} />)}
        </div>
      </>
    );
  }
}
