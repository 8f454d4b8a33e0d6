import { numberOf } from "@/data/lenient";
import type { BillingCycleBreakup, RentalOrder, ThingDataRow } from "@/data/records";
import { isPhone } from "@/data/screen";
import { buildAggregatedGraphSeries } from "@/data/series";
import { now, startOf, userZone, type TimeRange } from "@/data/time";
import type { GraphConfig, GraphData } from "@/kit/charts/graph-data";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { isOrderActive, toDisplayText } from "../rules";
import { cyclesOf, cycleText, limitOf } from "./cycles";
import { categoryOf } from "./figures";

const defaults = defaultGraphData.graph_data.config;

interface Look {
  name: string;
  below: string;
  unit: string;
  /** The widest that a column gets. */
  width: number;
  tooltip: object;
  xAxis?: object;
  yAxis?: object;
}

function columnGraph({ name, below, unit, width, tooltip, xAxis, yAxis }: Look, data: unknown[]): GraphData {
  const config: GraphConfig = {
    ...defaults,
    timezone: userZone(),
    chart: { type: "column", height: 260, backgroundColor: "transparent" },
    plotOptions: { series: { animation: false, maxPointWidth: width, borderWidth: 0 } },
    xAxis: { ...defaults.xAxis, title: { text: below }, ...xAxis },
    yAxis: { title: { text: unit }, ...yAxis },
    tooltip: { ...defaults.tooltip, valueDecimals: 2, ...tooltip },
  };
  return { config, series_data: data.length > 0 ? [{ name, data }] : [] };
}

const byCycle = (cycles: readonly BillingCycleBreakup[]) => ({
  below: "Billing Cycle",
  width: isPhone() ? 16 : 22,
  xAxis: { type: "category", categories: cycles.map((cycle) => cycleText(cycle)) },
});

export const billGraph = (cycles: readonly BillingCycleBreakup[], currency: string) =>
  columnGraph(
    { ...byCycle(cycles), name: "Billing Cycle", unit: currency, tooltip: { valuePrefix: `${currency} ` } },
    cycles.map(({ total_bill }) => numberOf(total_bill) || 0),
  );

function ofConsumption(order: RentalOrder) {
  const { param_name, unit } = categoryOf(order);
  return {
    name: toDisplayText(param_name),
    unit,
    tooltip: { valueSuffix: ` ${unit}`, xDateFormat: "%d %b %Y" },
  };
}

/** What a thing consumed in each cycle, against the agreed limit. */
export function consumptionGraph(order: RentalOrder, thing_id: number): GraphData {
  const cycles = cyclesOf(order, thing_id);
  const value = limitOf(order);
  const line = { value, color: "var(--stopped)", width: 2, zIndex: 3 };
  return columnGraph(
    {
      ...byCycle(cycles),
      ...ofConsumption(order),
      yAxis: value ? { softMax: value, plotLines: [line] } : {},
    },
    cycles.map(({ total_consumption }) => (numberOf(total_consumption) || 0) * categoryOf(order).factor),
  );
}

/**
 * From its start up to now, or to its end once it has ended. Until a test drive was really started,
 * its car may still have been out with the customer before.
 */
export const windowOf = ({
  start_date = 0,
  actual_start_time,
  end_date,
  rent_status,
}: RentalOrder): TimeRange => [
  actual_start_time || start_date,
  isOrderActive(rent_status) || !end_date ? now() : Math.min(end_date, now()),
];

/** A day without rows counts as 0. Without a range the thing wasn't out yet, and there are no days. */
export function createRunhourGraphData(
  order: RentalOrder,
  thing_id: number,
  rows: readonly ThingDataRow[] = [],
  range?: TimeRange,
): GraphData {
  const { key, factor } = categoryOf(order);
  // The platform's days begin at midnight, whenever the order did.
  const [from, upto] = range ? [startOf("day", range[0]), range[1]] : [0, 0];
  const days = buildAggregatedGraphSeries(rows, [thing_id], [key], from, upto, 86_400, "sum");
  const points = days[thing_id]?.[key] ?? [];
  return columnGraph(
    {
      ...ofConsumption(order),
      below: "Daily Aggregated Trend",
      width: isPhone() ? 8 : 16,
      xAxis: { minTickInterval: 86_400_000 },
    },
    points.map(([time, value]) => [time, (value ?? 0) * factor]),
  );
}
