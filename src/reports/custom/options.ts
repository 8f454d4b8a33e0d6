import { uniq } from "es-toolkit";
import type { AggregationPeriod } from "@/data/records";
import { startOf, type TimeRange } from "@/data/time";

export type DataFormat = "raw" | "average" | "cumulative";
export type ReportView = "grid" | "graph";

/** Of raw data and averages. Totals have one table, without a title. */
export const tableTitles = { summary_table: "Summary Data", detailed_table: "Detailed Data" };
export type TableType = keyof typeof tableTitles;

/** Which things, and when. */
export interface ReportScope {
  /** Missing for a user without things. */
  pcategory?: number;
  /** In the order of the file. */
  device_id_list: number[];
  from_time: number;
  upto_time: number;
}

/** What a custom report shows. Hosts send it under these names, too. */
export interface CustomReportOptions extends ReportScope {
  dtype: DataFormat;
  /** 0 for raw data. */
  tinterval: AggregationPeriod;
  /** Says which of the two selections counts. */
  param_type_radio: "total" | "thing_wise";
  tpara: string[];
  thing_wise_param_selection: Record<number, string[] | undefined>;
  /** The code of the range's name. */
  drva: number;
  r_view: ReportView[];
  graph_view: "one" | "different";
  /** Both unless a host says it. */
  table_type?: TableType[];
}

type Selections = Pick<CustomReportOptions, "param_type_radio" | "tpara" | "thing_wise_param_selection">;

export const keysOfThing = (options: Selections, id: number): string[] =>
  (options.param_type_radio === "total" ? options.tpara : options.thing_wise_param_selection[id]) ?? [];

export const withKeysOfThing = (options: Selections, id: number, keys: string[]): Partial<Selections> =>
  options.param_type_radio === "total"
    ? { tpara: keys }
    : { thing_wise_param_selection: { ...options.thing_wise_param_selection, [id]: keys } };

/** Of all its things. */
export const keysOf = (options: CustomReportOptions): string[] =>
  uniq(
    [...options.device_id_list].sort((one, other) => one - other).flatMap((id) => keysOfThing(options, id)),
  );

/**
 * What the platform is asked for. A range that ends at 12:00 has the readings of that minute, but no interval that
 * begins in it.
 */
export const windowOf = ({ from_time, upto_time }: ReportScope, period: AggregationPeriod): TimeRange => [
  from_time,
  period ? Math.max(from_time, startOf("minute", upto_time) - 1) : upto_time,
];

const LONGEST_RAW = 7 * 86_400;

export const isTooLong = ({ dtype, from_time, upto_time }: CustomReportOptions) =>
  dtype === "raw" && upto_time - from_time > LONGEST_RAW;

export const isComplete = (options: CustomReportOptions) =>
  keysOf(options).length > 0 && options.r_view.length > 0 && !isTooLong(options);

/** A host's record may leave out what its report doesn't need, and write numbers as texts. */
export const optionsOfHost = (input: Partial<CustomReportOptions>): CustomReportOptions => ({
  dtype: "average",
  param_type_radio: input.thing_wise_param_selection ? "thing_wise" : "total",
  tpara: [],
  thing_wise_param_selection: {},
  drva: 1,
  r_view: ["grid"],
  graph_view: "different",
  ...input,
  device_id_list: (input.device_id_list ?? []).map(Number),
  tinterval: (input.dtype === "raw" ? 0 : Number(input.tinterval) || 86_400) as AggregationPeriod,
  from_time: Number(input.from_time),
  upto_time: Number(input.upto_time),
});
