import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { now, startOf } from "@/data/time";
import { choose, isDialogOpen, press, textsOf } from "@/kit/fake-user";
import type { MapPanelProps } from "@/monitoring";
import { ChannelDataPanel } from "./ChannelDataPanel";

vi.mock("@/data/endpoints/data");
interface Chart {
  graphData: { series_data: { data: [time: number, value: number | null][] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) =>
    series_data.map(({ data }) => `[${data.flatMap(([, value]) => value ?? []).join(" ")}]`),
}));

const keys = ["enrg", "volt", "curr", "watt"];
const units: Record<number, string[]> = { 1: ["kWh", "V", "A", "W"], 2: ["Wh", "mV", "mA", "kW"] };
const thing = {
  id: 7,
  name: "Rack",
  category: 77,
  thing_details: { number_of_channels: 2, channel_1: "North" },
  parameters: [1, 2].flatMap((channel) =>
    keys.map((key, place) => ({ key: key + channel, name: key, unit: units[channel]![place] })),
  ),
} as unknown as Thing;
const data = Object.fromEntries(
  [1, 2].flatMap((channel) => keys.map((key, place) => [key + channel, 100 * channel + place])),
);
const propsOf = (changes: Partial<MapPanelProps> = {}) =>
  ({
    page: { client_id: 1, application_id: 16, user_preferences: {} },
    thing,
    row: { thing_id: 7, time: now(), data },
    totalData: {},
    live: { listen: () => () => {} },
    ...changes,
  }) as unknown as MapPanelProps;
const asked = () => vi.mocked(getThingsParameterData).mock.calls.flatMap(([, { parameters }]) => parameters);
const ofSecond = ["volt2", "curr2", "watt2", "calculated_energy_2"];

beforeEach(() => {
  vi.clearAllMocks();
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { data_type }) => ({
    status: "success",
    data: [2, 1].map((ago) => ({
      thing_id: 7,
      time: startOf("day") - ago * 86_400,
      parameter_values:
        data_type === "raw"
          ? { volt2: 230 + ago, curr2: ago, watt2: 10 * ago }
          : {
              volt2: { avg: 240 + ago },
              curr2: { avg: 3 * ago },
              watt2: { avg: 30 * ago },
              calculated_energy_2: { sum: 100 * ago },
            },
    })),
  }));
});

test("each channel of a meter tells its own counter and readings, and opens its own trends", async () => {
  const { container, rerender } = render(<ChannelDataPanel {...propsOf()} />);
  expect([...container.querySelectorAll("section")].map(({ textContent }) => textContent)).toEqual([
    "NorthView Trends100.00100.00Energy Meter (kWh) Voltage101.00 V Current102.00 A Power103.00 W",
    "Channel 2View Trends200.00200.00Energy Meter (Wh) Voltage201.00 mV Current202.00 mA Power203.00 kW",
  ]);

  fireEvent.click(screen.getAllByText("View Trends")[1]!);
  await act(async () => {});
  expect(screen.getByRole("dialog").textContent).toBe(
    "Channel 2Trend Analyticslast 7 DaysVoltage[232 231]Current[2 1]Power[20 10]Energy[200 100]",
  );
  expect(asked()).toEqual(ofSecond);
  for (const [ids, { things }] of vi.mocked(getThingsParameterData).mock.calls)
    expect({ ...ids, things }).toEqual({ client_id: 1, application_id: 16, things: [7] });
  // Over more days they are daily averages.
  await choose("Range of Trend Analytics", "last 30 Days");
  expect(textsOf("[role=dialog] figure")).toEqual([
    "Voltage[242 241]",
    "Current[6 3]",
    "Power[60 30]",
    "Energy[200 100]",
  ]);
  await press("Close");
  expect(isDialogOpen()).toBe(false);
  vi.mocked(getThingsParameterData).mockClear();
  fireEvent.click(screen.getAllByText("View Trends")[0]!);
  await act(async () => {});
  expect(textsOf(".ant-modal-title").at(-1)).toBe("North");
  expect(asked()).toEqual(["volt1", "curr1", "watt1", "calculated_energy_1"]);
  rerender(<ChannelDataPanel {...propsOf({ thing: { ...thing, thing_details: {} } })} />);
  expect(container.textContent).toBe("This meter has no channels.");
});

test("on a phone the trends are those of the channel that is chosen", async () => {
  const { rerender } = render(<ChannelDataPanel {...propsOf({ isNarrow: true, tab: "analytics" })} />);
  expect([asked(), screen.queryByText("View Trends")]).toEqual([[], null]);
  await choose("Select a channel", "Channel 2");
  expect(asked()).toEqual(ofSecond);
  await choose("Select a channel", "North");
  expect(textsOf(".ant-select-content")).toEqual(["North", "last 7 Days"]);
  expect(asked().slice(4)).toEqual(["volt1", "curr1", "watt1", "calculated_energy_1"]);
  const inSight = () =>
    ["North", "Channel 2", "Select a channel"].filter(
      (part) => screen.getAllByLabelText(part)[0]!.closest("[hidden]") === null,
    );
  expect(inSight()).toEqual(["Select a channel"]);
  rerender(<ChannelDataPanel {...propsOf({ isNarrow: true, tab: "overview" })} />);
  expect(inSight()).toEqual(["North", "Channel 2"]);
  // Whoever comes back finds the channel that was chosen.
  rerender(<ChannelDataPanel {...propsOf({ isNarrow: true, tab: "analytics" })} />);
  expect(textsOf(".ant-select-content")).toEqual(["North", "last 7 Days"]);
});
