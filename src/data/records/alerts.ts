import type { PlatformDay } from "../time";

export type AlertDeliveryMedium = "email" | "sms" | "whatsapp" | "mobile_app";

/** Values that a rule's condition uses. Thresholds arrive as numbers or as their text. */
export interface RuleData {
  ll_danger?: number | string;
  ll_warning?: number | string;
  ul_warning?: number | string;
  ul_danger?: number | string;
  /** Key of the watched parameter. */
  rule_param?: string;
  param_threshold?: number | string;
  param_view_name?: string;
  param_view_unit?: string;

  /** Maintenance rules: a group is a main rule (`is_last`) with the warnings before it. */
  rule_name?: string;
  maintenance_name?: string;
  next_maintenance_name?: string;
  maintenance_is_last?: boolean;
  maintenance_min_run_hour?: number | string | null;
  maintenance_max_run_hour?: number | string | null;
  /** Days since commissioning. */
  maintenance_time_period?: number | string | null;
  maintenance_time_unit?: string;
  maintenance_required_runhour?: number | string | null;
  /** Spelled so by the platform. */
  maintenance_required_timout?: number | string | null;
  next_maintenance_start_runhour?: number | string | null;
  is_post_maintenance?: boolean;
  [key: string]: unknown;
}

export interface RuleExpression {
  /** "maintenance", "offline" or another kind of condition. */
  type?: string;
  /** Text with placeholders such as "{{rule_data::ul_danger}}". */
  expression?: string;
  default_values?: RuleData;
  /** Anything but 1 or a missing value hides the condition. */
  show_expression?: number | string | boolean;
  for_count?: number;
  /** Hours. */
  within_time?: number;
  sequence?: number;
}

/** A rule of a thing, or a rule template of a category. */
export interface AlertRule {
  id: number;
  name?: string;
  is_active?: boolean;
  /** Kind of event, severity and the watched parameter, in any order. */
  tags?: string[];
  expression?: RuleExpression | null;
  rule_data?: RuleData | null;
  /** Missing without a restriction. */
  allowed_delivery_media?: AlertDeliveryMedium[];
}

/** By which media a rule's alerts reach one user. */
export interface UserAlertRule {
  id: number;
  /** Equal to the id, on entries for rules that the user had none for. */
  key?: number;
  is_assigned?: boolean;
  is_email?: boolean;
  is_sms?: boolean;
  is_whatsapp?: boolean;
  is_mobile_app?: boolean;
  /** False where the medium can't be changed. */
  is_email_enabled?: boolean;
  is_sms_enabled?: boolean;
  is_whatsapp_enabled?: boolean;
  is_mobile_app_enabled?: boolean;
}

export interface RuleStatusChange {
  id: number;
  is_active: boolean;
}

export interface RuleDataUpdate {
  rule_id: number;
  rule_data: RuleData;
}

export type RuleAction =
  | { type: "alert"; modes: { mode: AlertDeliveryMedium; template_id: number }[] }
  | { type: "ticket_generation"; upon: "violation" };

/** A maintenance rule to add; the platform gives it its id, name and condition. */
export interface NewMaintenanceRule {
  rule_data: RuleData;
  data_type: number;
  art_id: number;
  tags: string[];
  rule_actions: RuleAction[];
  is_active: number;
}

export interface AlertRuleChangeSet {
  added_rules: NewMaintenanceRule[];
  updated_rules: RuleDataUpdate[];
  deleted_rules: number[];
}

/** Messages of one channel in a period. */
export interface ChannelUsage {
  opening_balance?: number;
  closing_balance?: number;
  subscription?: number;
  consumption?: number;
}

export interface ThingAlertUsage {
  thing_id: number;
  /** The whole period. */
  kpi?: { sms?: ChannelUsage; whatsapp?: ChannelUsage };
  /** One entry per month. */
  data?: { time: PlatformDay; sms?: ChannelUsage; whatsapp?: ChannelUsage }[];
}

export interface CustomerAlertUsage {
  thing_id: number;
  customer_id: number;
  sms?: ChannelUsage;
  whatsapp?: ChannelUsage;
}
