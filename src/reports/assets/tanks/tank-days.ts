import { type Day, type DayRows, daysOfThings, litresAt } from "@/data/days";
import { decimals } from "@/data/days/texts";
import type { Thing } from "@/data/records";
import { unlessZero } from "../../figures/texts";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

export const tankDayKeys = { sums: ["fuel_filled", "fuel_consumption"], levels: ["fuel"] };

const columns = columnsOf<ReturnType<typeof rowOf>>({
  date: "Date",
  start_fuel: "Start Fuel Level (L)",
  fuel_cons: "Fuel Dispensed (L)",
  remaining_fuel: "End Fuel Level (L)",
  fuel_filled: "Fuel Filled (L)",
});

function rowOf({ date, hasData, values }: Day, tank: Thing, isFile: boolean) {
  const level = (percent: number | undefined) => decimals(hasData ? litresAt(percent, tank) : undefined);
  return {
    date,
    // A sensor that is only starting sends 0.
    start_fuel: level(values.first("fuel") || undefined),
    fuel_cons: decimals(unlessZero(values.sum("fuel_consumption"), isFile)),
    remaining_fuel: level(unlessZero(values.last("fuel"), isFile)),
    fuel_filled: decimals(values.sum("fuel_filled")),
  };
}

function capacityLineOf({ thing_details }: Thing) {
  const capacity = thing_details?.capacity;
  return `Fuel tank capacity - ${capacity ? `${capacity} L` : "NA"}`;
}

/** The days of fuel tanks: on screen all of the period, in a file those with data. */
export const tankDays: ReportBuilder<DayRows> = {
  name: "tank days",
  build(rows, tanks, { range, isFile }) {
    const daysOf = daysOfThings(rows, range, { everyDay: !isFile });
    return tanks.map((tank) => ({
      thing: tank,
      info: [capacityLineOf(tank)],
      columns,
      rows: daysOf(tank.id).map((day) => rowOf(day, tank, isFile)),
    }));
  },
};
