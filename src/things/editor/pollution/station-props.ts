import type { Catalogue } from "../../shared/catalogue";
import type { Station } from "../draft/station";

export interface StationProps {
  station: Station;
  category?: number;
  catalogue: Catalogue;
  edit_mode: boolean;
  /** Gets the station as it is by then: files take their time. */
  onChange(change: (station: Station) => Station): void;
}
