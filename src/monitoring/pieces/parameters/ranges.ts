import { AggregationPeriod, type ThingParameter } from "@/data/records";
import { addTime, now, previous, startOf, today, type TimeRange } from "@/data/time";

export type TrendRange = "last_24_hrs" | "today" | "yesterday" | "last_7_days" | "custom";

const windows: Record<Exclude<TrendRange, "custom">, () => TimeRange> = {
  last_24_hrs: () => [addTime(now(), -1, "day"), now()],
  today,
  yesterday: () => previous("day"),
  last_7_days: () => [startOf("day", addTime(now(), -7, "day")), now()],
};

const allRanges: readonly TrendRange[] = ["last_24_hrs", "today", "yesterday", "last_7_days", "custom"];
/** Sums are counted by the hour at least: a day of them says little. */
const longRanges: readonly TrendRange[] = ["last_7_days", "custom"];

const allows = (parameter: ThingParameter | undefined) => parameter?.allowed_visualizations ?? [];

export const hasReadings = (parameter: ThingParameter | undefined) => allows(parameter).includes("raw");

/**
 * Whether a graph is drawn by readings, or by their averages. A parameter that doesn't say how it may
 * be drawn can have some: a window of one's own shows them.
 */
export const showsReadings = (parameter: ThingParameter | undefined, range: TrendRange | undefined) =>
  hasReadings(parameter) || (range === "custom" && allows(parameter).length === 0);

/** What a point tells of the time that it covers: what has no readings is drawn by its amounts. */
export const attributeOf = (withReadings: boolean) => (withReadings ? "avg" : "sum");

/** The time that each amount of a graph is of. Averages are no amounts, and readings cover no time. */
export function amountsPer(attribute: "sum" | "avg", period: number): "hour" | "day" | undefined {
  if (attribute !== "sum" || !(period > 0)) return undefined;
  return period === AggregationPeriod.day ? "day" : "hour";
}

export const rangesOf = (withReadings: boolean) => (withReadings ? allRanges : longRanges);

/** The wanted range where the parameter has it, else the one that its graph begins with. */
export function rangeFor(
  parameter: ThingParameter | undefined,
  wanted: string | undefined,
  custom: TimeRange | undefined,
): TrendRange | undefined {
  const found = rangesOf(hasReadings(parameter)).find((range) => range === wanted);
  if (found && (found !== "custom" || custom)) return found;
  if (hasReadings(parameter)) return "last_24_hrs";
  return allows(parameter).length > 0 ? "last_7_days" : undefined;
}

export const windowOf = (range: TrendRange | undefined, custom: TimeRange | undefined): TimeRange =>
  range === "custom" ? custom! : windows[range ?? "last_24_hrs"]();

/** The longest times that are drawn by readings, and by the hour. */
const LONGEST_OF_READINGS = 3 * 86_400;
const LONGEST_OF_HOURS = 8 * 86_400;

/** What one point of the graph covers. */
export function periodOf(range: TrendRange | undefined, [from, upto]: TimeRange, withReadings: boolean) {
  const span = range === "custom" ? upto - from : 0;
  if (span > LONGEST_OF_HOURS) return AggregationPeriod.day;
  const isLong = range === "last_7_days" || span > LONGEST_OF_READINGS;
  return isLong || !withReadings ? AggregationPeriod.hour : AggregationPeriod.raw;
}
