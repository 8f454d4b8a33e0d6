import type { CommandContext } from "../../../pieces/assets/AssetControls";
import type { PanelRecord } from "./record";

/** The views of a single thing. */
export type ThingView = "detailed-view" | "real-time";

/** What the page gives to each thing, be it a card or a line of the list. */
export interface AssetContext extends CommandContext {
  goToPage(view: ThingView, thing_id: number): void;
  /** The thing has the view, and the user has the page. */
  canGoTo(view: ThingView, data: PanelRecord): boolean;
  /** Asks for what only this thing shows; `place` is where it is. */
  onSight(thing_id: number, place: string): void;
}

export interface AssetCardProps {
  data: PanelRecord;
  context: AssetContext;
}
