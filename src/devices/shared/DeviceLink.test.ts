import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { NOT_ANSWERED, NOT_SENT } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { DeviceLink } from "./DeviceLink";

let socket: FakeSocket;
vi.mock("@/data/settings", () => ({
  settings: {
    IOT_PLATFORM_SOCKET_BASEPATH: "https://devices.test",
    IOT_PLATFORM_SOCKET_RTAPP_BASEPATH: "https://live.test",
  },
}));
vi.mock("@/data/socket", async (original) => {
  const real = await original<{ session: object }>();
  return {
    ...real,
    // Others, and whoever doesn't say who he is, would wait for nothing.
    openNamespaceSocket: (address: string, name: string, user?: object) =>
      address === "https://devices.test" && name === "" && user === real.session ? socket : new FakeSocket(),
  };
});

beforeEach(() => void (socket = new FakeSocket()));
afterEach(() => void vi.useRealTimers());

const sent = () => socket.sent.splice(0).map(({ name, payload }) => [name, ...Object.values(payload ?? {})]);

function shakeHands() {
  socket.connect();
  socket.receive("dashboard_successfully_connected");
}

it("subscribes the newest rows in sight once the former are given up, and again after a reconnection", () => {
  const link = new DeviceLink({ handshake: "dashboard" });
  link.follow([1, 2]);
  shakeHands();
  link.follow([1, 2]);
  expect(sent()).toEqual([["connect_dashboard_to_socket"], ["unsubscribe_from_devices", []]]);

  link.follow([3]);
  socket.receive("unsubscribe_from_devices_successful");
  expect(sent()).toEqual([
    ["unsubscribe_from_devices", [1, 2]],
    ["subscribe_to_devices", [3]],
  ]);

  socket.drop();
  shakeHands();
  expect(sent()).toEqual([["connect_dashboard_to_socket"], ["unsubscribe_from_devices", [3]]]);
  socket.receive("unsubscribe_from_devices_successful");
  expect(sent()).toEqual([["subscribe_to_devices", [3]]]);
});

it("starts and stops the push to the device that is named, whichever others are in sight", () => {
  const link = new DeviceLink({ handshake: "none" });
  link.follow([1, 2]);
  socket.connect();
  sent();
  link.syncSettingsToDevice(2, "not_in_sync");
  link.syncSettingsToDevice(2, "syncing");
  expect(sent()).toEqual([
    ["sync_settings_to_device", 2],
    ["stop_syncing_settings_to_device", 2],
  ]);
});

it.each([
  ["dashboard", ["connect_dashboard_to_socket", "get_device_calibrations", "subscribe_to_devices"]],
  ["direct", ["subscribe_to_devices", "get_device_calibrations"]],
] as const)("keeps the order of the %s handshake on every connection", (handshake, names) => {
  const link = new DeviceLink({
    handshake,
    onReady: () => link.send("get_device_calibrations", { device_id: "7" }),
  });
  link.watch("7");
  for (let connection = 0; connection < 2; connection++) {
    shakeHands();
    socket.receive("subscribe_to_devices_successful");
    expect(sent().map(([name]) => name)).toEqual(names);
    socket.drop();
  }
});

it("takes only the own answer for one, and silence for a failure", async () => {
  vi.useFakeTimers();
  const link = new DeviceLink({ handshake: "none" });
  const ask = () =>
    link.ask(
      "get_device_details",
      { station_id: 5 },
      "device_details_saved",
      (reply) => reply?.station_id === 5,
    );
  expect(await ask()).toEqual({ kind: "failed", message: NOT_SENT });

  socket.connect();
  const unanswered = ask();
  socket.receive("device_details_saved", { station_id: 6 });
  // Then a form would say so in its own words, too.
  vi.advanceTimersByTime(PATIENCE - 1);
  expect(await unanswered).toEqual({ kind: "failed", message: NOT_ANSWERED });
  // What may still wait in the silent line is given up with it.
  expect(socket.connected).toBe(false);

  socket.connect();
  const answered = ask();
  socket.receive("device_details_saved", { station_id: 5 });
  expect((await answered).kind).toBe("done");
});

it("tells a refusal once: as the outcome where one is awaited, else to the page", async () => {
  const link = new DeviceLink({ handshake: "none" });
  const told = vi.fn<(message: string) => void>();
  link.onRefusal(told);
  socket.connect();
  const asked = link.ask("clear_device_message_queue", { device_id: 7 }, "device_message_queue_cleared");
  socket.receive("request_refused", { event: "sync_settings_to_device", message: "No sync." });
  socket.receive("request_refused", { event: "clear_device_message_queue", message: "Not yours." });
  expect(await asked).toEqual({ kind: "refused", message: "Not yours." });
  expect(told.mock.calls).toEqual([["No sync.", "sync_settings_to_device"]]);
});
