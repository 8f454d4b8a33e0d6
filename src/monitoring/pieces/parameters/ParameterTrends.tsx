import { Component, createElement, type ComponentType } from "react";
import { isPellmoraThing } from "@/data/categories";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { listOf, numberOf } from "@/data/lenient";
import { addPoint, LiveFeed, type LiveBucket } from "@/data/live";
import {
  AggregationPeriod,
  type AlertRule,
  type ParameterAttribute,
  type ThingCategory,
} from "@/data/records";
import { remember } from "@/data/remember";
import { Meanwhile } from "@/data/requests/Meanwhile";
import { RequestSlots } from "@/data/requests/slots";
import type { SeriesPoint } from "@/data/series";
import { together } from "@/data/socket";
import { addTime, now, startOf, type TimeRange } from "@/data/time";
import { outcomeOf, type Failure } from "@/data/requests/outcome";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { loadAirHours, type AirHours } from "../air-hours";
import type { SubViewProps, TrendViewProps } from "../sub-view-props";
import { summaryOf } from "./figures";
import { countsQuarterHours, describeParameters, offeredParameters } from "./offered";
import { loadSeries } from "./load";
import {
  amountsPer,
  attributeOf,
  hasReadings,
  periodOf,
  rangeFor,
  showsReadings,
  windowOf,
  type TrendRange,
} from "./ranges";
import type { ParameterTrend } from "./trend";

/** The graph that the address names; each part may be missing, or not fit the thing. */
export interface TrendChoice {
  selected_param?: string;
  time_duration?: string;
  custom?: TimeRange;
}

interface Props extends SubViewProps {
  /** The categories with the platform's order of their parameters. */
  catalogue: readonly ThingCategory[];
  choice: TrendChoice;
  onChoose(choice: TrendChoice): void;
  /** The choice as it is shown, where the given one left something open. */
  onSettle(choice: TrendChoice): void;
  view: ComponentType<TrendViewProps>;
}

/** What came for one choice of parameter and time. */
interface Graph extends AirHours {
  id: string;
  window: TimeRange;
  failure?: Failure;
  points: SeriesPoint[];
  /** Those that are over. */
  quarterHours: SeriesPoint[];
}

interface State {
  graph?: Graph;
  rules: AlertRule[];
  rulesFailure?: Failure;
}

/** What the air-quality index is made of, and the index itself. */
export const airQualityKeys: readonly string[] = ["pm2.5", "pm10", "so2", "no2", "o3", "co", "aqi"];

const noHours: AirHours = { hours: [], indices: [] };
const nothing: Omit<Graph, "id" | "window"> = { points: [], quarterHours: [], ...noHours };
/** They are over, or chosen to the minute: nothing comes to them. */
const fixedRanges: (string | undefined)[] = ["yesterday", "custom"];

type Reading = [at: number, value: number];

/** The graph with its newest readings. "Last 24 hrs" moves along with them, and lets go of the oldest. */
function withReadings(graph: Graph, range: TrendRange | undefined, added: Reading[]): Graph {
  // After an outage a machine sends what it has stored, also of the day before.
  const shown = added.filter(([at]) => at >= graph.window[0] * 1000);
  if (shown.length === 0) return graph;
  const points = shown.reduce(addPoint, graph.points);
  if (range !== "last_24_hrs") return { ...graph, points };
  const upto = Math.max(graph.window[1], points[points.length - 1]![0] / 1000);
  const from = addTime(upto, -1, "day");
  return { ...graph, window: [from, upto], points: points.filter(([at]) => at >= from * 1000) };
}

const quarterOfNow = () => Math.floor(now() / AggregationPeriod.fifteenMinutes);

/** The present one is left open: asked for with its first message, it would be that reading alone. */
function endedBefore(quarter: number, points: readonly SeriesPoint[]): SeriesPoint[] {
  const began = quarter * AggregationPeriod.fifteenMinutes * 1000;
  return points.map(([at, value]) => [at, at < began ? value : null]);
}

/** Loads the graph of the chosen parameter and keeps it live; the view draws it. */
export class ParameterTrends extends Component<Props, State> {
  override state: State = { rules: [] };
  private live = new LiveFeed();
  private readonly requests = new RequestSlots();
  private readonly meanwhile = new Meanwhile<Reading[]>();
  /** Id of the graph that was asked for last, and the quarter of an hour in which it was. */
  private asked = "";
  private askedIn = 0;
  private readonly offered = remember(offeredParameters);
  private readonly described = remember(describeParameters);
  private readonly summary = remember(summaryOf);

  override componentDidMount() {
    this.settle();
    void this.load();
    void this.loadRules();
    const { socket, thing } = this.props;
    this.live = new LiveFeed();
    this.live.open({
      socket,
      thing_id: thing.id,
      onData: this.followLive,
      // What was measured while the connection was lost is not sent again.
      catchUp: this.catchUp,
    });
  }

  override componentDidUpdate(previous: Props) {
    if (this.props.choice !== previous.choice) this.settle();
    if (this.chosen.id !== this.asked) void this.load();
  }

  override componentWillUnmount() {
    this.live.close();
    this.requests.close();
  }

  /** What the choice comes to for this thing. */
  private get chosen() {
    const { thing, totalData, catalogue, choice, page } = this.props;
    const parameters = this.offered(thing, totalData.things_categories ?? [], catalogue, page.vendor_id);
    const parameter = parameters.find(({ key }) => key === choice.selected_param) ?? parameters[0];
    const range = rangeFor(parameter, choice.time_duration, choice.custom);
    const custom = range === "custom" ? choice.custom : undefined;
    // The ranges begin another day for a page that stays open.
    const id = [parameter?.key, range, custom ?? startOf("day")].join(" ");
    return { parameters, parameter, range, custom, id };
  }

  private settle() {
    const { choice, onSettle } = this.props;
    const { parameter, range, custom } = this.chosen;
    if (choice.selected_param === parameter?.key && choice.time_duration === range) return;
    onSettle({ selected_param: parameter?.key, time_duration: range, custom });
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("graph");
    const { thing, page } = this.props;
    const { parameter, range, custom, id } = this.chosen;
    this.asked = id;
    const quarter = (this.askedIn = quarterOfNow());
    const window = windowOf(range, custom);
    if (!parameter || !range) return void this.setState({ graph: { id, window, ...nothing } });

    const { key } = parameter;
    const isOfReadings = showsReadings(parameter, range);
    const ask = (period: AggregationPeriod, attribute: ParameterAttribute, asked = window) =>
      loadSeries(page, thing.id, key, asked, period, attribute);
    // Just after midnight the last whole quarter is yesterday's.
    const lastWhole = (quarter - 1) * AggregationPeriod.fifteenMinutes;
    const since = range === "today" ? Math.min(window[0], lastWhole) : window[0];
    const hasIndex = isPellmoraThing(thing.category, page.vendor_id) && airQualityKeys.includes(key);
    const question = Promise.all([
      ask(periodOf(range, window, isOfReadings), attributeOf(isOfReadings)),
      countsQuarterHours(thing, page.vendor_id)
        ? ask(AggregationPeriod.fifteenMinutes, "avg", [since, window[1]])
        : [],
      hasIndex ? loadAirHours(page, thing.id, key, window) : noHours,
    ]).then(([points, quarters, hours]): Graph => ({
      id,
      window,
      points,
      quarterHours: endedBefore(quarter, quarters),
      ...hours,
    }));
    const outcome = await this.meanwhile.ask(question, (graph, added) => withReadings(graph, range, added));
    if (!isCurrent()) return;
    if (outcome.kind === "done") return void this.setState({ graph: outcome.reply });
    // The next message asks once more; a refusal stays one.
    if (outcome.kind === "failed") this.askedIn = 0;
    // What stands there already is better than nothing.
    this.setState(({ graph }) =>
      graph?.id === id ? null : { graph: { id, window, failure: outcome, ...nothing } },
    );
    return outcome;
  };

  private readonly loadRules = async () => {
    const { page, thing } = this.props;
    const isCurrent = this.requests.claim("rules");
    const outcome = await outcomeOf(
      getThingAlertRules({
        client_id: page.client_id,
        application_id: page.application_id,
        thing_id: thing.id,
      }),
    );
    if (!isCurrent()) return;
    if (outcome.kind === "done")
      this.setState({ rules: listOf(outcome.reply.alert_rules), rulesFailure: undefined });
    else this.setState({ rulesFailure: outcome });
    return outcome;
  };

  /** Without its thresholds, a graph on the wall would hide a danger until somebody presses "Try again". */
  private readonly catchUp = () =>
    together(this.state.rulesFailure ? [this.load(), this.loadRules()] : [this.load()]);

  private readonly followLive = ({ raw_data }: LiveBucket) => {
    const { id, parameter, range } = this.chosen;
    const { period, quarterHours, hours } = this.trend;
    if (!parameter || fixedRanges.includes(range)) return;
    // Averages are not sent: they are asked for when there may be another one.
    const hasAverages = period > 0 || quarterHours.length + hours.length > 0;
    if (hasAverages && quarterOfNow() > this.askedIn) void this.load();

    const added = raw_data
      .map(({ time, data }): Reading => [time * 1000, numberOf(data[parameter.key])])
      .filter(([, value]) => !Number.isNaN(value));
    if (added.length === 0 || period > 0) return;
    this.meanwhile.hear(added);
    // The graph that still stands while another one is asked for is no place for them.
    this.setState(({ graph }) => (graph?.id === id ? { graph: withReadings(graph, range, added) } : null));
  };

  private readonly choose = (changes: TrendChoice) => {
    const { parameter, range, custom } = this.chosen;
    this.props.onChoose({ selected_param: parameter?.key, time_duration: range, custom, ...changes });
  };

  private readonly select = (key: string) => {
    const { parameters, range, custom } = this.chosen;
    const parameter = parameters.find((one) => one.key === key);
    // Sums begin with their week: a window that was made for readings would hold one or two.
    const wanted = hasReadings(parameter) ? range : undefined;
    this.choose({ selected_param: key, time_duration: rangeFor(parameter, wanted, custom) });
  };

  private readonly changeRange = (time_duration: TrendRange) => {
    const { range } = this.chosen;
    if (time_duration === range) return this.retry();
    this.choose({ time_duration, custom: time_duration === "custom" ? this.trend.window : undefined });
  };

  private readonly setWindow = (custom: TimeRange) => this.choose({ time_duration: "custom", custom });

  private readonly leaveCustom = () =>
    this.choose({ time_duration: rangeFor(this.chosen.parameter, undefined, undefined), custom: undefined });

  private readonly retry = () => {
    this.setState({ graph: undefined });
    void this.load();
  };

  private get trend(): ParameterTrend {
    const { thing, page } = this.props;
    const { graph, rules } = this.state;
    const { parameters, parameter, range, custom, id } = this.chosen;
    const described = this.described(thing, parameters, rules, page.vendor_id);
    const selected = described.find(({ key }) => key === parameter?.key);
    // What is still there of another choice is not this one's.
    const shown = graph?.id === id ? graph : undefined;
    const window = shown?.window ?? windowOf(range, custom);
    const isOfReadings = showsReadings(parameter, range);
    const period = periodOf(range, window, isOfReadings);
    const { points, quarterHours, hours, indices } = shown ?? nothing;
    return {
      parameters: described,
      selected,
      range,
      window,
      hasReadings: hasReadings(parameter),
      period,
      per: amountsPer(attributeOf(isOfReadings), period),
      isLoading: !shown,
      failure: shown?.failure,
      chartKey: [selected?.key, selected?.threshold, period].join(" "),
      points,
      quarterHours,
      hours,
      indices,
      ...this.summary(points, parameter?.key),
      select: this.select,
      changeRange: this.changeRange,
      setWindow: this.setWindow,
      leaveCustom: this.leaveCustom,
      retry: this.retry,
    };
  }

  override render() {
    const { rulesFailure } = this.state;
    return (
      <>
        {rulesFailure && (
          <FailedNotice
            isLine
            message="Thresholds could not be loaded."
            failure={rulesFailure}
            onRetry={this.loadRules}
            onReturn={this.loadRules}
          />
        )}
        {createElement(this.props.view, { ...this.props, trend: this.trend })}
      </>
    );
  }
}
