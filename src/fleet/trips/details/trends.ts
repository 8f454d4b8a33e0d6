import { listOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import { engineKeys } from "@/data/things";
import { type TimeRange, userZone } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { plainText } from "@/kit/text/markup";
import { type GeneratorTrend, generatorTrends, graphPoints, silenceOf } from "@/monitoring";
import { GENERATOR } from "../kinds";

/** A parameter, or the same quantity of all phases. */
export interface TripTrend extends Pick<GeneratorTrend, "key" | "name" | "unit" | "lines"> {
  /** Of its values; a group of phases has none beside its name. */
  valueUnit: string;
}

export function tripTrendsOf(thing: Thing | undefined): TripTrend[] {
  if (thing?.category === GENERATOR) {
    return generatorTrends(thing).map(({ key, name, unit, lines }) => ({
      key,
      name,
      lines,
      unit: lines[0]?.key === key ? unit : "",
      valueUnit: unit,
    }));
  }
  return listOf(thing?.parameters)
    .filter(({ key }) => engineKeys.includes(key))
    .map(({ key, name = key, unit = "" }) => ({
      key,
      name,
      lines: [{ key, name: plainText(name) }],
      unit: plainText(unit),
      valueUnit: plainText(unit),
    }));
}

export type PointsByKey = Partial<Record<string, SeriesPoint[]>>;

export const trendGraphOf = (
  { lines, valueUnit }: TripTrend,
  points: PointsByKey,
  thing: Thing,
  range: TimeRange,
) =>
  timeGraph(
    {
      title: "Date & Time",
      unit: valueUnit,
      height: 320,
      timezone: userZone(),
      xDateFormat: "%d-%m-%Y, %H:%M",
    },
    lines.flatMap(({ key, name, color = "#4268A757", tooltip }) => {
      const measured = points[key] ?? [];
      const data = graphPoints(measured, range, 0, silenceOf(thing));
      // The phases lie close to each other: areas would cover one another.
      const type = lines.length > 1 ? "line" : "area";
      return measured.length > 0 ? [{ name, color, type, data, tooltip }] : [];
    }),
    { legend: { enabled: lines.length > 1 } },
  );
