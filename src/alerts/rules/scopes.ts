import { ApplicationCode, CustomerSpecificIds, isAdminOrManager } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { AlertRule, AlertRuleChangeSet, RuleData, RuleStatusChange, Thing } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { hasTag, isStation, offeredRules } from "../records/rules";
import { alertRuleServices as services } from "../services";
import type { AlertPageProps } from "../settings/page-props";

/** Whose rules a list shows, and how they are changed. Every request rejects unless it was done. */
export interface RuleScope {
  /** Another one is another list. */
  key: string;
  load(): Promise<AlertRule[]>;
  setStatus(changes: RuleStatusChange[]): Promise<unknown>;
  saveData(rule_id: number, data: RuleData): Promise<unknown>;
  reset(ids: number[]): Promise<unknown>;
  mayEdit: boolean;
  isLocked(rule: AlertRule): boolean;
  /** Only a thing has a maintenance chain, and only a station pairs of limits. */
  thing?: {
    id: number;
    name: string;
    isStation: boolean;
    saveChanges(changes: AlertRuleChangeSet): Promise<{ message?: string }>;
  };
}

export type Viewer = Pick<
  AlertPageProps,
  "application_id" | "client_id" | "vendor_id" | "logged_in_user_role_type"
>;

export const loadThingRules = async (page: Viewer, of: ClientApplication, { id, category }: Thing) =>
  offeredRules(listOf((await services.fetchThingRules(of, id)).alert_rules), page.application_id, category);

/** Whom a rented thing belongs to, where somebody else than its partner sees it. */
export function partnerOf({ vendor_id }: Viewer, { is_rental }: Thing): number | undefined {
  const isPartners = Number(is_rental) && Number(vendor_id) !== CustomerSpecificIds.platformOwnerClient;
  return isPartners ? vendor_id || undefined : undefined;
}

export function thingScope(page: Viewer, of: ClientApplication, thing: Thing): RuleScope {
  const { id, name, category } = thing;
  // The values of a rented thing are its partner's.
  const valuesOf = { ...of, client_id: partnerOf(page, thing) ?? of.client_id };
  // A plant doesn't set the danger limits of the station that watches it.
  const locksDanger =
    isStation(category) && Number(page.application_id) === ApplicationCode.generatorMonitoring;
  return {
    key: `${of.client_id} ${of.application_id} ${id}`,
    load: () => loadThingRules(page, of, thing),
    setStatus: (changes) => services.setThingRulesStatus(of, id, changes),
    saveData: (rule_id, data) => services.saveThingRuleData(valuesOf, id, rule_id, data),
    reset: (ids) => services.resetThingRules(of, id, ids),
    mayEdit: true,
    isLocked: (rule) => locksDanger && hasTag(rule, "Danger"),
    thing: {
      id,
      name,
      isStation: isStation(category),
      saveChanges: (changes) => services.saveThingRuleChanges(of, id, changes),
    },
  };
}

export const mayEditTemplates = (page: Viewer) => isAdminOrManager(page);

export function categoryScope(page: Viewer, client_id: number, category_id: number): RuleScope {
  const of = { client_id, application_id: ApplicationCode.iotPlatform };
  const mayEdit = mayEditTemplates(page);
  return {
    key: `${client_id} ${category_id}`,
    load: async () => listOf((await services.fetchCategoryRules(of, category_id)).alert_rules),
    setStatus: (changes) => services.setCategoryRulesStatus(of, category_id, changes),
    saveData: (rule_id, data) => services.saveCategoryRuleData(of, category_id, rule_id, data),
    reset: (ids) => services.resetCategoryRules(of, category_id, ids),
    mayEdit,
    isLocked: () => !mayEdit,
  };
}
