import { isCorvane } from "@/data/generator-figures";
import { formatRunTime } from "@/data/time";

/** Stands where a value cannot be computed. */
export const DASH = "-";

/** Two decimals, or the mark for what is no number. */
export const decimals = (value: number | undefined, mark = DASH): string =>
  value !== undefined && Number.isFinite(value) ? value.toFixed(2) : mark;

/** "12.50 L"; a dash has no unit. */
export const withUnit = (value: number | undefined, unit: string): string =>
  value !== undefined && Number.isFinite(value) ? `${decimals(value)} ${unit}` : DASH;

/** "04:05:09" */
export const runTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds);

/** "04 : 05 : 09" */
export const spacedRunTime = (seconds: number | undefined, mark = DASH): string =>
  seconds === undefined ? mark : formatRunTime(seconds, " : ");

/** For the files that write a 0 as they write a missing value. */
export const unlessZero = (value: number | undefined, isFile: boolean) =>
  isFile && value === 0 ? undefined : value;

/** The units in titles such as "Runhour (HH:MM:SS)" and "(Litre/Hr)". */
export const hourUnitsOf = (vendor_id: unknown) =>
  isCorvane(vendor_id) ? { clock: "(SMU)", hour: "SMU" } : { clock: "(HH:MM:SS)", hour: "Hr" };
