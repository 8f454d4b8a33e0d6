import { Component } from "react";
import { pick } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import { readQuery, writeQuery } from "@/data/page-paths";
import { formatClockTimeByPreference } from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { NewDay } from "@/kit/dates/NewDay";
import { AccessDenied, AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ListColumn } from "@/kit/lists/list-columns";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { type Choice, noRuns, readChoice } from "./choice";
import { getClientOrdersList, type OrderRow } from "./load";
import { OrderRuns } from "./OrderRuns";
import "./summary.css";

const figureOf = (value: unknown, unit: string, per = 1) =>
  withUnit(numberOf(value) / per || undefined, unit);

const figures: [title: string, textOf: (row: OrderRow) => string | number][] = [
  ["Asset Count", (row) => row.asset_count ?? "-"],
  ["Total Runhour", (row) => figureOf(row.order_data?.summary?.runhour, "Hrs", 3600)],
  ["Total Fuel Consumed", (row) => figureOf(row.order_data?.summary?.fuel_consumption, "L")],
  ["Bill", (row) => row.bill ?? "-"],
];

function Status({ row: { rent_status } }: { row: OrderRow }) {
  if (rent_status === "ongoing") return <StateTag tone="good">On-Going</StateTag>;
  return rent_status === "upcoming" ? (
    <StateTag tone="information">Upcoming</StateTag>
  ) : (
    <StateTag>Closed</StateTag>
  );
}

/** What a customer has rented, and how the generators of one rental ran. */
export class RentalSummary extends Component<PageProps> {
  private get paging(): [page: number, pageSize: number] {
    const { page = 1, page_size = 5 } = readChoice(this.props.location.search);
    return [page, page_size];
  }

  private readonly load = () =>
    getClientOrdersList(pick(this.props, ["client_id", "application_id"]), ...this.paging);

  private readonly choose = (change: Choice) => {
    const { location, history } = this.props;
    history.replace(location.pathname + writeQuery({ ...readQuery(history.location.search), ...change }));
  };

  private readonly select = ({ id }: OrderRow) => this.choose({ ...noRuns, order_id: id });

  /** With its time: the partner's day may begin on another one of the renter's. */
  private readonly timeText = (at?: number) =>
    at ? formatClockTimeByPreference(this.props.user_preferences.time_format, at, "MMM D, YYYY, HH:mm") : "-";

  private columnsOf(selected: OrderRow): ListColumn<OrderRow>[] {
    const name = (row: OrderRow) => (
      <button
        type="button"
        className={classes("klvr-button-link", row === selected && "row-selected-sum")}
        aria-pressed={row === selected}
        onClick={() => this.select(row)}
      >
        {row.serial_no}
      </button>
    );
    return [
      { key: "name", title: "Rentals", render: name },
      {
        key: "start",
        title: "Start Date & Time",
        align: "center",
        render: (row) => this.timeText(row.start_date),
      },
      { key: "end", title: "End Date & Time", align: "center", render: (row) => this.timeText(row.end_date) },
      ...figures.map(([title, render]) => ({ key: title, title, align: "right" as const, render })),
      { key: "status", title: "Status", align: "center", render: (row) => <Status row={row} /> },
    ];
  }

  /** Only the chosen one has its figures, so that its runs stay near. */
  private readonly card = (row: OrderRow, isSelected: boolean) => (
    <div className={isSelected ? "row-selected-sum" : undefined}>
      <RowCard
        title={row.serial_no}
        caption={
          row.end_date
            ? `${this.timeText(row.start_date)} - ${this.timeText(row.end_date)}`
            : `Since ${this.timeText(row.start_date)}`
        }
        corner={<Status row={row} />}
        facts={isSelected ? figures.map(([title, textOf]) => [title, textOf(row)]) : undefined}
        onOpen={() => this.select(row)}
      />
    </div>
  );

  private readonly renderOrders = ({
    askedAt,
    rows,
    total,
    page,
    pageSize,
  }: Awaited<ReturnType<typeof getClientOrdersList>>) => {
    const choice = readChoice(this.props.location.search);
    const chosen = rows.find(({ id }) => id === choice.order_id);
    const selected = chosen ?? rows[0];
    if (!selected) return <NoDataComponent height="60vh" />;
    return (
      <>
        <PagedRows
          rows={rows}
          columns={this.columnsOf(selected)}
          card={(row) => this.card(row, row === selected)}
          total={total}
          page={page}
          pageSize={pageSize}
          pageSizes={[3, 5]}
          onTurn={(next, size) =>
            this.choose({
              ...noRuns,
              order_id: undefined,
              page: size === pageSize ? next : 1,
              page_size: size,
            })
          }
        />
        <OrderRuns
          key={selected.id}
          page={this.props}
          order={selected}
          askedAt={askedAt}
          choice={chosen ? choice : {}}
          onChoose={(change) => this.choose({ order_id: selected.id, ...change })}
        />
      </>
    );
  };

  override render() {
    if (!this.props.enabled_features.includes("ThingsRental:ThingsRental")) return <AccessDenied />;
    return (
      <div id="rental-summary" className="rental-summary-page">
        <h1>Rental Summary</h1>
        <Asking question={this.paging} ask={this.load}>
          {(answer) => (
            <>
              <NewDay onBegin={answer.renew} />
              <AnsweredOrRefused answer={answer}>{this.renderOrders}</AnsweredOrRefused>
            </>
          )}
        </Asking>
      </div>
    );
  }
}
