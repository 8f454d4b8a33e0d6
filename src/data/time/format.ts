import { numberOf } from "../lenient";
import { offsetAt, userZone } from "./zone";

const months = [
  "January",
  "February",
  "March",
  "April",
  "May",
  "June",
  "July",
  "August",
  "September",
  "October",
  "November",
  "December",
];
const weekdays = ["Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"];

// Written once: a chart's labels ask for them a hundred thousand times.
const padded = Array.from({ length: 100 }, (_, value) => String(value).padStart(2, "0"));
const twoDigits = (value: number) => padded[value]!;
const twelveHours = (clock: Date) => clock.getUTCHours() % 12 || 12;

/** "1st", "12th", "23rd". */
export function ordinal(count: number): string {
  const isTeen = count % 100 > 10 && count % 100 < 14;
  return `${count}${isTeen ? "th" : (["th", "st", "nd", "rd"][count % 10] ?? "th")}`;
}

type Piece = (clock: Date) => string | number;

/** The clock is a date whose UTC fields are the wall time. */
const pieces: Record<string, Piece> = {
  YYYY: (clock) => clock.getUTCFullYear(),
  YY: (clock) => twoDigits(clock.getUTCFullYear() % 100),
  MMMM: (clock) => months[clock.getUTCMonth()]!,
  MMM: (clock) => months[clock.getUTCMonth()]!.slice(0, 3),
  MM: (clock) => twoDigits(clock.getUTCMonth() + 1),
  Do: (clock) => ordinal(clock.getUTCDate()),
  DD: (clock) => twoDigits(clock.getUTCDate()),
  D: (clock) => clock.getUTCDate(),
  dddd: (clock) => weekdays[clock.getUTCDay()]!,
  ddd: (clock) => weekdays[clock.getUTCDay()]!.slice(0, 3),
  HH: (clock) => twoDigits(clock.getUTCHours()),
  H: (clock) => clock.getUTCHours(),
  hh: (clock) => twoDigits(twelveHours(clock)),
  h: twelveHours,
  mm: (clock) => twoDigits(clock.getUTCMinutes()),
  ss: (clock) => twoDigits(clock.getUTCSeconds()),
  A: (clock) => (clock.getUTCHours() < 12 ? "AM" : "PM"),
};
const pieceNames = new RegExp(`(${Object.keys(pieces).join("|")})`);

const patterns = new Map<string, (string | Piece)[]>();

function piecesOf(pattern: string): (string | Piece)[] {
  let known = patterns.get(pattern);
  if (!known) {
    known = pattern.split(pieceNames).map((part) => pieces[part] ?? part);
    patterns.set(pattern, known);
  }
  return known;
}

/**
 * An instant in a pattern such as "DD MMM YYYY, HH:mm"; empty for what is no time. `pieces`
 * above lists what a pattern may hold; everything else stands for itself.
 */
export function formatTime(
  at: number | string | null | undefined,
  pattern: string,
  zone = userZone(),
): string {
  const instant = numberOf(at);
  const clock = new Date((instant + offsetAt(instant, zone)) * 1000);
  if (Number.isNaN(clock.getTime())) return "";
  let text = "";
  for (const piece of piecesOf(pattern)) text += typeof piece === "string" ? piece : piece(clock);
  return text;
}

/** A duration as "hh:mm": the hours go on above 24, seconds are dropped. */
export function formatDuration(seconds: number): string {
  const minutes = Math.floor(seconds / 60);
  const twoPlaces = (value: number) => String(value).padStart(2, "0");
  return `${twoPlaces(Math.floor(minutes / 60))}:${twoPlaces(minutes % 60)}`;
}

/** A duration as "hh:mm:ss", every part rounded down; the hours go on above 24. */
export function formatRunTime(seconds: number, separator = ":", hourDigits = 2): string {
  const whole = Math.floor(seconds);
  const hours = String(Math.floor(whole / 3600)).padStart(hourDigits, "0");
  return hours + separator + twoDigits(Math.floor(whole / 60) % 60) + separator + twoDigits(whole % 60);
}

/** "05 Mar 2026". The platform writes 0 for a day that isn't set. */
export const dayText = (at: number | undefined) => (numberOf(at) > 0 ? formatTime(at, "DD MMM YYYY") : "NA");

/** "05 Mar 2026, 14:30", or the words for a time that isn't set. */
export const minuteText = (at: number | undefined, none = "-") =>
  numberOf(at) > 0 ? formatTime(at, "DD MMM YYYY, HH:mm") : none;
