import {
  faultReadings,
  fuelReadings,
  positionReadings,
  runReadings,
  transportReadings,
} from "./common-readings";
import { DAY, HOUR, MINUTE } from "./calendar";
import { controllerReadings } from "./controller-readings";
import { generatorFaults, type Controller, type Generator } from "./generator";
import { SERVICE_EVERY } from "./happenings";
import { round } from "./noise";
import { mainsHours, mainsReadings, mainsSeconds, towerReadings } from "./supply-readings";
import { forEachPhase, lines, readingsOf, unrest, type Moment, type Reading } from "./readings";

type GeneratorMoment = Moment<Generator>;
type GeneratorReading = Reading<Generator>;

const { reading, state, running, summed, counter } = readingsOf<Generator>();

/** The phases never carry the same load. */
const share = (phase: number) => [1.04, 0.97, 0.99][phase]!;

const activePower = ({ machine, load }: GeneratorMoment) => machine.power * load;
const powerFactor = (moment: GeneratorMoment) => 0.84 + 0.05 * moment.load + 0.01 * unrest(moment, 1);
const apparentPower = (moment: GeneratorMoment) => activePower(moment) / powerFactor(moment);
const reactivePower = (moment: GeneratorMoment) =>
  Math.sqrt(apparentPower(moment) ** 2 - activePower(moment) ** 2);
const voltage = (moment: GeneratorMoment, phase = 0) =>
  232 - 3 * moment.load + 1.2 * unrest(moment, 2 + phase);
const current = (moment: GeneratorMoment) => (apparentPower(moment) * 1000) / (3 * voltage(moment));

const byPhase = forEachPhase(running);

/** Warms up within minutes and needs hours to cool down. */
function coolant(moment: GeneratorMoment): number {
  const { machine, time, run } = moment;
  const outside = 27 + 5 * Math.sin((2 * Math.PI * (time + 3 * HOUR)) / DAY);
  const hot = 82 + 4 * unrest(moment, 3);
  if (run) return outside + (hot - outside) * (1 - Math.exp(-(time - run.start) / (4 * MINUTE)));
  const stoppedFor = time - (machine.schedule.lastEnd(time) ?? 0);
  return outside + (hot - outside) * Math.exp(-stoppedFor / (1.5 * HOUR));
}

const perBar = { bar: 1, kPa: 100, psi: 14.5 };
export type PressureUnit = keyof typeof perBar;

const oilPressure = (unit: PressureUnit) =>
  running(
    "press",
    "Lube Oil Pressure",
    unit,
    (moment) => perBar[unit] * (4.4 - 0.4 * moment.load + 0.1 * unrest(moment, 6)),
  );

const engine: GeneratorReading[] = [
  ...runReadings<Generator>(),
  reading("vbat", "Battery Voltage", "V", (moment) => {
    const isLow = moment.machine.faults.isSet("debug_f_batl_w", moment.time);
    return round((moment.run ? 13.9 : 12.7) - (isLow ? 2.1 : 0) + 0.12 * unrest(moment, 4));
  }),
  running("rpm", "Engine Speed", "rpm", (moment) => 1500 - 6 * moment.load + 4 * unrest(moment, 5)),
  reading("temp", "Coolant Temperature", "°C", (moment) => round(coolant(moment), 1)),
  oilPressure("bar"),
];

const fuel: GeneratorReading[] = [
  ...fuelReadings<Generator>(),
  summed(
    "th_fuel_consumption",
    "Expected Fuel Consumption",
    "L",
    (machine, from, upto) => machine.burnt(from, upto) * 0.96,
  ),
];

const electrical: GeneratorReading[] = [
  running("load_percentage", "Load Percentage", "%", (moment) => 100 * moment.load),
  counter("enrg", "Active Energy", "kWh", (machine, from, upto) => machine.energy(from, upto)),
  summed("calculated_energy", "Energy Generated", "kWh", (machine, from, upto) => machine.energy(from, upto)),
  running("hz", "Frequency", "Hz", (moment) => 50.2 - 0.3 * moment.load + 0.08 * unrest(moment, 7)),
  running("pf", "Power Factor", "", powerFactor),
  running("pf_lag", "Power Factor Lagging", "", () => 1),
  running("curr", "Current", "A", current),
  running("watt", "Active Power", "kW", activePower),
  running("volt", "L-N Voltage", "V", (moment) => voltage(moment)),
  running("volt_p", "L-L Voltage", "V", (moment) => voltage(moment) * Math.sqrt(3)),
];

const threePhase: GeneratorReading[] = [
  running("fuel_press", "Fuel Pressure", "bar", (moment) => 38 + 2 * unrest(moment, 8)),
  ...byPhase("cur_i", "Current", "A", (moment, phase) => current(moment) * share(phase)),
  ...byPhase("gpow_", "Active Power", "kW", (moment, phase) => (activePower(moment) / 3) * share(phase)),
  ...byPhase("gvol_", "L-N Voltage", "V", voltage),
  ...byPhase("gvol_", "L-L Voltage", "V", (moment, phase) => voltage(moment, phase) * Math.sqrt(3), lines),
  ...byPhase("gpf_", "Power Factor", "", (moment, phase) => powerFactor(moment) * (1.01 - phase / 100)),
  running("apow", "Apparent Power", "kVA", apparentPower),
  ...byPhase(
    "gapow_",
    "Apparent Power",
    "kVA",
    (moment, phase) => (apparentPower(moment) / 3) * share(phase),
  ),
  running("rpow", "Reactive Power", "kVAr", reactivePower),
  ...byPhase(
    "grpow_",
    "Reactive Power",
    "kVAr",
    (moment, phase) => (reactivePower(moment) / 3) * share(phase),
  ),
  counter("ga_energy", "Apparent Energy", "kVAh", (machine, from, upto) => machine.energy(from, upto) / 0.87),
  counter(
    "gr_energy",
    "Reactive Energy",
    "kVArh",
    (machine, from, upto) => machine.energy(from, upto) * 0.56,
  ),
];

const control: GeneratorReading[] = [
  state("au_m_stat", "Auto/Manual Status", ({ machine }) => (machine.isManual ? 0 : 1)),
  state("dg_lock_status", "Lock Status", ({ machine }) => (machine.locked ? "1" : "0")),
  state("ser_due_hr", "Service Due", ({ machine, time }) => {
    const hours = machine.schedule.ran(machine.place.commissioned, time) / HOUR;
    return round(SERVICE_EVERY - (hours % SERVICE_EVERY), 1);
  }),
];

const others = [
  ...positionReadings<Generator>(),
  ...transportReadings<Generator>(),
  ...faultReadings<Generator>(generatorFaults),
];

/** Enough for one set among thousands. */
const smallKeys = [
  "mc_st",
  "rnhr",
  "calculated_runhour",
  "vbat",
  "temp",
  "press",
  "fuel",
  "fuel_consumption",
  "fuel_filled",
  "load_percentage",
  "calculated_energy",
  "hz",
  "curr",
  "watt",
  "volt",
  "rpm",
  "dg_lock_status",
];

const full = [...engine, ...fuel, ...electrical, ...threePhase, ...control];

const readingsInBar: Record<Controller, readonly GeneratorReading[]> = {
  full: [...full, ...others],
  mains: [...full, ...mainsReadings, mainsSeconds, ...controllerReadings, ...others],
  tower: [...full, ...mainsReadings, mainsHours, ...towerReadings, ...others],
  basic: [...engine, ...fuel, ...electrical, ...control, ...others],
  small: [
    ...[...engine, ...fuel, ...electrical, ...control].filter(({ key }) => smallKeys.includes(key)),
    ...others,
  ],
  no_fuel_sensor: [...engine, ...electrical, ...threePhase, ...control, ...others],
  mechanical_with_sensor: [...engine, ...fuel, ...control, ...others],
  mechanical: [...engine, ...control, ...others],
  fuel_only: [...runReadings<Generator>(), ...fuel, ...positionReadings<Generator>()],
};

export const generatorReadings = (controller: Controller, unit: PressureUnit): readonly GeneratorReading[] =>
  unit === "bar"
    ? readingsInBar[controller]
    : readingsInBar[controller].map((one) => (one.key === "press" ? oilPressure(unit) : one));
