import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { Highcharts } from "@/kit/charts/library";
import { press, textsOf, type } from "@/kit/fake-user";
import { colourPin } from "@/kit/maps/pictures";
import { ConfigTableWithAction } from "./ConfigTableWithAction";
import { GraphWithCard } from "./GraphWithCard";
import { MapGoogle } from "./MapGoogle";
import { OkCloseFooter } from "./OkCloseFooter";
import { TextBoxGroup } from "./TextBoxGroup";
import { WaterFallGraph } from "./WaterFallGraph";

test("a table's button does its work", async () => {
  const acted = vi.fn();
  const actionButton = { show_action_button: true, text: "Export" };
  render(<ConfigTableWithAction {...{ actionButton }} actionOnClick={acted} dataSource={[]} columns={[]} />);
  await press("Export");
  expect(acted).toHaveBeenCalledOnce();
});

test("the foot of a phone's form leads back and out, and sends nothing before the form is ready", async () => {
  const deeds = { onOk: vi.fn(), onPrevious: vi.fn(), onClose: vi.fn() };
  const counts = () => Object.values(deeds).map(({ mock }) => mock.calls.length);
  const { rerender } = render(<OkCloseFooter {...deeds} showPrevious okDisabled />);
  await press("Ok");
  await press("Previous");
  expect(counts()).toEqual([0, 1, 0]);
  rerender(<OkCloseFooter {...deeds} showPrevious />);
  await press("Ok");
  await press("Close");
  expect(counts()).toEqual([1, 1, 1]);
  // While it is saved, the same would be saved twice.
  rerender(<OkCloseFooter {...deeds} okLoading />);
  await press("Ok");
  expect(counts()).toEqual([1, 1, 1]);
});

test("what is typed into one of several boxes is told with its place", () => {
  const change = vi.fn();
  const boxes = [{ placeholder: "From" }, { placeholder: "To" }];
  render(<TextBoxGroup text_array={boxes} text_value={["1", "2"]} onChangeFunction={change} />);
  type("To", "25");
  expect(change.mock.calls).toEqual([["25", 1]]);
});

test("a parameter's card has its name, its trend and its value", () => {
  const { container } = render(<GraphWithCard paramData={{ name: "Load", value: "42 kW" }} />);
  expect(container.textContent).toBe("LoadNo Chart Data to Show42 kW");
});

test("each series of runs has its own colour", () => {
  const StartDate = new Date().toISOString();
  const missions = ["Mains", "Genset"].map((series_name) => ({ StartDate, EndDate: "NA", series_name }));
  const { container } = render(
    <WaterFallGraph
      missions={missions}
      plot_color={{ Mains: "#112233", Genset: "#445566" }}
      customLegend={{ enabled: true }}
    />,
  );
  const legend = [...container.querySelectorAll(".highcharts-legend-item")].map((item) => [
    item.textContent,
    item.querySelector("rect")!.getAttribute("fill"),
  ]);
  expect(legend).toEqual([
    ["Mains", "#112233"],
    ["Genset", "#445566"],
  ]);
});

test("a month of runs has a column for each of its days, and tells from when to when each lasted", () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ toFake: ["Date"], now: Date.parse("2026-03-31T12:00:00Z") });
  const mission = { StartDate: "2026-03-05T16:50:00+05:30", EndDate: "2026-03-05T21:15:00+05:30" };
  const { container } = render(<WaterFallGraph missions={[mission]} days={30} xAxisFormat="DD MMM" />);
  vi.useRealTimers();
  // In front of them stands a text that the library measures.
  const [, ...days] = textsOf(".highcharts-xaxis-labels text", container);
  expect(days).toHaveLength(30);
  expect([days[0], days.at(-1)]).toEqual(["02 Mar", "31 Mar"]);
  const hours = textsOf(".highcharts-yaxis-labels text", container);
  expect(hours).toEqual(["00:00:00", "04:00:00", "08:00:00", "12:00:00", "16:00:00", "20:00:00", ""]);
  const chart = Highcharts.charts.findLast((drawn) => drawn && container.contains(drawn.container))!;
  const [run] = chart.series[0]!.points.filter(({ low }) => low);
  expect(chart.tooltip.options.formatter!.call(run!, chart.tooltip, run!)).toBe(
    "05 Mar: <b>16:50 - 21:15</b>",
  );
  setUserZone();
});

test("points on a map have their own colours, are joined if they should be, and a pressed one is told", async () => {
  // Without a layout, a map has no size and draws no pins.
  vi.spyOn(Element.prototype, "clientWidth", "get").mockReturnValue(800);
  vi.spyOn(Element.prototype, "clientHeight", "get").mockReturnValue(600);
  const pressed = vi.fn();
  const points = [
    { id: 1, lat: 18.5, lng: 73.9, hoverText: "Pune", colorId: "00b300" },
    { id: 2, lat: 28.6, lng: 77.2, hoverText: "Delhi", colorId: "ff0000" },
  ];
  const data = { rawData: "rows", modifiedResponseRaw: "digest" };
  const map = (isJoined: boolean) => (
    <MapGoogle mapPointers={points} isPolilineTrue={isJoined} data={data} mapOnClick={pressed} />
  );
  const { container, rerender } = render(map(false));
  const pins = points.map(({ hoverText }) => screen.getByAltText<HTMLImageElement>(hoverText));
  expect(pins.map(({ src }) => src)).toEqual(["00b300", "ff0000"].map((colour) => colourPin(colour)));
  fireEvent.click(pins[1]!);
  expect(pressed.mock.calls).toEqual([["Delhi", "rows", "digest", 2]]);
  expect(container.querySelector("path")).toBeNull();
  rerender(map(true));
  expect(container.querySelector("path")).toBeTruthy();
  vi.restoreAllMocks();
});
