import { expect, test } from "vitest";
import { cellsOf, sampleContext, sampleRow, sampleThing, summaryValuesOf } from "../../framework/samples";
import { chamberKeysOf } from "./chambers";
import { tankDays } from "./tank-days";
import { tankSnapshot } from "./tank-snapshot";
import { tankerDays } from "./tanker-days";
import { tankerFlows } from "./tanker-flows";

const tankOf = (id: number, capacity?: string) => sampleThing(id, ["fuel"], { thing_details: { capacity } });

test("a tank has every day on screen, and in a file those with data, with a dash for a zero", () => {
  const rows = {
    sums: [
      sampleRow(1, "2026-03-01", { fuel_consumption: 120, fuel_filled: -3 }),
      sampleRow(1, "2026-03-02", { fuel_consumption: 0, fuel_filled: 0 }),
    ],
    levels: [
      sampleRow(1, "2026-03-01", { fuel: { initial: "50", snapshot: 44 } }),
      sampleRow(1, "2026-03-02", { fuel: { initial: 0, snapshot: 0 } }),
      sampleRow(1, "2026-03-03", { fuel: { initial: 9, snapshot: 9 } }),
    ],
  };
  const tanks = [tankOf(1, "2000"), tankOf(2)];
  const [onScreen, unrated] = tankDays.build(rows, tanks, sampleContext());
  const firstDay = ["01 Mar 2026", "1000.00", "120.00", "880.00", "-"];
  expect(cellsOf(onScreen!)).toEqual([
    ["03 Mar 2026", "-", "-", "-", "-"],
    ["02 Mar 2026", "-", "0.00", "0.00", "0.00"],
    firstDay,
  ]);
  expect(unrated!.info).toEqual(["Fuel tank capacity - NA"]);
  const [inFile] = tankDays.build(rows, tanks, sampleContext({ isFile: true }));
  expect(cellsOf(inFile!)).toEqual([["02 Mar 2026", "-", "-", "-", "0.00"], firstDay]);
});

test("the snapshot takes a tank's last reading that is not 0", () => {
  const readings = [
    [1, 10, "40"],
    [1, 50, "0"],
    [1, 30, "37.5"],
    [2, 10, "0"],
    [3, 10, "80"],
  ] as const;
  const rows = readings.map(([thing_id, time, fuel]) => ({ thing_id, time, parameter_values: { fuel } }));
  const [section] = tankSnapshot.build(
    rows,
    [tankOf(1, "2000"), tankOf(2, "500"), tankOf(3)],
    sampleContext(),
  );
  expect(section!.rows.map(({ fuel }) => fuel)).toEqual(["750.00", "-", "-"]);
});

const truckOf = (id: number, keys: string[]) =>
  sampleThing(id, keys, { thing_details: { number_of_chambers: 3, capacity_c1: "2000", capacity_c3: 500 } });
const trucks = [truckOf(1, ["fuel_c3", "fuel_c1"]), truckOf(2, ["fuel_c1"]), truckOf(3, [])];
const sums = [
  sampleRow(1, "2026-03-01", {
    fuel_filled_c1: 100,
    fuel_dispensed_c1: 0,
    fuel_filled_c3: 20.5,
    fuel_dispensed_c3: -7,
    calculated_runhour: 600,
  }),
  sampleRow(1, "2026-03-03", { fuel_dispensed_c3: 30, calculated_runhour: 0 }),
];

test("a tanker's volumes come from each chamber's own capacity", () => {
  const levels = [
    sampleRow(1, "2026-03-01", {
      fuel_c1: { initial: 50, snapshot: 0 },
      fuel_c3: { initial: "10", snapshot: 20 },
    }),
  ];
  const sections = tankerDays.build({ sums, levels }, trucks, sampleContext());
  expect(cellsOf(sections[0]!)).toEqual([
    ["03 Mar 2026", "-", "-", "0.00", "-", "-", "0.00", "0.00", "30.00"],
    ["01 Mar 2026", "1000.00", "50.00", "1050.00", "-", "100.00", "100.00", "120.50", "0.00"],
  ]);
  expect(sections.map(({ columns }) => columns.length)).toEqual([9, 5, 1]);
});

test("fills and dispenses add up over chambers and days, and a day without data has no bar", () => {
  const sections = tankerFlows.build(sums, trucks, sampleContext());
  const section = sections[0]!;
  expect(cellsOf(section)).toEqual([
    ["03 Mar 2026", "-", "-", "-", "30.00", "0.00", "30.00"],
    ["01 Mar 2026", "100.00", "0.00", "20.50", "-", "120.50", "0.00"],
  ]);
  expect(section.columns[3]).toEqual({ dataIndex: "fuel_filled_c3", title: "Fuel Filled (Chamber-2) (L)" });
  expect(summaryValuesOf(section)).toEqual(["120.50 L", "30.00 L"]);
  expect(section.charts![0]!.series).toMatchObject([
    { name: "Fuel Fill", data: [120.5, null, 0] },
    { name: "Fuel Dispense", data: [0, null, 30] },
  ]);
  expect(sections.map(({ columns }) => columns.length)).toEqual([7, 3, 1]);
});

test("the run switch asks for the run time, and takes the other days out of the rows and totals", () => {
  expect(chamberKeysOf(trucks, true).sums).toContain("calculated_runhour");
  const context = sampleContext({ onlyRunDays: true });
  const [flows] = tankerFlows.build(sums, trucks, context);
  expect(summaryValuesOf(flows!)).toEqual(["120.50 L", "0.00 L"]);
  const [volumes] = tankerDays.build({ sums, levels: [] }, trucks, context);
  expect([flows!, volumes!].map(({ rows }) => rows.map(({ date }) => date))).toEqual([
    ["01 Mar 2026"],
    ["01 Mar 2026"],
  ]);
});
