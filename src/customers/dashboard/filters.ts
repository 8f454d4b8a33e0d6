import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { PlatformDashboardData } from "@/data/records";
import { chosen, type QueryValues } from "@/data/requests/send";
import { chosenOf } from "@/kit/filters/items";
import type { FilterValues, NamedFilter } from "@/kit/filters/named";

const dependent = ["vendors", "clients", "device_types", "thing_types"] as const;

/** Each is named by its query key, in the order of the query. */
const table = [
  ["applications", "apps_array", "Application", "Filter by Application", "application", dependent],
  ["vendors", "vendor_array", "Partner", "Filter by Partners", "partner", dependent.slice(1)],
  ["clients", "client_array", "Customer", "Filter by Customers", "customer", dependent.slice(2)],
  ["device_types", "device_type_array", "Device type", "Filter by Device Type", "device-type", []],
  ["thing_types", "thing_type_array", "Thing type", "Filter by Thing Type", "thing-type", []],
] as const;

type Name = (typeof table)[number][0];
export type DashboardFilterValues = FilterValues<Name>;

export function filtersOf(
  data: Partial<PlatformDashboardData> | undefined,
  isOwner: boolean,
  hasLabels: boolean,
) {
  return table
    .filter(([name]) => isOwner || name !== "vendors")
    .map(([name, list, label, placeholder, filterType, clears]): NamedFilter<never, Name> => {
      const options = listOf(data?.[list]).map(({ id, name }) => ({ value: id, title: name ?? "" }));
      return {
        name,
        clears,
        item: {
          optionData: sortBy(options, [({ title }) => title.toLowerCase()]),
          label: hasLabels ? label : undefined,
          placeholder,
          filterType,
          className: isOwner ? "filter-box-kelvra-x" : "filter-box-iot",
          multiSelect: true,
          allowClear: true,
          showSingleOption: true,
        },
      };
    });
}

export const filterQueryOf = (values: DashboardFilterValues): QueryValues =>
  Object.fromEntries(table.map(([name]) => [name, chosen(chosenOf(values[name]).map(Number))]));
