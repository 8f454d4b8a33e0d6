import { expect, test } from "vitest";
import { standouts, withFastMode } from "./fast-mode";

test.each([
  [[5, 5, 90, 6], 90],
  [[50, 51, 2, 49], 2],
  [[0, 0, 1], 1],
  [[7], 7],
  [[], undefined],
  [Object.assign([], { hasNulls: true }), null],
])("of %j one pixel shows %j", (values, shown) => expect(standouts()(values)).toBe(shown));

test.each([
  ["12 12 0 | 12 0 12 | 0 12 12", "0 12 0"],
  ["5 5 20 | 5 25 5 | 5 5 5", "20 25 5"],
])("a load that pauses isn't off, and no peak gives way to a lower one: %s reads %s", (readings, line) => {
  const pixels = readings.split(" | ").map((pixel) => pixel.split(" ").map(Number));
  expect(pixels.map(standouts()).join(" ")).toBe(line);
});

test("a silence that begins in the pixel of the last readings is a gap", () => {
  const pixels = [Object.assign([5, 5], { hasNulls: true }), [], [6], []];
  expect(pixels.map(standouts())).toEqual([5, null, 6, undefined]);
});

const points = (count: number) => Array.from({ length: count }, (_, index) => [index, index]);
const time = { type: "datetime" } as const;

test.each([
  ["a day of readings", { xAxis: time, series: [{ data: points(2880) }] }, false],
  ["a month of readings", { xAxis: time, series: [{ data: points(86_400) }] }, true],
  ["several axes", { xAxis: [time, time], series: [{ data: points(5000) }] }, true],
  [
    "a series that asks for all its points",
    { xAxis: time, series: [{ data: points(9000), boostThreshold: 0 }] },
    false,
  ],
  [
    "a chart that asks for all its points",
    { xAxis: time, plotOptions: { series: { boostThreshold: 0 } }, series: [{ data: points(9000) }] },
    false,
  ],
  ["no time axis", { series: [{ data: points(9000) }] }, false],
])("the fast mode and %s", (_, options, isFast) => {
  const [series] = withFastMode(options as Parameters<typeof withFastMode>[0]);
  expect("dataGrouping" in series!).toBe(isFast);
});
