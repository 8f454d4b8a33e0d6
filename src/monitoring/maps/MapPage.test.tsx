import { act, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { textsOf } from "@/kit/fake-user";
import type { Placed } from "@/kit/maps/geometry";
import type { LiveList } from "../live-things/options";
import { isRunning, mapThingsOf } from "./map-things";
import { MapPage } from "./MapPage";
import type { MapSlot, PickOptions, SheetTab } from "./options";
import type { MapPanelProps } from "./panel-props";

// The zoom tells how many points were fitted.
vi.mock("@/kit/maps/view", () => ({
  viewOnPage: (points: Placed[]) => ({ zoom: points.length, center: points[0] }),
  viewAlong: <View,>(view: View) => view,
}));

/** The phone's button. */
vi.mock("@/kit/controls/BackCloses", () => ({
  BackCloses: ({ onBack }: { onBack(): void }) => <button onClick={onBack}>Back</button>,
}));

const things = [1, 2].map((id) => ({
  id,
  name: "",
  category: 67,
  customer_id: 50 + id,
  latitude: id,
  longitude: id,
}));

function show(search = "", options: Partial<PickOptions> = {}, width = 1440) {
  vi.stubGlobal("innerWidth", width);
  const rows = things.map(({ id }) => ({ thing_id: id, time: 1, data: {} }));
  const live = { things, rows, statusOf: () => "1", listen: () => () => {} } as unknown as LiveList;
  const location = { pathname: "/map-view", search };
  const history = { location, replace: vi.fn() };
  let page = { client_id: 9, dg_in_iot_mode: true, location, history } as unknown as PageProps;
  const seen = {} as { map: MapSlot; panel: MapPanelProps };
  let shown = [1, 2];
  /** It goes on with what it has begun with, as trips do. */
  const Panel = (panel: MapPanelProps) => {
    const [begunWith] = useState(panel.thing.id);
    return (
      <button title={`Panel of ${begunWith}`} onClick={(seen.panel = panel).onClose}>
        Close
      </button>
    );
  };
  const draw = (filter = "") => (
    <MapPage
      id="map"
      page={page}
      live={live}
      options={{ Panel, isMoving: isRunning, ...options }}
      shown={mapThingsOf(shown, live)}
      filter={filter}
      find={(id) => mapThingsOf([id], live)[0]}
      renderBar={(showList) => <button onClick={showList}>Running</button>}
      renderList={() => <ul />}
      renderMap={(slot) => void (seen.map = slot)}
    />
  );
  const { rerender } = render(draw());
  const move = (index: number, lat: number) => {
    rows[index]!.data = { lat, long: lat };
    rerender(draw());
  };
  const keep = (...ids: number[]) => {
    shown = ids;
    rerender(draw());
  };
  /** The renewed list lacks it. */
  const lose = (lost: number) => {
    live.things = live.things.filter(({ id }) => id !== lost);
    keep(...shown.filter((id) => id !== lost));
  };
  const lead = (to: string) => {
    page = { ...page, location: { ...page.location, search: to } };
    rerender(draw());
  };
  return { seen, history, move, keep, lose, lead, filter: (name: string) => rerender(draw(name)) };
}

test("the view changes with a pick, a way, a closed panel and a filter; a moving pick moves its centre alone", () => {
  const { seen, move, filter } = show();
  const view = () => [seen.map.view?.turn, seen.map.view?.zoom, seen.map.view?.center.lat];
  const way = (length: number) =>
    act(() =>
      seen.panel.onWay({
        key: "trip",
        points: Array.from({ length }, (_, time) => ({ lat: 7, lng: 7, time })),
      }),
    );

  move(0, 10);
  expect(seen.map.view).toBeUndefined();
  act(() => seen.map.onPick(2));
  expect(view()).toEqual([1, 1, 2]);
  move(1, 20);
  expect(view()).toEqual([1, 1, 20]);

  way(3);
  way(4);
  move(1, 30);
  expect(view()).toEqual([2, 3, 7]);
  // A trip that is closed in the panel gives the map back to the things.
  act(() => seen.panel.onWay());
  expect([seen.map.way, ...view()]).toEqual([undefined, 3, 1, 30]);
  way(3);

  fireEvent.click(screen.getByText("Close"));
  way(5);
  expect(seen.map.way).toBeUndefined();
  expect(view()).toEqual([5, 2, 10]);
  filter("running");
  expect(view()).toEqual([6, 2, 10]);
  // Also where nothing but the pick had moved it.
  act(() => seen.map.onPick(2));
  expect(view()).toEqual([7, 1, 30]);
  fireEvent.click(screen.getByText("Close"));
  expect(view()).toEqual([8, 2, 10]);
});

test.each([1440, 390])(
  "at %i px, one button opens the list, and closes the list or the panel of a thing",
  (width) => {
    const { seen } = show("", {}, width);
    const press = (name: string) => fireEvent.click(screen.getByLabelText(name));
    const shown = () => ({
      list: screen.queryByRole("list") !== null,
      panel: screen.queryByText("Close") !== null,
    });
    press("List View");
    expect(shown()).toEqual({ list: true, panel: false });
    press("Map View");
    expect(shown()).toEqual({ list: false, panel: false });
    act(() => seen.map.onPick(2));
    expect(shown()).toEqual({ list: false, panel: true });
    press("Map View");
    expect(shown()).toEqual({ list: false, panel: false });
    press("List View");
    expect(shown()).toEqual({ list: true, panel: false });
  },
);

test("a pressed pin opens the closed drawer with the panel of its thing, and the address names that", () => {
  const { seen, history } = show("?filter=search:m");
  act(() => seen.map.onPick(2));
  expect(screen.getByRole("button", { name: "Close" })).toBeTruthy();
  expect([seen.panel.thing.id, seen.panel.row.thing_id]).toEqual([2, 2]);
  expect(history.replace.mock.calls).toEqual([["/map-view?filter=search:m&thing_id=2"]]);
});

test("on a phone each tab of a thing's sheet shows its own, and Back closes the sheet", () => {
  const tabs: SheetTab[] = [
    { key: "overview", name: "Overview" },
    { key: "trip", name: "Trips", showsMap: true },
    { key: "dials", name: "Analog View", Body: ({ thing }) => <output>{`Dials of ${thing.id}`}</output> },
  ];
  const { seen } = show("", { tabsOf: () => tabs, closesToMap: true }, 390);
  act(() => seen.map.onPick(2));
  const panelName = () => (seen.panel.tab ? `Panel at ${seen.panel.tab}` : "Whole panel");
  const inSight = () => [
    ...(screen.queryByRole("button", { name: "Close" }) ? [panelName()] : []),
    ...(document.querySelector(".shows-map") ? ["Map"] : []),
    ...screen.queryAllByRole("status").map(({ textContent }) => textContent),
  ];
  const told = tabs.map(({ name }) => {
    fireEvent.click(screen.getByText(name));
    expect(textsOf("[role=tab][aria-selected=true]")).toEqual([name]);
    return inSight();
  });
  expect(told).toEqual([["Panel at overview"], ["Map"], ["Dials of 2"]]);
  fireEvent.click(screen.getByText("Back"));
  expect([seen.map.picked, inSight()]).toEqual([undefined, []]);
  // The next thing begins with the first tab again.
  act(() => seen.map.onPick(1));
  expect(inSight()).toEqual(["Panel at overview"]);
  // A turned tablet has room for all of it, and for the map.
  vi.stubGlobal("innerWidth", 1180);
  fireEvent(window, new Event("resize"));
  expect([inSight(), screen.queryByText("Trips")]).toEqual([["Whole panel"], null]);
});

test("the way of one thing is gone when another is picked, which has a panel of its own", () => {
  const { seen } = show();
  act(() => seen.map.onPick(2));
  const points = [1, 2].map((time) => ({ lat: 7, lng: 7, time }));
  act(() => seen.panel.onWay({ key: "trip", points }));
  expect(seen.map.way?.points).toEqual(points);
  // The map goes to another trip of it.
  act(() => seen.panel.onWay({ key: "next trip", points: [{ lat: 8, lng: 8, time: 3 }] }));
  expect(seen.map.view?.center.lat).toBe(8);
  act(() => seen.map.onPick(1));
  expect([seen.map.picked, seen.map.way]).toEqual([1, undefined]);
  expect(screen.getByText("Close").title).toBe("Panel of 1");
});

test("the keyboard goes on in the panel of a thing, and then where it was", () => {
  const { seen } = show();
  const opener = screen.getByText("Running");
  opener.focus();
  act(() => seen.map.onPick(2));
  const close = screen.getByText("Close");
  expect(document.activeElement).toBe(close.closest("section"));
  fireEvent.click(close);
  expect(document.activeElement).toBe(opener);
});

test("a thing that the address names is opened under its owner, and leaves the address when it is closed", () => {
  const { seen, history } = show("?thing_id=2");
  expect(seen.panel.page.client_id).toBe(52);
  fireEvent.click(screen.getByText("Close"));
  expect(history.replace).toHaveBeenCalledWith("/map-view");
});

test("an address without a thing, such as the menu's, leads back to the map", () => {
  const { seen, lead } = show("?thing_id=2");
  lead("?thing_id=1");
  expect(seen.panel.thing.id).toBe(1);
  lead("");
  expect(screen.queryByText("Close")).toBeNull();
});

test.each([
  ["opens", {}, 1],
  ["stays closed, where the page wants it so", { staysClosed: true }, 0],
])("after a press on a card above the map, a closed drawer %s", (_name, options, lists) => {
  show("", options);
  fireEvent.click(screen.getByText("Running"));
  expect(screen.queryAllByRole("list")).toHaveLength(lists);
});

test("a picked thing that its state takes off the list keeps its pin until its panel closes", () => {
  const { seen, keep } = show();
  const pins = () => seen.map.shown.map(({ thing }) => thing.id);
  act(() => seen.map.onPick(2));
  keep(1);
  expect(pins()).toEqual([1, 2]);
  fireEvent.click(screen.getByText("Close"));
  expect(pins()).toEqual([1]);
});

test("the panel of a thing that was removed makes way for the list", () => {
  const { seen, lose } = show();
  act(() => seen.map.onPick(2));
  expect(screen.queryByRole("list")).toBeNull();
  lose(2);
  expect(screen.queryByText("Close")).toBeNull();
  expect(screen.getByRole("list")).toBeTruthy();
  expect(seen.map.picked).toBeUndefined();
});

test.each([
  ["the list", {}, 390, true],
  ["the map, where the page wants it so", { closesToMap: true }, 390, false],
  ["the list beside the map, which has room", { closesToMap: true }, 1440, true],
])("whoever closes a panel finds %s", (_name, options, width, isListed) => {
  const { seen } = show("", options, width);
  act(() => seen.map.onPick(2));
  fireEvent.click(screen.getByText("Close"));
  expect(screen.queryByRole("list") !== null).toBe(isListed);
});
