import { compact } from "es-toolkit";
import { type Day, daysOfThings, ratioOf, type Values } from "@/data/days";
import { withUnit } from "@/data/days/texts";
import { perHour, totalsOf } from "@/data/days/totals";
import { energyKeyOf, hoursUnitOf } from "@/data/generator-figures";
import type { Thing, ThingDataRow } from "@/data/records";
import { type Block, figures, graph, heading, lines } from "@/kit/report/blocks";
import type { ChartData } from "@/kit/report/description";
import { type GeneratorKind, generatorKindOf } from "../figures/generator-kind";
import { infoLinesOf, machineInfoOf } from "../figures/machine-info";
import { hourUnitsOf } from "../figures/texts";
import type { Context, ReportBuilder, Section } from "../framework/builder";
import {
  combinedChart,
  type DayPoint,
  energyTrend,
  fuelTrend,
  hoursAndMinutes,
  runTrend,
  trendChart,
} from "./critical-charts";

export interface CriticalSection extends Section {
  /** Each quantity day by day, with the period's total. */
  trends: { name: string; value: string; chart: ChartData }[];
  kpis: { name: string; value: string }[];
  combined: ChartData;
}

export const criticalKeys = ["calculated_runhour", "enrg", "calculated_energy", "fuel_consumption"];

const withFuel: GeneratorKind[] = ["template21", "mechanicalWithFuel", "full"];
const withEnergy: GeneratorKind[] = ["template24", "full"];

function sectionOf(thing: Thing, days: Day[], context: Context): CriticalSection {
  const { vendor_id, template_id, machine_info, isFile } = context;
  const kind = generatorKindOf(thing, template_id);
  const [hasFuel, hasEnergy] = [withFuel.includes(kind), withEnergy.includes(kind)];
  const [hoursUnit, energyKey] = [hoursUnitOf(vendor_id), energyKeyOf(thing)];
  const { seconds, fuel, energy, paired } = totalsOf(days, thing);
  const daily = (read: (values: Values) => number | undefined) =>
    days.map(({ day, values }): DayPoint => [day * 1000, read(values) ?? null]);
  const sums = (key: string) => daily((values) => values.sum(key));
  const perLitre = daily((values) => ratioOf(values.sum(energyKey) ?? 0, values.sum("fuel_consumption")));

  const quantities = compact([
    {
      word: "Runhour",
      name: "Runhour",
      value: hoursAndMinutes(seconds, hoursUnit),
      trend: runTrend(sums("calculated_runhour"), hoursUnit),
    },
    hasFuel && {
      word: "Fuel",
      name: isFile ? "Fuel consumption" : "Fuel Consumption",
      value: withUnit(fuel, "L"),
      trend: fuelTrend(sums("fuel_consumption"), "L"),
    },
    hasEnergy && {
      word: "Energy",
      name: "Energy Generation",
      value: withUnit(energy, "kWh"),
      trend: energyTrend(sums(energyKey), "kWh"),
    },
  ]);
  const efficiency = kind === "full" && {
    name: "Energy Generation per unit Fuel",
    value: withUnit(ratioOf(paired.energy, paired.fuel), "kWh/L"),
    trend: energyTrend(perLitre, "kWh/L"),
  };
  return {
    thing,
    info: machineInfoOf(thing, machine_info, hoursUnit),
    trends: compact([...quantities, efficiency]).map(({ name, value, trend }) => ({
      name,
      value,
      chart: trendChart(trend),
    })),
    kpis: compact([
      hasEnergy && {
        name: "Average Energy Generation per Hour",
        value: withUnit(perHour(energy, seconds), "kWh"),
      },
      hasFuel && {
        name: "Fuel Consumption per Hour",
        value: withUnit(perHour(fuel, seconds), `L/${hourUnitsOf(vendor_id).hour}`),
      },
      kind === "full" && {
        name: "Fuel Consumed per Unit Load",
        value: withUnit(ratioOf(paired.fuel, paired.energy), "L/kWh"),
      },
    ]),
    combined: combinedChart(
      quantities.map(({ word }) => word).join(" vs "),
      quantities.map(({ trend }) => trend),
    ),
    columns: [],
    rows: [],
  };
}

/** Two pages for each thing. On the first one the title takes the room that the band of figures needs. */
function blocksOf({ thing, info, trends, kpis, combined }: CriticalSection, place: number): Block[] {
  const band = kpis.length > 0 ? [figures(kpis)] : [];
  const nextPage = lines([""], { newPage: true });
  return [
    heading(["", thing!.name], { isMajor: true, size: 16, newPage: place > 0 }),
    lines(infoLinesOf(info!)),
    ...trends.map(({ chart, ...caption }) => graph(chart, { width: "half", height: 34, caption })),
    ...(place === 0 ? [nextPage, ...band] : [...band, nextPage]),
    graph(combined, { height: 80 }),
  ];
}

/** How run time, fuel and energy of a generator set went day by day. */
export const generatorTrends: ReportBuilder<ThingDataRow[], unknown, CriticalSection> = {
  name: "generator trends",
  build(sums, things, context) {
    const daysOf = daysOfThings({ sums }, context.range, { everyDay: true, oldestFirst: true });
    return things.map((thing) => sectionOf(thing, daysOf(thing.id), context));
  },
  blocks: (sections) => sections.flatMap(blocksOf),
};
