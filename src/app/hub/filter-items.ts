import type { FilterItem } from "@/kit/filters/FilterSelectWithSearch";
import {
  canShowAll,
  customersOf,
  functionalStatusOptions,
  keysOf,
  rentalStatusOptions,
  type HubChoice,
  type HubFilter,
  type HubSetting,
} from "./choice";
import { hasOnlyCustomerType4 } from "./viewer";

const rentalOptions = [
  { value: "true", title: "Rental" },
  { value: "false", title: "Sellable" },
];
const order: HubFilter[] = ["thing_type", "is_rental", "functional_status", "rental_status", "client_id"];

/** The selects of the filter bar, each with what it changes. */
export function createFilterOptions(
  choice: HubChoice,
  setting: HubSetting,
): (FilterItem & { filter: HubFilter })[] {
  const { props, catalogue } = setting;
  const items: Record<HubFilter, FilterItem> = {
    thing_type: { label: "Thing Type", optionData: catalogue.things_categories, sorted: true },
    is_rental: { label: "Things", optionData: rentalOptions, sorted: true },
    functional_status: {
      label: "Functional Status",
      optionData: functionalStatusOptions,
      placeholder: "functional status",
      allowClear: true,
      disabled: choice.is_rental === "false",
    },
    rental_status: {
      label: "Rental Status",
      optionData: rentalStatusOptions,
      placeholder: "rental status",
      allowClear: true,
      disabled: choice.is_rental === "false",
    },
    client_id: {
      label: "Customers",
      optionData: customersOf(choice, setting),
      placeholder: "customers",
      sorted: true,
      showSingleOption: true,
      allowClear: canShowAll(choice.page_name, props),
    },
  };
  const shown = keysOf(choice.page_name, props);
  // Who only rents things out has no others to choose.
  const isFixed = (filter: HubFilter) => filter === "is_rental" && hasOnlyCustomerType4(props);
  return order
    .filter((filter) => shown.includes(filter) && !isFixed(filter))
    .map((filter) => ({ ...items[filter], selectValue: choice[filter], filter }));
}

/** The chosen filters in words, for screens that keep the selects in a drawer. */
export const describeChoice = (choice: HubChoice, setting: HubSetting): string =>
  createFilterOptions(choice, setting)
    .flatMap(({ optionData = [], selectValue }) => optionData.filter(({ value }) => value === selectValue))
    .map(({ title }) => title)
    .join(" · ");
