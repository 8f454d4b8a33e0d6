/*
 * Draws rows as lines through the table control and adds joined cells, paging and the wishes of
 * the page. The control sorts for itself, but its order is also kept here, since the caller's
 * array and the heights of joined cells must follow it.
 */
import { useMemo, useState } from "react";
import type { TableProps } from "antd";
import { AntTable } from "@/kit/controls/AntTable";
import type { TableListColumn, TableListProps, TableRow } from "./columns";
import { flattenRows, type Order, sortRows } from "./rows";
import { rowSpans } from "./row-spans";
import { renderTableCell } from "./table-cell";
import { usePaging } from "./use-paging";

type Columns = NonNullable<TableProps<TableRow>["columns"]>;
type Change = NonNullable<TableProps<TableRow>["onChange"]>;

const sizes = [20, 50, 100];

/** The rows in the order that the table control gives them. */
function inOrder(rows: TableRow[], columns: TableListColumn[], order?: Order) {
  const sorter = order && columns.find(({ dataIndex }) => dataIndex === order.field)?.sorter;
  if (!sorter) return rows;
  // Sorts a copy, because sort changes its array. Swapping the arguments, rather than reversing
  // the result, leaves equal rows in their order.
  return [...rows].sort((one, other) => (order.descending ? sorter(other, one) : sorter(one, other)));
}

/** One line for each row. */
export function TableListLarge(props: TableListProps) {
  const { columns = [], dataSource = [], isGrouped, verticalScrollLength, size } = props;
  const [order, setOrder] = useState<Order>();
  const rows = useMemo(() => {
    // Puts the caller's own array in order, so a page that reads it later, say for a download,
    // finds the order on the screen.
    if (order) sortRows(dataSource, columns, order);
    return isGrouped ? flattenRows(dataSource, columns) : dataSource;
  }, [dataSource, columns, isGrouped, order]);
  // Paging counts the flattened rows, that is lines and not groups.
  const { settings, page, pageSize, count, pager } = usePaging({ ...props, dataSource: rows }, sizes);

  const onChange: Change = (pagination, filters, sorter, extra) => {
    // Going from page 2 of 20 to 50 a page is told as page 1 of 50.
    const isResized = pagination.pageSize !== undefined && pagination.pageSize !== pageSize;
    props.onTableChange?.(isResized ? { ...pagination, current: 1 } : pagination, filters, sorter, extra);
    if (extra.action !== "sort") return;
    const { field, order } = Array.isArray(sorter) ? sorter[0]! : sorter;
    // The third press on a heading gives no order, which clears the state.
    setOrder(order ? { field: field as string, descending: order === "descend" } : undefined);
    // Who sorts wants to see what comes first.
    if (count === rows.length) pager.onChange?.(1, pageSize);
  };

  // Rows that come page by page fit on one page and must not be cut: on page 3 a cut from 40 to 60
  // would leave nothing of 20 rows.
  const isOnePage = settings.noPagination || rows.length <= pageSize;
  const [from, upto] = isOnePage ? [] : [(page - 1) * pageSize, page * pageSize];
  const spans =
    columns.some(({ span }) => span) && rowSpans(inOrder(rows, columns, order).slice(from, upto), columns);
  const cells: Columns = columns.map(function cellOf(column): Columns[number] {
    const { title, dataIndex, key = dataIndex, align, sorter, fixed, width, children } = column;
    if (children) return { title, key, children: children.map(cellOf) };
    // Heights are looked up by the column object itself, so rowSpans must get these same objects.
    const heights = spans && spans.get(column);
    return {
      title,
      dataIndex,
      key,
      align,
      sorter,
      fixed,
      width,
      render: (_value, row, index) => renderTableCell(column, row, index),
      ...(heights && { onCell: (_row, index = 0) => ({ rowSpan: heights[index] }) }),
    };
  });

  // The page's passProps come first, so what is set after them wins.
  return (
    <AntTable<TableRow>
      {...props.passProps}
      dataSource={rows}
      columns={cells}
      bordered={props.bordered}
      size={size === "default" ? undefined : size}
      sticky={props.sticky}
      scroll={{
        ...(props.scroll ? { x: "max-content" } : undefined),
        ...(verticalScrollLength ? { y: verticalScrollLength } : undefined),
      }}
      onChange={onChange}
      pagination={
        !settings.noPagination && {
          ...pager,
          position: [settings.position ?? "topRight", settings.position2 ?? "none"] as never,
        }
      }
    />
  );
}
