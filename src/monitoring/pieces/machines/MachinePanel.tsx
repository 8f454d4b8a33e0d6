import { Component, lazy } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import { getActiveFaults } from "@/data/faults";
import { fuelFlagsOf, hoursUnitOf } from "@/data/generator-figures";
import { fetchMissionList, getfaultApi, LiveFeed, type LatestRow } from "@/data/live";
import {
  getMaintenanceDueText,
  getMaintenanceServiceAlerts,
  type MaintenanceOrders,
} from "@/data/maintenance";
import type { Thing } from "@/data/records";
import {
  awaitedAnew,
  done,
  failureIn,
  failureOf,
  newerOf,
  settled,
  type Failure,
  type Outcome,
} from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { together, type CaughtUp, type PlatformSocket } from "@/data/socket";
import { now, RENEWAL, renewEvery } from "@/data/time";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { formattedAddressOf } from "@/kit/maps/places";
import { loadPath, loadStops, type AddressedPoint, type TimedPoint } from "@/kit/maps/trip-path";
import { distanceText, durationText, speedText } from "../gps-path/path";
import { placeOf } from "../pointers";
import { getPanelData, isPlainTank, runsIn, type MachineHistory } from "../panel-card/panel-record";
import { planOrDefault } from "./generator-options";
import type { DashboardOptions } from "./options";
import { SummingUp } from "./SummingUp";

const TankTrend = lazy(() =>
  import("../tank-trend/TankTrend").then((module) => ({ default: module.TankTrend })),
);

interface Props {
  page: PageProps;
  options: DashboardOptions;
  thing: Thing;
  row: LatestRow;
  status: string;
  digest: ThingsDigest;
  socket?: PlatformSocket;
  onClose?(): void;
  goTo(page: string): void;
  canGoTo(page: string): boolean;
  /** The way of a machine on the move, for the map. */
  onPath(path: TimedPoint[]): void;
}

interface State extends MachineHistory {
  workOrders?: MaintenanceOrders;
  path: TimedPoint[];
  pathFailure?: Failure;
  stops: AddressedPoint[];
}

/** The card of one machine with what only it needs to ask for. Another machine gets a panel of its own. */
export class MachinePanel extends Component<Props, State> {
  override state: State = { path: [], stops: [] };
  private readonly requests = new RequestSlots();
  private live = new LiveFeed();
  private endRenewal = noop;
  private news = "";

  override componentDidMount() {
    const { socket } = this.props;
    this.live = new LiveFeed();
    if (socket) this.live.open({ socket, catchUp: this.ask });
    // No message tells of work orders.
    this.endRenewal = renewEvery(RENEWAL, () => void this.loadWorkOrders());
    this.follow();
  }

  override componentDidUpdate() {
    this.follow();
  }

  override componentWillUnmount() {
    this.news = "";
    this.endRenewal();
    this.live.close();
    this.requests.close();
  }

  /** After a machine started, stopped, failed or moved off, its last run, fault and way are others than before. */
  private follow() {
    const { thing, row, status } = this.props;
    const faults = getActiveFaults(thing, row).map(({ key }) => key);
    const news = [status, this.isTravelling(), ...faults].join();
    if (news === this.news) return;
    this.news = news;
    void this.ask();
  }

  private get ids() {
    const { client_id, application_id } = this.props.page;
    return { client_id, application_id };
  }

  private readonly loadRuns = () =>
    this.take("runs", fetchMissionList(this.ids, this.props.thing.id), runsIn);

  private loadFaults() {
    const request = getfaultApi(this.ids, this.props.thing.id);
    return this.take("faults", request, (news, { faults }) => ({ faults: newerOf(faults, news) }));
  }

  /** Each comes when it comes, and a refused one leaves its line as it was. */
  private readonly ask = (): Promise<CaughtUp> => {
    const { options, thing } = this.props;
    const questions = [this.loadPath()];
    if (!isPlainTank(thing, options.panel)) {
      questions.push(this.loadRuns());
      if (options.hasUpkeep) questions.push(this.loadFaults());
    }
    questions.push(this.loadWorkOrders());
    return together(questions);
  };

  private readonly retry = () => {
    // What has failed is awaited anew.
    this.setState(({ missions, runsFailure, faults, workOrders }) => ({
      missions: runsFailure && !missions?.length ? undefined : missions,
      runsFailure: undefined,
      pathFailure: undefined,
      faults: awaitedAnew(faults),
      workOrders: awaitedAnew(workOrders),
    }));
    void this.ask();
  };

  private async take<Reply>(
    slot: string,
    request: Promise<Reply>,
    toState: (news: Outcome<Reply>, known: State) => Partial<State>,
  ): Promise<CaughtUp> {
    const isCurrent = this.requests.claim(slot);
    const outcome = await request.then(done, failureOf);
    if (!isCurrent()) return;
    this.setState((known) => toState(outcome, known) as State);
    return outcome;
  }

  private async loadWorkOrders(): Promise<CaughtUp> {
    const { options, page } = this.props;
    if (!options.hasUpkeep || options.panel.hasServiceSchedule) return;
    const isCurrent = this.requests.claim("workOrders");
    const news = await getMaintenanceServiceAlerts(page.client_id);
    if (!isCurrent()) return;
    this.setState(({ workOrders }) => ({ workOrders: newerOf(workOrders, news) }));
    return news;
  }

  private isTravelling() {
    const { options, page, row, status } = this.props;
    const isFollowed = options.hasGpsPath?.(page.plan_description) ?? false;
    return isFollowed && Boolean(Number(row.data["is_moving"])) && status !== "2";
  }

  private async loadPath(): Promise<CaughtUp> {
    const isCurrent = this.requests.claim("path");
    const { page, thing, row } = this.props;
    if (!this.isTravelling()) return this.showWay([]);
    const since = Number(row.data["moving_start_time"]) || now() - 3600;
    const outcome = await settled(loadPath(page, thing.id, [since, now()]));
    if (!isCurrent()) return;
    this.setState({ pathFailure: failureIn(outcome) });
    if (outcome.kind !== "done") return outcome;
    const { path } = outcome.reply;
    this.showWay(path);
    // None is shown before all are there, and the machine drives on.
    const stops = await loadStops(path, formattedAddressOf, Infinity);
    if (isCurrent()) this.setState({ stops });
  }

  private showWay(path: TimedPoint[]) {
    if (path.length === 0 && this.state.path.length === 0) return;
    this.setState({ path });
    this.props.onPath(path);
  }

  override render() {
    const { page, options, thing, row, status, digest } = this.props;
    const { missions, runsFailure, faults, workOrders, path, pathFailure, stops } = this.state;
    const { vendor_id, plan_description: plan } = page;
    const isTank = isPlainTank(thing, options.panel);
    const data = {
      ...getPanelData({
        thing,
        row,
        digest,
        missions,
        runsFailure,
        faults,
        maintenance: getMaintenanceDueText(workOrders, thing.id),
        plan: planOrDefault(plan),
        vendor_id,
        time_format: page.user_preferences.time_format,
        options: options.panel,
      }),
      ...placeOf(thing, row),
      is_moving: this.isTravelling(),
      ...(isTank ? { fuel_tank_status: status } : {}),
    };
    const { Card } = options;
    return (
      <>
        <SummingUp status={status} missions={missions} onEnd={this.loadRuns} />
        <Card
          {...fuelFlagsOf(thing)}
          data={data}
          socket={this.props.socket}
          client_id={page.client_id}
          application_id={page.application_id}
          vendor_id={vendor_id}
          plan_description={plan}
          getRemoteAccess={page.getRemoteAccess()}
          closeEnabled={Boolean(this.props.onClose)}
          onCloseClick={this.props.onClose}
          goTo={this.props.goTo}
          canGoTo={this.props.canGoTo}
          failure={failureIn(runsFailure, data.is_moving ? pathFailure : undefined, faults, workOrders)}
          onRetry={this.retry}
          is_fuel_remove={options.is_fuel_remove}
          calculateSpeed={() => speedText(path)}
          calculateDistance={() => distanceText(path)}
          calculateDuration={() => durationText(row.data["moving_start_time"], path, hoursUnitOf(vendor_id))}
          latLngDataWithAddress={stops}
        >
          {isTank && this.props.socket && (
            <LazyPart name="The trend">
              <TankTrend page={page} thing={thing} socket={this.props.socket} />
            </LazyPart>
          )}
        </Card>
      </>
    );
  }
}
