import type { ComponentType } from "react";
import type { PageProps } from "@/data/access";
import type { View } from "@/kit/maps/view";
import type { LiveList } from "../live-things/options";
import type { MapThing } from "./map-things";
import type { MapPanelProps, MapWay } from "./panel-props";

/** A tab of the sheet. Without more it shows the panel, which is told its key. */
export interface SheetTab {
  key: string;
  name: string;
  /** Stands in place of the panel, which goes on unseen. */
  Body?: ComponentType<MapPanelProps>;
  /** The map stands in place of the panel, and with it what the panel puts `BesideMap`. */
  showsMap?: boolean;
}

/** What a page shows of the picked thing. */
export interface PickOptions {
  /** Stays at the top and closes the pick. A panel that does this itself needs none. */
  Header?: ComponentType<MapPanelProps>;
  Panel: ComponentType<MapPanelProps>;
  /** For narrow screens; a single one isn't shown. */
  tabsOf?(panel: MapPanelProps): readonly SheetTab[];
  /** The map stays with a picked thing that moves. */
  isMoving?(picked: MapThing, live: LiveList): boolean;
  /** Links lead to the pages for things of any kind. */
  isGeneric?: boolean;
  /** Says no to a view that the thing's kind lacks. */
  hasView?(view: string, picked: MapThing, live: LiveList): boolean;
  /** The drawer is open at first. */
  beginsOpen?: boolean;
  /** The cards above the map narrow its pins, and leave a closed drawer closed. */
  staysClosed?: boolean;
  /** A closed sheet leaves the map to be seen, not the list. */
  closesToMap?: boolean;
}

/** What the map of a page is drawn from. */
export interface MapSlot<Shown extends MapThing = MapThing> {
  page: PageProps;
  live: LiveList;
  /** The things that pass the page's filter; the map has the picked one in any case. */
  shown: readonly Shown[];
  picked?: number;
  way?: MapWay;
  /** Absent while the map keeps the view that it began with. */
  view?: View;
  onPick(thing_id: number): void;
}

/** What its list is drawn from. */
export type ListSlot<Shown extends MapThing = MapThing> = Omit<MapSlot<Shown>, "way" | "view">;
