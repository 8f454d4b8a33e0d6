import { inZone, isAfterToday, now } from "@/data/time";

/**
 * The days that a plan leaves out, for a picker's `disabledDate`: those before the first of the
 * month so many months back, and all after today. Without a limit every day can be picked.
 */
export function planLimit(months?: number | null): ((at: number) => boolean) | undefined {
  if (!months) return undefined;
  const first = inZone(now(), (clock) => clock.startOf("month").subtract(months, "month"));
  // The form may still be open tomorrow.
  return (at) => at < first || isAfterToday(at);
}
