import type { Options } from "highcharts";
import { readMarkup, type Piece } from "@/kit/text/markup";

const escaped = (text: string) => text.replace(/&/g, "&amp;").replace(/</g, "&lt;").replace(/>/g, "&gt;");

function written(piece: Piece): string {
  if (typeof piece === "string") return escaped(piece);
  const { shape, pieces } = piece;
  return shape === "br" ? "<br/>" : `<${shape}>${pieces.map(written).join("")}</${shape}>`;
}

/** "m<sup>3</sup>" keeps its shape; links, pictures and styles go. */
export const harmlessText = (text: string) =>
  text.includes("<") ? readMarkup(text).map(written).join("") : text;

/** `true` marks a text; lists are gone through wherever they stand. */
type Places = true | { [name: string]: Places } | ((value: unknown) => unknown);

const title = { text: true } as const;
const axis = { title, categories: true, plotLines: { label: title }, plotBands: { label: title } } as const;
const tooltip = { valuePrefix: true, valueSuffix: true } as const;

const isNamed = (point: unknown) =>
  typeof point === "object" &&
  point !== null &&
  ("name" in point || typeof (point as [unknown])[0] === "string");

/** Slices and bars have names, as `{ name, y }` or `[name, y]`; a trend's many points have none, and aren't copied. */
const points = (data: unknown) =>
  Array.isArray(data) && data.some(isNamed)
    ? data.map((point) => cleaned(point, Array.isArray(point) ? true : { name: true }))
    : data;

/** Where names and units stand. People type those, and the library reads them as markup. */
const texts: Places = {
  title,
  subtitle: title,
  xAxis: axis,
  yAxis: axis,
  tooltip,
  series: { name: true, tooltip, data: points },
};

function cleaned(value: unknown, places: Places): unknown {
  if (typeof places === "function") return places(value);
  if (Array.isArray(value)) return value.map((one) => cleaned(one, places));
  if (places === true) return typeof value === "string" ? harmlessText(value) : value;
  if (typeof value !== "object" || value === null) return value;
  const copy: Record<string, unknown> = { ...value };
  for (const [name, below] of Object.entries(places)) {
    if (name in copy) copy[name] = cleaned(copy[name], below);
  }
  return copy;
}

export const withHarmlessTexts = (options: Options) => cleaned(options, texts) as Options;
