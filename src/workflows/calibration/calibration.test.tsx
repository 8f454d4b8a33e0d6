import { act, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { expect, test, vi } from "vitest";
import { getServiceDetails } from "@/data/endpoints/services";
import type { Thing } from "@/data/records";
import { openSocket } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { CalibrationDetailsView } from "./CalibrationDetailsView";
import { tableData } from "./rows";
import { equipmentOf, makeFinalGraphData, rawTableData } from "./run";

vi.mock("@/data/endpoints/services");
vi.mock("@/data/socket", async (original) => ({ ...(await original()), openSocket: vi.fn() }));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

const thing = {
  id: 5,
  name: "Stack",
  category: 21,
  parameters: ["so2", "nox"].map((key) => ({ key, name: key.toUpperCase(), unit: "ppm" })),
  thing_details: {
    parts: [{ serial_no: "A1", parameters_measured: ["so2", "nox"] }],
    calibration: { zero: { cyl_no: "Z" }, so2: { cyl_no: "S", cyl_conc_in_ppm: 0.1, cyl_conc_factor: 3 } },
  },
} as Thing;

test("the list keeps pending runs under the filter Pending, and shows no duration of a schedule", () => {
  const run = (id: number, status: number, type: string) => ({
    id,
    status,
    entity_id: 5,
    generated_at: 50,
    ticket_data: { type, duration: 3725 },
  });
  const rows = tableData(
    [run(1, 0, "zero"), run(2, 1, "zero"), run(3, 0, "schedule")],
    [thing],
    { status: 0 },
    [0, 99],
  );
  expect(rows.map(({ id, duration }) => [id, duration])).toEqual([
    [1, "62:05"],
    [3, "-"],
  ]);
});

test.each([
  ["zero", "so2", "A1", "Z", "NA"],
  ["span", "all", "A1", "S", "0.3"],
  ["span", "nox", "A1", "NA", "NA"],
  ["span", ["so2"], "NA", "NA", "NA"],
])("a %s run of %j has the analyser %s and the cylinder %s", (type, gas, serial, Number, Concentration) => {
  expect(equipmentOf({ type, gas }, thing)).toMatchObject({
    analyzer: { serial },
    cylinder: { Number, Concentration },
  });
});

test("a reading below 0 stands in the table and is a gap in the chart, where gases of one unit share an axis", () => {
  const run = {
    data: [
      { t: 1, so2: { v: "2.456" }, nox: { v: 1 } },
      { t: 2, so2: { v: -1, d: "x" } },
    ],
  };
  expect(rawTableData(run, thing).rows[1]).toMatchObject({ so2: "-1.00", so2_deviation: "-" });
  expect(makeFinalGraphData(run, thing).series_data).toMatchObject([
    {
      yAxis: 0,
      data: [
        [1000, 2.46],
        [2000, null],
      ],
    },
    { yAxis: 0, data: [[1000, 1]] },
  ]);
});

test("neither a slow reply nor a thin message rolls a run back", async () => {
  const handlers: Record<string, (message: unknown) => void> = {};
  const socket = { on: (name: string, handler: () => void) => (handlers[name] = handler), close() {} };
  vi.mocked(openSocket).mockReturnValue(socket as never);
  let answer!: (reply: object) => void;
  vi.mocked(getServiceDetails).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  render(<CalibrationDetailsView client_id={1} calibrationId="7" thing={thing} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  });

  act(() => handlers.details_updated({ details: { rc_status: "ongoing", stages: [{ type: "purging" }] } }));
  await act(async () =>
    answer({ status: "success", data: { type: "zero", rc_status: "pending", stages: [] } }),
  );
  act(() => handlers.details_updated({ details: { rc_status: "", duration: 125 } }));

  for (const text of ["ongoing", "Purging", "02:05"]) expect(screen.getByText(text)).toBeTruthy();
  expect(screen.queryByText("Start")).toBeNull();
});

test("a start whose refusal was lost with the connection can be pressed again, but not at once", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const socket = Object.assign(new FakeSocket(), { ask: async () => ({ status: "success" }) });
  vi.mocked(openSocket).mockReturnValue(socket.asPlatformSocket);
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: { rc_status: "pending" } });
  render(<CalibrationDetailsView client_id={1} calibrationId="7" thing={thing} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  });
  const start = await screen.findByRole("button", { name: "Start" });
  await act(async () => start.click());
  expect(start.className).toContain("loading");
  await act(async () => socket.connect());
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(start.className).toContain("loading");
  await act(() => vi.advanceTimersByTimeAsync(15_000));
  expect(start.className).not.toContain("loading");
  vi.useRealTimers();
});
