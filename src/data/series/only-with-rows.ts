import { listOf } from "../lenient";
import { buildAggregatedGraphSeries as buildWithGaps } from "./aggregated";

/** For pages that show "no data" instead of an empty chart: without rows there are no series. */
export const buildAggregatedGraphSeries: typeof buildWithGaps = (rows, ...window) =>
  listOf(rows).length > 0 ? buildWithGaps(rows, ...window) : {};
