import { expect, test } from "vitest";
import { stationGraph, type StationGraphLook } from "./graphs";

test.each<[StationGraphLook, number, string]>([
  [{ name: "Current", unit: "A", height: 150 }, 9.5, "<b>Current:</b> 9.50 A"],
  [{ name: "Status", isState: true, height: 150 }, 1, "Status: ON"],
])("%o tells when it was %s", (look, y, value) => {
  const { formatter } = stationGraph(look, []).config!.tooltip as {
    formatter(this: { x: number; y: number }): string;
  };
  const x = new Date(2026, 11, 29, 19, 5, 9).getTime();
  expect(formatter.call({ x, y })).toBe(`Tuesday, 29th December, 19:05:09<br/>${value}`);
});
