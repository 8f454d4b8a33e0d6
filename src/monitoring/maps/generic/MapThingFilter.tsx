import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { GenericFilter, type GenericFilterItem } from "@/kit/filters/GenericFilter";
import { filterItemsOf } from "../../pieces/assets/filter-items";
import type { PanelViewFilters } from "../../pieces/assets/filters";

interface Props {
  page: PageProps;
  choicesOf(search: string): PanelViewFilters;
}

const placeholders: Record<string, string | undefined> = { site: "All Site", category: "All Category" };

const inDrawer = (item: GenericFilterItem): GenericFilterItem => ({
  ...item,
  is_inside_filter_drawer: true,
  sorted: false,
  placeholder: placeholders[item.url_name] ?? item.placeholder,
});

/** The search, and the filters in their drawer. What is chosen stands in the address. */
export const MapThingFilter = ({ page, choicesOf }: Props) => (
  <div id="map_thing_filter">
    <GenericFilter
      filterData={(search) => filterItemsOf(page, choicesOf(search)).map(inDrawer)}
      default={["all", ""]}
      url={getPagePath(page, "map-view", true)}
      width={Math.min(525, window.innerWidth)}
      location={page.location}
      history={page.history}
      searchObject={{ placeholder: "Search Assets", size: "default" }}
    />
  </div>
);
