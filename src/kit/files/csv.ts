import type { Cell } from "./cell";

/** What a spreadsheet program would take for a formula and run; numbers are none, nor is a lone "-". */
const formula = /^(?![+-]?[\d.,]*$)[=+\-@\t\r]/;

/**
 * The same within a text. In many countries a ";" begins another column, and programs there heed quotes
 * only at the beginning of one: where a line begins with a number, a text's quotes don't hold it together.
 */
const formulaWithin = /([;\t\r\n][ "]*)(?=[=+\-@])(?![+-]?[\d.,]*(?:[;\t\r\n]|$))/g;

/** Programs that find no mark at the beginning take a file's letters for those of another alphabet. */
export const csvBlob = (text: string) => new Blob(["\ufeff", text], { type: "text/csv;charset=utf-8" });

/** Texts that can stand between quotes as they are: nearly all. */
const harmless = /^[^=+\-@;\t\r\n"\0][^;\t\r\n"\0]*$/;

function fieldOf(cell: Cell): string {
  if (typeof cell !== "string") return String(cell ?? "");
  if (harmless.test(cell)) return `"${cell}"`;
  // A device's packet may hold it. Programs drop it, and a formula behind it would begin its column.
  const text = cell.replaceAll("\0", "");
  const mark = formula.test(text) ? "'" : "";
  return `"${mark}${text.replaceAll(formulaWithin, "$1'").replaceAll('"', '""')}"`;
}

/** A line of a file. Texts are in quotes, which also hold those with a ";" together wherever they are heeded. */
export const csvRecord = (cells: readonly Cell[]): string => cells.map(fieldOf).join(",");

/** Comma-separated text that spreadsheet programs read with all its letters. */
export function csvFile(rows: readonly (readonly Cell[])[]): Blob {
  // The lines of a long log are more than a browser takes as arguments.
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  const full = rows.map((row) => Array.from({ length: width }, (_, column) => row[column] ?? null));
  return csvBlob(full.map(csvRecord).join("\r\n"));
}
