import type { GaugeBand } from "../widgets/gauge";

/** Pages hand over what came: a number or its text, "NA", or nothing. */
type Value = number | string | null | undefined;

/** A value on its scale. */
export interface GaugeValue {
  name: string;
  value: Value;
  unit: string;
  min: number;
  max: number;
  limit?: readonly GaugeBand[];
  /** "1" running, "0" or empty stopped, "2" not connected; for what only running machines have. */
  on_off_status?: string;
  /** 1 while the power factor lags. */
  pf_lag?: Value;
  /** Where a counter shows it. */
  decimals?: number;
}

/** The last word of the name says which phase it is, such as "(R)". */
export interface PhaseReading {
  name: string;
  value: Value;
}

/** What an alternator, or the mains, deliver. The order of the keys is that of the dials. */
export interface PhaseGaugeRecord {
  main: Record<string, GaugeValue>;
  phase: Record<string, readonly PhaseReading[] | undefined>;
  /** Values without a dial, as texts. */
  minorParams: readonly { main: { name: string; value: string }; phase_value: readonly PhaseReading[] }[];
}

export interface FuelRecord {
  /** Litres. */
  capacity: Value;
  /** How full the tank is; absent where nobody knows. */
  percent?: number;
  /** Texts, empty where nothing is known. */
  last_fuel_filled: { value: string; date: string };
}

export interface Counter {
  name: string;
  value: Value;
  unit: string;
  /** None, when not given. */
  decimals?: number;
}

/** What an engine says of itself, in the order in which it is shown. */
export type EngineRecord = {
  fuel?: FuelRecord;
  get_cumulative_values?: Record<string, Counter | undefined>;
} & { [key in "rpm" | "vbat" | "press" | "fuel_press" | "temp"]?: GaugeValue };
