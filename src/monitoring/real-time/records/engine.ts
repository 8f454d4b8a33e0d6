import { figureText, fuelLevelOf, lastFillOf, lifetimeSecondsOf } from "@/data/generator-figures";
import type { TimeFormat } from "@/data/records";
import { formatDuration, formatTimeByPreference } from "@/data/time";
import type { EngineRecord, FuelRecord } from "../../pieces/gauges/records";
import { describe, gaugeOf, has, type DialLine, type Source } from "./builder";

export const COUNTERS = "get_cumulative_values";

export interface EngineTable {
  lines: readonly DialLine[];
  /** Keys of the lines, with "fuel" and the counters among them. */
  order: readonly string[];
  /** Every line is drawn, whether or not the thing has it. */
  isFixed?: boolean;
  level: "sensor" | "smoothed";
  hoursUnit: string;
  time_format?: TimeFormat;
}

function fuelOf({ thing, row }: Source, table: EngineTable): FuelRecord {
  const capacity = thing.thing_details?.capacity;
  const { litres, at } = lastFillOf(thing);
  return {
    capacity,
    percent: fuelLevelOf(row.data, thing, table.level),
    last_fuel_filled: {
      value: litres === undefined ? "" : figureText(litres, "L"),
      date: at ? formatTimeByPreference(table.time_format, at, "DD MMM YYYY, HH:mm") : "",
    },
  };
}

function countersOf(source: Source, { isFixed, hoursUnit }: EngineTable): EngineRecord[typeof COUNTERS] {
  const countsHours = isFixed || has(source, "rnhr") || has(source, "calculated_runhour");
  const hours = {
    name: describe(source, "calculated_runhour")?.name || "Runhour",
    value: formatDuration(lifetimeSecondsOf(source.thing)),
    unit: hoursUnit,
  };
  const countsFuel = !isFixed && has(source, "fuel_consume");
  return {
    calculated_runhour: countsHours ? hours : undefined,
    fuel_consume: countsFuel ? gaugeOf(source, { key: "fuel_consume" }) : undefined,
  };
}

export function engineParamData(source: Source, table: EngineTable): EngineRecord {
  const blockOf = (key: string) => {
    if (key === "fuel") return fuelOf(source, table);
    if (key === COUNTERS) return countersOf(source, table);
    const line = table.lines.find((one) => one.key === key);
    return line && (table.isFixed || has(source, key))
      ? gaugeOf(source, { ...line, isSigned: true })
      : undefined;
  };
  return Object.fromEntries(table.order.map((key) => [key, blockOf(key)]));
}
