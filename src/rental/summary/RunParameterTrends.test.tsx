import { act, cleanup, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getThingRows } from "@/data/live";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import type { GraphData } from "@/kit/charts/graph-data";
import { press, textsOf } from "@/kit/fake-user";
import { RunParameterTrends } from "./RunParameterTrends";

vi.mock("@/data/live", { spy: true });
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data = [] } }: { graphData: GraphData }) => {
    const drawn = series_data as { name: string; data: [number, number | null][] }[];
    const values = drawn.map(({ name, data }) => [name, ...data.flatMap(([, value]) => value ?? [])]);
    return <output>{values.join()}</output>;
  },
}));

test("of a long run the last day of the chosen parameter is drawn, and its newest value stands above it", async () => {
  const upto = 1_700_100_000;
  const values = [48.5, 50.25];
  vi.mocked(getThingRows).mockImplementation(async (_page, [thing_id], _range, _period, [key]) =>
    values.map((value, place) => ({
      thing_id: thing_id!,
      time: upto - 120 + 60 * place,
      parameter_values: { [key!]: value },
    })),
  );
  const parameters = [
    { key: "hz", name: "Frequency", unit: "Hz", value: 50 },
    { key: "fuel", name: "Fuel", unit: "%", value: 70 },
  ];
  const thing = { id: 7, name: "DG", category: 18, parameters } as unknown as Thing;
  const page = { client_id: 1, application_id: 16, user_preferences: {} } as unknown as PageProps;
  const { container } = await act(async () =>
    render(<RunParameterTrends page={page} thing={thing} run={[upto - 30 * 3600, upto]} />),
  );
  const [owner, things, range, period] = vi.mocked(getThingRows).mock.lastCall!;
  expect([owner.client_id, owner.application_id]).toEqual([1, 16]);
  expect([things, range, period]).toEqual([[7], [upto - 86_400, upto], 0]);
  const shown = () => textsOf("p, output", container);
  expect(shown()).toEqual(["Fuel : 50.25 %", "Fuel,48.5,50.25"]);
  await press(/^Frequency/);
  expect(shown()).toEqual(["Frequency : 50.25 Hz", "Frequency,48.5,50.25"]);
  expect(vi.mocked(getThingRows).mock.lastCall![4]).toEqual(["hz"]);
  vi.mocked(getThingRows).mockRejectedValue(new RequestFailure("failed", "No readings now"));
  await press(/^Fuel/);
  expect(shown()).toEqual(["No readings now"]);
});

test.each([
  ["without any reading", "NA", []],
  ["whose newest reading is nothing", "NA", [48.5, null]],
  ["whose newest reading is below zero", "-4.50 °C", [3, -4.5]],
])("above the chart of a parameter %s stands %s", async (_, newest, values) => {
  const rows = values.map((value, place) => ({
    thing_id: 7,
    time: 2000 + 60 * place,
    parameter_values: { temp: value },
  }));
  vi.mocked(getThingRows).mockResolvedValue(rows as never);
  const parameters = [{ key: "temp", name: "Temperature", unit: "°C", value: 3 }];
  const thing = { id: 7, name: "DG", category: 18, parameters } as unknown as Thing;
  const page = { client_id: 1, application_id: 16, user_preferences: {} } as unknown as PageProps;
  await act(async () => render(<RunParameterTrends page={page} thing={thing} run={[1000, 3600]} />));
  expect(textsOf("p")).toEqual([`Temperature : ${newest}`]);
});

test("the generator's energy is told apart from that of the mains", async () => {
  vi.mocked(getThingRows).mockResolvedValue([]);
  const parameters = ["mt_energy", "enrg", "hz", "calculated_runhour"].map((key) => ({
    key,
    name: key,
    unit: "",
    value: 1,
  }));
  const thing = { id: 7, name: "DG", category: 18, parameters } as unknown as Thing;
  const page = { client_id: 1, application_id: 16, user_preferences: {} } as unknown as PageProps;
  await act(async () => render(<RunParameterTrends page={page} thing={thing} run={[1000, 3600]} />));
  expect(textsOf(".parameter-name")).toEqual(["mt_energy", "enrg (Meter)", "hz"]);
  // Of a short run there is no more than that.
  expect(vi.mocked(getThingRows).mock.lastCall![2]).toEqual([1000, 3600]);
  cleanup();
  // One that tells only its run hours has a chart of when it was on, and no latest value above it.
  const plain = { ...thing, parameters: parameters.slice(3) };
  const rows = [1, 0].map((mc_st, place) => ({
    thing_id: 7,
    time: 2000 + 60 * place,
    parameter_values: { mc_st },
  }));
  vi.mocked(getThingRows).mockResolvedValue(rows as never);
  await act(async () => render(<RunParameterTrends page={page} thing={plain} run={[1000, 3600]} />));
  expect(vi.mocked(getThingRows).mock.lastCall![4]).toEqual(["mc_st"]);
  expect(textsOf("output")).toEqual([expect.stringMatching(/,1,0$/)]);
  expect(textsOf("p")).toEqual([]);
  cleanup();
  await act(async () =>
    render(<RunParameterTrends page={page} thing={{ ...thing, parameters: [] }} run={[1000, 3600]} />),
  );
  screen.getByText("No Chart Data to Show");
});
