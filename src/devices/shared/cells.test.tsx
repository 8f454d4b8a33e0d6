import { act, cleanup, render } from "@testing-library/react";
import type { ReactElement } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { now } from "@/data/time";
import { NetworkCell, PowerCell, RecentData } from "./cells";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test("a device that falls silent turns offline, although nothing tells of it", () => {
  const { container } = render(<RecentData at={now()} />);
  expect(container.textContent).toContain("Online");
  act(() => void vi.advanceTimersByTime(16 * 60_000));
  expect(container.textContent).toContain("Offline");
});

test.each([
  [
    "an online device shows its signal and charge, in words and bars",
    1,
    { text: "GPRSStrength: 14 (Good)", bars: 3, marks: ["Strength: 14 (Good)"] },
    { text: "Power Status: On(45.00%)", bars: 4, marks: ["Power Status: On", "Charging"] },
  ],
  [
    "an offline device shows what it reported last, and no bars",
    3,
    {
      text: "GPRSLast Reported Strength: 14 (Good)",
      bars: 0,
      marks: ["Last Reported Strength: 14 (Good)"],
    },
    { text: "Last Reported Status: On", bars: 0, marks: ["Last Reported Status: On", "Not charging"] },
  ],
])("%s", (_, status_code, network, power) => {
  const reported = { device_modem_type: "gprs", device_signal_strength: 14 } as const;
  const powered = { device_power_status: true, device_battery_percent: 45, device_charging_status: true };
  const device = { id: 7, status_code, ...reported, ...powered };
  const read = (cell: ReactElement) => {
    const { container } = render(cell);
    const marks = [...container.querySelectorAll("[aria-label]")].map((mark) => mark.ariaLabel);
    return { text: container.textContent, bars: container.querySelectorAll(".lit").length, marks };
  };
  expect(read(<NetworkCell device={device} withText />)).toEqual(network);
  expect(read(<PowerCell device={device} withText />)).toEqual(power);
});

test.each([
  ["an empty battery is told", 0, "Power Status: On(0%)"],
  ["a device without a battery tells nothing of one", undefined, "Power Status: On"],
])("%s", (_, device_battery_percent, text) => {
  const device = { id: 7, status_code: 1, device_power_status: true, device_battery_percent };
  expect(render(<PowerCell device={device} withText />).container.textContent).toBe(text);
});
