import { render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import type { SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { QuarterHours } from "./QuarterHours";
// It is loaded when it is first shown, which on a busy machine takes longer than a test waits.
import "../fifteen-minutes/FifteenMinGraphSection";

vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData?: GraphData }) =>
    graphData && <output>{(graphData.config!.xAxis as { title: { text: string } }).title.text}</output>,
}));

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
    trend: { ...trend, points: [[60_000, 7]], period: 0, average: "NA", minimum: none, maximum: none },
    thing: { id: 7 },
    row: { time: 60, data: { totalizer: 7 } },
    page: { user_preferences: {} },
  };
  render(<QuarterHours {...(props as unknown as TrendViewProps)} />);
  expect((await screen.findByText(/^Last 15 Min/)).textContent).toBe(`Last 15 Min Average ${last}`);
  expect(screen.getByText(/^Realtime/).textContent).toBe("Realtime 7.00");
  const graphs = screen.getAllByRole("status").map(({ textContent }) => textContent);
  expect(graphs).toEqual(["Raw Trend", ...(last === "NA" ? [] : ["15 Min Average Trend"])]);
});
