import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { mapValues, pick } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { RENEWAL } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { colourPin } from "@/kit/maps/pictures";
import { PageAt } from "@/kit/PageAt";
import { EnvironmentDashboard } from "./EnvironmentDashboard";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/data");
interface MapProps {
  mapPointers: { hoverText: string; lat: number; lng: number; icon: unknown }[];
  centerValue?: { name: string };
  onPinClick(pin: object): void;
}
let map: MapProps;
vi.mock("@/kit/maps/ThingMap", () => ({
  ThingMap(props: MapProps) {
    map = props;
    return props.mapPointers.map((pin) => (
      <button key={pin.hoverText} type="button" onClick={() => props.onPinClick(pin)}>
        Pin of {pin.hoverText}
      </button>
    ));
  },
}));
interface Chart {
  graphData: {
    config?: { timezone?: string; tooltip?: { valueSuffix?: string } };
    series_data: { name: string; data: (number | [time: number, value: number | null])[] }[];
  };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config, series_data } }: Chart) => {
    // A gauge has only its value.
    const values = series_data.flatMap(({ data }) =>
      data.map((point) => (Array.isArray(point) ? point[1] : point)),
    );
    return (
      <output
        data-zone={config?.timezone}
        title={series_data[0]?.name + (config?.tooltip?.valueSuffix ?? "")}
      >
        {`[${values.filter((value) => typeof value === "number").join(" ")}]`}
      </output>
    );
  },
}));

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const HOUR = 3600;

const parameters = [
  { key: "pm2.5", name: "PM2.5", unit: "µg/m³", value: 60 },
  { key: "co", name: "CO", unit: "mg/m³", value: 1.5 },
  { key: "temperature", name: "Temperature", unit: "°C", value: 31 },
  { key: "humidity", name: "Humidity", unit: "%", value: 40 },
  { key: "wspeed", name: "Wind Speed", unit: "km/h", value: 12 },
  { key: "wdir", name: "Wind Direction", unit: "°", value: 90 },
];
const things = [
  {
    id: 1,
    name: "Park",
    category: 42,
    status: "online",
    latitude: 18.5,
    longitude: 73.8,
    last_data_received_time: NOW - 60,
    parameters,
  },
  {
    id: 2,
    name: "Mill",
    category: 42,
    status: "offline",
    latitude: 18.6,
    longitude: 73.9,
    last_data_received_time: 0,
    parameters: [],
  },
  {
    id: 3,
    name: "Dock",
    category: 42,
    status: "online",
    latitude: 18.7,
    longitude: 74,
    last_data_received_time: NOW - 120,
    parameters: [
      { ...parameters[0]!, value: 110 },
      { ...parameters[2]!, value: 28 },
      // It has no vane.
      { ...parameters[4]!, value: 5 },
    ],
  },
] as unknown as Thing[];

beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new SubscribedSocket();
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things,
    // The customer has nothing of the first one.
    things_categories: [
      { id: 18, name: "DG", parent_id: 0 },
      { id: 42, name: "Environment", parent_id: 0 },
    ],
  } as never);
  vi.mocked(getThingsParameterData).mockImplementation(async (_, question) => {
    const { things: ids, data_type, parameters, parameter_attributes = [] } = question;
    const data = [2, 1].map((ago) => ({
      thing_id: 1,
      time: NOW - ago * HOUR,
      parameter_values:
        data_type === "raw"
          ? { "pm2.5": 50 * ago }
          : {
              aqi: { value: 100 * ago, responsible_parameter: ago === 1 ? "pm2.5" : "co" },
              "pm2.5": { aqi_subindex: 100 * ago, avg: 60 * ago },
              co: { aqi_subindex: 20 * ago },
            },
    }));
    const ofDock = {
      thing_id: 3,
      time: NOW - HOUR,
      parameter_values: {
        aqi: { value: 250, responsible_parameter: "pm2.5" },
        "pm2.5": { aqi_subindex: 250, avg: 110 },
      },
    };
    return {
      status: "success",
      data: [...data, ...(data_type === "raw" ? [] : [ofDock])]
        .filter(({ thing_id }) => ids.includes(thing_id))
        // Nobody gets what he hasn't asked for.
        .map((row) => ({
          ...row,
          parameter_values: mapValues(
            pick(row.parameter_values as Record<string, object | number>, parameters),
            (value) => (typeof value === "number" ? value : pick(value, parameter_attributes as never[])),
          ),
        })),
    };
  });
});
afterEach(() => vi.useRealTimers());

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));
async function connect() {
  await settle();
  act(() => socket.connect());
  await settle();
}
async function open(search = "", changes: object = {}) {
  const location = { pathname: "/environment-monitoring/dashboard", search, hash: "" };
  const push = vi.fn<(path: string) => void>();
  const page = {
    client_id: 5,
    application_id: 6,
    logged_in_user_client_id: 1,
    user_preferences: { timezone: "UTC" },
    location,
    history: { location, push },
    ...changes,
  } as unknown as PageProps;
  render(<EnvironmentDashboard {...page} />);
  await connect();
  return push;
}

const panel = () => document.querySelector(".air-panel")?.textContent;
const listed = () => textsOf("[aria-label=Stations] button");

test("each station stands on the map and in the list, which leads to it; things of other kinds have no list", async () => {
  const push = await open();
  expect(map.mapPointers).toMatchObject([
    { hoverText: "Park", lat: 18.5, lng: 73.8, icon: colourPin("92D050", 42) },
    { hoverText: "Mill", lat: 18.6, lng: 73.9, icon: colourPin("808080", 42, "notConnected") },
    { hoverText: "Dock", lat: 18.7, lng: 74, icon: colourPin("FF9900", 42) },
  ]);
  expect(listed()).toEqual([
    "DockOnline 10 Mar, 09:58 250 AQIPoor",
    "MillOffline Never",
    "ParkOnline 10 Mar, 09:59 100 AQISatisfactory",
  ]);
  // A phone has room for one of the two.
  const half = () => textsOf(".air-halves [aria-pressed=true]");
  expect(half()).toEqual(["Map View"]);
  await press("List View");
  expect([half(), document.querySelector(".air-dashboard.list_view") !== null]).toEqual([
    ["List View"],
    true,
  ]);
  const search = screen.getByPlaceholderText("List of Air Quality Sensors");
  fireEvent.change(search, { target: { value: "quay" } });
  expect(textsOf(".air-list")).toEqual(["No Thing Found"]);
  fireEvent.change(search, { target: { value: "par" } });
  await settle();
  expect(listed()).toEqual([expect.stringMatching(/^Park/)]);
  fireEvent.click(screen.getByText("Park"));
  await press("Pin of Mill");
  expect(push.mock.calls).toEqual([1, 2].map((id) => [`/environment-monitoring/dashboard?thing_id=${id}`]));

  // The index of the next hours, and the time of the newest data.
  const data = { "pm2.5": 61 };
  socket.receive(SocketMessage.newData, { thing_id: 1, time: NOW + 60, type: "raw", data });
  const hour = { thing_id: 1, time: NOW, parameter_values: { aqi: { value: 310 } } };
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [hour] });
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  const park = ["ParkOnline 10 Mar, 10:01 310 AQIVery Poor"];
  expect(listed()).toEqual(park);
  expect(map.mapPointers[0]).toMatchObject({ hoverText: "Park", icon: colourPin("FF0000", 42) });
  // What can't be renewed stays, and is said to be old.
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  screen.getByText("The AQI could not be loaded. Access denied");
  expect(listed()).toEqual(park);
  cleanup();
  await open("?thing_category=21");
  expect(listed()).toEqual([]);
  cleanup();
  const leave = await open("?thing_id=99");
  expect([panel(), textsOf(".air-details")]).toEqual([expect.stringMatching(/^No Thing Found/), []]);
  await press("Close");
  expect(leave.mock.calls).toEqual([["/environment-monitoring/dashboard"]]);
});

test("a station tells its index, what it is made of, the wind and the trend of a parameter", async () => {
  const push = await open("?thing_id=1");
  // Another press on it is no step for Back.
  await press("Pin of Park");
  expect(push).not.toHaveBeenCalled();
  // What the colours mean stands below the map and the trend.
  expect(textsOf(".aqi-scale h3")).toEqual(["AQI Scale", "AQI Scale"]);
  expect(document.querySelector(".air-panel")!.textContent).toBe(
    "ParkOnline 10 Mar 2026, 09:59100 AQI | SatisfactoryMajor Pollutant: PM2.5 (60.00 µg/m³)[200 100] " +
      "Min100 Max200 Temperature31.00 °C Humidity40.00 %",
  );
  const sections = () =>
    [...document.querySelectorAll(".air-details > section")].map(({ textContent }) => textContent);
  expect(sections()).toEqual([
    "Last 24 Hr AQI Parameter Trend[200 100]PM2.5 100 index Min100 Max200[40 20]CO 20 index Min20 Max40",
    expect.stringMatching(/^Wind Parameters\[12\]12.00 km\/h Wind Speed.*90.00 ° Wind Direction$/),
    expect.stringContaining(
      "(Last Data Receive Time: 10 Mar 2026, 09:59)" +
        "PM2.560.00 µg/m³CO1.50 mg/m³Temperature31.00 °CHumidity40.00 %PM2.5 TrendsPM2.5Last 24 Hours" +
        "Current60.00 µg/m³ Average75.00 µg/m³ " +
        "Minimum50.00 µg/m³(On 10 Mar, 09:00) Maximum100.00 µg/m³(On 10 Mar, 08:00)" +
        "Raw Trend[100 50]Hourly Average Report[120 60]",
    ),
  ]);

  // An index has no unit.
  const charts = document.querySelectorAll<HTMLElement>("output:not(.air-wind *)");
  expect([...charts].map(({ title }) => title)).toEqual([
    "24 Hr AQI Trend AQI",
    "PM2.5 ",
    "CO ",
    "PM2.5 µg/m³",
    "PM2.5 µg/m³",
  ]);

  // The wind comes from the east: there the red needle points, which stands up at 0 degrees.
  const needle = document.querySelector(".compass polygon")!;
  expect([needle.getAttribute("points"), needle.parentElement!.getAttribute("transform")]).toEqual([
    "-5,0 0,-66 5,0",
    "rotate(90)",
  ]);

  // Whoever looks at them, they are this customer's.
  const owners = vi
    .mocked(getThingsParameterData)
    .mock.calls.map(([ids]) => `${ids.client_id}/${ids.application_id}`);
  expect(new Set(owners)).toEqual(new Set(["5/6"]));

  fireEvent.click(screen.getByText("Temperature", { selector: ".air-parameters *" }));
  await settle();
  expect(sections()[2]).toContain("Temperature TrendsTemperatureLast 24 HoursCurrent31.00 °C");
  expect(
    vi
      .mocked(getThingsParameterData)
      .mock.calls.slice(-2)
      .map(([, question]) => question),
  ).toMatchObject([
    {
      data_type: "raw",
      parameters: ["temperature"],
      things: [1],
      from_time: NOW - 24 * HOUR,
      upto_time: NOW,
    },
    { data_type: "aggregate", parameters: ["temperature"], things: [1] },
  ]);
});

test("an open station follows what it sends, in its panel, its readings and the trend", async () => {
  const page = { client_id: 5, application_id: 6, user_preferences: { timezone: "UTC" } };
  render(<PageAt Page={EnvironmentDashboard} start="/environment-monitoring/dashboard" {...page} />);
  await connect();
  await press("Park");
  const data = { "pm2.5": 80, co: 0, temperature: 33, wspeed: 20, wdir: 0 };
  socket.receive(SocketMessage.newData, { thing_id: 1, time: NOW + 30, type: "raw", data });
  const ofOther = { thing_id: 2, time: NOW + 40, data: { "pm2.5": 999 } };
  socket.receive(SocketMessage.newData, { ...ofOther, type: "raw" });
  // The list may wait a minute.
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(panel()).toContain("PM2.5 (80.00 µg");
  // One that was silent is online on the map, too, though nothing is known of its air yet.
  expect(map.mapPointers[1]).toMatchObject({ hoverText: "Mill", icon: colourPin("808080", 42) });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(panel()).toMatch(
    /^ParkOnline 10 Mar 2026, 10:00.*PM2.5 \(80.00 µg.*Temperature33.00 °C.*Humidity40.00 %/,
  );
  const details = document.querySelector(".air-details")!.textContent;
  expect(details).toContain("(Last Data Receive Time: 10 Mar 2026, 10:00)");
  expect(details).toMatch(
    /\[20\]20.00 km\/h Wind Speed.*0.00 ° Wind Direction.*Current80.00 µg\/m³ Average76.67.*Raw Trend\[100 50 80\]/,
  );
  expect(textsOf(".air-parameters li").join()).toBe(
    "PM2.580.00 µg/m³,CO0.00 mg/m³,Temperature33.00 °C,Humidity40.00 %",
  );
  // A wind from the north has a needle, too.
  const needle = document.querySelector(".compass polygon")!;
  expect(needle.parentElement!.getAttribute("transform")).toBe("rotate(0)");

  // What can't be renewed stays, and is said to be old.
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(panel()).toMatch(/The AQI could not be loaded. Access denied100 AQI \| Satisfactory/);
  expect(document.querySelector(".air-trend-body")!.textContent).toMatch(
    /^These figures could not be refreshed.*Current80.00/,
  );
  // It falls silent.
  await act(() => vi.advanceTimersByTimeAsync(900_000));
  expect(panel()).toMatch(/^ParkOffline 10 Mar 2026, 10:00/);
  expect(map.mapPointers[0]!.icon).toEqual(colourPin("808080", 42, "notConnected"));
});

test("all charts of a station are drawn on the clock of the user's account", async () => {
  await open("?thing_id=1", { user_preferences: { timezone: "Asia/Tokyo" } });
  // The gauge of the wind tells no time.
  const charts = [...document.querySelectorAll<HTMLElement>("output:not(.air-wind *)")];
  expect(charts.map(({ dataset }) => dataset["zone"])).toEqual(Array.from({ length: 5 }, () => "Asia/Tokyo"));
});

test("a station that counts particles tells their number in its unit, and has no index, like some others", async () => {
  const particles = { key: "pc0.5", name: "Particle Count", unit: "/cm³", value: 1250 };
  const indoors = { ...things[0]!, parameters: [particles, ...parameters.slice(2, 4)] } as Thing;
  const list = { status: "success", things_categories: [{ id: 42, name: "Environment", parent_id: 0 }] };
  vi.mocked(getClientThingsList).mockResolvedValue({ ...list, things: [indoors] } as never);
  await open("?thing_id=1");
  expect(panel()).toContain("Particle Count1250.00 /cm³");
  expect(panel()).not.toContain("AQI");
  expect(textsOf(".air-details h2")).toEqual([
    "Parameter Trend (Last Data Receive Time: 10 Mar 2026, 09:59)",
  ]);
  expect(textsOf(".aqi-scale")).toEqual([]);
  cleanup();
  // The index of this one is not published, and its wind sensors are silent.
  const [id] = CustomerSpecificIds.noAqiThing;
  const silent = parameters.map(({ value, ...one }) => (one.key.startsWith("w") ? one : { ...one, value }));
  const unpublished = { ...things[0]!, id, parameters: silent };
  vi.mocked(getClientThingsList).mockResolvedValue({ ...list, things: [unpublished] } as never);
  await open(`?thing_id=${id}`);
  expect(panel()).toContain("09:59 Temperature31.00 °C");
  expect(panel()).not.toContain("AQI");
  expect(textsOf(".air-wind figcaption")).toEqual(["NA Wind Speed", "NA Wind Direction"]);
  // Only the map of all stations has a scale.
  expect(textsOf(".aqi-scale h3")).toEqual(["AQI Scale"]);
  expect(document.querySelector(".compass polygon")).toBeNull();
});

test("beside a partner's other pages of a customer, a station opens in its place and closes again", async () => {
  const push = await open("?thing_id=3", { dg_in_iot_mode: true, thing_type: 42 });
  // A link may name one.
  expect([listed(), panel()]).toEqual([[], expect.stringMatching(/^DockOnline/)]);
  await press("Close");
  await press("List View");
  await press("Park");
  expect([listed(), panel()]).toEqual([[], expect.stringMatching(/^ParkOnline.*100 AQI/)]);
  expect(map.centerValue!.name).toBe("Park");
  // Another station takes its place, with its own figures in every part.
  await press("Pin of Dock");
  expect(panel()).toMatch(
    /^DockOnline.* 09:58.*250 AQI.*PM2.5 \(110.00 .*\[250\].*Min250 Max250.*Temperature28.00 °C.*HumidityNA/,
  );
  expect(map.centerValue!.name).toBe("Dock");
  expect(textsOf(".air-wind figcaption")).toEqual(["5.00 km/h Wind Speed"]);
  // What it sends is read there at once, and what the former one sends isn't.
  for (const [thing_id, temperature] of [
    [3, 29],
    [1, 35],
  ])
    socket.receive(SocketMessage.newData, { thing_id, time: NOW + 1, type: "raw", data: { temperature } });
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(panel()).toMatch(/^DockOnline.* 10:00.*Temperature29.00 °C/);
  await press("Close");
  expect([listed().length, panel()]).toEqual([3, undefined]);
  // A phone goes on with the half from which the station was opened.
  expect(textsOf(".air-halves [aria-pressed=true]")).toEqual(["List View"]);
  // What was searched for waits behind the station.
  const search = screen.getByPlaceholderText("List of Air Quality Sensors");
  fireEvent.change(search, { target: { value: "par" } });
  await press("Park");
  await press("Close");
  expect(listed()).toEqual([expect.stringMatching(/^Park/)]);
  expect(push).not.toHaveBeenCalled();
  // There the kind of things is chosen beside the page: any but air quality has no list.
  cleanup();
  await open("", { dg_in_iot_mode: true, thing_type: 21 });
  expect(listed()).toEqual([]);
});

test.each([
  ["without a station", [{ id: 42, name: "Environment", parent_id: 0 }], "No Thing Found"],
  ["without anything", [], "No Thing Category Found"],
])("a customer %s is told so", async (_, things_categories, said) => {
  const list = { status: "success", things: [], things_categories };
  vi.mocked(getClientThingsList).mockResolvedValue(list as never);
  await open();
  expect(document.body.textContent).toBe(said);
});

test("where the index is refused, stations keep their readings, and each part says what it lacks", async () => {
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await open();
  screen.getByText("The AQI could not be loaded. Access denied");
  expect(listed().join()).toMatch(/DockOnline.* 09:58.*MillOffline.*ParkOnline.* 09:59/);
  expect(listed().join()).not.toContain("AQI");
  cleanup();
  await open("?thing_id=1");
  expect(panel()).toMatch(/AQI could not be loaded. Access denied.*Temperature31.00 °C.*Humidity40.00 %/);
  for (const part of ["AQI trends", "trend"])
    screen.getByText(`The ${part} could not be loaded. Access denied`);
});

type Question = Parameters<typeof getThingsParameterData>[1];
const ofStation = ({ things: ids, data_type }: Question) => ids.length === 1 && data_type !== "raw";
test.each<[string, (question: Question) => boolean, said: string[]]>([
  ["the index of all", ({ things: ids }) => ids.length > 1, ["AQI"]],
  [
    "its own index",
    (question) => ofStation(question) && question.parameters.includes("co"),
    ["AQI", "AQI trends"],
  ],
  ["its readings", ({ data_type }) => data_type === "raw", ["trend"]],
  [
    "its hourly averages",
    (question) => ofStation(question) && !question.parameters.includes("co"),
    ["trend"],
  ],
])("an open station without %s says so, has the rest, and asks again", async (_, isLost, said) => {
  const answer = vi.mocked(getThingsParameterData).getMockImplementation()!;
  vi.mocked(getThingsParameterData).mockImplementation(async (ids, question) => {
    if (isLost(question)) throw new RequestFailure("failed", "No network");
    return answer(ids, question);
  });
  await open("?thing_id=1");
  expect(textsOf("[role=alert]")).toEqual(
    said.map((part) => `The ${part} could not be loaded. No networkTry again`),
  );
  const parts = () => textsOf(".air-panel, .air-details > section");
  const before = parts();
  vi.mocked(getThingsParameterData).mockImplementation(answer);
  for (const button of screen.getAllByText("Try again")) fireEvent.click(button);
  await settle();
  expect(textsOf("[role=alert]")).toEqual([]);
  const others = before.map((text, place) => (text!.includes("No network") ? parts()[place] : text));
  expect(parts()).toEqual(others);
});
