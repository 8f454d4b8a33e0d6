import { isNil } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { findByThing, type LatestRow } from "@/data/live";
import { RunStatus, type Thing, type ThingCategory } from "@/data/records";
import { getThingIcon, type MakeNames } from "@/data/things";
import { minuteText } from "@/data/time";
import type { DrawerThing, HeaderRecord, ThingDetail } from "../widgets/header-record";

export const categoryOf = (categories: readonly ThingCategory[] | undefined, thing: Thing | undefined) =>
  categories?.find(({ id }) => id === thing?.category);

const stateOf = (category: ThingCategory | undefined, row: LatestRow | undefined) => ({
  no_status: category?.no_status,
  status_option_includes_stopped: category?.status_options?.includes("Stopped"),
  onOffStatus: row?.OnOffStatus ?? RunStatus.notConnected,
});

function detailsOf(thing: Thing, category: ThingCategory | undefined, makes: MakeNames): ThingDetail[] {
  if (!category) return [];
  const kind = { key: "category", name: "", value: category.name };
  const details = thing.thing_details;
  if (!category.is_thing_details || !details) return [kind];
  const { make, model, serial_no, kva } = details;
  return [
    kind,
    { key: "make", name: "Make: ", value: make ? makes[make] || make : "NA" },
    { key: "model", name: "Model: ", value: model || "NA" },
    ...(isNil(serial_no) ? [] : [{ key: "sl_no", name: "Serial No: ", value: serial_no }]),
    ...(kva ? [{ key: "kva", name: "", value: `${kva} kva` }] : []),
  ];
}

/** What the header says of the thing shown. */
export function headerRecordOf(
  thing: Thing,
  row: LatestRow,
  categories: readonly ThingCategory[],
  vendor_id: PageProps["vendor_id"],
  maintenance: string | undefined,
  makes: MakeNames = {},
): HeaderRecord {
  const category = categoryOf(categories, thing);
  const { onOffStatus, ...state } = stateOf(category, row);
  return {
    ...state,
    name: thing.name,
    date: minuteText(row.time, "No Data Received"),
    dgStatus: onOffStatus,
    thing_details: detailsOf(thing, category, makes),
    thing_category_icon: getThingIcon(thing, vendor_id),
    cat: thing.category,
    maintenance,
  };
}

/** Everything that the drawer offers, in the order of the list. */
export const drawerThingsOf = (
  things: readonly Thing[],
  rows: readonly LatestRow[],
  categories: readonly ThingCategory[],
): DrawerThing[] =>
  things.map((thing) => ({
    id: thing.id,
    name: thing.name,
    ...stateOf(categoryOf(categories, thing), findByThing(rows, thing.id)),
  }));
