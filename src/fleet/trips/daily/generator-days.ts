import { sumBy } from "es-toolkit";
import { ratioOf, sumOfKnown } from "@/data/days";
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

/** The load of the runs that measured it, weighted by their time. */
function loadOf(days: readonly ThingDay[]) {
  const runs = days
    .flatMap(({ thing, trips }) => (hasParameter(thing, "load_percentage") ? trips : []))
    .map((run) => ({ seconds: run.sum("calculated_runhour") ?? 0, load: run.avg("load_percentage") ?? 0 }));
  return ratioOf(
    sumBy(runs, ({ seconds, load }) => seconds * load),
    sumBy(runs, ({ seconds }) => seconds),
  );
}

export function generatorSummaryOf(days: readonly ThingDay[]): SummaryItem[] {
  const totals = days.map((day) => totalsOf([day], day.thing));
  const total = (read: (ofDay: Totals) => number | undefined) => sumOfKnown(totals.map(read));
  const [seconds, fuel] = [total((day) => day.seconds), total((day) => day.fuel)];
  const paired = { fuel: total((day) => day.paired.fuel), energy: total((day) => day.paired.energy) };
  const load = loadOf(days);
  return Object.entries({
    "Total Runhour": spacedRunTime(seconds),
    "Total Fuel Consumed": decimals(fuel),
    "Fuel consumption per hr": decimals(perHour(fuel, seconds)),
    "Total Energy": decimals(total((day) => day.energy)),
    "Fuel Consumed Per unit kWh": decimals(ratioOf(paired.fuel, paired.energy)),
    "Energy Generated per Unit Litre Fuel Consumed": decimals(ratioOf(paired.energy, paired.fuel)),
    "Load %": load === undefined ? 0 : decimals(load),
    "Total Fuel Filled": decimals(total((day) => day.filled)),
    "Total Fuel Drained": decimals(total((day) => day.drained)),
  }).map(([name, value]) => ({ name, value }));
}
