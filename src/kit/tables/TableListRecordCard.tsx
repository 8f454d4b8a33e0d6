/*
 * Draws a row as pairs of name and value, including columns that the row has no value for.
 */
import type { TableListColumn, TableListProps, TableRow } from "./columns";
import { columnTitle } from "./column-title";
import { renderTableCell } from "./table-cell";

interface Props extends Pick<TableListProps, "mediumTableSize"> {
  row: TableRow;
  columns: TableListColumn[];
}

/** A row on a tablet: every column's name beside its value. */
export function TableListRecordCard({ row, columns, mediumTableSize: [label, value] = [200, 300] }: Props) {
  // The two numbers are shares, not pixels: 200 and 300 give two fifths and three fifths. The
  // minimum of 0 lets long words shrink.
  const gridTemplateColumns = `minmax(0, ${label}fr) minmax(0, ${value}fr)`;
  return (
    <dl className="table-card-table">
      {columns.map((column, index) => (
        <div key={column.dataIndex} style={{ gridTemplateColumns }}>
          <dt>{columnTitle(column.title)}</dt>
          <dd>{renderTableCell(column, row, index)}</dd>
        </div>
      ))}
    </dl>
  );
}
