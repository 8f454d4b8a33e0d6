import { fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { choose, offered, press, textsOf, type } from "../fake-user";
import { ActivityPanel } from "./ActivityPanel";
import { AntSider } from "./AntSider";
import { ButtonGenerator } from "./ButtonGenerator";
import { CardView } from "./CardView";
import { ColorPicker } from "./ColorPicker";
import { HtmlTable } from "./HtmlTable";
import { SearchDropdown } from "./SearchDropdown";

test("a colour is picked for an item and told to its holder, who may give another; then the page is free again", () => {
  const onChangeColor = vi.fn();
  const picker = (selectedColor: string) => (
    <ColorPicker
      qr_code="QR7"
      presetColors={["#ff0000"]}
      defaultColor="#0000ff"
      selectedColor={selectedColor}
      onChangeColor={onChangeColor}
    />
  );
  const { rerender } = render(picker("#00ff00"));
  const swatch = screen.getByLabelText("Set color for : QR7");
  const shown = () => swatch.querySelector("span")!.style.background;
  const isCovered = () => document.querySelector(".color-picker-cover") !== null;
  fireEvent.click(swatch);
  expect([shown(), isCovered()]).toEqual(["rgb(0, 255, 0)", true]);
  fireEvent.click(document.querySelector(".ant-color-picker-presets-color")!);
  expect([shown(), onChangeColor.mock.calls]).toEqual(["rgb(255, 0, 0)", [["#ff0000"]]]);
  fireEvent.click(swatch);
  expect(isCovered()).toBe(false);
  rerender(picker(""));
  expect(shown()).toBe("rgb(0, 0, 255)");
});

test("a block of selects and buttons tells which was chosen and pressed", async () => {
  const onButtonClick = vi.fn();
  const onSelectChange = vi.fn();
  const options = [
    { value: 7, name: "Week" },
    { value: 30, name: "Month" },
  ];
  const generator = {
    head_text: ["Period"],
    select_button: { label: ["Days"], select_option: [{ options }, { options }] },
    buttons: [
      { text: "Show", value: "show" },
      { text: "Clear", value: "clear", disabled: true },
    ],
  };
  const chosen = { select_value: [7, 7], onSelectChange, onButtonClick };
  const { container, rerender } = render(<ButtonGenerator generator={generator} {...chosen} />);
  expect(container.textContent).toBe("PeriodDaysWeekWeekShowClear");
  await choose("Days", "Month");
  await press("Show");
  await press("Clear");
  expect([onSelectChange.mock.calls, onButtonClick.mock.calls]).toEqual([[[30, 1]], [["show"]]]);
  rerender(<ButtonGenerator generator={{ buttons: generator.buttons }} {...chosen} />);
  expect(container.textContent).toBe("ShowClear");
  await press("Show");
  expect(onButtonClick.mock.calls).toEqual([["show"], ["show"]]);
});

test("each card has its name and its groups of values, and new cards take the place of the old", () => {
  const cardsOf = (value: string) => [
    {
      name: "DG 1",
      body_data: {
        data_packet: [
          { head: "Now", data: [{ key: "volt", name: "Voltage", value }] },
          { head: "", data: [{ key: "curr", name: "Current", value: "5 A" }] },
        ],
      },
    },
    { name: "DG 2" },
  ];
  const { rerender } = render(<CardView dataPacket={cardsOf("230 V")} />);
  rerender(<CardView dataPacket={cardsOf("231 V")} />);
  expect(textsOf(".ant-card")).toEqual(["DG 1NowVoltage231 VCurrent5 A", "DG 2"]);
});

test("events are those of the chosen type, which the holder is told, and lead to all others", async () => {
  setUserZone("Asia/Kolkata");
  const eventChange = vi.fn();
  const push = vi.fn();
  const events = {
    data: [
      { type: 1, name: "DG 1", event: "Low Fuel", date: Date.parse("2026-03-01T07:00+05:30") / 1000 },
      { type: 2, name: "DG 2", event: "Started", date: 0 },
      { type: 1, name: "DG 3", event: "Overload", date: Date.parse("2026-03-01T08:30+05:30") / 1000 },
    ],
    type: [
      { id: 1, name: "Faults" },
      { id: 2, name: "Activities" },
    ],
  };
  render(<ActivityPanel {...events} selectedTab={1} viewMore {...{ eventChange, history: { push } }} />);
  expect(document.body.textContent).toBe(
    "Faults2DG 1Low Fuel, 01 Mar 2026, 07:00DG 3Overload, 01 Mar 2026, 08:30View More",
  );
  await press(/View More/);
  expect(push.mock.calls).toEqual([["/dg-monitoring/notifications"]]);
  fireEvent.mouseDown(screen.getByLabelText("Type of events"));
  await press("Activities");
  expect(eventChange.mock.calls).toEqual([[2]]);
  setUserZone();
});

test("a search offers what holds the typed text, and tells it to its holder", () => {
  const onSearchDropdown = vi.fn();
  render(<SearchDropdown placeholder="Find" dropdownList={["DG 1", "Tank"]} {...{ onSearchDropdown }} />);
  type("Find", "dg");
  expect(onSearchDropdown.mock.calls).toEqual([["dg"]]);
  expect(offered()).toEqual(["DG 1"]);
  type("Find", "");
  expect(onSearchDropdown.mock.lastCall).toEqual([""]);
});

test("a side bar leads to its pages, and hands on the entries that have none", () => {
  const onMenuClick = vi.fn();
  const menu_items = [
    { key: "home", page_name: "Home", url: "/home" },
    {
      key: "reports",
      page_name: "Reports",
      submenu_items: [{ key: "daily", name: "Daily", url: "/reports/daily" }],
    },
    { key: "site", page_name: "Site 4", menu_value: "4" },
  ];
  const sider = { SiderOptions: { menu_items }, location_path: "/app/reports", onMenuClick };
  render(<AntSider {...sider} />, { wrapper: MemoryRouter });
  const links = screen.getAllByRole("link").map((link) => `${link.textContent} ${link.getAttribute("href")}`);
  expect(links).toEqual(["Home /home", "Daily /reports/daily"]);
  fireEvent.click(screen.getByText("Site 4"));
  expect(onMenuClick.mock.calls).toEqual([["4"]]);
});

test("in a report's tables each thing has its own rows, unless all things share them", () => {
  const table_header = [
    { key: "thing_name", title: "Thing" },
    { key: "fuel", title: ["Fuel ", "(L)"] },
    { key: "volt", title: "Voltage", children: [{ title: "R" }, { title: "Y" }] },
  ];
  const rowsOf = (thing_name: string, fuel: number) => [{ thing_name, fuel }];
  const shown = { selected_things: [7, 8], table_id: "runs", table_header };
  const { container, rerender } = render(
    <HtmlTable {...shown} table_data={[rowsOf("DG 1", 3), rowsOf("DG 2", 4)]} />,
  );
  expect([...container.querySelectorAll("table")].map(({ id }) => id)).toEqual(["runs70", "runs80"]);
  expect(textsOf("thead")).toEqual(Array(2).fill("ThingFuel (L)VoltageRY"));
  expect([...container.querySelector("tr")!.cells].map(({ colSpan }) => colSpan)).toEqual([1, 1, 2]);
  expect(textsOf("tbody")).toEqual(["DG 13", "DG 24"]);
  for (const shared of [{ data_type: "cumulative" }, { selected_parameters: ["fuel"] }]) {
    rerender(<HtmlTable {...shown} table_data={rowsOf("All", 7)} {...shared} />);
    expect(textsOf("tbody")).toEqual(["All7", "All7"]);
  }
  // Exporters find each part of a table that is too wide for a page by its id.
  const wide = Array.from({ length: 13 }, (_, place) => ({ key: `p${place}`, title: `P${place}` }));
  rerender(<HtmlTable {...shown} table_header={wide} table_data={[[], []]} for="pdf" />);
  const ids = [...container.querySelectorAll("table")].map(({ id }) => id);
  expect(ids).toEqual(["runs70", "runs71", "runs80", "runs81"]);
});
