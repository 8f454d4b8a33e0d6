export type ServiceType =
  | "maintenance"
  | "fuel_delivery"
  | "fuel_management"
  | "issue"
  | "subscription"
  | "calibration";

/** What a ticket carries beyond the common fields depends on its type. */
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

/** A piece of work on a thing. The meaning of its status depends on its type. */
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

/** `data` depends on the type of the service. */
export interface ServiceDetails {
  id: number;
  data: Record<string, unknown>;
}

export interface ServiceChanges {
  status?: number;
  /** Whole litres. */
  fuel_filled?: number;
  /** Contact ids. */
  assigned_to?: number[];
  notes?: string;
}
