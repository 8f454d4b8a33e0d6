import { Component } from "react";
import { pick } from "es-toolkit";
import { Link } from "react-router";
import type { PageProps } from "@/data/access";
import { listOf } from "@/data/lenient";
import { getPagePath } from "@/data/page-paths";
import type { ThingDataRow } from "@/data/records";
import { remember } from "@/data/remember";
import { endOf, now, startOf, type TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AntSelect } from "@/kit/controls/AntSelect";
import { InstantRangePicker } from "@/kit/dates/InstantRangePicker";
import { Answered, Asked } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import type { ListColumn } from "@/kit/lists/list-columns";
import { PagedRows } from "@/kit/lists/PagedRows";
import { RowCard } from "@/kit/lists/RowCard";
import { turnedPage } from "@/kit/lists/turned-page";
import { overlapOf, rentedSpanOf, shownDays } from "../rented-days";
import type { Choice } from "./choice";
import { criticalKpiGraphFunction } from "./daily-graph";
import { loadRentedDays, loadRuns, type OrderRow } from "./load";
import type { RunFigures } from "./run-figures";
import { getFromUptoTime, requestsOf } from "./windows";

interface Props {
  page: PageProps;
  order: OrderRow;
  /** When the order was asked for. */
  askedAt: number;
  /** Of generator and days; nothing for all of them. */
  choice: Choice;
  onChoose(change: Choice): void;
}

const figures = [
  ["runhour", "Run Time"],
  ["fuel_consumed", "Fuel Consumed"],
  ["energy", "Energy Generated"],
  ["energy_per_fuel", "Energy Generated per unit liter"],
  ["mileage", "Mileage"],
] as const;

/** The days and the runs of one rental. */
export class OrderRuns extends Component<Props> {
  /**
   * The question stays the same until something is chosen, or the order is asked for anew. Behind the day on which it
   * was, its machines may be somebody else's.
   */
  private readonly chosenAt = remember((askedAt: number, ..._choice: unknown[]) =>
    Math.min(now(), endOf("day", askedAt)),
  );
  private readonly ids = pick(this.props.page, ["client_id", "application_id"]);

  private get currentDg() {
    const { order, choice } = this.props;
    return order.things?.find(({ id }) => id === choice.thing_id)?.id;
  }

  /** Of things that were rented together, the chosen one is taken out of what was loaded for all. */
  private get askedDg() {
    return this.props.order.billing_type === "uniform" ? undefined : this.currentDg;
  }

  private readonly dgSelectChange = (value: number | "all") =>
    this.props.onChoose({
      thing_id: value === "all" ? undefined : value,
      run_page: undefined,
      ...(this.props.order.billing_type !== "uniform" && { from: undefined, upto: undefined }),
    });

  private readonly nameOf = ({ dg_id }: RunFigures) =>
    this.props.order.things?.find(({ id }) => id === dg_id)?.thing_name ?? "-";

  private readonly pathOf = ({ dg_id, from, upto }: RunFigures) =>
    getPagePath(
      this.props.page,
      `rental-summary/order/${this.props.order.id}/thing/${dg_id}/run-details?from=${from}&upto=${upto}`,
    );

  private readonly columns: ListColumn<RunFigures>[] = [
    { key: "sl_no", title: "Sl No", width: 70, align: "center", render: (run) => run.id },
    {
      key: "dg",
      title: "DG Info",
      width: 260,
      render: (run) => (
        <Link className="rental-run-link" to={this.pathOf(run)}>
          {this.nameOf(run)} <small>{run.run_duration}</small>
        </Link>
      ),
    },
    ...figures.map(([key, title]) => ({
      key,
      title,
      align: "right" as const,
      render: (run: RunFigures) => run[key] || "-",
    })),
  ];

  private readonly card = (run: RunFigures) => (
    <RowCard
      title={`${run.id}. ${this.nameOf(run)}`}
      caption={run.run_duration}
      facts={figures.map(([key, title]) => [title, run[key] || "-"])}
      onOpen={() => this.props.page.history.push(this.pathOf(run))}
    />
  );

  private renderChoices(limit?: TimeRange, range?: TimeRange) {
    const { order, onChoose } = this.props;
    const options = listOf(order.things).map(({ id, thing_name }) => ({ value: id, label: thing_name }));
    return (
      <header className="rental-runs-head">
        <h2>
          {order.serial_no} <small>DG Run Details For</small>
        </h2>
        <AntSelect
          aria-label="DG Run Details For"
          options={[{ value: "all", label: "All" }, ...options]}
          value={this.currentDg ?? "all"}
          onChange={this.dgSelectChange}
        />
        <InstantRangePicker
          aria-label="Date range"
          allowClear={false}
          disabled={!limit}
          disabledDate={(day) => !limit || day < startOf("day", limit[0]) || day > endOf("day", limit[1])}
          value={range ?? null}
          onChange={(days) => days && onChoose({ from: days[0], upto: days[1], run_page: undefined })}
        />
      </header>
    );
  }

  override render() {
    const { order, askedAt, choice, onChoose } = this.props;
    const { from, upto, run_page = 1, run_page_size = 10 } = choice;
    const { currentDg, askedDg } = this;
    const limit = getFromUptoTime(order, askedDg, this.chosenAt(askedAt, askedDg, from, upto));
    // The picker gives whole days; the rental may have begun or ended within them.
    const range = limit && overlapOf(limit, from, upto);
    const requests = range ? requestsOf(order, askedDg, range) : [];
    const things = currentDg ? [currentDg] : listOf(order.things).map(({ id }) => id);
    const rented = rentedSpanOf(order, askedDg);
    const days = range && rented && shownDays(range, rented);
    const graphOf = (rows: ThingDataRow[]) => days && criticalKpiGraphFunction(rows, things, days);

    const draw = (answer: Answer<Awaited<ReturnType<typeof loadRuns>>>) => {
      const runs = listOf(answer.data).filter(({ dg_id }) => !currentDg || dg_id === currentDg);
      return (
        <>
          <section className="klvr-card rental-summary-card">
            {this.renderChoices(limit, range)}
            <p>
              Total DG Runs - <strong>{range && answer.hasCome ? runs.length : "-"}</strong>
            </p>
            <h3>Runhour and Fuel Consumption</h3>
            <Asked question={requests} ask={() => loadRentedDays(this.ids, requests)}>
              {(rows) => <GraphHighcharts graphData={graphOf(rows)} />}
            </Asked>
          </section>
          <h2>DG Run List</h2>
          <Answered answer={answer}>
            {() => (
              <PagedRows
                {...turnedPage(runs, run_page, run_page_size)}
                columns={this.columns}
                card={this.card}
                pageSizes={[10, 15, 20]}
                onTurn={(page, size) => onChoose({ run_page: page, run_page_size: size })}
              />
            )}
          </Answered>
        </>
      );
    };
    return (
      <Asking question={requests} ask={() => loadRuns(this.ids, order.id, requests)}>
        {draw}
      </Asking>
    );
  }
}
