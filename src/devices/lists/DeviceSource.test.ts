import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Device } from "@/data/records";
import { FakeSocket } from "@/data/socket/fake-socket";
import type { DevicePageProps } from "../shared/paths";
import { DeviceSource, type Stock } from "./DeviceSource";
import { loadDevices } from "./load";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));
vi.mock("./load", () => ({ loadDevices: vi.fn<typeof loadDevices>() }));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
});
afterEach(() => void vi.useRealTimers());

const listOf = (...names: string[]) =>
  ({ devices: names.map((qr_code, id) => ({ id, qr_code }) as Device), catalogue: {} }) as Awaited<
    ReturnType<typeof loadDevices>
  >;

it("renews the list after a lost connection, until it has worked, and keeps what is told meanwhile", async () => {
  const seen: Stock[] = [];
  const source = new DeviceSource({} as DevicePageProps, "assigned", (stock) => void seen.push(stock));
  const names = () => seen.at(-1)!.devices!.map(({ qr_code }) => qr_code);
  const shakeHands = () => {
    socket.connect();
    socket.receive("dashboard_successfully_connected");
  };
  vi.mocked(loadDevices).mockResolvedValueOnce(listOf("a", "b"));
  await source.fetchDeviceList({});
  shakeHands();
  expect(loadDevices).toHaveBeenCalledTimes(1);

  vi.mocked(loadDevices).mockRejectedValueOnce("no network");
  vi.mocked(loadDevices).mockImplementation(
    () => new Promise((answer) => setTimeout(() => answer(listOf("a", "older")), 500)),
  );
  socket.drop();
  shakeHands();
  await vi.advanceTimersByTimeAsync(1100);
  expect([names(), seen.at(-1)!.isLoading, seen.at(-1)!.failure]).toEqual([["a", "b"], false, undefined]);
  socket.receive("update_location_details_in_dashboard", { device_id: "1", qr_code: "newer" });
  await vi.advanceTimersByTimeAsync(500);
  expect(names()).toEqual(["a", "newer"]);
  source.close();
  expect(vi.getTimerCount()).toBe(0);
});

it("keeps the devices through a failure only while the same ones are asked for", async () => {
  const seen: Stock[] = [];
  const source = new DeviceSource({} as DevicePageProps, "assigned", (stock) => void seen.push(stock));
  const count = async (account_type: string) => {
    await source.fetchDeviceList({ account_type });
    return seen.at(-1)!.devices?.length;
  };
  vi.mocked(loadDevices).mockRejectedValue("no network").mockResolvedValueOnce(listOf("a", "b"));
  expect([await count("production"), await count("production"), await count("sandbox")]).toEqual([
    2,
    2,
    undefined,
  ]);
  source.close();
});
