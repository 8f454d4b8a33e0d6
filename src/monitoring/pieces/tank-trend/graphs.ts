import type { ThingDataRow } from "@/data/records";
import type { TimeRange } from "@/data/time";
import { buildAggregatedGraphSeries, buildRawGraphSeries, type SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import { defaultGraphData } from "@/kit/defaults/graph-data";

const template = defaultGraphData.graph_data.config;
const levelColour = "#8fa6bd";
const usedColour = "#f58740";

const configOf = (title: string, timezone: string | undefined, hasLegend: boolean) => ({
  ...template,
  timezone,
  chart: { ...template.chart, height: 170, backgroundColor: "rgba(0,0,0,0)" },
  yAxis: { ...template.yAxis, title: { ...template.yAxis.title, text: title } },
  legend: { ...template.legend, enabled: hasLegend },
});

export const levelPoints = (rows: readonly ThingDataRow[], thing_id: number, [from, upto]: TimeRange) =>
  buildRawGraphSeries(rows, [thing_id], ["fuel"], from, upto)[thing_id]?.["fuel"] ?? [];

export const levelGraph = (points: readonly SeriesPoint[], timezone?: string): GraphData => ({
  config: configOf("Fuel Level", timezone, false),
  series_data:
    points.length > 0 ? [{ name: "Fuel Level", type: "area", data: [...points], color: levelColour }] : [],
});

/** What was used and filled, by the hour or by the day. */
export function changesGraph(
  rows: readonly ThingDataRow[],
  thing_id: number,
  [from, upto]: TimeRange,
  period: number,
  timezone?: string,
): GraphData {
  const keys = ["fuel_consumption", "fuel_filled"];
  const series = buildAggregatedGraphSeries(rows, [thing_id], keys, from, upto, period, "sum")[thing_id];
  const column = (key: string, name: string, color: string) => ({
    name,
    color,
    type: "column",
    data: series?.[key] ?? [],
  });
  return {
    config: configOf("Fuel", timezone, true),
    series_data:
      rows.length > 0
        ? [
            column("fuel_consumption", "Fuel Consumption", usedColour),
            column("fuel_filled", "Fuel Filled", levelColour),
          ]
        : [],
  };
}
