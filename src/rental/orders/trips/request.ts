import { getTripsList } from "@/data/endpoints/data";
import { listOf, numberOf } from "@/data/lenient";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, ThingCategoryId, type Mission, type ThingDataRow } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { toIsoTime, type TimeRange } from "@/data/time";
import { testDriveTripParameters, tripSummaryKeys } from "./figures";

/** What a car did during an order. */
export interface Drive {
  range: TimeRange;
  tripList: Mission[];
  total_trips: number;
  tripSummary: Record<string, unknown>;
  /** In ascending time; none for a long order. */
  raw_data: ThingDataRow[];
}

const MOST_TRIPS = 500;
const MOST_RAW_HOURS = 72;

export const showsRawData = ([from, upto]: TimeRange) => (upto - from) / 3600 <= MOST_RAW_HOURS;

export async function getPageData(ids: ClientApplication, thingId: number, range: TimeRange): Promise<Drive> {
  const ask = (results_per_page: number, summary_parameters?: string) => {
    const query = {
      page_no: 1,
      results_per_page,
      partial_trip: true,
      application_id: ids.application_id,
      start_after: toIsoTime(range[0]),
      start_before: toIsoTime(range[1]),
      category_id: ThingCategoryId.vehicle,
      thing_list: thingId,
      parameters: JSON.stringify(testDriveTripParameters),
      summary_parameters,
      task_type: 1,
      GetDetails: true,
      get_counts: false,
      get_summary: false,
      get_trends: false,
    };
    return replyOf(getTripsList(ids, query));
  };
  const [trips, summary, raw_data] = await Promise.all([
    ask(MOST_TRIPS),
    ask(1, JSON.stringify(tripSummaryKeys)),
    showsRawData(range)
      ? getThingRows(ids, [thingId], range, AggregationPeriod.raw, ["fuel", "speed", "lat", "long"])
      : [],
  ]);
  const tripList = listOf(trips.Missions);
  const total_trips = numberOf(trips.total_mission_count) || tripList.length;
  return { range, tripList, total_trips, tripSummary: summary.trip_summary ?? {}, raw_data };
}
