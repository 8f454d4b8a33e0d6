import { timeGraph } from "@/kit/charts/time-graph";
import { indexColumns, STATION_SILENCE, type AirHours } from "../../pieces/air-hours";
import { graphPoints } from "../../pieces/parameters/figures";
import { parameterGraph } from "../../pieces/parameters/graphs";
import type { ParameterTrend, TrendParameter } from "../../pieces/parameters/trend";

export const readingsGraph = (
  parameter: TrendParameter,
  { points, window, period }: Pick<ParameterTrend, "points" | "window" | "period">,
  timezone?: string,
) =>
  parameterGraph(parameter, graphPoints(points, window, period, STATION_SILENCE), {
    type: "line",
    title: "Date & Time",
    height: 200,
    hasSeconds: false,
    timezone,
  });

export const hoursGraph = ({ name, unit }: TrendParameter, hours: AirHours, timezone?: string) =>
  timeGraph({ title: "Date & Time", unit, height: 150, timezone, xDateFormat: "%d-%m-%Y, %H:%M" }, [
    indexColumns(name, hours),
  ]);
