import type { Reply } from "../requests/endpoint";
import type { ThingCategory } from "./categories";

export type ThingCommand = "dg_start" | "dg_stop" | "dg_lock" | "dg_unlock";

/** What a remote command may do right now, or how the running one goes. */
export interface CommandStatus {
  status?: "allowed" | "in_process" | "disallowed";
  message?: string;
}

/** One parameter of a thing with its latest value. */
export interface ThingParameter {
  key: string;
  /** The key, where the platform gives no name. May hold sub and sup markup. */
  name: string;
  unit?: string;
  value?: string | number | null;
  /** "fault" for fault parameters, anything else for readings. */
  type?: string;
  data_type?: string;
  /** "derived_optional" marks a derived parameter. */
  source?: string;
  /** "lat" and "long" mark the position. */
  destination_key?: string;
  allowed_visualizations?: string[];
  icon?: string;
  aggregated_value?: { lifetime?: { sum?: number } };
}

export interface ThingConfiguration {
  key?: string;
  value?: unknown;
  [field: string]: unknown;
}

/** The configuration of an asset: thing_details on the platform. */
export interface ThingAttributes {
  make?: string;
  model?: string;
  kva?: string | number;
  capacity?: string | number;
  serial_no?: string;
  engine_sl_no?: string;
  genset_sl_no?: string;
  /** "mechanical" has no electrical parameters, "fuel_only" only a fuel sensor. */
  dg_parameter_type?: "mechanical" | "fuel_only" | "normal";
  /** Remote lock and unlock need "manual". */
  operation_mode?: "auto" | "manual";
  /** "1" is locked. */
  dg_lock_status?: string | number;
  /** "enable" where remote control is offered, like the next. */
  is_start_stop_control_enabled?: string | boolean | number;
  is_lock_unlock_control_enabled?: string | boolean | number;
  number_of_chambers?: string | number;
  number_of_channels?: string | number;
  commissioning_date?: string | number;
  camera_id?: string | number;
  stream_url?: string;
  thumbnail?: string;
  configurations?: ThingConfiguration[];
  max_flow_rate?: string | number;
  /** capacity_1, channel_1 and the settings of single categories. */
  [setting: string]: unknown;
}

export interface ThingDevice {
  id: number;
  qr_code?: string;
  /** 1 is online, 2 offline. */
  online_status?: number;
  last_data_received_time?: number;
  [field: string]: unknown;
}

/** One monitored asset. Times are Unix seconds. */
export interface Thing {
  id: number;
  name: string;
  category: number;
  status?: "online" | "offline";
  status_code?: number;
  active_status?: "active" | "inactive" | "archived";
  last_data_received_time?: number;
  offline_timeout?: number;
  parameters?: ThingParameter[];
  thing_details?: ThingAttributes;
  commands?: Partial<Record<ThingCommand, CommandStatus>>;
  devices?: ThingDevice[];
  customer_id?: number;
  customer_name?: string;
  vendor_id?: number;
  vendor_name?: string;
  application_id?: number;
  current_assigned_customer?: number;
  last_assigned_customer?: number;
  is_rental?: boolean | number;
  rental_status?: string;
  functional_status?: string;
  is_iot_enabled?: boolean | number;
  site_id?: number;
  /** A thing without these two keys has no position; 0, 0 is a place. */
  latitude?: number;
  longitude?: number;
  address?: string;
  curr_month_data_availability?: number;
  added_at?: number;
  added_by?: string;
  thing_category_icon?: string;
  latest_events?: { tags?: Record<string, { data?: Record<string, unknown>; event_time?: number }> };
  /** 1 when it complies. */
  compliance_status?: string | number;
  cpcb_status?: string | number;
  spcb_status?: string | number;
  dmd_status?: string | number;
  first_data_time?: number;
  subscription_start_time?: number;
  territory_id?: number;
  group_id?: number;
  group_name?: string;
}

/** What pages keep as `totalData`. */
export type ThingsListResponse = Reply<{
  things: Thing[];
  /** What the views hub leaves out of them: cameras stand beside it, and go by it. */
  unlisted: Thing[];
  things_categories: ThingCategory[];
  data_aggregation_allowed_intervals: number[];
  things_breakup: { rental_things?: Record<string, number>; [group: string]: unknown };
  rental_breakup: Record<string, number>;
}>;

/** A change of a thing that the platform pushes. */
export interface DetailsUpdate {
  entity_type?: string;
  entity_id?: string | number;
  details?: Partial<Thing>;
  /** Never pushed: the thing was loaded anew, and what its lists lack is gone. */
  isWhole?: boolean;
}
