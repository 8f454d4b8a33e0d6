import { expect, test } from "vitest";
import { cellsOf, sampleContext, sampleRun, sampleThing, summaryValuesOf } from "../framework/samples";
import { generatorRuns } from "./runs";

const full = sampleThing(1, ["fuel", "calculated_energy", "load_percentage"], {
  thing_details: { capacity: "200" },
});
const mechanical = (keys: string[]) =>
  sampleThing(1, keys, { thing_details: { dg_parameter_type: "mechanical" } });
const missions = [
  sampleRun(1, "2026-03-01T23:30", "2026-03-02T00:30", {
    calculated_runhour: 3600,
    fuel: { initial: 50, snapshot: 45 },
    fuel_consumption: 10,
    calculated_energy: 40,
    load_percentage: { avg: 50 },
  }),
  sampleRun(1, "2026-03-03T09:00", "NA", {
    calculated_runhour: 10_800,
    fuel_consumption: 0,
    calculated_energy: 10,
  }),
  // Nobody knows its energy.
  sampleRun(1, "2026-03-04T09:00", "2026-03-04T10:00", { calculated_runhour: 3600, fuel_consumption: 2.5 }),
  sampleRun(2, "2026-03-02T09:00", "2026-03-02T10:00", { calculated_runhour: 3600 }),
];

test("runs are counted over the period, also one that goes on, and the load is that of all the run time", () => {
  const [section, idle] = generatorRuns.build(
    missions,
    [full, sampleThing(3, [])],
    sampleContext({ time_format: "12_hr" }),
  );
  expect(cellsOf(section!).map((cells) => cells.join("|"))).toEqual([
    "04 Mar 2026|DG Run-3|09:00 AM|10:00 AM|01 : 00 : 00|-|2.50|-|2.50|-|-|-|-",
    "03 Mar 2026|DG Run-2|09:00 AM|-|03 : 00 : 00|-|0.00|-|0.00|10.00|0.00|-|-",
    "01 Mar 2026|DG Run-1|11:30 PM|12:30 AM (02 Mar 2026)|01 : 00 : 00|100.00|10.00|90.00|10.00|40.00|0.25|4.00|50.00",
  ]);
  expect(summaryValuesOf(section!)).toEqual([
    "05 : 00 : 00",
    "12.50",
    "2.50",
    "50.00",
    "0.25",
    "4.00",
    "10.00",
  ]);
  expect(idle).toMatchObject({ summary: [], rows: [] });
});

const fuelTitles = ["Start Fuel (Litres)", "Fuel Consumed (Litres)", "End Fuel (Litres)"];

test.each([
  ["template 21", full, { template_id: 21 }, [...fuelTitles, "Fuel consumption per hr (L/Hr)"], 3],
  [
    "template 24",
    full,
    { template_id: 24 },
    ["Start Fuel (Litres)", "End Fuel (Litres)", "Energy Generated (kWh)", "Load (%)"],
    3,
  ],
  ["a mechanical set", mechanical([]), {}, [], 1],
  [
    "a set that measures no load",
    sampleThing(1, ["fuel"]),
    {},
    [
      ...fuelTitles,
      "Fuel consumption per Hr (L/Hr)",
      "Energy Generated (kWh)",
      "Fuel Consumed per unit kWh (L/kWh)",
      "Energy Generated per unit Litre fuel consumption (kWh/L)",
    ],
    6,
  ],
  [
    "one with a sensor, in SMU",
    mechanical(["fuel"]),
    { vendor_id: 1062 },
    [...fuelTitles, "Fuel consumption per hr (L/SMU)"],
    3,
  ],
])("%s has its own figures", (_, thing, context, titles, items) => {
  const { columns, summary } = generatorRuns.build(missions, [thing], sampleContext(context))[0]!;
  // Behind date, number, start, end and run time.
  expect(columns.slice(5).map(({ title }) => title)).toEqual(titles);
  expect(summary).toHaveLength(items);
});

test("runs without figures add up to zeros, and have no ratios", () => {
  const run = sampleRun(4, "2026-03-02T09:00", "2026-03-02T10:00");
  const [section] = generatorRuns.build([run], [sampleThing(4, ["load_percentage"])], sampleContext());
  expect(summaryValuesOf(section!)).toEqual(["00 : 00 : 00", "0.00", "-", "0.00", "-", "-", 0]);
});

test("the lifetime hours of a counter lose no minute to the fractions of binary numbers", () => {
  const thing = sampleThing(1, [], { parameters: [{ key: "rnhr", name: "", value: "4.1" }] });
  const machine_info = [{ key: "lifetime_runhour", label: "Lifetime Runhour" }];
  const infoFor = (vendor_id: number) =>
    generatorRuns.build([], [thing], sampleContext({ machine_info, vendor_id }))[0]!.info;
  expect([infoFor(5), infoFor(1062)]).toEqual([
    ["Lifetime Runhour - 04 : 06 Hrs"],
    ["Lifetime Runhour - 04 : 06 SMU"],
  ]);
});
