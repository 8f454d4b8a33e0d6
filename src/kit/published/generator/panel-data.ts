import type { RunStatus } from "@/data/records";
import type { ParameterValue, ParameterValueConfig } from "@/kit/figures/ParameterWithValue";
import type { CommandStatuses } from "@/kit/generator/remote-control";

export interface PanelTrip {
  heading?: string;
  /** Unix seconds. */
  date?: number;
  paramDetails?: { icon: string; value?: string | number }[];
}

/** What `PanelComponent` shows of a generator. */
export interface PanelData {
  thingValue?: { thing_name?: string; date?: string };
  dgStatus?: RunStatus;
  commandStatus?: CommandStatuses;
  runningStatus?: string;
  tankData?: { tank_capacity?: number | string; tank_level?: number | string };
  estimatedRunhourLastFuelFilledValue?: ParameterValue[];
  estimatedRunhourLastFuelFilledConfig?: ParameterValueConfig;
  /** "NA" when the tank was never filled. */
  lastFuelFilledTime?: string;
  lifetimeRunhourDataValue?: ParameterValue[];
  lifetimeRunhourConfig?: ParameterValueConfig;
  parameterValues?: { icon: string; value: { name: string; data?: string | number } }[];
  lastTripDetails?: PanelTrip;
}
