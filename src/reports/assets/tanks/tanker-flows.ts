import { sumBy } from "es-toolkit";
import { type Day, daysOfThings } from "@/data/days";
import { decimals, withUnit } from "@/data/days/texts";
import type { ThingDataRow } from "@/data/records";
import { daysOf, formatTime, type TimeRange } from "@/data/time";
import type { ChartData } from "@/kit/report/description";
import type { Column, ReportBuilder } from "../../framework/builder";
import { sectionBlocks } from "../../framework/file-blocks";
import {
  type Chamber,
  chambersOf,
  columnsPerPage,
  flowsOf,
  flowTotalCells,
  flowTotalColumns,
} from "./chambers";

type FlowDay = Day & ReturnType<typeof flowsOf>;

/** The titles count the chambers that the truck has, whatever their own numbers. */
const columnsFor = (chambers: Chamber[]): Column[] => [
  { dataIndex: "date", title: "Date" },
  ...chambers.flatMap(({ filled, dispensed }, place) => [
    { dataIndex: filled, title: `Fuel Filled (Chamber-${place + 1}) (L)` },
    { dataIndex: dispensed, title: `Fuel Dispensed (Chamber-${place + 1}) (L)` },
  ]),
  ...(chambers.length > 1 ? flowTotalColumns : []),
];

function rowOf(day: FlowDay, chambers: Chamber[]) {
  const keys = chambers.flatMap((chamber) => [chamber.filled, chamber.dispensed]);
  return {
    date: day.date,
    ...Object.fromEntries(keys.map((key) => [key, decimals(day.values.sum(key))])),
    ...flowTotalCells(day),
  };
}

function chartOf(days: FlowDay[], range: TimeRange): ChartData {
  const starts = daysOf(range);
  const byStart = new Map(days.map((day) => [day.day, day]));
  const barsOf = (flow: "filled" | "dispensed") => starts.map((start) => byStart.get(start)?.[flow] ?? null);
  return {
    chart: { type: "column", height: 200, spacingBottom: 0 },
    xAxis: {
      title: { text: "Date" },
      categories: starts.map((start) => formatTime(start, "DD MMM")),
      labels: { style: { fontSize: "10px" } },
    },
    yAxis: { title: { text: "Fuel (L)" }, tickPixelInterval: 30, labels: { style: { fontSize: "10px" } } },
    legend: { enabled: true, margin: 0, padding: 4 },
    tooltip: { shared: true, valueDecimals: 2, valueSuffix: " L" },
    plotOptions: { series: { animation: false, borderWidth: 0 } },
    series: [
      { name: "Fuel Fill", color: "#72B5FF", data: barsOf("filled") },
      { name: "Fuel Dispense", color: "#FFBC72", data: barsOf("dispensed") },
    ],
  };
}

/** What went into and out of the chambers of tanker trucks, day by day. */
export const tankerFlows: ReportBuilder<ThingDataRow[]> = {
  name: "tanker flows",
  build(sums, trucks, { range, onlyRunDays, isFile }) {
    const daysOfTruck = daysOfThings({ sums }, range, { onlyRunDays });
    return trucks.map((truck) => {
      const chambers = chambersOf(truck);
      const days = daysOfTruck(truck.id).map((day) => ({ ...day, ...flowsOf(day.values, chambers) }));
      const total = (flow: "filled" | "dispensed") => sumBy(days, (day) => day[flow]);
      return {
        thing: truck,
        summary: [
          { name: "Total Fuel Fill", value: withUnit(total("filled"), "L") },
          { name: "Total Fuel Dispense", value: withUnit(total("dispensed"), "L") },
        ],
        charts: isFile ? [] : [chartOf(days, range)],
        columns: columnsFor(chambers),
        rows: days.map((day) => rowOf(day, chambers)),
      };
    });
  },
  // Each truck is laid out like the first: only its table begins a new page.
  blocks: (sections) =>
    sections.flatMap((section) => sectionBlocks(section, 0, { withoutRows: "table", columnsPerPage })),
};
