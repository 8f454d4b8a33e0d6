import type { LatestRow } from "@/data/live";
import type { Thing } from "@/data/records";

export type TabKey = "engine" | "generator" | "mains";

const withPhases = (total: string, stem: string) => [total, `${stem}r`, `${stem}y`, `${stem}b`];

export const engineTabKeys = ["vbat", "temp", "rpm", "fuel", "press"];

/** The engine's values count, too: what has an engine has an alternator. */
const generatorTabKeys = [
  engineTabKeys,
  ["load_percentage", "mc_st", "calculated_runhour", "calculated_energy", "ser_due_hr"],
  ["gvol_ry", "gvol_yb", "gvol_br", "enrg", "ga_energy", "gr_energy", "hz"],
  withPhases("volt", "gvol_"),
  withPhases("watt", "gpow_"),
  withPhases("apow", "gapow_"),
  withPhases("rpow", "grpow_"),
  withPhases("pf", "gpf_"),
  withPhases("curr", "cur_i"),
].flat();

const mainsTabKeys = [
  ["mvolt_p", "mvol_ry", "mvol_yb", "mvol_br", "mfreq", "ma_energy", "mr_energy", "mt_energy", "mrun_hr"],
  withPhases("mvol", "mvol_"),
  withPhases("mt_power", "mpow_"),
  withPhases("ma_power", "mapow_"),
  withPhases("mr_power", "mrpow_"),
  withPhases("mt_pf", "mpf_"),
].flat();

/** The parts of a set that it has values for. */
export function getTabDataToRender(thing: Thing, { data }: LatestRow, engineKeys: readonly string[]) {
  const tabs: { key: TabKey; name: string; keys: readonly string[] }[] = [
    { key: "engine", name: "Engine", keys: engineKeys },
    { key: "generator", name: "Generator", keys: generatorTabKeys },
    { key: "mains", name: "Mains", keys: mainsTabKeys },
  ];
  const isOnlyFuel = thing.thing_details?.dg_parameter_type === "fuel_only";
  return tabs.slice(0, isOnlyFuel ? 1 : undefined).filter(({ keys }) => keys.some((key) => key in data));
}
