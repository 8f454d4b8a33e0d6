import { figureText } from "@/data/generator-figures";
import { formatTime, offsetAt, readIsoTime, wallClock } from "@/data/time";
import type { Cell } from "@/kit/files/cell";

const units: Record<string, number | undefined> = { h: 3_600_000, m: 60_000, s: 1000 };

function writeTime(value: Cell, pattern: string | undefined, zone: string): string {
  const at = typeof value === "number" ? value / 1000 : readIsoTime(String(value));
  if (Number.isNaN(at)) return "Invalid date";
  if (pattern) return formatTime(at, pattern, zone);
  return wallClock(at, zone)
    .utcOffset(offsetAt(at, zone) / 60, true)
    .format();
}

/**
 * A value as its format wants it: "number::2", "datetime::DD MMM YYYY" or "duration::h" of
 * milliseconds. A value of another kind, such as the "-" of a missing one, stays as it is.
 */
export function formatValue(value: Cell, format: string, zone: string): Cell {
  const [kind, detail] = format.split("::");
  if (kind === "datetime") return writeTime(value, detail, zone);
  if (typeof value !== "number") return value;
  if (kind === "number") return figureText(value, "", { decimals: Number(detail) || 0 });
  if (kind === "duration") return value / (units[detail ?? ""] ?? 1);
  return value;
}

/** The same for a cell of a table, where a missing value has a word of its own. */
export const formatCell = (value: Cell, format: string, zone: string): Cell =>
  value === null || value === undefined ? "NA" : formatValue(value, format, zone);
