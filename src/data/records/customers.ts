import type { AccessKey, PlanDetails } from "./access";
import type { Reply } from "../requests/endpoint";
import type { DocumentPictures } from "./session";

export interface Application {
  id: number;
  name: string;
}

export interface CustomerAddress {
  country?: string;
  state?: string;
  city?: string;
  address?: string;
  pin_code?: string | number;
}

export interface Customer {
  id: number;
  name: string;
  /** 1 for a partner that has customers of its own. */
  is_vendor?: number;
  /** "inactive" and "archived"; anything else is active. */
  status?: string;
  vendor_id?: number;
  vendor_name?: string;
  applications?: number[];
  access_applications?: number[];
  customer_type?: number[];
  territory_id?: number;
  slug?: string;
  client_logo?: string;
  address_corp?: CustomerAddress;
  address_site?: CustomerAddress;
  device_count?: number;
  unused_device_count?: number;
  thing_count?: number;
  user_count?: number;
  active_order_count?: number;
  account_type?: string;
  mobile_no?: string;
  client_time_zone?: string;
  scale?: string;
  rating?: number;
  zoho_id?: string | number;
  /** 0 for a customer in no group. */
  customer_group_id?: number;
  date_added_at?: number;
  /** Ids of the platform owner's users. */
  sales_owner_users?: number[];
  customer_success_users?: number[];
}
export type CustomersReply = Reply<{
  customers: Customer[];
  applications: Application[];
  customer_groups: { id: number; name: string }[];
  vendors: { id: number; name?: string }[];
}>;

/** What a partner may sell of one application. */
export interface ResoldApplication {
  plan_ids?: number[];
  template_ids?: number[];
  /** Absent for all categories. */
  thing_category_ids?: number[];
}

/** One application of a customer. */
export interface CustomerApplication {
  application_id: number;
  application_name?: string;
  template_id?: number;
  plan_id?: number;
  plan_customizable?: boolean | number;
  plan_details?: PlanDetails;
  features_list?: AccessKey[];
  max_users?: number | null;
  alert_delivery_media?: string[];
  role_details?: { role_id: number; role_name: string }[];
  /** Partners only: by the id of the application that they sell. */
  applications?: Record<string, ResoldApplication>;
}

export interface CustomerContact {
  contact_id: number;
  first_name?: string;
  last_name?: string;
  application_subscribed?: number[];
  is_primary_user?: boolean | number;
  is_user?: boolean | number;
  email?: string;
  mobile_no?: string | string[];
  aadhar?: DocumentPictures;
  driving_licence?: DocumentPictures;
}

/** The device limit of a sandbox, and what the pollution control boards know a customer by. */
export interface ClientPreferences {
  max_device_count?: number;
  cpcb_category?: string;
  cpcb_category_specific_email?: string;
  cpcb_code?: string;
  /** 1 yes, 0 no. */
  cpcb_industry_in_ganga_basin?: number;
  cto_file_url?: string;
  cpcb_user_id?: string;
  cpcb_password?: string;
  spcb_user_id?: string;
  spcb_password?: string;
  spcb_user_long_id?: string;
  spcb_org_name?: string;
}

/** Who brings a customer's fuel, and where orders go. */
export interface FuelSupplier {
  id?: number;
  email?: string;
  mobile_no?: string;
}

export type CustomerInfo = Reply<{
  customer_name: string;
  account_type: string;
  application_details: CustomerApplication[];
  contact_details: CustomerContact[];
  client_preferences: ClientPreferences;
  client_logo: string;
  client_currency: string;
  client_time_zone: string;
  client_time_format: string;
  customer_type: number[];
  vendor_type: string;
  address_corp: CustomerAddress;
  address_site: CustomerAddress;
  fuel_delivery: FuelSupplier[];
  /** Categories that a partner may use. */
  allowed_thing_categories: number[] | "*";
  hide_end_customers: boolean | number;
  rating: number;
  zoho_id: string | number;
}>;
