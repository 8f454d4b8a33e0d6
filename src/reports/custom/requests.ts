import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { getThingRows } from "@/data/live/requests";
import { filterDgInIotThingsByProps } from "@/data/page-paths";
import type { ParameterAttribute } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { ReportProps } from "../framework/definition";
import { type Catalogue, dropAqiParameter } from "./catalogue";
import { type CustomReportOptions, keysOf } from "./options";

export async function loadCatalogue(page: ReportProps): Promise<Catalogue> {
  const { client_id, application_id, report_disabled_cats = [] } = page;
  const [list, application] = await Promise.all([
    replyOf(getClientThingsList({ client_id, application_id })),
    replyOf(getApplicationThingCategories(application_id)),
  ]);
  const things = listOf(filterDgInIotThingsByProps(list, page, "reports").things);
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

export function loadRows(ids: ClientApplication, options: CustomReportOptions) {
  const { device_id_list, from_time, upto_time, tinterval } = options;
  return getThingRows(
    ids,
    device_id_list,
    [from_time, upto_time],
    tinterval,
    keysOf(options),
    attributesOf(options),
  );
}
