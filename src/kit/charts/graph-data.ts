import type { Options, SeriesOptionsType } from "highcharts";

/**
 * The library's types give completion, and callbacks their `this`. What pages copy from the
 * default description is typed wider, and is as good.
 */
type Wide<Group> = Group | object;

const groups = [
  "chart",
  "title",
  "subtitle",
  "xAxis",
  "yAxis",
  "legend",
  "tooltip",
  "credits",
  "exporting",
  "plotOptions",
  "responsive",
  "pane",
] as const;

export type GraphConfig = { [Name in (typeof groups)[number]]?: Wide<Options[Name]> } & {
  /** The zone whose clock the chart shows; UTC when missing. */
  timezone?: string;
};

export type GraphSeries = Wide<SeriesOptionsType>;

/** What a page hands to a chart. */
export interface GraphData {
  config?: GraphConfig;
  series_data?: readonly GraphSeries[];
}

/** The charting library's options for a description, but for its series. */
export function graphOptions(config: GraphConfig = {}): Options {
  const options: Record<string, unknown> = { time: { timezone: config.timezone || "UTC" } };
  for (const group of groups) {
    if (config[group]) options[group] = config[group];
  }
  return options;
}
