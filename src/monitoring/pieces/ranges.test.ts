import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { formatTime, setUserZone } from "@/data/time";
import { ranges } from "./ranges";

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:07+05:30") });
});
afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test("each choice of days spans what its name says", () => {
  const days = ranges.map(({ name, range }) =>
    [name, ...range().map((at) => formatTime(at, "DD MMM YYYY HH:mm"))].join(", "),
  );
  expect(days).toEqual([
    "This Month, 01 Mar 2026 00:00, 31 Mar 2026 23:59",
    "Last Month, 01 Feb 2026 00:00, 28 Feb 2026 23:59",
    "Last 3 Months, 01 Dec 2025 00:00, 28 Feb 2026 23:59",
    "Last 30 Days, 08 Feb 2026 00:00, 10 Mar 2026 23:59",
    "Last 120 Days, 10 Nov 2025 00:00, 10 Mar 2026 23:59",
  ]);
});
