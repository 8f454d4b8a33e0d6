import { listOf } from "@/data/lenient";
import type { Application, Device, DeviceListResponse, DeviceType, FirmwareRelease } from "@/data/records";
import { wholeDevice } from "@/data/records/whole-devices";
import { forSearch, matches } from "@/data/searching";
import type { ReceivedFromDevices } from "@/data/socket";
import { newestFirmwares } from "../shared/firmware";
import { isSameDevice } from "../shared/sync";

/** What a list's reply holds besides its devices. */
export interface Catalogue {
  device_types: DeviceType[];
  applications: Application[];
  projects: { id: number; name: string }[];
  clients: ReadonlyMap<number | undefined, string>;
  newest: ReadonlyMap<number | undefined, FirmwareRelease>;
}

/** A device with the names that its ids stand for; a name that isn't known is "". */
export interface DeviceRow extends Device {
  qr_code: string;
  type_name: string;
  customer: string;
  application: string;
  project: string;
  /** Of the device's type. */
  newest_version?: string;
  /** The serial as the search reads it. */
  searched: string;
}

export const catalogueOf = (reply: DeviceListResponse): Catalogue => ({
  device_types: listOf(reply.device_types),
  applications: listOf(reply.applications),
  projects: listOf(reply.all_projects),
  clients: new Map(listOf(reply.clients).map(({ id, name }) => [Number(id), name])),
  newest: newestFirmwares(listOf(reply.firmwares)),
});

export const newestFirst = (devices: readonly Device[] | undefined) =>
  listOf(devices).sort((one, other) => (other.created_at ?? 0) - (one.created_at ?? 0));

const nameIn = (list: readonly { id: number; name: string }[], id: number | undefined) =>
  list.find((entry) => Number(entry.id) === id)?.name ?? "";

export function deviceRowOf(
  device: Device,
  catalogue: Catalogue,
  applications?: readonly Application[],
): DeviceRow {
  const { qr_code = "" } = device;
  return {
    ...device,
    qr_code,
    type_name: nameIn(catalogue.device_types, device.type_id),
    customer: catalogue.clients.get(device.client_id) ?? "",
    application: nameIn(applications ?? catalogue.applications, device.application_id),
    project: nameIn(catalogue.projects, device.project_id),
    newest_version: catalogue.newest.get(device.type_id)?.version,
    searched: forSearch(qr_code),
  };
}

/** The rows whose serial holds the text; inside customer management also those whose customer does. */
export function getFilteredStations(rows: readonly DeviceRow[], search: string, byCustomer = false) {
  const text = forSearch(search);
  if (!text) return rows;
  return rows.filter((row) => row.searched.includes(text) || (byCustomer && matches(row.customer, search)));
}

/** In the order of the ids; what has left the list is left out. */
export function rowsWithIds(rows: readonly DeviceRow[], ids: readonly number[]): DeviceRow[] {
  if (ids.length === 0) return [];
  const found = new Map<number, DeviceRow | undefined>(ids.map((id) => [id, undefined]));
  for (const row of rows) if (found.has(row.id)) found.set(row.id, row);
  return listOf([...found.values()]);
}

/** Every other device stays the same object, and so does the list when the device isn't in it. */
export function withChange(
  devices: readonly Device[],
  { device_id, ...fields }: ReceivedFromDevices["update_location_details_in_dashboard"],
): readonly Device[] {
  const index = devices.findIndex(({ id }) => isSameDevice(id, device_id));
  const before = devices[index];
  if (!before) return devices;
  const changed = [...devices];
  changed[index] = wholeDevice({ ...before, ...(fields as Partial<Device>), id: before.id });
  return changed;
}

/** A reload may have brought the device before its message came. */
export function withDevice(devices: readonly Device[], added: Device): readonly Device[] {
  const device = wholeDevice(added);
  return device.id === undefined || devices.some(({ id }) => id === device.id)
    ? devices
    : [...devices, device];
}
