import { replaceDailyRows, type AggregateRecord } from "@/data/live";
import type { ThingDataRow } from "@/data/records";
import type { TimeRange } from "@/data/time";

/** What a generator's days, or hours, came to. */
export interface Days {
  range: TimeRange;
  rows: ThingDataRow[];
}

/** The days with the newest values of the one that goes on; the same object when there are none. */
export function withLiveDays<Given extends Days>(
  days: Given,
  messages: readonly AggregateRecord[],
  unit?: "day" | "hour",
): Given {
  const rows = replaceDailyRows(days.rows, messages, ...days.range, { unit, isMerged: true });
  return rows === days.rows ? days : { ...days, rows };
}
