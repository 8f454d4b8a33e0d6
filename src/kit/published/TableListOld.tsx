import { Component, Fragment, type ReactNode } from "react";
import type { PaginationProps, TableColumnType, TablePaginationConfig, TableProps } from "antd";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntTable } from "@/kit/controls/AntTable";
import { quietly } from "@/kit/forms/names";
import { columnTitle } from "@/kit/tables/column-title";
import { rangeText } from "@/kit/tables/pager";

/** How the column looks in the listing of narrow windows. */
interface ListingColumn<Row> extends TableColumnType<Row> {
  subShowLegend?: boolean;
  /** The value starts on a new line in windows narrower than this. */
  subBreakPoint?: number;
  /** Full stops that the value is indented by. */
  subMargin?: number;
}

type Bar = string | null | undefined;

interface PagerBars {
  position?: [top: Bar, bottom: Bar] | null;
  topPaginationProps?: PaginationProps;
  bottomPaginationProps?: PaginationProps;
  onChange?: (page: number, pageSize: number) => void;
}

interface Props<Row extends object> {
  columns?: ListingColumn<Row>[];
  dataSource?: Row[];
  passProps?: TableProps<Row>;
  /** The pagination tells the first and last row of its page, too. */
  onChange?(pagination: TablePaginationConfig & { from: number; to: number }, ...rest: unknown[]): void;
  breakPoint?: number;
  /** Off: narrow windows list the rows in a single column. */
  horizontalScroll?: boolean;
  showLegend?: boolean;
  tableName?: string;
  /** Bars that page nothing by themselves: the caller does. */
  customPagination?: PagerBars | false;
}

interface State {
  width: number;
}

const showTotal = rangeText(" - ");

/** A table that follows the width of the window. `TableList` follows its own place and shows cards. */
export class TableListOld<Row extends object> extends Component<Props<Row>, State> {
  override state: State = { width: window.innerWidth };

  override componentDidMount() {
    window.addEventListener("resize", this.onResize);
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.onResize);
  }

  onResize = () => this.setState({ width: window.innerWidth });

  onChange: TableProps<Row>["onChange"] = (pagination, ...rest) => {
    const { current = 1, pageSize = 0 } = pagination;
    const to = pageSize * current;
    quietly(() => this.props.onChange?.({ ...pagination, from: to - pageSize + 1, to }, ...rest));
  };

  private bar(edge: "top" | "bottom") {
    const { customPagination, dataSource = [] } = this.props;
    if (!customPagination) return null;
    const { position = ["topRight", "bottomRight"], onChange } = customPagination;
    const place = (position ?? ["", "bottomRight"])[edge === "top" ? 0 : 1]?.toLowerCase() ?? "";
    if (!place.includes(edge) || !/left|right/.test(place)) return null;
    return (
      <AntPagination
        total={dataSource.length}
        showTotal={showTotal}
        {...customPagination[`${edge}PaginationProps`]}
        onChange={onChange}
        align={place.includes("right") ? "end" : "start"}
      />
    );
  }

  private listed(row: Row, index: number) {
    const { columns = [], showLegend = true } = this.props;
    // Without an index of its own, a column shows the field in its place; the first one is the key.
    const fields = Object.keys(row).slice(1);
    return columns.map((column, at) => {
      const { subShowLegend = showLegend, subBreakPoint = 0, subMargin = 0, render } = column;
      const field = String(column.dataIndex ?? fields[at]);
      const value: unknown = (row as Record<string, unknown>)[field];
      const shown = (render ? render(value, row, index) : value) as ReactNode;
      return (
        <Fragment key={field}>
          {subBreakPoint > this.state.width ? (
            <br />
          ) : (
            <span className="spacing">{".".repeat(subMargin)}</span>
          )}
          {subShowLegend && <b>{columnTitle(column.title as ReactNode)}</b>}
          {subShowLegend && (showLegend ? " : " : ":")}
          {showLegend || render ? shown : <span className="link-text">{shown}</span>}{" "}
        </Fragment>
      );
    });
  }

  private layout(): TableProps<Row> {
    const { columns, passProps, breakPoint = 450, horizontalScroll = true, tableName = "Table" } = this.props;
    const isNarrow = this.state.width <= breakPoint;
    const scroll = passProps?.scroll;
    if (horizontalScroll)
      return isNarrow ? { columns, scroll: { ...scroll, x: "max-content" } } : { columns };
    if (!isNarrow) return { columns, scroll: { ...scroll, x: undefined } };
    return {
      columns: [{ title: tableName, key: "text", render: (_value, row, index) => this.listed(row, index) }],
    };
  }

  override render() {
    const { dataSource, passProps } = this.props;
    return (
      <>
        {this.bar("top")}
        <AntTable<Row> {...passProps} dataSource={dataSource} onChange={this.onChange} {...this.layout()} />
        {this.bar("bottom")}
      </>
    );
  }
}
