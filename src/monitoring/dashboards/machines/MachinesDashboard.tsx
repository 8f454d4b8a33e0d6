import { Component, lazy } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { hoursUnitOf } from "@/data/generator-figures";
import {
  addLiveEvents,
  filterCardFuncTion,
  findByThing,
  getEvents,
  getThingDailyAggrData,
  latestDataFunc,
  replaceDailyRows,
  type EventList,
  type LiveBucket,
} from "@/data/live";
import { getPagePath, readQuery, readQueryId, writeQuery } from "@/data/page-paths";
import type { Event, ThingsListResponse } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { Meanwhile } from "@/data/requests/Meanwhile";
import { settled, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { together, type CaughtUp } from "@/data/socket";
import type { TimeRange } from "@/data/time";
import { PHONE_WIDTH } from "@/data/screen";
import { BackCloses } from "@/kit/controls/BackCloses";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { DashboardKpis } from "@/kit/figures/DashboardKpis";
import { viewAlong, viewOnPage } from "@/kit/maps/view";
import { LiveThings } from "../../live-things/LiveThings";
import type { LiveList } from "../../live-things/options";
import type { TimedPoint } from "@/kit/maps/trip-path";
import type { ShownWay } from "../../pieces/gps-path/path";
import { MachineChooser, RangeChooser } from "../../pieces/choosers";
import { EventArea } from "./EventArea";
import { PhoneDashboard, WideDashboard, type DashboardParts, type Tab } from "./layouts";
import { planOrDefault } from "../../pieces/machines/generator-options";
import { ListArea } from "../../pieces/machines/ListArea";
import { listIdsOf } from "../../pieces/machines/list-ids";
import { machineWord } from "../../pieces/machines/machine-word";
import { MapArea } from "../../pieces/machines/MapArea";
import type { DashboardOptions, ShownFleet } from "../../pieces/machines/options";
import { rangeOf, type RangeKey } from "../../pieces/ranges";
import { openRealTime } from "../../pieces/machines/open-real-time";
import { machineTiles, tileNames } from "../../pieces/machines/tiles";
import { hasThingView } from "../../pieces/thing-views";
import { goToSingleThing, thingsOptionsOf } from "./things";
import { countsTanks, type LoadedDays } from "./trend-view";
import "./machines-dashboard.css";

interface Props {
  page: PageProps;
  options: DashboardOptions;
  /** The machines, where a surrounding page has them; the address is that page's, too. */
  given?: ThingsListResponse;
}

interface State {
  width: number;
  /** Key of the chosen tile. */
  type: string;
  dateSelected: RangeKey;
  range: TimeRange;
  /** Those last loaded: they stay while others are asked for, and when those cannot be had. */
  daily?: LoadedDays;
  dailyFailure?: Failure;
  events?: EventList;
  eventsFailure?: Failure;
  selectedTab: number;
  /** The open one on a phone, also while that is turned. */
  phoneTab: Tab;
  listId?: number;
  way: ShownWay;
}

const COMPACT = 1536;

/** The charting library is as large as the list of a large fleet: it comes when the figures are there. */
const TrendArea = lazy(() => import("./TrendArea").then((module) => ({ default: module.TrendArea })));

const ALL_THINGS = "all_things";
const noWay: ShownWay = { points: [] };

class Dashboard extends Component<Props & { live: LiveList }, State> {
  private stopListening = noop;
  private readonly requests = new RequestSlots();
  private readonly meanwhile = new Meanwhile<Event[]>();
  private readonly onlyThing = remember((thing_id: number) => [thing_id]);
  private readonly sameShown = keepEqual<number[]>();
  private readonly sameTiles = keepEqual<typeof machineTiles>();

  override state: State = {
    width: window.innerWidth,
    type: this.typeOfAddress,
    dateSelected: "last_thirty_days",
    range: rangeOf("last_thirty_days"),
    selectedTab: 2,
    phoneTab: this.openOfAddress === undefined ? "kpi" : "list",
    listId: this.openOfAddress,
    way: noWay,
  };

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    this.stopListening = this.props.live.listen({
      onData: this.handleEvents,
      onFlush: this.handleDays,
      onCatchUp: this.catchUp,
    });
    void this.loadRange();
    const { page } = this.props;
    const { type, listId } = this.state;
    if (this.hasAddress && !readQuery(page.location.search)["type"]) {
      page.history.name(this.addressOf(type, listId));
    }
  }

  override componentDidUpdate(previous: Props) {
    const { listId } = this.state;
    // After a lost connection the renewed list may lack it.
    if (listId !== undefined && !findByThing(this.props.live.things, listId)) return this.show(undefined);
    if (this.props.given || this.props.page.location.search === previous.page.location.search) return;
    if (this.typeOfAddress !== this.state.type) this.setState({ type: this.typeOfAddress });
    if (this.hasAddress && this.openOfAddress !== this.state.listId) this.open(this.openOfAddress);
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.requests.close();
    this.stopListening();
  }

  /** The address names the chosen tile, so that a way back leads to it. */
  private get typeOfAddress(): string {
    const { given, page } = this.props;
    return (!given && readQuery(page.location.search)["type"]) || ALL_THINGS;
  }

  /** It names the open machine, too: who comes back from its pages finds its card as it was. */
  private get openOfAddress(): number | undefined {
    const { page, live } = this.props;
    const thing_id = this.hasAddress ? readQueryId(page.location.search, "thing_id") : undefined;
    return findByThing(live.things, thing_id)?.id;
  }

  private get hasAddress() {
    return !this.props.given && !this.props.page.dg_in_iot_mode;
  }

  private readonly addressOf = (type: string, thing_id?: number) =>
    getPagePath(this.props.page, `dashboard/${writeQuery({ type, thing_id })}`);

  /** Among a customer's assets a phone shows the same as a tablet. */
  private get hasTabs() {
    return this.state.width < PHONE_WIDTH && !this.props.given;
  }

  windowResize = () => this.setState({ width: window.innerWidth });

  private readonly handleEvents = ({ event_data }: LiveBucket) => {
    if (event_data.length === 0) return;
    this.meanwhile.hear(event_data);
    this.setState(({ events }) => ({ events: events && addLiveEvents(events, event_data) }));
  };

  private readonly handleDays = ({ day_data }: LiveBucket) => {
    const range = rangeOf(this.state.dateSelected);
    // Another day has begun, and the last thirty are not the same any more.
    if (range[1] !== this.state.range[1]) return this.setState({ range }, this.loadRange);
    this.setState(({ daily }) => {
      const rows = daily && replaceDailyRows(daily.rows, day_data, ...daily.range);
      return daily && rows && rows !== daily.rows ? { daily: { ...daily, rows } } : null;
    });
  };

  /** Trends and events of the chosen days, each on its own: one may fail without the other. */
  private readonly loadRange = () => together([this.getThingDailyAggrData(), this.getEvents()]);

  /** Who takes the page up again in the morning has other last thirty days than in the evening. */
  private readonly catchUp = () =>
    new Promise<CaughtUp>((resolve) =>
      this.setState({ range: rangeOf(this.state.dateSelected) }, () => resolve(this.loadRange())),
    );

  private askedAlone(what: "daily" | "events"): number | undefined {
    return this.props.options.asksForOne.includes(what) ? this.state.listId : undefined;
  }

  getThingDailyAggrData = async () => {
    const isCurrent = this.requests.claim("daily");
    const { page, options, live } = this.props;
    const { range } = this.state;
    const one = this.askedAlone("daily");
    const things = one === undefined ? live.digest.all_thing_ids : [one];
    this.setState({ dailyFailure: undefined });
    const outcome = await settled(getThingDailyAggrData(listIdsOf(page, options), things, range));
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ daily: { rows: outcome.reply, range } });
    else this.setState({ dailyFailure: outcome });
    return outcome;
  };

  getEvents = async () => {
    const isCurrent = this.requests.claim("events");
    const { client_id, application_id } = this.props.page;
    const ids = { client_id, application_id };
    const request = getEvents(ids, this.state.range, this.askedAlone("events"));
    this.setState({ eventsFailure: undefined });
    const outcome = await this.meanwhile.ask(request, addLiveEvents);
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ events: outcome.reply });
    else this.setState({ eventsFailure: outcome });
    return outcome;
  };

  kpiOnClick = (key: string | number) => {
    const { page, options } = this.props;
    const type = String(key);
    this.setState({ type });
    if (options.followsTile) this.setState({ listId: undefined, way: noWay });
    const thing_id = options.followsTile ? undefined : this.state.listId;
    if (this.hasAddress) page.history.push(this.addressOf(type, thing_id));
  };

  handleChange = (dateSelected: RangeKey) =>
    this.setState({ dateSelected, range: rangeOf(dateSelected) }, this.loadRange);

  private readonly show = (listId?: number) => {
    this.open(listId);
    if (!this.hasAddress) return;
    const { location, history } = this.props.page;
    history.replace(
      location.pathname + writeQuery({ ...readQuery(history.location.search), thing_id: listId }),
    );
  };

  /** Opens the card of a machine, or closes it; trends and events follow. */
  private open(listId?: number) {
    // The pin of the open machine can be pressed, too. Its card stays, and would not tell of the way again.
    this.setState((before) => ({ listId, way: listId === before.listId ? before.way : noWay }));
    // Who turns the phone back finds the card.
    if (listId !== undefined && !this.hasTabs) this.setState({ phoneTab: "list" });
    const { asksForOne } = this.props.options;
    if (asksForOne.length === 0) return;
    if (asksForOne.includes("events")) this.setState({ events: undefined });
    const dateSelected = "last_thirty_days";
    this.setState({ dateSelected, range: rangeOf(dateSelected), daily: undefined }, this.loadRange);
  }
  listOnClick = (thing_id: number) => this.show(thing_id);
  onCloseClick = () => this.show(undefined);

  private readonly handlePath = (points: TimedPoint[]) =>
    this.setState(({ way }) => {
      const isLonger = points.length > 0 && points[0]!.time === way.points[0]?.time;
      return { way: { points, view: isLonger ? viewAlong(way.view, points) : viewOnPage(points) } };
    });
  private readonly handleTab = (selectedTab: number) => this.setState({ selectedTab });
  private readonly handlePhoneTab = (phoneTab: Tab) => this.setState({ phoneTab });

  /** The pages of a thing of any kind lead back to where the user came from. */
  private readonly origin = this.props.given ? "from=assets&" : "";
  private readonly goTo = (thing_id: number, target: string) => {
    const { page } = this.props;
    page.history.push(getPagePath(page, `${target}?${this.origin}thing_id=${thing_id}`));
  };
  private readonly goToRealTime = (thing_id: number) => openRealTime(this.props.page, thing_id, this.origin);

  private readonly canGoTo = (target: string) => {
    const { page, live } = this.props;
    // Partners look at one kind of things at a time.
    const [first] = live.things;
    if (first) return hasThingView(page, target, first);
    return page.isServed?.(getPagePath(page, target)) !== false;
  };

  /** The machines that trends and events are about. */
  private focus(shown: readonly number[]): readonly number[] {
    const { listId } = this.state;
    if (listId !== undefined) return this.onlyThing(listId);
    return this.props.options.followsTile ? shown : this.props.live.digest.all_thing_ids;
  }

  private trends(shown: readonly number[]) {
    const { daily, dailyFailure, listId, width } = this.state;
    const { page, options, live } = this.props;
    const focus = this.focus(shown);
    const isCardOpen = listId !== undefined;
    return (
      <LazyPart name="The trends" waiting={<SkeletonRows count={4} />}>
        <TrendArea
          daily={daily}
          failure={dailyFailure}
          bottomTitle={options.trendsTitle ?? "Date"}
          hasPlainAxes={options.hasPlainAxes}
          onRetry={this.getThingDailyAggrData}
          trends={options.trends}
          tanks={options.tanks}
          plan={planOrDefault(page.plan_description)}
          things={live.things}
          thing_ids={focus}
          shown={isCardOpen ? focus : shown}
          isCardOpen={isCardOpen}
          isPhone={this.hasTabs}
          isCompact={width <= COMPACT}
          hoursUnit={hoursUnitOf(page.vendor_id)}
          timezone={page.user_preferences.timezone}
        />
      </LazyPart>
    );
  }

  private events(shown: readonly number[]) {
    const { events, eventsFailure, selectedTab } = this.state;
    const { page, options, live } = this.props;
    return (
      <PartGuard name="The events">
        <EventArea
          events={events}
          failure={eventsFailure}
          onRetry={this.getEvents}
          things={live.things}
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
    const { type, width, phoneTab, listId, way, dateSelected, daily, range, dailyFailure } = this.state;
    const isLoading = daily !== undefined && daily.range !== range && !dailyFailure;
    const { page, options, live } = this.props;
    const { things, digest, rows, statusOf, socket } = live;
    const lists = latestDataFunc(rows, type, statusOf);
    const shown = this.sameShown(lists.latestRcvd);
    const names = tileNames(things, options);
    const tiles = this.sameTiles(filterCardFuncTion(machineTiles, digest.all_thing_ids.length, lists, names));
    const fleet: ShownFleet = { things, rows, digest, shown, statusOf };
    const fleetName = countsTanks(things) ? names.all_things : options.allName;
    const chosen = options.followsTile && type !== ALL_THINGS && tiles.data.find(({ key }) => key === type);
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
            socket={socket}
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
      range: <RangeChooser value={dateSelected} onChange={this.handleChange} isLoading={isLoading} />,
      chooser: (
        <MachineChooser
          word={machineWord(things)}
          things={digest.things_list}
          value={listId}
          onChange={this.show}
        />
      ),
      headline: findByThing(things, listId)?.name ?? (chosen ? chosen.name : fleetName),
    };
    const { hasTabs } = this;
    return (
      <div id={hasTabs ? "dashboard_mobile" : options.id} className="machines-dashboard">
        {width < PHONE_WIDTH && listId !== undefined && <BackCloses onBack={this.onCloseClick} />}
        {/* Only hidden: a phone that is turned must not close the order that is open there. */}
        {options.phoneTop && (
          <div className="machines-phone-top" hidden={!hasTabs}>
            {options.phoneTop(page)}
          </div>
        )}
        {hasTabs ? (
          <PhoneDashboard
            parts={parts}
            isCardOpen={listId !== undefined}
            onCloseCard={this.onCloseClick}
            keepsCard={options.followsTile}
            tab={phoneTab}
            onTab={this.handlePhoneTab}
          />
        ) : (
          <WideDashboard parts={parts} width={width} />
        )}
      </div>
    );
  }
}

/**
 * The dashboard of a fleet: tiles, map, list or open machine, trends and events, all live. What
 * differs between fleets stands in the options.
 */
export function MachinesDashboard(props: Props) {
  const { page, options, given } = props;
  return (
    <LiveThings
      page={page}
      options={thingsOptionsOf(options)}
      ids={listIdsOf(page, options)}
      given={given}
      leaves={(things) => !given && goToSingleThing(page, options, things)}
    >
      {(live) => <Dashboard {...props} live={live} />}
    </LiveThings>
  );
}
