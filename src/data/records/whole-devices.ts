import { dropNulls, listOf, numberOf } from "../lenient";
import type { Device, DeviceListResponse } from "./devices";

/** Some of the platform's services write these as texts. */
const numbers = [
  "id",
  "type_id",
  "client_id",
  "application_id",
  "vendor_id",
  "project_id",
  "created_at",
  "status_code",
  "last_data_receive_time",
  "online_percentage",
  "device_sim_slot",
  "device_signal_strength",
  "device_battery_percent",
] as const;

/** Makes a fresh record fit its type, in place: what is not reported is absent, never null. */
export function wholeDevice(device: Device): Device {
  dropNulls(device);
  const fields = device as unknown as Record<string, unknown>;
  for (const name of numbers) {
    if (fields[name] === undefined || typeof fields[name] === "number") continue;
    fields[name] = numberOf(fields[name]);
    if (Number.isNaN(fields[name])) delete fields[name];
  }
  // A serial that came from a spreadsheet may be a number, and a single thing may come without its list.
  device.qr_code = String(device.qr_code ?? "");
  const things: unknown = device.name;
  device.name = typeof things === "string" && things ? [things] : listOf(device.name);
  device.sim_details = listOf(device.sim_details);
  return device;
}

/** A device without an id is left out. */
export function wholeDeviceList(reply: DeviceListResponse): DeviceListResponse {
  if (reply?.devices) {
    reply.devices = listOf(reply.devices)
      .map(wholeDevice)
      .filter(({ id }) => id !== undefined);
  }
  return reply;
}
