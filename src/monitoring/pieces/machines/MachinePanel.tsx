import { Component, lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import { getActiveFaults } from "@/data/faults";
import { fuelFlagsOf, hoursUnitOf } from "@/data/generator-figures";
import { fetchMissionList, getfaultApi, type Faults, type LatestRow } from "@/data/live";
import { getMaintenanceDueText, getMaintenanceServiceAlerts } from "@/data/maintenance";
import { ThingCategoryId, type Mission, type Thing } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import type { PlatformSocket } from "@/data/socket";
import { now } from "@/data/time";
import { AntMessage } from "@/data/toast";
import { loadPath, loadStops, type AddressedPoint, type TimedPoint } from "@/kit/maps/trip-path";
import { distanceText, durationText, speedText } from "../gps-path/path";
import { placeOf } from "../pointers";
import { getPanelData } from "../panel-card/panel-record";
import type { DashboardOptions } from "./options";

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

interface State {
  /** Absent while they are asked for. */
  missions?: Mission[];
  /** The runs could not be had. */
  hasFailed?: boolean;
  faults?: Faults | "failed";
  maintenance?: string;
  path: TimedPoint[];
  stops: AddressedPoint[];
}

/** The card of one machine with what only it needs to ask for. Another machine gets a panel of its own. */
export class MachinePanel extends Component<Props, State> {
  override state: State = { path: [], stops: [] };
  private readonly requests = new RequestSlots();
  private news = "";

  override componentDidMount() {
    this.follow();
  }

  override componentDidUpdate() {
    this.follow();
  }

  override componentWillUnmount() {
    this.news = "";
    this.requests.close();
  }

  /** After a machine started, stopped, failed or moved off, its last run, fault and way are others than before. */
  private follow() {
    const { thing, row, status } = this.props;
    const faults = getActiveFaults(thing, row).map(({ name }) => name);
    const news = [status, this.isTravelling(), ...faults].join();
    if (news === this.news) return;
    this.news = news;
    this.ask();
  }

  /** Each comes when it comes, and a refused one leaves its line as it was. */
  private ask() {
    const { page, options, thing } = this.props;
    const ids = { client_id: page.client_id, application_id: page.application_id };
    void this.take("runs", fetchMissionList(ids, thing.id), (missions, known) => ({
      missions: missions ?? known.missions ?? [],
      hasFailed: !missions,
    }));
    void this.loadPath();
    if (!options.hasUpkeep) return;
    void this.take("faults", getfaultApi(ids, thing.id), (faults, known) => ({
      faults: faults ?? known.faults ?? "failed",
    }));
    if (options.panel.hasServiceSchedule) return;
    void this.take("services", getMaintenanceServiceAlerts(page.client_id), (services) => ({
      maintenance: getMaintenanceDueText(services, thing.id),
    }));
  }

  private async take<Reply>(
    slot: string,
    request: Promise<Reply>,
    toState: (reply: Reply | undefined, known: State) => Partial<State>,
  ) {
    const isCurrent = this.requests.claim(slot);
    const reply = await request.catch(() => undefined);
    if (isCurrent()) this.setState((known) => toState(reply, known) as State);
  }

  private isTravelling() {
    const { options, page, row, status } = this.props;
    const isFollowed = options.hasGpsPath?.(page.plan_description) ?? false;
    return isFollowed && Boolean(Number(row.data["is_moving"])) && status !== "2";
  }

  private async loadPath() {
    const isCurrent = this.requests.claim("path");
    const { page, thing, row, onPath } = this.props;
    const since = Number(row.data["moving_start_time"]) || now() - 3600;
    const way = this.isTravelling() ? loadPath(page, thing.id, [since, now()]) : undefined;
    const path = way ? (await way.catch(() => undefined))?.path : [];
    if (!isCurrent()) return;
    if (!path) return AntMessage("error", "The path could not be loaded.");
    if (path.length + this.state.path.length === 0) return;
    this.setState({ path });
    onPath(path);
    const stops = await loadStops(path);
    if (isCurrent()) this.setState({ stops });
  }

  override render() {
    const { page, options, thing, row, status, digest } = this.props;
    const { missions, hasFailed, faults, maintenance, path, stops } = this.state;
    const { vendor_id, plan_description: plan } = page;
    const isTank = thing.category === ThingCategoryId.fuelTank;
    const data = {
      ...getPanelData({
        thing,
        row,
        digest,
        missions,
        hasFailed,
        faults,
        maintenance,
        plan,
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
        is_fuel_remove={options.is_fuel_remove}
        calculateSpeed={() => speedText(path)}
        calculateDistance={() => distanceText(path)}
        calculateDuration={() => durationText(row.data["moving_start_time"], path, hoursUnitOf(vendor_id))}
        latLngDataWithAddress={stops}
      >
        {isTank && this.props.socket && (
          <Suspense>
            <TankTrend page={page} thing={thing} socket={this.props.socket} />
          </Suspense>
        )}
      </Card>
    );
  }
}
