import { DAY, HOUR, MINUTE } from "./calendar";
import type { Instrument } from "./instrument";
import { between, random } from "./noise";
import { readingsOf } from "./readings";

/** Seconds of a span in which a metered supply was down: on most days once, for up to three hours. */
function downtime({ place: { id } }: Instrument, from: number, upto: number): number {
  let seconds = 0;
  for (let day = Math.floor(from / DAY); day * DAY < upto; day++) {
    if (random(id, day, 91) < 0.35) continue;
    const start = Math.floor(day * DAY + between(0, 21 * HOUR, id, day, 92));
    const end = start + Math.floor(between(10 * MINUTE, 3 * HOUR, id, day, 93));
    seconds += Math.max(0, Math.min(end, upto) - Math.max(start, from));
  }
  return seconds;
}

const { reading, summed } = readingsOf<Instrument>();

export const supplyReadings = [
  reading("avl_st", "Availability", "", ({ machine, time }) => 1 - downtime(machine, time, time + 1)),
  summed(
    "calculated_avl",
    "Available Time",
    "s",
    (machine, from, upto) => upto - from - downtime(machine, from, upto),
  ),
];
