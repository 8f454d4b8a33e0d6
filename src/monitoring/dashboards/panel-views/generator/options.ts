import type { DrawerOptions } from "@/data/live";
import type { Thing } from "@/data/records";
import type { DashboardOptions } from "../../../pieces/machines/options";

/** How the panel views of the different customers differ; their cards are those of the dashboards. */
export interface PanelViewOptions extends Pick<
  DashboardOptions,
  "prepare" | "panel" | "Card" | "hasUpkeep" | "is_fuel_remove"
> {
  /** What the filter calls machines that run, stand still, or are not heard of. */
  states: [running: string, stopped: string, notConnected: string];
  /** Which of the listed things have a card; all, when not given. */
  hasCard?(thing: Thing): boolean;
  /** Milliseconds that new values may wait; without them they show at once. */
  flushEvery?: number;
  /** Whose fuel level may come from the sensor's own reading. */
  fuel?: DrawerOptions["fuel"];
}

export const A_MINUTE = 60_000;

/** Both where a machine never sent data and where it never ran. */
export const NEVER = "Data Never Received";
