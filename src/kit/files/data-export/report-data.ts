import type { UserOptions } from "jspdf-autotable";
import type { Options } from "@/kit/charts/library";
import type { Cell } from "../cell";

export interface Colour {
  r: number;
  g: number;
  b: number;
}

type FontType = "normal" | "bold" | "italic" | "bolditalic";

export interface TextStyle {
  font_size?: number;
  font_type?: FontType;
  font_color?: Colour;
}

interface SectionHead {
  section_head?: string;
  /** For PDF only. */
  section_style?: { head_color?: Colour; head_font_size?: number; head_font_type?: FontType };
}

export interface HeaderSection extends SectionHead {
  type: "header";
}

interface Table extends SectionHead {
  type: "table";
  id: string;
  /** For PDF only. */
  table_style?: Pick<
    UserOptions,
    "styles" | "margin" | "columnStyles" | "headStyles" | "bodyStyles" | "theme"
  >;
}

/** Names in the left column, their values in the right one. */
interface InvertedTable extends Table {
  table_type: "inverted";
  table_data?: { head: string; value: Cell }[];
}

interface NormalTable extends Table {
  table_type: "normal";
  table_head: { head_data: { text: string; key: string }[] };
  /** A row's values are its cells, in the row's own order. */
  table_data?: Record<string, Cell>[];
}

export type TableSection = InvertedTable | NormalTable;

export interface GraphSection extends SectionHead {
  type: "graph";
  id: string;
  /** The same as `id`. */
  ref?: string;
  graph_options: Options;
  /** Size on the page, in its unit. */
  graph_width: number;
  graph_height: number;
}

export type ReportSection = HeaderSection | TableSection | GraphSection;

/** What `Report` writes into a file. */
export interface ReportData {
  report_format: "csv" | "xlsx" | "pdf";
  /** PDF only; anything but "print" saves the file. */
  report_type?: "save" | "print";
  /** Without its ending. */
  file_name: string;
  /** From and upto, in Unix seconds. */
  time_interval?: [from: number, upto: number];
  /** Whose clock the file tells; the user's zone when missing. */
  zone?: string;
  page_orientation?: "p" | "l" | "portrait" | "landscape";
  page_layout?: "mm" | "cm" | "in" | "pt" | "px";
  page_size?: string;
  heading_width?: number;
  head_section: {
    report_head: string;
    head_style?: TextStyle;
    head_icon_left?: string;
    head_icon_right?: string;
  };
  body_section?: { body_data?: ReportSection[] };
  footer_data?: { text?: string; footer_text_pos?: number; style?: TextStyle };
  end_credit?: { text?: string; style?: { font_size?: number; font_color?: Colour; fill_color?: Colour } };
}

export const sectionsOf = ({ body_section }: ReportData) => body_section?.body_data ?? [];

/** Titles and rows as they stand in the file. */
export function tableOf(section: TableSection): { head: string[]; body: Cell[][] } {
  if (section.table_type === "inverted") {
    return { head: [], body: (section.table_data ?? []).map(({ head, value }) => [head, value]) };
  }
  const head = section.table_head.head_data.map(({ text }) => text);
  return { head, body: (section.table_data ?? []).map((row) => Object.values(row)) };
}
