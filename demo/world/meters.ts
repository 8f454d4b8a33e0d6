/*
 * Builds the electricity meters, metered equipment, freezers and storage rooms of the world. Each
 * is an Instrument joined with a list of readings, and the readings are made from courses, the
 * curves of a value over the day. Where power and energy belong together they share one course, so
 * the energy is the exact sum of the power shown. The lists are built once when the module loads
 * and shared by things of a kind; what differs comes from the place and its Instrument.
 */
import type { ThingAttributes } from "@/data/records";
import type { Made, Place } from "./asset";
import { positionReadings } from "./common-readings";
import { amountOf, Instrument, measured, meterOf, type Course } from "./instrument";
import { round } from "./noise";
import { measure, phases, type Reading } from "./readings";
import { supplyReadings } from "./supply-cuts";

const position = positionReadings<Instrument>();

/**
 * Before sway, drift and the thing's own scale it moves between 20 and 48 kW, highest at 14 hours,
 * the default peak. The phases and the energy counters are derived from it too, so a change here
 * moves them all.
 */
const mainsPower: Course = {
  key: "mt_power",
  name: "Active Power",
  unit: "kW",
  mean: 34,
  daily: 14,
  sway: 5,
  drift: 5,
};
/**
 * The negative daily part makes the voltage lowest when the power is highest: 227 V at 14 hours,
 * before the other changes.
 */
const mainsVoltage: Course = {
  key: "mvol",
  name: "L-N Voltage",
  unit: "V",
  mean: 231,
  spread: 0.015,
  daily: -4,
  sway: 2,
};

const mainsCurrent: Course = { key: "mcurr", name: "Current", unit: "A", mean: 56, daily: 22, sway: 8 };

/**
 * Splits a value over the phases with factors 1.02, 1.00 and 0.98. They average 1, so thirds of a
 * power still add up to the whole: 34 kW become about 11.56, 11.33 and 11.11. Voltage and current
 * pass 1 as the part, since each phase has the full value.
 */
const share = (course: Course, prefix: string, part: number): Reading<Instrument>[] =>
  phases.map((phase, index) => {
    const { name, unit } = course;
    const at = ({ machine, time }: { machine: Instrument; time: number }) =>
      round(machine.at(course, time) * part * (1.02 - index / 50));
    // The order of the spread matters: the fields after it replace the key, name, unit and value
    // of the whole course.
    return { ...measured(course), key: prefix + phase, name: `${name} (${phase.toUpperCase()})`, unit, at };
  });

/** A mains meter: category 79. */
const mainsReadings = (wattHours: boolean): Reading<Instrument>[] => [
  measured(mainsPower),
  ...share(mainsPower, "mpow_", 1 / 3),
  measured(mainsVoltage),
  ...share(mainsVoltage, "mvol_", 1),
  measured({ key: "mvolt_p", name: "L-L Voltage", unit: "V", mean: 400, spread: 0.015, daily: -6, sway: 3 }),
  measured(mainsCurrent),
  ...share(mainsCurrent, "mcur_i", 1),
  measured({ key: "mt_pf", name: "Power Factor", unit: "", mean: 0.9, spread: 0.04, sway: 0.02 }),
  measured({ key: "mfreq", name: "Frequency", unit: "Hz", mean: 50, spread: 0.001, sway: 0.1 }),
  meterOf(mainsPower, "mt_energy", "Active Energy", "kWh"),
  amountOf(
    mainsPower,
    "calculated_mains_energy",
    "Energy Consumed",
    wattHours ? "Wh" : "kWh",
    wattHours ? 1000 : 1,
  ),
  meterOf(mainsPower, "enrg", "Meter Reading", "kWh"),
  amountOf(mainsPower, "calculated_energy", "Energy Used", "kWh"),
  ...position,
];

/**
 * Feeds the power and all three energy readings below, which therefore rise together.
 */
const assetPower: Course = {
  key: "watt",
  name: "Active Power",
  unit: "kW",
  mean: 2.4,
  daily: 0.7,
  sway: 0.5,
};

/** Metered equipment of a site: chillers, freezers and the like. */
const assetReadings: Reading<Instrument>[] = [
  measured(assetPower),
  measured({ key: "volt", name: "Voltage", unit: "V", mean: 230, spread: 0.015, daily: -3, sway: 2 }),
  measured({ key: "curr", name: "Current", unit: "A", mean: 15, daily: 5, sway: 3 }),
  measured({ key: "mt_pf", name: "Power Factor", unit: "", mean: 0.88, spread: 0.04, sway: 0.03 }),
  meterOf(assetPower, "enrg", "Energy", "kWh"),
  amountOf(assetPower, "calculated_energy", "Energy Consumed", "kWh"),
  amountOf(assetPower, "calculated_mains_energy", "Mains Energy", "Wh", 1000),
  ...position,
];

/**
 * This and the next course have the same key, so a thing can take only one of them.
 */
const cold: Course = { key: "temp", name: "Temperature", unit: "°C", mean: -18, daily: 1, sway: 1.2 };
const cool: Course = { key: "temp", name: "Temperature", unit: "°C", mean: 21, daily: 2, sway: 0.8 };
/**
 * Falls as the day warms: lowest at 14 hours, when the temperature is highest.
 */
const humidity: Course = { key: "humid", name: "Humidity", unit: "%", mean: 54, daily: -6, sway: 4 };

const freezerReadings = [...assetReadings, measured(cold)];
const storageReadings = [measured(cool), measured(humidity), ...position];

/**
 * The model runs from M100 to M180 in tens; id 9114 leaves 6 when divided by 9 and gives M160.
 */
export const meterDetails = ({ id }: Place, make: string): ThingAttributes => ({
  make,
  model: `M${100 + (id % 9) * 10}`,
  serial_no: `MT${id}`,
});

/**
 * Takes the readings and the make first and the place later, so the makers below share a list
 * while each place gets its own Instrument.
 */
const instrumentWith =
  (readings: readonly Reading<Instrument>[], make: string) =>
  (place: Place): Made => ({
    details: () => meterDetails(place, make),
    behaviour: measure(new Instrument(place), readings),
  });

/**
 * The two lists differ only in calculated_mains_energy: 5 kWh are told as 5 here and as 5000 Wh in
 * the other.
 */
const mainsInKilowattHours = mainsReadings(false);
const mainsInWattHours = mainsReadings(true);

/** The site pages take the main meter of the warehouse to count watt hours. */
const MAIN_METER = 9114;

export const makeEnergyMeter = (place: Place): Made =>
  instrumentWith(place.id === MAIN_METER ? mainsInWattHours : mainsInKilowattHours, "selkirk")(place);

export const makeSiteAsset = instrumentWith(assetReadings, "norval");
export const makeFreezer = instrumentWith(freezerReadings, "norval");
export const makeStorageRoom = instrumentWith(storageReadings, "selkirk");

/** One direct-current meter with several channels; the first ones stand for the whole meter, too. */
const channelNames = ["Rectifier", "Battery Bank", "Solar", "Tower Load"];

/**
 * The channel number, counted from 1, is part of each key. That keeps the channels apart in one
 * list and, as the sway is seeded by the key, gives each its own curve. Power is in watts, so the
 * factor 0.001 makes kWh: 900 W over an hour add 0.9.
 */
function channelReadings(channel: number): Reading<Instrument>[] {
  const name = (quantity: string) => `${quantity} - CH${channel}`;
  const power: Course = {
    key: `watt${channel}`,
    name: name("Power"),
    unit: "W",
    mean: 900,
    daily: 260,
    sway: 90,
  };
  return [
    measured({ key: `volt${channel}`, name: name("Voltage"), unit: "V", mean: 52, spread: 0.02, sway: 1.5 }),
    measured({ key: `curr${channel}`, name: name("Current"), unit: "A", mean: 17, daily: 5, sway: 2 }),
    measured(power),
    meterOf(power, `enrg${channel}`, name("Energy"), "kWh", 0.001),
    amountOf(power, `calculated_energy_${channel}`, name("Energy Consumed"), "kWh", 0.001),
  ];
}

/**
 * A curve of its own, not a sum of the channels; its mean is four times the 900 W of one channel.
 */
const wholePower: Course = {
  key: "watt",
  name: "Power",
  unit: "W",
  mean: 3600,
  daily: 900,
  sway: 300,
  drift: 500,
};
const channels = channelNames.map((_, index) => channelReadings(index + 1));
/**
 * The entry at a position holds the whole meter's readings and one channel more than the position:
 * entry 1 has channels 1 and 2.
 */
const channelMeters = channels.map((_, index) => [
  measured({ key: "volt", name: "Voltage", unit: "V", mean: 52, spread: 0.015, sway: 1.5 }),
  measured({ key: "curr", name: "Current", unit: "A", mean: 68, daily: 18, sway: 7 }),
  measured(wholePower),
  meterOf(wholePower, "enrg", "Energy", "kWh", 0.001),
  amountOf(wholePower, "calculated_energy", "Energy Consumed", "kWh", 0.001),
  ...supplyReadings,
  ...channels.slice(0, index + 1).flat(),
  ...position,
]);

/**
 * The count goes round from 2 to 4 with the index: index 0 has 2 channels, index 2 has 4 and index
 * 3 has 2 again. Details and readings both follow from it, so the channels named are those
 * measured. The list for a count stands one place lower, and as there are four names it exists for
 * every count.
 */
export function makeChannelMeter(place: Place): Made {
  const count = 2 + (place.index % 3);
  const names = channelNames.slice(0, count).map((name, index) => [`channel_${index + 1}`, name]);
  return {
    details: () => ({
      ...meterDetails(place, "selkirk"),
      number_of_channels: String(count),
      ...Object.fromEntries(names),
    }),
    behaviour: measure(new Instrument(place), channelMeters[count - 1]!),
  };
}
