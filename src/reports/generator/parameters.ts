import { chunk, maxBy, sumBy } from "es-toolkit";
import { daysOfThings, ratioOf } from "@/data/days";
import { decimals, runTime, withUnit } from "@/data/days/texts";
import { perHour, type Totals, totalsOf } from "@/data/days/totals";
import type { Thing, ThingDataRow } from "@/data/records";
import { graph, heading, lines } from "@/kit/report/blocks";
import type { ChartData } from "@/kit/report/description";
import { hourUnitsOf, loadText } from "../figures/texts";
import { type Column, columnsOf, type ReportBuilder } from "../framework/builder";
import { sectionTable } from "../framework/file-blocks";
import { infoOfChoice, type MakeAndKva } from "../framework/make-and-kva";

function columnsFor(vendor_id: unknown) {
  const { clock, hour } = hourUnitsOf(vendor_id);
  const figures = columnsOf<Row>({
    rnhr: `Runhour ${clock}`,
    fuel_cons: "Fuel Consumed (L)",
    enrg: "Energy Generated (kWh)",
    fuel_filled: "Fuel Filled (L)",
    fuel_drained: "Fuel Drained (L)",
    fuel_per_hr: `Fuel Consumption per hr (Litre/${hour})`,
    fuel_per_enrg: "Fuel Consumed per unit kWh (L/kWh)",
    enrg_per_fuel: "Energy Generated per unit Litre Fuel Consumed (kWh/L)",
    load: "Load Percentage (%)",
  });
  return [
    ...columnsOf<Row>({ dgs: { title: "Dgs", sort: "text" } }),
    ...figures.map((column): Column => ({ ...column, sort: "number" })),
  ];
}

type Row = ReturnType<typeof rowOf>;

const rowOf = ({ id, name }: Thing, totals: Totals) => ({
  id,
  dgs: name,
  rnhr: runTime(totals.seconds),
  fuel_cons: decimals(totals.fuel),
  enrg: decimals(totals.energy),
  fuel_filled: decimals(totals.filled),
  fuel_drained: decimals(totals.drained),
  fuel_per_hr: decimals(perHour(totals.fuel, totals.seconds)),
  fuel_per_enrg: decimals(ratioOf(totals.fuel, totals.energy)),
  enrg_per_fuel: decimals(ratioOf(totals.energy, totals.fuel)),
  load: loadText(totals),
});

interface Share {
  name: string;
  percent: number | null;
}

const BAR_HEIGHT = 50;
const BARS_ON_SCREEN = 20;
const BARS_IN_FILE = 5;
/** Behind the longest bar, for its label. */
const ROOM = 1.55;

/** All pieces have the same scale and the same room for names, so that they read as one chart. */
function shareChart(shares: Share[], largest: number, isFile: boolean): ChartData {
  const fontSize = isFile ? "14px" : "12px";
  const names = isFile ? 190 : 130;
  // The pieces of a file stand apart already: their outer bars reach their edges.
  const edge = isFile ? -5 : 0;
  return {
    chart: { type: "bar", height: shares.length * BAR_HEIGHT, margin: [edge, 0, edge, names + 10] },
    xAxis: {
      categories: shares.map(({ name }) => name),
      lineColor: "transparent",
      // As many lines as a bar has room for.
      labels: { x: -8, style: { fontSize, width: names, lineClamp: 3 } },
    },
    yAxis: { visible: false, min: 0, max: largest * ROOM || 1, endOnTick: false },
    legend: { enabled: false },
    tooltip: { enabled: false },
    plotOptions: {
      series: {
        animation: false,
        dataLabels: { enabled: true, format: "{point.y:,.2f} %", style: { fontSize, textOutline: "none" } },
        pointPadding: 0.1,
        groupPadding: 0,
        borderRadius: 5,
      },
    },
    series: [{ name: "Fuel Level", color: "#819ECA", data: shares.map(({ percent }) => percent) }],
  };
}

function shareCharts(shares: Share[], isFile: boolean): ChartData[] {
  const largest = maxBy(shares, ({ percent }) => percent ?? 0)?.percent ?? 0;
  const filledUp = (some: Share[]) =>
    Array.from({ length: BARS_IN_FILE }, (_, place) => some[place] ?? { name: "", percent: null });
  const pieces = isFile ? chunk(shares, BARS_IN_FILE).map(filledUp) : chunk(shares, BARS_ON_SCREEN);
  return pieces.map((piece) => shareChart(piece, largest, isFile));
}

/** What each generator set did in the period, and its share of all the fuel. */
export const generatorParameters: ReportBuilder<ThingDataRow[], MakeAndKva> = {
  name: "generator parameters",
  build(sums, things, { choice, range, vendor_id, isFile }) {
    const daysOf = daysOfThings({ sums }, range);
    const rows = things.map((thing) => rowOf(thing, totalsOf(daysOf(thing.id), thing)));
    // Of the figures as they are shown, so that the column adds up.
    const fuelOf = (row: Row) => Number(row.fuel_cons);
    const total = sumBy(rows, fuelOf);
    const largest = maxBy(rows, fuelOf);
    const shares = rows.map((row) => ({ name: row.dgs, percent: ratioOf(100 * fuelOf(row), total) || null }));
    const summary = [
      { name: "Total Fuel Consumption:", value: withUnit(total, "L") },
      { name: "Max Fuel Consumption:", value: largest ? `${largest.dgs} (${largest.fuel_cons} L)` : "-" },
    ];
    return [
      {
        info: infoOfChoice(choice),
        summary,
        charts: shareCharts(shares, isFile),
        columns: columnsFor(vendor_id),
        rows,
      },
    ];
  },
  blocks: (sections) =>
    sections.flatMap(({ summary = [], charts = [], ...section }) => [
      heading(["", "Fuel Consumption"], { size: 12 }),
      lines(
        summary.map(({ name, value }) => `${name} ${value}`),
        { size: 9 },
      ),
      ...charts.map((chart) => graph(chart, { height: 50 })),
      heading("Detailed data", { size: 12, newPage: true }),
      sectionTable(section),
    ]),
};
