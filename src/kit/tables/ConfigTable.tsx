import { ConfiguredTable, type ConfigTableProps } from "./ConfiguredTable";

/** A table whose settings come in one record. */
export const ConfigTable = <Row extends object>(props: ConfigTableProps<Row>) => (
  <div className={props.dataSource?.length ? undefined : "mar-top-40"}>
    <ConfiguredTable {...props} />
  </div>
);
