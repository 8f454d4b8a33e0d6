import { Component } from "react";
import type { PageProps } from "@/data/access";
import { addPoint, getThingRows, type LatestRow } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import { numberOf } from "@/data/lenient";
import { RequestSlots } from "@/data/requests/slots";
import type { SeriesPoint } from "@/data/series";
import { addTime, lastDays, now, today, type TimeRange } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntOption } from "@/kit/controls/AntOption";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { changesGraph, levelGraph, levelPoints } from "./graphs";
import "./tank-trend.css";

type RangeKey = "today" | "last_24_hr" | "last_7_days";

interface Props {
  page: Pick<PageProps, "client_id" | "application_id" | "user_preferences">;
  thing: Thing;
  row: LatestRow;
  /** When the row last changed. */
  time: number;
}

interface State {
  range: RangeKey;
  loading: boolean;
  failed: boolean;
  level: readonly SeriesPoint[];
  changes?: GraphData;
}

const rangeOf: Record<RangeKey, () => TimeRange> = {
  today,
  last_24_hr: () => [addTime(now(), -24, "hour"), now()],
  last_7_days: () => lastDays(7),
};

/** Level, consumption and fills of one fuel tank; the level goes on live. */
export class TankTrend extends Component<Props, State> {
  override state: State = { range: "last_7_days", loading: true, failed: false, level: [] };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.load();
  }

  override componentDidUpdate(previous: Props) {
    const { row, time } = this.props;
    const level = numberOf(row.data["fuel"]);
    if (time === previous.time || Number.isNaN(level)) return;
    this.setState((state) => ({ level: addPoint(state.level as never, [time * 1000, level]) }));
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private ask(range: TimeRange, period: AggregationPeriod, parameters: string[]) {
    const { page, thing } = this.props;
    return getThingRows(page, [thing.id], range, period, parameters, period ? ["sum"] : []).catch(() => {});
  }

  private readonly load = async () => {
    const isCurrent = this.requests.claim("trend");
    const { page, thing } = this.props;
    const { range: key } = this.state;
    const range = rangeOf[key]();
    const period = key === "last_7_days" ? AggregationPeriod.day : AggregationPeriod.hour;
    this.setState({ loading: true, failed: false });
    const [levels, changes] = await Promise.all([
      this.ask(range, AggregationPeriod.raw, ["fuel"]),
      this.ask(range, period, ["fuel_consumption", "fuel_filled"]),
    ]);
    if (!isCurrent()) return;
    if (!levels || !changes) return this.setState({ loading: false, failed: true });
    this.setState({
      loading: false,
      level: levelPoints(levels, thing.id, range),
      changes: changesGraph(changes, thing.id, range, period, page.user_preferences.timezone),
    });
  };

  dateChange = (range: RangeKey) => this.setState({ range }, this.load);

  private renderGraphs() {
    const { loading, failed, level, changes } = this.state;
    if (loading) return <AntSpin className="tank-trend-loading" />;
    if (failed) return <FailedNotice message={UNABLE_TO_LOAD} onRetry={this.load} />;
    return (
      <>
        <GraphHighcharts graphData={levelGraph(level, this.props.page.user_preferences.timezone)} />
        <GraphHighcharts graphData={changes} />
      </>
    );
  }

  override render() {
    return (
      <div className="tank-trend">
        <div className="tank-trend-head">
          <h4>Fuel Trend</h4>
          <AntSelect value={this.state.range} onChange={this.dateChange} aria-label="Range of the fuel trend">
            <AntOption value="today">Today</AntOption>
            <AntOption value="last_24_hr">Last 24 hour</AntOption>
            <AntOption value="last_7_days">Last 7 days</AntOption>
          </AntSelect>
        </div>
        {this.renderGraphs()}
      </div>
    );
  }
}
