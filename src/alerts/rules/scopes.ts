import { ApplicationCode, CustomerSpecificIds, isAdminOrManager } from "@/data/access";
import { listOf } from "@/data/lenient";
import * as alerts from "@/data/endpoints/alerts";
import type {
  AlertRule,
  AlertRuleChangeSet,
  RuleData,
  RuleStatusChange,
  Thing,
  ThingParameter,
} from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import { hasTag, isStation, offeredRules } from "../records/rules";
import { replyToChange } from "../reply-to-change";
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
  /** Only a thing has a maintenance chain, and limits that are changed in pairs. */
  thing?: {
    id: number;
    name: string;
    isStation: boolean;
    parameters?: ThingParameter[];
    saveChanges(changes: AlertRuleChangeSet): Promise<{ message?: string }>;
  };
}

export type Viewer = Pick<
  AlertPageProps,
  "application_id" | "client_id" | "vendor_id" | "logged_in_user_role_type"
>;

/** A single tag may come as its text alone. */
const rulesIn = ({ alert_rules }: { alert_rules?: AlertRule[] }) =>
  listOf(alert_rules).map((rule) => ({ ...rule, tags: [rule.tags ?? []].flat() }));

export async function loadThingRules(page: Viewer, of: ClientApplication, { id, category }: Thing) {
  const reply = await replyOf(alerts.getThingAlertRules({ ...of, thing_id: id }));
  return offeredRules(rulesIn(reply), page.application_id, category);
}

/** Whom a rented thing belongs to, where somebody else than its partner sees it. */
export function partnerOf({ vendor_id }: Viewer, { is_rental }: Thing): number | undefined {
  const isPartners = Number(is_rental) && Number(vendor_id) !== CustomerSpecificIds.platformOwnerClient;
  return isPartners ? vendor_id || undefined : undefined;
}

export function thingScope(page: Viewer, of: ClientApplication, thing: Thing): RuleScope {
  const { id, name, category, parameters } = thing;
  const ids = { ...of, thing_id: id };
  // The values of a rented thing are its partner's.
  const valuesOf = { ...ids, client_id: partnerOf(page, thing) ?? of.client_id };
  // A plant doesn't set the danger limits of the station that watches it.
  const locksDanger =
    isStation(category) && Number(page.application_id) === ApplicationCode.generatorMonitoring;
  return {
    key: `${of.client_id} ${of.application_id} ${id}`,
    load: () => loadThingRules(page, of, thing),
    setStatus: (alert_rules) =>
      replyToChange(
        alerts.updateAlertRulesStatus({ ...of, entity: "things", entity_id: id }, { alert_rules }),
      ),
    saveData: (rule_id, rule_data) =>
      replyToChange(alerts.updateThingAlertRule({ ...valuesOf, rule_id }, { rule_data })),
    reset: (alert_rules) => replyToChange(alerts.resetAlertRules(ids, { alert_rules })),
    mayEdit: true,
    isLocked: (rule) => locksDanger && hasTag(rule, "Danger"),
    thing: {
      id,
      name,
      isStation: isStation(category),
      parameters,
      saveChanges: (changes) => replyToChange(alerts.addThingAlertRules(ids, changes)),
    },
  };
}

export const loadCategoryRules = async (of: ClientApplication, category_id: number) =>
  rulesIn(await replyOf(alerts.getCategoryAlertRules({ ...of, category_id })));

export const mayEditTemplates = (page: Viewer) => isAdminOrManager(page);

export function categoryScope(page: Viewer, client_id: number, category_id: number): RuleScope {
  const of = { client_id, application_id: ApplicationCode.iotPlatform };
  const mayEdit = mayEditTemplates(page);
  return {
    key: `${client_id} ${category_id}`,
    load: () => loadCategoryRules(of, category_id),
    setStatus: (alert_rules) =>
      replyToChange(
        alerts.updateAlertRulesStatus(
          { ...of, entity: "categories", entity_id: category_id },
          { alert_rules },
        ),
      ),
    saveData: (rule_id, rule_data) =>
      replyToChange(alerts.updateCategoryAlertRule({ ...of, category_id, rule_id }, { rule_data })),
    // The platform reads a category's id from `thing_id` here.
    reset: (alert_rules) =>
      replyToChange(alerts.resetAlertRules({ ...of, thing_id: category_id }, { alert_rules })),
    mayEdit,
    isLocked: () => !mayEdit,
  };
}
