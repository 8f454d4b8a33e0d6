import { Component } from "react";
import type { PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getClientThingsList } from "@/data/endpoints/things";
import {
  copyStatusToDependentThings,
  findByThing,
  LiveFeed,
  markNotConnected,
  realTimeDrawerFunc,
  thingState,
  updateEntityDetails,
  urgentOf,
  type LatestRow,
} from "@/data/live";
import { getMaintenanceServiceAlerts } from "@/data/maintenance";
import { getPagePath } from "@/data/page-paths";
import type { DetailsUpdate, LatestDataRecord } from "@/data/records";
import { remember } from "@/data/remember";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { groupThingsByStatus } from "@/data/things";
import { classes } from "@/kit/controls/classes";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { ThingStatusCounts } from "@/kit/figures/ThingStatusCounts";
import { filterTextOf, readFilter } from "@/kit/filters/address";
import { listedOf, type Listed } from "../../../pieces/listed";
import { getShortAddress } from "../../../pieces/widgets/thing-view";
import { placeOf } from "../../../pieces/pointers";
import { OnSight, type Answers } from "../on-sight";
import { fetchHourlyAqi } from "./air-quality";
import { Assets } from "./Assets";
import { shownAssets } from "./shown-assets";
import type { AssetContext, ThingView } from "./card-props";
import { isListView, readPanelFilters, type Listing } from "./filters";
import { PanelViewHeader } from "./PanelViewHeader";
import type { AssetDetails, PanelSources } from "./record";
import { fetchSummaryValues, type Summaries } from "./summaries";
import "./generic-panels.css";

interface State {
  failure?: string;
  listed?: Listed;
  rows: LatestRow[];
  details: Answers<AssetDetails>;
  services?: PanelSources["services"];
  summaries?: Summaries;
  /** Air-quality indices by thing. */
  hourlyAqi: Partial<Record<number, number>>;
  /** Counts the addresses that came from elsewhere than the filter bar: it reads them once. */
  bar: number;
}

const A_MINUTE = 60_000;

/** Sums of the day, and the air of the hour, grow old while the page is open. */
const SUMS_EVERY = 5 * A_MINUTE;

/** All things of a customer, whatever their kind, as cards or as the list of one category. */
export class GenericPanelView extends Component<PageProps, State> {
  private live = new LiveFeed();
  private sight?: OnSight<AssetDetails>;
  private readonly sourcesOf = remember(
    (
      totalData: PanelSources["totalData"],
      vendor_id: PanelSources["vendor_id"],
      services: PanelSources["services"],
      summaries: PanelSources["summaries"],
    ): PanelSources => ({ totalData, vendor_id, services, summaries }),
  );
  private writtenByBar?: string;

  override state: State = { rows: [], details: {}, hourlyAqi: {}, bar: 0 };

  override componentDidMount() {
    // Every visit begins with the cards; a way back leads past this address, not to it.
    const { history } = this.props;
    if (isListView(history.location.search)) history.replace(this.pathOf("panel"));
    void this.open();
  }

  override componentDidUpdate(previous: PageProps) {
    const { location, history } = this.props;
    if (location.search === previous.location.search || history.location.search === this.writtenByBar) return;
    // A way forward may lead to what the bar wrote once: by then it shows something else.
    this.writtenByBar = undefined;
    this.setState(({ bar }) => ({ bar: bar + 1 }));
  }

  override componentWillUnmount() {
    this.live.close();
  }

  private readonly open = async () => {
    const live = (this.live = new LiveFeed(this.changeToOffline, thingState));
    const { client_id, application_id, vendor_id } = this.props;
    const ids = { client_id, application_id };
    this.sight = new OnSight<AssetDetails>(live, this.questions, (details) => this.setState({ details }));
    this.setState({ failure: undefined, details: {} });
    const reply = await getClientThingsList(ids).catch(() => ({ message: UNABLE_TO_LOAD }));
    if (live.isClosed) return;
    if (!("things" in reply)) return this.setState({ failure: reply.message || UNABLE_TO_LOAD });

    const listed = listedOf(reply, this.props, true);
    const { totalData, digest } = listed;
    const rows: LatestRow[] = digest.latest_parameter_data;
    copyStatusToDependentThings(totalData, rows, client_id);
    this.setState({ listed, rows: live.offlineTimeOutFunction(undefined, rows, digest) });
    live.open({
      subscriptions: () => ({ raw: digest.all_thing_ids, details: digest.all_thing_ids }),
      // States and faults can't wait for the minute.
      onData: ({ raw_data }) => this.updateRows(urgentOf(raw_data, this.state.rows, totalData.things)),
      flushEvery: A_MINUTE,
      onFlush: ({ raw_data }) => this.updateRows(raw_data),
      onDetails: this.handleDetails,
      catchUp: () => getClientThingsList(ids),
    });

    const take = async <Key extends keyof State>(key: Key, request: Promise<State[Key]>) => {
      const answer = await request.catch(() => this.state[key] ?? ({} as State[Key]));
      if (!live.isClosed) this.setState({ [key]: answer } as Pick<State, Key>);
    };
    const { things = [], things_categories = [] } = totalData;
    const loadSums = () => {
      void take("summaries", fetchSummaryValues(ids, things, things_categories, this.state.summaries));
      void take("services", getMaintenanceServiceAlerts(client_id));
      void take("hourlyAqi", fetchHourlyAqi(ids, things, vendor_id));
      live.later(SUMS_EVERY, loadSums);
    };
    loadSums();
  };

  private readonly changeToOffline = (thing_ids: number[]) =>
    this.setState(({ rows }) => ({ rows: markNotConnected(rows, thing_ids) }));

  private readonly questions = (thing_id: number): Promise<AssetDetails>[] => {
    const { client_id, application_id } = this.props;
    const { listed, rows } = this.state;
    const thing = findByThing(listed?.totalData.things, thing_id);
    const category = listed?.totalData.things_categories?.find(({ id }) => id === thing?.category);
    if (!thing || !category) return [];
    const { lat, lng } = placeOf(thing, findByThing(rows, thing_id));
    const questions: Promise<AssetDetails>[] = [];
    if (category.threshold) {
      const rules = getThingAlertRules(client_id, application_id, thing_id).catch(() => undefined);
      questions.push(rules.then((reply) => ({ rules: reply?.alert_rules })));
    }
    if (!category.no_location && lat !== undefined && lng !== undefined) {
      questions.push(getShortAddress({ lat, lng }).then((address) => ({ address })));
    }
    return questions;
  };

  private updateRows(news: readonly LatestDataRecord[]) {
    const { listed, rows } = this.state;
    if (!listed || news.length === 0) return;
    const { totalData, digest } = listed;
    realTimeDrawerFunc(rows, news, totalData.things, { mode: "merge", fuel: "generators" });
    const messages = [...news, ...copyStatusToDependentThings(totalData, rows, this.props.client_id)];
    this.setState({ rows: this.live.offlineTimeOutFunction(messages, rows, digest) });
  }

  private readonly handleDetails = (update: DetailsUpdate) =>
    this.setState(({ listed }) => ({
      listed: listed && { ...listed, totalData: updateEntityDetails(listed.totalData, update) },
    }));

  private pathOf(view: string, filter = filterTextOf(this.props.history.location.search)) {
    const path = getPagePath(this.props, "panel-view", true);
    return `${path}?view=${view}${filter && `?filter=${filter}`}`;
  }

  private readonly handleFilters = () => (this.writtenByBar = this.props.history.location.search);

  /** A list shows one category: the chosen one where it can be listed, else the first. */
  private readonly changeView = (view: string) => {
    const { history } = this.props;
    const { search } = history.location;
    const { category } = readPanelFilters(search, { ...this.listing, isList: true });
    const isNamed = String(category) === readFilter(search, "category");
    const needsOther = view === "list" && category !== undefined && !isNamed;
    history.push(needsOther ? this.pathOf(view, `category:${category}`) : this.pathOf(view));
  };

  private get listing(): Listing {
    const { things = [], things_categories = [] } = this.state.listed?.totalData ?? {};
    return { things, categories: things_categories, isList: isListView(this.props.location.search) };
  }

  private readonly goToPage = (view: ThingView, thing_id: number) => {
    const filter = filterTextOf(this.props.history.location.search);
    const query = `?from=panel${filter && `?filter=${filter}`}&thing_id=${thing_id}`;
    this.props.history.push(getPagePath(this.props, view + query, true));
  };

  private readonly canGoTo: AssetContext["canGoTo"] = (view, { asset, is_detailed_view, is_real_time }) => {
    const { isServed, dg_in_iot_mode, supportedViewsPage } = this.props;
    if (!(view === "real-time" ? is_real_time : is_detailed_view)) return false;
    // Partners have a view of some kinds of things only.
    if (dg_in_iot_mode && supportedViewsPage?.(view, [asset.thing.category]) === false) return false;
    return isServed?.(getPagePath(this.props, view, true)) !== false;
  };

  private readonly contextOf = remember(
    (socket: LiveFeed["socket"], onSight: AssetContext["onSight"], page: PageProps): AssetContext => ({
      client_id: page.client_id,
      application_id: page.application_id,
      getRemoteAccess: page.getRemoteAccess(),
      getRemoteLockAccess: Boolean(page.getRemoteLockAccess?.()),
      socket,
      goToPage: this.goToPage,
      canGoTo: this.canGoTo,
      onSight,
    }),
  );

  override render() {
    const { failure, listed, rows, bar, services, summaries, details, hourlyAqi } = this.state;
    const { bannerToBeShown, loading_logo, vendor_id, location } = this.props;
    if (failure) return <FailedNotice message={failure} onRetry={this.open} />;
    if (!listed || !this.sight) return <Loading show_logo={loading_logo} />;

    const { listing } = this;
    const filters = readPanelFilters(location.search, listing);
    const assets = shownAssets(listing.things, listing.categories, rows, filters);
    const states = filters.onOffStatus.map(({ value }) => String(value));
    return (
      <div id="panel_view" className={classes("generic-panels", bannerToBeShown && "panel-banner")}>
        <PanelViewHeader
          key={bar}
          page={this.props}
          url={this.pathOf(listing.isList ? "list" : "panel", "")}
          filters={filters}
          listing={listing}
          onUrlChange={this.handleFilters}
          changeView={this.changeView}
        />
        {!isPellmoraVendor(vendor_id) && (
          <ThingStatusCounts data={groupThingsByStatus(assets)} status_options={states} />
        )}
        <PartGuard key={String(listing.isList)} name={listing.isList ? "The list" : "The panels"}>
          <Assets
            assets={assets}
            isList={listing.isList}
            sources={this.sourcesOf(listed.totalData, vendor_id, services, summaries)}
            details={details}
            hourlyAqi={hourlyAqi}
            context={this.contextOf(this.live.socket, this.sight.ask, this.props)}
          />
        </PartGuard>
      </div>
    );
  }
}
