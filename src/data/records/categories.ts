/** An entry of a category's catalogue of parameters. */
export interface ParameterDetail {
  key: string;
  name?: string;
  unit?: string;
  default_unit?: string;
  type?: string;
  data_type?: string;
  source?: string;
  source_key?: string;
  destination_key?: string;
  derived_from?: string | string[];
  allowed_visualizations?: string[];
  /** Position in lists; 0 or absent for none. */
  order?: number;
}

export interface RealTimeParameter {
  key: string;
  visualization?: string;
  /** Parts of the scale that have a colour. */
  ranges?: { color: string; ranges: [from: number, upto: number] }[];
  min_value?: number;
  max_value?: number;
  type?: string;
  phase_values?: string[];
  [setting: string]: unknown;
}

/** Addresses of the pins of a category, by the state of a thing. */
export type MapIcons = Partial<Record<"online" | "switch_off" | "offline", string>>;

/** What a category says about each kind of page; a missing or false entry has no such page. */
export interface CategoryPages {
  map?: boolean | { map_icons?: MapIcons; status_options?: string[]; [setting: string]: unknown };
  real_time?: false | RealTimeParameter[];
  panel?:
    | false
    | { real_time_parameters?: { key: string }[]; summary_value?: unknown; [setting: string]: unknown };
  detailed_view?:
    | false
    | {
        /** Keys of the parameters that have graphs; without a list, all have. */
        parameter_trend?: { parameters?: string[] };
        [setting: string]: unknown;
      };
  assetDashboard?: false | { pgBtn?: unknown; [setting: string]: unknown };
  site_dashboard?: unknown;
}

export interface ThingCategory {
  id: number;
  name: string;
  /** 0 for a top-level category. */
  parent_id?: number;
  status_options?: string[];
  pages?: CategoryPages;
  parameter_details?: ParameterDetail[];
  param_configs?: unknown[];
  agg_intervals?: number[];
  machine_info?: { key: string; label: string }[];
  threshold?: boolean;
  is_data_availability?: boolean;
  is_thing_details?: boolean;
  no_location?: boolean;
  is_available_for_rent?: boolean | number;
  no_status?: boolean;
  no_list?: boolean;
  show_switch?: boolean;
  show_lock?: boolean;
}
