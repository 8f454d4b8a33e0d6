import writeSheet, { type CellObject } from "write-excel-file/universal";
import type { Cell } from "./cell";

/** A cell with a look of its own, or one that reaches over its neighbours. */
export type StyledCell = CellObject;

const LONGEST_NAME = 31;

/** A title as the format allows it on a sheet's tab. */
export const sheetName = (title: string) =>
  title
    .replace(/[\\/?*[\]:]/g, " ")
    .slice(0, LONGEST_NAME)
    .replace(/^['\s]+|['\s]+$/g, "") || "Sheet1";

/** The writer has no setting for the colour of a sheet's tab; it stands first in the sheet's file. */
const tabColour = (argb: string) => ({
  files: {
    transform: {
      "xl/worksheets/sheet{id}.xml": {
        transform: (content: string) =>
          content.replace(/<worksheet[^>]*>/, `$&<sheetPr><tabColor rgb="${argb}"/></sheetPr>`),
      },
    },
  },
});

interface SheetLook {
  /** ARGB. */
  tab?: string;
  /** Of the columns, in characters. */
  widths?: readonly number[];
}

/** A workbook of one sheet. Texts stay texts, also those that look like formulas. */
export function spreadsheetFile(
  rows: readonly (readonly (Cell | StyledCell)[])[],
  title: string,
  { tab, widths }: SheetLook = {},
): Promise<Blob> {
  const cells = rows.map((row) => row.map((cell) => (cell === "" ? null : (cell ?? null))));
  const sheet = { sheet: sheetName(title), columns: widths?.map((width) => ({ width })) };
  const features = tab ? [tabColour(tab)] : [];
  return writeSheet(cells, sheet, { fontFamily: "Calibri", fontSize: 11, features }).toBlob();
}
