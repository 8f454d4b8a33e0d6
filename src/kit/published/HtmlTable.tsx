import { type ExportColumn, type ExportRow, type ExportTable, exportTables } from "./export-tables";
import { optimizable } from "./optimizable";

interface Props {
  selected_things?: readonly (string | number)[];
  /** Begins the tables' ids; a thing's id and the table's number follow. */
  table_id?: string;
  table_header?: readonly ExportColumn[];
  /** One list of rows for all things, or one for each of them. */
  table_data?: readonly ExportRow[] | readonly (readonly ExportRow[])[];
  selected_parameters?: readonly unknown[];
  data_type?: string;
  /** The format of the file. */
  for?: string;
}

const titleOf = ({ title }: ExportColumn) => (typeof title === "string" ? title : title.join(""));

const Table = ({ id, columns, rows }: ExportTable & { id: string }) => (
  <table id={id}>
    <thead>
      <tr>
        {columns.map((column, index) => (
          <th key={index} colSpan={column.children?.length || 1}>
            {titleOf(column)}
          </th>
        ))}
      </tr>
      <tr>
        {columns.flatMap((column, index) =>
          (column.children ?? []).map(({ title }, child) => <th key={`${index}-${child}`}>{title}</th>),
        )}
      </tr>
    </thead>
    <tbody>
      {rows.map((cells, row) => (
        <tr key={row}>
          {cells.map((cell, column) => (
            <td key={column}>{cell}</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);

function Tables({
  selected_things = [],
  table_id = "",
  table_header = [],
  table_data = [],
  ...props
}: Props) {
  const isShared = props.selected_parameters?.length === 1 || props.data_type === "cumulative";
  const rowsOf = (position: number) => {
    const rows = isShared ? table_data : table_data?.[position];
    // A thing without data comes with an empty record.
    return Array.isArray(rows) ? (rows as ExportRow[]) : [];
  };
  return selected_things.map((thing, position) =>
    exportTables(table_header, rowsOf(position), table_id, props.for).map((table, group) => (
      <Table key={`${thing}-${group}`} id={`${table_id}${thing}${group}`} {...table} />
    )),
  );
}

/** A report's tables as plain markup, for exporters that read them by their ids. Its holder keeps them out of sight. */
export const HtmlTable = optimizable(Tables);
