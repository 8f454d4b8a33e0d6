import { toMerged } from "es-toolkit";
import { listOf } from "../lenient";
import {
  ThingCategoryId,
  type DetailsUpdate,
  type Event,
  type LatestDataRecord,
  type Thing,
  type ThingDataRow,
  type ThingsListResponse,
} from "../records";
import { wholeThing } from "../records/whole";
import { endOf, startOf } from "../time";
import type { AggregateRecord } from "./batch";
import { findByThing, replaceByThing, thingIdOf } from "./lookup";
import type { LatestRow } from "./run-state";

/** Machines send 0 and empty text where they have no reading. */
export const isPresent = (value: unknown) =>
  value !== undefined && value !== null && value !== "" && value !== 0;

/** The fuel level of a message: the sensor's own reading stands before the smoothed one. */
export const fuelOf = ({ fuel, fuel_raw }: LatestDataRecord["data"]) =>
  isPresent(fuel_raw) ? fuel_raw : fuel;

export interface DrawerOptions {
  /** "replace" forgets the values that a message lacks; "merge" takes those that the thing has a parameter for. */
  mode: "replace" | "merge";
  /** Whose fuel level may come from the sensor's own reading. */
  fuel?: "never" | "generators" | "always";
}

/**
 * Writes messages into the rows of their things. The rows stay the same objects; the caller runs
 * its state rule afterwards, which gives the new list.
 */
export function realTimeDrawerFunc(
  rows: readonly LatestRow[] | undefined,
  messages: readonly LatestDataRecord[],
  things: readonly Thing[] | undefined,
  { mode, fuel = "never" }: DrawerOptions,
): void {
  for (const message of messages) {
    const row = findByThing(rows, message.thing_id);
    if (!row) continue;
    const thing = findByThing(things, message.thing_id);
    row.data = mode === "replace" ? message.data : { ...row.data, ...valuesFor(thing, message.data, fuel) };
    row.time = message.time;
    row.status_changes = message.status_changes;
    row.start_time = message.start_time;
  }
}

function valuesFor(thing: Thing | undefined, data: LatestDataRecord["data"], fuel: DrawerOptions["fuel"]) {
  const fromSensor =
    fuel === "always" || (fuel === "generators" && thing?.category === ThingCategoryId.generator);
  const keys = new Set(listOf(thing?.parameters).map((parameter) => parameter.key));
  const values: LatestDataRecord["data"] = {};
  for (const key of Object.keys(data)) if (keys.has(key)) values[key] = data[key];
  if (fromSensor && "fuel" in data) values["fuel"] = fuelOf(data);
  return values;
}

/** Merges changed details into a thing; whatever is not about a listed thing changes nothing. */
export function updateEntityDetails<Reply extends ThingsListResponse | undefined>(
  totalData: Reply,
  update: DetailsUpdate | undefined,
): Reply {
  const thing = findByThing(totalData?.things, update?.entity_id);
  if (!thing || !update?.details || update.entity_type !== "thing") return totalData;
  const merged = toMerged(thing, update.details);
  const { name, category } = thing;
  const changed = wholeThing({
    ...merged,
    id: thing.id,
    name: merged.name || name,
    category: merged.category ?? category,
  });
  return { ...totalData, things: replaceByThing(totalData!.things!, changed) };
}

/** Puts live events in front, the last one first. Before the list is loaded there is nothing to put them to. */
export function addLiveEvents<Events extends Event[] | undefined>(
  events: Events,
  messages: readonly Event[],
): Events {
  if (!events || messages.length === 0) return events;
  const added = messages.map((event) => ({ ...event, entity_id: thingIdOf(event.entity_id) }));
  return [...added.reverse(), ...events] as Events;
}

/** Values of a day, or hour, that belongs to the window shown stand for the row that their thing has for it. */
export function replaceDailyRows<Rows extends ThingDataRow[] | undefined>(
  responseData: Rows,
  messages: readonly AggregateRecord[],
  from: number,
  upto: number,
  unit: "day" | "hour" = "day",
): Rows {
  const shown = messages.filter(({ time }) => time >= from && time <= upto);
  if (!responseData || shown.length === 0) return responseData;
  const rows: ThingDataRow[] = [...responseData];
  for (const { thing_id, time, data } of shown) {
    const [start, end] = [startOf(unit, time), endOf(unit, time)];
    const at = rows.findIndex((row) => row.thing_id === thing_id && row.time >= start && row.time <= end);
    rows[at < 0 ? rows.length : at] = { thing_id, time, parameter_values: data };
  }
  return rows as Rows;
}
