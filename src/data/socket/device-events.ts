import type { Device, Named } from "../records";

/* What the device-management service speaks. Every payload travels as JSON text, in both directions. */

/** Lists send numbers, a device's own pages the text of their address: compare ids as numbers. */
export type DeviceId = number | string;

/** The three fields that say whether a device runs its stored settings. A message holds only what it tells. */
export type DeviceLinkStatus = Pick<
  Device,
  "connection_status" | "pending_messages_found" | "device_sync_status"
>;

export interface DeviceStatusUpdate extends DeviceLinkStatus {
  device_id: DeviceId;
}

type Flag = boolean | number | string;

/** What is stored of a device and of its station, the place where it is installed. */
export interface StoredDeviceDetails {
  device_id: DeviceId;
  station_id: DeviceId;
  device_auth_token?: string;
  location_id?: number | string;
  location_name?: string;
  location_type?: number | string;
  selected_groups?: (number | string)[];
  application_id?: number | string;
  /** The customer. */
  industry_id?: number | string;
  city_id?: number | string;
  lat?: number | string;
  long?: number | string;
  device_mac_id?: string;
  station_full_address?: string;
  device_qr_code?: string;
  device_firmware_version?: string;
  iot_board_qr_code?: string;
  iot_board_version?: string;
  shield_qr_code?: string;
  shield_version?: string;
  sensor_board_qr_code?: string;
  sensor_board_version?: string;
  sensor_no?: string;
  sim_operator?: string;
  sim_sl_no?: string;
  sim_mobile_no?: string;
  sim_type?: string;
  device_archive_status?: Flag;
  connectivity_gprs?: Flag;
  connectivity_wifi?: Flag;
  connectivity_ethernet?: Flag;
  publicly_accessible?: Flag;
  enable_data_push?: Flag;
}

export interface DeviceDetails extends StoredDeviceDetails, DeviceLinkStatus {
  all_cities?: Named[];
  /** By group id. */
  all_groups?: Record<string, unknown>;
  all_applications?: Named[];
  all_industries?: Named[];
  all_tags?: Named[];
  tag_ids?: number[];
  unassigned_devices?: unknown[];
  sync_status?: string;
  status?: string;
}

export const ModemType = { GPRS: 1, WIFI: 2, Ethernet: 3 } as const;

/** Each value is what somebody typed or the service sent: nothing is converted. */
export type DeviceCommunicationConfig = Partial<
  Record<
    | "data_transmission_interval"
    | "data_sampling_interval"
    | "modem_type"
    | "wifi_ssid"
    | "wifi_pass"
    | "fs_ip"
    | "fs_port"
    | "ss_ip"
    | "ss_port"
    | "device_ip"
    | "subnet_mask"
    | "default_gateway"
    | "dns_server",
    string | number
  >
>;

interface DeviceIdentity extends DeviceStatusUpdate {
  station_id?: DeviceId;
  device_qr_code?: string;
  location_name?: string;
}

export interface DeviceConfigurations extends DeviceIdentity {
  configurations?: DeviceCommunicationConfig;
  /** Codes of `ModemType`, as texts. */
  available_modem_types?: string[];
}

/** Of one parameter, as texts: `sen_id`, `offset`, `multiplier`, and what its kind of sensor adds. */
export type CalibrationRecord = Partial<Record<string, string>>;

/** Both by parameter key. */
export interface CalibrationSet {
  calibrations?: Record<string, CalibrationRecord>;
  data_sending_configs?: Record<string, "on" | "off">;
}

export type DeviceCalibrations = DeviceIdentity & CalibrationSet;

export interface QueuedDeviceMessage {
  id: number;
  message: string;
  sent_at: number;
  /** 0 while the device has not taken it. */
  received_at: number;
}

interface OfDevice {
  device_id: DeviceId;
}

/** From the application to the service, by name; `undefined` for what carries nothing. */
export interface SentToDevices {
  connect_dashboard_to_socket: undefined;
  subscribe_to_devices: { device_ids: DeviceId[] };
  unsubscribe_from_devices: { device_ids: DeviceId[] };
  update_device_firmware: { firmware_id: number; device_ids: DeviceId[] };
  get_device_details: { station_id: DeviceId };
  /** New tags go by name, known ones by id. */
  save_device_details: StoredDeviceDetails & { new_tags: string[]; existing_tags: number[] };
  get_device_calibrations: OfDevice;
  save_device_calibrations: OfDevice & Required<CalibrationSet>;
  get_device_configurations: OfDevice;
  /** The status is the last known `connection_status`. */
  save_device_configurations: OfDevice & {
    device_qr_code?: string;
    status?: string;
    configurations: DeviceCommunicationConfig;
  };
  get_latest_messages_in_device_message_queue: OfDevice;
  send_custom_message_to_device: OfDevice & { type: number; message: string };
  delete_message_from_device_message_queue: OfDevice & { message_id: number };
  clear_device_message_queue: OfDevice;
  sync_settings_to_device: OfDevice;
  stop_syncing_settings_to_device: OfDevice;
}

/** From the service to the application. */
export interface ReceivedFromDevices {
  /** Not every service says so: silence has to be taken for a failure all the same. */
  request_refused: { event: keyof SentToDevices; message: string };
  dashboard_successfully_connected: undefined;
  subscribe_to_devices_successful: undefined;
  unsubscribe_from_devices_successful: undefined;
  /** The status of a subscribed device; in answer to `get_device_details` the whole record. */
  update_device_details: DeviceStatusUpdate & Partial<DeviceDetails>;
  /** With the fields that have changed, of the device or of its station. */
  update_location_details_in_dashboard: {
    device_id?: DeviceId;
    station_id?: DeviceId;
    [field: string]: unknown;
  };
  new_station_added_successfully: Device;
  device_firmware_updated: undefined;
  update_device_calibrations: DeviceCalibrations;
  update_device_configurations: DeviceConfigurations;
  device_details_saved: { station_id: DeviceId };
  device_message_queue_updated: { messages: QueuedDeviceMessage[] };
  device_message_queued_successfully: undefined;
  device_message_deleted_successfully: undefined;
  message_deleted_from_device_message_queue: { message_id: number };
  device_message_queue_cleared_successfully: undefined;
  device_message_queue_cleared: OfDevice;
}
