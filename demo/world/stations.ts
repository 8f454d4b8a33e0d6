import { ThingCategoryId as Category, type AggregateValues } from "@/data/records";
import { airQuality, pollutants, subIndex } from "./air-quality";
import type { Behaviour, Happening, Made, Place } from "./asset";
import { HOUR } from "./calendar";
import { firstCameraOf } from "./cameras";
import { CITY_CUSTOMER, UNPUBLISHED_STATION } from "./ids";
import { Instrument, measured, meterOf, type Course } from "./instrument";
import { dangerLimits, warningLimits } from "./limits";
import { choose, random, round } from "./noise";
import { measure, readingsOf, type Reading } from "./readings";

const microgram = "µg/m<sup>3</sup>";

const courses = {
  "pm2.5": {
    key: "pm2.5",
    name: "PM<sub>2.5</sub>",
    unit: microgram,
    mean: 62,
    daily: 22,
    peak: 8,
    sway: 14,
  },
  pm10: { key: "pm10", name: "PM<sub>10</sub>", unit: microgram, mean: 104, daily: 34, peak: 8, sway: 22 },
  pm: { key: "pm", name: "PM", unit: "mg/Nm<sup>3</sup>", mean: 38, daily: 6, sway: 9 },
  so2: { key: "so2", name: "SO<sub>2</sub>", unit: microgram, mean: 14, daily: 4, sway: 4 },
  no: { key: "no", name: "NO", unit: microgram, mean: 11, daily: 4, peak: 9, sway: 3 },
  no2: { key: "no2", name: "NO<sub>2</sub>", unit: microgram, mean: 34, daily: 12, peak: 9, sway: 8 },
  nox: { key: "nox", name: "NO<sub>x</sub>", unit: microgram, mean: 45, daily: 15, peak: 9, sway: 9 },
  o3: { key: "o3", name: "O<sub>3</sub>", unit: microgram, mean: 41, daily: 24, peak: 15, sway: 7 },
  co: { key: "co", name: "CO", unit: "mg/m<sup>3</sup>", mean: 0.9, daily: 0.3, peak: 9, sway: 0.3 },
  co2: {
    key: "co2",
    name: "CO<sub>2</sub>",
    unit: "ppm",
    mean: 560,
    daily: 110,
    peak: 12,
    sway: 60,
    digits: 0,
  },
  tvoc: { key: "tvoc", name: "TVOC", unit: "ppb", mean: 180, daily: 50, peak: 12, sway: 45, digits: 0 },
  "pc0.5": {
    key: "pc0.5",
    name: "PC<sub>0.5</sub>",
    unit: "#/L",
    mean: 5200,
    daily: 900,
    sway: 800,
    digits: 0,
  },
  temp: { key: "temp", name: "Temperature", unit: "°C", mean: 25, daily: 4, peak: 15, sway: 0.8 },
  humid: { key: "humid", name: "Humidity", unit: "%", mean: 56, daily: -11, peak: 15, sway: 3 },
  temperature: {
    key: "temperature",
    name: "Temperature",
    unit: "°C",
    mean: 28,
    daily: 5,
    peak: 15,
    sway: 0.8,
  },
  humidity: { key: "humidity", name: "Humidity", unit: "%", mean: 58, daily: -13, peak: 15, sway: 3 },
  wspeed: { key: "wspeed", name: "Wind Speed", unit: "km/h", mean: 18, daily: 7, peak: 16, sway: 8 },
  wdir: { key: "wdir", name: "Wind Direction", unit: "°", mean: 190, daily: 50, sway: 60, digits: 0 },
  noise: { key: "noise", name: "Noise", unit: "dB", mean: 58, daily: 7, sway: 4 },
  ph: { key: "ph", name: "pH", unit: "", mean: 7.3, spread: 0.03, sway: 0.35 },
  bod: { key: "bod", name: "BOD", unit: "mg/L", mean: 17, daily: 3, sway: 4 },
  cod: { key: "cod", name: "COD", unit: "mg/L", mean: 120, daily: 18, sway: 26 },
  tss: { key: "tss", name: "TSS", unit: "mg/L", mean: 44, daily: 6, sway: 11 },
  flow: { key: "flow", name: "Flow", unit: "m<sup>3</sup>/hr", mean: 21, daily: 8, sway: 5, drift: 6 },
} satisfies Record<string, Course>;

type Key = keyof typeof courses;
const all = (...keys: Key[]) => keys.map((key) => measured(courses[key]));

const { reading } = readingsOf<Instrument>();
/** Every station tells how much of its data arrived. */
const availability = reading("data_availability", "Data Availability", "%", ({ machine, time }) =>
  round(97 + 3 * random(machine.place.id, Math.floor(time / HOUR), 81), 1),
);

const hourOf = (machine: Instrument, time: number) => indexOf(machine, time - HOUR, time);
const aqi = reading("aqi", "AQI", "", ({ machine, time }) => hourOf(machine, time)?.index ?? null);

const readingsOfCategory: Record<number, Reading<Instrument>[]> = {
  [Category.cemsStation]: [...all("pm", "so2", "no", "no2", "nox", "co", "temp", "humid"), availability],
  [Category.aaqmsStation]: [
    ...all("temp", "humid", "pm2.5", "pm10", "no2", "so2", "co2", "tvoc", "o3", "co", "no", "nox"),
    aqi,
    availability,
  ],
  [Category.eqmsStation]: [
    ...all("ph", "bod", "cod", "tss", "flow"),
    meterOf(courses.flow, "totalizer", "Totalizer", "m<sup>3</sup>"),
    availability,
  ],
  [Category.environmentStation]: [
    ...all("temperature", "humidity", "pm2.5", "pm10", "so2", "no2", "o3", "co", "noise", "wspeed", "wdir"),
    aqi,
    availability,
  ],
  [Category.pellmoraMonitor]: [...all("pc0.5", "pm2.5", "pm10", "co2", "tvoc", "temp", "humid"), aqi],
};

const withParticles = [...all("pc0.5", "pm2.5", "pm10", "temperature", "humidity"), aqi, availability];
const weatherOnly = [...all("temperature", "humidity", "noise", "wspeed"), availability];

/** The stations of the city are not all alike. */
function readingsAt({ id, index, category, customer }: Place): Reading<Instrument>[] {
  if (id === UNPUBLISHED_STATION) return withParticles;
  return customer.id === CITY_CUSTOMER && index === 9 ? weatherOnly : readingsOfCategory[category]!;
}

/** From a park to a foundry: the city has air of every category. */
const dustInCity = [1.7, 0.3, 0.65, 1.2, 2.9, 5.5];

function dustAt({ index, customer }: Place) {
  const dust = customer.id === CITY_CUSTOMER ? dustInCity[index] : undefined;
  const gas = Math.min(dust ?? 1, 1);
  return { "pm2.5": dust, pm10: dust && Math.min(dust, 2.5), o3: gas, co: gas, no2: gas };
}

const isPollutant = (key: string): key is Key => pollutants.includes(key);

/** The mean of an hour decides, as on the platform. */
function indexOf(machine: Instrument, from: number, upto: number) {
  const measuredKeys = readingsAt(machine.place)
    .map(({ key }) => key)
    .filter(isPollutant);
  const means = measuredKeys.map(
    (key) => [key, machine.area(courses[key], from, upto) / (upto - from)] as const,
  );
  return airQuality(new Map(means));
}

function derive(machine: Instrument, key: string, from: number, upto: number): AggregateValues | undefined {
  if (upto <= from) return undefined;
  if (key === "aqi") {
    const air = indexOf(machine, from, upto);
    return air && { value: air.index, responsible_parameter: air.pollutant };
  }
  if (!isPollutant(key)) return undefined;
  return { aqi_subindex: subIndex(key, machine.area(courses[key], from, upto) / (upto - from)) };
}

/** One look an hour finds the values above their limits. */
function violations(machine: Instrument, from: number, upto: number): Happening[] {
  const keys = readingsAt(machine.place)
    .map(({ key }) => key)
    .filter((key) => key in dangerLimits);
  const found: Happening[] = [];
  for (let time = Math.ceil(from / HOUR) * HOUR; time < upto; time += HOUR) {
    for (const key of keys) {
      const course = courses[key as Key];
      const value = round(machine.at(course, time));
      const before = machine.at(course, time - HOUR);
      const limits = { Danger: dangerLimits[key]!.upper, Warning: warningLimits[key] ?? Infinity };
      const level = value > limits.Danger ? "Danger" : "Warning";
      const threshold = limits[level];
      if (value <= threshold || before > threshold) continue;
      const name = course.name.replace(/<\/?su[bp]>/g, "");
      found.push({
        time,
        title: `High ${name}`,
        text: `${name} is ${value}, above the ${level === "Warning" ? "warning " : ""}limit of ${threshold}`,
        tags: ["Violation", level, key],
        violation: true,
        parameter: { name, unit: course.unit, value, threshold },
      });
    }
  }
  return found;
}

const stationBehaviour = (machine: Instrument): Behaviour => ({
  ...measure(machine, readingsAt(machine.place)),
  derived: (key, from, upto) => derive(machine, key, from, upto),
  happenings: (from, upto) => violations(machine, from, upto),
});

export function makeStation(place: Place): Made {
  const isWatched = place.category === Category.eqmsStation && place.index === 0;
  const watchedBy = isWatched ? firstCameraOf(place.customer) : undefined;
  return {
    details: () => ({
      make: "aerlin",
      model: `S${1 + (place.id % 4)}`,
      serial_no: `ST${place.id}`,
      ...(watchedBy ? { camera_id: watchedBy } : {}),
    }),
    behaviour: stationBehaviour(new Instrument(place, dustAt(place))),
  };
}

const flowReadings = [
  measured(courses.flow),
  meterOf(courses.flow, "t_flow", "Total Flow", "m<sup>3</sup>"),
  meterOf(courses.flow, "totalizer", "Totalizer", "m<sup>3</sup>"),
  measured({ key: "pressure", name: "Pressure", unit: "bar", mean: 3.2, sway: 0.4 }),
  availability,
];

export const makeFlowMeter = (place: Place): Made => ({
  details: () => ({
    make: choose(["aerlin", "selkirk", "norval"], place.id, 42),
    model: `F${50 + (place.id % 4) * 25}`,
    serial_no: `FM${place.id}`,
    capacity: String(50 + (place.id % 4) * 25),
    max_flow_rate: "50",
  }),
  behaviour: measure(new Instrument(place), flowReadings),
});

const ground: Course = {
  key: "gw_level",
  name: "Ground Water Level",
  unit: "m",
  mean: 38,
  daily: 1.2,
  sway: 0.4,
};
const pumped: Course = { key: "flow", name: "Flow", unit: "m<sup>3</sup>/hr", mean: 6, daily: 2, sway: 1 };

export const makeBorewell = (place: Place): Made => ({
  details: () => ({ make: "selkirk", model: "B1", serial_no: `BW${place.id}` }),
  behaviour: measure(new Instrument(place), [
    measured(ground),
    meterOf(pumped, "totalizer", "Totalizer", "m<sup>3</sup>"),
  ]),
});

const coldReadings = [
  measured({ key: "temperature", name: "Temperature", unit: "°C", mean: 4, daily: 0.6, sway: 0.9 }),
  measured({ key: "humidity", name: "Humidity", unit: "%", mean: 82, daily: 2, sway: 3 }),
  measured({ key: "co2", name: "CO<sub>2</sub>", unit: "ppm", mean: 900, daily: 60, sway: 90, digits: 0 }),
  measured({ key: "ph3", name: "Phosphine", unit: "ppm", mean: 0.18, sway: 0.05 }),
  availability,
];

export const makeColdStorage = (place: Place): Made => ({
  details: () => ({ make: "norval", model: "C8", serial_no: `CS${place.id}` }),
  behaviour: measure(new Instrument(place), coldReadings),
});

/** A display board shows what the station beside it measures. */
export const makeDisplayBoard = (place: Place): Made => ({
  details: () => ({ make: "aerlin", model: "D1", serial_no: `DB${place.id}` }),
  behaviour: measure(new Instrument(place), all("pm2.5", "pm10", "so2", "no2", "temp", "humid")),
});
