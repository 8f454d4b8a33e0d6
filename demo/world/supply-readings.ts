import { HOUR } from "./calendar";
import type { Generator } from "./generator";
import { round } from "./noise";
import { forEachPhase, lines, readingsOf, unrest, type Moment, type Reading } from "./readings";

type GeneratorMoment = Moment<Generator>;

const { reading, summed, counter } = readingsOf<Generator>();

/** The site takes from the mains what its generator could carry, as long as there are mains. */
const siteLoad = (machine: Generator) => machine.power * 0.45;
const supplied = (machine: Generator, from: number, upto: number) =>
  (upto - from - machine.schedule.ran(from, upto)) / HOUR;
const drawn = (machine: Generator, from: number, upto: number) =>
  siteLoad(machine) * supplied(machine, from, upto);

/** The generator runs because the mains are gone. */
const mains = (key: string, name: string, unit: string, at: (moment: GeneratorMoment) => number) =>
  reading(key, name, unit, (moment) => (moment.run ? 0 : round(at(moment))));

const byPhase = forEachPhase(mains);

const voltage = (moment: GeneratorMoment, phase = 0) => 228 + 4 * unrest(moment, 21 + phase);
const power = (moment: GeneratorMoment) => siteLoad(moment.machine) * (1 + 0.1 * unrest(moment, 25));

export const mainsReadings: Reading<Generator>[] = [
  mains("mvol", "Mains L-N Voltage", "V", (moment) => voltage(moment)),
  ...byPhase("mvol_", "Mains L-N Voltage", "V", voltage),
  mains("mvolt_p", "Mains L-L Voltage", "V", (moment) => voltage(moment) * Math.sqrt(3)),
  ...byPhase(
    "mvol_",
    "Mains L-L Voltage",
    "V",
    (moment, phase) => voltage(moment, phase) * Math.sqrt(3),
    lines,
  ),
  mains("mt_power", "Mains Active Power", "kW", power),
  ...byPhase(
    "mpow_",
    "Mains Active Power",
    "kW",
    (moment, phase) => (power(moment) / 3) * (1.02 - phase / 50),
  ),
  mains("ma_power", "Mains Apparent Power", "kVA", (moment) => power(moment) / 0.92),
  mains("mr_power", "Mains Reactive Power", "kVAr", (moment) => power(moment) * 0.42),
  mains("mt_pf", "Mains Power Factor", "", (moment) => 0.92 + 0.01 * unrest(moment, 26)),
  mains("mfreq", "Mains Frequency", "Hz", (moment) => 50 + 0.08 * unrest(moment, 27)),
  counter("mt_energy", "Mains Active Energy", "kWh", drawn),
  counter(
    "ma_energy",
    "Mains Apparent Energy",
    "kVAh",
    (machine, from, upto) => drawn(machine, from, upto) / 0.92,
  ),
  counter(
    "mr_energy",
    "Mains Reactive Energy",
    "kVArh",
    (machine, from, upto) => drawn(machine, from, upto) * 0.42,
  ),
  summed("calculated_mains_energy", "Mains Energy", "kWh", drawn),
];

/** The pages of cell towers read hours, all others seconds. */
export const mainsHours = counter("mrun_hr", "Mains Runhour", "Hrs", supplied);
export const mainsSeconds = counter(
  "mrun_hr",
  "Mains Runhour",
  "s",
  (machine, from, upto) => supplied(machine, from, upto) * HOUR,
);

/** The batteries and the cabin of a cell tower. */
export const towerReadings: Reading<Generator>[] = [
  reading("bts_vbat1", "BTS Battery 1 Voltage", "V", (moment) =>
    round((moment.run ? 54.2 : 51.4) + unrest(moment, 31)),
  ),
  reading("bts_vbat2", "BTS Battery 2 Voltage", "V", (moment) =>
    round((moment.run ? 54 : 51.1) + unrest(moment, 32)),
  ),
  reading("bts_load", "BTS Load Current", "A", (moment) => round(38 + 5 * unrest(moment, 33))),
  reading("rm_temp", "Room Temperature", "°C", (moment) => round(27 + 2 * unrest(moment, 34), 1)),
  reading("fan_cur", "Fan Current", "A", (moment) => round(3.2 + 0.3 * unrest(moment, 35))),
];
