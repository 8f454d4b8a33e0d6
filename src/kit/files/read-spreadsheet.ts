import { readSheet } from "read-excel-file/universal";

export type SpreadsheetRecord = Record<string, string | number | boolean | Date | null>;

/**
 * The first sheet of a workbook (.xlsx): one record for each row below the titles, by title.
 * Rejects when the file is no workbook.
 */
export async function readSpreadsheet(file: Blob): Promise<SpreadsheetRecord[]> {
  const [titles = [], ...rows] = await readSheet(file);
  const columns = titles.flatMap((title, column) =>
    title === null ? [] : [[String(title).trim(), column] as const],
  );
  return rows
    .filter((row) => row.some((cell) => cell !== null && cell !== ""))
    .map((row) => Object.fromEntries(columns.map(([title, column]) => [title, row[column] ?? null])));
}
