import { cleanup, render, screen, within } from "@testing-library/react";
import { useState } from "react";
import { afterEach, expect, it, vi } from "vitest";
import type { GraphData } from "@/kit/charts/graph-data";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { textOf } from "../../pieces/text-of";
import { PellmoraDetailedView } from "./PellmoraDetailedView";

/** Its axes are drawn once. */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const [{ timezone, xAxis, yAxis }] = useState(graphData.config!);
    return (
      <output
        title={(graphData.series_data as { data: number[][] }[])[0]?.data.map((point) => point[1]).join()}
        data-zone={timezone}
        data-unit={(yAxis as { title: { text: string } }).title.text}
      >
        {(xAxis as { title: { text: string } }).title.text}
      </output>
    );
  },
}));

const { innerWidth } = window;
afterEach(() => void (window.innerWidth = innerWidth));

const viewOf = (key: string, more?: Partial<TrendViewProps>, ofTrend?: Partial<TrendViewProps["trend"]>) => {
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
    ...ofTrend,
  };
  return (
    <PellmoraDetailedView
      {...({
        trend,
        thing: { id: 7 },
        row: { time: 60, data: { temp: 21, pm10: 70, aqi: 3 } },
        page: { user_preferences: { timezone: "Asia/Dubai" } },
        ...more,
      } as unknown as TrendViewProps)}
    />
  );
};
const show = (...choice: Parameters<typeof viewOf>) => render(viewOf(...choice));

/** Which band the index is in, and how far the knob has gone along the half circle. */
const gaugeText = () => {
  const drawing = screen.queryByRole("img", { name: /Good|Poor|Severe/ });
  const [, degrees] = /rotate\(([\d.]+)/.exec(drawing?.innerHTML ?? "") ?? [];
  return drawing ? `${drawing.getAttribute("aria-label")} at ${degrees}°` : undefined;
};

const has = (element: HTMLElement | null) => element !== null;

it.each<[string, head: string, string | undefined, readings: boolean, hours: boolean]>([
  ["temp", "temp (On 01 Jan, 00:01) Realtime Value 21.00", undefined, true, false],
  ["pm10", "pm10 (On 01 Jan, 00:01) Realtime Value 70.00", "Poor at 82.8°", true, true],
  ["aqi", "aqi", "Severe at 151.2°", false, true],
])("what is shown of %s", (key, head, gauge, readings, hours) => {
  show(key);
  // The index has no readings to sum up, but hours.
  expect(has(screen.queryByText(readings ? "50.00" : "420.00"))).toBe(true);
  expect(gaugeText()).toBe(gauge);
  expect(has(screen.queryByText("Raw Trend"))).toBe(readings);
  expect(textOf(document.querySelector(".parameter-graph-head")!)).toBe(head);
  expect(screen.queryByText("Hourly Average")?.title).toBe(hours ? "400,440" : undefined);
  // The index is no reading, and has no value of the moment in the list either.
  const listed = within(screen.getByRole("region", { name: "Parameters" })).getAllByRole("listitem");
  expect(listed.map(textOf)).toEqual(["temp 21.00", "pm10 70.00", "aqi"]);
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

it("the line of a station's readings breaks where it was silent, in the user's time", () => {
  const at = (minute: number, value: number) => [60_000 * minute, value] as [number, number];
  show("pm10", {}, { points: [at(0, 50), at(1, 60), at(120, 70)], window: [0, 7200] });
  expect(screen.getByText("Raw Trend").title).toBe("50,60,,70");
  expect(document.querySelectorAll("[data-zone='Asia/Dubai']")).toHaveLength(2);
});

it("the next reading has an axis of its own", () => {
  const unit = () => screen.getByText("Raw Trend").dataset["unit"];
  const choiceOf = (key: string, ofKey: string) => {
    const selected = { key, name: key, unit: ofKey };
    return viewOf(key, {}, { selected, chartKey: key });
  };
  const { rerender } = render(choiceOf("pm10", "µg/m³"));
  expect(unit()).toBe("µg/m³");
  rerender(choiceOf("temp", "°C"));
  expect(unit()).toBe("°C");
});

it("the graphs, the sums and the band are those of the days that are shown now", () => {
  const hours: [number, number][] = [
    [0, 20],
    [1, 40],
  ];
  const next = { hours, indices: hours, points: hours.map(([at, value]) => [60_000 * at, value]) };
  const { rerender } = render(viewOf("aqi"));
  expect([gaugeText(), screen.getByText("Hourly Average").title]).toEqual(["Severe at 151.2°", "400,440"]);
  rerender(viewOf("aqi", {}, next as Partial<TrendViewProps["trend"]>));
  expect([gaugeText(), screen.getByText("Hourly Average").title]).toEqual(["Good at 10.8°", "20,40"]);
  expect(screen.getByText("30.00")).toBeTruthy();
  cleanup();
  const of = render(viewOf("pm10"));
  of.rerender(viewOf("pm10", {}, next as Partial<TrendViewProps["trend"]>));
  expect(screen.getByText("Raw Trend").title).toMatch(/^20,40/);
});

it("where one reading alone is shown there is no list of others, and graphs that could not be loaded say so", () => {
  const shown = () => [
    has(screen.queryByRole("region", { name: "Parameters" })),
    screen.queryByRole("alert")?.textContent,
    has(screen.queryByText("Raw Trend")),
  ];
  show("pm10");
  expect(shown()).toEqual([true, undefined, true]);
  cleanup();
  show("pm10", { isOneParameter: true }, { failure: { kind: "failed", message: "No answer" } });
  expect(shown()).toEqual([false, expect.stringContaining("The graphs could not be loaded."), false]);
});
