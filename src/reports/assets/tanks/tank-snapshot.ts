import { litresAt } from "@/data/days";
import { DASH, decimals } from "@/data/days/texts";
import { numberOf } from "@/data/lenient";
import type { Thing, ThingDataRow } from "@/data/records";
import { columnsOf, type ReportBuilder } from "../../framework/builder";

const columns = columnsOf<ReturnType<typeof rowOf>>({
  things: "Things",
  fuel: { title: "Fuel Level (L)", sort: "number" },
});

const rowOf = (tank: Thing, percent: number | undefined) => ({
  things: tank.name || DASH,
  fuel: decimals(litresAt(percent, tank)),
});

/** Per cent, by tank. A 0 is what a sensor sends that has no reading. */
function lastLevelsOf(readings: readonly ThingDataRow[]): Map<number, number> {
  const levels = new Map<number, number>();
  for (const { thing_id, parameter_values } of [...readings].sort((one, other) => other.time - one.time)) {
    const level = numberOf(parameter_values.fuel);
    if (level && !levels.has(thing_id)) levels.set(thing_id, level);
  }
  return levels;
}

/** What every tank held in one minute. */
export const tankSnapshot: ReportBuilder<ThingDataRow[]> = {
  name: "tank snapshot",
  build(readings, tanks) {
    const levels = lastLevelsOf(readings);
    return [{ columns, rows: tanks.map((tank) => rowOf(tank, levels.get(tank.id))) }];
  },
};
