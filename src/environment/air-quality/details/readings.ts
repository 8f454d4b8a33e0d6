import { figureText } from "@/data/generator-figures";
import { listOf, numberOf } from "@/data/lenient";
import { addPoint, ofLastDay, type LatestRow } from "@/data/live";
import type { LatestDataRecord, Thing } from "@/data/records";
import type { SeriesPoint } from "@/data/series";
import { plainUnit } from "@/kit/text/plain-unit";

/** A parameter of the station with its value of the moment. */
export interface PanelParameterRow {
  key: string;
  /** May hold sub and sup markup. */
  name: string;
  unit: string;
  /** NaN without one. */
  reading: number;
  /** With its unit, or "NA". */
  value: string;
}

const noReadings = ["aqi", "data_availability"];

export const parameterRowsOf = (thing: Thing, { data }: LatestRow): PanelParameterRow[] =>
  listOf(thing.parameters)
    .filter(({ key }) => !noReadings.includes(key))
    .map(({ key, name, unit: given }) => {
      const unit = plainUnit(given);
      return { key, name, unit, reading: numberOf(data[key]), value: figureText(data[key], unit) };
    });

/** The last 24 hours move on with each message; one without the parameter breaks the line. */
export function withLiveReadings(
  points: readonly SeriesPoint[],
  messages: readonly LatestDataRecord[],
  key: string,
): SeriesPoint[] {
  const added = messages.map(({ time, data }): SeriesPoint => {
    const value = numberOf(data[key]);
    return [time * 1000, Number.isNaN(value) ? null : value];
  });
  return ofLastDay(added.reduce(addPoint, [...points]));
}
