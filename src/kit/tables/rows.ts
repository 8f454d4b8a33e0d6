import type { TableListColumn, TableRow } from "./columns";

export const hasValue = (row: TableRow, { dataIndex = "" }: TableListColumn) =>
  row[dataIndex] !== undefined && row[dataIndex] !== null;

/** Nested rows as flat ones: one for each innermost row, with the values of all rows around it. */
export function flattenRows(rows: TableRow[], columns: TableListColumn[]): TableRow[] {
  const flat: TableRow[] = [];
  const walk = (row: TableRow, from: number, around: TableRow) => {
    const values: TableRow = { ...around };
    for (let index = from; index < columns.length; index++) {
      const column = columns[index]!;
      const { dataIndex = "" } = column;
      if (hasValue(row, column)) values[dataIndex] = row[dataIndex];
      else if (row.children) {
        for (const child of row.children) walk(child, index, values);
        return;
      }
    }
    flat.push(values);
  };
  for (const row of rows) walk(row, 0, {});
  return flat;
}

/** How far below the top rows the values of a column are. */
function depthOf(field: string | number, [first]: TableRow[]): number {
  return first && !first[field] && first.children?.length ? 1 + depthOf(field, first.children) : 0;
}

export interface Order {
  field: string | number;
  descending: boolean;
}

/** The columns that rows can be ordered by. The last one holds the buttons, where there are any. */
export const sortColumnsOf = (columns: TableListColumn[]) =>
  columns.slice(0, -1).filter((column) => column.sorter);

/**
 * Orders the caller's own rows, so that they are still in order when another layout or a
 * download shows them. Values of nested rows order those within each top row.
 */
export function sortRows(rows: TableRow[], columns: TableListColumn[], { field, descending }: Order): void {
  const sorter = sortColumnsOf(columns).find(({ dataIndex }) => dataIndex === field)?.sorter;
  if (!sorter) return;
  const compare = descending ? (one: TableRow, other: TableRow) => sorter(other, one) : sorter;
  const depth = depthOf(field, rows);
  if (depth === 0) rows.sort(compare);
  else if (depth === 1) for (const row of rows) row.children?.sort(compare);
}
