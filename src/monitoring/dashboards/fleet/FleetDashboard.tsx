import { Component } from "react";
import type { PageProps } from "@/data/access";
import { processThingsList, type ThingsDigest } from "@/data/digest";
import { getClientThingsList } from "@/data/endpoints/things";
import { hoursUnitOf } from "@/data/generator-figures";
import {
  addLiveEvents,
  checkOfflineOnlineStatus,
  filterCardFuncTion,
  findByThing,
  getActivityData,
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
import type { Event, EventType, Thing, ThingDataRow, ThingsListResponse } from "@/data/records";
import { remember } from "@/data/remember";
import { RequestSlots } from "@/data/request-slots";
import { UNABLE_TO_LOAD } from "@/data/requests";
import { getStorageItem } from "@/data/storage";
import { formatTimeByPreference, type TimeRange } from "@/data/time";
import { AntOption } from "@/kit/controls/AntOption";
import { AntSelect } from "@/kit/controls/AntSelect";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { reverseGeocodeAddress } from "@/kit/maps/places";
import type { TimedPoint } from "../gps-path/path";
import { GeneratorListView } from "../list-view/GeneratorListView";
import { listRowsOf } from "../list-view/list-rows";
import { legendOf, pointersOf } from "../map/pointers";
import { PhoneDashboard, WideDashboard, type DashboardParts } from "./layouts";
import { MachinePanel } from "./MachinePanel";
import type { DashboardOptions } from "./options";
import { rangeOf, ranges, type RangeKey } from "./ranges";
import { tileTemplate } from "./tiles";
import { TrendCards, TrendSections } from "./TrendCards";
import { isCompact, trendView } from "./trend-view";
import "./fleet-dashboard.css";

interface Props {
  page: PageProps;
  options: DashboardOptions;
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
  path: TimedPoint[];
}

const PHONE = 576;

/**
 * The dashboard of a fleet: tiles, map, list or open machine, trends and events, all live. What
 * differs between fleets stands in the options.
 */
export class FleetDashboard extends Component<Props, State> {
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly trendView = remember(trendView);
  private readonly activity = remember(getActivityData);
  private readonly onlyThing = remember((thing_id: number) => [thing_id]);

  override state: State = {
    width: window.innerWidth,
    rows: [],
    offlineArray: [],
    type: readQuery(this.props.page.location.search)["type"] || "all_things",
    dateSelected: "last_thirty_days",
    range: rangeOf("last_thirty_days"),
    event_types: [],
    selectedTab: 2,
    path: [],
  };

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    void this.open();
  }

  override componentDidUpdate(previous: Props) {
    const { search } = this.props.page.location;
    if (search === previous.page.location.search) return;
    const type = readQuery(search)["type"] || "all_things";
    if (type !== this.state.type) this.setState({ type });
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.requests.close();
    this.live.close();
  }

  windowResize = () => this.setState({ width: window.innerWidth });

  /** The customer whose things are listed; a partner's own pages name it in the address. */
  private get listIds() {
    const { client_id, application_id, dg_in_iot_mode } = this.props.page;
    const stored = dg_in_iot_mode ? undefined : getStorageItem("Client-Id");
    return { client_id: stored ? Number(stored) : client_id, application_id };
  }

  private open = async () => {
    const live = (this.live = new LiveFeed(this.changeToOffline));
    const { page } = this.props;
    this.setState({ failure: undefined });
    const reply = await getClientThingsList(this.listIds).catch(() => ({ message: UNABLE_TO_LOAD }));
    if (live.isClosed) return;
    if (!("things" in reply)) return this.setState({ failure: reply.message || UNABLE_TO_LOAD });

    const totalData = filterDgInIotThingsByProps(reply, page);
    const digest = processThingsList(totalData);
    const things = totalData.things ?? [];
    if (this.goToSingleThing(things)) return;
    this.setState(
      {
        totalData,
        digest,
        rows: live.offlineTimeOutFunction(undefined, digest.latest_parameter_data, digest),
        offlineArray: getOnlineOfflineArray(things.filter(this.props.options.isOnlyConnected)),
      },
      this.loadRange,
    );
    const ids = digest.all_thing_ids;
    live.open({
      subscriptions: () => ({ raw: ids, daily: ids, details: ids, events: this.listIds }),
      onData: this.handleLive,
      onDetails: (update) =>
        this.setState((state) => ({ totalData: updateEntityDetails(state.totalData, update) })),
    });
  };

  /** Who has one machine wants to see that machine. */
  private goToSingleThing(things: Thing[]): boolean {
    const { page, options } = this.props;
    const [only] = things;
    if (page.dg_in_iot_mode || things.length !== 1 || page.location.pathname.includes("dashboard"))
      return false;
    const path = getPagePath(page, `detailed-view/?thing_id=${only!.id}`);
    if (options.isOnlyConnected(only!) || !page.isServed?.(path)) return false;
    page.history.replace(path);
    return true;
  }

  changeToOffline = (thing_ids: number[]) =>
    this.setState((state) => ({ rows: markNotConnected(state.rows, thing_ids) }));

  private readonly handleLive = ({ raw_data, day_data, event_data }: LiveBucket) => {
    const { rows, totalData, digest } = this.state;
    if (!digest) return;
    realTimeDrawerFunc(rows, raw_data, totalData?.things, { mode: "replace" });
    const renewed = raw_data.length > 0 ? this.live.offlineTimeOutFunction(raw_data, rows, digest) : rows;
    this.setState(({ daily, events, offlineArray, range: [from, upto] }) => ({
      rows: renewed,
      offlineArray: realTimeEventsUpdate(offlineArray, event_data),
      daily: Array.isArray(daily) ? replaceDailyRows(daily, day_data, from, upto) : daily,
      events: Array.isArray(events) ? addLiveEvents(events, event_data) : events,
    }));
  };

  /** Trends and events of the chosen days, each on its own: one may fail without the other. */
  private readonly loadRange = () => {
    void this.getThingDailyAggrData();
    void this.getEvents();
  };

  getThingDailyAggrData = async () => {
    const isCurrent = this.requests.claim("daily");
    const { range, listId, digest } = this.state;
    const things = listId === undefined ? (digest?.all_thing_ids ?? []) : [listId];
    const daily = await getThingDailyAggrData(this.listIds, things, range).catch(() => undefined);
    if (isCurrent()) this.setState({ daily: daily ?? "failed" });
  };

  getEvents = async () => {
    const isCurrent = this.requests.claim("events");
    const { client_id, application_id } = this.props.page;
    const { range, listId } = this.state;
    const reply = await getEvents({ client_id, application_id }, range, listId).catch(() => undefined);
    if (!isCurrent()) return;
    if (reply) this.setState(reply);
    else this.setState({ events: "failed" });
  };

  kpiOnClick = (key: string | number) => {
    const { page } = this.props;
    this.setState({ type: String(key) });
    if (!page.dg_in_iot_mode) page.history.push(getPagePath(page, `dashboard/?type=${key}`));
  };

  handleChange = (dateSelected: RangeKey) =>
    this.setState({ dateSelected, range: rangeOf(dateSelected) }, this.loadRange);

  /** Opens the card of a machine, or closes it; trends and events follow. */
  private show(listId: number | undefined) {
    this.setState(
      {
        listId,
        path: [],
        dateSelected: "last_thirty_days",
        range: rangeOf("last_thirty_days"),
        daily: undefined,
        events: undefined,
      },
      this.loadRange,
    );
  }
  listOnClick = (thing_id: number) => this.show(thing_id);
  onCloseClick = () => this.show(undefined);

  private readonly handlePath = (path: TimedPoint[]) => this.setState({ path });
  private readonly handleTab = (selectedTab: number) => this.setState({ selectedTab });

  private readonly goTo = (thing_id: number, page: string) =>
    this.props.page.history.push(getPagePath(this.props.page, `${page}?thing_id=${thing_id}`));

  private readonly canGoTo = (page: string) => {
    const { isServed } = this.props.page;
    return !isServed || isServed(getPagePath(this.props.page, page));
  };

  private readonly statusOf = (row: LatestRow) => {
    const thing = findByThing(this.state.totalData?.things, row.thing_id);
    if (!thing || !this.props.options.isOnlyConnected(thing)) return row.OnOffStatus ?? "";
    return checkOfflineOnlineStatus(this.state.offlineArray, "1", row.thing_id, "2");
  };

  private trends(shown: number[]) {
    const { daily, totalData, digest, listId, range, width } = this.state;
    const { page, options } = this.props;
    if (!daily) return <SkeletonRows count={4} />;
    if (daily === "failed") {
      return <FailedNotice message="The trends could not be loaded." onRetry={this.getThingDailyAggrData} />;
    }
    const { upper, lower, isReduced } = this.trendView(
      daily,
      totalData?.things ?? [],
      digest?.all_thing_ids ?? [],
      shown,
      listId,
      range,
      options.trendsOf(page.plan_description),
      isCompact(width),
      hoursUnitOf(page.vendor_id),
      page.user_preferences.timezone,
    );
    const tiles = isReduced ? upper : [...upper, ...lower];
    if (tiles.length === 0) {
      return (
        <p className="fleet-empty">
          No DG is available in the selected category. Please select other categories to view{" "}
          <strong>DG trends &amp; Violations</strong> !
        </p>
      );
    }
    return width < PHONE ? <TrendSections tiles={tiles} /> : <TrendCards tiles={tiles} />;
  }

  private events() {
    const { events, event_types, selectedTab, listId, totalData, digest } = this.state;
    const { page } = this.props;
    if (!events) return <SkeletonRows count={4} />;
    if (events === "failed") {
      return <FailedNotice message="The events could not be loaded." onRetry={this.getEvents} />;
    }
    const shown = listId === undefined ? (digest?.all_thing_ids ?? []) : this.onlyThing(listId);
    return (
      <EventActivityPanel
        data={this.activity(events, shown, totalData?.things, this.activityOptions)}
        type={event_types}
        selectedTab={selectedTab}
        eventChange={this.handleTab}
        threshold={20}
        history={page.history}
      />
    );
  }

  private readonly activityOptions = {
    formatDate: (at: number) =>
      formatTimeByPreference(this.props.page.user_preferences.time_format, at, "DD MMM YYYY, HH:mm"),
    keep: this.props.options.keepsEvent,
  };

  private list(shown: number[]) {
    const { totalData, digest, rows, listId } = this.state;
    const { page, options } = this.props;
    const thing = findByThing(totalData?.things, listId);
    const row = findByThing(rows, listId);
    if (thing && row && digest) {
      return (
        <MachinePanel
          key={thing.id}
          page={page}
          options={options}
          thing={thing}
          row={row}
          time={row.time}
          status={this.statusOf(row)}
          digest={digest}
          socket={this.live.socket}
          onClose={this.onCloseClick}
          goTo={(target) => this.goTo(thing.id, target)}
          canGoTo={this.canGoTo}
          onPath={this.handlePath}
        />
      );
    }
    return (
      <GeneratorListView
        data={listRowsOf(shown, totalData?.things ?? [], rows, this.statusOf)}
        user_preferences={page.user_preferences}
        socket={this.live.socket}
        client_id={page.client_id}
        application_id={page.application_id}
        user_id={page.user_id}
        vendor_id={page.vendor_id}
        getRemoteAccess={page.getRemoteAccess()}
        getRemoteLockAccess={page.getRemoteLockAccess?.()}
        listOnClick={this.listOnClick}
        goToRealTime={this.canGoTo("real-time") ? (thing_id) => this.goTo(thing_id, "real-time") : undefined}
      />
    );
  }

  private map(shown: number[]) {
    const { totalData, digest, rows, listId, path, type } = this.state;
    const { page, options } = this.props;
    return (
      <MapGoogleLive
        data={{ rawData: rows, modifiedResponseRaw: digest }}
        mapPointers={pointersOf(shown, totalData?.things ?? [], rows, this.statusOf, page.vendor_id)}
        legends={legendOf(type, options.hasGpsPath(page.plan_description))}
        mapOnClick={(_name, _rows, _digest, thing_id) => this.listOnClick(Number(thing_id))}
        reverseGeocode={reverseGeocodeAddress}
        panelView={listId !== undefined}
        listId={listId}
        latLngData={path}
        isGpsPathEnabled={options.hasGpsPath(page.plan_description)}
      />
    );
  }

  private get chooser() {
    const { digest, listId } = this.state;
    return (
      <AntSelect
        className="thing-select"
        aria-label="Select DG"
        placeholder="Select DG"
        showSearch
        optionFilterProp="children"
        allowClear
        value={listId}
        onChange={(thing_id?: number) => this.show(thing_id)}
      >
        {(digest?.things_list ?? []).map(({ id, name }) => (
          <AntOption key={id} value={id}>
            {name}
          </AntOption>
        ))}
      </AntSelect>
    );
  }

  private get range() {
    return (
      <AntSelect
        value={this.state.dateSelected}
        onChange={this.handleChange}
        aria-label="Days of trends and events"
      >
        {ranges.map(({ key, name }) => (
          <AntOption key={key} value={key}>
            {name}
          </AntOption>
        ))}
      </AntSelect>
    );
  }

  override render() {
    const { totalData, digest, rows, type, failure, width, listId } = this.state;
    const { page, options } = this.props;
    if (failure) return <FailedNotice message={failure} onRetry={this.open} />;
    if (!digest) return <Loading show_logo={page.loading_logo} />;

    const lists = latestDataFunc(rows, type, this.statusOf);
    const tiles = filterCardFuncTion(tileTemplate, digest.all_thing_ids.length, lists, {
      all_things: options.allName,
    });
    const parts: DashboardParts = {
      tiles: (
        <DashboardKpis {...tiles.config} data={tiles.data} activeKpi={type} kpiOnClick={this.kpiOnClick} />
      ),
      map: () => this.map(lists.latestRcvd),
      list: () => this.list(lists.latestRcvd),
      trends: () => <PartGuard name="The trends">{this.trends(lists.latestRcvd)}</PartGuard>,
      events: () => <PartGuard name="The events">{this.events()}</PartGuard>,
      range: this.range,
      chooser: this.chooser,
      headline: findByThing(totalData?.things, listId)?.name ?? options.allName,
    };
    const isPhone = width < PHONE;
    return (
      <div id={isPhone ? "dashboard_mobile" : options.id} className="fleet-dashboard">
        {isPhone ? (
          <PhoneDashboard parts={parts} isCardOpen={listId !== undefined} onCloseCard={this.onCloseClick} />
        ) : (
          <WideDashboard parts={parts} width={width} />
        )}
      </div>
    );
  }
}
