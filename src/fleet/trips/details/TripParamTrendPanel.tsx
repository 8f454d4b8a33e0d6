import { Component } from "react";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { settled, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { buildRawGraphSeries } from "@/data/series";
import type { TimeRange } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { ParameterList, ParameterName, summaryOf, TrendSummary } from "@/monitoring";
import { SectionChart } from "@/reports";
import { trendGraphOf, type TripTrend, tripTrendsOf } from "./trends";

interface Props {
  ids: ClientApplication;
  /** Missing when its customer's list doesn't hold it. */
  thing?: Thing;
  range: TimeRange;
}

interface State {
  selected?: TripTrend;
  /** Missing while it loads. Several phases have no common figures. */
  drawn?: Outcome<{ graph: GraphData; figures?: ReturnType<typeof summaryOf> }>;
}

/** What the thing measured during one trip, a parameter at a time. */
export class TripParamTrendPanel extends Component<Props, State> {
  private readonly trends = tripTrendsOf(this.props.thing);
  override state: State = { selected: this.trends[0] };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.selectParam(this.trends[0]?.key);
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly selectParam = async (key: string | undefined) => {
    const { ids, thing, range } = this.props;
    const selected = this.trends.find((trend) => trend.key === key);
    if (!thing || !selected) return;
    const isCurrent = this.requests.claim("trend");
    this.setState({ selected, drawn: undefined });
    const keys = selected.lines.map((line) => line.key);
    const rows = await settled(getThingRows(ids, [thing.id], range, AggregationPeriod.raw, keys));
    if (!isCurrent()) return;
    if (rows.kind !== "done") return this.setState({ drawn: rows });
    const points = buildRawGraphSeries(rows.reply, [thing.id], keys)[thing.id] ?? {};
    const figures = keys.length === 1 ? summaryOf(points[keys[0]!] ?? []) : undefined;
    const graph = trendGraphOf(selected, points, thing, range);
    this.setState({ drawn: { kind: "done", reply: { graph, figures } } });
  };

  private renderGraph() {
    const { selected, drawn } = this.state;
    if (!selected) return <NoDataComponent text="No Data Found" />;
    if (!drawn) return <SkeletonRows />;
    if (drawn.kind !== "done") {
      return (
        <FailedNotice
          message="Failed to load data!"
          failure={drawn}
          onRetry={() => void this.selectParam(selected.key)}
        />
      );
    }
    const { graph, figures } = drawn.reply;
    return (
      <>
        {figures && <TrendSummary trend={figures} />}
        <SectionChart chart={{ ...graph.config, series: graph.series_data }} />
      </>
    );
  }

  override render() {
    const { selected } = this.state;
    return (
      <div className="trip-trends">
        <ParameterList
          trend={{ parameters: this.trends, selected, select: (key) => void this.selectParam(key) }}
        />
        <section className="klvr-card trip-stack">
          {selected && (
            <h3>
              <ParameterName parameter={selected} />
            </h3>
          )}
          {this.renderGraph()}
        </section>
      </div>
    );
  }
}
