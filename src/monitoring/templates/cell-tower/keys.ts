import type { Thing } from "@/data/records";
import { listOf } from "@/data/lenient";

const phases = (prefix: string) => ["r", "y", "b"].map((phase) => prefix + phase);
const betweenPhases = (prefix: string) => ["ry", "yb", "br"].map((pair) => prefix + pair);

export const mainsParamKeys = [
  ["mvol", ...phases("mvol_"), ...betweenPhases("mvol_")],
  ["mt_power", ...phases("mpow_")],
  ["ma_power", ...phases("mapow_")],
  ["mr_power", ...phases("mrpow_")],
  ["mt_pf", ...phases("mpf_")],
  ["mfreq", "ma_energy", "mr_energy", "mt_energy", "mrun_hr"],
].flat();

export const generatorParamKeys = [
  ["mc_st", "vbat", "rpm", "temp", "press", "fuel", "calculated_runhour", "ser_due_hr"],
  ["volt", ...phases("gvol_"), ...betweenPhases("gvol_")],
  ["watt", ...phases("gpow_")],
  ["apow", ...phases("gapow_")],
  ["rpow", ...phases("grpow_")],
  ["pf", ...phases("gpf_")],
  ["enrg", "ga_energy", "gr_energy", "hz"],
  ["curr", ...phases("cur_i")],
].flat();

/** The batteries of the cabin, then its room and its fan. */
export const btsKeysOf = ({ parameters }: Thing) => [
  ...listOf(parameters)
    .map(({ key }) => key)
    .filter((key) => key.includes("bts")),
  "rm_temp",
  "fan_cur",
];
