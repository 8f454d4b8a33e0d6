import type { PlatformDay } from "../time";

/** Percentages of one hour or day. */
export interface DataAvailability {
  timestamp: number;
  data_availability: number;
  online_percentage?: number;
}

export interface ErrorCount {
  type: string;
  count: number;
}

export interface ThingDebugData {
  /** One entry per day. */
  data_availability: DataAvailability[];
  avg_data_availability: number;
  avg_online_percentage: number;
  sensor_error_logs: Record<string, unknown>[];
  error_types: ErrorCount[];
  total_data_count: number;
}

export interface DataAvailabilityList {
  things: {
    thing_id: number;
    client_id: number;
    vendor_id: number;
    category: number;
    first_data_time?: number;
    /** Percent of the whole window. */
    overall?: number;
    device_ids?: number[];
    /** One entry per day. */
    data?: { time: PlatformDay; data_availability: number }[];
  }[];
  devices: {
    id: number;
    qr_code?: string;
    device_type_name?: string;
    firmware_version?: string;
    circuit_version?: string;
    signal_strength?: number;
    assigned_thing_count?: number;
    diagnostic_error?: Record<string, number>;
    device_crc?: unknown;
  }[];
  /** Matching things over all pages. */
  total: number;
}
