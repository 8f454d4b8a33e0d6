import { useMemo } from "react";
import { NO_VALUE } from "@/data/generator-figures";
import type { SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { Figures } from "@/kit/text/Figures";
import { summaryOf, TrendSummary, type AirHours } from "@/monitoring";
import { averageGraph, rawGraph } from "./graphs";
import type { PanelParameterRow } from "./readings";

export interface Trend {
  window: TimeRange;
  points: SeriesPoint[];
  hours: AirHours;
}

function figuresOf(points: readonly SeriesPoint[], key: string, unit: string) {
  const { average, minimum, maximum } = summaryOf(points, key);
  const withUnit = (value: string) => (value === NO_VALUE ? value : `${value} ${unit}`);
  return {
    average: withUnit(average),
    minimum: { ...minimum, value: withUnit(minimum.value) },
    maximum: { ...maximum, value: withUnit(maximum.value) },
  };
}

interface Props {
  parameter: PanelParameterRow;
  trend: Trend;
  timezone?: string;
}

export function TrendBody({ parameter: { key, name, unit, value }, trend, timezone }: Props) {
  const { window, points, hours } = trend;
  const figures = useMemo(() => figuresOf(points, key, unit), [points, key, unit]);
  const raw = useMemo(
    () => rawGraph({ key, name, unit }, points, window, timezone),
    [key, name, unit, points, window, timezone],
  );
  const averages = useMemo(
    () => averageGraph({ key, name, unit }, hours, timezone),
    [key, name, unit, hours, timezone],
  );
  return (
    <>
      <div className="air-figures">
        <Figures
          asTiles
          className="air-current"
          figures={[{ name: "Current", value: <strong>{value}</strong>, className: "trend-figure" }]}
        />
        <TrendSummary trend={figures} />
      </div>
      <h3>Raw Trend</h3>
      <GraphHighcharts graphData={raw} />
      <h3>Hourly Average Report</h3>
      <GraphHighcharts graphData={averages} />
    </>
  );
}
