import { expect, onTestFinished, test } from "vitest";
import type { Thing } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import type { Context } from "../framework/builder";
import { sampleContext, sampleRow, sampleThing } from "../framework/samples";
import { generatorTrends } from "./critical";

const sums = [
  sampleRow(1, "2026-03-01", { calculated_runhour: 7200, fuel_consumption: 20, enrg: 80 }),
  sampleRow(1, "2026-03-03", { calculated_runhour: 1800, fuel_consumption: 5 }),
  sampleRow(3, "2026-03-02", { calculated_runhour: 3600, fuel_consumption: 10, calculated_energy: 30 }),
];
const full = sampleThing(1, ["fuel"]);
const mechanical = (...keys: string[]) =>
  sampleThing(1, keys, { thing_details: { dg_parameter_type: "mechanical" } });
const build = (thing: Thing, context?: Partial<Context>) =>
  generatorTrends.build(sums, [thing], sampleContext(context))[0]!;

test.each([
  [
    full,
    {},
    "02:30 Hrs|25.00 L|80.00 kWh|4.00 kWh/L",
    "32.00 kWh|10.00 L/Hr|0.25 L/kWh",
    "Runhour vs Fuel vs Energy",
  ],
  [full, { template_id: 24 }, "02:30 Hrs|80.00 kWh", "32.00 kWh", "Runhour vs Energy"],
  [mechanical(), { template_id: 21 }, "02:30 Hrs|25.00 L", "10.00 L/Hr", "Runhour vs Fuel"],
  [mechanical("fuel"), { vendor_id: 1062 }, "02:30 SMU|25.00 L", "10.00 L/SMU", "Runhour vs Fuel"],
  [mechanical(), {}, "02:30 Hrs", "", "Runhour"],
  [sampleThing(2, []), {}, "00:00 Hrs|0.00 L|0.00 kWh|-", "-|-|-", "Runhour vs Fuel vs Energy"],
])("the kind of set decides what is shown (%#)", (thing, context, totals, ratios, text) => {
  const { trends, kpis, combined } = build(thing, context);
  expect([trends, kpis].map((items) => items.map(({ value }) => value).join("|"))).toEqual([totals, ratios]);
  expect(combined.xAxis).toMatchObject({ title: { text } });
});

test("all charts stand on the user's clock", () => {
  setUserZone("Asia/Kolkata");
  onTestFinished(() => setUserZone());
  const { trends, combined } = build(full);
  const zones = [...trends.map(({ chart }) => chart), combined].map(({ timezone }) => timezone);
  expect(zones).toEqual(Array<string>(5).fill("Asia/Kolkata"));
});

test("a day without data has no run time, and is a gap in the other charts", () => {
  const drawn = build(full).trends.map(({ name, chart }) => {
    const { data } = chart.series![0] as { data: [number, unknown][] };
    return { name, values: data.map(([, value]) => value), times: data.map(([time]) => time / 1000) };
  });
  const days = ["2026-03-01", "2026-03-02", "2026-03-03"].map(readIsoTime);
  expect(drawn.map(({ times }) => times)).toEqual(drawn.map(() => days));
  expect(drawn.map(({ name, values }) => [name, ...values])).toEqual([
    ["Runhour", 2, 0, 0.5],
    ["Fuel Consumption", 20, null, 5],
    ["Energy Generation", 80, null, null],
    ["Energy Generation per unit Fuel", 4, null, 0],
  ]);
});

test("the energy of a set without a counter of its own is what the platform adds up", () => {
  const { trends } = build(sampleThing(3, ["calculated_energy"]));
  const drawn = trends.map(({ name, value, chart }) => {
    const { data } = chart.series![0] as { data: [number, unknown][] };
    return [name, value, ...data.map(([, read]) => read)];
  });
  expect(drawn).toEqual([
    ["Runhour", "01:00 Hrs", 0, 1, 0],
    ["Fuel Consumption", "10.00 L", null, 10, null],
    ["Energy Generation", "30.00 kWh", null, 30, null],
    ["Energy Generation per unit Fuel", "3.00 kWh/L", null, 3, null],
  ]);
});

test("one chart has all trends together, each on the scale of its unit, without the scales of those that lack data", () => {
  expect(build(full).combined.legend).toMatchObject({ enabled: true });
  const drawn = ({ combined: { series, yAxis } }: ReturnType<typeof build>) => {
    const scales = yAxis as { title: { text: string }; visible: boolean }[];
    return (series as { name: string; yAxis: number; data: unknown[][] }[]).map((line) => {
      const { title, visible } = scales[line.yAxis]!;
      return [line.name, visible && title.text, ...line.data.map(([, value]) => value)];
    });
  };
  expect(drawn(build(full))).toEqual([
    ["Runhour", "Hr", 2, 0, 0.5],
    ["Fuel Consumption", "L", 20, null, 5],
    ["Energy Generation", "kWh", 80, null, null],
  ]);
  const idle = sampleThing(2, []);
  expect(drawn(build(idle)).map(([, scale]) => scale)).toEqual(["Hr", false, false]);
  // Each small chart says by itself that it has none.
  const notes = (thing: Thing) => build(thing).trends.map(({ chart }) => Boolean(chart.subtitle));
  expect([notes(full), notes(idle)]).toEqual([
    [false, false, false, false],
    [false, true, true, true],
  ]);
});
