import { formatDuration, userZone } from "@/data/time";
import type { ChartData } from "@/kit/report/description";

/** The start of a day in milliseconds, and its value. */
export type DayPoint = [time: number, value: number | null];

interface Axis {
  title: { text: string };
  labels?: { format: string };
}

/** A quantity day by day, as charts draw it. */
export interface Trend {
  series: { name: string; type: "column" | "line"; [option: string]: unknown };
  axis: Axis;
  isEmpty?: boolean;
}

const DAY = 86_400_000;
const pointFormat = (value: string) =>
  `<span style="color:{series.color}">{series.name}</span>: <b>${value}</b><br/>`;

export const hoursAndMinutes = (seconds: number, unit: string) => `${formatDuration(seconds)} ${unit}`;

/** Of seconds. Each point brings its own text, since a description holds no functions. */
export const runTrend = (points: DayPoint[], unit: string): Trend => ({
  series: {
    name: "Runhour",
    type: "column",
    color: "#f19317",
    keys: ["x", "y", "custom.text"],
    data: points.map(([time, seconds]) => [time, (seconds ?? 0) / 3600, hoursAndMinutes(seconds ?? 0, unit)]),
    tooltip: { pointFormat: pointFormat("{point.custom.text}") },
  },
  axis: { title: { text: unit } },
});

const amountTrend =
  (look: Trend["series"]) =>
  (data: DayPoint[], unit: string): Trend => ({
    series: { ...look, data, tooltip: { pointFormat: pointFormat(`{point.y:.2f} ${unit}`) } },
    axis: { title: { text: unit }, labels: { format: "{value:.2f}" } },
    isEmpty: data.every(([, value]) => value === null),
  });

export const fuelTrend = amountTrend({ name: "Fuel Consumption", type: "column", color: "#7686a1B3" });
export const energyTrend = amountTrend({ name: "Energy Generation", type: "line", color: "#000" });

const overDays = (height: number, title = "") => ({
  timezone: userZone(),
  chart: { height, zooming: { type: "x" }, spacing: [10, 4, 4, 4] },
  xAxis: { type: "datetime", minTickInterval: DAY, title: { text: title } },
  tooltip: { shared: true, xDateFormat: "%A, %b %d, %Y" },
  plotOptions: {
    series: { animation: false },
    column: { borderRadius: 1, groupPadding: 0.1, pointPadding: 0 },
    // A day between two gaps has no line.
    line: { marker: { enabled: true, symbol: "circle", radius: 2 }, lineWidth: 1.5 },
  },
});

export const trendChart = ({ series, axis, isEmpty }: Trend): ChartData => ({
  ...overDays(140),
  ...(isEmpty && { subtitle: { text: "No Data Found", floating: true, align: "center", y: 50 } }),
  yAxis: { ...axis, min: 0, tickPixelInterval: 40 },
  legend: { enabled: false },
  series: [series],
});

/** An axis without values has only its unit, which would seem to belong to the scale beside it. */
const hasAxis = (trend: Trend, trends: Trend[], most?: number) =>
  trends
    .filter(({ isEmpty }) => !isEmpty)
    .slice(0, most)
    .includes(trend);

/** Run time on the left axis, each of the others on one of its own on the right. */
export const combinedChart = (title: string, trends: Trend[]): ChartData => ({
  ...overDays(260, title),
  yAxis: trends.map((trend, place) => ({
    visible: hasAxis(trend, trends),
    title: { text: trend.axis.title.text === "Hrs" ? "Hr" : trend.axis.title.text },
    labels: { format: "{value}" },
    min: 0,
    ...(place > 0 && { opposite: true, gridLineWidth: 0 }),
  })),
  legend: { enabled: trends.length > 1, margin: 4 },
  // In less room three axes would leave none for the days.
  responsive: {
    rules: [
      {
        condition: { maxWidth: 300 },
        chartOptions: { yAxis: trends.map((trend) => ({ visible: hasAxis(trend, trends, 2) })) },
      },
    ],
  },
  series: trends.map(({ series }, yAxis) => ({ ...series, yAxis })),
});
