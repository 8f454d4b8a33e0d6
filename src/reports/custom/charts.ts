import {
  AggregationPeriod,
  type ParameterAttribute,
  type Thing,
  ThingCategoryId,
  type ThingDataRow,
  type ThingParameter,
  type TimeFormat,
} from "@/data/records";
import { buildAggregatedGraphSeries, type SeriesPoint } from "@/data/series";
import { userZone } from "@/data/time";
import type { GraphSeries } from "@/kit/charts/graph-data";
import type { ChartData } from "@/kit/report/description";
import { plainUnit } from "@/kit/text/plain-unit";
import { displayName } from "./catalogue";
import { type CustomReportOptions, windowOf } from "./options";
import { attributeOf, readingOf, RUN_TIME } from "./readings";

/** Of a parameter's line, and of the band between its extremes. */
const colours = [
  ["#7271d1", "#43429a"],
  ["#07adb1", "#07adb1"],
  ["#c973c2", "#a44a9c"],
  ["#f28f3d", "#f4801f"],
  ["#e07575", "#c14040"],
  ["#9ad8e3", "#6fccdd"],
  ["#97e8d4", "#61c3ab"],
  ["#85d6a2", "#56bc7b"],
  ["#f0e967", "#e2da3e"],
  ["#80f24b", "#41ce00"],
  ["#d46846", "#aa4728"],
  ["#c1db5e", "#b3d23c"],
  ["#b87a40", "#a0632a"],
  ["#8e75bd", "#7156a3"],
  ["#59739c", "#3d577f"],
  ["#f25a73", "#ee3352"],
] as const;

const coloursOf = (place: number) => colours[place % colours.length]!;

export interface ChartSource {
  thing: Thing;
  parameters: ThingParameter[];
  /** The thing's, oldest first. */
  rows: ThingDataRow[];
  options: CustomReportOptions;
  time_format: TimeFormat;
}

/** Spans the whole range, and breaks where the thing was silent. */
function rawPoints({ thing, rows, options }: ChartSource, key: string): SeriesPoint[] {
  const longestSilence = thing.category === ThingCategoryId.environmentStation ? 70 : 300;
  const points: SeriesPoint[] = [[options.from_time * 1000, null]];
  rows.forEach((row, place) => {
    const value = readingOf(row, key);
    points.push([row.time * 1000, Number.isNaN(value) ? null : value]);
    const isGap = (rows[place + 1]?.time ?? 0) - row.time > longestSilence;
    if (isGap) points.push([(row.time + longestSilence) * 1000, null]);
  });
  points.push([options.upto_time * 1000, null]);
  return points;
}

/** The platform's intervals begin where its rows do, wherever the range begins. One by day begins with a day. */
function firstSlot({ rows: [first], options: { from_time, tinterval } }: ChartSource) {
  if (!first || tinterval === AggregationPeriod.day) return from_time;
  return first.time - Math.max(0, Math.floor((first.time - from_time) / tinterval)) * tinterval;
}

/** Of every interval, also of those in which the thing was silent. */
export function slotPoints(source: ChartSource, key: string, attribute: ParameterAttribute): SeriesPoint[] {
  const { thing, rows, options } = source;
  const { tinterval } = options;
  const window = [firstSlot(source), windowOf(options, tinterval)[1] + 1, tinterval] as const;
  return buildAggregatedGraphSeries(rows, [thing.id], [key], ...window, attributeOf(key, attribute))[
    thing.id
  ]![key]!;
}

const pointsOf = (source: ChartSource, key: string) =>
  source.options.dtype === "raw" ? rawPoints(source, key) : slotPoints(source, key, "avg");

const unitOf = ({ key, unit }: ThingParameter) => (key === RUN_TIME ? "Seconds" : plainUnit(unit));

function chartFrame({ options: { dtype, tinterval, graph_view }, time_format }: ChartSource): ChartData {
  const isTwelveHours = time_format === "12_hr";
  const clock = `${isTwelveHours ? "%l" : "%H"}:%M`;
  const hasTime = tinterval < AggregationPeriod.day;
  const hasTimeOnAxis =
    dtype === "raw" || (graph_view === "one" ? hasTime : tinterval === AggregationPeriod.hour);
  const time = `, ${clock}${dtype === "raw" ? ":%S" : ""}${isTwelveHours ? " %p" : ""}`;
  return {
    timezone: userZone(),
    chart: { type: "area", height: 300, zooming: { type: "x" } },
    xAxis: {
      type: "datetime",
      crosshair: true,
      tickPixelInterval: 100,
      // With many scales the chart is first laid out with hardly any room for it.
      title: { text: "Date Time", style: { whiteSpace: "nowrap" } },
      // In one line a phone has room for a single one.
      labels: { rotation: 0, format: hasTimeOnAxis ? `{value:%e %b,<br>${clock}}` : "{value:%e %b}" },
      // Several ticks within a day would all read the same.
      minTickInterval: hasTimeOnAxis ? undefined : AggregationPeriod.day * 1000,
    },
    tooltip: { shared: true, valueDecimals: 2, xDateFormat: `%A, %B %d${hasTime ? time : ""}` },
    plotOptions: { area: { fillOpacity: 0.2 }, series: { lineWidth: 1.5, marker: { radius: 2 } } },
  };
}

/** More axes than these leave no room for the lines. The others still scale theirs. */
const MOST_AXES = 8;
const AXES_ON_A_PHONE = 3;

function oneChart(source: ChartSource): ChartData {
  const { parameters } = source;
  const frame = chartFrame(source);
  const onPhone = { yAxis: parameters.map((_, place) => ({ visible: place < AXES_ON_A_PHONE })) };
  return {
    ...frame,
    chart: { ...frame.chart, height: 380 },
    legend: { maxHeight: 120 },
    yAxis: parameters.map((parameter, place) => ({
      title: { text: unitOf(parameter) },
      showEmpty: false,
      visible: place < MOST_AXES,
    })),
    responsive: { rules: [{ condition: { maxWidth: 500 }, chartOptions: onPhone }] },
    // Fills would lie over each other until no line is seen.
    series: parameters.map((parameter, place) => ({
      type: "line",
      name: parameter.name,
      color: coloursOf(place)[0],
      yAxis: place,
      tooltip: { valueSuffix: ` ${unitOf(parameter)}` },
      data: pointsOf(source, parameter.key),
    })),
  };
}

function seriesOf(source: ChartSource, parameter: ThingParameter, place: number): GraphSeries[] {
  const { key } = parameter;
  const [color, bandColour] = coloursOf(place);
  const line = { color, data: pointsOf(source, key) };
  if (source.options.dtype === "raw") return [{ ...line, type: "area", name: displayName(parameter) }];
  const highest = slotPoints(source, key, "max");
  return [
    { ...line, type: key === "aqi" ? "area" : "line", name: "Avg", zIndex: 1 },
    {
      type: "arearange",
      name: "Min-max range",
      color: bandColour,
      lineWidth: 0,
      fillOpacity: 0.3,
      zIndex: 0,
      marker: { enabled: false },
      data: slotPoints(source, key, "min").map(([time, lowest], slot) => [time, lowest, highest[slot]![1]]),
    },
  ];
}

/** One for all parameters, or one for each. */
export function chartsOf(source: ChartSource): ChartData[] {
  const { parameters, options } = source;
  if (parameters.length === 0) return [];
  if (options.graph_view === "one") return [oneChart(source)];
  const frame = chartFrame(source);
  return parameters.map((parameter, place) => ({
    ...frame,
    title: { text: displayName(parameter) },
    yAxis: { title: { text: unitOf(parameter) } },
    tooltip: { ...frame.tooltip, valueSuffix: ` ${unitOf(parameter)}` },
    series: seriesOf(source, parameter, place),
  }));
}
