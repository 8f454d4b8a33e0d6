import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { RunStatus, type Thing, WorkOrderStatus } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, RENEWAL } from "@/data/time";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { press, textsOf } from "@/kit/fake-user";
import { askedFor } from "@/monitoring/pieces/asked-for";
import { reading } from "@/monitoring/pieces/sample-reading";
import { linesOf, textOf } from "@/monitoring/pieces/text-of";
import { phone } from "@/phone";
import type { LiveListener } from "../../live-things/options";
import { TankTrend } from "../../pieces/tank-trend/TankTrend";
import type { MapPanelProps } from "../panel-props";
import { AirQualityPanel } from "./AirQualityPanel";
import { ElectricalMachinePanel } from "./ElectricalMachinePanel";
import { GenericPanelHeader } from "./GenericPanelHeader";
import { PanelContent } from "./PanelContent";
import { PollutionPanel } from "./PollutionPanel";

vi.mock("@/data/endpoints/alerts");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/services");
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: vi.fn(() => null) }));
/** Says which thing, and which of its readings alone, it shows: "7 humid". */
vi.mock("../../detailed-view", () => ({
  GenericDetailedView: (shown: { selected_id: number; mobile_selected_param?: string }) => (
    <output>{`${shown.selected_id} ${shown.mobile_selected_param}`}</output>
  ),
}));

const PELLMORA = CustomerSpecificIds.pellmoraVendor;
afterEach(() => {
  vi.useRealTimers();
  // Whatever a panel asks for, it asks for in the name of its customer.
  const asked = askedFor(getMissionList, getThingAlertRules, getThingsParameterData);
  vi.clearAllMocks();
  const others = asked.filter((ids) => ids !== "1,16");
  if (others.length > 0) throw new Error(`Asked in the name of ${others.join(" and ")}`);
});

const propsOf = (category: number, data = {}, things_categories: object[] = []) => {
  const parameters = ["pm2.5", "humid"].map((key) => ({ key, name: key, value: 150 }));
  const thing: Thing = { id: 7, name: "Station", category, parameters };
  const page = { client_id: 1, application_id: 16, user_preferences: {} };
  const row = { thing_id: 7, time: now(), data };
  return { page, thing, row, totalData: { things_categories }, isNarrow: true } as unknown as MapPanelProps;
};

test("a value that the newest message lacks is held to its limit, too", async () => {
  const rule = { is_active: true, tags: ["pm2.5", "Danger"], rule_data: { ul_danger: 100 } };
  vi.mocked(getThingAlertRules)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", alert_rules: [rule] } as never);
  const props = propsOf(21, { "pm2.5": "", humid: 44 });
  props.thing.parameters![1]!.unit = "%";
  // The platform's own figure, which the station doesn't measure.
  props.thing.parameters!.push({ key: "data_availability", name: "Data Availability", value: 98 });
  const { rerender } = await act(async () => render(<PollutionPanel {...props} />));
  // Without its limits no value would be marked, and nobody would know why.
  expect(screen.getByRole("alert").textContent).toContain("The thresholds could not be loaded.");
  await press("Try again");
  expect(screen.getByTitle("Beyond the threshold").textContent).toBe("150.00");
  expect(screen.getAllByRole("listitem").map(({ textContent }) => textContent)).toEqual([
    "PM₂.₅Threshold: 100150.00",
    "humid (%)44.00",
  ]);
  expect(getThingAlertRules).toHaveBeenCalledWith({ client_id: 1, application_id: 16, thing_id: 7 });
  // A press leads to the graph of that reading alone.
  fireEvent.click(screen.getByText("humid (%)"));
  expect((await screen.findByRole("status")).textContent).toBe("7 humid");
  // It stays open when the station speaks, and the list goes on behind it.
  const row = { thing_id: 7, time: now(), data: { "pm2.5": 90, humid: 45 } };
  rerender(<PollutionPanel {...props} row={row} />);
  expect(screen.getByRole("status").textContent).toBe("7 humid");
  expect(textsOf(".pollution-readings li")).toEqual(["PM₂.₅Threshold: 10090.00", "humid (%)45.00"]);
  expect(screen.queryByTitle("Beyond the threshold")).toBeNull();
  fireEvent.click(screen.getByLabelText("Close"));
  expect(screen.queryByRole("status")).toBeNull();
});

test.each([
  ["a station that measures one thing has that trend at once", 21, ["humid"], undefined, "humid7 humid"],
  ["a camera has its film", 44, ["humid", "temp"], undefined, "7 undefined"],
  [
    "a station of the air-quality brand that counts particles has them and the weather above the rest",
    22,
    ["humid", "pc0.5"],
    PELLMORA,
    "pc0.51234.00 TemperatureNA Humidity44.00 %All Parameters",
  ],
])("%s", async (_name, category, keys, vendor_id, told) => {
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  const { page, thing, ...props } = propsOf(category, { humid: 44, "pc0.5": 1234 });
  const parameters = keys.map((key) => ({ key, name: key }));
  const { container } = await act(async () =>
    render(<PanelContent {...props} page={{ ...page, vendor_id }} thing={{ ...thing, parameters }} />),
  );
  await act(() => vi.dynamicImportSettled());
  expect(container.textContent.trim()).toBe(told);
});

test("an indoor monitor's pollutants are underlined in the colour of their index", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const data = [{ thing_id: 7, time: now(), parameter_values: { "pm2.5": { aqi_subindex: 30 } } }];
  vi.mocked(getThingsParameterData)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", data });
  const real_time_parameters = [{ key: "pm2.5" }, { key: "humid" }];
  const category = { id: 89, name: "Monitor", pages: { panel: { real_time_parameters } } };
  await act(async () => render(<AirQualityPanel {...propsOf(89, { "pm2.5": 12, humid: 40 }, [category])} />));
  expect(screen.getByRole("alert").textContent).toContain("Air quality could not be loaded.");
  await press("Try again");
  const colours = () => screen.getAllByRole("listitem").map(({ style }) => style.borderBottomColor);
  expect(colours()).toEqual(["rgb(0, 176, 80)", ""]);
  // A panel that stays open rates the air of now.
  const next = [{ thing_id: 7, time: now(), parameter_values: { "pm2.5": { aqi_subindex: 150 } } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: next });
  await act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));
  expect(colours()).toEqual(["rgb(255, 255, 0)", ""]);
});

test("a generator's panel that stays open follows its work orders, also after a lost network", async () => {
  vi.useFakeTimers();
  let listener: LiveListener = {};
  const live = { listen: (one: LiveListener) => ((listener = one), () => {}) } as MapPanelProps["live"];
  const order = { id: 1, entity_id: 7, due_at: now() - 90_000, alert_stage: "Overdue", update_time: now() };
  const answer = (status?: number) =>
    vi
      .mocked(getServicesList)
      .mockResolvedValue(
        status === undefined ? { status: "failure" } : { status: "success", data: [{ ...order, status }] },
      );
  const renew = () => act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));

  answer();
  const props = { ...propsOf(18), status: RunStatus.notConnected, live };
  await act(async () => render(<GenericPanelHeader {...props} />));
  expect(screen.getByText("Maintenance could not be loaded")).toBeTruthy();
  expect(getServicesList).toHaveBeenLastCalledWith(1, { type: "maintenance" });
  answer(WorkOrderStatus.open);
  await act(async () => listener.onCatchUp?.());
  expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
  answer();
  await renew();
  expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
  answer(WorkOrderStatus.done);
  await renew();
  expect(screen.getByText(/^Maintenance completed on/)).toBeTruthy();
});

test("on a phone, the link to the maps stands beside the name of the air-quality brand's stations, in place of their address", async () => {
  const { page, thing, ...props } = propsOf(22, { lat: 18.6, long: 73.8 });
  const station = { ...thing, latitude: 18.5, longitude: 73.8, address: "Karjat" };
  const ofBrand = { ...page, vendor_id: PELLMORA, getRemoteAccess: () => false };
  await act(async () =>
    render(<GenericPanelHeader {...props} page={ofBrand} thing={station} status={RunStatus.running} />),
  );
  expect(screen.queryByText(/^Current location/)).toBeNull();
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await press("Open in maps");
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.6,73\.8$/)]]);
});

/** Meters of the mains call the same by other keys. */
const ofMains: Record<string, string> = { volt: "mvol", curr: "mcurr", watt: "mt_power", enrg: "mt_energy" };

const fitted = (category: number): Thing => ({
  id: 7,
  name: "Mill",
  category,
  thing_details: { capacity: "400" },
  latest_events: {
    tags: {
      "Fuel Filled": { data: { fuel_filled: 150 }, event_time: Date.parse("2026-03-09T10:00Z") / 1000 },
    },
  },
  parameters: [
    reading("fuel", "Fuel", 50, "%"),
    reading("vbat", "Battery Voltage", 12.6, "V"),
    reading("volt", "Voltage", 231, "V"),
    reading("curr", "Current", 20, "A"),
    reading("watt", "Power", 14.2, "kW"),
    reading("flow", "Flow", 3.5, "m3/hr"),
    reading("t_flow", "Total", 812, "m3"),
    reading("gw_level", "Level", 41, "m"),
    reading("temperature", "Temperature", 4, "°C"),
    reading("humidity", "Humidity", 80, "%"),
    { ...reading("calculated_runhour", "Runhour", 0), aggregated_value: { lifetime: { sum: 5_400_000 } } },
    reading("fuel_consumption", "Fuel Consumption", 0, "L"),
    reading("enrg", "Energy", 5120, "kWh"),
    reading("avl_st", "Supply", 1),
  ].map((one) => ({ ...one, key: (category === 79 && ofMains[one.key]) || one.key })),
});

const filled = "Last Fuel Filled 150.00 L (Filled on 09 Mar 2026, 10:00 )";
const ofMeter = [
  ...["Today's Energy 64.00 kWh", "5121.00 Energy Meter (kWh)", "Availability % 50.00 %"],
  ...["Voltage 229.00 V", "Current 19.00 A", "Power 13.70 kW", "Parameter Trends", "Today"],
];

test.each([
  [
    "a generator",
    18,
    [
      // 180 litres, and an hour took 12.
      ...["400L", "180.00L", "(45.00 %)", "Estimated Runhour 15 : 00 Hrs", filled],
      ...["Lifetime Runhour 1500 : 00 Hrs", "Battery Voltage 12.10 V", "NA NA", "NA NA"],
      ...["Voltage 229.00 V", "Current 19.00 A", "Power 13.70 kW"],
      ...["Last DG Run Details", "09 Mar 2026, 06:00 to 08:30"],
      ...["Runhour 02 : 30 Hrs", "Fuel Consumption 30.00 L", "Energy 90.00 kWh", "NA"],
    ],
    [],
  ],
  [
    "a fuel tank",
    71,
    [
      ...["400L", "180.00L", "(45.00 %)", "Current Fuel Level 180.00 L", filled],
      ...["Parameter Trends", "Today", "Fuel Level", "Fuel"],
    ],
    ["0 fuel ", "3600 fuel_consumption,fuel_filled sum"],
  ],
  [
    "an energy meter",
    77,
    [...ofMeter, "Availability Status", "Voltage", "Current", "Power"],
    ["86400 calculated_energy,calculated_avl sum", "0 avl_st,volt,curr,watt "],
  ],
  [
    "a meter of the mains",
    79,
    [...ofMeter, "Voltage", "Current", "Power"],
    ["86400 calculated_energy,calculated_avl sum", "0 mvol,mcurr,mt_power "],
  ],
  [
    "a flow meter",
    86,
    [
      ...["Flow Rate 4.50 m³/hr", "Totalized Flow Volume 813.00 m³"],
      ...["Parameter Trends", "Today", "Flow Rate"],
    ],
    ["0 flow "],
  ],
  ["a borewell", 63, ["Water Level 42.00 m", "Parameter Trends", "Today", "Water Level"], ["0 gw_level "]],
  [
    "a cold store",
    45,
    [
      ...["Temperature 4.00 °C", "Humidity 80.00 %"],
      ...["Parameter Trends", "Today", "Temperature", "Humidity"],
    ],
    ["0 temperature,humidity "],
  ],
])("the whole panel of %s, and what its charts ask for", async (_name, category, lines, asked) => {
  vi.mocked(getThingsParameterData).mockClear();
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const aggregate_data = {
    calculated_runhour: { sum: 9000 },
    fuel_consumption: { sum: 30 },
    enrg: { sum: 90 },
  };
  const run = {
    Id: 1,
    StartDate: "2026-03-09T06:00:00Z",
    EndDate: "2026-03-09T08:30:00Z",
    Devices: ["7"],
    Details: { aggregate_data },
  };
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [run] } });
  const parameter_values = { calculated_energy: { sum: 64 }, calculated_avl: { sum: 18_000 } };
  const data = [{ thing_id: 7, time: now() - 36_000, parameter_values }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  const thing = fitted(category);
  // What the list said when the page was opened is older. Of the weather it has said nothing since.
  const news = {
    fuel: 45,
    vbat: 12.1,
    volt: 229,
    curr: 19,
    watt: 13.7,
    enrg: 5121,
    flow: 4.5,
    t_flow: 813,
    gw_level: 42,
  };
  const readings = Object.fromEntries(
    Object.entries(news).map(([key, value]) => [(category === 79 && ofMains[key]) || key, value]),
  );
  // It has said nothing for two hours, and the platform has counted on.
  const row = { thing_id: 7, time: now() - 7200, data: readings };
  const socket = new FakeSocket().asPlatformSocket;
  const { page, ...props } = propsOf(category);
  // Other things measure the same in other units.
  const param_data = [reading("enrg", "Grid", 0, "MWh"), reading("fuel_consumption", "Used", 0, "gal")];
  const live = { thing, row, socket, status: "1", digest: { param_data } } as unknown as MapPanelProps;
  const { container } = render(
    <PanelContent {...props} {...live} page={{ ...page, getRemoteAccess: () => false }} isNarrow={false} />,
  );
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  const queries = vi.mocked(getThingsParameterData).mock.calls.map(([, query]) => query);
  expect([
    linesOf(container),
    queries.map((query) =>
      [query.aggregation_period, query.parameters.join(), query.parameter_attributes.join()].join(" "),
    ),
  ]).toEqual([lines, asked]);
  // All but the sums of whole days begin with today.
  const midnight = Date.parse("2026-03-10T00:00Z") / 1000;
  const ofToday = queries.filter(({ aggregation_period }) => aggregation_period !== 86_400);
  expect(ofToday.map(({ from_time }) => from_time)).toEqual(ofToday.map(() => midnight));
});

test("a generator's panel says that its runs could not be loaded, and asks again for who wants it", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const StartDate = "2026-03-09T06:00:00Z";
  // Sums of 0 come from what isn't measured.
  const aggregate_data = {
    calculated_runhour: { sum: 9000 },
    fuel_consumption: { sum: 0 },
    enrg: { sum: 0 },
  };
  const run = {
    Id: 1,
    StartDate,
    EndDate: "2026-03-09T08:30:00Z",
    Devices: ["7"],
    Details: { aggregate_data },
  };
  vi.mocked(getMissionList)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ response: { Status: "success", Missions: [run] } });
  const { page, ...props } = propsOf(18);
  const live = { thing: fitted(18), socket: new FakeSocket(), digest: { param_data: [] }, status: "1" };
  const machine = { ...props, ...live, page: { ...page, getRemoteAccess: () => false } };
  // Few controllers warn of anything.
  live.thing.parameters!.push(reading("com_warn_st", "Common Warning", 0));
  machine.row.data["com_warn_st"] = 1;
  render(<PanelContent {...(machine as unknown as MapPanelProps)} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  expect(textOf(screen.getByRole("region", { name: "Genset Status" }))).toBe("Genset Status Common Warning");
  const told = () => textOf(screen.getByText("Last DG Run Details").parentElement!);
  expect(told()).toContain("Could not be loaded");
  await press("Try again");
  expect(told()).toBe(
    "Last DG Run Details 09 Mar 2026, 06:00 to 08:30 Runhour 02 : 30 Hrs Fuel Consumption NA Energy NA NA",
  );
});

test("the panel of an air-quality station tells of the newest hour, of the day's extremes and of the weather", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const hours = [90, 42, 180].map((value, place) => ({
    thing_id: 7,
    time: now() - 3600 * (3 - place),
    parameter_values: {
      aqi: { value, responsible_parameter: place < 2 ? "temp" : "pm10" },
      pm10: { aqi_subindex: value },
    },
  }));
  vi.mocked(getThingsParameterData)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", data: hours });
  const parameters = [
    reading("pm10", "PM10", 210, "µg/m3"),
    reading("temp", "Temperature", 88, "°F"),
    reading("humid", "Humidity", 44, "%"),
    reading("aqi", "AQI", 0),
  ];
  const panel = { real_time_parameters: ["pm10", "temp"].map((key) => ({ key })) };
  const categories = [{ id: 22, name: "Station", pages: { panel } }];
  const props = propsOf(22, { pm10: 210, temp: 88, humid: 44 }, categories);
  const page = { ...props.page, vendor_id: PELLMORA, user_preferences: { timezone: "Asia/Dubai" } };
  const station = { page, thing: { ...props.thing, parameters } };
  const panelOf = (isNarrow: boolean) => <AirQualityPanel {...props} {...station} isNarrow={isNarrow} />;
  const { container, rerender } = render(panelOf(false));
  const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  await settle();
  expect(screen.getByRole("alert").textContent).toContain("The AQI could not be loaded.");
  fireEvent.click(screen.getByText("Try again"));
  await settle();
  const parts = container.querySelectorAll("p, dt, dd, li");
  expect([...parts].map(({ textContent }) => textContent.trim())).toEqual([
    ...["180 AQI | Moderate", "PM10 (210.00 µg/m3)", "Temperature", "88.00 °F", "Humidity", "44.00 %"],
    ...["Min", "42", "Max", "180"],
  ]);
  const { config, series_data } = vi.mocked(GraphHighcharts).mock.lastCall![0].graphData!;
  expect(config!.timezone).toBe("Asia/Dubai");
  const [{ data }] = series_data as [{ data: number[][] }];
  expect(data.map(([, value]) => value).slice(-4)).toEqual([90, 42, 180, null]);
  // A phone has all readings in place of the chart, each underlined by what it counts now.
  rerender(panelOf(true));
  const readings = screen.getAllByRole("listitem");
  expect(readings.map((one) => [one.textContent, one.style.borderBottomColor])).toEqual([
    ["210.00PM10µg/m3", "rgb(255, 255, 0)"],
    ["88.00Temperature°F", ""],
  ]);
  rerender(panelOf(false));
  // A panel that stays open rates the air of now.
  const next = { ...hours[2]!, time: now(), parameter_values: { aqi: { value: 40 } } };
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [...hours, next] });
  await act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));
  expect(container.querySelector("p")!.textContent).toBe("40 AQI | Good");
});

interface Series {
  data: number[][];
  tooltip: { valueSuffix?: string; pointFormatter?(this: { y: number }): string };
}
const valuesOf = ({ data }: Series) => data.flatMap(([, value]) => value ?? []);
/** What is read where the pointer is, point by point. */
const statesIn = (series: Series) =>
  valuesOf(series).map((y) => /(\w+)<\/b>/.exec(series.tooltip.pointFormatter!.call({ y }))![1]);

test("the panel of an electrical machine has what its meter counted, and when it ran in the last days", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const data = [0, 1].map((mc_st) => ({
    thing_id: 7,
    time: now() - 60 * (2 - mc_st),
    parameter_values: { mc_st, mt_power: 14 * mc_st },
  }));
  vi.mocked(getThingsParameterData).mockReset().mockResolvedValue({ status: "success", data });
  vi.mocked(GraphHighcharts).mockClear();
  const parameters = [reading("mt_energy", "Energy", 5120, "kWh"), reading("mt_power", "Power", 14, "kW")];
  const { thing, ...props } = propsOf(78, { mt_energy: 5121, mt_power: 14, mc_st: 1 });
  const socket = new FakeSocket();
  const live = { thing: { ...thing, parameters }, socket: socket.asPlatformSocket };
  const { container } = render(<ElectricalMachinePanel {...props} {...live} isNarrow={false} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  expect(textOf(container.querySelector(".map-panel-counter")!)).toBe("5121.00 Meter Reading (kWh)");
  const drawn = () =>
    vi
      .mocked(GraphHighcharts)
      .mock.calls.slice(-2)
      .map(([{ graphData }]) => graphData!.series_data![0] as Series);
  const [states, power] = drawn();
  expect(statesIn(states!)).toEqual(["Off", "On"]);
  expect([valuesOf(power!), power!.tooltip.valueSuffix]).toEqual([[0, 14], " kW"]);
  // They go on with what the machine says, and with no other's words.
  for (const thing_id of [7, 8]) {
    const message = { thing_id, time: now() + thing_id, type: "raw", data: { mc_st: 0, mt_power: thing_id } };
    socket.receive(SocketMessage.newData, message);
  }
  await act(async () => void (await vi.advanceTimersByTimeAsync(1000)));
  expect([statesIn(drawn()[0]!), valuesOf(drawn()[1]!)]).toEqual([
    ["Off", "On", "Off"],
    [0, 14, 7],
  ]);
  const queries = vi.mocked(getThingsParameterData).mock.calls.map(([, query]) => query);
  expect(queries.map(({ parameters, from_time }) => [from_time, ...parameters])).toEqual([
    [Date.parse("2026-03-03T10:00Z") / 1000, "mc_st", "mt_power"],
  ]);
});

test("when a DC meter had supply, its trend says Up", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const data = [0, 1].map((avl_st) => ({
    thing_id: 7,
    time: now() - 60 * (2 - avl_st),
    parameter_values: { avl_st },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  vi.mocked(GraphHighcharts).mockClear();
  const { page, ...props } = propsOf(77);
  const live = { thing: fitted(77), socket: new FakeSocket().asPlatformSocket } as unknown as MapPanelProps;
  render(<PanelContent {...props} {...live} page={page} isNarrow={false} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  const [{ graphData }] = vi.mocked(GraphHighcharts).mock.calls[0]!;
  expect(statesIn(graphData!.series_data![0] as Series)).toEqual(["Down", "Up"]);
});

test("another range of a panel's trends is asked for with its own days", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  vi.mocked(getThingsParameterData).mockReset().mockResolvedValue({ status: "success", data: [] });
  const { page, ...props } = propsOf(86);
  const live = { thing: fitted(86), socket: new FakeSocket().asPlatformSocket } as unknown as MapPanelProps;
  render(<PanelContent {...props} {...live} page={page} isNarrow={false} />);
  const settle = () => act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  await settle();
  for (const range of ["This Month", "last 7 Days", "last 30 Days"]) {
    fireEvent.mouseDown(screen.getByLabelText("Range of Parameter Trends"));
    await settle();
    fireEvent.click(screen.getAllByTitle(range).at(-1)!);
    await settle();
  }
  const day = (at: string) => Date.parse(at) / 1000;
  const averages = {
    data_type: "aggregate",
    aggregation_period: 86_400,
    parameters: ["flow"],
    parameter_attributes: ["avg"],
    things: [7],
  };
  // The thing's day may begin earlier than the user's.
  const daysOf = (from: string, upto: string) => ({
    from_time: day(from) - 43_200,
    upto_time: day(upto) - 1,
  });
  expect(vi.mocked(getThingsParameterData).mock.calls.slice(1)).toEqual([
    [
      { client_id: 1, application_id: 16 },
      { ...averages, ...daysOf("2026-03-01T00:00Z", "2026-04-01T00:00Z") },
    ],
    [
      { client_id: 1, application_id: 16 },
      {
        data_type: "raw",
        aggregation_period: 0,
        parameters: ["flow"],
        parameter_attributes: [],
        things: [7],
        // To the second, while this test takes some of them.
        from_time: expect.closeTo(day("2026-03-03T10:00Z"), -1),
        upto_time: day("2026-03-11T00:00Z") - 1,
      },
    ],
    [
      { client_id: 1, application_id: 16 },
      { ...averages, ...daysOf("2026-02-08T00:00Z", "2026-03-11T00:00Z") },
    ],
  ]);
});

test("the trends on a tank's card begin with the last seven days, reading by reading", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  vi.mocked(getThingsParameterData).mockReset().mockResolvedValue({ status: "success", data: [] });
  const { page } = propsOf(71);
  render(<TankTrend page={page} thing={fitted(71)} socket={new FakeSocket().asPlatformSocket} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  const queries = vi.mocked(getThingsParameterData).mock.calls.map(([, query]) => query);
  expect(queries.map(({ data_type, parameters }) => [data_type, ...parameters])).toEqual([
    ["raw", "fuel"],
    ["aggregate", "fuel_consumption", "fuel_filled"],
  ]);
  expect(queries[0]!.from_time).toBe(Date.parse("2026-03-03T00:00Z") / 1000);
});

test("what a tank has used and what was filled up to now comes by itself to a panel that stays open", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const { page } = propsOf(71);
  const used = async (sum: number) => {
    const values = { fuel_consumption: { sum }, fuel_filled: { sum: 40 } };
    vi.mocked(getThingsParameterData).mockImplementation(async (_, { aggregation_period }) => ({
      status: "success",
      data: aggregation_period ? [{ thing_id: 7, time: now() - 3600, parameter_values: values }] : [],
    }));
    await act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));
    const drawn = vi.mocked(GraphHighcharts).mock.calls.slice(-2);
    return drawn.flatMap(([{ graphData }]) =>
      (graphData!.series_data as { name: string; data: [number, number | null][] }[]).flatMap(
        ({ name, data }) => data.flatMap(([, value]) => (value === null ? [] : `${name} ${value}`)),
      ),
    );
  };
  render(<TankTrend page={page} thing={fitted(71)} socket={new FakeSocket().asPlatformSocket} />);
  expect([await used(12), await used(15)]).toEqual([
    ["Fuel Consumption 12", "Fuel Filled 40"],
    ["Fuel Consumption 15", "Fuel Filled 40"],
  ]);
});

test("what a meter has counted today grows on a panel that stays open", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00Z") });
  const count = (calculated_energy: number, calculated_avl: number) => {
    const parameter_values = {
      calculated_energy: { sum: calculated_energy },
      calculated_avl: { sum: calculated_avl },
    };
    const data = [{ thing_id: 7, time: Math.floor(now() / 86_400) * 86_400, parameter_values }];
    vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  };
  count(64, 18_000);
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  const { page, ...props } = propsOf(77);
  const live = { thing: fitted(77), socket: new FakeSocket(), status: "1" } as unknown as MapPanelProps;
  const { rerender } = render(<PanelContent {...props} {...live} page={page} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  expect(screen.getByRole("alert").textContent).toContain("Today's energy could not be loaded.");
  // What the meter itself says is there.
  expect(textsOf("dt").map((name) => name.trim())).toEqual(["Voltage", "Current", "Power"]);
  await press("Try again");
  const told = () => [
    screen.getByText(/^Today's Energy/).textContent,
    textOf(screen.getByText("Availability %").nextElementSibling!),
  ];
  expect(told()).toEqual(["Today's Energy 64.00 kWh", "50.00 %"]);
  count(70, 27_000);
  await act(async () => void (await vi.advanceTimersByTimeAsync(RENEWAL)));
  expect(told()).toEqual(["Today's Energy 70.00 kWh", "75.00 %"]);
  // With the first reading of the next day it begins anew.
  vi.setSystemTime(Date.parse("2026-03-11T01:00Z"));
  count(2, 1800);
  const row = { ...props.row, time: now() };
  rerender(<PanelContent {...props} {...live} row={row} page={page} />);
  await act(async () => void (await vi.advanceTimersByTimeAsync(500)));
  expect(told()).toEqual(["Today's Energy 2.00 kWh", "50.00 %"]);
});
