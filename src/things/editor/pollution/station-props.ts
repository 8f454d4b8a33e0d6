import type { Catalogue } from "../../shared/catalogue";
import type { Station } from "../draft/station";

export interface StationProps {
  /** As it would be saved now. */
  station: Station;
  category?: number;
  catalogue: Catalogue;
  edit_mode: boolean;
  /** Gets the draft's station as it is by then, with what is unticked: files take their time. */
  onChange(change: (station: Station) => Station): void;
}
