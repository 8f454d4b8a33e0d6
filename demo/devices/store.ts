/*
 * Holds all devices and works out what the lists, the reports and the live view show of them.
 * Devices are found by id or by the thing they are fitted to, and fitDevice keeps these two views
 * in step. Connection, status and availability are not stored but computed from the clock and the
 * thing's connection on each call. Access goes through deviceFor, which ties a device to the
 * customer it belongs to.
 */
import { omit } from "es-toolkit";
import type { DataAvailabilityList, Device } from "@/data/records";
import { customerFor } from "../access";
import type { Account } from "../accounts";
import { customerOf, onCustomerLeaving } from "../customers";
import { assetOf } from "../world/assets";
import { DAY, MINUTE } from "../world/calendar";
import { changedNameOf, isRemoved } from "../world/changes";
import { now } from "../world/clock";
import { OFFLINE_AFTER } from "../world/events";
import { between, random, round } from "../world/noise";
import { circuitVersions, deviceTypeOf } from "./catalogue";
import { hasPendingMessages } from "./outbox";
import { newDevice, seededDevices, STATIONS, type StoredDevice } from "./seeds";

const devices = new Map<number, StoredDevice>();
/**
 * The reverse of thing_ids. Change either through fitDevice, or the two will disagree.
 */
const ofThing = new Map<number, StoredDevice[]>();

/** Fits a device to these things and to no others. */
export function fitDevice(device: StoredDevice, thing_ids: number[]) {
  // The device is taken off its old things before it is put on the new ones, so a thing in both
  // lists doesn't get it twice. From [5] to [5, 6], thing 5 is cleared of it and then given it
  // again.
  for (const id of device.thing_ids)
    ofThing.set(
      id,
      devicesOfThing(id).filter((one) => one !== device),
    );
  for (const id of thing_ids) ofThing.set(id, [...devicesOfThing(id), device]);
  device.thing_ids = thing_ids;
}

export const devicesOfThing = (id: number) => ofThing.get(id) ?? [];

// Has to stand below devicesOfThing, a constant that fitDevice needs as soon as it is called.
for (const device of seededDevices()) {
  devices.set(device.id, device);
  fitDevice(device, device.thing_ids);
}

// Without an heir, a customer's devices go back into its partner's stock.
onCustomerLeaving(({ id, vendor_id }, heir) => {
  // A device can match both tests, so they are separate. A client_id of 0 means stock; the vendor
  // passes to the heir or else to the leaving customer's own vendor.
  for (const device of devices.values()) {
    if (device.client_id === id) device.client_id = heir?.id ?? 0;
    if (device.vendor_id === id) device.vendor_id = heir?.id ?? vendor_id;
  }
});

export const allDevices = () => [...devices.values()];
/**
 * Takes numbers and numeric strings alike. Anything else becomes NaN or an unknown id and finds
 * nothing.
 */
export const deviceOf = (id: unknown) => devices.get(Number(id));

/** A device that the user may see; nothing for everybody else's. */
export function deviceFor(user: Account, id: unknown): StoredDevice | undefined {
  const device = deviceOf(id);
  // A device in stock has client 0, so access to it is judged by its vendor.
  return device && customerFor(user, device.client_id || device.vendor_id) ? device : undefined;
}

export const deviceOfStation = (user: Account, station_id: unknown) =>
  deviceFor(user, Number(station_id) - STATIONS);

/**
 * Raised before use, so the first added device gets 810,000,001.
 */
let lastId = 810_000_000;

export function addDevice(type_id: number, qr_code: string, description: string, vendor_id: number) {
  const device = newDevice(++lastId, type_id, qr_code, vendor_id);
  devices.set(device.id, { ...device, description, created_at: now(), is_editable: true });
}

export const removeDevice = ({ id }: StoredDevice) => devices.delete(id);

/** 0 for never. */
export function lastReportOf({ id, thing_ids, is_on_bench, firmware_version }: StoredDevice): number {
  // The cases go in order: a fitted device reports when its thing does, one on the bench at the
  // start of the current minute, and one with firmware between one and three days before today
  // began. Without firmware it has never reported.
  const asset = assetOf(thing_ids[0] ?? 0);
  if (asset) return asset.connection.lastReport(now());
  if (is_on_bench) return now() - (now() % MINUTE);
  return firmware_version ? now() - (now() % DAY) - Math.floor(between(1, 3, id, 88) * DAY) : 0;
}

/**
 * Callers that already have the last report pass it in and save working it out again. A report
 * exactly OFFLINE_AFTER old counts as offline, and a blocked device is never connected.
 */
export const isConnected = (device: StoredDevice, last = lastReportOf(device)) =>
  !device.is_blocked && now() - last < OFFLINE_AFTER;

/** Of the last thirty days. */
function onlinePercentOf(device: StoredDevice): number {
  const asset = assetOf(device.thing_ids[0] ?? 0);
  if (!asset) return isConnected(device) ? 100 : 0;
  // Outages are cut to the window before they are summed, so one that began earlier counts from
  // its start. Three days lost of thirty give 100 * (1 - 0.1) = 90.
  const [from, upto] = [now() - 30 * DAY, now()];
  const lost = asset.connection
    .outages(from, upto)
    .reduce((sum, { start, end }) => sum + Math.min(end, upto) - Math.max(start, from), 0);
  return round(100 * (1 - lost / (upto - from)));
}

export const linkStatusOf = (device: StoredDevice) => ({
  connection_status: isConnected(device) ? "online" : "offline",
  pending_messages_found: hasPendingMessages(device.id),
  device_sync_status: device.device_sync_status,
});

/** What changes while somebody watches. */
export function liveFieldsOf(device: StoredDevice) {
  // Worked out once, so that the status and the time shown rest on the same report. Codes: 7
  // blocked, 1 connected, 2 has reported before, 3 never reported.
  const last = lastReportOf(device);
  return {
    status_code: device.is_blocked ? 7 : isConnected(device, last) ? 1 : last ? 2 : 3,
    last_data_receive_time: last,
    firmware_version: device.firmware_version ?? "",
  };
}

export const thingNamesOf = ({ thing_ids }: StoredDevice) =>
  thing_ids.filter((id) => !isRemoved({ id })).map((id) => changedNameOf(id) ?? assetOf(id)?.name ?? "");

/** As the device lists get it. */
export function listedDevice(device: StoredDevice): Device {
  // The spreads come in order of precedence: live fields replace those of the record, so a missing
  // firmware version reads "" here. Availability repeats the online percentage.
  const online_percentage = onlinePercentOf(device);
  return {
    ...omit(device, ["thing_ids", "is_blocked", "is_on_bench"]),
    ...linkStatusOf(device),
    ...liveFieldsOf(device),
    name: thingNamesOf(device),
    vendor_name: customerOf(device.vendor_id)?.name,
    online_percentage,
    data_availability: online_percentage,
  };
}

/** Most counters stand at zero. */
const errorsOf = (id: number, kind: number) =>
  random(id, 94, kind) < 0.3 ? Math.ceil(between(0, 60, id, 95, kind)) : 0;

/** As the availability report gets it. */
export const reportedDevice = (device: StoredDevice): DataAvailabilityList["devices"][number] => ({
  id: device.id,
  qr_code: device.qr_code,
  device_type_name: deviceTypeOf(device.type_id)?.name,
  firmware_version: device.firmware_version,
  circuit_version: circuitVersions.find(({ id }) => id === device.circuit_version)?.name,
  signal_strength: device.device_signal_strength,
  assigned_thing_count: device.thing_ids.length,
  diagnostic_error: { PRC: errorsOf(device.id, 1), CRC: errorsOf(device.id, 2), TMO: errorsOf(device.id, 3) },
});
