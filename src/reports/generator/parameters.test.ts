import { expect, test } from "vitest";
import { anyMakeAndKva } from "../framework/make-and-kva";
import {
  cellsOf,
  fileTextsOf,
  sampleContext,
  sampleRow,
  sampleThing,
  summaryValuesOf,
} from "../framework/samples";
import { generatorParameters } from "./parameters";

const choice = { ...anyMakeAndKva(), make: "Halden" };
const things = [1, 2, 3, 4, 5, 6, 7].map((id) =>
  sampleThing(id, [], { thing_details: { kva: id === 1 ? 100 : "" } }),
);
const sums = [
  sampleRow(1, "2026-03-01", {
    calculated_runhour: 7200,
    enrg: 80,
    fuel_consumption: 20,
    fuel_filled: 60,
    fuel_theft: 4,
  }),
  sampleRow(2, "2026-03-01", { calculated_runhour: 450_000, enrg: 10 }),
  sampleRow(3, "2026-03-02", { fuel_consumption: 20 }),
];

test("a row for each set, and the first of the largest consumers", () => {
  const [section] = generatorParameters.build(sums, things, sampleContext({ choice }));
  expect(cellsOf(section!).slice(0, 3)).toEqual([
    ["Thing 1", "02:00:00", "20.00", "80.00", "60.00", "4.00", "10.00", "0.25", "4.00", "50.00"],
    ["Thing 2", "125:00:00", "0.00", "10.00", "0.00", "0.00", "0.00", "0.00", "-", "-"],
    ["Thing 3", "00:00:00", "20.00", "0.00", "0.00", "0.00", "-", "-", "0.00", 0],
  ]);
  expect(summaryValuesOf(section!)).toEqual(["40.00 L", "Thing 1 (20.00 L)"]);
  expect(section!.info).toEqual(["Make - Halden"]);
  expect(section!.columns.map(({ sort }) => sort)).toEqual(["text", ...Array<string>(9).fill("number")]);
});

test("the chart of many sets has the share of each, and the thirstiest is named", () => {
  const many = Array.from({ length: 43 }, (_, place) => sampleThing(place + 1, []));
  const rows = many.map(({ id }) => sampleRow(id, "2026-03-01", { fuel_consumption: id === 43 ? 58 : 1 }));
  const [section] = generatorParameters.build(rows, many, sampleContext({ choice }));
  const drawn = section!.charts!.flatMap(({ xAxis, series }) => {
    const shares = (series![0] as { data: number[] }).data;
    return (xAxis as { categories: string[] }).categories.map((name, place) => `${name}: ${shares[place]}`);
  });
  expect(drawn).toEqual(many.map(({ id, name }) => `${name}: ${id === 43 ? 58 : 1}`));
  expect(summaryValuesOf(section!)).toEqual(["100.00 L", "Thing 43 (58.00 L)"]);
});

test("a file draws the shares by fives, all on one scale", () => {
  const context = sampleContext({ choice, isFile: true });
  const sections = generatorParameters.build(sums, things, context);
  expect(sections[0]!.charts).toMatchObject([
    { series: [{ data: [50, null, 50, null, null] }] },
    { xAxis: { categories: ["Thing 6", "Thing 7", "", "", ""] }, yAxis: sections[0]!.charts![0]!.yAxis },
  ]);
  expect(fileTextsOf(generatorParameters.blocks!(sections, context))).toEqual([
    "\nFuel Consumption",
    "Total Fuel Consumption: 40.00 L\nMax Fuel Consumption: Thing 1 (20.00 L)",
    ...["Graph", "Graph", "Detailed data", "Table"],
  ]);
});
