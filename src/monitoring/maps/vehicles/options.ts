import type { TrendRange } from "../../pieces/trend-part/description";
import type { MapPanelProps } from "../panel-props";
import { panelRanges, usualRanges } from "../panels/ranges";

/** How the vehicle panels of the different maps differ. */
export interface VehicleOptions {
  /** Of the vehicle's trends, and of a tanker's chambers. Each begins with its first. */
  ranges: readonly TrendRange[];
  chamberRanges: readonly TrendRange[];
  /** What a vehicle's trends are called, by its drive. */
  trendsTitle: { electric: string; other: string };
  isExpandable?: boolean;
  /** A vehicle's sums are by the day in every range, as a tanker's always are. */
  isAlwaysDaily?: boolean;
  /** An electric vehicle's charts show its battery, not fuel. */
  hasElectricCharts?: boolean;
  /** The panel says where the vehicle is: the page's header doesn't. */
  hasLocation?: boolean;
  /** On narrow screens trips are on the sheet's tab "trip". */
  hasTripTab?: boolean;
}

export interface VehiclePanelProps extends MapPanelProps {
  options?: VehicleOptions;
}

/** On the map of things of all kinds. */
export const amongOtherThings: VehicleOptions = {
  ranges: usualRanges,
  chamberRanges: usualRanges,
  trendsTitle: { electric: "Parameter Trends", other: "Parameter Trends" },
  isExpandable: true,
};

/** On the maps that have nothing but vehicles. */
export const inFleet: VehicleOptions = {
  ranges: panelRanges("7_days", "30_days", "this_month"),
  chamberRanges: panelRanges("7_days", "today", "yesterday", "30_days", "this_month"),
  trendsTitle: { electric: "Trend Analytics", other: "Runhour - Fuel Trend" },
  isAlwaysDaily: true,
  hasElectricCharts: true,
  hasLocation: true,
  hasTripTab: true,
};
