import { numberOf } from "../lenient";
import { formatRunTime } from "../time";

/** Stands where a value cannot be computed. */
export const DASH = "-";

/** Two decimals, or the mark for what is no number. */
export const decimals = (value: number | undefined, mark = DASH): string =>
  value !== undefined && Number.isFinite(value) ? value.toFixed(2) : mark;

/** The same for what the platform may send as a text. */
export const twoDecimals = (value: unknown, mark = DASH): string => decimals(numberOf(value), mark);

/** "12.50 L"; a dash has no unit. */
export const withUnit = (value: number | undefined, unit: string): string =>
  value !== undefined && Number.isFinite(value) ? `${decimals(value)} ${unit}` : DASH;

/** "04:05:09" */
export const runTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds);

/** "04 : 05 : 09" */
export const spacedRunTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds, " : ");
