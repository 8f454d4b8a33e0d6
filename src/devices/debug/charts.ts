import { sortBy } from "es-toolkit";
import { listOf, numberOf } from "@/data/lenient";
import type { DeviceNetworkDetails, DeviceTrendPoint } from "@/data/records";
import { isDesk } from "@/data/screen";
import { formatTime } from "@/data/time";
import type { GraphConfig, GraphData } from "@/kit/charts/graph-data";
import { harmlessText } from "@/kit/charts/harmless";
import { DEVICE_ZONE, signalBand } from "../shared/states";
import type { ClassSummary } from "./errors";

const modems = [
  { key: "gprs", name: "GPRS", trendColour: "#A0D911", usageColour: "#A5A5A5" },
  { key: "wifi", name: "WiFi", trendColour: "#11A2D9", usageColour: "#ED7D31" },
  { key: "ethernet", name: "Ethernet", trendColour: "#6E40F1", usageColour: "#4472C4" },
] as const;

const base: GraphConfig = {
  title: { text: "" },
  legend: { enabled: false },
  plotOptions: { series: { animation: false, marker: { enabled: false, symbol: "circle", radius: 2 } } },
  timezone: DEVICE_ZONE,
};

type Point = { x: number; y: number; series: { name: string } };

function finiteOrNull(value: unknown): number | null {
  const number = numberOf(value);
  return Number.isFinite(number) ? number : null;
}

/** Ticks that have words, by their value. */
const wordedAxis = (words: Record<number, string>) => ({
  tickPositions: Object.keys(words)
    .map(Number)
    .sort((one, other) => one - other),
  labels: {
    style: { fontSize: "10px", textOverflow: "none", whiteSpace: "nowrap" },
    formatter: ({ value }: { value: number }) => words[value] ?? String(value),
  },
});

const trendConfig = (text: string, yAxis: object, say: (value: number) => string | number): GraphConfig => ({
  ...base,
  chart: { height: 202, spacingTop: 20, spacingBottom: 20, marginLeft: 70, zoomType: "x" },
  title: { text, align: "left", style: { fontSize: "14px" } },
  xAxis: { type: "datetime", crosshair: true },
  yAxis: { title: { text: "" }, ...yAxis },
  tooltip: {
    borderWidth: 0,
    formatter(this: Point) {
      return `${formatTime(this.x / 1000, "DD MMM YYYY, HH:mm", DEVICE_ZONE)}<br/>${text}: <b>${say(this.y)}</b>`;
    },
  },
});

/** Status, signal, power and battery over time; of these only what the device has reported. */
export function trendCharts(entries: readonly DeviceTrendPoint[] | undefined, is_rental_asset = false) {
  const points = sortBy(
    listOf(entries).filter(({ timestamp }) => timestamp > 0),
    ["timestamp"],
  );
  const dataOf = (valueOf: (point: DeviceTrendPoint) => number | null) =>
    points.map((point) => [point.timestamp * 1000, valueOf(point)] as const);
  const signalOf = ({ signal_strength }: DeviceTrendPoint) => finiteOrNull(signal_strength || null);
  const top = listOf(entries).reduce((most, point) => Math.max(most, signalOf(point) ?? -1), -1) + 5;
  // A device that has just begun to send has a single point, and so no line.
  const marker = { enabled: points.length === 1 };
  const steps = { type: "area", step: "left", fillOpacity: 0.5, marker };
  const power = is_rental_asset ? "Device AC Power" : "Device Power";
  const bands = { 0: "No Signal", 6: "Poor", 12: "Good", 20: "Excellent", ...(top > 20 && { [top]: " " }) };

  const charts = [
    {
      name: "Device Status",
      config: trendConfig("Device Status", wordedAxis({ 0: "Offline", 1: "Online" }), (y) => y),
      series_data: [
        {
          ...steps,
          name: "Device Status",
          color: "#91D5FF",
          data: dataOf(({ status }) => finiteOrNull(status)),
        },
      ],
    },
    {
      name: "Signal Strength",
      config: trendConfig("Signal Strength", wordedAxis(bands), (y) => y),
      series_data: modems.map(({ key, name, trendColour }) => ({
        type: "line",
        name,
        color: trendColour,
        // A reading that stands alone has no line: the library marks points where there is room.
        marker: { enabled: undefined },
        data: dataOf((point) => ((point.network_type || "gprs") === key ? signalOf(point) : null)),
      })),
    },
    {
      name: power,
      config: trendConfig(power, wordedAxis({ 0: "Off", 1: "On" }), (y) => (y === 1 ? "On" : "Off")),
      series_data: [
        { ...steps, name: power, color: "#FAAD14", data: dataOf(({ ac_power }) => finiteOrNull(ac_power)) },
      ],
    },
    {
      name: "Battery Voltage",
      config: trendConfig("Battery Voltage", { min: 0 }, (y) => y),
      series_data: [
        {
          type: "area",
          name: "Battery Voltage",
          color: "#FF85C0",
          fillOpacity: 0,
          marker,
          data: dataOf(({ battery_voltage }) => finiteOrNull(battery_voltage || null)),
        },
      ],
    },
  ];
  return charts.filter(({ series_data }) => series_data.some(({ data }) => data.some(([, y]) => y !== null)));
}

const pieConfig = (
  height: number,
  format: string,
  pointFormat: string,
  colors: readonly string[],
): GraphConfig => ({
  ...base,
  chart: { type: "pie", height },
  tooltip: { pointFormat },
  plotOptions: {
    pie: {
      animation: false,
      colors,
      // The same for all, and small enough for the words beside it in the narrowest chart.
      size: 116,
      dataLabels: {
        format,
        distance: 8,
        style: { color: "#232323", fontSize: "10px", fontWeight: "normal", textOutline: "none" },
      },
    },
  },
});

export function usagePie(usage: DeviceNetworkDetails["network_usage_data"] = {}): GraphData {
  const data = modems.map(({ key, name }) => ({ name, y: finiteOrNull(usage?.[key]) ?? 0 }));
  return {
    config: pieConfig(
      213,
      "{point.name} ({point.percentage:.1f}%)",
      "{series.name}: <b>{point.percentage:.1f}%</b>",
      modems.map(({ usageColour }) => usageColour),
    ),
    series_data: data.some(({ y }) => y > 0) ? [{ name: "Network Used", colorByPoint: true, data }] : [],
  };
}

export function strengthChart(strength: DeviceNetworkDetails["network_strength"] = {}): GraphData {
  const series = modems.map(({ key, name, usageColour }) => ({
    name,
    color: usageColour,
    fillOpacity: 0.3,
    marker: { enabled: strength?.[key]?.length === 1 },
    data: sortBy(listOf(strength?.[key]), ["timestamp"]).map((point) => [
      point.timestamp * 1000,
      finiteOrNull(point.strength),
    ]),
  }));
  return {
    config: {
      ...base,
      chart: { type: "area", height: 213, zoomType: "x" },
      legend: { enabled: true, itemStyle: { fontSize: "12px" } },
      xAxis: { type: "datetime", title: { text: "Date & Time" } },
      yAxis: { min: 0, max: 50, tickInterval: 10, title: { text: "Strength" } },
      tooltip: {
        formatter(this: Point) {
          const value = Math.trunc(this.y);
          const day = formatTime(this.x / 1000, "dddd, MMM D, YYYY", DEVICE_ZONE);
          return `${day}<br/>${this.series.name} strength <b>${value} (${signalBand(value)})</b>`;
        },
      },
    },
    series_data: series.some(({ data }) => data.length > 0) ? series : [],
  };
}

/** So many shades of a colour such as "#E20F00", each lighter than the one before. */
export const getPieColor = (colour: string, count: number): string[] =>
  Array.from({ length: count }, (_, index) => {
    const lighter = Math.floor((255 * index) / (count + 10));
    const channels = [1, 3, 5].map((at) =>
      Math.min(255, Number.parseInt(colour.slice(at, at + 2), 16) + lighter),
    );
    return `rgb(${channels.join(",")})`;
  });

export const pieHeight = () => (isDesk() ? 200 : 250);

export const pieChartGraphData = ({ chart, colour, name: className }: ClassSummary): GraphData => ({
  config: pieConfig(
    pieHeight(),
    "<b>{point.name}</b><br/>{point.y}",
    "<b>{point.y}</b>",
    getPieColor(colour, chart.length),
  ),
  // A device chooses the names of its errors, and labels are read as markup.
  series_data: [
    {
      name: `${className} Errors`,
      data: chart.map(({ name, value }) => ({ name: harmlessText(String(name)), y: value })),
    },
  ],
});
