import type { PageProps } from "@/data/access";
import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";
import type { StationIndex } from "./station-index";

/** What panel and details know of the chosen station. */
export interface StationProps {
  page: PageProps;
  thing: Thing;
  row: LatestRow;
  /** Absent while it is asked for, and for a station without pollutants. */
  index?: StationIndex | "failed";
  retry(): void;
}
