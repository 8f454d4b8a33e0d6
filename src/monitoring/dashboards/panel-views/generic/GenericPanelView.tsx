import { Component } from "react";
import { capitalize, compact, noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { findByThing } from "@/data/live";
import { getMaintenanceServiceAlerts } from "@/data/maintenance";
import { getPagePath } from "@/data/page-paths";
import { remember } from "@/data/remember";
import { groupThingsByStatus } from "@/data/things";
import { failureIn, newerOf, outcomeOf, settled, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { together } from "@/data/socket";
import { RENEWAL, renewEvery } from "@/data/time";
import { NewDay } from "@/kit/dates/NewDay";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { classes } from "@/kit/controls/classes";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { ThingStatusCounts } from "@/kit/figures/ThingStatusCounts";
import { filterTextOf, readFilter } from "@/kit/filters/address";
import { genericThings } from "../../../live-things/generic-things";
import { LiveThings } from "../../../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../../../live-things/options";
import { getShortAddress } from "../../../pieces/widgets/thing-view";
import { placeOf } from "../../../pieces/pointers";
import { loadMakes } from "../../../pieces/thing-header/makes";
import { hasThingView } from "../../../pieces/thing-views";
import { OnSight, type Answers } from "../on-sight";
import { fetchNewestAir, type AqiHour } from "../../../pieces/assets/hourly-aqi";
import { Assets } from "./Assets";
import { shownAssets } from "./shown-assets";
import type { AssetContext, ThingView } from "./card-props";
import { isListView, listingOf, readPanelFilters } from "../../../pieces/assets/filters";
import { PanelViewHeader } from "./PanelViewHeader";
import type { AssetDetails, PanelSources } from "./record";
import { fetchSummaryValues, type Summaries } from "./summaries";
import "./generic-panels.css";

interface Props {
  page: PageProps;
  live: LiveList;
}

interface State {
  details: Answers<AssetDetails>;
  workOrders?: PanelSources["workOrders"];
  summaries?: Summaries;
  makes?: PanelSources["makes"];
  sumsFailure?: Failure;
  aqiFailure?: Failure;
  /** The newest hour's air, by thing. */
  newestAir: Partial<Record<number, AqiHour>>;
}

const A_MINUTE = 60_000;

const options: LiveThingsOptions = { ...genericThings, flushEvery: A_MINUTE };

class Panels extends Component<Props, State> {
  private endRenewal?: () => void;
  private readonly requests = new RequestSlots();
  private stopListening = noop;
  private readonly sourcesOf = remember(
    (
      totalData: PanelSources["totalData"],
      vendor_id: PanelSources["vendor_id"],
      workOrders: PanelSources["workOrders"],
      summaries: PanelSources["summaries"],
      makes: PanelSources["makes"],
    ): PanelSources => ({ totalData, vendor_id, workOrders, summaries, makes }),
  );

  override state: State = { details: {}, newestAir: {} };

  override componentDidMount() {
    // Every visit begins with the cards; a way back leads past this address, not to it.
    this.props.page.history.name(this.pathOf("panel"));
    this.stopListening = this.props.live.listen({ onCatchUp: this.retry });
    this.endRenewal = renewEvery(RENEWAL, this.loadSums);
    void this.loadSums();
    void this.nameMakes();
  }

  override componentWillUnmount() {
    this.stopListening();
    this.endRenewal?.();
    this.requests.close();
  }

  private async nameMakes() {
    const isCurrent = this.requests.claim("makes");
    const { page, live } = this.props;
    const makes = await loadMakes(page, live.things, live.totalData.things_categories ?? []);
    if (isCurrent()) this.setState({ makes });
  }

  private readonly loadSums = () => {
    const { client_id, application_id, vendor_id } = this.props.page;
    const { things = [], things_categories = [] } = this.props.live.totalData;
    const ids = { client_id, application_id };
    const take = async <Answer,>(
      part: string,
      request: Promise<Answer>,
      toState: (answer: Answer) => Partial<State>,
    ) => {
      const isCurrent = this.requests.claim(part);
      const answer = await request;
      if (isCurrent()) this.setState(toState(answer) as State);
      return answer;
    };
    const sums = take(
      "sums",
      fetchSummaryValues(ids, things, things_categories, this.state.summaries),
      (answer) => ({ summaries: answer.sums, sumsFailure: answer.failure }),
    );
    return together([
      sums.then(({ failure }) => failure),
      take("workOrders", getMaintenanceServiceAlerts(client_id), (news) => ({
        workOrders: newerOf(this.state.workOrders, news),
      })),
      take("air", settled(fetchNewestAir(ids, things, vendor_id)), (outcome) =>
        outcome.kind === "done"
          ? { newestAir: outcome.reply, aqiFailure: undefined }
          : { aqiFailure: outcome },
      ),
    ]);
  };

  /** What was today's is yesterday's now, whether the new sums can be had or not. */
  private readonly beginDay = () => this.setState({ summaries: undefined }, this.loadSums);

  private get withoutRules() {
    return Object.entries(this.state.details).flatMap(([id, one]) =>
      one?.rulesFailure ? { id: Number(id), failure: one.rulesFailure } : [],
    );
  }

  /** After a lost connection it is called until nothing fails any more. */
  private readonly retry = async () => {
    for (const { id } of this.withoutRules) this.sight.askAgain(id);
    const sums = await this.loadSums();
    return failureIn(sums ?? undefined, ...this.withoutRules.map(({ failure }) => failure));
  };

  private renderFailure() {
    const { sumsFailure, aqiFailure } = this.state;
    const rulesFailure = failureIn(...this.withoutRules.map(({ failure }) => failure));
    const missing = compact([
      sumsFailure && "sums",
      aqiFailure && "air quality",
      rulesFailure && "thresholds",
    ]);
    if (missing.length === 0) return null;
    return (
      <FailedNotice
        isLine
        message={`${capitalize(missing.join(" and "))} could not be loaded.`}
        failure={failureIn(sumsFailure, aqiFailure, rulesFailure)}
        onRetry={this.retry}
        onReturn={this.retry}
      />
    );
  }

  private readonly questions = (thing_id: number): Promise<AssetDetails>[] => {
    const { client_id, application_id } = this.props.page;
    const { totalData, rows } = this.props.live;
    const thing = findByThing(totalData.things, thing_id);
    const category = totalData.things_categories?.find(({ id }) => id === thing?.category);
    if (!thing || !category) return [];
    const { lat, lng } = placeOf(thing, findByThing(rows, thing_id));
    const questions: Promise<AssetDetails>[] = [];
    if (category.threshold) {
      const rules = outcomeOf(getThingAlertRules({ client_id, application_id, thing_id }));
      questions.push(
        rules.then((outcome) =>
          outcome.kind === "done"
            ? { rules: outcome.reply.alert_rules, rulesFailure: undefined }
            : { rulesFailure: outcome },
        ),
      );
    }
    if (!category.no_location && lat !== undefined && lng !== undefined) {
      questions.push(getShortAddress({ lat, lng }).then((address) => ({ address })));
    }
    return questions;
  };

  private readonly sight = new OnSight<AssetDetails>(this.questions, (details) => this.setState({ details }));

  private pathOf(view: string, filter = filterTextOf(this.props.page.history.location.search)) {
    const path = getPagePath(this.props.page, "panel-view", true);
    return `${path}?view=${view}${filter && `?filter=${filter}`}`;
  }

  /** A list shows one category: the chosen one where it can be listed, else the first. */
  private readonly changeView = (view: string) => {
    const { history } = this.props.page;
    const { search } = history.location;
    const { category } = readPanelFilters(search, { ...this.listing, isList: true });
    const isNamed = String(category) === readFilter(search, "category");
    const needsOther = view === "list" && category !== undefined && !isNamed;
    history.push(needsOther ? this.pathOf(view, `category:${category}`) : this.pathOf(view));
  };

  private readonly listingOf = remember(listingOf);
  private readonly readFilters = remember(readPanelFilters);

  private get listing() {
    return this.listingOf(this.props.live.totalData, isListView(this.props.page.location.search));
  }

  /** The options come from a walk over all things, which a message leaves alone. */
  private readonly choicesOf = (search: string) => this.readFilters(search, this.listing);

  private readonly goToPage = (view: ThingView, thing_id: number) => {
    const filter = filterTextOf(this.props.page.history.location.search);
    const query = `?from=panel${filter && `?filter=${filter}`}&thing_id=${thing_id}`;
    this.props.page.history.push(getPagePath(this.props.page, view + query, true));
  };

  private readonly canGoTo: AssetContext["canGoTo"] = (view, { asset, is_detailed_view, is_real_time }) => {
    const isOffered = view === "real-time" ? is_real_time : is_detailed_view;
    return isOffered && hasThingView(this.props.page, view, asset.thing, true);
  };

  private readonly contextOf = remember(
    (socket: LiveList["socket"], onSight: AssetContext["onSight"], page: PageProps): AssetContext => ({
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
    const { workOrders, summaries, makes, details, newestAir } = this.state;
    const { page, live } = this.props;
    const { bannerToBeShown, vendor_id, location } = page;
    const { listing } = this;
    const filters = this.choicesOf(location.search);
    const assets = shownAssets(listing.things, listing.categories, live.rows, filters);
    const states = filters.onOffStatus.map(({ value }) => String(value));
    return (
      <div id="panel_view" className={classes("generic-panels", bannerToBeShown && "panel-banner")}>
        <NewDay onBegin={this.beginDay} />
        <PanelViewHeader
          page={page}
          url={this.pathOf(listing.isList ? "list" : "panel", "")}
          isList={listing.isList}
          choicesOf={this.choicesOf}
          changeView={this.changeView}
        />
        {!isPellmoraVendor(vendor_id) && (
          <ThingStatusCounts data={groupThingsByStatus(assets)} status_options={states} />
        )}
        {this.renderFailure()}
        <PartGuard key={String(listing.isList)} name={listing.isList ? "The list" : "The panels"}>
          <Assets
            assets={assets}
            isList={listing.isList}
            sources={this.sourcesOf(live.totalData, vendor_id, workOrders, summaries, makes)}
            details={details}
            newestAir={newestAir}
            context={this.contextOf(live.socket, this.sight.ask, page)}
          />
        </PartGuard>
      </div>
    );
  }
}

/** All things of a customer, whatever their kind, as cards or as the list of one category. */
export const GenericPanelView = (page: PageProps) => (
  <LiveThings page={page} options={options}>
    {(live) => <Panels page={page} live={live} />}
  </LiveThings>
);
