import { expect, test } from "vitest";
import { distanceText, durationText, pathOf, speedText, stopsOf } from "./path";

const way = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ lat: 10 + index / 100, lng: 70, time: index * 60 }));

test.each([
  [20, [0, 5, 10, 15, 19]],
  [120, [0, 14, 28, 42, 56, 70, 84, 98, 112, 119]],
  [1, [0]],
  [0, []],
])("of %i points these get an address", (count, places) => {
  expect(stopsOf(way(count)).map(({ time }) => time / 60)).toEqual(places);
});

test("speed, distance and duration of a way", () => {
  const half = [
    { lat: 0, lng: 0, time: 0 },
    { lat: 0, lng: 0.11229, time: 1800 },
  ];
  expect(distanceText(half)).toBe("12.50 Km");
  expect(speedText(half)).toBe("25.00 Kmph");
  expect(durationText(-3600, half, "Hrs")).toBe("01:30 Hrs");
  expect([
    distanceText(half.slice(1)),
    speedText(half.slice(1)),
    durationText(undefined, half, "Hrs"),
  ]).toEqual(["NA", "NA", "NA"]);
});

test("reports without a position are no part of the way", () => {
  const row = (lat: unknown, long: unknown) => ({
    thing_id: 1,
    time: 5,
    parameter_values: { lat, long } as never,
  });
  expect(pathOf([row("12.5", "77.1"), row(0, 0), row(null, "x")])).toEqual([
    { lat: 12.5, lng: 77.1, time: 5 },
  ]);
});
