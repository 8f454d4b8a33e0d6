import { uniq } from "es-toolkit";
import { parameterOf } from "@/data/generator-figures";
import { phaseParameterTable } from "@/data/parameters";
import type { Thing, ThingParameter } from "@/data/records";
import { assetKeys, mainsKeys, POWER_FACTOR } from "../meters";

export const mainsParameters = [mainsKeys.voltage, mainsKeys.power, mainsKeys.current, POWER_FACTOR];
export const assetParameters = [assetKeys.voltage, assetKeys.power, assetKeys.current];

const firstKeys = ["mc_st", "fuel", "load_percentage", "vbat", "temp", "press", "volt", "curr", "watt"];

/** Counters, states and what the platform adds up by the day: none of them has a line. */
const withoutTrend = new Set([
  "rnhr",
  "rnmin",
  "data_availability",
  "mrun_hr",
  "ser_due_hr",
  "dg_lock_status",
  "au_m_stat",
  "fuel_consume",
  "fuel_theft",
  "fuel_filled",
  "calculated_runhour",
  "calculated_energy",
  "calculated_mains_energy",
]);

const hasTrend = ({ key, type, allowed_visualizations }: ThingParameter) =>
  Boolean(allowed_visualizations?.length) && type !== "fault" && !withoutTrend.has(key);

/** What matters most, then the phases, then all else that can be drawn. */
export const generatorParameters = ({ parameters = [] }: Thing): string[] =>
  uniq([
    ...firstKeys,
    ...phaseParameterTable.paramArray.flatMap(({ phase }) => phase),
    ...parameters.filter(hasTrend).map(({ key }) => key),
  ]);

/** Those of the candidates that the thing measures. */
export const offeredParameters = (thing: Thing, candidates: readonly string[]) =>
  candidates.flatMap((key) => parameterOf(thing, key) ?? []);
