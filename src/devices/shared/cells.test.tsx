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
  [1, "Strength: 14 (Good)", 3, "Power Status: On", 4, "(45.00%)"],
  [3, "Last Reported Strength: 14 (Good)", 0, "Last Reported Status: On", 0, ""],
])(
  "a device in state %i reads '%s' beside %i bars, and '%s' beside %i",
  (status_code, signal, signalBars, power, batteryBars, charge) => {
    const reported = { device_modem_type: "gprs", device_signal_strength: 14 } as const;
    const powered = { device_power_status: true, device_battery_percent: 45 };
    const device = { id: 7, status_code, ...reported, ...powered };
    const read = (cell: ReactElement) => {
      const { container } = render(cell);
      return [container.textContent, container.querySelectorAll(".lit").length];
    };
    expect(read(<NetworkCell device={device} withText />)).toEqual([`GPRS${signal}`, signalBars]);
    expect(read(<PowerCell device={device} withText />)).toEqual([power + charge, batteryBars]);
  },
);
