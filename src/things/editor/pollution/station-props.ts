import type { Catalogue } from "../../shared/catalogue";
import type { Station } from "../draft/station";

export interface Uploading {
  /** Nothing is saved until the upload has ended. */
  whileUploading<Stored>(upload: Promise<Stored>): Promise<Stored>;
}

export interface StationProps {
  /** As it would be saved now. */
  station: Station;
  category?: number;
  catalogue: Catalogue;
  edit_mode: boolean;
  /** Gets the draft's station as it is by then, with what is unticked: files take their time. */
  onChange(change: (station: Station) => Station): void;
}
