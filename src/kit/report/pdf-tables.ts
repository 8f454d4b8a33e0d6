import { chunk } from "es-toolkit";
import type { PdfTable } from "@/kit/files/pdf";
import { rowSpans } from "@/kit/tables/row-spans";
import type { Channels, ReportRecord, TableBlock } from "./description";
import { type Leaf, leavesOf } from "./tables";

/** As much of a table as is laid out at once. */
export interface TablePiece extends PdfTable {
  head: [string[]];
  styles: PdfTable["styles"] & { fontSize: number };
  /** The texts of its rows, whichever cells are merged. */
  texts: string[][];
  beginsPage?: boolean;
}

const textsOf = (row: ReportRecord, leaves: readonly Leaf[]) =>
  leaves.map(({ dataIndex }) => String(row[dataIndex] ?? ""));

/** A unit begins a line. */
const headingOf = ({ title }: Leaf) => title.replace(/(\S) ?\(/, "$1\n(");

/** The columns of each page, about equally many. Each begins with the first ones: they say what its rows are. */
function columnGroups(leaves: Leaf[], most: number, naming: number): Leaf[][] {
  if (leaves.length <= most || most <= naming) return chunk(leaves, most || 1);
  const others = leaves.slice(naming);
  const pages = Math.ceil(others.length / (most - naming));
  return chunk(others, Math.ceil(others.length / pages)).map((part) => [...leaves.slice(0, naming), ...part]);
}

/** Cuts a table into pieces that fit a page: first all columns of the first rows, then those of the next. */
export function cutTable(block: TableBlock, rows: readonly ReportRecord[], colour: Channels): TablePiece[] {
  const leaves = leavesOf(block.props.columns);
  const { row_no, col_no, naming_no = 1 } = block.pdf_table_break ?? {};
  const bands = rows.length === 0 && block.pdf_keeps_head ? [[]] : chunk(rows, row_no || rows.length || 1);
  const groups = columnGroups(leaves, (row_no && col_no) || leaves.length, naming_no);
  return bands.flatMap((band, down) =>
    groups.map((group, across) => {
      const staysTogether = down + across === 0 && block.table_new_page;
      const texts = band.map((row) => textsOf(row, group));
      return {
        beginsPage: !staysTogether,
        pageBreak: staysTogether && !block.pdf_keeps_head ? "avoid" : "auto",
        head: [group.map(headingOf)],
        body: texts,
        texts,
        styles: { fontSize: group.length > 8 ? 8.5 : 10 },
        headStyles: { fillColor: colour, textColor: 0, fontStyle: "bold" },
      };
    }),
  );
}

/** A merged cell can't go on over a page's end, so none is higher than this many rows. */
const MOST_MERGED = 15;

function mergedRows(block: TableBlock, rows: readonly ReportRecord[], leaves: readonly Leaf[]) {
  const spans = [...rowSpans([...rows], block.props.columns)];
  const cells: (string | { content: string; rowSpan: number } | undefined)[][] = rows.map((row) =>
    textsOf(row, leaves),
  );
  for (const [{ dataIndex }, heights] of spans) {
    const column = leaves.findIndex((leaf) => leaf.dataIndex === dataIndex);
    heights.forEach((height, first) => {
      const content = cells[first]![column] as string;
      for (let down = 0; down < height; down++) {
        const rowSpan = Math.min(height - down, MOST_MERGED);
        cells[first + down]![column] = down % MOST_MERGED === 0 ? { content, rowSpan } : undefined;
      }
    });
  }
  return cells.map((row) => row.filter((cell) => cell !== undefined));
}

/** A table in the printed look: titles on orange, and as many pages as it needs. */
export function printedTable(block: TableBlock, rows: readonly ReportRecord[]): TablePiece {
  const leaves = leavesOf(block.props.columns);
  return {
    theme: block.pdf_striped ? "striped" : "grid",
    head: [leaves.map(({ title }) => title)],
    body: mergedRows(block, rows, leaves),
    texts: rows.map((row) => textsOf(row, leaves)),
    styles: { fontSize: block.pdf_striped ? 10 : 7, valign: "middle" },
    bodyStyles: { textColor: 40 },
    headStyles: { fillColor: [255, 133, 0], textColor: 255, lineColor: 255, lineWidth: 0.2 },
  };
}
