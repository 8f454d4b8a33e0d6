import { act, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import type { SubViewProps } from "../../pieces/sub-view-props";
import { FlowAndMotorView } from "./FlowAndMotorView";
import type { StationGraph } from "./StationGraph";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));
vi.mock("../../pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));
vi.mock("./StationGraph", () => ({
  StationGraph: ({ name, points }: Parameters<typeof StationGraph>[0]) => (
    <output aria-label={name}>{JSON.stringify(points?.map(([, value]) => value))}</output>
  ),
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

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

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
  expect(graph("Status")).toBe("[0,1]");

  const send = (thing_id: number, data: object) =>
    socket.receive(SocketMessage.newData, { thing_id, time: time + 60, type: "raw", data });
  send(8, { motor_current_1: 99 });
  send(7, standing);
  act(() => void vi.advanceTimersByTime(1000));
  rerender(<FlowAndMotorView {...propsOf(standing)} />);
  expect(screen.getByText("Off")).toBeTruthy();
  expect(graph("Current")).toBe("[0,9.5,0]");
  expect(graph("Status")).toBe("[0,1,0]");
  expect(screen.getByTitle("Connected")).toBeTruthy();

  rerender(<FlowAndMotorView {...propsOf(standing, "2")} />);
  expect(screen.getByTitle("Not Connected")).toBeTruthy();
});

it("a station's first reading is in its graph, too", async () => {
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data: [] });
  render(<FlowAndMotorView {...propsOf({})} />);
  await act(async () => {});
  socket.receive(SocketMessage.newData, { thing_id: 7, time: now(), type: "raw", data: running });
  act(() => void vi.advanceTimersByTime(1000));
  expect(graph("Current")).toBe("[9.5]");
});

it("without the last day the figures are still there, and it can be asked for again", async () => {
  vi.mocked(getThingsParameterData).mockRejectedValueOnce("Unable to load data!");
  render(<FlowAndMotorView {...propsOf(running)} />);
  await act(async () => {});
  expect(screen.getByText("On")).toBeTruthy();
  await act(async () => screen.getByRole("button", { name: "Try again" }).click());
  expect(screen.queryByRole("alert")).toBeNull();
});

it("asks for the last day also where the station's clock was a year ahead", async () => {
  const { row, ...props } = propsOf(running);
  render(<FlowAndMotorView {...props} row={{ ...row, time: now() + 365 * 86_400 }} />);
  await act(async () => {});
  const asked = JSON.stringify(vi.mocked(getThingsParameterData).mock.lastCall);
  expect(asked).toContain(`"from_time":${now() - 86_400},"upto_time":${now()}`);
});
