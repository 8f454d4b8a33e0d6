import { partition, sortBy } from "es-toolkit";
import { readsAsNumber } from "@/data/lenient";
import type { AlertRule, RuleData } from "@/data/records";
import { groupNameOf, hasTag, isMainRule } from "../records/rules";

/**
 * A thing's maintenance rules, as one flat list: groups in ascending order, pre-alerts before their
 * main rule. Each rule ends where the next begins, so every step here mends the neighbours, too.
 */
export type Chain = readonly AlertRule[];

const OPEN_END = 999_999_999;
export const MOST_PRE_ALERTS = 5;

/** Rules that the page made have ids below zero, which never travel. */
export const isSaved = ({ id }: { id: number }) => id > 0;
const unusedId = (chain: Chain) => Math.min(0, ...chain.map(({ id }) => id)) - 1;

/** 0 stands for "not set", as it does on the platform. */
export const runHourOf = ({ rule_data }: AlertRule) =>
  Math.trunc(Number(rule_data?.maintenance_min_run_hour)) || 0;
export const daysOf = ({ rule_data }: AlertRule) =>
  Math.trunc(Number(rule_data?.maintenance_time_period)) || 0;
const endOf = ({ rule_data }: AlertRule) => Number(rule_data?.maintenance_max_run_hour) || 0;

/**
 * Takes the chain out of a thing's rules. Maintenance rules of no whole group stay with the others: last, and by their
 * run hours.
 */
export function splitChain(rules: readonly AlertRule[]): { others: AlertRule[]; chain: Chain } {
  const groups = new Set(rules.filter(isMainRule).map(groupNameOf));
  const [members, rest] = partition(rules, (rule) => groups.has(groupNameOf(rule)));
  const [strays, plain] = partition(rest, (rule) => hasTag(rule, "Maintenance"));
  return {
    others: [...plain, ...sortBy(strays, [endOf])],
    chain: sortBy(members, [members.some(runHourOf) ? endOf : daysOf]),
  };
}

const withData = (rule: AlertRule, data: RuleData): AlertRule => ({
  ...rule,
  rule_data: { ...rule.rule_data, ...data },
});

const changing = (chain: Chain, applies: (rule: AlertRule) => boolean, data: RuleData): Chain =>
  chain.map((rule) => (applies(rule) ? withData(rule, data) : rule));

const inGroupOf = (member: AlertRule) => (rule: AlertRule) => groupNameOf(rule) === groupNameOf(member);

export const wholeOf = (typed: unknown) => (readsAsNumber(typed) ? Math.trunc(Number(typed)) : "");

/** When a rule falls due, as its line holds it; null where nothing was ever typed. */
export interface Due {
  hours: unknown;
  days: unknown;
}

export function setDue(chain: Chain, id: number, due: Due): Chain {
  const place = chain.findIndex((rule) => rule.id === id);
  const [before, rule] = [chain[place - 1], chain[place]!];
  const [hours, days] = [wholeOf(due.hours), wholeOf(due.days)];
  const start = due.hours === null ? OPEN_END : hours;

  let next = changing(chain, (one) => one.id === id, {
    maintenance_min_run_hour: hours,
    maintenance_time_period: days,
  });
  next = changing(next, (one) => one.id === before?.id, { maintenance_max_run_hour: start });
  if (isMainRule(rule)) {
    next = changing(next, inGroupOf(rule), {
      maintenance_required_runhour: hours,
      maintenance_required_timout: days,
    });
  }
  if (!before || inGroupOf(rule)(before)) return next;
  return changing(next, inGroupOf(before), {
    next_maintenance_start_runhour: start,
    next_maintenance_name: groupNameOf(rule),
  });
}

/** An emptied name changes nothing. */
export const renameGroup = (chain: Chain, main: AlertRule, rule_name: string): Chain =>
  rule_name.trim() ? changing(chain, inGroupOf(main), { rule_name }) : chain;

function createMntnName(thing_id: number, previous?: string): string {
  const counter = Number.parseInt(previous?.split("_")[2] ?? "", 10);
  return `MNTN_${thing_id}_${Number.isNaN(counter) ? 0 : counter + 1}`;
}

const firstGroup: Omit<AlertRule, "id"> = {
  name: "New Maintenance",
  tags: ["Maintenance"],
  expression: {
    type: "maintenance",
    expression:
      "{{data_packet::value}} >= {{rule_data::maintenance_min_run_hour}} && {{data_packet::value}} < {{rule_data::maintenance_max_run_hour}}",
    sequence: 1,
  },
  rule_data: {
    rule_param: "rnhr",
    maintenance_time_unit: "day",
    is_post_maintenance: false,
    maintenance_required_timout: 0,
    maintenance_required_runhour: 0,
  },
};

const notDueYet = { maintenance_min_run_hour: null, maintenance_time_period: null };

export function addNewMainAlert(chain: Chain, thing_id: number): Chain {
  const last = chain.filter(isMainRule).pop();
  const maintenance_name =
    last?.rule_data?.next_maintenance_name || createMntnName(thing_id, last && groupNameOf(last));
  const main = withData(
    { ...(last ?? firstGroup), id: unusedId(chain), is_active: true },
    {
      ...notDueYet,
      rule_name: "New Maintenance",
      maintenance_name,
      maintenance_is_last: true,
      maintenance_max_run_hour: OPEN_END,
      next_maintenance_name: createMntnName(thing_id, maintenance_name),
      next_maintenance_start_runhour: OPEN_END,
    },
  );
  return [...chain, main];
}

export function addNewAlert(chain: Chain, main_id: number): Chain {
  return chain.flatMap((rule) => {
    if (rule.id !== main_id) return [rule];
    const maintenance_max_run_hour = rule.rule_data?.maintenance_min_run_hour;
    const data = { ...notDueYet, maintenance_max_run_hour, maintenance_is_last: false };
    return [withData({ ...rule, id: unusedId(chain) }, data), rule];
  });
}

/** Takes out a pre-alert, or with a main rule its whole group, and closes the gap. */
export function deleteRule(chain: Chain, rule: AlertRule): Chain {
  const goes = isMainRule(rule) ? inGroupOf(rule) : ({ id }: AlertRule) => id === rule.id;
  const rest = chain.filter((one) => !goes(one));
  const follower = rest[chain.findIndex(goes)];
  if (follower) {
    const { maintenance_min_run_hour: hours = null, maintenance_time_period: days } =
      follower.rule_data ?? {};
    return setDue(rest, follower.id, { hours, days });
  }
  const last = rest[rest.length - 1];
  if (!last) return rest;
  const ended = changing(rest, inGroupOf(last), { next_maintenance_start_runhour: OPEN_END });
  return changing(ended, ({ id }) => id === last.id, { maintenance_max_run_hour: OPEN_END });
}
