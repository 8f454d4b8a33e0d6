import type {
  BlockData,
  CellStyle,
  ChartData,
  Channels,
  GraphBlock,
  ReportBlock,
  ReportColumn,
  ReportDescriptor,
  ReportRecord,
  TableBlock,
  TextBlock,
} from "./description";

/** One row of a report with its data. `describe` makes a description of a list of them. */
export type Block = readonly (readonly [ReportBlock, BlockData])[];

/*
 * Other programs read CSV files by the places of their lines. Each text and each table is followed
 * by a gap, and an empty line within a text ("") is a line of its own.
 */

const text = (textData: readonly string[], look: Omit<TextBlock, "compo">): Block => [
  [{ compo: "Text", ...look }, { textData: [...textData] }],
];

const onBand = (fill_color: Channels, pdf_size: number, y_value: number, top: number) =>
  ({
    props: { type: "bold" },
    pdf_size,
    pdf_text_align: "center",
    textColor: [255, 255, 255],
    fill: { fill_color, y_value, top },
  }) satisfies Omit<TextBlock, "compo">;

interface Title {
  title: string;
  /** Such as "From: … to …". */
  period?: string;
  /** Small lines: when it was generated, which clock it follows. */
  notes?: readonly string[];
  colour?: Channels;
}

const bigTitle: CellStyle = { font: { size: 20, bold: true } };

/** The head of a file. Each part's band reaches below the next, so that they read as one. */
export const titleBand = ({ title, period, notes = [], colour = [255, 133, 0] }: Title): Block => [
  ...text([title], { ...onBand(colour, 16, 14, 8), type: "bold", secStyle: { body: bigTitle } }),
  ...(period ? text([period], onBand(colour, 13, 7, 1)) : []),
  ...text([...notes, ""], onBand(colour, 10, notes.length * 6 + 1, 1)),
];

const DARK_ORANGE: Channels = [245, 135, 65];

/** A smaller head, of a single text: its lines have no gaps between them. */
export const smallBand = (title: string, ...notes: string[]): Block => [
  [
    { compo: "Text", ...onBand(DARK_ORANGE, 11, notes.length * 6 + 10, 6) },
    { textData: [title, ...notes, ""], style: [{ pos: 0, secStyle: bigTitle }] },
  ],
];

/** The head of a file in the printed look. */
export const printedBand = (title: string, period: string): Block => [
  ...text([title], onBand(DARK_ORANGE, 13, 12, 6)),
  ...text([period, ""], onBand(DARK_ORANGE, 9, 4.5, 1)),
];

interface TextOptions {
  /** In points, in a PDF. */
  size?: number;
  newPage?: boolean;
  align?: "left" | "center" | "right";
}

const textLook = ({ size, newPage, align }: TextOptions) => ({
  pdf_size: size,
  pdf_force_new_page: newPage,
  pdf_text_align: align,
});

/**
 * Bold lines that never stand last on a page: `["", "Summary"]` begins with an empty one. A major
 * one ("Asset: …") is big in a spreadsheet.
 */
export const heading = (
  words: string | readonly string[],
  { isMajor, ...options }: TextOptions & { isMajor?: boolean } = {},
) =>
  text([words].flat(), {
    ...textLook({ ...options, size: options.size ?? (isMajor ? 13 : 11) }),
    type: "bold",
    props: { type: "bold" },
    pdf_keep_room: isMajor ? 55 : 28,
    secStyle: { body: { font: { size: isMajor ? 16 : 12, bold: true } } },
  });

export const lines = (all: readonly string[], options: TextOptions = {}) =>
  text(all, textLook({ ...options, size: options.size ?? 10 }));

/** "Status - Ongoing Rent", "Customer - Mill": what was chosen, without what wasn't. */
export const choiceTexts = (named: Record<string, string | number | false | undefined>): string[] =>
  Object.entries(named).flatMap(([name, text]) => (text ? `${name} - ${text}` : []));

/** A plain head: centred lines between two rules. */
export const ruledLines = (all: readonly string[]) =>
  text(all, { ...textLook({ size: 11, align: "center" }), pdf_top_line: true, pdf_bottom_line: true });

export interface TableOptions {
  /** What one page of a PDF holds. In the printed look a table runs on by itself. */
  rowsPerPage?: number;
  columnsPerPage?: number;
  /** So many of the first columns say what a row is, and stand on every page. One unless said. */
  namingColumns?: number;
  newPage?: boolean;
  /** Formats of the values by their field, such as "number::2". */
  formats?: TableBlock["datatype"];
  /** In the printed look: bigger letters and stripes in place of the grid. */
  isStriped?: boolean;
}

/** Of a report's own columns only what files need: a description holds no functions. */
const plainColumn = ({
  title,
  sheetTitle,
  dataIndex,
  width,
  span,
  children,
}: ReportColumn): ReportColumn => ({
  title,
  sheetTitle,
  dataIndex,
  width,
  span,
  children: children?.map(plainColumn),
});

/** Without rows it is its head alone. */
export function table(
  columns: readonly ReportColumn[],
  rows: readonly ReportRecord[],
  { rowsPerPage = 20, columnsPerPage = 12, namingColumns, newPage, formats, isStriped }: TableOptions = {},
): Block {
  const block: TableBlock = {
    compo: "Table",
    props: {
      columns: columns.map(plainColumn),
      headerFont: 13,
      shadow: false,
      horizontalScroll: true,
      customPagination: { noPagination: rows.length <= 20 },
    },
    datatype: formats,
    table_new_page: true,
    pdf_force_new_page: newPage,
    pdf_table_break: { row_no: rowsPerPage, col_no: columnsPerPage, naming_no: namingColumns },
    pdf_keeps_head: true,
    pdf_striped: isStriped,
  };
  return [[block, rows as ReportRecord[]]];
}

/** Names beside their values. */
export const summaryTable = (
  items: readonly { name: string; value: ReportRecord[string] }[],
  [nameTitle, valueTitle]: readonly [string, string] = ["Parameters", "Value"],
) =>
  table(
    [
      { title: nameTitle, dataIndex: "name" },
      { title: valueTitle, dataIndex: "value" },
    ],
    items.map(({ name, value }) => ({ name, value })),
  );

export interface GraphOptions {
  /** In millimetres, in a PDF. Two in a row that are "half" as wide as the page stand side by side. */
  width?: number | "half";
  height?: number;
  /** In a PDF, below the chart. */
  caption?: GraphBlock["pdf_caption"];
  /** In a PDF, beside the chart: a chart's own legend hides what doesn't fit. */
  legend?: GraphBlock["pdf_legend"];
}

export const graph = (chart: ChartData, { width, height, caption, legend }: GraphOptions = {}): Block => [
  [
    {
      compo: "Graph",
      props: { id: "" },
      pdf_picture: { width, height },
      pdf_caption: caption,
      pdf_legend: legend,
    },
    chart,
  ],
];

/** A few values side by side above their names; in a PDF on a grey band. */
export const figures = (items: readonly { name: string; value: string }[]): Block => [
  [{ compo: "KPI", pdf_band: true }, items.map(({ name, value }, key) => ({ key, name, value }))],
];

/** Blocks that are `false` or missing are left out. */
export function describe(
  blocks: readonly (Block | false | undefined)[],
  file_name = "Report",
): ReportDescriptor {
  const rows = blocks.filter((row) => row !== false && row !== undefined);
  let graphs = 0;
  const numbered = (block: ReportBlock): ReportBlock =>
    block.compo === "Graph" ? { ...block, props: { ...block.props, id: `graph-id-${graphs++}` } } : block;
  return {
    conf: rows.map((row) => ({ child: row.map(([block]) => numbered(block)) })),
    data: rows.map((row) => row.map(([, data]) => data)),
    file_name,
  };
}
