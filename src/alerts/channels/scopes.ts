import { RoleType } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { AlertDeliveryMedium, Thing, UserAlertRule } from "@/data/records";
import { displayName, groupRules, type RuleTemplateItem, templateName } from "../records/rules";
import { loadThingRules, mayEditTemplates } from "../rules/scopes";
import { alertRuleServices as services } from "../services";
import { rentalCategory } from "../settings/categories";
import type { TabProps } from "../settings/page-props";
import { type Channel, channelsOf, isFixed, mayDeliver } from "./entries";
import type { UserOption } from "./users";

/** Whose rules a table of channels shows, for which user, and how they are changed. */
export interface ChannelScope {
  /** Of the thing or the category. */
  name: string;
  user_id: number;
  channels: Channel[];
  loadRules(): Promise<RuleTemplateItem[]>;
  loadRecords(): Promise<UserAlertRule[]>;
  save(entries: UserAlertRule[]): Promise<unknown>;
  nameOf(rule: RuleTemplateItem): string;
  hides(rule: RuleTemplateItem, record: UserAlertRule | undefined, key: AlertDeliveryMedium): boolean;
  mayEdit: boolean;
  /** So many rules must be ticked before they can be changed together. */
  bulkFrom: number;
}

export const thingChannels = (
  { page, of }: TabProps,
  thing: Thing,
  user_id: number,
  media: string[],
): ChannelScope => ({
  name: thing.name,
  user_id,
  channels: channelsOf(media),
  loadRules: async () => groupRules(await loadThingRules(page, of, thing)),
  loadRecords: async () => listOf((await services.fetchUserThingRules(of, thing.id, user_id)).alert_rules),
  save: (entries) => services.saveUserThingRules(of, user_id, thing.id, entries),
  nameOf: displayName,
  hides: (rule, record, key) => isFixed(record, key) || !mayDeliver(rule, key),
  mayEdit: true,
  bulkFrom: 2,
});

export function rentalChannels({ page, of }: TabProps, user: UserOption): ChannelScope {
  const { id, name, alert_delivery_media } = rentalCategory;
  const isAbove = user.isAdministrator && Number(page.logged_in_user_role_type) === RoleType.manager;
  return {
    name,
    user_id: user.id,
    channels: channelsOf(alert_delivery_media),
    loadRules: async () => listOf((await services.fetchCategoryRules(of, id)).alert_rules),
    loadRecords: async () => listOf((await services.fetchUserCategoryRules(of, id, user.id)).alert_rules),
    save: (entries) => services.saveUserCategoryRules(of, user.id, id, entries),
    nameOf: templateName,
    hides: () => false,
    mayEdit: mayEditTemplates(page) && !isAbove,
    bulkFrom: 1,
  };
}
