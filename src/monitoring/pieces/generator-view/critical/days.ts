import { dailyKeys, getThingRows } from "@/data/live";
import { AggregationPeriod } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import type { TimeRange } from "@/data/time";
import type { CardFigure } from "../../panel-card/card-data";
import { dailyFiguresOf } from "../../trends/figures";
import type { Days } from "../days";
import { namedRunFigures } from "../run-figures";
import type { CriticalSubject } from "./graphs";
import { meanLoadOf } from "./mean-load";

export async function loadCriticalDays(
  ids: ClientApplication,
  thing_id: number,
  range: TimeRange,
): Promise<Days> {
  const keys = [...dailyKeys, "load_percentage"];
  return {
    range,
    rows: await getThingRows(ids, [thing_id], range, AggregationPeriod.day, keys, ["sum", "avg"]),
  };
}

/** What the days came to. */
export function criticalFigures(
  { range, rows }: Days,
  { thing, units, options }: CriticalSubject,
): CardFigure[] {
  const { totals } = dailyFiguresOf(rows, [thing.id], [thing], range);
  const load = meanLoadOf(rows, thing, options.loadWeighedBy);
  return namedRunFigures(options.figures, { ...totals, load }, units).map((figure) =>
    figure.key === "rnhr" ? { ...figure, value: figure.value.replace(" : ", ":") } : figure,
  );
}
