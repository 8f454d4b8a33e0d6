import type { PageProps } from "@/data/access";
import { getThingRows } from "@/data/live";
import type { AggregationPeriod, ParameterAttribute } from "@/data/records";
import {
  buildAggregatedGraphSeries,
  buildRawGraphSeries,
  wholePeriods,
  type SeriesPoint,
} from "@/data/series";
import type { TimeRange } from "@/data/time";

/** The readings of one parameter, or its values by the period. Rejects when they can't be had. */
export async function loadSeries(
  page: Pick<PageProps, "client_id" | "application_id">,
  thing_id: number,
  key: string,
  window: TimeRange,
  period: AggregationPeriod,
  attribute: ParameterAttribute,
): Promise<SeriesPoint[]> {
  const range = wholePeriods(window, period);
  const attributes = period ? [attribute] : [];
  const data = await getThingRows(page, [thing_id], range, period, [key], attributes);
  const series = period
    ? buildAggregatedGraphSeries(data, [thing_id], [key], ...range, period, attribute)
    : buildRawGraphSeries(data, [thing_id], [key]);
  return series[thing_id]?.[key] ?? [];
}
