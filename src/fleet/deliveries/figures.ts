import { keyBy } from "es-toolkit";
import { decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import { daysOf, formatTime, nearestDay, readIsoTime } from "@/data/time";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import type { ChartData } from "@/kit/report/description";
import type { DeliveryData } from "./load";

export interface DeliveryKpi {
  text: string;
  value: string | number;
}

export function buildDeliveryKpis({ category_name, mission, count }: DeliveryData): DeliveryKpi[] {
  const { Missions, summary = {} } = mission;
  const total = { text: "Total Transactions", value: count ?? Missions?.length ?? "-" };
  if (category_name === "beacon") {
    return [
      total,
      { text: "Today's Transaction", value: summary["today_transaction"] || "-" },
      { text: "This Month Transaction", value: summary["this_month_transaction"] || "-" },
    ];
  }
  return [
    total,
    { text: "Today's Dispensed Volume (L)", value: decimals(summary["today_dispensed_volume"]) },
    { text: "This Month Dispensed (L)", value: decimals(summary["this_month_dispensed_volume"]) },
    { text: "Total Dispensed Volume (L)", value: decimals(summary["total_dispensed_volume"]) },
  ];
}

/** Says so where the list holds a part of the transactions. */
export function shareText({ mission, count }: DeliveryData): string | undefined {
  const missions = listOf(mission.Missions);
  if (!count || missions.length === 0) return undefined;
  const oldest = Math.min(...missions.map(({ StartDate }) => readIsoTime(StartDate)));
  const since = formatTime(oldest, "DD MMM YYYY");
  return `The newest ${missions.length} of ${count} transactions, from ${since}. The file holds the rest, too.`;
}

const defaults = defaultGraphData.graph_data.config;

const pointOf = (value: unknown) => (Number.isFinite(numberOf(value)) ? numberOf(value) : null);

const axisOf = (text: string, opposite: boolean) => ({
  ...defaults.yAxis,
  offset: 0,
  title: { ...defaults.yAxis.title, text },
  allowDecimals: false,
  opposite,
});

/** A column for each day of the period. */
export function deliveryChartOf({ category_name, mission, range }: DeliveryData, height: number): ChartData {
  const days = daysOf(range);
  const ofDay = keyBy(listOf(mission.trend), ({ time }) => nearestDay(numberOf(time) || 0));
  const values = days.map((day) => ofDay[day]?.parameter_values);
  const transactions = {
    name: "Transactions",
    type: "column",
    color: "#6D3900",
    data: values.map((day) => pointOf(day?.task_count)),
    tooltip: { valueDecimals: 0 },
  };
  const dispensed = {
    name: "Fuel Dispense",
    type: "column",
    color: "#FF8500",
    yAxis: 1,
    data: values.map((day) => pointOf(day?.volm?.sum)),
    tooltip: { valueDecimals: 2, valueSuffix: " L" },
  };
  const hasVolume = category_name === "fuel_dispenser";
  return {
    ...defaults,
    chart: { ...defaults.chart, type: "column", height, backgroundColor: "transparent" },
    legend: { ...defaults.legend, enabled: hasVolume, margin: 0, padding: 4 },
    xAxis: {
      ...defaults.xAxis,
      type: "category",
      title: { ...defaults.xAxis.title, text: "Date" },
      labels: { ...defaults.xAxis.labels, autoRotation: [0], step: Math.ceil(days.length / 4) },
      categories: days.map((day) => formatTime(day, "DD MMM")),
    },
    yAxis: [axisOf("Transactions", hasVolume), ...(hasVolume ? [axisOf("Fuel Dispensed (L)", false)] : [])],
    series: hasVolume ? [dispensed, transactions] : [transactions],
  };
}
