import { isPlainObject, mapValues, memoize } from "es-toolkit";
import { idOf, listOf } from "../lenient";
import {
  DEFAULT_OFFLINE_TIMEOUT,
  ThingCategoryId,
  type DetailsUpdate,
  type Event,
  type LatestDataRecord,
  type Thing,
  type ThingDataRow,
  type ThingsListResponse,
} from "../records";
import { wholeThing } from "../records/whole";
import { endOf, now, startOf } from "../time";
import type { AggregateRecord } from "./batch";
import { findByThing, replaceByThing, thingIdOf } from "./lookup";
import type { EventList } from "./requests";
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
 * Whether a message tells what its thing does now: after an outage, machines send what they stored
 * meanwhile. A row that was dated in the future, by a machine whose clock was wrong, gives way to all.
 */
export const isNewest = ({ time }: LatestDataRecord, row: LatestRow): boolean =>
  time >= row.time || row.time > now() + DEFAULT_OFFLINE_TIMEOUT;

/**
 * Writes messages into the rows of their things, and returns those that were news. The rows stay the
 * same objects; the caller runs its state rule afterwards, which gives the new list.
 */
export function realTimeDrawerFunc(
  rows: readonly LatestRow[] | undefined,
  messages: readonly LatestDataRecord[],
  things: readonly Thing[] | undefined,
  { mode, fuel = "never" }: DrawerOptions,
): LatestDataRecord[] {
  return messages.filter((message) => {
    const row = findByThing(rows, message.thing_id);
    if (!row || !isNewest(message, row)) return false;
    const thing = findByThing(things, message.thing_id);
    row.data = mode === "replace" ? message.data : { ...row.data, ...valuesFor(thing, message.data, fuel) };
    row.time = message.time;
    row.status_changes = message.status_changes;
    row.start_time = message.start_time;
    return true;
  });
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

type Fields = Record<string, unknown>;

type Entry = { key?: unknown; id?: unknown } | null | undefined;

const nameOf = (entry: Entry) => entry?.key ?? entry?.id;

/** An entry belongs to the known one of its key or id; without either, to the one in its place. */
function withEntries(known: readonly Entry[], changed: readonly Entry[]) {
  const entries = [...known];
  for (const [place, entry] of changed.entries()) {
    const name = nameOf(entry);
    const at = name ? entries.findIndex((one) => nameOf(one) === name) : place;
    if (at in entries) entries[at] = withChanges(entries[at], entry) as Entry;
    else entries.push(entry);
  }
  return entries;
}

/** Records are merged key by key, and lists entry by entry, unless they are whole. */
function withChanges(known: unknown, changed: unknown, isWhole = false): unknown {
  if (changed === undefined) return known;
  if (!isWhole && Array.isArray(known) && Array.isArray(changed)) return withEntries(known, changed);
  if (!isPlainObject(known) || !isPlainObject(changed)) return changed;
  const fields = known as Fields;
  const merged = mapValues(changed as Fields, (value, key) => withChanges(fields[key], value, isWhole));
  return { ...fields, ...merged };
}

/** Merges changed details into a thing; whatever is not about a listed thing changes nothing. */
export function updateEntityDetails<Reply extends ThingsListResponse | undefined>(
  totalData: Reply,
  update: DetailsUpdate | undefined,
): Reply {
  const thing = findByThing(totalData?.things, update?.entity_id);
  if (!thing || !update?.details || update.entity_type !== "thing") return totalData;
  const merged = withChanges(thing, update.details, update.isWhole) as Thing;
  const { name, category } = thing;
  const changed = wholeThing({
    ...merged,
    id: thing.id,
    name: merged.name || name,
    category: merged.category ?? category,
  });
  return { ...totalData, things: replaceByThing(totalData!.things!, changed) };
}

/** Each thing keeps its last filling of fuel, and nobody sends the thing anew for it: the event brings it. */
export function noteFillings(totalData: ThingsListResponse, events: readonly Event[]): ThingsListResponse {
  let noted = totalData;
  for (const { entity_type, entity_id, tags, generated_at: event_time, details } of events) {
    const tag = tags?.find((one) => one.startsWith("Fuel Filled"));
    const thing = entity_type === "thing" ? findByThing(noted.things, entity_id) : undefined;
    if (!tag || !thing || !details?.data) continue;
    const known = thing.latest_events?.tags;
    if ((known?.[tag]?.event_time ?? 0) > event_time) continue;
    const latest_events = { tags: { ...known, [tag]: { data: details.data, event_time } } };
    noted = { ...noted, things: replaceByThing(noted.things!, { ...thing, latest_events }) };
  }
  return noted;
}

const ruleNameOf = ({ details }: Event) => details?.rule_template_name;

const isSameEvent = (one: Event, other: Event) =>
  one.generated_at === other.generated_at &&
  thingIdOf(one.entity_id) === thingIdOf(other.entity_id) &&
  String(one.type) === String(other.type) &&
  one.message === other.message &&
  ruleNameOf(one) === ruleNameOf(other);

/** Puts live events in front, the last one first. One that came while the list was on its way may be in it already. */
export function addLiveEvents(list: EventList, messages: readonly Event[]): EventList {
  const news = messages.filter((event) => !list.events.some((known) => isSameEvent(known, event)));
  if (news.length === 0) return list;
  const added = news.map((event) => ({
    ...event,
    entity_id: thingIdOf(event.entity_id),
    type: idOf(event.type) ?? event.type,
  }));
  return { ...list, events: [...added.reverse(), ...list.events] };
}

interface RowChange {
  unit?: "day" | "hour";
  /** What a message doesn't tell stays as it was. */
  isMerged?: boolean;
}

/** Values of a day, or hour, that belongs to the window shown stand for the row that their thing has for it. */
export function replaceDailyRows<Rows extends ThingDataRow[] | undefined>(
  responseData: Rows,
  messages: readonly AggregateRecord[],
  from: number,
  upto: number,
  { unit = "day", isMerged = false }: RowChange = {},
): Rows {
  const shown = messages.filter(({ time }) => time >= from && time <= upto);
  if (!responseData || shown.length === 0) return responseData;
  const rows: ThingDataRow[] = [...responseData];
  const spanAt = memoize((time: number) => [startOf(unit, time), endOf(unit, time)] as const);
  const placesOf = new Map<number, number[]>(shown.map(({ thing_id }) => [thing_id, []]));
  for (const [at, { thing_id }] of rows.entries()) placesOf.get(thing_id)?.push(at);
  for (const { thing_id, time, began, data } of shown) {
    const [start, end] = spanAt(time);
    const places = placesOf.get(thing_id)!;
    let at = places.find((place) => rows[place]!.time >= start && rows[place]!.time <= end);
    if (at === undefined) places.push((at = rows.length));
    const kept = isMerged ? rows[at]?.parameter_values : undefined;
    rows[at] = { thing_id, time, began, parameter_values: { ...kept, ...data } };
  }
  return rows as Rows;
}
