import { render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { ActivityPanel } from "./ActivityPanel";
import { AntSider } from "./AntSider";
import { ButtonGenerator } from "./ButtonGenerator";
import { CardView } from "./CardView";
import { ConfigTableWithAction } from "./ConfigTableWithAction";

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
