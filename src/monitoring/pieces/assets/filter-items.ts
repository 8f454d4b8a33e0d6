import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { settings } from "@/data/settings";
import type { GenericFilterItem } from "@/kit/filters/GenericFilter";
import type { PanelViewFilters } from "./filters";

const siteOptions = () => [
  { value: "all", title: "All Sites" },
  ...settings.SITE_NAMES.map((title, place) => ({ value: place + 1, title })),
];

/** The fields of the filter bar: the site where there are several, the category and the state. */
export function filterItemsOf({ client_id }: PageProps, filters: PanelViewFilters): GenericFilterItem[] {
  const site: GenericFilterItem = {
    url_name: "site",
    label: "Select Site",
    placeholder: "All Sites",
    showSearch: true,
    sorted: true,
    clears: ["category", "status"],
    optionData: siteOptions(),
    selectValue: filters.site,
  };
  return [
    ...(Number(client_id) === CustomerSpecificIds.multiSiteClient ? [site] : []),
    {
      url_name: "category",
      label: "Thing Type",
      no_outside_label: true,
      showSearch: true,
      clears: ["status"],
      optionData: filters.categories,
      selectValue: filters.category,
    },
    {
      url_name: "status",
      label: "Thing Status",
      placeholder: "Select Status",
      is_inside_filter_drawer: true,
      allowClear: true,
      showSearch: true,
      optionData: filters.onOffStatus,
      selectValue: filters.on_off_status || undefined,
    },
  ];
}
