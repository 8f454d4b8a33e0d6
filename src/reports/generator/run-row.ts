import { litresAt, ratioOf } from "@/data/days";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { perHour } from "@/data/days/totals";
import { energyKeyOf } from "@/data/generator-figures";
import type { Thing, TimeFormat } from "@/data/records";
import type { GeneratorKind } from "../figures/generator-kind";
import { type NumberedRun, offTime, onTime } from "../figures/runs";
import { hourUnitsOf } from "../figures/texts";
import type { Column } from "../framework/builder";

/** Writes the runs of one generator set. */
export function runWriterOf(thing: Thing, time_format: TimeFormat) {
  const energyKey = energyKeyOf(thing);
  return (run: NumberedRun) => {
    const { values } = run;
    const seconds = values.sum("calculated_runhour") || undefined;
    const fuel = values.sum("fuel_consumption");
    // A meter that hasn't moved says nothing about the run.
    const energy = energyKey === "enrg" ? values.sum(energyKey) || undefined : values.sum(energyKey);
    return {
      date: run.date,
      dg_run: `DG Run-${run.number}`,
      on_time: onTime(run, time_format),
      off_time: offTime(run, time_format),
      runhour: spacedRunTime(seconds),
      start_fuel: decimals(litresAt(values.first("fuel"), thing)),
      fuel_consumed: decimals(fuel),
      endFuel: decimals(litresAt(values.last("fuel"), thing)),
      fuelperhr: decimals(perHour(fuel, seconds)),
      energy: decimals(energy),
      fuelperenrg: decimals(ratioOf(fuel, energy)),
      loadperlitr: decimals(ratioOf(energy, fuel)),
      loadPercent: decimals(values.avg("load_percentage")),
    };
  };
}

export type RunReportRow = ReturnType<ReturnType<typeof runWriterOf>>;
type RunField = keyof RunReportRow;

const timeFields: RunField[] = ["date", "dg_run", "on_time", "off_time", "runhour"];
const fuelFields: RunField[] = [...timeFields, "start_fuel", "fuel_consumed", "endFuel", "fuelperhr"];

const fieldsOf = (hasLoad: boolean): Record<GeneratorKind, RunField[]> => ({
  template21: fuelFields,
  template24: [...timeFields, "start_fuel", "endFuel", "energy", "loadPercent"],
  mechanicalWithFuel: fuelFields,
  mechanical: timeFields,
  full: [...fuelFields, "energy", "fuelperenrg", "loadperlitr", ...(hasLoad ? ["loadPercent" as const] : [])],
});

export function runColumnsOf(kind: GeneratorKind, hasLoad: boolean, vendor_id: unknown): Column[] {
  const { clock, hour } = hourUnitsOf(vendor_id);
  const columns: Record<RunField, Omit<Column, "dataIndex">> = {
    date: { title: "Date" },
    dg_run: { title: "DG Runs" },
    on_time: { title: "On Time", switch: "on_time" },
    off_time: { title: "Off Time", switch: "off_time" },
    runhour: { title: `Runhour ${clock}`, switch: "runhour" },
    start_fuel: { title: "Start Fuel (Litres)", switch: "start_fuel" },
    fuel_consumed: { title: "Fuel Consumed (Litres)", switch: "fuel_consumed" },
    endFuel: { title: "End Fuel (Litres)", switch: "end_fuel" },
    fuelperhr: {
      title: `Fuel consumption per ${kind === "full" ? "Hr" : "hr"} (L/${hour})`,
      switch: "fuel_consumption_per_hr",
    },
    energy: { title: "Energy Generated (kWh)", switch: "energy_generated" },
    fuelperenrg: { title: "Fuel Consumed per unit kWh (L/kWh)", switch: "fuel_consumed_per_unit_kwh" },
    loadperlitr: {
      title: "Energy Generated per unit Litre fuel consumption (kWh/L)",
      switch: "energy_generated_per_unit_litre_fuel_consumption",
    },
    loadPercent: { title: kind === "template24" ? "Load (%)" : "Load %", switch: "load" },
  };
  return fieldsOf(hasLoad)[kind].map((dataIndex) => ({ dataIndex, ...columns[dataIndex] }));
}
