import { type ReactNode, useMemo, useRef, useState } from "react";
import { Empty } from "antd";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntSpin } from "@/kit/controls/AntSpin";
import { isBusy, rowKeyOf } from "@/kit/controls/AntTable";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { TableListProps, TableRow } from "./columns";
import { ListEnd } from "./ListEnd";
import { type Order, sortColumnsOf, sortRows } from "./rows";
import { SortBy } from "./SortBy";
import type { Paging } from "./use-paging";
import "./cards.css";

interface Props extends TableListProps {
  className: string;
  paging: Paging;
  /** Without the numbers of all pages, which take two lines on a phone. */
  simple?: boolean;
  /** Draws one row. */
  children: (row: TableRow) => ReactNode;
}

/** Cards that a list without pages draws at once. */
const CARDS_AT_ONCE = 50;

/** A page of cards, with what sorts them and turns the pages. */
export function CardList({ className, paging, simple, children, ...props }: Props) {
  const { columns = [], dataSource = [], level = 0, passProps = {}, onTableChange } = props;
  const { settings, page, pageSize, count } = paging;
  const pager = { ...paging.pager, simple: simple && { readOnly: !paging.pager.showQuickJumper } };
  const list = useRef<HTMLDivElement>(null);
  const [orders, setOrders] = useState<Order[]>([]);
  const [drawn, setDrawn] = useState(CARDS_AT_ONCE);
  const rows = useMemo(() => {
    for (const order of orders) sortRows(dataSource, columns, order);
    return [...dataSource];
  }, [dataSource, columns, orders]);

  const isOnePage = rows.length <= pageSize;
  const first = settings.noPagination || isOnePage ? 0 : (page - 1) * pageSize;
  const shown = rows.slice(first, first + (settings.noPagination ? drawn : pageSize));
  const sortColumns = rows.length > 1 ? sortColumnsOf(columns.slice(level)) : [];

  const turn = (nextPage: number, nextSize: number) => {
    const current = nextSize === pageSize ? nextPage : 1;
    const pagination = { current, pageSize: nextSize, total: count };
    onTableChange?.(pagination, {}, {}, { action: "paginate", currentDataSource: dataSource });
    pager.onChange?.(nextPage, nextSize);
  };
  const sort = (chosen: Order[]) => {
    setOrders(chosen);
    // Who sorts wants to see what comes first.
    if (count === rows.length && page > 1) turn(1, pageSize);
  };
  const turnFromBelow = (nextPage: number, nextSize: number) => {
    turn(nextPage, nextSize);
    list.current?.scrollIntoView();
  };
  // Nobody scrolls back over twenty cards to turn the page.
  const isSinglePage = count <= pageSize;
  const pagerClass = isSinglePage ? "single-page" : undefined;
  const { position = "topRight", position2 = isSinglePage ? "none" : "bottomRight" } = settings;
  const hasPager = (edge: string) =>
    !settings.noPagination &&
    rows.length > 0 &&
    [position, position2].some((place) => place.startsWith(edge));

  const { loading, rowClassName } = passProps;
  return (
    <div className="klvr-cards" ref={list}>
      {(sortColumns.length > 0 || hasPager("top")) && (
        <div className="table-small-container">
          {hasPager("top") && <AntPagination {...pager} className={pagerClass} onChange={turn} />}
          {sortColumns.length > 0 && (
            <SortBy columns={sortColumns} isSorted={orders.length > 0} onSort={sort} />
          )}
        </div>
      )}
      {shown.length > 0 ? (
        <AntSpin spinning={isBusy(loading)}>
          <ul className={className}>
            {shown.map((row, index) => (
              <li
                key={rowKeyOf(row)}
                className={typeof rowClassName === "function" ? rowClassName(row, index, 0) : rowClassName}
              >
                {children(row)}
              </li>
            ))}
          </ul>
        </AntSpin>
      ) : (
        (isBusy(loading) && <SkeletonRows count={3} rows={2} />) || (
          <Empty image={Empty.PRESENTED_IMAGE_SIMPLE} />
        )
      )}
      {settings.noPagination && rows.length > drawn && (
        <ListEnd key={drawn} onSight={() => setDrawn(drawn + CARDS_AT_ONCE)} />
      )}
      {hasPager("bottom") && <AntPagination {...pager} className={pagerClass} onChange={turnFromBelow} />}
    </div>
  );
}
