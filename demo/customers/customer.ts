import type { AccessKey, PlanDetails, UserPreferences } from "@/data/access";
import type { ApplicationAssignment, ClientPreferences, CustomerAddress, FuelSupplier } from "@/data/records";

/** What sets a generator apart from the usual ones. */
export type Oddity = "no_fuel_sensor" | "mechanical_with_sensor" | "unrated" | "psi" | "never_reported";

/** A customer or partner of the demo platform and what it owns. */
export interface DemoCustomer {
  id: number;
  name: string;
  /** The partner that serves this customer; the platform owner serves the partners. */
  vendor_id: number;
  is_vendor: boolean;
  application_id: number;
  template_id: number;
  customer_type: number[];
  features: AccessKey[];
  plan?: PlanDetails;
  is_white_label?: boolean;
  /** The platform owner lists accounts for trials and for development apart. */
  account_type: "production" | "sandbox" | "development";
  status: "active" | "inactive" | "archived";
  /** Unix seconds. */
  date_added_at: number;
  /** One of `customerGroups`. */
  group_id?: number;
  /** Users of the platform owner. */
  sales_owner_users?: number[];
  customer_success_users?: number[];
  zoho_id?: string | number;
  rating?: number;
  client_logo?: string;
  mobile_no?: string;
  address_corp?: CustomerAddress;
  address_site?: CustomerAddress;
  time_format?: UserPreferences["time_format"];
  currency?: string;
  client_preferences?: ClientPreferences;
  fuel_delivery?: FuelSupplier[];
  hide_end_customers?: boolean;
  /** As they were last saved. Before the first save `assignmentsOf` makes them, with the help of the next two. */
  applications?: ApplicationAssignment[];
  further_applications?: number[];
  first_terms?: Partial<ApplicationAssignment>;
  /** Nobody works there yet. */
  has_no_contacts?: boolean;
  /** The channels through which its alerts are sent. */
  alert_media: string[];
  /** A work order is raised when one of its tanks runs low. */
  has_fuel_delivery?: boolean;
  /** How many things of each category the customer owns. */
  owns: Partial<Record<number, number>>;
  /** Of its first generators, in their order. */
  oddities?: Oddity[];
  /** Where its things stand: the world spreads them around this place. */
  around: { latitude: number; longitude: number; city: string };
  timezone: string;
}
