import Highcharts from "highcharts/esm/highcharts.js";
import "highcharts/esm/highcharts-more.js";
import "highcharts/esm/modules/accessibility.js";
import "highcharts/esm/modules/datagrouping.js";
import "highcharts/esm/modules/exporting.js";
import { pickBy } from "es-toolkit";
import { instantOf, offsetAt } from "@/data/time/zone";
import { makeScalesReadable } from "./scales";

export { Highcharts };
export type { Chart as DrawnChart, Options, Point as ChartPoint } from "highcharts";

// Formatters put names and units into markup of their own: whatever these hold, a chart links to nothing and fetches nothing.
const { AST } = Highcharts;
AST.allowedTags = AST.allowedTags.filter((tag) => !["a", "img", "style"].includes(tag));
const leading = ["href", "xlink:href", "src", "clip-path"];
AST.allowedAttributes = AST.allowedAttributes.filter((name) => !leading.includes(name));
const { parseStyle } = AST as unknown as Record<"parseStyle", (style: string) => Record<string, string>>;
const fetches = /\\|(?:url|src|image|image-set)\(/i;
Object.assign(AST, {
  parseStyle: (style: string) => pickBy(parseStyle(style), (value) => !fetches.test(value)),
});

interface ZonedTime {
  timezone?: string;
  getTimezoneOffset(at: number): number;
  toParts(at?: number | Date): number[];
  makeTime(...wall: Parameters<typeof Date.UTC>): number;
}

/**
 * Charts read the application's own clock. To know a zone's offset the library's needs what
 * older web views lack, and it gets zones wrong that are half hours behind UTC.
 * `Time` is only made from the class that charts use: what it is given itself doesn't reach them.
 */
const time = Object.getPrototypeOf(Highcharts.Time.prototype) as ZonedTime;
const offsetOf = (at: number, zone?: string) => offsetAt(Math.floor(at / 1000), zone) * 1000;

time.getTimezoneOffset = function (at) {
  return -offsetOf(at, this.timezone);
};
time.toParts = function (at = 0) {
  const clock = new Date(Number(at) + offsetOf(Number(at), this.timezone));
  return [
    clock.getUTCFullYear(),
    clock.getUTCMonth(),
    clock.getUTCDate(),
    clock.getUTCHours(),
    clock.getUTCMinutes(),
    clock.getUTCSeconds(),
    clock.getUTCMilliseconds(),
    clock.getUTCDay(),
  ];
};
time.makeTime = function (...wall) {
  return Math.round(instantOf(Date.UTC(...wall) / 1000, this.timezone) * 1000);
};

interface TimeAxis {
  chart: { time: ZonedTime };
  getTimeTicks(...scale: unknown[]): { info?: { boundaryTicks?: Record<string, string> } };
}

/** The library labels the first hour of an axis with its day, which reads as midnight. Only midnight is. */
const axis = Highcharts.Axis.prototype as unknown as TimeAxis;
const { getTimeTicks } = axis;
axis.getTimeTicks = function (...scale) {
  const ticks = getTimeTicks.apply(this, scale);
  const boundaries = ticks.info?.boundaryTicks ?? {};
  for (const [at, unit] of Object.entries(boundaries)) {
    if (unit === "day" && this.chart.time.toParts(Number(at))[3] !== 0) delete boundaries[at];
  }
  return ticks;
};

interface Columns {
  columnIndex?: number;
  options: { pointPadding?: number };
  chart: { inverted?: boolean };
  getColumnMetrics(): { width: number; offset: number; paddedWidth: number; columnCount: number };
}

/** Columns that are as wide as they may be stand side by side: those of a single day would be far apart. */
const { seriesTypes } = Highcharts as unknown as { seriesTypes: { column: { prototype: Columns } } };
const columns = seriesTypes.column.prototype;
const { getColumnMetrics } = columns;
columns.getColumnMetrics = function () {
  const metrics = getColumnMetrics.call(this);
  const { columnIndex = 0, options, chart } = this;
  const { paddedWidth, width, columnCount } = metrics;
  const gap = paddedWidth - width / (1 - 2 * (options.pointPadding ?? 0));
  if (columnCount > 1 && gap > 0 && !chart.inverted)
    metrics.offset -= gap * (columnIndex - (columnCount - 1) / 2);
  return metrics;
};

makeScalesReadable(Highcharts);
