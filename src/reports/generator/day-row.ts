import type { Day } from "@/data/days";
import { generatorDayWriterOf } from "@/data/days/generator-day";
import { generatorSumKeys } from "@/data/days/totals";
import { NO_VALUE } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { type Run, runCountOf } from "../figures/runs";
import { hourUnitsOf } from "../figures/texts";
import type { Column } from "../framework/builder";

export const generatorDayKeys = { sums: generatorSumKeys, levels: ["fuel", "enrg"] };

/** Writes the days of one generator set, each with the count of its runs. */
export function dayWriterOf(thing: Thing) {
  const write = generatorDayWriterOf(thing);
  return (day: Day, runs: readonly Run[]) => {
    const row = write(day);
    return Object.assign(row, { trips: row.runhour === NO_VALUE ? NO_VALUE : runCountOf(runs, day) });
  };
}

export type DailyReportRow = ReturnType<ReturnType<typeof dayWriterOf>>;
export type DayField = keyof DailyReportRow;

export function dayColumnsOf(fields: readonly DayField[], vendor_id: unknown): Column[] {
  const { clock, hour } = hourUnitsOf(vendor_id);
  const columns: Record<DayField, Omit<Column, "dataIndex">> = {
    date: { title: "Date" },
    runhour: { title: `Runhour ${clock}`, switch: "runhour" },
    trips: { title: "Total DG Runs", fileTitle: "DG Runs", switch: "total_dg_runs" },
    fuel_cons: { title: "Fuel Consumed (L)", switch: "fuel_consumed" },
    enrg_gen: { title: "Energy Generated (kWh)", switch: "energy_generated" },
    start_energy: { title: "Start Energy (kWh)", switch: "start_energy" },
    end_energy: { title: "End Energy (kWh)", switch: "end_energy" },
    mileage: { title: `Fuel consumption per hr (Litre/${hour})`, switch: "fuel_consumption_per_hr" },
    start_fuel: { title: "Start Fuel (L)", switch: "start_fuel" },
    end_fuel: { title: "End Fuel (L)", switch: "end_fuel" },
    fuel_per_enrg: { title: "Fuel Consumed per unit kWh (L/kWh)", switch: "fuel_consumed_per_unit_kwh" },
    enrg_per_fuel: {
      title: "Energy Generated per unit Litre Fuel Consumed (kWh/L)",
      switch: "energy_generated_per_unit_litre_fuel_consumed",
    },
    load_percentage: { title: "Load Percentage (%)", switch: "load_percentage" },
    fuel_filled: { title: "Fuel Filled (L)", switch: "fuel_filled" },
    fuel_drained: { title: "Fuel Drained (L)", switch: "fuel_drained" },
  };
  return fields.map((dataIndex) => ({ dataIndex, ...columns[dataIndex] }));
}

const fieldsOfCode = new Map<string, DayField[]>([
  ["rnhr", ["runhour"]],
  ["dg_runs", ["trips"]],
  ["fuel_consumption", ["fuel_cons"]],
  ["enrg", ["enrg_gen", "start_energy", "end_energy"]],
  ["fuel_consumption_per_hr", ["mileage"]],
  ["start_fuel", ["start_fuel"]],
  ["end_fuel", ["end_fuel"]],
  ["fuel_consumption_per_enrg", ["fuel_per_enrg"]],
  ["enrg_per_fuel_consumption", ["enrg_per_fuel"]],
  ["load_percentage", ["load_percentage"]],
]);

/** The fields that a plan's codes stand for, in its order, and those that every plan has. */
export const fieldsOfPlan = (codes: readonly string[]): DayField[] => [
  ...codes.flatMap((code) => fieldsOfCode.get(code) ?? []),
  "fuel_filled",
  "fuel_drained",
];
