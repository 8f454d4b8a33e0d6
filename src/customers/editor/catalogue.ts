import { type AccessKey, ApplicationCode } from "@/data/access";
import type { ApplicationPlan, CatalogueApplication } from "@/data/records";

/** The plan that a new customer or partner of the platform owner starts with, and the only one for rentals. */
export const ADVANCE_PLAN = 2;

const basicFeatures: AccessKey[] = ["AccessData:Dashboard", "UserManagement:UserManagement"];
const furtherFeatures: AccessKey[] = [...basicFeatures, "ThingManagement:ThingManagement"];

const plansOf = (ids: Record<string, number>, preferred?: string): ApplicationPlan[] =>
  Object.entries(ids).map(([plan_name, plan_id], place) => ({
    plan_id,
    plan_name,
    plan_order: place + 1,
    plan_description: plan_name === "Basic" ? basicFeatures : furtherFeatures,
    is_preferred: plan_name === preferred ? 1 : 0,
  }));

/** For applications that come without any word about plans. */
export const defaultPlans: Partial<Record<number, ApplicationPlan[]>> = {
  [ApplicationCode.generatorMonitoring]: plansOf({ Basic: 1, Advance: 2, Premium: 3 }, "Basic"),
  [ApplicationCode.pollutionMonitoring]: plansOf({
    Basic: 3,
    Advance: 2,
    Premium: 1,
    "Premium Plus": 5,
    Enterprise: 4,
  }),
};

/** What a partner is shown of a plan that the platform owner has tailored to one of its customers. */
export const enterprisePlan: ApplicationPlan = {
  plan_id: 17,
  plan_name: "Enterprise",
  plan_order: 3,
  plan_description:
    "Basic Plan + Panel View, Fuel Consumption analysis, Reports(Custom Reports), Remote Control & Remote Lock",
  is_preferred: 0,
  is_disabled: true,
};

/** "UserManagement:UserManagement" reads "User Management". */
const spelledOut = (key: AccessKey) =>
  key.replace(/^.*:/, "").replace(/(?<lower>[a-z])(?=[A-Z])/g, "$<lower> ");

export const fixedFeatureNames = (plan_id: number) =>
  (plan_id === 1 ? basicFeatures : furtherFeatures).map(spelledOut);

export const planWords = ({ plan_description = "" }: ApplicationPlan) =>
  Array.isArray(plan_description) ? plan_description.map(spelledOut).join(", ") : plan_description;

export const featureGroupsOf = (application: CatalogueApplication) =>
  application.features?.feature_groups ?? [];
