import { Component } from "react";
import { numberOf } from "@/data/lenient";
import type { LiveBucket } from "@/data/live";
import { settled, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { TimeRange } from "@/data/time";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import {
  loadPath,
  loadStops,
  mergeByTime,
  pathOf,
  type AddressedPoint,
  type TimedPoint,
} from "@/kit/maps/trip-path";
import type { MapPanelProps } from "../panel-props";

interface Props extends Pick<MapPanelProps, "page" | "thing" | "live" | "onWay"> {
  /** Names the trip; another one needs a route of its own. */
  trip: string;
  range: TimeRange;
  isOngoing: boolean;
}

interface State {
  hasCome: boolean;
  failure?: Failure;
  stops: AddressedPoint[];
}

export const NoTrip = () => <p className="trip-none">No trip data available</p>;

/** Draws the way of one trip on the map, and lists where it came by. An ongoing one grows. */
export class TripRoute extends Component<Props, State> {
  override state: State = { hasCome: false, stops: [] };
  private readonly requests = new RequestSlots();
  private stopListening?: () => void;
  private path: TimedPoint[] = [];
  /** The map is fitted to the first points that it gets: live ones wait for those before them. */
  private isDrawn = false;

  override componentDidMount() {
    void this.load();
    if (!this.props.isOngoing) return;
    this.stopListening = this.props.live.listen({
      onData: (bucket) => this.extend(this.pointsIn(bucket)),
      // The line takes every report, the list one for each flush.
      onFlush: (bucket) => void this.addStop(this.pointsIn(bucket)),
      onCatchUp: this.load,
    });
  }

  override componentWillUnmount() {
    this.stopListening?.();
    this.requests.close();
    this.props.onWay();
  }

  private pointsIn({ raw_data }: LiveBucket): TimedPoint[] {
    const own = raw_data.filter(
      ({ thing_id, data }) => thing_id === this.props.thing.id && numberOf(data["mc_st"]) !== 0,
    );
    return pathOf(own.map(({ time, data }) => ({ time, parameter_values: data })));
  }

  private extend(points: readonly TimedPoint[]) {
    if (points.length === 0) return;
    this.path = mergeByTime(this.path, points);
    if (this.isDrawn) this.props.onWay({ points: this.path, key: this.props.trip });
  }

  private async addStop([point]: readonly TimedPoint[]) {
    if (!point) return;
    const isCurrent = this.requests.claim("stop");
    const news = await loadStops([point]);
    if (isCurrent()) this.setState(({ stops }) => ({ stops: mergeByTime(stops, news) }));
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("path");
    const { page, thing, range } = this.props;
    const outcome = await settled(loadPath(page, thing.id, range));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") {
      this.setState({ failure: outcome });
      return outcome;
    }
    const { path } = outcome.reply;
    this.isDrawn = true;
    this.extend(path);
    const news = await loadStops(path);
    if (isCurrent()) this.setState(({ stops }) => ({ hasCome: true, stops: mergeByTime(stops, news) }));
  };

  private readonly retry = () => this.setState({ failure: undefined }, this.load);

  override render() {
    const { hasCome, failure, stops } = this.state;
    if (!hasCome && failure)
      return <FailedNotice message="The route could not be loaded." failure={failure} onRetry={this.retry} />;
    if (!hasCome) return <SkeletonRows />;
    if (stops.length === 0) return <NoTrip />;
    return <AddressTimeline stops={stops} />;
  }
}
