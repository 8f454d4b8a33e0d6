import { chunk } from "es-toolkit";
import type { PdfTable } from "@/kit/files/pdf";
import { rowSpans } from "@/kit/tables/row-spans";
import type { Channels, ReportRecord, TableBlock } from "./description";
import { pdfHeadings } from "./pdf-heading";
import { type Leaf, leavesOf } from "./tables";

/** As much of a table as is laid out at once. */
export interface TablePiece extends PdfTable {
  beginsPage?: boolean;
}

const textsOf = (row: ReportRecord, leaves: readonly Leaf[]) =>
  leaves.map(({ dataIndex }) => String(row[dataIndex] ?? ""));

/** Cuts a table into pieces that fit a page: first all columns of the first rows, then those of the next. */
export function cutTable(block: TableBlock, rows: readonly ReportRecord[], colour: Channels): TablePiece[] {
  const leaves = leavesOf(block.props.columns);
  const headings = pdfHeadings(
    leaves.map(({ title }) => title),
    block.hellipRow,
  );
  const { row_no, col_no, repeatsFirst } = block.pdf_table_break ?? {};
  const bands = rows.length === 0 && block.pdf_keeps_head ? [[]] : chunk(rows, row_no || rows.length || 1);
  const width = (row_no && col_no) || leaves.length || 1;
  const cut = <Item>(all: Item[]) =>
    repeatsFirst && all.length > width
      ? chunk(all.slice(1), width - 1).map((part) => [all[0]!, ...part])
      : chunk(all, width);
  const heads = cut(headings);
  const groups = cut(leaves);
  return bands.flatMap((band, down) =>
    groups.map((group, across) => {
      const staysTogether = down + across === 0 && block.table_new_page;
      return {
        beginsPage: !staysTogether,
        pageBreak: staysTogether && !block.pdf_keeps_head ? "avoid" : "auto",
        head: [heads[across]!],
        body: band.map((row) => textsOf(row, group)),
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

/** A table in the printed look: whole titles on orange, and as many pages as it needs. */
export function printedTable(block: TableBlock, rows: readonly ReportRecord[]): TablePiece {
  const leaves = leavesOf(block.props.columns);
  return {
    theme: block.pdf_striped ? "striped" : "grid",
    head: [leaves.map(({ title }) => title)],
    body: mergedRows(block, rows, leaves),
    styles: { fontSize: block.pdf_striped ? 10 : 7, valign: "middle" },
    bodyStyles: { textColor: 40 },
    headStyles: { fillColor: [255, 133, 0], textColor: 255, lineColor: 255, lineWidth: 0.2 },
  };
}
