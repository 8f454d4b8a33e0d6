/** A line about a thing, such as its make; the entry "category" names the picture. */
export interface ThingDetail {
  key: string;
  name: string;
  value: string;
}

/** A thing as the drawer lists it. */
export interface DrawerThing {
  id: number;
  name: string;
  /** "1" running or online, "0" or empty stopped, "2" not connected. */
  onOffStatus: string;
  /** Its category shows no state. */
  no_status?: boolean;
  /** Its category tells stopped things from running ones. */
  status_option_includes_stopped?: boolean;
}

/** What the common header of a one-thing view shows; the page builds it. */
export interface HeaderRecord {
  name: string;
  /** When the newest data came. */
  date: string;
  dgStatus: string;
  no_status?: boolean;
  status_option_includes_stopped?: boolean;
  thing_details: ThingDetail[];
  thing_category_icon?: string;
  /** Category of the thing. */
  cat: number;
  /** When it has to be serviced. */
  maintenance?: string;
}
