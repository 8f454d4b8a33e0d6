import { expect, test } from "vitest";
import type { ThingParameter } from "@/data/records";
import { anyMakeAndKva } from "../framework/make-and-kva";
import { cellsOf, fileTextsOf, sampleContext, sampleThing, summaryValuesOf } from "../framework/samples";
import { generatorLifetimes } from "./lifetime";

const summed = (key: string, sum?: number): ThingParameter => ({
  key,
  name: "",
  aggregated_value: { lifetime: { sum } },
});
const things = [
  [
    { key: "rnhr", name: "", value: "1234.5" },
    summed("calculated_runhour", 60),
    summed("fuel_consumption", 1.004),
  ],
  [
    { key: "rnhr", name: "", value: "0" },
    summed("calculated_runhour", 1800),
    summed("fuel_consumption", 1.004),
  ],
  [
    { key: "rnhr", name: "", value: "4.1" },
    { key: "enrg", name: "", value: "12" },
    summed("calculated_energy", 99),
  ],
  [{ key: "enrg", name: "", value: "" }, summed("calculated_energy", 8), summed("fuel_consumption")],
].map((parameters, id) => sampleThing(id, [], { parameters }));

test("a set's own counters go first, and the totals are those of the figures shown", () => {
  const context = sampleContext({ choice: { ...anyMakeAndKva(), kva: "125" }, vendor_id: 1062 });
  const sections = generatorLifetimes.build(undefined, things, context);
  const [section] = sections;
  expect(cellsOf(section!)).toEqual([
    ["Thing 0", "1234:30:00", "1.00", "0.00"],
    ["Thing 1", "00:30:00", "1.00", "0.00"],
    ["Thing 2", "04:06:00", "0.00", "12.00"],
    ["Thing 3", "00:00:00", "-", "8.00"],
  ]);
  expect(section).toMatchObject({
    info: ["KVA - 125"],
    columns: [{ sort: "text" }, { sort: "number" }, { sort: "number" }, { sort: "number" }],
  });
  expect(summaryValuesOf(section!)).toEqual(["1239:06:00 SMU", "2.00 L", "20.00 kWh"]);
  const texts = fileTextsOf(generatorLifetimes.blocks!(sections, context));
  expect(texts).toEqual(["\nInsights", "Table", "Detailed data", "Table"]);
});
