import type { AlertDeliveryMedium, UserAlertRule } from "@/data/records";
import { idsOf, type RuleTemplateItem } from "../records/rules";

export interface Channel {
  key: AlertDeliveryMedium;
  label: string;
  /** Its line in "Quick Options". */
  forAll: string;
}

const allChannels: Channel[] = [
  { key: "email", label: "Email", forAll: "Email Alerts for all Users" },
  { key: "sms", label: "SMS", forAll: "SMS Alerts for all Users" },
  { key: "whatsapp", label: "Whatsapp", forAll: "Whatsapp Alerts for all Users" },
  { key: "mobile_app", label: "Mobile", forAll: "App alert for all users" },
];

export const channelsOf = (media: readonly string[]) => allChannels.filter(({ key }) => media.includes(key));

export const recordOf = (records: readonly UserAlertRule[], rule: { id: number }) =>
  records.find(({ id }) => id === rule.id);

/** A rule that the user has no record for is off everywhere, and can be changed. */
export const isOn = (record: UserAlertRule | undefined, key: AlertDeliveryMedium) =>
  Boolean(record?.[`is_${key}`]);
export const isFixed = (record: UserAlertRule | undefined, key: AlertDeliveryMedium) =>
  record?.[`is_${key}_enabled`] === false;

/** Rules don't list WhatsApp among their media. */
export const mayDeliver = ({ allowed_delivery_media: allowed }: RuleTemplateItem, key: AlertDeliveryMedium) =>
  key === "whatsapp" || !allowed || allowed.includes(key);

/**
 * What sets one channel of some rules, where it can be set. The platform takes all four flags;
 * pre-alerts get their main rule's.
 */
export function entriesFor(
  rules: readonly RuleTemplateItem[],
  records: readonly UserAlertRule[],
  channel: AlertDeliveryMedium,
  value: boolean,
  isBarred: (rule: RuleTemplateItem, record?: UserAlertRule) => boolean,
): UserAlertRule[] {
  return rules.flatMap((rule) => {
    const record = recordOf(records, rule);
    const isSet = !isBarred(rule, record);
    const flag = (key: AlertDeliveryMedium) => (key === channel && isSet ? value : isOn(record, key));
    const flags = Object.fromEntries(allChannels.map(({ key }) => [`is_${key}`, flag(key)]));
    return idsOf(rule).map((id) => ({
      ...(!recordOf(records, { id }) && { key: id }),
      id,
      is_assigned: true,
      ...flags,
    }));
  });
}

/** The user's records once the platform has taken some entries. */
export const withEntries = (records: readonly UserAlertRule[], entries: readonly UserAlertRule[]) => [
  ...records.filter((record) => !recordOf(entries, record)),
  ...entries.map((entry) => ({ ...recordOf(records, entry), ...entry })),
];
