import type { Cell } from "@/kit/files/cell";
import { plainText } from "@/kit/text/markup";
import type { ReportColumn, ReportRecord } from "./description";

/** A column that holds values. */
export interface Leaf {
  dataIndex: string;
  title: string;
  /** The titles of the groups around it, the outermost first, and its own. */
  titles: string[];
}

/** The columns of a table, those of groups in place of the groups. */
export const leavesOf = (columns: readonly ReportColumn[], groups: readonly string[] = []): Leaf[] =>
  columns.flatMap(({ title: text, dataIndex, children }) => {
    const title = plainText(text);
    const titles = [...groups, title];
    return children?.length ? leavesOf(children, titles) : [{ dataIndex, title, titles }];
  });

/** The same for a CSV file or a spreadsheet. */
export const sheetLeavesOf = (columns: readonly ReportColumn[]) =>
  leavesOf(columns.map((column) => ({ ...column, title: column.sheetTitle ?? column.title })));

/** Deeper groups have no heading. */
const LEVELS = 5;

/** The headings level by level. The title of a group stands once, over its first column. */
export const headingRows = (leaves: readonly Leaf[]): string[][] =>
  Array.from({ length: LEVELS }, (_, level) =>
    leaves.map(({ titles }, place) => {
      const title = titles[level] ?? "";
      return title === leaves[place - 1]?.titles[level] ? "" : title;
    }),
  ).filter((titles) => titles.some(Boolean));

/** Fields that are no columns stay out of files. */
export const cellsOf = (row: ReportRecord, leaves: readonly Leaf[]): Cell[] =>
  leaves.map(({ dataIndex }) => row[dataIndex]);
