import type { PlatformDay } from "../time";
import type { Reply } from "../requests/endpoint";
import type { AggregateValues } from "./readings";

export type EventTag =
  | "Fault"
  | "Fault OK"
  | "Activity"
  | "Maintenance"
  | "Violation"
  | "Fuel"
  | "Fuel Filled"
  | "Fuel Drained"
  | "DG Low Fuel"
  | "DG Status"
  | "Online"
  | "Offline"
  | "Danger"
  | "Warning"
  | (string & {});

/** One platform event; thing pages ignore those of other entities. */
export interface Event {
  entity_type?: string;
  entity_id?: number | string;
  type?: number | string;
  generated_at: number;
  message?: string;
  tags?: EventTag[];
  details?: {
    rule_template_name?: string;
    rule?: { rule_data?: { param_threshold?: unknown; param_view_name?: string; param_view_unit?: string } };
    param_value?: unknown;
    service_id?: number;
    data?: Record<string, unknown>;
    [field: string]: unknown;
  };
}
export interface EventType {
  id: number;
  name: string;
}
export interface EventsReply {
  response?: Reply<{ events: Event[]; event_types: EventType[]; total_results: number }>;
}

/** A period in which a fault parameter was set. */
export interface Fault {
  thing_id: number;
  /** Key of the fault parameter. */
  fault: string;
  /** 0 or missing when the platform has none. */
  start_time?: number;
  /** 0 while the fault is present. */
  end_time?: number;
}
export interface FaultsReply {
  response?: Reply<{ data: { faults?: Fault[] } }>;
}

export interface MissionQuery {
  OrderBy: "desc" | "asc";
  client_id: number | string;
  application_id: number | string;
  /** ISO 8601 text, as all times of missions. */
  StartAfter: string;
  StartBefore: string;
  ResultsPerPage: number;
  task_type?: number;
  thing_list?: number[];
  GetDetails?: boolean;
  get_counts?: boolean;
  get_summary?: boolean;
  get_trends?: boolean;
}

/** One run of a machine or trip of a vehicle. */
export interface Mission {
  Id: number;
  Name?: string;
  StartDate: string;
  /** "NA" while the run goes on. */
  EndDate: string;
  Devices: (string | number)[];
  /** Trips only; the tags are ids of the reply's tag options. */
  order_purpose?: string;
  assigned_to?: string;
  tags?: number[];
  Details?: { aggregate_data?: Record<string, AggregateValues>; [field: string]: unknown };
}
export interface MissionsReply {
  response?: {
    Status?: string;
    Missions?: Mission[];
    total_mission_count?: number;
    trip_summary?: Record<string, unknown>;
    summary?: Record<string, number>;
    /** Of dispensers and beacons: a row for each day. */
    trend?: {
      time: PlatformDay | string;
      parameter_values?: { volm?: AggregateValues; task_count?: number };
    }[];
    graph_data?: {
      time: PlatformDay;
      runhour?: number;
      fuel_consumed?: number;
      distance_travelled?: number;
    }[];
    tag_options?: { tag_id: number; tag_name: string; tag_color: string }[];
  };
}
