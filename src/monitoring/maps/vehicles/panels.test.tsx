import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import type { LatestRow } from "@/data/live";
import type { Mission, Thing } from "@/data/records";
import { CatchUp } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, toIsoTime } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { watchBack } from "@/kit/controls/covers";
import { choose, press, textsOf } from "@/kit/fake-user";
import { askedFor } from "@/monitoring/pieces/asked-for";
import { reading } from "@/monitoring/pieces/sample-reading";
import { linesOf, textOf } from "@/monitoring/pieces/text-of";
import type { LiveListener } from "../../live-things/options";
import { PlaceBesideMap } from "../BesideMap";
import { PanelContent } from "../panels/PanelContent";
import type { MapPanelProps } from "../panel-props";
import { FleetPanel } from "./FleetPanel";
import { TankerPanel } from "./TankerPanel";
import { inFleet, type VehiclePanelProps } from "./options";
import { BatteryLevelIcon } from "./pictures";
import { TankLevel } from "./TankLevel";

vi.mock("@/data/endpoints/data");
/** Says what it draws: "Distance 40, Fuel Consumption 5". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const series = graphData.series_data as { name: string; data: [number, number | null][] }[];
    const texts = series.map(
      ({ name, data }) => `${name} ${data.flatMap(([, value]) => value ?? []).join()}`,
    );
    return <output>{texts.join(", ")}</output>;
  },
}));
vi.mock("@/kit/maps/places", () => ({
  shortAddressOf: ({ lat }: { lat: number }) => Promise.resolve(`Street ${lat}, Town, Land`),
}));

const tripOf = (Id: number, start: number, distance: number): Mission => ({
  Id,
  StartDate: toIsoTime(start),
  EndDate: toIsoTime(start + 600),
  Devices: ["7"],
  Details: { aggregate_data: { distance_travelled: { sum: distance }, vbat_consumed: { sum: 4 } } },
});
const answerTrips = (...Missions: Mission[]) =>
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "Success", Missions } });
const queries = () => vi.mocked(getThingsParameterData).mock.calls.map(([, query]) => query);
const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));

/** The connection is back: each part asks for what it has missed, and again after a second if that fails. */
const reconnect = async (listeners: Iterable<LiveListener>) => {
  for (const { onCatchUp } of listeners) void new CatchUp().ask(() => onCatchUp?.());
  await pass(0);
};

async function pick(
  first: Partial<VehiclePanelProps>,
  category = 67,
  Panel: React.ComponentType<VehiclePanelProps> = FleetPanel,
) {
  const thing: Thing = { id: 7, name: "Truck", category, parameters: [{ key: "speed", name: "Speed" }] };
  const data = { trip_dist: 90, trip_fuel_consumption: 8, start_time: now() - 5400 };
  const row: LatestRow = { thing_id: 7, time: now(), data, OnOffStatus: "1" };
  const listeners = new Set<LiveListener>();
  const listen = (listener: LiveListener) => (listeners.add(listener), () => listeners.delete(listener));
  const onWay = vi.fn<MapPanelProps["onWay"]>();
  const props = {
    page: { client_id: 1, application_id: 16, user_preferences: {} },
    digest: { param_data: [] },
    socket: new FakeSocket().asPlatformSocket,
    live: { listen },
    thing,
    row,
    onWay,
    ...first,
  } as unknown as VehiclePanelProps;
  const panel = (changes?: Partial<VehiclePanelProps>) => (
    <PlaceBesideMap value={document.body}>
      <Panel {...props} {...changes} />
    </PlaceBesideMap>
  );
  const { rerender, unmount } = render(panel());
  await pass(0);
  const change = (changes: Partial<VehiclePanelProps>) => act(async () => rerender(panel(changes)));
  return { change, unmount, listeners, onWay };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  answerTrips(tripOf(1, now() - 9000, 12));
  const data = [1, 2].map((lat) => ({
    thing_id: 7,
    time: now() - 100 + lat,
    parameter_values: { lat, long: -70 },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
});
afterEach(() => {
  vi.useRealTimers();
  // Whatever a panel asks for, it asks for in the name of its customer.
  const others = askedFor(getMissionList, getThingsParameterData).filter((ids) => ids !== "1,16");
  if (others.length > 0) throw new Error(`Asked in the name of ${others.join(" and ")}`);
});

test("a stop brings the finished trip once, 90 seconds later; a lost connection is no stop", async () => {
  const { change } = await pick({ status: "1" });
  expect(screen.getByRole("region", { name: "Current Trip" }).textContent).toMatch(
    /to Ongoing.*60\.00 km\/hr/,
  );
  await change({ status: "2" });
  await pass(100_000);
  expect(getMissionList).toHaveBeenCalledTimes(1);

  answerTrips(tripOf(1, now() - 9000, 12), tripOf(2, now() - 5400, 91));
  await change({ status: "0" });
  expect(screen.getByText("Fetching last trip data ...")).toBeTruthy();
  await change({ status: "1" });
  expect(screen.getByRole("region", { name: "Current Trip" }).textContent).toContain("90.00 km");
  await change({ status: "0" });
  await press("Route");
  const drawer = screen.getByRole("region", { name: "Trips of Truck" });
  expect(drawer.textContent).toContain("Fetching last trip data ...");
  await pass(90_000);
  expect(drawer.textContent).toMatch(/^Last Trip.*91\.00 km/);
  await change({ status: "0" });
  await pass(200_000);
  expect(getMissionList).toHaveBeenCalledTimes(2);
});

test("a vehicle that stands for a moment and sets off again is on another trip, which has its own start, speed and way", async () => {
  vi.setSystemTime(Date.parse("2026-03-10T15:00:00Z"));
  const { change } = await pick({ status: "1" });
  const current = () => textOf(screen.getByRole("region", { name: "Current Trip" }));
  expect(current()).toBe(
    "Current Trip 10 Mar 2026, 13:30 to Ongoing Route " +
      "Average Speed 60.00 km/hr Distance 90.00 km Fuel Consumed 8.00 L",
  );
  await change({ status: "0" });
  await pass(60_000);
  const start_time = now();
  await change({ status: "1" });
  await pass(600_000);
  const data = { start_time, trip_dist: 4, trip_fuel_consumption: 0.5 };
  await change({ status: "1", row: { thing_id: 7, time: now(), data, OnOffStatus: "1" } });
  expect(current()).toBe(
    "Current Trip 10 Mar 2026, 15:01 to Ongoing Route " +
      "Average Speed 24.00 km/hr Distance 4.00 km Fuel Consumed 0.50 L",
  );
  await press("Route");
  expect(queries().at(-1)).toMatchObject({ from_time: start_time, upto_time: now(), things: [7] });
  // Ten minutes later it has come further.
  const later = { start_time, trip_dist: 10, trip_fuel_consumption: 1.25 };
  await change({ status: "1", row: { thing_id: 7, time: now() + 600, data: later, OnOffStatus: "1" } });
  const figures = "Average Speed 30.00 km/hr Distance 10.00 km Fuel Consumed 1.25 L";
  expect(current()).toContain(figures);
  expect(textOf(screen.getByRole("region", { name: "Trips of Truck" }))).toContain(figures);
});

test("a chosen trip stays when its vehicle stops, and the last one is asked for until it has ended", async () => {
  const older = tripOf(1, now() - 9000, 12);
  const open = { ...tripOf(2, now() - 5400, 91), EndDate: "NA" };
  answerTrips(open, older);
  const { change } = await pick({ status: "1" });
  fireEvent.click(screen.getByRole("button", { name: "Route" }));
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Trip" }));
  await pass(0);
  fireEvent.click(screen.getByTitle(/^Last Trip/));
  const drawer = screen.getByRole("region", { name: "Trips of Truck" });
  expect(drawer.textContent).toContain("12.00 km");
  await change({ status: "0" });
  await pass(90_000);
  expect(drawer.textContent).toMatch(/^Trip 1.*12\.00 km/);
  answerTrips(tripOf(2, now() - 5400, 92), older);
  await pass(90_000);
  expect(drawer.textContent).toMatch(/^Trip 1.*12\.00 km/);
  expect(screen.getByRole("region", { name: "Last Trip" }).textContent).toContain("92.00 km");
  await pass(200_000);
  expect(getMissionList).toHaveBeenCalledTimes(3);
});

test("a vehicle that stands is on no trip, also where the platform still holds its last one open", async () => {
  answerTrips({ ...tripOf(2, now() - 5400, 91), EndDate: "NA" }, tripOf(1, now() - 9000, 12));
  await pick({ status: "0" });
  await press("Route");
  expect(screen.getByRole("region", { name: "Trips of Truck" }).textContent).toMatch(/^Last Trip/);
});

test.each([
  ["opens", "overview", 1],
  ["doesn't cover another tab of the sheet", "analytics", 0],
])("on a phone the trip of a vehicle that has stopped %s", async (_name, tab, drawers) => {
  watchBack();
  const { change } = await pick({ status: "1", isNarrow: true, tab });
  await change({ status: "0" });
  await pass(90_000);
  const opened = () => screen.queryAllByRole("region", { name: "Trips of Truck" });
  expect(opened()).toHaveLength(drawers);
  // Back closes the trips alone: the vehicle's panel stays.
  fireEvent(window, new MessageEvent("message", { data: { type: "back" } }));
  await pass(0);
  expect([opened().length, screen.queryAllByRole("region", { name: "Last Trip" }).length]).toEqual([0, 1]);
});

test("each trip has its own figures and its own way, and who opens the trips again begins with the newest", async () => {
  answerTrips(tripOf(2, now() - 9000, 12), tripOf(3, now() - 5400, 91), tripOf(1, now() - 86_400, 7));
  // Each leads along its own meridian.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { from_time }) => ({
    status: "success",
    data: [1, 2].map((lat) => ({
      thing_id: 7,
      time: from_time + lat,
      parameter_values: { lat, long: (now() - from_time) / 100 },
    })),
  }));
  const { onWay } = await pick({ status: "0" });
  const told = () => [
    /[\d.]+ km(?! ?\/)/.exec(screen.getByRole("region", { name: "Trips of Truck" }).textContent)![0],
    ...onWay.mock.lastCall![0]!.points.map(({ lat, lng }) => `${lat}, ${lng}`),
  ];
  const open = async () => {
    fireEvent.click(screen.getByRole("button", { name: "Route" }));
    await pass(0);
  };
  await open();
  expect(told()).toEqual(["91.00 km", "1, 54", "2, 54"]);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Trip" }));
  await pass(0);
  fireEvent.click(screen.getAllByTitle(/^Trip 2/).at(-1)!);
  await pass(0);
  expect(told()).toEqual(["12.00 km", "1, 90", "2, 90"]);
  fireEvent.click(screen.getByRole("button", { name: "Close the trip" }));
  await open();
  expect(told()).toEqual(["91.00 km", "1, 54", "2, 54"]);
});

test("a trip whose start nobody tells is current, but never the last one", async () => {
  const row = { thing_id: 7, time: now(), data: { mc_st: 1, trip_dist: 0.4 } };
  const { change } = await pick({ status: "0", row });
  expect(screen.getByRole("region", { name: "Last Trip" }).textContent).toContain("12.00 km");
  await change({ status: "1" });
  const current = screen.getByRole("region", { name: "Current Trip" });
  expect(current.textContent).toMatch(/Route Average SpeedNA Distance0\.40 km /);

  await change({ status: "0" });
  await pass(90_000);
  // A trip that the platform holds open tells its start.
  answerTrips(tripOf(1, now() - 9000, 12), { ...tripOf(2, row.time - 3600, 0), EndDate: "NA" });
  await change({ status: "1" });
  expect(current.textContent).toMatch(/to Ongoing.*0\.40 km\/hr/);
});

test("a trip whose start can't be loaded says so, and has its speed once that can be had", async () => {
  vi.mocked(getThingsParameterData).mockRejectedValue("Unable to load data!");
  const row = { thing_id: 7, time: now(), data: { mc_st: 1, trip_dist: 90 } };
  await pick({ status: "1", row });
  const current = screen.getByRole("region", { name: "Current Trip" });
  expect(current.textContent).toMatch(/The start of this trip could not be loaded.*Distance90\.00 km /);
  const data = [{ thing_id: 7, time: row.time, parameter_values: { start_time: row.time - 5400 } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  fireEvent.click(within(current).getByText("Try again"));
  await pass(0);
  expect(current.textContent).toMatch(/to Ongoing Route Average Speed60\.00 km\/hr/);
});

test.each([
  ["stood before", "0", "12.00 km"],
  ["was on its way", "1", "90.00 km"],
])("what a vehicle that %s has driven without a connection is told once that is back", async (...row) => {
  const [, status, before] = row;
  const { change, listeners } = await pick({ status });
  const trip = () => screen.getByRole("region", { name: /^(Last|Current) Trip$/ }).textContent;
  expect(trip()).toContain(before);
  answerTrips(tripOf(1, now() - 9000, 12), tripOf(2, now() - 5400, 91));
  vi.mocked(getMissionList).mockRejectedValueOnce("Unable to load data!");
  await change({ status: "0" });
  await reconnect(listeners);
  expect(trip()).toContain("The trips could not be loaded.");
  await pass(1000);
  expect(trip()).toMatch(/^Last Trip.*91\.00 km/);
  expect(screen.queryByRole("alert")).toBeNull();
  await press("Route");
  expect(screen.getByRole("region", { name: "Trips of Truck" }).textContent).toMatch(/^Last Trip/);
  await press("Close the trip");
  // Nobody has seen it end, and its way doesn't open by itself.
  await pass(90_000);
  expect(screen.queryByRole("region", { name: "Trips of Truck" })).toBeNull();
});

test("who follows the trip under way has it before him as the last one when the vehicle has stopped", async () => {
  const { change } = await pick({ status: "1" });
  await press("Route");
  const drawer = screen.getByRole("region", { name: "Trips of Truck" });
  for (const [trip, distance] of [
    [/^Last Trip/, "12.00 km"],
    [/^Current Trip/, "90.00 km"],
  ] as const) {
    fireEvent.mouseDown(screen.getByRole("combobox", { name: "Trip" }));
    await pass(0);
    fireEvent.click(screen.getAllByTitle(trip).at(-1)!);
    await pass(0);
    expect(drawer.textContent).toContain(distance);
  }
  answerTrips(tripOf(1, now() - 9000, 12), tripOf(2, now() - 5400, 91));
  await change({ status: "0" });
  await pass(90_000);
  expect(drawer.textContent).toMatch(/^Last Trip.*91\.00 km/);
});

test("another pick cancels the wait for the last trip", async () => {
  const { change, unmount } = await pick({ status: "1" });
  await change({ status: "0" });
  unmount();
  await pass(100_000);
  expect(getMissionList).toHaveBeenCalledTimes(1);
});

test.each([
  ["on its way", "1"],
  ["lost on its way", "2"],
])("the trip of a vehicle %s grows by its own positions, and ends with its drawer", async (_, status) => {
  const { listeners, onWay } = await pick({ status });
  fireEvent.click(screen.getByRole("button", { name: "Route" }));
  await pass(0);
  expect(textOf(screen.getByRole("region", { name: "Trips of Truck" }))).toContain(
    "Average Speed 60.00 km/hr Distance 90.00 km Fuel Consumed 8.00 L",
  );
  // Its way so far is that since it set off.
  expect(queries().at(-1)).toMatchObject({ from_time: now() - 5400, upto_time: now(), things: [7] });
  const raw_data = [7, 8].map((thing_id) => ({
    thing_id,
    time: now(),
    data: { mc_st: 1, lat: -thing_id, long: -70 },
  }));
  // Where it was parked before is no part of it.
  raw_data.push({ thing_id: 7, time: now() - 10, data: { mc_st: 0, lat: -9, long: -70 } });
  const bucket = { raw_data, hr_data: [], day_data: [], event_data: [] };
  for (const { onData, onFlush } of listeners) for (const take of [onData, onFlush]) take?.(bucket);
  await pass(0);
  expect(onWay.mock.lastCall![0]!.points.map(({ lat }) => lat)).toEqual([1, 2, -7]);
  expect(screen.getAllByText(/^Street/).map((stop) => stop.textContent)).toEqual(
    [1, 2, -7].map((lat) => `Street ${lat}, Town`),
  );

  // What it drove while the connection was lost is not sent again.
  const data = [{ thing_id: 7, time: now() - 50, parameter_values: { lat: 3, long: -70 } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  await reconnect(listeners);
  expect(onWay.mock.lastCall![0]!.points.map(({ lat }) => lat)).toEqual([1, 2, -7]);
  await pass(1000);
  expect(onWay.mock.lastCall![0]!.points.map(({ lat }) => lat)).toEqual([1, 2, 3, -7]);
  fireEvent.click(screen.getByRole("button", { name: "Close the trip" }));
  expect(onWay).toHaveBeenLastCalledWith();
});

test("a vehicle that has made no trip yet has nothing to tell of the last one, and none to choose", async () => {
  answerTrips();
  await pick({ status: "0" });
  expect(textOf(screen.getByRole("region", { name: "Last Trip" }))).toBe(
    "Last Trip Route Average Speed NA Distance NA Fuel Consumed NA",
  );
  await press("Route");
  expect(textOf(screen.getByRole("region", { name: "Trips of Truck" }))).toBe("No trip data available");
  expect(screen.queryByRole("combobox", { name: "Trip" })).toBeNull();
});

test("a trip without points keeps the select, and trips or a way that failed are no empty list", async () => {
  vi.mocked(getMissionList).mockResolvedValueOnce({ response: { Status: "Failure" } });
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  await pick({ status: "0" });
  expect(screen.getByRole("alert").textContent).toContain("The trips could not be loaded.");
  fireEvent.click(screen.getByText("Try again"));
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  fireEvent.click(screen.getByRole("button", { name: "Route" }));
  await pass(0);
  expect(screen.getByRole("alert").textContent).toContain("The route could not be loaded.");
  fireEvent.click(screen.getByText("Try again"));
  await pass(0);
  expect(screen.getByText("No trip data available")).toBeTruthy();
  const { from_time, upto_time, parameters } = queries().at(-1)!;
  expect([from_time, upto_time, ...parameters]).toEqual([now() - 9000, now() - 8400, "lat", "long"]);
  expect(screen.getByRole("combobox", { name: "Trip" })).toBeTruthy();
});

test("in a fleet an electric vehicle shows its battery, and a phone has trips on their own tab", async () => {
  const row = { thing_id: 7, time: now(), data: { lat: 5, long: -70 } };
  vi.mocked(getMissionList).mockResolvedValueOnce({ response: { Status: "Failure" } });
  const { change } = await pick({ status: "0", options: inFleet, isNarrow: true, tab: "parameter", row }, 76);
  // As it is told without the place service.
  expect(screen.getByText("Current Location : 5.0000000, -70.0000000")).toBeTruthy();
  expect(screen.queryByRole("button", { name: "Route" })).toBeNull();
  expect(screen.getByText("Speed").closest(".map-panel-beside")).toBeNull();
  expect(queries().map((query) => [query.aggregation_period, ...query.parameters])).toEqual([
    [0, "vbat"],
    [86_400, "distance_travelled", "calculated_runhour"],
  ]);
  await change({ tab: "trip" });
  expect(screen.getByRole("alert").textContent).toContain("The trips could not be loaded.");
  await press("Try again");
  expect(screen.getByRole("region", { name: "Trips of Truck" }).textContent).toContain(
    "Battery Consumed4.00 %",
  );
});

test("on a desk, the trends also open in a window of their own, which is named after the vehicle", async () => {
  await pick({ status: "0" });
  await press("Enlarge the trends");
  const dialog = screen.getByRole("dialog");
  expect(textsOf(".ant-modal-title, h3, figcaption", dialog).map((text) => text.trim())).toEqual([
    "Truck",
    "Parameter Trends",
    "Distance",
    "Runhour",
  ]);
  await press("Close");
  expect(screen.queryByRole("dialog")).toBeNull();
  expect(screen.getByLabelText("Enlarge the trends")).toBeTruthy();
});

test.each([
  [undefined, "+NA-", true],
  [0, "+-", true],
  [20, "+20%-", true],
  [21, "+21%-", false],
  [87.9, "+87%-", false],
  [150, "+100%-", false],
])("a battery at %s per cent", (tankLevel, texts, isLow) => {
  const { container } = render(<BatteryLevelIcon tankLevel={tankLevel} />);
  expect([container.textContent, container.querySelector(".low-charge") !== null]).toEqual([texts, isLow]);
});

test.each([
  [{ capacity: 200, level: 150 }, "200L200.00L(100.00 %)"],
  [{ level: 40 }, "40.00 %"],
  [{ level: 150 }, "100.00 %"],
  [{ level: 0 }, ""],
  [{}, "NA"],
])("a tank with %o", (quantities, texts) => {
  const tank = { key: "fuel", filled: "NA", ...quantities };
  expect(render(<TankLevel tank={tank} />).container.textContent).toBe(texts);
});

const fitted = (category: number): Thing => ({
  id: 7,
  name: "Truck",
  category,
  thing_details: { capacity: "200", number_of_chambers: "2", capacity_c1: "3000", capacity_c2: "2000" },
  latest_events: {
    tags: {
      "Fuel Filled": { data: { fuel_filled: 90 }, event_time: now() - 68_400 },
      "Fuel Filled C2": { data: { fuel_filled_c2: 1500 }, event_time: now() - 7200 },
    },
  },
  parameters: [
    reading("speed", "Speed", 48, "km/hr"),
    reading("fuel", "Fuel", 50, "%"),
    reading("vbat", "Battery Voltage", 12.6, "V"),
    reading("vbat_percentage", "Charge", 64, "%"),
    reading("es_range", "Range", 81, "km"),
    reading("fuel_c1", "Chamber 1", 40, "%"),
    reading("fuel_c2", "Chamber 2", 75, "%"),
    reading("ext_fuel_tank_volume", "Volume", 2700, "L"),
    {
      ...reading("distance_travelled", "Distance", 0, "km"),
      aggregated_value: { lifetime: { sum: 81_250.7 } },
    },
    reading("fuel_consumption", "Fuel Consumption", 0, "L"),
    reading("calculated_runhour", "Runhour", 0),
  ].filter(({ key }) => category !== 76 || !key.startsWith("fuel")),
});

const lastTrip = [
  ...["Last Trip", "10 Mar 2026, 07:30 to 07:40 (00 : 10 Hr)", "Route"],
  ...["Average Speed 42.00 km/hr", "Distance 12.00 km"],
];
const tank = [
  ...["200L", "100.00L", "(50.00 %)"],
  ...["Battery Voltage 12.60 V", "Speed 48.00 km/hr", "Fuel 50.00 %"],
];

test.each([
  [
    "a vehicle",
    FleetPanel,
    67,
    [
      ...[...lastTrip, "Fuel Consumption 3.50 L", "Lifetime", "Total Distance 81250 km"],
      ...["Parameters", ...tank, "Last Fuel Filled: 90.00 L (Filled on 09 Mar 2026, 15:00)"],
      ...["Parameter Trends", "Today", "Fuel Level", "Fuel 50"],
      ...["Distance vs Fuel Consumption", "Distance 40, Fuel Consumption 5", "Runhour", "Runhour 4"],
    ],
    ["0 fuel ", "3600 distance_travelled,fuel_consumption,calculated_runhour sum"],
  ],
  [
    "an electric vehicle",
    FleetPanel,
    76,
    [
      ...[...lastTrip, "Battery Consumed 4.00 %", "Lifetime", "Total Distance 81250 km", "Parameters"],
      ...["+ 64% -", "Battery Voltage 12.60 V", "Range 81.00 km", "Speed 48.00 km/hr"],
      ...["Parameter Trends", "Today", "Distance", "Distance 40", "Runhour", "Runhour 4"],
    ],
    ["3600 distance_travelled,calculated_runhour sum"],
  ],
  [
    "a tanker truck",
    TankerPanel,
    74,
    [
      ...[...lastTrip, "Fuel Consumption 3.50 L", "Vehicle Data", "Lifetime Total Distance: 81250 km"],
      ...["Current Fuel Level: 100.00 L", "Parameters", ...tank],
      ...["Runhour - Fuel Trend", "Today", "Fuel Level", "Fuel 50", "Runhour", "Runhour 4"],
      ...["Hide vehicle parameters &amp; trends", "External Fuel Tank"],
      ...["Total Capacity: 5000.00 L - 2 Chamber(s)", "Current Volume: 2700.00 L", "Fuel Trend", "Today"],
      ...["Chamber 1", "3000L", "1200.00L", "(40.00 %)", "Last Fuel Filled: NA", "Fuel", "Chamber 1 40"],
      ...["Chamber 2", "2000L", "1500.00L", "(75.00 %)"],
      ...["Last Fuel Filled: 1500.00 L (Filled on 10 Mar 2026, 08:00)", "Fuel", "Chamber 2 75"],
    ],
    ["0 fuel_c1,fuel_c2 ", "0 fuel ", "86400 calculated_runhour sum"],
  ],
])("the whole panel of %s, and what its charts ask for and draw", async (...row) => {
  const [, Panel, category, lines, asked] = row;
  vi.setSystemTime(Date.parse("2026-03-10T10:00:00Z"));
  const trip = tripOf(1, now() - 9000, 12);
  Object.assign(trip.Details!.aggregate_data!, {
    speed: { avg: 42 },
    fuel_consumption: { sum: 3.5 },
    calculated_runhour: { sum: 600 },
  });
  answerTrips(trip);
  const readings = { fuel: 50, fuel_c1: 40, fuel_c2: 75 };
  const sums = {
    distance_travelled: { sum: 40 },
    fuel_consumption: { sum: 5 },
    calculated_runhour: { sum: 14_400 },
  };
  const answers = [{ thing_id: 7, time: now() - 3600, parameter_values: { ...readings, ...sums } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: answers });
  const thing = fitted(category);
  const values = thing.parameters!.map(({ key, value }) => [key, value]);
  // Its position is no figure among the others.
  const data = { ...Object.fromEntries(values), lat: 18.5, long: 73.8 };
  // What the list said when the page was opened is older.
  const listed = { ...thing, parameters: thing.parameters!.map((one) => ({ ...one, value: 1 })) };
  const props = {
    page: { client_id: 1, application_id: 16, user_preferences: {} },
    digest: { param_data: [] },
    socket: new FakeSocket().asPlatformSocket,
    live: { listen: () => () => {} },
    thing: listed,
    row: { thing_id: 7, time: now(), data },
    status: "0",
  } as unknown as VehiclePanelProps;
  const { container, unmount } = render(<PanelContent {...props} />);
  await pass(0);
  const more = screen.queryByRole("button", { name: /^Show vehicle parameters/ });
  if (more) fireEvent.click(more);
  await pass(0);
  const questions = queries().map((query) =>
    [query.aggregation_period, query.parameters.join(), query.parameter_attributes.join()].join(" "),
  );
  expect([linesOf(container), questions]).toEqual([lines, asked]);
  // All but the sums of whole days begin with today.
  const midnight = Date.parse("2026-03-10T00:00Z") / 1000;
  const ofToday = queries().filter(({ aggregation_period }) => aggregation_period !== 86_400);
  expect(ofToday.map(({ from_time }) => from_time)).toEqual(ofToday.map(() => midnight));
  const less = screen.queryByText(/^Hide vehicle parameters/);
  if (less) fireEvent.click(less);
  expect(screen.queryAllByText("Parameters")).toHaveLength(more ? 0 : 1);
  expect(vi.mocked(getMissionList).mock.lastCall![0]).toMatchObject({ client_id: 1, application_id: 16 });

  // On a fleet's own map, the levels are those of the last seven days.
  vi.mocked(getThingsParameterData).mockClear();
  unmount();
  render(<Panel {...props} options={inFleet} />);
  await pass(0);
  const levels = queries().filter(({ data_type }) => data_type === "raw");
  expect(levels.map(({ from_time }) => from_time)).toEqual([now() - 7 * 86_400]);
});

test("a vehicle without a fuel sensor has neither a tank nor a fuel trend, though others of the fleet have", async () => {
  const known = fitted(67);
  const thing = { ...known, parameters: known.parameters!.filter(({ key }) => key !== "fuel") };
  const row = { thing_id: 7, time: now(), data: { speed: 48, vbat: 12.6 } };
  const digest = { param_data: known.parameters } as MapPanelProps["digest"];
  await pick({ thing, row, digest, status: "0" });
  const parameters = screen.getByText("Parameters").parentElement!;
  expect(textOf(parameters)).toBe("Parameters Battery Voltage 12.60 V Speed 48.00 km/hr Fuel -");
  expect(textsOf("figcaption").map((title) => title.trim())).toEqual([
    "Distance vs Fuel Consumption",
    "Runhour",
  ]);
});

test("on a fleet's map, a tanker's chambers can be seen as they were yesterday", async () => {
  vi.setSystemTime(Date.parse("2026-03-10T10:00:00Z"));
  await pick({ thing: fitted(74), status: "0", options: inFleet }, 74, TankerPanel);
  vi.mocked(getThingsParameterData).mockClear();
  await choose("Range of Fuel Trend", "Yesterday");
  expect(queries()).toEqual([
    {
      data_type: "raw",
      aggregation_period: 0,
      parameters: ["fuel_c1", "fuel_c2"],
      parameter_attributes: [],
      things: [7],
      from_time: Date.parse("2026-03-09T00:00:00Z") / 1000,
      upto_time: Date.parse("2026-03-09T23:59:59Z") / 1000,
    },
  ]);
});

test("a tanker truck without a fuel sensor has no tank or fuel trend of its own, but those of its chambers", async () => {
  const known = fitted(74);
  const thing = { ...known, parameters: known.parameters!.filter(({ key }) => key !== "fuel") };
  const row = { thing_id: 7, time: now(), data: { speed: 48, fuel_c1: 40, fuel_c2: 75 } };
  const { change } = await pick({ thing, row, status: "0" }, 74, TankerPanel);
  await press(/^Show vehicle parameters/);
  expect(textOf(screen.getByText("Vehicle Data").parentElement!)).toMatch(
    /^Vehicle Data Lifetime Total Distance: 81250 km Parameters Battery Voltage - Speed 48.00 km\/hr Runhour/,
  );
  expect(textsOf("figcaption").map((title) => title.trim())).toEqual(["Runhour", "Chamber 1", "Chamber 2"]);
  expect(textsOf(".tank-drawing")).toEqual(["3000L1200.00L(40.00 %)", "2000L1500.00L(75.00 %)"]);
  // Who empties a chamber sees it go down.
  const emptier = { thing_id: 7, time: now(), data: { speed: 0, fuel_c1: 10, fuel_c2: 75 } };
  await change({ row: emptier });
  expect(textsOf(".tank-drawing")).toEqual(["3000L300.00L(10.00 %)", "2000L1500.00L(75.00 %)"]);
  // What he has opened stays so.
  expect(screen.getByText(/^Hide vehicle parameters/)).toBeTruthy();
});
