import { stationCategories } from "@/data/categories/kinds";
import { type AlertRule, type RuleData, ThingCategoryId } from "@/data/records";
import type { Asset, Parameter } from "../world/asset";
import { SERVICE_EVERY } from "../world/happenings";
import { dangerLimits, warningLimits } from "../world/limits";

/* The rules that a thing has until somebody changes them. */

type Template = Omit<AlertRule, "id">;

const VALUE = "{{data_packet::value}}";
const limit = (key: string) => `{{rule_data::${key}}}`;
const plainName = ({ name }: Parameter) => name.replace(/<\/?su[bp]>/g, "");

const rule = (
  name: string,
  tags: string[],
  expression?: AlertRule["expression"],
  rule_data?: RuleData,
): Template => ({
  name,
  is_active: true,
  tags,
  expression: expression ?? null,
  rule_data: rule_data ?? null,
});

const offline = rule("Thing Offline", ["Activity"], {
  type: "offline",
  expression: `No data for ${limit("minutes")} minutes`,
  default_values: { minutes: 15 },
});

/** What is watched of a machine that measures it. */
const watched: Record<string, Template[]> = {
  mc_st: [
    // Its condition is none of the user's business.
    rule(
      "Machine Started",
      ["mc_st"],
      { expression: `${VALUE} == 1`, show_expression: 0 },
      { rule_param: "mc_st" },
    ),
    { ...rule("Machine Stopped", ["Activity", "mc_st"]), is_active: false },
  ],
  fuel: [
    rule(
      "Low Fuel",
      ["Violation", "fuel"],
      { expression: `${VALUE} < ${limit("param_threshold")}` },
      { rule_param: "fuel", param_threshold: 25 },
    ),
    { ...rule("Fuel Filled", ["Activity", "fuel"]), allowed_delivery_media: ["email", "mobile_app"] },
  ],
  vbat: [
    rule(
      "Low Battery Voltage",
      ["Violation", "vbat"],
      {
        expression: `!isNaN(parseFloat(${VALUE})) < ${limit("param_threshold")}`,
        default_values: { param_threshold: 11.5 },
      },
      { rule_param: "vbat" },
    ),
  ],
  temp: [
    rule(
      "High Temperature",
      ["Violation", "temp"],
      { expression: `${VALUE} > ${limit("param_threshold")}`, for_count: 3, within_time: 1 },
      { rule_param: "temp", param_threshold: 95 },
    ),
  ],
};

/** A station's "Warning" ends where its "Danger" begins. */
function pairOf(parameter: Parameter, isStation: boolean): Template[] {
  const { key } = parameter;
  const { upper, lower } = dangerLimits[key]!;
  const danger = { rule_param: key, ul_danger: upper, ...(lower !== undefined && { ll_danger: lower }) };
  const warning = {
    ...(isStation ? danger : { rule_param: key }),
    ul_warning: warningLimits[key],
    ...(lower !== undefined && { ll_warning: lower + 0.3 }),
  };
  const orBelow = (condition: string) => (lower === undefined ? "" : ` || ${condition}`);
  const between = (from: string, upto: string) => `${VALUE} > ${limit(from)} && ${VALUE} <= ${limit(upto)}`;
  const warns = isStation
    ? between("ul_warning", "ul_danger") + orBelow(between("ll_danger", "ll_warning"))
    : `${VALUE} > ${limit("ul_warning")}${orBelow(`${VALUE} < ${limit("ll_warning")}`)}`;
  return [
    rule(`${plainName(parameter)} Warning`, ["Violation", "Warning", key], { expression: warns }, warning),
    rule(
      `${plainName(parameter)} Danger`,
      ["Violation", "Danger", key],
      { expression: `${VALUE} > ${limit("ul_danger")}${orBelow(`${VALUE} < ${limit("ll_danger")}`)}` },
      danger,
    ),
  ];
}

export const maintenanceRule = (rule_data: RuleData): Template =>
  rule(
    "Scheduled Maintenance",
    ["Maintenance"],
    {
      type: "maintenance",
      expression: `${VALUE} >= ${limit("maintenance_min_run_hour")} && ${VALUE} < ${limit("maintenance_max_run_hour")}`,
      sequence: 1,
    },
    rule_data,
  );

const OPEN_END = 999_999_999;
/** Run hours and days of each step's pre-alerts, and last its own. */
const steps = [
  {
    name: "A Check",
    dues: [
      [SERVICE_EVERY - 50, 150],
      [SERVICE_EVERY, 180],
    ],
  },
  {
    name: "B Check",
    dues: [
      [2 * SERVICE_EVERY - 100, 300],
      [2 * SERVICE_EVERY - 25, 345],
      [2 * SERVICE_EVERY, 365],
    ],
  },
];

/** Every third generator has no schedule yet. The platform keeps no order: main rules come first here. */
function chainOf({ id, category, index }: Asset): Template[] {
  if (category !== ThingCategoryId.generator || index % 3 === 2) return [];
  return steps.flatMap(({ name, dues }, step) => {
    const [required_hours, required_days] = dues.at(-1)!;
    const next_start = steps[step + 1]?.dues[0]![0] ?? OPEN_END;
    const rules = dues.map(([hours, days], place) =>
      maintenanceRule({
        rule_param: "rnhr",
        rule_name: name,
        maintenance_name: `MNTN_${id}_${step}`,
        next_maintenance_name: `MNTN_${id}_${step + 1}`,
        maintenance_is_last: place === dues.length - 1,
        maintenance_min_run_hour: hours,
        maintenance_max_run_hour: dues[place + 1]?.[0] ?? next_start,
        maintenance_time_period: days,
        maintenance_time_unit: "day",
        maintenance_required_runhour: required_hours,
        maintenance_required_timout: required_days,
        next_maintenance_start_runhour: next_start,
        is_post_maintenance: false,
      }),
    );
    return rules.toReversed();
  });
}

/** The id 1 stands for all rules. */
const numbered = (templates: Template[]): AlertRule[] =>
  templates.map((template, place) => structuredClone({ id: 101 + place, ...template }));

export function defaultRulesOf(asset: Asset): AlertRule[] {
  const { parameters } = asset.behaviour;
  const limited = parameters.filter(({ key }) => key in dangerLimits);
  return numbered([
    ...limited.flatMap((parameter) => pairOf(parameter, stationCategories.includes(asset.category))),
    ...(limited.length > 0 ? [] : parameters.flatMap(({ key }) => watched[key] ?? [])),
    ...parameters.filter(({ type }) => type === "fault").map(({ key, name }) => rule(name, ["Fault", key])),
    offline,
    ...chainOf(asset),
  ]);
}

export const alertCategories = [
  { id: 3, name: "Rental" },
  { id: 4, name: "Things" },
];

const orderRule = (name: string, expression: string, rule_data: RuleData) =>
  rule(name, ["Activity"], { expression }, rule_data);

export const defaultTemplatesOf = (category_id: number): AlertRule[] =>
  numbered(
    category_id === 3
      ? [
          rule("New Order", ["Activity"]),
          orderRule("Order Ends Soon", `{{data_packet::Days::left}} <= ${limit("days")}`, { days: 3 }),
          orderRule("Order Overdue", `{{data_packet::Days::overdue}} >= ${limit("days")}`, { days: 1 }),
          orderRule("Run Hours Used Up", `{{data_packet::Hours::used}} >= ${limit("percent")} %`, {
            percent: 90,
          }),
          rule("Bill Generated", ["Activity"], {
            expression: "{{data_packet::bill}} == 1",
            show_expression: 0,
          }),
          { ...rule("Feedback Received", ["Activity"]), is_active: false },
        ]
      : [offline, ...watched["fuel"]!],
  );
