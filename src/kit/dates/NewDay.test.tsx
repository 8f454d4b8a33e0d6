import { cleanup, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { formatTime, readIsoTime, setCustomerZone, setUserZone, userZone } from "@/data/time";
import { NewDay } from "./NewDay";

const zone = userZone();
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  setUserZone(zone);
  setCustomerZone();
  vi.useRealTimers();
});

const openAt = (time: string, onBegin: () => void, shown?: string) => {
  vi.setSystemTime(readIsoTime(time) * 1000);
  render(<NewDay zone={shown} onBegin={onBegin} />);
};

test.each<[user: string, times: string[], shown?: string]>([
  ["Asia/Dubai", ["00:00"]],
  // Where a page shows India's days to everybody.
  ["Asia/Dubai", ["22:30"], "Asia/Kolkata"],
  ["Asia/Kolkata", ["00:00"]],
  // Until then yesterday's figures may still grow.
  ["Asia/Singapore", ["00:00", "02:30"]],
])("for a customer in India somebody in %s begins the day at %s", (user, expected, shown) => {
  setUserZone(user);
  setCustomerZone("Asia/Kolkata");
  const told: string[] = [];
  openAt("2026-12-31T12:00", () => told.push(formatTime(Date.now() / 1000, "HH:mm")), shown);
  vi.advanceTimersByTime(86_400_000);
  expect(told).toEqual(expected);
});

test("between two days it tells each hour, for figures that grow", () => {
  const told: string[] = [];
  const tell = (what: string) => () => told.push(`${what} ${formatTime(Date.now() / 1000, "HH:mm")}`);
  vi.setSystemTime(readIsoTime("2026-12-31T22:20") * 1000);
  render(<NewDay onBegin={tell("day")} onHour={tell("hour")} />);
  vi.advanceTimersByTime(3 * 3_600_000);
  expect(told).toEqual(["hour 23:20", "day 00:00", "hour 01:00"]);
});

test("a laptop that wakes up in the morning hears of the new day once it has a network", () => {
  const onBegin = vi.fn<() => void>();
  openAt("2026-12-31T22:00", onBegin);
  const network = vi.spyOn(navigator, "onLine", "get").mockReturnValue(false);
  vi.advanceTimersByTime(36_000_000);
  expect(onBegin).not.toHaveBeenCalled();

  network.mockReturnValue(true);
  window.dispatchEvent(new Event("online"));
  vi.advanceTimersByTime(60_000);
  expect(onBegin).toHaveBeenCalledOnce();
});
