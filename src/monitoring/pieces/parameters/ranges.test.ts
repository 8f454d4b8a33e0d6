import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { setUserZone, type TimeRange } from "@/data/time";
import { wholePeriods } from "@/data/series";
import { periodOf, rangeFor, windowOf, type TrendRange } from "./ranges";

const DAY = 86_400;
const at = (text: string) => Date.parse(`${text}+05:30`) / 1000;

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: at("2024-01-12T10:07") * 1000 });
});
afterEach(() => {
  setUserZone("UTC");
  vi.useRealTimers();
});

const temperature = { key: "temp", name: "temp", allowed_visualizations: ["raw", "avg"] };
const energy = { key: "enrg", name: "enrg", allowed_visualizations: ["sum"] };
const custom: TimeRange = [1, 2];

describe("the range that a graph begins with", () => {
  it.each([
    ["readings without a wish", temperature, undefined, undefined, "last_24_hrs"],
    ["readings of yesterday", temperature, "yesterday", undefined, "yesterday"],
    ["a word that is no range", temperature, "constructor", undefined, "last_24_hrs"],
    ["a window of one's own", temperature, "custom", custom, "custom"],
    ["the same without its times", temperature, "custom", undefined, "last_24_hrs"],
    ["sums of a day", energy, "today", undefined, "last_7_days"],
    ["sums of a window of one's own", energy, "custom", custom, "custom"],
    ["what has no graph", { key: "lat", name: "lat" }, "today", undefined, undefined],
  ])("%s", (_, parameter, wanted, window, range) => {
    expect(rangeFor(parameter, wanted, window)).toBe(range);
  });
});

describe("what one point covers", () => {
  it.each<[TrendRange, number, boolean, number]>([
    ["last_24_hrs", DAY, true, 0],
    ["last_7_days", 7 * DAY, true, 3600],
    ["custom", 3 * DAY, true, 0],
    ["custom", 3 * DAY + 1, true, 3600],
    ["custom", 8 * DAY, true, 3600],
    ["custom", 8 * DAY + 1, true, DAY],
    ["last_7_days", 7 * DAY, false, 3600],
    ["custom", 3600, false, 3600],
    ["custom", 8 * DAY + 1, false, DAY],
  ])("%s over %i s, with readings: %s", (range, span, withReadings, period) => {
    expect(periodOf(range, [1000, 1000 + span], withReadings)).toBe(period);
  });

  it.each([
    [0, "2024-01-12T10:07"],
    [900, "2024-01-12T10:15"],
    [3600, "2024-01-12T10:00"],
    [DAY, "2024-01-12T00:00"],
  ])("a window of %i s begins where the platform's own does", (period, start) => {
    const window: TimeRange = [at("2024-01-12T10:07"), at("2024-01-13T10:07")];
    expect(wholePeriods(window, period)).toEqual([at(start), window[1]]);
  });
});

it("windows follow the user's days", () => {
  const now = at("2024-01-12T10:07");
  expect(windowOf("last_24_hrs", undefined)).toEqual([now - DAY, now]);
  expect(windowOf("yesterday", undefined)).toEqual([at("2024-01-11T00:00"), at("2024-01-12T00:00") - 1]);
  expect(windowOf("last_7_days", undefined)).toEqual([at("2024-01-05T00:00"), now]);
  expect(windowOf("custom", custom)).toBe(custom);
});
