import type { TableListColumn, TableRow } from "./columns";

/**
 * The row spans of the columns that merge equal cells, for rows in the order shown: 0 hides a
 * cell. A column merges only within what the merging columns on its left have merged.
 */
export function rowSpans(rows: TableRow[], columns: TableListColumn[]): Map<TableListColumn, number[]> {
  const spans = new Map<TableListColumn, number[]>();
  // True where a row begins something new in a column further left.
  const begins = rows.map((_, index) => index === 0);
  for (const column of columns.filter(({ span }) => span)) {
    const texts = rows.map((row) => JSON.stringify(row[column.dataIndex ?? ""]));
    const heights: number[] = [];
    let first = 0;
    for (const [index, text] of texts.entries()) {
      begins[index] ||= text !== texts[index - 1];
      if (begins[index]) first = index;
      heights[index] = 0;
      heights[first] = index - first + 1;
    }
    spans.set(column, heights);
  }
  return spans;
}
