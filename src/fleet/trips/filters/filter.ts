import { idOf } from "@/data/lenient";
import {
  type ChosenPeriod,
  rangeNow,
  type RangePresets,
  readPeriod,
  type TimeRange,
  tripRangePresets,
} from "@/data/time";
import { readFilter } from "@/kit/filters/address";
import { hasTrips, type TripCategory } from "../kinds";
import { fields, unset } from "./fields";

/** Whose trips. */
export interface Owners {
  category?: number;
  vendor_id?: number;
  client_id?: number;
  thing_id?: number;
}

export interface TripFilter extends Owners {
  category: TripCategory;
  period: ChosenPeriod;
  /** What the period means at the moment in which it is read: a filter lives on after midnight. */
  readonly range: TimeRange;
  /** The further fields by their name in the address. */
  values: Record<string, string>;
}

/** What the address chooses; nothing for a kind of things that makes no trips. */
export function filterOf(
  search: string,
  firstCategory: unknown,
  ranges: RangePresets = tripRangePresets.trips.ranges,
): TripFilter | undefined {
  const read = (name: string) => readFilter(search, name);
  const category = idOf(read("category")) ?? idOf(firstCategory);
  if (!hasTrips(category)) return undefined;
  const period = readPeriod(read("date_range"), ranges) ?? "Last 7 days";
  return {
    category,
    vendor_id: idOf(read("vendor_id")),
    client_id: idOf(read("client_id")),
    thing_id: idOf(read("thing_id")),
    period,
    get range() {
      return rangeNow(period, ranges)!;
    },
    values: Object.fromEntries(fields.map(({ url_name, kind }) => [url_name, read(url_name) || unset[kind]])),
  };
}
