import type { Reply } from "../requests/endpoint";
import type { Application } from "./customers";

export interface SimDetail {
  /** 1 or 2. */
  sim_slot?: number;
  serial_no?: string;
  operator?: string;
}

/** How a device reaches the platform by one protocol. */
export interface DeviceAuthProtocol {
  domain?: string;
  ip?: string;
  port?: number | string;
  auth_packet?: string;
  is_default?: number;
}

/** A piece of hardware that sends a thing's data. */
export interface Device {
  id: number;
  /** The serial number printed on the device. */
  qr_code?: string;
  type_id?: number;
  /** Names of the things that the device is fitted to. */
  name?: string[];
  station_id?: number;
  client_id?: number;
  application_id?: number;
  vendor_id?: number;
  vendor_name?: string;
  created_at?: number;
  description?: string;
  /** 1 online, 2 to 6 offline, 7 blocked, 0 or absent inactive. */
  status_code?: number;
  /** 0 or absent for never. */
  last_data_receive_time?: number;
  /** Percent of the current month. */
  online_percentage?: number;
  data_availability?: number;
  device_modem_type?: "gprs" | "wifi" | "ethernet";
  device_sim_slot?: number;
  sim_details?: SimDetail[];
  device_signal_strength?: number;
  device_error_status?: number;
  /** Absent or null when the device does not report it. */
  device_power_status?: boolean | null;
  device_charging_status?: boolean;
  device_battery_percent?: number;
  firmware_version?: string;
  device_auth_token?: string;
  device_auth_protocols?: Record<string, DeviceAuthProtocol>;
  product_model?: number | string;
  circuit_version?: number | string;
  device_sync_status?: string;
  pending_messages_found?: boolean | string;
  connection_status?: string;
  project_id?: number;
  /** Only such devices may be deleted. */
  is_editable?: boolean;
}

export interface DeviceType {
  id: number;
  name: string;
  sl_prefix?: string;
  apps?: number[];
}

export interface FirmwareRelease {
  id: number;
  device_type_id?: number;
  version?: string;
  /** 1 for a release build, 0 for a development build. */
  is_release?: number;
  build_no?: number;
  /** 1 major, 2 minor, 3 patch. */
  release_type?: number;
  released_by?: string;
  released_at?: number;
  download_link?: string;
  product_models?: number[];
  circuit_versions?: number[];
}

export interface FirmwareDeviceType {
  id: number;
  name?: string;
  product_models?: number[];
  circuit_versions?: { id: number; name: string }[];
  firmwares?: FirmwareRelease[];
}

export interface FirmwareReleaseLog {
  release_log: { features?: string[]; bugfixes?: string[] };
  bugs: unknown[];
  file_path: string;
  device_types: unknown;
  devices: unknown;
}

/** A build to add; `build` is what the lists call `is_release`. */
export interface NewFirmwareRelease {
  device_type_id: number;
  release_type: number;
  features: string[];
  bugfixes: string[];
  firmware_link: string;
  application: unknown;
  build: number;
  version: string;
  product_models?: number[];
  circuit_versions?: number[];
}

export type DeviceListResponse = Reply<{
  devices: Device[];
  device_types: DeviceType[];
  clients: { id: number; name: string }[];
  customers: { id: number; name: string }[];
  applications: Application[];
  all_projects: { id: number; name: string }[];
  /** The last one of a device type is its newest. */
  firmwares: FirmwareRelease[];
}>;

/** Signed form fields with which a file is stored, and where. */
export interface UploadPolicy {
  url?: string;
  fields: Record<string, string>;
}
