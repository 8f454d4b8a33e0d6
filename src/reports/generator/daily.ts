import { type Day, type DayRows, daysOfThings, ratioOf } from "@/data/days";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { hasParameter, measuresEnergy, measuresFuel, perHour, totalsOf } from "@/data/days/totals";
import { hoursUnitOf } from "@/data/generator-figures";
import type { Mission, Thing } from "@/data/records";
import { type GeneratorKind, generatorKindOf } from "../figures/generator-kind";
import { machineInfoOf } from "../figures/machine-info";
import { type Run, runsOfPeriod, runsOfThings, starNoteOf } from "../figures/runs";
import { hourUnitsOf, loadText } from "../figures/texts";
import type { Context, ReportBuilder, SummaryItem } from "../framework/builder";
import { type DayField, dayColumnsOf, dayWriterOf, fieldsOfPlan } from "./day-row";

export interface DailyData {
  days: DayRows;
  missions: Mission[];
}

/** Summary items by the codes that plans have for them. */
interface Layout {
  summary: string[];
  fields: DayField[];
}

const fuelSummary = ["rnhr", "fuel_consumption", "fuel_consumption_per_hr", "fuel_filled", "fuel_theft"];
const fuelFields: DayField[] = ["date", "runhour", "trips", "fuel_cons", "mileage", "start_fuel", "end_fuel"];

const layoutsOf = ({ summary, details }: Context["plan"]): Record<GeneratorKind, Layout> => ({
  template21: { summary: fuelSummary, fields: fuelFields },
  template24: {
    summary: ["rnhr", "enrg", "load_percentage", "fuel_filled", "fuel_theft"],
    fields: [
      "date",
      "runhour",
      "trips",
      "enrg_gen",
      "start_energy",
      "end_energy",
      "start_fuel",
      "end_fuel",
      "load_percentage",
    ],
  },
  mechanicalWithFuel: { summary: fuelSummary, fields: [...fuelFields, "fuel_filled", "fuel_drained"] },
  mechanical: { summary: ["rnhr"], fields: ["date", "runhour"] },
  full: { summary, fields: details.length > 0 ? ["date", ...fieldsOfPlan(details)] : [] },
});

function summaryByCode(thing: Thing, days: Day[], runs: Run[], vendor_id: unknown) {
  const { clock, hour } = hourUnitsOf(vendor_id);
  const { seconds, paired, filled, drained, ...totals } = totalsOf(days, thing);
  const fuel = measuresFuel(thing) ? totals.fuel : undefined;
  const energy = measuresEnergy(thing) ? totals.energy : undefined;
  const item = (key: string, name: string, value: string | number): SummaryItem => ({
    name,
    value,
    switch: key,
  });
  return new Map(
    Object.entries({
      rnhr: item("total_runhour", `Total Runhour ${clock}`, spacedRunTime(seconds)),
      enrg: item("total_energy", "Total Energy (kWh)", decimals(energy)),
      fuel_consumption: item("total_fuel_consumed", "Total Fuel Consumed(L)", decimals(fuel)),
      fuel_consumption_per_hr: item(
        "fuel_consumption_per_hr",
        `Fuel consumption per hr(L/${hour})`,
        decimals(perHour(fuel, seconds)),
      ),
      fuel_consumed_per_unit_kWh: item(
        "fuel_consumed_per_unit_kwh",
        "Fuel Consumed Per unit kWh (L/kWh)",
        decimals(ratioOf(paired.fuel, paired.energy)),
      ),
      energy_generated_per_unit_fuel_consumption: item(
        "energy_generated_per_unit_litre_fuel_consumption",
        "Energy Generated per Unit Litre Fuel Consumed (kWh/L)",
        decimals(ratioOf(paired.energy, paired.fuel)),
      ),
      load_percentage: item("load", "Load %", loadText(totalsOf(runs, thing))),
      fuel_filled: item("total_fuel_filled", "Total Fuel Filled (L)", decimals(filled)),
      fuel_theft: item("total_fuel_drained", "Total Fuel Drained (L)", decimals(drained)),
    }),
  );
}

export const generatorDays: ReportBuilder<DailyData> = {
  name: "generator days",
  build(data, things, { range, plan, template_id, vendor_id, machine_info }) {
    const daysOf = daysOfThings(data.days, range);
    const runsOf = runsOfThings(data.missions);
    const layouts = layoutsOf(plan);
    return things.map((thing) => {
      const days = daysOf(thing.id);
      const runs = runsOfPeriod(runsOf(thing.id), range, days);
      const layout = layouts[generatorKindOf(thing, template_id)];
      const fields = layout.fields.filter(
        (field) => field !== "load_percentage" || hasParameter(thing, field),
      );
      const items = summaryByCode(thing, days, runs, vendor_id);
      const rowOf = dayWriterOf(thing);
      const rows = days.map((day) => rowOf(day, runs));
      return {
        thing,
        info: machineInfoOf(thing, machine_info, hoursUnitOf(vendor_id)),
        summary: layout.summary.flatMap((code) => items.get(code) ?? []),
        columns: dayColumnsOf(fields, vendor_id),
        rows,
        note: fields.includes("trips") ? starNoteOf(rows.map(({ trips }) => trips)) : undefined,
        noteSwitch: "total_dg_runs",
      };
    });
  },
};
