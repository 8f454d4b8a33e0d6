import type { ParameterDetail, ThingCategory } from "./categories";
import type { Application } from "./customers";
import type { FormDescription, FormSection } from "./forms";
import type { Thing } from "./things";

/** A thing with all that its configuration pages need. */
export interface ThingInfo extends Omit<Thing, "status"> {
  configurations?: Record<string, unknown>[];
  thing_templates?: { thing_template?: unknown; machine_info_template?: unknown };
  parameter_details?: ParameterDetail[];
  thing_details_icon?: string;
  rented_to?: number | string;
  /** Spelled so by the platform. */
  first_data_recieved?: number;
}

/** What the add and configure pages send: the details of a thing with its device configurations. */
export type ThingRecord = Partial<Omit<ThingInfo, "id">> & Record<string, unknown>;

export interface ApplicationThingCategories {
  things_categories: ThingCategory[];
  applications: (Application & { slug?: string; categories?: number[]; is_available_for_rent?: boolean })[];
  thing_category_templates: unknown;
}

export interface ThingCategoryDetails {
  sections?: FormSection[];
  v2?: FormDescription;
  mandatory?: FormDescription;
  basic?: FormDescription;
  advanced?: FormDescription;
  remote_control?: FormDescription;
}

export interface ThingTemplate {
  id: number;
  name: string;
  /** An object, or its JSON text. */
  data?: unknown;
}

/** Template of a device's configuration; its key names kind, make and model, joined by "_". */
export interface SystemTemplate {
  id: number;
  name: string;
  template_key?: string;
}

export interface SystemTemplateDetails {
  system_config?: Record<string, unknown>;
  hardware_interface?: Record<string, unknown>;
  protocol_config?: Record<string, unknown>;
  param_config?: { general?: { destination_key: string }[]; fault?: { destination_key: string }[] };
  param_values?: Record<string, Record<string, unknown>>;
  param_setting?: Record<string, unknown>;
  param_settings?: Record<string, unknown>;
  priority?: unknown;
  is_fuel_sensor?: boolean;
  fuel_sensor_type?: string;
}

export interface ProtocolForms {
  protocol_config?: FormDescription;
  general_config_heading?: FormDescription;
  general_config?: FormDescription;
  fault_config_heading?: FormDescription;
  fault_config?: FormDescription;
}
