import { clamp } from "es-toolkit";
import { numberOf } from "../lenient";
import { isPresent } from "../live/updates";
import type { LatestDataRecord, Thing, ThingParameter } from "../records";
import { figureText, NO_VALUE } from "./texts";

export const parameterOf = (thing: Thing | undefined, key: string): ThingParameter | undefined =>
  thing?.parameters?.find((parameter) => parameter.key === key);

/** A live value on a card: machines send 0 where they have no sensor, too. */
export const readingText = (value: unknown, unit?: string): string =>
  isPresent(value) ? figureText(value, unit) : NO_VALUE;

/**
 * Fuel level in per cent: with "sensor" the sensor's own reading goes before the smoothed one. A
 * 0 gives way to another reading, since missing sensors send it, but not to what the things list
 * said earlier: a tank can be empty.
 */
export function fuelLevelOf(
  data: LatestDataRecord["data"],
  thing: Thing | undefined,
  first: "sensor" | "smoothed",
): number | undefined {
  const keys = first === "sensor" ? ["fuel_raw", "fuel"] : ["fuel"];
  const live = keys.map((key) => data[key]).filter((value) => isPresent(value) || value === 0);
  const listed = keys.map((key) => parameterOf(thing, key)?.value).find((value) => isPresent(value));
  const level = numberOf(live.find(isPresent) ?? live[0] ?? listed);
  return Number.isNaN(level) ? undefined : level;
}

/**
 * The litres of a level in per cent, unless level or capacity is unknown: that is no empty tank.
 * Above 100 % the tank is full.
 */
export function litresOf(level: unknown, capacity: unknown): number | undefined {
  const [percent, litres] = [numberOf(level), numberOf(capacity)];
  return Number.isNaN(percent) || !(litres > 0) ? undefined : (clamp(percent, 0, 100) * litres) / 100;
}

export interface LastFill {
  litres?: number;
  /** Unix seconds. */
  at?: number;
  /** Litres in the tank when it began. */
  before?: number;
}

const numberIn = (value: unknown) => (isPresent(value) ? numberOf(value) : undefined);

/** The newest fuel filling that the platform noticed. */
export function lastFillOf(thing: Thing | undefined): LastFill {
  const fill = thing?.latest_events?.tags?.["Fuel Filled"];
  return {
    litres: numberIn(fill?.data?.["fuel_filled"]),
    at: numberIn(fill?.event_time),
    before: litresOf(fill?.data?.["fuel_filling_start_value"], thing?.thing_details?.capacity),
  };
}

/** Empty where the litres at its start aren't known. */
export const fillChangeText = ({ litres, before }: LastFill): string =>
  litres === undefined || before === undefined
    ? ""
    : `from ${figureText(before, "L")} to ${figureText(litres + before, "L")}`;

/** How a generator is fitted out, by the names that its cards take. */
export interface FuelFlags {
  isWithoutFuel: boolean;
  /** Without electrical parameters. */
  isFuelMechanical: boolean;
  isPanelMechanical: boolean;
  isPanelOnlyFuel: boolean;
}

/** One whose parameters aren't known counts as having a fuel sensor. */
export function fuelFlagsOf(thing: Thing | undefined): FuelFlags {
  const type = thing?.thing_details?.dg_parameter_type;
  const isFuelMechanical = type === "mechanical";
  const isWithoutFuel = Boolean(thing?.parameters?.length) && !parameterOf(thing, "fuel");
  return {
    isWithoutFuel,
    isFuelMechanical,
    isPanelMechanical: isFuelMechanical && isWithoutFuel,
    isPanelOnlyFuel: type === "fuel_only" || (isFuelMechanical && !isWithoutFuel),
  };
}
