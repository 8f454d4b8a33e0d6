import type { ComponentType } from "react";
import type { DrawerOptions } from "@/data/live";
import type { Thing } from "@/data/records";
import type { PanelCardProps } from "../../panel-card/GeneratorPanelCard";
import type { PanelOptions } from "../../panel-record/panel-record";

/** How the panel views of the different customers differ. */
export interface PanelViewOptions {
  /** What the filter calls machines that run, stand still, or are not heard of. */
  states: [running: string, stopped: string, notConnected: string];
  /** Which of the listed things have a card, and what the page makes of them. */
  hasCard?(thing: Thing): boolean;
  prepare?(thing: Thing): Thing;
  /** Milliseconds that new values may wait; without them they show at once. */
  flushEvery?: number;
  /** Whose fuel level may come from the sensor's own reading. */
  fuel?: DrawerOptions["fuel"];
  panel: PanelOptions;
  Card: ComponentType<PanelCardProps>;
  /** The cards tell of the last fault and the next service. */
  hasUpkeep?: boolean;
  is_fuel_remove?: boolean;
}

export const A_MINUTE = 60_000;

/** Both where a machine never sent data and where it never ran. */
export const NEVER = "Data Never Received";
