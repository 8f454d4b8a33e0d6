import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { noop } from "es-toolkit";
import type { ComponentType } from "react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { readIsoTime, RENEWAL, setUserZone, type TimeRange } from "@/data/time";
import { choose, enterDate, isDialogOpen, offered, press, textsOf, type } from "@/kit/fake-user";
import { PanelDetailsPopup } from "./pop-up/PanelDetailsPopup";
import { SitePanelView } from "./panel-view/SitePanelView";
import { SiteWarehouseView } from "./warehouse/SiteWarehouseView";

let socket: SubscribedSocket;
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things");
vi.mock("@/data/endpoints/data");
interface Chart {
  graphData?: {
    config: {
      timezone?: string;
      yAxis?: { title?: { text: string } };
      tooltip?: { valueSuffix?: string };
    };
    series_data: { name: string; data: unknown }[];
  };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: Chart) => (
    <output
      data-zone={graphData?.config.timezone}
      title={`${graphData?.config.yAxis?.title?.text}${graphData?.config.tooltip?.valueSuffix}`}
    >
      {JSON.stringify(graphData?.series_data.map(({ name, data }) => [name, data]))}
    </output>
  ),
}));

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const MIDNIGHT = NOW - 36_000;
/** A cold room that is warmer than the others. */
const SHOP_ROOM = 51;
const thingOf = (
  id: number,
  category: number,
  name: string,
  readings: Record<string, [name: string, unit: string, value: number]>,
) =>
  ({
    id,
    category,
    name,
    status: "online",
    last_data_received_time: NOW - 60,
    parameters: Object.entries(readings).map(([key, [name, unit, value]]) => ({ key, name, unit, value })),
  }) as unknown as Thing;
const things = [
  thingOf(9114, 79, "Main meter", {
    mt_power: ["Power", "kW", 12],
    mvol: ["Voltage", "V", 230],
    mcurr: ["Current", "A", 7],
    mt_pf: ["PF", "", 0.9],
  }),
  thingOf(2, 80, "Freezer", {
    watt: ["Power", "W", 300],
    volt: ["Voltage", "V", 229],
    curr: ["Current", "A", 2],
    temp: ["Temp", "°C", -18],
  }),
  thingOf(9122, 81, "Cold room", { temp: ["Temp", "°C", 4] }),
];

/** An hour has less of it than a day. */
const sumOver = (seconds?: number) => (seconds === 3600 ? 100 : 4000);

beforeEach(() => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: NOW * 1000 });
  socket = new SubscribedSocket();
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things, things_categories: [] });
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { things: ids, data_type, aggregation_period, parameters, parameter_attributes }) =>
      ({
        status: "success",
        data: ids.map((thing_id) => ({
          thing_id,
          time: MIDNIGHT,
          parameter_values: Object.fromEntries(
            parameters.map((key, place) => [
              key,
              data_type === "raw"
                ? place + (thing_id === SHOP_ROOM ? 8 : 1)
                : Object.fromEntries(
                    parameter_attributes!.map((attribute) => [
                      attribute,
                      sumOver(aggregation_period) + place,
                    ]),
                  ),
            ]),
          ),
        })),
      }) as never,
  );
});
afterEach(() => vi.useRealTimers());

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

async function open(Page: ComponentType<PageProps>, changes: Partial<PageProps> = {}) {
  const location = { pathname: "/", search: "", hash: "" };
  const page = {
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 1,
    user_preferences: {},
    location,
    history: { location },
    getRemoteAccess: () => true,
    ...changes,
  } as unknown as PageProps;
  render(<Page {...page} />);
  await settle();
  act(() => socket.connect());
  await settle();
}
const cardOf = (thing: string) => screen.getByLabelText(thing);
const trendOf = (thing: string) => textsOf("output", cardOf(thing)).join();
const cards = () =>
  [...document.querySelectorAll(".site-cards > *")].map((card) => card.getAttribute("aria-label")).join();

const ofDay = (name: string, value: number) => `[["${name}",[[${MIDNIGHT * 1000},${value}]]]]`;

test("meters tell what they read, what they counted today, and the trend of the chosen value", async () => {
  await open(SitePanelView);
  screen.getByText("Showing 3 of 3 things");
  expect(screen.queryByText("No Thing Found")).toBeNull();
  expect(textsOf(".site-card")).toEqual([
    "ConnectedMain meter 10 Mar 2026, 09:59Today's energy consumption4.004.00 kWh" +
      `12.00 kW Power230.00 V Voltage7.00 A Current0.90 Power Factor${ofDay("Power", 1)}`,
    `ConnectedCold room 10 Mar 2026, 09:59Temperature 4.00 °C${ofDay("Temperature", 1)}`,
    "ConnectedFreezer 10 Mar 2026, 09:59Today's energy consumption4001.004001.00 kWh" +
      `300.00 W Power229.00 V Voltage2.00 A Current${ofDay("Power", 5)}`,
  ]);
  const marked = () => textsOf(".site-card [aria-pressed=true]");
  expect(marked()).toEqual(["12.00 kW Power", "300.00 W Power"]);
  // Beside the axis, and behind each value.
  const units = [...document.querySelectorAll("output")].map(({ title }) => title);
  expect(units).toEqual(["Power(kW) kW", " °C", "Power(W) W"]);
  fireEvent.click(screen.getAllByRole("button", { name: /Voltage$/ })[0]!);
  await settle();
  fireEvent.click(screen.getAllByRole("button", { name: /Current$/ })[1]!);
  await settle();
  expect(trendOf("Main meter")).toBe(ofDay("Voltage", 2));
  expect(marked()).toEqual(["230.00 V Voltage", "2.00 A Current"]);
  // They stay chosen while a search hides their cards.
  for (const text of ["room", ""]) {
    type("Search here", text);
    await settle();
  }
  expect([trendOf("Main meter"), marked()[1]]).toEqual([ofDay("Voltage", 2), "2.00 A Current"]);
});

test("the warehouse adds up its generator and the mains, beside its cold rooms and meters", async () => {
  const other = thingOf(9117, 79, "Office meter", { mt_power: ["Power", "kW", 3] });
  const elsewhere = thingOf(50, 79, "Shop meter", {});
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [other, elsewhere, ...things],
  });
  await open(SiteWarehouseView);
  const consumption = screen.getByText("Site Energy Consumption").closest("section")!;
  expect(consumption.textContent).toContain("Total Energy Consumption 4004.00 kWh");
  expect(consumption.textContent).toContain("DG 99.90% (4000.00 kWh)");
  const trends = ["Cold room", "Freezer", "Main meter", "Office meter"].map(trendOf);
  expect(trends).toEqual(["Temperature", "Temperature", "Power", "Power"].map((name) => ofDay(name, 1)));
  expect(cards()).toBe("Cold room,Freezer,Main meter,Office meter");
  within(cardOf("Freezer")).getByText("-18.00 °C");
  for (const reading of ["4000.00", "3.00 kW"]) within(cardOf("Office meter")).getByText(reading);
  expect(textsOf(".site-card [aria-pressed=true]")).toEqual([]);
  fireEvent.click(screen.getAllByRole("button", { name: /Voltage$/ })[0]!);
  expect(trendOf("Main meter")).toBe(ofDay("Voltage", 2));
  const drawable = { Freezer: "Temp", "Main meter": "VoltagePowerCurrentPF" };
  for (const [name, parameters] of Object.entries(drawable)) {
    await press(`Trends of ${name}`);
    expect(textsOf(".site-pop-up fieldset")).toEqual([`Parameter Trends${parameters}`]);
    await press("Close");
  }
});

test("all charts of a site, and those of a thing's trends, are drawn on the user's clock", async () => {
  setUserZone("Asia/Tokyo");
  await open(SitePanelView);
  await press("Trends of Freezer");
  await settle();
  const zones = [...document.querySelectorAll("output")].map(({ dataset }) => dataset["zone"]);
  expect(zones).toEqual(["Asia/Tokyo", "Asia/Tokyo", "Asia/Tokyo", "Asia/Tokyo"]);
});

test("up to five parameters of a machine are compared, and each of them can be left out again", async () => {
  const keys = ["volt", "curr", "watt", "temp", "press", "vbat"];
  const parameters = keys.map((key) => ({ key, name: key.toUpperCase() }));
  const thing = { ...things[1]!, parameters } as Thing;
  const props = { ids: { client_id: 5, application_id: 16 }, thing, candidates: keys };
  const window: TimeRange = [MIDNIGHT, MIDNIGHT + 86_399];
  render(<PanelDetailsPopup {...props} window={window} onRangeChange={noop} closePopUp={noop} />);
  await settle();
  const box = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
  const drawn = () => JSON.parse(textsOf(".site-pop-up output")[0]!).map(([name]: [string]) => name);
  for (const name of ["CURR", "WATT", "TEMP", "PRESS"]) fireEvent.click(box(name));
  expect([drawn(), box("VBAT").disabled]).toEqual([["VOLT", "CURR", "WATT", "TEMP", "PRESS"], true]);
  fireEvent.click(box("CURR"));
  fireEvent.click(box("VBAT"));
  expect(drawn()).toEqual(["VOLT", "WATT", "TEMP", "PRESS", "VBAT"]);
});

test("the warehouse's energy is that of the last thirty days, or of the last twelve months, and a refusal is said", async () => {
  const { generator, mainMeter } = CustomerSpecificIds.warehouse;
  // The main meter counts watt-hours.
  const dayOf = (thing_id: number, date: string, sum: number) => ({
    thing_id,
    time: readIsoTime(date),
    parameter_values: { calculated_energy: { sum }, calculated_mains_energy: { sum } },
  });
  const days = [
    dayOf(mainMeter, "2026-03-09", 4000),
    dayOf(generator, "2026-03-09", 12),
    dayOf(generator, "2026-01-05", 84),
    dayOf(mainMeter, "2025-03-09", 7000),
  ];
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { from_time, upto_time, data_type }) =>
      ({
        status: "success",
        data: days.filter(({ time }) => data_type !== "raw" && time >= from_time && time <= upto_time),
      }) as never,
  );
  const { building } = CustomerSpecificIds.warehouse;
  const all = [...things, thingOf(building, 60, "Brightwater", {})];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: all });
  await open(SiteWarehouseView);
  expect(textsOf("h1")).toEqual(["Brightwater"]);
  const shown = () => screen.getByText("Site Energy Consumption").closest("section")!.textContent;
  const columns = (before: number, ...values: (number | null)[]) =>
    JSON.stringify([...Array.from({ length: before }, () => null), ...values]);
  expect(shown()).toContain(
    `Consumption 16.00 kWh[["DG",${columns(29, 12, null)}],["Mains",${columns(29, 4, null)}]]`,
  );
  await press("Monthly");
  await settle();
  expect(shown()).toContain(
    `Consumption 100.00 kWh[["DG",${columns(10, 84, null, 12)}],["Mains",${columns(12, 4)}]]`,
  );
  // Whoever looks at them, they are this customer's.
  const owners = vi
    .mocked(getThingsParameterData)
    .mock.calls.map(([ids]) => `${ids.client_id}/${ids.application_id}`);
  expect(new Set(owners)).toEqual(new Set(["5/16"]));
  expect(shown()).toMatch(/"DG 96.00% \(96.00 kWh\)","y":96,.*"Mains 4.00% \(4.00 kWh\)","y":4,/);
  // The day goes on.
  days.push(dayOf(generator, "2026-03-10", 8));
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expect(shown()).toContain("Consumption 108.00 kWh");

  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await press("Daily");
  await settle();
  expect(shown()).toBe("Site Energy ConsumptionDailyMonthlyAccess denied");
});

const NO_CONTROL = "Remote ON/OFF access not available";
test.each([
  ["may be switched on the panel view", SitePanelView, true, "DG Status: Running"],
  ["can't be by whoever lacks the right", SitePanelView, false, NO_CONTROL],
  ["can't be switched from the warehouse", SiteWarehouseView, true, NO_CONTROL],
])(
  "a generator's card tells its fuel, its last run and fault, and %s",
  async (_, Page, mayControl, control) => {
    const id = CustomerSpecificIds.warehouse.generator;
    const listed = thingOf(id, 18, "DG", {
      mc_st: ["Status", "", 1],
      fuel: ["Fuel", "%", 50],
      volt: ["Voltage", "V", 231],
      rnhr: ["Runhour", "Hr", 1480],
      fuel_consumption: ["Fuel Consumption", "L", 0],
    });
    const generator = {
      ...listed,
      parameters: [...listed.parameters!, { key: "f_oil", name: "Low Oil", type: "fault", value: 0 }],
      thing_details: { kva: "125", capacity: "400", is_start_stop_control_enabled: "enable" },
    } as unknown as Thing;
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [generator] });
    const run = {
      Id: 1,
      Devices: [String(id)],
      StartDate: "2026-03-09T18:00:00Z",
      EndDate: "2026-03-09T20:30:00Z",
      Details: { aggregate_data: { calculated_runhour: { sum: 9000 }, fuel_consumption: { sum: 30 } } },
    };
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [run] } });
    const faults = [{ thing_id: id, fault: "f_oil", start_time: NOW - 7200, end_time: NOW - 3600 }];
    vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults } } });
    await open(Page, { user_preferences: { time_format: "12_hr" }, getRemoteAccess: () => mayControl });
    const card = screen.getByLabelText("DG");
    // 200 litres last for 16:40 hours at 12 an hour, and the fourth service is due after 1750 hours.
    for (const part of [
      /^RunningDG \(125 KVA\) 10 Mar 2026, 09:59 Running400L200.00L\(50.00 %\)Estimated Runhour16 : 40 Hrs/,
      /Lifetime Runhour 1480 : 00 Hrs.*Voltage231.00 V.* Next maintenance due: 270 Hr/,
      / Last fault Low Oil at 10 Mar 2026, 08:00 \(01:00\)Last DG Run Details/,
      /09 Mar 2026, 18:00 to 20:30Run Hour02 : 30 HrsFuel Consumption30.00 L/,
    ])
      expect(card.textContent).toMatch(part);
    expect(screen.getByRole("switch").getAttribute("aria-label")).toBe(control);
    const ofCustomer = { client_id: 5, application_id: 16 };
    expect(vi.mocked(getFaultsList).mock.lastCall).toMatchObject([ofCustomer, { thing_id: id }]);
    expect(vi.mocked(getMissionList).mock.lastCall).toMatchObject([{ ...ofCustomer, thing_list: [id] }]);

    // Its stop ends a run, which the card then tells.
    const newest = { ...run, Id: 2, StartDate: "2026-03-10T09:00:00Z", EndDate: "2026-03-10T10:00:30Z" };
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [newest] } });
    const data = { mc_st: 0, fuel: 50, volt: 12 };
    socket.receive(SocketMessage.newData, { thing_id: id, time: NOW + 30, type: "raw", data });
    await act(() => vi.advanceTimersByTimeAsync(60_000));
    await settle();
    expect(card.textContent).toMatch(/^StoppedDG \(125 KVA\) 10 Mar 2026, 10:00 Stopped400L.*Voltage12.00 V/);
    expect(card.textContent).toContain("Last DG Run Details 10 Mar 2026, 09:00 to 10:00Run Hour");
    // A run that ended while the connection was lost is told, too.
    const missed = { ...run, Id: 3, StartDate: "2026-03-10T10:00:40Z", EndDate: "2026-03-10T10:01:00Z" };
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [missed] } });
    socket.drop();
    act(() => socket.connect());
    await settle();
    await settle();
    expect(card.textContent).toContain("Last DG Run Details 10 Mar 2026, 10:00 to 10:01Run Hour");
    await press("Trends of DG");
    expect(textsOf(".site-pop-up fieldset")).toEqual(["Parameter TrendsStatusFuelVoltage"]);
  },
);

test("of several generators, each card tells its own last run, and its switch stops that one", async () => {
  const running = [52, 55].map((id) => ({
    ...thingOf(id, 18, `DG ${id}`, { mc_st: ["Status", "", 1] }),
    thing_details: { is_start_stop_control_enabled: "enable" },
    commands: { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } },
  })) as unknown as Thing[];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: running });
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults: [] } } });
  vi.mocked(getMissionList).mockImplementation(async ({ thing_list: [id] = [] }) => {
    const run = {
      Id: Number(id),
      Devices: [String(id)],
      StartDate: `2026-03-09T10:${id}:00Z`,
      EndDate: "2026-03-09T20:30:00Z",
      Details: { aggregate_data: {} },
    };
    return { response: { Status: "success", Missions: [run] } };
  });
  await open(SitePanelView);
  await choose("Select Site:", "All");
  await settle();
  for (const id of [52, 55])
    expect(screen.getByLabelText(`DG ${id}`).textContent).toContain(`09 Mar 2026, 10:${id} to 20:30`);
  const ask = vi.fn<() => Promise<void>>(() => new Promise(() => {}));
  Object.assign(socket, { ask });
  // That of the second card.
  await press("DG Status: Running");
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  await press("Apply Changes");
  expect(ask.mock.calls).toEqual([
    [
      "trigger_thing_command",
      { command: "dg_stop", password: "secret", thing_id: 55, client_id: 5, application_id: 16 },
    ],
  ]);
});

test.each([
  ["the panel view", SitePanelView, / Data Never Received .*Last DG Run Details Data Never ReceivedRun Hour/],
  ["the warehouse's page", SiteWarehouseView, / No Data Received .*Last DG Run DetailsRun Hour/],
])("of a generator that has never run or sent anything %s says so", async (_, Page, said) => {
  const id = CustomerSpecificIds.warehouse.generator;
  const silent = { ...thingOf(id, 18, "DG", { mc_st: ["Status", "", 0] }), last_data_received_time: 0 };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [silent] });
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults: [] } } });
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [] } });
  await open(Page);
  expect(screen.getByLabelText("DG").textContent).toMatch(said);
});

test("a generator's card whose last run can't be had says so, and asks again", async () => {
  const id = CustomerSpecificIds.warehouse.generator;
  const generator = thingOf(id, 18, "DG", { mc_st: ["Status", "", 1] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [generator] });
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults: [] } } });
  vi.mocked(getMissionList).mockRejectedValue(new RequestFailure("failed", "No network"));
  await open(SitePanelView);
  const run = {
    Id: 1,
    Devices: [String(id)],
    StartDate: "2026-03-09T18:00:00Z",
    EndDate: "2026-03-09T20:30:00Z",
    Details: { aggregate_data: {} },
  };
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [run] } });
  const card = () => screen.getByLabelText("DG").textContent;
  expect(card()).toContain("Some details could not be loaded. No network");
  await press("Try again");
  await settle();
  expect(card()).toContain("Last DG Run Details 09 Mar 2026, 18:00 to 20:30");
  expect(card()).not.toContain("could not be loaded");
});

test.each([
  ["panel view", SitePanelView],
  ["warehouse's page", SiteWarehouseView],
])("a customer without things is told so on the %s", async (_, Page) => {
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [], things_categories: [] });
  await open(Page);
  expect(document.body.textContent).toBe("No Thing Found");
});

test("a live value joins its card and trend, and stays with a word of warning when nothing newer can be had", async () => {
  await open(SitePanelView);
  const answer = vi.mocked(getThingsParameterData).getMockImplementation()!;
  vi.mocked(getThingsParameterData).mockRejectedValue(new Error("No network"));
  const reading = { thing_id: 9114, time: NOW + 30, type: "raw", data: { mt_power: 15 } };
  // After an outage a meter also sends what it had stored.
  for (const time of [MIDNIGHT - 60, reading.time])
    socket.receive(SocketMessage.newData, { ...reading, time });
  socket.receive(SocketMessage.newData, { ...reading, thing_id: 9122, data: { temp: 5 } });
  await act(() => vi.advanceTimersByTimeAsync(360_000));
  screen.getByText("These figures could not be refreshed.");
  for (const [thing, name, reading, value] of [
    ["Main meter", "Power", "15.00 kW", 15],
    ["Cold room", "Temperature", "5.00 °C", 5],
  ] as const) {
    within(cardOf(thing)).getByText("10 Mar 2026, 10:00");
    within(cardOf(thing)).getByText(reading);
    expect(trendOf(thing)).toBe(`[["${name}",[[${MIDNIGHT * 1000},1],[${(NOW + 30) * 1000},${value}]]]]`);
  }
  // Once all of it has been renewed, nothing is said to be old.
  vi.mocked(getThingsParameterData).mockImplementation(answer);
  await press("Try again");
  expect(screen.queryByText("These figures could not be refreshed.")).toBeNull();
  expect(trendOf("Main meter")).toBe(ofDay("Power", 1));
});

test("an open site follows lost meters, the energy of the day, what came while it was cut off, and a new day", async () => {
  await open(SitePanelView);
  const offline = { entity_type: "thing", entity_id: 9114, tags: ["Offline"], generated_at: NOW + 1 };
  socket.receive(SocketMessage.newEvent, { ...offline, message: "Offline" });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(cardOf("Main meter").textContent).toMatch(/^Not Connected.* 10 Mar 2026, 09:59 Not Connected/);

  const answerWith = (energy: number, reading: number) =>
    vi.mocked(getThingsParameterData).mockImplementation(
      async (_, { things: ids, data_type, from_time, parameters }) =>
        ({
          status: "success",
          data: ids.map((thing_id) => ({
            thing_id,
            time: from_time,
            parameter_values: Object.fromEntries(
              parameters.map((key) => [key, data_type === "raw" ? reading : { sum: energy }]),
            ),
          })),
        }) as never,
    );
  const expectOfMain = (energy: string, trend: string) => {
    within(cardOf("Main meter")).getByText(energy);
    expect(trendOf("Main meter")).toBe(trend);
  };
  answerWith(5000, 2);
  await act(() => vi.advanceTimersByTimeAsync(RENEWAL));
  expectOfMain("5.00", ofDay("Power", 1));
  socket.drop();
  act(() => socket.connect());
  await settle();
  expectOfMain("5.00", ofDay("Power", 2));
  // The list says that the meter is back, too.
  expect(cardOf("Main meter").textContent).not.toContain("Not Connected");

  answerWith(1000, 3);
  vi.setSystemTime((MIDNIGHT + 86_410) * 1000);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expectOfMain("1.00", `[["Power",[[${(MIDNIGHT + 86_400) * 1000},3]]]]`);
  await press("Trends of Freezer");
  const days = [...document.querySelectorAll<HTMLInputElement>(".site-pop-up .ant-picker input")];
  expect(days.map(({ value }) => value)).toEqual(["11 Mar 2026, 00:00", "11 Mar 2026, 23:59"]);
  // Where those of the next day can't be had, these aren't taken for them.
  vi.mocked(getThingsParameterData).mockRejectedValue(new RequestFailure("failed", "No network"));
  vi.setSystemTime((MIDNIGHT + 2 * 86_400 + 10) * 1000);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  expect(cardOf("Main meter").textContent).toMatch(
    /Today's energy could not be loaded. No network.*The trend could not be loaded/,
  );
});

test("energy that is refused is said to be, beside the readings and trends that came", async () => {
  const refusal = { status: "failure", message: "Access denied" };
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { data_type }) => (data_type === "raw" ? { status: "success", data: [] } : refusal) as never,
  );
  await open(SitePanelView);
  const card = within(cardOf("Main meter"));
  card.getByText("Today's energy could not be loaded. Access denied");
  card.getByText("Try again");
  card.getByText("12.00 kW");
  expect(trendOf("Main meter")).toBe("[]");
});

test("trends that are refused are said to be, beside the readings and the energy of the day", async () => {
  const answer = vi.mocked(getThingsParameterData).getMockImplementation()!;
  vi.mocked(getThingsParameterData).mockImplementation(async (ids, question) =>
    question.data_type === "raw"
      ? ({ status: "failure", message: "Access denied" } as never)
      : answer(ids, question),
  );
  await open(SitePanelView);
  for (const [thing, figures] of [
    ["Main meter", ["4.00", "12.00 kW"]],
    ["Cold room", ["4.00 °C"]],
  ] as const)
    for (const text of ["The trend could not be loaded. Access denied", ...figures])
      within(cardOf(thing)).getByText(text);
  vi.mocked(getThingsParameterData).mockImplementation(answer);
  for (const button of screen.getAllByText("Try again")) fireEvent.click(button);
  await settle();
  expect([trendOf("Main meter"), trendOf("Cold room")]).toEqual([ofDay("Power", 1), ofDay("Temperature", 1)]);
});

test.each([
  ["0.00 on the panel view", SitePanelView, "0.00"],
  ["NA on the warehouse's page", SiteWarehouseView, "NA"],
])("a day on which a meter has counted nothing reads %s", async (_, Page, energy) => {
  const rows = [
    {
      thing_id: 9114,
      time: MIDNIGHT,
      parameter_values: { calculated_mains_energy: { sum: 0 }, mt_power: 0 },
    },
  ];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: rows });
  await open(Page);
  within(cardOf("Main meter")).getByText(energy);
  // The trend draws that nothing was taken, too.
  expect(trendOf("Main meter")).toBe(ofDay("Power", 0));
});

test("things of other sites are there once all sites are chosen, and one kind of them alone", async () => {
  const SITE_ASSET = 69;
  const elsewhere = [
    // Nobody knows when it was heard of last.
    { ...thingOf(50, 79, "Shop meter", {}), last_data_received_time: 0 },
    // The platform has never said that it is connected.
    { ...thingOf(SHOP_ROOM, 81, "Shop freezer room", { temp: ["Temp", "°C", 9] }), status: undefined },
    thingOf(52, 18, "Shop generator", {}),
    thingOf(55, 18, "Kitchen generator", {}),
    // Equipment always counts as the warehouse's.
    thingOf(53, SITE_ASSET, "Oven", {}),
    thingOf(54, 83, "Chiller", {}),
  ];
  const things_categories = [
    { id: 18, name: "DG" },
    { id: 79, name: "Energy Meter" },
    { id: 81, name: "Cold Room" },
    { id: SITE_ASSET, name: "Equipment" },
    { id: 42, name: "Air Quality" },
  ];
  const list = { status: "success" as const, things: [...things, ...elsewhere], things_categories };
  vi.mocked(getClientThingsList).mockResolvedValue(list);
  await open(SitePanelView);
  expect(cards()).toBe("Main meter,Cold room,Freezer,Chiller,Oven");
  const search = async (text: string) => {
    type("Search here", text);
    await settle();
  };
  await search("room");
  expect(cards()).toBe("Cold room");
  await choose("Select Site:", "All");
  expect(offered()).toEqual(["Warehouse", "All"]);
  expect(cards()).toBe("Cold room,Shop freezer room");
  await search("");
  expect(cards()).toBe(
    "Main meter,Shop meter,Cold room,Shop freezer room,Freezer,Chiller,Oven,Kitchen generator,Shop generator",
  );
  const ofKinds = {
    "Cold Room": "Cold room,Shop freezer room",
    Equipment: "Oven",
    DG: "Kitchen generator,Shop generator",
    "Energy Meter": "Main meter,Shop meter",
  };
  for (const [kind, names] of Object.entries(ofKinds)) {
    await choose("Select Thing Category:", kind);
    expect(cards()).toBe(names);
    expect(textsOf(".site-filters .ant-select-content")).toEqual(["All", kind]);
  }
  expect(screen.queryByTitle("Air Quality")).toBeNull();
  await choose("Select Thing Category:", "Cold Room");
  expect(cardOf("Shop freezer room").textContent).toMatch(/^Not Connected.* 09:59 Not Connected/);
  within(cardOf("Shop freezer room")).getByText("9.00 °C");
  expect(trendOf("Shop freezer room")).toBe(ofDay("Temperature", 8));
  await choose("Select Thing Category:", "Energy Meter");
  screen.getByText("Showing 2 of 9 things");
  await search("shop");
  expect(cards()).toBe("Shop meter");
  expect(cardOf("Shop meter").textContent).toMatch(/^ConnectedShop meter -/);
  within(cardOf("Shop meter")).getByText("4000.00");
  await search("mill");
  expect(textsOf("#site_panel_view > *").join("")).toContain("Showing 0 of 9 thingsNo Thing Found");
});

test("the trends of a thing are today's until other days are chosen, which stay for the next thing", async () => {
  await open(SitePanelView);
  const asked = () => vi.mocked(getThingsParameterData).mock.lastCall![1];
  await press("Trends of Freezer");
  await settle();
  expect(textsOf(".site-pop-up")).toEqual([
    expect.stringMatching(/^FreezerParameter TrendsVoltagePowerCurrent Average1.00 V /),
  ]);
  const ofFreezer = { things: [2], parameters: ["volt", "watt", "curr"] };
  expect(vi.mocked(getThingsParameterData).mock.lastCall![0]).toEqual({ client_id: 5, application_id: 16 });
  const days = () =>
    [...document.querySelectorAll<HTMLInputElement>(".site-pop-up .ant-picker input")].map(
      ({ value }) => value,
    );
  expect(days()).toEqual(["10 Mar 2026, 00:00", "10 Mar 2026, 23:59"]);
  expect(asked()).toMatchObject({ ...ofFreezer, from_time: MIDNIGHT, upto_time: MIDNIGHT + 86_399 });
  // Several are drawn together.
  fireEvent.click(screen.getByRole("checkbox", { name: "Current" }));
  const lineOf = (value: number) => [
    [MIDNIGHT * 1000, value],
    [(MIDNIGHT + 86_399) * 1000, null],
  ];
  expect(JSON.parse(textsOf(".site-pop-up output")[0]!)).toEqual([
    ["Voltage", lineOf(1)],
    ["Current", lineOf(3)],
  ]);
  expect(textsOf(".site-pop-up")[0]).not.toContain("Average");
  // The figures above the chart are those of the only one that is left.
  fireEvent.click(screen.getByRole("checkbox", { name: "Voltage" }));
  expect(textsOf(".site-pop-up")[0]).toMatch(/Average3.00 A Minimum3.00 A.* Maximum3.00 A/);

  for (const [place, value] of ["01 Mar 2026, 06:00", "02 Mar 2026, 06:00"].entries()) {
    enterDate(document.querySelectorAll(".site-pop-up .ant-picker input")[place]!, value);
  }
  await settle();
  const chosen = { from_time: readIsoTime("2026-03-01T06:00"), upto_time: readIsoTime("2026-03-02T06:00") };
  expect(asked()).toMatchObject({ ...ofFreezer, ...chosen });
  // What was drawn of today is drawn of these days.
  expect(JSON.parse(textsOf(".site-pop-up output")[0]!)).toMatchObject([["Current", expect.anything()]]);
  for (const [name, id, parameters] of [
    ["Cold room", 9122, ["temp"]],
    ["Main meter", 9114, ["mvol", "mt_power", "mcurr", "mt_pf"]],
  ]) {
    await press("Close");
    expect(isDialogOpen()).toBe(false);
    await press(`Trends of ${name}`);
    await settle();
    expect(asked()).toMatchObject({ things: [id], parameters, ...chosen });
    expect(days()).toEqual(["01 Mar 2026, 06:00", "02 Mar 2026, 06:00"]);
  }
  await press("Close");
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  await press("Trends of Freezer");
  expect(textsOf(".site-pop-up")).toEqual([
    expect.stringMatching(/^FreezerParameter TrendsVoltagePowerCurrent.*Access denied$/),
  ]);
});
