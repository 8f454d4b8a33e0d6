import { billingCycleLabels, type Customer } from "@/data/records";
import { settings } from "@/data/settings";
import { rangePickerDefaults } from "@/data/time";
import {
  asFilterOption,
  type FilterItem,
  type FilterOption,
  type FilterValue,
  isSet,
  readRange,
  selectItem,
} from "@/kit/filters/items";
import type { FilterValues, NamedFilter } from "@/kit/filters/named";
import { type ListedType, workOrderKinds } from "./kinds";
import type { Choices, WorkOrder } from "./load";

type WorkOrderFilter = NamedFilter<WorkOrder>;

const select = (placeholder: string, optionData: FilterOption[], more?: FilterItem) =>
  selectItem(placeholder, optionData, { sorted: true, ...more });

/** Counted once for all rows. */
function isWithin(value: FilterValue) {
  const range = readRange(value);
  return (at: number | undefined) => !range || (at !== undefined && at >= range[0] && at <= range[1]);
}

export const siteNameOf = (site_id: number | undefined): string | undefined =>
  settings.SITE_NAMES[Number(site_id) - 1];

interface Setting {
  type: ListedType;
  types: readonly ListedType[];
  choices: Choices;
  areChoicesLoading: boolean;
  hasSites: boolean;
  isDesk: boolean;
}

export function workOrderFilters(
  { vendor, customer, date_filter }: FilterValues,
  setting: Setting,
): WorkOrderFilter[] {
  const { type, types, choices, areChoicesLoading: loading, hasSites, isDesk } = setting;
  const kind = workOrderKinds[type];
  const customers = choices.customers.filter(
    ({ vendor_id }) => !vendor || !vendor_id || vendor_id === vendor,
  );
  const things = choices.things.filter(
    ({ customer_id, vendor_id }) =>
      (!customer || customer_id === customer) && (!vendor || customer_id === vendor || vendor_id === vendor),
  );
  const sites = hasSites ? settings.SITE_NAMES.map((title, place) => ({ title, value: place + 1 })) : [];
  const statuses = kind.statusOptions.map((title, value) => ({ title, value }));
  const typeOptions = types.map((value) => ({ value, title: workOrderKinds[value].choice }));
  const isInDates = isWithin(date_filter);
  const dates: WorkOrderFilter = {
    name: "date_filter",
    item: { type: "date", noDefaultValue: true, allowClear: true, datePickerConfig: rangePickerDefaults },
    keeps: ({ generated_at }) => isInDates(generated_at),
  };
  return [
    { name: "vendor", item: select("Partners", choices.vendors), clears: ["customer", "thing"] },
    {
      name: "customer",
      // Those of the fuel partner are of the chosen dates: a chosen one stays in sight beside a single other.
      item: select("Customers", customers, { showSingleOption: Boolean(customer) }),
      keeps: ({ customer_id }, value) => customer_id === value,
      clears: ["thing"],
    },
    { name: "site_id", item: select("Sites", sites), keeps: ({ site_id }, value) => site_id === value },
    {
      name: "thing",
      item: select("Things", things, { loading, disabled: loading }),
      keeps: ({ entity_id }, value) => entity_id === value,
    },
    { name: "status", item: select("Status", statuses), keeps: ({ status }, value) => status === value },
    {
      name: "user",
      item: select("Assigned to", choices.users, { sorted: false, showSingleOption: true }),
      keeps: ({ assigned_to }, value) => assigned_to?.[0]?.id === value,
    },
    {
      name: "type",
      item: select("Work-Order Type", typeOptions, {
        sorted: false,
        allowClear: false,
        allClearDisabled: true,
      }),
      clears: ["status", "date_filter"],
    },
    // The platform is asked by it: while it holds, a turned tablet has it, too.
    ...((isDesk || isSet(date_filter)) && kind.hasDateRange ? [dates] : []),
  ];
}

/** What a page that embeds the renewals of subscriptions knows already. */
export interface RenewalLists {
  customer_list?: readonly Customer[];
  thing_types?: readonly { value: number; name: string }[];
}

const DUE_WITHIN = "due_within";

export function renewalFilters(
  { status, months: due }: FilterValues,
  { customer_list = [], thing_types = [] }: RenewalLists,
  isDesk: boolean,
): WorkOrderFilter[] {
  const cycles = Object.entries(billingCycleLabels).map(([value, title]) => ({ value, title }));
  const stages = [{ value: "Due" }, { value: "Overdue" }, { value: DUE_WITHIN, title: "Due Within" }];
  const isInMonths = isWithin(due);
  const months: WorkOrderFilter = {
    name: "months",
    item: { type: "range_picker" },
    keeps: ({ due_at }) => isInMonths(due_at),
  };
  return [
    {
      name: "owner",
      item: select("Owner", customer_list.map(asFilterOption)),
      keeps: ({ customer_id }, value) => customer_id === value,
    },
    {
      name: "customer",
      item: select("Customer", customer_list.filter(({ is_vendor }) => is_vendor !== 1).map(asFilterOption)),
      keeps: ({ entity_id }, value) => entity_id === value,
    },
    {
      name: "thing_type",
      item: select(
        "Thing Type",
        thing_types.map(({ value, name }) => ({ value, title: name })),
      ),
      keeps: ({ ticket_data }, value) => (ticket_data?.thing_type || value) === value,
    },
    {
      name: "billing_cycle",
      item: select("Billing Frequency", cycles, { sorted: false }),
      keeps: ({ ticket_data }, value) => (ticket_data?.billing_cycle || value) === value,
    },
    {
      name: "status",
      item: select("Status", stages, { sorted: false }),
      keeps: ({ alert_stage }, value) => value === DUE_WITHIN || alert_stage === value,
      clears: ["months"],
    },
    ...(isDesk && status === DUE_WITHIN ? [months] : []),
  ];
}
