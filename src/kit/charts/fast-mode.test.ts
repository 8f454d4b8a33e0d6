import { expect, test } from "vitest";
import { standout, withFastMode } from "./fast-mode";

test.each([
  [[5, 5, 90, 6], 90],
  [[50, 51, 2, 49], 2],
  [[0, 0, 1], 1],
  [[7], 7],
  [[], undefined],
  [Object.assign([], { hasNulls: true }), null],
])("of %j one pixel shows %j", (values, shown) => expect(standout(values)).toBe(shown));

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
