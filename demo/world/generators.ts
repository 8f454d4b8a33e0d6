/*
 * Turns a place into a working generator: the size of the fleet and the index settle its duty, the
 * duty helps to settle its controller, and the controller decides what it reads and what its
 * details tell. The details and the commands close over the same Generator, so a lock set by a
 * command appears in the next details.
 */
import type { ThingCommand } from "@/data/records";
import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { Generator, generatorDetails, generatorFaults, oddityOf, type Controller } from "./generator";
import type { Duty } from "./generator-plans";
import { generatorReadings, type PressureUnit } from "./generator-readings";
import { choose } from "./noise";
import { workOf } from "./work";

const missionKeys = [
  "calculated_runhour",
  "rnhr",
  "fuel",
  "fuel_litre",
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

/** Seconds that a set runs when it is started by hand and nobody stops it. */
const BY_HAND = HOUR;

/**
 * Anything but start and stop is taken as a lock command: "dg_lock" locks and every other value
 * unlocks. Locking also stops the engine at that moment, and unlocking releases the schedule
 * again.
 */
function obey(machine: Generator, command: ThingCommand, time: number) {
  if (command === "dg_start") machine.schedule.start(time, BY_HAND);
  else if (command === "dg_stop") machine.schedule.stop(time);
  else {
    machine.locked = command === "dg_lock";
    if (machine.locked) machine.schedule.stop(time, true);
    else machine.schedule.release(time);
  }
}

/** What the fleet's sets are there for; in a larger fleet one runs in short turns. */
function dutyOf({ id, index }: Place, owned: number): Duty {
  if (owned >= 10 && index === 1) return "hybrid";
  // Standby fills two of the four places, which gives it twice the weight of shift or night.
  return choose(["standby", "standby", "shift", "night"] as const, id, 51);
}

/** Pages of cell towers. */
const TOWERS = 19;

const CORVANE = 1062;

function pressureUnitOf(place: Place): PressureUnit {
  if (place.customer.vendor_id === CORVANE) return "kPa";
  return oddityOf(place) === "psi" ? "psi" : "bar";
}

/**
 * The first rule that fits wins, so the order matters. Index 8 stays mechanical even in a fleet of
 * 150, where the sets that no earlier rule took are small. Index 11 in a fleet of 40 passes the
 * twelves and becomes basic, as 11 % 4 is 3.
 */
function controllerOf(place: Place, duty: Duty, owned: number): Controller {
  const { index, customer } = place;
  const oddity = oddityOf(place);
  // Only these two oddities name a controller; others, such as "psi", act elsewhere and fall
  // through.
  if (oddity === "no_fuel_sensor" || oddity === "mechanical_with_sensor") return oddity;
  if (customer.template_id === TOWERS) return "tower";
  if (index % 12 === 8) return "mechanical";
  if (index % 12 === 10) return "fuel_only";
  if (owned > 100) return "small";
  if (index % 4 === 3) return "basic";
  return duty === "standby" ? "mains" : "full";
}

export function makeGenerator(place: Place): Made {
  const owned = place.customer.owns[place.category] ?? 0;
  const duty = dutyOf(place, owned);
  const controller = controllerOf(place, duty, owned);
  const machine = new Generator(place, duty);
  return {
    details: () => generatorDetails(machine, controller),
    behaviour: {
      ...workOf(machine, {
        readings: generatorReadings(controller, pressureUnitOf(place)),
        faults: generatorFaults,
        missionKeys,
        noun: "DG",
        restless: duty === "hybrid",
      }),
      command: (command, time) => obey(machine, command, time),
    },
  };
}
