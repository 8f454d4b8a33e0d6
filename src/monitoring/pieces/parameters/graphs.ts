import type { SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { plainText } from "@/kit/text/markup";
import { themeValue } from "@/kit/theme/brand";
import type { ParameterTrend, TrendParameter } from "./trend";

const defaults = defaultGraphData.graph_data.config;

/** The danger limits as lines across the graph, the upper one first. */
function limitLines({ upper, lower, unit }: TrendParameter) {
  const color = themeValue("--stopped");
  const surface = themeValue("--surface");
  return [upper, lower].flatMap((value) =>
    value === undefined
      ? []
      : {
          value,
          color,
          width: 1,
          zIndex: 5,
          // Away from the newest readings, and readable also where the graph passes behind it.
          label: {
            text: `${value} ${unit}`,
            align: "left",
            style: { color, fontSize: themeValue("--sizeCaption"), textOutline: `3px ${surface}` },
          },
        },
  );
}

export interface GraphLook {
  type: "area" | "line";
  title: string;
  height: number;
  timezone?: string;
  /** Readings are told apart by their seconds. */
  hasSeconds: boolean;
  per?: ParameterTrend["per"];
}

export const GRAPH_HEIGHT = 200;

/** The graph of one parameter; without any value there is nothing to draw. */
export function parameterGraph(
  parameter: TrendParameter,
  points: readonly SeriesPoint[],
  { type, title, height, timezone, hasSeconds, per }: GraphLook,
): GraphData {
  const { unit } = parameter;
  return {
    config: {
      ...defaults,
      timezone,
      chart: { ...defaults.chart, type, height, backgroundColor: "transparent" },
      plotOptions: { series: { ...defaults.plotOptions.series, marker: { radius: 1.5 } } },
      xAxis: { ...defaults.xAxis, title: { ...defaults.xAxis.title, text: title } },
      yAxis: {
        ...defaults.yAxis,
        title: { ...defaults.yAxis.title, text: per ? `${unit} per ${per}`.trim() : unit },
        plotLines: limitLines(parameter),
        // The limits are in sight, and values beyond them, too.
        softMin: parameter.lower && parameter.lower - 1,
        softMax: parameter.upper && parameter.upper + 1,
      },
      tooltip: {
        ...defaults.tooltip,
        valueDecimals: 2,
        valueSuffix: ` ${unit}`,
        xDateFormat: hasSeconds ? "%d-%m-%Y, %H:%M:%S" : "%d-%m-%Y, %H:%M",
      },
    },
    series_data: points.some(([, value]) => value !== null)
      ? [{ name: plainText(parameter.name), type, data: [...points] }]
      : [],
  };
}
