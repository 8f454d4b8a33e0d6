import { maxBy, mean, minBy, sortBy, sum, sumBy, uniqBy } from "es-toolkit";
import { Values } from "@/data/days";
import { figureText, parameterOf } from "@/data/generator-figures";
import { numberOf, wholeOf } from "@/data/lenient";
import { checkOfflineOnlineStatus, type Connectivity } from "@/data/live";
import { AggregationPeriod, RunStatus, type Thing, type ThingDataRow } from "@/data/records";
import {
  buildAggregatedGraphSeries,
  wholePeriods,
  type SeriesByThing,
  type SeriesPoint,
} from "@/data/series";
import type { MakeNames } from "@/data/things";
import { plainUnit } from "@/kit/text/plain-unit";
import { paramRanges, type FlowPeriod } from "./ranges";

/** The volume that has flowed. */
export const VOLUME = "t_flow";

export const flowUnitOf = (things: readonly Thing[]) =>
  plainUnit(things.map((thing) => parameterOf(thing, VOLUME)).find(Boolean)?.unit);

/** The platform's word on the connection goes first; a meter without a machine is simply on. */
export function runStatusOf(thing: Thing, offlineArray: readonly Connectivity[]): string {
  const machine = parameterOf(thing, "mc_st");
  const own = machine ? String(Math.trunc(numberOf(machine.value)) || 0) : RunStatus.running;
  return checkOfflineOnlineStatus(offlineArray, own, thing.id);
}

/** "Today's", and "Last 30 days'". */
const ownerOf = (title: string) => `${title}${title.endsWith("s") ? "'" : "'s"}`;

/** A volume of nothing counts as none, except on average. */
const volumeText = (volume: number | undefined) => figureText(volume || undefined);

/** Of each meter and each hour or day, whichever meters the graph below is narrowed to. */
export function kpiData(rows: readonly ThingDataRow[], { selectedDateRange, aggrPeriod }: FlowPeriod) {
  const volumes = rows.flatMap(({ parameter_values }) => new Values(parameter_values).sum(VOLUME) ?? []);
  const whose = selectedDateRange === "custom" ? "" : ownerOf(paramRanges[selectedDateRange].title);
  const each = aggrPeriod === AggregationPeriod.hour ? "Hourly, per meter" : "Daily, per meter";
  return [
    { name: `${whose} Consumption`, value: volumeText(sum(volumes)) },
    { name: `Average Consumption (${each})`, value: figureText(mean(volumes)) },
    { name: `Maximum Consumption (${each})`, value: volumeText(maxBy(volumes, Number)) },
    { name: `Minimum Consumption (${each})`, value: volumeText(minBy(volumes, Number)) },
  ];
}

export const flowVolumeData = (
  rows: readonly ThingDataRow[],
  things: readonly Thing[],
  { window, aggrPeriod }: FlowPeriod,
) =>
  buildAggregatedGraphSeries(
    rows,
    things.map(({ id }) => id),
    [VOLUME],
    ...wholePeriods(window, aggrPeriod),
    aggrPeriod,
    "sum",
  );

/** The chosen meters, or all, added up bucket by bucket; a bucket of which none has a value stays empty. */
export function summedVolume(series: SeriesByThing, chosen: readonly number[]): SeriesPoint[] {
  const buckets = new Map<number, number | null>();
  for (const id of chosen.length > 0 ? chosen : Object.keys(series).map(Number)) {
    for (const [time, value] of series[id]?.[VOLUME] ?? []) {
      const before = buckets.get(time) ?? null;
      buckets.set(time, value === null ? before : (before ?? 0) + value);
    }
  }
  return [...buckets];
}

export type AssetOrder = "top_ten_assets" | "last_ten_assets";

/** All meters, whatever the order is called; one that was silent has a bar of 0. */
export function volumeByMeter(series: SeriesByThing, things: readonly Thing[], order?: AssetOrder) {
  const meters = sortBy(things, ["id"]).map(({ id, name }) => ({
    name,
    total: sumBy(series[id]?.[VOLUME] ?? [], ([, value]) => value ?? 0),
  }));
  const direction = order === "top_ten_assets" ? -1 : 1;
  return order ? sortBy(meters, [({ total }) => direction * total]) : meters;
}

export const comparisons = {
  "=": (one, other) => one === other,
  ">": (one, other) => one > other,
  "<": (one, other) => one < other,
  ">=": (one, other) => one >= other,
  "<=": (one, other) => one <= other,
} satisfies Record<string, (one: number, other: number) => boolean>;

export type Operator = keyof typeof comparisons;

/** How many meters there are of each make, among those of the wanted capacity; a make without a name stands as it is stored. */
export function makesOf(
  things: readonly Thing[],
  operator: Operator,
  capacity: string,
  names: MakeNames = {},
) {
  const counts = new Map<string, number>();
  for (const { thing_details } of uniqBy(things, ({ id }) => id)) {
    if (capacity && !comparisons[operator](wholeOf(thing_details?.capacity), wholeOf(capacity))) continue;
    const make = thing_details?.make || "Unknown";
    counts.set(make, (counts.get(make) ?? 0) + 1);
  }
  return [...counts].map(([make, count]) => ({ name: names[make] ?? make, count }));
}
