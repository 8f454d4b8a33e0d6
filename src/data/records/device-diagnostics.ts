import type { ErrorCount } from "./diagnostics";

type Modem = "gprs" | "wifi" | "ethernet";

export interface DeviceDebugDetails {
  device_qr_code: string;
  firmware_current: string;
  device_is_online: boolean | number;
  /** 0 for never. */
  device_last_data_received_time: number;
  config_template: string;
  mode_of_operation: string;
  battery_available: boolean | number;
  battery_level: number;
  battery_charging: boolean | number;
  battery_percent: number;
  /** Anything but true and false means that it isn't known. */
  ac_status: unknown;
  current_operating_network: Modem;
  current_signal_strength: number;
  error_logs: Record<string, unknown>[];
  error_types: ErrorCount[];
  total_data_count: number;
}

export interface RawLog {
  /** Milliseconds, unlike all other times. */
  timestamp: number;
  /** 1 device, 2 server. */
  raw_log_sent_by?: number;
  message?: string;
}

/** Keyed by the class of error: "1" power, "2" network, "3" sensor. */
export type DeviceErrorSummary = Record<string, { total: number; chart: { name: string; value: number }[] }>;

export interface DeviceErrorLog {
  id?: number;
  timestamp: number;
  error_type?: number;
  error_name?: string;
  error_message?: string;
}

export interface DeviceNetworkDetails {
  network_usage_data: Partial<Record<Modem, number>>;
  network_strength: Partial<Record<Modem, { timestamp: number; strength: number }[]>>;
  historical_data_count: number;
  realtime_data_count: number;
}

export interface DeviceTrendPoint {
  timestamp: number;
  signal_strength?: number;
  network_type?: Modem | "";
  ac_power?: number;
  status?: number;
  battery_voltage?: number;
}

export interface DeviceOfflinePeriod {
  offline_time?: number;
  online_time?: number;
  /** Seconds. */
  duration?: number;
}

export interface DeviceDataFile {
  timestamp: number;
  name: string;
  size?: number;
  status?: string;
  /** Address to download the file from. */
  location?: string;
}
