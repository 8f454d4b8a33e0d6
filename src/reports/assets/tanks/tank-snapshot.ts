import { DASH, decimals } from "@/data/days/texts";
import { litresOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { ThingDataRow } from "@/data/records";
import type { Column, ReportBuilder } from "../../framework/builder";

const columns: Column[] = [
  { dataIndex: "things", title: "Things" },
  { dataIndex: "fuel", title: "Fuel Level (L)", sort: "number" },
];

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
    const rows = tanks.map((tank) => ({
      things: tank.name || DASH,
      fuel: decimals(litresOf(levels.get(tank.id), tank.thing_details?.capacity)),
    }));
    return [{ columns, rows }];
  },
};
