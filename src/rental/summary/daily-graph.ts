import { sumBy } from "es-toolkit";
import type { ThingDataRow } from "@/data/records";
import { buildSeriesOnlyWithRows, inHours, type SeriesPoint } from "@/data/series";
import { startOf, type TimeRange, userZone } from "@/data/time";
import { timeGraph } from "@/kit/charts/time-graph";
import { runHoursTooltip } from "@/monitoring";
import { rentedDayKeys } from "./load";

const DAY = 86_400;

/** Day by day, what the generators did together. A day without rows counts as 0, unless no day has any. */
export function criticalKpiGraphFunction(
  rows: readonly ThingDataRow[],
  things: number[],
  [from, upto]: TimeRange,
) {
  const byThing = Object.values(
    buildSeriesOnlyWithRows(rows, things, rentedDayKeys, startOf("day", from), upto, DAY, "sum"),
  );
  const together = (key: string) =>
    (byThing[0]?.[key] ?? []).map(([at], day): SeriesPoint => [
      at,
      sumBy(byThing, (one) => one[key]?.[day]?.[1] ?? 0),
    ]);
  return timeGraph(
    {
      title: "Daily Aggregated Trend",
      height: 240,
      timezone: userZone(),
      xDateFormat: "%d %b %Y",
      minTickInterval: DAY * 1000,
    },
    [
      {
        name: "Runhour",
        type: "column",
        color: "var(--series1)",
        data: inHours(together("calculated_runhour")),
        // The suffix is what is read out.
        tooltip: { ...runHoursTooltip("Hrs"), valueSuffix: " Hr" },
      },
      {
        name: "Fuel Consumption",
        type: "line",
        color: "var(--series2)",
        yAxis: 1,
        tooltip: { valueSuffix: " L" },
        data: together("fuel_consumption"),
      },
    ],
    {
      legend: { enabled: true, margin: 6 },
      yAxis: [
        { title: { text: "Hr" } },
        { title: { text: "L" }, opposite: true, labels: { format: "{value:.2f}" } },
      ],
    },
  );
}
