import { union } from "es-toolkit";
import type { AggregationPeriod, ParameterAttribute } from "@/data/records";

export interface ItemRequest {
  /** "raw" or "aggregate"; others are not sent. */
  type: string;
  aggr_period: number | string;
  params: string[] | string;
  param_attr?: ParameterAttribute[];
}

export interface TableView {
  type: "Table";
  value: "summary_table" | "detailed_table";
  /** Of a summary. */
  columns?: "value" | "avg,min,max";
}

export interface TextView {
  type: "Text";
  name?: string;
  weight?: "bold" | "normal";
  /** `dynamic` is "thing::<field>" or "thing_details::<field>". */
  value: { static?: string; dynamic?: string };
}

export interface ReportItem {
  id: string | number;
  api: ItemRequest[];
  view: (TableView | TextView)[];
}

/** A parameter report whose content is fixed. The user chooses only things and range. */
export interface PredefinedReportOptions {
  name: string;
  time_interval_in_days: number;
  param_with_api: ReportItem[];
}

export interface RequestGroup {
  /** Requests with the same one are sent as one. */
  key: string;
  isRaw: boolean;
  period: AggregationPeriod;
  params: string[];
  attributes: ParameterAttribute[];
}

/** The requests of some items, each pair of type and period once. */
export function requestGroups(items: readonly ReportItem[]): RequestGroup[] {
  const groups = new Map<string, RequestGroup>();
  for (const { type, aggr_period, params, param_attr = [] } of items.flatMap(({ api }) => api)) {
    if (type !== "raw" && type !== "aggregate") continue;
    const key = `${type}_${aggr_period}`;
    const known = groups.get(key);
    groups.set(key, {
      key,
      isRaw: type === "raw",
      period: (type === "raw" ? 0 : Number(aggr_period)) as AggregationPeriod,
      params: union(known?.params ?? [], [params].flat()),
      attributes: union(known?.attributes ?? [], param_attr),
    });
  }
  return [...groups.values()];
}
