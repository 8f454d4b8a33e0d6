import { endOf, formatTime, startOf } from "@/data/time";

const HOUR = 3600;

/** The readings of one hour, as a page has them. */
export interface HourlyEntry {
  /** Anywhere within the hour. */
  time: number;
  /** A percentage. */
  value: number | string;
  tooltip_text?: string;
}

export interface HourBox {
  hour: number;
  text: string;
  /** None for an hour without an entry. */
  colour?: string;
  isAfternoon: boolean;
}

export function colourOf(percentage: number | string): string {
  const value = Number(percentage);
  if (value >= 100) return "#50D99E";
  if (value > 90) return "#FC941D";
  if (value >= 60) return "#EE492F";
  return "#781D0F";
}

/** The hours of a day, also of one with 23 or 25; the first entry of an hour decides. */
export function hourBoxes(
  day: number,
  data: readonly HourlyEntry[],
  defaultText: string,
  zone?: string,
): HourBox[] {
  const start = startOf("day", day, zone);
  const count = Math.ceil((endOf("day", day, zone) - start) / HOUR);
  return Array.from({ length: count }, (_, index) => {
    const hour = start + index * HOUR;
    const entry = data.find(({ time }) => time >= hour && time < hour + HOUR);
    return {
      hour,
      text: `${formatTime(hour, "HH:mm", zone)} ${entry ? (entry.tooltip_text ?? "") : defaultText}`,
      colour: entry && colourOf(entry.value),
      isAfternoon: index >= 12,
    };
  });
}
