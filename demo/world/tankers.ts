import type { ThingAttributes } from "@/data/records";
import type { Happening, Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { lastFilled } from "./happenings";
import { random, round } from "./noise";
import { joined, measure, readingsOf, type Machine, type Reading } from "./readings";
import { Tank } from "./tank";
import { Vehicle, vehicleBehaviour, vehicleDetails } from "./vehicles";

/** The cargo of a tanker truck, in chambers that are emptied on its tours. */
interface Cargo extends Machine {
  chambers: Tank[];
}

/** Litres that leave a chamber in an hour on the road. */
const DELIVERED = 140;

function loadCargo(place: Place, vehicle: Vehicle): Cargo {
  const number = 2 + (place.index % 4);
  const chambers = Array.from({ length: number }, (_, chamber) => {
    const pace = DELIVERED * (0.7 + 0.6 * random(place.id, chamber, 71));
    return new Tank({
      zone: place.customer.timezone,
      seed: place.id * 10 + chamber,
      capacity: [2000, 3000, 4000][chamber % 3]!,
      used: (from, upto) => (pace * vehicle.schedule.ran(from, upto)) / HOUR,
      everyDays: 1,
    });
  });
  return { place, chambers };
}

const { reading, summed } = readingsOf<Cargo>();

const cargoReadings = (chambers: Tank[]): Reading<Cargo>[] => [
  ...chambers.map((tank, index) =>
    reading(`fuel_c${index + 1}`, `Chamber ${index + 1} Fuel Level`, "%", ({ time }) =>
      round((tank.level(time) / tank.capacity) * 100),
    ),
  ),
  ...chambers.flatMap((tank, index) => [
    summed(`fuel_filled_c${index + 1}`, `Chamber ${index + 1} Fuel Filled`, "L", (_, from, upto) =>
      tank.filled(from, upto),
    ),
    summed(`fuel_dispensed_c${index + 1}`, `Chamber ${index + 1} Fuel Dispensed`, "L", (_, from, upto) =>
      Math.max(0, tank.level(from) + tank.filled(from, upto) - tank.level(upto)),
    ),
  ]),
  reading("ext_fuel_tank_volume", "Cargo Volume", "L", ({ time }) =>
    round(chambers.reduce((total, tank) => total + tank.level(time), 0)),
  ),
];

/** A filling is told with the chamber's number in every name. */
const chamberFilled = (tank: Tank, chamber: number, time: number): Happening[] =>
  lastFilled(tank, time).map((filled) => ({
    ...filled,
    title: `Fuel Filled C${chamber}`,
    data: { ...filled.data, [`fuel_filled_c${chamber}`]: filled.data?.fuel_filled },
  }));

export function makeTanker(place: Place): Made {
  const vehicle = new Vehicle(place);
  const cargo = loadCargo(place, vehicle);
  const driving = vehicleBehaviour(vehicle);
  const carrying = measure(cargo, cargoReadings(cargo.chambers));
  const capacities = cargo.chambers.map(({ capacity }, index) => [
    `capacity_c${index + 1}`,
    String(capacity),
  ]);
  return {
    details: (): ThingAttributes => ({
      ...vehicleDetails(vehicle),
      number_of_chambers: String(cargo.chambers.length),
      ...Object.fromEntries(capacities),
    }),
    behaviour: {
      ...driving,
      ...joined(driving, carrying),
      latest: (time) => [
        ...(driving.latest?.(time) ?? []),
        ...cargo.chambers.flatMap((tank, index) => chamberFilled(tank, index + 1, time)),
      ],
    },
  };
}
