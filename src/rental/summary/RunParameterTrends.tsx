import { useState } from "react";
import type { PageProps } from "@/data/access";
import { figureText } from "@/data/generator-figures";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type Thing } from "@/data/records";
import { type TimeRange, userZone } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { ParameterList, readingKeysOf, readingsGraph, readingsOf, siteTrends } from "@/monitoring";

interface Props {
  page: PageProps;
  thing: Thing;
  run: TimeRange;
}

const DAY = 86_400;
const OF_GENERATOR = 2;

const trendsOf = (thing: Thing) =>
  siteTrends(thing).map((trend) =>
    trend.type === OF_GENERATOR && /enrg|energy/.test(trend.key)
      ? { ...trend, name: `${trend.name} (Meter)` }
      : trend,
  );

/** One parameter over the last 24 hours of a run. */
export function RunParameterTrends({ page, thing, run: [from, upto] }: Props) {
  const trends = trendsOf(thing);
  const [selectedParam, changeParam] = useState(trends[0]?.key);
  const trend = trends.find(({ key }) => key === selectedParam);
  const listed = trends.filter(({ runTime }) => !runTime);
  if (!trend) return <NoDataComponent text="No Chart Data to Show" />;

  const range: TimeRange = [Math.max(from, upto - DAY), upto];
  const keys = readingKeysOf(trend);
  const clock = { timezone: userZone(), time_format: page.user_preferences.time_format };
  const load = async () =>
    readingsOf(await getThingRows(page, [thing.id], range, AggregationPeriod.raw, keys), thing.id, keys);
  // A plain 0 stands for nothing.
  const latestText = (value?: number | null) => figureText(value || undefined, trend.unit);

  return (
    <Asking question={trend.key} ask={load}>
      {(answer) => (
        <div className="rental-run-trends">
          {!trend.runTime && !answer.hasFailed && (
            <p className="klvr-card">
              {trend.name} :{" "}
              <strong>
                {answer.hasCome ? latestText(answer.data?.[thing.id]?.[trend.key]?.at(-1)?.[1]) : "…"}
              </strong>
            </p>
          )}
          <ParameterList
            title="Parameter Trends"
            trend={{ parameters: listed, selected: trend.runTime ? undefined : trend, select: changeParam }}
          />
          <section className="klvr-card rental-summary-card">
            <h2>Raw Trends</h2>
            <AnsweredOrRefused answer={answer}>
              {(readings) => (
                <GraphHighcharts
                  graphData={readingsGraph({ trend, thing, clock }, readings, range, "Aggregated Trend")}
                />
              )}
            </AnsweredOrRefused>
          </section>
        </div>
      )}
    </Asking>
  );
}
