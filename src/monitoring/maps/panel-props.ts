import type { LiveList } from "../live-things/options";
import type { TimedPoint } from "@/kit/maps/trip-path";
import type { SubViewProps } from "../pieces/sub-view-props";

/** What a panel draws on the page's one map. */
export interface MapWay {
  /** In driving order. More points under the same `key` lengthen the line; the view goes along only when they leave it. */
  points: readonly TimedPoint[];
  /** Names the trip: the map is fitted once to the first points of each. */
  key: string | number;
}

/**
 * What a map page hands to the header and to the panel of the picked thing. Another thing gets a
 * panel of its own. `page.client_id` is the customer to ask and to command with: on a partner's map,
 * the thing's owner.
 */
export interface MapPanelProps extends SubViewProps {
  /** All things of the page; `live.listen` tells of every message. */
  live: LiveList;
  /** The panel stands in the sheet that covers the map, not in the drawer beside it. */
  isNarrow: boolean;
  /** The key of the sheet's open tab; absent in the drawer, and where the sheet has no tabs. */
  tab?: string;
  /** Back to the list. */
  onClose(): void;
  /** Shows a way in place of the things; without one they are back. It ends with the pick by itself. */
  onWay(way?: MapWay): void;
  /** Leads to "detailed-view", "real-time" … of this thing, with the way back. */
  goTo(view: string): void;
  /** Whether the user has that page at all. */
  canGoTo(view: string): boolean;
}
