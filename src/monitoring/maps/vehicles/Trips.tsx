import { Component } from "react";
import NodeIndexOutlined from "@ant-design/icons/NodeIndexOutlined";
import { Lifetime } from "@/data/Lifetime";
import { fetchMissionList } from "@/data/live";
import { RunStatus, type Mission } from "@/data/records";
import { failureIn, replyIn, settled, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { BackCloses } from "@/kit/controls/BackCloses";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SUMMING_UP, SummingUp } from "../../pieces/machines/SummingUp";
import { BesideMap } from "../BesideMap";
import type { MapPanelProps } from "../panel-props";
import { PanelFigures } from "../panels/PanelFigures";
import { TripRouteDrawer } from "./TripRouteDrawer";
import {
  FETCHING_LAST_TRIP,
  inOwnWords,
  isRecorded,
  loadStart,
  ONGOING,
  ongoingText,
  ongoingValuesOf,
  openStartIn,
  periodText,
  recordedValuesOf,
  startInRow,
  tripFiguresOf,
  tripsOf,
  type TripId,
} from "./vehicle-trips";
import "./vehicles.css";

interface Props extends MapPanelProps {
  hasTripTab?: boolean;
}

interface State {
  /** Absent while they are asked for. */
  trips?: Mission[];
  failure?: Failure;
  /** When the trip under way began; it stays until the platform has summed that trip up. */
  since?: number;
  /** Why nobody could tell. */
  startFailure?: Failure;
  /** The vehicle has stopped, and its trip is not among the recorded ones yet. */
  isWaiting: boolean;
  isOpen: boolean;
  /** Without one the newest is shown. */
  chosen?: TripId;
}

/** The current or last trip of the picked vehicle, and the drawer that shows any of its trips on the map. */
export class Trips extends Component<Props, State> {
  override state: State = { isWaiting: false, isOpen: false };
  private readonly requests = new RequestSlots();
  private lifetime = new Lifetime();
  private stopListening = () => {};
  /** As last heard: a vehicle that loses its connection on the way has not stopped. */
  private isUnderWay = false;

  override componentDidMount() {
    this.lifetime = new Lifetime();
    this.isUnderWay = false;
    this.stopListening = this.props.live.listen({ onCatchUp: this.loadTrips });
    void this.loadTrips();
    this.follow();
  }

  override componentDidUpdate() {
    this.follow();
  }

  override componentWillUnmount() {
    this.stopListening();
    this.lifetime.close();
    this.requests.close();
  }

  private get isMoving() {
    return this.props.status === RunStatus.running;
  }

  /** Who sets off again has a trip to tell of, while the platform still sums up the one before. */
  private get isWaiting() {
    return this.state.isWaiting && !this.isMoving;
  }

  private follow() {
    const { status, row } = this.props;
    const wasUnderWay = this.isUnderWay;
    // Its row keeps the state in which it was lost.
    if (status === RunStatus.notConnected) this.isUnderWay ||= row.OnOffStatus === RunStatus.running;
    else this.isUnderWay = this.isMoving;
    const since = this.isUnderWay ? startInRow(row) : undefined;
    if (since && since !== this.state.since) this.setState({ since });
    if (this.isUnderWay && !wasUnderWay && !since) void this.askForStart();
    if (wasUnderWay && !this.isUnderWay) this.awaitLastTrip();
    const { isWaiting, trips } = this.state;
    // After a lost connection, the trip may long have been summed up.
    if (isWaiting && !this.isUnderWay && isRecorded(this.state.since, trips)) {
      this.setState({ isWaiting: false, since: undefined });
    }
  }

  private readonly askForStart = async () => {
    const isCurrent = this.requests.claim("start");
    this.setState({ since: undefined, startFailure: undefined });
    const start = await settled(loadStart(this.props.page, this.props.row));
    if (!isCurrent() || !this.isUnderWay || this.state.since) return;
    const since = replyIn(start);
    this.setState({ since, startFailure: failureIn(start) });
    if (since) return;
    // The platform may hold the new trip open by now.
    if (this.state.trips) void this.loadTrips();
  };

  private awaitLastTrip() {
    const isLastStop = this.requests.claim("stop");
    this.setState({ isWaiting: true });
    this.lifetime.later(SUMMING_UP, async () => {
      const { isWaiting } = this.state;
      if (isLastStop()) await this.loadTrips();
      if (!isLastStop()) return;
      // Who reads another tab of the sheet is left to it, as is who has not seen the trip end.
      const isInSight = isWaiting && (this.props.tab ?? "overview") === "overview";
      this.setState(({ since, isOpen }) => ({
        since: this.isUnderWay ? since : undefined,
        isWaiting: false,
        isOpen: isOpen || isInSight,
      }));
    });
  }

  private readonly loadTrips = async () => {
    const isCurrent = this.requests.claim("trips");
    const { page, thing } = this.props;
    const outcome = await settled(fetchMissionList(page, thing.id));
    if (!isCurrent()) return;
    if (outcome.kind === "done") {
      const trips = tripsOf(outcome.reply, thing.id);
      const start = this.isUnderWay ? openStartIn(trips) : undefined;
      this.setState(({ since = start }) => ({ trips, since, failure: undefined }));
    } else {
      this.setState({ failure: outcome });
    }
    return outcome;
  };

  private readonly retry = () => this.setState({ failure: undefined }, this.loadTrips);

  private get notice() {
    const { failure } = this.state;
    return (
      failure && (
        <FailedNotice message="The trips could not be loaded." failure={failure} onRetry={this.retry} />
      )
    );
  }

  /** Period and values of the trip under way, or else of the last one. */
  private summary() {
    const { thing, row, digest } = this.props;
    const { trips, since, failure } = this.state;
    const current = this.isMoving ? since : undefined;
    if (failure && !current) return {};
    if (this.isWaiting || (!current && !trips)) return { period: FETCHING_LAST_TRIP };
    const last = trips?.[0];
    // Without a start, too, the last trip is not the current one.
    const values = this.isMoving
      ? ongoingValuesOf(thing, row, current, trips)
      : recordedValuesOf(thing, last);
    const period = this.isMoving ? current && ongoingText(current) : last && periodText(last);
    return {
      period,
      figures: inOwnWords(tripFiguresOf(thing, values), thing, digest.param_data),
    };
  }

  private block() {
    const { since, startFailure } = this.state;
    const { period, figures } = this.summary();
    const title = this.isMoving ? "Current Trip" : "Last Trip";
    return (
      <section className="trip-block" aria-label={title}>
        <header>
          <div>
            <h3>{title}</h3>
            <p className="map-panel-note">{period}</p>
          </div>
          <button type="button" className="klvr-button" onClick={() => this.setState({ isOpen: true })}>
            <NodeIndexOutlined aria-hidden /> Route
          </button>
        </header>
        {figures && this.isMoving && !since && startFailure && (
          <FailedNotice
            isLine
            message="The start of this trip could not be loaded."
            failure={startFailure}
            onRetry={this.askForStart}
            onReturn={this.askForStart}
          />
        )}
        {figures ? <PanelFigures figures={figures} hasIcons /> : this.notice}
      </section>
    );
  }

  override render() {
    const { hasTripTab, isNarrow, tab, status } = this.props;
    const { trips, since, isOpen, chosen } = this.state;
    const isOnTab = hasTripTab && isNarrow;
    const newest = since ? ONGOING : trips?.[0]?.Id;
    const onLeave = () => this.setState({ isOpen: false, chosen: undefined });
    return (
      <>
        {!this.isWaiting && <SummingUp status={status} missions={trips} onEnd={this.loadTrips} />}
        {!isOnTab && this.block()}
        {isNarrow && !isOnTab && isOpen && <BackCloses onBack={onLeave} />}
        {(isOnTab ? tab === "trip" : isOpen) && (
          <BesideMap>
            <TripRouteDrawer
              {...this.props}
              trips={trips}
              since={since}
              isWaiting={this.isWaiting}
              failure={this.notice}
              chosen={chosen === undefined || chosen === ONGOING ? newest : chosen}
              onChoose={(trip) => this.setState({ chosen: trip })}
              onLeave={isOnTab ? undefined : onLeave}
            />
          </BesideMap>
        )}
      </>
    );
  }
}
