import type { PageProps } from "@/data/access";
import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";
import type { Answer } from "@/kit/feedback/Asking";
import type { StationIndex } from "./station-index";

/** What panel and details know of the chosen station. */
export interface StationProps {
  page: PageProps;
  thing: Thing;
  row: LatestRow;
  /** Nobody asks for it where the station measures no pollutants. */
  index: Answer<StationIndex>;
}
