import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { Instrument, measured, meterOf, type Course } from "./instrument";
import { random, round } from "./noise";
import { measure, readingsOf, unrest, type Moment, type Reading } from "./readings";

const { reading, state } = readingsOf<Instrument>();

const level: Course = {
  key: "water_level",
  name: "Water Level",
  unit: "m",
  mean: 3.4,
  daily: 0.5,
  sway: 0.3,
};

const inlet = (number: number): Reading<Instrument>[] => {
  const flow: Course = {
    key: `flow_rate_${number}`,
    name: `Flow Meter ${number}`,
    unit: "m<sup>3</sup>/hr",
    mean: 30 + 12 * number,
    daily: 9,
    peak: 8,
    sway: 6,
  };
  return [
    measured(flow),
    meterOf(flow, `totalized_flow_${number}`, `Totalized Flow ${number}`, "m<sup>3</sup>"),
  ];
};

/** Pumps rest for a quarter of each three hours. */
const pump = (number: number): Reading<Instrument>[] => {
  const isOn = ({ machine, time }: Moment<Instrument>) =>
    (time / (3 * HOUR) + random(machine.place.id, number, 7)) % 1 < 0.75;
  const current = (moment: Moment<Instrument>) =>
    isOn(moment) ? round(13 + 3 * number + 2 * unrest(moment, number)) : 0;
  return [
    reading(`motor_current_${number}`, `Motor ${number}`, "A", current),
    state(`motor_status_${number}`, `Motor ${number} Status`, (moment) => (isOn(moment) ? "On" : "Off")),
  ];
};

const sensor = reading("level_sensor", "Level Sensor", "m", ({ machine, time }) =>
  round(machine.at(level, time)),
);
const readings = [measured(level), sensor, ...[1, 2, 3].flatMap(inlet), ...[1, 2].flatMap(pump)];

export const makeWaterStation = (place: Place): Made => ({
  details: () => ({ make: "selkirk", model: "W2", serial_no: `WS${place.id}` }),
  behaviour: measure(new Instrument(place), readings),
});
