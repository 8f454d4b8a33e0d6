import { CustomerSpecificIds } from "@/data/access";
import { Values } from "@/data/days";
import { figureText, parameterOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingDataRow } from "@/data/records";

/** The keys under which a kind of meter reports. */
export interface MeterKeys {
  power: string;
  voltage: string;
  current: string;
  energy: string;
}

export const mainsKeys: MeterKeys = {
  power: "mt_power",
  voltage: "mvol",
  current: "mcurr",
  energy: "calculated_mains_energy",
};

/** Freezers, chillers and other equipment with a meter of its own. */
export const assetKeys: MeterKeys = {
  power: "watt",
  voltage: "volt",
  current: "curr",
  energy: "calculated_energy",
};

export const POWER_FACTOR = "mt_pf";

export interface Meter {
  thing: Thing;
  keys: MeterKeys;
}

export const kpisOf = ({ power, voltage, current }: MeterKeys) => [
  { key: power, name: "Power" },
  { key: voltage, name: "Voltage" },
  { key: current, name: "Current" },
  { key: POWER_FACTOR, name: "Power Factor" },
];

/** The live values of a meter, as far as it measures them. */
export const readingsOf = ({ thing, keys }: Meter, values: LatestRow["data"]) =>
  kpisOf(keys).flatMap((kpi) => {
    const parameter = parameterOf(thing, kpi.key);
    return parameter ? [{ ...kpi, value: figureText(values[kpi.key], parameter.unit) }] : [];
  });

export function kilowattHoursOf(row: ThingDataRow, key: string): number | undefined {
  const sum = new Values(row.parameter_values).sum(key);
  return sum && row.thing_id === CustomerSpecificIds.warehouse.mainMeter ? sum / 1000 : sum;
}

export function energyOf({ thing, keys }: Meter, rows: readonly ThingDataRow[]): number | undefined {
  const row = rows.find(({ thing_id }) => thing_id === thing.id);
  return row && kilowattHoursOf(row, keys.energy);
}
