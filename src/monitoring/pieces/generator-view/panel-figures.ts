import type { ThingsDigest } from "@/data/digest";
import {
  estimatedSecondsOf,
  figureText,
  fillChangeText,
  fuelLevelOf,
  hoursText,
  lastFillOf,
  litresOf,
  NO_VALUE,
  unitOf,
} from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import type { Mission, Thing } from "@/data/records";
import { formatTime } from "@/data/time";
import type { CardFigure } from "../panel-card/card-data";

export function fuelFiguresOf(thing: Thing, row: LatestRow, missions: readonly Mission[], hours: string) {
  const level = fuelLevelOf(row.data, thing, "sensor");
  const capacity = thing.thing_details?.capacity;
  const fill = lastFillOf(thing);
  const filledAt = fill.at ? formatTime(fill.at, "DD MMM YYYY, HH:mm") : NO_VALUE;
  const change = fillChangeText(fill);
  return {
    level,
    capacity,
    estimate: hoursText(estimatedSecondsOf(missions, litresOf(level, capacity)), hours),
    filled: figureText(fill.litres, "L"),
    fillNote: `(Filled on ${[filledAt, change].filter(Boolean).join(", ")})`,
  };
}

const names = {
  vbat: "Battery Voltage",
  temp: "Coolant Temperature",
  press: "Lube Oil Pressure",
  hz: "Frequency",
  volt: "Voltage",
  rpm: "Engine Speed",
};

/** The newest readings that say how a generator is. */
export const panelReadings = ({ data }: LatestRow, { param_data }: ThingsDigest): CardFigure[] =>
  Object.entries(names).map(([key, name]) => ({
    key,
    name,
    value: figureText(data[key], unitOf(param_data, key)),
  }));
