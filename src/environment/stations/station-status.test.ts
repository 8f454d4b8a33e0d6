import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { returnPumpStatus, type CityStation } from "./station-status";

const NOW = 1_000_000;
beforeAll(() => void vi.useFakeTimers({ now: NOW * 1000 }));
afterAll(() => void vi.useRealTimers());

const on = (...names: string[]) => ({ parameters: names.map((name) => ({ name, value: "ON" })) });

test.each<[kind: number, age: number, Partial<CityStation>, string]>([
  [4, 900, on("Pump 1"), "online"],
  [12, 901, on("Pump 1"), "shutdown"],
  [4, 0, on("Penstock Level", "Sump Level", "Rainfall", "Penstock", "Sump"), "offline"],
  [4, 0, { parameters: [{ name: "Pump 1", value: "OFF" }] }, "offline"],
  [4, 0, { last_data_send: "" }, "shutdown"],
  [5, 900, {}, "offline"],
  [5, 899, {}, "online"],
  [7, 1799, {}, "online"],
  [7, 1800, {}, "offline"],
  [11, 0, { rainfall_1: { value: "0.0" }, rainfall_24: { value: "2.5" } }, "online_last_24_hours"],
  [11, 0, { status: "offline", rainfall_1: { value: 3 } }, "offline"],
])("kind %i, data of %i s ago, %j", (sub_category, age, more, status) => {
  const station = { id: 1, name: "", lat: 0, long: 0, sub_category, last_data_send: NOW - age, ...more };
  expect(returnPumpStatus(station)).toBe(status);
});
