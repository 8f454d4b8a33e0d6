import { Component, lazy, Suspense } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { processThingsList, type ThingsDigest } from "@/data/digest";
import { getClientThingsList } from "@/data/endpoints/things";
import { hoursUnitOf } from "@/data/generator-figures";
import {
  addLiveEvents,
  filterCardFuncTion,
  findByThing,
  getEvents,
  getOnlineOfflineArray,
  getThingDailyAggrData,
  latestDataFunc,
  LiveFeed,
  markNotConnected,
  realTimeDrawerFunc,
  realTimeEventsUpdate,
  replaceDailyRows,
  updateEntityDetails,
  type Connectivity,
  type LatestRow,
  type LiveBucket,
} from "@/data/live";
import { filterDgInIotThingsByProps, getPagePath, readQuery } from "@/data/page-paths";
import type {
  DetailsUpdate,
  Event,
  EventType,
  Thing,
  ThingDataRow,
  ThingsListResponse,
} from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { RequestSlots } from "@/data/requests/slots";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { getStorageItem } from "@/data/storage";
import type { TimeRange } from "@/data/time";
import { PHONE_WIDTH } from "@/data/screen";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { viewOnPage } from "@/kit/maps/view";
import type { ShownWay, TimedPoint } from "../../pieces/gps-path/path";
import { MachineChooser, RangeChooser } from "../../pieces/choosers";
import { EventArea } from "./EventArea";
import { PhoneDashboard, WideDashboard, type DashboardParts } from "./layouts";
import { ListArea } from "../../pieces/machines/ListArea";
import { MapArea } from "../../pieces/machines/MapArea";
import type { DashboardOptions, ShownFleet } from "../../pieces/machines/options";
import { rangeOf, type RangeKey } from "../../pieces/ranges";
import { isTank, stateOf } from "../../pieces/machines/states";
import { tileTemplate } from "../../pieces/machines/tiles";
import "./machines-dashboard.css";

interface Props {
  page: PageProps;
  options: DashboardOptions;
  /** The machines, where a surrounding page has them; the address is that page's, too. */
  given?: ThingsListResponse;
}

interface State {
  width: number;
  /** The list of things, and what is derived from it. */
  totalData?: ThingsListResponse;
  digest?: ThingsDigest;
  rows: LatestRow[];
  offlineArray: Connectivity[];
  failure?: string;
  /** Key of the chosen tile. */
  type: string;
  dateSelected: RangeKey;
  range: TimeRange;
  /** Absent while they are asked for; "failed" when they could not be had. */
  daily?: ThingDataRow[] | "failed";
  events?: Event[] | "failed";
  event_types: EventType[];
  selectedTab: number;
  listId?: number;
  way: ShownWay;
}

const COMPACT = 1536;

/** Sums of the day grow slowly; adding up a fleet and drawing its charts for each of them would not. */
const TRENDS_EVERY = 5000;

/** The charting library comes while the things are asked for. */
const loadTrendArea = () => import("./TrendArea").then((module) => ({ default: module.TrendArea }));
const TrendArea = lazy(loadTrendArea);

const ALL_THINGS = "all_things";
const nothing: readonly never[] = [];
const noWay: ShownWay = { points: nothing };

/**
 * The dashboard of a fleet: tiles, map, list or open machine, trends and events, all live. What
 * differs between fleets stands in the options.
 */
export class MachinesDashboard extends Component<Props, State> {
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly onlyThing = remember((thing_id: number) => [thing_id]);
  private readonly sameShown = keepEqual<number[]>();
  private readonly sameTiles = keepEqual<typeof tileTemplate>();

  override state: State = {
    width: window.innerWidth,
    rows: [],
    offlineArray: [],
    type: this.typeOfAddress,
    dateSelected: "last_thirty_days",
    range: rangeOf("last_thirty_days"),
    event_types: [],
    selectedTab: 2,
    way: noWay,
  };

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    void this.open();
    // What goes wrong here shows when the trends are drawn.
    loadTrendArea().catch(noop);
  }

  override componentDidUpdate(previous: Props) {
    if (this.props.given || this.props.page.location.search === previous.page.location.search) return;
    if (this.typeOfAddress !== this.state.type) this.setState({ type: this.typeOfAddress });
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.requests.close();
    this.live.close();
  }

  /** The address names the chosen tile, so that a way back leads to it. */
  private get typeOfAddress(): string {
    const { given, page } = this.props;
    return (!given && readQuery(page.location.search)["type"]) || ALL_THINGS;
  }

  windowResize = () => this.setState({ width: window.innerWidth });

  private get listIds() {
    const { page, options } = this.props;
    const { client_id, application_id } = page;
    const signedIn = options.ofSignedInClient && !page.dg_in_iot_mode && getStorageItem("Client-Id");
    return { client_id: signedIn ? Number(signedIn) : client_id, application_id };
  }

  private open = async () => {
    const live = (this.live = new LiveFeed(this.changeToOffline));
    const { page, options, given } = this.props;
    this.setState({ failure: undefined });
    const reply =
      given ?? (await getClientThingsList(this.listIds).catch(() => ({ message: UNABLE_TO_LOAD })));
    if (live.isClosed) return;
    if (!("things" in reply)) return this.setState({ failure: reply.message || UNABLE_TO_LOAD });

    const listed = filterDgInIotThingsByProps(reply, page);
    const totalData = options.prepare ? { ...listed, things: listed.things?.map(options.prepare) } : listed;
    const digest = processThingsList(totalData);
    const things = totalData.things ?? [];
    if (!given && this.goToSingleThing(things)) return;
    this.setState(
      {
        totalData,
        digest,
        rows: live.offlineTimeOutFunction(undefined, digest.latest_parameter_data, digest),
        offlineArray: this.connectivityOf(things),
      },
      this.loadRange,
    );
    const ids = digest.all_thing_ids;
    live.open({
      subscriptions: () => ({ raw: ids, daily: ids, details: ids, events: this.listIds }),
      onData: this.handleLive,
      onFlush: this.handleDays,
      flushEvery: TRENDS_EVERY,
      onDetails: this.handleDetails,
      catchUp: this.catchUp,
    });
  };

  /** Who has one machine wants to see that machine. */
  private goToSingleThing(things: Thing[]): boolean {
    const { page, options } = this.props;
    const [only] = things;
    if (page.dg_in_iot_mode || things.length !== 1 || page.location.pathname.includes("dashboard"))
      return false;
    const path = getPagePath(page, `detailed-view/?thing_id=${only!.id}`);
    if ((options.tanks === "listed" && isTank(only!)) || !page.isServed?.(path)) return false;
    page.history.replace(path);
    return true;
  }

  changeToOffline = (thing_ids: number[]) =>
    this.setState((state) => ({ rows: markNotConnected(state.rows, thing_ids) }));

  private readonly handleLive = ({ raw_data, event_data }: LiveBucket) => {
    const { rows, totalData, digest } = this.state;
    if (!digest) return;
    realTimeDrawerFunc(rows, raw_data, totalData?.things, { mode: "replace" });
    const renewed = raw_data.length > 0 ? this.live.offlineTimeOutFunction(raw_data, rows, digest) : rows;
    this.setState(({ events, offlineArray }) => ({
      rows: renewed,
      offlineArray: realTimeEventsUpdate(offlineArray, event_data),
      events: Array.isArray(events) ? addLiveEvents(events, event_data) : events,
    }));
  };

  private readonly handleDays = ({ day_data }: LiveBucket) => {
    const range = rangeOf(this.state.dateSelected);
    // Another day has begun, and the last thirty are not the same any more.
    if (range[1] !== this.state.range[1]) return this.setState({ range }, this.loadRange);
    this.setState(({ daily, range: [from, upto] }) => ({
      daily: Array.isArray(daily) ? replaceDailyRows(daily, day_data, from, upto) : daily,
    }));
  };

  private readonly handleDetails = (update: DetailsUpdate) =>
    this.setState(({ totalData }) => ({ totalData: updateEntityDetails(totalData, update) }));

  /** Trends and events of the chosen days, each on its own: one may fail without the other. */
  private readonly loadRange = () => {
    void this.getThingDailyAggrData();
    void this.getEvents();
  };

  private askedAlone(what: "daily" | "events"): number | undefined {
    return this.props.options.asksForOne.includes(what) ? this.state.listId : undefined;
  }

  private connectivityOf(things: readonly Thing[]) {
    return this.props.options.tanks === "listed" ? getOnlineOfflineArray(things.filter(isTank)) : [];
  }

  private readonly catchUp = async () => {
    const reply = await getClientThingsList(this.listIds);
    if (reply.things) this.setState({ offlineArray: this.connectivityOf(reply.things) }, this.loadRange);
    return reply;
  };

  getThingDailyAggrData = async () => {
    const isCurrent = this.requests.claim("daily");
    const { range, digest } = this.state;
    const one = this.askedAlone("daily");
    const things = one === undefined ? (digest?.all_thing_ids ?? []) : [one];
    const daily = await getThingDailyAggrData(this.listIds, things, range).catch(() => undefined);
    if (isCurrent()) this.setState({ daily: daily ?? "failed" });
  };

  getEvents = async () => {
    const isCurrent = this.requests.claim("events");
    const { client_id, application_id } = this.props.page;
    const ids = { client_id, application_id };
    const reply = await getEvents(ids, this.state.range, this.askedAlone("events")).catch(() => undefined);
    if (!isCurrent()) return;
    if (reply) this.setState(reply);
    else this.setState({ events: "failed" });
  };

  kpiOnClick = (key: string | number) => {
    const { page, options, given } = this.props;
    this.setState({ type: String(key) });
    if (options.followsTile) this.setState({ listId: undefined, way: noWay });
    if (!given && !page.dg_in_iot_mode) page.history.push(getPagePath(page, `dashboard/?type=${key}`));
  };

  handleChange = (dateSelected: RangeKey) =>
    this.setState({ dateSelected, range: rangeOf(dateSelected) }, this.loadRange);

  /** Opens the card of a machine, or closes it; trends and events follow. */
  private readonly show = (listId?: number) => {
    this.setState({ listId, way: noWay });
    if (this.props.options.asksForOne.length === 0) return;
    const dateSelected = "last_thirty_days";
    this.setState(
      { dateSelected, range: rangeOf(dateSelected), daily: undefined, events: undefined },
      this.loadRange,
    );
  };
  listOnClick = (thing_id: number) => this.show(thing_id);
  onCloseClick = () => this.show(undefined);

  private readonly handlePath = (points: TimedPoint[]) =>
    this.setState({ way: { points, view: viewOnPage(points) } });
  private readonly handleTab = (selectedTab: number) => this.setState({ selectedTab });

  private readonly goTo = (thing_id: number, page: string) =>
    this.props.page.history.push(getPagePath(this.props.page, `${page}?thing_id=${thing_id}`));
  private readonly goToRealTime = (thing_id: number) => this.goTo(thing_id, "real-time");

  private readonly canGoTo = (page: string) => {
    const { isServed } = this.props.page;
    return !isServed || isServed(getPagePath(this.props.page, page));
  };

  private readonly statusOf = (row: LatestRow) => {
    const { totalData, offlineArray } = this.state;
    const thing = findByThing(totalData?.things, row.thing_id);
    return stateOf(row, thing, this.props.options.tanks, offlineArray);
  };

  /** The machines that trends and events are about. */
  private focus(shown: readonly number[]): readonly number[] {
    const { listId, digest } = this.state;
    if (listId !== undefined) return this.onlyThing(listId);
    return this.props.options.followsTile ? shown : (digest?.all_thing_ids ?? nothing);
  }

  private trends(shown: readonly number[]) {
    const { daily, totalData, listId, range, width } = this.state;
    const { page, options } = this.props;
    const focus = this.focus(shown);
    const isCardOpen = listId !== undefined;
    return (
      <PartGuard name="The trends">
        <Suspense fallback={<SkeletonRows count={4} />}>
          <TrendArea
            daily={daily}
            onRetry={this.getThingDailyAggrData}
            trends={options.trends}
            plan={page.plan_description}
            things={totalData?.things ?? nothing}
            thing_ids={focus}
            shown={isCardOpen ? focus : shown}
            isCardOpen={isCardOpen}
            range={range}
            isPhone={width < PHONE_WIDTH}
            isCompact={width <= COMPACT}
            hoursUnit={hoursUnitOf(page.vendor_id)}
            timezone={page.user_preferences.timezone}
          />
        </Suspense>
      </PartGuard>
    );
  }

  private events(shown: readonly number[]) {
    const { events, event_types, selectedTab, totalData } = this.state;
    const { page, options } = this.props;
    return (
      <PartGuard name="The events">
        <EventArea
          events={events}
          event_types={event_types}
          onRetry={this.getEvents}
          things={totalData?.things ?? nothing}
          thing_ids={this.focus(shown)}
          options={options}
          time_format={page.user_preferences.time_format}
          selectedTab={selectedTab}
          onTab={this.handleTab}
        />
      </PartGuard>
    );
  }

  override render() {
    const { totalData, digest, rows, type, failure, width, listId, way, dateSelected } = this.state;
    const { page, options } = this.props;
    if (failure) return <FailedNotice message={failure} onRetry={this.open} />;
    if (!digest) return <Loading show_logo={page.loading_logo} />;

    const lists = latestDataFunc(rows, type, this.statusOf);
    const shown = this.sameShown(lists.latestRcvd);
    const tiles = this.sameTiles(
      filterCardFuncTion(tileTemplate, digest.all_thing_ids.length, lists, { all_things: options.allName }),
    );
    const fleet: ShownFleet = {
      things: totalData?.things ?? nothing,
      rows,
      digest,
      shown,
      statusOf: this.statusOf,
    };
    const chosen = options.followsTile ? tiles.data.find(({ key }) => key === type) : undefined;
    const parts: DashboardParts = {
      tiles: (
        <DashboardKpis {...tiles.config} data={tiles.data} activeKpi={type} kpiOnClick={this.kpiOnClick} />
      ),
      map: (
        <MapArea
          page={page}
          options={options}
          fleet={fleet}
          type={type}
          listId={listId}
          way={way}
          onOpen={this.listOnClick}
        />
      ),
      list: (
        <PartGuard name="The list">
          <ListArea
            page={page}
            options={options}
            fleet={fleet}
            socket={this.live.socket}
            listId={listId}
            onOpen={this.listOnClick}
            onClose={this.onCloseClick}
            onPath={this.handlePath}
            goToRealTime={this.canGoTo("real-time") ? this.goToRealTime : undefined}
            goTo={this.goTo}
            canGoTo={this.canGoTo}
          />
        </PartGuard>
      ),
      trends: this.trends(shown),
      events: this.events(shown),
      range: <RangeChooser value={dateSelected} onChange={this.handleChange} />,
      chooser: <MachineChooser things={digest.things_list} value={listId} onChange={this.show} />,
      headline: findByThing(totalData?.things, listId)?.name ?? (chosen?.name || options.allName),
      phoneTop: options.phoneTop?.(page),
    };
    const isPhone = width < PHONE_WIDTH;
    return (
      <div id={isPhone ? "dashboard_mobile" : options.id} className="machines-dashboard">
        {isPhone ? (
          <PhoneDashboard parts={parts} isCardOpen={listId !== undefined} onCloseCard={this.onCloseClick} />
        ) : (
          <WideDashboard parts={parts} width={width} />
        )}
      </div>
    );
  }
}
