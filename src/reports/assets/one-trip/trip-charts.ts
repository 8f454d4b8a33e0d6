import { parameterOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { userZone } from "@/data/time";
import { burnsFuel } from "@/data/trips";
import { timeGraph } from "@/kit/charts/time-graph";
import { type Block, graph, heading } from "@/kit/report/blocks";
import type { ChartData } from "@/kit/report/description";
import type { TripReadings } from "./load-trip";

const TIME_TITLE = "Date & time";

const speed = {
  key: "speed",
  name: "Speed",
  inFile: "Speed",
  axis: "Speed (km/hr)",
  color: "#35D2DD",
} as const;
const fuel = {
  key: "fuel",
  name: "Fuel",
  inFile: "Fuel Level",
  axis: "Fuel Level (%)",
  color: "#FF8500",
} as const;

const chartsOf = (vehicle: Thing | undefined) => (burnsFuel(vehicle) ? [speed, fuel] : [speed]);

/** The speed and, unless the vehicle is electric, the fuel level, for the screen. */
export const tripCharts = (readings: TripReadings, vehicle: Thing | undefined) =>
  chartsOf(vehicle).map(({ key, name, axis, color }) => {
    const parameter = parameterOf(vehicle, key);
    const { config, series_data } = timeGraph(
      {
        title: TIME_TITLE,
        unit: parameter?.unit,
        height: 240,
        timezone: userZone(),
        xDateFormat: "%d %b %Y, %H:%M",
      },
      [{ name: parameter?.name ?? name, type: "area", data: readings[key], color }],
      { yAxis: { title: { text: axis } } },
    );
    const chart: ChartData = { ...config, series: series_data };
    return { title: name, chart };
  });

/** The same under their headings, on a page of their own in a landscape PDF. */
export const tripChartBlocks = (readings: TripReadings, vehicle: Thing | undefined): Block[] =>
  chartsOf(vehicle).flatMap(({ key, name, inFile, axis, color }, place) => [
    heading(inFile, { size: 12, newPage: place === 0 }),
    graph(
      {
        chart: { type: "area" },
        title: { text: "" },
        legend: { enabled: false },
        xAxis: { type: "datetime", title: { text: TIME_TITLE } },
        yAxis: { title: { text: axis } },
        plotOptions: { area: { fillOpacity: 0.3, marker: { enabled: false } } },
        series: [{ name, type: "area", data: readings[key], color }],
      },
      { height: 68 },
    ),
  ]);
