import type { AlertRule } from "@/data/records";
import type { FilterValues, NamedFilter } from "@/kit/filters/named";
import { eventKinds } from "../event-kinds";
import { type Chain, splitChain } from "../maintenance/chain";
import { groupRules, hasTag, type RuleTemplateItem } from "../records/rules";

/** From this width on a thing's list has its selects, and its maintenance steps can be added and deleted. */
export const WIDE = 767;

/** A thing's rules as rows: its maintenance groups last, as they are being edited. */
export function thingRows(rules: readonly AlertRule[], edited?: Chain): RuleTemplateItem[] {
  const { others, chain } = splitChain(rules);
  // A group may be switched while it is edited.
  const withStatus = (rule: AlertRule) => ({
    ...rule,
    is_active: (rules.find(({ id }) => id === rule.id) ?? rule).is_active,
  });
  return [...others, ...groupRules(edited?.map(withStatus) ?? chain)];
}

export type RuleFilterValues = FilterValues<"ruleStatus" | "ruleType">;

const otherTypes = ["Fault", "Maintenance", "Violation"];

export const ruleFilters: NamedFilter<AlertRule, keyof RuleFilterValues>[] = [
  {
    name: "ruleStatus",
    item: {
      placeholder: "Filter by status",
      allowClear: true,
      showSearch: false,
      optionData: [
        { value: "ACTIVE", title: "Active Templates" },
        { value: "INACTIVE", title: "Inactive Templates" },
      ],
    },
    keeps: ({ is_active }, status) => Boolean(is_active) === (status === "ACTIVE"),
  },
  {
    name: "ruleType",
    item: {
      placeholder: "All rules",
      allowClear: true,
      showSearch: false,
      optionData: eventKinds,
    },
    keeps: (rule, type) =>
      hasTag(rule, String(type)) || (type === "Activity" && !otherTypes.some((other) => hasTag(rule, other))),
  },
];
