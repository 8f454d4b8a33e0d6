import { ratioOf, sumOfKnown } from "@/data/days";
import { generatorDayWriterOf } from "@/data/days/generator-day";
import { decimals, spacedRunTime, withUnit } from "@/data/days/texts";
import { hasParameter, hourlyOf, loadReaderOf, ratioOfBoth, type Totals, totalsOf } from "@/data/days/totals";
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
    .map((run) => {
      const [seconds, load] = [run.sum("calculated_runhour"), run.avg("load_percentage")];
      return { seconds, carried: load === undefined ? undefined : (seconds ?? 0) * load };
    });
  return ratioOfBoth(runs, "carried", "seconds");
}

export function generatorSummaryOf(days: readonly ThingDay[]): SummaryItem[] {
  const totals = days.map((day) => totalsOf([day], day.thing));
  const total = (read: (ofDay: Totals) => number | undefined) => sumOfKnown(totals.map(read));
  const paired = { fuel: total((day) => day.paired.fuel), energy: total((day) => day.paired.energy) };
  const amount = (read: (ofDay: Totals) => number | undefined, unit: string) => withUnit(total(read), unit);
  const seconds = total((day) => day.seconds);
  return Object.entries({
    "Total Runhour": spacedRunTime(seconds),
    "Total Fuel Consumed": amount((day) => day.fuel, "L"),
    "Fuel consumption per hr": withUnit(hourlyOf(totals, "fuel"), "L/Hr"),
    "Total Energy": amount((day) => day.energy, "kWh"),
    "Fuel Consumed Per unit kWh": withUnit(ratioOf(paired.fuel, paired.energy), "L/kWh"),
    "Energy Generated per Unit Litre Fuel Consumed": withUnit(ratioOf(paired.energy, paired.fuel), "kWh/L"),
    "Load %": seconds === 0 ? 0 : decimals(loadOf(days)),
    "Total Fuel Filled": amount((day) => day.filled, "L"),
    "Total Fuel Drained": amount((day) => day.drained, "L"),
  }).map(([name, value]) => ({ name, value }));
}
