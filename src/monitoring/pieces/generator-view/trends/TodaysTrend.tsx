import { getThingRows } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import type { SeriesByThing } from "@/data/series";
import { today } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { LoadedPart } from "../../LoadedPart";
import { addReadings, readingsOf } from "../readings";
import type { SectionProps } from "../section-props";
import { readingKeysOf, readingsGraph, type TrendSubject } from "./graphs";

/** Today, moment by moment. */
export function TodaysTrend(props: SectionProps & TrendSubject) {
  const { page, thing, trend, socket } = props;
  const range = today();
  const keys = readingKeysOf(trend);
  const load = async () =>
    readingsOf(await getThingRows(page, [thing.id], range, AggregationPeriod.raw, keys), thing.id, keys);
  return (
    <>
      <h3>Today's Raw Trend</h3>
      <LoadedPart
        key={`${trend.key} ${range[0]}`}
        load={load}
        socket={socket}
        thing_id={thing.id}
        follow={(readings: SeriesByThing, { raw_data }) =>
          addReadings(readings, raw_data, thing.id, keys, trend.isSensorFirst)
        }
        failure="Today's values could not be loaded."
      >
        {(readings) => <GraphHighcharts graphData={readingsGraph(props, readings, range)} />}
      </LoadedPart>
    </>
  );
}
