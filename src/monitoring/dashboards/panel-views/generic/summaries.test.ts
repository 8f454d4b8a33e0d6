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

test("a counter that was reset tells no run time and takes nothing off the month; a machine that stood still has 0", async () => {
  const category = { id: 18, pages: { panel: { summary_value: entries } } } as ThingCategory;
  const idle = { ...generator, id: 8 };
  const rowsOf = (parameter: string, sums: number[]) => [
    ...sums.map((sum, time) => ({ thing_id: 7, time, parameter_values: { [parameter]: { sum } } })),
    { thing_id: 8, time: 0, parameter_values: { [parameter]: { sum: 0 } } },
  ];
  const sums: Partial<Record<string, number[]>> = {
    calculated_runhour: [-57_600_123],
    fuel_consumption: [30, -900, 12.5],
  };
  vi.mocked(getThingRows).mockImplementation(async (_ids, _things, _range, _period, [key = ""]) =>
    rowsOf(key, sums[key] ?? []),
  );
  const { sums: fetched } = await fetchSummaryValues(
    { client_id: 1, application_id: 16 },
    [generator, idle],
    [category],
  );
  const valuesOf = (thing: Thing) => summariesOf(thing, entries, fetched).map(({ value }) => value);
  expect([generator, idle].map(valuesOf)).toEqual([
    ["NA", "42.50 L"],
    ["0:00:00", "0.00 L"],
  ]);
});

test("today's, yesterday's and the month's figures add up those days, for each machine by itself", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00:00Z") });
  const durations = ["today", "yesterday", "month"] as const;
  const keys = ["calculated_runhour", "distance_travelled", "fuel_consumption"];
  const summary_value = durations.map((duration, place) => ({
    parameter: keys[place]!,
    attribute: "sum",
    duration,
    type: "value",
  }));
  const category = { id: 18, pages: { panel: { summary_value } } } as ThingCategory;
  const other = { ...generator, id: 8 };
  // Each day of March has its own number of litres and kilometres; the other machine's are ten times as many.
  vi.mocked(getThingRows).mockImplementation(async (_ids, thing_ids, [from, upto], _period, [key = ""]) =>
    Array.from({ length: 31 }, (_, day) => Date.parse("2026-03-01") / 1000 + 86_400 * day)
      .filter((time) => time >= from && time <= upto)
      .flatMap((time) =>
        thing_ids.map((thing_id) => ({
          thing_id,
          time,
          parameter_values: {
            [key]: { sum: new Date(time * 1000).getUTCDate() * (thing_id === 7 ? 1 : 10) },
          },
        })),
      ),
  );
  const { sums } = await fetchSummaryValues(
    { client_id: 1, application_id: 16 },
    [generator, other],
    [category],
  );
  vi.useRealTimers();
  // The month's is 1 + 2 + … + 31.
  const [today, yesterday, month] = [10, 9, 496];
  expect([sums[7], sums[8]].map((one) => keys.map((key) => one?.[key]))).toEqual([
    [today, yesterday, month],
    [10 * today, 10 * yesterday, 10 * month],
  ]);
});
