import type { Cell } from "@/kit/files/cell";
import { compareTexts } from "@/kit/lists/list-columns";
import type { ReportRecord } from "@/kit/report/description";
import type { Column } from "./builder";

/** Run times count as their digits without the colons; what is no number comes lowest. */
function figureOf(cell: Cell): number {
  const figure = Number.parseFloat(String(cell).replaceAll(/ ?: ?/g, ""));
  return Number.isNaN(figure) ? -Number.MAX_VALUE : figure;
}

export function sorterOf({ sort, dataIndex }: Column) {
  if (!sort) return undefined;
  return (one: ReportRecord, other: ReportRecord) =>
    sort === "text"
      ? compareTexts(String(one[dataIndex]), String(other[dataIndex]))
      : figureOf(one[dataIndex]) - figureOf(other[dataIndex]);
}

const figure = /^(-?[\d.: ]*[*%]?|NA)$/;

/** Figures stand right, so that their digits align. */
export function holdsFigures({ dataIndex }: Column, rows: readonly ReportRecord[]) {
  const texts = rows.map((row) => String(row[dataIndex] ?? ""));
  return texts.some(Boolean) && texts.every((text) => figure.test(text));
}

/** Longer than a date with its time. */
const LONG_TEXT = 22;
/** The same for names, and for the column that stays in sight. */
const LONG_NAME = 14;

/** Names and addresses may break, dates and figures may not. */
export function holdsLongTexts({ dataIndex }: Column, rows: readonly ReportRecord[], isFixed: boolean) {
  const texts = rows.map((row) => String(row[dataIndex] ?? ""));
  const longest = isFixed || !texts.some((text) => /\d/.test(text)) ? LONG_NAME : LONG_TEXT;
  return texts.some((text) => text.length > longest);
}
