import { render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { SeriesPoint } from "@/data/series";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { QuarterHours } from "./QuarterHours";

vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

it.each<[range: string, quarterHours: SeriesPoint[], last: string]>([
  [
    "today",
    [
      [0, 4],
      [900_000, 927_914.394],
      [1_800_000, null],
    ],
    "927914.39",
  ],
  [
    "yesterday",
    [
      [0, 4],
      [900_000, 5],
    ],
    "5.00",
  ],
  ["custom", [[0, null]], "NA"],
])("the last average is that of the graph, also of %s", async (range, quarterHours, last) => {
  const selected = { key: "totalizer", name: "Totalizer", unit: "m³" };
  const none = { value: "NA", time: 0 };
  const trend = {
    range,
    quarterHours,
    selected,
    parameters: [selected],
    hasReadings: true,
    window: [0, 3600],
  };
  const props = {
    trend: { ...trend, points: [], period: 0, average: "NA", minimum: none, maximum: none },
    thing: { id: 7 },
    row: { time: 60, data: {} },
    page: { user_preferences: {} },
  };
  render(<QuarterHours {...(props as unknown as TrendViewProps)} />);
  expect((await screen.findByText(/^Last 15 Min/)).textContent).toBe(`Last 15 Min Average ${last}`);
});
