/*
 * Shows each row as a card with all its columns; usePaging decides the page, and CardList calls
 * the function below for each row it draws.
 */
import type { TableListProps } from "./columns";
import { CardList } from "./CardList";
import { TableListRecordCard } from "./TableListRecordCard";
import { cardPageSizes, usePaging } from "./use-paging";

/** Tablets: a card for each row, names beside values. */
export function TableListMedium(props: TableListProps) {
  const paging = usePaging(props, cardPageSizes);
  const { columns = [], mediumTableSize } = props;
  return (
    <CardList {...props} className="medium-cards" paging={paging}>
      {(row) => <TableListRecordCard row={row} columns={columns} mediumTableSize={mediumTableSize} />}
    </CardList>
  );
}
