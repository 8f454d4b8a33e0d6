import { act, cleanup, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { Thing } from "@/data/records";
import { getThingMakeNames } from "@/data/things";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import { FlowMeterDashboard } from "./FlowMeterDashboard";

vi.mock("@/data/things", async (original) => ({
  ...(await original<object>()),
  getThingMakeNames: vi.fn<typeof getThingMakeNames>(async () => ({ 3: "Tarrow" })),
}));
interface Chart {
  graphData: { series_data: { data: { name: string; y: number }[] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) => (
    <output>{series_data[0]!.data.map(({ name, y }) => `${name} ${y}`).join()}</output>
  ),
}));

test("the makes are those of all meters, or of the ones with the wanted capacity", async () => {
  const things = [
    { make: "3", capacity: 50 },
    { make: "3", capacity: 40 },
    { make: "Halden", capacity: 100 },
    { make: "Corvid", capacity: 150 },
  ].map((thing_details, id) => ({ id, name: "M", category: 86, thing_details })) as unknown as Thing[];
  const page = { client_id: 5, application_id: 16 } as PageProps;
  render(<FlowMeterDashboard {...page} totalData={{ status: "success", things }} pageBtn="asset_info" />);
  await act(async () => {});
  expect(getThingMakeNames).toHaveBeenCalledWith(5, 16, 86);
  const makes = () => textsOf("li").map((text) => text!.trim());
  expect(makes()).toEqual(["Tarrow", "Halden", "Corvid"]);
  expect(textsOf("output")).toEqual(["Tarrow 2,Halden 1,Corvid 1"]);
  expect(screen.queryByLabelText("Clear the filter")).toBeNull();
  type("Capacity", "100");
  expect(screen.getByLabelText<HTMLInputElement>("Capacity").value).toBe("100");
  expect(makes()).toEqual(["Halden"]);
  await choose("How to compare Capacity", ">=");
  expect(offered()).toEqual(["=", ">", "<", ">=", "<="]);
  expect(makes()).toEqual(["Halden", "Corvid"]);
  await press("Clear the filter");
  expect([makes().length, screen.getByLabelText<HTMLInputElement>("Capacity").value]).toEqual([3, ""]);

  cleanup();
  vi.mocked(getThingMakeNames).mockRejectedValueOnce(new Error("No network"));
  render(<FlowMeterDashboard {...page} totalData={{ status: "success", things }} pageBtn="asset_info" />);
  await act(async () => {});
  expect(makes()).toEqual(["3", "Halden", "Corvid"]);
});
