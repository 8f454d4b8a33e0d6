import { getAqiColorZones } from "@/data/air-quality";
import type { SeriesPoint } from "@/data/series";
import { timeGraph } from "@/kit/charts/time-graph";
import { plainText } from "@/kit/text/markup";
import { graphPoints } from "../../pieces/parameters/figures";
import { parameterGraph } from "../../pieces/parameters/graphs";
import type { ParameterTrend, TrendParameter } from "../../pieces/parameters/trend";

/** Monitors of the brand speak every minute: whoever misses one was silent, in seconds. */
const SILENCE = 70;

export const readingsGraph = (
  parameter: TrendParameter,
  { points, window, period }: Pick<ParameterTrend, "points" | "window" | "period">,
  timezone?: string,
) =>
  parameterGraph(parameter, graphPoints(points, window, period, SILENCE), {
    type: "line",
    title: "Date & Time",
    height: 200,
    hasSeconds: false,
    timezone,
  });

/** Each hour in the colour that its value has on the scale. */
export const hoursGraph = (
  { name, unit }: TrendParameter,
  hours: readonly SeriesPoint[],
  timezone?: string,
) =>
  timeGraph({ title: "Date & Time", unit, height: 150, timezone, xDateFormat: "%d-%m-%Y, %H:%M" }, [
    { type: "column", name: plainText(name), data: [...hours], zones: getAqiColorZones() },
  ]);
