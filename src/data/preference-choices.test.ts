import { afterEach, expect, test, vi } from "vitest";
import { timeZoneOptions } from "./preference-choices";

afterEach(() => vi.unstubAllGlobals());

test("time zones have their present names, and the chosen one is among them", () => {
  const supportedValuesOf = () => ["Asia/Calcutta", "America/New_York"];
  vi.stubGlobal("Intl", { ...Intl, supportedValuesOf });
  const cities = (chosen?: string) => timeZoneOptions(chosen).map(({ value, label }) => [value, label]);
  const known = [
    ["America/New_York", "America/New York"],
    ["Asia/Kolkata", "Asia/Kolkata"],
  ];
  expect(cities()).toEqual(known);
  expect(cities("Asia/Kolkata")).toEqual(known);
  expect(cities("Asia/Dubai")).toEqual([known[0], ["Asia/Dubai", "Asia/Dubai"], known[1]]);
});
