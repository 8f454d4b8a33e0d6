import { Component, createRef, type Key, memo, type MouseEvent, type ReactNode } from "react";
import { sortBy } from "es-toolkit";
import { Pagination, Spin, type TableProps } from "antd";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import { AntTable } from "@/kit/controls/AntTable";
import { classes } from "@/kit/controls/classes";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { pagerLook, phonePagerLook } from "@/kit/tables/pager";
import { leastWidthOf, type ListColumn, type ListSort, sortedRows } from "./list-columns";
import { turnedPage } from "./turned-page";
import "./PagedRows.css";

export interface PagedRowsProps<Row extends { id: Key }> {
  rows: readonly Row[];
  /** While they stay the same objects, only the cells of changed rows are drawn again. */
  columns: readonly ListColumn<Row>[];
  /** The rows come by their rank, and keep it however somebody sorts them. */
  rankOf?(row: Row): number;
  /** What a phone shows of a row. Without it a phone gets the table, too. */
  card?(row: Row): ReactNode;
  /** For a page that has its own width for cards. */
  asCards?: boolean;
  /** A press anywhere on a line of the table but on its controls. One cell should lead there, too, for the keyboard. */
  onRowPress?(row: Row): void;
  /** Ids stay ticked on other pages and behind filters. */
  selection?: {
    ids: readonly Row["id"][];
    onChange(ids: Row["id"][]): void;
    nameOf(row: Row): string;
    allows?(row: Row): boolean;
  };
  /** The rows are being fetched again. */
  loading?: boolean;
  emptyText?: string;
  /** Whenever this is another value, such as the filters, the list begins at its first page. */
  restartOn?: unknown;
  pageSize?: number;
  /** To choose from, where the usual ones don't fit. */
  pageSizes?: number[];
  /** The table's pager takes a page's number. */
  jumps?: boolean;
  /** Told when other rows, or the same in another order, are in sight. */
  onRowsShown?(rows: readonly Row[]): void;
  /** With `total`, `rows` are one page already: the caller turns the pages and sorts. */
  total?: number;
  /** Without `total`, the one to begin with. */
  page?: number;
  onTurn?(page: number, pageSize: number): void;
  onSort?(sort: ListSort | undefined): void;
}

interface State {
  page: number;
  pageSize: number;
  sort?: ListSort;
  restartOn?: unknown;
  /** The last answer had no rows. */
  isEmpty?: boolean;
}

const PAGE_SIZE = 20;
const TICK_WIDTH = 44;

const Cell = memo(({ column, row }: { column: ListColumn<never>; row: object }) =>
  column.render(row as never),
);

const showing = (total: number, [from, upto]: [number, number]) =>
  `Showing ${from}-${upto} of ${total} items`;

/** The rows of a list, a page at a time: a table, or cards on a phone. Only that page is ever drawn. */
export class PagedRows<Row extends { id: Key }> extends Component<PagedRowsProps<Row>, State> {
  override state: State = {
    page: this.props.page ?? 1,
    pageSize: this.props.pageSize ?? PAGE_SIZE,
    restartOn: this.props.restartOn,
  };
  private told?: readonly Row[];
  private readonly root = createRef<HTMLDivElement>();

  static getDerivedStateFromProps(props: PagedRowsProps<{ id: Key }>, state: State): Partial<State> {
    const { restartOn, loading, rows, total = rows.length } = props;
    return {
      ...(restartOn !== state.restartOn && { restartOn, page: 1 }),
      ...(!loading && { isEmpty: total === 0 }),
    };
  }

  override componentDidMount() {
    this.tellShown();
  }

  override componentDidUpdate() {
    this.tellShown();
  }

  override componentWillUnmount() {
    this.told = undefined;
    this.props.onRowsShown?.([]);
  }

  private tellShown() {
    const { shown } = this.view();
    const { told } = this;
    if (told?.length === shown.length && told.every(({ id }, index) => id === shown[index]?.id)) return;
    this.told = shown;
    this.props.onRowsShown?.(shown);
  }

  private readonly sorted = remember((rows: readonly Row[], sort?: ListSort) => {
    const { columns, rankOf = () => 0 } = this.props;
    const valueOf = columns.find(({ key }) => key === sort?.key)?.sortBy;
    return sort && valueOf ? sortBy(sortedRows(rows, valueOf, sort.order), [rankOf]) : rows;
  });

  private view() {
    const { state } = this;
    const { rows, total, page = 1, pageSize = state.pageSize } = this.props;
    if (total !== undefined) return { shown: rows, total, page, pageSize };
    const { rows: shown, ...paging } = turnedPage(this.sorted(rows, state.sort), state.page, state.pageSize);
    return { shown, ...paging };
  }

  private readonly turn = (page: number, pageSize: number) => {
    this.setState({ page, pageSize });
    this.props.onTurn?.(page, pageSize);
    // Who turns the page at its foot wants to read on at its head.
    const root = this.root.current;
    if (root && root.getBoundingClientRect().top < 0) root.scrollIntoView();
  };

  private readonly sort: TableProps<Row>["onChange"] = (_pager, _filters, sorter) => {
    const { columnKey, order } = Array.isArray(sorter) ? sorter[0]! : sorter;
    const sort = order ? { key: String(columnKey), order } : undefined;
    this.setState({ sort, page: 1 });
    this.props.onSort?.(sort);
  };

  private readonly tableColumns = remember((columns: readonly ListColumn<Row>[], sort?: ListSort) =>
    columns.map((column) => ({
      key: column.key,
      title: column.title,
      width: column.width,
      align: column.align,
      sorter: Boolean(column.sortBy),
      sortOrder: sort?.key === column.key ? sort.order : null,
      render: (_value: unknown, row: Row) => <Cell column={column} row={row} />,
    })),
  );

  private readonly pressable = (row: Row) => ({
    className: "is-pressable",
    onClick: ({ target, currentTarget }: MouseEvent) => {
      const pressed = target as Element;
      // Presses in a cell's dialog arrive here, too.
      if (currentTarget.contains(pressed) && !pressed.closest("a, button, label"))
        this.props.onRowPress?.(row);
    },
  });

  private empty() {
    const { loading, emptyText } = this.props;
    return (
      <div className="paged-rows-empty">
        {loading ? <SkeletonRows /> : <NoDataComponent text={emptyText} />}
      </div>
    );
  }

  private table(shown: readonly Row[]) {
    const { columns, selection, loading } = this.props;
    return (
      <AntTable<Row>
        rowKey="id"
        size="middle"
        sticky
        scroll={{ x: leastWidthOf(columns) + (selection ? TICK_WIDTH : 0) }}
        columns={this.tableColumns(columns, this.state.sort)}
        dataSource={shown}
        pagination={false}
        loading={loading && shown.length > 0}
        locale={{ emptyText: this.empty() }}
        onChange={this.sort}
        onRow={this.props.onRowPress && this.pressable}
        rowSelection={
          selection && {
            columnWidth: TICK_WIDTH,
            selectedRowKeys: [...selection.ids],
            preserveSelectedRowKeys: true,
            getCheckboxProps: (row) => ({
              "aria-label": `Select ${selection.nameOf(row)}`,
              disabled: selection.allows?.(row) === false,
            }),
            onChange: selection.onChange,
          }
        }
      />
    );
  }

  private cards(shown: readonly Row[], card: (row: Row) => ReactNode) {
    const { loading } = this.props;
    return (
      <Spin spinning={Boolean(loading) && shown.length > 0} aria-live="off">
        {shown.length === 0 ? (
          this.empty()
        ) : (
          <ul className="paged-rows-cards">
            {shown.map((row) => (
              <li key={row.id}>{card(row)}</li>
            ))}
          </ul>
        )}
      </Spin>
    );
  }

  override render() {
    const { shown, total, page, pageSize } = this.view();
    const card = (this.props.asCards ?? isPhone()) ? this.props.card : undefined;
    // Its line is there from the beginning, or the rows would move down for it. While one search after the other finds
    // nothing, it would come and go.
    const pager =
      total === 0 ? (
        this.props.loading && !this.state.isEmpty && <div className="paged-rows-pager" />
      ) : (
        <Pagination
          size="small"
          align="end"
          {...(card
            ? { ...phonePagerLook, showTotal: showing }
            : { ...pagerLook, showQuickJumper: Boolean(this.props.jumps) })}
          current={page}
          pageSize={pageSize}
          pageSizeOptions={this.props.pageSizes}
          total={total}
          onChange={this.turn}
        />
      );
    return (
      <div ref={this.root} className={classes("paged-rows", card ? "as-cards" : "klvr-card")}>
        {pager}
        {card ? this.cards(shown, card) : this.table(shown)}
        {(!card || total > pageSize) && pager}
      </div>
    );
  }
}
