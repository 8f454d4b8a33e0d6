/*
 * Sums the daily rows of the generators into one set of totals and defines the tiles that are
 * computed from it. Each entry of generatorKpis also names the parameters that its value reads,
 * and dgKpiParameters gathers these for the chosen tiles, so that only they need to be loaded. An
 * entry's parameters and its value function therefore have to change together.
 */
import { sumBy, uniq } from "es-toolkit";
import { parameterOf } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import type { Kpi, KpiEntry } from "./kpis";
import { getRemainingFuel } from "./site-things";
import { countSites, ENERGY, FUEL, knownTotal, LOAD, loadOf, RUN_TIME, sumOf, totalOf } from "./sums";
import { siteIds } from "./territories";

export function getDgSetValues(rows: readonly ThingDataRow[], generators: readonly Thing[]) {
  // Each figure is divided by the sites that reported that very parameter; a reported 0 counts, a
  // missing value does not.
  const sitesWith = (key: string) => countSites(siteIds, generators, rows, (row) => sumOf(row, key));
  const hasLoad = rows.some((row) => loadOf(row) !== undefined);
  // Load times run time, summed over the rows; dividing by the total run time gives the weighted
  // mean. For 3 h at 80 % and 1 h at 40 % that is 280 / 4 = 70 %.
  const carried = sumBy(rows, (row) => (sumOf(row, RUN_TIME) ?? 0) * (loadOf(row) ?? 0));
  return {
    energy: knownTotal(rows, ENERGY),
    fuel: knownTotal(rows, FUEL),
    hours: knownTotal(rows, RUN_TIME) / 3600,
    load: hasLoad ? carried / totalOf(rows, RUN_TIME) : Number.NaN,
    remaining: getRemainingFuel(generators),
    energySites: sitesWith(ENERGY),
    fuelSites: sitesWith(FUEL),
    hourSites: sitesWith(RUN_TIME),
    energyUnit: parameterOf(generators[0], ENERGY)?.unit || "kWh",
    fuelUnit: parameterOf(generators[0], FUEL)?.unit || "L",
  };
}

type Totals = ReturnType<typeof getDgSetValues>;

const ofEnergy = { parameters: [ENERGY], unit: ({ energyUnit }: Totals) => energyUnit };
const ofFuel = { parameters: [FUEL], unit: ({ fuelUnit }: Totals) => fuelUnit };
const ofHours = { parameters: [RUN_TIME], unit: () => "Hrs" };

export const generatorKpis: Record<string, Kpi<Totals> & { parameters: string[] }> = {
  total_energy_gen: { ...ofEnergy, title: "Total Energy Generated", value: ({ energy }) => energy },
  energy_gen_per_site: {
    ...ofEnergy,
    title: "Energy Generated per Site",
    value: ({ energy, energySites }) => energy / energySites,
  },
  total_fuel_con: { ...ofFuel, title: "Total Fuel Consumed", value: ({ fuel }) => fuel },
  fuel_con_per_site: {
    ...ofFuel,
    title: "Fuel Consumed per Site",
    value: ({ fuel, fuelSites }) => fuel / fuelSites,
  },
  total_remaining_fuel: {
    title: "Total Remaining Fuel",
    parameters: [],
    // The parameters are empty because the level comes from the things themselves. With no other
    // key, loadGeneratorDays returns no rows and sends no request.
    unit: () => "L",
    value: ({ remaining }) => remaining,
  },
  total_runhour: { ...ofHours, title: "Total Runhour", value: ({ hours }) => hours },
  avg_runhour_per_site: {
    ...ofHours,
    title: "Average Runhour per Site",
    value: ({ hours, hourSites }) => hours / hourSites,
  },
  energy_per_litre_per_site: {
    title: "Energy per Litre per Site",
    parameters: [ENERGY, FUEL],
    unit: ({ energyUnit, fuelUnit }) => `${energyUnit}/${fuelUnit}`,
    value: ({ energy, fuel }) => energy / fuel,
  },
  avg_load_per_site: {
    title: "Average Load per Site",
    // Each day's load weighs as much as the set ran.
    parameters: [LOAD, RUN_TIME],
    unit: () => "%",
    value: ({ load }) => load,
  },
  fuel_con_per_kwh_per_site: {
    title: "Fuel Consumed per kWh Site",
    parameters: [FUEL, ENERGY],
    unit: ({ energyUnit, fuelUnit }) => `${fuelUnit}/${energyUnit}`,
    // Fuel burnt without any energy divides by 0; the result is not finite, so the tile shows a
    // dash.
    value: ({ energy, fuel }) => fuel / energy,
  },
};

/**
 * Keys that are not in the table add nothing, and a parameter shared by several tiles is listed
 * once.
 */
export const dgKpiParameters = (entries: readonly KpiEntry[]) =>
  uniq(entries.flatMap(({ key }) => generatorKpis[key]?.parameters ?? []));
