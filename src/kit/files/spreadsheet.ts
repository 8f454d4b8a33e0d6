import writeSheet from "write-excel-file/universal";
import type { Cell } from "./cell";

const LONGEST_NAME = 31;

/** A title as the format allows it on a sheet's tab. */
export const sheetName = (title: string) =>
  title
    .replace(/[\\/?*[\]:]/g, " ")
    .slice(0, LONGEST_NAME)
    .replace(/^['\s]+|['\s]+$/g, "") || "Sheet1";

/** A workbook of one sheet. Texts stay texts, also those that look like formulas. */
export function spreadsheetFile(rows: readonly (readonly Cell[])[], title: string): Promise<Blob> {
  const cells = rows.map((row) => row.map((cell) => (cell === "" ? null : (cell ?? null))));
  return writeSheet(cells, { sheet: sheetName(title) }).toBlob();
}
