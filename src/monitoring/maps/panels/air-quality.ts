import { aqiOutline, getAqiColorZones, getAqiStatus } from "@/data/air-quality";
import { figureText, NO_VALUE, parameterOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import { buildAggregatedGraphSeries } from "@/data/series";
import { timeGraph } from "@/kit/charts/time-graph";
import { aqiWindow, type AqiHour } from "../../pieces/assets/hourly-aqi";
import { figureOf, type PanelFigure } from "./figures";

/** What the last hours say of the air at a station. Without an index there is no band. */
export function aqiFiguresOf(thing: Thing, row: LatestRow, hours: readonly AqiHour[]) {
  const { aqi, responsible_parameter } = hours[hours.length - 1] ?? {};
  const pollutant = parameterOf(thing, responsible_parameter ?? "");
  const known = hours.flatMap((hour) => hour.aqi || []);
  const extreme = (pick: typeof Math.min) => (known.length > 0 ? String(pick(...known)) : NO_VALUE);
  return {
    aqi,
    band: aqi === undefined ? undefined : getAqiStatus(aqi),
    majorPollutant: pollutant
      ? `${pollutant.name} (${figureText(row.data[pollutant.key], pollutant.unit)})`
      : NO_VALUE,
    min: extreme(Math.min),
    max: extreme(Math.max),
  };
}

export function aqiGraph(hours: readonly AqiHour[], timezone?: string) {
  const rows = hours.map(({ time, aqi }) => ({
    thing_id: 0,
    time,
    parameter_values: { aqi: { value: aqi } },
  }));
  const series = buildAggregatedGraphSeries(
    rows,
    [0],
    ["aqi"],
    ...aqiWindow(),
    AggregationPeriod.hour,
    "value",
  );
  const look = {
    title: "Last 24 Hr AQI Trend",
    unit: "AQI",
    height: 160,
    timezone,
    xDateFormat: "%d %b, %H:%M",
  };
  return timeGraph(look, [
    {
      type: "column",
      name: "24 Hr AQI Trend",
      data: series[0]?.["aqi"] ?? [],
      zones: getAqiColorZones(),
      ...aqiOutline,
      tooltip: { valueDecimals: 0, valueSuffix: "" },
    },
  ]);
}

/** Stations don't agree on the keys. */
export function weatherOf(thing: Thing, row: LatestRow): PanelFigure[] {
  const figure = (name: string, keys: string[], unit: string) => {
    const key = keys.find((one) => parameterOf(thing, one)) ?? keys[0]!;
    return figureOf(key, name, row.data[key], parameterOf(thing, key)?.unit || unit);
  };
  return [
    figure("Temperature", ["temp", "temperature"], "°C"),
    figure("Humidity", ["humid", "humidity"], "%"),
  ];
}
