import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { phone } from "@/phone";
import { heedFirstPress } from "../controls/first-press";
import { FigureIcon } from "../icons/FigureIcon";
import { textsOf } from "../fake-user";
import { DashboardKpis } from "./DashboardKpis";
import { FlipMeter } from "./FlipMeter";
import { FuelTankGauge } from "./FuelTankGauge";
import { Kpis } from "./Kpis";
import { MapsOpener } from "./MapsOpener";
import { ParameterWithValue } from "./ParameterWithValue";
import { ThingStatusCounts } from "./ThingStatusCounts";
import { ThingTypeImage } from "./ThingTypeImage";

test.each([
  [{ tankCapacity: 200, tankLevel: 40 }, "200L80.00L(40.00 %)", "52px"],
  [{ tankCapacity: "200", tankLevel: 150 }, "200L200.00L(100.00 %)", "130px"],
  [{ tankCapacity: 200, tankLevel: 0.5 }, "200L1.00L(0.50 %)", "0.65px"],
  [{ tankCapacity: 200, tankLevel: 0 }, "200L", "0px"],
  [{ tankCapacity: 200, tankLevel: "" }, "200LNA", "0px"],
  [{ tankCapacity: "", tankLevel: 40 }, "", "0px"],
])("a tank that was a tenth full is drawn with its new level: %o", (quantities, texts, fill) => {
  const { container, rerender } = render(<FuelTankGauge tankCapacity={200} tankLevel={10} />);
  rerender(<FuelTankGauge {...quantities} />);
  expect(container.textContent).toBe(texts);
  expect(container.querySelector<HTMLElement>(".tank-fill")?.style.height).toBe(fill);
});

test("a counter shows each of its figures on a card, and is read out as a whole", () => {
  const { rerender } = render(<FlipMeter value="199.5" />);
  rerender(<FlipMeter value="200.5" />);
  expect([textsOf(".klvr-spoken"), textsOf("b")]).toEqual([["200.5"], ["2", "0", "0", ".", "5"]]);
});

test("the chosen tile is marked, and tiles are pressed by finger and by keyboard", () => {
  const kpiOnClick = vi.fn();
  const data = [
    { key: "running", name: "Running", value: 3 },
    { key: "offline", name: "Not Connected", value: 0 },
  ];
  const { container, rerender } = render(
    <DashboardKpis data={data} activeKpi="running" kpiOnClick={kpiOnClick} />,
  );
  expect(container.querySelector(".card-view.active")?.textContent).toBe("3Running");
  const [running, offline] = screen.getAllByRole("button");
  expect([running, offline].map((tile) => tile!.getAttribute("aria-pressed"))).toEqual(["true", "false"]);
  fireEvent.click(offline!);
  fireEvent.keyDown(offline!, { key: "Tab" });
  fireEvent.keyDown(running!, { key: "Enter" });
  expect(kpiOnClick.mock.calls).toEqual([["offline"], ["running"]]);
  // Another one is chosen, and a machine falls silent.
  const later = [
    { key: "running", name: "Running", value: 2 },
    { key: "offline", name: "Not Connected", value: 1 },
  ];
  rerender(<DashboardKpis data={later} activeKpi="offline" kpiOnClick={kpiOnClick} />);
  expect(textsOf(".card-view")).toEqual(["2Running", "1Not Connected"]);
  expect(textsOf(".card-view.active")).toEqual(["1Not Connected"]);
});

test("only tiles with a handler can be pressed, and a missing list is an empty row", () => {
  const { container } = render(<Kpis />);
  expect(container.querySelector("#card_component")?.children).toHaveLength(0);
  render(<Kpis data={[{ key: 1, name: "Trips", value: 4 }]} />);
  expect(screen.queryByRole("button")).toBeNull();
  const press = vi.fn();
  render(<Kpis data={[{ key: 2, name: "Stops", value: 9 }]} activeKpi={2} kpiOnClick={press} />);
  fireEvent.click(screen.getByRole("button", { pressed: true }));
  expect(press.mock.calls).toEqual([[2]]);
});

test.each([
  ["inverted", "Load42 kWFuel7 L"],
  ["normal", "42 kWLoad7 LFuel"],
])("each value stands beside its caption, in the order that is called %s", (position, text) => {
  const parameterData = [
    { name: "Load", value: "42 kW" },
    { name: "Fuel", value: "7 L" },
  ];
  const { container } = render(
    <ParameterWithValue paramWithValue={{ parameterData, config: { position } }} />,
  );
  expect(container.textContent).toBe(text);
});

test("a position opens outside, once for a double press, and the card around it doesn't notice", () => {
  heedFirstPress();
  const openOutside = vi.spyOn(phone, "openOutside").mockImplementation(() => {});
  const openCard = vi.fn();
  const card = (lat?: number, lng?: number) => (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- stands for a page's card
    <div onClick={openCard}>
      <MapsOpener lat={lat} lng={lng} />
    </div>
  );
  const { rerender, container } = render(card(0, 0));
  expect(container.textContent).toBe("");
  rerender(card(12.9, 0));
  fireEvent.click(screen.getByText("Open in maps"));
  fireEvent.click(screen.getByText("Open in maps"), { detail: 2 });
  window.innerWidth = 576;
  fireEvent.click(screen.getByText("Open in maps"));
  expect(openOutside.mock.calls).toEqual([
    ["/maps/search/?api=1&query=12.9,0"],
    ["/maps?saddr=&daddr=12.9,0"],
  ]);
  expect(openCard).not.toHaveBeenCalled();
});

test.each([
  [
    ["Running", "Stopped"],
    ["9 Trucks", "4 Running", "2 Stopped", "7 Online", "1 Offline"],
  ],
  [["Moving"], ["9 Trucks", "3 Moving", "7 Online", "1 Offline"]],
])("things whose states are %j are counted by them", (status_options, counts) => {
  const things = (count: number) => Array.from({ length: count });
  const data = {
    total_thing: things(9),
    running_things: things(4),
    moving_things: things(3),
    switch_off_things: things(2),
    thing_with_online_status: things(7),
    thing_with_offline_status: things(1),
  };
  const shown = { status_options, totalAssetName: "Trucks" };
  const { rerender } = render(<ThingStatusCounts data={data} {...shown} />);
  expect(textsOf("li")).toEqual(counts);
  rerender(<ThingStatusCounts data={{ ...data, total_thing: things(1) }} {...shown} />);
  expect(textsOf("li")[0]).toBe("1 Truck");
});

test.each([
  ["online", true, "dg.svg"],
  ["offline", false, undefined],
])("a thing has the picture of its kind, whose dot says that it is %s", (status, isGreen, src) => {
  render(<ThingTypeImage show_status status={status} title="DG Set" src={src} />);
  expect(screen.getByTitle(status).className.includes("green")).toBe(isGreen);
  const shown = src ?? "images/icons/thing-category/default.svg";
  expect(screen.getByAltText("DG Set").getAttribute("src")).toBe(shown);
});

test("readings are told apart by their signs, and each battery of a tower has a battery's", () => {
  const signOf = (name: string) => {
    const { container, unmount } = render(<FigureIcon name={name} />);
    const sign = container.querySelector("path")!.getAttribute("d");
    unmount();
    return sign;
  };
  expect(new Set(["fuel", "rnhr", "rpm", "vbat", "temp", "humidity"].map(signOf)).size).toBe(6);
  expect(signOf("bts_vbat_2")).toBe(signOf("vbat"));
});
