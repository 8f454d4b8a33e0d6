import { Component, createElement, Suspense } from "react";
import type { PageProps } from "@/data/access";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import {
  copyStatusToDependentThings,
  findByThing,
  LiveFeed,
  markNotConnected,
  realTimeDrawerFunc,
  thingState,
  type LatestRow,
  type LiveBucket,
} from "@/data/live";
import { getMaintenanceDueText, getMaintenanceServiceAlerts } from "@/data/maintenance";
import { RunStatus, type ThingCategory, type ThingsListResponse } from "@/data/records";
import { remember } from "@/data/remember";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import type { PlatformSocket } from "@/data/socket";
import { classes } from "@/kit/controls/classes";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { detailedViewPath, readAddress, type Shown } from "../pieces/thing-header/address";
import { drawerThingsOf } from "../pieces/thing-header/header";
import { listedOf, type Listed } from "../pieces/listed";
import { ParameterTrends, type TrendChoice } from "../pieces/parameters/ParameterTrends";
import { ParameterView } from "./parameters/ParameterView";
import { airQualityViewOf, subViewOf } from "./sub-view";
import type { SubViewProps } from "../pieces/sub-view-props";
import { ThingHeader } from "../pieces/thing-header/ThingHeader";
import { ThingSelectDrawer } from "../pieces/widgets/ThingSelectDrawer";
import "./detailed-view.css";

/** What a page hands over that shows this one inside itself; the address then is that page's. */
interface HostProps {
  total_data?: ThingsListResponse;
  socket?: PlatformSocket;
  selected_id?: number;
  /** The one parameter to show. */
  mobile_selected_param?: string;
  /** Shows things, too, whose category has no detailed view of its own. */
  mobileViewEnabled?: boolean;
  /** The page begins anew when this becomes set. */
  reloadDetailedView?: boolean;
}

type Props = PageProps & HostProps;

interface State {
  failure?: string;
  listed?: Listed;
  rows: LatestRow[];
  /** The categories with the platform's order of their parameters. */
  catalogue: ThingCategory[];
  services?: Awaited<ReturnType<typeof getMaintenanceServiceAlerts>>;
  drawerVisible: boolean;
  /** What the user chose inside another page. */
  inside: TrendChoice;
}

/** One thing of any kind: how it is, and all that its kind has to show. */
export class GenericDetailedView extends Component<Props, State> {
  private live = new LiveFeed();
  private readonly address = remember(readAddress);
  private readonly insideChoice = remember(
    (thing_id?: number, selected_param?: string, inside?: TrendChoice): Shown => ({
      thing_id,
      selected_param,
      ...inside,
    }),
  );

  override state: State = { rows: [], catalogue: [], drawerVisible: false, inside: {} };

  override componentDidMount() {
    void this.open();
  }

  override componentDidUpdate(previous: Props) {
    if (this.props.reloadDetailedView && !previous.reloadDetailedView) void this.open();
  }

  override componentWillUnmount() {
    this.live.close();
  }

  private get isInside() {
    return this.props.total_data !== undefined;
  }

  private get shown(): Shown {
    const { selected_id, mobile_selected_param, location } = this.props;
    return this.isInside
      ? this.insideChoice(selected_id, mobile_selected_param, this.state.inside)
      : this.address(location.search);
  }

  private readonly open = async () => {
    this.live.close();
    const live = (this.live = new LiveFeed(this.changeToOffline, thingState));
    const { client_id, application_id, total_data, mobileViewEnabled, socket } = this.props;
    this.setState({ failure: undefined, listed: undefined, inside: {} });
    const [reply, categories] = await Promise.all([
      total_data ??
        getClientThingsList({ client_id, application_id }).catch(() => ({ message: UNABLE_TO_LOAD })),
      // Without them the parameters stand in the order in which the thing has them.
      getApplicationThingCategories(application_id).catch(() => undefined),
    ]);
    if (live.isClosed) return;
    if (!("things" in reply)) return this.setState({ failure: reply.message || UNABLE_TO_LOAD });

    const listed = listedOf(reply, this.props, mobileViewEnabled);
    const { digest } = listed;
    live.open({
      socket,
      subscriptions: () => ({ raw: digest.all_thing_ids }),
      onData: this.handleLive,
      catchUp: () => getClientThingsList({ client_id, application_id }),
    });
    const rows: LatestRow[] = digest.latest_parameter_data;
    copyStatusToDependentThings(listed.totalData, rows, client_id);
    this.setState(
      {
        listed,
        rows: live.offlineTimeOutFunction(undefined, rows, digest),
        catalogue: listOf(categories?.things_categories),
      },
      this.nameThing,
    );
    const services = await getMaintenanceServiceAlerts(client_id).catch(() => undefined);
    if (!live.isClosed) this.setState({ services });
  };

  /** Who opens the page without naming a thing can still come back to the one that was shown. */
  private readonly nameThing = () => {
    const { history } = this.props;
    const { thing } = this;
    if (this.isInside || !thing || readAddress(history.location.search).thing_id) return;
    history.replace(detailedViewPath(this.props, { ...this.shown, thing_id: thing.id }));
  };

  private readonly changeToOffline = (thing_ids: number[]) =>
    this.setState(({ rows }) => ({ rows: markNotConnected(rows, thing_ids) }));

  private readonly handleLive = ({ raw_data }: LiveBucket) => {
    const { listed, rows, drawerVisible } = this.state;
    if (!listed) return;
    const { totalData, digest } = listed;
    realTimeDrawerFunc(rows, raw_data, totalData.things, { mode: "merge", fuel: "generators" });
    const messages = [...raw_data, ...copyStatusToDependentThings(totalData, rows, this.props.client_id)];
    const renewed = this.live.offlineTimeOutFunction(messages, rows, digest);
    // The rows are up to date by now; only what is in sight has to be drawn.
    if (drawerVisible || findByThing(messages, this.thing?.id)) this.setState({ rows: renewed });
  };

  private get thing() {
    const things = this.state.listed?.totalData.things;
    return findByThing(things, this.shown.thing_id ?? things?.[0]?.id);
  }

  private show(shown: Shown, how: "push" | "replace" = "push") {
    const { history } = this.props;
    if (this.isInside) this.setState({ inside: shown });
    else history[how](detailedViewPath(this.props, { ...shown, thing_id: shown.thing_id ?? this.thing?.id }));
  }

  private readonly handleChoice = (choice: TrendChoice) => this.show(choice);
  private readonly handleSettled = (choice: TrendChoice) => this.show(choice, "replace");

  showDrawer = () => this.setState({ drawerVisible: true });
  closeDrawer = () => this.setState({ drawerVisible: false });

  /** Parameter and range go along to the next thing. */
  thingsDrawerClick = (thing_id: number) => {
    this.closeDrawer();
    if (thing_id !== this.thing?.id) this.show({ ...this.shown, thing_id });
  };

  private body(subject: SubViewProps) {
    const { thing, page } = subject;
    const airQualityView = airQualityViewOf(thing, page.vendor_id);
    const ownView = airQualityView ? undefined : subViewOf(thing);
    if (ownView) return createElement(ownView, { key: thing.id, ...subject });
    return (
      <ParameterTrends
        key={thing.id}
        {...subject}
        catalogue={this.state.catalogue}
        choice={this.shown}
        onChoose={this.handleChoice}
        onSettle={this.handleSettled}
        view={airQualityView ?? ParameterView}
      />
    );
  }

  override render() {
    const { failure, listed, rows, services, drawerVisible } = this.state;
    const { bannerToBeShown, loading_logo } = this.props;
    if (failure) return <FailedNotice message={failure} onRetry={this.open} />;
    if (!listed) return <Loading show_logo={loading_logo} />;
    const { totalData, digest } = listed;
    const { thing } = this;
    const row = findByThing(rows, thing?.id);
    if (!thing || !row) return <NoDataComponent page_name="thing" text="No Thing Found" />;

    const { things = [], things_categories = [] } = totalData;
    return (
      <div
        id="generic_dg_detailed_view"
        className={classes("detailed-view", bannerToBeShown && "map-banner", this.isInside && "inside")}
      >
        {!this.isInside && (
          <>
            <ThingSelectDrawer
              things={drawerVisible ? drawerThingsOf(things, rows, things_categories) : []}
              thingId={thing.id}
              drawerVisible={drawerVisible}
              thingsDrawerClick={this.thingsDrawerClick}
              closeDrawer={this.closeDrawer}
            />
            <ThingHeader
              key={thing.id}
              page={this.props}
              thing={thing}
              row={row}
              totalData={totalData}
              maintenance={getMaintenanceDueText(services, thing.id)}
              showDrawer={this.showDrawer}
            />
          </>
        )}
        <PartGuard key={thing.id} name="The details">
          <Suspense fallback={<SkeletonRows count={2} />}>
            {this.body({
              page: this.props,
              thing,
              row,
              status: row.OnOffStatus ?? RunStatus.notConnected,
              totalData,
              digest,
              socket: this.live.socket!,
              isInside: this.isInside,
              isOneParameter: this.props.mobile_selected_param !== undefined,
            })}
          </Suspense>
        </PartGuard>
      </div>
    );
  }
}
