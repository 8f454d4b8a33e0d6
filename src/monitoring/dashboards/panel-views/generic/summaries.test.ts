import { expect, test } from "vitest";
import type { Thing } from "@/data/records";
import { summariesOf, type SummaryEntry } from "./summaries";

const entries: SummaryEntry[] = [
  { parameter: "calculated_runhour", attribute: "sum", duration: "today", type: "time" },
  { parameter: "fuel_consumption", attribute: "sum", duration: "month", type: "value" },
  { parameter: "distance_travelled", attribute: "sum", duration: "today", type: "value" },
];
const generator: Thing = {
  id: 7,
  name: "DG",
  category: 18,
  parameters: [
    { key: "calculated_runhour", name: "Runhour" },
    { key: "fuel_consumption", name: "Fuel Consumption", unit: "L" },
  ],
};

test.each([
  [{ 7: { calculated_runhour: 3725.5, fuel_consumption: 12.5 } }, ["1:02:05", "12.50 L"]],
  [{ 7: { calculated_runhour: 360_000 } }, ["100:00:00", "NA"]],
  [undefined, ["NA", "NA"]],
])("sums of %j", (sums, values) => {
  const summaries = summariesOf(generator, entries, sums);
  expect(summaries.map(({ title }) => title)).toEqual(["Today's Runhour", "Month's Fuel Consumption"]);
  expect(summaries.map(({ value }) => value)).toEqual(values);
});
