import { useEffect, useRef } from "react";
import type { TableListProps } from "./columns";
import { CardList } from "./CardList";
import { TableListCardBody } from "./TableListCardBody";
import { cardPageSizes, usePaging } from "./use-paging";

interface Props extends TableListProps {
  /** Shows the rows below a row inside its card. */
  span?: boolean;
}

/** Phones: a card for each row, names above values. */
export function TableListSmall({ span, ...props }: Props) {
  const paging = usePaging(props, cardPageSizes);
  const { columns = [], dataSource = [], onPageChange } = props;
  const { settings, pageSize } = paging;

  // The caller learns that other rows began at page 1, unless it turns the pages itself.
  const known = useRef(dataSource.length);
  useEffect(() => {
    if (known.current !== dataSource.length && settings.total === undefined) onPageChange?.(1, pageSize);
    known.current = dataSource.length;
  });

  return (
    <CardList {...props} className="small-cards" simple paging={paging}>
      {(row) => <TableListCardBody row={row} columns={columns} span={span} />}
    </CardList>
  );
}
