import type { SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import { timeGraph } from "@/kit/charts/time-graph";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { onOffLabel, onOffText } from "../../pieces/on-off";

const defaults = defaultGraphData.graph_data.config;

export interface StationGraphLook {
  /** Of the values, where the pointer is. */
  name: string;
  unit?: string;
  height: number;
  /** What stands beside the value axis. */
  axis?: string;
  /** The values are states: 1 is on. */
  isState?: boolean;
}

const states = {
  yAxis: {
    ...defaults.yAxis,
    min: 0,
    max: 1,
    tickInterval: 1,
    labels: { ...defaults.yAxis.labels, formatter: onOffLabel },
  },
  tooltip: {
    ...defaults.tooltip,
    pointFormatter(this: { y?: number | null }) {
      return `Status: ${onOffText(this.y).toUpperCase()}`;
    },
  },
};

/** The last day of one reading. */
export function stationGraph(
  { name, unit = "", height, axis = "", isState }: StationGraphLook,
  points: readonly SeriesPoint[],
  timezone?: string,
): GraphData {
  const series = {
    type: "area",
    name,
    data: [...points],
    step: isState && "left",
    marker: { enabled: false },
  };
  const yAxis = { ...defaults.yAxis, title: { ...defaults.yAxis.title, text: axis } };
  return timeGraph(
    { title: "", unit, height, timezone, xDateFormat: "%A, %e %B, %H:%M:%S" },
    [series],
    isState ? states : { yAxis },
  );
}
