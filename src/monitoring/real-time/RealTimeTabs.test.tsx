import { fireEvent, render, screen } from "@testing-library/react";
import type { ComponentProps } from "react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { buildThingCategories } from "@/data/categories";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { textsOf } from "@/kit/fake-user";
import type { SubViewProps } from "../pieces/sub-view-props";
import { textOf } from "../pieces/text-of";
import { GenericRealTime } from "./GenericRealTime";
import { genericTabs, template17Tabs, template24Tabs, type TabsOptions } from "./panels";
import { MainsRealTimeView } from "./MainsRealTimeView";
import { RealTimeBody } from "./RealTimeBody";
import { RealTimeTabs } from "./RealTimeTabs";

vi.mock("@/data/socket/open", () => ({ openSocket: () => new FakeSocket(), closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({ getClientThingsList: vi.fn(), getVendorThingsList: vi.fn() }));
vi.mock("./ActivitySide", () => ({ ActivitySide: () => null }));
/** Says where the needle is on its scale, whether that ends in red, and the unit. */
vi.mock("../pieces/widgets/DetailGraph", () => ({
  DetailGraph: ({ graphData: { config, series_data } }: { graphData: GraphData }) => {
    const [{ data }] = series_data as [{ data: number[] }];
    const { min, max, labels } = config!.yAxis as {
      min: number;
      max: number;
      labels: { formatter(this: { value: number }): string };
    };
    const end = labels.formatter.call({ value: max }).includes("#ff0000") ? `${max} (red)` : max;
    return <i>{`${data[0]} in ${min}-${end} ${(config!.title as { text: string }).text}`}</i>;
  },
}));

afterEach(() => {
  vi.unstubAllGlobals();
  setUserZone();
});

const options: TabsOptions = {
  panels: { engine: () => "Engine's dials", generator: () => "Generator's dials", mains: () => null },
  engineKeys: ["fuel"],
};

function viewOf(data: object, OnOffStatus = "1", tabs = options) {
  const parameters = Object.keys(data).map((key) => ({ key, name: key }));
  const thing = { id: 1, name: "DG 1", category: 18, parameters };
  const page = { user_preferences: {} };
  const subject = {
    page,
    thing,
    row: { thing_id: 1, time: 1, data, OnOffStatus },
    digest: { param_data: [] },
  };
  return <RealTimeTabs {...(subject as unknown as SubViewProps)} options={tabs} />;
}

test("the part in sight stays when a message brings values of another one", () => {
  const { rerender } = render(viewOf({ volt: 230 }));
  rerender(viewOf({ volt: 230, fuel: 40 }));
  expect(screen.getByText("Engine")).toBeTruthy();
  expect(screen.getByText("Generator's dials")).toBeTruthy();
});

test("only the dials of a silent set stand under the time of their values", () => {
  const { rerender } = render(viewOf({ volt: 230 }));
  expect(screen.queryByText(/^Last values/)).toBeNull();
  rerender(viewOf({ volt: 230 }, "2"));
  expect(screen.getByText(/^Last values \(0?1 Jan 1970/)).toBeTruthy();
});

test("a part of which nothing is measured says so", () => {
  render(viewOf({ mc_st: 1 }, "1", genericTabs));
  expect(screen.getByText("No Data Found")).toBeTruthy();
});

test("a tank tells its level also where nobody knows its size, nor when it was filled", () => {
  const { container } = render(viewOf({ fuel: 40 }, "1", genericTabs));
  expect([...container.querySelectorAll("section[aria-label]")].map(textOf)).toEqual([
    "40.00 % Last Fuel Filled: NA",
  ]);
});

const mains = [
  "567 Active Energy (kWh)",
  "0.9 in 0-1 0.90 Power Factor",
  "15 in 0-200 (red) kW 15.00 Active Power 5.00 (Y)",
  "240 in 0-300 (red) V 240.00 L-N Voltage 243.00 (B)",
  "49 in 0-60 (red) Hz 49.00 Frequency",
  "415 in 0-500 (red) V 415.00 L-L Voltage",
  "Apparent Power 17.00 kVA",
  "Reactive Power 8.00 kVAr",
  "Apparent Energy 610.00 kVAh",
  "Reactive Energy 220.00 kVArh",
];
const generator = [
  "1234 Active Energy (kWh)",
  "0.8 in 0-2 Leading 0.80 Lagging Power Factor",
  "20 in 0-200 (red) kW 20.00 Active Power 7.00 (R)",
  "55 in 0-120 (red) % 55.00 Load",
  "50 in 40-60 (red) Hz 50.00 Frequency",
  "30 in 0-150 (red) A 30.00 Current 31.00 (R) 32.00 (Y) 33.00 (B)",
  "230 in 0-300 (red) V 230.00 L-N Voltage 231.00 (R)",
  "L-L Voltage 400.00 V 401.00 (RY)",
  "Apparent Power 25.00 kVA",
  "Reactive Power 0.00 kVAr",
  "Apparent Energy 1300.00 kVAh",
  "Reactive Energy 400.00 kVArh",
];
const fuel = "80.00 L / 200.00 L Last Fuel Filled: 45.50 L";

test.each<[string, TabsOptions, Partial<PageProps>, Record<string, string[]>]>([
  [
    "generic",
    genericTabs,
    {},
    {
      Engine: [
        `${fuel} (Filled on 08 Jan 2026, 07:30)`,
        "02:30 Runhour (Hr)",
        "321 Fuel Meter (L)",
        "1500 in 0-2000 (red) RPM 1500.00 Engine Speed",
        "12.6 in 0-40 V 12.60 Battery Voltage",
        "80 in 0-120 (red) °C 80.00 Coolant Temperature",
        "4 in 0-10 (red) bar 4.00 Oil Pressure",
      ],
      Generator: generator,
      Mains: mains,
    },
  ],
  [
    "variant",
    template24Tabs,
    {},
    {
      Engine: [
        `${fuel} (Filled on 08 Jan 2026, 07:30)`,
        "12.6 in 0-30 (red) V 12.60 Battery Voltage",
        "1500 in 0-2000 (red) RPM 1500.00 Engine Speed",
        "80.00 °C Coolant Temperature",
        "4 in 0-10 (red) bar 4.00 Oil Pressure",
        "02:30 Runhour",
      ],
      Generator: [
        "55 in 0-100 (red) % 55.00 Load",
        "1234.00 Active Energy (kWh)",
        "50 in 0-60 (red) Hz 50.00 Frequency",
        "30 in 0-60 (red) A 30.00 Current 31.00 (R) 32.00 (Y) 33.00 (B)",
        "20 in 0-110 (red) kW 20.00 Active Power 7.00 (R) NA (Y) NA (B)",
        "230 in 0-260 (red) V 230.00 L-N Voltage 231.00 (R) NA (Y) NA (B)",
        "L-L Voltage 400.00 V 401.00 (R) NA (Y) NA (B)",
        "Power Factor 0.80",
        "Apparent Power 25.00 kVA",
        "Reactive Power 0.00 kVAr",
        "Apparent Energy 1300.00 kVAh",
        "Reactive Energy 400.00 kVArh",
      ],
      Mains: [
        "240 in 0-260 (red) V 240.00 L-N Voltage NA (R) NA (Y) 243.00 (B)",
        "567.00 Active Energy (kWh)",
        "415 in 0-450 (red) V 415.00 L-L Voltage",
        "0.9 in 0-2 (red) 0.90 Power Factor",
        "15 in 0-200 (red) kW 15.00 Active Power NA (R) 5.00 (Y) NA (B)",
        "49 in 0-60 (red) Hz 49.00 Frequency",
        "Apparent Power 17.00 kVA",
        "Reactive Power 8.00 kVAr",
        "Apparent Energy 610.00 kVAh",
        "Reactive Energy 220.00 kVArh",
      ],
    },
  ],
  [
    "default, by one maker and on the user's clock",
    template17Tabs,
    { vendor_id: 1062, user_preferences: { time_format: "12_hr" } },
    {
      Engine: [
        `${fuel} (Filled on 08 Jan 2026, 07:30 AM)`,
        "02:30 Runhour (SMU)",
        "321 Fuel Meter (L)",
        "1500 in 0-2000 (red) RPM 1500.00 Engine Speed",
        "12.6 in 0-32 (red) V 12.60 Battery Voltage",
        "80 in 0-120 (red) °C 80.00 Coolant Temperature",
        "4 in 0-800 bar 4.00 Oil Pressure",
      ],
      // Current and power follow the rating, and the voltage between the phases goes first.
      Generator: [
        "1234 Active Energy (kWh)",
        "0.8 in 0-2 Leading 0.80 Lagging Power Factor",
        "20 in 0-60 (red) kW 20.00 Active Power 7.00 (R)",
        "55 in 0-120 (red) % 55.00 Load",
        "50 in 0-60 (red) Hz 50.00 Frequency",
        "30 in 0-104.3775 (red) A 30.00 Current 31.00 (R) 32.00 (Y) 33.00 (B)",
        "300 in 0-300 V 400.00 L-L Voltage 401.00 (RY)",
        "L-N Voltage 230.00 V 231.00 (R)",
        "Apparent Power 25.00 kVA",
        "Reactive Power 0.00 kVAr",
        "Apparent Energy 1300.00 kVAh",
      ],
      // Its mains have shorter scales.
      Mains: mains.map((dial) => dial.replace("0-300", "0-260").replace("0-500", "0-450")),
    },
  ],
  [
    "default, by the partner whose sets carry the most",
    template17Tabs,
    { vendor_id: 1975 },
    { Generator: generator.map((dial) => dial.replace("0-150 (red) A", "0-300 (red) A")) },
  ],
])("what each part of a set tells on the %s page", (_name, tabs, more, expected) => {
  const measured: Record<string, [value: number, name: string, unit: string]> = {
    fuel: [40, "Fuel", "%"],
    rpm: [1500, "Engine Speed", "RPM"],
    vbat: [12.6, "Battery Voltage", "V"],
    temp: [80, "Coolant Temperature", "°C"],
    press: [4, "Oil Pressure", "bar"],
    fuel_consume: [321, "Fuel Meter", "L"],
    load_percentage: [55, "Load", "%"],
    enrg: [1234, "Energy", "kWh"],
    hz: [50, "Frequency", "Hz"],
    pf: [0.8, "Power Factor", ""],
    curr: [30, "Current", "A"],
    cur_ir: [31, "Current R", "A"],
    cur_iy: [32, "Current Y", "A"],
    cur_ib: [33, "Current B", "A"],
    watt: [20, "Power", "kW"],
    gpow_r: [7, "Power R", "kW"],
    volt: [230, "Voltage", "V"],
    gvol_r: [231, "Voltage R", "V"],
    volt_p: [400, "Line Voltage", "V"],
    gvol_ry: [401, "Voltage RY", "V"],
    apow: [25, "Apparent Power", "kVA"],
    rpow: [0, "Reactive Power", "kVAr"],
    ga_energy: [1300, "Apparent", "kVAh"],
    gr_energy: [400, "Reactive", "kVArh"],
    mvol: [240, "Mains Voltage", "V"],
    mvol_b: [243, "Mains Voltage B", "V"],
    mt_energy: [567, "Mains Energy", "kWh"],
    mfreq: [49, "Mains Frequency", "Hz"],
    mt_pf: [0.9, "Mains Power Factor", ""],
    mt_power: [15, "Mains Power", "kW"],
    mpow_y: [5, "Mains Power Y", "kW"],
    mvolt_p: [415, "Mains Line Voltage", "V"],
    ma_power: [17, "Mains Apparent Power", "kVA"],
    mr_power: [8, "Mains Reactive Power", "kVAr"],
    ma_energy: [610, "Mains Apparent", "kVAh"],
    mr_energy: [220, "Mains Reactive", "kVArh"],
  };
  const keys = Object.keys(measured);
  const parameters = keys.map((key) => ({ key, name: measured[key]![1], unit: measured[key]![2] }));
  const lifetime = {
    key: "calculated_runhour",
    name: "Runhour",
    aggregated_value: { lifetime: { sum: 9000 } },
  };
  const data = Object.fromEntries(keys.map((key) => [key, measured[key]![0]]));
  const thing = {
    id: 1,
    name: "DG 1",
    category: 18,
    parameters: [...parameters, lifetime],
    thing_details: { capacity: 200, kva: 62.5 },
    latest_events: { tags: { "Fuel Filled": { event_time: 1_767_857_400, data: { fuel_filled: 45.5 } } } },
  };
  const subject = {
    page: { user_preferences: {}, ...more },
    thing,
    row: { thing_id: 1, time: 1, data, OnOffStatus: "1" },
    // Another thing of the list measures in other units.
    digest: { param_data: parameters.map((parameter) => ({ ...parameter, unit: "other" })) },
  };
  const { container } = render(<RealTimeTabs {...(subject as unknown as SubViewProps)} options={tabs} />);
  const told = Object.keys(expected).map((part) => {
    fireEvent.click(screen.getByText(part));
    return [part, [...container.querySelectorAll("section[aria-label], .gauge-minor > div")].map(textOf)];
  });
  expect(Object.fromEntries(told)).toEqual(expected);
});

test.each<[string, category: number, measured: Record<string, number>, expected: string[], large: number]>([
  [
    "vehicle",
    67,
    { speed: 62, vbat: 12.6, lifetime_distance: 4321.7, fuel: 40 },
    [
      "62 in 0-120 (red) u 62.00 The speed",
      "12.6 in 0-16 (red) u 12.60 The vbat",
      "4321 The lifetime_distance (u)",
    ],
    1,
  ],
  [
    "compressor",
    73,
    { rpm: 1480, ain_press: 7.5, press: 0, oil_temp: 80, temp: 90, rnhr: 321.9, vbat: 12.6 },
    [
      "1480 in 0-2500 (red) u 1480.00 The rpm",
      "7.5 in 0-14 (red) u 7.50 The ain_press",
      "0 in 0-10 (red) u 0.00 The press",
      "80 in 0-120 (red) u 80.00 The oil_temp",
      "90 in 0-120 (red) u 90.00 The temp",
      "321 The rnhr (u)",
    ],
    1,
  ],
  [
    "cold store in the frost",
    45,
    { temperature: -18, humidity: 0 },
    ["0 in 0-40 (red) u -18.00 The temperature", "0 in 0-100 (red) u 0.00 The humidity"],
    0,
  ],
  [
    "meter of three phases",
    79,
    { mt_energy: 567.9, mvol: 230, mvol_r: 231, mvol_b: 229, mcurr: 0, mcur_iy: 3 },
    [
      "567 The mt_energy (u)",
      "230 in 0-300 (red) u 230.00 The mvol 231.00 (R) 229.00 (B)",
      "0 in 0-200 (red) u 0.00 The mcurr 3.00 (Y)",
    ],
    0,
  ],
])("the dials of a %s follow its category", (_name, category, measured, expected, large) => {
  const parameters = Object.keys(measured).map((key) => ({ key, name: `The ${key}`, unit: "u" }));
  const others = ["co2", "mt_power", "mvol_y"].map((key) => ({ key, name: "Another's" }));
  const thing = { id: 1, name: "Thing 1", category, parameters };
  const subject = {
    page: {},
    thing,
    row: { thing_id: 1, time: 1, data: measured, OnOffStatus: "1" },
    live: {
      totalData: { things_categories: buildThingCategories(false) },
      // Other things of the list measure more.
      digest: { param_data: [...parameters, ...others] },
    },
  };
  const { container } = render(
    <RealTimeBody {...(subject as unknown as ComponentProps<typeof RealTimeBody>)} />,
  );
  expect([...container.querySelectorAll("section[aria-label]")].map(textOf)).toEqual(expected);
  expect(container.querySelectorAll(".larger-graph")).toHaveLength(large);
});

test.each([
  [
    "no frequency, and a silent one its last, in 24 hours",
    genericTabs,
    1100,
    "--",
    "Last values (10 Jan 2026, 22:07)",
  ],
  ["the same by the user's own clock", template17Tabs, 1100, "--", "Last values (10 Jan 2026, 10:07 PM)"],
  [
    "its frequency all the same, if it is of one maker",
    template17Tabs,
    1062,
    "50.00",
    "Last values (10 Jan 2026, 10:07 PM)",
  ],
])("a stopped set tells %s", (_name, tabs, vendor_id, whileStopped, heading) => {
  setUserZone("UTC");
  const time = Date.parse("2026-01-10T22:07Z") / 1000;
  const parameters = ["rpm", "hz"].map((key) => ({ key, name: key }));
  const thing = { id: 1, name: "DG 1", category: 18, parameters };
  // Another set of the list measures more: those dials are not this one's.
  const others = ["vbat", "fuel_press", "fuel_consume", "rnhr", "pf", "mvol"];
  const param_data = others.map((key) => ({ key, name: `Another's ${key}` }));
  const viewAt = (OnOffStatus: string) => {
    const row = { thing_id: 1, time, data: { rpm: 0, hz: 50 }, OnOffStatus };
    const subject = {
      page: { vendor_id, user_preferences: { time_format: "12_hr" } },
      thing,
      row,
      digest: { param_data },
    };
    return <RealTimeTabs {...(subject as unknown as SubViewProps)} options={tabs} />;
  };
  const { container, rerender } = render(viewAt("0"));
  const told = () => textsOf(".last-values, .gauge-name, .gauge-value", container);
  expect(told()).toEqual(["0.00", "rpm"]);
  fireEvent.click(screen.getByText("Generator"));
  expect(told()).toEqual([whileStopped, "Frequency"]);
  rerender(viewAt("2"));
  expect(told()).toEqual([heading, "50.00", "Frequency"]);
});

test.each([
  ["keep their places", genericTabs, 1400],
  ["take those of a phone", template24Tabs, 390],
])("in a window that becomes narrow, the dials %s", (_name, tabs, widthOfSameOrder) => {
  const data = Object.fromEntries(["fuel", "rpm", "vbat", "temp", "press"].map((key) => [key, 1]));
  const dials = () => textsOf(".gauge-name");
  const openAt = (width: number) => {
    vi.stubGlobal("innerWidth", width);
    return render(viewOf(data, "1", tabs));
  };
  const { unmount } = openAt(widthOfSameOrder);
  const expected = dials();
  unmount();
  openAt(1400);
  vi.stubGlobal("innerWidth", 390);
  fireEvent(window, new Event("resize"));
  expect(dials()).toEqual(expected);
});

test.each([
  ["", getClientThingsList, {}, false, "0-300 (red)"],
  [", on the scales of its maker", getClientThingsList, { vendor_id: 1062 }, false, "0-260 (red)"],
  [
    ", also when it is silent, and to a partner who looks at those of all customers",
    getVendorThingsList,
    { dg_in_iot_mode: true, fetch_vendor_list: true, thing_type: 78 },
    true,
    "0-300 (red)",
  ],
])("an electrical machine tells what it takes from the mains%s", async (_, list, hub, isSilent, volts) => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  const measured: Record<string, number> = {
    mvol: 231,
    mt_energy: 567,
    mt_pf: 0.9,
    mpf_r: 0.8,
    mt_power: 650,
  };
  Object.assign(measured, { mpow_y: 5, mcurr: 30, mcur_ib: 33, ma_power: 17, mrun_hr: 7260 });
  const machine = {
    id: 1,
    name: "Mill 1",
    category: 78,
    last_data_received_time: now() - (isSilent ? 86_400 : 0),
    parameters: Object.entries(measured).map(([key, value]) => ({ key, name: key, value, unit: "u" })),
    thing_details: { serial_no: "S7", operation_mode: "auto" },
  };
  // Only the machine beside it has meters for these.
  const parameters = ["mfreq", "mvolt_p", "mr_power"].map((key) => ({
    key,
    name: key,
    value: 50,
    unit: "u",
  }));
  const neighbour = { id: 2, name: "Mill 2", category: 78, last_data_received_time: now(), parameters };
  vi.mocked(list).mockResolvedValue({ status: "success", things: [neighbour, machine] });
  const page = {
    ...hub,
    client_id: 5,
    application_id: 16,
    user_preferences: {},
    location: { pathname: "/real-time", search: "?thing_id=1", hash: "" },
    history: { push: vi.fn(), name: vi.fn() },
    getRemoteAccess: () => false,
  } as unknown as PageProps;
  const { container } = render(<MainsRealTimeView {...page} />);
  await screen.findByText("Mill 1");
  const blocks = container.querySelectorAll(".machine-header-lines, section[aria-label], .gauge-minor > div");
  expect([...blocks].map(textOf)).toEqual([
    "Serial Number - S7 Lifetime Runhour - 00 : 00 Hrs",
    "567 Active Energy (u)",
    "0.9 in 0-1 u 0.90 Power Factor 0.80 (R)",
    "650 in 0-1000 (red) u 650.00 Active Power 5.00 (Y)",
    `231 in ${volts} u 231.00 L-N Voltage`,
    "30 in 0-150 (red) u 30.00 Avg Cur 33.00 (B)",
    "Apparent Power 17.00 u",
    "Run Hour 2 hours, 1 minute",
  ]);
  expect(screen.queryAllByText(/^Last values/)).toHaveLength(Number(isSilent));
});

test.each([
  ["an electrical machine", 78, MainsRealTimeView],
  ["a vehicle", 67, GenericRealTime],
])("%s that measures nothing says so in place of its dials", async (_name, category, View) => {
  const things = [{ id: 1, name: "Thing 1", category, last_data_received_time: now(), parameters: [] }];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const page = {
    client_id: 5,
    application_id: 16,
    user_preferences: {},
    location: { pathname: "/real-time", search: "?thing_id=1", hash: "" },
    history: { push: vi.fn(), name: vi.fn() },
    getRemoteAccess: () => false,
  } as unknown as PageProps;
  render(<View {...page} />);
  expect(await screen.findByText("No Data Found")).toBeTruthy();
});
