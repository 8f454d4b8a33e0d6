import { describe, expect, it } from "vitest";
import type { SeriesPoint } from "@/data/series";
import { graphPoints, isDangerous, silenceOf, summaryOf, valueText } from "./figures";

const points: SeriesPoint[] = [
  [60_000, 5],
  [120_000, null],
  [180_000, 0],
  [240_000, 8],
  [300_000, 0],
];

it("sums up what was measured, and nothing else", () => {
  expect(summaryOf(points)).toEqual({
    average: "3.25",
    minimum: { value: "0.00", time: 180_000 },
    maximum: { value: "8.00", time: 240_000 },
  });
  const none = { value: "NA", time: 0 };
  expect(summaryOf([[60_000, null]])).toEqual({ average: "NA", minimum: none, maximum: none });
});

it.each([
  ["0", "0.00"],
  [7.456, "7.46"],
  ["", "NA"],
  [null, "NA"],
  ["off", "NA"],
])("the value %o reads %s", (value, text) => {
  expect(valueText(value)).toBe(text);
});

it.each([
  ["9.00", true],
  ["8.50", false],
  ["6.40", true],
  ["NA", false],
])("a pH of %s is dangerous: %s", (value, danger) => {
  expect(isDangerous(value, { key: "ph", name: "pH", unit: "", upper: 8.5, lower: 6.5 })).toBe(danger);
});

describe("points of a graph", () => {
  const readings: SeriesPoint[] = [
    [100_000, 1],
    [400_000, 2],
    [1_000_000, 3],
  ];
  it("span the window and break after a long silence, with every reading still there", () => {
    expect(graphPoints(readings, [0, 1200], 0, 300)).toEqual([
      [0, null],
      [100_000, 1],
      [400_000, 2],
      [700_000, null],
      [1_000_000, 3],
      [1_200_000, null],
    ]);
  });
  it("are one line where a thing is set up to speak once in two hours", () => {
    const hourly: SeriesPoint[] = [0, 1, 2].map((hour) => [hour * 3_600_000, hour]);
    const silence = silenceOf({ id: 1, name: "Meter", category: 79, offline_timeout: 7200 });
    expect(graphPoints(hourly, [0, 7200], 0, silence)).toEqual(hourly);
  });
  it("go on past the window with live readings, and averages stay as they are", () => {
    expect(graphPoints(readings, [100, 900], 0, 900)).toEqual(readings);
    expect(graphPoints(readings, [0, 1200], 3600, 1)).toEqual(readings);
  });
});
