import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { QueuedDeviceMessage } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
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

it("sends a packet only on a line that answers, and learns from the queue what nobody confirmed", async () => {
  const link = new DeviceLink({ handshake: "none" });
  socket.connect();
  const form = (queue: QueuedDeviceMessage[]) => <PacketForm link={link} device_id="7" queue={queue} />;
  const { rerender } = render(form([]));
  const field = screen.getByPlaceholderText<HTMLTextAreaElement>("Enter Packet here");
  const send = () => {
    socket.sent.length = 0;
    fireEvent.click(screen.getByRole("button", { name: /Send/ }));
  };
  const silence = () => act(() => vi.advanceTimersByTimeAsync(20_000));
  const names = () => socket.sent.map(({ name }) => name);
  const message = '{"restart":true}';
  fireEvent.change(field, { target: { value: message } });

  send();
  await silence();
  expect(names()).toEqual(["get_latest_messages_in_device_message_queue"]);

  socket.connect();
  send();
  await act(async () => socket.receive("device_message_queue_updated", { messages: [] }));
  expect(names().at(-1)).toBe("send_custom_message_to_device");
  await silence();
  expect(field.value).toBe(message);
  rerender(form([{ id: 1, message, sent_at: 1, received_at: 0 }]));
  expect(field.value).toBe("");
  link.close();
});
