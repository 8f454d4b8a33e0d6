import type { PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { filterItemsOf } from "../../../pieces/assets/filter-items";
import { PageSwitch } from "../../../pieces/widgets/PageSwitch";
import { applyFilterSelect, type Listing, type PanelViewFilters } from "../../../pieces/assets/filters";

interface Props {
  page: PageProps;
  /** The page's address without its filters. */
  url: string;
  filters: PanelViewFilters;
  listing: Listing;
  onUrlChange(): void;
  changeView(view: string): void;
}

const views = [
  { key: "panel", name: "Panel View" },
  { key: "list", name: "List View" },
];

/** Chooses what the page shows, and how. */
export const PanelViewHeader = ({ page, url, filters, listing, onUrlChange, changeView }: Props) => (
  <header className="panel-view-header">
    <GenericFilter
      filterData={filterItemsOf(page, filters)}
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
