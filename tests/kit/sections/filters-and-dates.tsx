import { type ComponentProps, useState } from "react";
import { type RouterProps, withRouter } from "@/app/with-router";
import { endOf, lastDays, reportRangePresets, today, type TimeRange, tripRangePresets } from "@/data/time";
import { AntRangePicker } from "@/kit/dates/AntRangePicker";
import { ParamDateRangeSelector } from "@/kit/dates/ParamDateRangeSelector";
import { SelectWithRangepicker, type SelectWithRangepickerProps } from "@/kit/dates/SelectWithRangepicker";
import {
  type FilterItem,
  FilterSelectWithSearch,
  type FilterValue,
} from "@/kit/filters/FilterSelectWithSearch";
import { readFilter } from "@/kit/filters/address";
import { AntTreeSelect } from "@/kit/filters/AntTreeSelect";
import { DrawerFilter } from "@/kit/filters/DrawerFilter";
import { GenericFilter, type GenericFilterItem } from "@/kit/filters/GenericFilter";
import { MobileFilterBox } from "@/kit/filters/MobileFilterBox";
import { SelectWithFilter } from "@/kit/filters/SelectWithFilter";
import { TreeFilterSearchBar } from "@/kit/filters/TreeFilterSearchBar";
import { Piece as Card, Pieces } from "../Piece";

const Piece = ({ children, ...card }: ComponentProps<typeof Card>) => (
  <Card {...card}>
    <div style={{ display: "grid", gap: 12 }}>{children}</div>
  </Card>
);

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

const tree = [
  {
    value: "status",
    title: "Status",
    children: [
      { value: "running", title: "Running" },
      { value: "stopped", title: "Stopped" },
    ],
  },
  { value: "fault", title: "With faults" },
];

function Trees() {
  const [chosen, choose] = useState<(string | number)[]>(["status"]);
  const [search, setSearch] = useState("");
  return (
    <>
      <TreeFilterSearchBar
        SearchObjectData={{ value: search, placeholder: "Search DG" }}
        onSearch={setSearch}
        onFilterChange={choose}
        data={{
          treeData: tree,
          selectedOption: chosen,
          filterProperty: { treeCheckable: true, placeholder: "Filter" },
        }}
      />
      <AntTreeSelect
        filterData={{ label: ["Territory"], tree_data: tree, placeholder: "Select Territory" }}
      />
      <AntTreeSelect
        default_type
        treeData={tree}
        placeholder="Plain"
        treeDefaultExpandAll
        style={{ width: 191 }}
      />
      <TreeFilterSearchBar />
    </>
  );
}

const errors = {
  "Network Errors (3)": {
    type: "Network_errors",
    color: "#1f66b5",
    select_arr: [
      { id: "sim", name: "SIM (1)" },
      { id: "signal", name: "Weak signal (2)" },
    ],
  },
  "Power Errors (1)": {
    type: "Power_errors",
    color: "#cf2e2e",
    select_arr: [{ id: "low", name: "Low battery (1)" }],
  },
};

const filters: GenericFilterItem[] = [
  {
    url_name: "category",
    label: "Category",
    placeholder: "Select Category",
    clears: ["status"],
    no_outside_label: true,
    optionData: [{ value: "all", title: "All Assets" }, ...categories],
    selectValue: "all",
  },
  {
    url_name: "status",
    label: "Status",
    placeholder: "Select Status",
    is_inside_filter_drawer: true,
    allowClear: true,
    optionData: [
      { value: 0, title: "Stopped" },
      { value: 1, title: "Running" },
    ],
  },
  {
    url_name: "range",
    label: "Date Range",
    type: "date",
    is_inside_filter_drawer: true,
    ranges,
    datePickerConfig: config,
    noDefaultValue: true,
  },
  { url_name: "end", label: "End Date", type: "date_select", is_inside_filter_drawer: true },
  {
    url_name: "make",
    label: "Make",
    type: "advance",
    input_type: "text",
    selectBefore: true,
    placeholder: "Enter Value",
    is_inside_filter_drawer: true,
  },
  {
    url_name: "kva",
    label: "KVA",
    type: "advance",
    input_type: "number",
    selectBefore: true,
    placeholder: "Enter Value",
    is_inside_filter_drawer: true,
  },
  {
    url_name: "tags",
    label: "Tags",
    type: "advance",
    input_type: "select",
    select_mode: "multiple",
    selectBefore: true,
    before_options: [
      { value: "contains", title: "contains" },
      { value: "empty", title: "is empty" },
    ],
    placeholder: "Select Value",
    is_inside_filter_drawer: true,
    optionData: [
      { value: 1, title: "Night run" },
      { value: 2, title: "Overload" },
    ],
    tagWiseData: { 2: { tag_name: "Overload", tag_color: "#cf2e2e" } },
  },
];

const AddressFilters = withRouter(({ location, history }: RouterProps) => (
  <>
    <GenericFilter
      filterData={(search) =>
        filters.map((item) => ({
          ...item,
          selectValue: readFilter(search, item.url_name) ?? item.selectValue,
        }))
      }
      default={["all", ""]}
      url="/map-view"
      location={location}
      history={history}
      width={window.innerWidth > 576 ? 525 : undefined}
      searchObject={{ placeholder: "Search Assets" }}
    />
    <p data-address="" style={{ overflowWrap: "anywhere" }}>
      {location.search}
    </p>
  </>
));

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
        <MobileFilterBox />
        <div>
          <MobileFilterBox only_icon isFiltering />
        </div>
      </Piece>
      <Piece name="GenericFilter" wide>
        <AddressFilters />
      </Piece>
      <Piece name="DrawerFilter">
        <DrawerFilter filterData={bar} />
        <DrawerFilter only_icon />
      </Piece>
      <Piece name="SelectWithFilter">
        <SelectWithFilter config={errors} />
        <SelectWithFilter />
      </Piece>
      <Piece name="TreeFilterSearchBar, AntTreeSelect">
        <Trees />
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
