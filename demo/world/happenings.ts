/*
 * Turns what machines did in a span into events for people to read: runs, fuel changes, services
 * and faults. Each function takes the periods or asks the tank or an hour counter, and keeps what
 * falls between from and upto. Nothing is stored, so the same span asked again gives the same
 * events as long as its sources do. The lists are grouped by kind and not sorted by time.
 */
import type { Happening } from "./asset";
import { within } from "./calendar";
import type { FaultKind, FaultPeriod } from "./faults";
import { round } from "./noise";
import type { Run } from "./schedule";
import type { LevelChange, Tank } from "./tank";

/**
 * Start and end are tested apart: a run that began before the span and ended within it gives only
 * the stop.
 */
export function runHappenings(runs: Run[], from: number, upto: number, machine: string): Happening[] {
  return runs.flatMap(({ start, end }) => [
    ...(within(start, from, upto) ? [stateChange(start, `${machine} Started`, machine)] : []),
    ...(within(end, from, upto) ? [stateChange(end, `${machine} Stopped`, machine)] : []),
  ]);
}

const stateChange = (time: number, title: string, machine: string): Happening => ({
  time,
  title,
  text: title,
  tags: [`${machine} Status`, title, "Activity"],
});

/** Share of the tank below which somebody has to order fuel. */
const LOW_FUEL = 0.25;

/**
 * With a tank of 240 litres, a filling from 60 to 180 tells of 120 L and a rise from 25 to 75
 * percent.
 */
function fuelFilled({ time, before, after }: LevelChange, capacity: number): Happening {
  const percent = (litres: number) => round((litres / capacity) * 100);
  return {
    time,
    title: "Fuel Filled",
    text: `${round(after - before)} L of fuel filled`,
    tags: ["Fuel", "Fuel Filled", "Activity"],
    data: {
      fuel: percent(after),
      fuel_filled: round(after - before),
      fuel_filling_start_value: percent(before),
      fuel_filling_end_detection_value: percent(after),
    },
  };
}

/**
 * Gives a list of one or none, ready to be spread into others. Small fillings count here too, as
 * the limit of one litre applies only in fuelHappenings.
 */
export function lastFilled(tank: Tank, time: number): Happening[] {
  const filling = tank.lastFilling(time);
  return filling ? [fuelFilled(filling, tank.capacity)] : [];
}

export function fuelHappenings(tank: Tank, from: number, upto: number): Happening[] {
  const percent = (litres: number) => round((litres / tank.capacity) * 100);
  // Fillings of less than a litre are dropped, so topping up a nearly full tank makes no event.
  const filled = tank
    .fillings(from, upto)
    .filter(({ before, after }) => after - before >= 1)
    .map((change) => fuelFilled(change, tank.capacity));
  const drained = tank.thefts(from, upto).map(({ time, before, after }) => ({
    time,
    title: "Fuel Drained",
    text: `${round(before - after)} L of fuel drained`,
    tags: ["Fuel", "Fuel Drained", "Violation", "Danger"],
    violation: true,
    data: {
      fuel: percent(after),
      fuel_theft: round(before - after),
      fuel_drain_start_value: percent(before),
    },
  }));
  // The tank gives the moments only; the level is looked up again for each and told in percent,
  // the unit of the threshold of 25.
  const low = tank.lowMoments(LOW_FUEL, from, upto).map((time) => ({
    time,
    title: "Low Fuel",
    text: `Fuel level below ${LOW_FUEL * 100} %`,
    tags: ["Fuel", "DG Low Fuel", "fuel", "Violation", "Warning"],
    violation: true,
    parameter: { name: "Fuel Level", unit: "%", value: percent(tank.level(time)), threshold: LOW_FUEL * 100 },
  }));
  return [...filled, ...drained, ...low];
}

/** Hours of running between two services. */
export const SERVICE_EVERY = 250;

/** Tells of the service that becomes due when a machine has run its hours. */
export function serviceHappenings(hours: (time: number) => number, from: number, upto: number): Happening[] {
  // Counts the services due so far: 0 at 249 hours, 1 at 250, 2 at 500.
  const due = (time: number) => Math.floor(hours(time) / SERVICE_EVERY);
  if (due(from) === due(upto)) return [];
  // Halves the span until one second is left. Before always has the count of the span's start and
  // time a different one, so time ends on the first second with the new count. This needs hours
  // that never fall. If several services fall into the span, only the first is told.
  let [before, time] = [from, upto];
  while (time - before > 1) {
    const middle = Math.floor((before + time) / 2);
    if (due(middle) === due(from)) before = middle;
    else time = middle;
  }
  // From 740 to 760 hours the count goes from 2 to 3, and the text says 750.
  const text = `Service due after ${due(time) * SERVICE_EVERY} hours`;
  return [{ time, title: "Service Due", text, tags: ["Maintenance"] }];
}

export function faultHappenings(
  periods: FaultPeriod[],
  kinds: readonly FaultKind[],
  from: number,
  upto: number,
): Happening[] {
  return periods.flatMap(({ key, start, end }) => {
    // Each period's key must be among the kinds; an unknown one would throw here.
    const name = kinds.find((kind) => kind.key === key)!.name;
    const fault = { title: name, violation: true };
    return [
      ...(within(start, from, upto) ? [{ ...fault, time: start, text: name, tags: ["Fault", key] }] : []),
      ...(within(end, from, upto)
        ? [{ ...fault, time: end, text: `${name} OK`, tags: ["Fault OK", key] }]
        : []),
    ];
  });
}
