import type { AccessKey } from "./access";
import type {
  Application,
  ClientPreferences,
  CustomerAddress,
  FuelSupplier,
  ResoldApplication,
} from "./customers";
import type { DocumentPictures, DocumentReview } from "./session";

/** A plan that an application is sold with. */
export interface ApplicationPlan {
  plan_id: number;
  plan_name: string;
  /** A text; the plans that are built in list the keys of their features instead. */
  plan_description?: string | AccessKey[];
  plan_order?: number;
  is_preferred?: number;
  is_customizable?: boolean;
  is_disabled?: boolean;
}

export interface FeatureGroup {
  group_name: string;
  group_type?: "general" | "additional";
  is_optional?: number;
  is_selected?: number;
  feature_list: {
    feature_key: AccessKey;
    feature_name: string;
    is_optional?: number;
    is_selected?: number;
  }[];
}

export interface CatalogueApplication extends Application {
  plans?: ApplicationPlan[];
  features?: { feature_groups?: FeatureGroup[] };
  categories?: number[];
}

/** What customers can be given: applications, their plans and features, and sets of pages. */
export interface ApplicationCatalogue {
  applications: CatalogueApplication[];
  templates: {
    id: number;
    application_id: number;
    name: string;
    description?: string;
    screenshots?: string[];
  }[];
}

/** Assignment of one application to a customer. */
export interface ApplicationAssignment {
  application_id: number;
  template_id?: number;
  plan_id?: number;
  feature_list?: AccessKey[];
  /** Null for no limit. */
  max_users?: number | null;
  applications?: Record<string, ResoldApplication> | [];
  alert_delivery_media?: string[];
}

/** What adding and editing a customer send; the platform owner's accounts carry more. */
export interface CustomerRecord {
  vendor_id?: number;
  zoho_id?: string | number;
  customer_name?: string;
  client_logo?: string;
  address_corp?: CustomerAddress;
  address_site?: CustomerAddress;
  mobile_no?: string;
  category?: string;
  rating?: number;
  customer_type?: number[];
  territory_id?: number | null;
  application_details?: ApplicationAssignment[];
  fuel_delivery?: FuelSupplier[];
  hide_end_customers?: boolean | number;
  update_end_customers?: boolean;
  client_currency?: string;
  client_time_zone?: string;
  client_time_format?: string;
  client_preferences?: ClientPreferences;
  account_type?: string;
  customer_success_users?: number[];
  sales_owner_users?: number[];
  max_device_count?: number;
}

/** Review of the identity documents of a customer's user. */
export interface DocumentsReview {
  aadhar?: DocumentPictures;
  aadhar_verified?: DocumentReview;
  driving_licence?: DocumentPictures;
  dl_verified?: DocumentReview;
  document_remarks?: string;
}

/** All texts are formatted by the accounting service. */
export interface Invoice {
  number: string;
  date?: string;
  due_date?: string;
  status?: string;
  status_color?: string;
  amount?: string;
  due?: string;
  /** Path on the web host. */
  pdf_link?: string;
}

export interface ChangeLogEntry {
  /** Parts between "{{" and "}}" are stressed. */
  display_message?: string;
  req_timestamp?: number;
  activity?: string;
}

export interface PlatformDashboardData {
  active_thing_count: number;
  online_thing_count: number;
  active_device_count: number;
  online_device_count: number;
  client_count: number;
  active_user_count: number;
  things_array: {
    id: number;
    name: string;
    lat?: number;
    long?: number;
    status_code?: number;
    application_id?: number;
    client_id?: number;
  }[];
  apps_array: (Application & { slug?: string })[];
  thing_type_array: { id: number; name: string }[];
  device_type_array: { id: number; name: string }[];
  client_array: { id: number; name: string }[];
  vendor_array: { id: number; name: string }[];
}

/** What the platform shows of itself to anybody. */
export interface PlatformStatistics {
  machines_connected: number;
  /** Seconds. */
  operational_monitored: number;
  triggers: number;
  /** Seconds. */
  operational_reduced: number;
  /** Numbers of things, by the two-letter code of their country. */
  things_location_data: Record<string, number>;
}

export interface MonthlyDataCount {
  monthly_data_count: { timestamp: number; thing_count: number; devices_count: number }[];
  /** The client's time zone; may be empty. */
  clep_timezone: string;
}
