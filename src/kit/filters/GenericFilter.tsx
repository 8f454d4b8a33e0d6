import { Component, type ReactNode } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import type { RouteProps } from "@/data/access";
import { spokenLabel } from "@/kit/controls/spoken-label";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import { filterAddress, filterPiecesOf, presentSearch, readFilter } from "./address";
import { DrawerField } from "./DrawerField";
import { FilterSelectWithSearch, type FilterSelectWithSearchProps } from "./FilterSelectWithSearch";
import type { FilterValue } from "./items";
import { addressFilters, type GenericFilterItem, withChoice } from "./panel";
import "./GenericFilter.css";

export type { GenericFilterItem } from "./panel";

export interface GenericFilterProps extends Pick<
  FilterSelectWithSearchProps,
  "rangePickerConfig" | "backgroundWhite" | "is_all_disabled"
> {
  /**
   * The filters with what an address chooses: the page's own, or the one that the drawer prepares. What is
   * chosen may narrow the options of others, or hide them.
   */
  filterData(search: string): GenericFilterItem[];
  /** Values that choose nothing, whichever filter holds them. */
  default?: FilterValue[];
  /** A search box. Its text stands in the address, too. */
  searchObject?: Omit<NonNullable<FilterSelectWithSearchProps["searchObject"]>, "value">;
  /** The page's address without its filters. */
  url: string;
  location: Pick<RouteProps["location"], "search">;
  history: Pick<RouteProps["history"], "location" | "push" | "replace">;
  /** Size of the drawer. */
  width?: number | string;
  height?: number | string;
  isFlexWrap?: boolean;
  hideIconCount?: boolean;
  children?: ReactNode;
}

interface State {
  /** The newest address that came from here. */
  written?: string;
  /** While the drawer is open: the address that "Apply" would choose by. */
  draft?: string;
}

/** A filter bar whose choice lives in the page's address, with a drawer for further filters. */
export class GenericFilter extends Component<GenericFilterProps, State> {
  override state: State = {};

  private get search() {
    return presentSearch(this.props, this.state.written);
  }

  private get typed() {
    return readFilter(this.search, "search") ?? "";
  }

  private addressAfter(search: string, item: GenericFilterItem, value: FilterValue) {
    const { filterData, default: defaults = [] } = this.props;
    return filterAddress("", addressFilters(withChoice(filterData(search), item, value), defaults));
  }

  private write(chosen: string, typed = this.typed, way: "push" | "replace" = "push") {
    const { filterData, default: defaults = [], url, history } = this.props;
    // What a choice has emptied may begin with a choice of its own.
    const filters = addressFilters(filterData(chosen), defaults);
    if (typed) filters.push({ name: "search", value: typed });
    history[way](filterAddress(url, filters));
    this.setState({ written: history.location.search });
  }

  /** A search is one step for Back, however many letters it has. */
  private readonly onSearch = (text: string) =>
    this.write(this.search, text, this.typed ? "replace" : "push");

  private readonly open = () => this.setState({ draft: this.search });

  private readonly close = () => this.setState({ draft: undefined });

  private readonly apply = () => {
    this.write(this.state.draft!);
    this.close();
  };

  private drawBar(items: GenericFilterItem[]) {
    const { searchObject, backgroundWhite, is_all_disabled, rangePickerConfig } = this.props;
    const shown = items.filter((item) => !item.is_inside_filter_drawer && !item.hideField);
    if (shown.length === 0 && !searchObject) return null;
    return (
      <FilterSelectWithSearch
        filterData={shown.map((item) => ({
          ...item,
          label: item.no_outside_label ? undefined : item.label,
          // A label that is not shown still names its control.
          placeholder: item.placeholder ?? spokenLabel(item.label),
        }))}
        applyFilterSelect={(value, place) => this.write(this.addressAfter(this.search, shown[place]!, value))}
        searchObject={searchObject && { ...searchObject, value: this.typed }}
        onSearch={this.onSearch}
        backgroundWhite={backgroundWhite}
        is_all_disabled={is_all_disabled}
        rangePickerConfig={rangePickerConfig}
      />
    );
  }

  private drawDrawer(items: GenericFilterItem[]) {
    const { width = "100%", height = "100%", rangePickerConfig } = this.props;
    return (
      <AntDrawer
        className="generic-filter-drawer"
        title="Filter"
        visible={this.state.draft !== undefined}
        closable={false}
        destroyOnClose
        width={width}
        height={height}
        onClose={this.close}
        footer={
          <div className="all-button">
            <AntButton className="action-button" onClick={this.close}>
              Cancel
            </AntButton>
            <AntButton type="primary" className="action-button submit" onClick={this.apply}>
              Apply
            </AntButton>
          </div>
        }
      >
        <div className="gnrc-field-body">
          {items
            .filter((item) => !item.is_outside_filter_drawer && !item.hideField)
            .map((item) => (
              <DrawerField
                key={item.url_name}
                item={item}
                rangePickerConfig={rangePickerConfig}
                onChange={(value) =>
                  this.setState(({ draft = "" }) => ({ draft: this.addressAfter(draft, item, value) }))
                }
              />
            ))}
        </div>
      </AntDrawer>
    );
  }

  private drawIcon() {
    const { backgroundWhite, is_all_disabled, hideIconCount } = this.props;
    const count = filterPiecesOf(this.search).length;
    return (
      <button
        type="button"
        className={classes(
          "generic-filter-icon",
          count > 0 && "filtered",
          backgroundWhite && "gfi-bck-fff",
          is_all_disabled && "gfi-bck-grey",
        )}
        aria-label={count ? `More filters, ${count} at work` : "More filters"}
        disabled={is_all_disabled}
        onClick={this.open}
      >
        <FilterOutlined />
        {count > 0 && !hideIconCount && <span className="generic-filter-length">{count}</span>}
      </button>
    );
  }

  override render() {
    const { filterData, isFlexWrap, children } = this.props;
    const { draft } = this.state;
    const items = filterData(this.search);
    return (
      <div id="generic_filter">
        {this.drawDrawer(draft === undefined ? items : filterData(draft))}
        <div className={classes("generic-filter-options", isFlexWrap && "gnrc-fil-wrap")}>
          {this.drawBar(items)}
          {children}
          {items.some((item) => !item.is_outside_filter_drawer) && this.drawIcon()}
        </div>
      </div>
    );
  }
}
