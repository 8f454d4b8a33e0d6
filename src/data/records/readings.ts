import type { PlatformDay } from "../time";
import type { Reply } from "../requests/endpoint";
import type { AggregationPeriod } from "./codes";

/** The latest values of one thing, from the things list or a socket message. */
export interface LatestDataRecord {
  thing_id: number;
  time: number;
  type?: "raw" | "1_hr_avg" | "1_day_avg" | (string & {});
  data: Record<string, string | number | null | undefined>;
  status_changes?: Record<string, { old?: unknown; new?: unknown }>;
  start_time?: number;
}

export type ParameterAttribute =
  | "sum"
  | "avg"
  | "min"
  | "max"
  | "snapshot"
  | "initial"
  | "value"
  | "aqi_subindex"
  | "responsible_parameter";

export interface DataWindow {
  data_type: "raw" | "aggregate";
  aggregation_period: AggregationPeriod;
  parameters: string[];
  /** Empty for raw data. */
  parameter_attributes: ParameterAttribute[];
  from_time: number;
  upto_time: number;
}
export interface ThingDataQuery extends DataWindow {
  things: number[];
}
export interface SiteDataQuery extends DataWindow {
  sites: number[];
}

/** Holds only the attributes that were asked for. */
export interface AggregateValues {
  sum?: number;
  avg?: number;
  min?: number;
  max?: number;
  /** At the end of the bucket. */
  snapshot?: number | string;
  /** At its start. */
  initial?: number | string;
  value?: number | string;
  aqi_subindex?: number;
  responsible_parameter?: string;
}

export interface ThingDataRow {
  thing_id: number;
  /** For aggregates the start of the bucket; for a day that of the user's day. */
  time: number;
  /** When the platform's own day began, where that is another moment. */
  began?: number;
  parameter_values: Record<string, AggregateValues | string | number | null | undefined>;
}
export interface SiteDataRow extends Omit<ThingDataRow, "thing_id"> {
  site_id: number;
}

/** As it comes: the days of the platform are not yet the user's. */
export type Told<Row extends { time: number }> = Omit<Row, "time"> & { time: PlatformDay };

export type ThingDataReply = Reply<{ data: Told<ThingDataRow>[] }>;
export type SiteDataReply = Reply<{ data: Told<SiteDataRow>[] }>;
