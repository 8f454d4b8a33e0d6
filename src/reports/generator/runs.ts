import { ratioOf } from "@/data/days";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { hasParameter, perHour, totalsOf } from "@/data/days/totals";
import { hoursUnitOf } from "@/data/generator-figures";
import type { Mission, Thing } from "@/data/records";
import { type GeneratorKind, generatorKindOf } from "../figures/generator-kind";
import { machineInfoOf } from "../figures/machine-info";
import { numberedOverPeriod, type Run, runsOfThings } from "../figures/runs";
import { hourUnitsOf, loadText } from "../figures/texts";
import type { ReportBuilder, SummaryItem } from "../framework/builder";
import { runColumnsOf, runWriterOf } from "./run-row";

/** By the keys of their switches. */
function itemsOf(thing: Thing, runs: Run[], vendor_id: unknown) {
  const { clock, hour } = hourUnitsOf(vendor_id);
  const totals = totalsOf(runs, thing);
  const { seconds, fuel, energy } = totals;
  return {
    total_runhour: { name: `Total Runhour ${clock}`, value: spacedRunTime(seconds) },
    total_fuel_consumed: { name: "Total Fuel Consumed(L)", value: decimals(fuel) },
    fuel_consumption_per_hr: {
      name: `Fuel consumption per hr (Litre/${hour})`,
      value: decimals(perHour(fuel, seconds)),
    },
    total_energy: { name: "Total Energy(kWh)", value: decimals(energy) },
    fuel_consumed_per_unit_kwh: {
      name: "Fuel Consumed Per unit kWh (L/kWh)",
      value: decimals(ratioOf(fuel, energy)),
    },
    energy_generated_per_unit_litre_fuel_consumed: {
      name: "Energy Generated per Unit Litre Fuel Consumed (kWh/L)",
      value: decimals(ratioOf(energy, fuel)),
    },
    load: { name: "Load %", value: loadText(totals) },
  };
}

type ItemKey = keyof ReturnType<typeof itemsOf>;

const fuelItems: ItemKey[] = ["total_runhour", "total_fuel_consumed", "fuel_consumption_per_hr"];

const itemKeys: Record<GeneratorKind, ItemKey[]> = {
  template21: fuelItems,
  template24: ["total_runhour", "total_energy", "load"],
  mechanicalWithFuel: fuelItems,
  mechanical: ["total_runhour"],
  full: [
    ...fuelItems,
    "total_energy",
    "fuel_consumed_per_unit_kwh",
    "energy_generated_per_unit_litre_fuel_consumed",
    "load",
  ],
};

/** Every run of generator sets, also one that still goes on. */
export const generatorRuns: ReportBuilder<Mission[]> = {
  name: "generator runs",
  build(missions, things, { template_id, vendor_id, machine_info, time_format }) {
    const runsOf = runsOfThings(missions);
    return things.map((thing) => {
      const runs = numberedOverPeriod(runsOf(thing.id));
      const kind = generatorKindOf(thing, template_id);
      const hasLoad = hasParameter(thing, "load_percentage");
      const items = itemsOf(thing, runs, vendor_id);
      const summary = itemKeys[kind]
        .filter((key) => key !== "load" || hasLoad)
        .map((key): SummaryItem => ({ ...items[key], switch: key }));
      return {
        thing,
        info: machineInfoOf(thing, machine_info, hoursUnitOf(vendor_id)),
        summary: runs.length > 0 ? summary : [],
        columns: runColumnsOf(kind, hasLoad, vendor_id),
        rows: runs.map(runWriterOf(thing, time_format)),
      };
    });
  },
};
