import { figureText } from "@/data/generator-figures";
import type { SeriesPoint } from "@/data/series";
import { formatTime } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { harmlessText } from "@/kit/charts/harmless";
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

const stateAxis = {
  ...defaults.yAxis,
  min: 0,
  max: 1,
  tickInterval: 1,
  labels: { ...defaults.yAxis.labels, formatter: onOffLabel },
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
  const yAxis = isState ? stateAxis : { ...defaults.yAxis, title: { ...defaults.yAxis.title, text: axis } };
  const tooltip = {
    ...defaults.tooltip,
    formatter(this: { x: number; y: number }) {
      const value = isState
        ? `${name}: ${onOffText(this.y).toUpperCase()}`
        : `<b>${name}:</b> ${harmlessText(figureText(this.y, unit))}`;
      return `${formatTime(this.x / 1000, "dddd, Do MMMM, H:mm:ss")}<br/>${value}`;
    },
  };
  return timeGraph({ title: "", height, timezone }, [series], { yAxis, tooltip });
}
