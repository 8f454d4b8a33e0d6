import { figureText } from "../generator-figures";
import { formatRunTime } from "../time";

/** Stands where a value cannot be computed. */
export const DASH = "-";

/** Two decimals, or the mark for what is no number. */
export const decimals = (value: unknown, mark = DASH): string => figureText(value, "", { mark });

/** "12.50 L"; a dash has no unit. */
export const withUnit = (value: unknown, unit: string): string => figureText(value, unit, { mark: DASH });

/** "04:05:09" */
export const runTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds);

/** "04:05:09 Hrs" */
export const runHours = (seconds: number, unit = "Hrs"): string => `${formatRunTime(seconds)} ${unit}`;

/** "04 : 05 : 09" */
export const spacedRunTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds, " : ");
