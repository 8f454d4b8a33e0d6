import { CustomerSpecificIds } from "../access/codes";
import { numberOf } from "../lenient";
import type { Thing, ThingParameter } from "../records";
import { formatDuration } from "../time";

/** What stands where a machine has no value. */
export const NO_VALUE = "NA";

/** Machines of this maker count "service meter units" where others count hours. */
export const isCorvane = (vendor_id: unknown) =>
  Number.parseInt(String(vendor_id), 10) === CustomerSpecificIds.corvaneVendor;
export const hoursUnitOf = (vendor_id: unknown) => (isCorvane(vendor_id) ? "SMU" : "Hrs");

/** "02 : 30 Hrs"; without a unit only the time. */
export function hoursText(seconds: number | undefined, unit = ""): string {
  if (seconds === undefined || Number.isNaN(seconds)) return NO_VALUE;
  return `${formatDuration(seconds).replace(":", " : ")} ${unit}`.trimEnd();
}

/** A value with its decimals and unit, or the mark for what nobody measured, which has none. */
export function figureText(value: unknown, unit = "", { mark = NO_VALUE, decimals = 2 } = {}): string {
  const figure = numberOf(value);
  return Number.isFinite(figure) ? `${figure.toFixed(decimals)} ${unit}`.trimEnd() : mark;
}

/** A machine's own parameters go first: another of the fleet may tell the same in another unit. */
export const knownParameters = (thing: Thing, fleet: { param_data: readonly ThingParameter[] }) => [
  ...(thing.parameters ?? []),
  ...fleet.param_data,
];

/** The unit of the first parameter with that key. */
export const unitOf = (param_data: readonly ThingParameter[], key: string): string =>
  param_data.find((parameter) => parameter.key === key)?.unit ?? "";
