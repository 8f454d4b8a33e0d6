import { dropNulls, numberOf } from "../lenient";
import type { SiteDataRow, ThingDataRow, Told } from "./readings";
import type { Thing, ThingParameter, ThingsListResponse } from "./things";

/*
 * The platform may leave any field out, or send null for it. Lists are made to fit their types here,
 * once, as they arrive. That happens in place, since a fresh reply belongs to nobody yet and may be
 * large. The records that edit pages start from are other replies, and stay as they came.
 */

const isRecord = (value: unknown): value is object => typeof value === "object" && value !== null;

/** The entries that could be mended; mostly that is the list itself. */
function mended<Entry>(list: Entry[] | undefined, mend: (entry: Entry) => boolean): Entry[] {
  if (!Array.isArray(list)) return [];
  let kept = 0;
  for (const entry of list) if (isRecord(entry) && mend(entry)) list[kept++] = entry;
  if (kept < list.length) list.length = kept;
  return list;
}

/** Without its key nobody can tell what a value is. */
function mendParameter(parameter: ThingParameter): boolean {
  if (typeof parameter.key !== "string" || parameter.key === "") return false;
  if (typeof parameter.name !== "string") parameter.name = String(parameter.name ?? parameter.key);
  if (parameter.unit === null) delete parameter.unit;
  if (parameter.allowed_visualizations === null) delete parameter.allowed_visualizations;
  return true;
}

const NO_CATEGORY = 0;

function mendThing(thing: Thing): boolean {
  // The keys of a null place stay: they tell that it is missing.
  if (thing.latitude === null) thing.latitude = undefined;
  if (thing.longitude === null) thing.longitude = undefined;
  dropNulls(thing);
  thing.id = numberOf(thing.id);
  thing.name = String(thing.name ?? "") || `Thing ${thing.id}`;
  thing.category = numberOf(thing.category) || NO_CATEGORY;
  if (thing.parameters) thing.parameters = mended(thing.parameters, mendParameter);
  if (thing.devices) thing.devices = mended(thing.devices, () => true);
  return !Number.isNaN(thing.id);
}

/** A thing without an id is left out; one without a name is called by its id. */
export function wholeThingsList(reply: ThingsListResponse): ThingsListResponse {
  if (!isRecord(reply)) return reply;
  dropNulls(reply);
  if (reply.things) reply.things = mended(reply.things, mendThing);
  if (reply.things_categories) {
    reply.things_categories = mended(reply.things_categories, (category) => {
      dropNulls(category);
      category.name ??= `Type ${category.id}`;
      if (category.parameter_details) {
        category.parameter_details = mended(category.parameter_details, ({ key }) => Boolean(key));
      }
      return category.id !== undefined;
    });
  }
  return reply;
}

/** A thing that a pushed change was merged into. */
export function wholeThing(thing: Thing): Thing {
  mendThing(thing);
  return thing;
}

/** A row that lacks its time is left out, like one that could be anybody's; one without values is empty. */
export function wholeRows<Row extends Told<ThingDataRow | SiteDataRow>, Answer extends { data?: Row[] }>(
  reply: Answer & { data?: Row[] },
  owner: "thing_id" | "site_id",
  asked: readonly number[],
): Answer {
  if (!isRecord(reply) || reply.data === undefined) return reply;
  const onlyOwner = asked?.length === 1 ? asked[0] : undefined;
  reply.data = mended(reply.data, (row) => {
    const ids = row as Partial<Record<typeof owner, number>>;
    ids[owner] = numberOf(ids[owner] ?? onlyOwner);
    const time = numberOf(row.time);
    row.time = time;
    if (!isRecord(row.parameter_values)) row.parameter_values = {};
    return !Number.isNaN(time + ids[owner]);
  });
  return reply;
}
