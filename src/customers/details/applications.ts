import { ApplicationCode, CustomerSpecificIds } from "@/data/access";
import { listOf } from "@/data/lenient";
import { addressOf } from "@/data/page-paths";
import type { CatalogueApplication, Customer, CustomerApplication, CustomerInfo } from "@/data/records";
import { settings } from "@/data/settings";
import { readCookie } from "@/data/socket/cookie";
import { defaultPlans, featureGroupsOf, fixedFeatureNames } from "../editor/catalogue";
import { featureNamesIn } from "../editor/features";

/** The plans of this partner and of its customers are shown without their features. */
export const QUIET_PARTNER = CustomerSpecificIds.variantVendor;

/** A card's application. One of the older web application may have only a name. */
export type Subscribed = Partial<CustomerApplication> & { id: number };

export const subscribedOf = (application_ids: readonly number[], info: CustomerInfo): Subscribed[] =>
  application_ids.flatMap((id): Subscribed[] => {
    const entry = listOf(info.application_details).find(
      ({ application_id }) => Number(application_id) === id,
    );
    if (entry) return [{ ...entry, id }];
    return id === ApplicationCode.pollutionMonitoring
      ? [{ id, application_name: "Pollution Monitoring" }]
      : [];
  });

/** It holds the session's id: it is made when it is opened, and stands nowhere in the page. */
export function pollutionAddressOf({ id, slug }: Customer) {
  const dashboard = `${settings.OLDER_WEB_APP_URL}/enterprise/${encodeURIComponent(slug || "tarn-well")}/pollution-monitoring/dashboard`;
  return `${settings.ACCOUNT_SERVICE_SIGN_IN_URL}?session_id=${readCookie("PHPSESSID")}&industry_id=${id}&rd=${dashboard}`;
}

/** Empty for an application without a web application. */
export function accessPathOf({ id, application_name = "" }: Subscribed, customer_id: number) {
  if (id === ApplicationCode.temperatureMonitoring) return "";
  if (id === ApplicationCode.floodMonitoring) return settings.FLOOD_WEB_APP_URL;
  return addressOf(application_name, customer_id);
}

export const hasFixedFeatures = (plan_id?: number) => [1, 2].includes(Number(plan_id));

export function featureNamesOf({ plan_id, features_list }: Subscribed, application?: CatalogueApplication) {
  if (hasFixedFeatures(plan_id)) return fixedFeatureNames(Number(plan_id));
  return featureNamesIn(application ? featureGroupsOf(application) : [], listOf(features_list));
}

export function addOnsOf({ id, alert_delivery_media: media }: Subscribed, hasFuelDelivery: boolean) {
  if (!Array.isArray(media)) return [];
  const addOns = {
    SMS: media.includes("sms"),
    Whatsapp: media.includes("whatsapp"),
    "Automated Fuel Delivery": hasFuelDelivery && id !== ApplicationCode.pollutionMonitoring,
  };
  return Object.entries(addOns).flatMap(([name, isOn]) => (isOn ? [name] : []));
}

export const planOf = (application: CatalogueApplication | undefined, id: number, plan_id?: number) =>
  (application?.plans ?? defaultPlans[id])?.find((plan) => Number(plan.plan_id) === Number(plan_id));

export function assetTypesText(
  allowed: CustomerInfo["allowed_thing_categories"],
  types: readonly { id: number; name: string }[],
) {
  if (allowed === "*") return "All Assets";
  if (!allowed?.length || types.length === 0) return "-";
  return types
    .filter(({ id }) => allowed.map(Number).includes(id))
    .map(({ name }) => name)
    .join(", ");
}
