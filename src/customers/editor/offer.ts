import { type AccessKey, ApplicationCode, CustomerSpecificIds, TemplateId } from "@/data/access";
import { onlyOf } from "@/data/only";
import type {
  Application,
  ApplicationCatalogue,
  ApplicationPlan,
  CatalogueApplication,
  CustomerApplication,
  FeatureGroup,
} from "@/data/records";
import { defaultPlans, enterprisePlan, featureGroupsOf } from "./catalogue";
import { isRental, onlyRental } from "./customer-types";
import { featureKeysOf, iotPlatformEnterpriseFeatures, vendor1140Features } from "./features";
import type { Partner, Viewer } from "./parties";

export const PLATFORM = ApplicationCode.iotPlatform;
export const GENERATORS = ApplicationCode.generatorMonitoring;
const { variantVendor } = CustomerSpecificIds;

export interface OfferedApplication extends Application {
  plans: ApplicationPlan[];
  groups: FeatureGroup[];
  /** The keys of all its features, those too that this customer isn't offered. */
  known: AccessKey[];
  /** What it comes with when nobody ticks anything. */
  preselected: AccessKey[];
  template_id: number;
}

/** What this viewer can give to a customer of these types and this partner. */
export interface Offer {
  viewer: Viewer;
  partner: Partner;
  types: readonly number[];
  applications: OfferedApplication[];
  /** What the customer has already; absent for a new one. */
  stored?: readonly CustomerApplication[];
}

const rentalGroups = ["Rental", "Alerts", "Inventory Management"];

function fitsTypes(group_name: string, types: readonly number[]) {
  if (onlyRental(types)) return group_name !== "Dashboard";
  return types.length === 0 || isRental(types) || !rentalGroups.includes(group_name);
}

function templateAmong(ids: number[], application_id: number, partner: Partner): number {
  if (application_id !== GENERATORS) return ids[0] ?? (application_id === PLATFORM ? 1 : 0);
  const wanted = partner.id === variantVendor ? TemplateId.variant : TemplateId.generator;
  return ids.includes(wanted) ? wanted : (ids[0] ?? wanted);
}

/** The owner has tailored the customer's generator plan: a partner may see that, but not change it. */
export const isPlanEnterprise = ({ viewer, stored }: Pick<Offer, "viewer" | "stored">) =>
  viewer.side !== "owner" &&
  Boolean(stored?.some((entry) => entry.application_id === GENERATORS && entry.plan_customizable));

export function offerOf(
  catalogue: ApplicationCatalogue,
  viewer: Viewer,
  partner: Partner,
  types: readonly number[],
  stored?: readonly CustomerApplication[],
): Offer {
  // A partner's catalogue comes narrowed; the owner's is narrowed here, for new customers.
  const resold = viewer.side === "owner" && !stored ? partner.resold : undefined;
  const isVariant = (stored ? viewer.client_id : partner.id) === variantVendor;

  function plansOf({ id, plans }: CatalogueApplication) {
    if (stored)
      return id === GENERATORS && isPlanEnterprise({ viewer, stored }) ? [enterprisePlan] : (plans ?? []);
    const all = plans ?? defaultPlans[id] ?? [];
    return resold ? all.filter(({ plan_id }) => resold[id]?.plan_ids?.includes(plan_id)) : all;
  }

  function offered(application: CatalogueApplication): OfferedApplication {
    const { id, name } = application;
    const groups = featureGroupsOf(application).filter(
      ({ group_name }) =>
        !(isVariant && group_name === "Panel View") && (id !== PLATFORM || fitsTypes(group_name, types)),
    );
    const favoured = [
      ...(!stored && isVariant ? vendor1140Features : []),
      ...(!stored && viewer.side === "owner" && id === PLATFORM ? iotPlatformEnterpriseFeatures : []),
    ];
    const template_ids = catalogue.templates
      .filter(({ application_id }) => application_id === id)
      .map((template) => template.id)
      .filter((template_id) => !resold || resold[id]?.template_ids?.includes(template_id));
    return {
      id,
      name,
      plans: plansOf(application),
      groups,
      known: featureKeysOf(featureGroupsOf(application)),
      preselected: featureKeysOf(
        groups,
        (feature) =>
          !feature.is_optional || feature.is_selected === 1 || favoured.includes(feature.feature_key),
      ),
      template_id: templateAmong(template_ids, id, partner),
    };
  }

  const applications = catalogue.applications.filter(({ id }) => !resold || id in resold).map(offered);
  return { viewer, partner, types, applications, stored };
}

export const offeredOf = (offer: Offer, id: number) => offer.applications.find((one) => one.id === id);

export const storedOf = (offer: Offer, id: number) => offer.stored?.find((one) => one.application_id === id);

/** What an end customer can use and a partner can sell. */
export const endApplicationsOf = (offer: Offer) => offer.applications.filter(({ id }) => id !== PLATFORM);

export const isCustomizable = (offer: Offer, id: number, plan_id?: number) =>
  Boolean(offeredOf(offer, id)?.plans.find((plan) => plan.plan_id === plan_id)?.is_customizable);

/** There is nothing to choose, so the customer's details are all that is asked. */
export const isAllSingle = ({ applications }: Offer) => onlyOf(applications)?.plans.length === 1;

/** Only the customers of one partner have a limit that can be seen and changed. */
export const showsMaxUsers = ({ partner }: Offer) => partner.id === CustomerSpecificIds.plainDevicesClient;
