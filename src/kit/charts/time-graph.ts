import { defaultGraphData } from "@/kit/defaults/graph-data";
import type { GraphConfig, GraphData, GraphSeries } from "./graph-data";

const defaults = defaultGraphData.graph_data.config;

export interface TimeGraphLook {
  /** What stands below the time axis. */
  title: string;
  /** Of all values. */
  unit?: string;
  height: number;
  timezone?: string;
  /** How the time of a value is written, in the charting kit's notation. */
  xDateFormat?: string;
  /** The same for a label of the time axis, in braces; without it the scale decides. */
  timeLabel?: string;
  /** How a label of the value axis is written. */
  valueLabel?: string;
  /** In milliseconds. Without it a single day's value stands over a time of day. */
  minTickInterval?: number;
}

type Point = readonly [time: number, value: number | null];

const hasValue = (series: GraphSeries) =>
  "data" in series && (series.data as Point[]).some(([, value]) => value !== null);

/** Values over time, the way all pages draw them. Without any value there is nothing to draw. */
export function timeGraph(
  { title, unit = "", height, timezone, xDateFormat, timeLabel, valueLabel, minTickInterval }: TimeGraphLook,
  series: readonly GraphSeries[],
  others?: GraphConfig,
): GraphData {
  return {
    config: {
      ...defaults,
      timezone,
      chart: { ...defaults.chart, height, backgroundColor: "transparent" },
      plotOptions: { series: { ...defaults.plotOptions.series, marker: { radius: 1.5 } } },
      xAxis: {
        ...defaults.xAxis,
        ...(minTickInterval && { minTickInterval }),
        title: { ...defaults.xAxis.title, text: title },
        labels: { ...defaults.xAxis.labels, format: timeLabel },
      },
      yAxis: {
        ...defaults.yAxis,
        title: { ...defaults.yAxis.title, text: unit },
        labels: { ...defaults.yAxis.labels, format: valueLabel },
      },
      tooltip: { ...defaults.tooltip, valueDecimals: 2, valueSuffix: ` ${unit}`, xDateFormat },
      ...others,
    },
    series_data: series.some(hasValue) ? series : [],
  };
}
