import { useState } from "react";
import { endOf, lastDays, reportRangePresets, today, type TimeRange, tripRangePresets } from "@/data/time";
import { AntRangePicker } from "@/kit/dates/AntRangePicker";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "@/kit/dates/SelectWithRangepicker";
import {
  type FilterItem,
  FilterSelectWithSearch,
  type FilterValue,
} from "@/kit/filters/FilterSelectWithSearch";
import { MobileFilterBox } from "@/kit/filters/MobileFilterBox";
import { Piece, Pieces } from "../Piece";

const { ranges, datePickerConfig } = reportRangePresets;
const config = { ...datePickerConfig, disabledDate: (at: number) => at >= endOf("day") };

function Range(props: SelectWithRangepickerProps) {
  const [reports, setReports] = useState<string[]>([]);
  return (
    <>
      <SelectWithRangepicker
        ranges={ranges}
        config={config}
        {...props}
        onRangeChange={(range, isCustom) =>
          setReports((before) => [...before, `${range.join("-") || "none"} ${isCustom}`])
        }
      />
      <p data-reports="">{reports.join(", ")}</p>
    </>
  );
}

function TrendRange() {
  const [chosen, choose] = useState("today");
  const [[from, upto], setRange] = useState<TimeRange>(today);
  return (
    <ParamDateRangeSelector
      paramRanges={[
        { value: "last_24_hrs", title: "Last 24 hrs" },
        { value: "today", title: "Today" },
        { value: "yesterday", title: "Yesterday" },
        { value: "last_7_days", title: "Last 7 days" },
        { value: "custom", title: "Custom" },
      ]}
      selected_param_date_range={chosen}
      paramRangeChange={choose}
      from_time={from}
      upto_time={upto}
      onOk={setRange}
      customBackBtnClicked={() => choose("today")}
    />
  );
}

function AnyDate() {
  const [range, setRange] = useState<TimeRange>();
  const [at, setAt] = useState<number>();
  return (
    <>
      <AntRangePicker
        config={{ ...config, showTime: true, format: "DD-MMM-YYYY, HH:mm", ranges: () => ({}) }}
        value={range}
        onChange={setRange}
      />
      <AntRangePicker
        type="date_picker_default"
        format="DD MMM YYYY"
        showNow={false}
        placeholder="Select Date"
        value={at}
        onChange={setAt}
      />
    </>
  );
}

const categories = [
  { value: 18, title: "Generator set" },
  { value: 71, title: "Fuel tank" },
  { value: 22, title: "Station for PM<sub>2.5</sub> and other fine dust in the open air" },
];
const bar: FilterItem[] = [
  {
    optionData: categories,
    placeholder: "Thing Category",
    allowClear: true,
    sorted: true,
    label: "Category",
  },
  {
    optionData: categories,
    placeholder: "Device Type",
    multiSelect: true,
    filterType: "device-type",
    label: "Device type",
  },
  { optionData: categories.slice(0, 1), placeholder: "Not worth showing" },
  { type: "date", label: "Date range", noDefaultValue: true, allowClear: true },
  { type: "range_picker", label: "Months" },
];

function Bar({ withAll }: { withAll?: boolean }) {
  const [values, setValues] = useState<FilterValue[]>(["18", [71, 22], "", "", ""]);
  const [search, setSearch] = useState("");
  const [suggested, suggest] = useState("");
  const [radio, choose] = useState<string | number>("");
  return (
    <FilterSelectWithSearch
      filterData={bar.map((item, index) => ({ ...item, selectValue: values[index] }))}
      applyFilterSelect={(value, position) =>
        setValues(values.map((old, index) => (index === position ? value : old)))
      }
      searchObject={{ value: search, placeholder: "Search by name" }}
      onSearch={setSearch}
      {...(withAll && {
        searchDropdownObject: { value: suggested, dropdownList: ["Pump A", "pump B", "Valve"] },
        onSearchDropdown: suggest,
        filterRadioObject: {
          radioValue: radio,
          optionList: [
            { value: "all", title: "All Assets" },
            { value: "on_rent", title: "On Rent" },
          ],
        },
        onRadioChange: choose,
        isClear: true,
        clearAllFilter: () => {
          setValues(["", [], "", "", ""]);
          setSearch("");
          suggest("");
        },
      })}
    />
  );
}

export default function FiltersAndDates() {
  const [from, upto] = lastDays(3);
  return (
    <Pieces>
      <Piece name="FilterSelectWithSearch" wide>
        <Bar withAll />
      </Piece>
      <Piece name="FilterSelectWithSearch without values, MobileFilterBox" wide>
        <FilterSelectWithSearch
          filterData={bar.map((item) => ({ ...item, label: undefined, loading: true }))}
          noSpaceForFilterTag
          is_all_disabled
        />
        <FilterSelectWithSearch />
        <MobileFilterBox /> <MobileFilterBox only_icon />
      </Piece>
      <Piece name="SelectWithRangepicker: the first range, a custom one, none, months">
        <Range />
        <Range fromTime={from} uptoTime={upto} />
        <Range ranges={tripRangePresets.trips.ranges} noDefaultValue allowClear style_type="dotted" prefix />
        <Range picker="month" fromTime={from} uptoTime={upto} config={{ format: "MMMM-YYYY" }} />
        <SelectWithRangepicker />
      </Piece>
      <Piece name="ParamDateRangeSelector">
        <TrendRange />
        <ParamDateRangeSelector />
      </Piece>
      <Piece name="AntRangePicker">
        <AnyDate />
        <AntRangePicker />
      </Piece>
    </Pieces>
  );
}
