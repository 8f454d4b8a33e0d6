import type { Asset, Behaviour, Place } from "./asset";
import { DAY, HOUR, MINUTE } from "./calendar";
import { Connection } from "./connection";
import {
  Generator,
  generatorDetails,
  generatorFaults,
  type Controller,
  type GeneratorState,
} from "./generator";
import { generatorReadings } from "./generator-readings";
import { faultHappenings, fuelFilled, fuelHappenings, runHappenings } from "./happenings";
import { between, choose } from "./noise";
import { measure } from "./readings";

const missionKeys = [
  "calculated_runhour",
  "rnhr",
  "fuel",
  "fuel_consumption",
  "fuel_filled",
  "fuel_theft",
  "calculated_energy",
  "enrg",
  "load_percentage",
  "rpm",
  "th_fuel_consumption",
  "fuel_consumption_p_calculated_runhour",
  "fuel_consumption_p_calculated_energy",
  "calculated_energy_p_fuel_consumption",
  "th_fuel_consumption_p_calculated_runhour",
];

export function generatorBehaviour(machine: Generator, controller: Controller): Behaviour {
  const { schedule, tank, faults } = machine;
  const hasFuel = controller !== "mechanical";
  return {
    ...measure<GeneratorState, Generator>(machine, generatorReadings[controller]),
    missionKeys,
    runs: (from, upto) => schedule.between(from, upto),
    faults: (from, upto) => faults.between(from, upto),
    happenings: (from, upto) => [
      ...runHappenings(schedule.between(from, upto), from, upto, "DG"),
      ...(hasFuel ? fuelHappenings(tank, from, upto) : []),
      ...faultHappenings(faults.between(from, upto), generatorFaults, from, upto),
    ],
    latest: (time) => (hasFuel ? [fuelFilled(tank.lastFilling(time), tank.capacity)] : []),
    command(command, time) {
      if (command === "dg_start") schedule.start(time, HOUR);
      if (command === "dg_stop") schedule.stop(time);
      if (command === "dg_lock") schedule.stop(time, true);
      if (command === "dg_unlock") schedule.release(time);
      if (command === "dg_lock" || command === "dg_unlock") machine.locked = command === "dg_lock";
    },
  };
}

/** Silent ones, shaky connections and eager reporters stand at fixed places of every fleet. */
export function makeGenerator(place: Place): Asset {
  const { id, index, customer } = place;
  const owned = customer.owns[place.category] ?? 0;
  const duty =
    owned >= 10 && (index === 1 || index === 2)
      ? "hybrid"
      : choose(["standby", "standby", "shift", "night"] as const, id, 51);
  const commissioned = startOfYear + Math.floor(between(0, 900, id, 52)) * DAY;
  const machine = new Generator(place, duty, commissioned);
  const controller = controllerOf(place, owned);
  return {
    ...place,
    name: "",
    commissioned,
    details: () => generatorDetails(machine, controller),
    connection: new Connection({
      zone: customer.timezone,
      seed: id,
      every: index < Math.min(4, owned / 4) ? 10 : MINUTE,
      silentForDays: index % 13 === 7 ? between(0.3, 30, id, 53) : undefined,
      unsteady: index % 9 === 6,
    }),
    behaviour: generatorBehaviour(machine, controller),
  };
}

const startOfYear = Date.UTC(2022, 0, 1) / 1000;

function controllerOf({ index }: Place, owned: number): Controller {
  if (index % 12 === 8) return "mechanical";
  if (index % 12 === 10) return "fuel_only";
  return owned > 100 || index % 4 === 3 ? "basic" : "full";
}
