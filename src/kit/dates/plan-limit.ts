import { inZone } from "@/data/time/zone";

/**
 * The days that a plan leaves out, for a picker's `disabledDate`: those before the first of the
 * month so many months back, and all after today. Without a limit every day can be picked.
 */
export function planLimit(months?: number | null): ((at: number) => boolean) | undefined {
  if (!months) return undefined;
  const now = Date.now() / 1000;
  const first = inZone(now, (clock) => clock.startOf("month").subtract(months, "month"));
  const last = inZone(now, (clock) => clock.endOf("day"));
  return (at) => at < first || at > last;
}
