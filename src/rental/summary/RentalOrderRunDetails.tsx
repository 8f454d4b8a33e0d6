import { Component } from "react";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import { pick } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { hoursText, lifetimeSecondsOf } from "@/data/generator-figures";
import { getPagePath, readQuery } from "@/data/page-paths";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { getThingMakeNames } from "@/data/things";
import { formatTime, type TimeRange } from "@/data/time";
import { BackButton } from "@/kit/actions/BackButton";
import { AccessDenied, Asked } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import { Figures } from "@/kit/text/Figures";
import { StateTag } from "@/kit/text/StateTag";
import { loadRentedRun, loadRuns, loadViolations, type violationsOf } from "./load";
import type { RunFigures } from "./run-figures";
import { RunParameterTrends } from "./RunParameterTrends";
import "./summary.css";

const timeText = (at: number) => formatTime(at, "DD MMM YYYY, HH:mm");

function RunDetailsHeader({ ids, thing }: { ids: ClientApplication; thing: Thing }) {
  const { make, model, kva } = thing.thing_details ?? {};
  const last = thing.last_data_received_time;
  const askMakes = () => getThingMakeNames(ids.client_id, ids.application_id, thing.category);
  return (
    <div>
      <h1>{thing.name}</h1>
      <p className="rental-run-facts">
        <span title="Last data received date">
          <ClockCircleOutlined aria-label="Last data received date" />{" "}
          {last ? timeText(last) : "No Data Received"}
        </span>
        <Asking ask={askMakes} waits={!make}>
          {({ data: makes, hasCome, hasFailed }) => {
            const name = make && (hasCome || hasFailed ? (makes?.[make] ?? make) : "…");
            return <span>Make - {name || "NA"}</span>;
          }}
        </Asking>
        <span>Model - {model || "NA"}</span>
        <span>{kva ? `${kva} KVA` : "-"}</span>
        <span>Lifetime Runhour - {hoursText(lifetimeSecondsOf(thing), "Hrs")}</span>
      </p>
    </div>
  );
}

const tiles = [
  ["runhour", "Run Time", "rnhr"],
  ["fuel_consumed", "Fuel Consumed", "fuel_consumption"],
  ["energy", "Energy Generated", "enrg"],
  ["energy_per_fuel", "Energy Generate per unit litre", "enrg_per_fuel_consumption"],
  ["mileage", "Mileage", "fuel_consumption_per_rnhr"],
] as const;

const RunKpiTiles = ({ run }: { run?: RunFigures }) => (
  <>
    <h2>{run?.run_duration ?? "NA"}</h2>
    <Figures
      asTiles
      className="rental-run-tiles"
      figures={tiles.map(([key, label, figure]) => ({
        name: (
          <>
            <FigureIcon name={figure} /> {label}
          </>
        ),
        value: run?.[key] || "-",
      }))}
    />
  </>
);

const RunViolationsPanel = ({ count, listed }: ReturnType<typeof violationsOf>) => (
  <>
    <h2>
      Violations <StateTag tone={count > 0 ? "bad" : "neutral"}>{count}</StateTag>
    </h2>
    {count > listed.length && <small>The newest {listed.length} are listed.</small>}
    {count === 0 ? (
      <small>No violations in this run.</small>
    ) : (
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, also by the keyboard
      <ul className="rental-run-violations" tabIndex={0}>
        {listed.map(
          ({ id, event, generated_at }) =>
            event && (
              <li key={id}>
                {event} <small>{timeText(generated_at)}</small>
              </li>
            ),
        )}
      </ul>
    )}
  </>
);

/** One run of a rented generator. Its figures, violations and trend each load and fail alone. */
export class RentalOrderRunDetails extends Component<PageProps> {
  private readonly goBack = () => this.props.history.returnTo(getPagePath(this.props, "rental-summary"));

  override render() {
    const { enabled_features, match, location } = this.props;
    if (!enabled_features.includes("ThingsRental:ThingsRental")) return <AccessDenied />;
    const ids = pick(this.props, ["client_id", "application_id"]);
    const order_id = Number(match.params["order_id"]);
    const thing_id = Number(match.params["thing_id"]);
    const { from, upto } = readQuery(location.search);
    const named: TimeRange = [Number(from), Number(upto)];
    const isNamed = order_id > 0 && named[0] > 0 && named[1] >= named[0] && named.every(Number.isSafeInteger);

    const draw = (run?: { thing: Thing; range: TimeRange }) =>
      run ? (
        <>
          <RunDetailsHeader ids={ids} thing={run.thing} />
          <div className="rental-run-cards">
            <section className="klvr-card rental-summary-card">
              <Asked ask={() => loadRuns(ids, order_id, [{ things: [thing_id], range: run.range }])}>
                {([run]) => <RunKpiTiles run={run} />}
              </Asked>
            </section>
            <section className="klvr-card rental-summary-card">
              <Asked ask={() => loadViolations(ids, order_id, run.thing, run.range)}>
                {(violations) => <RunViolationsPanel {...violations} />}
              </Asked>
            </section>
          </div>
          <RunParameterTrends page={this.props} thing={run.thing} run={run.range} />
        </>
      ) : (
        <NoDataComponent text="No Data Found" height="60vh" />
      );

    return (
      <div id="dg-run-div" className="rental-summary-page">
        <BackButton onClick={this.goBack} />
        {isNamed ? (
          <Asked
            question={[order_id, thing_id, named]}
            ask={() => loadRentedRun(ids, order_id, thing_id, named)}
          >
            {draw}
          </Asked>
        ) : (
          draw()
        )}
      </div>
    );
  }
}
