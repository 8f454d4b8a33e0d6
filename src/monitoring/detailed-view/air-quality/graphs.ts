import { timeGraph } from "@/kit/charts/time-graph";
import { indexColumns, STATION_SILENCE, type AirHours } from "../../pieces/air-hours";
import { graphPoints } from "../../pieces/parameters/figures";
import { parameterGraph } from "../../pieces/parameters/graphs";
import type { ParameterTrend, TrendParameter } from "../../pieces/parameters/trend";

/** Where no heading names a graph, its axis does. */
const titleOf = (name: string, hasHeading: boolean) => (hasHeading ? "Date & Time" : name);

export const readingsGraph = (
  parameter: TrendParameter,
  { points, window, period }: Pick<ParameterTrend, "points" | "window" | "period">,
  hasHeading: boolean,
  timezone?: string,
) =>
  parameterGraph(parameter, graphPoints(points, window, period, STATION_SILENCE), {
    type: "line",
    title: titleOf("Raw Trend", hasHeading),
    height: 200,
    hasSeconds: false,
    timezone,
  });

export const hoursGraph = (
  { name, unit }: TrendParameter,
  hours: AirHours,
  hasHeading: boolean,
  timezone?: string,
) =>
  timeGraph(
    {
      title: titleOf("Hourly Average", hasHeading),
      unit,
      height: 150,
      timezone,
      xDateFormat: "%d-%m-%Y, %H:%M",
    },
    [indexColumns(name, hours)],
  );
