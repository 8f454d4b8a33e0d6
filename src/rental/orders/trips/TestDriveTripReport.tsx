import { Component } from "react";
import type { PageProps } from "@/data/access";
import type { RentalOrder } from "@/data/records";
import { keepEqual, remember } from "@/data/remember";
import { RENEWAL } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import { Asked } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import { loadStops, type AddressedPoint } from "@/kit/maps/trip-path";
import { windowOf } from "../details/charts";
import { FigureTiles } from "../details/OrderFigures";
import { createSummary, getFilterLabel, tripRowsOf, type TripTableRow } from "./figures";
import { getPageData, showsRawData, type Drive } from "./request";
import { routeOf } from "./route";
import { TripRouteMap } from "./TripRouteMap";
import { TripTable } from "./TripTable";
import "./trips.css";

interface Props {
  page: PageProps;
  order: RentalOrder;
  /** The car. */
  thingId: number;
}

interface State {
  selectedTrip?: number;
}

type Route = ReturnType<typeof routeOf>;

const RICH_LABEL_FROM = 992;

/** Before its start a drive has no trips: those of the car are somebody else's. */
function tripReportError({ rent_status }: RentalOrder): string | undefined {
  if (rent_status === "ongoing" || rent_status === "completed") return undefined;
  return rent_status === "cancelled"
    ? "The order was cancelled."
    : "The trips show once the order is started.";
}

/** What the car did during a test drive. */
export class TestDriveTripReport extends Component<Props, State> {
  override state: State = {};
  private readonly keepPath = keepEqual<Route["path"]>();
  /** While the car stands still, the map stays as it was moved, and no address is looked up again. */
  private readonly routeOf = remember((...drive: Parameters<typeof routeOf>): Route => {
    const route = routeOf(...drive);
    return { ...route, path: this.keepPath(route.path) };
  });

  private readonly getPageData = () => {
    const { page, thingId } = this.props;
    return getPageData(
      { client_id: page.client_id, application_id: page.application_id },
      thingId,
      windowOf(this.props.order),
    );
  };

  private select({ range }: Drive, rows: readonly TripTableRow[], stops: readonly AddressedPoint[] = []) {
    const { selectedTrip } = this.state;
    const chosen = rows.find(({ trip_id }) => trip_id === selectedTrip);
    const isRich = showsRawData(range) && window.innerWidth >= RICH_LABEL_FROM;
    return (
      <AntSelect
        aria-label="Filter by trips"
        placeholder="Filter by trips"
        allowClear
        showSearch={searchByLabel}
        options={rows.map(({ trip_id, number }) => ({ value: trip_id, label: `Trip ${number}` }))}
        labelRender={({ label }) => (chosen && isRich ? getFilterLabel(chosen, stops) : label)}
        value={selectedTrip}
        onChange={(trip_id?: number) => this.setState({ selectedTrip: trip_id })}
      />
    );
  }

  private route({ path, graphs }: Route, stops: readonly AddressedPoint[] | undefined) {
    return (
      <div className="drive-route">
        {path.length > 0 ? (
          <TripRouteMap path={path} />
        ) : (
          <p className="order-empty">No positions were reported.</p>
        )}
        <div>{stops ? <AddressTimeline stops={stops} /> : <SkeletonRows rows={6} />}</div>
        <div className="drive-charts">
          {graphs.map(({ key, graph }) => (
            <GraphHighcharts key={key} graphData={graph} />
          ))}
        </div>
      </div>
    );
  }

  private report(drive: Drive) {
    if (drive.tripList.length === 0) return <p className="order-empty">No data available!</p>;
    const { page, order, thingId } = this.props;
    const { selectedTrip } = this.state;
    const rows = tripRowsOf(drive.tripList, order, page.user_preferences.time_format);
    const route = this.routeOf(drive, thingId, selectedTrip);
    return (
      <>
        <h3>Summary</h3>
        <FigureTiles figures={createSummary(drive.tripSummary, drive.total_trips)} />
        {/* Addresses come one by one from a slow service: nothing else waits for them. */}
        <Asking question={route.path} ask={() => loadStops(route.path)}>
          {({ data: stops }) => (
            <>
              <header>
                <h3>Details</h3>
                {rows.length > 1 && this.select(drive, rows, stops)}
              </header>
              {showsRawData(drive.range) && this.route(route, stops)}
            </>
          )}
        </Asking>
        {drive.total_trips > drive.tripList.length && (
          <small>
            The newest {drive.tripList.length} of {drive.total_trips} trips are listed.
          </small>
        )}
        <TripTable
          rows={rows.filter(({ trip_id }) => selectedTrip === undefined || trip_id === selectedTrip)}
        />
      </>
    );
  }

  override render() {
    const { order } = this.props;
    const error = tripReportError(order);
    return (
      <div id="test_drive_trip_reports">
        {error ? (
          <p className="order-empty">{error}</p>
        ) : (
          <Asked
            ask={this.getPageData}
            every={order.rent_status === "ongoing" ? RENEWAL : undefined}
            waiting={<SkeletonRows count={3} rows={2} />}
          >
            {(drive) => this.report(drive)}
          </Asked>
        )}
      </div>
    );
  }
}
