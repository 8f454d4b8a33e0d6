import { RoleType } from "@/data/access";
import {
  getUserCategoryAlertRules,
  getUserThingAlertRules,
  updateUserAlertRules,
} from "@/data/endpoints/alerts";
import { listOf } from "@/data/lenient";
import type { AlertDeliveryMedium, Thing, UserAlertRule } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { displayName, groupRules, type RuleTemplateItem, templateName } from "../records/rules";
import { replyToChange } from "../reply-to-change";
import { loadCategoryRules, loadThingRules, mayEditTemplates } from "../rules/scopes";
import { rentalCategory } from "../settings/categories";
import type { TabProps } from "../settings/page-props";
import { type Channel, channelsOf, isFixed, mayDeliver } from "./entries";
import type { UserOption } from "./users";

/** Whose rules a table of channels shows, for which user, and how they are changed. */
export interface ChannelScope {
  /** Another one has other records. */
  key: string;
  /** Of the thing or the category, like `name`. */
  id: number;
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
  key: `${thing.id} for ${user_id}`,
  id: thing.id,
  name: thing.name,
  user_id,
  channels: channelsOf(media),
  loadRules: async () => groupRules(await loadThingRules(page, of, thing)),
  loadRecords: async () =>
    listOf((await replyOf(getUserThingAlertRules({ ...of, thing_id: thing.id, user_id }))).alert_rules),
  save: (alert_rules) =>
    replyToChange(
      updateUserAlertRules({ ...of, user_id, entity: "things", entity_id: thing.id }, { alert_rules }),
    ),
  nameOf: displayName,
  hides: (rule, record, key) => isFixed(record, key) || !mayDeliver(rule, key),
  mayEdit: true,
  bulkFrom: 2,
});

export function rentalChannels({ page, of }: TabProps, user: UserOption): ChannelScope {
  const { id, name, alert_delivery_media } = rentalCategory;
  const isAbove = user.isAdministrator && Number(page.logged_in_user_role_type) === RoleType.manager;
  return {
    key: `${name} for ${user.id}`,
    id,
    name,
    user_id: user.id,
    channels: channelsOf(alert_delivery_media),
    loadRules: () => loadCategoryRules(of, id),
    loadRecords: async () =>
      listOf(
        (await replyOf(getUserCategoryAlertRules({ ...of, category_id: id, user_id: user.id }))).alert_rules,
      ),
    save: (alert_rules) =>
      replyToChange(
        updateUserAlertRules(
          { ...of, user_id: user.id, entity: "categories", entity_id: id },
          { alert_rules },
        ),
      ),
    nameOf: templateName,
    hides: () => false,
    mayEdit: mayEditTemplates(page) && !isAbove,
    bulkFrom: 1,
  };
}
