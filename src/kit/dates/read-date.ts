import dayjs, { type Dayjs } from "dayjs";
import customParseFormat from "dayjs/plugin/customParseFormat.js";
import utc from "dayjs/plugin/utc.js";
import { range } from "es-toolkit";

dayjs.extend(utc);
dayjs.extend(customParseFormat);

const months = range(12).map((month) => dayjs.utc(Date.UTC(2000, month)).format("MMMM").toLowerCase());

const GAP = String.raw`[-/.,\s]+`;
const DATE = String.raw`(?:(\d{1,2})${GAP})?(\d{1,2}|[a-z]{3,})${GAP}(\d{4}|\d\d)`;
const TIME = String.raw`(\d{1,2})[:.](\d\d)(?:[:.](\d\d))?(?:\s*([ap]m))?`;
const yearFirst = /^(\d{4})-(\d\d?)-(\d\d?)(?!\d)/;
const dateAndTime = new RegExp(`^${DATE}(?:${GAP}${TIME})?$`);
const onlyTime = new RegExp(`^()()()${TIME}$`);

const monthOf = (text: string) => Number(text) || months.findIndex((name) => name.startsWith(text)) + 1;

/**
 * The date that somebody typed into a field, nothing where it can't be read for certain: day, month and
 * year in this order, in any common writing or in the field's own, or as 2026-12-28. A date without its
 * time gets that of `clock`.
 */
export function readDate(typed: string, format: string, clock?: Dayjs | null): Dayjs | undefined {
  const text = typed.trim();
  const own = dayjs.utc(text, format, true);
  if (own.isValid()) return own;
  const [hasYear, hasDay, hasTime] = ["Y", "D", "m"].map((part) => format.includes(part));
  const [, day, month, year, hour, minute, second = 0, half = ""] =
    (hasYear ? dateAndTime : onlyTime).exec(text.toLowerCase().replace(yearFirst, "$3-$2-$1")) ?? [];
  if (hasYear ? !month || Boolean(day) !== hasDay || (hour && !hasTime) : !hour) return undefined;
  const date = year ? [year.padStart(4, "20"), monthOf(month!), day ?? 1] : [2000, 1, 1];
  const time = hour ? [hour, minute, second] : [clock?.hour() ?? 0, clock?.minute() ?? 0, 0];
  const whole = [...date, ...time].map((part) => String(part).padStart(2, "0")).join(" ") + half;
  const read = dayjs.utc(whole, half ? "YYYY MM DD hh mm ssa" : "YYYY MM DD HH mm ss", true);
  return read.isValid() ? read : undefined;
}
