export type ServiceType =
  | "maintenance"
  | "fuel_delivery"
  | "fuel_management"
  | "issue"
  | "subscription"
  | "calibration";

/** What a work order carries beyond the common fields depends on its type. */
export interface ServiceTicketData {
  /** Maintenance: run hours and days between two services, and stages of warning. */
  maintenance_required_runhour?: number;
  maintenance_required_timout?: number;
  pre_alert_count?: number;

  /** Fuel delivery. */
  address?: string;
  lat?: number;
  long?: number;
  current_fuel_percentage?: number;
  tank_capacity?: number;
  fuel_contact_name?: string;
  fuel_contact_number?: string;

  /** Litres delivered or filled; the platform's own measurement stands beside them. */
  fuel_filled?: number;
  system_fuel_filled?: number | string;
  fuel_filled_time?: number;

  /** Subscription. */
  thing_type?: number;
  thing_count?: number;
  billing_cycle?: string;

  /** Calibration. */
  param?: string[];
  type?: string;
  duration?: number;
  [field: string]: unknown;
}

/** Done is also renewed, approved or closed; dismissed is ignored, rejected or cancelled. */
export const WorkOrderStatus = { open: 0, done: 1, dismissed: 2, awaitingApproval: 3 } as const;

/** A work order: a piece of work on a thing. What its status is called depends on its type. */
export interface ServiceTicket {
  id: number;
  type?: ServiceType;
  title?: string;
  status?: number;
  customer_id?: number;
  customer_name?: string;
  /** The thing; for subscriptions the end customer. */
  entity_id?: number;
  entity_name?: string;
  site_id?: number;
  generated_at?: number;
  update_time?: number;
  /** Once it is closed. */
  submit_time?: number;
  update_by?: string;
  /** 0 or absent without a due date. */
  due_at?: number;
  /** Run hours left, negative once overdue. */
  due_hours?: number;
  alert_stage?: string;
  alerted_users?: string[];
  assigned_to?: { id: number; name: string }[];
  priority?: "none" | "medium" | "critical";
  requested_by?: string;
  request_time?: number;
  notes?: { note?: string };
  ticket_data?: ServiceTicketData;
}

export interface CalibrationStage {
  type: string;
  /** Milliseconds. */
  time?: number;
}

/** Its time, and by parameter key the reading `v` with its deviation `d`. */
export interface CalibrationSample {
  t: number;
  [key: string]: number | { v?: number | string; d?: number | string } | undefined;
}

export interface CalibrationRunDetails {
  /** "zero" or "span". */
  type?: string;
  /** Parameter keys; "all" or nothing for all of the first analyser's. */
  gas?: string | string[];
  duration?: number;
  rc_status?: string;
  stages?: CalibrationStage[];
  triggered_by_user_name?: string;
  result?: { drift_percent?: Record<string, number | string | undefined>; message?: string };
  data?: CalibrationSample[];
}

/** Only calibrations are asked for one by one. */
export interface ServiceDetails {
  id: number;
  data: CalibrationRunDetails;
}

export interface ServiceChanges {
  status?: number;
  /** Whole litres. */
  fuel_filled?: number;
  /** Contact ids. */
  assigned_to?: number[];
  notes?: string;
}

/** Seconds, which the workflow service may send as a text. */
type Moment = number | string;

/** An event at a station that the regulator has to hear of. */
export interface NewWorkflowReport {
  event?: string;
  category?: string;
  /** The name of a category of things, or "All". */
  station_type?: string;
  station_id?: number | string;
  parameters?: string[];
  assigned_to?: string;
  start_time?: Moment;
  end_time?: Moment;
  time_to_respond?: Moment;
  time_to_action?: Moment;
  description?: string;
}

export interface WorkflowReport extends NewWorkflowReport {
  id: number;
  station_name?: string;
  status?: number | string;
  comment?: { time?: Moment; comment?: string }[];
}

export type WorkflowChange = Pick<WorkflowReport, "status" | "start_time" | "end_time"> | { comment: string };
