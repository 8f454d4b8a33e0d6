import type { RouteProps } from "@/data/access";
import { disableDateBeyondTwoYears, rangePickerDefaults, tripRangePresets } from "@/data/time";
import { GenericFilter } from "@/kit/filters/GenericFilter";
import { type BarSetting, createFilterData } from "./bar";
import { unset } from "./fields";
import { filterOf, type TripFilter } from "./filter";

interface Props extends BarSetting, Pick<RouteProps, "history" | "location"> {
  filter: TripFilter;
  isDisabled: boolean;
}

export function TripFilterBar({ filter, isDisabled, history, location, ...setting }: Props) {
  const [from_time, upto_time] = filter.range;
  const disabledDate = disableDateBeyondTwoYears.bind({ state: { from_time, upto_time } });
  const { ranges } = tripRangePresets[setting.pageType];
  const [first] = setting.catalogue.categories;
  return (
    <GenericFilter
      url={location.pathname}
      {...{ location, history }}
      filterData={(search) => createFilterData(filterOf(search, first?.value, ranges) ?? filter, setting)}
      default={Object.values(unset)}
      rangePickerConfig={{ ranges, datePickerConfig: { ...rangePickerDefaults, disabledDate } }}
      width={setting.isNarrow ? "100%" : 525}
      is_all_disabled={isDisabled}
      isFlexWrap
      hideIconCount
      backgroundWhite
    />
  );
}
