import type { Axis, AxisOptions, Chart } from "highcharts";
import { clamp } from "es-toolkit";
import { themeValue } from "@/kit/theme/brand";
import type { Highcharts as Library } from "./library";

interface DrawnAxis extends Omit<Axis, "chart" | "options"> {
  chart: Chart & { angular?: boolean; polar?: boolean; inverted?: boolean; axisOffset: number[] };
  options: AxisOptions;
  opposite: boolean;
  offset: number;
  left: number;
  top: number;
  width: number;
  labelOffset?: number;
  labelRight?: number;
  getOffset(): void;
  getTitlePosition(title: unknown): { x: number; y: number };
}

/** Where a unit stands above the end of its scale. */
const TITLE_ROOM = 12;
const isUpright = ({ coll, options }: DrawnAxis) => coll === "yAxis" && options.title?.align === "high";

const axesOf = ({ options }: Chart) => [options.yAxis ?? {}].flat();

/** An axis beside another on the same side has no room for more than a unit. */
function hasRoomAbove({ chart, opposite }: DrawnAxis, text = "") {
  const beside = axesOf(chart).filter((axis) => Boolean(axis.opposite) === opposite);
  return beside.length < 2 || text.length < 6;
}

/** A colour of a curve that small text can have. */
function textColour({ Color }: typeof Library, colour: unknown) {
  const [, variable] = /^var\((--\w+)\)$/.exec(String(colour)) ?? [];
  const value = variable ? themeValue(variable as `--${string}`) : String(colour);
  return new Color(value).setOpacity(1).tweenTo(new Color(themeValue("--text") || "#000"), 0.35);
}

/** Of lines that lie close to each other every second has its number. */
function thinLabels({ coll, len, tickPositions = [], options, userOptions }: DrawnAxis) {
  if (coll !== "yAxis" || userOptions.labels?.step || tickPositions.length < 5) return;
  options.labels!.step = len / (tickPositions.length - 1) < 16 ? 2 : 0;
}

function colourScale(library: typeof Library, { chart, coll, series, options }: DrawnAxis) {
  if (coll !== "yAxis" || chart.yAxis.filter((one) => one.series.length > 0).length < 2) return;
  const colours = new Set(series.map((one) => one.color));
  if (colours.size !== 1) return;
  const color = textColour(library, [...colours][0]);
  Object.assign(options.labels!.style!, { color });
  Object.assign(options.title!.style!, { color });
}

/**
 * What makes the scales of all charts readable at a glance: round numbers also on a low chart, days
 * also on a narrow one, the unit upright above its scale, and each of several scales in the colour
 * of its curve.
 */
export function makeScalesReadable(library: typeof Library) {
  const { addEvent, Axis } = library;

  addEvent(Axis, "afterSetOptions", function (this: unknown, event: unknown) {
    const axis = this as DrawnAxis;
    const { chart, coll, options } = axis;
    const { userOptions } = event as { userOptions: AxisOptions };
    if (chart.angular || chart.polar) return;
    if (coll === "xAxis") {
      if (chart.chartWidth < 500) options.tickPixelInterval = userOptions.tickPixelInterval ?? 72;
      // The last day was cut to "30…".
      if (options.type === "datetime") Object.assign(options.labels!.style!, { textOverflow: "none" });
      return;
    }
    options.tickPixelInterval = userOptions.tickPixelInterval ?? clamp(chart.chartHeight / 4.5, 26, 64);
    const { title } = options;
    if (chart.inverted || !title?.text || !hasRoomAbove(axis, title.text)) return;
    const width = `${chart.chartWidth / Math.min(axesOf(chart).length, 2) - 20}px`;
    const style = { ...title.style, width, textOverflow: "ellipsis" };
    const textAlign = axis.opposite ? "right" : "left";
    Object.assign(title, { align: "high", rotation: 0, reserveSpace: false, textAlign, style });
  });

  const prototype = Axis.prototype as unknown as DrawnAxis;
  const { getOffset, getTitlePosition } = prototype;
  prototype.getTitlePosition = function (title) {
    if (!isUpright(this)) return getTitlePosition.call(this, title);
    const labels = Math.abs(this.labelOffset ?? 0) + Number(this.options.labels?.distance ?? 15);
    const x = this.opposite
      ? this.left + this.width + this.offset + labels
      : this.left + this.offset - labels;
    return { x, y: this.top - TITLE_ROOM };
  };

  prototype.getOffset = function () {
    colourScale(library, this);
    // Labels may reach the chart's edge.
    if (this.coll === "xAxis") this.labelRight = this.chart.chartWidth;
    else if (!this.chart.angular) thinLabels(this);
    getOffset.call(this);
    const { axisOffset } = this.chart;
    if (isUpright(this)) axisOffset[0] = Math.max(axisOffset[0]!, TITLE_ROOM);
  };
}
