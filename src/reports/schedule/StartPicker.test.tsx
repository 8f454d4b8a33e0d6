import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { StartPicker } from "./StartPicker";

test("a schedule that has begun can get another hour, and no other day that is over", () => {
  vi.useFakeTimers({ now: new Date("2026-12-20T10:00:00Z") });
  const begun = Date.parse("2026-12-12T09:30:00Z") / 1000;
  render(<StartPicker open zone="UTC" value={begun} stored={begun} />);
  const isBarred = (day: number) => screen.getByTitle(`2026-12-${day}`).className.includes("disabled");
  expect([11, 12, 13, 20].map(isBarred)).toEqual([true, false, true, false]);
  vi.useRealTimers();
});
