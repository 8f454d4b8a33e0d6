import { act, render } from "@testing-library/react";
import { createRef } from "react";
import { expect, test } from "vitest";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { textsOf } from "@/kit/fake-user";
import { defaultGraphData } from "./graph-data";

test("whoever points at a trend reads the values of all its curves at that time, with decimals", () => {
  const at = Date.UTC(2026, 2, 10, 9);
  const series = (name: string, ...values: (number | null)[]) => ({
    name,
    type: "line",
    data: values.map((value, hour) => [at + hour * 3_600_000, value]),
  });
  const config = { ...defaultGraphData.graph_data.config, timezone: "Asia/Kolkata" };
  const series_data = [series("Fuel", 12.25, 11.5, null, 10, 9), series("Load", 40.75, 42)];
  const graph = createRef<GraphHighcharts>();
  render(<GraphHighcharts ref={graph} graphData={{ config, series_data }} />);
  const chart = graph.current!.chartRef.current!;
  // A machine that was silent for an hour has a gap there.
  const joined = chart.series.filter(({ options }) => "connectNulls" in options && options.connectNulls);
  expect(joined).toEqual([]);
  act(() => chart.series[0]!.points[0]!.onMouseOver());
  // Without a browser there is no room for them.
  const rows = chart.hoverPoints!.map((point) => point.tooltipFormatter(chart.options.tooltip!.pointFormat!));
  const place = document.createElement("table");
  place.innerHTML = rows.join("");
  expect(textsOf("tr", place)).toEqual(["Fuel: \u00a012.25 ", "Load: \u00a040.75 "]);
});
