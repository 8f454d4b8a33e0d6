import { act, render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press, textsOf } from "@/kit/fake-user";
import { TankTrend } from "./TankTrend";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));
/** Says what it draws: "Fuel Level 40,35". */
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) =>
    (graphData.series_data as { name: string; data: number[][] }[]).map(({ name, data }) => (
      <output key={name}>{`${name} ${data.flatMap(([, value]) => value ?? []).join()}`}</output>
    )),
}));

test("trends that are enlarged show the chosen days, and so do they once they are small again", async () => {
  const levels: [time: number, fuel: number][] = [
    [now() - 3 * 86_400, 60],
    [now() - 3600, 80],
  ];
  vi.mocked(getThingsParameterData).mockImplementation(async (_, { from_time }) => ({
    status: "success",
    data: levels
      .filter(([time]) => time >= from_time)
      .map(([time, fuel]) => ({ thing_id: 7, time, parameter_values: { fuel } })),
  }));
  const thing = { id: 7, name: "Tank 7", category: 71 };
  const page = { client_id: 5, application_id: 16, user_preferences: {} };
  const socket = new FakeSocket().asPlatformSocket;
  await act(async () => render(<TankTrend {...{ page, thing, socket }} isExpandable />));
  const level = () => textsOf("output").filter((text) => text!.startsWith("Fuel Level"));
  expect(level()).toEqual(["Fuel Level 60,80"]);
  await choose("Range of Fuel Trend", "Last 24 hour");
  expect(level()).toEqual(["Fuel Level 80"]);
  await press("Enlarge the trends");
  expect([level(), textsOf("[role=dialog] .ant-select-content")]).toEqual([
    ["Fuel Level 80"],
    ["Last 24 hour"],
  ]);
  await press("Close");
  expect(level()).toEqual(["Fuel Level 80"]);
});
