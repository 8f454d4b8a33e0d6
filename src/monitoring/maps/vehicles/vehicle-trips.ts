import { hoursText, runPeriodText } from "@/data/generator-figures";
import { listOf, numberOf } from "@/data/lenient";
import { getThingRows, type LatestRow } from "@/data/live";
import { AggregationPeriod, type Mission, type Thing, type ThingParameter } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { formatTime, now, readIsoTime, type TimeRange } from "@/data/time";
import { figureOf, type PanelFigure } from "../panels/figures";
import { isElectric, namedOf } from "./figures";

export const ONGOING = "ongoing";
export const FETCHING_LAST_TRIP = "Fetching last trip data ...";

/** A trip that the platform has recorded, by its id, or the one that the vehicle tells of. */
export type TripId = Mission["Id"] | typeof ONGOING;

/** Newest first. Without a start nobody can tell where it led, and which readings are its own. */
export const tripsOf = (missions: readonly Mission[], thing_id: number): Mission[] =>
  missions
    .filter(({ Devices }) => listOf(Devices).some((id) => Number(id) === thing_id))
    .filter(({ StartDate }) => !Number.isNaN(readIsoTime(StartDate)))
    .sort((one, other) => readIsoTime(other.StartDate) - readIsoTime(one.StartDate));

const isOpen = ({ EndDate }: Mission) => EndDate === "NA";

export const tripWindowOf = (trip: Mission): TimeRange => [
  readIsoTime(trip.StartDate),
  isOpen(trip) ? now() : readIsoTime(trip.EndDate),
];

/** When the newest trip began, if the platform holds it open. */
export const openStartIn = ([newest]: readonly Mission[]) =>
  newest && isOpen(newest) ? readIsoTime(newest.StartDate) : undefined;

/** Whether the trip that began then has its end among the recorded ones. */
export const isRecorded = (since = Infinity, [newest]: readonly Mission[] = []) =>
  newest !== undefined && readIsoTime(newest.EndDate) > since;

/** When the vehicle set off, where its row says so. */
export const startInRow = ({ start_time, data }: LatestRow): number | undefined =>
  [start_time, data["start_time"]].map(numberOf).find((time) => time > 0);

/** The same from its last report, which may hold more than the things list does. */
export async function loadStart(ids: ClientApplication, { thing_id, time }: LatestRow) {
  const rows = await getThingRows(ids, [thing_id], [time - 3600, now()], AggregationPeriod.raw, [
    "start_time",
  ]);
  return numberOf(rows[rows.length - 1]?.parameter_values["start_time"]) || undefined;
}

export interface TripValues {
  speed?: unknown;
  distance?: unknown;
  /** Litres of fuel, or per cent of the battery. */
  used?: unknown;
}

const usedKeyOf = (thing: Thing) => (isElectric(thing) ? "vbat_consumed" : "fuel_consumption");

export function recordedValuesOf(thing: Thing, trip: Mission | undefined): TripValues {
  const values = trip?.Details?.aggregate_data;
  return {
    speed: values?.["speed"]?.avg,
    distance: values?.["distance_travelled"]?.sum,
    used: values?.[usedKeyOf(thing)]?.sum,
  };
}

/** As the vehicle tells of its trip, or else as far as the platform has summed it up. Without a start there is no speed. */
export function ongoingValuesOf(
  thing: Thing,
  { time, data }: LatestRow,
  since = time,
  [newest]: readonly Mission[] = [],
): TripValues {
  if (data["trip_dist"] === undefined && newest && isOpen(newest)) return recordedValuesOf(thing, newest);
  const hours = (time - since) / 3600;
  const distance = numberOf(data["trip_dist"]);
  return {
    speed: hours > 0 ? distance / hours : undefined,
    distance,
    used: data[`trip_${usedKeyOf(thing)}`],
  };
}

export const tripFiguresOf = (thing: Thing, { speed, distance, used }: TripValues): PanelFigure[] => [
  figureOf("speed", "Average Speed", speed, "km/hr"),
  figureOf("distance_travelled", "Distance", distance, "km"),
  isElectric(thing)
    ? figureOf("vbat_consumed", "Battery Consumed", used, "%")
    : figureOf("fuel_consumption", "Fuel Consumed", used, "L"),
];

/** Named and measured as the platform's parameters are; its speed is the one of the moment. */
export const inOwnWords = (figures: PanelFigure[], thing: Thing, others: readonly ThingParameter[]) =>
  figures.map((figure) => {
    const { name = figure.name, unit = figure.unit } = namedOf(thing, others, figure.key) ?? {};
    return { ...figure, name: figure.key === "speed" ? figure.name : name, unit: figure.unit && unit };
  });

const startText = (since: number) => formatTime(since, "DD MMM YYYY, HH:mm");

export const ongoingText = (since: number) => `${startText(since)} to Ongoing`;

/** Of a vehicle that stands: an open trip has no end yet, but isn't under way either. */
export function periodText(trip: Mission): string {
  const period = isOpen(trip) ? startText(readIsoTime(trip.StartDate)) : runPeriodText(trip);
  const seconds = trip.Details?.aggregate_data?.["calculated_runhour"]?.sum ?? 0;
  return `${period} (${hoursText(seconds, "Hr")})`;
}

/** What the select of trips offers; the oldest is "Trip 1". The platform lists the current one as open, too. */
export function tripChoicesOf(trips: readonly Mission[], since?: number): { value: TripId; label: string }[] {
  const at = (time: number) => formatTime(time, "DD MMM, HH:mm");
  const others = since ? trips.filter((trip) => !isOpen(trip)) : trips;
  const recorded = others.map((trip, place) => {
    const [start, end] = tripWindowOf(trip);
    const title = place === 0 ? "Last Trip" : `Trip ${others.length - place}`;
    return { value: trip.Id, label: `${title} (${at(start)} - ${isOpen(trip) ? "Now" : at(end)})` };
  });
  return since ? [{ value: ONGOING, label: `Current Trip (${at(since)} - Now)` }, ...recorded] : recorded;
}
