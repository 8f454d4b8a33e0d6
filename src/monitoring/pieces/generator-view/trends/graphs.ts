import { energyKeyOf } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import { buildAggregatedGraphSeries, type SeriesByThing } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { drawnReadings } from "../readings";
import type { GeneratorTrend } from "./offered";

const DAY = 86_400;
const HEIGHT = 180;

/** Quantities that grow by the day; of all others the day's average counts. */
const summed = ["enrg", "calculated_energy", "mt_energy", "fuel_consumption"];
const asColumns = [...summed, "fuel", "ga_energy", "gr_energy", "ma_energy", "mr_energy"];

/** The phases lie close to each other: areas would cover one another. */
const typeOf = ({ lines }: GeneratorTrend) => (lines.length > 1 ? "line" : "area");
const legendOf = ({ lines }: GeneratorTrend) => ({ legend: { enabled: lines.length > 1 } });

export const readingsGraph = (
  trend: GeneratorTrend,
  readings: SeriesByThing,
  range: TimeRange,
  thing: Thing,
  timezone: string | undefined,
) =>
  timeGraph(
    { title: "24 Hour raw trend", unit: trend.unit, height: HEIGHT, timezone, xDateFormat: "%H:%M" },
    trend.lines.map(({ key, ...line }) => ({
      ...line,
      type: typeOf(trend),
      data: drawnReadings(readings, thing, key, range),
    })),
    legendOf(trend),
  );

/** Where the platform adds up a generator's energy itself, the days are those of that sum. */
export const dailyKeyOf = (key: string, thing: Thing) => (key === "enrg" ? energyKeyOf(thing) : key);

export function daysGraph(
  trend: GeneratorTrend,
  rows: readonly ThingDataRow[],
  range: TimeRange,
  thing: Thing,
  timezone: string | undefined,
) {
  const keys = trend.lines.map(({ key }) => dailyKeyOf(key, thing));
  const attribute = summed.includes(trend.key) ? "sum" : "avg";
  const series = buildAggregatedGraphSeries(rows, [thing.id], keys, ...range, DAY, attribute)[thing.id];
  return timeGraph(
    { title: "Date", unit: trend.unit, height: HEIGHT, timezone, xDateFormat: "%d %b %Y" },
    trend.lines.map(({ key: _, ...line }, place) => ({
      ...line,
      type: asColumns.includes(trend.key) ? "column" : typeOf(trend),
      data: series?.[keys[place]!] ?? [],
    })),
    legendOf(trend),
  );
}
