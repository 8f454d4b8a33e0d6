import { act, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { press, textsOf, type } from "@/kit/fake-user";
import { FleetMapGoogle } from "@/kit/maps/FleetMapGoogle";
import { kindMap } from "./kind-map";
import { isRunning } from "./map-things";
import { StatusMapPage } from "./StatusMapPage";

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const vehicleOf = (id: number, name: string, mc_st: number, age = 0): Thing => ({
  id,
  name,
  category: 67,
  latitude: 18 + id,
  longitude: 73,
  last_data_received_time: now - age,
  offline_timeout: 900,
  parameters: [
    { key: "mc_st", name: "mc_st", value: mc_st },
    { key: "lat", name: "lat", value: 18 + id },
    { key: "long", name: "long", value: 73 },
  ],
});
const vans = [vehicleOf(1, "Parked Van", 0), vehicleOf(2, "Lost Van", 1, 7200), vehicleOf(3, "Quick Van", 1)];
let things: Thing[];
let socket: FakeSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => (socket = new FakeSocket()), closeSocket() {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: () => Promise.resolve({ status: "success", things }),
}));
vi.mock("@/kit/maps/FleetMapGoogle", () => ({ FleetMapGoogle: vi.fn(() => null) }));

beforeEach(() => {
  things = vans;
  vi.useFakeTimers({ now: now * 1000 });
  vi.stubGlobal("innerWidth", 1440);
});
afterEach(() => {
  vi.clearAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const way = [18, 19].map((lat, at) => ({ lat, lng: 73, time: now + at }));
const options = kindMap({
  id: "vans",
  things: {},
  names: { running: "Moving" },
  runningName: "Moving",
  legend: ["moving", "stopped", "notConnected"],
  Panel: ({ thing, onWay }) => (
    <button onClick={() => onWay({ key: "trip", points: way })}>{`Trips of ${thing.name}`}</button>
  ),
  isMoving: isRunning,
});

const push = vi.fn<(path: string) => void>();
const pageAt = (search: string) => {
  const location = { pathname: "/map-view", search, hash: "" };
  const history = { location, push, replace() {}, name() {} };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history };
  return <StatusMapPage page={page as unknown as PageProps} options={options} ids={undefined} />;
};
const settle = () => act(() => vi.advanceTimersByTimeAsync(500));

test("the map of one kind: who moves stands first, is searched by name, and has the same state in list, pin and panel", async () => {
  const { rerender } = render(pageAt(""));
  await settle();
  const map = () => vi.mocked(FleetMapGoogle).mock.lastCall![0];
  // On the pins of those that move, people read where they are.
  const pins = () =>
    map().mapPointers!.map(({ hoverText, icon, isRunning }) => {
      const [, colour] = /%23([0-9A-F]{6})/.exec(icon!)!;
      return `${hoverText} ${colour}${isRunning ? " with its place" : ""}`;
    });
  await press("Moving");
  expect(textsOf(".map-thing-row")).toEqual([
    "Quick Van Moving10 Mar 2026, 10:00",
    "Parked Van Stopped10 Mar 2026, 10:00",
    "Lost Van Not Connected10 Mar 2026, 08:00",
  ]);
  expect(pins()).toEqual(["Parked Van F65F54", "Lost Van 858787", "Quick Van 8EAFE7 with its place"]);
  expect(push.mock.calls.flat()).toEqual(["/dg-monitoring/map-view/?type=running"]);
  // List and pin go along with a van that drives on.
  const drive = { thing_id: 3, time: now + 60, type: "raw", data: { mc_st: 1, lat: 20.5, long: 73.5 } };
  socket.receive(SocketMessage.newData, drive);
  await settle();
  expect(map().mapPointers!.map(({ lat, lng }) => [lat, lng])).toEqual([
    [19, 73],
    [20, 73],
    [20.5, 73.5],
  ]);
  expect(textsOf(".map-thing-row")[0]).toBe("Quick Van Moving10 Mar 2026, 10:01");
  type(/^Search/, "lost");
  await settle();
  expect(textsOf(".map-thing-row strong")).toEqual(["Lost Van"]);
  await press("Lost Van");
  expect(screen.getByRole("banner").textContent).toContain("Lost VanNot Connected");
  await press("Close");
  // The list is as it was searched.
  expect(textsOf(".map-thing-row strong")).toEqual(["Lost Van"]);

  act(() => map().mapOnClick!("1"));
  await settle();
  expect(screen.getByRole("banner").textContent).toContain("Parked VanStopped10 Mar 2026, 10:00 Stopped");
  await press("Trips of Parked Van");
  expect(map()).toMatchObject({ trip_drawer_visible: true, latLngData: way, legends: undefined });
  await press("Close");
  expect(screen.queryByText("Trips of Parked Van")).toBeNull();
  expect([map().trip_drawer_visible, pins().length]).toEqual([false, 3]);

  rerender(pageAt("?type=offline"));
  await settle();
  expect([pins(), map().legends!.map(({ name }) => name)]).toEqual([["Lost Van 858787"], ["Not Connected"]]);

  // A card that isn't there narrows nothing.
  rerender(pageAt("?type=lost"));
  await settle();
  expect(pins()).toHaveLength(3);

  // Who follows a van among those that move sees where it stops.
  rerender(pageAt("?type=running&thing_id=3"));
  await settle();
  expect(pins()).toEqual(["Quick Van 8EAFE7 with its place"]);
  const stop = { thing_id: 3, time: now + 120, type: "raw", data: { mc_st: 0 } };
  socket.receive(SocketMessage.newData, stop);
  await settle();
  expect([pins(), textsOf(".map-thing-row")]).toEqual([["Quick Van F65F54"], []]);
});

test("in a large fleet each vehicle is found by its name, whether it moves or not", async () => {
  const others = Array.from({ length: 30 }, (_, place) => vehicleOf(10 + place, `Depot ${place}`, place % 2));
  things = [...vans, ...others];
  const open = async () => {
    const { unmount } = render(pageAt(""));
    await settle();
    await press("List View");
    return unmount;
  };
  const leave = await open();
  for (const name of ["Depot 28", "Depot 29"]) {
    type(/^Search/, name);
    await settle();
    expect(textsOf(".map-thing-row strong")).toEqual([name]);
  }
  // The search goes along to the next map.
  leave();
  await open();
  expect(textsOf(".map-thing-row strong")).toEqual(["Depot 29"]);
  type(/^Search/, "");
  await settle();
  expect(textsOf(".map-thing-row strong").slice(0, 2)).toEqual(["Quick Van", "Depot 1"]);
});
