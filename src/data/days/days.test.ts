import { pick } from "es-toolkit";
import { afterEach, expect, test } from "vitest";
import type { AggregateValues, Thing } from "../records";
import { readIsoTime, setUserZone, type TimeRange, userZone } from "../time";
import { type DayOptions, daysOfThings, isOfDay, litresAt, sumOfKnown, Values } from ".";
import { generatorDayWriterOf } from "./generator-day";
import { generatorSumKeys, measuresEnergy, measuresFuel, totalsOf } from "./totals";

const zone = userZone();
afterEach(() => setUserZone(zone));

const row = (time: string, calculated_runhour: AggregateValues, thing_id = 1) => ({
  thing_id,
  time: readIsoTime(time),
  parameter_values: { calculated_runhour },
});
const rangeOf = (first: string, last: string): TimeRange => [
  readIsoTime(first),
  readIsoTime(`${last}T23:59:59`),
];

test("rows find their days across a clock change", () => {
  setUserZone("Europe/London");
  const sums = ["28", "29", "30", "31"].map((day) => row(`2026-03-${day}`, { sum: Number(day) }));
  const levels = [row("2026-03-30", { snapshot: "7.5" })];
  const days = daysOfThings({ sums, levels }, rangeOf("2026-03-28", "2026-03-30"))(1);
  const key = "calculated_runhour";
  expect(days.map(({ date, values }) => [date, values.sum(key), values.last(key)])).toEqual([
    ["30 Mar 2026", 30, 7.5],
    ["29 Mar 2026", 29, undefined],
    ["28 Mar 2026", 28, undefined],
  ]);
});

test("where only levels are known, they say which days there are; what happened belongs to one of them", () => {
  setUserZone("UTC");
  const levels = ["02", "03"].map((day) => ({
    ...row(`2026-03-${day}`, { initial: Number(day) }),
    // For a customer in India the day begins earlier.
    began: readIsoTime(`2026-03-${day}`) - 5.5 * 3600,
  }));
  const days = daysOfThings({ levels }, rangeOf("2026-03-01", "2026-03-04"))(1);
  expect(days.map(({ date, values }) => [date, values.first("calculated_runhour")])).toEqual([
    ["03 Mar 2026", 3],
    ["02 Mar 2026", 2],
  ]);
  const times = ["02T18:29:59", "02T18:30:00", "03T18:29:59", "03T18:30:00"];
  expect(times.map((time) => isOfDay(readIsoTime(`2026-03-${time}`), days[0]!))).toEqual([
    false,
    true,
    true,
    false,
  ]);
});

test.each<[DayOptions, string]>([
  [{}, "04: undefined, 02: 0, 01: 60"],
  [{ onlyRunDays: true }, "01: 60"],
  [{ everyDay: true, oldestFirst: true }, "01: 60, 02: 0, 03: undefined, 04: undefined"],
])("with %o the days are %s", (options, expected) => {
  const sums = [
    row("2026-03-02", { sum: 0 }),
    row("2026-03-04", { sum: -5 }),
    row("2026-03-01", { sum: 60 }),
    row("2026-03-03", { sum: 9 }, 2),
  ];
  const days = daysOfThings({ sums }, rangeOf("2026-03-01", "2026-03-04"), options)(1);
  const texts = days.map(({ date, values }) => `${date.slice(0, 2)}: ${values.sum("calculated_runhour")}`);
  expect(texts.join(", ")).toBe(expected);
});

test("a generator's day has what it burned, made, got and lost, and what tank and meter showed at both ends", () => {
  const time = readIsoTime("2026-03-02");
  const rowOf = (parameter_values: Record<string, AggregateValues>) => [
    { thing_id: 1, time, parameter_values },
  ];
  const happened = {
    calculated_runhour: { sum: 9000 },
    fuel_consumption: { sum: 10 },
    load_percentage: { avg: 45.5 },
    enrg: { sum: 35 },
    calculated_energy: { sum: 36 },
    fuel_filled: { sum: 60 },
    fuel_theft: { sum: 4 },
  };
  // The platform gives what it is asked for, and no more.
  const sums = rowOf(pick(happened, generatorSumKeys as (keyof typeof happened)[]));
  const levels = rowOf({ fuel: { initial: 25, snapshot: 48 }, enrg: { initial: 1000, snapshot: 1036 } });
  const write = generatorDayWriterOf({
    id: 1,
    name: "DG 1",
    category: 18,
    thing_details: { capacity: "200" },
    parameters: [{ key: "calculated_energy", name: "Energy" }],
  });
  const [day] = daysOfThings({ sums, levels }, rangeOf("2026-03-02", "2026-03-02"))(1);
  expect(write(day!)).toEqual({
    date: "02 Mar 2026",
    runhour: "02:30:00",
    load_percentage: "45.50",
    fuel_cons: "10.00",
    // Litres in an hour.
    mileage: "4.00",
    start_fuel: "50.00",
    end_fuel: "96.00",
    fuel_filled: "60.00",
    fuel_drained: "4.00",
    enrg_gen: "36.00",
    start_energy: "1000.00",
    end_energy: "1036.00",
    fuel_per_enrg: "0.28",
    enrg_per_fuel: "3.60",
  });
  // Where the platform adds nothing up, the meter's own energy counts.
  const writeMetered = generatorDayWriterOf({
    id: 1,
    name: "DG 1",
    category: 18,
    parameters: [{ key: "enrg", name: "Energy" }],
  });
  expect(writeMetered(day!)).toMatchObject({
    enrg_gen: "35.00",
    fuel_per_enrg: "0.29",
    enrg_per_fuel: "3.50",
  });
});

test("a generator's day says what it lacks, and what can't be computed from the rest", () => {
  const write = generatorDayWriterOf({
    id: 1,
    name: "DG 1",
    category: 18,
    thing_details: { capacity: "200" },
  });
  const dayOf = (sums: Record<string, AggregateValues>) =>
    write({ day: 0, began: 0, ended: 86_400, date: "02 Mar 2026", hasData: true, values: new Values(sums) });
  const silent = {
    date: "02 Mar 2026",
    runhour: "NA",
    load_percentage: "-",
    fuel_cons: "NA",
    mileage: "-",
    start_fuel: "NA",
    end_fuel: "NA",
    fuel_filled: "NA",
    fuel_drained: "NA",
    enrg_gen: "NA",
    start_energy: "NA",
    end_energy: "NA",
    fuel_per_enrg: "NA",
    enrg_per_fuel: "NA",
  };
  expect(dayOf({})).toEqual(silent);
  expect(dayOf({ calculated_runhour: { sum: 3600 }, fuel_consumption: { sum: 5 } })).toEqual({
    ...silent,
    runhour: "01:00:00",
    fuel_cons: "5.00",
    mileage: "5.00",
    fuel_per_enrg: "-",
    enrg_per_fuel: "-",
  });
});

test.each<[string, Partial<Thing>, load: number | undefined]>([
  // 40, 48 and no kilowatts of 80, each for its hours.
  ["by its energy against its rating", { thing_details: { kva: 100 } }, 42.5],
  ["as it is measured", { parameters: [{ key: "load_percentage", name: "Load" }] }, 45],
  ["unknown where nothing tells it", {}, undefined],
])("what some days of a generator came to, with its load %s", (_, more, load) => {
  const dayOf = (hours: number, fuel: number, energy: number | undefined, measured: number) => ({
    values: new Values({
      calculated_runhour: { sum: 3600 * hours },
      fuel_consumption: { sum: fuel },
      enrg: { sum: energy },
      load_percentage: { avg: measured },
      fuel_filled: { sum: 50 },
      fuel_theft: { sum: hours },
    }),
  });
  const days = [dayOf(1, 10, 40, 40), dayOf(2, 20, 96, 70), dayOf(1, 5, undefined, 0)];
  expect(totalsOf(days, { id: 1, name: "DG 1", category: 18, ...more })).toEqual({
    seconds: 4 * 3600,
    fuel: 35,
    energy: 136,
    filled: 150,
    drained: 4,
    // The last day says nothing about its efficiency.
    paired: { fuel: 30, energy: 136 },
    load,
  });
});

test.each([
  ["a sensor in the tank and a meter", ["fuel", "enrg"], true, true],
  [
    "a controller that counts the fuel, and energy that the platform adds up",
    ["fuel_consume", "calculated_energy"],
    true,
    true,
  ],
  ["neither", ["rnhr", "vbat"], false, false],
])("whether fuel and energy of a machine are known: %s", (_, keys, hasFuel, hasEnergy) => {
  const thing = { id: 1, name: "DG 1", category: 18, parameters: keys.map((key) => ({ key, name: key })) };
  expect([measuresFuel(thing), measuresEnergy(thing)]).toEqual([hasFuel, hasEnergy]);
});

test("a sum leaves out what isn't known, and is itself unknown only where nothing is", () => {
  expect(sumOfKnown([12.5, undefined, 0, 30])).toBe(42.5);
  expect(sumOfKnown([0, undefined])).toBe(0);
  expect(sumOfKnown([undefined])).toBeUndefined();
  expect(sumOfKnown([])).toBeUndefined();
});

test("a tank that is filled from 90 to 105 per cent got all the litres between them", () => {
  const tank = { id: 1, name: "Tank", category: 71, thing_details: { capacity: "200" } };
  expect([90, "105", 0, undefined].map((level) => litresAt(level, tank))).toEqual([180, 210, 0, undefined]);
  expect(litresAt(50, tank, "capacity_c1")).toBeUndefined();
});
