import { uniq } from "es-toolkit";
import { viewerOf } from "@/data/access";
import { chosen, type QueryValues } from "@/data/requests/send";
import { toIsoTime } from "@/data/time";
import { standsAlone } from "@/kit/filters/comparison";
import { type Field, fields } from "../filters/fields";
import type { TripFilter } from "../filters/filter";
import { tripFigures } from "./columns";
import { summaryKeysOf } from "./summary";

export interface Paging {
  page: number;
  pageSize: number;
  /** By a column's `sorter_key`. */
  sort?: { key: string; order: "asc" | "desc" };
}

export interface Asker {
  application_id: number;
  isTestDrive: boolean;
}

const NUMBER = String.raw`\d+(\.\d+)?`;
const numberForm = new RegExp(`^((=|<=|>=|<|>)_${NUMBER}|between_${NUMBER}-${NUMBER})$`);
const textForm = /^(between|contains|notContain|is|isNot)_./s;

/** A field's value as the platform reads it; nothing for one that is unset or unfinished. */
function queryValueOf({ kind }: Field, value: string, { isTestDrive }: Asker): string | undefined {
  if (kind === "phase") return value ? `is_${value}` : undefined;
  if (kind === "purpose") return isTestDrive ? chosen(value) : undefined;
  if (standsAlone(value)) return value;
  if (kind === "number") return numberForm.test(value) ? value.replace("-", ",") : undefined;
  // A phone's keyboard adds a blank to each word that it completes.
  const text = value.trimEnd();
  return textForm.test(text) ? text : undefined;
}

/** Summary and graph are of all the trips, so they are asked for once for each filter. */
export function tripsQueryOf(
  filter: TripFilter,
  paging: Paging,
  asker: Asker,
  withSummary: boolean,
): QueryValues {
  const { category, range, values } = filter;
  return {
    page_no: paging.page,
    results_per_page: paging.pageSize,
    tag_options: true,
    application_id: asker.application_id,
    start_after: toIsoTime(range[0]),
    start_before: toIsoTime(range[1]),
    category_id: category,
    vendor_id: filter.vendor_id,
    client_id: filter.client_id,
    thing_list: filter.thing_id,
    ...Object.fromEntries(
      fields.map((field) => [field.queryKey, queryValueOf(field, values[field.url_name] ?? "", asker)]),
    ),
    parameters: JSON.stringify(uniq(tripFigures[category].map(({ source }) => source?.[0]))),
    ...(withSummary && {
      trip_graph: viewerOf(asker).side !== "owner",
      summary_parameters: JSON.stringify(summaryKeysOf(category)),
    }),
    task_type: 1,
    GetDetails: true,
    get_counts: false,
    get_summary: false,
    get_trends: false,
    order_key: paging.sort?.key,
    order_by: paging.sort?.order,
  };
}
