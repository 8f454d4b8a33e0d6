import { round } from "es-toolkit";
import { ratioOf } from "@/data/days";
import { figureText, hoursText, NO_VALUE } from "@/data/generator-figures";
import { endOf, formatDuration, formatTime } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import { energyPerLitre, fuelPerHour, type DailyFigures, type Sums } from "./figures";

/** Names of the tiles as the customer's plan lists them. */
export type TrendKey =
  | "rnhr"
  | "fuel_consumption"
  | "enrg"
  | "enrg_per_fuel_consumption"
  | "fuel_consumption_per_rnhr";

export interface TrendTile {
  key: TrendKey;
  name: string;
  value: string;
  graph: GraphData;
}

export interface TrendOptions {
  /** "Hrs", or "SMU" for the maker that counts so. */
  hoursUnit: string;
  timezone?: string;
  /** Lower charts where the window is no larger. */
  isCompact: boolean;
  /** The bar chart of a tank says more than an area. */
  fuelAsColumns?: boolean;
  /** Stands below the days. */
  bottomTitle?: string;
  /** Value axes without decimals. */
  hasPlainAxes?: boolean;
}

interface Look {
  name: string;
  seriesName: string;
  type: "column" | "area" | "line";
  unit: string;
  /** What is drawn of each day. */
  ofDay(day: Sums): number | undefined;
  value: string;
}

const HOUR = 3600;
const defaults = defaultGraphData.graph_data.config;

/** What the charting kit shows over a bar: hours and minutes instead of a fraction. */
function runHoursTooltip({ hoursUnit, timezone }: TrendOptions) {
  return function runHoursAt(this: { x: number | string; y?: number | null }) {
    const day = formatTime(Number(this.x) / 1000, "dddd, MMM DD, YYYY", timezone);
    const time = formatDuration(Math.round((this.y ?? 0) * HOUR));
    return `<span style="font-size:10px">${day}</span><br/>Runhour: <b>${time} ${hoursUnit}</b>`;
  };
}

function graphOf(
  { seriesName, type, unit, ofDay }: Look,
  days: DailyFigures["days"],
  isRunHours: boolean,
  options: TrendOptions,
): GraphData {
  // Days to come stand on the axis without a point, like those of which nothing can be told.
  const tonight = endOf("day") * 1000;
  const data = days.map((day) => [day.at, day.at > tonight ? null : (ofDay(day) ?? null)]);
  const { marker } = defaults.plotOptions[type === "line" ? type : "area"];
  // Between days without a value no line leads to a day, as on the first of a month.
  const hasLine = data.some(([, y], place) => y !== null && typeof data[place + 1]?.[1] === "number");
  const marks = hasLine ? marker : { ...marker, enabled: true, radius: 3 };
  const { labels } = defaults.yAxis;
  return {
    config: {
      ...defaults,
      timezone: options.timezone,
      chart: { ...defaults.chart, type, height: options.isCompact ? 120 : 186, spacingBottom: 4 },
      xAxis: { ...defaults.xAxis, title: { text: options.bottomTitle, margin: 2 } },
      yAxis: {
        ...defaults.yAxis,
        title: { ...defaults.yAxis.title, text: unit },
        labels: isRunHours || options.hasPlainAxes ? labels : { ...labels, format: "{value:.2f}" },
      },
      tooltip: isRunHours
        ? { useHTML: true, formatter: runHoursTooltip(options) }
        : { ...defaults.tooltip, valueDecimals: 2, valueSuffix: ` ${unit}` },
    },
    // Without a day there is nothing to draw, and the chart says so.
    series_data: data.length > 0 ? [{ name: seriesName, type, data, marker: marks }] : [],
  };
}

/** The five tiles; the page chooses among them and places them. */
export function trendTiles(figures: DailyFigures, options: TrendOptions): Record<TrendKey, TrendTile> {
  const { days, totals } = figures;
  const perHour = options.hoursUnit === "SMU" ? "L/SMU" : "L/Hr";
  const amountText = (amount: number, unit: string) =>
    days.length > 0 ? figureText(amount, unit) : NO_VALUE;
  const looks: Record<TrendKey, Look> = {
    rnhr: {
      name: "Runhour",
      seriesName: "Runhour",
      type: "column",
      unit: options.hoursUnit === "SMU" ? "SMU" : "Hr",
      ofDay: ({ seconds }) => seconds / HOUR,
      value: hoursText(totals.seconds, options.hoursUnit).replace(" : ", ":"),
    },
    fuel_consumption: {
      name: "Fuel Consumption",
      seriesName: "Fuel Consumption",
      type: options.fuelAsColumns ? "column" : "area",
      unit: "L",
      ofDay: ({ fuel }) => fuel,
      value: amountText(totals.fuel, "L"),
    },
    enrg: {
      name: "Energy",
      seriesName: "Energy",
      type: "area",
      unit: "kWh",
      ofDay: ({ energy }) => energy,
      value: amountText(totals.energy, "kWh"),
    },
    enrg_per_fuel_consumption: {
      name: "Energy Generation per Unit L",
      seriesName: "Energy generation per fuel consumed",
      type: "line",
      unit: "kWh/L",
      ofDay: energyPerLitre,
      value: figureText(energyPerLitre(totals), "kWh/L"),
    },
    fuel_consumption_per_rnhr: {
      name: "Fuel Consumption per Hr",
      seriesName: "Fuel consumed per hr",
      type: "line",
      unit: perHour,
      ofDay: fuelPerHour,
      // By the litres and hours of the tiles beside it.
      value: figureText(ratioOf(round(totals.fuel, 2), totals.seconds / HOUR), perHour),
    },
  };
  const tileOf = (key: TrendKey): TrendTile => ({
    key,
    name: looks[key].name,
    value: looks[key].value,
    graph: graphOf(looks[key], days, key === "rnhr", options),
  });
  return {
    rnhr: tileOf("rnhr"),
    fuel_consumption: tileOf("fuel_consumption"),
    enrg: tileOf("enrg"),
    enrg_per_fuel_consumption: tileOf("enrg_per_fuel_consumption"),
    fuel_consumption_per_rnhr: tileOf("fuel_consumption_per_rnhr"),
  };
}
