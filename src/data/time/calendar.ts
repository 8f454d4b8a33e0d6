import dayjs, { type ManipulateType } from "dayjs";
import { formatTime } from "./format";
import { now } from "./platform-clock";
import { customerZone, instantOf, inZone, offsetAt, wallClock } from "./zone";

type Unit = Extract<ManipulateType, "minute" | "hour" | "day" | "week" | "month" | "year">;

/** Moves an instant by calendar units: a day later is the same time of day. */
export const addTime = (at: number, amount: number, unit: Unit, zone?: string) =>
  inZone(at, (clock) => clock.add(amount, unit), zone);

const HOUR = 3600;
const DAY = 24 * HOUR;

/** These are counted in seconds: when clocks go back, the hour that comes twice is two. */
const lengths: Partial<Record<Unit, number>> = { minute: 60, hour: HOUR };

export const startOf = (unit: Unit, at = now(), zone?: string) =>
  lengths[unit]
    ? at - ((at + offsetAt(at, zone)) % lengths[unit])
    : inZone(at, (clock) => clock.startOf(unit), zone);

/** Every midnight on Earth lies on one, in seconds. */
const QUARTER = 900;

declare const midnight: unique symbol;

/** When a day or month of the platform begins. It is a number, but only `nearestDay` says which day of the user's it is. */
export type PlatformDay = number | { readonly [midnight]: "the customer's" };

/**
 * The start of the user's day for which a day of the platform counts, or a month. Those begin at the
 * customer's midnight, and bear its date. Of another customer's midnight the user's nearest one is meant,
 * and a time that is nobody's lies within its day.
 */
export function nearestDay(began: PlatformDay): number {
  const at = Number(began);
  const zone = customerZone();
  // The customer's day may have no midnight, where clocks change at that time: it begins at one.
  if (at === startOf("day", at, zone)) return startOf("day", instantOf(at + offsetAt(at, zone)));
  const day = startOf("day", at);
  if (at % QUARTER !== 0) return day;
  const next = startOf("day", addTime(day, 1, "day"));
  return at - day < next - at ? day : next;
}

/** The moment at which the customer's clock shows what the user's shows at this one. */
export const atCustomer = (at: number) => instantOf(at + offsetAt(at), customerZone());

/**
 * The start of the user's day that has the date which somebody picked. It is stored as the midnight of
 * whoever picked it, and means the same date everywhere. A time that is nobody's midnight stays.
 */
export function pickedDay(at: number): number {
  if (!at || at % QUARTER !== 0 || at === startOf("day", at)) return at;
  return instantOf(Math.ceil(at / DAY - 0.5) * DAY);
}

/** The last second, also of a day whose last hour comes twice. */
export const endOf = (unit: Unit, at = now(), zone?: string) =>
  lengths[unit]
    ? startOf(unit, at, zone) + lengths[unit] - 1
    : inZone(at, (clock) => clock.startOf(unit).add(1, unit), zone) - 1;

/** Whole days from one instant to another, negative when the other is earlier. */
export const daysBetween = (from: number, upto: number) => wallClock(upto).diff(wallClock(from), "day");

/** The instant of an ISO 8601 text, such as those of missions; NaN for "NA" and the like. */
export function readIsoTime(text: string | null | undefined): number {
  if (!text) return Number.NaN;
  const hasZone = /(z|[+-]\d\d:?\d\d)$/i.test(text);
  return hasZone ? Math.floor(Date.parse(text) / 1000) : instantOf(dayjs.utc(text).unix());
}

/** A machine's date is stored as a time or as seconds, and as 0 where nobody knows it. */
export const readStoredDate = (text: string) =>
  /^\d+(\.\d*)?$/.test(text) ? Math.floor(Number(text)) || Number.NaN : readIsoTime(text);

/** The start of the user's day that an address names as "DD-MM-YYYY"; nothing for a text that is no day. */
export function readDay(text = ""): number | undefined {
  const wall = Date.parse(text.split("-").reverse().join("-")) / 1000;
  return text && formatTime(wall, "DD-MM-YYYY", "UTC") === text ? instantOf(wall) : undefined;
}

export const toIsoTime = (at: number) => new Date(at * 1000).toISOString();
