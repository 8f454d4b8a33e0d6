import { fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { press, textsOf, type } from "@/kit/fake-user";
import { colourPin } from "@/kit/maps/pictures";
import { ActivityPanel } from "./ActivityPanel";
import { AntSider } from "./AntSider";
import { ButtonGenerator } from "./ButtonGenerator";
import { CardView } from "./CardView";
import { ConfigTableWithAction } from "./ConfigTableWithAction";
import { GraphWithCard } from "./GraphWithCard";
import { MapGoogle } from "./MapGoogle";
import { OkCloseFooter } from "./OkCloseFooter";
import { TextBoxGroup } from "./TextBoxGroup";
import { WaterFallGraph } from "./WaterFallGraph";

test("a panel lists the events of one type, counts those of each, and leads to all of them", async () => {
  setUserZone("Asia/Kolkata");
  const date = Date.parse("2026-11-17T09:05:00+05:30") / 1000;
  const data = [
    { type: 1, name: "DG 1", event: "Overload", date },
    { type: 2, name: "DG 1", event: "Started", date },
    { type: 1, name: "DG 2", event: "Low oil", date },
  ];
  const type = [
    { id: 1, name: "Violations" },
    { id: 2, name: "Activity" },
  ];
  const push = vi.fn();
  const panel = { data, type, viewMore: true, history: { push } };
  const { container } = render(<ActivityPanel {...panel} selectedTab={1} />);
  expect(textsOf("li")).toEqual(["DG 1Overload, 17 Nov 2026, 09:05", "DG 2Low oil, 17 Nov 2026, 09:05"]);
  expect(container.querySelector(".notify-select")!.textContent).toContain("Violations2");
  await press("View More");
  expect(push.mock.calls).toEqual([["/dg-monitoring/notifications"]]);
  setUserZone();
});

test("a side bar leads to pages, and hands over what has no address", async () => {
  const onMenuClick = vi.fn();
  const menu_items = [
    { key: "map", page_name: "Map", url: "/own/map" },
    { key: "site", page_name: "Site 7", menu_value: 7 },
    {
      key: "reports",
      page_name: "Reports",
      submenu_items: [{ key: "daily", name: "Daily", url: "/own/daily" }],
    },
  ];
  const bar = { SiderOptions: { menu_items }, location_path: "/own/reports", onMenuClick };
  render(<AntSider {...bar} />, { wrapper: MemoryRouter });
  const links = screen.getAllByRole("link").map((link) => [link.textContent, link.getAttribute("href")]);
  expect(links).toEqual([
    ["Map", "/own/map"],
    ["Daily", "/own/daily"],
  ]);
  await press("Site 7");
  expect(onMenuClick.mock.calls).toEqual([[7]]);
});

test("cards show their groups of figures, and a block or a table what can be done with it", async () => {
  const [pressed, acted] = [vi.fn(), vi.fn()];
  const data_packet = [{ head: "Today", data: [{ name: "Fuel", value: "42 L" }] }];
  const buttons = [
    { text: "Start", value: "on" },
    { text: "Stop", value: "off" },
  ];
  const action = { show_action_button: true, text: "Export" };
  const { container } = render(
    <>
      <CardView dataPacket={[{ name: "DG 1", body_data: { data_packet } }]} />
      <ButtonGenerator generator={{ buttons }} onButtonClick={pressed} />
      <ConfigTableWithAction actionButton={action} actionOnClick={acted} dataSource={[]} columns={[]} />
    </>,
  );
  expect(container.textContent).toMatch(/^DG 1TodayFuel42 L/);
  await press("Stop");
  await press("Export");
  expect([pressed.mock.calls, acted.mock.calls]).toEqual([[["off"]], [[]]]);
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
});

test("what is typed into one of several boxes is told with its place", () => {
  const change = vi.fn();
  const boxes = [{ placeholder: "From" }, { placeholder: "To" }];
  render(<TextBoxGroup text_array={boxes} text_value={["1", "2"]} onChangeFunction={change} />);
  type("To", "25");
  expect(change.mock.calls).toEqual([["25", 1]]);
});

test("a parameter's card has its name, its trend and its value, and each series of runs its own colour", () => {
  const StartDate = new Date().toISOString();
  const missions = ["Mains", "Genset"].map((series_name) => ({ StartDate, EndDate: "NA", series_name }));
  const { container } = render(
    <>
      <GraphWithCard paramData={{ name: "Load", value: "42 kW" }} />
      <WaterFallGraph
        missions={missions}
        plot_color={{ Mains: "#112233", Genset: "#445566" }}
        customLegend={{ enabled: true }}
      />
    </>,
  );
  expect(container.querySelector(".graph-value-container")!.textContent).toBe(
    "LoadNo Chart Data to Show42 kW",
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
