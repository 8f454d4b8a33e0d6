import { sumBy } from "es-toolkit";
import { ratioOf, type Values } from "@/data/days";
import { generatorDayWriterOf } from "@/data/days/generator-day";
import { decimals, spacedRunTime } from "@/data/days/texts";
import { hasParameter, loadReaderOf, perHour, type Totals, totalsOf } from "@/data/days/totals";
import { NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { ReportRecord } from "@/kit/report/description";
import type { SummaryItem } from "../sheet";
import type { ThingDay } from "./thing-days";

export function generatorRowOf(day: ThingDay): ReportRecord {
  const { thing, trips, values } = day;
  const cells = generatorDayWriterOf(thing)(day);
  const hasTank = numberOf(thing.thing_details?.capacity) > 0;
  return {
    ...cells,
    ...(!hasTank && { start_energy: NO_VALUE, end_energy: NO_VALUE }),
    thing_name: thing.name,
    trips: cells.runhour === NO_VALUE ? NO_VALUE : trips.length,
    load_percentage: decimals(loadReaderOf(thing)(values)),
  };
}

/** The load of all runs of those that measure it, weighted by their time. */
function loadOf(days: readonly ThingDay[]) {
  const runs = days.flatMap(({ thing, trips }) => (hasParameter(thing, "load_percentage") ? trips : []));
  const secondsOf = (run: Values) => run.sum("calculated_runhour") ?? 0;
  const carried = sumBy(runs, (run) => secondsOf(run) * (run.avg("load_percentage") ?? 0));
  return ratioOf(carried, sumBy(runs, secondsOf));
}

export function generatorSummaryOf(days: readonly ThingDay[]): SummaryItem[] {
  const totals = days.map((day) => totalsOf([day], day.thing));
  const total = (read: (ofDay: Totals) => number) => sumBy(totals, read);
  const [seconds, fuel] = [total((day) => day.seconds), total((day) => day.fuel)];
  const paired = { fuel: total((day) => day.paired.fuel), energy: total((day) => day.paired.energy) };
  const amount = (read: (ofDay: Totals) => number) => decimals(total(read));
  const load = loadOf(days);
  return Object.entries({
    "Total Runhour": spacedRunTime(seconds),
    "Total Fuel Consumed": decimals(fuel),
    "Fuel consumption per hr": decimals(perHour(fuel, seconds)),
    "Total Energy": amount((day) => day.energy),
    "Fuel Consumed Per unit kWh": decimals(ratioOf(paired.fuel, paired.energy)),
    "Energy Generated per Unit Litre Fuel Consumed": decimals(ratioOf(paired.energy, paired.fuel)),
    "Load %": load === undefined ? 0 : decimals(load),
    "Total Fuel Filled": amount((day) => day.filled),
    "Total Fuel Drained": amount((day) => day.drained),
  }).map(([name, value]) => ({ name, value }));
}
