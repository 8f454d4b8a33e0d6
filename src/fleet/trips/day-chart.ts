import { round } from "es-toolkit";
import { formatTime } from "@/data/time";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import type { ChartData } from "@/kit/report/description";
import { GENERATOR } from "./kinds";

/** Seconds, kilometres and litres of one day. */
export interface DayPoint {
  time: number;
  runhour: number;
  distance_travelled: number;
  fuel_consumed: number;
}

const FUEL = "Fuel Consumption (L)";
const defaults = defaultGraphData.graph_data.config;

const title = { style: { fontSize: "10px", whiteSpace: "nowrap" } };

/** On the screen the chart is low, and names take less of its room than in a file. */
const onScreen = { yAxis: [{ title }, { title }], legend: { margin: 0, padding: 4 } };

/** Hours of generators or kilometres of vehicles beside their fuel. Days with neither are left out. */
export function dayChartOf(points: readonly DayPoint[], category: number, hasFuel: boolean): ChartData {
  const isGenerator = category === GENERATOR;
  const work = isGenerator ? "Runhour (Hr)" : "Distance (Km)";
  const days = points
    .map(({ time, runhour, distance_travelled, fuel_consumed }) => ({
      label: formatTime(time, "DD MMM"),
      done: round(isGenerator ? Math.max(runhour, 0) / 3600 : distance_travelled, 2),
      fuel: round(fuel_consumed, 2),
    }))
    .filter(({ done, fuel }) => done || fuel);
  const columns = { type: "column", pointPadding: 0 };
  const series = [
    { ...columns, name: work, color: "#FB855A", yAxis: 0, data: days.map(({ done }) => done) },
    { ...columns, name: FUEL, color: "#4DBFFF", yAxis: 1, data: days.map(({ fuel }) => fuel) },
  ];
  return {
    ...defaults,
    chart: { type: "column", height: 180, spacingBottom: 0 },
    xAxis: { categories: days.map(({ label }) => label), crosshair: true },
    yAxis: [{ title: { text: work } }, { title: { text: FUEL }, opposite: true, visible: hasFuel }],
    legend: { ...defaults.legend, enabled: true },
    responsive: { rules: [{ condition: { maxHeight: 180 }, chartOptions: onScreen }] },
    tooltip: { ...defaults.tooltip, valueDecimals: 2 },
    series: days.length > 0 ? series.slice(0, hasFuel ? 2 : 1) : [],
  };
}
