import type { Reading, Value } from "./asset";
import { DAY, HOUR, MINUTE } from "./calendar";
import { generatorFaults, type Controller, type Generator, type GeneratorState } from "./generator";
import { round, wave } from "./noise";

type GeneratorReading = Reading<Generator, GeneratorState>;

const curve = ["raw", "avg", "min", "max"];
const amount = ["raw", "sum"];

const reading = (
  key: string,
  name: string,
  unit: string,
  at: GeneratorReading["at"],
  more: Partial<GeneratorReading> = {},
): GeneratorReading => ({ key, name, unit, at, allowed_visualizations: curve, ...more });

/** Zero as soon as the machine stands. */
const running = (
  key: string,
  name: string,
  unit: string,
  at: (state: GeneratorState) => number,
): GeneratorReading =>
  reading(key, name, unit, (state) => (state.run ? round(at(state)) : 0), { whileRunning: true });

/** An amount of a span; its value is what came since the report before. */
const summed = (
  key: string,
  name: string,
  unit: string,
  sum: NonNullable<GeneratorReading["sum"]>,
): GeneratorReading =>
  reading(key, name, unit, ({ machine, time }) => round(sum(machine, time - MINUTE, time), 3), {
    sum,
    allowed_visualizations: amount,
    source: "derived_optional",
  });

/** A meter that only counts up. */
const counter = (
  key: string,
  name: string,
  unit: string,
  sum: NonNullable<GeneratorReading["sum"]>,
): GeneratorReading =>
  reading(key, name, unit, ({ machine, time }) => round(sum(machine, machine.commissioned, time)), {
    sum,
    allowed_visualizations: amount,
  });

const shake = ({ time, machine }: GeneratorState, turn: number) =>
  wave(time * 5, (machine.place.id % 97) / 97 + turn / 10);

const phases = ["r", "y", "b"] as const;
/** The phases never carry the same load. */
const share = (phase: number) => [1.04, 0.97, 0.99][phase]!;

const activePower = ({ machine, load }: GeneratorState) => machine.power * load;
const powerFactor = (state: GeneratorState) => 0.84 + 0.05 * state.load + 0.01 * shake(state, 1);
const apparentPower = (state: GeneratorState) => activePower(state) / powerFactor(state);
const reactivePower = (state: GeneratorState) =>
  Math.sqrt(apparentPower(state) ** 2 - activePower(state) ** 2);
const voltage = (state: GeneratorState, phase = 0) => 232 - 3 * state.load + 1.2 * shake(state, 2 + phase);
const current = (state: GeneratorState) => (apparentPower(state) * 1000) / (3 * voltage(state));

/** A meter's reading by phase, as "gpow_r", "gpow_y" and "gpow_b". */
const byPhase = (
  key: string,
  name: string,
  unit: string,
  at: (state: GeneratorState, phase: number) => number,
  names: readonly string[] = phases,
) =>
  names.map((phase, index) =>
    running(`${key}${phase}`, `${name} (${phase.toUpperCase()})`, unit, (state) => at(state, index)),
  );

const lines = ["ry", "yb", "br"] as const;

/** Warms up within minutes and needs hours to cool down. */
function coolant({ machine, time, run }: GeneratorState): number {
  const outside = 27 + 5 * Math.sin((2 * Math.PI * (time + 3 * HOUR)) / DAY);
  const hot = 82 + 4 * shake({ machine, time, load: 0 }, 3);
  if (run) return outside + (hot - outside) * (1 - Math.exp(-(time - run.start) / (4 * MINUTE)));
  const stoppedFor = time - (machine.schedule.lastEnd(time) ?? 0);
  return outside + (hot - outside) * Math.exp(-stoppedFor / (1.5 * HOUR));
}

const engine: GeneratorReading[] = [
  reading("mc_st", "Machine Status", "", ({ run }) => (run ? 1 : 0), { allowed_visualizations: ["raw"] }),
  counter("rnhr", "Runhour", "Hrs", (machine, from, upto) => machine.schedule.ran(from, upto) / HOUR),
  summed("calculated_runhour", "Runhour", "Hrs", (machine, from, upto) => machine.schedule.ran(from, upto)),
  reading("vbat", "Battery Voltage", "V", (state) =>
    round((state.run ? 13.9 : 12.7) + 0.12 * shake(state, 4)),
  ),
  running("rpm", "Engine Speed", "rpm", (state) => 1500 - 6 * state.load + 4 * shake(state, 5)),
  reading("temp", "Coolant Temperature", "°C", (state) => round(coolant(state), 1)),
  running("press", "Lube Oil Pressure", "bar", (state) => 4.4 - 0.4 * state.load + 0.1 * shake(state, 6)),
];

const fuel: GeneratorReading[] = [
  reading("fuel", "Fuel Level", "%", ({ machine, time }) =>
    round((machine.tank.level(time) / machine.tank.capacity) * 100),
  ),
  reading("fuel_raw", "Fuel Level (Sensor)", "%", ({ machine, time }) =>
    round((machine.tank.level(time) / machine.tank.capacity) * 100),
  ),
  summed("fuel_consumption", "Fuel Consumption", "L", (machine, from, upto) => machine.burnt(from, upto)),
  summed(
    "th_fuel_consumption",
    "Expected Fuel Consumption",
    "L",
    (machine, from, upto) => machine.burnt(from, upto) * 0.96,
  ),
  summed("fuel_filled", "Fuel Filled", "L", (machine, from, upto) => machine.tank.filled(from, upto)),
  summed("fuel_theft", "Fuel Drained", "L", (machine, from, upto) => machine.tank.stolen(from, upto)),
];

const electrical: GeneratorReading[] = [
  running("load_percentage", "Load Percentage", "%", (state) => 100 * state.load),
  counter("enrg", "Active Energy", "kWh", (machine, from, upto) => machine.energy(from, upto)),
  summed("calculated_energy", "Energy Generated", "kWh", (machine, from, upto) => machine.energy(from, upto)),
  running("hz", "Frequency", "Hz", (state) => 50.2 - 0.3 * state.load + 0.08 * shake(state, 7)),
  running("pf", "Power Factor", "", powerFactor),
  running("pf_lag", "Power Factor Lagging", "", () => 1),
  running("curr", "Current", "A", current),
  running("watt", "Active Power", "kW", activePower),
  running("volt", "L-N Voltage", "V", (state) => voltage(state)),
  running("volt_p", "L-L Voltage", "V", (state) => voltage(state) * Math.sqrt(3)),
];

const threePhase: GeneratorReading[] = [
  ...byPhase("cur_i", "Current", "A", (state, phase) => current(state) * share(phase)),
  ...byPhase("gpow_", "Active Power", "kW", (state, phase) => (activePower(state) / 3) * share(phase)),
  ...byPhase("gvol_", "L-N Voltage", "V", voltage),
  ...byPhase("gvol_", "L-L Voltage", "V", (state, phase) => voltage(state, phase) * Math.sqrt(3), lines),
  ...byPhase("gpf_", "Power Factor", "", (state, phase) => powerFactor(state) * (1.01 - phase / 100)),
  running("apow", "Apparent Power", "kVA", apparentPower),
  ...byPhase("gapow_", "Apparent Power", "kVA", (state, phase) => (apparentPower(state) / 3) * share(phase)),
  running("rpow", "Reactive Power", "kVAr", reactivePower),
  ...byPhase("grpow_", "Reactive Power", "kVAr", (state, phase) => (reactivePower(state) / 3) * share(phase)),
  counter("ga_energy", "Apparent Energy", "kVAh", (machine, from, upto) => machine.energy(from, upto) / 0.87),
  counter(
    "gr_energy",
    "Reactive Energy",
    "kVArh",
    (machine, from, upto) => machine.energy(from, upto) * 0.56,
  ),
];

const control: GeneratorReading[] = [
  reading("au_m_stat", "Auto/Manual Status", "", ({ machine }) => (machine.place.index % 3 === 0 ? 0 : 1), {
    allowed_visualizations: [],
  }),
  reading("dg_lock_status", "Lock Status", "", ({ machine }): Value => (machine.locked ? "1" : "0"), {
    allowed_visualizations: [],
  }),
];

const position: GeneratorReading[] = [
  reading("lat", "Latitude", "", ({ machine }) => machine.place.latitude, {
    allowed_visualizations: [],
    destination_key: "lat",
  }),
  reading("long", "Longitude", "", ({ machine }) => machine.place.longitude, {
    allowed_visualizations: [],
    destination_key: "long",
  }),
];

const faults = generatorFaults.map(({ key, name }) =>
  reading(key, name, "", ({ machine, time }) => (machine.faults.isSet(key, time) ? 1 : 0), {
    type: "fault",
    allowed_visualizations: [],
  }),
);

const basic = [...engine, ...fuel, ...electrical, ...control, ...position, ...faults];

export const generatorReadings: Record<Controller, readonly GeneratorReading[]> = {
  full: [...engine, ...fuel, ...electrical, ...threePhase, ...control, ...position, ...faults],
  basic,
  mechanical: [...engine, ...control, ...position, ...faults],
  fuel_only: [...engine.slice(0, 3), ...fuel, ...position],
};
