import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { positionReadings, runReadings, type Running } from "./common-readings";
import { planGenerator } from "./generator-plans";
import { meterDetails } from "./meters";
import { choose } from "./noise";
import {
  forEachPhase,
  lines,
  measure,
  phases,
  readingsOf,
  unrest,
  type Moment,
  type Reading,
} from "./readings";
import { Schedule } from "./schedule";

/** An electrical machine that works in shifts. */
interface ElectricMachine extends Running {
  energy(from: number, upto: number): number;
}

const { running, summed, counter } = readingsOf<ElectricMachine>();
const MACHINE_POWER = 45;
const POWER_FACTOR = 0.87;
/** Reactive power for each kilowatt. */
const REACTIVE = 0.57;

type MachineMoment = Moment<ElectricMachine>;

const byPhase = forEachPhase(running);
const share = (phase: number) => [1.03, 0.98, 0.99][phase]!;
const power = ({ load }: MachineMoment) => MACHINE_POWER * load;
const voltage = (moment: MachineMoment, phase = 0) => 230 + 2 * unrest(moment, 1 + 3 * phase);
const lineVoltage = (moment: MachineMoment, phase = 0) => voltage(moment, phase) * Math.sqrt(3);
const powerFactor = (moment: MachineMoment, phase = 0) => POWER_FACTOR + 0.02 * unrest(moment, 2 + 3 * phase);
const energyTimes = (factor: number) => (machine: ElectricMachine, from: number, upto: number) =>
  factor * machine.energy(from, upto);

const machineReadings: Reading<ElectricMachine>[] = [
  ...runReadings<ElectricMachine>(),
  running("mt_power", "Active Power", "kW", power),
  ...byPhase("mpow_", "Active Power", "kW", (moment, phase) => (power(moment) / 3) * share(phase)),
  running("mvol", "L-N Voltage", "V", voltage),
  ...byPhase("mvol_", "L-N Voltage", "V", voltage),
  running("mvolt_p", "L-L Voltage", "V", lineVoltage),
  ...byPhase("mvol_", "L-L Voltage", "V", lineVoltage, lines),
  running("mcurr", "Current", "A", ({ load }) => 72 * load),
  ...byPhase("mcur_i", "Current", "A", ({ load }, phase) => 72 * load * share(phase)),
  running("mt_pf", "Power Factor", "", powerFactor),
  ...byPhase("mpf_", "Power Factor", "", powerFactor),
  running("mfreq", "Frequency", "Hz", (moment) => 50 + 0.1 * unrest(moment, 3)),
  running("ma_power", "Apparent Power", "kVA", (moment) => power(moment) / powerFactor(moment)),
  running("mr_power", "Reactive Power", "kVAr", (moment) => power(moment) * REACTIVE),
  counter("mt_energy", "Active Energy", "kWh", energyTimes(1)),
  ...phases.map((phase, index) =>
    counter(
      `mt_energy_${phase}`,
      `Active Energy (${phase.toUpperCase()})`,
      "kWh",
      energyTimes(share(index) / 3),
    ),
  ),
  counter("ma_energy", "Apparent Energy", "kVAh", energyTimes(1 / POWER_FACTOR)),
  counter("mr_energy", "Reactive Energy", "kVArh", energyTimes(REACTIVE)),
  counter("mrun_hr", "Run Hour", "s", ({ schedule }, from, upto) => schedule.ran(from, upto)),
  summed("calculated_mains_energy", "Energy Consumed", "kWh", energyTimes(1)),
  summed("calculated_energy", "Energy Used", "kWh", energyTimes(1)),
  ...positionReadings<ElectricMachine>(),
];

export function makeElectricMachine(place: Place): Made {
  const { id, index, customer } = place;
  const plans = planGenerator(choose(["shift", "night"] as const, id, 51), id);
  const schedule = new Schedule(customer.timezone, plans, id);
  const machine: ElectricMachine = {
    place,
    schedule,
    energy: (from, upto) => (MACHINE_POWER * schedule.worked(from, upto)) / HOUR,
  };
  return {
    details: () => ({ ...meterDetails(place, "norval"), machine_type: index % 2 ? "Press" : "Pump" }),
    behaviour: {
      ...measure(machine, machineReadings),
      missionKeys: ["calculated_runhour", "calculated_mains_energy", "calculated_energy", "mt_energy"],
      runs: (from, upto) => schedule.between(from, upto),
    },
  };
}
