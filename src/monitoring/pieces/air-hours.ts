import { aqiOutline, getAqiStatus } from "@/data/air-quality";
import { getThingRows } from "@/data/live";
import { AggregationPeriod, type ParameterAttribute } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { buildAggregatedGraphSeries, wholePeriods, type SeriesPoint } from "@/data/series";
import type { TimeRange } from "@/data/time";
import { stateColours } from "@/kit/maps/pictures";
import { plainText } from "@/kit/text/markup";

/** Stations speak every minute: whoever misses one was silent, in seconds. */
export const STATION_SILENCE = 70;

/** Hourly values, and for the same hours what they count on the scale of the index. */
export interface AirHours {
  hours: SeriesPoint[];
  indices: SeriesPoint[];
}

/** The hours of a pollutant, or of the index itself. */
export async function loadAirHours(
  ids: ClientApplication,
  thing_id: number,
  key: string,
  window: TimeRange,
): Promise<AirHours> {
  const { hour } = AggregationPeriod;
  const range = wholePeriods(window, hour);
  const attributes: ParameterAttribute[] = key === "aqi" ? ["value"] : ["avg", "aqi_subindex"];
  const rows = await getThingRows(ids, [thing_id], range, hour, [key], attributes);
  const [hours = [], indices = hours] = attributes.map(
    (attribute) =>
      buildAggregatedGraphSeries(rows, [thing_id], [key], ...range, hour, attribute)[thing_id]?.[key],
  );
  return { hours, indices };
}

/** The index counts in whole points: 50.5 is still as good as 50. */
const colourOf = (index: number | null) =>
  index === null ? stateColours.notConnected : getAqiStatus(Math.floor(index)).color;

/** Each hour in the colour of its index. The concentration can't tell: 100 is poor of one pollutant, and fine of another. */
export const indexColumns = (name: string, { hours, indices }: AirHours) => ({
  type: "column",
  name: plainText(name),
  // Of a week's narrow columns, outlines or gaps would be all that is seen.
  ...(hours.length <= 48 ? aqiOutline : { groupPadding: 0, pointPadding: 0 }),
  keys: ["x", "y", "color"],
  data: hours.map(([time, value], at) => [time, value, colourOf(indices[at]?.[1] ?? null)]),
});
