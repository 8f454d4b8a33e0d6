import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { getThingAlertRules } from "@/data/endpoints/alerts";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { press, textsOf } from "@/kit/fake-user";
import { ParameterTrends, type TrendChoice } from "../../pieces/parameters/ParameterTrends";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { textOf } from "../../pieces/text-of";
import { ParameterView } from "./ParameterView";
// It is loaded when it is first shown, which on a busy machine takes longer than a test waits.
import "../fifteen-minutes/FifteenMinGraphSection";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));
vi.mock("@/data/endpoints/alerts", () => ({ getThingAlertRules: vi.fn() }));
/** Says what it draws, with a dash where the line breaks, and in whose zone. Its axes are drawn once. */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { config: news, series_data } }: { graphData: GraphData }) => {
    const [config] = useState(news);
    const { title, plotLines, softMax } = config!.yAxis as {
      title: { text: string };
      plotLines: { value: number }[];
      softMax?: number;
    };
    const [{ name, data }] = series_data as [{ name: string; data: [at: number, value: number | null][] }];
    const values = data.map(([, value]) => value ?? "-").join(" ");
    const limits = plotLines.map(({ value }) => (value < softMax! ? `${value} in sight` : value));
    return (
      <output>{`${name} (${title.text}) ${values}, limits ${limits.join()}, ${config!.timezone}`}</output>
    );
  },
}));

beforeEach(() => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2026-01-10T12:00Z") });
});
afterEach(() => {
  setUserZone("Asia/Kolkata");
  vi.resetAllMocks();
  vi.useRealTimers();
});

it("shows what a thing measures, and how the chosen parameter went", async () => {
  const thing: Thing = {
    id: 7,
    name: "Store",
    category: 45,
    parameters: ["temperature", "humidity", "door"].map((key, place) => ({
      key,
      name: key,
      unit: ["°C", "%", ""][place],
      allowed_visualizations: ["raw"],
    })),
  };
  vi.mocked(getThingAlertRules)
    .mockRejectedValueOnce("Unable to load data!")
    .mockResolvedValue({
      status: "success",
      alert_rules: [{ id: 1, is_active: true, tags: ["Danger", "temperature"], rule_data: { ul_danger: 8 } }],
    } as never);
  let answer = () => {};
  const answered = () => act(async () => answer());
  vi.mocked(getThingsParameterData).mockImplementation((_, { from_time, parameters: [key] }) => {
    // Two follow each other, and then it was silent for hours.
    const data = [4, 9, 5].map((value, place) => ({
      thing_id: 7,
      time: from_time + 21 * 3600 + [0, 60, 7200][place]!,
      parameter_values: { [key!]: key === "humidity" ? value * 10 : value },
    }));
    return new Promise((resolve) => {
      answer = () => resolve({ status: "success", data });
    });
  });
  const subject = {
    thing,
    row: { thing_id: 7, time: now(), data: { temperature: 9.5, humidity: 55, door: "" } },
    totalData: { things: [thing], things_categories: [] },
    page: { client_id: 5, application_id: 16, user_preferences: { timezone: "Asia/Dubai" } },
    socket: new FakeSocket(),
  } as unknown as SubViewProps;
  const Store = () => {
    const [choice, choose] = useState<TrendChoice>({});
    const props = { ...subject, choice, onChoose: choose, onSettle: choose };
    return <ParameterTrends {...props} catalogue={[]} view={ParameterView} />;
  };
  const { container } = render(<Store />);
  await answered();
  const parameters = screen.getByRole("region", { name: "Parameters" });
  const listed = () => within(parameters).getAllByRole("listitem").map(textOf);
  // Without its limits no value would be marked, and nobody would know why.
  expect(listed()[0]).toBe("temperature (°C) 9.50");
  expect(screen.getByRole("alert").textContent).toContain("Thresholds could not be loaded.");
  await act(async () => screen.getByText("Try again").click());
  expect(screen.queryByRole("alert")).toBeNull();
  expect(listed()).toEqual(["temperature (°C) Threshold: 8 9.50", "humidity (%) 55.00", "door NA"]);
  // Each by its own limit.
  expect(textsOf(".danger", container)).toEqual(["9.50"]);
  const graph = screen.getByRole("region", { name: "Graph" });
  const told = () => [...graph.querySelectorAll("header, dl, output")].map(textOf);
  expect(told()).toEqual([
    "temperature (°C) Realtime Value 9.50 °C",
    "Average 6.00 Minimum 4.00 (On 10 Jan, 09:00) Maximum 9.00 (On 10 Jan, 09:01)",
    "temperature (°C) - 4 9 - 5 -, limits 8 in sight, Asia/Dubai",
  ]);

  fireEvent.change(screen.getByPlaceholderText("Search Parameter"), { target: { value: "hum" } });
  expect(listed()).toEqual(["humidity (%) 55.00"]);
  // Nothing of one choice is told of the next.
  const waiting = ["humidity (%) Realtime Value 55.00 %", "Average … Minimum … Maximum …"];
  fireEvent.click(within(parameters).getByRole("button", { name: /^humidity/ }));
  expect(told()).toEqual(waiting);
  await answered();
  expect(told()).toEqual([
    waiting[0],
    "Average 60.00 Minimum 40.00 (On 10 Jan, 09:00) Maximum 90.00 (On 10 Jan, 09:01)",
    "humidity (%) - 40 90 - 50 -, limits , Asia/Dubai",
  ]);
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  await act(async () => screen.getByRole("button", { name: "Yesterday" }).click());
  expect(within(graph).getByRole("alert").textContent).toContain("The graph could not be loaded.");
  // The figures of before don't pass for yesterday's.
  expect(told().join()).not.toMatch(/60\.00|40 90/);
  fireEvent.click(screen.getByText("Try again"));
  expect(told()).toEqual(waiting);
  await answered();
  expect(told()[1]).toBe("Average 60.00 Minimum 40.00 (On 09 Jan, 21:00) Maximum 90.00 (On 09 Jan, 21:01)");

  const question = {
    data_type: "raw",
    aggregation_period: 0,
    parameters: ["humidity"],
    parameter_attributes: [],
    things: [7],
  };
  const day = { from_time: now() - 86_400, upto_time: now() };
  const midnight = Date.parse("2026-01-10T00:00Z") / 1000;
  const ids = { client_id: 5, application_id: 16 };
  const yesterday = { from_time: midnight - 86_400, upto_time: midnight - 1 };
  expect(vi.mocked(getThingsParameterData).mock.calls).toEqual([
    [ids, { ...question, ...day, parameters: ["temperature"] }],
    [ids, { ...question, ...day }],
    [ids, { ...question, ...yesterday }],
    [ids, { ...question, ...yesterday }],
  ]);

  // Days of one's own begin with those that are shown.
  fireEvent.click(screen.getByRole("button", { name: "Custom" }));
  const typed = screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value);
  expect(typed.slice(-2)).toEqual(["09-01-26, 00:00", "09-01-26, 23:59"]);
});

async function open(thing: Thing) {
  const subject = {
    thing,
    row: { thing_id: 7, time: now(), data: { one: 61 } },
    totalData: { things: [thing], things_categories: [] },
    page: { client_id: 5, application_id: 16, user_preferences: { timezone: "Asia/Dubai" } },
    socket: new FakeSocket(),
    choice: {},
    onChoose: () => {},
    onSettle: () => {},
    catalogue: [],
  } as unknown as React.ComponentProps<typeof ParameterTrends>;
  render(<ParameterTrends {...subject} view={ParameterView} />);
  await act(() => vi.dynamicImportSettled());
}

it("a thing that was just set up, and measures nothing yet, says so", async () => {
  vi.mocked(getThingAlertRules).mockResolvedValue({ status: "success" });
  await open({ id: 7, name: "Store", category: 45 });
  expect(screen.getByText("This thing has no parameters to show.")).toBeTruthy();
});

it.each<[string, Partial<Thing>, (number | object)[], object[], string[]]>([
  [
    "a station is drawn by its readings, above the averages that it is judged by",
    {
      category: 21,
      parameters: [{ key: "one", name: "PM", unit: "mg/Nm3", allowed_visualizations: ["raw"] }],
    },
    [50, 60],
    [{ avg: 40 }, { avg: 52 }],
    [
      "PM (mg/Nm³) Realtime 61.00 Last 15 Min Average 52.00",
      "Average 55.00 Minimum 50.00 (On 10 Jan, 10:00) Maximum 60.00 (On 10 Jan, 11:00)",
      "PM (mg/Nm³) - 50 - 60 -, limits 55 in sight, Asia/Dubai",
      "PM (mg/Nm³) - 40 - 52 -, limits 55 in sight, Asia/Dubai",
    ],
  ],
  [
    "what has gone through a flow meter is drawn and summed up by the hour",
    {
      category: 86,
      parameters: [{ key: "one", name: "Volume", unit: "m3", allowed_visualizations: ["aggregate"] }],
    },
    [{ sum: 4 }, { sum: 8 }],
    [{ avg: 1 }, { avg: 2 }],
    [
      "Average per hour 6.00 Minimum per hour 4.00 (On 10 Jan, 10:00) Maximum per hour 8.00 (On 10 Jan, 11:00)",
      "Volume (m³ per hour) - 4 8, limits 55 in sight, Asia/Dubai",
      "Volume (m³) - 1 - 2 -, limits 55 in sight, Asia/Dubai",
    ],
  ],
])("%s", async (_name, kind, values, averages, told) => {
  const thing: Thing = { id: 7, name: "Station", category: 21, ...kind };
  const rule = { id: 1, is_active: true, tags: ["Danger", "one"], rule_data: { ul_danger: 55 } };
  vi.mocked(getThingAlertRules).mockResolvedValue({ status: "success", alert_rules: [rule] } as never);
  // Of 10:00 and of 11:00.
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { aggregation_period }) => ({
    status: "success",
    data: (aggregation_period === 900 ? averages : values).map((one, place) => ({
      thing_id: 7,
      time: now() - 3600 * (2 - place),
      parameter_values: { one: one as number },
    })),
  }));
  const drawn = () => {
    const parts = screen.getByRole("region", { name: "Graph" }).querySelectorAll("header, dl, output");
    // However long nothing was measured, one dash stands for it.
    return Array.from(parts, textOf).map((text) => text.replace(/( -)+/g, " -"));
  };
  await open(thing);
  expect(drawn()).toEqual(told);
  // Limits that come later are drawn, too.
  cleanup();
  vi.mocked(getThingAlertRules).mockRejectedValueOnce("Unable to load data!");
  await open(thing);
  await press("Try again");
  expect(drawn()).toEqual(told);
});
