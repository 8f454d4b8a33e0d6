import { formatTime, now } from "@/data/time";
import type { Cell } from "@/kit/files/cell";
import { spreadsheetFile, type StyledCell } from "@/kit/files/spreadsheet";
import { plainText } from "@/kit/text/markup";
import type { CellStyle } from "./description";
import type { ShapedBlock } from "./shape-report";
import { cellsOf, headingRows, sheetLeavesOf } from "./tables";

/** Titles and names that a spreadsheet has beside the report's own texts. */
export interface XlsxConfig {
  /** Columns that titles reach over. */
  maxCellMergeCount?: number;
  sheet_name?: string;
  /** ARGB. */
  sheet_tab_color?: string;
  header_title?: string;
  /** Above each text, row of figures or table. */
  texts_title?: string;
  kpi_title?: string;
  table_title?: string;
  text_col_name?: string;
  kpi_key_col_name?: string;
  kpi_val_col_name?: string;
  footer_title?: string;
}

const fill = (rgb: string): CellStyle["fill"] => ({
  type: "pattern",
  pattern: "solid",
  fgColor: { argb: `FF${rgb}` },
});
const heavy = (size: number, rgb: string): CellStyle["font"] => ({
  name: "Arial Black",
  size,
  color: { argb: `FF${rgb}` },
});

const title = { fill: fill("FF8500"), font: heavy(14, "FFFFFF") };
const sectionTitle = { fill: fill("FCD6B4"), font: heavy(11, "FFFFFF") };
const columnName = { font: heavy(10, "000000") };
const tableHeading = { fill: fill("E4E4E4"), font: heavy(10, "000000") };

const colour = (argb?: string) => argb && `#${argb.slice(-6)}`;
const heights = { top: "top", middle: "center", bottom: "bottom" } as const;
const readsAsNumber = (value: Cell) =>
  value !== "" && typeof value !== "boolean" && !Number.isNaN(Number(value));

/** A value with a fixed count of decimals. Whole numbers that come as texts are codes, and stay texts. */
const decimal = /^-?(?:0|[1-9]\d{0,9})\.(\d{1,5})$/;

/** Makes the cells of one look. A section's style takes the place of whole parts of the row's. */
function cellsIn(row: CellStyle, section?: CellStyle) {
  const { font, fill, alignment } = { ...row, ...section };
  const look: StyledCell = {
    fontFamily: font?.name,
    fontSize: font?.size,
    fontWeight: font?.bold ? "bold" : undefined,
    fontStyle: font?.italic ? "italic" : undefined,
    textColor: colour(font?.color?.argb),
    backgroundColor: colour(fill?.fgColor.argb),
    alignVertical: alignment ? alignment.vertical && heights[alignment.vertical] : "center",
  };
  const isPlain = !font && !fill && !alignment;
  return (value: Cell): SheetCell => {
    if (value === null || value === undefined || value === "") return null;
    const decimals = typeof value === "string" && decimal.exec(value)?.[1];
    // It reads as it did, and can be added up.
    const cell = decimals ? { value: Number(value), format: `0.${"0".repeat(decimals.length)}` } : { value };
    const isFigure = Boolean(decimals) || readsAsNumber(value);
    // A sheet puts texts left and numbers right by itself, and each look costs the writer time.
    if (isPlain && isFigure === (typeof cell.value === "number")) return decimals ? cell : value;
    return { ...look, ...cell, align: alignment ? alignment.horizontal : isFigure ? "right" : "left" };
  };
}

type SheetCell = Cell | StyledCell;
type Row = SheetCell[];

/** In letters. The longest titles of columns end with their unit. */
const WIDEST = 60;

/** Wide enough for what the tables hold: a value that its neighbour cuts off reads as another. */
function columnWidths(report: readonly ShapedBlock[]): number[] {
  const widths: number[] = [];
  for (const shaped of report) {
    if (shaped.type !== "table") continue;
    const leaves = sheetLeavesOf(shaped.block.props.columns);
    for (const cells of [
      leaves.map(({ title }) => title),
      ...shaped.data.map((row) => cellsOf(row, leaves)),
    ]) {
      cells.forEach((cell, column) => {
        const width = Math.min(String(cell ?? "").length + 2, WIDEST);
        widths[column] = Math.max(widths[column] ?? 9, width);
      });
    }
  }
  return widths;
}

/** A report as a workbook of one sheet, its blocks below each other. */
export function reportWorkbook({
  report,
  config = {},
}: {
  report: readonly ShapedBlock[];
  config?: XlsxConfig;
}): Promise<Blob> {
  const { maxCellMergeCount: columnSpan = 15 } = config;
  const wide = (text: string | undefined, style: CellStyle): Row[] =>
    text
      ? [[{ ...(cellsIn(style)(text) as StyledCell), columnSpan }, ...Array<null>(columnSpan - 1).fill(null)]]
      : [];

  function rowsOf(shaped: ShapedBlock): Row[] {
    switch (shaped.type) {
      case "text": {
        const { secStyle } = shaped.block;
        const { textData, style = [] } = shaped.data;
        const styleOf = (line: number) => style.find(({ pos }) => pos === line)?.secStyle ?? secStyle?.body;
        return [
          ...wide(config.texts_title, sectionTitle),
          ...(config.text_col_name ? [[cellsIn(columnName, secStyle?.header)(config.text_col_name)]] : []),
          ...textData.map((text, line) => [cellsIn({}, styleOf(line))(text)]),
          [],
        ];
      }
      case "kpi": {
        const { kpi_key_col_name, kpi_val_col_name } = config;
        const names = kpi_key_col_name && kpi_val_col_name ? [kpi_key_col_name, kpi_val_col_name] : undefined;
        return [
          ...wide(config.kpi_title, sectionTitle),
          [],
          ...(names ? [names.map(cellsIn(columnName))] : []),
          ...shaped.data.map(({ name, value, style }) => [
            cellsIn({})(plainText(name)),
            cellsIn({}, style)(value),
          ]),
          [],
        ];
      }
      case "table": {
        const { props, secStyle } = shaped.block;
        const leaves = sheetLeavesOf(props.columns);
        const heading = cellsIn(tableHeading, secStyle?.header);
        const body = cellsIn({}, secStyle?.body);
        return [
          ...wide(config.table_title, sectionTitle),
          ...headingRows(leaves).map((titles) => titles.map(heading)),
          ...shaped.data.map((row) => cellsOf(row, leaves).map(body)),
          [],
          [],
        ];
      }
    }
    return [];
  }

  const generated = `Report generated at ${formatTime(now(), "HH:mm - DD MMM YYYY", "Asia/Kolkata")} IST`;
  const rows = [
    ...wide(config.header_title, title),
    ...report.flatMap(rowsOf),
    ...wide(config.footer_title ?? generated, columnName),
  ];
  const { sheet_name = "Kelvra Report", sheet_tab_color = "FF92B6CB" } = config;
  return spreadsheetFile(rows, sheet_name, { tab: sheet_tab_color, widths: columnWidths(report) });
}
