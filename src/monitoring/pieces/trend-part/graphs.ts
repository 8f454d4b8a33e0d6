import { figureText, parameterOf } from "@/data/generator-figures";
import { getParamDisplayName } from "@/data/parameters";
import { AggregationPeriod, type Thing } from "@/data/records";
import { inHours, type SeriesPoint } from "@/data/series";
import { formatDuration } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { timeGraph, type TimeGraphLook } from "@/kit/charts/time-graph";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { plainText } from "@/kit/text/markup";
import { plainUnit } from "@/kit/text/plain-unit";
import { themeValue } from "@/kit/theme/brand";
import { seriesOfStates } from "../on-off";
import type { TrendChart, TrendSeries } from "./description";

const { yAxis, legend } = defaultGraphData.graph_data.config;

const unitOf = (thing: Thing, { key, isDuration }: TrendSeries) =>
  isDuration ? "Hrs" : plainUnit(parameterOf(thing, key)?.unit);

/** What follows a dash in a parameter's name tells where it is measured. */
const nameOf = (thing: Thing, { key, name }: TrendSeries) =>
  name ?? plainText(getParamDisplayName(key, thing.parameters) ?? "").split(" - ")[0]!;

/** An average of states, such as that of a day, tells for how much of the time they were on. */
function stateText(words: NonNullable<TrendSeries["words"]>, value: number) {
  const isShare = value > 0 && value < 1;
  return isShare ? figureText(100 * value, "%") : words[value === 1 ? 1 : 0];
}

function tooltipOf(thing: Thing, series: TrendSeries) {
  const { words, isDuration } = series;
  if (!words && !isDuration) return { valueSuffix: ` ${unitOf(thing, series)}` };
  const name = isDuration ? "Runhour" : nameOf(thing, series);
  const text = (value: number) =>
    words ? stateText(words, value) : `${formatDuration(Math.round(value * 3600))} Hrs`;
  return {
    pointFormatter(this: { y: number }) {
      return `<tr><td>${name}: </td><td><b>&nbsp;${text(this.y)}</b></td></tr>`;
    },
  };
}

function axesOf(thing: Thing, { series, max }: TrendChart) {
  const first = series[0]!;
  const axis = (text = "") => ({ ...yAxis, offset: 0, title: { text, style: { fontSize: "10px" } } });
  const { words } = first;
  if (words) {
    const formatter = ({ value }: { value: number }) => words[value];
    return { ...axis(), min: 0, max: 1, tickPositions: [0, 1], labels: { ...yAxis.labels, formatter } };
  }
  if (!first.axis) return { ...axis(unitOf(thing, first)), max };
  return series.map((one, place) => ({ ...axis(one.axis), opposite: place > 0 }));
}

/** Names and units are the thing's own: another thing may measure the same key in other units. */
export function trendGraph(
  thing: Thing,
  chart: TrendChart,
  points: Record<string, SeriesPoint[] | undefined>,
  look: Pick<TimeGraphLook, "title" | "height" | "timezone">,
): GraphData {
  const series = chart.series.map((one, place) => {
    const data = points[one.key] ?? [];
    return {
      name: nameOf(thing, one),
      type: one.kind === "sum" ? "column" : "area",
      color: themeValue(one.kind === "sum" && place === 0 ? "--series1" : "--series2"),
      data: one.isDuration ? inHours(data) : [...data],
      yAxis: one.axis ? place : 0,
      tooltip: tooltipOf(thing, one),
      ...(one.words && seriesOfStates(data)),
    };
  });
  const hasLegend = series.length > 1;
  const height = look.height + (hasLegend ? 60 : 0) + (look.title ? 16 : 0);
  const isOneDay = series.every(({ data }) => data.length === 1);
  const minTickInterval = isOneDay ? AggregationPeriod.day * 1000 : undefined;
  return timeGraph({ ...look, height, xDateFormat: "%A, %b %d, %H:%M", minTickInterval }, series, {
    yAxis: axesOf(thing, chart),
    legend: { ...legend, enabled: hasLegend, margin: 0, padding: 4 },
  });
}
