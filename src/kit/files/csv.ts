import Papa from "papaparse";
import type { Cell } from "./cell";

/** What a spreadsheet program would take for a formula and run; numbers are none. */
const formula = /^(?![+-]?[\d.,]+$)[=+\-@\t\r]/;

/** Comma-separated text that spreadsheet programs read with all its letters. */
export function csvFile(rows: readonly (readonly Cell[])[]): Blob {
  const width = Math.max(0, ...rows.map((row) => row.length));
  const full = rows.map((row) => Array.from({ length: width }, (_, column) => row[column] ?? ""));
  const text = Papa.unparse(full, { escapeFormulae: formula });
  return new Blob(["\ufeff", text], { type: "text/csv;charset=utf-8" });
}
