import { AggregationPeriod } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import { timeGraph } from "@/kit/charts/time-graph";

const volumeIn = (unit: string) => (unit ? `Flow Volume (${unit})` : "Flow Volume");

export function flowMeterVolumeGraphData(
  points: SeriesPoint[],
  period: number,
  unit: string,
  timezone?: string,
): GraphData {
  const xDateFormat = period === AggregationPeriod.hour ? "%d %b %H:%M" : "%d %b";
  const title = "Date & Time";
  return timeGraph(
    { title, unit, height: 220, timezone, xDateFormat },
    [{ type: "column", name: `Flow Volume ${unit}`, color: "#ebaa49", data: points }],
    {
      xAxis: {
        type: "datetime",
        title: { text: title },
        // Day and hour side by side would run into their neighbours on a phone.
        labels: {
          format: period === AggregationPeriod.hour ? "{value:%d %b}<br>{value:%H:%M}" : "{value:%d %b}",
        },
        minTickInterval: period * 1000,
      },
      yAxis: { title: { text: volumeIn(unit) }, lineWidth: 1 },
    },
  );
}

/** Pixels that the name of a meter needs, and those of the axis. */
const BAR_ROOM = 32;
const AXIS_ROOM = 60;

export const assetWiseFlowGraph = (
  meters: readonly { name: string; total: number }[],
  unit: string,
): GraphData => ({
  config: {
    chart: {
      type: "bar",
      height: Math.max(180, AXIS_ROOM + BAR_ROOM * meters.length),
      backgroundColor: "transparent",
    },
    title: { text: "" },
    legend: { enabled: false },
    xAxis: { categories: meters.map(({ name }) => name), labels: { style: { lineClamp: 2 } } },
    yAxis: { opposite: true, lineWidth: 1, min: 0, title: { text: volumeIn(unit) } },
    tooltip: { valueDecimals: 2, valueSuffix: ` ${unit}` },
  },
  series_data: [
    { type: "bar", name: volumeIn(unit), color: "#d28d66", data: meters.map(({ total }) => total) },
  ],
});

const sliceColours = [
  "#ff9212",
  "#748aff",
  "#6229db",
  "#3729db",
  "#ad37f5",
  "#3b9cf5",
  "#40e8ff",
  "#d6af4d",
  "#d68d21",
  "#fd8b84",
];

export const sliceColour = (place: number) => sliceColours[place % sliceColours.length];

export const makeWiseGraphdata = (makes: readonly { name: string; count: number }[]): GraphData => ({
  config: {
    chart: { type: "pie", height: 300, backgroundColor: "transparent" },
    title: { text: "" },
    legend: { enabled: false },
    tooltip: { pointFormat: "<b>{point.percentage:.1f}%</b>" },
    plotOptions: { pie: { innerSize: "50%", center: ["50%", "50%"], dataLabels: { enabled: false } } },
  },
  series_data: [
    {
      type: "pie",
      name: "Flowmeter Makes",
      data: makes.map(({ name, count }, place) => ({ name, y: count, color: sliceColour(place) })),
    },
  ],
});
