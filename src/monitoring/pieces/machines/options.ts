import type { ComponentType, ReactNode } from "react";
import type { PageProps, PlanDetails } from "@/data/access";
import type { ThingsDigest } from "@/data/digest";
import type { LatestRow } from "@/data/live";
import type { Event, Thing } from "@/data/records";
import type { LegendEntry } from "@/kit/maps/MapLegend";
import type { ActivityPanelProps } from "../DashboardActivityPanel";
import type { PanelCardProps } from "../panel-card/GeneratorPanelCard";
import type { PanelOptions } from "../panel-card/panel-record";
import type { TrendKey } from "../trends/tiles";

/** The machines as the page shows them right now. */
export interface ShownFleet {
  things: readonly Thing[];
  rows: readonly LatestRow[];
  digest: ThingsDigest;
  /** Those of the chosen tile. */
  shown: readonly number[];
  statusOf(row: LatestRow): string;
}

/** How the dashboards of the different fleets differ. */
export interface DashboardOptions {
  /** Names the page in its root element. */
  id: string;
  /** What the first tile calls all the machines. */
  allName: string;
  /** The signed-in user's own things are listed, whomever the page is about; partners' pages excepted. */
  ofSignedInClient?: boolean;
  /** What the page makes of each listed machine. */
  prepare?(thing: Thing): Thing;
  /** Fuel tanks are connected or not, and no more: by the platform's word, or by the age of their data. */
  tanks?: "listed" | "timed";
  /** Trend tiles, in order; "plan" has those of the customer's plan that the machines can tell. */
  trends: "plan" | readonly TrendKey[];
  /** What stands below their charts, where that is not "Date". */
  trendsTitle?: string;
  /** Their value axes have no decimals. */
  hasPlainAxes?: boolean;
  /**
   * Trends and events are those of the chosen tile's machines, not of all. Another tile closes an open card,
   * and a phone's list keeps it.
   */
  followsTile?: boolean;
  /** What is asked for anew when a card opens; the rest is picked out of what all machines have. */
  asksForOne: readonly ("daily" | "events")[];
  /** Whether the way of a machine that is being moved is asked for; without it no machine moves. */
  hasGpsPath?(plan?: PlanDetails): boolean;
  /** What the marks of the map mean, by the key of the chosen tile, where a page has its own words. */
  legends?: Record<string, LegendEntry[] | undefined>;
  /** Which events of a thing the activity list shows, and what it calls them. */
  keepsEvent?(event: Event, thing?: Thing): boolean;
  eventText?(event: Event): string;
  /** Lists them in a way of its own. */
  Activities?: ComponentType<ActivityPanelProps>;
  panel: PanelOptions;
  Card: ComponentType<PanelCardProps>;
  /** The card tells of the last fault and the next service. */
  hasUpkeep?: boolean;
  /** The card shows no fuel figures of the last run. */
  is_fuel_remove?: boolean;
  /** What stands above everything else on a phone. */
  phoneTop?(page: PageProps): ReactNode;
}
