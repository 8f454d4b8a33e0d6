import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { Component } from "react";
import { expect, it, vi } from "vitest";
import type { SeriesPoint } from "@/data/series";
import type { GraphData } from "@/kit/charts/graph-data";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { QuarterHours } from "./QuarterHours";
// It is loaded when it is first shown, which on a busy machine takes longer than a test waits.
import "../fifteen-minutes/FifteenMinGraphSection";

interface TimeAxis {
  title: { text: string };
  events: { afterSetExtremes(extremes: { userMin?: number; userMax?: number; trigger?: string }): void };
}
/** Stands in for the drawn graph, and says which time it shows. Its axes are drawn once. */
class Graph extends Component<{ graphData?: GraphData }, { time?: string }> {
  override state = { time: "" };
  private readonly drawn = this.props.graphData?.config?.xAxis as TimeAxis | undefined;
  readonly chartRef = {
    current: {
      xAxis: [{ setExtremes: (from: number, to: number) => this.show(from, to) }],
      zoomOut: () => this.setState({ time: "" }),
    },
  };
  private get axis() {
    return this.props.graphData!.config!.xAxis as TimeAxis;
  }
  private show(userMin: number, userMax: number) {
    this.setState({ time: ` ${userMin}-${userMax}` });
    this.axis.events.afterSetExtremes({ userMin, userMax });
  }
  override render() {
    if (!this.props.graphData) return null;
    const { events } = this.axis;
    const [{ data }] = this.props.graphData.series_data as [{ data: SeriesPoint[] }];
    const values = data.map(([, value]) => value);
    const zoom = (userMin?: number, userMax?: number) => () =>
      events.afterSetExtremes({ userMin, userMax, trigger: "zoom" });
    return (
      <>
        <output title={values.join()}>{`${this.drawn?.title.text}${this.state.time}`}</output>
        <button onClick={zoom(1, 9)}>Closer</button>
        <button onClick={zoom()}>Back</button>
      </>
    );
  }
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  get GraphHighcharts() {
    return Graph;
  },
}));

function viewOf(range: string, quarterHours: SeriesPoint[], more?: Partial<TrendViewProps["trend"]>) {
  const selected = { key: "totalizer", name: "Totalizer", unit: "m³" };
  const none = { value: "NA", time: 0 };
  // Two follow each other, and then it was silent for almost an hour.
  const points = [15, 16, 74].map((minute) => [60_000 * minute, minute]);
  const trend = {
    range,
    quarterHours,
    selected,
    parameters: [selected],
    hasReadings: true,
    window: [900, 4500],
  };
  const props = {
    trend: { ...trend, points, period: 0, average: "NA", minimum: none, maximum: none, ...more },
    thing: { id: 7 },
    row: { time: 60, data: { totalizer: 7 } },
    page: { user_preferences: {} },
  };
  return <QuarterHours {...(props as unknown as TrendViewProps)} />;
}
const show = (...choice: Parameters<typeof viewOf>) => render(viewOf(...choice));
const graphs = () => screen.getAllByRole("status").map(({ textContent }) => textContent);

it.each<[range: string, quarterHours: SeriesPoint[], last: string, drawn: string[]]>([
  [
    "today",
    [
      [0, 4],
      [900_000, 927_914.394],
      [1_800_000, null],
    ],
    "927914.39",
    ["Raw Trend", "15 Min Average Trend"],
  ],
  [
    "yesterday",
    [
      [0, 4],
      [900_000, 5],
    ],
    "5.00",
    ["Raw Trend", "15 Min Average Trend"],
  ],
  ["custom", [[900_000, null]], "NA", ["Raw Trend"]],
  // That quarter of an hour lies before the chosen time: it is told, and not drawn.
  ["last_24_hrs", [[0, 5]], "5.00", ["Raw Trend"]],
])("the newest average is told, and those of the chosen time are drawn: %s", async (...row) => {
  const [range, quarterHours, last, drawn] = row;
  show(range, quarterHours);
  expect((await screen.findByText(/^Last 15 Min/)).textContent).toBe(`Last 15 Min Average ${last}`);
  expect(screen.getByText(/^Realtime/).textContent).toBe("Realtime 7.00");
  expect(screen.getByRole("heading").textContent).toMatch(/^Totalizer/);
  expect(graphs()).toEqual(drawn);
  expect(screen.getByText("Raw Trend").title).toBe("15,16,,74,");
});

it("who looks closer at one graph sees the same time in the other", async () => {
  show("today", [[900_000, 5]]);
  await screen.findByText(/^Last 15 Min/);
  const [closer, closerAverages] = screen.getAllByText("Closer");
  fireEvent.click(closer!);
  expect(graphs()).toEqual(["Raw Trend", "15 Min Average Trend 1-9"]);
  fireEvent.click(screen.getAllByText("Back")[0]!);
  fireEvent.click(closerAverages!);
  expect(graphs()).toEqual(["Raw Trend 1-9", "15 Min Average Trend"]);
});

it("while graphs are on their way there are no old ones, and those that could not be loaded say so", async () => {
  show("today", [[900_000, 5]], { isLoading: true });
  await screen.findByText(/^Last 15 Min/);
  expect(screen.queryAllByRole("status")).toEqual([]);
  cleanup();
  show("today", [[900_000, 5]], { failure: { kind: "failed", message: "No answer" } });
  expect(screen.getByRole("alert").textContent).toContain("The graphs could not be loaded.");
  expect(screen.queryAllByRole("status")).toEqual([]);
});

it("a station that had measured nothing yet has whole graphs with its first readings", async () => {
  const { rerender } = show("today", [], { points: [] });
  expect((await screen.findByText(/^Last 15 Min/)).textContent).toBe("Last 15 Min Average NA");
  expect(screen.queryAllByRole("status")).toEqual([]);
  rerender(viewOf("today", [[900_000, 5]]));
  expect(graphs()).toEqual(["Raw Trend", "15 Min Average Trend"]);
});
