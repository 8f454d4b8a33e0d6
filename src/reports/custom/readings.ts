import { decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import {
  type ParameterAttribute,
  type Thing,
  ThingCategoryId,
  type ThingDataRow,
  type ThingParameter,
} from "@/data/records";
import { formatRunTime } from "@/data/time";

/** Counted in seconds, whatever unit the parameter names. */
export const RUN_TIME = "calculated_runhour";

export const readingText = (key: string, value = Number.NaN) =>
  key === RUN_TIME && Number.isFinite(value) ? formatRunTime(value) : decimals(value);

/** Those of the keys that the thing has. */
export const parametersOf = (thing: Thing, keys: readonly string[]): ThingParameter[] =>
  keys.flatMap((key) => listOf(thing.parameters).find((parameter) => parameter.key === key) ?? []);

/** The reading itself, or an attribute of its interval. NaN where there is none. */
export function readingOf(row: ThingDataRow, key: string, attribute?: ParameterAttribute): number {
  const value = row.parameter_values?.[key];
  const reading = numberOf(value && typeof value === "object" ? attribute && value[attribute] : value);
  // A changed controller takes the whole count of the former one off, which is no run time.
  return key === RUN_TIME && reading < 0 ? Number.NaN : reading;
}

/** The air quality index of an interval is one value: it has no average and no extremes. */
export const attributeOf = (key: string, attribute: ParameterAttribute) =>
  key === "aqi" ? "value" : attribute;

export interface Reading {
  value: number;
  time: number;
}

export const readingsOf = (
  rows: readonly ThingDataRow[],
  key: string,
  attribute?: ParameterAttribute,
): Reading[] =>
  rows
    .map((row) => ({ value: readingOf(row, key, attribute), time: row.time }))
    .filter(({ value }) => Number.isFinite(value));

/** A counter that was reset leaves a negative sum, which is no value. But what flows through a meter may flow back. */
export const sumsOf = ({ category }: Thing, rows: readonly ThingDataRow[], key: string): Reading[] =>
  readingsOf(rows, key, "sum").filter(({ value }) => value >= 0 || category === ThingCategoryId.flowMeter);

export const totalOf = (readings: readonly Reading[]) => readings.reduce((sum, { value }) => sum + value, 0);

export const meanOf = (readings: readonly Reading[]) => totalOf(readings) / (readings.length || 1);

export const oldestFirst = (rows: readonly ThingDataRow[] = []) =>
  [...rows].sort((one, other) => one.time - other.time);
