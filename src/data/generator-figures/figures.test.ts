import { beforeAll, describe, expect, it } from "vitest";
import type { Mission, Thing, ThingParameter } from "../records";
import { setUserZone } from "../time";
import {
  energyUnitOf,
  estimatedSecondsOf,
  fillChangeText,
  fuelFlagsOf,
  fuelLevelOf,
  hoursText,
  knownParameters,
  lastFaultOf,
  lastFillOf,
  lastRunOf,
  lifetimeSecondsOf,
  litresOf,
  readingText,
  runFiguresOf,
  runPeriodText,
  unitOf,
} from ".";

beforeAll(() => setUserZone("Asia/Kolkata"));

const thingWith = (parameters: ThingParameter[], thing: Partial<Thing> = {}): Thing => ({
  id: 7,
  name: "Generator",
  category: 18,
  parameters,
  ...thing,
});
const run = (StartDate: string, EndDate: string, seconds = 0, litres = 0, Devices = ["7"]): Mission => ({
  Id: 1,
  StartDate,
  EndDate,
  Devices,
  Details: { aggregate_data: { calculated_runhour: { sum: seconds }, fuel_consumption: { sum: litres } } },
});
const past = (seconds: number, litres: number) => run("", "", seconds, litres);

describe("fuel", () => {
  const listed = thingWith([
    { key: "fuel_raw", name: "fuel_raw", value: 61 },
    { key: "fuel", name: "fuel", value: 60 },
  ]);
  it.each([
    ["the sensor's own reading", { fuel: 41, fuel_raw: 40 }, "sensor", 40],
    ["the smoothed one where pages show it", { fuel: 41, fuel_raw: 40 }, "smoothed", 41],
    ["the smoothed one where there is no sensor", { fuel: 41, fuel_raw: 0 }, "sensor", 41],
    ["an empty tank", { fuel: 0, fuel_raw: 0 }, "sensor", 0],
    ["what the things list said, without live values", { fuel: "" }, "sensor", 61],
    ["what it said of a machine without a sensor", {}, "sensor", 60, thingWith(listed.parameters!.slice(1))],
    ["what it said, where the live value is empty", { fuel: "" }, "smoothed", 60],
    ["no level from a live text that is no number", { fuel: "NA" }, "smoothed", undefined],
  ] as const)("takes %s", (_, data, first, level, thing = listed) => {
    expect(fuelLevelOf(data, thing, first)).toBe(level);
  });

  it.each([
    [130, "200", 200],
    [0, 200, 0],
    ["", 200, undefined],
    [50, "", undefined],
    [50, 0, undefined],
  ])("%o per cent of %o litres are %s, and what nobody knows is no empty tank", (level, capacity, litres) => {
    expect(litresOf(level, capacity)).toBe(litres);
    const lasting = litres === undefined ? "NA" : hoursText(litres * 360, "Hrs");
    expect(hoursText(estimatedSecondsOf([past(7200, 20)], litresOf(level, capacity)), "Hrs")).toBe(lasting);
  });

  it("tells the last fill by the litres before and after it", () => {
    const data = { fuel_filled: 45.5, fuel_filling_start_value: 20 };
    const filled = thingWith([], {
      thing_details: { capacity: 200 },
      latest_events: { tags: { "Fuel Filled": { data, event_time: 5 } } },
    });
    expect(lastFillOf(filled)).toEqual({ litres: 45.5, at: 5, before: 40 });
    expect(fillChangeText(lastFillOf(filled))).toBe("from 40.00 L to 85.50 L");
    expect(fillChangeText(lastFillOf({ ...filled, thing_details: {} }))).toBe("");
  });

  it.each([
    ["normal", ["fuel"], {}],
    ["normal", ["vbat"], { isWithoutFuel: true }],
    ["mechanical", ["fuel"], { isFuelMechanical: true, isPanelOnlyFuel: true }],
    ["mechanical", ["vbat"], { isFuelMechanical: true, isPanelMechanical: true, isWithoutFuel: true }],
    ["fuel_only", [], { isPanelOnlyFuel: true }],
  ] as const)("a %s generator with %j shows what it has", (dg_parameter_type, keys, flags) => {
    const thing = thingWith(
      keys.map((key) => ({ key, name: key })),
      { thing_details: { dg_parameter_type } },
    );
    const none = {
      isWithoutFuel: false,
      isFuelMechanical: false,
      isPanelMechanical: false,
      isPanelOnlyFuel: false,
    };
    expect(fuelFlagsOf(thing)).toEqual({ ...none, ...flags });
  });
});

describe("runs", () => {
  it.each([
    ["its counter", [{ value: 1234.5 }, 7260], "1234 : 30"],
    ["the sum of its runs, without a counter", [{ value: 0 }, 7260], "02 : 01"],
    ["nothing that anybody counts", [], "00 : 00"],
  ] as const)("a machine's life goes by %s", (_, [counter, sum], text) => {
    const thing = thingWith([
      { key: "rnhr", name: "rnhr", ...counter },
      { key: "calculated_runhour", name: "calculated_runhour", aggregated_value: { lifetime: { sum } } },
    ]);
    expect(hoursText(lifetimeSecondsOf(thing))).toBe(text);
  });

  it.each([
    {
      name: "stops after 24 hours",
      runs: [
        [7200, 10],
        [36_000, 50],
        [50_000, 70],
        [9, 999],
      ],
      text: "19 : 54 Hrs",
    },
    {
      name: "skips runs without fuel",
      runs: [
        [7200, 0],
        [36_000, 50],
        [50_000, 70],
      ],
      text: "19 : 54 Hrs",
    },
    {
      name: "counts them too",
      runs: [
        [7200, 0],
        [36_000, 50],
        [50_000, 70],
      ],
      every: true,
      text: "21 : 34 Hrs",
    },
    { name: "needs more than an hour", runs: [[3600, 10]], text: "NA" },
    { name: "needs fuel", runs: [[7200, 0]], every: true, text: "NA" },
  ])("the estimate for 100 litres $name", ({ runs, every, text }) => {
    const missions = runs.map(([seconds, litres]) => past(seconds!, litres!));
    expect(hoursText(estimatedSecondsOf(missions, 100, every), "Hrs")).toBe(text);
  });

  it("the last run is the newest ended one of the thing", () => {
    const newest = run("2024-01-12T04:00:00Z", "2024-01-12T05:00:00Z");
    const startless: Mission = { ...run("", "2024-01-10T05:00:00Z"), StartDate: null! };
    const missions = [
      run("2024-01-13T04:00:00Z", "NA"),
      run("2024-01-11T04:00:00Z", "2024-01-11T05:00:00Z"),
      newest,
      startless,
      run("2024-01-09T04:00:00Z", "2024-01-09T05:00:00Z"),
      run("2024-01-12T09:00:00Z", "2024-01-12T10:00:00Z", 1, 1, ["70"]),
    ];
    expect(lastRunOf(missions, 7)).toBe(newest);
    expect(lastRunOf([startless], 7)).toBe(startless);
    expect(lastRunOf(missions, 8)).toBeUndefined();
  });

  it.each([
    ["2024-01-12T04:30:00Z", "2024-01-12T08:30:00Z", {}, "12 Jan 2024, 10:00 to 14:00"],
    [
      "2024-01-12T04:30:00Z",
      "2024-01-12T08:30:00Z",
      { time_format: "12_hr" },
      "12 Jan 2024, 10:00 AM to 02:00 PM",
    ],
    ["2024-01-12T17:40:00Z", "2024-01-12T18:50:00Z", {}, "12 Jan 2024, 23:10 to 13 Jan 2024, 00:20"],
    [
      "2024-01-12T17:40:00Z",
      "2024-01-12T18:50:00Z",
      { pattern: "DD MMM, HH:mm", onlyEndTime: true },
      "12 Jan, 23:10 to 00:20",
    ],
  ] as const)("%s to %s with %j reads %s", (start, end, options, text) => {
    expect(runPeriodText(run(start, end), options)).toBe(text);
  });

  it("reads energy and load by what the thing has", () => {
    const ended = past(9000, 12);
    const measured = { enrg: { sum: 5 }, load_percentage: { avg: 40 }, rpm: { avg: 1500 } };
    Object.assign(ended.Details!.aggregate_data!, measured);
    const figuresWith = (key: string) => runFiguresOf(ended, thingWith([{ key, name: key }]));
    const shared = { seconds: 9000, fuel: 12, rpm: 1500 };
    expect(figuresWith("load_percentage")).toEqual({ ...shared, energy: 5, load: 40 });
    expect(figuresWith("calculated_energy")).toEqual({ ...shared, energy: undefined, load: undefined });
    expect(runFiguresOf(undefined, thingWith([])).seconds).toBe(0);
  });
});

it.each([
  [0, "NA"],
  ["0", "0.00 V"],
  [12.345, "12.35 V"],
  ["", "NA"],
])("a live voltage of %o reads %s", (value, text) => expect(readingText(value, "V")).toBe(text));

it.each([
  ["ended", { end_time: 90_000 + 5400 }, "(01:30)"],
  ["goes on", { end_time: 0 }, "(Ongoing)"],
])("the last fault of a machine, which %s, has its time and duration", (_, end, duration) => {
  const thing = thingWith([{ key: "oil", name: "Low Oil", type: "fault" }]);
  const faults = [
    { thing_id: 7, fault: "oil", start_time: 1000, end_time: 2000 },
    { thing_id: 7, fault: "oil", start_time: 90_000, ...end },
  ];
  const last = { name: "Low Oil", time: "02 Jan 1970, 06:30 AM", duration };
  expect(lastFaultOf(thing, { faults }, "12_hr")).toEqual(last);
  expect(lastFaultOf(thing, { faults: [] })).toEqual({ name: "", time: "", duration: "" });
});

it.each([
  ["its meter's", ["enrg", "calculated_energy"], "MWh"],
  ["that in which the platform adds it up", ["calculated_energy"], "kVAh"],
  ["kWh where nobody names one", ["rnhr"], "kWh"],
])("the unit of a machine's energy is %s", (_, keys, unit) => {
  const units: Record<string, string> = { enrg: "MWh", calculated_energy: "kVAh" };
  expect(energyUnitOf(thingWith(keys.map((key) => ({ key, name: key, unit: units[key] }))))).toBe(unit);
});

it("a machine's readings have its own units, also where others of its fleet measure in other ones", () => {
  const fleet = {
    param_data: [
      { key: "temp", name: "Coolant", unit: "°C" },
      { key: "rpm", name: "Speed", unit: "rpm" },
    ],
  };
  const known = knownParameters(thingWith([{ key: "temp", name: "Coolant", unit: "°F" }]), fleet);
  expect(["temp", "rpm", "oil"].map((key) => unitOf(known, key))).toEqual(["°F", "rpm", ""]);
});
