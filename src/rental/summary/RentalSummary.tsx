import { Component } from "react";
import { pick } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { withUnit } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import { formatTime } from "@/data/time";
import { classes } from "@/kit/controls/classes";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import type { ListColumn } from "@/kit/lists/list-columns";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { StateTag } from "@/kit/text/StateTag";
import { getClientOrdersList, type OrderRow } from "./load";
import { OrderRuns } from "./OrderRuns";
import "./summary.css";

interface State {
  page: number;
  pageSize: number;
  /** Without one, the newest of the page is shown. */
  order_id?: number;
}

const dayText = (at?: number) => (at ? formatTime(at, "MMM D, YYYY") : "-");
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
export class RentalSummary extends Component<PageProps, State> {
  override state: State = { page: 1, pageSize: 5 };

  private readonly load = () =>
    getClientOrdersList(
      pick(this.props, ["client_id", "application_id"]),
      this.state.page,
      this.state.pageSize,
    );

  private columnsOf(selected: OrderRow): ListColumn<OrderRow>[] {
    const name = (row: OrderRow) => (
      <button
        type="button"
        className={classes("klvr-button-link", row === selected && "row-selected-sum")}
        aria-pressed={row === selected}
        onClick={() => this.setState({ order_id: row.id })}
      >
        {row.serial_no}
      </button>
    );
    return [
      { key: "name", title: "Rentals", render: name },
      { key: "start", title: "Start Date & Time", align: "center", render: (row) => dayText(row.start_date) },
      { key: "end", title: "End Date & Time", align: "center", render: (row) => dayText(row.end_date) },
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
            ? `${dayText(row.start_date)} - ${dayText(row.end_date)}`
            : `Since ${dayText(row.start_date)}`
        }
        corner={<Status row={row} />}
        facts={isSelected ? figures.map(([title, textOf]) => [title, textOf(row)]) : undefined}
        onOpen={() => this.setState({ order_id: row.id })}
      />
    </div>
  );

  private readonly renderOrders = ({
    rows,
    total,
    page,
    pageSize,
  }: Awaited<ReturnType<typeof getClientOrdersList>>) => {
    const selected = rows.find(({ id }) => id === this.state.order_id) ?? rows[0];
    if (!selected) return <NoDataComponent height="60vh" />;
    return (
      <>
        <PagedRows
          rows={rows}
          columns={this.columnsOf(selected)}
          card={(row) => this.card(row, row === selected)}
          leastWidth={860}
          total={total}
          page={page}
          pageSize={pageSize}
          pageSizes={[3, 5]}
          onTurn={(next, size) =>
            this.setState({ page: size === pageSize ? next : 1, pageSize: size, order_id: undefined })
          }
        />
        <OrderRuns key={selected.id} page={this.props} order={selected} />
      </>
    );
  };

  override render() {
    if (!this.props.enabled_features.includes("ThingsRental:ThingsRental")) return <AccessDenied />;
    return (
      <div id="rental-summary" className="rental-summary-page">
        <h1>Rental Summary</h1>
        <Asked question={[this.state.page, this.state.pageSize]} ask={this.load}>
          {this.renderOrders}
        </Asked>
      </div>
    );
  }
}
