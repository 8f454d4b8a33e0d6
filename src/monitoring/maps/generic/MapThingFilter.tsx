import { Component } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { getPagePath } from "@/data/page-paths";
import { filterPiecesOf, filterTextOf } from "@/kit/filters/address";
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

const isSearch = (piece: string) => piece.startsWith("search:");

/** The user goes on typing, or deleting, in a search that the address has already. */
function goesOnSearching(from: string, to: string): boolean {
  const choices = (address: string) => String(filterPiecesOf(address).filter((piece) => !isSearch(piece)));
  return filterPiecesOf(from).some(isSearch) && choices(from) === choices(to);
}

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

  /** A search is one step for Back, however many letters it has. */
  private readonly write = (path: string) => {
    const { history } = this.props.page;
    this.written = filterTextOf(path);
    history[goesOnSearching(history.location.search, path) ? "replace" : "push"](path);
  };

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
          history={{ location: page.location, push: this.write }}
          searchObject={{ placeholder: "Search Assets", size: "default", value: filters.search }}
          panelFilterSelect={(values, url_name) => applyFilterSelect(values, url_name, listing)}
          onUrlChange={noop}
        />
      </div>
    );
  }
}
