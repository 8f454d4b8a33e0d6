import { isEqual, union } from "es-toolkit";
import { ApplicationCode, CustomerSpecificIds, defaultDgPlanDescription, TemplateId } from "@/data/access";
import type { ApplicationAssignment, ApplicationCatalogue, ResoldApplication } from "@/data/records";
import { customersSeenBy, type DemoCustomer, leanPlan } from "../customers";
import { ADVANCE, BASIC, catalogue, ENTERPRISE, featuresOfPlan } from "./applications";

const standardPlansOf = (id: number) =>
  (catalogue.applications.find((application) => application.id === id)?.plans ?? [])
    .map(({ plan_id }) => plan_id)
    .filter((plan_id) => plan_id !== ENTERPRISE);

const firstTemplateOf = (id: number) => catalogue.templates.find((one) => one.application_id === id)?.id ?? 0;

/** A partner of the first day sells generator monitoring, and whatever its customers use. */
function firstResoldOf(partner: DemoCustomer): Record<string, ResoldApplication> {
  const used = customersSeenBy(partner.id).flatMap((one) => (one.is_vendor ? [] : applicationIdsOf(one)));
  const entries = union([16], used).map((id) => {
    const plan_ids = isEqual(partner.customer_type, [4]) ? [ADVANCE] : standardPlansOf(id);
    const isVariant =
      id === ApplicationCode.generatorMonitoring && partner.id === CustomerSpecificIds.variantVendor;
    return [id, { plan_ids, template_ids: [isVariant ? TemplateId.variant : firstTemplateOf(id)] }];
  });
  return Object.fromEntries(entries);
}

export const applicationIdsOf = ({ applications, application_id, further_applications = [] }: DemoCustomer) =>
  applications?.map((entry) => entry.application_id) ?? [application_id, ...further_applications];

/** As they were last saved; until then they follow from what the customer has. */
export function assignmentsOf(customer: DemoCustomer): ApplicationAssignment[] {
  if (customer.applications) return customer.applications;
  const isBasic = (id: number) => customer.plan === leanPlan || !standardPlansOf(id).includes(ADVANCE);
  return applicationIdsOf(customer).map((id) => ({
    application_id: id,
    template_id: id === customer.application_id ? customer.template_id : firstTemplateOf(id),
    plan_id: customer.is_vendor ? 0 : isBasic(id) ? BASIC : ADVANCE,
    feature_list: customer.features,
    max_users: customer.vendor_id === CustomerSpecificIds.plainDevicesClient ? 10 : null,
    alert_delivery_media: customer.alert_media,
    applications: id === 17 ? firstResoldOf(customer) : [],
    ...(id === customer.application_id && customer.first_terms),
  }));
}

export function resoldBy(partner: DemoCustomer): Record<string, ResoldApplication> {
  const resold = assignmentsOf(partner).find(({ application_id }) => application_id === 17)?.applications;
  return Array.isArray(resold) ? {} : (resold ?? {});
}

/** A partner sees only what it may sell. */
export function catalogueOf(seller: DemoCustomer): ApplicationCatalogue {
  if (seller.id === 1) return catalogue;
  const resold = resoldBy(seller);
  return {
    applications: catalogue.applications
      .filter(({ id }) => resold[id])
      .map((one) => ({
        ...one,
        plans: one.plans?.filter(({ plan_id }) => resold[one.id]!.plan_ids?.includes(plan_id)),
      })),
    templates: catalogue.templates.filter(({ id, application_id }) =>
      resold[application_id]?.template_ids?.includes(id),
    ),
  };
}

/** Stores the applications, and with the first of them what a sign-in opens. */
export function assign(
  customer: DemoCustomer,
  sent: ApplicationAssignment[],
  before: ApplicationAssignment[] = [],
) {
  const main = sent.find(({ application_id }) => application_id === customer.application_id) ?? sent[0]!;
  const { application_id, plan_id = 0, feature_list = [] } = main;
  const former = before.find((entry) => entry.application_id === application_id);
  const isSamePlan = former?.plan_id === plan_id;
  customer.applications = sent;
  customer.application_id = application_id;
  customer.template_id = main.template_id ?? 0;
  customer.alert_media = main.alert_delivery_media ?? [];
  if (!isSamePlan || !isEqual(former.feature_list, feature_list)) {
    customer.features = union(feature_list, featuresOfPlan[plan_id] ?? []);
  }
  if (isSamePlan) return;
  customer.plan = application_id === 17 ? undefined : plan_id === BASIC ? leanPlan : defaultDgPlanDescription;
}
