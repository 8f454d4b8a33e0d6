import type { Dayjs } from "dayjs";
import { range } from "es-toolkit";

const signs: Partial<Record<string, 1 | -1>> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -1, ArrowDown: 1 };
const rows = { day: 7, month: 3, hour: 1, minute: 1 };

interface Limits {
  /** Nothing is picked yet: the date itself is the first that counts. */
  isFirst: boolean;
  isBarred?(date: Dayjs): boolean;
}

/**
 * Where an arrow key leads from a date, as days and months lie in a calendar; a time goes up and down by hours.
 * Barred dates are left out. Nothing for other keys, or where all that follow are barred.
 */
export function moveDate(key: string, format: string, from: Dayjs, { isFirst, isBarred }: Limits) {
  const sign = signs[key];
  if (!sign) return undefined;
  const isUpright = key === "ArrowUp" || key === "ArrowDown";
  const [isDay, isMonth] = ["D", "M"].map((part) => format.includes(part));
  const unit = isDay ? "day" : isMonth ? "month" : isUpright ? "hour" : "minute";
  const step = isFirst ? 1 : isUpright ? sign * rows[unit] : sign;
  return range(isFirst ? 0 : 1, 400)
    .map((count) => from.add(count * step, unit))
    .find((date) => !isBarred?.(date));
}
