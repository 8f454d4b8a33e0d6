import { getThingRows } from "@/data/live";
import { AggregationPeriod, type Thing, type ThingParameter } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { isPhone } from "@/data/screen";
import {
  buildAggregatedGraphSeries,
  buildRawGraphSeries,
  wholePeriods,
  type SeriesPoint,
} from "@/data/series";
import { userZone, type TimeRange } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { plainText } from "@/kit/text/markup";
import { graphPoints, silenceOf, summaryOf } from "@/monitoring";

/** All parameters that may be chosen, over one window: another choice needs no request. */
export interface Trends {
  window: TimeRange;
  period: number;
  series: Partial<Record<string, SeriesPoint[]>>;
}

/** One for each place in the choice, which ends with them. */
const colours = ["#7271d1", "#07adb1", "#c973c2", "#f28f3d", "#e07575"];
export const MOST_COMPARED = colours.length;

const A_WEEK = 604_800;

export async function loadTrends(
  ids: ClientApplication,
  thing_id: number,
  keys: string[],
  [from, upto]: TimeRange,
): Promise<Trends> {
  const isDaily = upto - from > A_WEEK;
  const period = isDaily ? AggregationPeriod.day : AggregationPeriod.raw;
  const window = wholePeriods([from, upto], period);
  const things = keys.length > 0 ? [thing_id] : [];
  const rows = await getThingRows(ids, things, window, period, keys, isDaily ? ["avg"] : []);
  const series = isDaily
    ? buildAggregatedGraphSeries(rows, things, keys, ...window, period, "avg")
    : buildRawGraphSeries(rows, things, keys);
  return { window, period, series: series[thing_id] ?? {} };
}

export function summaryWithUnit({ series }: Trends, parameter?: ThingParameter) {
  const { average, minimum, maximum } = summaryOf((parameter && series[parameter.key]) ?? []);
  const withUnit = (value: string) => `${value} ${plainText(parameter?.unit ?? "")}`.trimEnd();
  return {
    average: withUnit(average),
    minimum: { value: withUnit(minimum.value), time: 0 },
    maximum: { value: withUnit(maximum.value), time: 0 },
  };
}

/** Each parameter has an axis of its own, in its colour. */
export function comparisonGraph(
  { window, period, series }: Trends,
  chosen: readonly ThingParameter[],
  thing: Thing,
) {
  // More titles would leave a phone no room for the lines; the legend names them.
  const hasTitles = chosen.length <= 2 || !isPhone();
  return timeGraph(
    { title: "Date & Time", height: chosen.length > 1 ? 360 : 280, timezone: userZone() },
    chosen.map(({ key, name, unit = "" }, place) => ({
      name: plainText(name),
      type: "area",
      data: graphPoints(series[key] ?? [], window, period, silenceOf(thing)),
      color: colours[place],
      fillOpacity: 0.3 / chosen.length,
      marker: { enabled: period > 0 },
      threshold: null,
      yAxis: place,
      tooltip: { valueSuffix: ` ${unit}` },
    })),
    {
      legend: { enabled: true },
      yAxis: chosen.map(({ name, unit }, place) => ({
        title: { text: hasTitles ? `${name}${unit ? ` (${unit})` : ""}` : "" },
        labels: { format: "{value}", distance: 4 },
        lineWidth: 2,
        lineColor: colours[place],
        opposite: place % 2 === 1,
      })),
    },
  );
}
