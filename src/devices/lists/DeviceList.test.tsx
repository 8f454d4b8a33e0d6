import { act, cleanup, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Device } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "../shared/paths";
import { DeviceList } from "./DeviceList";
import { loadClientele, loadDevices } from "./load";
import { catalogueOf } from "./rows";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("./load", () => ({
  loadDevices: vi.fn<typeof loadDevices>(),
  loadClientele: vi.fn<typeof loadClientele>(),
}));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const location = { pathname: "/iot-platform/devices/assigned", search: "" };
const page = {
  client_id: 5,
  application_id: 17,
  location,
  history: { location, name() {}, push() {} },
  match: { params: {} },
  enabled_features: [],
  getViewAccess: () => false,
} as unknown as DevicePageProps;

const listOf = (...names: string[]) => ({
  devices: names.map((qr_code, id) => ({ id, qr_code }) as Device),
  catalogue: catalogueOf({ status: "success" }),
});

it("renews the list after a lost connection, until it has worked, and keeps what is told meanwhile", async () => {
  const shown = () => ["a", "b", "older", "newer"].filter((name) => screen.queryByText(name));
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  const shakeHands = () => {
    socket.connect();
    socket.receive("dashboard_successfully_connected");
  };
  vi.mocked(loadClientele).mockResolvedValue({ customers: [], applications: [] });
  vi.mocked(loadDevices).mockResolvedValueOnce(listOf("a", "b"));
  const { unmount } = render(
    <MemoryRouter>
      <DeviceList page={page} assignment="assigned" />
    </MemoryRouter>,
  );
  await wait(0);
  shakeHands();
  expect(loadDevices).toHaveBeenCalledTimes(1);

  vi.mocked(loadDevices).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  vi.mocked(loadDevices).mockImplementation(
    () => new Promise((answer) => setTimeout(() => answer(listOf("a", "older")), 500)),
  );
  socket.drop();
  shakeHands();
  await wait(1100);
  expect(shown()).toEqual(["a", "b"]);
  socket.receive("update_location_details_in_dashboard", { device_id: "1", qr_code: "newer" });
  await wait(500);
  expect(shown()).toEqual(["a", "newer"]);
  unmount();
});
