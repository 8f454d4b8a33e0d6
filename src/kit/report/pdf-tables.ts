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

/** Of the grid, as the writer draws it. */
const LINE_WIDTH = 0.1;

/**
 * A merged cell could not go on over a page's end. These only look like one: what stands above is
 * not said again, except at the top of a page.
 */
function mergedLook(block: TableBlock, rows: readonly ReportRecord[], leaves: readonly Leaf[]) {
  const heightsOf = new Map(
    [...rowSpans([...rows], block.props.columns)].map(([{ dataIndex }, heights]) => [dataIndex, heights]),
  );
  const body = rows.map((row, place) =>
    textsOf(row, leaves).map((content, column) => {
      const heights = heightsOf.get(leaves[column]!.dataIndex);
      if (!heights) return content;
      const lineWidth = {
        left: LINE_WIDTH,
        right: LINE_WIDTH,
        top: heights[place] ? LINE_WIDTH : 0,
        bottom: heights[place + 1] === 0 ? 0 : LINE_WIDTH,
      };
      return { content, styles: { lineWidth } };
    }),
  );
  let page = 0;
  let firstRow = 0;
  const willDrawCell: PdfTable["willDrawCell"] = ({ section, row, column, cell, pageNumber }) => {
    if (section !== "body") return;
    if (pageNumber !== page) [page, firstRow] = [pageNumber, row.index];
    const heights = heightsOf.get(leaves[column.index]!.dataIndex);
    if (heights?.[row.index] === 0 && row.index !== firstRow) cell.text = [];
  };
  return { body, willDrawCell };
}

/** A table in the printed look: titles on orange, and as many pages as it needs. */
export function printedTable(block: TableBlock, rows: readonly ReportRecord[]): TablePiece {
  const leaves = leavesOf(block.props.columns);
  return {
    theme: block.pdf_striped ? "striped" : "grid",
    head: [leaves.map(({ title }) => title)],
    ...mergedLook(block, rows, leaves),
    texts: rows.map((row) => textsOf(row, leaves)),
    styles: { fontSize: block.pdf_striped ? 10 : 7, valign: "middle" },
    bodyStyles: { textColor: 40 },
    headStyles: { fillColor: [255, 133, 0], textColor: 255, lineColor: 255, lineWidth: 0.2 },
  };
}
