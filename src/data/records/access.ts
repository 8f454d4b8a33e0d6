import type { ReplyState } from "../requests/endpoint";
import type { TimeFormat } from "./codes";

/** A module's name, a colon and an action, such as "AccessData:Dashboard". */
export type AccessKey = `${string}:${string}`;

/** A column that the user has shown or hidden in a table. */
export interface ColumnPreference {
  title?: string;
  dataIndex: string | number;
  /** Place among the visible columns, from 1. */
  order?: number;
  checked: boolean;
}

/** By page, then by table. */
export interface PagePreferences {
  [page: string]:
    | {
        [table: string]: ColumnPreference[] | number | string | undefined;
        /** Columns that stay at the left edge, in all tables of the page. */
        fixed_column_count?: number | string;
      }
    | undefined;
}

export interface UserPreferences {
  /** IANA name; the root fills it in when the platform has none. */
  timezone?: string;
  time_format?: TimeFormat;
  language?: string;
  /** Unit of temperature, "K" when absent. */
  unit?: string;
  currency?: "inr" | "usd" | "aed";
  page_preferences?: PagePreferences;
  map_cluster_view?: boolean;
  reports?: Record<string, unknown>;
  trip_view?: unknown;
  pages?: Record<string, unknown>;
}

export interface PlanReports {
  custom_report?: boolean;
  daily_report?: boolean;
  critical_trends_report?: boolean;
  dg_run_report?: boolean;
  fault_report?: boolean;
  summary_report?: boolean;
  daily_report_summary_params?: string[];
  daily_report_details_params?: string[];
  download_format?: string[];
}

/** What a customer's plan offers; a switch that is absent counts as off. */
export interface PlanDetails {
  reports?: PlanReports | false;
  dashboard?: boolean;
  estimated_runhour?: boolean;
  dashboard_view_section?: {
    map_gps_path?: boolean;
    dashboard_parameters?: string[];
    last_dg_run?: boolean;
    last_dg_run_parameters?: string[];
  };
  detailed_view?: boolean;
  detailed_view_section?: {
    today_section?: string[];
    last_dg_run_details?: boolean;
    critical_trend_kpi?: boolean;
  };
  realtime?: boolean;
  panel_view?: boolean;
  /** Months. */
  maximum_pre_defined_report_time_aggr_allowed?: number;
  alert_management?: boolean;
  user_management?: boolean;
  thing_management?: boolean;
  thing_addition?: boolean;
  thing_configuration?: boolean;
  notification?: boolean;
  thing_device_config?: boolean;
  remote_control?: boolean;
  remote_lock?: boolean;
  /** Spelled so. Only the number 0 gives new users every thing. */
  resorce_alocation?: number | boolean;
  pre_defined_role_type_ids?: number[];
}

/** What the platform says about a signed-in user and the customer being looked at. */
export interface UserAccess extends ReplyState {
  application_id?: number;
  application_name?: string;
  client_id?: number;
  client_name?: string;
  vendor_id?: number;
  vendor_name?: string;
  logged_in_user?: number;
  logged_in_user_name?: string;
  logged_in_user_email?: string;
  /** Equal to client_id for an end customer looking at the own things. */
  logged_in_user_client_id?: number;
  logged_in_user_role_type?: number;
  /** "*" grants everything. */
  access_list?: AccessKey[] | "*";
  features?: AccessKey[];
  plan_details?: PlanDetails;
  /** 1 when the plan is trimmed by the features. */
  plan_customizable?: number;
  template_id?: number;
  customer_type?: number[];
  is_white_label?: boolean;
  customizations?: { favicon?: string; portal_name?: string };
  client_logo?: string;
  vendor_logo?: string;
  user_preferences?: UserPreferences;
}
