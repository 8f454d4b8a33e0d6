import type { Made, Place } from "./asset";
import { HOUR } from "./calendar";
import {
  faultReadings,
  fuelReadings,
  positionReadings,
  runReadings,
  transportReadings,
  type Fallible,
  type Fuelled,
  type Movable,
} from "./common-readings";
import { FaultHistory, type FaultKind } from "./faults";
import { planGenerator } from "./generator-plans";
import { Journey } from "./journey";
import { choose, round } from "./noise";
import { readingsOf, unrest, type Reading } from "./readings";
import { Schedule } from "./schedule";
import { tankFor } from "./tank";
import { workOf } from "./work";

const compressorFaults: readonly FaultKind[] = [
  { key: "flt_air_temp", name: "Fault High Air Temperature", running: true },
  { key: "flt_oil_press", name: "Fault Low Oil Pressure", running: true },
  { key: "flt_air_filter", name: "Fault Air Filter Clogged" },
  { key: "flt_low_vbat", name: "Fault Low Battery Voltage" },
];

type Compressor = Fuelled & Fallible & Movable;

/** Diesel compressors of building sites: they work in shifts. */
function buildCompressor(place: Place): Compressor {
  const { id, index, customer } = place;
  const zone = customer.timezone;
  const schedule = new Schedule(zone, planGenerator(index === 1 ? "hybrid" : "shift", id), id);
  const litres = (ran: number, worked: number) => (4 * ran + 22 * worked) / HOUR;
  const burnt = (from: number, upto: number) => litres(schedule.ran(from, upto), schedule.worked(from, upto));
  return {
    place,
    schedule,
    burnt,
    journey: index % 3 === 0 ? new Journey(place) : undefined,
    tank: tankFor(place, { daily: schedule.days(litres), capacity: 200, used: burnt }),
    faults: new FaultHistory({
      zone,
      seed: id,
      kinds: compressorFaults,
      schedule,
      neglected: index % 5 === 3,
    }),
  };
}

const { reading, running } = readingsOf<Compressor>();

const readings: Reading<Compressor>[] = [
  ...runReadings<Compressor>(),
  ...fuelReadings<Compressor>(),
  reading("vbat", "Battery Voltage", "V", (moment) => {
    const isLow = moment.machine.faults.isSet("flt_low_vbat", moment.time);
    return round((moment.run ? 27.6 : 25.2) - (isLow ? 4.2 : 0) + 0.2 * unrest(moment, 1));
  }),
  running("rpm", "Engine Speed", "rpm", (moment) => 1500 + 500 * moment.load + 8 * unrest(moment, 2)),
  reading("temp", "Coolant Temperature", "°C", (moment) =>
    round((moment.run ? 84 : 31) + 3 * unrest(moment, 3), 1),
  ),
  running("press", "Lube Oil Pressure", "bar", (moment) => 4.1 + 0.2 * unrest(moment, 4)),
  running("ain_press", "Air Pressure", "bar", (moment) => 7 + 2.5 * moment.load + 0.3 * unrest(moment, 5)),
  reading("oil_temp", "Oil Temperature", "°C", (moment) =>
    round((moment.run ? 92 : 32) + 3 * unrest(moment, 6), 1),
  ),
  reading("ima_temp", "Intake Temperature", "°C", (moment) =>
    round((moment.run ? 46 : 29) + 2 * unrest(moment, 7), 1),
  ),
  running("load_percentage", "Load Percentage", "%", (moment) => 100 * moment.load),
  ...positionReadings<Compressor>(),
  ...transportReadings<Compressor>(),
  ...faultReadings<Compressor>(compressorFaults),
];

export function makeCompressor(place: Place): Made {
  const machine = buildCompressor(place);
  return {
    details: () => ({
      make: choose(["ferrant", "halden"], place.id, 42),
      model: `AC${350 + (place.id % 5) * 50}`,
      serial_no: `CP${place.id}`,
      kva: "",
      capacity: String(machine.tank.capacity),
      commissioning_date: new Date(place.commissioned * 1000).toISOString(),
    }),
    behaviour: workOf(machine, {
      readings,
      faults: compressorFaults,
      missionKeys: ["calculated_runhour", "fuel", "fuel_consumption", "rpm", "load_percentage"],
      noun: "Compressor",
      restless: place.index === 1,
    }),
  };
}
