import type { Axis, AxisOptions, Chart, SVGElement } from "highcharts";
import { clamp, range } from "es-toolkit";
import { brandVariables, themeValue } from "@/kit/theme/brand";
import type { Highcharts as Library } from "./library";

interface DrawnAxis extends Omit<Axis, "chart" | "options"> {
  chart: Chart & { angular?: boolean; polar?: boolean; inverted?: boolean; axisOffset: number[] };
  options: AxisOptions;
  opposite: boolean;
  offset: number;
  side: number;
  left: number;
  top: number;
  width: number;
  labelOffset?: number;
  axisTitle?: SVGElement;
  labelRight?: number;
}

/** The library's moments in which an axis can still be changed, and what they tell. */
interface Moments {
  afterSetOptions: { userOptions: AxisOptions };
  afterSetTickPositions: unknown;
  afterGetOffset: unknown;
  afterGetTitlePosition: { titlePosition: { x: number; y: number } };
}

/** What a unit above its scale needs beside the theme's spacing, and how far above it stands. */
const UNIT_ROOM = 12;
const UNIT_GAP = 9;
/** Between two units above scales that stand beside each other. */
const UNIT_SPACE = 6;
/** Letters of the longest unit that stands there, and how wide a letter is. */
const SHORT_UNIT = 7;
const LETTER = 6;
/** Pixels between two lines of a scale, on a low and on a high chart. */
const LINE_GAPS = [26, 64] as const;
/** Lines that lie closer have no room for a number each. */
const NUMBER_ROOM = 16;
/** Percentages below would lie flat on a scale up to 100. */
const SMALL_PERCENTAGE = 25;
const isUpright = ({ coll, options }: DrawnAxis) => coll === "yAxis" && options.title?.align === "high";

const scalesOf = ({ options }: Chart) => [options.yAxis ?? {}].flat();

/** A curve's colour as small text can have it, darkened like the brand's. None for a pattern or a gradient. */
function textColour({ Color }: typeof Library, colour: unknown) {
  const [, variable] = /^var\((--\w+)\)$/.exec(String(colour)) ?? [];
  const value = variable ? themeValue(variable as `--${string}`) : String(colour);
  const { rgba } = new Color(value) as unknown as { rgba: number[] };
  const channels = rgba.slice(0, 3).map((channel) => channel.toString(16).padStart(2, "0"));
  const hex = `#${channels.join("")}`;
  return /^#[\da-f]{6}$/.test(hex) ? brandVariables(hex)["--brandStrong"] : undefined;
}

/** Beside each other, the last day or number would be cut to "30…". */
const keepWhole = ({ options }: DrawnAxis) =>
  Object.assign(options.labels!.style!, { textOverflow: "none", whiteSpace: "nowrap" });

/** The ends of so many steps, as round as they can be. */
function evenSteps(min: number, max: number, count: number, isWhole: boolean): number[] {
  const least = 10 ** Math.floor(Math.log10((max - min) / count || 1));
  const sizes = min === 0 ? [1, 1.5, 2, 2.5, 3, 4, 5, 6, 8, 10, 20] : [1, 2, 2.5, 5, 10, 20];
  const steps = sizes.map((size) => size * (isWhole ? Math.max(least, 1) : least));
  const firstOf = (step: number) => Math.floor(min / step) * step;
  const fits = (step: number) => firstOf(step) + count * step >= max && !(isWhole && step % 1);
  const step = steps.find(fits) ?? steps.at(-1)!;
  return range(count + 1).map((place) => Number((firstOf(step) + place * step).toPrecision(12)));
}

function placeNumbers(axis: DrawnAxis, own: AxisOptions) {
  const { chart, options } = axis;
  const isPercentage = options.title?.text?.includes("%");
  // A percentage needs no room above 100.
  if (isPercentage) options.maxPadding = own.maxPadding ?? 0;
  // Beside each other, as below lying bars, numbers need the library's own distance.
  if (chart.inverted) keepWhole(axis);
  else options.tickPixelInterval = own.tickPixelInterval ?? clamp(chart.chartHeight / 4.5, ...LINE_GAPS);
  const isShared = scalesOf(chart).length > 1;
  if (isPercentage && isShared) options.softMin = 0;
  const steps = chart.chartHeight < 200 ? 2 : 4;
  options.tickPositioner ??= (min, max) => {
    // The library would draw a line of zeros at half the height.
    if (!isShared) return min === 0 && max === 0 ? [0, 1] : undefined;
    const end = isPercentage && max > SMALL_PERCENTAGE && max < 100 ? 100 : max;
    // A figure that never changes has numbers around it: on the axis it would pass for zero.
    const room = min === max ? Math.abs(min) / 10 : 0;
    // The library would fit scales that share their lines into each other, up to "112 %".
    return evenSteps(min - room, end + room, steps, options.allowDecimals === false);
  };
}

/** Above its scale a unit can be read without turning the head. */
function placeUnit({ chart, opposite, options }: DrawnAxis, own: AxisOptions) {
  const { title, labels } = options;
  if (chart.inverted || !title?.text) return;
  const scales = scalesOf(chart);
  const beside = scales.filter((scale) => Boolean(scale.opposite) === Boolean(opposite));
  const room = (chart.chartWidth / Math.min(scales.length, 2) - 20) / LETTER;
  if (title.text.length > (beside.length > 1 ? SHORT_UNIT : room)) return;
  Object.assign(title, {
    align: "high",
    rotation: 0,
    reserveSpace: false,
    textAlign: opposite ? "right" : "left",
    style: {
      ...title.style,
      fontSize: own.title?.style?.fontSize ?? labels!.style!.fontSize,
      whiteSpace: "nowrap",
    },
  });
}

/** How far a scale reaches from the curves. Above them a unit has room enough, beyond another scale only its own. */
function reachOf({ opposite, offset, labelOffset = 0, axisTitle, options }: DrawnAxis) {
  const line = opposite ? offset : -offset;
  const numbers = Math.abs(labelOffset) + Number(options.labels?.distance ?? 15);
  const unit = line > 0 && axisTitle ? axisTitle.getBBox().width + UNIT_SPACE : 0;
  return line + Math.max(numbers, unit);
}

/** Of several scales each has the colour of its curve. */
function colourScale(library: typeof Library, { chart, series, options }: DrawnAxis) {
  if (chart.yAxis.filter((one) => one.series.length > 0).length < 2) return;
  const [colour, ...others] = new Set(series.map((one) => one.color));
  const color = others.length === 0 ? textColour(library, colour) : undefined;
  if (!color || options.labels!.style!.color === color) return;
  // The library only looks at a style that is another object than before.
  options.labels!.style = { ...options.labels!.style, color };
  options.title!.style = { ...options.title!.style, color };
}

/** Of lines that lie close to each other every second has its number. */
function thinNumbers({ len, tickPositions = [], options, userOptions }: DrawnAxis) {
  if (userOptions.labels?.step || tickPositions.length < 5) return;
  options.labels!.step = len / (tickPositions.length - 1) < NUMBER_ROOM ? 2 : 0;
}

/**
 * What makes the scales of all charts readable at a glance: round numbers also on a low chart, days
 * also on a narrow one, the unit upright above its scale, and each of several scales in the colour
 * of its curve.
 */
export function makeScalesReadable(library: typeof Library) {
  const on = <Name extends keyof Moments>(
    name: Name,
    change: (axis: DrawnAxis, event: Moments[Name]) => void,
  ) =>
    library.addEvent(library.Axis, name, function (this: unknown, event: unknown) {
      const axis = this as DrawnAxis;
      if (!axis.chart.angular && !axis.chart.polar) change(axis, event as Moments[Name]);
    });

  on("afterSetOptions", (axis, { userOptions }) => {
    if (axis.coll === "xAxis") {
      if (axis.options.type === "datetime") keepWhole(axis);
      return;
    }
    placeNumbers(axis, userOptions);
    placeUnit(axis, userOptions);
  });
  on("afterSetTickPositions", (axis) => {
    // The last day may go nearly to the chart's edge, or it would touch the one before.
    if (axis.coll === "xAxis") axis.labelRight = axis.chart.chartWidth - 4;
    if (axis.coll !== "yAxis") return;
    colourScale(library, axis);
    thinNumbers(axis);
  });
  on("afterGetOffset", (axis) => {
    if (!isUpright(axis)) return;
    const { axisOffset } = axis.chart;
    axisOffset[0] = Math.max(axisOffset[0]!, UNIT_ROOM);
    // Without numbers, as of a hidden curve, it would lie over its neighbour's.
    if (!axis.tickPositions?.length) axis.axisTitle?.hide();
    else axisOffset[axis.side] = Math.max(axisOffset[axis.side]!, reachOf(axis));
  });
  on("afterGetTitlePosition", (axis, { titlePosition }) => {
    if (!isUpright(axis)) return;
    const { opposite, left, width } = axis;
    titlePosition.x = opposite ? left + width + reachOf(axis) : left - reachOf(axis);
    titlePosition.y = axis.top - UNIT_GAP;
  });
}
