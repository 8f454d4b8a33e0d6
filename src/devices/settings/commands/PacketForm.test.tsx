import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { QueuedDeviceMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { choose } from "@/kit/fake-user";
import { DeviceLink } from "../../shared/DeviceLink";
import { PacketForm } from "./PacketForm";

let socket: FakeSocket;
vi.mock("@/data/socket", async (original) => ({
  ...(await original<object>()),
  openNamespaceSocket: () => socket,
}));

beforeEach(() => {
  vi.useFakeTimers();
  socket = new FakeSocket();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const message = '{"restart":true}';

/** With a packet typed, on a line that is there. */
function openForm() {
  const link = new DeviceLink({ handshake: "none" });
  socket.connect();
  const form = (queue: QueuedDeviceMessage[]) => <PacketForm link={link} device_id="7" queue={queue} />;
  const { rerender } = render(form([]));
  const field = screen.getByPlaceholderText<HTMLTextAreaElement>("Enter Packet here");
  fireEvent.change(field, { target: { value: message } });
  return { link, field, show: (queue: QueuedDeviceMessage[]) => rerender(form(queue)) };
}

const send = () => {
  socket.sent.length = 0;
  fireEvent.click(screen.getByRole("button", { name: /Send/ }));
};
const silence = () => act(() => vi.advanceTimersByTimeAsync(20_000));
const answer = (messages: QueuedDeviceMessage[]) =>
  act(async () => socket.receive("device_message_queue_updated", { messages }));
const names = () => socket.sent.map(({ name }) => name);

it("sends a packet only on a line that answers, and learns from the queue what nobody confirmed", async () => {
  const { link, field, show } = openForm();
  send();
  await silence();
  expect(names()).toEqual(["get_latest_messages_in_device_message_queue"]);

  socket.connect();
  send();
  await answer([]);
  // Until another type is chosen it is a command.
  expect(socket.sent.at(-1)).toEqual({
    name: "send_custom_message_to_device",
    payload: { device_id: "7", type: 1, message },
  });
  await silence();
  expect(field.value).toBe(message);
  show([{ id: 1, message, sent_at: 1, received_at: 0 }]);
  expect(field.value).toBe("");

  // Who types on while a packet is on its way keeps what he has typed.
  socket.connect();
  fireEvent.change(field, { target: { value: message } });
  send();
  await answer([]);
  fireEvent.change(field, { target: { value: `${message} ` } });
  await act(async () => socket.receive("device_message_queued_successfully"));
  expect(field.value).toBe(`${message} `);
  link.close();
});

it("sends a packet as the type that is chosen, such as a configuration", async () => {
  const { link } = openForm();
  await choose("Type", "Configuration");
  send();
  await answer([]);
  expect(socket.sent.at(-1)).toEqual({
    name: "send_custom_message_to_device",
    payload: { device_id: "7", type: 0, message },
  });
  link.close();
});

it("queues a packet once, also for who presses on while the line comes back", async () => {
  const { link, field, show } = openForm();
  const queued = [{ id: 1, message, sent_at: 1, received_at: 0 }];
  send();
  await answer([]);
  await silence();
  await act(async () => send());

  socket.connect();
  send();
  await answer(queued);
  expect(names()).toEqual(["get_latest_messages_in_device_message_queue"]);
  show(queued);
  expect(field.value).toBe("");
  link.close();
});
