import { pairsOf, phasesOf } from "@/data/parameters/phase-keys";
import type { DialLine, MinorLine } from "./builder";

/* What the electrical values are called and which phases they have; the tables add the scales. */

export const named = {
  enrg: { key: "enrg", name: "Active Energy", phases: phasesOf("enrg_") },
  hz: { key: "hz", name: "Frequency" },
  pf: { key: "pf", name: "Power Factor" },
  curr: { key: "curr", name: "Current", phases: phasesOf("cur_i") },
  watt: { key: "watt", name: "Active Power", phases: phasesOf("gpow_") },
  volt: { key: "volt", name: "L-N Voltage", phases: phasesOf("gvol_") },
  volt_p: { key: "volt_p", name: "L-L Voltage", phases: pairsOf("gvol_") },
  apow: { key: "apow", name: "Apparent Power", phases: phasesOf("gapow_") },
  rpow: { key: "rpow", name: "Reactive Power", phases: phasesOf("grpow_") },
  ga_energy: { key: "ga_energy", name: "Apparent Energy" },
  gr_energy: { key: "gr_energy", name: "Reactive Energy" },

  mt_energy: { key: "mt_energy", name: "Active Energy", phases: phasesOf("mt_energy_") },
  mfreq: { key: "mfreq", name: "Frequency" },
  mt_pf: { key: "mt_pf", name: "Power Factor" },
  mcurr: { key: "mcurr", name: "Avg Cur", phases: phasesOf("mcur_i") },
  mt_power: { key: "mt_power", name: "Active Power", phases: phasesOf("mpow_") },
  mvol: { key: "mvol", name: "L-N Voltage", phases: phasesOf("mvol_") },
  mvolt_p: { key: "mvolt_p", name: "L-L Voltage", phases: pairsOf("mvol_") },
} satisfies Record<string, MinorLine>;

export const mainsPowerFactorPhases = phasesOf("mpf_");

export const mainsMinorParam: MinorLine[] = [
  { key: "ma_power", name: "Apparent Power", phases: phasesOf("mapow_") },
  { key: "mr_power", name: "Reactive Power", phases: phasesOf("mrpow_") },
  { key: "ma_energy", name: "Apparent Energy" },
  { key: "mr_energy", name: "Reactive Energy" },
  { key: "mrun_hr", name: "Run Hour" },
];

export const inOrder = (lines: readonly DialLine[], order: readonly string[]): DialLine[] =>
  order.flatMap((key) => lines.filter((line) => line.key === key));
