import { act, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getEventsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now, readIsoTime } from "@/data/time";
import { press } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import type { FleetPointer } from "@/kit/maps/FleetMapGoogle";
import { shortAddressOf } from "@/kit/maps/places";
import { FleetMapView } from "./FleetMapView";
import { VehicleTrackingMapView } from "./VehicleTrackingMapView";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket() {} }));
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/services", () => ({ getServicesList: () => Promise.resolve({}) }));
interface Chart {
  graphData: { series_data: { data: [time: number, value: number | null][] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) =>
    series_data.map(({ data }) => ` [${data.flatMap(([, value]) => value ?? []).join(" ")}]`),
}));
vi.mock("@/kit/maps/places");
/** A star marks a pin that opens a card, with the address of its vehicle, under the mouse. */
interface MapProps {
  mapPointers: FleetPointer[];
  legends?: { name: string }[];
}
vi.mock("@/kit/maps/FleetMapGoogle", () => ({
  FleetMapGoogle: ({ mapPointers, legends = [] }: MapProps) => (
    <output
      data-places={mapPointers.map(({ lat, lng }) => `${lat} ${lng}`).join()}
      title={[
        ...mapPointers.map(({ hoverText, isRunning }) => hoverText + (isRunning ? "*" : "")),
        ...legends.map(({ name }) => name),
      ].join()}
    />
  ),
}));

const readings = {
  fuel: 50,
  fuel_c1: 75,
  ext_fuel_tank_volume: 1500,
  speed: 42,
  vbat: 12.6,
  vbat_percentage: 80,
  es_range: 90,
  lifetime_distance: 5000,
  lat: 18,
  long: 73,
  // Of the trip under way.
  start_time: readIsoTime("2026-03-03T10:30"),
  trip_dist: 90,
  trip_vbat_consumed: 25,
  trip_fuel_consumption: 14,
  fuel_consumption: 0,
};

const vehicle = (id: number, name: string, category: number, mc_st: number): Thing => ({
  id,
  name,
  category,
  status: "online",
  last_data_received_time: readIsoTime("2026-03-03T12:00"),
  thing_details: { capacity: 200, number_of_chambers: 1, capacity_c1: 2000 },
  parameters: Object.entries({ ...readings, mc_st }).map(([key, value]) => ({
    key,
    name: `The ${key}`,
    value,
  })),
  latest_events: {
    tags: {
      "Fuel Filled": { data: { fuel_filled: 20 }, event_time: readIsoTime("2026-03-01T15:00") },
      "Fuel Filled C1": { data: { fuel_filled_c1: 900 }, event_time: readIsoTime("2026-03-02T16:00") },
    },
  },
});

const lastTrip = {
  Id: 9,
  StartDate: "2026-03-03T08:00",
  EndDate: "2026-03-03T10:00",
  Details: {
    aggregate_data: {
      calculated_runhour: { sum: 7200 },
      distance_travelled: { sum: 60 },
      speed: { avg: 31 },
      fuel_consumption: { sum: 9 },
    },
  },
};

beforeEach(() => {
  vi.clearAllMocks();
  socket = new SubscribedSocket();
  vi.useFakeTimers({ toFake: ["Date"], now: readIsoTime("2026-03-03T12:00") * 1000 });
  vi.stubGlobal("innerWidth", 1440);
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [
      vehicle(1, "Van", 67, 1),
      vehicle(2, "Car", 67, 0),
      vehicle(3, "E-Car", 76, 1),
      vehicle(4, "Tanker", 74, 1),
      vehicle(5, "Generator", 18, 1),
      { ...vehicle(6, "Lost", 67, 1), status: "offline" },
    ],
  });
  vi.mocked(shortAddressOf).mockResolvedValue("Mill Road");
  vi.mocked(getEventsList).mockResolvedValue({ response: { status: "success", events: [] } });
  // One day, with a value of its own for each parameter.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: ids, parameters, data_type }) => ({
    status: "success",
    data: ids.map((thing_id) => ({
      thing_id,
      time: readIsoTime("2026-03-02"),
      parameter_values: Object.fromEntries(
        parameters.map((key, place) => [key, data_type === "raw" ? 10 + place : { sum: 3600 * (place + 1) }]),
      ),
    })),
  }));
  vi.mocked(getMissionList).mockImplementation(async ({ thing_list = [] }) => ({
    response: {
      Status: "success",
      Missions: thing_list.map((id) => ({ ...lastTrip, Devices: [String(id)] })),
    },
  }));
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

function textsShown() {
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const texts: string[] = [];
  while (nodes.nextNode()) texts.push(nodes.currentNode.textContent!.trim());
  return texts.filter(Boolean).join(" ");
}

/** All that the page says, and what its charts have asked for. */
async function opened(View: typeof FleetMapView, thing_id: number) {
  const location = { pathname: "/map-view", search: `?thing_id=${thing_id}`, hash: "" };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history: { location } };
  render(<View {...(page as unknown as PageProps)} />);
  for (let turn = 0; turn < 5; turn++) await act(async () => {});
  return {
    texts: textsShown(),
    asked: vi.mocked(getThingsParameterData).mock.calls.map(([, { parameters }]) => parameters.join()),
  };
}

const vehicles = "4 All Vehicles 2 Moving 1 Stopped 1 Not Connected";
const place = "03 Mar 2026, 12:00 Moving Current Location : 18.0000000, 73.0000000";

test.each([
  [
    "a car that stands",
    FleetMapView,
    2,
    [
      `${vehicles} Car Stopped ${place.replace("Moving", "Stopped")}`,
      "Last Trip 03 Mar 2026, 08:00 to 10:00 (02 : 00 Hr) Route",
      "Average Speed 31.00 km/hr Distance 60.00 km The fuel_consumption 9.00 L",
      "Lifetime Total Distance 5000 km Parameters 200L 100.00 L ( 50.00 % )",
      "The vbat 12.60 The speed 42.00 The fuel 50.00",
      "Last Fuel Filled: 20.00 L (Filled on 01 Mar 2026, 15:00 )",
      "Runhour - Fuel Trend last 7 Days Fuel Level [10] Distance vs Fuel Consumption [3600] [7200] Runhour [3]",
    ],
    ["fuel", "distance_travelled,fuel_consumption,calculated_runhour"],
  ],
  [
    "an electric car on its way",
    FleetMapView,
    3,
    [
      `${vehicles} E-Car Moving ${place}`,
      "Current Trip 03 Mar 2026, 10:30 to Ongoing Route",
      "Average Speed 60.00 km/hr Distance 90.00 km Battery Consumed 25.00 %",
      "Lifetime Total Distance 5000 km Parameters + 80% -",
      "The vbat 12.60 The es_range 90.00 The speed 42.00",
      "Trend Analytics last 7 Days Battery Voltage [10] Distance and Runhour [3600] [2]",
    ],
    ["vbat", "distance_travelled,calculated_runhour"],
  ],
  [
    "a tanker on its way",
    VehicleTrackingMapView,
    4,
    [
      `1 All Vehicles 1 Moving 0 Stopped 0 Not Connected Tanker Moving ${place}`,
      "Current Trip 03 Mar 2026, 10:30 to Ongoing Route",
      "Average Speed 60.00 km/hr Distance 90.00 km The fuel_consumption 14.00 L",
      "Vehicle Data Lifetime Total Distance: 5000 km Current Fuel Level: 100.00 L",
      "Show vehicle parameters & trends",
      "External Fuel Tank Total Capacity: 2000.00 L - 1 Chamber(s) Current Volume: 1500.00",
      "Fuel Trend last 7 Days Chamber 1 2000L 1500.00 L ( 75.00 % )",
      "Last Fuel Filled: 900.00 L (Filled on 02 Mar 2026, 16:00 ) Fuel [10]",
    ],
    ["fuel_c1"],
  ],
])(
  "%s: the states of all, its own trip, readings and fills, and its trends",
  async (_, View, id, texts, asked) => {
    expect(await opened(View, id)).toEqual({ texts: texts.join(" "), asked });
    const ofCustomer = { client_id: 5, application_id: 16 };
    for (const [ids, { things }] of vi.mocked(getThingsParameterData).mock.calls)
      expect({ ...ids, things }).toEqual({ ...ofCustomer, things: [id] });
    for (const [query] of vi.mocked(getMissionList).mock.calls)
      expect(query).toMatchObject({ ...ofCustomer, thing_list: [id] });
  },
);

test.each([
  ["a car", FleetMapView, 1],
  ["a tanker", VehicleTrackingMapView, 4],
])("on a phone the way of the trip of %s can be seen", async (_, View, id) => {
  vi.stubGlobal("innerWidth", 390);
  await opened(View, id);
  const isMapInSight = () => document.querySelector(".shows-map") !== null;
  expect(isMapInSight()).toBe(false);
  await press("Trip");
  expect(isMapInSight()).toBe(true);
  const trip = "Average Speed 60.00 km/hr Distance 90.00 km Fuel Consumed 14.00 L";
  expect(textsShown()).toContain(`Current Trip (03 Mar, 10:30 - Now) ${trip} Mill Road`);
});

test("a parked car that drives off is moving, and one that the platform has lost isn't connected", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T12:00") * 1000 });
  const { texts } = await opened(FleetMapView, 2);
  expect(texts).toContain(`${vehicles} Car Stopped`);
  const legend = "Moving,Stopped,Not Connected";
  screen.getByTitle(`Van*,Car,E-Car*,Lost,${legend}`);
  socket.connect();
  // Without that the platform would tell nothing of lost connections.
  expect(socket.sent).toContainEqual({
    name: "subscribe_to_application_events",
    payload: { client_id: 5, application_id: 16 },
  });
  const time = now();
  socket.receive(SocketMessage.newData, { thing_id: 2, time, type: "raw", data: { mc_st: 1, speed: 17 } });
  // The others go on moving, too.
  const data = { mc_st: 1, lat: 18.5, long: 73.2 };
  socket.receive(SocketMessage.newData, { thing_id: 3, time, type: "raw", data });
  const event = { entity_type: "thing", entity_id: 1, tags: ["Offline"], generated_at: time };
  socket.receive(SocketMessage.newEvent, event);
  await act(() => vi.advanceTimersByTimeAsync(6000));
  expect(textsShown()).toContain("4 All Vehicles 2 Moving 0 Stopped 2 Not Connected Car Moving");
  expect(textsShown()).toContain("The speed 17.00");
  const { places } = screen.getByTitle(`Van,Car*,E-Car*,Lost,${legend}`).dataset;
  expect(places).toBe("18 73,18 73,18.5 73.2,18 73");
});

test.each([
  ["vehicles", FleetMapView, "/fleet/map-view", "Van*,E-Car*,Moving", 1, "E-Car*,Moving"],
  ["tanker trucks", VehicleTrackingMapView, "/tanker-truck/map-view", "Tanker*,Moving", 4, "Moving"],
])(
  "a press on 'Moving' above the map of %s leaves those on that map that move, until they stop",
  async (_, View, path, pins, thing_id, left) => {
    vi.useFakeTimers({ now: readIsoTime("2026-03-03T12:00") * 1000 });
    let address = "";
    const Page = (page: PageProps) => {
      address = page.location.pathname + page.location.search;
      return <View {...page} />;
    };
    const customer = { client_id: 5, logged_in_user_client_id: 5, user_preferences: {} };
    render(<PageAt Page={Page} start={path} {...customer} />);
    for (let turn = 0; turn < 5; turn++) await act(async () => {});
    await press("Moving");
    expect(address).toBe(`${path}/?type=running`);
    screen.getByTitle(pins);
    act(() => socket.connect());
    socket.receive(SocketMessage.newData, { thing_id, time: now(), type: "raw", data: { mc_st: 0 } });
    await act(() => vi.advanceTimersByTimeAsync(2000));
    screen.getByTitle(left);
  },
);
