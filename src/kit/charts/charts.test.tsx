import { createRef } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { defaultGraphData } from "@/kit/defaults/graph-data";
import type { GraphData } from "./graph-data";
import { GraphHighcharts } from "./GraphHighcharts";
import { getSVG } from "./pictures";
import { timeGraph } from "./time-graph";

const hour = 3_600_000;
const fuel = {
  name: "Fuel Level",
  data: [
    [0, 10],
    [hour, 12],
  ],
};

function draw(graphData?: GraphData) {
  const ref = createRef<GraphHighcharts>();
  const view = render(<GraphHighcharts ref={ref} graphData={graphData} />);
  return {
    chart: () => ref.current!.chartRef.current!,
    change: (next?: GraphData) => view.rerender(<GraphHighcharts ref={ref} graphData={next} />),
  };
}

test.each([
  ["Asia/Kolkata", Date.UTC(2026, 0, 1), "05:30"],
  ["America/St_Johns", Date.UTC(2026, 0, 1, 12), "08:30"],
  ["Europe/London", Date.UTC(2026, 2, 29, 0, 30), "00:30"],
  ["Europe/London", Date.UTC(2026, 2, 29, 1, 30), "02:30"],
  ["", 0, "00:00"],
])("times are those of the clock in %j", (timezone, at, text) => {
  const { chart } = draw({ config: { timezone }, series_data: [fuel] });
  expect(chart().time.dateFormat("%H:%M", at)).toBe(text);
});

test("ticks stand on the hours of a zone with half hours", () => {
  const data = Array.from({ length: 24 }, (_, index) => [index * hour, index]);
  const config = { timezone: "Asia/Kolkata", xAxis: { type: "datetime", tickInterval: 6 * hour } };
  const { chart } = draw({ config, series_data: [{ data }] });
  expect(chart().xAxis[0]!.tickPositions!.map((at) => chart().time.dateFormat("%H:%M", at))).toContain(
    "12:00",
  );
});

test("where the page stacks its columns, the scale reaches to their sum", () => {
  const config = { plotOptions: { column: { stacking: "normal" } } };
  const columns = [20, 30].map((value) => ({ type: "column", data: [value] }));
  const { chart } = draw({ config, series_data: columns });
  expect(chart().yAxis[0]!.getExtremes().dataMax).toBe(50);
});

test("in one picture of several charts each stands below the one before", () => {
  const drawn = [100, 50, 70].map((height) => ({
    getSVG: () => `<svg class="chart" width="${2 * height}" role="img" height="${height}"><path/></svg>`,
  }));
  const place = document.createElement("div");
  place.innerHTML = getSVG(drawn as never);
  const tops = [...place.querySelectorAll("g")].map((chart) => chart.getAttribute("transform"));
  expect(tops).toEqual(["translate(0,0)", "translate(0,100)", "translate(0,150)"]);
  const { width, height } = place.querySelector("svg")!.attributes as unknown as Record<string, Attr>;
  expect([width!.value, height!.value]).toEqual(["200", "220"]);
});

test("on a phone seconds have room beside each other", () => {
  const data = Array.from({ length: 14 }, (_, second) => [second * 1000, second]);
  const config = { chart: { width: 342, height: 230 }, xAxis: { type: "datetime" } };
  const { chart } = draw({ config, series_data: [{ data }] });
  const axis = chart().xAxis[0]!;
  const [first, second] = axis.tickPositions!.map((at) => axis.toPixels(at, false));
  // "04:28:11" is some 48 px wide.
  expect(second! - first!).toBeGreaterThan(50);
});

test("a value that stands alone has its time without milliseconds", () => {
  const { chart } = draw({ config: { xAxis: { type: "datetime" } }, series_data: [{ data: [[hour, 1]] }] });
  expect(chart().container.querySelector(".highcharts-xaxis-labels")!.textContent).toMatch(/01:00:00$/);
});

test.each(["America/St_Johns", "Australia/Sydney"])(
  "the days of a chart begin at midnight in %s",
  (timezone) => {
    // In Sydney summer time begins on the second of them.
    const data = Array.from({ length: 72 }, (_, index) => [Date.UTC(2026, 9, 3, index), index]);
    const config = { timezone, xAxis: { type: "datetime", tickInterval: 24 * hour } };
    const { chart } = draw({ config, series_data: [{ data }] });
    const times = chart().xAxis[0]!.tickPositions!.map((at) => chart().time.dateFormat("%H:%M", at));
    expect(new Set(times)).toEqual(new Set(["00:00"]));
  },
);

test("after it is drawn only another list of series changes a chart, and what that lacks is gone", () => {
  const speed = { name: "Speed", data: [[0, 1500]] };
  const series_data = [{ ...fuel, type: "column", color: "#ff0000", tooltip: { valueSuffix: " L" } }, speed];
  const { chart, change } = draw({ config: { title: { text: "Fuel" } }, series_data });
  const drawn = chart();
  const update = vi.spyOn(drawn, "update");

  change({ config: { title: { text: "Other" } }, series_data });
  expect(update).not.toHaveBeenCalled();

  change({ config: { title: { text: "Other" } }, series_data: [{ name: "Load", data: [[0, 5]] }] });
  expect(chart()).toBe(drawn);
  expect(Object.keys(update.mock.calls[0]![0])).toEqual(["series"]);
  expect(drawn.series.map(({ options }) => options)).toMatchObject([
    { name: "Load", type: "line", color: undefined, tooltip: undefined },
  ]);
  expect(drawn.options.title!.text).toBe("Fuel");
});

test("on a new day no value stands over the day before", () => {
  const daily = (...categories: string[]) => ({
    config: { xAxis: { categories } },
    series_data: [{ name: "Energy", data: categories.map(Number) }],
  });
  const { chart, change } = draw(daily("30", "31"));
  change(daily("31", "1"));
  expect([chart().xAxis[0]!.categories, chart().series[0]!.options]).toMatchObject([
    ["31", "1"],
    { data: [31, 1] },
  ]);
});

test("a chart without series says so, and is drawn when they arrive", () => {
  const { chart, change } = draw();
  expect(screen.getByText("No Chart Data to Show")).toBeTruthy();
  change({ series_data: [fuel] });
  expect(chart().series).toHaveLength(1);
  expect(chart().credits).toBeUndefined();
  change({ series_data: [] });
  expect(screen.getByText("No Chart Data to Show")).toBeTruthy();
  expect(chart()).toBeNull();
});

test("a chart that can't be drawn leaves the page alone", () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.stubGlobal("reportError", vi.fn());
  render(
    <>
      <GraphHighcharts graphData={{ series_data: [{ type: "unheard of", data: [1] }] }} />
      <p>The rest of the page</p>
    </>,
  );
  expect(screen.getByRole("alert")).toBeTruthy();
  expect(screen.getByText("The rest of the page")).toBeTruthy();
});

test("a chart whose data come out empty says so in its loader's place", () => {
  const { rerender } = render(<GraphHighcharts isAwaited />);
  expect(screen.queryByText("No Chart Data to Show")).toBeNull();
  rerender(<GraphHighcharts />);
  screen.getByText("No Chart Data to Show");
});

test("names with markup can't run scripts", () => {
  const name = 'CO<sub>2</sub><img src=x onerror="alert(1)"><script>alert(2)</script>';
  const config = { legend: { enabled: true, useHTML: true }, title: { text: name, useHTML: true } };
  const { chart } = draw({ ...defaultGraphData.graph_data, config, series_data: [{ ...fuel, name }] });
  expect(chart().container.querySelector("sub")).toBeTruthy();
  expect(chart().container.querySelector("script, [onerror]")).toBeNull();
});

test("a chart that asks for all room gets it", () => {
  const { chart } = draw({ config: { chart: { spacing: [0, 0, 0, 0] } }, series_data: [fuel] });
  expect((chart() as unknown as { spacing: number[] }).spacing).toEqual([0, 0, 0, 0]);
});

test("a trend has its unit and times at the axes, shows the hours that are marked in it, and tells each value", () => {
  // Without a layout nothing has a size, but the marked stretch says its own.
  const measured = SVGElement.prototype as unknown as { getBBox?(this: Element): object };
  measured.getBBox = function () {
    const [x, y, width, height] = ["x", "y", "width", "height"].map((name) =>
      Number(this.getAttribute(name)),
    );
    return { x, y, width, height };
  };
  const look = {
    ...{ title: "Time", unit: "L", height: 230, timezone: "Asia/Kolkata" },
    ...{ xDateFormat: "%d %b, %H:%M", timeLabel: "{value:%H} h", valueLabel: "{value:.1f}" },
  };
  const graphOf = (data: (readonly [number, number | null])[]) =>
    timeGraph(look, [
      { name: "Fuel", data },
      { name: "Load", data: [[0, null]] },
    ]);
  const { chart, change } = draw(graphOf([[0, null]]));
  screen.getByText("No Chart Data to Show");
  change(graphOf(Array.from({ length: 25 }, (_, index) => [index * hour, index])));
  const { container, plotTop, xAxis } = chart();
  expect(textsOf(".highcharts-axis-title, .highcharts-axis-labels text", container)).toEqual([
    ...["Time", "L", "06 h", "09 h", "12 h", "15 h", "18 h", "21 h", "00 h", "03 h"],
    ...["0.0", "5.0", "10.0", "15.0", "20.0", "25.0"],
  ]);
  const [axis] = xAxis as [Highcharts.Axis];
  const at = (time: number) => ({ buttons: 1, clientX: axis.toPixels(time, false), clientY: plotTop + 50 });
  fireEvent.mouseDown(container, at(6 * hour));
  fireEvent.mouseMove(container, at(12 * hour));
  fireEvent.mouseUp(container, at(12 * hour));
  delete measured.getBBox;
  expect([axis.min, axis.max].map((time) => Math.round(time! / hour))).toEqual([6, 12]);
  chart().tooltip.refresh([chart().series[0]!.points.find(({ y }) => y === 7)!]);
  const tooltip = document.querySelector(".highcharts-tooltip table")!.parentElement!;
  expect(tooltip.textContent).toBe("01 Jan, 12:30Fuel: \u00a07.00 L ");
});
