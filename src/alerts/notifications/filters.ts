import {
  type Choice,
  customerChoices,
  type EventChoice,
  type EventViewer,
  type NotificationCategory,
  type NotificationItem,
  partnerChoices,
} from "@/data/notifications";
import type { Customer, Thing } from "@/data/records";
import { chosen } from "@/data/requests/send";
import {
  addTime,
  type ChosenPeriod,
  current,
  endOf,
  isAfterToday,
  now,
  rangeNow,
  rangePickerDefaults,
  type RangePickerSettings,
  type RangePresets,
  startOf,
  type TimeRange,
} from "@/data/time";
import { asFilterOption } from "@/kit/filters/items";
import type { NamedFilter } from "@/kit/filters/named";
import { eventKinds } from "../event-kinds";

export interface NotificationChoice extends EventChoice {
  category?: NotificationCategory;
  thing?: number;
}

/** What the filters offer. */
export interface Offers {
  applications: Choice[];
  customers: Customer[];
}

type Filter = NamedFilter<NotificationItem, keyof NotificationChoice>;

const optionsOf = (choices: Choice[]) => choices.map(({ value, label }) => ({ value, title: label }));

const categoryFilter: Filter = {
  name: "category",
  item: {
    placeholder: "All Categories",
    allowClear: true,
    showSearch: false,
    optionData: eventKinds,
  },
  keeps: (item, category) => item.category === category,
};

const thingFilter = (things: Thing[] = [], waits = false): Filter => ({
  name: "thing",
  item: {
    placeholder: "All Things",
    allowClear: true,
    sorted: true,
    optionData: things.map(asFilterOption),
    // Until a customer is chosen it only shows that there will be something to choose.
    ...(waits && { disabled: true, showSingleOption: true, optionData: [{ value: 0 }] }),
  },
  keeps: (item, thing) => item.thing_id === thing,
});

export function filtersOf(
  { side, isStore }: EventViewer,
  offers: Offers,
  things: Thing[] | undefined,
  choice: EventChoice,
): Filter[] {
  if (isStore) return [];
  if (side === "customer") return [categoryFilter, thingFilter(things)];
  const { application, partner, customer } = choice;
  const partnerFilter: Filter = {
    name: "partner",
    item: {
      placeholder: "All Partners",
      optionData: optionsOf(partnerChoices(offers.customers, application)),
    },
    clears: ["customer", "thing"],
  };
  return [
    categoryFilter,
    {
      name: "application",
      item: {
        placeholder: "All Applications",
        showSearch: false,
        optionData: optionsOf(offers.applications),
      },
      clears: ["partner", "customer", "thing"],
    },
    ...(side === "owner" ? [partnerFilter] : []),
    {
      name: "customer",
      item: {
        placeholder: "All Customers",
        allowClear: true,
        // The things wait for the choice, also where there is only one.
        showSingleOption: true,
        optionData: optionsOf(customerChoices(offers.customers, application, partner)),
      },
      clears: ["thing"],
    },
    thingFilter(things, !customer),
  ];
}

export const FIRST_PERIOD = "Last 3 Months";

export const ranges: RangePresets = () => ({
  [FIRST_PERIOD]: [startOf("month", addTime(now(), -2, "month")), endOf("day")],
  "This Month": current("month"),
  "Last 15 Days": [startOf("day", addTime(now(), -15, "day")), endOf("day")],
});

export const calendar: RangePickerSettings = {
  ...rangePickerDefaults,
  disabledDate: isAfterToday,
};

export const notificationRange = (period: ChosenPeriod): TimeRange => rangeNow(period, ranges)!;

export interface PageQuestion {
  choice: NotificationChoice;
  period: ChosenPeriod;
  page: number;
  pageSize: number;
}

/** Whether what happens now belongs on the page. */
export const showsNewest = ({ page, period }: Pick<PageQuestion, "page" | "period">) =>
  page === 1 && notificationRange(period)[1] >= endOf("day");

/** Counting costs the platform more than listing, so a turned page goes without it. */
export function eventQuery({ choice, period, page, pageSize }: PageQuestion, keepsTotal: boolean) {
  const [generated_after, generated_before] = notificationRange(period);
  return {
    get_details: true,
    generated_after,
    generated_before,
    page_no: page,
    results_per_page: pageSize,
    tag: chosen(choice.category),
    ...(choice.thing && { entity_type: "thing", entity_id: choice.thing }),
    exclude_count: chosen(keepsTotal),
  };
}
