import { buildAggregatedGraphSeries, inHours, type SeriesByThing, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { momentsGraph } from "../clock";
import type { Days } from "../days";
import { drawnReadings } from "../readings";
import { runGraph, runHoursTooltip } from "../run-graphs";
import type { SectionProps } from "../section-props";
import { energyCounters, type GeneratorTrend } from "./offered";

export interface TrendSubject extends Pick<SectionProps, "thing" | "clock"> {
  trend: GeneratorTrend;
}

const DAY = 86_400;
const HEIGHT = 180;

/** The phases lie close to each other: areas would cover one another. */
const typeOf = ({ lines }: GeneratorTrend) => (lines.length > 1 ? "line" : "area");
const legendOf = ({ lines }: GeneratorTrend) => ({ legend: { enabled: lines.length > 1 } });

const valuesOf = ({ runTime }: GeneratorTrend, points: SeriesPoint[]) => ({
  data: runTime === "seconds" ? inHours(points) : points,
  ...(runTime && { tooltip: runHoursTooltip("Hrs") }),
});

export const readingKeysOf = ({ lines, showsState }: GeneratorTrend) =>
  showsState ? ["mc_st"] : lines.map(({ key }) => key);

export const dailyKeysOf = ({ lines, dailyKey }: GeneratorTrend) => lines.map(({ key }) => dailyKey ?? key);

export function readingsGraph(
  { trend, thing, clock }: TrendSubject,
  readings: SeriesByThing,
  range: TimeRange,
  title = "24 Hour raw trend",
) {
  const look = { title, unit: trend.unit, height: HEIGHT, clock };
  if (trend.showsState) return runGraph(drawnReadings(readings, thing, "mc_st", range), look, "DG");
  return momentsGraph(
    { ...look, day: "%A, %B %d, " },
    trend.lines.map(({ key, ...line }) => ({
      ...line,
      // An area begins at 0: what a meter counts in a day is nothing beside all that it has counted.
      type: energyCounters.includes(key) ? "line" : typeOf(trend),
      ...valuesOf(trend, drawnReadings(readings, thing, key, range)),
    })),
    legendOf(trend),
  );
}

export function daysGraph({ trend, thing, clock }: TrendSubject, { rows, range }: Days, title = "Date") {
  const keys = dailyKeysOf(trend);
  const attribute = trend.isSummed ? "sum" : "avg";
  const series = buildAggregatedGraphSeries(rows, [thing.id], keys, ...range, DAY, attribute)[thing.id];
  return timeGraph(
    { title, unit: trend.unit, height: HEIGHT, timezone: clock.timezone, xDateFormat: "%d %b %Y" },
    trend.lines.map(({ key: _, ...line }, place) => ({
      ...line,
      type: trend.isColumns ? "column" : typeOf(trend),
      ...valuesOf(trend, series?.[keys[place]!] ?? []),
    })),
    legendOf(trend),
  );
}
