import { groupBy } from "es-toolkit";
import { totalOf } from "@/data/days/totals";
import { dayChartOf } from "../day-chart";
import { ELECTRIC, GENERATOR } from "../kinds";
import type { Sheet } from "../sheet";
import { generatorRowOf, generatorSummaryOf } from "./generator-days";
import { type DailyInput, thingDaysOf } from "./thing-days";
import { vehicleRowOf, vehicleSummaryOf } from "./vehicle-days";

export function daySheetOf(input: DailyInput): Sheet {
  const { category } = input;
  const hasFuel = category !== ELECTRIC;
  const days = thingDaysOf(input);
  const points = Object.values(groupBy(days, ({ date }) => date))
    .map((ofAll) => ({
      time: ofAll[0]!.day,
      runhour: totalOf(ofAll, "calculated_runhour"),
      distance_travelled: totalOf(ofAll, "distance_travelled"),
      fuel_consumed: totalOf(ofAll, "fuel_consumption"),
    }))
    .reverse();
  const chart = dayChartOf(points, category, hasFuel);
  if (days.length === 0) return { rows: [], summary: [], chart };
  return category === GENERATOR
    ? { rows: days.map(generatorRowOf), summary: generatorSummaryOf(days), chart }
    : { rows: days.map(vehicleRowOf), summary: vehicleSummaryOf(days, hasFuel), chart };
}
