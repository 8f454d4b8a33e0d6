import {
  ApplicationCode,
  hasRemoteAccess,
  hasRemoteLockAccess,
  hasViewAccess,
  TemplateId,
  withDefaultPlan,
  type PageProps,
  type UserAccess,
} from "./access";
import { getCustomerApplicationDetails } from "./endpoints/session";
import type { HubProps } from "./page-paths";
import type { Customer } from "./records";
import type { Unread } from "./requests/endpoint";
import { unread } from "./requests/send";
import { phoneZone } from "./time";

/** The customer that a partner looks at. */
export type ShownCustomer = Pick<Customer, "id" | "applications">;

const hasAirQuality = ({ applications }: ShownCustomer) =>
  applications?.includes(ApplicationCode.environmentMonitoring) ?? false;

/** What the signed-in partner may see and do at one of its customers. */
export function getCustomerAccess(customer: ShownCustomer): Promise<Unread<UserAccess>> {
  const application = hasAirQuality(customer) ? "environment-monitoring" : "dg-monitoring";
  const ids = { client_id: customer.id, application_slug: application };
  return getCustomerApplicationDetails(ids).then(unread(withDefaultPlan));
}

/**
 * The props of a page that shows a customer to a partner: rights, plan and names are the customer's, and so is the
 * zone in which times are read meanwhile. The other preferences stay those of the person who looks.
 */
export function propsOnBehalf(
  partner: PageProps,
  customer: ShownCustomer,
  access: UserAccess,
): PageProps & HubProps {
  const { access_list, features = [], plan_details } = access;
  return {
    ...partner,
    user_preferences: {
      ...partner.user_preferences,
      timezone: access.user_preferences?.timezone || phoneZone,
    },
    dg_in_iot_mode: true,
    host_app_name: partner.app_name,
    iotViewsVendorId: partner.client_id,
    ownPlace: { client_id: partner.client_id, application_id: partner.application_id },
    parent_timezone: partner.user_preferences.timezone,
    client_id: customer.id,
    client_name: access.client_name,
    application_id: hasAirQuality(customer)
      ? ApplicationCode.environmentMonitoring
      : Number(access.application_id),
    application_name: access.application_name,
    app_name: access.application_name ?? "",
    vendor_id: access.vendor_id,
    vendor_name: access.vendor_name,
    vendor_logo: access.vendor_logo,
    is_white_label: access.is_white_label,
    template_id: access.template_id,
    plan_description: Number(access.template_id) === TemplateId.variant ? undefined : plan_details,
    enabled_features: features,
    getViewAccess: (keys) => hasViewAccess(access_list, keys),
    getRemoteAccess: () => hasRemoteAccess(plan_details, features),
    getRemoteLockAccess: () => hasRemoteLockAccess(plan_details, features),
    user_id: access.logged_in_user,
    user_name: access.logged_in_user_name || "User",
    logged_in_user_client_id: access.logged_in_user_client_id,
    logged_in_user_role_type: access.logged_in_user_role_type,
    // What the root found out about the partner's own things.
    thing_list: undefined,
    get_app: undefined,
    checkCustomerTankora: false,
    bannerToBeShown: false,
  };
}
