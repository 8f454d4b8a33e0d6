import { uniq } from "es-toolkit";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { getThingRows } from "@/data/live/requests";
import { AggregationPeriod, type ParameterAttribute, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { TimeRange } from "@/data/time";
import type { ReportProps } from "../framework/definition";
import { ofHubCustomer } from "../framework/things";
import { type Catalogue, dropAqiParameter } from "./catalogue";
import { type CustomReportOptions, keysOf, windowOf } from "./options";

export async function loadCatalogue(page: ReportProps): Promise<Catalogue> {
  const { client_id, application_id, report_disabled_cats = [] } = page;
  const [list, application] = await Promise.all([
    replyOf(getClientThingsList({ client_id, application_id })),
    replyOf(getApplicationThingCategories(application_id)),
  ]);
  const things = ofHubCustomer(listOf(list.things), page);
  return {
    things: dropAqiParameter(things.filter(({ category }) => !report_disabled_cats.includes(category))),
    things_categories: listOf(list.things_categories),
    applicationThings: listOf(application.things_categories),
  };
}

export function attributesOf(options: CustomReportOptions): ParameterAttribute[] {
  if (options.dtype !== "average") return options.dtype === "raw" ? [] : ["sum"];
  const keys = keysOf(options);
  if (!keys.includes("aqi")) return ["min", "max", "avg"];
  return keys.length === 1 ? ["value"] : ["min", "max", "avg", "value"];
}

type Load = (range: TimeRange, period: AggregationPeriod) => Promise<ThingDataRow[]>;

/**
 * What is only added up comes by whole days, and in short intervals before the first and from the last one
 * on: a year of those would be more than a phone can hold. The days are those of the platform.
 */
async function loadSums(load: Load, [from, upto]: TimeRange, shortest: AggregationPeriod) {
  const beginOf = ({ time, began = time }: ThingDataRow) => began;
  const days = (await load([from, upto], AggregationPeriod.day)).filter((row) => beginOf(row) >= from);
  const begins = uniq(days.map(beginOf));
  const first = Math.min(...begins, upto + 1);
  const last = Math.max(...begins, first);
  const ends: TimeRange[] = [
    [from, first - 1],
    [last, upto],
  ];
  const short = await Promise.all(
    ends.filter(([start, end]) => start <= end).map((range) => load(range, shortest)),
  );
  return [...days.filter((row) => beginOf(row) < last), ...short.flat()];
}

export function loadRows(ids: ClientApplication, options: CustomReportOptions) {
  const { device_id_list, tinterval, dtype } = options;
  const [keys, attributes] = [keysOf(options), attributesOf(options)];
  const load: Load = (range, period) => getThingRows(ids, device_id_list, range, period, keys, attributes);
  const range = windowOf(options, tinterval);
  return dtype === "cumulative" && tinterval < AggregationPeriod.day
    ? loadSums(load, range, tinterval)
    : load(range, tinterval);
}
