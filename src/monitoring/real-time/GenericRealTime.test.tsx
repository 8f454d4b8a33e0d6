import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { SocketMessage } from "@/data/socket";
import { SubscribedSocket } from "@/data/socket/fake-socket";
import { now } from "@/data/time";
import { GenericRealTime } from "./GenericRealTime";

const socket = new SubscribedSocket();
vi.mock("@/data/socket/open", () => ({ openSocket: () => socket, closeSocket: () => {} }));
vi.mock("@/data/endpoints/things", () => ({ getClientThingsList: vi.fn() }));
vi.mock("@/data/endpoints/services", () => ({
  getServicesList: () => Promise.resolve({ status: "success" }),
}));
vi.mock("../pieces/widgets/DetailGraph", () => ({ DetailGraph: () => null }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("things with dials are shown one at a time, live, and the address names the one", async () => {
  const truckOf = (id: number): Thing => ({
    id,
    name: `Truck ${id}`,
    category: 67,
    last_data_received_time: now(),
    parameters: [{ key: "speed", name: "Speed", unit: "km/h", value: 40 + id }],
  });
  // A tank has no dials.
  const things = [{ ...truckOf(1), category: 71 }, truckOf(2), truckOf(3)];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const history = { push: vi.fn<(path: string) => void>(), name: vi.fn<(path: string) => void>() };
  const pageAt = (search: string) =>
    ({
      client_id: 5,
      application_id: 16,
      logged_in_user_client_id: 5,
      user_preferences: {},
      location: { pathname: "/real-time", search, hash: "" },
      history,
    }) as unknown as PageProps;
  const wait = () => act(async () => void (await vi.advanceTimersByTimeAsync(1000)));
  const shown = () => [
    screen.getByRole("heading", { level: 1 }).textContent,
    screen.getByRole("region", { name: "Speed" }).textContent,
  ];
  const { rerender } = render(<GenericRealTime {...pageAt("")} />);
  await wait();
  expect(shown()).toEqual(["Truck 2", "42.00Speed"]);
  expect(history.name.mock.calls).toEqual([["/real-time?from=map&thing_id=2"]]);
  socket.connect();
  socket.receive(SocketMessage.newData, { thing_id: 2, time: now(), type: "raw", data: { speed: 61 } });
  await wait();
  expect(shown()).toEqual(["Truck 2", "61.00Speed"]);

  fireEvent.click(screen.getByRole("button", { name: "Other things" }));
  const listed = screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(listed).toEqual(["Truck 2Running", "Truck 3Running"]);
  fireEvent.click(screen.getByText("Truck 3"));
  expect(history.push.mock.calls).toEqual([["/real-time?from=map&thing_id=3"]]);
  rerender(<GenericRealTime {...pageAt("?from=map&thing_id=3")} />);
  await wait();
  expect(shown()).toEqual(["Truck 3", "43.00Speed"]);
});
