import { Component, type ReactNode } from "react";
import FilterOutlined from "@ant-design/icons/FilterOutlined";
import { cloneDeep } from "es-toolkit";
import type { RouteProps } from "@/data/access";
import { spokenLabel } from "@/kit/controls/spoken-label";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import { filterAddress, filterPiecesOf } from "./address";
import { DrawerField } from "./DrawerField";
import { FilterSelectWithSearch, type FilterSelectWithSearchProps } from "./FilterSelectWithSearch";
import type { FilterValue } from "./items";
import { addressFilters, type GenericFilterItem, getPanelFilterData, type PanelFilterAnswer } from "./panel";
import "./GenericFilter.css";

export type { GenericFilterItem, PanelFilterAnswer } from "./panel";

export interface GenericFilterProps extends Pick<
  FilterSelectWithSearchProps,
  "searchObject" | "rangePickerConfig" | "backgroundWhite" | "is_all_disabled"
> {
  /** Read once: another list needs a new bar. */
  filterData?: GenericFilterItem[];
  /** Values that choose nothing, whichever filter holds them. */
  default?: FilterValue[];
  /** The page's address without its filters. */
  url: string;
  history: Pick<RouteProps["history"], "location" | "push" | "replace">;
  /** The page's answer to a change: what it clears, and which options are left. */
  panelFilterSelect(values: FilterValue[], url_name: string): PanelFilterAnswer | undefined | void;
  /** The address has changed: for a page that doesn't follow it by itself. */
  onUrlChange?: () => void;
  /** Size of the drawer. */
  width?: number | string;
  height?: number | string;
  isFlexWrap?: boolean;
  hideIconCount?: boolean;
  children?: ReactNode;
}

interface State {
  /** The filters with the options that the page's last answer left. */
  panel_filter_data: GenericFilterItem[];
  /** What the address holds. */
  selectedValues: FilterValue[];
  /** What the drawer shows, until it is applied. */
  selected_values_inside_panel: FilterValue[];
  /** The filters as they were when the drawer opened. */
  default_panel_filter_data: GenericFilterItem[];
  icon_clicked: boolean;
  search: string;
  /** Filters in the address. */
  count: number;
}

const replaced = (values: FilterValue[], position: number, value: FilterValue) =>
  values.map((old, place) => (place === position ? (value ?? "") : old));

/** A filter bar whose choice lives in the page's address, with a drawer for further filters. */
export class GenericFilter extends Component<GenericFilterProps, State> {
  override state = this.getStart();

  private getStart(): State {
    const panel_filter_data = cloneDeep(this.props.filterData ?? []);
    const values = panel_filter_data.map(({ selectValue }) => selectValue);
    return {
      panel_filter_data,
      selectedValues: values,
      selected_values_inside_panel: values,
      default_panel_filter_data: panel_filter_data,
      icon_clicked: false,
      search: this.props.searchObject?.value ?? "",
      count: filterPiecesOf(this.props.history.location.search).length,
    };
  }

  private commonHistoryPush(
    selectedValues: FilterValue[],
    search = this.state.search,
    way: "push" | "replace" = "push",
  ) {
    const { url, default: defaults = [], history, onUrlChange } = this.props;
    const filters = addressFilters(this.state.panel_filter_data, selectedValues, defaults, search);
    this.setState({ count: filters.length });
    history[way](filterAddress(url, filters));
    onUrlChange?.();
  }

  private ask(values: FilterValue[], position: number): Partial<PanelFilterAnswer> {
    return this.props.panelFilterSelect(values, this.state.panel_filter_data[position]!.url_name) ?? {};
  }

  private readonly optionOnChange = (value: FilterValue, position: number) => {
    const changed = replaced(this.state.selectedValues, position, value);
    const { selected_values = changed } = this.ask(changed, position);
    // What the change has cleared decides on the options, too.
    const answer = this.ask(selected_values, position);
    this.setState(({ panel_filter_data }) => ({
      panel_filter_data: getPanelFilterData(panel_filter_data, answer),
      selectedValues: selected_values,
      selected_values_inside_panel: selected_values,
    }));
    this.commonHistoryPush(selected_values);
  };

  private readonly optionOnChangeInsidePanel = (value: FilterValue, position: number) => {
    const changed = replaced(this.state.selected_values_inside_panel, position, value);
    const answer = this.ask(changed, position);
    this.setState(({ panel_filter_data }) => ({
      panel_filter_data: getPanelFilterData(panel_filter_data, answer),
      selected_values_inside_panel: answer.selected_values ?? changed,
    }));
  };

  private readonly filterIconClicked = () =>
    this.setState(({ panel_filter_data }) => ({
      default_panel_filter_data: panel_filter_data,
      icon_clicked: true,
    }));

  private readonly submitButtonClick = () => {
    const { selected_values_inside_panel } = this.state;
    this.setState({ selectedValues: selected_values_inside_panel, icon_clicked: false });
    this.commonHistoryPush(selected_values_inside_panel);
  };

  private readonly drawerOnClose = () =>
    this.setState(({ selectedValues, default_panel_filter_data }) => ({
      panel_filter_data: default_panel_filter_data,
      selected_values_inside_panel: selectedValues,
      icon_clicked: false,
    }));

  /** A search is one step for Back, however many letters it has. */
  private readonly onSearch = (search: string) => {
    const { selectedValues, search: typed } = this.state;
    this.setState({ search });
    this.commonHistoryPush(selectedValues, search, typed ? "replace" : "push");
  };

  /** The filters of the bar, each with its place among all. */
  private filterOutSidePanel() {
    return this.state.panel_filter_data
      .map((item, position) => ({ item, position }))
      .filter(({ item }) => !item.is_inside_filter_drawer && !item.hideField);
  }

  private drawBar() {
    const { searchObject, backgroundWhite, is_all_disabled, rangePickerConfig } = this.props;
    const shown = this.filterOutSidePanel();
    if (shown.length === 0 && !searchObject) return null;
    return (
      <FilterSelectWithSearch
        filterData={shown.map(({ item, position }) => ({
          ...item,
          label: item.no_outside_label ? undefined : item.label,
          // A label that is not shown still names its control.
          placeholder: item.placeholder ?? spokenLabel(item.label),
          selectValue: this.state.selectedValues[position],
        }))}
        applyFilterSelect={(value, place) => this.optionOnChange(value, shown[place]!.position)}
        searchObject={searchObject && { ...searchObject, value: this.state.search }}
        onSearch={this.onSearch}
        backgroundWhite={backgroundWhite}
        is_all_disabled={is_all_disabled}
        rangePickerConfig={rangePickerConfig}
      />
    );
  }

  private getAllSelects() {
    const { filterData = [], rangePickerConfig } = this.props;
    return this.state.panel_filter_data.map((item, position) => {
      if (item.is_outside_filter_drawer || item.hideField) return null;
      const live = item.is_options_dynamic && filterData.find(({ url_name }) => url_name === item.url_name);
      return (
        <DrawerField
          key={item.url_name}
          item={{
            ...item,
            ...(live && { optionData: live.optionData ?? item.optionData, tagWiseData: live.tagWiseData }),
            selectValue: this.state.selected_values_inside_panel[position],
          }}
          rangePickerConfig={rangePickerConfig}
          onChange={(value) => this.optionOnChangeInsidePanel(value, position)}
        />
      );
    });
  }

  private drawIcon() {
    const { backgroundWhite, is_all_disabled, hideIconCount } = this.props;
    const { count } = this.state;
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
        onClick={this.filterIconClicked}
      >
        <FilterOutlined />
        {count > 0 && !hideIconCount && <span className="generic-filter-length">{count}</span>}
      </button>
    );
  }

  override render() {
    const { width = "100%", height = "100%", isFlexWrap, children } = this.props;
    return (
      <div id="generic_filter">
        <AntDrawer
          className="generic-filter-drawer"
          title="Filter"
          visible={this.state.icon_clicked}
          closable={false}
          destroyOnClose
          width={width}
          height={height}
          onClose={this.drawerOnClose}
          footer={
            <div className="all-button">
              <AntButton className="action-button" onClick={this.drawerOnClose}>
                Cancel
              </AntButton>
              <AntButton type="primary" className="action-button submit" onClick={this.submitButtonClick}>
                Apply
              </AntButton>
            </div>
          }
        >
          <div className="gnrc-field-body">{this.getAllSelects()}</div>
        </AntDrawer>
        <div className={classes("generic-filter-options", isFlexWrap && "gnrc-fil-wrap")}>
          {this.drawBar()}
          {children}
          {this.state.panel_filter_data.some((item) => !item.is_outside_filter_drawer) && this.drawIcon()}
        </div>
      </div>
    );
  }
}
