import { sumBy } from "es-toolkit";
import { decimals, runHours, runTime, withUnit } from "@/data/days/texts";
import { isCorvane } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { heading } from "@/kit/report/blocks";
import { lifetimeOf } from "../figures/lifetime";
import { hourUnitsOf } from "../figures/texts";
import { columnsOf, type ReportBuilder } from "../framework/builder";
import { parameterTable, sectionTable } from "../framework/file-blocks";
import { infoOfChoice, type MakeAndKva } from "../framework/make-and-kva";

const columnsFor = (vendor_id: unknown) =>
  columnsOf<ReturnType<typeof rowOf>>({
    dgs: { title: "Things", sort: "text" },
    rnhr: { title: `Runhour ${hourUnitsOf(vendor_id).clock}`, sort: "number" },
    fuel_cons: { title: "Fuel Consumed (L)", sort: "number" },
    enrg: { title: "Energy Generated (kWh)", sort: "number" },
  });

function rowOf(thing: Thing) {
  const { seconds, fuel, energy } = lifetimeOf(thing);
  return {
    dgs: thing.name,
    total_rnhr: seconds,
    rnhr: runTime(seconds),
    fuel_cons: decimals(fuel),
    enrg: decimals(energy),
  };
}

/** All that each generator set has done so far. The list of things says it. */
export const generatorLifetimes: ReportBuilder<undefined, MakeAndKva> = {
  name: "generator lifetimes",
  build(_nothing, things, { choice, vendor_id, isFile }) {
    const rows = things.map(rowOf);
    // Of the figures as they are shown, so that the columns add up.
    const total = (key: "total_rnhr" | "fuel_cons" | "enrg") => sumBy(rows, (row) => Number(row[key]) || 0);
    const summary = [
      { name: "Total Runhour", value: runHours(total("total_rnhr"), isCorvane(vendor_id) ? "SMU" : "hrs") },
      {
        name: isFile ? "Total Fuel Consumption" : "Total Fuel consumed",
        value: withUnit(total("fuel_cons"), "L"),
      },
      { name: "Total Energy Generated", value: withUnit(total("enrg"), "kWh") },
    ];
    return [{ info: infoOfChoice(choice), summary, columns: columnsFor(vendor_id), rows }];
  },
  blocks: (sections) =>
    sections.flatMap((section) => [
      heading(["", "Insights"], { size: 12 }),
      parameterTable(section.summary!),
      heading("Detailed data", { size: 12, newPage: true }),
      sectionTable(section),
    ]),
};
