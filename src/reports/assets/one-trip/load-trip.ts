import type { ClientApplication } from "@/data/requests/endpoint";
import { buildRawGraphSeries, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { loadPath, type TimedPoint } from "@/kit/maps/trip-path";

/** What a vehicle reported on one trip. */
export interface TripReadings {
  path: TimedPoint[];
  speed: SeriesPoint[];
  /** Per cent of the tank. */
  fuel: SeriesPoint[];
}

const keys = ["fuel", "speed"];

/** Rejects when the readings can't be had. Addresses take longer: `loadStops(path)` brings them. */
export async function loadTrip(
  ids: ClientApplication,
  thing_id: number,
  range: TimeRange,
): Promise<TripReadings> {
  const { path, rows } = await loadPath(ids, thing_id, range, keys);
  const { speed = [], fuel = [] } = buildRawGraphSeries(rows, [thing_id], keys, ...range)[thing_id] ?? {};
  return { path, speed, fuel };
}
