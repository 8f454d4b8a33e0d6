import { idOf } from "@/data/lenient";
import { lastDays, type TimeRange } from "@/data/time";
import { readFilter } from "@/kit/filters/address";
import { readRange } from "@/kit/filters/items";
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
  range: TimeRange;
  /** The further fields by their name in the address. */
  values: Record<string, string>;
}

/** What the address chooses; nothing for a kind of things that makes no trips. */
export function filterOf(search: string, firstCategory: unknown): TripFilter | undefined {
  const read = (name: string) => readFilter(search, name);
  const category = idOf(read("category")) ?? idOf(firstCategory);
  if (!hasTrips(category)) return undefined;
  return {
    category,
    vendor_id: idOf(read("vendor_id")),
    client_id: idOf(read("client_id")),
    thing_id: idOf(read("thing_id")),
    range: readRange(read("date_range")) ?? lastDays(7),
    values: Object.fromEntries(fields.map(({ url_name, kind }) => [url_name, read(url_name) || unset[kind]])),
  };
}
