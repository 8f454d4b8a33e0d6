import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { fuelReadings, positionReadings, runReadings, type Fuelled } from "./common-readings";
import { lastFilled, fuelHappenings } from "./happenings";
import { between, choose } from "./noise";
import { measure } from "./readings";
import { planWeeks, Schedule } from "./schedule";
import { tankFor } from "./tank";

/** Somebody draws fuel a few times on every working day. */
const planDraws = (seed: number) =>
  planWeeks((weekday, plan) =>
    weekday === 6
      ? []
      : Array.from({ length: 4 }, (_, draw) => ({
          from: Math.floor((7 + draw * 3 + between(0, 1.6, seed, plan, draw)) * HOUR),
          length: Math.floor(between(0.2, 1.2, seed, plan, 10 + draw) * HOUR),
          pace: between(0.4, 1, seed, plan, 20 + draw),
        })),
  );

function fillTank(place: Place): Fuelled {
  const schedule = new Schedule(place.customer.timezone, planDraws(place.id), place.id);
  const capacity = choose([990, 2000, 5000, 10_000], place.id, 41);
  /** Litres per hour at full flow: a twentieth of the tank. */
  const litres = (_: number, worked: number) => (capacity * worked) / 20 / HOUR;
  const burnt = (from: number, upto: number) => litres(0, schedule.worked(from, upto));
  const tank = tankFor(place, {
    daily: schedule.days(litres),
    capacity,
    used: burnt,
    thefts: place.index % 4 === 1 ? 0.4 : 0.05,
  });
  return { place, schedule, tank, burnt };
}

const readings = [...runReadings<Fuelled>(), ...fuelReadings<Fuelled>(), ...positionReadings<Fuelled>()];

export function makeFuelTank(place: Place): Made {
  const machine = fillTank(place);
  const { schedule, tank } = machine;
  return {
    details: () => ({ make: "stellan", model: `FT${tank.capacity}`, capacity: String(tank.capacity) }),
    behaviour: {
      ...measure(machine, readings),
      missionKeys: ["calculated_runhour", "fuel", "fuel_consumption"],
      runs: (from, upto) => schedule.between(from, upto),
      happenings: (from, upto) => fuelHappenings(tank, from, upto),
      latest: (time) => lastFilled(tank, time),
    },
  };
}
