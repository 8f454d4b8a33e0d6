import type { LatestDataRecord } from "@/data/records";
import type { SeriesPoint } from "@/data/series";

/** What the card of each part of a station is given. */
export interface CardProps {
  /** The newest values of the station. */
  data: LatestDataRecord["data"];
  /** The last day by key; absent while it is asked for. */
  series?: Record<string, SeriesPoint[] | undefined>;
  timezone?: string;
}

const nothing: SeriesPoint[] = [];

export const pointsOf = (series: CardProps["series"], key: string) => series && (series[key] ?? nothing);
