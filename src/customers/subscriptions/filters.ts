import { billingCycleLabels } from "@/data/records";
import type { QueryValues } from "@/data/requests/send";
import { addTime, customerZone, endOf, now, offsetAt, startOf, type TimeRange } from "@/data/time";
import { readFilter } from "@/kit/filters/address";
import type { GenericFilterItem } from "@/kit/filters/GenericFilter";
import { asFilterOption, type FilterOption, readRange } from "@/kit/filters/items";
import type { Tab } from "./access";
import { type Catalogue, typesOf, vendorsOf } from "./catalogue";
import { basisLabels, planLabels, statuses } from "./texts";

const DUE_WITHIN = "due_within";

const filterNames = {
  subscription: [
    ...["owner_id", "end_customer_id", "basis", "thing_type", "billing_freq", "status", "range"],
    ...["plan_type", "start_date", "last_billed"],
  ],
  template: ["vendor_id", "thing_type"],
};
const dayFilters = ["start_date", "last_billed"];

/** By their names in the address, which are those of the platform's query. */
export type FilterTexts = Partial<Record<string, string>>;

export const filterTextsOf = (search: string, tab: Tab): FilterTexts =>
  Object.fromEntries(filterNames[tab].map((name) => [name, readFilter(search, name) || undefined]));

const labelled = (labels: Record<string, string | undefined>): FilterOption[] =>
  Object.entries(labels).map(([value, title]) => ({ value, title }));

const comingDays = (days: number): TimeRange => [startOf("day"), endOf("day", addTime(now(), days, "day"))];
const dueRanges = () => ({
  "Next 7 Days": comingDays(7),
  "Next 30 Days": comingDays(30),
  "Next 90 Days": comingDays(90),
});

type Item = Omit<GenericFilterItem, "url_name">;

const inBar = (label: string, optionData: FilterOption[], isPhone: boolean): Item => ({
  ...inDrawer(label, optionData),
  is_inside_filter_drawer: isPhone,
  no_outside_label: true,
});

const inDrawer = (label: string, optionData?: FilterOption[]): Item => ({
  label,
  placeholder: label,
  optionData,
  allowClear: true,
  showSearch: true,
  is_inside_filter_drawer: true,
});

interface Setting {
  catalogue: Catalogue;
  isOwner: boolean;
  isPhone: boolean;
}

export function filterItemsOf(
  tab: Tab,
  texts: FilterTexts,
  { catalogue, isOwner, isPhone }: Setting,
): GenericFilterItem[] {
  const { customer_list } = catalogue;
  const types = typesOf(catalogue, texts.basis).map(asFilterOption);
  const statusOptions = Object.entries(statuses).map(([value, status]) => ({ value, title: status!.label }));
  const items: Record<string, Item> = {
    vendor_id: inBar("Partner", vendorsOf(customer_list).map(asFilterOption), isPhone),
    owner_id: inBar("Owner", (isOwner ? customer_list : []).map(asFilterOption), isPhone),
    end_customer_id: inBar(
      "End Customer",
      customer_list.filter((one) => one.is_vendor !== 1).map(asFilterOption),
      isPhone,
    ),
    basis: { ...inDrawer("Basis", labelled(basisLabels)), clears: ["thing_type"] },
    thing_type: inBar("Thing Type", types, isPhone),
    billing_freq: inDrawer("Billing Frequency", labelled(billingCycleLabels)),
    status: {
      ...inDrawer("Status", [...statusOptions, { value: DUE_WITHIN, title: "Due Within" }]),
      clears: ["range"],
    },
    range: {
      ...inDrawer("Due Within"),
      type: "date",
      ranges: dueRanges,
      noDefaultValue: true,
      hideField: texts.status !== DUE_WITHIN,
    },
    plan_type: inDrawer("Plan Type", labelled(planLabels)),
    start_date: { ...inDrawer("Start Date"), type: "date_select" },
    last_billed: { ...inDrawer("Last Billed"), type: "date_select" },
  };
  return filterNames[tab].map((url_name) => {
    const text = texts[url_name];
    const is_outside_filter_drawer = tab === "template" && !isPhone;
    return {
      ...items[url_name],
      url_name,
      is_outside_filter_drawer,
      selectValue: text && /^\d+$/.test(text) ? Number(text) : text,
    };
  });
}

/** The platform compares seconds: "on" and "after" a day reach to its end. */
function comparedDay(operator: string, day: string): string {
  if (operator === "=") return `between_${day}-${endOf("day", Number(day))}`;
  return operator === ">" ? `>_${endOf("day", Number(day))}` : `${operator}_${day}`;
}

/** West of the company, a day that a colleague has picked began before the user's own. */
const pickedFrom = (at: number) => at - Math.max(0, offsetAt(at, customerZone()) - offsetAt(at));

function sentValue(name: string, text: string): string | undefined {
  if (name === "range") return readRange(text, dueRanges)?.map(pickedFrom).join("-");
  const [operator = "", compared] = text.split("_");
  if (compared === "") return undefined;
  const value =
    dayFilters.includes(name) && compared
      ? comparedDay(operator, compared).replaceAll(/\d+/g, (at) => String(pickedFrom(Number(at))))
      : text;
  return value.startsWith("between_") && !/^between_[^-]+-[^-]+$/.test(value) ? undefined : value;
}

export interface Sorting {
  sort_key: string;
  sort_order: "ASC" | "DESC";
}

/** What follows the page's number and size in a list's query. */
export function getListQuery(texts: FilterTexts, sorting?: Sorting): QueryValues {
  const filters = Object.entries(texts).flatMap(([name, text]) => {
    const value = text && sentValue(name, text);
    return value ? [[name, value.replaceAll("-", ",")]] : [];
  });
  return {
    ...(sorting && { order_key: sorting.sort_key, order_by: sorting.sort_order }),
    ...Object.fromEntries(filters),
  };
}
