import type { PlanDetails } from "@/data/access";
import type { Event, Thing } from "@/data/records";
import type { PanelOptions } from "../panel-record/panel-record";

/** How the dashboards of the different fleets differ. */
export interface DashboardOptions {
  /** Names the page in its root element. */
  id: string;
  /** What the first tile calls all the machines. */
  allName: string;
  /** Things that are connected or not, and no more: their state follows the platform's word. */
  isOnlyConnected(thing: Thing): boolean;
  /** Trend tiles, in order. */
  trendsOf(plan?: PlanDetails): readonly string[];
  /** The way of a machine that is being moved is asked for and drawn. */
  hasGpsPath(plan?: PlanDetails): boolean;
  /** Which events of a thing the activity list shows. */
  keepsEvent(event: Event, thing?: Thing): boolean;
  panel: PanelOptions;
  /** The card shows no fuel figures of the last run. */
  is_fuel_remove?: boolean;
}
