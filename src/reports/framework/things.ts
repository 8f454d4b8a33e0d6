import { uniq } from "es-toolkit";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { filterDgInIotThingsByProps, readQuery } from "@/data/page-paths";
import { type Thing, ThingCategoryId } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { getThingMakeNames, type MakeNames } from "@/data/things";
import { withNumbers } from "@/kit/controls/options";
import type { ReportDefinition, ReportProps } from "./definition";

/** The id of the thing in the address. */
export function namedThingOf({ location }: ReportProps): number | undefined {
  const { thing_id } = readQuery(location.search);
  return thing_id ? Number.parseInt(thing_id, 10) : undefined;
}

/** The makes of generator sets serve compressors too. */
const makeListOf = ({ category }: Thing) =>
  category === ThingCategoryId.compressor ? ThingCategoryId.generator : category;

/** Where a name can't be had, the code that the thing carries stands. */
async function withMakeNames(things: Thing[], { client_id, application_id }: ClientApplication) {
  const categories = uniq(things.filter((thing) => thing.thing_details?.make).map(makeListOf));
  const namesOf = (id: number) =>
    getThingMakeNames(client_id, application_id, id).catch((): MakeNames => ({}));
  const names = await Promise.all(categories.map(namesOf));
  return things.map((thing) => {
    const make = names[categories.indexOf(makeListOf(thing))]?.[thing.thing_details?.make ?? ""];
    return make ? { ...thing, thing_details: { ...thing.thing_details, make } } : thing;
  });
}

async function clientThings(ids: ClientApplication, page: ReportProps): Promise<Thing[]> {
  const reply = await replyOf(getClientThingsList(ids));
  return listOf(filterDgInIotThingsByProps(reply, page, "reports").things);
}

/** Those of the customer that the views hub has chosen, whether rented or not; without one, all. */
export const ofHubCustomer = (things: Thing[], { dg_in_iot_mode, filter_client_id }: ReportProps) =>
  dg_in_iot_mode && filter_client_id
    ? things.filter((thing) => Number(thing.current_assigned_customer) === Number(filter_client_id))
    : things;

/** The things that a report is about. */
export async function loadThings(
  definition: Pick<ReportDefinition, "things" | "categories" | "keeps" | "namesMakes">,
  ids: ClientApplication,
  page: ReportProps,
) {
  const { categories, namesMakes } = definition;
  const named = namedThingOf(page);
  const listed = await (definition.things?.(ids, page) ?? clientThings(ids, page));
  const kept = listed.filter(
    (thing) => (categories?.includes(thing.category) ?? true) && (definition.keeps?.(thing, named) ?? true),
  );
  // Of two with one name, tabs, rows and files say whose figures they show. Partner reports tell more than names.
  const things = definition.things ? kept : withNumbers(kept);
  return namesMakes ? withMakeNames(things, ids) : things;
}
