import { act, createEvent, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ThingCategoryId } from "@/data/records/codes";
import { FleetMapGoogle } from "./FleetMapGoogle";
import { MapGoogleLive } from "./MapGoogleLive";
import { MapLegend } from "./MapLegend";
import { type LoadedMap, MapView } from "./MapView";
import { legendEntry, thingPin } from "./pictures";
import { WorldBubbles } from "./WorldBubbles";

const screenKind = vi.hoisted(() => ({ isTouchScreen: false }));
vi.mock("@/kit/controls/touch", () => screenKind);

beforeEach(() => {
  // Without a layout, a map has no size and draws no pins.
  vi.spyOn(Element.prototype, "clientWidth", "get").mockReturnValue(800);
  vi.spyOn(Element.prototype, "clientHeight", "get").mockReturnValue(600);
});
afterEach(() => {
  vi.restoreAllMocks();
});

const genset = { id: 1, lat: 18.5, lng: 73.9, hoverText: "Genset", is_moving: 0, isDgOffline: false };
const lorry = {
  id: 2,
  lat: 19.1,
  lng: 72.9,
  hoverText: "On a lorry",
  is_moving: 1,
  moving_start_time: 1700,
  isDgOffline: false,
};
const way = [
  { lat: 19, lng: 73 },
  { lat: 19.1, lng: 72.9 },
];
const pins = () =>
  screen.queryAllByRole("button", { name: /Genset|lorry/ }).map((pin) => pin.getAttribute("alt"));

test("a pressed pin hands over what the page needs, once the page has its data", () => {
  const mapOnClick = vi.fn((..._all: unknown[]) => {});
  const map = (rawData?: string) => (
    <MapGoogleLive
      mapPointers={[genset, lorry]}
      mapOnClick={mapOnClick}
      data={{ rawData, modifiedResponseRaw: "digest" }}
    />
  );
  const { rerender } = render(map());
  fireEvent.click(screen.getByAltText("On a lorry"));
  expect(mapOnClick).not.toHaveBeenCalled();
  rerender(map("rows"));
  // On the way to another one.
  fireEvent.keyDown(screen.getByAltText("On a lorry"), { key: "Tab" });
  expect(mapOnClick).not.toHaveBeenCalled();
  for (const key of ["Enter", " "]) fireEvent.keyDown(screen.getByAltText("On a lorry"), { key });
  const pressed = ["On a lorry", "rows", "digest", 2, 1, 1700, false];
  expect(mapOnClick.mock.calls).toEqual([pressed, pressed]);
});

test("while the open thing moves, it stands alone on its way", () => {
  const map = (is_moving: number, isDgOffline = false, latLngData = way, panelView = true) => (
    <MapGoogleLive
      mapPointers={[genset, { ...lorry, is_moving, isDgOffline }]}
      panelView={panelView}
      listId={2}
      isGpsPathEnabled
      latLngData={latLngData}
    />
  );
  const points = () =>
    [...container.querySelectorAll("path")].map(
      (line) => line.getAttribute("d")!.match(/-?\d+ -?\d+/g)!.length,
    );
  const { container, rerender } = render(map(0));
  expect(pins()).toEqual(["Genset", "On a lorry"]);
  expect(points()).toEqual([]);
  rerender(map(1));
  expect(pins()).toEqual(["On a lorry"]);
  expect(points()).toEqual([2]);
  // It goes on, on the same way.
  rerender(map(1, false, [...way, { lat: 18.9, lng: 72.6 }]));
  expect(points()).toEqual([3]);
  // On the map of all things it has its way, too, among the others.
  rerender(map(1, false, way, false));
  expect([pins().sort(), points()]).toEqual([["Genset", "On a lorry"], [2]]);
  // Nobody knows of a thing without a connection whether it moves.
  for (const stopped of [map(0), map(1, true), map(0, true)]) {
    rerender(stopped);
    expect([pins().sort(), points()]).toEqual([["Genset", "On a lorry"], []]);
  }
});

test("only a moving thing has a card, which goes along until it stops, and none appears after the pointer has left", async () => {
  vi.spyOn(HTMLElement.prototype, "offsetParent", "get").mockReturnValue(document.body);
  let answer = (_address: string) => {};
  const reverseGeocode = vi.fn(() => new Promise<string>((resolve) => (answer = resolve)));
  const map = (lat: number, is_moving = 1) => (
    <MapGoogleLive mapPointers={[genset, { ...lorry, lat, is_moving }]} reverseGeocode={reverseGeocode} />
  );
  const { rerender } = render(map(19.1));
  const pin = screen.getByAltText("On a lorry");
  fireEvent.mouseOver(screen.getByAltText("Genset"));
  expect(reverseGeocode).not.toHaveBeenCalled();

  fireEvent.mouseOver(pin);
  fireEvent.mouseOut(pin);
  await act(async () => answer("Mumbai"));
  expect(screen.queryByText("Mumbai")).toBeNull();

  fireEvent.mouseOver(pin);
  await act(async () => answer("Mumbai"));
  expect(screen.getByText("19.1000000, 72.9000000")).toBeTruthy();
  // It drives on while somebody reads.
  rerender(map(19.2));
  expect(screen.getByText("19.2000000, 72.9000000")).toBeTruthy();
  // It goes along with its pin.
  const card = () => document.querySelector<HTMLElement>(".klvr-map-card");
  const leftOf = ({ style }: HTMLElement) => Math.round(Number.parseFloat(style.left));
  const before = leftOf(card()!);
  fireEvent.click(screen.getByTitle("Zoom out"));
  expect(leftOf(card()!)).not.toBe(before);
  expect(leftOf(card()!)).toBe(leftOf(pin));
  fireEvent.click(screen.getByLabelText("Close"));
  expect(card()).toBeNull();

  fireEvent.mouseOver(pin);
  await act(async () => answer("Mumbai"));
  expect(card()).not.toBeNull();
  rerender(map(19.2, 0));
  expect(card()).toBeNull();
});

test.each([
  ["a trip", way, ["Start of the trip", "End of the trip"]],
  ["a round trip", [...way, way[0]!], ["End of the trip"]],
  [
    "a trip straight to the north",
    [way[0]!, { lat: 19.5, lng: 73 }],
    ["Start of the trip", "End of the trip"],
  ],
  ["a single point", way.slice(1), ["End of the trip"]],
  ["no way yet", [], ["Genset", "On a lorry"]],
])("%s has its own pins, and only a vehicle's can be pressed", (_, latLngData, names) => {
  const mapOnClick = vi.fn();
  const { container } = render(
    <FleetMapGoogle
      mapPointers={[genset, lorry]}
      data={{ rawData: "rows", modifiedResponseRaw: "digest" }}
      trip_drawer_visible="true"
      {...{ latLngData, mapOnClick }}
    />,
  );
  const drawn = [...container.querySelectorAll("img.leaflet-marker-icon")];
  expect(drawn.map((pin) => pin.getAttribute("alt"))).toEqual(names);
  fireEvent.click(drawn.at(-1)!);
  expect(mapOnClick.mock.calls).toEqual(latLngData.length > 0 ? [] : [[2]]);
});

test("on the map of all things a moving one says where it is, and a pin opens its thing, but not over a trip", async () => {
  vi.stubGlobal("innerWidth", 1440);
  const mapOnClick = vi.fn<(id?: unknown) => void>();
  const map = (isTrip: boolean) => (
    <FleetMapGoogle
      mapPointers={[genset, { ...lorry, isRunning: true }]}
      data={{ rawData: [], modifiedResponseRaw: {} }}
      reverseGeocode={async () => "Mumbai"}
      trip_drawer_visible={isTrip}
      mapOnClick={mapOnClick}
    />
  );
  const visit = (name: string) => act(async () => void fireEvent.mouseOver(screen.getByAltText(name)));
  const { rerender } = render(map(false));
  await visit("Genset");
  expect(screen.queryByText("Mumbai")).toBeNull();
  await visit("On a lorry");
  screen.getByText("Mumbai");
  fireEvent.click(screen.getByAltText("On a lorry"));
  expect(mapOnClick).toHaveBeenCalledExactlyOnceWith(2);
  rerender(map(true));
  expect(screen.queryByText("Mumbai")).toBeNull();
  vi.unstubAllGlobals();
});

test("a legend tells the states apart without their colours", () => {
  const states = ["running", "stopped", "notConnected"] as const;
  const legends = states.map((state) => legendEntry(state, state, "#858787"));
  render(<MapLegend legends={legends} />);
  expect(new Set(Array.from(document.images, ({ src }) => src)).size).toBe(3);
  // Nor are a generator, a tank and a lorry alike.
  const { generator, fuelTank, vehicle } = ThingCategoryId;
  expect(new Set([generator, fuelTank, vehicle].map((kind) => thingPin(kind, "running"))).size).toBe(3);
});

test("a live thing goes on, and changes its look, on the map that is there", () => {
  const view = { zoom: 8, center: { lat: 18.5, lng: 73.9 } };
  const looks = () => {
    const { src, alt, style } = document.querySelector<HTMLImageElement>("img.leaflet-marker-icon")!;
    return { src, alt, place: [style.transform, style.left, style.top] };
  };
  const [before, after] = [
    { id: 1, lat: 18.5, lng: 73.9, hoverText: "Lorry, stopped", icon: "red.svg" },
    { id: 1, lat: 18.6, lng: 74.1, hoverText: "Lorry, moving", icon: "green.svg" },
  ];
  const onPinClick = vi.fn();
  const { rerender, unmount } = render(<MapView {...view} pins={[before!]} onPinClick={onPinClick} />);
  const first = looks();
  rerender(<MapView {...view} pins={[after!]} onPinClick={onPinClick} />);
  const live = looks();
  fireEvent.click(screen.getByAltText("Lorry, moving"));
  expect(onPinClick.mock.calls).toEqual([[after]]);
  unmount();
  render(<MapView {...view} pins={[after!]} onPinClick={onPinClick} />);
  expect(live).toEqual(looks());
  expect(live.place).not.toEqual(first.place);
});

test("a press on things that stand close together shows each of them", async () => {
  const near = { ...genset, id: 3, lat: 18.6, hoverText: "Genset 3" };
  const map = (...shown: (typeof genset)[]) => (
    <MapGoogleLive zoomLevel={5} centerValue={genset} mapPointers={shown} mapOnClick={() => {}} />
  );
  const { rerender } = render(map(genset, near));
  expect(pins()).toEqual([]);
  expect(screen.getByTitle("2 here: zoom in").textContent).toBe("2");
  const third = { ...near, id: 4, lng: 74, hoverText: "Genset 4" };
  rerender(map(genset, near, third));
  const group = screen.getByTitle("3 here: zoom in");
  expect(group.textContent).toBe("3");
  fireEvent.click(group);
  await waitFor(() => expect(pins().sort()).toEqual(["Genset", "Genset 3", "Genset 4"]));
});

test("a group opens, too, on a map whose pins can't be pressed themselves", async () => {
  const near = { ...genset, id: 3, lat: 18.6, hoverText: "Genset 3" };
  render(<MapView zoom={5} center={genset} pins={[genset, near]} />);
  fireEvent.click(screen.getByTitle("2 here: zoom in"));
  const names = () =>
    [...document.querySelectorAll("img.leaflet-marker-icon")].map((pin) => pin.getAttribute("alt"));
  await waitFor(() => expect(names().sort()).toEqual(["Genset", "Genset 3"]));
});

test.each([
  [2, "On a lorry (125 KVA)Speed40 km/hDistance12 kmDuration1 hPosition19.1000000, 72.9000000AddressMumbai"],
  [1, "On a lorry (125 KVA)SpeedNADistanceNADurationNAPosition19.1000000, 72.9000000AddressMumbai"],
])("with thing %i open, the card of the second has only figures of its own", async (listId, text) => {
  const { container } = render(
    <MapGoogleLive
      mapPointers={[genset, { ...lorry, kva: "(125 KVA)" }]}
      listId={listId}
      calculateSpeed={() => "40 km/h"}
      calculateDistance={() => "12 km"}
      calculateDuration={() => "1 h"}
      reverseGeocode={async () => "Mumbai"}
    />,
  );
  fireEvent.mouseOver(screen.getByAltText("On a lorry"));
  await screen.findByText("Mumbai");
  expect(container.querySelector(".klvr-thing-card")!.textContent).toBe(text);
});

test("a pressed vehicle is opened, and only one that drives has a card on a desk", async () => {
  vi.stubGlobal("innerWidth", 1440);
  const mapOnClick = vi.fn();
  const other = { ...lorry, id: 3, lat: 21.2, hoverText: "Another lorry" };
  render(
    <FleetMapGoogle
      mapPointers={[genset, ...[lorry, other].map((one) => ({ ...one, isRunning: true }))]}
      data={{ rawData: "rows", modifiedResponseRaw: "digest" }}
      mapOnClick={mapOnClick}
      reverseGeocode={async ({ lat }) => `Near ${lat}`}
    />,
  );
  fireEvent.click(screen.getByAltText("On a lorry"));
  expect(mapOnClick.mock.calls).toEqual([[2]]);
  fireEvent.mouseOver(screen.getByAltText("On a lorry"));
  await screen.findByText("Near 19.1");
  fireEvent.mouseOut(screen.getByAltText("On a lorry"));
  fireEvent.mouseOver(screen.getByAltText("Another lorry"));
  await screen.findByText("Near 21.2");
  fireEvent.mouseOut(screen.getByAltText("Another lorry"));
  expect(screen.queryByText(/^Near/)).toBeNull();
  fireEvent.mouseOver(screen.getByAltText("Genset"));
  await act(async () => {});
  expect(screen.queryByText(/^Near/)).toBeNull();
  vi.unstubAllGlobals();
});

test("each country has a bubble where it lies, the more things the larger, and the map zooms in on the largest", () => {
  const { container } = render(
    <WorldBubbles name="Things" counts={{ SG: 1, IN: 100, AU: 25, XX: 9, US: 0 }} />,
  );
  const bubbles = [...container.querySelectorAll("circle")].map((bubble) => [
    bubble.textContent,
    ...["cx", "cy", "r"].map((name) => Math.round(Number(bubble.getAttribute(name)))),
  ]);
  expect(bubbles).toEqual([
    ["IN: 100", 721, 172, 24],
    ["AU: 25", 873, 306, 14],
    ["SG: 1", 788, 231, 6],
  ]);
  const svg = container.querySelector("svg")!;
  const view = () =>
    svg
      .getAttribute("viewBox")!
      .split(" ")
      .map((number) => Math.round(Number(number)));
  expect(view()).toEqual([0, 0, 1000, 400]);
  fireEvent.click(screen.getByLabelText("Zoom in"));
  // India is in its middle.
  expect(view()).toEqual([721 - 250, 172 - 100, 500, 200]);
  // Dragged to the right by 80 of its 800 pixels, it shows more of the west.
  const drag = createEvent.pointerMove(svg, { buttons: 1 });
  Object.defineProperties(drag, { movementX: { value: 80 }, movementY: { value: 0 } });
  fireEvent(svg, drag);
  expect(view()).toEqual([721 - 250 - 50, 172 - 100, 500, 200]);
  // From there it goes nearer to what is seen now.
  fireEvent.click(screen.getByLabelText("Zoom in"));
  expect(view()).toEqual([721 - 50 - 125, 172 - 50, 250, 100]);
  fireEvent.click(screen.getByLabelText("Zoom out"));
  expect(view()).toEqual([721 - 250 - 50, 172 - 100, 500, 200]);
  fireEvent.click(screen.getByLabelText("Zoom out"));
  expect(view()).toEqual([0, 0, 1000, 400]);
  fireEvent.pointerEnter(container.querySelector("circle")!);
  expect(screen.getByRole("status").textContent).toBe("IN: 100");
});

test("a map that was opened behind another tab shows all its things once it is seen", () => {
  const size = { width: 0, height: 0 };
  vi.spyOn(Element.prototype, "clientWidth", "get").mockImplementation(() => size.width);
  vi.spyOn(Element.prototype, "clientHeight", "get").mockImplementation(() => size.height);
  let resize = () => {};
  vi.stubGlobal(
    "ResizeObserver",
    class {
      constructor(tell: () => void) {
        resize = tell;
      }
      observe() {}
      disconnect() {}
    },
  );
  const far = { ...genset, id: 3, lat: 28.6, lng: 77.2, hoverText: "Genset 3" };
  render(<MapView pins={[genset, far]} onPinClick={() => {}} />);
  Object.assign(size, { width: 800, height: 600 });
  resize();
  expect(pins().sort()).toEqual(["Genset", "Genset 3"]);
  const isInSight = ({ style }: HTMLElement) => {
    const [left, top] = [style.left, style.top].map((pixels) => Number.parseInt(pixels, 10));
    return left! > 0 && left! < 800 && top! > 0 && top! < 600;
  };
  expect(screen.getAllByRole("button", { name: /Genset/ }).map(isInSight)).toEqual([true, true]);
  vi.unstubAllGlobals();
});

test("a press on the map tells where it was, and a dragged pin where it is now", () => {
  const [onClick, onPinDrop] = [vi.fn(), vi.fn()];
  const center = { lat: 18.5, lng: 73.9 };
  render(<MapView zoom={8} center={center} pins={[genset]} onClick={onClick} onPinDrop={onPinDrop} />);
  // One of these pixels is 360 / 65536 degrees wide.
  const eastwards = { lat: expect.closeTo(18.5, 2), lng: expect.closeTo(73.9 + 0.55, 2) };
  fireEvent.click(screen.getByLabelText("Map"), { clientX: 500, clientY: 300 });
  expect(onClick.mock.calls).toEqual([[eastwards]]);
  const pin = screen.getByAltText("Genset");
  fireEvent.mouseDown(pin, { clientX: 400, clientY: 290, button: 1 });
  fireEvent.mouseMove(pin, { clientX: 500, clientY: 290 });
  fireEvent.mouseUp(pin, { clientX: 500, clientY: 290 });
  expect(onPinDrop.mock.calls).toEqual([[genset, eastwards]]);
});

test("a map stays as its user has zoomed it while things move, until the page asks for a view anew", () => {
  const map = (turn: number, lng: number, isAsked = true) => (
    <MapGoogleLive
      // Side by side, so close that they would be drawn as one.
      mapPointers={[genset, { ...genset, id: 3, lng, hoverText: "Genset 3" }]}
      isGrouped={false}
      zoomLevel={8}
      centerValue={isAsked ? { lat: genset.lat, lng: genset.lng } : undefined}
      viewTurn={turn}
    />
  );
  const places = () => {
    const [one, other] = ["Genset", "Genset 3"].map((name) =>
      Number.parseInt(screen.getByAltText(name).style.left, 10),
    );
    const moved = document.querySelector<HTMLElement>(".leaflet-map-pane")!.style.left;
    return [one! + Number.parseInt(moved, 10), other! - one!];
  };
  // Of 360 / 65536 degrees.
  const pixels = (degrees: number) => expect.closeTo((degrees * 65_536) / 360, -0.5);
  const { rerender } = render(map(0, 74.1));
  expect(places()).toEqual([400, pixels(0.2)]);
  fireEvent.click(screen.getByTitle("Zoom in"));
  rerender(map(0, 74));
  expect(places()).toEqual([400, pixels(2 * 0.1)]);
  rerender(map(1, 74));
  expect(places()).toEqual([400, pixels(0.1)]);
  // Without a view of the page's own, all that it began with is in sight.
  rerender(map(2, 74, false));
  expect(places()).toEqual([expect.closeTo(400 - (0.1 * 65_536) / 360, -0.5), pixels(0.1)]);
});

test.each([
  ["one finger moves a large map", true, false, true],
  ["a map in a page that one scrolls is moved with two fingers", true, true, false],
  ["with a mouse any map can be moved", false, true, true],
])("%s", (_, isTouchScreen, scrollsPage, isMoved) => {
  Object.assign(screenKind, { isTouchScreen });
  render(<MapView zoom={8} center={genset} scrollsPage={scrollsPage} />);
  screenKind.isTouchScreen = false;
  expect(screen.queryByText(/Two fingers/) === null).toBe(isMoved);
  expect(screen.getByLabelText("Map").matches(".leaflet-grab, .leaflet-touch-drag")).toBe(isMoved);
});

test("a page can move its map, and pieces that a lost network has cost are asked for again once it is back", () => {
  let map!: LoadedMap;
  const path = { points: way, colour: "#000", width: 2 };
  const { container } = render(
    <MapView zoom={8} center={genset} pins={[genset]} path={path} onLoad={(loaded) => (map = loaded)} />,
  );
  const pane = container.querySelector<HTMLElement>(".leaflet-map-pane")!;
  expect(pane.style.left).toBe("0px");
  act(() => map.panBy(150, 0));
  expect(pane.style.left).toBe("-150px");
  const [blank, drawn] = container.querySelectorAll(".leaflet-tile-pane img");
  drawn!.classList.add("leaflet-tile-loaded");
  const asked = [blank!, drawn!].map((tile) => vi.spyOn(tile, "setAttribute"));
  window.dispatchEvent(new Event("online"));
  expect(asked.map(({ mock }) => mock.calls)).toEqual([[["src", blank!.getAttribute("src")]], []]);
});
