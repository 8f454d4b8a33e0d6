import type { ParameterDetail, ThingCategory } from "./categories";
import type { Application } from "./customers";
import type { FormDescription, FormSection } from "./forms";
import type { Thing } from "./things";

/** Values by the names of their form fields. */
export type Fields = Record<string, unknown>;

/** A parameter as a configuration holds it: its catalogue entry with how it is read and treated. */
export interface ParameterEntry extends Partial<ParameterDetail> {
  destination_key: string;
  /** Absent counts as active. */
  is_active?: number | boolean;
  [valueOrSetting: string]: unknown;
}

/** One way of reading a device: template, interval, interface and protocol in one flat record. */
export interface SystemRecord {
  /** "custom", or the id of a system template. Older records say `template`. */
  template_id?: string | number;
  template?: string | number;
  system_id?: string | number;
  priority?: number | string;
  fuel_sensor_name?: string | number;
  [field: string]: unknown;
}

/** Some pages write one for each system, with a record; others one for each device, with a list or nothing. */
export interface SystemConfiguration {
  source_id: number | string;
  source_type?: string;
  parameters?: ParameterEntry[];
  system_details?: SystemRecord | SystemRecord[] | null;
  [field: string]: unknown;
}

/** A thing with all that its configuration pages need. */
export interface ThingInfo extends Omit<Thing, "status"> {
  configurations?: SystemConfiguration[];
  thing_templates?: { thing_template?: unknown; machine_info_template?: unknown };
  parameter_details?: ParameterDetail[];
  thing_details_icon?: string;
  rented_to?: number | string;
  /** Spelled so by the platform. */
  first_data_recieved?: number;
}

/** What the add and configure pages send: the details of a thing with its device configurations. */
export interface ThingRecord extends Pick<
  Partial<ThingInfo>,
  "name" | "category" | "configurations" | "thing_details" | "thing_templates"
> {
  [field: string]: unknown;
}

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

/** The `data` of a thing template. That of a machine-info template is a flat record of attributes. */
export interface ThingTemplateData {
  parameters?: { general?: string[]; fault?: string[] };
  system_details?: SystemRecord | SystemRecord[];
  /** 0 for none; then `machine_info` counts. */
  machine_info_template?: number | string;
  machine_info?: Fields;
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
  /** The keys of each map are the parameters that the template reads. */
  param_values?: { general?: Record<string, Fields>; fault?: Record<string, Fields> };
  param_setting?: Record<string, unknown>;
  param_settings?: Record<string, Fields>;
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
