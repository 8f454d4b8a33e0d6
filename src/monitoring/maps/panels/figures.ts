import { figureText, NO_VALUE, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";

/** One value of a panel, with what it is. Name and unit may hold markup. */
export interface PanelFigure {
  key: string;
  name: string;
  value: string;
  unit?: string;
}

/** The newest reading, else what the things list said. 0 is a reading. */
export const latestOf = (thing: Thing, row: LatestRow, key: string): number | undefined =>
  [row.data[key], parameterOf(thing, key)?.value].map(numberOf).find((value) => !Number.isNaN(value));

/** What has no value has no unit either. */
export function figureOf(key: string, name: string, value: unknown, unit?: string): PanelFigure {
  const text = figureText(value);
  return { key, name, value: text, unit: text === NO_VALUE ? undefined : unit };
}
