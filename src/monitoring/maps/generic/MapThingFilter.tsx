import { Component } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { filterTextOf } from "@/kit/filters/address";
import { GenericFilter, type GenericFilterItem } from "@/kit/filters/GenericFilter";
import { filterItemsOf } from "../../pieces/assets/filter-items";
import { applyFilterSelect, type Listing, type PanelViewFilters } from "../../pieces/assets/filters";

interface Props {
  page: PageProps;
  filters: PanelViewFilters;
  listing: Listing;
}

interface State {
  /** Counts the addresses that came from elsewhere than the bar: it reads them once. */
  round: number;
}

const placeholders: Record<string, string | undefined> = { site: "All Site", category: "All Category" };

const inDrawer = (item: GenericFilterItem): GenericFilterItem => ({
  ...item,
  is_inside_filter_drawer: true,
  sorted: false,
  placeholder: placeholders[item.url_name] ?? item.placeholder,
});

/** The search, and the filters in their drawer. What is chosen stands in the address. */
export class MapThingFilter extends Component<Props, State> {
  override state: State = { round: 0 };
  /** The filter that the bar shows. */
  private written = filterTextOf(this.props.page.location.search);

  override componentDidUpdate() {
    const filter = filterTextOf(this.props.page.history.location.search);
    if (filter === this.written) return;
    this.written = filter;
    this.setState(({ round }) => ({ round: round + 1 }));
  }

  private write(way: "push" | "replace", path: string) {
    this.written = filterTextOf(path);
    this.props.page.history[way](path);
  }

  override render() {
    const { page, filters, listing } = this.props;
    return (
      <div id="map_thing_filter">
        <GenericFilter
          key={this.state.round}
          filterData={filterItemsOf(page, filters).map(inDrawer)}
          default={["all", ""]}
          url={getPagePath(page, "map-view", true)}
          width={Math.min(525, window.innerWidth)}
          history={{
            location: page.location,
            push: (path) => this.write("push", path),
            replace: (path) => this.write("replace", path),
          }}
          searchObject={{ placeholder: "Search Assets", size: "default", value: filters.search }}
          panelFilterSelect={(values, url_name) => applyFilterSelect(values, url_name, listing)}
          onUrlChange={noop}
        />
      </div>
    );
  }
}
