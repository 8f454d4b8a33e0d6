import { render, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import type { GraphData } from "@/kit/charts/graph-data";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { textOf } from "../../pieces/text-of";
import { PellmoraDetailedView } from "./PellmoraDetailedView";

vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output
      title={(graphData.series_data as { data: number[][] }[])[0]?.data.map((point) => point[1]).join()}
    >
      {(graphData.config!.xAxis as { title: { text: string } }).title.text}
    </output>
  ),
}));

const { innerWidth } = window;
afterEach(() => void (window.innerWidth = innerWidth));

const show = (key: string) => {
  const parameters = ["temp", "pm10", "aqi"].map((one) => ({ key: one, name: one, unit: "" }));
  const trend = {
    parameters,
    selected: parameters.find((parameter) => parameter.key === key),
    window: [0, 100],
    points: [],
    hours: [
      [0, 400],
      [1, 440],
    ],
    indices:
      key === "aqi"
        ? [
            [0, 400],
            [1, 440],
          ]
        : [
            [0, 150],
            [1, 310],
          ],
    average: "50.00",
    minimum: { value: "1.00", time: 0 },
    maximum: { value: "99.00", time: 0 },
  };
  render(
    <PellmoraDetailedView
      {...({
        trend,
        thing: { id: 7 },
        row: { time: 60, data: { temp: 21, pm10: 70, aqi: 3 } },
        page: { user_preferences: {} },
      } as unknown as TrendViewProps)}
    />,
  );
};

const has = (element: HTMLElement | null) => element !== null;

it.each<[string, head: string, string | undefined, readings: boolean, hours: boolean]>([
  ["temp", "temp (On 01 Jan, 00:01) Realtime Value 21.00", undefined, true, false],
  ["pm10", "pm10 (On 01 Jan, 00:01) Realtime Value 70.00", "Poor", true, true],
  ["aqi", "aqi", "Severe", false, true],
])("what is shown of %s", (key, head, gauge, readings, hours) => {
  show(key);
  // The index has no readings to sum up, but hours.
  expect(has(screen.queryByText(readings ? "50.00" : "420.00"))).toBe(true);
  expect(screen.queryByRole("img", { name: /Good|Poor|Severe/ })?.getAttribute("aria-label")).toBe(gauge);
  expect(has(screen.queryByText("Raw Trend"))).toBe(readings);
  expect(textOf(document.querySelector(".parameter-graph-head")!)).toBe(head);
  expect(screen.queryByText("Hourly Average")?.title).toBe(hours ? "400,440" : undefined);
  // The index is no reading, and has no value of the moment in the list either.
  expect(has(screen.queryByText("3.00"))).toBe(false);
});

it.each([
  [1440, "H3"],
  [1024, "OUTPUT"],
])("at %i px each graph is named once, by its %s", (width, element) => {
  window.innerWidth = width;
  show("pm10");
  const names = screen.getAllByText(/^(Raw Trend|Hourly Average)/);
  expect(names.map(({ tagName }) => tagName)).toEqual([element, element]);
});
