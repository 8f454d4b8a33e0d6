import { figureText, litresOf, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { isPresent, type LatestRow } from "@/data/live";
import { ThingCategoryId, type Thing, type ThingParameter } from "@/data/records";
import { engineKeys, getFuelChamberKeys } from "@/data/things";
import { formatTime } from "@/data/time";
import { figureOf, latestOf, type PanelFigure } from "../panels/figures";

export const isElectric = ({ category }: Thing) => category === ThingCategoryId.electricVehicle;
export const hasFuel = (thing: Thing) => parameterOf(thing, "fuel") !== undefined;

/** The thing's own parameter, else what the other things call it. */
export const namedOf = (thing: Thing, others: readonly ThingParameter[], key: string) =>
  parameterOf(thing, key) ?? others.find((parameter) => parameter.key === key);

const electricKeys = ["vbat", "es_range", "speed"];

export const liveFiguresOf = (
  thing: Thing,
  row: LatestRow,
  others: readonly ThingParameter[],
): PanelFigure[] =>
  (isElectric(thing) ? electricKeys : engineKeys).flatMap((key) => {
    const parameter = namedOf(thing, others, key);
    if (!parameter) return [];
    const { name, unit } = parameter;
    const value = row.data[key];
    return isPresent(value) ? figureOf(key, name, value, unit) : { key, name, value: "-" };
  });

/** As the things list tells; by the vehicle's own counter where it has one. */
export function lifetimeDistanceOf(thing: Thing): Pick<PanelFigure, "value" | "unit"> {
  const counted = numberOf(parameterOf(thing, "lifetime_distance")?.value);
  const summed = parameterOf(thing, "distance_travelled");
  const distance = counted > 0 ? counted : (summed?.aggregated_value?.lifetime?.sum ?? 0);
  return { value: String(Math.trunc(distance)), unit: summed?.unit ?? "km" };
}

/** Of the vehicle's own tank; unknown without a level or a capacity. */
export const litresInTank = (thing: Thing, row: LatestRow) =>
  litresOf(latestOf(thing, row, "fuel"), thing.thing_details?.capacity);

export interface Tank {
  key: string;
  /** In litres, and in per cent of them. */
  capacity?: number;
  level?: number;
  filled: string;
  filledOn?: string;
}

/** The vehicle's own tank is "fuel", its chambers are "fuel_c1" and on; all about them is named alike. */
export function tankOf(thing: Thing, row: LatestRow, key: string): Tank {
  const suffix = key.slice("fuel".length);
  const fill = thing.latest_events?.tags?.[`Fuel Filled${suffix.replace("_", " ").toUpperCase()}`];
  const litres = fill?.data?.[`fuel_filled${suffix}`];
  return {
    key,
    capacity: numberOf(thing.thing_details?.[`capacity${suffix}`]) || undefined,
    level: latestOf(thing, row, key),
    filled: isPresent(litres) ? figureText(litres, "L") : NO_VALUE,
    filledOn: fill?.event_time ? formatTime(numberOf(fill.event_time), "DD MMM YYYY, HH:mm") : undefined,
  };
}

export const chambersOf = (thing: Thing, row: LatestRow): Tank[] =>
  getFuelChamberKeys(thing).map((key) => tankOf(thing, row, key));
