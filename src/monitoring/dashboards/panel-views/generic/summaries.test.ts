import { expect, test, vi } from "vitest";
import { getThingRows } from "@/data/live";
import type { Thing, ThingCategory } from "@/data/records";
import { fetchSummaryValues, summariesOf, type SummaryEntry } from "./summaries";

vi.mock("@/data/live", () => ({ getThingRows: vi.fn<typeof getThingRows>() }));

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

test("on the day of another controller there is no run time, and its count takes none off the month", async () => {
  const category = { id: 18, pages: { panel: { summary_value: entries } } } as ThingCategory;
  const rowsOf = (parameter: string, sums: number[]) =>
    sums.map((sum, time) => ({ thing_id: 7, time, parameter_values: { [parameter]: { sum } } }));
  const sums: Partial<Record<string, number[]>> = {
    calculated_runhour: [-57_600_123],
    fuel_consumption: [30, -900, 12.5],
  };
  vi.mocked(getThingRows).mockImplementation(async (_ids, _things, _range, _period, [key = ""]) =>
    rowsOf(key, sums[key] ?? []),
  );
  const { sums: fetched } = await fetchSummaryValues(
    { client_id: 1, application_id: 16 },
    [generator],
    [category],
  );
  expect(summariesOf(generator, entries, fetched).map(({ value }) => value)).toEqual(["NA", "42.50 L"]);
});
