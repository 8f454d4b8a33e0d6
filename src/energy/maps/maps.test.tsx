import { act, render, screen } from "@testing-library/react";
import type { ComponentType } from "react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { press } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import { EnergyMeterMapView } from "./EnergyMeterMapView";
import { MultiChannelEnergyMapView } from "./MultiChannelEnergyMapView";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things");
/** A star marks a pin that opens a card, with the address of its thing, under the mouse. */
interface MapProps {
  mapPointers: { hoverText: string; isRunning?: boolean }[];
  legends: { name: string }[];
}
vi.mock("@/kit/maps/ThingMap", () => ({
  ThingMap: ({ mapPointers, legends }: MapProps) => (
    <output>
      {mapPointers.map(({ hoverText, isRunning }) => hoverText + (isRunning ? "*" : "")).join(" ")} |{" "}
      {legends.map(({ name }) => name).join(", ")}
    </output>
  ),
}));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

const thingOf = (
  id: number,
  name: string,
  category: number,
  mc_st: number,
  facts: Partial<Thing> = {},
): Thing => ({
  id,
  name,
  category,
  status: "online",
  latitude: id,
  longitude: id,
  last_data_received_time: NOW - 60,
  parameters: [{ key: "mc_st", name: "mc_st", value: mc_st }],
  ...facts,
});
const longAgo = { last_data_received_time: NOW - 86_400 };

test.each<
  [string, ComponentType<PageProps>, before: string[], later: string[], away: string, address: string]
>([
  [
    "machines by what they last reported",
    EnergyMeterMapView,
    [
      "4All Things2Running1Stopped1Not Connected",
      "Press* Lathe* Mill Saw* | Running, Stopped, Not Connected",
    ],
    ["4All Things3Running0Stopped1Not Connected", "Press Lathe* Mill Saw* | Running, Stopped, Not Connected"],
    "Saw* | Not Connected",
    "/dg-monitoring/map-view/?type=offline",
  ],
  [
    "meters of several channels by what the platform says of their connection",
    MultiChannelEnergyMapView,
    ["3All Things2Online1Not Connected", "Rack* Tower Hut* | Running, Not Connected"],
    ["3All Things1Online2Not Connected", "Rack Tower Hut* | Running, Not Connected"],
    "Rack Tower | Not Connected",
    "/dg-monitoring/energy-meter/map-view/?type=offline",
  ],
])("the map counts %s, and shows no others", async (_, Page, before, later, away, address) => {
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new SubscribedSocket();
  const things = [
    thingOf(1, "Press", 78, 1),
    thingOf(2, "Lathe", 78, 0),
    thingOf(3, "Mill", 78, 1, { status: "offline" }),
    thingOf(4, "Saw", 78, 1, longAgo),
    thingOf(5, "Rack", 77, 1),
    thingOf(6, "Tower", 77, 1, { status: "offline" }),
    thingOf(7, "Hut", 77, 0, longAgo),
    thingOf(8, "DG", 18, 1),
  ];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  let present = "";
  const Followed = (page: PageProps) => {
    present = page.location.pathname + page.location.search;
    return <Page {...page} />;
  };
  const user_preferences = {} as PageProps["user_preferences"];
  render(<PageAt Page={Followed} start="/map-view" client_id={5} user_preferences={user_preferences} />);
  await settle();
  const shown = () => [
    /\d+All Things.*?Not Connected/.exec(document.body.textContent)?.[0],
    screen.getByRole("status").textContent,
  ];
  expect(shown()).toEqual(before);
  // Meanwhile the lathe is started, and a thing of each kind loses its connection.
  act(() => socket.connect());
  for (const entity_id of [1, 5]) {
    const lost = { entity_type: "thing", entity_id, tags: ["Offline"], generated_at: NOW + 1 };
    socket.receive(SocketMessage.newEvent, { ...lost, message: "Offline" });
  }
  const started = { thing_id: 2, time: NOW + 5, type: "raw", data: { mc_st: 1 } };
  socket.receive(SocketMessage.newData, started);
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(shown()).toEqual(later);
  await press("Not Connected");
  expect([screen.getByRole("status").textContent, present]).toEqual([away, address]);
});

test("on a phone, an open meter's channels follow its readings, and Analytics shows their trends in their place", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new SubscribedSocket();
  const rack = thingOf(5, "Rack", 77, 1, {
    thing_details: { number_of_channels: 1, channel_1: "North" },
    parameters: [
      { key: "enrg1", name: "Energy", unit: "kWh", value: 100 },
      { key: "volt1", name: "Voltage", unit: "V", value: 230 },
      { key: "curr1", name: "Current", unit: "A", value: 5 },
      { key: "watt1", name: "Power", unit: "W", value: 1150 },
    ],
  });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [rack] });
  const customer = { client_id: 5, user_preferences: {} } as Partial<PageProps>;
  render(<PageAt Page={MultiChannelEnergyMapView} start="/map-view?thing_id=5" {...customer} />);
  await settle();
  const north = () => screen.getByLabelText("North").textContent;
  expect(north()).toBe("North100.00100.00Energy Meter (kWh) Voltage230.00 V Current5.00 A Power1150.00 W");
  act(() => socket.connect());
  const data = { enrg1: 101, volt1: 231, curr1: 0, watt1: 0 };
  socket.receive(SocketMessage.newData, { thing_id: 5, time: NOW + 5, type: "raw", data });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(north()).toBe("North101.00101.00Energy Meter (kWh) Voltage231.00 V Current0.00 A Power0.00 W");
  const isInSight = (part: string) => screen.getByLabelText(part).closest("[hidden]") === null;
  expect([isInSight("North"), isInSight("Select a channel")]).toEqual([true, false]);
  await press("Analytics");
  expect([isInSight("North"), isInSight("Select a channel")]).toEqual([false, true]);
});
