import { useMemo } from "react";
import { AntSpin } from "@/kit/controls/AntSpin";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { graphPoints, liveValue, silenceOf } from "../../pieces/parameters/figures";
import { GRAPH_HEIGHT, parameterGraph } from "../../pieces/parameters/graphs";
import { countsQuarterHours } from "../../pieces/parameters/offered";
import { ParameterList } from "../../pieces/parameters/ParameterList";
import { GraphHead } from "./GraphHead";
import { QuarterHours } from "./QuarterHours";
import { TrendRanges } from "../../pieces/parameters/TrendRanges";
import { TrendSummary } from "../../pieces/parameters/TrendSummary";
import "./parameter-view.css";

function Graph({ trend, thing, page }: TrendViewProps) {
  const { selected, points, window, period, per, isLoading, failure } = trend;
  const { timezone } = page.user_preferences;
  // Only another list of points draws the chart anew.
  const graph = useMemo(
    () =>
      selected &&
      parameterGraph(selected, graphPoints(points, window, period, silenceOf(thing)), {
        type: "area",
        title: "Date & Time",
        height: GRAPH_HEIGHT,
        hasSeconds: period === 0,
        per,
        timezone,
      }),
    [selected, points, window, period, per, thing, timezone],
  );
  if (!graph) return null;
  if (isLoading) return <AntSpin className="parameter-graph-loading" />;
  if (failure) {
    return <FailedNotice message="The graph could not be loaded." failure={failure} onRetry={trend.retry} />;
  }
  return <GraphHighcharts key={trend.chartKey} graphData={graph} />;
}

function GraphSection(props: TrendViewProps) {
  const { trend, row } = props;
  const { selected, hasReadings } = trend;
  return (
    <>
      {selected && hasReadings && <GraphHead parameter={selected} value={liveValue(row, selected.key)} />}
      <TrendRanges trend={trend} />
      <TrendSummary trend={trend} />
      <Graph {...props} />
    </>
  );
}

/** What a thing measures, and the graph of the chosen parameter. */
export function ParameterView(props: TrendViewProps) {
  const { trend, row, thing, page, isOneParameter } = props;
  if (trend.parameters.length === 0) {
    return <p className="parameter-view-empty klvr-card">This thing has no parameters to show.</p>;
  }
  return (
    <div className="parameter-view">
      {!isOneParameter && <ParameterList trend={trend} valueNow={(key) => liveValue(row, key)} />}
      <section className="parameter-graph klvr-card" aria-label="Graph">
        <LazyPart name="The graph" waiting={<SkeletonRows />}>
          {countsQuarterHours(thing, page.vendor_id) ? (
            <QuarterHours {...props} />
          ) : (
            <GraphSection {...props} />
          )}
        </LazyPart>
      </section>
    </div>
  );
}
