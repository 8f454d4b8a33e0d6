import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { findKey } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getEventsList, getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import { type Thing, WorkOrderStatus } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { removeStorageItem, setStorageItem } from "@/data/storage";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { RENEWAL } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press, pressBack, textsOf, type } from "@/kit/fake-user";
import { watchBack } from "@/kit/controls/covers";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { stateColours, thingPin } from "@/kit/maps/pictures";
import { askedFor } from "@/monitoring/pieces/asked-for";
import { reading } from "@/monitoring/pieces/sample-reading";
import { GeneratorAssetDashboard } from "../asset-dashboard/GeneratorAssetDashboard";
import { CompressorDashboard } from "../compressor/CompressorDashboard";
import { FuelTankDashboard } from "../fuel-tank/FuelTankDashboard";
import { GeneratorDashboard } from "../generator/GeneratorDashboard";
import { DashboardTemplate24 } from "../template-24/DashboardTemplate24";
import { linesOf, saidOf, textOf } from "../../pieces/text-of";
import { getThingPreference } from "../../one-thing/stored-choices";
// Here already, so that no test waits for it.
import "./TrendArea";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({ getClientThingsList: vi.fn() }));
vi.mock("@/data/endpoints/services", () => ({ getServicesList: vi.fn(() => Promise.resolve({})) }));
vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: vi.fn(),
  getEventsList: vi.fn(),
  getFaultsList: vi.fn(() => Promise.resolve({})),
  getMissionList: vi.fn(() => Promise.resolve({})),
}));
vi.mock("@/kit/maps/MapGoogleLive", () => ({ MapGoogleLive: vi.fn(() => <div id="map_id" />) }));
vi.mock("../../pieces/tank-trend/TankTrend", () => ({ TankTrend: () => "Fuel Trend" }));
/** Says what it draws, but for days of nothing, and the unit: "60,20 L"; in whose zone, says its title. */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const series = graphData.series_data as { data: [day: number, value: number | null][] }[];
    const { title } = graphData.config!.yAxis as { title: { text: string } };
    const values = series.flatMap(({ data }) => data.flatMap(([, value]) => value || []));
    return <output title={graphData.config!.timezone as string}>{`${values.join()} ${title.text}`}</output>;
  },
}));

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const thingOf = (id: number, mc_st: number, category = 18, hasSensor = true): Thing => ({
  id,
  name: `Machine ${id}`,
  category,
  last_data_received_time: now,
  offline_timeout: 60 * id,
  parameters: [
    { key: "mc_st", name: "mc_st", value: mc_st },
    ...(hasSensor ? [{ key: "fuel", name: "fuel", value: 50 }] : []),
  ],
});

const page = {
  client_id: 5,
  application_id: 16,
  user_preferences: {},
  location: { pathname: "/dashboard", search: "", hash: "" },
  history: { location: { search: "" }, push: vi.fn<() => void>(), replace() {}, name() {} },
  getRemoteAccess: () => false,
  isServed: () => false,
  plan_description: {
    dashboard_view_section: { dashboard_parameters: ["rnhr", "fuel_consumption"], map_gps_path: true },
  },
} as unknown as PageProps;
/** What a partner's pages add for the customer that is looked at. */
const hub = { dg_in_iot_mode: true, thing_type: 18, is_rental_selected: "all" } as const;

beforeEach(() => {
  socket = new SubscribedSocket();
  vi.useFakeTimers({ now: now * 1000 });
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [thingOf(1, 1), thingOf(2, 0), thingOf(3, 1)],
  });
  vi.mocked(getThingsParameterData).mockImplementation((_, { things }) =>
    Promise.resolve({
      status: "success",
      data: things.map((thing_id) => ({
        thing_id,
        time: now - 36_000,
        parameter_values: { calculated_runhour: { sum: 3600 * thing_id } },
      })),
    }),
  );
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events: [] } });
});
afterEach(() => {
  removeStorageItem("Client-Id");
  vi.clearAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(300)));
const open = async (Dashboard: (page: PageProps) => React.ReactElement) => {
  render(<Dashboard {...page} />);
  await settle();
  act(() => socket.connect());
  await settle();
};
const tiles = () => screen.getAllByRole("button", { pressed: false }).map((tile) => tile.textContent);
const openMachine = async (name: string) => {
  within(screen.getByRole("list", { name: "Machines" }))
    .getByText(name)
    .click();
  await settle();
};
const pressTile = async (name: string) => {
  const all = [...document.querySelectorAll("[aria-pressed]")];
  fireEvent.click(all.find(({ textContent }) => textContent.endsWith(name))!);
  await settle();
};
const listed = () => textsOf("[aria-label=Machines] li").map((line) => /Machine \d|Mill/.exec(line)![0]);
const eventsText = () => document.querySelector(".machines-events")!.textContent;
const trends = () =>
  [...document.querySelectorAll(".trend-cards")].map((cards) =>
    [...cards.querySelectorAll("header")].map(textOf).join(", "),
  );

test("machines start, and fall silent after their own time, in the tiles, in the list and on the map", async () => {
  await open(GeneratorDashboard);
  const pins = () => vi.mocked(MapGoogleLive).mock.lastCall![0].mapPointers!.map(({ icon }) => icon);
  const [running, stopped, silent] = (["running", "stopped", "notConnected"] as const).map((state) =>
    thingPin(18, state),
  );
  expect(tiles()).toEqual(["2Running", "1Stopped", "0Not Connected"]);
  expect(pins()).toEqual([running, stopped, running]);
  socket.receive(SocketMessage.newData, { thing_id: "2", time: now, type: "raw", data: { mc_st: "1" } });
  await settle();
  expect(tiles()).toEqual(["3Running", "0Stopped", "0Not Connected"]);
  expect(pins()).toEqual([running, running, running]);
  await act(async () => void (await vi.advanceTimersByTimeAsync(61_000)));
  expect(tiles()).toEqual(["2Running", "0Stopped", "1Not Connected"]);
  expect(pins()).toEqual([silent, running, running]);
  expect(textsOf("[aria-label=Machines] li")).toEqual([
    expect.stringMatching(/^Not ConnectedMachine 1/),
    expect.stringMatching(/^RunningMachine 2/),
    expect.stringMatching(/^RunningMachine 3/),
  ]);
});

test.each([
  ["generators", GeneratorDashboard, [[2]], true],
  ["compressors", CompressorDashboard, [[2]], false],
  ["generators whose energy counts", DashboardTemplate24, [[2]], false],
  ["generators by their tank", FuelTankDashboard, [], false],
])("%s: an open card narrows trends and events", async (_name, Dashboard, asked, isFiltered) => {
  await open(Dashboard);
  expect(trends()).toEqual([expect.stringContaining("Runhour 06:00 Hrs")]);
  vi.mocked(getThingsParameterData).mockClear();
  await openMachine("Machine 2");
  expect(textsOf("h2")).toEqual(["Machine 2"]);
  expect(trends()).toEqual([expect.stringContaining("Runhour 02:00 Hrs")]);
  expect(vi.mocked(getThingsParameterData).mock.calls.map(([, { things }]) => things)).toEqual(asked);
  const [, query] = vi.mocked(getEventsList).mock.lastCall!;
  expect(query!["entity_id"] === 2).toBe(isFiltered);
  // Its card stays open for other days, and the trends are still its own.
  await choose("Days of trends and events", "Last 120 Days");
  expect(textsOf("h2")).toEqual(["Machine 2"]);
  expect(trends()).toEqual([expect.stringContaining("Runhour 02:00 Hrs")]);
  // Messages still come from all machines, and only those of the open one change what is shown.
  for (const thing_id of [1, 2]) {
    const data = { calculated_runhour: { sum: 10_800 } };
    socket.receive(SocketMessage.newData, { thing_id, time: now - 36_000, type: "1_day_avg", data });
    socket.receive(SocketMessage.newEvent, eventOf(thing_id, 2, now, ["Fuel Filled"], "Filled"));
  }
  await act(async () => void (await vi.advanceTimersByTimeAsync(60_000)));
  expect(trends()).toEqual([expect.stringContaining("Runhour 03:00 Hrs")]);
  const events = eventsText();
  expect(events.match(/Machine \d/g)).toEqual(["Machine 2"]);
});

test.each([
  ["generators, without the tank beside them", GeneratorDashboard, 18, true, "30.00 L", "All DGs"],
  [
    "generators, also where they are watched by their tank",
    FuelTankDashboard,
    18,
    true,
    "30.00 L",
    "All DGs",
  ],
  [
    "generators and tank where only the tank measures fuel",
    GeneratorDashboard,
    18,
    false,
    "50.00 L",
    "All Things",
  ],
  ["compressors, which know what they burn", CompressorDashboard, 73, false, "30.00 L", "All Things"],
  ["tanks where there is nothing else", GeneratorDashboard, 71, true, "80.00 L", "All Things"],
])("the fleet's trends are those of its %s", async (...row) => {
  const [, Dashboard, category, hasSensor, burnt, headline] = row;
  const things = [thingOf(1, 1, category, hasSensor), thingOf(2, 1, category, hasSensor), thingOf(3, 1, 71)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  // Of a generator without a sensor the platform knows no litres.
  const litres = hasSensor || category === 73 ? [10, 20, 50] : [0, 0, 50];
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: asked }) => ({
    status: "success",
    data: asked.map((thing_id) => ({
      thing_id,
      time: now - 36_000,
      parameter_values: {
        calculated_runhour: { sum: thing_id === 3 ? 0 : 3600 * thing_id },
        fuel_consumption: { sum: litres[thing_id - 1]! },
      },
    })),
  }));
  await open(Dashboard);
  expect(trends()).toEqual([`Runhour 03:00 Hrs, Fuel Consumption ${burnt}`]);
  expect(textsOf("h2")).toEqual([headline]);
  expect(screen.getByRole("button", { pressed: true }).textContent).toBe("3All Things");
  // The tank's own card tells of itself.
  await openMachine("Machine 3");
  expect(trends()).toEqual([expect.stringContaining("Fuel Consumption 50.00 L")]);
});

test("the card of a generator without a fuel sensor has no trend of its fuel, though the fleet has", async () => {
  const things = [thingOf(1, 1), thingOf(2, 1, 18, false)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await open(GeneratorDashboard);
  expect(trends()).toEqual([expect.stringContaining("Fuel Consumption")]);
  await openMachine("Machine 2");
  expect(trends()).toEqual(["Runhour 02:00 Hrs"]);
});

test.each([
  ["has", 18, 3],
  ["lacks", false, 0],
] as const)("a partner's customer %s real-time values", async (_name, served, links) => {
  // The partner is signed in, and sees the machines of its customer.
  setStorageItem("Client-Id", "1100");
  await open((own) => (
    <GeneratorDashboard {...own} {...hub} isServed={() => true} supportedViewsPage={() => served} />
  ));
  expect(getClientThingsList).toHaveBeenCalledWith({ client_id: 5, application_id: 16 });
  expect(screen.queryAllByRole("button", { name: /real.?time/i })).toHaveLength(links);
  await openMachine("Machine 2");
  const requests = [getThingsParameterData, getEventsList, getMissionList, getFaultsList] as const;
  expect(askedFor(...requests)).toEqual(["5,16"]);
  expect(vi.mocked(getServicesList).mock.calls).toEqual([[5, { type: "maintenance" }]]);
});

test.each([
  ["generators and their sums are those of the customer who is signed in", GeneratorDashboard, 77],
  ["compressors are those of the customer whom the page is about", CompressorDashboard, 5],
])("%s", async (_name, Dashboard, client_id) => {
  setStorageItem("Client-Id", "77");
  await open(Dashboard);
  const ids = { client_id, application_id: 16 };
  expect(vi.mocked(getClientThingsList).mock.lastCall![0]).toEqual(ids);
  expect(vi.mocked(getThingsParameterData).mock.lastCall![0]).toEqual(ids);
  expect(socket.sent.map(({ payload }) => payload)).toContainEqual(ids);
  // What happened is asked for as everywhere.
  expect(vi.mocked(getEventsList).mock.lastCall![0]).toEqual({ client_id: 5, application_id: 16 });
});

test("an open card asks for the last run again when its machine starts or stops, and when the run is summed up", async () => {
  await open(GeneratorDashboard);
  await openMachine("Machine 2");
  let time = now;
  const report = async (...states: number[]) => {
    for (const mc_st of states) {
      const data = { mc_st, fuel: now + 50 - time };
      socket.receive(SocketMessage.newData, { thing_id: 2, time: time++, type: "raw", data });
      await settle();
    }
    return vi.mocked(getMissionList).mock.calls.length;
  };
  expect(await report(0, 1, 1)).toBe(2);
  for (const EndDate of ["NA", "NA", "2026-03-10T11:00:00Z"]) {
    const run = { Id: 1, StartDate: "2026-03-10T10:00:00Z", EndDate, Devices: [2] };
    vi.mocked(getMissionList).mockResolvedValueOnce({
      response: { status: "success", Missions: [run] },
    } as never);
  }
  expect(await report(0)).toBe(3);
  for (const calls of [4, 5, 5]) {
    time += 90;
    await act(async () => void (await vi.advanceTimersByTimeAsync(90_000)));
    expect(await report(0)).toBe(calls);
  }
});

test("the card of a tank asks for no runs, and of its events only those of the fuel are listed", async () => {
  const events = [eventOf(1, 2, now, ["Fault"], "Weak Signal"), eventOf(1, 2, now, ["Fuel"], "Low Fuel")];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
  const things = [{ ...thingOf(1, 1), category: 71 }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await open(GeneratorDashboard);
  await openMachine("Machine 1");
  expect(screen.getByText("Current Fuel Level")).toBeTruthy();
  expect(getMissionList).not.toHaveBeenCalled();
  // It has no run time, whatever the platform counts.
  expect(trends()).toEqual(["Fuel Consumption 0.00 L"]);
  expect(screen.getByText("Low Fuel")).toBeTruthy();
  expect(screen.queryByText("Weak Signal")).toBeNull();
});

test("the card of a machine on a lorry tells of the way that was loaded, also if that could only be had later", async () => {
  let answerPlaces = () => {};
  const answered = new Promise<void>((resolve) => (answerPlaces = resolve));
  const askPlace = vi.fn(async (address: string) => {
    await answered;
    return Response.json({
      results: [{ formatted_address: `Road ${/lat=([\d.]+)/.exec(address)![1]}, Pune` }],
    });
  });
  vi.stubGlobal("fetch", askPlace);
  await open(GeneratorDashboard);
  const drive = async (minute: number) => {
    const data = { is_moving: 1, moving_start_time: now, lat: 18 + minute / 100, long: 73 };
    socket.receive(SocketMessage.newData, { thing_id: 2, time: now + 60 * minute, type: "raw", data });
    await settle();
  };
  const way = () =>
    ["Speed", "Distance", "Duration"].map((name) => screen.getByText(name).nextSibling?.textContent);
  await drive(0);
  vi.mocked(getThingsParameterData).mockRejectedValue("Unable to load data!");
  await openMachine("Machine 2");
  expect(way()).toEqual(["NA", "NA", "NA"]);

  const rows = [0, 30].map((minute) => ({
    thing_id: 2,
    time: now + 60 * minute,
    parameter_values: { lat: 18 + minute / 100, long: 73 },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: rows });
  within(screen.getByLabelText("Machine 2")).getByRole("button", { name: "Try again" }).click();
  await settle();
  const loaded = ["66.80 Kmph", "33.40 Km", "00:30 Hrs"];
  expect(way()).toEqual(loaded);
  // Its pin tells the same.
  const map = vi.mocked(MapGoogleLive).mock.lastCall![0];
  const onPin = [map.calculateSpeed, map.calculateDistance, map.calculateDuration];
  expect(onPin.map((tell) => tell!())).toEqual(loaded);
  const [, query] = vi.mocked(getThingsParameterData).mock.lastCall!;
  expect(query).toMatchObject({ things: [2], parameters: ["lat", "long"], from_time: now });
  expect(askPlace).toHaveBeenCalledTimes(rows.length);
  await drive(40);
  expect(way()).toEqual(loaded);
  answerPlaces();
  await settle();
  expect(textsOf("[aria-label=Route] li")).toEqual(["Road 18, Pune10:00", "Road 18.3, Pune10:30"]);
});

test.each([
  ["a generator", GeneratorDashboard, true],
  ["a compressor, whatever the plan", CompressorDashboard, false],
])("another press on its pin leaves on the map the way of %s", async (_name, Dashboard, map_gps_path) => {
  vi.stubGlobal("fetch", () => new Promise(() => {}));
  const plan_description = { dashboard_view_section: { dashboard_parameters: ["rnhr"], map_gps_path } };
  await open((own) => <Dashboard {...own} plan_description={plan_description} />);
  const data = { is_moving: 1, moving_start_time: now, lat: 18, long: 73 };
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now, type: "raw", data });
  const rows = [18, 18.3].map((lat, at) => ({
    thing_id: 2,
    time: now + at,
    parameter_values: { lat, long: 73 },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: rows });
  const map = () => vi.mocked(MapGoogleLive).mock.lastCall![0];
  const pressPin = async (thing_id = 2) => {
    await act(async () => map().mapOnClick!("", {}, {}, thing_id, 1, now, false));
    await settle();
    return map().latLngData;
  };
  const way = await pressPin();
  expect(way).toHaveLength(rows.length);
  // For as long as it travels, the map shows it alone, as near as its way allows.
  expect(map()).toMatchObject({
    panelView: true,
    listId: 2,
    isGpsPathEnabled: true,
    zoomLevel: expect.any(Number),
    centerValue: { lat: expect.closeTo(18.15, 1) },
  });
  expect(await pressPin()).toBe(way);
  // It has driven on while the connection was lost: what the user looks at stays where it is.
  const { centerValue } = map();
  rows.push({ thing_id: 2, time: now + 2, parameter_values: { lat: 18.32, long: 73 } });
  const parameters = Object.entries({ ...data, lat: 18.32 }).map(([key, value]) => reading(key, key, value));
  const things = [thingOf(1, 1), { ...thingOf(2, 0), parameters }, thingOf(3, 1)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  socket.drop();
  act(() => socket.connect());
  await settle();
  expect([map().latLngData!.length, map().centerValue]).toEqual([3, centerValue]);
  expect(await pressPin(1)).toEqual([]);
});

test.each([
  ["a compressor without a fuel sensor", CompressorDashboard],
  ["one among generators", GeneratorDashboard],
])("%s tells what its last run burnt", async (_, Dashboard) => {
  const things = [thingOf(2, 0, 73, false)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const run = {
    Id: 1,
    StartDate: "2026-03-10T08:00:00Z",
    EndDate: "2026-03-10T09:00:00Z",
    Devices: [2],
    Details: { aggregate_data: { fuel_consumption: { sum: 22 } } },
  };
  vi.mocked(getMissionList).mockResolvedValueOnce({ response: { Status: "success", Missions: [run] } });
  await open(Dashboard);
  await openMachine("Machine 2");
  expect(screen.getByText("22.00")).toBeTruthy();
});

test("a tank beside generators is counted by its connection, as the platform tells of it", async () => {
  const tank: Thing = { ...thingOf(3, 0, 71), status: "online" };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(1, 1), tank] });
  await open(GeneratorDashboard);
  const counts = () => textsOf(".kpi-column").map((tile) => tile.replace("\u200b", ""));
  expect(counts()).toEqual(["2All Things", "2Running/Online", "0Stopped", "0Not Connected"]);
  const tell = async (tag: string) => {
    const event = { entity_type: "thing", entity_id: 3, type: 2, generated_at: now, tags: [tag] };
    socket.receive(SocketMessage.newEvent, event);
    await settle();
  };
  await tell("Offline");
  expect(counts()).toEqual(["2All Things", "1Running/Online", "0Stopped", "1Not Connected"]);
  await tell("Online");
  expect(counts()).toEqual(["2All Things", "2Running/Online", "0Stopped", "0Not Connected"]);
  // What is told while the list is on its way is newer than the list.
  const list = { status: "success", things: [thingOf(1, 1), tank] };
  vi.mocked(getClientThingsList).mockReturnValue(
    new Promise((resolve) => void setTimeout(resolve, 5000, list)),
  );
  socket.drop();
  act(() => socket.connect());
  await tell("Offline");
  await act(async () => void (await vi.advanceTimersByTimeAsync(6000)));
  expect(counts()).toEqual(["2All Things", "1Running/Online", "0Stopped", "1Not Connected"]);
});

test("a tank that stands for its generator runs like one, and has the same card", async () => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(2, 1, 71)] });
  await open(FuelTankDashboard);
  const list = screen.getByRole("list", { name: "Machines" });
  expect(within(list).getByText("Running", { selector: "span" })).toBeTruthy();
  await openMachine("Machine 2");
  expect(screen.getByText("Switched On")).toBeTruthy();
  expect(screen.queryByText("Fuel Trend")).toBeNull();
});

test.each([
  ["closes", ["Notification", "List View"], GeneratorDashboard, false],
  ["closes", ["List View"], GeneratorDashboard, false],
  ["keeps", ["Notification", "List View"], FuelTankDashboard, true],
  ["closes", ["Map View", "List View"], FuelTankDashboard, false],
])("on a phone the way back to the list %s the open card: %j", async (_name, tabs, Dashboard, isKept) => {
  vi.stubGlobal("innerWidth", 390);
  await open(Dashboard);
  const show = async (tab: string) => {
    fireEvent.click(screen.getByText(tab));
    await settle();
  };
  await show("List View");
  await openMachine("Machine 2");
  for (const tab of tabs) await show(tab);
  expect(screen.queryByRole("region", { name: "Machine 2" }) !== null).toBe(isKept);
});

test.each([
  ["keeps the machine when a tile is pressed", GeneratorDashboard, "&thing_id=1"],
  ["drops the machine where a tile closes its card", FuelTankDashboard, ""],
])("the address names the tile and the open machine, and %s", async (...row) => {
  const [, Dashboard, kept] = row;
  const location = { search: "?thing_id=3" };
  const went: string[] = [];
  const go = (how: string) => (path: string) => {
    went.push(`${how} ${path}`);
    location.search = path.slice(path.indexOf("?"));
  };
  await open((own) => (
    <Dashboard
      {...own}
      location={{ ...own.location, ...location }}
      history={{ ...own.history, location, push: go("push"), replace: go("replace"), name: go("name") }}
    />
  ));
  await press("Close");
  await pressTile("Running");
  await openMachine("Machine 1");
  await pressTile("Stopped");
  // Only a tile is a step for Back. Each address goes on from the one before, though the page has not followed yet.
  expect(went).toEqual([
    "name /dg-monitoring/dashboard/?type=all_things&thing_id=3",
    "replace /dashboard?type=all_things",
    "push /dg-monitoring/dashboard/?type=running",
    "replace /dashboard?type=running&thing_id=1",
    `push /dg-monitoring/dashboard/?type=switch_off${kept}`,
  ]);
});

test("on a phone Back closes the open card, and the list is there again, or the map whose pin was pressed", async () => {
  watchBack();
  vi.stubGlobal("innerWidth", 390);
  await open(GeneratorDashboard);
  await press("List View");
  await openMachine("Machine 2");
  const card = () => screen.queryByRole("region", { name: "Machine 2" });
  expect(card()).toBeTruthy();
  await pressBack();
  expect(card()).toBeNull();
  expect(listed()).toEqual(["Machine 1", "Machine 2", "Machine 3"]);
  await press("Map View");
  const { mapOnClick } = vi.mocked(MapGoogleLive).mock.lastCall![0];
  act(() => mapOnClick!("", {}, {}, 2, 0, 0, false));
  await settle();
  const inSight = () => [card() !== null, document.getElementById("map_id") !== null];
  expect(inSight()).toEqual([true, false]);
  await pressBack();
  expect(inSight()).toEqual([false, true]);
});

test.each([
  ["compressors", CompressorDashboard],
  ["generators whose energy counts", DashboardTemplate24],
])("a phone that is turned keeps the fuel order that is open, for %s", async (_name, Dashboard) => {
  vi.stubGlobal("innerWidth", 390);
  const inIndia = { user_preferences: { timezone: "Asia/Kolkata" }, checkCustomerTankora: true };
  await open((own) => <Dashboard {...own} {...inIndia} />);
  vi.mocked(getClientThingsList).mockClear();
  screen.getByText("Order fuel").click();
  await settle();
  expect(vi.mocked(getClientThingsList).mock.calls).toEqual([[{ client_id: 5, application_id: 16 }]]);
  vi.stubGlobal("innerWidth", 844);
  fireEvent(window, new Event("resize"));
  await settle();
  expect(screen.getByText("Order Fuel From Tankora")).toBeTruthy();
});

test("among a customer's assets a phone has all parts below each other", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open(AmongAssets);
  expect(listed()).toEqual(["Machine 2", "Mill"]);
  expect([trends().length, screen.queryByRole("radio", { name: "KPI" })]).toEqual([1, null]);
});

test("on a small tablet, trends and events take turns below map and list", async () => {
  vi.stubGlobal("innerWidth", 844);
  const events = [eventOf(2, 2, now, ["Fault"], "Low Oil")];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
  await open((own) => <GeneratorDashboard {...own} user_preferences={{ time_format: "12_hr" }} />);
  const parts = () => [trends().length, screen.queryAllByText("Low Oil").length];
  expect(parts()).toEqual([1, 0]);
  await press("Notifications");
  expect(parts()).toEqual([0, 1]);
  expect(document.body.textContent).toMatch(/Low Oil - Machine 2\s*10 Mar 2026, 10:00 AM/);
  await press("Trends");
  expect(parts()).toEqual([1, 0]);
});

test("on a phone, compressors are chosen and searched as things", async () => {
  vi.stubGlobal("innerWidth", 390);
  const things = [thingOf(1, 1, 73), thingOf(2, 0, 73)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await open(CompressorDashboard);
  await press("List View");
  expect(screen.getByPlaceholderText("Search Thing")).toBeTruthy();
  await choose("Select Thing", "Machine 2");
  expect(screen.getByRole("region", { name: "Machine 2" })).toBeTruthy();
});

test("on a phone the chosen days stay while somebody looks at the list and the map", async () => {
  vi.stubGlobal("innerWidth", 390);
  await open(GeneratorDashboard);
  await choose("Days of trends and events", "Last Month");
  for (const tab of ["List View", "Map View", "KPI"]) await press(tab);
  expect(textsOf(".ant-select-content")).toEqual(["Last Month"]);
  const { generated_after } = vi.mocked(getEventsList).mock.lastCall![1]!;
  expect(generated_after).toBe(Date.parse("2026-02-01T00:00:00Z") / 1000);
});

test("a phone that is turned comes back to the tab that was open, also with a card", async () => {
  const turn = (width: number) => {
    vi.stubGlobal("innerWidth", width);
    fireEvent(window, new Event("resize"));
  };
  const tab = (name: string) => screen.getByRole<HTMLInputElement>("radio", { name });
  turn(390);
  await open(GeneratorDashboard);
  tab("List View").click();
  await settle();
  screen.getByText("Machine 3").click();
  await settle();
  tab("KPI").click();
  await settle();
  turn(844);
  await settle();
  // There is room for all parts, and none for tabs.
  expect(screen.queryByRole("radio", { name: "KPI" })).toBeNull();
  expect(document.getElementById("map_id")).toBeTruthy();
  turn(390);
  await settle();
  expect(tab("KPI").checked).toBe(true);
  // Who has opened a machine meanwhile finds its card.
  turn(844);
  await press("Close");
  await openMachine("Machine 1");
  turn(390);
  await settle();
  expect(tab("List View").checked).toBe(true);
  expect(screen.getByRole("region", { name: "Machine 1" })).toBeTruthy();
});

test("at midnight the trends go on with the new day", async () => {
  await open(GeneratorDashboard);
  vi.setSystemTime((now + 86_400) * 1000);
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now + 86_400, type: "raw", data: {} });
  await act(async () => void (await vi.advanceTimersByTimeAsync(60_000)));
  const daysLater = () => {
    const days = vi.mocked(getThingsParameterData).mock.calls.map(([, { from_time }]) => from_time);
    const since = vi.mocked(getEventsList).mock.calls.map(([, query]) => Number(query!["generated_after"]));
    return [days, since].map((asked) => (asked.at(-1)! - asked[0]!) / 86_400);
  };
  expect(daysLater()).toEqual([1, 1]);
  // Also for who takes the phone up again in the morning.
  socket.drop();
  vi.setSystemTime((now + 2 * 86_400) * 1000);
  act(() => socket.connect());
  await settle();
  expect(daysLater()).toEqual([2, 2]);
});

test("trends and events go on with what the machines say, also with what was missed without a network", async () => {
  await open(GeneratorDashboard);
  const today = { thing_id: 2, time: now - 36_000, type: "1_day_avg" };
  socket.receive(SocketMessage.newData, { ...today, data: { calculated_runhour: { sum: 10_800 } } });
  socket.receive(SocketMessage.newEvent, eventOf(1, 2, now, ["Fault"], "Low Oil"));
  await act(async () => void (await vi.advanceTimersByTimeAsync(60_000)));
  // One hour more than before.
  expect(trends()).toEqual([expect.stringContaining("Runhour 07:00 Hrs")]);
  expect(screen.getByText("Low Oil")).toBeTruthy();

  const row = { thing_id: 1, time: now - 36_000, parameter_values: { calculated_runhour: { sum: 36_000 } } };
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [row] });
  const events = [eventOf(2, 2, now, ["Fault"], "Overheat")];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
  socket.drop();
  act(() => socket.connect());
  await settle();
  expect(trends()).toEqual([expect.stringContaining("Runhour 10:00 Hrs")]);
  expect(screen.getByText("Overheat")).toBeTruthy();
});

test.each([
  ["trends", getThingsParameterData],
  ["events", getEventsList],
])(
  "%s that a phone can't have just after its sleep come by themselves a little later",
  async (_name, ask) => {
    await open(GeneratorDashboard);
    const row = {
      thing_id: 1,
      time: now - 36_000,
      parameter_values: { calculated_runhour: { sum: 36_000 } },
    };
    vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [row] });
    const events = [eventOf(2, 2, now, ["Fault"], "Overheat")];
    vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
    vi.mocked(ask).mockRejectedValueOnce("Unable to load data!");
    socket.drop();
    act(() => socket.connect());
    await settle();
    expect(screen.getByRole("alert").textContent).toContain("These are the ones shown before.");
    await act(async () => void (await vi.advanceTimersByTimeAsync(2000)));
    expect(screen.queryByRole("alert")).toBeNull();
    expect(trends()).toEqual([expect.stringContaining("Runhour 10:00 Hrs")]);
    expect(screen.getByText("Overheat")).toBeTruthy();
  },
);

test("the card of a machine that was removed meanwhile makes way for the list, and the trends are those of the others", async () => {
  await open(GeneratorDashboard);
  await openMachine("Machine 2");
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [thingOf(1, 1), thingOf(3, 1)],
  });
  socket.drop();
  act(() => socket.connect());
  await settle();
  expect(screen.queryByRole("region", { name: "Machine 2" })).toBeNull();
  expect(listed()).toEqual(["Machine 1", "Machine 3"]);
  expect(trends()).toEqual([expect.stringContaining("Runhour 04:00 Hrs")]);
});

test("an event that comes while the others are on their way is listed with them", async () => {
  const events = [eventOf(2, 2, now - 60, ["Fault"], "Overheat")];
  const answer = { response: { status: "success", events } } as never;
  vi.mocked(getEventsList).mockImplementation(
    () => new Promise((resolve) => void setTimeout(resolve, 5000, answer)),
  );
  await open(GeneratorDashboard);
  // Until then nothing has failed.
  expect(screen.queryByRole("alert")).toBeNull();
  socket.receive(SocketMessage.newEvent, eventOf(1, 2, now, ["Fault"], "Low Oil"));
  await act(async () => void (await vi.advanceTimersByTimeAsync(5000)));
  expect(screen.getByText("Low Oil")).toBeTruthy();
  expect(screen.getByText("Overheat")).toBeTruthy();
});

test("trends and events that can't be had leave the rest as it is, and each can be asked for again", async () => {
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  vi.mocked(getEventsList).mockRejectedValueOnce("Unable to load data!");
  await open(GeneratorDashboard);
  const missing = () =>
    textsOf("[role=alert]").map((notice) => /The \w+ could not be loaded/.exec(notice)?.[0]);
  expect(missing()).toEqual(["The trends could not be loaded", "The events could not be loaded"]);
  expect(screen.getByText("Machine 3")).toBeTruthy();
  const events = [eventOf(2, 2, now, ["Fault"], "Low Oil")];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
  await press("Try again");
  expect([missing(), trends()]).toEqual([["The trends could not be loaded"], []]);
  expect(screen.getByText("Low Oil")).toBeTruthy();
  await press("Try again");
  expect([missing(), trends()]).toEqual([[], [expect.stringContaining("Runhour 06:00 Hrs")]]);
});

test("other days that can't be had leave trends and events as they were, and say so", async () => {
  const event = {
    entity_id: 2,
    type: 2,
    generated_at: now,
    tags: ["Fuel"],
    details: { rule_template_name: "Low Fuel" },
  };
  vi.mocked(getEventsList).mockResolvedValueOnce({ response: { status: "success", events: [event] } });
  await open(GeneratorDashboard);
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  vi.mocked(getEventsList).mockRejectedValueOnce("Unable to load data!");
  fireEvent.mouseDown(screen.getByText("Last 30 Days"));
  await settle();
  fireEvent.click(screen.getByText("Last Month"));
  await settle();
  expect(screen.getAllByText(/These are the ones shown before/)).toHaveLength(2);
  expect(trends()).toEqual([expect.stringContaining("Runhour 06:00 Hrs")]);
  expect(screen.getByText("Low Fuel")).toBeTruthy();
  // Today is still among their days, and goes on.
  const data = { calculated_runhour: { sum: 10_800 } };
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now - 36_000, type: "1_day_avg", data });
  await act(async () => void (await vi.advanceTimersByTimeAsync(60_000)));
  expect(trends()).toEqual([expect.stringContaining("Runhour 07:00 Hrs")]);
  await press("Try again");
  await press("Try again");
  expect(screen.queryByRole("alert")).toBeNull();
  // Then nothing of the days before is left: last month no machine ran.
  expect(trends()).toEqual([expect.stringContaining("Runhour 00:00 Hrs")]);
  expect(screen.queryByText("Low Fuel")).toBeNull();
});

test("an open card says that a service was done, though no message tells of it", async () => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(9, 1)] });
  const order = { id: 1, entity_id: 9, due_at: now - 90_000, alert_stage: "Overdue", update_time: now };
  const answer = (status: number) =>
    vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [{ ...order, status }] });
  answer(WorkOrderStatus.open);
  await open(GeneratorDashboard);
  await openMachine("Machine 9");
  expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
  answer(WorkOrderStatus.done);
  await act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));
  expect(screen.getByText(/^Maintenance completed on/)).toBeTruthy();
});

/** A machine with all sensors, as the platform lists it. */
const fitted: Thing = {
  ...thingOf(9, 1),
  name: "Mill",
  status: "online",
  thing_details: { kva: "125", capacity: "400" },
  latest_events: { tags: { "Fuel Filled": { data: { fuel_filled: 150 }, event_time: now - 86_400 } } },
  parameters: [
    reading("mc_st", "Machine Status", 1),
    reading("fuel", "Fuel", 50, "%"),
    reading("fuel_raw", "Fuel", 40, "%"),
    reading("vbat", "Battery Voltage", 12.6, "V"),
    reading("temp", "Coolant Temperature", 82, "°C"),
    reading("press", "Oil Pressure", 4.5, "bar"),
    reading("volt", "Voltage", 231, "V"),
    reading("curr", "Current", 20, "A"),
    reading("watt", "Power", 14.2, "kW"),
    reading("load_percentage", "Load", 60, "%"),
    reading("rpm", "Engine Speed", 1500, "rpm"),
    { ...reading("calculated_runhour", "Runhour", 0), aggregated_value: { lifetime: { sum: 5_400_000 } } },
    reading("fuel_consumption", "Fuel Consumption", 0, "L"),
    reading("enrg", "Energy", 0, "kWh"),
    { key: "f_oil", name: "Fault Low Oil", type: "fault", value: 0 },
  ],
};
const listFitted = (category = 18, dg_parameter_type?: "mechanical") => {
  const thing_details = { ...fitted.thing_details, dg_parameter_type };
  const things = [{ ...fitted, category, thing_details }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
};
const runOf = (StartDate: string, EndDate: string, hours: number, litres: number) => ({
  Id: Date.parse(StartDate),
  StartDate,
  EndDate,
  Devices: ["9"],
  Details: {
    aggregate_data: {
      calculated_runhour: { sum: 3600 * hours },
      fuel_consumption: { sum: litres },
      enrg: { sum: 90 },
      load_percentage: { avg: 55.5 },
      rpm: { avg: 1499 },
    },
  },
});

/** What the cards have by the options of their page. The others are held in `GeneratorPanelCard`. */
const ofPage = ["Estimated Runhour", "Maintenance", "Next maintenance due:", "Last fault"];
const ofRun = ["Last DG Run Details", "Last Run Details", "Runhour", "Fuel Consumption", "Energy", "Load"];
const upkeep = { Maintenance: "due at 3 days", "Last fault": "Low Oil at 09 Mar 2026, 15:00 (01:00)" };
const lastRun = "08 Mar 2026, 23:00 to 09 Mar 2026, 01:30";

test.each<[string, typeof GeneratorDashboard, number, Record<string, string>, string[], "mechanical"?]>([
  [
    "a generator",
    GeneratorDashboard,
    18,
    {
      // 160 litres. Of the runs that took fuel, three hours and a half took 35.
      "Estimated Runhour": "16 : 00 Hrs",
      ...upkeep,
      "Last DG Run Details": lastRun,
      Runhour: "02 : 30 Hrs",
      "Fuel Consumption": "30.00 L",
      Energy: "90.00 kWh",
      Load: "55.50 %",
    },
    [
      ...["Stopped Mill (125 KVA)", "10 Mar 2026, 10:01", "Stopped", "140.00L", "(35.00 %)"],
      ...["Estimated Runhour 14 : 00 Hrs", "Battery Voltage 12.10 V", "Voltage 229.00 V"],
    ],
  ],
  [
    // With such customers it has the same card as any other.
    "a mechanical one of a customer who counts energy",
    DashboardTemplate24,
    18,
    {
      ...upkeep,
      "Last DG Run Details": lastRun,
      Runhour: "02 : 30 Hrs",
      Energy: "90.00 kWh",
      Load: "55.50 %",
    },
    [
      ...["Stopped Mill (125 KVA)", "10 Mar 2026, 10:01", "Stopped", "180.00L", "(45.00 %)"],
      ...["Battery Voltage 12.10 V", "Voltage 229.00 V"],
    ],
    "mechanical",
  ],
  [
    "one that is watched by its tank",
    FuelTankDashboard,
    18,
    {
      // 200 litres. Every run counts here, also the one that took none: five hours and a quarter took 35.
      "Estimated Runhour": "30 : 00 Hrs",
      "Last DG Run Details": "08 Mar 2026, 23:00 to 01:30",
      Runhour: "02 : 30 Hrs",
      "Fuel Consumption": "30.00 L",
    },
    [
      ...["Stopped Mill (125 KVA)", "10 Mar 2026, 10:01", "Switched Off", "180.00L", "(45.00 %)"],
      "Estimated Runhour 27 : 00 Hrs",
    ],
  ],
  [
    "a compressor",
    CompressorDashboard,
    73,
    {
      "Next maintenance due:": "250 Hr",
      "Last fault": upkeep["Last fault"],
      "Last Run Details": lastRun,
      Runhour: "02 : 30 Hrs",
      "Fuel Consumption": "30.00 L",
    },
    ["Stopped Mill", "10 Mar 2026, 10:01", "Stopped", "Battery Voltage 12.10 V"],
  ],
  [
    "a tank",
    GeneratorDashboard,
    71,
    { Maintenance: "due at 3 days" },
    ["10 Mar 2026, 10:01", "140.00L", "(35.00 %)", "Current Fuel Level 140.00 L"],
  ],
])("the card of %s has what its page tells, and follows its messages", async (...row) => {
  const [, Dashboard, category, told, news, controller] = row;
  listFitted(category, controller);
  const Missions = [
    runOf("2026-03-10T09:00:00Z", "NA", 1, 5),
    runOf("2026-03-08T23:00:00Z", "2026-03-09T01:30:00Z", 2.5, 30),
    runOf("2026-03-08T06:00:00Z", "2026-03-08T07:45:00Z", 1.75, 0),
  ];
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } });
  const faults = [{ thing_id: 9, fault: "f_oil", start_time: now - 68_400, end_time: now - 64_800 }];
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults } } });
  const order = { id: 1, entity_id: 9, due_at: now + 3 * 86_400 + 60, status: WorkOrderStatus.open };
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [order] } as never);
  await open((own) => <Dashboard {...own} plan_description={undefined} />);
  await openMachine("Mill");
  const card = screen.getByLabelText("Mill");
  expect(saidOf(card, [...ofPage, ...ofRun])).toEqual(told);
  const known = linesOf(card);
  const values = fitted.parameters!.map(({ key, value }) => [key, value]);
  const data = { ...Object.fromEntries(values), mc_st: 0, fuel: 45, fuel_raw: 35, vbat: 12.1, volt: 229 };
  socket.receive(SocketMessage.newData, { thing_id: 9, time: now + 60, type: "raw", data });
  await settle();
  expect(linesOf(card).filter((line) => !known.includes(line))).toEqual(news);
  // What tells of neither a start nor a stop doesn't wait either.
  socket.receive(SocketMessage.newData, { thing_id: 9, time: now + 120, type: "raw", data });
  await settle();
  expect(linesOf(card)).toContain("10 Mar 2026, 10:02");
  expect(askedFor(getMissionList, getFaultsList)).toEqual(category === 71 ? [] : ["5,16"]);
  for (const [client_id] of vi.mocked(getServicesList).mock.calls) expect(client_id).toBe(5);
});

test.each([
  [
    "only with a plan that has it",
    GeneratorDashboard,
    undefined,
    "Last DG Run Details 09 Mar 2026, 06:00 to 08:30 Runhour 02 : 30 Hrs",
  ],
  [
    "with every plan, where generators are watched by their tank",
    FuelTankDashboard,
    // 200 litres, and an hour took 12.
    "16 : 40 Hrs",
    "Last DG Run Details 09 Mar 2026, 06:00 to 08:30 Runhour 02 : 30 Hrs Fuel Consumption 30.00 L",
  ],
])("a card says how long the fuel will last %s", async (_name, Dashboard, estimate, lastRunOfCard) => {
  listFitted();
  const Missions = [runOf("2026-03-09T06:00:00Z", "2026-03-09T08:30:00Z", 2.5, 30)];
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } });
  const plan_description = {
    dashboard_view_section: {
      dashboard_parameters: ["rnhr"],
      last_dg_run: true,
      last_dg_run_parameters: ["rnhr"],
    },
  };
  await open((own) => <Dashboard {...own} plan_description={plan_description} />);
  await openMachine("Mill");
  expect(screen.queryByText("Estimated Runhour")?.nextSibling?.textContent).toBe(estimate);
  expect(textOf(screen.getByText("Last DG Run Details").parentElement!)).toBe(lastRunOfCard);
});

test("from pin to pin, card, trends and events are those of the pressed machine, and then of all again", async () => {
  const eventsOf = (id: number) => ({
    response: { status: "success" as const, events: [eventOf(id, 2, now, ["Fault"], "Low Oil")] },
  });
  vi.mocked(getEventsList).mockImplementation(async (_, { entity_id }) => eventsOf(Number(entity_id ?? 2)));
  vi.mocked(getMissionList).mockImplementation(async ({ thing_list = [] }) => {
    const [id] = thing_list as number[];
    const run = runOf("2026-03-09T06:00:00Z", "2026-03-09T08:30:00Z", 2.5, 10 * id!);
    return { response: { Status: "success", Missions: [{ ...run, Devices: [id!] }] } };
  });
  await open((own) => <GeneratorDashboard {...own} plan_description={undefined} />);
  const hours = () => trends().map((told) => /Runhour (\S+)/.exec(told)![1]);
  const pressPin = async (thing_id: number) => {
    const { mapOnClick } = vi.mocked(MapGoogleLive).mock.lastCall![0];
    await act(async () => mapOnClick!("", {}, {}, thing_id, 0, 0, false));
    await settle();
    // What the last run burnt stands behind its hours.
    const burnt = /02 : 30 Hrs ([\d.]+)/.exec(textOf(document.querySelector(".panel-card")!));
    return [burnt![1], ...hours()];
  };
  expect(await pressPin(2)).toEqual(["20.00", "02:00"]);
  // Meanwhile nothing of another machine passes for its own.
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  vi.mocked(getThingsParameterData).mockReturnValueOnce(
    answered.then(() => ({ status: "success", data: [] })),
  );
  vi.mocked(getEventsList).mockReturnValueOnce(answered.then(() => eventsOf(1)));
  expect(await pressPin(1)).toEqual(["10.00"]);
  expect(textsOf(".machines-trends-main, .machines-events")).toEqual(["", ""]);
  expect(await pressPin(3)).toEqual(["30.00", "03:00"]);
  answer();
  await settle();
  const told = () => [...hours(), /Low Oil - Machine \d/.exec(document.body.textContent)?.[0]];
  expect(told()).toEqual(["03:00", "Low Oil - Machine 3"]);
  await press("Close");
  await settle();
  expect(told()).toEqual(["06:00", "Low Oil - Machine 2"]);
});

test.each([
  [
    "a generator",
    GeneratorDashboard,
    "Last DG Run Details Runhour 00 : 00 Hrs Fuel Consumption NA Energy NA Load NA",
  ],
  ["one that is watched by its tank", FuelTankDashboard, "Last DG Run Details"],
])("the last run on the card of %s that never ran", async (_name, Dashboard, text) => {
  listFitted();
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [] } });
  await open((own) => <Dashboard {...own} plan_description={undefined} />);
  await openMachine("Mill");
  expect(textOf(screen.getByText("Last DG Run Details").parentElement!)).toBe(text);
});

test.each([
  ["its last run", getMissionList],
  ["its last fault", getFaultsList],
  ["its maintenance", getServicesList],
])("after a lost connection a card keeps %s when that can't be had anew", async (_name, ask) => {
  listFitted();
  const Missions = [runOf("2026-03-09T06:00:00Z", "2026-03-09T08:30:00Z", 2.5, 30)];
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } });
  const faults = [{ thing_id: 9, fault: "f_oil", start_time: now - 7200, end_time: now - 3600 }];
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults } } });
  const order = { id: 1, entity_id: 9, due_at: now + 90_000, status: WorkOrderStatus.open };
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [order] } as never);
  await open((own) => <GeneratorDashboard {...own} plan_description={undefined} />);
  await openMachine("Mill");
  const card = screen.getByLabelText("Mill");
  const known = linesOf(card);
  const asked = vi.mocked(ask).mock.calls.length;
  vi.mocked(ask).mockRejectedValueOnce("Unable to load data!");
  socket.drop();
  act(() => socket.connect());
  await settle();
  expect(vi.mocked(ask).mock.calls.length).toBe(asked + 1);
  const told = linesOf(card);
  expect(known.filter((line) => !told.includes(line))).toEqual([]);
});

const AmongAssets = (page: PageProps) => (
  <GeneratorAssetDashboard
    {...page}
    totalData={{ status: "success", things: [thingOf(2, 0), fitted] }}
    filteredThingsByCat={[thingOf(2, 0), fitted]}
    selectedCat={18}
    pageBtn="insights"
  />
);

test.each([
  ["", GeneratorDashboard],
  ["from=assets&", AmongAssets],
])("a card leads to the other pages of its machine: ?%sthing_id=9", async (origin, Dashboard) => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thingOf(2, 0), fitted] });
  const push = vi.fn<(path: string) => void>();
  await open((own) => (
    <Dashboard
      {...own}
      history={{ ...own.history, push }}
      isServed={() => true}
      plan_description={undefined}
    />
  ));
  await openMachine("Mill");
  // Who goes there by the menu finds it chosen, too.
  expect(getThingPreference(page)).toBe(9);
  const ways = within(screen.getByRole("navigation", { name: "Pages of this machine" }));
  for (const name of ["Real Time", "Detailed View", "Reports"]) {
    ways.getByRole("button", { name }).click();
    await settle();
  }
  for (const item of screen.getAllByRole("menuitem")) fireEvent.click(item);
  expect(push.mock.calls.map(([path]) => path)).toEqual(
    [
      "real-time",
      "detailed-view",
      "reports/template-reports",
      "reports/critical-trends-reports",
      "reports/dg-run-reports",
      "reports/fault-reports",
    ].map((view) => `/dg-monitoring/${view}?${origin}thing_id=9`),
  );
});

test("a partner stays with the customer whose machine it is, on the way from its card to the details", async () => {
  listFitted();
  const push = vi.fn<(path: string) => void>();
  await open((own) => (
    <GeneratorDashboard
      {...own}
      {...hub}
      location={{ ...own.location, search: "?thing_type=18&client_id=5" }}
      history={{ ...own.history, push }}
      isServed={() => true}
      plan_description={undefined}
      supportedViewsPage={() => 18}
    />
  ));
  await openMachine("Mill");
  await press("Detailed View");
  expect(push.mock.calls).toEqual([
    ["/iot-platform/dg-monitoring/detailed-view?thing_id=9?thing_type=18&client_id=5&end_iot_views=1"],
  ]);
});

test("while its runs are on their way, a card says neither how long the fuel lasts nor that there was no run", async () => {
  listFitted();
  vi.mocked(getMissionList).mockReturnValueOnce(new Promise(() => {}));
  await open((own) => <GeneratorDashboard {...own} plan_description={undefined} />);
  await openMachine("Mill");
  expect(screen.getByText("Estimated Runhour").nextSibling!.textContent).toBe("…");
  expect(screen.queryByText("Last DG Run Details")).toBeNull();
});

test("a card leads only to the pages that its user has", async () => {
  listFitted();
  const isServed = (path: string) => /detailed-view|fault-reports/.test(path);
  await open((own) => <GeneratorDashboard {...own} isServed={isServed} plan_description={undefined} />);
  await openMachine("Mill");
  const ways = within(screen.getByRole("navigation", { name: "Pages of this machine" }));
  expect(ways.getAllByRole("button").map(({ ariaLabel }) => ariaLabel)).toEqual(["Detailed View", "Reports"]);
  await press("Reports");
  expect(screen.getAllByRole("menuitem").map(({ textContent }) => textContent)).toEqual(["Fault Report"]);
});

const eventOf = (
  entity_id: number,
  type: number,
  generated_at: number,
  tags: string[],
  rule_template_name: string,
) => ({ entity_id, type, generated_at, tags, details: { rule_template_name } });

test.each([
  [
    "by their rules",
    GeneratorDashboard,
    "Alerts1Low Oil - Machine 110 Mar 2026, 10:00NewLow Fuel - Machine 209 Mar 2026, 15:00",
    "2026-02-08T00:00:00Z",
    "Last 30 Days",
  ],
  [
    "by what happened",
    FuelTankDashboard,
    "AlertsFault: Low Oil - Machine 110 Mar 2026, 10:00Fuel Filled - Machine 209 Mar 2026, 15:00",
    "2026-02-01T00:00:00Z",
    "Last Month",
  ],
])(
  "other days are asked for whole, and the machines' events are listed %s",
  async (_name, Dashboard, listed, sinceWithCard, daysWithCard) => {
    vi.mocked(getEventsList).mockResolvedValue({
      response: {
        status: "success",
        event_types: [{ id: 2, name: "Alerts" }],
        events: [
          eventOf(2, 2, now - 68_400, ["Fuel", "Fuel Filled"], "Low Fuel"),
          eventOf(1, 2, now, ["Fault"], "Low Oil"),
          eventOf(1, 4, now, ["Fault"], "Of another type"),
          eventOf(8, 2, now, ["Fault"], "Of another machine"),
        ],
      },
    } as never);
    await open(Dashboard);
    fireEvent.mouseDown(screen.getByText("Last 30 Days"));
    await settle();
    fireEvent.click(screen.getByText("Last Month"));
    // Until they are there, the days before are shown, and a sign that others are coming.
    expect(screen.getByLabelText("Loading")).toBeTruthy();
    await settle();
    expect(screen.queryByLabelText("Loading")).toBeNull();
    const ids = { client_id: 5, application_id: 16 };
    const [from, upto] = ["2026-02-01T00:00:00Z", "2026-02-28T23:59:59Z"].map((at) => Date.parse(at) / 1000);
    expect(vi.mocked(getThingsParameterData).mock.lastCall).toEqual([
      ids,
      {
        data_type: "aggregate",
        aggregation_period: 86_400,
        parameters: expect.arrayContaining(["calculated_runhour", "enrg", "fuel_consumption"]),
        parameter_attributes: ["sum"],
        things: [1, 2, 3],
        // The machines' day may begin earlier than the user's.
        from_time: from! - 43_200,
        upto_time: upto,
      },
    ]);
    expect(vi.mocked(getEventsList).mock.lastCall).toEqual([
      ids,
      { get_details: true, generated_after: from, generated_before: upto },
    ]);
    expect(eventsText()).toBe(listed);
    // After a lost connection they are the same.
    socket.drop();
    act(() => socket.connect());
    await settle();
    const [, renewed] = vi.mocked(getEventsList).mock.lastCall!;
    expect(renewed).toMatchObject({ generated_after: from, generated_before: upto });
    // The card of a generator asks for its own events, and begins with the last thirty days.
    await openMachine("Machine 2");
    const { generated_after } = vi.mocked(getEventsList).mock.lastCall![1]!;
    expect(generated_after).toBe(Date.parse(sinceWithCard) / 1000);
    expect(textsOf("h2, .machines-trends-head .ant-select-content")).toEqual(["Machine 2", daysWithCard]);
    expect(eventsText()).toMatch(/^Alerts[^]*Machine 2/);
    expect(eventsText()).not.toContain("Machine 1");
  },
);

test.each([
  [
    "all",
    GeneratorDashboard,
    "All DGs",
    "06:00",
    {
      "All DGs": "Running: running, Moving: moving, Stopped: stopped, Not Connected: notConnected",
      Running: "Running: running",
      "Not Connected": "Not Connected: notConnected",
      Stopped: "Stopped: stopped, Moving: moving",
    },
  ],
  [
    "those of the tile",
    FuelTankDashboard,
    "Stopped",
    "02:00",
    {
      "All DGs": "Switched On: running, Switched Off: stopped, Offline DG's: notConnected",
      Running: "Switched On: running",
      "Not Connected": "nothing",
      Stopped: "Switched Off: stopped",
    },
  ],
])("a tile narrows list and map; trends are of %s", async (_name, Dashboard, headline, hours, legends) => {
  const placed = [thingOf(1, 1), thingOf(2, 0), thingOf(3, 1)].map((thing) => ({
    ...thing,
    latitude: 10 * thing.id,
    longitude: 73,
  }));
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: placed });
  await open(Dashboard);
  await choose("Days of trends and events", "Last 120 Days");
  const map = () => vi.mocked(MapGoogleLive).mock.lastCall![0];
  // Each name of the legend, with the state whose pins have its colour.
  const explained: Record<string, string> = {};
  for (const tile of ["All DGs", "Running", "Not Connected", "Stopped"]) {
    await pressTile(tile);
    const entries = map().legends?.map(
      ({ name, color }) => `${name}: ${findKey(stateColours, (ofPins) => ofPins === color)}`,
    );
    explained[tile] = entries?.join(", ") ?? "nothing";
  }
  expect(explained).toEqual(legends);
  // The chosen days stay.
  expect(textsOf(".machines-trends-head")).toEqual([expect.stringContaining("Last 120 Days")]);
  expect(listed()).toEqual(["Machine 2"]);
  expect(textsOf(".kpi-column")).toEqual(["3All DGs", "2Running", "1Stopped", "0Not Connected"]);
  const { mapPointers = [], centerValue } = map();
  expect(mapPointers.map(({ id }) => id)).toEqual([2]);
  // The map goes where they are.
  expect(centerValue).toMatchObject({ lat: expect.closeTo(20, 3), lng: expect.closeTo(73, 3) });
  expect(screen.getByRole("heading", { level: 2 }).textContent).toBe(headline);
  expect(trends()).toEqual([expect.stringContaining(`Runhour ${hours} Hrs`)]);
});

test.each([
  ["in a partner's pages", (own: PageProps) => <GeneratorDashboard {...own} {...hub} />],
  ["among a customer's assets", AmongAssets],
])("%s tiles and cards work, and leave the address to the surrounding page", async (_name, Dashboard) => {
  // The platform lists things of other kinds, too.
  const things = [fitted, thingOf(2, 0), thingOf(5, 1, 86)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const go = vi.fn<(path: string) => void>();
  await open((own) => <Dashboard {...own} history={{ ...own.history, push: go, replace: go, name: go }} />);
  expect(listed()).toEqual(["Machine 2", "Mill"]);
  await pressTile("Stopped");
  expect(listed()).toEqual(["Machine 2"]);
  await openMachine("Machine 2");
  expect(screen.getByRole("region", { name: "Machine 2" })).toBeTruthy();
  expect(go).not.toHaveBeenCalled();
});

test.each([
  ["keeps the open card", GeneratorDashboard, true],
  ["leads back to the list, where the trends are those of the tile", FuelTankDashboard, false],
])(
  "a press on a tile %s, and the events are those of the same machines",
  async (_name, Dashboard, isKept) => {
    const events = [1, 2].map((id) => eventOf(id, 2, now, ["Fuel", "Fuel Filled"], "Fuel Filled"));
    const response = { status: "success", event_types: [{ id: 2, name: "Alerts" }], events };
    vi.mocked(getEventsList).mockResolvedValue({ response } as never);
    await open(Dashboard);
    await openMachine("Machine 2");
    await pressTile("Running");
    expect(screen.queryByRole("region", { name: "Machine 2" }) !== null).toBe(isKept);
    expect(trends()).toEqual([expect.stringContaining(`Runhour ${isKept ? "02" : "04"}:00 Hrs`)]);
    expect(textsOf(".event-title")).toEqual([`Fuel Filled - Machine ${isKept ? 2 : 1}`]);
  },
);

test.each<[string, typeof GeneratorDashboard, string, string[]]>([
  [
    "generators",
    GeneratorDashboard,
    "Runhour 06:00 Hrs, Fuel Consumption 60.00 L, Energy 150.00 kWh, " +
      "Energy Generation per Unit L 2.50 kWh/L, Fuel Consumption per Hr 10.00 L/Hr",
    ["6 Hr", "60 L", "150 kWh", "2.5 kWh/L", "10 L/Hr"],
  ],
  [
    "generators of the maker that counts its own hours",
    (own) => <GeneratorDashboard {...own} vendor_id={1062} />,
    "Runhour 06:00 SMU, Fuel Consumption 60.00 L, Energy 150.00 kWh, " +
      "Energy Generation per Unit L 2.50 kWh/L, Fuel Consumption per Hr 10.00 L/SMU",
    ["6 SMU", "60 L", "150 kWh", "2.5 kWh/L", "10 L/SMU"],
  ],
  [
    // These tell "Hrs" for that maker, too.
    "generators whose energy counts",
    (own) => <DashboardTemplate24 {...own} vendor_id={1062} />,
    "Runhour 06:00 Hrs, Energy 150.00 kWh",
    ["6 Hr", "150 kWh"],
  ],
  [
    "generators by their tank",
    FuelTankDashboard,
    "Runhour 06:00 Hrs, Fuel Consumption 60.00 L",
    ["6 Hr", "60 L"],
  ],
  ["compressors", CompressorDashboard, "Runhour 06:00 Hrs, Fuel Consumption 60.00 L", ["6 Hr", "60 L"]],
])("all the trends of %s, for a customer without a plan", async (_name, Dashboard, told, drawn) => {
  const sums = { calculated_runhour: { sum: 7200 }, fuel_consumption: { sum: 20 }, enrg: { sum: 50 } };
  const row = { time: now - 36_000, parameter_values: sums };
  vi.mocked(getThingsParameterData).mockImplementation((_, { things }) =>
    Promise.resolve({ status: "success", data: things.map((thing_id) => ({ thing_id, ...row })) }),
  );
  await open((own) => (
    <Dashboard {...own} plan_description={undefined} user_preferences={{ timezone: "Asia/Dubai" }} />
  ));
  expect(trends()).toEqual([told]);
  // Each chart has one day, today, and its own unit.
  expect(textsOf(".trend-card output")).toEqual(drawn);
  expect(screen.getAllByTitle("Asia/Dubai")).toHaveLength(drawn.length);
  // A phone has them all one below the other.
  vi.stubGlobal("innerWidth", 390);
  fireEvent(window, new Event("resize"));
  await settle();
  const heads = [...document.querySelectorAll<HTMLElement>(".trend-section-head")];
  expect(heads.map(textOf).join(", ")).toBe(told);
  for (const head of heads.slice(1)) fireEvent.click(head);
  await settle();
  expect(textsOf(".trend-sections output")).toEqual(drawn);
});

test.each<
  [string, typeof GeneratorDashboard, number, list: string[], onCard: string[], controller?: "mechanical"]
>([
  [
    "generators are started and locked",
    GeneratorDashboard,
    18,
    ["DG Status: Unlocked", "DG Status: Running"],
    ["DG Status: Running"],
  ],
  [
    "generators that are watched by their tank are started",
    FuelTankDashboard,
    18,
    ["DG Status: Running"],
    [],
  ],
  [
    "generators whose energy counts are started and locked, also mechanical ones,",
    DashboardTemplate24,
    18,
    ["DG Status: Unlocked", "DG Status: Running"],
    ["DG Status: Running"],
    "mechanical",
  ],
  ["nobody switches compressors", CompressorDashboard, 73, [], []],
])("%s from their list, whose machines open their dials", async (...row) => {
  const [, Dashboard, category, switches, onCard, dg_parameter_type] = row;
  const thing_details = {
    is_start_stop_control_enabled: "enable",
    is_lock_unlock_control_enabled: "enable",
    dg_parameter_type,
  };
  const things = [{ ...thingOf(9, 1, category), thing_details }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const openWindow = vi.fn<() => void>();
  vi.stubGlobal("open", openWindow);
  const may = () => true;
  await open((own) => <Dashboard {...own} getRemoteAccess={may} getRemoteLockAccess={may} isServed={may} />);
  const list = within(screen.getByRole("list", { name: "Machines" }));
  expect(list.queryAllByRole("switch").map((one) => one.getAttribute("aria-label"))).toEqual(switches);
  for (const dials of list.queryAllByLabelText("Go to real time")) fireEvent.click(dials);
  expect(openWindow.mock.calls).toEqual([["#/dg-monitoring/real-time?thing_id=9", "_blank"]]);
  // Of their cards, only that of a generator that isn't watched by its tank has the switch, too.
  await openMachine("Machine 9");
  const card = within(screen.getByRole("region", { name: "Machine 9" }));
  expect(card.queryAllByRole("switch").map((one) => one.getAttribute("aria-label"))).toEqual(onCard);
});

test("a phone has the parts on tabs, and opens the card of the machine that is chosen by its name", async () => {
  vi.stubGlobal("innerWidth", 390);
  const events = [eventOf(2, 2, now, ["Fault"], "Low Oil"), eventOf(2, 4, now, ["Service"], "New Belt")];
  const event_types = [
    { id: 2, name: "Alerts" },
    { id: 4, name: "Services" },
  ];
  const response = { status: "success", events, event_types };
  vi.mocked(getEventsList).mockResolvedValue({ response } as never);
  await open(GeneratorDashboard);
  const show = async (text: string) => {
    fireEvent.click(screen.getByText(text));
    await settle();
  };
  await show("Notification");
  expect(screen.getByText("Low Oil")).toBeTruthy();
  await show("Services");
  expect(screen.queryByText("Low Oil")).toBeNull();
  expect(screen.getByText("New Belt")).toBeTruthy();
  // What comes in meanwhile, or a look at another tab, doesn't lead away from them.
  socket.receive(SocketMessage.newEvent, eventOf(1, 2, now, ["Fault"], "Overheat"));
  socket.receive(SocketMessage.newEvent, eventOf(1, 4, now, ["Service"], "New Filter"));
  await settle();
  await show("KPI");
  await show("Notification");
  expect(textsOf(".event-title")).toEqual(["New Filter - Machine 1", "New Belt - Machine 2"]);
  await show("List View");
  expect(within(screen.getByRole("list", { name: "Machines" })).getAllByRole("listitem")).toHaveLength(3);
  fireEvent.mouseDown(screen.getByLabelText("Select DG"));
  await settle();
  fireEvent.click(document.querySelector(".ant-select-item-option[title='Machine 3']")!);
  await settle();
  const opened = () => [
    screen.queryByRole("region", { name: /^Machine/ })?.getAttribute("aria-label"),
    textOf(document.querySelector(".thing-select")!),
  ];
  expect(opened()).toEqual(["Machine 3", "Machine 3"]);
  // The next one is chosen in the same place.
  await choose("Select DG", "Machine 1");
  expect(opened()).toEqual(["Machine 1", "Machine 1"]);
  // Who clears the choice has the list again.
  fireEvent.click(document.querySelector(".thing-select .ant-select-clear")!);
  await settle();
  expect(opened()).toEqual([undefined, "Select DG"]);
  await choose("Select DG", "Machine 3");
  // Its trends and events stand under its name, each below the choice of days, and the map shows all of them again.
  for (const tab of ["KPI", "Notification"]) {
    await show(tab);
    expect([...textsOf("h2"), screen.getByText("Last 30 Days").textContent]).toEqual([
      "Machine 3",
      "Last 30 Days",
    ]);
  }
  await show("Map View");
  expect([document.getElementById("map_id") !== null, textsOf("h2")]).toEqual([true, []]);
});

test.each([
  ["by the user's clock", GeneratorDashboard, "04:00 PM", "01:00 PM to 03:30 PM"],
  ["in 24 hours where generators are watched by their tank", FuelTankDashboard, "16:00", "13:00 to 15:30"],
  ["in 24 hours where their energy counts", DashboardTemplate24, "16:00", "13:00 to 15:30"],
  ["in 24 hours where there are compressors", CompressorDashboard, "16:00", "13:00 to 15:30"],
])("list, events and card tell times %s", async (_name, Dashboard, time, run) => {
  const things = [{ ...fitted, last_data_received_time: now - 64_800 }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const Missions = [runOf("2026-03-09T13:00:00Z", "2026-03-09T15:30:00Z", 2.5, 30)];
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } });
  const events = [eventOf(9, 2, now - 64_800, ["Fault"], "Low Oil")];
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events } } as never);
  const more = { user_preferences: { time_format: "12_hr" }, plan_description: undefined } as const;
  await open((own) => <Dashboard {...own} {...more} />);
  const heard = () => screen.getAllByText(/^\s*09 Mar 2026, /).map(({ textContent }) => textContent.trim());
  expect(heard()).toEqual([time, time].map((told) => `09 Mar 2026, ${told}`));
  await openMachine("Mill");
  expect(heard()).toEqual([time, time, run, time].map((told) => `09 Mar 2026, ${told}`));
});

test.each([1280, 390])(
  "%i px wide, tile and card follow the address on a way back, and a machine is searched among those of the tile",
  async (width) => {
    vi.stubGlobal("innerWidth", width);
    const replace = vi.fn<(path: string) => void>();
    const pageAt = (search: string) => {
      const location = { ...page.location, search };
      return <GeneratorDashboard {...page} location={location} history={{ ...page.history, replace }} />;
    };
    const { rerender } = render(pageAt("?type=running&thing_id=3"));
    await settle();
    expect(screen.getByRole("region", { name: "Machine 3" })).toBeTruthy();
    expect(screen.getByRole("button", { pressed: true }).textContent).toBe("2Running");
    const lead = async (search: string) => {
      rerender(pageAt(search));
      await settle();
      return listed();
    };
    expect(await lead("?type=switch_off")).toEqual(["Machine 2"]);
    expect(await lead("?type=running")).toEqual(["Machine 1", "Machine 3"]);
    type("Search DG", "ne 3");
    await settle();
    expect(listed()).toEqual(["Machine 3"]);
    type("Search DG", "Machine 2");
    await settle();
    expect(screen.getByText("No results!")).toBeTruthy();
    expect(screen.queryByRole("region", { name: /^Machine/ })).toBeNull();
  },
);

test("where the plan has run hours alone, the card of a tank has no trends, and says so", async () => {
  const things = [thingOf(1, 1), thingOf(3, 1, 71)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const plan_description = { dashboard_view_section: { dashboard_parameters: ["rnhr"] } };
  await open((own) => <GeneratorDashboard {...own} plan_description={plan_description} />);
  expect(trends()).toEqual(["Runhour 01:00 Hrs"]);
  await openMachine("Machine 3");
  expect([...textsOf("h2"), ...trends(), ...textsOf(".machines-empty")]).toEqual([
    "Machine 3",
    "There are no trends for these machines.",
  ]);
});

test("a tile whose machines are all watched by their tanks has the trends of those", async () => {
  const things = [thingOf(1, 1), thingOf(2, 0, 71), thingOf(3, 0, 71)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  await open(FuelTankDashboard);
  await pressTile("Stopped");
  expect(listed()).toEqual(["Machine 2", "Machine 3"]);
  expect(trends()).toEqual([expect.stringContaining("Runhour 05:00 Hrs")]);
});

test("a tile without machines has no trends of others", async () => {
  await open(FuelTankDashboard);
  await pressTile("Not Connected");
  expect(trends()).toEqual([]);
  expect(document.querySelector(".machines-empty")!.textContent).toMatch(/^No DG is available/);
});

test.each<
  [
    string,
    category: number,
    count: number,
    pathname: string,
    went: string[],
    around?: Partial<PageProps>,
    Dashboard?: typeof GeneratorDashboard,
  ]
>([
  ["one machine is led to its details", 18, 1, "/", ["/dg-monitoring/detailed-view/?thing_id=1"]],
  ["one machine stays on the dashboard where that was asked for", 18, 1, "/dashboard", []],
  ["one tank stays: it has no details", 71, 1, "/", []],
  ["two machines stays", 18, 2, "/", []],
  ["a customer with one machine stays in the partner's pages", 18, 1, "/", [], hub],
  [
    "one machine, and no page of its details, stays",
    18,
    1,
    "/",
    [],
    { isServed: (path: string) => !path.includes("/detailed-view") },
  ],
  [
    "one tank that stands for its generator is led to its details",
    71,
    1,
    "/",
    ["/dg-monitoring/detailed-view/?thing_id=1"],
    {},
    FuelTankDashboard,
  ],
])("who has %s", async (...row) => {
  const [, category, count, pathname, went, around = {}, Dashboard = GeneratorDashboard] = row;
  const things = [thingOf(1, 1, category), thingOf(2, 1, category)].slice(0, count);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const replace = vi.fn<(path: string) => void>();
  await open((own) => (
    <Dashboard
      {...own}
      isServed={() => true}
      {...around}
      location={{ ...own.location, pathname }}
      history={{ ...own.history, replace }}
    />
  ));
  expect(replace.mock.calls.flat()).toEqual(went);
  expect(screen.queryByRole("list", { name: "Machines" }) === null).toBe(went.length > 0);
});
