import { act, fireEvent, render, screen } from "@testing-library/react";
import { pick } from "es-toolkit";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { textOf } from "../../pieces/text-of";
import { FlowAndMotorView } from "./FlowAndMotorView";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));
/** Says where its needle stands, and from where to where it is red. */
vi.mock("../../pieces/widgets/DetailGraph", () => ({
  DetailGraph: ({ graphData }: { graphData: GraphData }) => {
    const [dial] = graphData.series_data as { data: number[] }[];
    const { plotBands } = graphData.config!.yAxis as { plotBands: { from: number; to: number }[] };
    const red = plotBands.map(({ from, to }) => `${from}-${to}`);
    return <output aria-label="Dial">{`(${dial!.data.join()}, red ${red.join()})`}</output>;
  },
}));
/** Says its values: "[0,1]", or "[0,1] in steps"; and in its title what stands beside its axis and where the pointer is. */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => {
    const [series] = graphData.series_data as { name: string; data: [number, number][]; step?: string }[];
    if (!series) return "No readings";
    const values = JSON.stringify(series.data.map(([, value]) => value));
    const { timezone, yAxis, tooltip } = graphData.config!;
    const { text } = (yAxis as { title: { text: string } }).title;
    const [x, y] = series.data.at(-1)!;
    const told = (tooltip as { formatter(this: object): string }).formatter.call({ x, y });
    const pointed = told.split("<br/>")[1]!.replace(/<[^>]*>/g, "");
    return (
      <output aria-label={series.name} title={`${text} | ${pointed}`} data-zone={timezone}>
        {values + (series.step ? " in steps" : "")}
      </output>
    );
  },
}));

const thing: Thing = {
  id: 7,
  name: "Station",
  category: 43,
  parameters: [
    { key: "motor_current_1", name: "motor_current_1", unit: "A" },
    { key: "motor_status_1", name: "motor_status_1" },
  ],
};
const socket = new FakeSocket();
const propsOf = (data: object, status = "1") =>
  ({
    thing,
    row: { thing_id: 7, time: now(), data },
    status,
    totalData: { things: [thing] },
    page: { user_preferences: {} },
    socket: socket.asPlatformSocket,
  }) as unknown as SubViewProps;
const running = { motor_current_1: "9.5", motor_status_1: "On" };
const standing = { motor_current_1: 0, motor_status_1: "Off" };

beforeEach(() => {
  vi.useFakeTimers();
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
});
afterEach(() => {
  vi.useRealTimers();
  setUserZone();
});

const graph = (name: string) => screen.getByRole("status", { name }).textContent;

it("figures, graphs and the connection follow what the station says", async () => {
  const time = now();
  const rowOf = (at: number, motor_current_1: number, motor_status_1: unknown) => ({
    thing_id: 7,
    time: at,
    parameter_values: { motor_current_1, motor_status_1 } as Record<string, number>,
  });
  vi.mocked(getThingsParameterData).mockResolvedValue({
    status: "success",
    data: [rowOf(time - 120, 0, "Off"), rowOf(time - 60, 9.5, 1)],
  });
  const { rerender } = render(<FlowAndMotorView {...propsOf(running)} />);
  await act(async () => {});
  expect(screen.getByText("9.50", { selector: ".motor-now strong" })).toBeTruthy();
  expect(graph("Current")).toBe("[0,9.5]");
  expect(graph("Status")).toBe("[0,1] in steps");

  const send = (thing_id: number, data: object, after = 60) =>
    socket.receive(SocketMessage.newData, { thing_id, time: time + after, type: "raw", data });
  send(8, { motor_current_1: 99 });
  // Two readings that arrive together are both drawn.
  send(7, { motor_current_1: 3, motor_status_1: "On" }, 30);
  send(7, standing);
  act(() => void vi.advanceTimersByTime(1000));
  rerender(<FlowAndMotorView {...propsOf(standing)} />);
  expect(screen.getByText("Off")).toBeTruthy();
  expect(graph("Current")).toBe("[0,9.5,3,0]");
  const highest = () => textOf(screen.getByText(/^Max Current for the day/));
  expect(highest()).toBe("Max Current for the day: 9.50 A");
  expect(graph("Status")).toBe("[0,1,1,0] in steps");
  expect(screen.getByTitle("Connected")).toBeTruthy();

  rerender(<FlowAndMotorView {...propsOf(standing, "2")} />);
  expect(screen.getByTitle("Not Connected")).toBeTruthy();

  // What was measured without a connection is not sent again, and makes the day no longer.
  const data = [rowOf(time - 86_300, 20, 1), rowOf(time, 8, 1), rowOf(time + 120, 7, 0)];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  socket.connect();
  socket.drop();
  await act(async () => socket.connect());
  expect(graph("Current")).toBe("[8,7]");
  expect(highest()).toBe("Max Current for the day: 8.00 A");
  // What is known stays when it can't be had anew.
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  socket.drop();
  await act(async () => socket.connect());
  expect(graph("Current")).toBe("[8,7]");
  // A little later it is tried once more.
  data.splice(2, 0, rowOf(time + 30, 6, 1));
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(graph("Current")).toBe("[8,6,7]");
  // On a page that stays open, yesterday's readings make way.
  vi.setSystemTime((time + 86_400 + 60) * 1000);
  send(7, { motor_current_1: 3, motor_status_1: "On" }, 86_400 + 60);
  act(() => void vi.advanceTimersByTime(1000));
  expect(graph("Current")).toBe("[7,3]");
  expect(highest()).toBe("Max Current for the day: 7.00 A");
  send(7, { motor_current_1: 11, motor_status_1: "On" }, 86_400 + 120);
  act(() => void vi.advanceTimersByTime(1000));
  expect(highest()).toBe("Max Current for the day: 11.00 A");
});

it("each part of a station tells its own figures, and the highest of its day", async () => {
  const units = {
    water_level: "m",
    flow_rate_1: "m³/h",
    totalized_flow_1: "m³",
    flow_rate_2: "L/s",
    totalized_flow_2: "L",
    motor_current_1: "A",
    motor_status_1: "",
  };
  const parameters = Object.entries(units).map(([key, unit]) => ({ key, name: `The ${key}`, unit }));
  const data = {
    water_level: 3.5,
    flow_rate_1: 12,
    totalized_flow_1: 345,
    flow_rate_2: 7,
    totalized_flow_2: 89,
    motor_current_1: 9.5,
    motor_status_1: "On",
  };
  const highest = {
    level_sensor: 4,
    flow_rate_1: 20,
    flow_rate_2: 8,
    motor_current_1: 11,
    motor_status_1: 1,
  };
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { parameters: asked }) => ({
    status: "success",
    data: [
      { thing_id: 7, time: now() - 60, parameter_values: pick(highest, asked as (keyof typeof highest)[]) },
    ],
  }));
  const station = { ...thing, parameters };
  const push = vi.fn<(path: string) => void>();
  const { page, ...props } = propsOf(data);
  const other = {
    ...page,
    client_id: 5,
    user_preferences: { timezone: "Asia/Dubai" },
    logged_in_user_client_id: 5,
    application_id: 16,
    location: { search: "" },
    history: { push },
  } as unknown as PageProps;
  const things = [
    { ...thing, id: 8, name: "Station 8" },
    station,
    { ...thing, id: 9, category: 18, name: "DG 9" },
    { ...thing, id: 10, name: "Station 10" },
  ];
  const subject = { ...props, page: other, thing: station, totalData: { things } };
  const { container, rerender } = render(<FlowAndMotorView {...subject} />);
  await act(async () => {});
  const cards = [...container.querySelectorAll(".klvr-card")];
  expect(cards.map(textOf)).toEqual([
    "The water_level Water Level : 3.50 m [4]",
    "The flow_rate_1 Max flow rate for the day: 20.00 m³/h Flow Rate : 12.00 m³/h Totalized Flow : 345.00 m³ [20]",
    "The flow_rate_2 Max flow rate for the day: 8.00 L/s Flow Rate : 7.00 L/s Totalized Flow : 89.00 L [8]",
    "The motor_current_1 On Max Current for the day: 11.00 A (9.5, red 20-25) Current : 9.50 A [11] [1] in steps",
  ]);
  const graphs = [...container.querySelectorAll<HTMLElement>("[data-zone='Asia/Dubai']")];
  expect(graphs.map(({ title }) => title)).toEqual([
    "Water Level (m) | Water Level: 4.00 m",
    "m³/h | Flow Rate: 20.00 m³/h",
    "L/s | Flow Rate: 8.00 L/s",
    "Ampere(A) | Current: 11.00 A",
    " | Status: ON",
  ]);
  const [ids, query] = vi.mocked(getThingsParameterData).mock.lastCall!;
  expect([ids, query.things]).toEqual([{ client_id: 5, application_id: 16 }, [7]]);
  const tabs = screen.getAllByRole("tab");
  expect(tabs.map(({ textContent }) => textContent)).toEqual(["Station 8", "Station", "Station 10"]);
  expect(tabs.map(({ ariaSelected }) => ariaSelected)).toEqual(["false", "true", "false"]);
  fireEvent.click(tabs[0]!);
  expect(push.mock.calls).toEqual([["/detailed-view?from=map&thing_id=8"]]);
  // Inside a map's panel there are none: they would leave the map.
  rerender(<FlowAndMotorView {...subject} isInside />);
  expect(screen.queryAllByRole("tab")).toEqual([]);
});

it("a station's first reading is in its graph, too", async () => {
  const { container } = render(<FlowAndMotorView {...propsOf({})} />);
  await act(async () => {});
  // What nobody has measured has no unit, and the only station no others beside it.
  expect(textOf(container.querySelector(".station-card")!)).toBe(
    "motor_current_1 Off Max Current for the day: _ (0, red 20-25) Current : _ No readings No readings",
  );
  expect(screen.queryAllByRole("tab")).toEqual([]);
  socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: running });
  act(() => void vi.advanceTimersByTime(1000));
  expect(graph("Current")).toBe("[9.5]");
});

it("without the last day the figures are still there, and it can be asked for again", async () => {
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  render(<FlowAndMotorView {...propsOf(running)} />);
  await act(async () => {});
  expect(screen.getByText("On")).toBeTruthy();
  // Nothing is on its way any more.
  expect(screen.getAllByText("No readings")).toHaveLength(2);
  await act(async () => screen.getByRole("button", { name: "Try again" }).click());
  expect(screen.queryByRole("alert")).toBeNull();
});

it("when a station last spoke is told anew with each reading", async () => {
  vi.setSystemTime("2026-03-10T15:00+05:30");
  setUserZone("Asia/Kolkata");
  const { row, ...props } = propsOf(running);
  // That was so when the page was opened.
  const station = { ...thing, last_data_received_time: row.time - 3600 };
  const viewAt = (time: number) => <FlowAndMotorView {...props} thing={station} row={{ ...row, time }} />;
  const { container, rerender } = render(viewAt(row.time));
  await act(async () => {});
  const told = () => textOf(container.querySelector(".station-time")!);
  expect(told()).toBe("Connected Last Data Received at 15:00, 10 Mar 2026");
  rerender(viewAt(row.time + 600));
  expect(told()).toBe("Connected Last Data Received at 15:10, 10 Mar 2026");
});

it("a station that has never sent anything has no time of its last data", async () => {
  const { row, ...props } = propsOf({});
  render(<FlowAndMotorView {...props} row={{ ...row, time: 0 }} />);
  await act(async () => {});
  expect(screen.queryByText(/Last Data Received/)).toBeNull();
  expect(screen.getAllByText("No readings")).toHaveLength(2);
});

it.each([
  ["whose clock was a year ahead", 365, 1],
  ["that has been silent for a week", -7, 8],
])("the last day of a station %s is that in which it spoke", async (_name, days, back) => {
  const { row, ...props } = propsOf(running);
  render(<FlowAndMotorView {...props} row={{ ...row, time: now() + days * 86_400 }} />);
  await act(async () => {});
  const [, query] = vi.mocked(getThingsParameterData).mock.lastCall!;
  expect(query).toMatchObject({ from_time: now() - back * 86_400, upto_time: now() });
});
