import type { QueuedDeviceMessage } from "@/data/socket";
import { formatTime, now } from "@/data/time";
import { DEVICE_ZONE } from "../../shared/states";

/** By code; `name` is what the device reads. */
export const CustomPacketType = [
  { value: 0, label: "Configuration", name: "config" },
  { value: 1, label: "Command", name: "cmd" },
  { value: 2, label: "Calibration", name: "calibration" },
];

/** Nothing for a text that is no JSON. */
function parsed(text: string): { value: unknown } | undefined {
  try {
    return { value: JSON.parse(text) };
  } catch {
    return undefined;
  }
}

export const isValidPacket = (text: string) => parsed(text) !== undefined;

export function previewOf(type: number, text: string): string {
  if (!text) return "The packet will be received at the device in this format.";
  const message = parsed(text)?.value || {};
  return JSON.stringify({ type: CustomPacketType[type]?.name, message, message_id: "...number" });
}

/** The queue with new and changed entries, the latest first. */
export function mergedQueue(queue: readonly QueuedDeviceMessage[], messages: readonly QueuedDeviceMessage[]) {
  const byId = new Map(queue.map((entry) => [entry.id, entry]));
  for (const message of messages) {
    const id = Number(message.id);
    byId.set(id, { ...byId.get(id), ...message, id });
  }
  return [...byId.values()].sort((one, other) => other.sent_at - one.sent_at);
}

const dateOf = (at: number) => formatTime(at, "DD MMM YYYY", DEVICE_ZONE);

export const receiptText = (received_at: number, at = now()) =>
  dateOf(received_at) === dateOf(at)
    ? `Today, ${formatTime(received_at, "HH:mm", DEVICE_ZONE)}`
    : dateOf(received_at);
