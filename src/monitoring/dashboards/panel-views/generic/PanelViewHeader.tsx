import type { PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { filterItemsOf } from "../../../pieces/assets/filter-items";
import type { PanelViewFilters } from "../../../pieces/assets/filters";
import { PageSwitch } from "../../../pieces/widgets/PageSwitch";

interface Props {
  page: PageProps;
  /** The page's address without its filters. */
  url: string;
  isList: boolean;
  choicesOf(search: string): PanelViewFilters;
  changeView(view: string): void;
}

const views = [
  { key: "panel", name: "Panel View" },
  { key: "list", name: "List View" },
];

/** Chooses what the page shows, and how. */
export const PanelViewHeader = ({ page, url, isList, choicesOf, changeView }: Props) => (
  <header className="panel-view-header">
    <GenericFilter
      filterData={(search) => filterItemsOf(page, choicesOf(search))}
      default={["all", ""]}
      url={url}
      width={Math.min(525, window.innerWidth)}
      location={page.location}
      history={page.history}
      searchObject={{ placeholder: "Search Assets", size: "default" }}
    />
    <PageSwitch
      options={views}
      value={isList ? "list" : "panel"}
      changeView={changeView}
      isBranded={isPellmoraVendor(page.vendor_id)}
    />
  </header>
);
