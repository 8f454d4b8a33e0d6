/*
 * Draws one row as a list of names and values, leaving out columns the row has no value for. With
 * `span` it calls itself for the row's children, so groups nest inside one card to whatever depth
 * the data has.
 */
import { rowKeyOf } from "@/kit/controls/AntTable";
import type { TableListColumn, TableRow } from "./columns";
import { columnTitle } from "./column-title";
import { hasValue } from "./rows";
import { renderTableCell } from "./table-cell";

interface Props {
  row: TableRow;
  columns: TableListColumn[];
  span?: boolean;
}

/**
 * A text of 41 characters gets a whole line to itself, one of 40 does not. Numbers and lists are
 * not measured.
 */
const isLong = (value: unknown) => typeof value === "string" && value.length > 40;

/** A row on a phone: what it has a value for, the first of them as the card's heading. */
export const TableListCardBody = ({ row, columns, span }: Props) => (
  <div className="data-card-body">
    <dl>
      {columns
        .filter((column) => hasValue(row, column))
        .map((column) => (
          <div
            key={column.dataIndex}
            className={isLong(row[column.dataIndex ?? ""]) ? "whole-line" : undefined}
          >
            <dt className="data-card-column-header">{columnTitle(column.title)}</dt>
            <dd className="data-card-column-data">{renderTableCell(column, row)}</dd>
          </div>
        ))}
    </dl>
    {span &&
      row.children?.map((child) => (
        <TableListCardBody key={rowKeyOf(child)} row={child} columns={columns} span />
      ))}
  </div>
);
