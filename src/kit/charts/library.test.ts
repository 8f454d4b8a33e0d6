import { expect, test } from "vitest";
import { Highcharts } from "./library";

test("an axis that begins in the evening names the day at midnight only", () => {
  const from = Date.parse("2026-11-16T20:50:00+05:30");
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 900, height: 200 },
    lang: { locale: "en-GB" },
    accessibility: { enabled: false },
    time: { timezone: "Asia/Kolkata" },
    xAxis: { type: "datetime", min: from, max: from + 8 * 3_600_000, tickInterval: 3 * 3_600_000 },
    series: [{ type: "line", data: [[from, 1]] }],
  });
  const labels = chart.container.querySelector(".highcharts-xaxis-labels")!.textContent;
  expect(labels).toMatch(/21:00.*17 Nov.*03:00/);
  chart.destroy();
});

test("what a formatter is given can neither link nor fetch", () => {
  const place = document.createElement("div");
  const styles = [
    "background:url(https://else.example/x)",
    "background:u\\72l(//else.example/x)",
    "color:red",
  ];
  const unit = styles.map((style) => `<b style="${style}">kW</b>`).join("");
  new Highcharts.AST(`${unit}<a href="//else.example">L</a>`).addToDOM(place);
  expect(place.innerHTML).toBe('<b>kW</b><b>kW</b><b style="color: red;">kW</b>');
});

test("each of several scales has its unit above it, in the colour of its curve", () => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 390, height: 220 },
    accessibility: { enabled: false },
    yAxis: [{ title: { text: "Hr" } }, { title: { text: "L" }, opposite: true }],
    series: [
      { type: "column", color: "#ff0000", data: [1, 2] },
      { type: "line", color: "#0000ff", data: [30, 20], yAxis: 1 },
    ],
  });
  const looks = chart.yAxis.map(({ options: { title, labels } }) => [title!.rotation, labels!.style!.color]);
  expect(looks).toEqual([
    [0, expect.stringMatching(/^#[\da-f]{2}0000$/)],
    [0, "#0000ff"],
  ]);
  chart.destroy();
});

test.each([
  ["%", [57, 88], [0, 25, 50, 75, 100]],
  ["%", [57, 112], [0, 30, 60, 90, 120]],
  ["%", [0.2, 1.4], [0, 0.4, 0.8, 1.2, 1.6]],
  ["Hz", [50, 50], [45, 47.5, 50, 52.5, 55]],
  ["V", [11.9, 14.05], [11, 12, 13, 14, 15]],
  ["kWh", [0, 4.2], [0, 1.5, 3, 4.5, 6]],
  ["°C", [-14, 9], [-20, -10, 0, 10, 20]],
  ["L", [0, 0], [0, 1, 2, 3, 4]],
])("a scale that shares its lines has round numbers: %s of %j", (text, data, numbers) => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 700, height: 380 },
    accessibility: { enabled: false },
    yAxis: [{ title: { text } }, { title: { text: "bar" } }],
    series: [
      { type: "line", data },
      { type: "line", data: [2.1, 3.9], yAxis: 1 },
    ],
  });
  expect(chart.yAxis[0]!.tickPositions).toEqual(numbers);
  chart.destroy();
});

test.each([
  ["a full tank's scale ends at 100 %", "%", [0, 100], 100],
  ["a figure of nothing lies on the axis, and not at half the height", "L", [0, 0], 1],
])("%s", (_name, text, data, end) => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 700, height: 220 },
    accessibility: { enabled: false },
    yAxis: { title: { text } },
    series: [{ type: "line", data }],
  });
  const { min, max } = chart.yAxis[0]!.getExtremes();
  expect([min, max]).toEqual([0, end]);
  chart.destroy();
});

test("beside each other, only short units stand above their scales, and none where there are no numbers", () => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 390, height: 220 },
    accessibility: { enabled: false },
    yAxis: [{ title: { text: "Energy (kWh)" } }, { title: { text: "µg/m³" } }, { title: { text: "°C" } }],
    series: [
      { type: "line", data: [3, 4] },
      { type: "line", data: [1, 2], yAxis: 1 },
      { type: "line", data: [], yAxis: 2 },
    ],
  });
  const looks = chart.yAxis.map((axis) => {
    const { axisTitle } = axis as unknown as { axisTitle: { attr(name: string): string } };
    return [axisTitle.attr("visibility") === "hidden", axis.options.title!.align];
  });
  expect(looks).toEqual([
    [false, "middle"],
    [false, "high"],
    [true, "high"],
  ]);
  chart.destroy();
});

test("a unit that is wider than the numbers of its scale doesn't touch the next one", () => {
  // Without a layout nothing has a size: here a letter is six pixels wide.
  const measured = SVGElement.prototype as unknown as { getBBox?(this: Element): object };
  measured.getBBox = function () {
    return { x: 0, y: 0, width: 6 * this.textContent.length, height: 12 };
  };
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 390, height: 220 },
    accessibility: { enabled: false },
    yAxis: ["RPM", "kg/cm2", "Litres"].map((text) => ({ title: { text } })),
    series: [0, 1, 2].map((yAxis) => ({ type: "line", data: [3, 4], yAxis })),
  });
  delete measured.getBBox;
  const [first, second, third] = chart.yAxis.map((axis) =>
    Number((axis as unknown as { axisTitle: Highcharts.SVGElement }).axisTitle.attr("x")),
  );
  expect(first! - second!).toBeGreaterThan(36);
  expect(second! - third!).toBeGreaterThan(36);
  chart.destroy();
});

test("large numbers of lying bars have room beside each other", () => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { type: "bar", width: 342, height: 180, marginLeft: 100 },
    accessibility: { enabled: false },
    series: [{ type: "bar", data: [1_250_000, 100_000] }],
  });
  const [{ tickPositions, options }] = chart.yAxis as [Highcharts.Axis];
  expect(tickPositions).toEqual([0, 500_000, 1_000_000, 1_500_000]);
  // The last one would be cut at the chart's edge.
  expect(options.labels!.style!.textOverflow).toBe("none");
  chart.destroy();
});

test("the columns of a single day stand side by side", () => {
  const chart = Highcharts.chart(document.createElement("div"), {
    chart: { width: 1200, height: 220, margin: 20 },
    accessibility: { enabled: false },
    plotOptions: { column: { maxPointWidth: 60, pointPadding: 0 } },
    series: [1, 2, 3].map((value) => ({ type: "column", data: [value] })),
  });
  const [first, second, third] = chart.series.map(({ points: [point] }) => point!.shapeArgs!["x"] as number);
  expect([second! - first!, third! - second!]).toEqual([60, 60]);
  expect(Math.abs(second! + 30 - chart.plotWidth / 2)).toBeLessThan(1);
  chart.destroy();
});
