import type { DeviceId, DeviceLinkStatus } from "@/data/socket";

/** Whether a device runs the settings that are stored for it. */
export type DeviceSyncState = "in_sync" | "not_in_sync" | "syncing" | "waiting_for_device";

export function getDeviceSyncStatus(status: DeviceLinkStatus): DeviceSyncState {
  const { pending_messages_found: pending, connection_status, device_sync_status } = status;
  if (pending === true || pending === "true") {
    return connection_status === "online" ? "syncing" : "waiting_for_device";
  }
  return device_sync_status === "not_in_sync" ? "not_in_sync" : "in_sync";
}

export const isPushing = (state: DeviceSyncState) => state === "syncing" || state === "waiting_for_device";

export const isSameDevice = (one: DeviceId | undefined, other: DeviceId | undefined) =>
  Number(one) === Number(other);

/** The status after a message, which holds only what it tells. */
export const mergedStatus = (status: DeviceLinkStatus, message: DeviceLinkStatus): DeviceLinkStatus => ({
  connection_status: message.connection_status ?? status.connection_status,
  pending_messages_found: message.pending_messages_found ?? status.pending_messages_found,
  device_sync_status: message.device_sync_status ?? status.device_sync_status,
});
