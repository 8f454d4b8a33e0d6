import { readSheet } from "read-excel-file/universal";
import { formatTime } from "@/data/time";

export type SpreadsheetCell = string | number | boolean | null;

export interface SpreadsheetRecord {
  /** As the spreadsheet counts: the titles are row 1, and blank rows count. */
  row: number;
  /** By title; null where a cell is empty. */
  cells: Record<string, SpreadsheetCell>;
}

/** What the files of the older format (.xls) begin with. */
const OLD_FORMAT = 0xd0cf11e0;

async function rowsOf(file: Blob): Promise<unknown[][]> {
  const content = await file.arrayBuffer();
  if (new DataView(content).getUint32(0) !== OLD_FORMAT) return readSheet(file);
  // This reader is large, and such files are rare.
  const { read, utils } = await import("@e965/xlsx");
  const { Sheets, SheetNames } = read(content, { type: "array", cellDates: true, sheets: 0 });
  return utils.sheet_to_json<unknown[]>(Sheets[SheetNames[0]!]!, {
    header: 1,
    defval: null,
    range: 0,
    UTC: true,
  });
}

/** A sheet's times have no zone, and both readers give them as if they were UTC. */
function cellOf(value: unknown) {
  if (!(value instanceof Date)) return value as SpreadsheetCell;
  const at = value.getTime() / 1000;
  return formatTime(at, at % 86_400 === 0 ? "DD MMM YYYY" : "DD MMM YYYY, HH:mm", "UTC");
}

/** The first sheet of a workbook: one record for each filled row below the titles. Rejects when the file is none. */
export async function readSpreadsheet(file: Blob): Promise<SpreadsheetRecord[]> {
  const [titles = [], ...rows] = (await rowsOf(file)).map((cells) => cells.map(cellOf));
  const columns = titles.flatMap((title, column) =>
    title === null ? [] : [[String(title).trim(), column] as const],
  );
  return rows.flatMap((cells, index) => {
    if (cells.every((cell) => cell === null || cell === "")) return [];
    const titled = columns.map(([title, column]) => [title, cells[column] ?? null] as const);
    return [{ row: index + 2, cells: Object.fromEntries(titled) }];
  });
}
