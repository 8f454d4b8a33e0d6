import { useState } from "react";
import { getThingRows } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { RangeChooser } from "../../choosers";
import { LoadedPart } from "../../LoadedPart";
import { rangeOf, type RangeKey } from "../../ranges";
import { withLiveDays, type Days } from "../days";
import type { SectionProps } from "../section-props";
import { dailyKeysOf, daysGraph, type TrendSubject } from "./graphs";

interface Props extends SectionProps, TrendSubject {
  /** What stands below the graph, where that is not "Date". */
  axisTitle?: string;
}

/** One value for each of the chosen days. */
export function DailyTrend(props: Props) {
  const { page, thing, trend, socket, axisTitle } = props;
  const [chosen, choose] = useState<RangeKey>("last_thirty_days");
  const range = rangeOf(chosen);
  const load = async () => {
    const keys = dailyKeysOf(trend);
    const rows = await getThingRows(page, [thing.id], range, AggregationPeriod.day, keys, ["sum", "avg"]);
    return { range, rows };
  };
  return (
    <>
      <header>
        <h3>Daily Average Trend</h3>
        <RangeChooser value={chosen} onChange={choose} />
      </header>
      <LoadedPart
        // The range begins another day for a page that stays open.
        key={`${trend.key} ${range.join()}`}
        load={load}
        socket={socket}
        thing_id={thing.id}
        follow={(days: Days, { day_data }) => withLiveDays(days, day_data)}
        failure="The daily values could not be loaded."
      >
        {(days) => <GraphHighcharts graphData={daysGraph(props, days, axisTitle)} />}
      </LoadedPart>
    </>
  );
}
