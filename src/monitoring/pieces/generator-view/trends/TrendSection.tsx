import { useState } from "react";
import { figureText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { LatestRow } from "@/data/live";
import { startOf } from "@/data/time";
import { liveValue } from "../../parameters/figures";
import { ParameterList } from "../../parameters/ParameterList";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { DailyTrend } from "./DailyTrend";
import type { GeneratorTrend } from "./offered";
import { TodaysTrend } from "./TodaysTrend";

interface Props extends SectionProps {
  row: LatestRow;
  trends: GeneratorTrend[];
}

/** One parameter, or one quantity of all phases: today, and day by day. */
export function TrendSection({ row, trends, ...props }: Props) {
  const [key, select] = useState<string>();
  const trend = trends.find((one) => one.key === key) ?? trends[0];
  if (!trend) return null;
  const hasValue = (wanted: string) =>
    trends.some((one) => one.key === wanted && one.lines[0]?.key === wanted && !one.runTime);
  // Like the graph below, list and heading tell of today alone.
  const isOfToday = row.time >= startOf("day");
  const latest = isOfToday ? numberOf(row.data[trend.key]) : Number.NaN;
  return (
    <div className="generator-trends">
      <ParameterList
        title="Parameter Trends"
        trend={{ parameters: trends, selected: trend, select }}
        valueNow={(one) => (isOfToday && hasValue(one) ? liveValue(row, one) : undefined)}
      />
      <Section
        key={trend.key}
        title={trend.title ?? trend.name}
        aside={hasValue(trend.key) && <strong>~{latest >= 0 && figureText(latest, trend.unit)}</strong>}
      >
        <TodaysTrend {...props} trend={trend} />
        <DailyTrend {...props} trend={trend} />
      </Section>
    </div>
  );
}
