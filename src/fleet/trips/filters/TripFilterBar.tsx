import { Component } from "react";
import type { RouteProps } from "@/data/access";
import { disableDateBeyondTwoYears, rangePickerDefaults, tripRangePresets } from "@/data/time";
import { filterTextOf } from "@/kit/filters/address";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import type { PageType } from "../kinds";
import { applyFilterSelect, type BarSetting, createFilterData } from "./bar";
import { unset } from "./fields";
import type { TripFilter } from "./filter";

interface Props extends BarSetting, Pick<RouteProps, "history" | "location"> {
  filter: TripFilter;
  pageType: PageType;
  isDisabled: boolean;
}

interface State {
  /** How often the address has changed without the bar, as it does on Back. */
  restarts: number;
}

/** The bar reads its values once, so it starts anew when they come from elsewhere. */
export class TripFilterBar extends Component<Props, State> {
  override state: State = { restarts: 0 };
  private known = filterTextOf(this.props.location.search);

  override componentDidUpdate(previous: Props) {
    const text = filterTextOf(this.props.location.search);
    if (this.props.filter === previous.filter || text === this.known) return;
    this.known = text;
    this.restart();
  }

  private restart() {
    this.setState(({ restarts }) => ({ restarts: restarts + 1 }));
  }

  private readonly onUrlChange = () => {
    this.known = filterTextOf(this.props.history.location.search);
  };

  override render() {
    const { filter, pageType, isNarrow, isDisabled, history, location } = this.props;
    const [from_time, upto_time] = filter.range;
    const disabledDate = disableDateBeyondTwoYears.bind({ state: { from_time, upto_time } });
    return (
      <GenericFilter
        key={`${this.state.restarts} ${isNarrow}`}
        url={location.pathname}
        history={history}
        filterData={createFilterData(filter, this.props)}
        default={Object.values(unset)}
        rangePickerConfig={{
          ranges: tripRangePresets[pageType].ranges,
          datePickerConfig: { ...rangePickerDefaults, disabledDate },
        }}
        panelFilterSelect={(values, url_name) => applyFilterSelect(values, url_name, this.props)}
        onUrlChange={this.onUrlChange}
        width={isNarrow ? "100%" : 525}
        is_all_disabled={isDisabled}
        isFlexWrap
        hideIconCount
        backgroundWhite
      />
    );
  }
}
