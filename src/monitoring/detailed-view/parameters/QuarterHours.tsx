import { Component, createRef, type RefObject } from "react";
import { remember } from "@/data/remember";
import type { SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import type { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FifteenMinGraphSection } from "../sub-view";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { graphPoints, silenceOf, valueText } from "../../pieces/parameters/figures";
import { GRAPH_HEIGHT, parameterGraph } from "../../pieces/parameters/graphs";
import type { ParameterTrend, TrendParameter } from "../../pieces/parameters/trend";

type GraphRef = RefObject<GraphHighcharts | null>;

interface Extremes {
  /** Absent when the whole time is shown. */
  userMin?: number;
  userMax?: number;
  /** Absent when the user did nothing. */
  trigger?: string;
}

/** Both can show as little; by itself a graph of averages would stop earlier. */
const SHORTEST = 5 * 60_000;

/** Who looks closer at one graph sees the same time in the other. */
function withLinkedZoom({ config, series_data }: GraphData, other: GraphRef): GraphData | undefined {
  if (!series_data?.length) return undefined;
  const afterSetExtremes = ({ userMin, userMax, trigger }: Extremes) => {
    const chart = other.current?.chartRef.current;
    if (!trigger || !chart) return;
    // The way back takes the button of the other graph along.
    if (userMin === undefined) chart.zoomOut();
    else chart.xAxis[0]?.setExtremes(userMin, userMax, true, false);
  };
  const xAxis = { ...config?.xAxis, minRange: SHORTEST, events: { afterSetExtremes } };
  return { series_data, config: { ...config, xAxis } };
}

const readingsGraph = (
  parameter: TrendParameter,
  points: readonly SeriesPoint[],
  window: TimeRange,
  period: number,
  per: ParameterTrend["per"],
  silence: number,
  timezone: string | undefined,
  averages: GraphRef,
) =>
  withLinkedZoom(
    parameterGraph(parameter, graphPoints(points, window, period, silence), {
      type: "area",
      title: "Raw Trend",
      height: GRAPH_HEIGHT,
      hasSeconds: period === 0,
      per,
      timezone,
    }),
    averages,
  );

const averagesGraph = (
  parameter: TrendParameter,
  points: readonly SeriesPoint[],
  [from]: TimeRange,
  timezone: string | undefined,
  readings: GraphRef,
) => {
  // The newest that is over may lie before the chosen time, and is only told.
  const drawn = points.filter(([at]) => at >= from * 1000);
  const look = {
    type: "line" as const,
    title: "15 Min Average Trend",
    height: 150,
    hasSeconds: false,
    timezone,
  };
  return withLinkedZoom(parameterGraph(parameter, drawn, look), readings);
};

/** The two graphs of stations that are judged by averages over fifteen minutes. */
export class QuarterHours extends Component<TrendViewProps> {
  private readonly readingsRef: GraphRef = createRef();
  private readonly averagesRef: GraphRef = createRef();
  private readonly readings = remember(readingsGraph);
  private readonly averages = remember(averagesGraph);

  override render() {
    const { trend, thing, page } = this.props;
    const { selected, points, quarterHours, window, period, per } = trend;
    const { timezone } = page.user_preferences;
    if (!selected) return null;
    const measured = quarterHours.filter(([, value]) => value !== null);
    return (
      <FifteenMinGraphSection
        {...this.props}
        readings={this.readings(
          selected,
          points,
          window,
          period,
          per,
          silenceOf(thing),
          timezone,
          this.averagesRef,
        )}
        averages={this.averages(selected, quarterHours, window, timezone, this.readingsRef)}
        lastAverage={valueText(measured[measured.length - 1]?.[1])}
        readingsRef={this.readingsRef}
        averagesRef={this.averagesRef}
      />
    );
  }
}
