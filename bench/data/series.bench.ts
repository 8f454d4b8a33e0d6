/*
 * Times how rows of 100 things over 40 days become graph series, against a loop that only reads
 * their points, with both sides taking the hourly rows first and then the daily ones.
 */
import { AggregationPeriod, type ThingDataRow } from "@/data/records";
import { buildAggregatedGraphSeries } from "@/data/series";
import type { Figure } from "../measure";

const { hour, day } = AggregationPeriod;
const from = 1_700_000_000;
const upto = from + 40 * day;
const things = Array.from({ length: 100 }, (_, index) => index + 1);
const keys = ["fuel", "enrg"];

/**
 * Rows stand grouped by thing, with rising times that stop one period short of upto. At an hour
 * that is 40 * 24 = 960 rows for each thing.
 */
const rowsEvery = (period: number): ThingDataRow[] =>
  things.flatMap((thing_id) =>
    Array.from({ length: (upto - from) / period }, (_, index) => ({
      thing_id,
      time: from + index * period,
      parameter_values: { fuel: { sum: index + 0.5 }, enrg: { sum: index * 2 } },
    })),
  );
// 96,000 and 4,000
const hourly = rowsEvery(hour);
const daily = rowsEvery(day);

function readPoints(rows: ThingDataRow[]) {
  // Each row gives one point for each key, so 96,000 hourly rows make 192,000 points.
  const points = [];
  for (const { time, parameter_values } of rows) {
    for (const key of keys) {
      const value = parameter_values[key] as { sum: number };
      points.push([time * 1000, value.sum]);
    }
  }
  return points;
}

export default [
  {
    name: "building the hourly and daily series of 100,000 rows against one plain pass",
    work: () => [
      buildAggregatedGraphSeries(hourly, things, keys, from, upto, hour, "sum"),
      buildAggregatedGraphSeries(daily, things, keys, from, upto, day, "sum"),
    ],
    against: () => [readPoints(hourly), readPoints(daily)],
    atMost: 5,
  },
] satisfies Figure[];
