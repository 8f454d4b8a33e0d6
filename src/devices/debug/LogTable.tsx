import { Component, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { type Failure, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isPhone } from "@/data/screen";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { ConfigTable } from "@/kit/tables/ConfigTable";

export interface LogColumn<Row> {
  key: string;
  title: ReactNode;
  width: string;
  align?: "center";
  cell(row: Row): ReactNode;
}

/** How one kind of log looks. */
export interface LogLayout<Row> {
  columns: readonly LogColumn<Row>[];
  /** A phone has room for one column: all of a row, in a few lines. */
  card(row: Row): ReactNode;
  pageSize: number;
  hasJumper?: boolean;
}

interface Props<Row> extends LogLayout<Row> {
  /** Window and filter, compared by value: others begin at the first page. */
  question: unknown;
  /** Another one fetches the present page again. */
  visit?: number;
  pageSizes?: string[];
  load(page: number, pageSize: number): Promise<{ rows: Row[]; total: number | undefined }>;
  /** How many rows are in sight. */
  onRowsShown?(count: number): void;
}

interface State<Row> {
  page: number;
  pageSize: number;
  total: number;
  /** Absent while they are fetched. */
  rows?: Row[];
  failure?: Failure;
}

const PAGE_SIZES = ["20", "50", "80", "100"];

const oneColumn = <Row,>(card: LogLayout<Row>["card"]): LogColumn<Row>[] => [
  { key: "card", title: "", width: "100%", cell: (row) => <div className="debug-log-card">{card(row)}</div> },
];

/** A log that the platform hands out a page at a time. */
export class LogTable<Row extends object> extends Component<Props<Row>, State<Row>> {
  override state: State<Row> = { page: 1, pageSize: this.props.pageSize, total: 0 };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    this.reload();
  }

  override componentDidUpdate({ question, visit }: Props<Row>) {
    if (!isEqual(question, this.props.question)) void this.turn(1, this.state.pageSize);
    else if (visit !== this.props.visit) this.reload();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly reload = () => void this.turn(this.state.page, this.state.pageSize);

  private readonly turn = async (page: number, pageSize: number) => {
    const { load, onRowsShown } = this.props;
    const isCurrent = this.requests.claim("page");
    this.setState({ page, pageSize, rows: undefined, failure: undefined });
    onRowsShown?.(0);
    const outcome = await settled(load(page, pageSize));
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });
    const { rows, total = 0 } = outcome.reply;
    this.setState({ rows, total });
    onRowsShown?.(rows.length);
  };

  override render() {
    const { columns, card, hasJumper, pageSizes = PAGE_SIZES } = this.props;
    const { page, pageSize, total, rows, failure } = this.state;
    if (failure) return <FailedNotice failure={failure} onRetry={this.reload} />;
    const isNarrow = isPhone();
    const shown = isNarrow ? oneColumn(card) : columns;
    return (
      <div className="debug-log" aria-busy={!rows}>
        <ConfigTable<Row>
          config_data={{
            size: "middle",
            showHeader: !isNarrow,
            // Long packets wrap.
            scroll: { x: undefined },
            locale: { emptyText: "No Error" },
            pagination_data: {
              size: "small",
              pageSize,
              total,
              showSizeChanger: true,
              showQuickJumper: hasJumper && !isNarrow,
              pageSizeOptions: pageSizes,
            },
          }}
          columns={shown.map(({ cell, ...column }) => ({
            ...column,
            render: (_: unknown, row: Row) => cell(row),
          }))}
          dataSource={rows}
          loading={!rows}
          current={page}
          onPaginationChange={this.turn}
        />
      </div>
    );
  }
}
