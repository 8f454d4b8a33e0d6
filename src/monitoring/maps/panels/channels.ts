import { clamp } from "es-toolkit";
import { parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { getThingRows, type LatestRow } from "@/data/live";
import { getParamDisplayUnit } from "@/data/parameters";
import {
  AggregationPeriod,
  RunStatus,
  ThingCategoryId as Category,
  type AggregateValues,
  type Thing,
} from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { now, startOf, today } from "@/data/time";
import { silenceOf } from "../../pieces/parameters/figures";
import { levelChart, type TrendChart } from "../../pieces/trend-part/description";
import { figureOf, latestOf, type PanelFigure } from "./figures";

interface Channel {
  /** Meters report the same thing under different keys: the first that a thing has counts. */
  keys: readonly string[];
  /** Without one it is called as the thing calls it, and left out where the thing lacks it. */
  name?: string;
  hasNoTrend?: boolean;
}

const meterChannels: Channel[] = [
  { name: "Voltage", keys: ["volt", "mvol"] },
  { name: "Current", keys: ["curr", "mcurr"] },
  { name: "Power", keys: ["watt", "power", "mt_power"] },
];

const ownChannels: Record<number, Channel[] | undefined> = {
  [Category.flowMeter]: [
    { name: "Flow Rate", keys: ["flow"] },
    { name: "Totalized Flow Volume", keys: ["t_flow"], hasNoTrend: true },
  ],
  [Category.borewell]: [{ name: "Water Level", keys: ["gw_level"] }],
  [Category.coldStorage]: ["temperature", "humidity", "co2", "ph3"].map((key) => ({ keys: [key] })),
};

/** Whatever has no panel of its own is taken for an energy meter. */
export const isMeter = (thing: Thing) => !ownChannels[thing.category];

const firstOf = (thing: Thing, keys: readonly string[]) =>
  keys.flatMap((key) => parameterOf(thing, key) ?? [])[0];

const channelsOf = (thing: Thing) =>
  (ownChannels[thing.category] ?? meterChannels).flatMap(({ keys, name, hasNoTrend }) => {
    const parameter = firstOf(thing, keys);
    const title = name ?? parameter?.name;
    return title ? { key: parameter?.key ?? keys[0]!, title, parameter, hasNoTrend } : [];
  });

export const channelFiguresOf = (thing: Thing, row: LatestRow): PanelFigure[] =>
  channelsOf(thing).map(({ key, title, parameter }) =>
    figureOf(key, title, latestOf(thing, row, key), getParamDisplayUnit(parameter?.unit)),
  );

/** The parameter that counts all that went through a meter. */
export const meterKeyOf = (thing: Thing) => firstOf(thing, ["enrg", "mt_energy"])?.key ?? "enrg";

export function channelChartsOf(thing: Thing): TrendChart[] {
  const charts = channelsOf(thing)
    .filter(({ parameter, hasNoTrend }) => parameter && !hasNoTrend)
    .map(({ key, title }) => levelChart(title, key));
  const tellsAvailability = thing.category === Category.dcEnergyMeter && parameterOf(thing, "avl_st");
  if (!tellsAvailability) return charts;
  return [levelChart("Availability Status", "avl_st", { words: ["Down", "Up"] }), ...charts];
}

export interface MeterDay {
  /** In kWh, and in per cent of the day so far; absent where nothing was counted. */
  energy?: number;
  availability?: number;
}

/**
 * The moment that the platform has counted to: the last data of a meter that sends some. After a sleep or a
 * lost connection these haven't come yet, and the platform has long gone on.
 */
export function countedUntil(thing: Thing, row: LatestRow, status: string) {
  const isHeard = status === RunStatus.running && now() - row.time < silenceOf(thing);
  return isHeard ? row.time : now();
}

const DAY = 86_400;

/**
 * `upto` is the moment that the platform has counted to. For a user further west, its day may be over before
 * the user's is.
 */
export async function loadMeterDay(
  ids: ClientApplication,
  thing_id: number,
  upto: number,
): Promise<MeterDay> {
  const keys = ["calculated_energy", "calculated_avl"];
  const [day] = await getThingRows(ids, [thing_id], today(), AggregationPeriod.day, keys, ["sum"]);
  const [energy, seconds] = keys.map(
    (key) => numberOf((day?.parameter_values[key] as AggregateValues | undefined)?.sum) || undefined,
  );
  const elapsed = clamp(upto - (day?.began ?? startOf("day")), 0, DAY);
  return { energy, availability: seconds && Math.min((100 * seconds) / elapsed, 100) };
}
