import { useMemo, useState } from "react";
import { getThingRows, type LatestRow } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import type { SeriesByThing } from "@/data/series";
import { today } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { RangeChooser } from "../../choosers";
import { rangeOf, type RangeKey } from "../../ranges";
import { liveValue } from "../../parameters/figures";
import { ParameterList } from "../../parameters/ParameterList";
import { withLiveDays, type Days } from "../days";
import { LoadedPart } from "../../LoadedPart";
import { addReadings, readingsOf } from "../readings";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { dailyKeyOf, daysGraph, readingsGraph } from "./graphs";
import { generatorTrends, type GeneratorTrend } from "./offered";

interface TrendProps extends SectionProps {
  trend: GeneratorTrend;
}

/** Today, moment by moment. */
function TodaysTrend({ page, thing, trend, socket }: TrendProps) {
  const range = today();
  const keys = trend.lines.map(({ key }) => key);
  const load = async () => {
    const rows = await getThingRows(page, [thing.id], range, AggregationPeriod.raw, keys);
    return rows && readingsOf(rows, thing.id, keys);
  };
  return (
    <LoadedPart
      key={range[0]}
      load={load}
      socket={socket}
      thing_id={thing.id}
      follow={(readings: SeriesByThing, { raw_data }) => addReadings(readings, raw_data, thing.id, keys)}
      failure="Today's values could not be loaded."
    >
      {(readings) => (
        <GraphHighcharts
          graphData={readingsGraph(trend, readings, range, thing, page.user_preferences.timezone)}
        />
      )}
    </LoadedPart>
  );
}

/** One value for each of the chosen days. */
function DailyTrend({ page, thing, trend, socket }: TrendProps) {
  const [chosen, choose] = useState<RangeKey>("last_thirty_days");
  const keys = trend.lines.map(({ key }) => dailyKeyOf(key, thing));
  const load = async () => {
    const range = rangeOf(chosen);
    const rows = await getThingRows(page, [thing.id], range, AggregationPeriod.day, keys, ["sum", "avg"]);
    return rows && { range, rows };
  };
  return (
    <>
      <header>
        <h3>Daily Average Trend</h3>
        <RangeChooser value={chosen} onChange={choose} />
      </header>
      <LoadedPart
        key={chosen}
        load={load}
        socket={socket}
        thing_id={thing.id}
        follow={(days: Days, { day_data }) => withLiveDays(days, day_data)}
        failure="The daily values could not be loaded."
      >
        {({ range, rows }) => (
          <GraphHighcharts graphData={daysGraph(trend, rows, range, thing, page.user_preferences.timezone)} />
        )}
      </LoadedPart>
    </>
  );
}

/** One parameter, or one quantity of all phases: today, and day by day. */
export function TrendSection({ row, ...props }: SectionProps & { row: LatestRow }) {
  const trends = useMemo(() => generatorTrends(props.thing), [props.thing]);
  const [key, select] = useState(trends[0]?.key);
  const trend = trends.find((one) => one.key === key);
  if (!trend) return null;
  const isSingle = (wanted: string) =>
    trends.some((one) => one.key === wanted && one.lines[0]?.key === wanted);
  return (
    <div className="generator-trends">
      <ParameterList trend={{ parameters: trends, selected: trend, select }} row={row} hasValue={isSingle} />
      <Section
        key={key}
        title={trend.key === "enrg" ? `${trend.name} (Meter)` : trend.name}
        aside={
          isSingle(trend.key) && (
            <strong>
              {liveValue(row, trend.key)} {trend.unit}
            </strong>
          )
        }
      >
        <TodaysTrend {...props} trend={trend} />
        <DailyTrend {...props} trend={trend} />
      </Section>
    </div>
  );
}
