import { pairsOf, phasesOf } from "@/data/parameters/phase-keys";

export const mainsParamKeys = [
  ["mvol", ...phasesOf("mvol_"), ...pairsOf("mvol_")],
  ["mt_power", ...phasesOf("mpow_")],
  ["ma_power", ...phasesOf("mapow_")],
  ["mr_power", ...phasesOf("mrpow_")],
  ["mt_pf", ...phasesOf("mpf_")],
  ["mfreq", "ma_energy", "mr_energy", "mt_energy", "mrun_hr"],
].flat();

export const generatorParamKeys = [
  ["mc_st", "vbat", "rpm", "temp", "press", "fuel", "calculated_runhour", "ser_due_hr"],
  ["volt", ...phasesOf("gvol_"), ...pairsOf("gvol_")],
  ["watt", ...phasesOf("gpow_")],
  ["apow", ...phasesOf("gapow_")],
  ["rpow", ...phasesOf("grpow_")],
  ["pf", ...phasesOf("gpf_")],
  ["enrg", "ga_energy", "gr_energy", "hz"],
  ["curr", ...phasesOf("cur_i")],
].flat();
