import type { Mission, ThingDataRow } from "@/data/records";
import { buildRawGraphSeries } from "@/data/series";
import { readIsoTime, userZone, type TimeRange } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { tripPins } from "@/kit/maps/pictures";
import { pathOf, type TimedPoint } from "@/kit/maps/trip-path";
import type { Drive } from "./request";

export interface TripPathPoint extends TimedPoint {
  /** A trip began or ended here. */
  tripNode: boolean;
}

/**
 * Each position once. Without `trips` the rows are those of one trip, whose ends are the path's. A trip under way
 * ends where the car was last heard of: else its start would pass for that.
 */
export function buildTripPath(rows: readonly ThingDataRow[], trips?: readonly Mission[]): TripPathPoint[] {
  const way = pathOf(rows);
  const ends = new Set(
    trips?.flatMap(({ StartDate, EndDate }) => [
      readIsoTime(StartDate),
      readIsoTime(EndDate) || way.at(-1)?.time,
    ]),
  );
  const byPosition = new Map<string, TripPathPoint>();
  for (const point of way) {
    const [key, tripNode] = [`${point.lat} ${point.lng}`, ends.has(point.time)];
    if (tripNode || !byPosition.has(key)) byPosition.set(key, { ...point, tripNode });
  }
  const path = [...byPosition.values()];
  if (!trips) for (const end of [path[0], path.at(-1)]) if (end) end.tripNode = true;
  return path;
}

const pinNames = { start: "Start", between: "Stop", end: "End" };

/** Where trips began and ended; the path's own ends where no row tells that. */
export function pinsOf(path: readonly TripPathPoint[]) {
  const nodes = path.filter(({ tripNode }) => tripNode);
  const marked =
    nodes.length > 0 ? nodes : path.filter((_, index) => index === 0 || index === path.length - 1);
  return marked.map(({ lat, lng }, id) => {
    const kind = (id === marked.length - 1 && "end") || (id === 0 && "start") || "between";
    return { id, lat, lng, icon: tripPins[kind], hoverText: pinNames[kind] };
  });
}

/** The place of the first row that isn't before a time, among rows in ascending time. */
function placeOf(rows: readonly ThingDataRow[], time: number): number {
  let [low, high] = [0, rows.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (rows[middle]!.time < time) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Both ends included. */
export const rowsWithin = (rows: readonly ThingDataRow[], [from, upto]: TimeRange) =>
  rows.slice(placeOf(rows, from), placeOf(rows, upto + 1));

const charts = [
  { key: "speed", title: "Speed", unit: "Km/Hr", color: "var(--series4)" },
  { key: "fuel", title: "Fuel Level", unit: "%", color: "var(--series1)" },
];

/** Path and charts of the whole order, or of one of its trips. */
export function routeOf({ range: whole, tripList, raw_data }: Drive, thingId: number, trip_id?: number) {
  const trip = tripList.find(({ Id }) => Id === trip_id);
  const range: TimeRange = trip
    ? [readIsoTime(trip.StartDate), readIsoTime(trip.EndDate) || whole[1]]
    : whole;
  const rows = trip ? rowsWithin(raw_data, range) : raw_data;
  const series = buildRawGraphSeries(rows, [thingId], ["fuel", "speed"], ...range)[thingId];
  return {
    path: buildTripPath(rows, trip ? undefined : tripList),
    graphs: charts.map(({ key, title, unit, color }) => ({
      key,
      graph: timeGraph({ title, unit, height: 150, timezone: userZone() }, [
        { name: title, type: "area", color, data: series?.[key] ?? [] },
      ]),
    })),
  };
}
