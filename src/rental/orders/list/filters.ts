import { formatTime, periodText, rangeNow, readPeriod } from "@/data/time";
import { type FilterItem, type FilterValue, usualRanges } from "@/kit/filters/items";
import type { FilterValues, NamedFilter } from "@/kit/filters/named";
import { choiceTexts } from "@/kit/report/blocks";
import { optionsOf, type People } from "../people";
import type { OrderFilters } from "../request";
import { getRentalStatusOptions, type StatusFilter, type Vendor } from "../rules";

export type FilterName = "status" | "customer" | "assigned_to" | "range";

const titled = (options: readonly { value: number; label: string }[]): FilterItem => ({
  optionData: options.map(({ value, label }) => ({ value, title: label })),
  allowClear: true,
  showSingleOption: true,
  sorted: true,
});

/** The platform does all the filtering. */
export const orderFiltersOf = (vendor: Vendor, people: People): NamedFilter<never, FilterName>[] => [
  {
    name: "status",
    item: {
      placeholder: "Order Status",
      optionData: getRentalStatusOptions(vendor),
      showSearch: false,
      allClearDisabled: true,
    },
  },
  { name: "customer", item: { placeholder: "Customer", ...titled(people.customerOptions) } },
  {
    name: "assigned_to",
    item: { placeholder: "Assigned To", ...titled(optionsOf(people.salesExecutiveList)) },
  },
  { name: "range", item: { type: "date", noDefaultValue: true, allowClear: true } },
];

export const valuesOf = ({
  status,
  customer,
  assigned_to,
  range,
}: OrderFilters): FilterValues<FilterName> => ({
  status,
  customer,
  assigned_to,
  range: periodText(range),
});

const idOf = (value: FilterValue) => Number(value) || undefined;

export const filtersOf = ({
  status,
  customer,
  assigned_to,
  range,
}: FilterValues<FilterName>): OrderFilters => ({
  status: status as StatusFilter,
  customer: idOf(customer),
  assigned_to: idOf(assigned_to),
  range: readPeriod(range, usualRanges),
});

export const isFiltered = ({ status = "all", ...others }: OrderFilters) =>
  status !== "all" || Object.values(others).some(Boolean);

/** The filters as a report names them; "" without any. */
export function getSelectedFiltersString(filters: OrderFilters, vendor: Vendor, people: People): string {
  const { status, customer, assigned_to, range, search } = filters;
  return choiceTexts({
    Status: status !== "all" && getRentalStatusOptions(vendor).find(({ value }) => value === status)?.title,
    Customer: people.customerOptions.find(({ value }) => value === customer)?.label,
    "Assigned To": assigned_to && people.salesExecutiveList[assigned_to],
    "Date Range": rangeNow(range, usualRanges)
      ?.map((end) => formatTime(end, "DD MMM YYYY"))
      .join(" To "),
    "Search Text": search,
  }).join(" | ");
}
