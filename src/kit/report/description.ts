import type { CSSProperties } from "react";
import type { GraphConfig, GraphSeries } from "@/kit/charts/graph-data";
import type { KpiRowProps } from "@/kit/figures/KpiRow";
import type { Cell } from "@/kit/files/cell";
import type { TableListProps } from "@/kit/tables/columns";

/**
 * What a report shows, from top to bottom. Jobs build it on a worker, so it holds plain data
 * only. On screen the blocks of a row stand side by side, in files below each other.
 */
export interface ReportDescriptor {
  conf: ReportRow[];
  /** For each row the data of its blocks, in the same order. */
  data: BlockData[][];
  /** Without its ending. */
  file_name: string;
  /** The zone of charts, and of times that have a format; without one the user's. */
  zone?: string;
}

export interface ReportRow {
  props?: { gutter?: number; style?: CSSProperties; className?: string };
  child: ReportBlock[];
}

export type Channels = [red: number, green: number, blue: number];

interface Block {
  /** Columns of 24. */
  col_props?: { span?: number };
  /** The zone of this block's times. */
  zone?: string;
  /** Rules across the page of a PDF. */
  pdf_top_line?: boolean;
  pdf_bottom_line?: boolean;
  pdf_force_new_page?: boolean;
}

export interface TextBlock extends Block {
  compo: "Text";
  props?: { type?: "bold" | "normal" };
  /** This and the following are for PDF. */
  type?: "bold" | "italic" | "normal";
  pdf_size?: number;
  pdf_text_align?: "left" | "center" | "right";
  textColor?: Channels;
  /** A band behind the lines, `y_value` high; the first line is `top` below its upper edge. */
  fill?: { fill_color: Channels; y_value: number; top: number };
  /** The block goes to the next page unless so many millimetres are left on this one. */
  pdf_keep_room?: number;
  /** Raises the lines. */
  subtract_text_start_y?: number;
  secStyle?: SectionStyle;
}

export interface TableBlock extends Block {
  compo: "Table";
  props: Omit<TableListProps<ReportRecord>, "columns" | "dataSource"> & { columns: ReportColumn[] };
  /** Formats of the values by their field, such as "number::2", "datetime::DD MMM" or "duration::h". */
  datatype?: Record<string, string | undefined>;
  /** The table may begin on the page where it stands when all of it fits there. */
  table_new_page?: boolean;
  /** What one page of a PDF holds. */
  pdf_table_break?: { col_no?: number; row_no?: number; naming_no?: number };
  /** The head stays below the heading of the table, also when not all rows fit there, or there are none. */
  pdf_keeps_head?: boolean;
  /** In the printed look, in place of the grid. */
  pdf_striped?: boolean;
  secStyle?: SectionStyle;
}

export interface GraphBlock extends Block {
  compo: "Graph";
  /** Taken over what the data says. No two graphs of a report have the same id. */
  props: GraphConfig & { id: string };
  datatype?: { "xAxis.categories"?: string; "series.data"?: string };
  /** Its own size in millimetres. Two halves of the page's width stand side by side. */
  pdf_picture?: { width?: number | "half"; height?: number };
  /** Below the picture. */
  pdf_caption?: { name: string; value: string };
  /** Beside the picture; colours are written "#rrggbb". */
  pdf_legend?: readonly { name: string; colour: string }[];
}

export interface KpiBlock extends Block {
  compo: "KPI";
  props?: Omit<KpiRowProps, "data">;
  /** The format of all values. */
  datatype?: string;
  /** A PDF shows the figures on a band; without this, not at all. */
  pdf_band?: boolean;
}

export type ReportBlock = TextBlock | TableBlock | GraphBlock | KpiBlock;

export interface ReportColumn {
  title: string;
  /** In CSV files and spreadsheets, where other programs know the column by another title. */
  sheetTitle?: string;
  dataIndex: string;
  width?: number;
  /** Equal cells below each other become one, on screen and in the printed look. */
  span?: boolean;
  /** Their titles stand below this one in a spreadsheet. */
  children?: ReportColumn[];
}

export type ReportRecord = Record<string, Cell>;

export interface TextData {
  textData: string[];
  /** Styles of single lines in a spreadsheet. */
  style?: { pos: number; secStyle: CellStyle }[];
}

/** A chart, in its own `timezone` or the report's. Its times are milliseconds. */
export interface ChartData extends GraphConfig {
  series?: readonly GraphSeries[];
}

export interface KpiData {
  key: string | number;
  name: string;
  value: Cell;
  /** In a spreadsheet. */
  style?: CellStyle;
}

export type BlockData = TextData | ReportRecord[] | ChartData | KpiData[];

interface ArgbColour {
  argb: string;
}

/** How a spreadsheet shows cells. A part that is given replaces all of that part. */
export interface CellStyle {
  font?: { name?: string; size?: number; bold?: boolean; italic?: boolean; color?: ArgbColour };
  fill?: { type: "pattern"; pattern: "solid"; fgColor: ArgbColour };
  alignment?: { vertical?: "top" | "middle" | "bottom"; horizontal?: "left" | "center" | "right" };
}

export interface SectionStyle {
  header?: CellStyle;
  body?: CellStyle;
}
