import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { now, setUserZone } from "@/data/time";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { enterDate, press, textsOf, type } from "@/kit/fake-user";
import type { SubViewProps, TrendViewProps } from "../sub-view-props";
import { ParameterList } from "./ParameterList";
import { ParameterTrends, type TrendChoice } from "./ParameterTrends";
import { TrendRanges } from "./TrendRanges";
import type { ParameterTrend } from "./trend";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: vi.fn() }));

const thing: Thing = {
  id: 7,
  name: "Store",
  category: 45,
  parameters: [
    ...["temp", "humid", "wdir"].map((key) => ({ key, name: key, allowed_visualizations: ["raw"] })),
    { key: "totalizer", name: "totalizer", allowed_visualizations: ["raw", "cumulative"] },
    { key: "litres", name: "litres", allowed_visualizations: ["cumulative"] },
    { key: "smoke", name: "smoke", allowed_visualizations: [] },
  ],
};
const socket = new FakeSocket();
const subject = {
  thing,
  socket: socket.asPlatformSocket,
  row: { thing_id: 7, time: 0, data: {} },
  totalData: { things: [thing], things_categories: [] },
  page: { client_id: 1, application_id: 16 },
} as unknown as SubViewProps;

let trend: ParameterTrend;
const View = (props: TrendViewProps) => {
  trend = props.trend;
  return null;
};

let replies: Map<string, (values: number[]) => void>;
beforeEach(() => {
  replies = new Map();
  vi.mocked(getThingAlertRules).mockResolvedValue({ status: "success" });
  vi.mocked(getThingsParameterData).mockImplementation(
    ({ client_id }, { parameters: [key], from_time, things }) =>
      new Promise((resolve, refuse) => {
        if (client_id !== 1 || !things.includes(7)) return refuse(new Error("Not your thing"));
        const rowOf = (value: number, index: number) => ({
          thing_id: 7,
          time: from_time + index + 1,
          parameter_values: { [key!]: value },
        });
        replies.set(key!, (values) => resolve({ status: "success", data: values.map(rowOf) }));
      }),
  );
});

afterEach(() => {
  vi.useRealTimers();
  setUserZone("Asia/Kolkata");
});

const settled = vi.fn<(choice: TrendChoice) => void>();
const page = (choice: TrendChoice) => (
  <ParameterTrends
    {...subject}
    catalogue={[]}
    choice={choice}
    onChoose={() => {}}
    onSettle={settled}
    view={View}
  />
);
const answer = (key: string, ...values: number[]) => act(async () => replies.get(key)!(values));
const values = () => trend.points.map(([, value]) => value);

it("names what it shows, and never shows one parameter's graph under another's name", async () => {
  const { rerender } = render(page({}));
  expect(settled).toHaveBeenCalledWith({ selected_param: "temp", time_duration: "last_24_hrs" });
  expect(trend).toMatchObject({ isLoading: true, selected: { key: "temp" } });

  rerender(page({ selected_param: "humid", time_duration: "last_24_hrs" }));
  await answer("humid", 50, 60);
  await answer("temp", 4);
  expect(trend).toMatchObject({ isLoading: false, selected: { key: "humid" }, average: "55.00" });
  expect(values()).toEqual([50, 60]);

  rerender(page({ selected_param: "temp", time_duration: "last_24_hrs" }));
  rerender(page({ selected_param: "humid", time_duration: "last_24_hrs" }));
  await answer("temp", 4);
  await answer("humid", 70);
  expect(trend).toMatchObject({ isLoading: false, selected: { key: "humid" }, average: "70.00" });

  // Who comes back by an address that leaves something open finds it named, too.
  const custom: [number, number] = [now() - 3600, now()];
  rerender(page({ time_duration: "custom", custom }));
  expect(settled).toHaveBeenLastCalledWith({ selected_param: "temp", time_duration: "custom", custom });
});

it("each choice is asked for, and what was chosen before goes along as far as it fits", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:00:00Z") });
  setUserZone("UTC");
  const Controls = (props: TrendViewProps) => (
    <>
      <View {...props} />
      <ParameterList trend={props.trend} />
      <TrendRanges trend={props.trend} />
    </>
  );
  const Choosing = () => {
    const [choice, setChoice] = useState<TrendChoice>({});
    return (
      <ParameterTrends
        {...subject}
        catalogue={[]}
        choice={choice}
        onChoose={setChoice}
        onSettle={setChoice}
        view={Controls}
      />
    );
  };
  render(<Choosing />);
  const asked = async (deed?: Promise<void>) => {
    await deed;
    const { parameters, from_time, upto_time } = vi.mocked(getThingsParameterData).mock.lastCall![1];
    const times = [from_time, upto_time].map((at) => new Date(at * 1000).toISOString().slice(5, 16));
    return [...parameters, ...times].join(" ");
  };
  const enterMorning = async () => {
    await press("Custom");
    for (const [place, time] of ["06:00", "09:00"].entries()) {
      const picker = document.querySelectorAll(".gdv-param-range input")[place]!;
      await act(async () => enterDate(picker, `08-03-26, ${time}`));
    }
  };
  const chooseOnPhone = async (name: string) => {
    fireEvent.mouseDown(screen.getByLabelText("Select Parameter"));
    await press(name);
  };
  const ranges = () => textsOf(".gdv-param-range button");
  const timesNamed = () =>
    [...document.querySelectorAll<HTMLInputElement>(".gdv-param-range input")].map(({ value }) => value);
  expect(ranges()).toEqual(["Last 24 hrs", "Today", "Yesterday", "Last 7 days", "Custom"]);
  type("Search Parameter", "hum");
  expect(textsOf(".parameter-entry")).toEqual(["humid"]);
  expect([
    await asked(),
    await asked(enterMorning()),
    timesNamed().join(),
    await asked(press("humid")),
    await asked(press("Back to the ranges")),
    await asked(press("Yesterday")),
    await asked(press("Custom")),
    // It has no readings, and is counted by the hour.
    await asked(chooseOnPhone("litres")),
  ]).toEqual([
    "temp 03-09T10:00 03-10T10:00",
    "temp 03-08T06:00 03-08T09:00",
    "08-03-26, 06:00,08-03-26, 09:00",
    "humid 03-08T06:00 03-08T09:00",
    "humid 03-09T10:00 03-10T10:00",
    "humid 03-09T00:00 03-09T23:59",
    "humid 03-09T00:00 03-09T23:59",
    "litres 03-03T00:00 03-10T10:00",
  ]);
  expect(ranges()).toEqual(["Last 7 days", "Custom"]);
  // The search is as it was left, whatever was chosen since.
  expect(textsOf(".parameter-entry")).toEqual(["humid"]);
  // Who presses the range that is shown wants to see the newest.
  vi.advanceTimersByTime(3_600_000);
  expect(await asked(press("Last 7 days"))).toBe("litres 03-03T00:00 03-10T11:00");
});

it("averages the wind's direction around the compass", async () => {
  render(page({ selected_param: "wdir", time_duration: "today" }));
  await answer("wdir", 350, 20);
  expect(trend).toMatchObject({ average: "5.00", minimum: { value: "20.00" }, maximum: { value: "350.00" } });
});

it.each([
  ["today", [4, 5, 6]],
  // The first one was measured a day and some seconds before the last.
  ["last_24_hrs", [5, 6]],
  ["yesterday", [4]],
  ["custom", [4]],
])("live values go on with the graph of %s as far as they belong there", async (time_duration, shown) => {
  vi.useFakeTimers();
  // Hours that somebody has chosen himself end where he wants them to.
  render(page({ selected_param: "temp", time_duration, custom: [now() - 3600, now()] }));
  await answer("temp", 4);
  const time = now();
  const send = (thing_id: number, seconds: number, data: object) =>
    socket.receive(SocketMessage.newData, { thing_id, time: time + seconds, type: "raw", data });
  send(7, 1, { temp: "5" });
  send(8, 2, { temp: "9" });
  send(7, 3, { humid: "60" });
  send(7, 4, { temp: "6" });
  // Stored during an outage, and sent now.
  send(7, -2 * 86_400, { temp: "1" });
  act(() => void vi.advanceTimersByTime(1000));
  expect(values()).toEqual(shown);
});

it("a reading that comes while the graph is asked for is in it, too", async () => {
  vi.useFakeTimers();
  render(page({ selected_param: "temp", time_duration: "today" }));
  socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: { temp: "5" } });
  act(() => void vi.advanceTimersByTime(1000));
  await answer("temp", 4);
  expect(values()).toEqual([4, 5]);
});

it("of the quarters of an hour it asks for those that are over, once each", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:14:50Z") });
  // The day has just begun there.
  setUserZone("Pacific/Honolulu");
  const quarter = (minutes: number) => Date.parse("2026-03-10T10:00:00Z") / 1000 + minutes * 60;
  // The platform averages what it has: of the present quarter a reading or two.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { aggregation_period, from_time }) => ({
    status: "success",
    data: [-15, 0, 15, 30]
      .filter((minutes) => aggregation_period === 900 && quarter(minutes) <= now())
      .filter((minutes) => quarter(minutes) >= from_time)
      .map((minutes) => ({
        thing_id: 7,
        time: quarter(minutes),
        parameter_values: { temp: { avg: 40 + minutes } },
      })),
  }));
  const station = { ...thing, category: 21 };
  render(
    <ParameterTrends
      {...subject}
      thing={station}
      totalData={{ things: [station], things_categories: [] }}
      catalogue={[]}
      choice={{ selected_param: "temp", time_duration: "today" }}
      onChoose={() => {}}
      onSettle={settled}
      view={View}
    />,
  );
  const shown = () => trend.quarterHours.flatMap(([, value]) => value ?? []).pop();
  const newest = async () => {
    await act(async () => void (await vi.advanceTimersByTimeAsync(20_000)));
    socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: { temp: "5" } });
    await act(async () => void (await vi.advanceTimersByTimeAsync(1000)));
    return shown();
  };
  await act(async () => {});
  expect(shown()).toBe(25);
  expect(await newest()).toBe(40);
  expect(await newest()).toBe(40);
  vi.setSystemTime(quarter(30) * 1000);
  // The first question of a quarter may be lost.
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  expect(await newest()).toBe(40);
  expect(await newest()).toBe(55);
});

it.each(["pm2.5", "pm10", "so2", "no2", "o3", "co"])(
  "once a new hour has begun, the graph of %s has that hour's mean and index, too",
  async (key) => {
    vi.useFakeTimers({ now: Date.parse("2026-03-10T10:59:50Z") });
    setUserZone("UTC");
    const hours = [
      { time: Date.parse("2026-03-10T10:00:00Z") / 1000, avg: 120, aqi_subindex: 113 },
      { time: Date.parse("2026-03-10T11:00:00Z") / 1000, avg: 40, aqi_subindex: 38 },
    ];
    vi.mocked(getThingsParameterData).mockImplementation(async ({ client_id }, { aggregation_period }) => ({
      status: "success",
      data: hours
        .filter(({ time }) => client_id === 1 && aggregation_period === 3600 && time <= now())
        .map(({ time, ...values }) => ({ thing_id: 7, time, parameter_values: { [key]: values } })),
    }));
    const pollutant = { key, name: key, allowed_visualizations: ["raw"] };
    const monitor = { ...thing, category: 89, parameters: [pollutant] };
    const choice = { selected_param: key, time_duration: "today" };
    render(
      <ParameterTrends
        {...subject}
        thing={monitor}
        catalogue={[]}
        choice={choice}
        onChoose={() => {}}
        onSettle={settled}
        view={View}
      />,
    );
    const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
    const shown = () =>
      [trend.hours, trend.indices].map((points) => points.flatMap(([, value]) => value ?? []));
    await wait(100);
    expect(shown()).toEqual([[120], [113]]);
    await wait(20_000);
    socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: { [key]: 41 } });
    await wait(1000);
    expect(shown()).toEqual([
      [120, 40],
      [113, 38],
    ]);
  },
);

it.each([
  ["today", "2026-03-11"],
  ["yesterday", "2026-03-10"],
])(
  "on a page that stays open over midnight, the graph of %s is that of %s",
  async (time_duration, newDay) => {
    vi.useFakeTimers({ now: Date.parse("2026-03-10T23:50:00Z") });
    setUserZone("UTC");
    const choice = { selected_param: "temp", time_duration };
    const { rerender } = render(page(choice));
    await answer("temp", 4);
    vi.setSystemTime("2026-03-11T00:05:00Z");
    rerender(page(choice));
    expect(trend.isLoading).toBe(true);
    const { from_time, upto_time } = vi.mocked(getThingsParameterData).mock.lastCall![1];
    const day = [from_time, upto_time].map((at) => new Date(at * 1000).toISOString().slice(0, 16));
    expect(day).toEqual([`${newDay}T00:00`, `${newDay}T23:59`]);
  },
);

it("a week of hourly amounts goes on with the next hour on a page that stays open", async () => {
  vi.useFakeTimers({ now: Date.parse("2026-03-10T10:59:50Z") });
  setUserZone("UTC");
  const hours = [
    { time: Date.parse("2026-03-10T10:00:00Z") / 1000, litres: 12 },
    { time: Date.parse("2026-03-10T11:00:00Z") / 1000, litres: 3 },
  ];
  vi.mocked(getThingsParameterData).mockImplementation(async () => ({
    status: "success",
    data: hours
      .filter(({ time }) => time <= now())
      .map(({ time, litres }) => ({ thing_id: 7, time, parameter_values: { litres: { sum: litres } } })),
  }));
  render(page({ selected_param: "litres", time_duration: "last_7_days" }));
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  const amounts = () => values().filter((value) => value !== null);
  await wait(100);
  expect(amounts()).toEqual([12]);
  await wait(20_000);
  // What the machine sends is a reading, and no amount of an hour.
  socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: { litres: 5015 } });
  await wait(1000);
  expect(amounts()).toEqual([12, 3]);
});

it.each([
  ["totalizer", "last_7_days", 0, 3600, ["avg"], undefined],
  ["litres", "last_7_days", 0, 3600, ["sum"], "hour"],
  ["litres", "custom", 2, 3600, ["sum"], "hour"],
  ["litres", "custom", 240, 86_400, ["sum"], "day"],
  ["smoke", "last_7_days", 0, 3600, ["sum"], "hour"],
  ["smoke", "custom", 2, 0, [], undefined],
])(
  "of %s over %s (%i hours) it asks by %i seconds for %j, and tells amounts per %s",
  (selected_param, time_duration, hours, period, attributes, per) => {
    render(page({ selected_param, time_duration, custom: [now() - hours * 3600, now()] }));
    expect(vi.mocked(getThingsParameterData).mock.lastCall![1]).toMatchObject({
      aggregation_period: period,
      parameter_attributes: attributes,
    });
    expect(trend.per).toBe(per);
  },
);

it("asks anew after a lost connection until there is an answer, and keeps what it has meanwhile", async () => {
  vi.useFakeTimers();
  render(page({ selected_param: "temp", time_duration: "today" }));
  await answer("temp", 4);
  const reconnect = () => act(async () => socket.connect());
  socket.connect();
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  await reconnect();
  expect([values(), trend.isLoading, trend.failure]).toEqual([[4], false, undefined]);
  await act(() => vi.advanceTimersByTimeAsync(1000));
  await answer("temp", 4, 5);
  expect(values()).toEqual([4, 5]);
  await reconnect();
  await answer("temp", 4, 5, 6);
  expect(values()).toEqual([4, 5, 6]);
});

it("says when the graph could not be had, and asks again as often as somebody wants", async () => {
  vi.mocked(getThingsParameterData)
    .mockResolvedValueOnce({ status: "failure" })
    .mockResolvedValueOnce({ status: "failure" });
  render(page({ selected_param: "temp", time_duration: "today" }));
  for (let failed = 1; failed <= 2; failed++) {
    await act(async () => {});
    expect(trend).toMatchObject({ isLoading: false, failure: { kind: "failed" } });
    act(trend.retry);
  }
  expect(trend.isLoading).toBe(true);
  await answer("temp", 4);
  expect(values()).toEqual([4]);
});

it("thresholds that could not be had come with the connection", async () => {
  const rule = { id: 1, is_active: true, tags: ["Danger", "temp"], rule_data: { ul_danger: 8 } };
  vi.mocked(getThingAlertRules)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({ status: "success", alert_rules: [rule] } as never);
  render(page({ selected_param: "temp", time_duration: "today" }));
  await answer("temp", 4);
  expect(trend.selected!.threshold).toBeUndefined();
  const chartWithoutLine = trend.chartKey;
  expect(screen.getByRole("alert").textContent).toContain("Thresholds could not be loaded.");
  socket.connect();
  await act(async () => socket.connect());
  expect(trend.selected!.threshold).toBe("8");
  // The line of the threshold needs a new chart.
  expect(trend.chartKey).not.toBe(chartWithoutLine);
  expect(screen.queryByRole("alert")).toBeNull();
  expect(vi.mocked(getThingAlertRules)).toHaveBeenLastCalledWith({
    client_id: 1,
    application_id: 16,
    thing_id: 7,
  });
});
