import type { Key, ReactNode } from "react";
import type { TableProps } from "antd";

/** Row records are the pages' own; these two fields mean something to a table. */
export interface TableRow {
  key?: Key;
  /** Rows below this one. They hold the columns that it has no values for. */
  children?: TableRow[];
  [field: string]: unknown;
}

export interface TableListColumn<Row = TableRow> {
  title?: ReactNode;
  dataIndex?: string | number;
  key?: Key;
  align?: "left" | "center" | "right";
  fixed?: boolean | "left" | "right";
  width?: number | string;
  /** Columns that have it can be sorted by. */
  sorter?(one: Row, other: Row): number;
  render?(value: unknown, row: Row, index?: number): ReactNode;
  /** "detail": lines; "link": {title, action} records. Takes the place of `render`. */
  type?: "text" | "detail" | "link";
  /** A named tone or a colour: of the text, or of the first line. */
  headerColor?: string;
  /** The same for all other lines. */
  textColor?: string;
  heroStrong?: boolean;
  /** Cells below each other that hold the same become one. Only where rows are lines. */
  span?: boolean;
  /** Columns below this title. Only where rows are lines. */
  children?: TableListColumn<Row>[];
}

export interface TableListPagination {
  position?: string;
  position2?: string;
  pageSizeOptions?: (string | number)[];
  size?: "default" | "small";
  pageSize?: number;
  currentPage?: number;
  /** Rows on the platform, when the page hands in one page of them at a time. */
  total?: number;
  showQuickJumper?: boolean;
  noPagination?: boolean;
}

type Change<Row extends object> = NonNullable<TableProps<Row>["onChange"]>;

export interface TableListProps<Row extends object = TableRow> {
  columns?: TableListColumn<Row>[];
  dataSource?: Row[];
  /** Off: narrow places show the rows as cards. */
  horizontalScroll?: boolean;
  breakPoint?: number;
  breakPoint2?: number;
  confColumnLength1?: number;
  confColumnLength2?: number;
  /** The rows are groups, `level` deep. */
  isGrouped?: boolean;
  level?: number;
  largeTable?: boolean;
  mediumTable?: boolean;
  smallTable?: boolean;
  customPagination?: TableListPagination | false;
  onTableChange?: Change<Row>;
  onPageChange?: (page: number, pageSize: number) => void;
  /** Called with page 1. */
  onShowSizeChange?: (page: number, pageSize: number) => void;
  /** For the control behind the full table. Cards obey `loading` and `rowClassName`. */
  passProps?: TableProps<Row>;
  size?: TableProps["size"] | "default";
  bordered?: boolean;
  sticky?: boolean;
  scroll?: unknown;
  /** Pixels, or a length such as "calc(100vh - 184px)". */
  verticalScrollLength?: number | string;
  /** Off where the page has put the table on a card already. */
  shadow?: boolean;
  tabRadius?: number;
  headerBackground?: string;
  headerColor?: string;
  headerFont?: number;
  /** Widths of label and value on medium cards. */
  mediumTableSize?: [label: number, value: number];
}
