import { act, fireEvent, render, screen, within } from "@testing-library/react";
import { mapValues, pick, sortBy, uniq } from "es-toolkit";
import type { ComponentProps } from "react";
import { afterEach, beforeEach, describe, expect, type Mock, test, vi } from "vitest";
import { processThingsList } from "@/data/digest";
import { getEventsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { findByThing } from "@/data/live";
import type { Event, Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { lastDays, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { press, textsOf } from "@/kit/fake-user";
import type { SubViewProps } from "../sub-view-props";
import { linesOf, saidOf, textOf } from "../text-of";
import { GeneratorDetailedView } from "./GeneratorDetailedView";
import { generatorOptionsOf, type OptionsOf } from "./options";
import { DailyTrend } from "./trends/DailyTrend";
import { generatorTrends, trendOf } from "./trends/offered";
import { TodaysTrend } from "./trends/TodaysTrend";

vi.mock("@/data/endpoints/data", () => ({
  getEventsList: vi.fn(),
  getMissionList: vi.fn(),
  getThingsParameterData: vi.fn(() => Promise.resolve({ status: "success", data: [] })),
}));
/** What stands at the axes of the charts that were drawn: below, and beside them. */
const axes = new Map<string, string>();
/** How they write the time of a value that is touched. */
const times = new Map<string, unknown>();
/** What was told of the last value of each series to somebody who points at it. */
const pointedAt = new Set<string>();
/** Those that tell which line is what. */
const withLegend = new Set<string>();
/** In whose time zone. */
const zones = new Set<unknown>();
/** Says what it draws within its time axis: "Fuel Level 40,35". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const drawn = [graphData.config!.yAxis].flat() as { title?: { text?: string } }[];
    const names = (graphData.series_data as { name: string }[]).map(({ name }) => name);
    const below = graphData.config!.xAxis as { title?: { text?: string }; min?: number; max?: number };
    const { min = -Infinity, max = Infinity } = below;
    zones.add(graphData.config!.timezone);
    times.set(names.join(), (graphData.config!.tooltip as { xDateFormat?: string }).xDateFormat);
    const series = graphData.series_data as {
      name: string;
      yAxis?: number;
      data: [at: number, value: number | null][];
      tooltip?: { pointFormatter?(this: { y?: number | null }): string };
    }[];
    const titles = drawn.map(({ title }) => title?.text);
    // Those of the series in their order, then any that no series uses.
    const beside = uniq([...series.map(({ yAxis = 0 }) => titles[yAxis]), ...titles]);
    axes.set(names.join(), `${below.title?.text}: ${beside.join()}`);
    if ((graphData.config!.legend as { enabled?: boolean } | undefined)?.enabled)
      withLegend.add(names.join());
    for (const { data, tooltip } of series) {
      const told = tooltip?.pointFormatter?.call({ y: data.findLast(([, value]) => value !== null)?.[1] });
      if (told) pointedAt.add(told.replaceAll(/<[^>]*>|&nbsp;/g, ""));
    }
    return series.map(({ name, data }) => (
      <output key={name}>
        {`${name} ${data.flatMap(([at, value]) => (at >= min && at <= max ? (value ?? []) : [])).join()}`}
      </output>
    ));
  },
}));

const thing: Thing = {
  id: 7,
  name: "DG 7",
  category: 18,
  thing_details: { capacity: 200 },
  parameters: [
    { key: "fuel", name: "fuel", value: 40 },
    { key: "oil", name: "Low Oil", type: "fault", value: 1 },
    { key: "temp", name: "temp", unit: "°C", allowed_visualizations: ["raw"] },
    { key: "press", name: "Pressure", unit: "bar", value: 4, allowed_visualizations: ["raw"] },
  ],
};
/** The list begins with a thing that measures little, and in units of its own. */
const other: Thing = {
  id: 1,
  name: "Mill",
  category: 78,
  parameters: [{ key: "fuel_consumption", name: "Burnt", unit: "gal" }],
};
const eventOf = (entity_id: number, name: string): Event => ({
  entity_type: "thing",
  entity_id,
  type: 2,
  generated_at: 1_700_000_000,
  message: "",
  tags: ["Activity"],
  details: { rule_template_name: name },
});

/** Who asks for another customer's generator gets nothing. */
const isOwn = ({ client_id, application_id }: ClientApplication) =>
  [5, 1129].includes(Number(client_id)) && Number(application_id) === 16;

let socket: FakeSocket;
const viewOf = (client_id: number, status = "1", data = {}, shown = thing, optionsOf?: OptionsOf) => {
  const totalData = { status: "success", things: [other, shown], things_categories: [] };
  const digest = processThingsList(totalData);
  const row = findByThing(digest.latest_parameter_data, shown.id)!;
  const props = {
    page: { client_id, application_id: 16, user_preferences: { timezone: "Asia/Kolkata" } },
    thing: shown,
    row: { ...row, data: { ...row.data, ...data }, time: 1_700_000_000, OnOffStatus: status },
    status,
    totalData,
    digest,
    socket,
  } as unknown as SubViewProps;
  return <GeneratorDetailedView {...props} optionsOf={optionsOf} />;
};
const show = (client_id = 5, status?: string, data?: object) =>
  act(async () => render(viewOf(client_id, status, data)));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
  vi.mocked(getMissionList).mockRejectedValue(new Error("offline"));
  vi.mocked(getEventsList).mockImplementation(async (ids) => ({
    response: {
      status: "success",
      events: isOwn(ids) ? [eventOf(7, "DG Started"), { ...eventOf(7, "DG Tripped"), type: 1 }] : [],
      event_types: [
        { id: 1, name: "violations" },
        { id: 2, name: "activity" },
      ],
    },
  }));
});
afterEach(() => {
  vi.unstubAllGlobals();
  setUserZone();
  vi.useRealTimers();
});

test("an event shows at once, and a failed request takes only its own part", async () => {
  await show();
  const activity = screen.getByLabelText("Activity & Violation");
  const listed = () =>
    within(activity)
      .getAllByRole("listitem")
      .map(({ textContent }) => textContent?.slice(0, 10));
  expect(listed()).toEqual(["DG Started"]);
  const choose = (type: string) => {
    fireEvent.mouseDown(within(activity).getByRole("combobox"));
    fireEvent.click(screen.getAllByText(type).at(-1)!);
  };
  choose("violations");
  expect(listed()).toEqual(["DG Tripped"]);
  choose("activity");
  const [generated_after, generated_before] = lastDays(30);
  const ofThing = { entity_type: "thing", entity_id: 7, get_details: true };
  expect(vi.mocked(getEventsList).mock.lastCall![1]).toEqual({
    ...ofThing,
    generated_after,
    generated_before,
  });
  socket.connect();
  expect(socket.sent.map(({ payload }) => payload)).toEqual([
    { station_id: 7, channel_name: "station-1-hr-avg-data" },
    { station_id: 7, channel_name: "station-1-day-avg-data" },
    { client_id: 5, application_id: 16 },
  ]);
  socket.receive(SocketMessage.newEvent, eventOf(8, "Of another"));
  socket.receive(SocketMessage.newEvent, eventOf(7, "DG Stopped"));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()).toEqual(["DG Stopped", "DG Started"]);
  // Who looks at the violations isn't led away by the next event.
  choose("violations");
  socket.receive(SocketMessage.newEvent, eventOf(7, "DG Started"));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(listed()).toEqual(["DG Tripped"]);

  expect(screen.getByText("The last run could not be loaded.")).toBeTruthy();
  expect(screen.getByText("The estimated runhour could not be loaded.")).toBeTruthy();
  expect(screen.getByText("80.00L")).toBeTruthy();
  expect(screen.getByLabelText("Active")).toBeTruthy();
  // Another try of either brings both.
  vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions: [] } } as never);
  await act(async () => screen.getAllByText("Try again")[0]!.click());
  expect(screen.queryAllByText(/could not be loaded/)).toEqual([]);
});

test("the last 7 days are drawn by their readings, also when the clocks went back in them", async () => {
  setUserZone("Europe/Berlin");
  vi.setSystemTime("2026-10-28T12:00:00Z");
  await show(1129);
  const [from_time, upto_time] = lastDays(6);
  const question = expect.objectContaining({ data_type: "raw", from_time, upto_time });
  expect(getThingsParameterData).toHaveBeenCalledWith(expect.anything(), question);
});

test("the controller says how it stands, which loads are on and what is wrong; who chooses to see the active faults alone finds that choice kept", async () => {
  const alerts = {
    gt_norm_stop_st: 1,
    gt_under_fault: 1,
    gt_availability: 1,
    com_shtdn_st: 1,
    com_elec_trip_st: 1,
    com_warn_st: 1,
    under_maintenance: 1,
  };
  const codes = {
    gcu_mode: 1,
    mn_hlth_st: 1,
    gt_brkr_st: 2,
    ut_ckt_brkr_st: 0,
    crnk_attmpt: 3,
    wt_in_fuel: 1,
    mn_load_st: 0,
    gt_load_st: 1,
    ...alerts,
    com_notificatn_st: 0,
  };
  const told = Object.entries(codes).map(([key, value]) => ({ key, name: `Its ${key}`, value }));
  const faults = [
    { key: "leak", name: "Leak", type: "fault", value: 0 },
    { key: "oil", name: "Low Oil", type: "fault", value: 1 },
  ];
  let stored = false;
  const choice = {
    onlyActive: () => stored,
    onSwitch: (_: unknown, chosen: boolean) => void (stored = chosen),
  };
  const optionsOf: OptionsOf = (...subject) => ({ ...generatorOptionsOf(...subject), faults: choice });
  const open = () =>
    act(async () => render(viewOf(5, "1", {}, { ...thing, parameters: [...told, ...faults] }, optionsOf)));
  const { unmount } = await open();
  const controllerTold = () =>
    textsOf("dt, dd, .ant-tag", screen.getByRole("region", { name: "Genset Status" })).join(", ");
  expect(controllerTold()).toBe(
    "Its gcu_mode, Manual, Mains, Unhealthy, Its crnk_attmpt, 3, " +
      "Its gt_brkr_st, Locked Out, Its ut_ckt_brkr_st, Open, Its wt_in_fuel, Yes, " +
      ["gt_load_st", ...Object.keys(alerts)].map((key) => `Its ${key}`).join(", "),
  );
  const listed = () => [...document.querySelectorAll(".fault-status-panel li")].map(textOf);
  expect(listed()).toEqual(["Low Oil", "Leak"]);
  // Who sees the marks and who hears their names learns the same.
  const marks = [...document.querySelectorAll(".fault-status-panel li [role=img]")];
  expect(marks.map((mark) => [mark.ariaLabel, mark.querySelector("svg")!.dataset["icon"]])).toEqual([
    ["Active", "warning"],
    ["No fault", "check-circle"],
  ]);
  await act(async () => screen.getByLabelText("View only active fault").click());
  expect(listed()).toEqual(["Low Oil"]);
  unmount();
  const { rerender } = await open();
  expect(listed()).toEqual(["Low Oil"]);

  // The controller reports anew, and the fault is over.
  const news = {
    gcu_mode: 0,
    crnk_attmpt: 0,
    gt_brkr_st: 1,
    wt_in_fuel: 0,
    gt_load_st: 0,
    ...mapValues(alerts, () => 0),
    oil: 0,
  };
  await act(async () =>
    rerender(viewOf(5, "1", news, { ...thing, parameters: [...told, ...faults] }, optionsOf)),
  );
  expect(controllerTold()).toBe(
    "Its gcu_mode, Auto, Mains, Unhealthy, Its crnk_attmpt, 0, " +
      "Its gt_brkr_st, Closed, Its ut_ckt_brkr_st, Open, Its wt_in_fuel, No",
  );
  expect(textsOf(".fault-status-panel")).toEqual(["Fault StatusView only active faultNo active faults"]);
  await press("View only active fault");
  expect(listed()).toEqual(["Leak", "Low Oil"]);
});

test("the controller's block is there also where it tells of nothing but a warning", async () => {
  const parameters = [{ key: "com_warn_st", name: "Common Warning", value: 1 }];
  await act(async () => render(viewOf(5, "1", {}, { ...thing, parameters })));
  expect(textOf(screen.getByRole("region", { name: "Genset Status" }))).toBe("Genset Status Common Warning");
  // It has no faults to tell of.
  expect(screen.queryByText("Fault Status")).toBeNull();
});

test("what a silent machine said last is not told as news", async () => {
  await show(5, "2");
  expect(screen.getByRole("heading", { name: /^Last values \(1[45] Nov 2023/ })).toBeTruthy();
  expect(screen.getByLabelText("Active when last heard of")).toBeTruthy();
});

test.each([
  ["that has stopped", "1", "0"],
  ["that is heard of again", "2", "0"],
])("the last run of a machine %s is the newest one", async (_, before, after) => {
  const answer = (day: number, EndDate = `2023-11-${day}T05:00:00Z`) => {
    const run = { StartDate: `2023-11-${day}T04:00:00Z`, EndDate };
    const Missions = [{ Id: day, ...run, Devices: [7] }];
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } } as never);
  };
  const lastRun = () => screen.getByLabelText("Last DG Run Details").textContent;
  answer(13);
  const { rerender } = await show(5, before);
  expect(lastRun()).toContain("13 Nov 2023");
  answer(14);
  await act(async () => rerender(viewOf(5, after)));
  expect(lastRun()).toContain("14 Nov 2023");

  // It may have run while the connection was lost.
  await act(async () => socket.connect());
  answer(15);
  // The first attempt may come before the network works again.
  vi.mocked(getMissionList).mockRejectedValueOnce("Unable to load data!");
  socket.drop();
  await act(async () => socket.connect());
  await act(() => vi.advanceTimersByTimeAsync(2000));
  expect(lastRun()).toContain("15 Nov 2023");

  // One that is known is better than none.
  vi.mocked(getMissionList).mockRejectedValue("Unable to load data!");
  await act(async () => rerender(viewOf(5, "1")));
  expect(lastRun()).toContain("15 Nov 2023");

  // The platform takes a while to see that a run has ended.
  answer(16, "NA");
  await act(async () => rerender(viewOf(5, "0")));
  answer(16);
  await act(() => vi.advanceTimersByTimeAsync(90_000));
  expect(lastRun()).toContain("16 Nov 2023");
});

test.each([
  ["now", 12.346, "~12.35 °C", ["temp (°C) 12.35", "Pressure (bar) 4.00"]],
  ["now", 0, "~0.00 °C", ["temp (°C) 0.00", "Pressure (bar) 4.00"]],
  ["now", -3, "~", ["temp (°C) -3.00", "Pressure (bar) 4.00"]],
  ["yesterday", 12.346, "~", ["temp (°C)", "Pressure (bar)"]],
])(
  "a trend's latest value, of %s, %d, is headed %s, and each is listed with its own: %j",
  async (when, temp, text, listed) => {
    vi.setSystemTime(1_700_000_000_000 + (when === "yesterday" ? 86_400_000 : 0));
    await show(5, "1", { temp });
    expect(screen.getByText(/^~/).textContent).toBe(text);
    const entries = [...document.querySelectorAll(".parameter-entry")].map(textOf);
    expect(entries).toEqual(listed);
  },
);

test.each([
  ["a customer who sees today", 5],
  ["one who chooses the days", 1129],
])("a page that stays open goes on with the new day, for %s", async (_name, client_id) => {
  const asked = vi.mocked(getThingsParameterData);
  const starts = () =>
    sortBy(
      asked.mock.calls.map(([, { from_time }]) => from_time),
      [Number],
    );
  asked.mockClear();
  const { rerender } = await show(client_id);
  const before = starts();
  expect(before.length).toBeGreaterThan(3);
  asked.mockClear();
  vi.setSystemTime(Date.now() + 86_400_000);
  await act(async () => rerender(viewOf(client_id)));
  expect(starts()).toEqual(before.map((start) => start + 86_400));
});

test("what happened today is no news the next morning, also on a page that stays open", async () => {
  setUserZone("UTC");
  vi.setSystemTime("2023-11-14T23:00Z");
  const optionsOf: OptionsOf = (...subject) => pick(generatorOptionsOf(...subject), ["activity"]);
  const listed = () => [...document.querySelectorAll(".generator-activity li")].map(textOf);
  const { rerender } = await act(async () => render(viewOf(5, "1", {}, thing, optionsOf)));
  expect(listed()).toEqual(["DG Started 14 Nov 2023, 22:13 New"]);
  vi.setSystemTime("2023-11-15T08:00Z");
  await act(async () => rerender(viewOf(5, "1", {}, thing, optionsOf)));
  expect(listed()).toEqual(["DG Started 14 Nov 2023, 22:13"]);
});

test("the list of trends has no present value of run hours, which machines send in seconds", async () => {
  vi.setSystemTime(1_700_000_000_000);
  const rules = { summed: ["calculated_runhour"], columns: [] };
  const trends = [
    trendOf({ key: "calculated_runhour", name: "Runhour", unit: "s" }, rules),
    trendOf({ key: "press", name: "Pressure", unit: "bar" }, rules),
  ];
  const data = { calculated_runhour: 5400, press: 4 };
  await act(async () => render(viewOf(5, "1", data, thing, () => ({ trends }))));
  const entries = [...document.querySelectorAll(".parameter-entry")].map(textOf);
  expect(entries).toEqual(["Runhour (Hr)", "Pressure (bar) 4.00"]);
});

describe("a day, the last run and the last weeks of a generator", () => {
  const at = (text: string) => Date.parse(`${text}Z`) / 1000;
  const readings: [at: number, values: Record<string, number>][] = [
    [at("2026-01-09T10:00"), { mc_st: 1, fuel: 90, fuel_raw: 91, temp: 99, volt: 1, gvol_r: 2 }],
    [at("2026-01-10T10:00"), { mc_st: 1, fuel: 40, fuel_raw: 41, temp: 80, volt: 400, gvol_r: 230 }],
    [at("2026-01-10T11:00"), { mc_st: 0, fuel: 35, fuel_raw: 36, temp: 60, volt: 0, gvol_r: 0 }],
  ];
  const hourOf = (run: number, fuel: number, energy: number, load_percentage: number, temp: number) => ({
    calculated_runhour: run,
    fuel_consumption: fuel,
    calculated_energy: energy,
    // The reading of a meter, and no amount.
    enrg: 5000 + energy,
    load_percentage,
    temp,
    fuel: temp - 20,
    volt: temp + 330,
    gvol_r: temp + 160,
  });
  const hours: typeof readings = [
    [at("2025-10-01T08:00"), hourOf(3600, 8, 16, 40, 71)],
    [at("2026-01-09T08:00"), hourOf(3600, 10, 30, 60, 72)],
    [at("2026-01-10T09:00"), hourOf(5400, 12, 48, 50, 73)],
  ];
  /** Of an hour with sixty readings: those of an amount add up to the value, those of a level have it as their mean. */
  const sumsOf = (value: number, key: string) =>
    /runhour|consumption|calculated_energy/.test(key)
      ? { sum: value, avg: value / 60 }
      : { sum: value * 60, avg: value };
  const measured = { fuel: "%", vbat: "V", temp: "°C", press: "bar", hz: "Hz", volt: "V", rpm: "RPM" };
  const summed = { fuel_consumption: "L", enrg: "kWh", load_percentage: "%", calculated_energy: "kWh" };
  const generator: Thing = {
    ...thing,
    parameters: [
      ...Object.entries({ ...measured, ...summed }).map(([key, unit], place) => ({
        key,
        name: key,
        unit,
        value: 40 + place,
        allowed_visualizations: ["raw"],
      })),
      { key: "fuel_raw", name: "fuel_raw", unit: "%", value: 41 },
      { key: "gvol_r", name: "gvol_r", unit: "V", value: 230 },
      { key: "oil", name: "Low Oil", type: "fault" },
    ],
    latest_events: {
      tags: {
        "Fuel Filled": {
          event_time: at("2026-01-08T07:30"),
          data: { fuel_filled: 45.5, fuel_filling_start_value: 20 },
        },
      },
    },
  };
  const lastRun = { StartDate: "2026-01-10T09:00:00Z", EndDate: "2026-01-10T10:30:00Z", Devices: [7] };
  const section = (name: string) => screen.getByRole("region", { name });
  const told = (name: string) => linesOf(section(name));
  /** What its charts draw. */
  const drawn = (name: string) => textsOf("output", section(name));

  beforeEach(async () => {
    setUserZone("UTC");
    vi.setSystemTime("2026-01-10T12:00Z");
    // Like the platform, it gives what was asked for and no more.
    vi.mocked(getThingsParameterData).mockImplementation(async (ids, query) => {
      const { aggregation_period: period, parameters, parameter_attributes, from_time, upto_time } = query;
      const isAsked = isOwn(ids) && query.things.includes(7);
      const rows = (period ? hours : readings).filter(
        ([time]) => isAsked && time >= from_time && time <= upto_time,
      );
      const data = rows.map(([time, values]) => ({
        thing_id: 7,
        time: period ? time - (time % period) : time,
        parameter_values: mapValues(pick(values, parameters), (value, key) =>
          period ? pick(sumsOf(value, key), parameter_attributes as ("sum" | "avg")[]) : value,
        ),
      }));
      return { status: "success", data } as never;
    });
    const aggregate_data = mapValues(hours[2]![1], (value) => ({ sum: value, avg: value }));
    // It has just started again, and has burnt nothing that was measured.
    const goesOn = { StartDate: "2026-01-10T11:50:00Z", EndDate: "NA", Devices: [7] };
    const Missions = [
      { Id: 2, ...goesOn, Details: { aggregate_data: { calculated_runhour: { sum: 600 } } } },
      { Id: 1, ...lastRun, Details: { aggregate_data } },
    ];
    vi.mocked(getMissionList).mockImplementation(async ({ thing_list, ...ids }) => {
      const isAsked = isOwn(ids) && thing_list?.includes(7);
      return { response: { Status: "success", Missions: isAsked ? Missions : [] } } as never;
    });
  });
  const open = (client_id = 5) => act(async () => render(viewOf(client_id, "1", {}, generator)));

  test("each figure stands under its name", async () => {
    await open();
    // Its controller tells nothing of itself.
    expect(screen.queryByRole("region", { name: "Genset Status" })).toBeNull();
    expect(
      ["Current values", "Today's Section", "Last DG Run Details", "Critical KPI & Trends"].map(told),
    ).toEqual([
      [
        "Current values",
        ...["200L", "82.00L", "(41.00 %)"],
        "Estimated Runhour 10 : 15 Hrs",
        "Last Fuel Filled 45.50 L (Filled on 08 Jan 2026, 07:30, from 40.00 L to 85.50 L)",
        "Battery Voltage 41.00 V",
        "Coolant Temperature 42.00 °C",
        "Lube Oil Pressure 43.00 bar",
        "Frequency 44.00 Hz",
        "Voltage 45.00 V",
        "Engine Speed 46.00 RPM",
      ],
      [
        "Today's Section",
        "DG's Runhour 01 : 30 Hrs Yesterday 01 : 00 Hrs",
        "Fuel Consumed 12.00 L Yesterday 10.00 L",
        "Energy Generated 48.00 kWh Yesterday 30.00 kWh",
        "Current Runhour 1,0",
        // Litres, by its sensor: the tank holds 200.
        "Fuel Level 82,72",
        "Energy 48",
      ],
      [
        "Last DG Run Details",
        "10 Jan 2026, 09:00 to 10:30",
        "Total Runhour 01 : 30 Hrs",
        "Total Energy Generated 48.00 kWh",
        "Fuel Consumed 12.00 L",
        "Fuel Consumed Per unit kWh 0.25 L/kWh",
        "Energy Generated Per unit Litre Fuel Consumed 4.00 kWh/L",
        "Load % 50.00 %",
      ],
      [
        "Critical KPI &amp; Trends",
        "Last 30 Days",
        "Total Runhour 02:30 Hrs",
        "Total Energy Generated 78.00 kWh",
        "Fuel Consumed 22.00 L",
        "Fuel Consumed Per unit kWh 0.28 L/kWh",
        "Energy Generated Per unit Litre Fuel Consumed 3.55 kWh/L",
        "Load % 54.00 %",
        expect.stringMatching(/^Runhour (0,)+1,1.5$/),
        ...["Fuel Consumption 10,12", "Energy 30,48"],
        "Fuel Consumed Per unit kWh",
        expect.stringMatching(/^Fuel Consumption Per unit kWh 0.33\d*,0.25$/),
        "Energy Generated per unit Litre Fuel Consumed",
        "Energy Generated per unit Litre Fuel Consumed 3,4",
      ],
    ]);
  });

  const pastMidnight = { StartDate: "2026-01-09T22:30:00Z", EndDate: "2026-01-10T01:15:00Z", Devices: [7] };
  test.each([
    ["a last run that is not summed up yet", [{ Id: 1, ...lastRun }], "10 Jan 2026, 09:00 to 10:30"],
    [
      "a last run past midnight that is not summed up yet",
      [{ Id: 1, ...pastMidnight }],
      "09 Jan 2026, 22:30 to 10 Jan 2026, 01:15",
    ],
    ["a generator that never ran", [], "No Data Received"],
  ])("the figures of %s are unknown, not 0", async (_name, Missions, when) => {
    vi.mocked(getMissionList).mockResolvedValue({ response: { Status: "success", Missions } } as never);
    await open();
    const lines = told("Last DG Run Details");
    expect(lines).toContain(when);
    expect(lines.filter((line) => line !== when && /\d/.test(line))).toEqual([]);
    expect(lines).toContain("Total Runhour NA");
    expect(told("Current values")).toContain("Estimated Runhour NA");
  });

  test("where times follow the user's own clock, all of them do", async () => {
    const optionsOf: OptionsOf = (...subject) => ({
      ...generatorOptionsOf(...subject),
      clock: { time_format: "12_hr" },
    });
    await act(async () => render(viewOf(5, "2", {}, generator, optionsOf)));
    expect(document.body.textContent!.match(/(?<=\d{4}, |to )\d\d:\d\d [AP]M/g)).toEqual([
      // What a silent machine said last.
      "10:13 PM",
      // Its last filling.
      "07:30 AM",
      // What happened to it.
      "10:13 PM",
      // Start and end of its last run.
      "09:00 AM",
      "10:30 AM",
    ]);
  });

  const tank = ["200L", "82.00L", "(41.00 %)", "Estimated Runhour 10 : 15 Hrs"];
  const filled = "Last Fuel Filled 45.50 L (Filled on 08 Jan 2026, 07:30, from 40.00 L to 85.50 L)";
  const burnt = ["Fuel Consumed 12.00 L Yesterday 10.00 L", "Fuel Consumed 12.00 L"];
  const made = ["Energy Generated 48.00 kWh Yesterday 30.00 kWh", "Total Energy Generated 48.00 kWh"];
  const perUnit = [
    "Fuel Consumed Per unit kWh 0.25 L/kWh",
    "Energy Generated Per unit Litre Fuel Consumed 4.00 kWh/L",
  ];
  const electronics = [
    ...["Battery Voltage 41.00 V", "Coolant Temperature 42.00 °C", "Lube Oil Pressure 43.00 bar"],
    ...["Frequency 44.00 Hz", "Voltage 45.00 V", "Engine Speed 46.00 RPM", "Load % 50.00 %"],
    ...["Parameters", "View only active fault"],
  ];
  test.each<[string, Thing["thing_details"], without: string[], lacks: string[], instead?: string[]]>([
    [
      "is watched by its fuel alone",
      { dg_parameter_type: "fuel_only" },
      [],
      [...made, ...perUnit, "Energy 48", ...electronics],
    ],
    [
      "has a tank of unknown size, and only one reading of it",
      { capacity: undefined },
      ["fuel_raw"],
      [...tank, filled, "Fuel Level 82,72"],
      [
        ...["40.00 %", "Estimated Runhour NA", "Last Fuel Filled 45.50 L (Filled on 08 Jan 2026, 07:30)"],
        "Fuel Level 40,35",
      ],
    ],
    [
      "has no fuel sensor",
      {},
      ["fuel", "fuel_raw"],
      [...tank, filled, ...burnt, ...perUnit, "Fuel Level 82,72", "Energy 48"],
    ],
    [
      "is mechanical",
      { dg_parameter_type: "mechanical" },
      ["fuel", "fuel_raw"],
      [
        ...["Current values", ...tank, filled, ...burnt, ...made, ...perUnit],
        ...["Fuel Level 82,72", "Energy 48", ...electronics],
      ],
    ],
  ])("a generator that %s lacks what it doesn't measure, and nothing else", async (...row) => {
    const [, details, without, lacks, instead = []] = row;
    const linesWith = async (own: Partial<Thing>) => {
      const { unmount } = await act(async () => render(viewOf(5, "0", {}, { ...generator, ...own })));
      const sections = ["Current values", "Today's Section", "Last DG Run Details"];
      const lines = sections.flatMap((name) => (screen.queryByLabelText(name) ? told(name) : []));
      // Trends and faults are those of its electronics.
      const parts = screen.queryAllByLabelText(/^Parameters$|^View only active fault$/);
      unmount();
      return [...lines, ...parts.map((one) => one.ariaLabel!)];
    };
    const all = await linesWith({});
    const own = await linesWith({
      parameters: generator.parameters!.filter(({ key }) => !without.includes(key)),
      thing_details: { ...generator.thing_details, ...details },
    });
    expect(all.filter((line) => !own.includes(line)).sort()).toEqual(lacks.sort());
    expect(own.filter((line) => !all.includes(line))).toEqual(instead);
  });

  test("a generator that stands still tells its zeros, and of a reading that doesn't come nothing", async () => {
    await act(async () => render(viewOf(5, "0", { press: 0, rpm: "0", volt: "" }, generator)));
    const names = ["Lube Oil Pressure", "Engine Speed", "Voltage"];
    expect(saidOf(section("Current values"), names)).toEqual({
      "Lube Oil Pressure": "0.00 bar",
      "Engine Speed": "0.00 RPM",
      Voltage: "NA",
    });
  });

  test("each chart has the name and the units of what it draws, and the user's own time zone", async () => {
    axes.clear();
    zones.clear();
    pointedAt.clear();
    withLegend.clear();
    await open();
    expect([...zones]).toEqual(["Asia/Kolkata"]);
    expect([...withLegend]).toEqual(["volt,gvol_r", "Runhour,Fuel Consumption,Energy"]);
    // Nobody reads 1.5 as an hour and a half.
    expect([...pointedAt]).toEqual(["DG: Off", "Runhour: 01:30 Hrs"]);
    expect(Object.fromEntries(axes)).toEqual({
      // On or off.
      "Current Runhour": "Today's Run Trend: ",
      "Fuel Level": "Today's Fuel Level Trend: L",
      Energy: "Today's Hourly Energy Generation Trend: kWh",
      "volt,gvol_r": "Date: V",
      "Runhour,Fuel Consumption,Energy": "Date: Hr,L,kWh",
      "Fuel Consumption Per unit kWh": "Date: L/kWh",
      "Energy Generated per unit Litre Fuel Consumed": "Date: kWh/L",
    });
  });

  const ofDays = ["Total Runhour", "Total Energy Generated", "Fuel Consumed", "Load %"];

  test("figures and graphs go on with what the machine says", async () => {
    await open();
    // The trends begin with a quantity of all phases.
    const phases = () => drawn("Generator L-N Voltage");
    expect(phases()).toEqual(["volt 400,0", "gvol_r 230,0", "volt 402,403", "gvol_r 232,233"]);
    socket.connect();
    const say = (type: string, time: string, data: object) =>
      socket.receive(SocketMessage.newData, { thing_id: 7, time: at(time), type, data });
    const sums = (run: number, fuel: number, enrg: number) =>
      mapValues(hourOf(run, fuel, enrg, 50, 75), (value) => ({ sum: value, avg: value }));
    // After an outage it sends what it has stored, also of the day before.
    say("raw", "2026-01-09T23:00", { mc_st: 1, fuel: 99, fuel_raw: 99, temp: 99, volt: 99, gvol_r: 99 });
    say("raw", "2026-01-10T12:00", { mc_st: 1, fuel: 30, fuel_raw: 31, temp: 85, volt: 398, gvol_r: 229 });
    say("1_hr_avg", "2026-01-10T12:00", sums(1800, 3, 12));
    say("1_day_avg", "2026-01-10T00:00", sums(7200, 15, 60));
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(told("Today's Section")).toEqual(
      expect.arrayContaining([
        "DG's Runhour 02 : 00 Hrs Yesterday 01 : 00 Hrs",
        "Fuel Consumed 15.00 L Yesterday 10.00 L",
        "Energy Generated 60.00 kWh Yesterday 30.00 kWh",
      ]),
    );
    expect(drawn("Today's Section")).toEqual([
      "Current Runhour 1,0,1",
      "Fuel Level 82,72,62",
      "Energy 48,12",
    ]);
    expect(phases()).toEqual(["volt 400,0,398", "gvol_r 230,0,229", "volt 402,405", "gvol_r 232,235"]);
    expect(saidOf(section("Critical KPI & Trends"), ofDays)).toEqual({
      "Total Runhour": "03:00 Hrs",
      "Total Energy Generated": "90.00 kWh",
      "Fuel Consumed": "25.00 L",
      // One hour with 60 %, and two with 50.
      "Load %": "53.33 %",
    });

    // The trend of the fuel goes on with the sensor's own reading.
    await press("fuel");
    say("raw", "2026-01-10T12:30", { fuel: 30, fuel_raw: 29 });
    say("1_day_avg", "2026-01-10T00:00", sums(7200, 15, 60));
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(drawn("fuel")).toEqual(["fuel 40,35,29", "fuel 52,55"]);
  });

  test("another parameter and other days bring their own, and stay chosen when the machine stops", async () => {
    const { rerender } = await open();
    await act(async () => fireEvent.click(screen.getByRole("button", { name: /^temp/ })));
    expect(drawn("temp")).toEqual(["temp 80,60", "temp 72,73"]);
    await act(async () => fireEvent.click(screen.getByRole("button", { name: /^enrg/ })));
    expect(drawn("enrg (Meter)").at(-1)).toBe("enrg 30,48");
    await act(async () => fireEvent.click(screen.getByRole("button", { name: /^temp/ })));
    for (const days of screen.getAllByRole("combobox", { name: "Days of trends and events" })) {
      fireEvent.mouseDown(days);
      await act(async () => fireEvent.click(screen.getAllByTitle("Last 120 Days").at(-1)!));
    }
    expect(drawn("temp")).toEqual(["temp 80,60", "temp 71,72,73"]);
    await act(async () => rerender(viewOf(5, "0", { temp: 55 }, generator)));
    expect(drawn("temp")).toEqual(["temp 80,60", "temp 71,72,73"]);
    // Whoever reads figures and charts reads of which days they are.
    for (const name of ["temp", "Critical KPI & Trends"])
      expect(textOf(screen.getByRole("region", { name }))).toContain("Last 120 Days");
    expect(saidOf(section("Critical KPI & Trends"), ofDays)).toEqual({
      "Total Runhour": "03:30 Hrs",
      "Total Energy Generated": "94.00 kWh",
      "Fuel Consumed": "30.00 L",
      "Load %": "50.00 %",
    });
    // Each parameter begins with the last 30 days.
    await act(async () => fireEvent.click(screen.getByRole("button", { name: /^Generator L-N/ })));
    expect(drawn("Generator L-N Voltage").slice(2)).toEqual(["volt 402,403", "gvol_r 232,233"]);
  });

  test("another parameter in the same place brings its own day, and its own days", async () => {
    const trends = generatorTrends(generator);
    const drawn = (key: string) => {
      const subject = {
        page: { client_id: 5, application_id: 16 },
        thing: generator,
        clock: {},
        socket,
        trend: trends.find((one) => one.key === key)!,
      } as unknown as ComponentProps<typeof DailyTrend>;
      return (
        <>
          <TodaysTrend {...subject} />
          <DailyTrend {...subject} />
        </>
      );
    };
    const { rerender } = await act(async () => render(drawn("temp")));
    expect(textsOf("output")).toEqual(["temp 80,60", "temp 72,73"]);
    await act(async () => rerender(drawn("fuel")));
    expect(textsOf("output")).toEqual(["fuel 40,35", "fuel 52,53"]);
  });

  const chooseDays = async (name: string) => {
    const days = screen.getByRole("region", { name: "Runhour and fuel Trend" });
    fireEvent.mouseDown(within(days).getByRole("combobox"));
    await act(async () => fireEvent.click(screen.getAllByTitle(name).at(-1)!));
  };
  /** The figures of the chosen days, and what the charts draw. */
  const ofChosenDays = () => {
    const days = section("Runhour and fuel Trend");
    const figures = saidOf(days, ["DG's Runhour", "Fuel Consumed", "Energy Generated"]);
    return [...Object.values(figures), ...textsOf("output", days)];
  };
  const byMeans = ["02 : 30 Hrs", "22.00 L", "78.00 kWh", "Current Runhour 1,1", "Fuel Level 104,106"];

  test("a customer who chooses the days has their figures", async () => {
    const { rerender } = await open(1129);
    expect(ofChosenDays()).toEqual([
      "02 : 30 Hrs",
      "22.00 L",
      "78.00 kWh",
      "Current Runhour 1,1,0",
      "Fuel Level 180,80,70",
    ]);
    // An hour alone would be that of any of the days.
    const withDay = "%d %b %Y, %H:%M";
    expect([times.get("Current Runhour"), times.get("Fuel Level")]).toEqual([withDay, withDay]);
    expect(axes.get("Fuel Level")).toBe("Fuel Level Trend: L");
    await chooseDays("Today");
    expect(ofChosenDays()).toEqual([
      "01 : 30 Hrs",
      "12.00 L",
      "48.00 kWh",
      "Current Runhour 1,0",
      "Fuel Level 80,70",
    ]);
    // The graph goes on with the level that it has begun with, and not with the sensor's own reading.
    const data = { fuel: 30, fuel_raw: 31 };
    socket.receive(SocketMessage.newData, { thing_id: 7, time: at("2026-01-10T12:00"), type: "raw", data });
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(ofChosenDays().at(-1)).toBe("Fuel Level 80,70,60");
    // More than a week is drawn by its hours: on or off, and the mean level.
    await chooseDays("Last 30 Days");
    expect(ofChosenDays()).toEqual(byMeans);
    // Who has chosen today sees the new day the next morning.
    await chooseDays("Today");
    expect(ofChosenDays()[0]).toBe("01 : 30 Hrs");
    vi.setSystemTime("2026-01-11T08:00Z");
    await act(async () => rerender(viewOf(1129, "1", {}, generator)));
    expect(ofChosenDays()[0]).toBe("00 : 00 Hrs");
  });

  test("of days picked in the calendar the last one counts whole, also where it is the only one", async () => {
    await open(1129);
    // The calendar opens where the days were.
    await chooseDays("Last 30 Days");
    await chooseDays("Custom");
    const pick = async (from: string, upto: string) => {
      fireEvent.click(screen.getAllByTitle(from)[0]!);
      await act(async () => fireEvent.click(screen.getAllByTitle(upto)[0]!));
      return ofChosenDays();
    };
    // More than a month is drawn by its days.
    expect(await pick("2025-12-10", "2026-01-10")).toEqual(byMeans);
    expect(vi.mocked(getThingsParameterData).mock.lastCall![1].aggregation_period).toBe(86_400);
    expect(await pick("2026-01-09", "2026-01-09")).toEqual([
      "01 : 00 Hrs",
      "10.00 L",
      "30.00 kWh",
      "Current Runhour 1",
      "Fuel Level 180",
    ]);
    expect((await pick("2026-01-09", "2026-01-10"))[0]).toBe("02 : 30 Hrs");
  });

  test("days that begin like the last seven, and end earlier, have their own figures", async () => {
    await open(1129);
    await chooseDays("Custom");
    fireEvent.click(screen.getAllByTitle("2026-01-04")[0]!);
    await act(async () => fireEvent.click(screen.getAllByTitle("2026-01-09")[0]!));
    expect(ofChosenDays()[0]).toBe("01 : 00 Hrs");
  });

  test("what can't be loaded says so, has no figures, and comes by itself once there is a network", async () => {
    const asks = [getThingsParameterData, getMissionList, getEventsList] as unknown as Mock[];
    const answers = asks.map((ask) => ask.getMockImplementation()!);
    for (const ask of asks) ask.mockRejectedValue(new Error("offline"));
    await open();
    const alerts = screen.getAllByRole("alert").map(({ textContent }) => textContent!.split(".")[0]);
    expect(alerts).toEqual([
      "The estimated runhour could not be loaded",
      "Today's figures could not be loaded",
      "The events could not be loaded",
      "Today's values could not be loaded",
      "The daily values could not be loaded",
      "The last run could not be loaded",
      "These days could not be loaded",
    ]);
    expect(screen.queryAllByText(/^0|^NA$/)).toEqual([]);
    asks.forEach((ask, place) => ask.mockImplementation(answers[place]!));
    for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect(screen.queryAllByRole("alert")).toEqual([]);
    expect(told("Last DG Run Details")).toContain("Total Runhour 01 : 30 Hrs");
  });

  const trends = [
    "Generator L-N Voltage Today's Raw Trend Today's values could not be loaded. Try again " +
      "Daily Average Trend Last 30 Days volt 402,403 gvol_r 232,233",
    "Generator L-N Voltage Today's Raw Trend volt 400,0 gvol_r 230,0 " +
      "Daily Average Trend Last 30 Days The daily values could not be loaded. Try again",
    "Critical KPI &amp; Trends Last 30 Days These days could not be loaded. Try again",
  ];
  const noToday = "Today's Section Today's figures could not be loaded. Try again";
  const noDays = "Runhour and fuel Trend Last 7 Days These days could not be loaded. Try again";
  const noYesterday =
    "Today's Section Yesterday's figures could not be loaded. Try again DG's Runhour 01 : 30 Hrs " +
    "Fuel Consumed 12.00 L Energy Generated 48.00 kWh Current Runhour 1,0 Fuel Level 82,72 Energy 48";

  test.each([
    ["of today", 5, [noToday, noYesterday, ...trends]],
    ["of chosen days", 1129, [noDays, ...trends]],
  ])(
    "where the page has figures %s, an answer that fails is missed in its own section alone, until another try",
    async (_name, client_id, expected) => {
      const sections = () => screen.getAllByRole("region").map(textOf);
      const ask = vi.mocked(getThingsParameterData);
      const answer = ask.getMockImplementation()!;
      const missed: string[] = [];
      // The page is opened once for each of its questions, of which that one fails.
      let questions = 1;
      for (let refused = 0; refused < questions; refused++) {
        let asked = 0;
        ask.mockImplementation((...question) =>
          asked++ === refused ? Promise.reject("Unable to load data!") : answer(...question),
        );
        const { unmount } = await open(client_id);
        questions = asked;
        const before = sections();
        await press("Try again");
        const after = sections();
        missed.push(...before.filter((section) => !after.includes(section)));
        expect(screen.queryAllByRole("alert")).toEqual([]);
        unmount();
      }
      // Some are made of several answers.
      expect(uniq(missed).sort()).toEqual(expected.sort());
    },
  );

  test("today's figures don't wait for yesterday's, which can be asked for until they come", async () => {
    const ask = vi.mocked(getThingsParameterData);
    const answer = ask.getMockImplementation()!;
    ask.mockImplementation((ids, query) =>
      query.aggregation_period === 3600 && query.upto_time < at("2026-01-10T00:00")
        ? Promise.reject("Unable to load data!")
        : answer(ids, query),
    );
    await open();
    const figures = () => saidOf(section("Today's Section"), ["DG's Runhour", "Fuel Consumed"]);
    const withoutYesterday = { "DG's Runhour": "01 : 30 Hrs", "Fuel Consumed": "12.00 L" };
    const missing = () => screen.queryByText(/^Yesterday's figures could not be loaded/);
    expect([figures(), missing() !== null]).toEqual([withoutYesterday, true]);
    // In a weak network the first try mostly fails, too.
    await press("Try again");
    expect([figures(), missing() !== null]).toEqual([withoutYesterday, true]);
    ask.mockImplementation(answer);
    await press("Try again");
    expect([figures(), missing()]).toEqual([
      {
        "DG's Runhour": "01 : 30 Hrs Yesterday 01 : 00 Hrs",
        "Fuel Consumed": "12.00 L Yesterday 10.00 L",
      },
      null,
    ]);
  });

  test("on a phone each section unfolds under its own name, and a wider window shows them all at once", async () => {
    vi.stubGlobal("innerWidth", 390);
    const { rerender } = await open();
    // What it is like right now waits behind no name.
    const current = told("Current values");
    expect(current).toContain("Estimated Runhour 10 : 15 Hrs");
    const unfolded: string[][] = [];
    for (const fold of screen.getAllByRole("button", { expanded: false })) {
      await act(async () => fireEvent.click(fold));
      unfolded.push([fold.textContent!, screen.getAllByRole("heading", { level: 2 }).at(-1)!.textContent!]);
    }
    expect(unfolded).toEqual([
      ["Today's Section", "Today's Section"],
      ["Last Trip Detail", "Last DG Run Details"],
      ["Activity & Violation", "Activity & Violation"],
      ["KPI & Trend", "Critical KPI & Trends"],
      ["Fault Status", "Fault Status"],
    ]);
    // They stay open when the machine says something, and its figures follow at once: 40 litres last for 5 hours.
    await act(async () => rerender(viewOf(5, "1", { press: 5, fuel_raw: 20 }, generator)));
    expect(screen.queryAllByRole("button", { expanded: false })).toEqual([]);
    expect(told("Current values").filter((line) => !current.includes(line))).toEqual([
      ...["40.00L", "(20.00 %)", "Estimated Runhour 05 : 00 Hrs", "Lube Oil Pressure 5.00 bar"],
    ]);
    await act(async () => rerender(viewOf(5, "1", {}, generator)));
    vi.stubGlobal("innerWidth", 1200);
    await act(async () => void fireEvent(window, new Event("resize")));
    expect(screen.queryByRole("button", { name: "Last Trip Detail" })).toBeNull();
    expect(told("Current values")).toEqual(current);
    expect(screen.getByRole("region", { name: "Last DG Run Details" })).toBeTruthy();
  });
});
