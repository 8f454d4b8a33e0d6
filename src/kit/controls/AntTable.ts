import type { ReactNode } from "react";
import { Table, type TableProps } from "antd";
import { kitControl, type KitProps } from "./kitControl";

/** Typed by its rows: `<AntTable<Row> columns={...} dataSource={rows} />`. */
export const AntTable = kitControl(Table) as <Row extends object>(
  props: TableProps<Row> & KitProps,
) => ReactNode;
