import { sortBy } from "es-toolkit";
import { figureText, litresOf, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { isBlank, numberOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import { matches } from "@/data/searching";

/** A machine by what is left in its tank. */
export interface FuelLevelEntry {
  id: number;
  name: string;
  /** Per cent; 0 without a reading, so that nobody overlooks the machine, and NaN where it is no number. */
  level: number;
  /** "120.00 L / 400.00 L (30.00 %)", or "NA" for a tank whose size isn't known. */
  text: string;
}

function entryOf(thing: Thing): FuelLevelEntry {
  const value = parameterOf(thing, "fuel")?.value;
  const reading = numberOf(value);
  const capacity = thing.thing_details ? numberOf(thing.thing_details.capacity) : 0;
  const litres = figureText(litresOf(reading, capacity), "L");
  const text = `${litres} / ${figureText(capacity, "L")} (${figureText(reading, "%")})`;
  return {
    id: thing.id,
    name: thing.name,
    level: isBlank(value) ? 0 : reading,
    text: Number.isNaN(capacity) ? NO_VALUE : text,
  };
}

/** The emptiest first. */
export const fuelLevelsOf = (things: readonly Thing[]): FuelLevelEntry[] =>
  sortBy(things.map(entryOf), [({ level }) => (Number.isNaN(level) ? Infinity : level)]);

const LOW = 20;

export function levelsFound(
  levels: readonly FuelLevelEntry[],
  search: string,
  isLowOnly: boolean,
): FuelLevelEntry[] {
  return levels.filter(({ name, level }) => matches(name, search) && (!isLowOnly || level < LOW));
}
