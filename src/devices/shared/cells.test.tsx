import { act, cleanup, render } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { now } from "@/data/time";
import { RecentData } from "./cells";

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
