import { parameterOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { levelChart, type TrendChart, type TrendSeries } from "../../pieces/trend-part/description";
import { hasFuel, isElectric, type Tank } from "./figures";
import type { VehicleOptions } from "./options";

const distance: TrendSeries = { key: "distance_travelled", kind: "sum", axis: "Distance (km)" };
const consumption: TrendSeries = { key: "fuel_consumption", kind: "sum", axis: "Fuel Consumption (L)" };
const runHours: TrendSeries = { key: "calculated_runhour", kind: "sum", isDuration: true };

const runChart: TrendChart = { title: "Runhour", series: [runHours] };
const fuelCharts = (thing: Thing) => (hasFuel(thing) ? [levelChart("Fuel Level", "fuel")] : []);

const distanceChart = (thing: Thing): TrendChart =>
  parameterOf(thing, consumption.key)
    ? { title: "Distance vs Fuel Consumption", series: [distance, consumption] }
    : { title: "Distance", series: [distance] };

export const vehicleChartsOf = (thing: Thing, { hasElectricCharts }: VehicleOptions): TrendChart[] =>
  hasElectricCharts && isElectric(thing)
    ? [
        levelChart("Battery Voltage", "vbat", { bySnapshot: true }),
        { title: "Distance and Runhour", series: [distance, { ...runHours, axis: "Runhour (Hr)" }] },
      ]
    : [...fuelCharts(thing), distanceChart(thing), runChart];

export const tankerChartsOf = (thing: Thing): TrendChart[] => [...fuelCharts(thing), runChart];

export const chamberChartsOf = (chambers: readonly Tank[]): TrendChart[] =>
  chambers.map(({ key }, place) => ({ ...levelChart(`Chamber ${place + 1}`, key), max: 100 }));
