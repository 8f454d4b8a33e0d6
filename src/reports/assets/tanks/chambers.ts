import { sumBy, uniq } from "es-toolkit";
import type { Values } from "@/data/days";
import { decimals } from "@/data/days/texts";
import { parameterOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { getFuelChamberKeys } from "@/data/things/select";
import { columnsOf } from "../../framework/builder";

/** One chamber of a tanker truck, with the keys under which the platform keeps its figures. */
export interface Chamber {
  name: string;
  level: string;
  filled: string;
  dispensed: string;
  /** Among the truck's details. */
  capacity: string;
}

export const chambersOf = (truck: Thing): Chamber[] =>
  getFuelChamberKeys(truck).map((level) => {
    const tag = level.replace("fuel_", "");
    return {
      name: parameterOf(truck, level)?.name ?? level,
      level,
      filled: `fuel_filled_${tag}`,
      dispensed: `fuel_dispensed_${tag}`,
      capacity: `capacity_${tag}`,
    };
  });

/** What the days of these trucks are asked for. The run switch needs the run time to choose by. */
export function chamberKeysOf(trucks: readonly Thing[], onlyRunDays: boolean) {
  const chambers = trucks.flatMap(chambersOf);
  const flows = uniq(chambers.flatMap(({ filled, dispensed }) => [filled, dispensed]));
  return {
    sums: onlyRunDays ? [...flows, "calculated_runhour"] : flows,
    levels: uniq(chambers.map(({ level }) => level)),
  };
}

/** The litres of one day, over all chambers. */
export const flowsOf = (values: Values, chambers: readonly Chamber[]) => ({
  filled: sumBy(chambers, ({ filled }) => values.sum(filled) ?? 0),
  dispensed: sumBy(chambers, ({ dispensed }) => values.sum(dispensed) ?? 0),
});

/** In a PDF the day of a truck with up to five chambers stays on one line. */
export const columnsPerPage = 15;

export const flowTotalCells = ({ filled, dispensed }: ReturnType<typeof flowsOf>) => ({
  total_fuel_filled: decimals(filled),
  total_fuel_dispensed: decimals(dispensed),
});

export const flowTotalColumns = columnsOf<ReturnType<typeof flowTotalCells>>({
  total_fuel_filled: "Total Fuel Filled (L)",
  total_fuel_dispensed: "Total Fuel Dispensed (L)",
});
