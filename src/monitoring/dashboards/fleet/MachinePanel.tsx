import { Component, lazy, Suspense } from "react";
import type { PageProps } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import { fuelFlagsOf, hoursUnitOf } from "@/data/generator-figures";
import { fetchMissionList, getfaultApi, type Faults, type LatestRow } from "@/data/live";
import { getMaintenanceDueText, getMaintenanceServiceAlerts } from "@/data/maintenance";
import { ThingCategoryId, type Mission, type Thing } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { reverseGeocodeAddress } from "@/kit/maps/places";
import { loadPath } from "../gps-path/load";
import {
  distanceText,
  durationText,
  speedText,
  stopsOf,
  type AddressedPoint,
  type TimedPoint,
} from "../gps-path/path";
import { placeOf } from "../map/pointers";
import { getPanelData } from "../panel-record/panel-record";
import type { DashboardOptions } from "./options";

const TankTrend = lazy(() =>
  import("../tank-trend/TankTrend").then((module) => ({ default: module.TankTrend })),
);

interface Props {
  page: PageProps;
  options: DashboardOptions;
  thing: Thing;
  row: LatestRow;
  /** When the row last changed: the row itself stays the same object. */
  time: number;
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
  faults?: Faults;
  maintenance?: string;
  path: TimedPoint[];
  stops: AddressedPoint[];
}

/** The card of one machine with what only it needs to ask for. Another machine gets a panel of its own. */
export class MachinePanel extends Component<Props, State> {
  override state: State = { path: [], stops: [] };
  private isOpen = false;

  override componentDidMount() {
    this.isOpen = true;
    const { page, options, thing } = this.props;
    const ids = { client_id: page.client_id, application_id: page.application_id };
    // Each comes when it comes, and a refused one leaves its line empty.
    void this.take(fetchMissionList(ids, thing.id), (missions) => ({
      missions: missions ?? [],
      hasFailed: !missions,
    }));
    if (options.hasUpkeep) void this.take(getfaultApi(ids, thing.id), (faults) => ({ faults }));
    if (options.hasUpkeep && !options.panel.hasServiceSchedule) {
      void this.take(getMaintenanceServiceAlerts(page.client_id), (services) => ({
        maintenance: getMaintenanceDueText(services, thing.id),
      }));
    }
    if (this.isTravelling()) void this.loadPath();
  }

  override componentWillUnmount() {
    this.isOpen = false;
  }

  private async take<Reply>(request: Promise<Reply>, toState: (reply?: Reply) => Partial<State>) {
    const reply = await request.catch(() => undefined);
    if (this.isOpen) this.setState(toState(reply) as State);
  }

  private isTravelling() {
    const { options, page, row, status } = this.props;
    const isFollowed = options.hasGpsPath?.(page.plan_description) ?? false;
    return isFollowed && Boolean(Number(row.data["is_moving"])) && status !== "2";
  }

  private async loadPath() {
    const { page, thing, row } = this.props;
    const path = await loadPath(page, thing.id, Number(row.data["moving_start_time"])).catch(() => []);
    if (!this.isOpen) return;
    this.setState({ path });
    this.props.onPath(path);
    const stops = await Promise.all(
      stopsOf(path).map(async (stop) => ({ ...stop, address: await reverseGeocodeAddress(stop) })),
    );
    if (this.isOpen) this.setState({ stops });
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
        {isTank && (
          <Suspense>
            <TankTrend page={page} thing={thing} row={row} time={this.props.time} />
          </Suspense>
        )}
      </Card>
    );
  }
}
