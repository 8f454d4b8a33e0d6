import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { pick } from "es-toolkit";
import { type ComponentType, createElement, type ReactNode } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { type Thing, type ThingDataQuery, WorkOrderStatus } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press } from "@/kit/fake-user";
import type { FleetPointer } from "@/kit/maps/FleetMapGoogle";
import { CellTowerDetailedView } from "./detailed-by-kind/cell-tower/CellTowerDetailedView";
import { DetailedViewTemplate24 } from "./detailed-by-kind/DetailedViewTemplate24";
import { GeneratorDashboard } from "./dashboards/generator/GeneratorDashboard";
import { GeneratorPanelView } from "./dashboards/panel-views/generator/GeneratorPanelView";
import { GenericPanelView } from "./dashboards/panel-views/generic/GenericPanelView";
import { GeneratorMapView } from "./maps/generator/GeneratorMapView";
import { GenericMapView } from "./maps/generic/GenericMapView";
import { GenericDetailedView } from "./detailed-view/GenericDetailedView";
import { GenericRealTime } from "./real-time/GenericRealTime";
import { RealTimeViewTemplate17 } from "./real-time/RealTimeViewTemplate17";
// They are loaded when they are first shown, which on a busy machine takes longer than a test may.
import "./dashboards/machines/TrendArea";
import "./detailed-view/fifteen-minutes/FifteenMinGraphSection";
import "./maps/panels/PanelContent";
import "./pieces/generator-view/GeneratorDetailedView";

const now = Date.parse("2026-01-10T10:00:00Z") / 1000;
let socket: FakeSocket;
/** All that the things have said so far. */
let said: { thing_id: number; time: number; data: Record<string, number> }[];
let category: number;
/** Counts the outages: after each, events, runs and sums are others. */
let outages: number;
/** The platform answers nothing but the list of things. */
let isDown: boolean;
/** What the first of them is, and may be told, by now. */
let details: Partial<Thing>;

const answer = (reply: object) => (isDown ? Promise.reject("Unable to load data!") : Promise.resolve(reply));
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: () => Promise.resolve({ status: "success", things: [1, 2].map(thingOf) }),
  getApplicationThingCategories: () => Promise.resolve({ status: "success", things_categories: [] }),
  getThingCategoryDetails: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/data/endpoints/services", () => ({
  getServicesList: () => {
    const order = { status: WorkOrderStatus.open };
    const data = [1, 2].map((id) => ({ ...order, id, entity_id: id, due_at: now + 90_000 * (id + outages) }));
    return Promise.resolve({ status: "success", data });
  },
}));
vi.mock("@/data/endpoints/alerts", () => ({
  getThingAlertRules: ({ thing_id }: { thing_id: number }) => {
    const rule = { id: 1, is_active: true, tags: ["Danger", "temp", "pm10"] };
    const alert_rules = [{ ...rule, rule_data: { ul_danger: 25 * thing_id } }];
    return answer({ status: "success", alert_rules });
  },
}));
/** What the platform says of a thing has the thing's own number in it. */
vi.mock("@/data/endpoints/data", () => ({
  getEventsList: (_: object, { entity_id }: { entity_id: number }) => {
    const details = { rule_template_name: `Event ${outages} of ${entity_id}` };
    const event = { entity_id, type: 2, generated_at: now - 60, message: "", tags: ["Activity"], details };
    const event_types = [{ id: 2, name: "activity" }];
    return answer({ response: { status: "success", events: [event], event_types } });
  },
  getFaultsList: (_: object, { thing_id }: { thing_id: number }) => {
    const faults = [
      { thing_id, fault: "f_oil", start_time: now - 3600 * thing_id, end_time: now + 60 * outages },
    ];
    return answer({ response: { status: "success", data: { faults } } });
  },
  getMissionList: ({ thing_list: [id] = [0] }: { thing_list?: number[] }) => {
    const run = {
      StartDate: "2026-01-09T08:00:00Z",
      EndDate: `2026-01-09T1${id}:0${outages}:00Z`,
      Devices: [id],
    };
    const sums = { calculated_runhour: { sum: 3600 * id! }, fuel_consumption: { sum: 10 * id! } };
    const Missions = [{ Id: id, ...run, Details: { aggregate_data: sums } }];
    return answer({ response: { Status: "success", Missions } });
  },
  getThingsParameterData: (_: object, { things, parameters, data_type }: ThingDataQuery) => {
    const sums = things.map((thing_id) => {
      const sum = { sum: 3600 * (thing_id + outages), avg: thing_id, value: thing_id };
      return { thing_id, time: now - 7200, data: Object.fromEntries(parameters.map((key) => [key, sum])) };
    });
    const rows = data_type === "raw" ? said.filter(({ thing_id }) => things.includes(thing_id)) : sums;
    const data = rows.map(({ data: values, ...row }) => ({
      ...row,
      parameter_values: pick(values, parameters),
    }));
    return answer({ status: "success", data });
  },
}));
/** Says what it draws: "Fuel Level 40,35". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const series = graphData.series_data as { name: string; data: [at: number, value: number | null][] }[];
    return series.map(({ name, data }, place) => (
      <p key={place}>{`${name} ${data.flatMap(([, value]) => value ?? []).join()}`}</p>
    ));
  },
}));
vi.mock("./pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));
/** Tells where its pins are, and their colour. */
function Pins({ mapPointers = [] }: { mapPointers?: FleetPointer[] }) {
  const colourOf = (icon = "") => /%23([0-9a-f]{6})/i.exec(icon)?.[1];
  return mapPointers.map(({ id, lat, lng, icon }) => <i key={id}>{`${lat} ${lng} ${colourOf(icon)}`}</i>);
}
vi.mock("@/kit/maps/FleetMapGoogle", () => ({ FleetMapGoogle: Pins }));
vi.mock("@/kit/maps/MapGoogleLive", () => ({ MapGoogleLive: Pins }));
// All cards are in sight here.
vi.mock("@/kit/lists/CardGrid", () => ({
  CardGrid: ({ items, children }: { items: unknown[]; children(item: unknown): ReactNode }) =>
    createElement("section", null, ...items.map((item) => children(item))),
}));

beforeEach(() => {
  localStorage.clear();
  setUserZone("UTC");
  vi.useFakeTimers({ now: now * 1000 });
  vi.stubGlobal("innerWidth", 1440);
  // Only the place service is asked by the address.
  vi.stubGlobal("fetch", async (address: string) => {
    const street = `Street ${/lat=(\d+)/.exec(address)![1]}`;
    const place = { address_components: [{ long_name: street, types: ["route"] }], types: ["route"] };
    return Response.json({ results: [{ ...place, formatted_address: street }] });
  });
});
afterEach(() => {
  setUserZone();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const names = {
  mc_st: "State",
  fuel: "Fuel",
  temp: "Temperature",
  press: "Pressure",
  vbat: "Battery",
  volt: "Voltage",
  rpm: "Speed",
  flow: "Flow",
  mvol: "Mains",
  pm10: "Dust",
  lat: "Latitude",
  long: "Longitude",
  f_oil: "Low Oil",
};
const say = (thing_id: number, time: number, mc_st: number, base: number) => {
  const values = Object.keys(names).map((key, place) => [key, base + place]);
  const message = { thing_id, time, data: { ...Object.fromEntries(values), mc_st, f_oil: 1 - mc_st } };
  said.push(message);
  if (socket.connected) socket.receive(SocketMessage.newData, { ...message, type: "raw" });
};
function thingOf(id: number): Thing {
  const { time, data } = said.findLast(({ thing_id }) => thing_id === id)!;
  return {
    id,
    name: `Machine ${id}`,
    category,
    offline_timeout: 900,
    last_data_received_time: time,
    thing_details: {
      capacity: 100 * id,
      make: `Maker ${id}`,
      kva: 50 * id,
      is_start_stop_control_enabled: "enable",
    },
    latest_events: { tags: { "Fuel Filled": { event_time: now - 3600 * id, data: { fuel_filled: id } } } },
    parameters: Object.entries(names).map(([key, name]) => ({
      key,
      name,
      unit: "u",
      value: data[key],
      ...(key === "f_oil" ? { type: "fault" } : { allowed_visualizations: ["raw"] }),
    })),
    ...(id === 1 && details),
  };
}

/** What can be read, piece by piece, and how the switches stand. */
const toldIn = (place: Node): string[] => {
  if (place instanceof Text) return [place.data.trim()].filter(Boolean);
  if (!(place instanceof HTMLElement) || place.hidden) return [];
  const texts = [...place.childNodes].flatMap(toldIn);
  if (place.role !== "switch") return texts;
  return [`${place.ariaLabel}, ${place.ariaDisabled === "true" ? "not usable" : "usable"}`, ...texts];
};

const wait = (seconds: number) => act(async () => void (await vi.advanceTimersByTimeAsync(seconds * 1000)));
async function open(Page: ComponentType<PageProps>, thing_id?: number) {
  socket = new FakeSocket();
  const at = (id?: number) => {
    const location = { pathname: "/map-view", search: id ? `?thing_id=${id}` : "", hash: "" };
    const page = {
      user_id: 3,
      client_id: 5,
      logged_in_user_client_id: 5,
      application_id: 16,
      user_preferences: {},
      location,
      history: { location, push() {}, replace() {}, name() {} },
      isServed: () => true,
      getRemoteAccess: () => true,
      getRemoteLockAccess: () => true,
    };
    return <Page {...(page as unknown as PageProps)} />;
  };
  const settle = async () => {
    await act(() => vi.dynamicImportSettled());
    await wait(1);
  };
  const { rerender, container, unmount } = render(at(thing_id));
  await wait(0);
  socket.connect();
  await settle();
  return {
    unmount,
    told: () => toldIn(container),
    async goTo(id: number) {
      rerender(at(id));
      await settle();
    },
  };
}

beforeEach(() => {
  said = [];
  outages = 0;
  isDown = false;
  details = { commands: { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } } };
  socket = new FakeSocket();
  say(1, now, 1, 10);
  say(2, now, 0, 50);
});

test.each([
  ["dials of a vehicle", GenericRealTime, 67],
  ["details of a generator", DetailedViewTemplate24, 18],
  ["details of a tower", CellTowerDetailedView, 18],
  ["details of a generator among other things", GenericDetailedView, 18],
  ["details of an air-quality station", GenericDetailedView, 22],
  ["map with the panel of a vehicle", GenericMapView, 67],
  ["map with the panel of a flow meter", GenericMapView, 86],
  ["dashboard with the card of a generator", GeneratorDashboard, 18],
])("%s: who comes from another one reads nothing of that", async (_name, Page, kind) => {
  category = kind;
  const { told, goTo } = await open(Page, 1);
  await goTo(2);
  const next = told();
  cleanup();
  expect(next).toEqual((await open(Page, 2)).told());
});

test("what is looked at of one tower is shown of the next, too, which tells how long its own fuel lasts", async () => {
  category = 18;
  const { goTo } = await open(CellTowerDetailedView, 1);
  await choose("Kind of parameters", "DG Parameter");
  await press("Speed");
  await goTo(2);
  expect(screen.getByRole("region", { name: "Speed" }).textContent).toContain("Speed 56");
  // 102 litres, of which an hour takes 10.
  expect(screen.getByText("Estimated Runhour").nextSibling!.textContent).toBe("10 : 12 Hrs");
});

test.each([
  ["dials of a generator", RealTimeViewTemplate17, 18, 1],
  ["details of a generator", DetailedViewTemplate24, 18, 1],
  ["details of a tower", CellTowerDetailedView, 18, 1],
  ["details of a cold storage", GenericDetailedView, 45, 1],
  ["map of all things", GenericMapView, 18, undefined],
  ["map with the panel of a generator", GenericMapView, 18, 1],
  ["map of generators, with the card of one", GeneratorMapView, 18, 1],
  ["dashboard", GeneratorDashboard, 18, undefined],
  ["dashboard with the card of a generator", GeneratorDashboard, 18, 1],
  ["cards of generators", GeneratorPanelView, 18, undefined],
  ["cards of all things", GenericPanelView, 18, undefined],
])("%s: an open page tells the same as one that is opened now", async (_name, Page, kind, thing_id) => {
  category = kind;
  const { told } = await open(Page, thing_id);
  const own = socket;
  const expectAsNew = async () => {
    const anew = await open(Page, thing_id);
    const texts = anew.told();
    anew.unmount();
    socket = own;
    expect(told()).toEqual(texts);
  };
  await wait(59);
  say(1, now + 60, 0, 30);
  details = {
    name: "Mill",
    commands: { dg_start: { status: "disallowed" }, dg_stop: { status: "allowed" } },
  };
  socket.receive(SocketMessage.detailsUpdated, { entity_type: "thing", entity_id: 1, details });
  await wait(60);
  await expectAsNew();
  await wait(1000);
  await expectAsNew();

  socket.drop();
  outages = 1;
  say(1, now + 1120, 1, 60);
  await wait(60);
  socket.connect();
  for (let step = 0; step < 3; step++) await wait(1);
  await expectAsNew();
});

test.each([
  ["dashboard", GeneratorDashboard, 18],
  ["map", GenericMapView, 18],
])("%s: who closes a machine finds the others as they are by now", async (_name, Page, kind) => {
  category = kind;
  const { told } = await open(Page, 1);
  say(1, now + 60, 0, 30);
  say(2, now + 60, 1, 70);
  await wait(120);
  await press("Close");
  const back = told();
  cleanup();
  expect(back).toEqual((await open(Page)).told());
});

test.each([
  ["details of a cold storage", GenericDetailedView, 45, ["Thresholds", "The graph"]],
  ["details of a station", GenericDetailedView, 21, ["Thresholds", "The graphs"]],
  ["details of a water station", GenericDetailedView, 43, ["The last day"]],
  ["map with the panel of an energy meter", GenericMapView, 77, ["Today's energy", "The trends"]],
  ["map with the panel of a vehicle", GenericMapView, 67, ["The trips", "The trends"]],
  ["map with the panel of a station", GenericMapView, 21, ["The thresholds"]],
])("%s: what can't be had is named, and comes when it is asked for again", async (...row) => {
  const [, Page, kind, parts] = row;
  category = kind;
  isDown = true;
  await open(Page, 1);
  const missing = () =>
    screen.queryAllByRole("alert").map(({ textContent }) => textContent!.split(" could not")[0]);
  const first = missing();
  isDown = false;
  // What comes first may ask for more: a vehicle on its way for the start of its trip.
  for (let round = 0; round < 2; round++) {
    for (const again of screen.queryAllByText("Try again")) fireEvent.click(again);
    await wait(1);
  }
  expect([first, missing()]).toEqual([parts, []]);
});
