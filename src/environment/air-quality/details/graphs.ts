import { aqiOutline, aqiParam, getAqiColorZones } from "@/data/air-quality";
import { AggregationPeriod } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { timeGraph } from "@/kit/charts/time-graph";
import { plainText } from "@/kit/text/markup";
import { themeValue } from "@/kit/theme/brand";
import { buildGaugeConfig, graphPoints, indexColumns, STATION_SILENCE, type AirHours } from "@/monitoring";
import type { AqiSubindexTile } from "../station-index";
import type { PanelParameterRow } from "./readings";

type Parameter = Pick<PanelParameterRow, "key" | "name" | "unit">;

const xDateFormat = "%d %b, %H:%M";

/** An index has no unit, whatever the pollutant is measured in. */
export function subindexGraph(name: string, { points }: AqiSubindexTile, timezone?: string): GraphData {
  const bare = { title: { text: "" }, labels: { enabled: false } };
  return timeGraph(
    { title: "", height: 86, timezone, xDateFormat },
    [
      {
        type: "column",
        name: plainText(name),
        data: points,
        zones: getAqiColorZones(),
        ...aqiOutline,
        tooltip: { valueDecimals: 0, valueSuffix: "" },
      },
    ],
    {
      xAxis: { ...bare, type: "datetime", tickLength: 0 },
      yAxis: { ...bare, gridLineWidth: 0, endOnTick: false },
    },
  );
}

export const rawGraph = (
  { name, unit }: Parameter,
  points: readonly SeriesPoint[],
  window: TimeRange,
  timezone?: string,
) =>
  timeGraph({ title: "Last 24 Hr Raw Trend", unit, height: 231, timezone, xDateFormat }, [
    {
      type: "area",
      name: plainText(name),
      color: "#90BF3E",
      data: graphPoints(points, window, AggregationPeriod.raw, STATION_SILENCE),
    },
  ]);

export const averageGraph = ({ key, name, unit }: Parameter, hours: AirHours, timezone?: string) =>
  timeGraph({ title: "Hourly Average for Last 24 Hr", unit, height: 128, timezone, xDateFormat }, [
    aqiParam.includes(key)
      ? indexColumns(name, hours)
      : { type: "column", name: plainText(name), color: "#00B050", data: hours.hours },
  ]);

export function windSpeedGauge(name: string, unit: string, speed: number): GraphData {
  const { config, series_data } = buildGaugeConfig({
    seriesValue: Number.isNaN(speed) ? "NA" : speed,
    min: 0,
    max: 200,
    limit: [
      { color: "#55BF3B", ranges: [0, 120] },
      { color: "#DDDF0D", ranges: [120, 160] },
      { color: "#DF5353", ranges: [160, 200] },
    ],
    hasRim: true,
    paramName: plainText(name),
    yAxisTitleText: unit || "km/h",
    height: 300,
    paneSize: "83%",
    paneStartAngle: -150,
    paneEndAngle: 150,
    paneCenter: ["50%", "50%"],
  });
  // Numbers in the yellow of their band could not be read.
  const labels = { step: 2, distance: -30, style: { color: themeValue("--textQuiet") } };
  return { config: { ...config, yAxis: { ...config?.yAxis, labels } }, series_data };
}
