import { groupBy } from "es-toolkit";
import { Values } from "@/data/days";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { totalsOf } from "@/data/days/totals";
import type { Thing, ThingDataRow } from "@/data/records";
import { lifetimeOf } from "../figures/lifetime";
import { cellsIn, type Column, columnsIn, columnsOf, type ReportBuilder } from "../framework/builder";

export interface SummaryData {
  /** Of the last 24 hours. */
  hours: ThingDataRow[];
  /** Of this month. */
  days: ThingDataRow[];
}

export const summaryKeys = ["calculated_runhour", "calculated_energy", "enrg", "load_percentage"];

const periodColumn = (period: string, title: string, hasLoad = true): Column => ({
  dataIndex: period,
  title,
  children: columnsIn(
    period,
    columnsOf<ReturnType<typeof periodCells>>({
      run_hour: "Run Hour",
      enrg_gen: "Energy Generated",
      load_percentage: hasLoad && "Avg.Load Percentage",
    }),
  ),
});

const columns: Column[] = [
  { dataIndex: "thing_name", title: "Thing Name" },
  periodColumn("d", "Last 24 Hours"),
  periodColumn("m", "This Month till Now"),
  periodColumn("l", "Life-time", false),
];

function periodCells(thing: Thing, rows: ThingDataRow[] = []) {
  const spans = rows.map(({ parameter_values }) => ({ values: new Values(parameter_values) }));
  const { seconds, energy, load } = totalsOf(spans, thing);
  return {
    run_hour: spacedRunTime(seconds),
    enrg_gen: decimals(energy),
    load_percentage: decimals(load),
  };
}

/** Run time, energy and load of every thing: of a day, a month and its life. */
export const thingSummaries: ReportBuilder<SummaryData> = {
  name: "thing summaries",
  build({ hours, days }, things) {
    const [hoursOf, daysOf] = [hours, days].map((rows) => groupBy(rows, ({ thing_id }) => thing_id));
    const rows = things.map((thing) => {
      const { seconds, energy } = lifetimeOf(thing);
      return {
        thing_name: thing.name,
        ...cellsIn("d", periodCells(thing, hoursOf![thing.id])),
        ...cellsIn("m", periodCells(thing, daysOf![thing.id])),
        ...cellsIn("l", { run_hour: spacedRunTime(seconds ?? 0), enrg_gen: decimals(energy ?? 0) }),
      };
    });
    return [{ columns, rows }];
  },
};
