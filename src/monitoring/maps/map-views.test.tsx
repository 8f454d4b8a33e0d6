import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { updateUserPreferences } from "@/data/endpoints/session";
import type { Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { removeStorageItem, setStorageItem } from "@/data/storage";
import { choose, press, textsOf } from "@/kit/fake-user";
import { FleetMapGoogle } from "@/kit/maps/FleetMapGoogle";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { ThingMap } from "@/kit/maps/ThingMap";
import { thingPin } from "@/kit/maps/pictures";
import { askedFor } from "@/monitoring/pieces/asked-for";
import { textOf } from "@/monitoring/pieces/text-of";
import { reading } from "@/monitoring/pieces/sample-reading";
import { phone } from "@/phone";
import { GeneratorMapView } from "./generator/GeneratorMapView";
import { GenericMapView } from "./generic/GenericMapView";
// Here already, so that no test waits for them.
import "../detailed-view";
import "../real-time";
import "./panels/PanelContent";

let socket: SubscribedSocket;
let things: Thing[];
let ofCustomers: Thing[];
/** Each customer has names of its own for the keys. */
const makes: Record<string, string> = { 5: "Acme", 51: "Norval" };
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: () => Promise.resolve({ status: "success", things }),
  getVendorThingsList: () => Promise.resolve({ status: "success", things: ofCustomers }),
  getApplicationThingCategories: () => Promise.resolve({ status: "success", things_categories: [] }),
  // A thing names its make by a key.
  getThingCategoryDetails: async (ids: ClientApplication) => ({
    status: "success",
    thing_category_details: {
      sections: [{ form_items: [{ name: "make", data: [{ value: "3", name: makes[ids.client_id] }] }] }],
    },
  }),
}));
vi.mock("@/data/endpoints/services", () => ({
  getServicesList: vi.fn(() => Promise.resolve({ status: "success", data: [] })),
}));
vi.mock("@/data/endpoints/data", () => ({
  getMissionList: vi.fn(() => Promise.resolve({})),
  getFaultsList: vi.fn(() => Promise.resolve({})),
  getThingsParameterData: vi.fn(),
}));
vi.mock("@/data/endpoints/alerts", () => ({
  getThingAlertRules: () => Promise.resolve({ status: "success" }),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));
vi.mock("../pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));
vi.mock("@/data/endpoints/session", () => ({ updateUserPreferences: vi.fn(() => Promise.resolve({})) }));
// The maps are as they are, but for what draws them.
vi.mock("@/kit/maps/ThingMap", () => ({ ThingMap: vi.fn(() => <div id="map_id" />), wayLook: {} }));
vi.mock("@/kit/maps/FleetMapGoogle", async (original) => {
  const { FleetMapGoogle } = await original<typeof import("@/kit/maps/FleetMapGoogle")>();
  return { FleetMapGoogle: vi.fn(FleetMapGoogle) };
});
vi.mock("@/kit/maps/MapGoogleLive", async (original) => {
  const { MapGoogleLive } = await original<typeof import("@/kit/maps/MapGoogleLive")>();
  return { MapGoogleLive: vi.fn(MapGoogleLive) };
});

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const thingOf = (
  id: number,
  name: string,
  category: number,
  mc_st: number,
  more?: Partial<Thing>,
): Thing => ({
  id,
  name,
  category,
  latitude: 18 + id,
  longitude: 73,
  last_data_received_time: now,
  offline_timeout: 900,
  parameters: [{ key: "mc_st", name: "mc_st", value: mc_st }],
  ...more,
});
const mill = thingOf(1, "Mill", 18, 0, {
  address: "Karjat",
  thing_details: { kva: "125", make: "3", model: "X1" } as Thing["thing_details"],
});
const silent = { last_data_received_time: now - 7200 };

beforeEach(() => {
  socket = new SubscribedSocket();
  vi.useFakeTimers({ now: now * 1000 });
  vi.stubGlobal("innerWidth", 1440);
  // The place service is away.
  vi.stubGlobal("fetch", () => Promise.reject(new TypeError("Failed to fetch")));
});
afterEach(() => {
  vi.resetAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const wait = (seconds: number) => act(async () => void (await vi.advanceTimersByTimeAsync(seconds * 1000)));
async function open(
  View: React.ComponentType<PageProps>,
  more: Partial<PageProps> = {},
  begun = "/map-view",
  query = "",
) {
  const go = vi.fn<(path: string) => void>();
  const pageAt = (search: string, pathname = "/map-view") => {
    const location = { pathname, search, hash: "" };
    return {
      client_id: 5,
      logged_in_user_client_id: 5,
      application_id: 16,
      user_id: 70,
      user_preferences: {},
      location,
      history: { location, replace: go, push: go, name: go },
      getRemoteAccess: () => false,
      isServed: () => true,
      ...more,
    } as unknown as PageProps;
  };
  const { rerender } = render(<View {...pageAt(query, begun)} />);
  await wait(0);
  act(() => socket.connect());
  await wait(1);
  const lead = async (search: string) => {
    rerender(<View {...pageAt(search)} />);
    await wait(0.5);
  };
  return { lead, went: () => go.mock.calls.map(([path]) => path) };
}
const pressPin = async (name: string) => {
  const { mapPointers, onPinClick } = vi.mocked(ThingMap).mock.lastCall![0];
  act(() => onPinClick?.(mapPointers!.find(({ hoverText }) => hoverText === name)!));
  await wait(1);
};
const textsIn = (list: string) =>
  within(screen.getByRole("list", { name: list }))
    .getAllByRole("listitem")
    .map(({ textContent }) => textContent);
/** Names of the listed things, and of the listed machines with the mark of their state. */
const listed = () => textsIn("Things").map((text) => text.split(" ")[0]);
const machines = () =>
  textsIn("Machines").map((text) => /^[A-Za-z ]+(?:Dock|Mill|Pump|Tank \d)/.exec(text)![0]);
const pressTile = (name: string) =>
  fireEvent.click(
    [...document.querySelectorAll("[aria-pressed]")].find(({ textContent }) => textContent.endsWith(name))!,
  );

test("things of any kind: list, pins and counts tell of the same ones, and follow the filter", async () => {
  things = [
    mill,
    thingOf(2, "Truck", 67, 1),
    thingOf(3, "Meter", 86, 0, silent),
    thingOf(4, "Dock", 18, 1, { site_id: 3 }),
  ];
  const { lead } = await open(GenericMapView);
  const map = () => vi.mocked(FleetMapGoogle).mock.lastCall![0];
  expect(listed()).toEqual(["Truck", "Dock", "Meter", "Mill"]);
  expect(textsIn("States").join()).toBe("4 Assets,1 Running,1 Moving,1 Stopped,3 Online,1 Offline");
  expect(map().mapPointers!.map(({ hoverText, lat }) => `${hoverText} ${lat}`)).toEqual([
    "Meter 21",
    "Mill 19",
    "Truck 20",
    "Dock 22",
  ]);

  await lead("?filter=category:18,search:m");
  expect(listed()).toEqual(["Mill"]);
  expect(textsIn("States").join()).toBe("1 Asset,0 Running,1 Stopped,1 Online,0 Offline");
  expect(map().mapPointers).toEqual([
    {
      id: 1,
      lat: 19,
      lng: 73,
      hoverText: "Mill",
      kva: "(125 KVA)",
      isRunning: false,
      icon: expect.stringContaining("%23FF0000"),
    },
  ]);
  const legend = () => map().legends!.map(({ name }) => name);
  expect(legend()).toEqual(["Running/Online", "Stopped", "Offline"]);
  await lead("?filter=site:3");
  expect([listed(), map().mapPointers!.map(({ hoverText }) => hoverText)]).toEqual([["Dock"], ["Dock"]]);
  // The map goes where they are.
  expect(map().centerValue!.lat).toBeCloseTo(22);
  await lead("?filter=status:Offline");
  expect(listed()).toEqual(["Meter"]);
  expect(textsIn("States")[0]).toBe("1 Asset");
  expect(map().mapPointers!.map(({ hoverText }) => hoverText)).toEqual(["Meter"]);
  expect(map().centerValue!.lat).toBeCloseTo(21);
  await lead("?filter=category:86");
  expect(legend()).toEqual(["Online", "Offline"]);
  // What is picked has its pin, whatever the filter.
  await lead("?filter=category:86&thing_id=1");
  expect(map().mapPointers!.map(({ hoverText }) => hoverText)).toEqual(["Meter", "Mill"]);
  // Of a kind that nobody has any more, there is nothing to see or to choose.
  await lead("?filter=category:77");
  expect(textsIn("States").join()).toBe("0 Assets,0 Online,0 Offline");
  expect([screen.queryByRole("list", { name: "Things" }), map().mapPointers]).toEqual([null, []]);
  expect(screen.getByText("No results!")).toBeTruthy();
});

test("the map's list has a sign for each kind, and kind and state are chosen in its drawer", async () => {
  things = [
    { ...mill, thing_category_icon: "dg.svg" },
    thingOf(2, "Truck", 67, 1, { thing_category_icon: "truck.svg" }),
    // It can't be stopped.
    thingOf(3, "Buoy", 84, 0, { thing_category_icon: "buoy.svg" }),
    thingOf(5, "Lost Buoy", 84, 0, { thing_category_icon: "buoy.svg", ...silent }),
    // It has never sent anything.
    thingOf(4, "New Mill", 18, 0, { thing_category_icon: "dg.svg", last_data_received_time: 0 }),
  ];
  const { went } = await open(GenericMapView);
  const signs = [...document.querySelectorAll("[aria-label=Things] img")].map((sign) =>
    sign.getAttribute("src"),
  );
  expect(textsIn("Things").map((text, place) => `${signs[place]} ${text}`)).toEqual([
    "truck.svg Truck Moving10 Mar 2026, 10:00Moving",
    "dg.svg Mill Stopped10 Mar 2026, 10:00Stopped",
    "buoy.svg Buoy Online10 Mar 2026, 10:00",
    "buoy.svg Lost Buoy Not Connected10 Mar 2026, 08:00Offline",
    "dg.svg New Mill Not ConnectedNo data receivedOffline",
  ]);
  await press("More filters");
  await choose("Thing Type", "DG Set");
  await choose("Thing Status", "Stopped");
  await press("Apply");
  expect(went()).toEqual(["/map-view?filter=category:18,status:Stopped"]);
  // Another kind has states of its own: the chosen one goes.
  await press("More filters");
  await choose("Thing Type", "DG Set");
  await choose("Thing Status", "Stopped");
  await choose("Thing Type", "All Assets");
  await press("Apply");
  expect(went().at(-1)).toBe("/map-view");
});

test.each([
  ["has several sites chooses among them, too", CustomerSpecificIds.multiSiteClient, ["Select Site"]],
  ["has one site has no such choice", 5, []],
])("a customer who %s", async (_name, client_id, more) => {
  things = [mill];
  await open(GenericMapView, { client_id, logged_in_user_client_id: client_id });
  await press("More filters");
  expect([...document.querySelectorAll(".gnrc-field-body input")].map(({ ariaLabel }) => ariaLabel)).toEqual([
    ...more,
    "Thing Type",
    "Thing Status",
  ]);
});

test("who begins with the map is led to its own address, and finds the things there", async () => {
  things = [mill];
  const { lead, went } = await open(GenericMapView, {}, "/");
  expect(went()).toEqual(["/map-view"]);
  // Letters that were typed before it is there would be lost.
  expect(screen.queryByPlaceholderText("Search Assets")).toBeNull();
  await lead("");
  expect(listed()).toEqual(["Mill"]);
  // A notification names the thing that it is about.
  cleanup();
  const named = await open(GenericMapView, {}, "/", "?thing_id=1");
  expect(named.went()).toEqual(["/map-view?thing_id=1"]);
  await named.lead("?thing_id=1");
  expect(screen.getByRole("region", { name: "Mill" })).toBeTruthy();
});

test("who comes back to the map finds his search at work in the list and on the map", async () => {
  things = [mill, thingOf(2, "Dock", 18, 1)];
  await open(GenericMapView, {}, "/map-view", "?filter=search:do");
  expect(listed()).toEqual(["Dock"]);
  const { mapPointers } = vi.mocked(FleetMapGoogle).mock.lastCall![0];
  expect(mapPointers!.map(({ hoverText }) => hoverText)).toEqual(["Dock"]);
  expect(screen.getByPlaceholderText<HTMLInputElement>("Search Assets").value).toBe("do");
});

test("air-quality stations of the brand tell their newest index, once it can be had", async () => {
  const parameters = ["aqi", "pm10"].map((key) => ({ key, name: key }));
  things = [thingOf(1, "Park", 22, 0, { parameters }), thingOf(2, "Quay", 22, 0, { parameters })];
  const hours = [0, 3600].flatMap((back) =>
    [1, 2].map((thing_id) => ({
      thing_id,
      time: now - back,
      parameter_values: { aqi: { value: back ? 310 : thing_id * 45 } },
    })),
  );
  const answer = (rows: { thing_id: number }[]) =>
    vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: asked }) => {
      const data = rows.filter(({ thing_id }) => asked.includes(thing_id));
      return { status: "success", data } as never;
    });
  answer(hours).mockRejectedValueOnce(new Error("Failed to fetch"));
  await open(GenericMapView, { vendor_id: 1819 });
  const told = () => textsIn("Things").map((text) => /(?:NA|\d+) AQI.*/.exec(text)?.[0]);
  expect([listed(), told()]).toEqual([
    ["Park", "Quay"],
    ["NA AQI", "NA AQI"],
  ]);
  screen.getByText("The AQI could not be loaded.");
  fireEvent.click(screen.getByRole("button", { name: "Try again" }));
  await wait(1);
  expect(told()).toEqual(["45 AQIGood", "90 AQISatisfactory"]);
  expect(screen.queryByText("The AQI could not be loaded.")).toBeNull();
  const [ids] = vi.mocked(getThingsParameterData).mock.lastCall!;
  expect(ids).toEqual({ client_id: 5, application_id: 16 });
  // Their pins have the colours of the bands.
  const colours = () =>
    vi
      .mocked(FleetMapGoogle)
      .mock.lastCall![0].mapPointers!.map(({ icon }) => /%23([0-9a-f]{6})/i.exec(icon!)![1]);
  expect(colours()).toEqual(["00B050", "92D050"]);
  const legend = vi.mocked(FleetMapGoogle).mock.lastCall![0].legends!.map(({ name }) => name);
  expect(legend).toEqual(expect.arrayContaining(["Good", "Very Poor", "Offline"]));
  const next = { thing_id: 1, time: now + 300, parameter_values: { aqi: { value: 320 } } };
  // An index of 0 is none.
  answer([...hours, next, { ...next, thing_id: 2, parameter_values: { aqi: { value: 0 } } }]);
  await wait(300);
  expect(told()).toEqual(["320 AQIVery Poor", undefined]);
  expect(colours()[0]).toBe("FF0000");
});

test.each([
  ["on a desk, stations without a place are left to the other views", 1440, ["Mill"]],
  ["on a phone they are listed, too: it has no other list", 390, ["Mill", "Park"]],
])("%s", async (_name, width, names) => {
  vi.stubGlobal("innerWidth", width);
  things = [mill, thingOf(2, "Park", 22, 0)];
  await open(GenericMapView);
  expect(listed().sort()).toEqual(names);
});

test("a press in the list opens the panel, whose header says what the thing is and leads to its pages", async () => {
  things = [mill, thingOf(2, "Tank", 71, 0)];
  const { lead, went } = await open(GenericMapView);
  await lead("?filter=category:18");
  screen.getByText("Mill").click();
  await wait(1);
  const panel = within(screen.getByRole("region", { name: "Mill" }));
  expect(panel.getByRole("banner").textContent).toBe(
    "DG SetMillStopped10 Mar 2026, 10:00 Stopped Detailed View Analog View" +
      "Make: AcmeModel: X1125 kvaCurrent location: KarjatOpen in maps",
  );
  for (const name of ["Detailed View", "Analog View"]) panel.getByRole("button", { name }).click();
  expect(went()).toEqual([
    "/map-view?filter=category:18&thing_id=1",
    "/detailed-view?from=map?filter=category:18&thing_id=1",
    "/real-time?from=map?filter=category:18&thing_id=1",
  ]);
  // A tank has no dials.
  await press("Close");
  await lead("");
  await press("Tank");
  const ways = () =>
    within(screen.getByRole("region", { name: "Tank" })).getAllByRole("button", { name: /View$/ });
  expect(ways().map(({ textContent }) => textContent.trim())).toEqual(["Detailed View"]);
  // Its trends can be enlarged.
  expect(screen.getByLabelText("Enlarge the trends")).toBeTruthy();
});

test("on a phone, details and dials stand on tabs below the one header, and lead nowhere else", async () => {
  vi.stubGlobal("innerWidth", 390);
  const parameters = [
    { ...reading("temperature", "Temperature", 4, "°C"), allowed_visualizations: ["raw"] },
    { ...reading("humidity", "Humidity", 80, "%"), allowed_visualizations: ["raw"] },
  ] as Thing["parameters"];
  things = [mill, thingOf(2, "Store", 45, 0, { parameters }), thingOf(3, "Tank", 71, 0)];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  const { went } = await open(GenericMapView);
  await press("Store");
  const panel = () => textOf(document.querySelector(".map-panel:not([hidden])")!);
  const told = async (name: string) => {
    await press(name);
    await act(() => vi.dynamicImportSettled());
    await wait(1);
    return panel();
  };
  expect(await told("Overview")).toBe("Temperature 4.00 °C Humidity 80.00 %");
  const readings = "Parameters Temperature (°C) 4.00 Humidity (%) 80.00";
  const trend = "Last 24 hrs Today Yesterday Last 7 days Custom Average NA Minimum NA Maximum NA";
  expect(await told("Analytics")).toBe(
    `Select Parameter Temperature (°C) ${readings} Temperature (°C) Realtime Value 4.00 °C ${trend}`,
  );
  expect(await told("80.00")).toBe(
    `Select Parameter Humidity (%) ${readings} Humidity (%) Realtime Value 80.00 % ${trend}`,
  );
  expect(await told("Analog View")).toBe("4.00 Temperature 80.00 Humidity");
  // Each tab goes on with what the thing says.
  const data = { temperature: 5, humidity: 82 };
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now + 60, type: "raw", data });
  await wait(1);
  expect(panel()).toBe("5.00 Temperature 82.00 Humidity");
  fireEvent.click(screen.getByText("Overview"));
  expect(panel()).toBe("Temperature 5.00 °C Humidity 82.00 %");
  expect(went()).toEqual(["/map-view?thing_id=2"]);
  // A tank has no dials.
  await press("Close");
  await press("Tank");
  expect(textsOf("[role=tab]")).toEqual(["Overview", "Analytics"]);
});

test("on a phone, the panel of a pollution station holds its details already, and needs no tabs", async () => {
  vi.stubGlobal("innerWidth", 390);
  things = [mill, thingOf(2, "Chimney", 21, 0)];
  await open(GenericMapView);
  await press("Mill");
  expect(textsOf("[role=tab]")).toEqual(["Overview", "Analytics", "Analog View"]);
  await press("Close");
  await press("Chimney");
  expect([screen.getByRole("region", { name: "Chimney" }) !== null, textsOf("[role=tab]")]).toEqual([
    true,
    [],
  ]);
});

test("a press on the pin of a vehicle under way opens its panel, where it is moving, too", async () => {
  vi.stubGlobal("fetch", async (address: string) => {
    const street = address.includes("lat=20.5") ? "Dock Road" : "Mill Lane";
    const address_components = [street, "Old Town", "Pune", "India"].map((long_name) => ({
      long_name,
      types: ["route"],
    }));
    return Response.json({ results: [{ address_components }] });
  });
  const parameters = [reading("mc_st", "", 1), reading("lat", "", 20), reading("long", "", 73)];
  things = [mill, thingOf(2, "Truck", 67, 1, { address: "Where it was set up", parameters })];
  await open(GenericMapView);
  await pressPin("Truck");
  const header = () => screen.getAllByRole("banner")[0]!.textContent;
  expect(header()).toContain("TruckMoving10 Mar 2026, 10:00 Moving");
  expect(header()).toContain("Current location: Mill Lane, Old Town, PuneOpen in maps");
  // What it says is there at once; the others' values wait for a minute.
  const message = { thing_id: 2, time: now + 60, type: "raw", data: { mc_st: 1, lat: 20.5 } };
  socket.receive(SocketMessage.newData, message);
  socket.receive(SocketMessage.newData, { ...message, thing_id: 1, data: { mc_st: 0 } });
  await wait(1);
  expect(header()).toContain("10:01");
  expect(header()).toContain("Current location: Dock Road, Old Town, Pune");
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await press("Open in maps");
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=20\.5,73$/)]]);
  // The platform gives it up before its own time is over.
  const event = { entity_type: "thing", entity_id: 2, tags: ["Offline"], generated_at: now + 61 };
  socket.receive(SocketMessage.newEvent, event);
  await wait(1);
  expect(header()).toContain("TruckNot Connected10 Mar 2026, 10:01 Offline");
  await wait(60);
  await press("Close");
  expect(textsIn("Things")).toEqual([
    "Mill Stopped10 Mar 2026, 10:01Stopped",
    "Truck Not Connected10 Mar 2026, 10:01Offline",
  ]);
  expect(textsIn("States").join()).toBe("2 Assets,0 Running,0 Moving,1 Stopped,1 Online,1 Offline");
});

test.each([
  ["a truck among all things", GenericMapView, FleetMapGoogle, 67, "mc_st"],
  ["a generator on a lorry", GeneratorMapView, MapGoogleLive, 18, "is_moving"],
])(
  "the map stays with %s for as long as that moves, and its pin goes where it is",
  async (_name, View, Map, category, state) => {
    const parameters = [reading("mc_st", "", 1), reading("lat", "", 20), reading("long", "", 73)];
    things = [mill, thingOf(2, "Truck", category, 1, { parameters })];
    const { lead } = await open(View);
    await lead("?thing_id=2");
    /** Of the map, and of the pin. */
    const placesAfter = async (minute: number, moves: number, lat: number) => {
      const data = { mc_st: 1, [state]: moves, lat, long: 73 };
      socket.receive(SocketMessage.newData, { thing_id: 2, time: now + 60 * minute, type: "raw", data });
      await wait(61);
      const { centerValue, mapPointers } = vi.mocked(Map).mock.lastCall![0];
      return [centerValue?.lat, mapPointers!.find(({ id }) => id === 2)!.lat];
    };
    expect(await placesAfter(1, 1, 20.5)).toEqual([20.5, 20.5]);
    expect(await placesAfter(2, 1, 20.6)).toEqual([20.6, 20.6]);
    expect(await placesAfter(3, 0, 20.7)).toEqual([20.6, 20.7]);
  },
);

test("the choice of clusters is kept for the user", async () => {
  things = [mill];
  const updateCurrentUserPreference = vi.fn<() => void>();
  const currentUserPreferences = { timezone: "Asia/Kolkata" };
  await open(GenericMapView, { updateCurrentUserPreference, currentUserPreferences });
  const isGrouped = () => {
    const isOn = screen.getByRole("switch", { name: /Cluster View/ }).ariaChecked === "true";
    expect(vi.mocked(FleetMapGoogle).mock.lastCall![0].isGrouped).toBe(isOn);
    return isOn;
  };
  expect(isGrouped()).toBe(false);
  // It holds for this visit, also if the platform doesn't keep it.
  vi.mocked(updateUserPreferences).mockRejectedValueOnce("Unable to load data!");
  fireEvent.click(screen.getByRole("switch", { name: /Cluster View/ }));
  await wait(1);
  expect(isGrouped()).toBe(true);
  expect(updateUserPreferences).toHaveBeenCalledWith(
    { user_id: 70, client_id: 5, application_id: 16 },
    { map_cluster_view: true },
  );
  const after = { ...currentUserPreferences, map_cluster_view: true };
  expect(updateCurrentUserPreference).toHaveBeenCalledWith(after);
  // On the next page, and after the next sign-in.
  for (const known of [{}, { user_preferences: after }]) {
    cleanup();
    await open(GenericMapView, { currentUserPreferences: after, ...known });
    expect(isGrouped()).toBe(true);
  }
  // A partner who looks at a customer's map has it kept among its own preferences.
  const hub = { dg_in_iot_mode: true, thing_type: 18, ownPlace: { client_id: 1100, application_id: 17 } };
  cleanup();
  await open(GenericMapView, hub);
  for (const map_cluster_view of [true, false]) {
    fireEvent.click(screen.getByRole("switch", { name: /Cluster View/ }));
    expect(isGrouped()).toBe(map_cluster_view);
    expect(updateUserPreferences).toHaveBeenLastCalledWith(
      { user_id: 70, client_id: 1100, application_id: 17 },
      { map_cluster_view },
    );
  }
});

test("generators: a card above the map leads from an open machine to its own machines, in the list as on the map", async () => {
  things = [mill, thingOf(2, "Dock", 18, 1), thingOf(3, "Pump", 18, 1, silent)];
  const isServed = (path: string) => !path.includes("real-time");
  const { lead, went } = await open(GeneratorMapView, { isServed });
  const map = () => vi.mocked(MapGoogleLive).mock.lastCall![0];
  const cards = () => screen.getAllByRole("button", { pressed: false }).map(({ textContent }) => textContent);
  expect(cards()).toEqual(["1Running", "1Stopped", "1Not Connected"]);
  screen.getByRole("button", { name: "List View" }).click();
  await wait(0.5);
  expect(machines()).toEqual(["RunningDock", "StoppedMill", "Not ConnectedPump"]);

  await pressPin("Mill");
  expect(screen.getByRole("heading", { name: /^Stopped ?Mill/ })).toBeTruthy();
  await press("Close");
  expect(textsIn("Machines")).toHaveLength(3);
  screen.getByText("Dock").click();
  await wait(0.5);
  expect(screen.queryByRole("list", { name: "Machines" })).toBeNull();
  // Its card leads to the pages that the user has.
  const ways = within(screen.getByRole("navigation", { name: "Pages of this machine" }));
  expect(ways.getAllByRole("button").map(({ ariaLabel }) => ariaLabel)).toEqual(["Detailed View", "Reports"]);
  await press("Detailed View");
  expect(went().at(-1)).toBe("/detailed-view?thing_id=2");
  pressTile("Stopped");
  expect(went().at(-1)).toBe("/map-view/?type=switch_off");
  await lead("?type=switch_off");
  expect(machines()).toEqual(["StoppedMill"]);
  expect(map().centerValue!.lat).toBeCloseTo(19);
  expect(cards()).toEqual(["3All Things", "1Running", "1Not Connected"]);
  // Once more is no step for Back.
  const steps = went().length;
  pressTile("Stopped");
  expect(went()).toHaveLength(steps);
  expect(map().mapPointers).toMatchObject([
    { id: 1, lat: 19, lng: 73, hoverText: "Mill", kva: "(125 KVA)", icon: thingPin(18, "stopped") },
  ]);
  expect(map().legends!.map(({ name }) => name)).toEqual(["Stopped", "Moving"]);
  // A machine that starts leaves the stopped ones at once.
  const start = { thing_id: 1, time: now + 60, type: "raw", data: { mc_st: 1 } };
  socket.receive(SocketMessage.newData, start);
  await wait(1);
  expect(cards()).toEqual(["3All Things", "2Running", "1Not Connected"]);
  expect([screen.queryByRole("list", { name: "Machines" }), map().mapPointers]).toEqual([null, []]);
});

test.each([GenericMapView, GeneratorMapView])("a customer who has nothing yet is told so", async (View) => {
  things = [];
  await open(View);
  expect(screen.getByText("No Thing Found")).toBeTruthy();
});

test("the map of generators is that of the customer who is signed in, whatever the page is about", async () => {
  setStorageItem("Client-Id", "77");
  things = [mill];
  await open(GeneratorMapView);
  removeStorageItem("Client-Id");
  expect(socket.sent.map(({ payload }) => payload)).toContainEqual({ client_id: 77, application_id: 16 });
});

test("a generator that is driven about is listed as moving, and its card leaves its way on the map", async () => {
  things = [mill, thingOf(2, "Lorry", 18, 0)];
  const data = [18.1, 18.4].map((lat, minute) => ({
    thing_id: 2,
    time: now - 600 + 60 * minute,
    parameter_values: { lat, long: 73 },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  await open(GeneratorMapView);
  const moves = { mc_st: 0, is_moving: 1, moving_start_time: now - 600, lat: 18.4, long: 73 };
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now, type: "raw", data: moves });
  await wait(61);
  await press("List View");
  const lorry = within(screen.getByText("Lorry").closest("li")!);
  expect(screen.getAllByLabelText("Moving")).toEqual([lorry.getByLabelText("Moving")]);
  await pressPin("Lorry");
  const way = () => vi.mocked(ThingMap).mock.lastCall![0].path?.points.map(({ lat }) => lat);
  expect(way()).toEqual([18.1, 18.4]);
  await press("Close");
  expect(way()).toBeUndefined();
});

test("a fuel tank among generators doesn't run: it is connected, until the platform says otherwise", async () => {
  const tankOf = (id: number, status: "online" | "offline") => thingOf(id, `Tank ${id}`, 71, 0, { status });
  things = [mill, tankOf(2, "online"), tankOf(3, "offline")];
  await open(GeneratorMapView);
  screen.getByRole("button", { name: "List View" }).click();
  await wait(0.5);
  expect(machines()).toEqual(["StoppedMill", "ConnectedTank 2", "Not ConnectedTank 3"]);
  const event = { entity_type: "thing", entity_id: 2, tags: ["Offline"], generated_at: now + 1 };
  socket.receive(SocketMessage.newEvent, event);
  await wait(1);
  expect(machines()).toEqual(["StoppedMill", "Not ConnectedTank 2", "Not ConnectedTank 3"]);
  // Of what happened without a network, the renewed list tells.
  socket.drop();
  things = [mill, tankOf(2, "online"), tankOf(3, "online")];
  act(() => socket.connect());
  await wait(1);
  expect(machines()).toEqual(["StoppedMill", "ConnectedTank 2", "ConnectedTank 3"]);
});

test.each([
  ["start", true, false, "DG Status: Stopped", 1440],
  ["start", true, false, "DG Status: Stopped", 390],
  ["lock", false, true, "DG Status: Unlocked", 1440],
])("who may only %s machines has that switch in list and panel", async (...row) => {
  const [, mayStart, mayLock, name, width] = row;
  vi.stubGlobal("innerWidth", width);
  const thing_details = { is_start_stop_control_enabled: "enable", is_lock_unlock_control_enabled: "enable" };
  things = [
    { ...mill, thing_details },
    // Nobody switches a machine that is not connected.
    thingOf(2, "Pump", 18, 1, { ...silent, thing_details }),
  ];
  await open(GenericMapView, { getRemoteAccess: () => mayStart, getRemoteLockAccess: () => mayLock });
  const switches = (place: HTMLElement) =>
    within(place)
      .queryAllByRole("switch")
      .map((one) => one.getAttribute("aria-label"));
  expect(switches(screen.getByRole("list", { name: "Things" }))).toEqual([name]);
  screen.getByText("Mill").click();
  await wait(1);
  expect(switches(screen.getByRole("banner"))).toEqual([name]);
  await press("Close");
  await press("Pump");
  expect(switches(screen.getByRole("banner"))).toEqual([]);
});

const lockable: Thing = {
  ...mill,
  customer_id: 51,
  thing_details: {
    ...mill.thing_details,
    is_lock_unlock_control_enabled: "enable",
    operation_mode: "manual",
  },
  commands: { dg_lock: { status: "allowed" } },
};
/** Locks the only machine that can be, and says what the platform gets. */
async function lock() {
  const ask = vi.fn(() => new Promise(() => {}));
  Object.assign(socket, { ask });
  await press("DG Status: Unlocked");
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  await press("Apply Changes");
  return ask.mock.calls;
}
const commandOfOwner = {
  command: "dg_lock",
  password: "secret",
  thing_id: 1,
  client_id: 51,
  application_id: 16,
};

test.each([
  ["list", [], [], []],
  ["panel", ["Make: NorvalModel: X1125 kva"], ["51,16"], [51]],
])(
  "a partner searches the machines of all customers, and locks one from its %s under its own",
  async (place, details, runsAskedFor, maintenanceAskedFor) => {
    ofCustomers = [lockable];
    const hub = { dg_in_iot_mode: true, thing_type: 18, fetch_vendor_list: true };
    const { went } = await open(GenericMapView, { ...hub, getRemoteLockAccess: () => true });
    fireEvent.change(screen.getByPlaceholderText("Search Assets"), { target: { value: "mi" } });
    await wait(1);
    expect(went()).toEqual(["/iot-platform/dg-monitoring/map-view?filter=search:mi"]);
    if (place === "panel") await press("Mill");
    // What a panel tells is asked for under that customer, too.
    expect(textsOf(".map-panel-details")).toEqual(details);
    expect(askedFor(getMissionList)).toEqual(runsAskedFor);
    const customers = vi.mocked(getServicesList).mock.calls.map(([client_id]) => client_id);
    expect(customers).toEqual(maintenanceAskedFor);
    expect(await lock()).toEqual([["trigger_thing_command", commandOfOwner]]);
  },
);

test("a partner's map of generators locks each under its own customer, leads to its dials, and keeps whom it shows", async () => {
  ofCustomers = [lockable, { ...thingOf(2, "Dock", 18, 1), customer_id: 52 }];
  const openWindow = vi.fn<(path: string) => void>();
  vi.stubGlobal("open", openWindow);
  const hub = { dg_in_iot_mode: true, thing_type: 18, fetch_vendor_list: true };
  const { lead, went } = await open(GeneratorMapView, { ...hub, getRemoteLockAccess: () => true });
  await lead("?thing_type=18&client_id=5");
  screen.getByRole("button", { name: "List View" }).click();
  await wait(0.5);
  expect(await lock()).toEqual([["trigger_thing_command", commandOfOwner]]);
  for (const dials of screen.getAllByLabelText("Go to real time")) fireEvent.click(dials);
  pressTile("Running");
  const hubOf = (client_id: number) => `?thing_type=18&client_id=${client_id}&end_iot_views=1`;
  expect([...openWindow.mock.calls.map(([path]) => path), went().at(-1)]).toEqual([
    `#/iot-platform/dg-monitoring/real-time?thing_id=2${hubOf(52)}`,
    `#/iot-platform/dg-monitoring/real-time?thing_id=1${hubOf(51)}`,
    `/iot-platform/dg-monitoring/map-view${hubOf(5)}&type=running`,
  ]);
  // Another tile replaces the state in the address.
  await lead(`${hubOf(5)}&type=running`);
  pressTile("Stopped");
  expect(went().at(-1)).toBe(`/iot-platform/dg-monitoring/map-view${hubOf(5)}&type=switch_off`);
  // What a card asks for, it asks for under that customer, too.
  await press("Dock");
  expect(screen.getByRole("heading", { name: /Dock/ })).toBeTruthy();
  expect(askedFor(getMissionList, getFaultsList)).toEqual(["52,16"]);
  expect(vi.mocked(getServicesList).mock.calls).toEqual([[52, { type: "maintenance" }]]);
});

test.each([
  ["all things", GenericMapView, FleetMapGoogle],
  ["generators", GeneratorMapView, MapGoogleLive],
])(
  "on a partner's map of %s are the machines in the state that is chosen around it",
  async (_name, View, Map) => {
    things = [
      { ...mill, functional_status: "working" },
      { ...thingOf(2, "Dock", 18, 1), functional_status: "broken" },
    ] as Thing[];
    const hub = { dg_in_iot_mode: true, thing_type: 18, functional_status: "broken" };
    await open(View, hub);
    expect(vi.mocked(Map).mock.lastCall![0].mapPointers!.map(({ hoverText }) => hoverText)).toEqual(["Dock"]);
  },
);
