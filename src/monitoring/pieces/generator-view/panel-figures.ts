import type { ThingsDigest } from "@/data/digest";
import {
  estimatedSecondsOf,
  figureText,
  fillChangeText,
  fuelLevelOf,
  hoursText,
  knownParameters,
  lastFillOf,
  litresOf,
  NO_VALUE,
  unitOf,
} from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import type { Mission, Thing } from "@/data/records";
import type { CardFigure } from "../panel-card/card-data";
import { momentText } from "./clock";
import type { TankOptions } from "./options";
import type { SectionProps } from "./section-props";

interface Subject extends Pick<SectionProps, "thing" | "units" | "clock"> {
  row: LatestRow;
  options: TankOptions;
}

export function fuelFiguresOf({ thing, row, units, clock, options }: Subject, missions: readonly Mission[]) {
  const level = fuelLevelOf(row.data, thing, options.level);
  const capacity = thing.thing_details?.capacity;
  const seconds = estimatedSecondsOf(missions, litresOf(level, capacity), options.estimate === "all runs");
  const fill = lastFillOf(thing);
  const filledAt = fill.at ? momentText(clock, fill.at) : NO_VALUE;
  const change = options.isPlain ? "" : fillChangeText(fill);
  return {
    level,
    capacity,
    estimate: hoursText(seconds, units.hours),
    filled: options.isFillUnrounded && fill.litres ? `${fill.litres} L` : figureText(fill.litres, "L"),
    fillNote: `(Filled on ${[filledAt, change].filter(Boolean).join(", ")})`,
  };
}

/** The newest readings that say how a machine is. */
export function panelReadings(
  names: Record<string, string>,
  thing: Thing,
  { data }: LatestRow,
  digest: ThingsDigest,
): CardFigure[] {
  const parameters = knownParameters(thing, digest);
  return Object.entries(names).map(([key, name]) => ({
    key,
    name,
    value: figureText(data[key], unitOf(parameters, key)),
  }));
}
