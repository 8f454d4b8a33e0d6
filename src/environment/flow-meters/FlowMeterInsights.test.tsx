import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { setUserZone } from "@/data/time";
import { FlowMeterInsights } from "./FlowMeterInsights";

vi.mock("@/data/endpoints/data");
vi.mock("./FlowMeterStatus", () => ({ FlowMeterStatus: () => null }));
/** Columns by time, or bars by meter. */
interface Chart {
  graphData: { series_data: { data: (number | [time: number, volume: number | null])[] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) => (
    <output>
      {series_data[0]!.data
        .map((point) => (typeof point === "number" ? point : point[1]))
        .filter((volume) => volume !== null)
        .join(" ")}
    </output>
  ),
}));
afterEach(() => vi.useRealTimers());

const NOW = Date.parse("2026-03-10T10:00Z") / 1000;
const settle = () => act(() => vi.advanceTimersByTimeAsync(100));

test("the volumes of all meters are added up, by the day and by the meter, for the chosen time", async () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: NOW * 1000 });
  const things = ["Inlet", "Outlet"].map(
    (name, place): Thing =>
      ({
        id: place + 1,
        name,
        category: 86,
        parameters: [{ key: "t_flow", name: "Flow", unit: "m³" }],
      }) as Thing,
  );
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { things: ids }) => ({
    status: "success",
    data: ids.flatMap((thing_id) =>
      [1, 2].map((day) => ({
        thing_id,
        time: NOW - 36_000 - day * 86_400,
        parameter_values: { t_flow: { sum: 10 * thing_id + day } },
      })),
    ),
  }));
  const page = {
    client_id: 5,
    application_id: 16,
    user_preferences: { timezone: "UTC" },
  } as unknown as PageProps;
  render(<FlowMeterInsights page={page} things={things} />);
  await settle();
  const asked = () => vi.mocked(getThingsParameterData).mock.lastCall![1];
  const shown = () => screen.getAllByRole("status").map(({ textContent }) => textContent);
  expect(asked()).toMatchObject({ things: [1, 2], aggregation_period: 86_400 });
  expect(document.querySelector(".flow-kpis")!.textContent).toBe(
    "Last 30 days' Consumption66.00 m³Average Consumption (Daily, per meter)16.50 m³" +
      "Maximum Consumption (Daily, per meter)22.00 m³Minimum Consumption (Daily, per meter)11.00 m³",
  );
  expect(shown()).toEqual(["34 32", "23 43"]);

  fireEvent.mouseDown(screen.getByRole("combobox"));
  fireEvent.click(screen.getByTitle("Outlet"));
  await settle();
  expect(shown()).toEqual(["22 21", "23 43"]);

  fireEvent.click(screen.getByText("Yesterday"));
  await settle();
  expect(asked()).toMatchObject({ aggregation_period: 3600, from_time: NOW - 34 * 3600 });
  screen.getByText("Yesterday's Consumption");
});
