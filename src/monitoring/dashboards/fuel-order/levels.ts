import { sortBy } from "es-toolkit";
import { figureText, litresOf, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { isPresent } from "@/data/live";
import type { Thing } from "@/data/records";

/** A machine by what is left in its tank. */
export interface FuelLevelEntry {
  id: number;
  name: string;
  /** Per cent; NaN when the machine's reading is no number. */
  level: number;
  /** "120.00 L / 400.00 L (30.00 %)", or "NA" without a tank of known size. */
  text: string;
}

function entryOf(thing: Thing): FuelLevelEntry {
  const value = parameterOf(thing, "fuel")?.value;
  const level = isPresent(value) ? numberOf(value) : 0;
  const capacity = thing.thing_details ? numberOf(thing.thing_details.capacity) : 0;
  const litres = capacity ? figureText(litresOf(level, capacity), "L") : NO_VALUE;
  const text = `${litres} / ${figureText(capacity, "L")} (${figureText(level, "%")})`;
  return { id: thing.id, name: thing.name, level, text: Number.isNaN(capacity) ? NO_VALUE : text };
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
  const text = search.toLowerCase();
  return levels.filter(({ name, level }) => name.toLowerCase().includes(text) && (!isLowOnly || level < LOW));
}
