import { Component } from "react";
import { mapValues } from "es-toolkit";
import { listOf } from "@/data/lenient";
import { getThingRows, LiveFeed, ofLastDay, payloadRawDataFunc, type LiveBucket } from "@/data/live";
import { AggregationPeriod, RunStatus } from "@/data/records";
import { remember } from "@/data/remember";
import { failureIn, newerOf, replyIn, settled, shareOf, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { SeriesByThing } from "@/data/series";
import { formatTime, now, type TimeRange } from "@/data/time";
import { AntTabPane } from "@/kit/controls/AntTabPane";
import { AntTabs } from "@/kit/controls/AntTabs";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { readingsOf } from "../../pieces/generator-view/readings";
import { StatusDot } from "../../pieces/StatusDot";
import { detailedViewPath } from "../../pieces/thing-header/address";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { FlowMeterCard } from "./FlowMeterCard";
import { LevelSensorPanel } from "./LevelSensorPanel";
import { MotorCard } from "./MotorCard";
import { graphKeysOf, partsOf, withStates } from "./parts";
import "./flow.css";

interface State {
  /** Absent while it is asked for. */
  series?: Outcome<SeriesByThing>;
}

const A_DAY = 86_400;

const lastDayIn = (series: SeriesByThing): SeriesByThing =>
  mapValues(series, (readings) => mapValues(readings, ofLastDay));

/** A station with its water level, flow meters and motors, and the last day of each. */
export class FlowAndMotorView extends Component<SubViewProps, State> {
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly partsOf = remember(partsOf);

  override state: State = {};

  private get parts() {
    return this.partsOf(this.props.thing);
  }

  override componentDidMount() {
    const { thing, socket } = this.props;
    this.live = new LiveFeed();
    this.live.open({
      socket,
      thing_id: thing.id,
      onData: this.updatedSocketData,
      catchUp: this.getThingData,
    });
    void this.getThingData();
  }

  override componentWillUnmount() {
    this.live.close();
    this.requests.close();
  }

  /** The last day in which the station spoke. */
  private readonly getThingData = async () => {
    const isCurrent = this.requests.claim("series");
    const { thing, row, page } = this.props;
    const parameters = graphKeysOf(this.parts);
    if (failureIn(this.state.series)) this.setState({ series: undefined });
    const upto = now();
    // A machine whose clock was ahead has dated its last message in the future.
    const range: TimeRange = row.time ? [Math.min(row.time, upto) - A_DAY, upto] : [0, 0];
    const outcome = await settled(getThingRows(page, [thing.id], range, AggregationPeriod.raw, parameters));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") {
      this.setState(({ series }) => ({ series: newerOf(series, outcome) }));
      return outcome;
    }
    const data = outcome.reply.map((one) => ({
      ...one,
      parameter_values: withStates(one.parameter_values, this.parts),
    }));
    // After a lost connection the row is still the one from before, and the answer holds more than a day.
    this.setState({ series: { kind: "done", reply: lastDayIn(readingsOf(data, thing.id, parameters)) } });
  };

  private readonly updatedSocketData = ({ raw_data }: LiveBucket) =>
    this.setState(({ series }) => ({
      series: shareOf(series, (loaded) => raw_data.reduce(this.addToSeries, loaded)),
    }));

  private readonly addToSeries = (series: SeriesByThing, message: LiveBucket["raw_data"][number]) => {
    const { parts } = this;
    const record = { ...message, data: withStates(message.data, parts) };
    const { id } = this.props.thing;
    const longer = payloadRawDataFunc(series, record, id, graphKeysOf(parts), { zeroCounts: true });
    return longer && longer !== series ? lastDayIn(longer) : series;
  };

  private readonly handleTabChange = (id: string) => {
    const { page } = this.props;
    page.history.push(detailedViewPath(page, { thing_id: Number(id) }));
  };

  /** The other stations are one press away. */
  private tabs() {
    const { thing, totalData, isInside } = this.props;
    const stations = listOf(totalData.things).filter(({ category }) => category === thing.category);
    if (isInside || stations.length < 2) return null;
    return (
      <AntTabs type="card" styleType="tab-auto" activeKey={String(thing.id)} onChange={this.handleTabChange}>
        {stations.map(({ id, name }) => (
          <AntTabPane key={id} tab={name} />
        ))}
      </AntTabs>
    );
  }

  override render() {
    const { thing, row, status, page } = this.props;
    const { series } = this.state;
    const { level, flows, motors } = this.parts;
    const failure = failureIn(series);
    const loaded = series && (replyIn(series)?.[thing.id] ?? {});
    const card = { data: row.data, series: loaded, timezone: page.user_preferences.timezone };
    return (
      <div id="flow_and_motor_detailed_view">
        {this.tabs()}
        {row.time > 0 && (
          <p className="station-time">
            <StatusDot status={status === RunStatus.notConnected ? status : RunStatus.running} isTank />
            Last Data Received at {formatTime(row.time, "HH:mm, DD MMM YYYY")}
          </p>
        )}
        {failure && (
          <FailedNotice
            message="The last day could not be loaded."
            failure={failure}
            onRetry={this.getThingData}
          />
        )}
        <PartGuard name="The station">
          {level && <LevelSensorPanel level={level} {...card} />}
          <div className="station-cards">
            {flows.map((pair) => (
              <FlowMeterCard key={pair.main.key} {...pair} {...card} />
            ))}
          </div>
          <div className="station-cards">
            {motors.map((pair) => (
              <MotorCard key={pair.main.key} {...pair} {...card} />
            ))}
          </div>
        </PartGuard>
      </div>
    );
  }
}
