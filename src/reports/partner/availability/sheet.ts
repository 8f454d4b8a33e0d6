import type { StyledCell } from "@/kit/files/spreadsheet";
import {
  assetColumns,
  type AvailabilityRow,
  deviceColumns,
  type DeviceLine,
  getAvailabilityBand,
} from "./rows";

export interface SheetInput {
  rows: AvailabilityRow[];
  /** Of the columns of percentages. */
  titles: string[];
}

const boxed = { align: "center", alignVertical: "center", borderStyle: "thin" } as const;

const deviceCells = (device?: DeviceLine): StyledCell[] =>
  deviceColumns.map(({ dataIndex }) => ({ ...boxed, value: device?.[dataIndex] }));

/** A line for each device; all other cells reach over these lines. */
function linesOf(row: AvailabilityRow, titles: string[]): (StyledCell | null)[][] {
  const [first, ...further] = row.devices;
  const look = { ...boxed, ...(further.length > 0 && { rowSpan: row.devices.length }) };
  const names = assetColumns.map(({ dataIndex }) => ({ ...look, value: row[dataIndex] }));
  const percentages = titles.map((title) => {
    const percent = row.availability[title];
    return { ...look, value: percent ?? "-", backgroundColor: getAvailabilityBand(percent) };
  });
  return [
    [...names, ...deviceCells(first), ...percentages],
    ...further.map((device) => [...names.map(() => null), ...deviceCells(device), ...titles.map(() => null)]),
  ];
}

/** Always all columns, whichever the user has chosen for the screen. */
export function sheetOf({ rows, titles }: SheetInput): (StyledCell | null)[][] {
  const head = [...[...assetColumns, ...deviceColumns].map(({ title }) => title), ...titles].map(
    (value): StyledCell => ({ ...boxed, value, fontWeight: "bold", backgroundColor: "#D9D9D9" }),
  );
  return [head, ...rows.flatMap((row) => linesOf(row, titles))];
}
