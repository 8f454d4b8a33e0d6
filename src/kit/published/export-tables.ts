import { chunk } from "es-toolkit";
import { formatTime } from "@/data/time/format";

/** A column of a report's table. Titles are texts in markup, or such a name and its unit. */
export interface ExportColumn {
  /** Absent or "thing_name" for the column of names. */
  key?: string;
  title: string | readonly string[];
  children?: readonly { title: string }[];
}

export type ExportRow = Record<string, string | number | null | undefined>;

export interface ExportTable {
  columns: ExportColumn[];
  rows: string[][];
}

const summaries = new Set([
  "summary_html_table",
  "summary_html_table_csv",
  "summary_html_table_fuel_filled",
  "summary_html_table_fule_drained",
]);

/** More columns don't fit the width of a page. */
const PAGE_COLUMNS = 12;

const isData = ({ key }: ExportColumn) => Boolean(key) && key !== "thing_name";

function groupsOf(header: readonly ExportColumn[], table_id: string, format?: string): ExportColumn[][] {
  if (summaries.has(table_id)) return header.length > 0 ? [[...header]] : [];
  const names = header.filter((column) => !isData(column));
  const data = header.filter(isData);
  return chunk(data, format === "pdf" ? PAGE_COLUMNS : data.length || 1).map((columns) => [
    ...names,
    ...columns,
  ]);
}

const hour = (time: number) =>
  `${formatTime(time, "DD MMM, HH:mm")} - ${formatTime(time + 3600, "DD MMM, HH:mm")}`;

const cellOf = (row: ExportRow, field = "") =>
  field === "time" ? hour(Number(row[field])) : String(row[field] ?? "");

/**
 * A report's table as the tables of its file: each repeats the names and has as many columns
 * as a page can hold. Summaries stay in one.
 */
export function exportTables(
  header: readonly ExportColumn[],
  data: readonly ExportRow[],
  table_id: string,
  format?: string,
): ExportTable[] {
  const isSummary = summaries.has(table_id);
  const named = new Set(header.filter((column) => isSummary || isData(column)).map(({ key }) => key));
  const carried = (row: ExportRow) =>
    Object.keys(row).filter((field) => !named.has(field) && field !== "key" && field !== "id");
  return groupsOf(header, table_id, format).map((columns) => {
    const fields = columns.filter((column) => isSummary || isData(column)).map(({ key }) => key);
    return {
      columns: isSummary ? columns.filter(({ key }) => key) : columns,
      rows: data.map((row) => [...carried(row), ...fields].map((field) => cellOf(row, field))),
    };
  });
}
