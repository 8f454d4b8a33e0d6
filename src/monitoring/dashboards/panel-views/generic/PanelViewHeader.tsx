import { CustomerSpecificIds, type PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { settings } from "@/data/settings";
import { GenericFilter, type GenericFilterItem } from "@/kit/filters/GenericFilter";
import { PageSwitch } from "../../../pieces/widgets/PageSwitch";
import { applyFilterSelect, type Listing, type PanelViewFilters } from "./filters";

interface Props {
  page: PageProps;
  /** The page's address without its filters. */
  url: string;
  filters: PanelViewFilters;
  listing: Listing;
  onUrlChange(): void;
  changeView(view: string): void;
}

const siteOptions = () => [
  { value: "all", title: "All Sites" },
  ...settings.SITE_NAMES.map((title, place) => ({ value: place + 1, title })),
];

const views = [
  { key: "panel", name: "Panel View" },
  { key: "list", name: "List View" },
];

function itemsOf({ client_id }: PageProps, filters: PanelViewFilters): GenericFilterItem[] {
  const site: GenericFilterItem = {
    url_name: "site",
    label: "Select Site",
    placeholder: "All Sites",
    showSearch: true,
    sorted: true,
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

/** Chooses what the page shows, and how. */
export const PanelViewHeader = ({ page, url, filters, listing, onUrlChange, changeView }: Props) => (
  <header className="panel-view-header">
    <GenericFilter
      filterData={itemsOf(page, filters)}
      default={["all", ""]}
      url={url}
      width={Math.min(525, window.innerWidth)}
      history={page.history}
      searchObject={{ placeholder: "Search Assets", size: "default", value: filters.search }}
      panelFilterSelect={(values, url_name) => applyFilterSelect(values, url_name, listing)}
      onUrlChange={onUrlChange}
    />
    <PageSwitch
      options={views}
      value={listing.isList ? "list" : "panel"}
      changeView={changeView}
      isPellmora={isPellmoraVendor(page.vendor_id)}
    />
  </header>
);
