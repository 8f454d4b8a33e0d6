import { hasViewAccess, type AccessKey, type UserAccess, type UserPreferences } from "@/data/access";
import type { Account } from "./accounts";
import { customerOf, customersSeenBy, type DemoCustomer } from "./customers";
import { refused } from "./serve";
import { rightsOf } from "./users";

export const may = (user: Account, right: AccessKey) => hasViewAccess(rightsOf(user), [right]);

const preferences = new Map<string, UserPreferences>();
const preferencesKey = (user: number | string, client: number | string) => `${user} ${client}`;

export function savePreferences(user: number | string, client: number | string, changes: UserPreferences) {
  const key = preferencesKey(user, client);
  preferences.set(key, { ...preferences.get(key), ...changes });
}

/** The columns of reports are chosen for all users of a client. */
const reportConfigurations = new Map<number, UserPreferences["reports"]>();

export function saveReportConfigurations(client_id: number, reports: UserPreferences["reports"]) {
  reportConfigurations.set(client_id, { ...reportConfigurations.get(client_id), ...reports });
}

/** The customer that an account asks about, when it is its own or one that it serves. */
export function customerFor(user: Account, client_id: number | string): DemoCustomer | undefined {
  const customer = customerOf(client_id);
  return customer && customersSeenBy(user.client_id).includes(customer) ? customer : undefined;
}

export function accessRecordOf(user: Account, client_id: number | string): UserAccess {
  const customer = customerFor(user, client_id);
  if (!customer) return refused;
  const vendor = customerOf(customer.vendor_id);
  return {
    status: "success",
    application_id: customer.application_id,
    application_name: applicationNames[customer.application_id],
    client_id: customer.id,
    client_name: customer.name,
    vendor_id: customer.vendor_id,
    vendor_name: vendor?.name,
    logged_in_user: user.id,
    logged_in_user_name: user.name,
    logged_in_user_email: user.email,
    logged_in_user_client_id: user.client_id,
    logged_in_user_role_type: user.role_type,
    access_list: rightsOf(user),
    features: customer.features,
    ...(customer.plan ? { plan_details: structuredClone(customer.plan) } : {}),
    plan_customizable: 1,
    template_id: customer.template_id,
    customer_type: customer.customer_type,
    is_white_label: customer.is_white_label ?? false,
    customizations: {},
    client_logo: customer.client_logo ?? "",
    vendor_logo: "",
    user_preferences: {
      timezone: customer.timezone,
      time_format: customer.time_format ?? "24_hr",
      language: "en",
      unit: "°C",
      ...preferences.get(preferencesKey(user.id, customer.id)),
      reports: reportConfigurations.get(customer.id),
    },
  };
}

export const applicationNames: Record<number, string> = {
  1: "Pollution Monitoring",
  4: "Energy Monitoring",
  6: "Environment Monitoring",
  12: "Kelvra X",
  16: "DG Monitoring",
  17: "IoT Platform",
  18: "Cold Storage Monitoring",
  19: "Flood Monitoring",
  20: "Temperature Monitoring",
};

export const applications = Object.entries(applicationNames).map(([id, name]) => ({ id: Number(id), name }));
