import { spreadsheetFile, type StyledCell } from "@/kit/files/spreadsheet";
import type { Section } from "../framework/builder";

const font = { fontFamily: "Arial", fontWeight: "bold", align: "center" } as const;

const periodCell = (value: string, columnSpan: number): StyledCell => ({
  ...font,
  value,
  columnSpan,
  fontSize: 11,
});

const titleCell = (value: string): StyledCell => ({
  ...font,
  value,
  fontSize: 10,
  alignVertical: "center",
  textColor: "#FFFFFF",
  backgroundColor: "#F79646",
  borderStyle: "thin",
  borderColor: "#000000",
});

const figureCell = (text: string): StyledCell =>
  Number.isNaN(Number(text)) ? { value: text, align: "right" } : { value: Number(text), format: "0.00" };

/** One sheet, with each period's name above its columns. */
export function summaryWorkbook({ columns, rows }: Section, owner: string): Promise<Blob> {
  const leaves = columns.flatMap((column) => column.children ?? [column]);
  const periods = columns.flatMap(({ title, children }) =>
    children ? [periodCell(title, children.length), ...children.slice(1).map(() => "")] : [""],
  );
  const body = rows.map((row) => {
    const [name, ...figures] = leaves.map(({ dataIndex }) => String(row[dataIndex]));
    return [name, ...figures.map(figureCell)];
  });
  return spreadsheetFile([periods, leaves.map(({ title }) => titleCell(title)), ...body], `${owner} Report`, {
    tab: "FF92B6CB",
    widths: leaves.map((_, place) => (place === 0 ? 32 : 20)),
  });
}
