import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { pick } from "es-toolkit";
import { type ComponentType, createElement, type ReactNode } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { type Thing, type ThingDataQuery, WorkOrderStatus } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { setStorageItem } from "@/data/storage";
import { setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press, type } from "@/kit/fake-user";
import type { FleetPointer } from "@/kit/maps/FleetMapGoogle";
import { CellTowerDetailedView } from "./detailed-by-kind/cell-tower/CellTowerDetailedView";
import { DetailedViewTemplate17 } from "./detailed-by-kind/DetailedViewTemplate17";
import { DetailedViewTemplate24 } from "./detailed-by-kind/DetailedViewTemplate24";
import { CompressorDashboard } from "./dashboards/compressor/CompressorDashboard";
import { FuelTankDashboard } from "./dashboards/fuel-tank/FuelTankDashboard";
import { GeneratorDashboard } from "./dashboards/generator/GeneratorDashboard";
import { PanelViewTemplate21 } from "./dashboards/panel-views/generator/PanelViewTemplate21";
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
let socket: SubscribedSocket;
/** All that the things have said so far. */
let said: { thing_id: number; time: number; data: Record<string, number> }[];
let category: number;
/** Counts the outages: after each, events, runs and sums are others. */
let outages: number;
/** The platform answers nothing but the list of things. */
let isDown: boolean;
/** It answers after five seconds. */
let isSlow: boolean;
/** It hasn't summed up the last run yet. */
let isSummingUp: boolean;
/** What the first of them is, and may be told, by now. */
let details: Partial<Thing>;

/** Whose things, events and orders were asked for: customer and application. */
const askedFor = new Set<string>();
interface Ids {
  client_id: number;
  application_id: number;
}
const note = ({ client_id, application_id }: Ids) => void askedFor.add(`${client_id}/${application_id}`);

const answer = (reply: object) => {
  if (isSlow) return new Promise((resolve) => void setTimeout(resolve, 5000, reply));
  return isDown ? Promise.reject("Unable to load data!") : Promise.resolve(reply);
};
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: (ids: Ids) => {
    note(ids);
    return Promise.resolve({ status: "success", things: [1, 2].map(thingOf) });
  },
  getApplicationThingCategories: () => Promise.resolve({ status: "success", things_categories: [] }),
  getThingCategoryDetails: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/data/endpoints/services", () => ({
  getServicesList: (client_id: number) => {
    note({ client_id, application_id: 16 });
    const order = { status: WorkOrderStatus.open };
    const data = [1, 2].map((id) => ({ ...order, id, entity_id: id, due_at: now + 90_000 * (id + outages) }));
    return Promise.resolve({ status: "success", data });
  },
}));
vi.mock("@/data/endpoints/alerts", () => ({
  getThingAlertRules: ({ thing_id, ...ids }: Ids & { thing_id: number }) => {
    note(ids);
    const rule = { id: 1, is_active: true, tags: ["Danger", "temp", "pm10"] };
    const alert_rules = [{ ...rule, rule_data: { ul_danger: 25 * thing_id } }];
    return answer({ status: "success", alert_rules });
  },
}));
/** What the platform says of a thing has the thing's own number in it. */
vi.mock("@/data/endpoints/data", () => ({
  getEventsList: (ids: Ids, { entity_id }: { entity_id: number }) => {
    note(ids);
    const details = { rule_template_name: `Event ${outages} of ${entity_id}` };
    const event = { entity_id, type: 2, generated_at: now - 60, message: "", tags: ["Activity"], details };
    const event_types = [{ id: 2, name: "activity" }];
    return answer({ response: { status: "success", events: [event], event_types } });
  },
  getFaultsList: (ids: Ids, { thing_id }: { thing_id: number }) => {
    note(ids);
    const faults = [
      { thing_id, fault: "f_oil", start_time: now - 3600 * thing_id, end_time: now + 60 * outages },
    ];
    return answer({ response: { status: "success", data: { faults } } });
  },
  getMissionList: ({ thing_list: [id] = [0], ...ids }: Ids & { thing_list?: number[] }) => {
    note(ids);
    const run = {
      StartDate: "2026-01-09T08:00:00Z",
      EndDate: isSummingUp ? "NA" : `2026-01-09T1${id}:0${outages}:00Z`,
      Devices: [id],
    };
    const sums = { calculated_runhour: { sum: 3600 * id! }, fuel_consumption: { sum: 10 * id! } };
    const Missions = [{ Id: id, ...run, Details: { aggregate_data: sums } }];
    return answer({ response: { Status: "success", Missions } });
  },
  getThingsParameterData: (ids: Ids, { things, parameters, data_type }: ThingDataQuery) => {
    note(ids);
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
/** The time zones that charts were drawn in. */
const drawnIn = new Set<unknown>();
/** Says what it draws: "Fuel Level 40,35". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    drawnIn.add(graphData.config?.timezone);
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
async function open(Page: ComponentType<PageProps>, thing_id?: number, more: object = {}) {
  socket = new SubscribedSocket();
  const at = (id?: number) => {
    const location = { pathname: "/map-view", search: id ? `?thing_id=${id}` : "", hash: "" };
    const page = {
      user_id: 3,
      client_id: 5,
      logged_in_user_client_id: 5,
      application_id: 16,
      user_preferences: { timezone: "Asia/Tokyo" },
      location,
      history: { location, push() {}, replace() {}, name() {} },
      isServed: () => true,
      getRemoteAccess: () => true,
      getRemoteLockAccess: () => true,
      ...more,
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
  isDown = isSlow = isSummingUp = false;
  details = { commands: { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } } };
  socket = new SubscribedSocket();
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
  ["details of a station", GenericDetailedView, 21],
  ["details of a water station", GenericDetailedView, 43],
])("%s: who comes from another one reads nothing of that", async (_name, Page, kind) => {
  category = kind;
  const { told, goTo } = await open(Page, 1);
  await goTo(2);
  const next = told();
  cleanup();
  expect(next).toEqual((await open(Page, 2)).told());
});

test.each([
  ["details of a generator", DetailedViewTemplate24, 18],
  ["details of a tower", CellTowerDetailedView, 18],
  ["details of a station", GenericDetailedView, 21],
  ["details of a water station", GenericDetailedView, 43],
  ["map with the panel of a vehicle", GenericMapView, 67],
  ["map of generators, with the card of one", GeneratorMapView, 18],
  ["dashboard with the card of a generator", GeneratorDashboard, 18],
])("%s: what comes late for the one before isn't told of the next", async (_name, Page, kind) => {
  category = kind;
  isSlow = true;
  const { told, goTo } = await open(Page, 1);
  isSlow = false;
  await goTo(2);
  await wait(10);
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

test.each<
  [
    name: string,
    Page: ComponentType<PageProps>,
    kind: number,
    thing_id: number | undefined,
    width?: number,
    vendor_id?: number,
  ]
>([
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
  ["map with the panel of a fuel tank", GenericMapView, 71, 1],
  ["map with the panel of a station", GenericMapView, 21, 1],
  ["details of a station", GenericDetailedView, 21, 1],
  ["details of a water station", GenericDetailedView, 43, 1],
  ["cards of generators by their tank", PanelViewTemplate21, 18, undefined],
  ["dashboard with the card of a generator by its tank", FuelTankDashboard, 18, 1],
  ["dashboard with the card of a tank", GeneratorDashboard, 71, 1],
  ["dashboard with the card of a compressor", CompressorDashboard, 73, 1],
  ["details of a generator on a phone", DetailedViewTemplate24, 18, 1, 390],
  ["details of a tower on a phone", CellTowerDetailedView, 18, 1, 390],
  ["map with the panel of a generator on a phone", GenericMapView, 18, 1, 390],
  ["cards of the air-quality brand's stations", GenericPanelView, 22, undefined, 1440, 1819],
  ["map with the panel of one of these stations on a phone", GenericMapView, 22, 1, 390, 1819],
  ["details of one of these stations", GenericDetailedView, 22, 1, 1440, 1819],
])(
  "%s: an open page tells the same as one that is opened now, and a closed one asks for nothing",
  async (_name, Page, kind, thing_id, width = 1440, vendor_id) => {
    vi.stubGlobal("innerWidth", width);
    category = kind;
    const { told } = await open(Page, thing_id, { vendor_id });
    const own = socket;
    const expectAsNew = async () => {
      const anew = await open(Page, thing_id, { vendor_id });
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
    // Next comes nothing but new values, and then nothing at all.
    say(1, now + 121, 0, 40);
    await wait(2);
    await wait(1000);
    await expectAsNew();

    socket.drop();
    outages = 1;
    say(1, now + 1120, 1, 60);
    await wait(60);
    socket.connect();
    for (let step = 0; step < 3; step++) await wait(1);
    await expectAsNew();

    // At midnight today's becomes yesterday's.
    await wait(15 * 3600);
    await expectAsNew();

    // Once it is closed, it asks for nothing more, whatever happens.
    cleanup();
    askedFor.clear();
    socket.drop();
    socket.connect();
    say(1, now + 86_400, 0, 30);
    await wait(4000);
    expect([...askedFor]).toEqual([]);
  },
);

test.each([
  ["dashboard", GeneratorDashboard, undefined, ["dg_lock", "dg_stop"]],
  ["dashboard with the card of a generator", GeneratorDashboard, 1, ["dg_stop"]],
  ["cards of generators", GeneratorPanelView, undefined, ["dg_stop"]],
  ["cards of all things", GenericPanelView, undefined, ["dg_lock", "dg_stop"]],
  ["map of generators", GeneratorMapView, undefined, ["dg_lock", "dg_stop"]],
  ["map of all things", GenericMapView, undefined, ["dg_lock", "dg_stop"]],
  ["map with the panel of a generator", GenericMapView, 1, ["dg_lock", "dg_stop"]],
  ["details of a generator", DetailedViewTemplate24, 1, ["dg_lock", "dg_stop"]],
  ["details of a tower", CellTowerDetailedView, 1, ["dg_stop"]],
])(
  "%s: who may, and has the password, stops the machine, and locks it where that is offered",
  async (_name, Page, thing_id, commands) => {
    category = 18;
    const thing_details = {
      operation_mode: "manual" as const,
      is_start_stop_control_enabled: "enable",
      is_lock_unlock_control_enabled: "enable",
    };
    const allowed = { status: "allowed" as const };
    details = { thing_details, commands: { dg_stop: allowed, dg_lock: allowed } };
    const ask = vi.fn((_name: string, _request: object) => new Promise(() => {}));
    const switches = async (more?: object) => {
      await open(Page, thing_id, more);
      Object.assign(socket, { ask });
      // The map of generators begins without its list.
      screen.queryByRole("button", { name: "List View" })?.click();
      await wait(1);
      return screen
        .queryAllByRole("switch")
        .filter(({ ariaDisabled, ariaLabel }) => ariaDisabled !== "true" && ariaLabel?.includes("DG"));
    };
    const no = () => false;
    expect(await switches({ getRemoteAccess: no, getRemoteLockAccess: no })).toEqual([]);
    cleanup();
    for (const one of await switches()) {
      fireEvent.click(one);
      const password = screen.getAllByPlaceholderText("Enter Password").at(-1)!;
      fireEvent.change(password, { target: { value: "secret" } });
      await press("Apply Changes");
    }
    const whose = { password: "secret", thing_id: 1, client_id: 5, application_id: 16 };
    expect(ask.mock.calls).toEqual(
      commands.map((command) => ["trigger_thing_command", { command, ...whose }]),
    );
  },
);

test.each([
  ["cards of generators", GeneratorPanelView, undefined],
  ["dashboard with the card of a generator", GeneratorDashboard, 1],
  ["details of a generator", DetailedViewTemplate24, 1],
])(
  "%s: a run that has ended is shown as soon as the platform has summed it up",
  async (_name, Page, thing_id) => {
    category = 18;
    isSummingUp = true;
    await open(Page, thing_id);
    say(1, now + 60, 0, 30);
    await wait(60);
    const ended = /09 Jan 2026, 08:00 to 11:00/;
    expect(screen.queryByText(ended)).toBeNull();
    isSummingUp = false;
    await wait(90);
    await wait(1);
    expect(screen.getByText(ended)).toBeTruthy();
  },
);

test.each([
  ["dashboard", GeneratorDashboard, 18],
  ["dashboard with the card of a tank", GeneratorDashboard, 71],
  ["details of a generator", DetailedViewTemplate24, 18],
  ["details of a generator among other things", GenericDetailedView, 18],
  ["details of a tower", CellTowerDetailedView, 18],
  ["details of a cold storage", GenericDetailedView, 45],
  ["details of a station", GenericDetailedView, 21],
  ["map with the panel of a vehicle", GenericMapView, 67],
  ["map with the panel of a flow meter", GenericMapView, 86],
])("%s: charts have the user's own hours and days", async (_name, Page, kind) => {
  category = kind;
  drawnIn.clear();
  await open(Page, 1);
  expect([...drawnIn]).toEqual(["Asia/Tokyo"]);
});

test.each([
  ["dashboard with the card of a generator", GeneratorDashboard, 18],
  ["cards of generators", GeneratorPanelView, 18],
  ["cards of all things", GenericPanelView, 21],
  ["map of generators, with the card of one", GeneratorMapView, 18],
  ["map with the panel of a station", GenericMapView, 21],
  ["map with the panel of a vehicle", GenericMapView, 67],
  ["details of a generator", DetailedViewTemplate24, 18],
  ["details of a cold storage", GenericDetailedView, 45],
  ["dials of a generator", GenericRealTime, 18],
  ["map with the panel of an energy meter", GenericMapView, 77],
  ["map with the panel of a generator", GenericMapView, 18],
  ["details of a tower", CellTowerDetailedView, 18],
  ["details of a water station", GenericDetailedView, 43],
  ["dashboard with the card of a compressor", CompressorDashboard, 73],
  ["dashboard with the card of a tank", GeneratorDashboard, 71],
])("%s: a partner on a customer's page is told of that customer alone", async (_name, Page, kind) => {
  category = kind;
  askedFor.clear();
  setStorageItem("Client-Id", "1100");
  await open(Page, 1, {
    client_id: 51,
    logged_in_user_client_id: 1100,
    dg_in_iot_mode: true,
    thing_type: kind,
    is_rental_selected: "all",
  });
  for (const { payload } of socket.sent) if (payload && "client_id" in payload) note(payload as Ids);
  expect([...askedFor]).toEqual(["51/16"]);
});

test.each([
  ["dashboard with the card of a generator", GeneratorDashboard],
  ["cards of generators", GeneratorPanelView],
  ["details of a generator", DetailedViewTemplate17],
  ["dials of a generator", RealTimeViewTemplate17],
])(
  "%s: one maker's machines count their run hours in SMU, and all times are by the user's 12-hour clock",
  async (_name, Page) => {
    category = 18;
    const plan_description = { detailed_view_section: { last_dg_run_details: true } };
    const user_preferences = { time_format: "12_hr" };
    const { told } = await open(Page, 1, { vendor_id: 1062, user_preferences, plan_description });
    expect(told().join()).toMatch(/\d SMU/);
    expect(told().join()).not.toMatch(/\d Hrs/);
    const times = told().filter((text) => text.includes("Jan 2026, "));
    expect(times.length).toBeGreaterThan(1);
    expect(times.filter((text) => !/\d [AP]M\b/.test(text))).toEqual([]);
  },
);

test.each([
  ["dials", RealTimeViewTemplate17],
  ["details", DetailedViewTemplate17],
])("the %s of a generator have the sensor's own fuel level, not the smoothed one", async (_name, Page) => {
  category = 18;
  const { told } = await open(Page, 1);
  const data = { mc_st: 1, fuel: 50, fuel_raw: 45 };
  socket.receive(SocketMessage.newData, { thing_id: 1, time: now + 1, type: "raw", data });
  await wait(61);
  // The tank holds 100 litres.
  expect(told().find((text) => /^(45|50)\.00\b/.test(text))).toMatch(/^45\.00/);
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
  ["dashboard with the card of a generator", GeneratorDashboard, 18],
  ["dashboard with the card of a tank", GeneratorDashboard, 71],
  ["map of generators, with the card of one", GeneratorMapView, 18],
  ["map with the panel of a generator", GenericMapView, 18],
  ["details of a generator", DetailedViewTemplate24, 18],
  ["details of a tower", CellTowerDetailedView, 18],
])("%s: what was filled into its tank is there as soon as the platform tells of it", async (...row) => {
  const [, Page, kind] = row;
  category = kind;
  const { told } = await open(Page, 1);
  const filled = () => /Last Fuel Filled ([\d.]+ L)/.exec(told().join(" "))?.[1];
  expect(Number.parseFloat(filled()!)).toBe(1);
  const event = { entity_type: "thing", entity_id: 1, generated_at: now, tags: ["Fuel Filled"] };
  socket.receive(SocketMessage.newEvent, { ...event, details: { data: { fuel_filled: 72.5 } } });
  await wait(1);
  expect(Number.parseFloat(filled()!)).toBe(72.5);
});

test.each([
  ["dashboard", GeneratorDashboard, 18, "Search DG", "Machine 2"],
  ["map of generators", GeneratorMapView, 18, "Search DG", "Machine 2"],
  ["cards of generators", GeneratorPanelView, 18, "Search DG", "Machine 2"],
  ["details of a cold storage", GenericDetailedView, 45, "Search Parameter", "Temperature"],
])("%s: what was searched stays so when the connection is back", async (...row) => {
  const [, Page, kind, field, text] = row;
  category = kind;
  const { told } = await open(Page);
  screen.queryByRole("button", { name: "List View" })?.click();
  await wait(1);
  const all = told();
  type(field, text);
  await wait(1);
  const found = told();
  socket.drop();
  await wait(1);
  socket.connect();
  for (let step = 0; step < 3; step++) await wait(1);
  expect(screen.getByPlaceholderText<HTMLInputElement>(field).value).toBe(text);
  expect(told()).toEqual(found);
  expect(found).not.toEqual(all);
});

test.each([
  ["details of a cold storage", GenericDetailedView, 45, ["Thresholds", "The graph"]],
  ["details of a station", GenericDetailedView, 21, ["Thresholds", "The graphs"]],
  ["details of a water station", GenericDetailedView, 43, ["The last day"]],
  ["map with the panel of an energy meter", GenericMapView, 77, ["Today's energy", "The trends"]],
  ["map with the panel of a vehicle", GenericMapView, 67, ["The trips", "The trends"]],
  ["map with the panel of a station", GenericMapView, 21, ["The thresholds"]],
  ["cards of all things", GenericPanelView, 21, ["Thresholds"]],
  ["cards of generators", GeneratorPanelView, 18, ["Some details", "Some details"]],
  [
    "dashboard with the card of a generator",
    GeneratorDashboard,
    18,
    ["Some details", "The trends", "The events"],
  ],
  ["map of generators, with the card of one", GeneratorMapView, 18, ["Some details"]],
  [
    "details of a tower",
    CellTowerDetailedView,
    18,
    ["The events", "The estimated runhour", "Today's values", "The daily values"],
  ],
  ["dials of a generator", GenericRealTime, 18, ["The events"]],
  ["dashboard with the card of a tank", GeneratorDashboard, 71, ["The trends", "The trends", "The events"]],
  ["map with the panel of a generator", GenericMapView, 18, ["Some details"]],
  [
    "details of a generator",
    DetailedViewTemplate24,
    18,
    ["Today's figures", "The events", "Today's values", "The daily values", "The last run", "These days"],
  ],
])("%s: what can't be had is named, and comes when it is asked for again", async (...row) => {
  const [, Page, kind, parts] = row;
  category = kind;
  isDown = true;
  await open(Page, 1);
  const missing = () =>
    screen.queryAllByRole("alert").map(({ textContent }) => textContent!.split(" could not")[0]);
  const tryAgain = async () => {
    for (const again of screen.queryAllByText("Try again")) fireEvent.click(again);
    await wait(1);
  };
  expect(missing()).toEqual(parts);
  // Also when the next try fails.
  await tryAgain();
  expect(missing()).toEqual(parts);
  isDown = false;
  // What comes first may ask for more: a vehicle on its way for the start of its trip.
  for (let round = 0; round < 2; round++) await tryAgain();
  expect(missing()).toEqual([]);
});
