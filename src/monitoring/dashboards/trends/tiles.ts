import { figureText, hoursText, NO_VALUE } from "@/data/generator-figures";
import { formatDuration } from "@/data/time";
import type { GraphData } from "@/kit/charts/graphData";
import { defaultGraphData } from "@/kit/defaults/graphData";
import type { DailyFigures, DayPoint } from "./figures";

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
}

interface Look {
  name: string;
  seriesName: string;
  type: "column" | "area" | "line";
  unit: string;
  points: DayPoint[];
  value: string;
}

const HOUR = 3600;
const template = defaultGraphData.graph_data.config;

/** What the charting kit shows over a bar: hours and minutes instead of a fraction. */
function runHoursTooltip(hoursUnit: string) {
  return function runHoursAt(this: { x: number | string; y?: number | null }) {
    const day = new Date(Number(this.x));
    const date = day.toLocaleDateString("en-GB", { dateStyle: "full", timeZone: "UTC" });
    return `<span style="font-size:10px">${date}</span><br/>Runhour: <b>${formatDuration((this.y ?? 0) * HOUR)} ${hoursUnit}</b>`;
  };
}

function graphOf(
  { seriesName, type, unit, points }: Look,
  isRunHours: boolean,
  options: TrendOptions,
): GraphData {
  return {
    config: {
      ...template,
      timezone: options.timezone,
      chart: { ...template.chart, type, height: options.isCompact ? 104 : 170 },
      yAxis: { ...template.yAxis, title: { ...template.yAxis.title, text: unit } },
      tooltip: isRunHours
        ? { useHTML: true, formatter: runHoursTooltip(options.hoursUnit) }
        : { ...template.tooltip, valueDecimals: 2, valueSuffix: ` ${unit}` },
    },
    series_data: [{ name: seriesName, type, data: points }],
  };
}

const quotientText = (amount: number, by: number, unit: string) =>
  by > 0 ? figureText(amount / by, unit) : NO_VALUE;

/** The five tiles; the page chooses among them and places them. */
export function trendTiles(figures: DailyFigures, options: TrendOptions): Record<TrendKey, TrendTile> {
  const { totals } = figures;
  const perHour = options.hoursUnit === "SMU" ? "L/SMU" : "L/Hr";
  const hasDays = figures.fuel.length > 0;
  const looks: Record<TrendKey, Look> = {
    rnhr: {
      name: "Runhour",
      seriesName: "Runhour",
      type: "column",
      unit: options.hoursUnit === "SMU" ? "SMU" : "Hr",
      points: figures.runSeconds.map(([at, seconds]): DayPoint => [at, seconds / HOUR]),
      value: hoursText(totals.runSeconds, options.hoursUnit).replace(" : ", ":"),
    },
    fuel_consumption: {
      name: "Fuel Consumption",
      seriesName: "Fuel Consumption",
      type: options.fuelAsColumns ? "column" : "area",
      unit: "L",
      points: figures.fuel,
      value: hasDays ? figureText(totals.fuel, "L") : NO_VALUE,
    },
    enrg: {
      name: "Energy",
      seriesName: "Energy",
      type: "area",
      unit: "kWh",
      points: figures.energy,
      value: hasDays ? figureText(totals.energy, "kWh") : NO_VALUE,
    },
    enrg_per_fuel_consumption: {
      name: "Energy Generation per Unit L",
      seriesName: "Energy generation per fuel consumed",
      type: "line",
      unit: "kWh/L",
      points: figures.energyPerLitre,
      value: quotientText(totals.energyWithFuel, totals.fuelWithEnergy, "kWh/L"),
    },
    fuel_consumption_per_rnhr: {
      name: "Fuel Consumption per Hr",
      seriesName: "Fuel consumed per hr",
      type: "line",
      unit: perHour,
      points: figures.fuelPerHour,
      value: quotientText(totals.fuel, totals.runSeconds / HOUR, perHour),
    },
  };
  const tileOf = (key: TrendKey): TrendTile => ({
    key,
    name: looks[key].name,
    value: looks[key].value,
    graph: graphOf(looks[key], key === "rnhr", options),
  });
  return {
    rnhr: tileOf("rnhr"),
    fuel_consumption: tileOf("fuel_consumption"),
    enrg: tileOf("enrg"),
    enrg_per_fuel_consumption: tileOf("enrg_per_fuel_consumption"),
    fuel_consumption_per_rnhr: tileOf("fuel_consumption_per_rnhr"),
  };
}
