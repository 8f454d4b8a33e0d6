import { sortBy } from "es-toolkit";
import { figureText, litresOf, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import { matches } from "@/data/searching";

/** A machine by what is left in its tank. */
export interface FuelLevelEntry {
  id: number;
  name: string;
  /** Per cent; NaN when nobody knows it. */
  level: number;
  /** "120.00 L / 400.00 L (30.00 %)", or the per cent alone of a tank whose size isn't known. */
  text: string;
}

function entryOf(thing: Thing): FuelLevelEntry {
  const level = numberOf(parameterOf(thing, "fuel")?.value);
  const capacity = numberOf(thing.thing_details?.capacity);
  const percent = figureText(level, "%");
  const litres = `${figureText(litresOf(level, capacity), "L")} / ${figureText(capacity, "L")} (${percent})`;
  return { id: thing.id, name: thing.name, level, text: capacity > 0 ? litres : percent };
}

/** The emptiest first; what can't tell its level comes last. */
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
