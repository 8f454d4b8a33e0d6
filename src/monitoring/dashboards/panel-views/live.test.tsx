import { createElement } from "react";
import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { mapValues, pick } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getServicesList } from "@/data/endpoints/services";
import { type Thing, WorkOrderStatus } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { choose, press, textsOf } from "@/kit/fake-user";
import type { CardGrid } from "@/kit/lists/CardGrid";
import { askedFor } from "@/monitoring/pieces/asked-for";
import { reading } from "@/monitoring/pieces/sample-reading";
import { phone } from "@/phone";
import { linesOf, saidOf, textOf } from "@/monitoring/pieces/text-of";
import { GeneratorPanelView } from "./generator/GeneratorPanelView";
import { PanelViewTemplate21 } from "./generator/PanelViewTemplate21";
import { PanelViewTemplate24 } from "./generator/PanelViewTemplate24";
import { GenericPanelView } from "./generic/GenericPanelView";
// Here already, so that no test waits for it.
import "./generic/AssetList";

let socket: SubscribedSocket;
let things: Thing[];
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => socket.close() }));
vi.mock("@/data/endpoints/things", () => ({
  getClientThingsList: () => Promise.resolve({ status: "success", things }),
  // A thing names its make by a key.
  getThingCategoryDetails: async (ids: ClientApplication) => ({
    status: "success",
    thing_category_details: {
      sections: [
        { form_items: [{ name: "make", data: [{ value: "3", name: ids.client_id === 5 ? "Acme" : "" }] }] },
      ],
    },
  }),
}));
vi.mock("@/data/endpoints/services", () => ({ getServicesList: vi.fn(() => Promise.resolve({})) }));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: vi.fn(() => Promise.resolve({})) }));
vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: vi.fn(() => Promise.resolve({})),
  getMissionList: vi.fn(() => Promise.resolve({})),
  getFaultsList: vi.fn(() => Promise.resolve({})),
}));
// All cards are in sight here.
vi.mock("@/kit/lists/CardGrid", () => ({
  CardGrid: ({ items, divider, children }: CardGrid<unknown>["props"]) => {
    const cards = items.map((item) => children(item));
    if (!divider) return createElement("section", null, ...cards);
    const { after, content } = divider;
    return createElement("section", null, ...cards.slice(0, after), content, ...cards.slice(after));
  },
}));

const now = Date.parse("2026-03-10T10:00:00Z") / 1000;
const trip = { key: "f_trip", name: "Fuel Trip", type: "fault", value: 0 };
const thingOf = (id: number, category: number, ...keys: string[]): Thing => ({
  id,
  name: `Thing ${id}`,
  category,
  last_data_received_time: now,
  offline_timeout: 60 * id,
  parameters: [...keys.map((key) => ({ key, name: key, value: 1 })), trip],
});
const page = {
  client_id: 5,
  application_id: 16,
  user_preferences: {},
  location: { pathname: "/panel-view", search: "" },
  history: { location: { search: "" }, name: () => {} },
  getRemoteAccess: () => false,
  isServed: () => false,
} as unknown as PageProps;

beforeEach(() => {
  socket = new SubscribedSocket();
  vi.useFakeTimers({ now: now * 1000 });
});
afterEach(() => {
  vi.resetAllMocks();
  vi.useRealTimers();
});

const wait = (seconds: number) => act(async () => void (await vi.advanceTimersByTimeAsync(seconds * 1000)));
const open = async (View: React.ComponentType<PageProps>, search = "") => {
  const pageAt = (at: string) => <View {...page} location={{ ...page.location, search: at }} />;
  const { rerender } = render(pageAt(search));
  await wait(0);
  act(() => socket.connect());
  await wait(1);
  return async (next: string) => {
    rerender(pageAt(next));
    await wait(1);
  };
};
const send = async (thing_id: number, time: number, data: object) => {
  socket.receive(SocketMessage.newData, { thing_id, time, type: "raw", data });
  await wait(0.5);
  await wait(0.5);
};

test("meters and cameras fall silent after their own time, and are back with the next message", async () => {
  things = [thingOf(1, 86, "flow"), thingOf(2, 44)];
  await open(GenericPanelView);
  const states = () => [...document.querySelectorAll("#thing_status li")].map((state) => state.textContent);
  expect(states()).toEqual(["2 Assets", "2 Online", "0 Offline"]);
  await wait(61);
  expect(states()).toEqual(["2 Assets", "1 Online", "1 Offline"]);
  await wait(60);
  expect(states()).toEqual(["2 Assets", "0 Online", "2 Offline"]);
  await send(1, now + 122, { flow: 2, f_trip: 1 });
  expect(states()).toEqual(["2 Assets", "2 Online", "0 Offline"]);
  // Once it is silent, nobody knows whether the fault is over.
  const fault = () => screen.getByText("Fuel Trip").closest("div")!.className;
  expect(fault()).toContain("faulty");
  await wait(61);
  expect(fault()).toContain("outdated");
});

test("stations are held to their limits, meters and other things show what they read", async () => {
  things = [
    thingOf(21, 21, "flow"),
    thingOf(24, 21, "flow"),
    thingOf(42, 42, "noise"),
    thingOf(86, 86, "flow"),
  ];
  // Each station has limits of its own.
  vi.mocked(getThingAlertRules).mockImplementation(async ({ thing_id }) => ({
    status: "success",
    alert_rules: [
      {
        id: 1,
        is_active: true,
        tags: ["Danger", "flow", "noise"],
        rule_data: { ul_danger: thing_id === 21 ? 0.5 : 5 },
      },
    ],
  }));
  await open(GenericPanelView);
  expect(screen.getAllByText("1.00")).toHaveLength(4);
  expect(within(screen.getByLabelText("Thing 21")).getByText("Threshold: 0.5")).toBeTruthy();
  expect(within(screen.getByLabelText("Thing 24")).getByText("Threshold: 5")).toBeTruthy();
  expect(screen.getAllByText(/Threshold/)).toHaveLength(2);
  expect(getThingAlertRules).toHaveBeenCalledWith({ client_id: 5, application_id: 16, thing_id: 21 });
  expect(document.querySelectorAll(".danger")).toHaveLength(1);
  // In the list as well.
  cleanup();
  await open(GenericPanelView, "?view=list&filter=category:21");
  const lines = screen.getAllByRole("row").slice(-2);
  const values = (line: HTMLElement) => textsOf("td", line).filter((text) => /^[\d.]+ |^NA/.test(text));
  expect(lines.map((line) => [...values(line), ...textsOf(".danger", line)])).toEqual([
    ["1.00 Threshold: 0.5", "NA ", "1.00"],
    ["1.00 Threshold: 5", "NA "],
  ]);
});

test("a list of more than ten things goes on with its next page", async () => {
  things = Array.from({ length: 12 }, (_, place) => thingOf(place + 1, 86, "flow"));
  const push = vi.fn<() => void>();
  await open((own) => <GenericPanelView {...own} history={{ ...own.history, push }} />, "?view=list");
  const listed = () => textsOf("tbody h3").map((name) => Number(/\d+$/.exec(name)![0]));
  expect(listed()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
  await press("Page 2");
  expect(listed()).toEqual([11, 12]);
  // Who reads it stays there when there is news.
  await send(12, now + 60, { flow: 5 });
  await wait(61);
  expect(listed()).toEqual([11, 12]);
  expect(textsOf("tbody tr").at(-1)).toContain("5.00");
  // A line leads nowhere for whoever has no page of details.
  await press("Thing 12");
  expect(push).not.toHaveBeenCalled();
});

test("in the list, a value in another unit than the column's has its own, and what isn't measured is a dash", async () => {
  things = ["\u00b5g/Nm3", "mg/Nm3", "\u03bcg/nm<sup>3</sup>"].map((unit, id) => ({
    ...thingOf(id + 1, 42),
    parameters: [{ key: "pm10", name: "Dust", unit, value: 4 }],
  }));
  things.push(thingOf(4, 42));
  await open(GenericPanelView, "?view=list");
  const dust = things.map(({ name }) => screen.getByText(name).closest("tr")!.lastElementChild!.textContent);
  expect(dust).toEqual(["4.00 ", "4.00 mg/Nm³", "4.00 ", "-"]);
});

test("a generator's card tells of a new fault at once", async () => {
  things = [thingOf(9, 18, "mc_st", "fuel")];
  const faults = [{ thing_id: 9, fault: "f_trip", start_time: now + 2, end_time: 0 }];
  vi.mocked(getFaultsList)
    .mockRejectedValueOnce(new Error("Unable to load data!"))
    .mockResolvedValueOnce({ response: { status: "success", data: { faults } } });
  await open(GeneratorPanelView);
  expect(screen.getByText(/Last fault could not be loaded/)).toBeTruthy();
  expect(screen.getByText("Estimated Runhour").nextSibling?.textContent).toBe("Could not be loaded");
  await send(9, now + 2, { mc_st: 1, f_trip: 1 });
  expect(screen.getByText(/Fuel Trip at 10 Mar 2026, .* \(Ongoing\)/)).toBeTruthy();

  // Nobody tells what happened while the connection was lost.
  for (const again of [() => screen.getByText("Try again").click(), () => socket.connect()]) {
    vi.mocked(getFaultsList).mockClear();
    act(again);
    await wait(1);
    expect(getFaultsList).toHaveBeenCalledTimes(1);
  }
});

test.each([GeneratorPanelView, GenericPanelView])(
  "a service that was done is no longer overdue on an open page, though no message tells of it",
  async (View) => {
    things = [thingOf(9, 18, "mc_st", "fuel")];
    const order = { id: 1, entity_id: 9, due_at: now - 90_000, alert_stage: "Overdue", update_time: now };
    const answer = (status: number) =>
      vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [{ ...order, status }] });
    answer(WorkOrderStatus.open);
    await open(View);
    expect(screen.getByText("Maintenance overdue since 1 day")).toBeTruthy();
    answer(WorkOrderStatus.done);
    await wait(300);
    expect(screen.getByText(/^Maintenance completed on/)).toBeTruthy();
  },
);

test('who presses "Try again" on a generator\'s card has its maintenance asked for, too', async () => {
  things = [thingOf(9, 18, "mc_st")];
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults: [] } } });
  const order = { id: 1, entity_id: 9, due_at: now + 3 * 86_400 + 60, status: WorkOrderStatus.open };
  vi.mocked(getServicesList)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", data: [order] } as never);
  await open(GeneratorPanelView);
  expect(screen.getByText("Maintenance could not be loaded")).toBeTruthy();
  act(() => screen.getByText("Try again").click());
  await wait(1);
  expect(screen.getByText("Maintenance due at 3 days")).toBeTruthy();
});

test.each([
  ["a generator's card", GeneratorPanelView, "", /Some details.*?Try again/],
  ["the card of one among other things", GenericPanelView, "", ""],
  ["its line in the list", GenericPanelView, "?view=list", ""],
] as const)("%s keeps what was known when that can't be had anew", async (_name, View, search, notice) => {
  things = [without(fitted(18), "fuel_raw")];
  answerAll();
  await open(View, search);
  const told = () =>
    (search ? screen.getAllByRole("row").at(-1)! : screen.getByLabelText("Mill")).textContent;
  const known = told();
  expect(known).toContain("Maintenance due at 3 days");
  expect(getServicesList).toHaveBeenLastCalledWith(5, { type: "maintenance" });
  for (const ask of [getMissionList, getFaultsList, getServicesList, getThingsParameterData]) {
    vi.mocked(ask).mockRejectedValue("Unable to load data!");
  }
  socket.drop();
  act(() => socket.connect());
  await wait(1);
  await wait(1);
  expect(screen.getByText("Try again")).toBeTruthy();
  expect(told().replace(notice, "")).toBe(known);
});

const fittedDetails = { kva: "125", capacity: "400", make: "3", model: "X1" } as Thing["thing_details"];
/** As the platform lists it, whatever its kind. */
const fitted = (category: number): Thing => ({
  id: 9,
  name: "Mill",
  category,
  address: "Karjat",
  thing_category_icon: `${category}.svg`,
  last_data_received_time: now - 60,
  thing_details: fittedDetails,
  latest_events: { tags: { "Fuel Filled": { data: { fuel_filled: 150 }, event_time: now - 86_400 } } },
  parameters: [
    reading("mc_st", "Machine Status", 1),
    reading("fuel", "Fuel", 50, "%"),
    reading("fuel_raw", "Fuel", 40, "%"),
    reading("vbat", "Battery Voltage", 12.6, "V"),
    reading("volt", "Voltage", 231, "V"),
    reading("curr", "Current", 20, "A"),
    reading("flow", "Flow Rate", 3.5, "m3/hr"),
    reading("t_flow", "Totalized Flow", 812, "m3"),
    reading("speed", "Speed", 48, "km/hr"),
    { ...reading("calculated_runhour", "Runhour", 0), aggregated_value: { lifetime: { sum: 5_400_000 } } },
    reading("fuel_consumption", "Fuel Consumption", 0, "L"),
    reading("distance_travelled", "Distance", 0, "km"),
    reading("enrg", "Energy", 5120, "kWh"),
  ],
});
const without = (thing: Thing, ...keys: string[]): Thing => ({
  ...thing,
  parameters: thing.parameters!.filter(({ key }) => !keys.includes(key)),
});
/** Of yesterday and of today, each. */
const sumsOfDay: Record<string, number> = {
  calculated_runhour: 5400,
  fuel_consumption: 30,
  distance_travelled: 12.5,
};
function answerAll() {
  const run = {
    Id: 1,
    StartDate: "2026-03-09T13:00:00Z",
    EndDate: "2026-03-09T15:30:00Z",
    Devices: ["9"],
    Details: {
      aggregate_data: {
        calculated_runhour: { sum: 9000 },
        fuel_consumption: { sum: 30 },
        enrg: { sum: 90 },
        load_percentage: { avg: 55 },
      },
    },
  };
  // Of which nobody knows what it took.
  const before = {
    ...run,
    Id: 2,
    StartDate: "2026-03-08T06:00:00Z",
    EndDate: "2026-03-08T07:15:00Z",
    Details: { aggregate_data: { calculated_runhour: { sum: 4500 } } },
  };
  vi.mocked(getMissionList).mockImplementation(({ thing_list }) =>
    Promise.resolve({
      response: {
        Status: "success",
        Missions: thing_list?.includes(9) ? [run, before] : [{ ...before, Devices: ["8"] }],
      },
    }),
  );
  vi.mocked(getFaultsList).mockResolvedValue({ response: { status: "success", data: { faults: [] } } });
  const order = { id: 1, entity_id: 9, due_at: now + 3 * 86_400 + 3600, status: WorkOrderStatus.open };
  const ofOther = { ...order, id: 2, entity_id: 8, due_at: now + 20 * 86_400 + 3600 };
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [ofOther, order] } as never);
  vi.mocked(getThingsParameterData).mockImplementation((_, { parameters, things: asked }) =>
    Promise.resolve({
      status: "success",
      data: asked.flatMap((thing_id) =>
        [now - 122_400, now - 36_000].map((time) => ({
          thing_id,
          time,
          parameter_values: mapValues(pick(sumsOfDay, parameters), (sum) => ({
            sum: thing_id === 9 ? sum : 1,
          })),
        })),
      ),
    }),
  );
}

const cardLines = (card: string) => linesOf(screen.getByLabelText(card));

const heard = "10 Mar 2026, 09:59";
const later = "10 Mar 2026, 10:01";

/** Says what is new on both cards after a message to each, and what on one of them once no other has come for long. */
async function newsAndSilence() {
  const newsOn = async (seconds: number) => {
    const known = cardLines("Mill");
    await wait(seconds);
    return cardLines("Mill").filter((line) => !known.includes(line));
  };
  const data = { mc_st: 0, fuel: 45, fuel_raw: 35, volt: 229, vbat: 12.1, flow: 4.5, t_flow: 813, speed: 3 };
  for (const thing_id of [8, 9]) {
    socket.receive(SocketMessage.newData, { thing_id, time: now + 60, type: "raw", data });
  }
  const news = await newsOn(61);
  // Messages bring the sensor's own reading also to the one whose list lacks it: both cards have the same level.
  const fuelOf = (card: string) => cardLines(card).filter((line) => /^\(|^Fuel \d/.test(line));
  expect(fuelOf("Dock")).toEqual(fuelOf("Mill"));
  return [news, await newsOn(1800)];
}

/** The other one has runs, sums and services of its own, and its list lacks the fuel sensor's own reading. */
function twoOf(category: number): Thing[] {
  const thing = fitted(category);
  thing.parameters!.push(reading("load_percentage", "Load", 0, "%"));
  return [{ ...without(thing, "fuel_raw"), id: 8, name: "Dock" }, thing];
}

/** What the cards of generators have by the options of their page. The others are held in `GeneratorPanelCard`. */
const ofPage = ["Estimated Runhour", "Maintenance", "Last fault", "Last DG Run Details"];
const ofRun = ["Runhour", "Fuel Consumption", "Energy", "Load"];

test.each<[string, React.ComponentType<PageProps>, number, Record<string, string>, string[], string[]]>([
  [
    "a generator",
    GeneratorPanelView,
    18,
    {
      // 160 litres by the sensor itself, and an hour took 12.
      "Estimated Runhour": "13 : 20 Hrs",
      Maintenance: "due at 3 days",
      "Last fault": "- NA",
      "Last DG Run Details": "09 Mar 2026, 13:00 to 15:30",
      Runhour: "02 : 30 Hrs",
      "Fuel Consumption": "30.00 L",
      Energy: "90.00 kWh",
      Load: "55.00 %",
    },
    [
      ...["Stopped Mill (125 KVA)", later, "Stopped", "140.00L", "(35.00 %)"],
      ...["Estimated Runhour 11 : 40 Hrs", "Battery Voltage 12.10 V", "Voltage 229.00 V"],
    ],
    ["Not Connected Mill (125 KVA)", "Not Connected"],
  ],
  [
    "one that is watched by its tank",
    PanelViewTemplate21,
    18,
    {
      // Here every run counts: 3 hours and three quarters took 30.
      "Estimated Runhour": "25 : 00 Hrs",
      "Last DG Run Details": "09 Mar, 13:00 to 15:30",
      Runhour: "02 : 30 Hrs",
      "Fuel Consumption": "30.00 L",
    },
    [
      ...["Stopped Mill (125 KVA)", later, "Switched Off", "180.00L", "(45.00 %)"],
      "Estimated Runhour 22 : 30 Hrs",
    ],
    ["Not Connected Mill (125 KVA)", "Offline"],
  ],
  [
    "one of a customer who counts energy",
    PanelViewTemplate24,
    18,
    {
      Maintenance: "due at 3 days",
      "Last fault": "- NA",
      "Last DG Run Details": "09 Mar 2026, 13:00 to 15:30",
      Runhour: "02 : 30 Hrs",
      Energy: "90.00 kWh",
      Load: "55.00 %",
    },
    [
      ...["Stopped Mill (125 KVA)", later, "Stopped", "180.00L", "(45.00 %)"],
      ...["Battery Voltage 12.10 V", "Voltage 229.00 V"],
    ],
    ["Not Connected Mill (125 KVA)", "Not Connected"],
  ],
  [
    // It doesn't run: it is connected or not.
    "a tank beside such generators",
    PanelViewTemplate24,
    71,
    { Maintenance: "due at 3 days" },
    [later, "180.00L", "(45.00 %)", "Current Fuel Level 180.00 L"],
    ["Not Connected Mill"],
  ],
])("the card of %s has what its page tells, and follows it until it falls silent", async (...row) => {
  const [, View, category, told, news, silent] = row;
  things = twoOf(category);
  answerAll();
  await open(View);
  expect(saidOf(screen.getByLabelText("Mill"), [...ofPage, ...ofRun])).toEqual(told);
  expect(askedFor(getMissionList, getFaultsList, getThingsParameterData)).toEqual(["5,16"]);
  expect(await newsAndSilence()).toEqual([news, silent]);
});

test.each([
  ["a generator", GeneratorPanelView],
  ["one that is watched by its tank", PanelViewTemplate21],
  ["one of a customer who counts energy", PanelViewTemplate24],
])("the card of %s that never sent anything and never ran says so", async (_name, View) => {
  things = [{ ...fitted(18), last_data_received_time: 0 }];
  answerAll();
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [] } });
  await open(View);
  const never = "Data Never Received";
  // Once as its time, and once as that of its last run.
  expect(cardLines("Mill").filter((line) => line === never)).toHaveLength(2);
  const run = saidOf(screen.getByLabelText("Mill"), ["Last DG Run Details", "Runhour"]);
  expect(run).toEqual({ "Last DG Run Details": never, Runhour: "00 : 00 Hrs" });
});

/** Says what the platform gets. */
async function switchOver(name: string) {
  const ask = vi.fn(() => new Promise(() => {}));
  Object.assign(socket, { ask });
  await press(name);
  fireEvent.change(screen.getByPlaceholderText("Enter Password"), { target: { value: "secret" } });
  await press("Apply Changes");
  return ask.mock.calls;
}

test("a card tells its last run by the user's clock and in the partner's unit, and no litres where nothing measures them", async () => {
  things = [fitted(18)];
  answerAll();
  const run = {
    Id: 3,
    StartDate: "2026-03-10T08:01:00Z",
    EndDate: "2026-03-10T09:01:00Z",
    Devices: ["9"],
    // Such a sum comes from a machine without a fuel sensor.
    Details: { aggregate_data: { calculated_runhour: { sum: 3600 }, fuel_consumption: { sum: 0 } } },
  };
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [run] } });
  await open((own) => (
    <GeneratorPanelView {...own} user_preferences={{ time_format: "12_hr" }} vendor_id={1062} />
  ));
  const names = ["Last DG Run Details", "Runhour", "Fuel Consumption"];
  expect(saidOf(screen.getByLabelText("Mill"), names)).toEqual({
    "Last DG Run Details": "10 Mar 2026, 08:01 AM to 09:01 AM",
    Runhour: "01 : 00 SMU",
    "Fuel Consumption": "NA",
  });
});

test.each([
  [
    "has neither faults nor readings",
    GeneratorPanelView,
    { Runhour: "02 : 30 Hrs", Maintenance: "due at 3 days" },
  ],
  [
    "has the same card as any other with a customer who counts energy",
    PanelViewTemplate24,
    {
      "Battery Voltage": "12.60 V",
      "Last fault": "- NA",
      Runhour: "02 : 30 Hrs",
      Energy: "90.00 kWh",
      Maintenance: "due at 3 days",
    },
  ],
])("a mechanical generator without a fuel sensor %s", async (_name, View, told) => {
  const thing_details = { ...fittedDetails, dg_parameter_type: "mechanical" as const };
  things = [{ ...without(fitted(18), "fuel", "fuel_raw"), thing_details }];
  answerAll();
  await open(View);
  const names = ["Battery Voltage", "Last fault", "Runhour", "Fuel Consumption", "Energy", "Maintenance"];
  expect(saidOf(screen.getByLabelText("Mill"), names)).toEqual(told);
});

test("the whole card of a generator among other things", async () => {
  things = [fitted(18)];
  answerAll();
  await open(GenericPanelView);
  expect(askedFor(getThingsParameterData)).toEqual(["5,16"]);
  expect(cardLines("Mill")).toEqual([
    ...["Running Mill", heard, "Running", "Make: Acme Model: X1 125 kva", "Location: Karjat"],
    ...["Maintenance due at 3 days", "Today's Runhour 1:30:00", "Month's Fuel Consumption 60.00 L"],
    ...["Fuel 50.00 %", "Voltage 231.00 V", "Current 20.00 A", "Battery Voltage 12.60 V"],
  ]);
});

test.each<[string, Thing, own: string[], lacks?: string[]]>([
  ["a flow meter", fitted(86), ["Connected Mill", "Flow Rate 3.50 m³/hr", "Totalized Flow 812.00 m³"]],
  [
    "an energy meter",
    fitted(77),
    ["Connected Mill", "5120.00", "Energy Meter kWh", "Voltage 231.00 V", "Current 20.00 A"],
  ],
  [
    "an energy meter that doesn't count",
    without(fitted(77), "enrg"),
    ["Connected Mill", "NA", "Energy Meter", "Voltage 231.00 V", "Current 20.00 A"],
  ],
  [
    "a vehicle",
    fitted(67),
    [
      ...["Moving Mill", "Moving", "Today's Distance 12.50 km"],
      ...["Speed 48.00 km/hr", "Fuel 50.00 %", "Battery Voltage 12.60 V"],
    ],
  ],
  [
    "a compressor",
    {
      ...fitted(73),
      parameters: [
        reading("mc_st", "Machine Status", 1),
        reading("vbat", "Battery Voltage", 12.6, "V"),
        reading("rpm", "Engine Speed", 1490, "rpm"),
        reading("ain_press", "Air Inlet Pressure", 7, "bar"),
        reading("calculated_runhour", "Runhour", 0),
        reading("fuel_consumption", "Fuel Consumption", 0, "L"),
      ],
    },
    [
      ...["Running Mill", "Running", "Today's Runhour 1:30:00"],
      ...["Air Inlet Pressure 7.00 bar", "Engine Speed 1490.00 rpm", "Battery Voltage 12.60 V"],
    ],
  ],
  [
    "a tanker truck",
    {
      ...fitted(74),
      parameters: [
        reading("mc_st", "Machine Status", 1),
        reading("ext_fuel_tank_volume", "Load", 2700, "L"),
        reading("fuel", "Fuel", 50, "%"),
        reading("speed", "Speed", 48, "km/hr"),
      ],
    },
    ["Moving Mill", "Moving", "Speed 48.00 km/hr", "Fuel 50.00 %", "Load 2700.00 L"],
  ],
  ["a fuel tank", fitted(71), ["Connected Mill", "Today's Fuel Consumption 30.00 L", "Fuel 50.00 %"]],
  [
    "an electric vehicle",
    {
      ...fitted(76),
      parameters: [
        reading("mc_st", "Machine Status", 0),
        reading("speed", "Speed", 0, "km/hr"),
        reading("vbat_percentage", "Charge", 64, "%"),
        reading("distance_travelled", "Distance", 0, "km"),
      ],
    },
    ["Stopped Mill", "Stopped", "Today's Distance 12.50 km", "Speed NA", "Charge 64.00 %"],
  ],
  [
    "a borewell",
    { ...fitted(63), parameters: [reading("gw_level", "Water Level", 41, "m")] },
    ["Connected Mill", "Water Level 41.00 m"],
  ],
  [
    "a station at a chimney, whose dust comes first",
    {
      ...fitted(21),
      parameters: [
        reading("o2", "O2", 6, "%"),
        reading("temp", "Temperature", 140, "°C"),
        reading("data_availability", "Data Availability", 98, "%"),
        reading("so2", "SO2", 55, "mg/Nm3"),
        reading("pm", "PM", 31, "mg/Nm3"),
      ],
    },
    ["Connected Mill", "PM 31.00 mg/Nm³", "SO₂ 55.00 mg/Nm³", "Temperature 140.00 °C", "O₂ 6.00 %"],
    ["Make: Acme Model: X1 125 kva"],
  ],
  [
    "a station of the ambient air, which doesn't say where it is",
    { ...fitted(22), parameters: [reading("pm10", "PM10", 210, "µg/m3")] },
    ["Connected Mill", "PM₁₀ 210.00 µg/m³"],
    ["Make: Acme Model: X1 125 kva", "Location: Karjat"],
  ],
  [
    "a meter of the mains",
    {
      ...fitted(79),
      parameters: [reading("mt_energy", "Energy", 320, "kWh"), reading("mvol", "Voltage", 229, "V")],
    },
    ["Connected Mill", "320.00", "Energy Meter kWh", "Voltage 229.00 V"],
  ],
])("the card of %s has the figures of its kind", async (_name, thing, own, lacks = []) => {
  // The other one measures nothing, and has what all cards have.
  things = [thing, { ...fitted(63), parameters: [], id: 8, name: "Gate" }];
  answerAll();
  await open(GenericPanelView);
  const [lines, ofAll] = [cardLines("Mill"), cardLines("Gate")];
  expect(lines.filter((line) => !ofAll.includes(line))).toEqual(own);
  expect(ofAll.filter((line) => !lines.includes(line))).toEqual(["Connected Gate", ...lacks]);
});

test.each([
  [
    "a generator",
    18,
    ["Stopped Mill", later, "Stopped", "Fuel 35.00 %", "Voltage 229.00 V", "Battery Voltage 12.10 V"],
  ],
  ["a flow meter", 86, [later, "Flow Rate 4.50 m³/hr", "Totalized Flow 813.00 m³"]],
  ["an energy meter", 77, [later, "Voltage 229.00 V"]],
  [
    "a vehicle",
    67,
    ["Stopped Mill", later, "Stopped", "Speed 3.00 km/hr", "Fuel 45.00 %", "Battery Voltage 12.10 V"],
  ],
])("among other things, the card of %s follows it until it falls silent", async (_name, category, news) => {
  things = twoOf(category);
  answerAll();
  await open(GenericPanelView);
  expect(await newsAndSilence()).toEqual([news, ["Not Connected Mill", `${later} Offline`]]);
});

test("a card names the street where a vehicle is now, and not where it was set up", async () => {
  const streets: Record<string, string> = { "18.52,73.85": "Mill Lane", "18.61,73.85": "Dock Road" };
  vi.stubGlobal("fetch", async (address: string) => {
    const { searchParams } = new URL(address, "https://places.example");
    const street = streets[`${searchParams.get("lat")},${searchParams.get("lng")}`];
    if (!street) return Response.json({ results: [] });
    const address_components = [street, "Old Town", "Pune", "India"].map((long_name) => ({
      long_name,
      types: ["route"],
    }));
    return Response.json({ results: [{ address_components }] });
  });
  const place = [reading("lat", "Latitude", 18.52), reading("long", "Longitude", 73.85)];
  const speed = { ...reading("speed", "Speed", 48, "km/hr"), icon: "speed.svg" };
  things = [{ ...fitted(67), parameters: [speed, ...place] }];
  answerAll();
  await open(GenericPanelView);
  await wait(1);
  const told = () => textOf(document.querySelector(".asset-place")!);
  expect(told()).toBe("Location: Mill Lane, Old Town, Pune Open in maps");
  // A reading that has a picture bears that, and not its first letter.
  const [drawn] = document.querySelectorAll(".asset-readings li");
  expect([textOf(drawn!), drawn!.querySelector("img")?.getAttribute("src")]).toEqual([
    "Speed 48.00 km/hr",
    "speed.svg",
  ]);
  socket.receive(SocketMessage.newData, { thing_id: 9, time: now + 60, type: "raw", data: { lat: 18.61 } });
  await wait(61);
  await wait(1);
  expect(told()).toBe("Location: Dock Road, Old Town, Pune Open in maps");
  const openOutside = vi.spyOn(phone, "openOutside").mockReturnValue();
  await press("Open in maps");
  expect(openOutside.mock.calls).toEqual([[expect.stringMatching(/=18\.61,73\.85$/)]]);
  // Where the place service knows no street, the position says it, and no street of before.
  socket.receive(SocketMessage.newData, { thing_id: 9, time: now + 120, type: "raw", data: { lat: 18.9 } });
  await wait(61);
  await wait(1);
  vi.unstubAllGlobals();
  expect(told()).toBe("Location: 18.9000000, 73.8500000 Open in maps");
});

test("on the next day yesterday's sums are gone, and what can't be had is named until the connection is back", async () => {
  things = [fitted(18), thingOf(21, 21, "flow")];
  answerAll();
  vi.mocked(getThingAlertRules).mockRejectedValue("Unable to load data!");
  await open(GenericPanelView);
  const sumOfToday = () => screen.getByText("Today's Runhour").nextSibling!.textContent;
  const missing = () => screen.queryByRole("alert")?.textContent;
  expect([sumOfToday(), missing()]).toEqual(["1:30:00", expect.stringMatching(/^Thresholds could not be/)]);
  vi.mocked(getThingsParameterData).mockRejectedValue("Unable to load data!");
  const both = expect.stringMatching(/^Sums and thresholds could not be/);
  await wait(300);
  expect([sumOfToday(), missing()]).toEqual(["1:30:00", both]);
  vi.setSystemTime((now + 86_400) * 1000);
  await wait(30);
  expect([sumOfToday(), missing()]).toEqual(["NA", both]);

  const row = { thing_id: 9, time: now + 82_800, parameter_values: { calculated_runhour: { sum: 600 } } };
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { from_time, upto_time }) => ({
    status: "success",
    data: from_time <= row.time && row.time <= upto_time ? [row] : [],
  }));
  vi.mocked(getThingAlertRules).mockResolvedValue({ status: "success", alert_rules: [] });
  socket.drop();
  act(() => socket.connect());
  await wait(1);
  await wait(1);
  expect([sumOfToday(), missing()]).toEqual(["0:10:00", undefined]);
});

test("a line of the list has the same figures, each below its name, and leads to the details; a search stays in the list", async () => {
  things = [fitted(18)];
  things[0]!.parameters!.push({ ...trip, value: 1 });
  answerAll();
  const go = vi.fn<(path: string) => void>();
  const history = { ...page.history, push: go, replace: go, name: go };
  const more = { history, logged_in_user_client_id: 5, isServed: () => true };
  await open((own) => <GenericPanelView {...own} {...more} />, "?view=list");
  const [names, ...others] = screen.getAllByRole("row").map((row) => [...row.children]);
  const cellsNow = () => others.at(-1)!.map(({ textContent }) => textContent.trim());
  const cells = cellsNow();
  expect(names!.map(({ textContent }, place) => `${textContent}: ${cells[place]}`)).toEqual([
    `Asset Name: RunningMill${heard} Fuel TripMake: AcmeModel: X1`,
    "Status: Running",
    "Health: Location: KarjatMaintenance due at 3 days",
    "Today's Runhour: 1:30:00",
    "Month's Fuel Consumption(L): 60.00 L",
    "Fuel(%): 50.00",
    "Voltage(V): 231.00",
    "Current(A): 20.00",
    "Battery Voltage(V): 12.60",
  ]);
  const data = { mc_st: 0, fuel: 45, volt: 229, f_trip: 0 };
  socket.receive(SocketMessage.newData, { thing_id: 9, time: now + 60, type: "raw", data });
  await wait(61);
  expect(cellsNow().filter((cell) => !cells.includes(cell))).toEqual([
    `StoppedMill${later} Make: AcmeModel: X1`,
    "Stopped",
    "45.00",
    "229.00",
  ]);
  expect(screen.getByLabelText<HTMLInputElement>("List View").checked).toBe(true);
  go.mockClear();
  for (const key of ["Tab", "Enter"]) fireEvent.keyDown(screen.getAllByRole("row").at(-1)!, { key });
  fireEvent.click(screen.getByText("Mill"));
  expect(go.mock.calls).toEqual(Array(2).fill(["/detailed-view?from=panel&thing_id=9"]));
  fireEvent.change(screen.getByPlaceholderText(/^Search/), { target: { value: "mi" } });
  await wait(1);
  expect(go.mock.lastCall![0]).toMatch(/\/panel-view\?view=list\?filter=category:18,search:mi$/);
});

test.each([
  [
    "cards",
    "",
    ["All Assets, Flow Meter, IP Camera, DG Set", "Online, Offline, Running, Stopped"],
    "view=panel?filter=category:18,status:Stopped",
  ],
  // A camera has no line, and a list has things of one kind.
  [
    "the list",
    "?view=list",
    ["Flow Meter, DG Set", "Online, Offline"],
    "view=list?filter=category:18,status:Stopped",
  ],
])("kind and state are chosen above %s, by what there is", async (...row) => {
  const [, search, offered, chosen] = row;
  things = [fitted(18), { ...fitted(86), id: 10, name: "Inlet" }, thingOf(44, 44)];
  answerAll();
  const push = vi.fn<(path: string) => void>();
  const history = { ...page.history, push };
  await open((own) => <GenericPanelView {...own} history={history} />, search);
  const view = search ? "List View" : "Panel View";
  expect(screen.getByLabelText<HTMLInputElement>(view).checked).toBe(true);
  await press("More filters");
  const options: string[] = [];
  for (const field of ["Thing Type", "Thing Status"]) {
    const before = textsOf(".ant-select-item-option").length;
    fireEvent.mouseDown(screen.getAllByLabelText(field, { selector: "input" }).at(-1)!);
    await wait(1);
    options.push(textsOf(".ant-select-item-option").slice(before).join(", "));
  }
  expect(options).toEqual(offered);
  await choose("Thing Type", "DG Set");
  await choose("Thing Status", "Stopped");
  await press("Apply");
  expect(push.mock.calls).toEqual([[`/dg-monitoring/generic/panel-view?${chosen}`]]);
});

test("where there are compressors among the generators, all are counted and searched as things", async () => {
  things = [fitted(18), { ...fitted(73), id: 10, name: "Dock" }];
  await open(GeneratorPanelView);
  expect(screen.getByRole("heading", { level: 1 }).textContent).toBe("2 Thing Running | Total 2 Things");
  expect(screen.getByPlaceholderText("Search Thing")).toBeTruthy();
});

test("who chooses all assets again has no filter any more, and keeps his search", async () => {
  things = [fitted(18), { ...fitted(86), id: 10, name: "Inlet" }];
  const push = vi.fn<(path: string) => void>();
  const history = { ...page.history, push };
  await open(
    (own) => <GenericPanelView {...own} history={history} />,
    "?view=panel?filter=category:18,search:mi",
  );
  expect(screen.getByLabelText("Mill")).toBeTruthy();
  expect(screen.queryByLabelText("Inlet")).toBeNull();
  await choose("Thing Type", "All Assets");
  expect(push.mock.calls).toEqual([["/dg-monitoring/generic/panel-view?view=panel?filter=search:mi"]]);
});

test("the generators that are searched stand first, and those that run are counted", async () => {
  // They stand by their names.
  things = [
    { ...fitted(18), name: "Pump", last_data_received_time: now - 86_400 },
    { ...thingOf(1, 18, "mc_st"), name: "Dock" },
    { ...thingOf(2, 18), name: "Mill", parameters: [reading("mc_st", "", 0)] },
    // It has no card of its own.
    { ...thingOf(4, 71, "fuel"), name: "Mill Tank" },
  ];
  await open(GeneratorPanelView);
  const counts = () => screen.getByRole("heading", { level: 1 }).textContent;
  expect(counts()).toBe("1 DG Running | Total 3 DGs");
  const cards = () =>
    [...document.querySelectorAll("[aria-label].panel-card")].map(
      (card) => card.getAttribute("aria-label")! + (card.matches(".searched-panel") ? "*" : ""),
    );
  expect(cards()).toEqual(["Dock", "Mill", "Pump"]);
  fireEvent.change(screen.getByPlaceholderText("Search DG"), { target: { value: "mi" } });
  await wait(1);
  expect([counts(), ...cards()]).toEqual(["1 DG Running | Total 3 DGs", "Mill*", "Dock", "Pump"]);
  // What is searched stays so when a machine starts.
  await send(2, now + 2, { mc_st: 1 });
  expect([counts(), ...cards()]).toEqual(["2 DG Running | Total 3 DGs", "Mill*", "Dock", "Pump"]);
  expect(screen.queryByText("No Data Found")).toBeNull();
  fireEvent.change(screen.getByPlaceholderText("Search DG"), { target: { value: "mine" } });
  await wait(1);
  expect([textsOf(".panels-empty")[0], ...cards()]).toEqual(["No Data Found", "Dock", "Mill", "Pump"]);
});

test.each([
  [GeneratorPanelView, ["Running", "Stopped", "Not Connected"]],
  [PanelViewTemplate21, ["Running", "Switch off", "Offline"]],
  [PanelViewTemplate24, ["Running", "Stopped", "Not Connected"]],
])("the generators in the chosen state stand first, whatever the page calls it", async (View, states) => {
  things = [
    { ...fitted(18), name: "Lost", last_data_received_time: now - 86_400 },
    { ...fitted(18), id: 10, name: "Off", parameters: [reading("mc_st", "", 0)] },
    { ...fitted(18), id: 11, name: "On" },
  ];
  await open(View);
  const orders: string[] = [];
  const tick = async (state: string) => {
    fireEvent.click(screen.getAllByTitle(state).at(-1)!);
    await wait(1);
  };
  const cards = () =>
    [...document.querySelectorAll("[aria-label].panel-card")]
      .map((card) => card.getAttribute("aria-label"))
      .join();
  for (const state of states) {
    fireEvent.mouseDown(screen.getByRole("combobox"));
    await wait(1);
    await tick(state);
    orders.push(cards());
    await tick(state);
  }
  expect(orders).toEqual(["On,Lost,Off", "Off,Lost,On", "Lost,Off,On"]);
  // Of several states, all stand first.
  await tick(states[0]!);
  await tick(states[1]!);
  expect(cards()).toBe("Off,On,Lost");
  // One that comes back joins them.
  await send(9, now + 60, { mc_st: 1 });
  expect(cards()).toBe("Lost,Off,On");
});

/** The colours of these two bands of the air quality index. */
const [satisfactory, moderate] = ["rgb(146, 208, 80)", "rgb(255, 255, 0)"];

test("the air at a station of the brand", async () => {
  things = [
    {
      ...fitted(22),
      parameters: [
        reading("pm10", "PM10", 210, "µg/m3"),
        reading("pm2.5", "PM2.5", 40, "µg/m3"),
        reading("temp", "Temperature", 31, "°C"),
        reading("aqi", "AQI", 0),
        { ...trip, name: "Sensor Failure" },
      ],
    },
  ];
  const data = [150, 180].map((value, hour) => ({
    thing_id: 9,
    time: now - 7200 + 3600 * hour,
    parameter_values: { aqi: { value }, pm10: { aqi_subindex: value }, "pm2.5": { aqi_subindex: value / 3 } },
  }));
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  await open((own) => <GenericPanelView {...own} vendor_id={CustomerSpecificIds.pellmoraVendor} />);
  expect(screen.getByLabelText("Mill").textContent).toBe(
    `ConnectedMill${heard} No Active Faults/violationsAQI 180 Moderate` +
      "31.00Temperature°C40.00PM2.5µg/m3210.00PM10µg/m3Let the fresh air in.",
  );
  // Each pollutant is underlined in the colour of its own index, not of the station's.
  const lines = [...document.querySelectorAll<HTMLElement>(".pellmora-real-time-parameters li")];
  expect(lines.map(({ style }) => style.borderBottomColor)).toEqual(["", satisfactory, moderate]);
  const asked = vi
    .mocked(getThingsParameterData)
    .mock.calls.find(([, { parameters }]) => parameters[0] === "aqi")!;
  expect(asked[1]).toMatchObject({
    aggregation_period: 3600,
    parameter_attributes: ["value", "responsible_parameter", "aqi_subindex"],
    things: [9],
    from_time: now - 86_400,
    upto_time: now + 3599,
  });
  await send(9, now + 60, { f_trip: 1 });
  expect(screen.getByLabelText("Mill").textContent).toContain("Sensor Failure");
  vi.mocked(getThingsParameterData).mockRejectedValue("Unable to load data!");
  await wait(300);
  expect(screen.getByRole("alert").textContent).toMatch(/^Air quality could not be loaded/);
  expect(screen.getByLabelText("Mill").textContent).toContain("AQI 180 Moderate");
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  await press("Try again");
  expect(screen.queryByRole("alert")).toBeNull();
  // The mark alone says that a station is silent.
  await wait(1800);
  expect(screen.getByLabelText("Mill").textContent).toMatch(/^Not ConnectedMill10 Mar 2026, 10:01 Sensor/);

  cleanup();
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  const inList = (own: PageProps) => (
    <GenericPanelView {...own} vendor_id={CustomerSpecificIds.pellmoraVendor} />
  );
  await open(inList, "?view=list");
  const [names, ...rows] = screen.getAllByRole("row").map((row) => [...row.children]);
  const cells = rows
    .at(-1)!
    .map((cell, place) => [
      `${names![place]!.textContent}: ${cell.textContent.trim()}`,
      cell.querySelector<HTMLElement>(".aqi-swatch")?.style.backgroundColor,
    ]);
  expect(cells.slice(1)).toEqual([
    ["Temperature(°C): 31.00", undefined],
    ["PM2.5(µg/m3): 40.00", satisfactory],
    ["PM10(µg/m3): 210.00", moderate],
  ]);
});

test.each([
  ["", ["Inlet", "Mill"], "2 Assets,1 Running,0 Stopped,2 Online,0 Offline", "", "category:86"],
  [
    "?filter=category:18",
    ["Mill"],
    "1 Asset,1 Running,0 Stopped,1 Online,0 Offline",
    "?filter=category:18",
    "category:18",
  ],
])("what is filtered by %j is counted, and stays so on the way to a thing or to the list", async (...row) => {
  const [search, cards, counts, filter, listed] = row;
  things = [fitted(18), { ...fitted(86), id: 10, name: "Inlet" }];
  const push = vi.fn<(path: string) => void>();
  const history = { ...page.history, location: { ...page.location, search }, push, name: push };
  const more = { history, logged_in_user_client_id: 5, isServed: () => true };
  await open((own) => <GenericPanelView {...own} {...more} />, search);
  const links = screen.getAllByRole("navigation", { name: /^Views of/ });
  expect(links.map((one) => one.getAttribute("aria-label")!.slice(9))).toEqual(cards);
  const signs = [...document.querySelectorAll(".asset-name img")].map((sign) => sign.getAttribute("src"));
  expect(signs).toEqual(cards.map((name) => ({ Mill: "18.svg", Inlet: "86.svg" })[name]));
  const states = within(screen.getByRole("list", { name: "States" })).getAllByRole("listitem");
  expect(states.map(({ textContent }) => textContent).join()).toBe(counts);
  const ways = within(screen.getByRole("navigation", { name: "Views of Mill" }));
  for (const way of ways.getAllByRole("button")) fireEvent.click(way);
  fireEvent.click(screen.getByText("List View"));
  expect(push.mock.calls.map(([path]) => path)).toEqual([
    // Each visit begins with the cards.
    `/panel-view?view=panel${filter}`,
    `/detailed-view?from=panel${filter}&thing_id=9`,
    `/real-time?from=panel${filter}&thing_id=9`,
    // It shows one category.
    `/panel-view?view=list?filter=${listed}`,
  ]);
});

test.each([
  [
    "from the list back to the cards keeps his filter",
    "?view=list?filter=category:18,status:Running",
    "Panel View",
    "?view=panel?filter=category:18,status:Running",
  ],
  [
    "from cameras, which have no list, to the list finds the first kind that has one",
    "?view=panel?filter=category:44",
    "List View",
    "?view=list?filter=category:86",
  ],
])("who goes %s", async (_name, search, view, led) => {
  things = [fitted(18), { ...fitted(86), id: 10, name: "Inlet" }, thingOf(44, 44)];
  const push = vi.fn<(path: string) => void>();
  const history = { ...page.history, location: { ...page.location, search }, push };
  await open((own) => <GenericPanelView {...own} history={history} />, search);
  await press(view);
  expect(push.mock.calls).toEqual([[`/dg-monitoring/generic/panel-view${led}`]]);
});

test("a customer with several sites chooses one above the cards, and has the things of that site alone", async () => {
  things = [
    { ...fitted(18), site_id: 1 },
    { ...fitted(18), id: 10, name: "Dock", site_id: 2 },
  ];
  const client_id = CustomerSpecificIds.multiSiteClient;
  await open((own) => <GenericPanelView {...own} client_id={client_id} />, "?view=panel?filter=site:2");
  expect(screen.getByLabelText("Select Site")).toBeTruthy();
  expect(screen.getByLabelText("Dock")).toBeTruthy();
  expect(screen.queryByLabelText("Mill")).toBeNull();
});

test("a partner stays with the customer whose cards these are, on the way to a thing as to the list", async () => {
  things = [fitted(18)];
  const push = vi.fn<(path: string) => void>();
  const search = "?thing_type=18&client_id=5";
  const history = { ...page.history, location: { ...page.location, search }, push };
  const hub = { dg_in_iot_mode: true, thing_type: 18, logged_in_user_client_id: 1100, isServed: () => true };
  await open((own) => <GenericPanelView {...own} {...hub} history={history} />, search);
  for (const way of ["Detailed View", "Analog View", "List View"]) await press(way);
  const ofCustomer = "?thing_type=18&client_id=5&end_iot_views=1";
  expect(push.mock.calls.map(([path]) => path)).toEqual([
    `/iot-platform/dg-monitoring/detailed-view?from=panel&thing_id=9${ofCustomer}`,
    `/iot-platform/dg-monitoring/real-time?from=panel&thing_id=9${ofCustomer}`,
    `/iot-platform/dg-monitoring/panel-view${ofCustomer}?view=list?filter=category:18`,
  ]);
});

test.each([
  ["leads to its film", true, ["/detailed-view?from=panel&thing_id=9"]],
  ["leads nowhere for whoever may not see that", false, []],
])("a press on a camera's picture %s", async (_name, isServed, went) => {
  things = [{ ...thingOf(9, 44), thing_details: { stream_url: "rtsp://gate", thumbnail: "gate.png" } }];
  const push = vi.fn<(path: string) => void>();
  const more = { history: { ...page.history, push }, logged_in_user_client_id: 5, isServed: () => isServed };
  await open((own) => <GenericPanelView {...own} {...(more as unknown as PageProps)} />);
  expect(screen.getByLabelText("Play").querySelector("img")!.getAttribute("src")).toBe("gate.png");
  fireEvent.click(screen.getByLabelText("Play"));
  expect(push.mock.calls.flat()).toEqual(went);
  // It has no dials.
  expect(textsOf(".asset-links button").map((name) => name.trim())).toEqual(
    isServed ? ["Detailed View"] : [],
  );
});

test("a camera's card has its still picture, also without a film, and says so where there is neither", async () => {
  const cameras = [{ thumbnail: "gate.png" }, { stream_url: "rtsp://gate" }, {}];
  things = cameras.map((thing_details, place) => ({ ...thingOf(place + 1, 44), thing_details }));
  await open(GenericPanelView);
  const pictures = things.map(({ name }) => {
    const card = within(screen.getByLabelText(name));
    const isMissing = card.queryByLabelText("No picture") !== null;
    return isMissing ? "none" : card.getByLabelText("Play").querySelector("img")?.getAttribute("src");
  });
  expect(pictures).toEqual(["gate.png", undefined, "none"]);
});

test.each([
  ["sums", getThingsParameterData, /^Sums could not be loaded/, () => press("Try again")],
  // It is asked for again with the page's next renewal.
  ["maintenance", getServicesList, /^Maintenance could not be loaded/, () => wait(300)],
])("a page of all things names the %s that it can't have, and shows them once it can", async (...row) => {
  const [, ask, said, renew] = row;
  things = [without(fitted(18), "fuel_raw")];
  answerAll();
  await open(GenericPanelView);
  const known = cardLines("Mill");
  cleanup();
  vi.mocked(ask).mockRejectedValue("Unable to load data!");
  await open(GenericPanelView);
  expect(screen.getByText(said)).toBeTruthy();
  // The rest of the card stands.
  expect(cardLines("Mill")).toHaveLength(known.length);
  answerAll();
  await renew();
  expect([cardLines("Mill"), screen.queryByText(said)]).toEqual([known, null]);
});

test.each([
  [GeneratorPanelView, "No Thing Found"],
  [GenericPanelView, "No Data Found"],
])("a customer who has nothing yet is told so", async (View, told) => {
  things = [];
  await open(View);
  expect(screen.getByText(told)).toBeTruthy();
});

test("of the machines in one state, those alone are shown and counted, and a search may find none", async () => {
  things = [fitted(18), { ...fitted(18), id: 10, name: "Dock", parameters: [reading("mc_st", "", 0)] }];
  const lead = await open(GenericPanelView, "?filter=status:Running");
  expect(screen.queryByLabelText("Dock")).toBeNull();
  const states = within(screen.getByRole("list", { name: "States" })).getAllByRole("listitem");
  expect(states.map(({ textContent }) => textContent)).toEqual([
    "1 Asset",
    "1 Running",
    "0 Stopped",
    "1 Online",
    "0 Offline",
  ]);
  // Another choice, and the other view, are followed at once.
  await lead("?filter=status:Stopped");
  expect(screen.getByLabelText("Dock")).toBeTruthy();
  expect(screen.queryByLabelText("Mill")).toBeNull();
  // A machine that stops joins them, until it runs again.
  await send(9, now + 60, { mc_st: 0 });
  expect(screen.getByLabelText("Mill")).toBeTruthy();
  expect(textsOf("#thing_status li").join()).toBe("2 Assets,0 Running,2 Stopped,2 Online,0 Offline");
  await send(9, now + 120, { mc_st: 1 });
  expect(screen.queryByLabelText("Mill")).toBeNull();
  await lead("?view=list");
  expect(textsOf("tbody h3")).toEqual(["RunningMill", "StoppedDock"]);
  for (const view of ["", "?view=list"]) {
    cleanup();
    await open(GenericPanelView, `${view}?filter=search:mine`);
    expect(screen.getByText("No Data Found")).toBeTruthy();
  }
});

test.each([
  ["start", true, false, "DG Status: Running", "dg_stop"],
  ["lock", false, true, "DG Status: Unlocked", "dg_lock"],
])("who may only %s machines has that switch on their cards", async (...row) => {
  const [, mayStart, mayLock, name, command] = row;
  const thing_details = {
    is_start_stop_control_enabled: "enable",
    is_lock_unlock_control_enabled: "enable",
    operation_mode: "manual" as const,
  };
  const mechanical = { ...thing_details, dg_parameter_type: "mechanical" as const };
  things = [
    { ...thingOf(9, 18), thing_details, commands: { [command]: { status: "allowed" } } },
    // Nothing in it takes a command.
    { ...thingOf(10, 18), thing_details: mechanical },
    // Nobody switches a machine that is not connected.
    {
      ...thingOf(11, 18),
      thing_details,
      last_data_received_time: now - 7200,
      commands: { [command]: { status: "allowed" } },
    },
  ];
  await open((own) => (
    <GenericPanelView {...own} getRemoteAccess={() => mayStart} getRemoteLockAccess={() => mayLock} />
  ));
  expect(screen.getAllByRole("switch").map((one) => one.getAttribute("aria-label"))).toEqual([name]);
  expect(await switchOver(name)).toEqual([
    ["trigger_thing_command", { command, password: "secret", thing_id: 9, client_id: 5, application_id: 16 }],
  ]);
});

test("who stops a machine from its line in the list isn't led to its details by that", async () => {
  const thing_details = { is_start_stop_control_enabled: "enable", operation_mode: "manual" as const };
  things = [{ ...thingOf(9, 18), thing_details, commands: { dg_stop: { status: "allowed" } } }];
  const push = vi.fn<() => void>();
  const more = { history: { ...page.history, push }, logged_in_user_client_id: 5, isServed: () => true };
  await open((own) => <GenericPanelView {...own} {...more} getRemoteAccess={() => true} />, "?view=list");
  expect(await switchOver("DG Status: Running")).toEqual([
    ["trigger_thing_command", expect.objectContaining({ command: "dg_stop", thing_id: 9, client_id: 5 })],
  ]);
  expect(push).not.toHaveBeenCalled();
});

test.each([GeneratorPanelView, GenericPanelView])(
  "who may not start machines has no switch to press",
  async (View) => {
    things = [
      {
        ...fitted(18),
        thing_details: { is_start_stop_control_enabled: "enable" },
        commands: { dg_stop: { status: "allowed" } },
      },
    ];
    answerAll();
    await open(View);
    expect(screen.getByLabelText("Mill")).toBeTruthy();
    expect(screen.queryAllByRole("switch").filter((one) => one.ariaDisabled !== "true")).toEqual([]);
  },
);

test.each<[string, React.ComponentType<PageProps>, string[], "mechanical"?]>([
  ["no switch on the card of a mechanical generator", GeneratorPanelView, [], "mechanical"],
  [
    "a switch even on that of a mechanical one, where energy counts",
    PanelViewTemplate24,
    ["DG Status: Running"],
    "mechanical",
  ],
  ["no switch on the card of a generator that is watched by its tank", PanelViewTemplate21, []],
])("who may start machines has %s", async (_name, View, switches, controller) => {
  const thing_details = { is_start_stop_control_enabled: "enable", dg_parameter_type: controller };
  things = [{ ...fitted(18), thing_details, commands: { dg_stop: { status: "allowed" } } }];
  answerAll();
  await open((own) => <View {...own} getRemoteAccess={() => true} />);
  expect(screen.getByLabelText("Mill")).toBeTruthy();
  expect(screen.queryAllByRole("switch").map((one) => one.getAttribute("aria-label"))).toEqual(switches);
});

test.each([GeneratorPanelView, PanelViewTemplate21, PanelViewTemplate24])(
  "a filling is on the generator's card as soon as the platform tells of it",
  async (View) => {
    things = [fitted(18)];
    answerAll();
    await open(View);
    // Without that no event would come.
    expect(socket.sent.map(({ payload }) => payload)).toContainEqual({ client_id: 5, application_id: 16 });
    const details = { data: { fuel_filled: 72.5 } };
    const event = { entity_type: "thing", entity_id: 9, generated_at: now, tags: ["Fuel Filled"], details };
    socket.receive(SocketMessage.newEvent, event);
    await wait(1);
    const filled = screen.getByText("Last Fuel Filled").parentElement!.textContent;
    expect(filled).toContain("72.50 L(Filled on 10 Mar 2026, 10:00 )");
  },
);

test("the cards of generators that are watched by their tank tell each level as it comes", async () => {
  things = [fitted(18)];
  answerAll();
  await open(PanelViewTemplate21);
  await send(9, now + 1, { fuel: 45 });
  expect(cardLines("Mill")).toContain("180.00L");
});
