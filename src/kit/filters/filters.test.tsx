import { useState } from "react";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { setUserZone, type TimeRange } from "@/data/time";
import { choose, enterDate, offered, press, textsOf, type } from "@/kit/fake-user";
import { type FilterItem, FilterSelectWithSearch, type FilterValue } from "./FilterSelectWithSearch";
import { readFilter } from "./address";
import { DrawerField } from "./DrawerField";
import { DrawerFilter } from "./DrawerFilter";
import { GenericFilter, type GenericFilterItem } from "./GenericFilter";
import { countText, isSet, isWorthShowing, readRange, selectItem } from "./items";
import { SelectWithFilter } from "./SelectWithFilter";
import { suggestionsOf } from "./SuggestBox";
import { TreeFilterSearchBar } from "./TreeFilterSearchBar";

const screenKind = vi.hoisted(() => ({ isTouchScreen: false }));
vi.mock("@/kit/controls/touch", () => screenKind);

const options = [
  { value: 0, title: "Stopped" },
  { value: 1, title: "Running" },
  { value: 2, title: "Offline" },
];

test("zero is a choice; nothing, the empty text and no number are none", () => {
  expect([0, [1], "a"].every(isSet)).toBe(true);
  expect([undefined, null, "", Number.NaN, []].some(isSet)).toBe(false);
});

test.each([
  ["1700000000-1700003600", [1700000000, 1700003600]],
  ["-", undefined],
  ["1700000000-x", undefined],
  [undefined, undefined],
])("the range in %s", (value, range) => {
  expect(readRange(value)).toEqual(range);
});

test("a select counts its values by what they are", () => {
  const chosen = { optionData: options, selectValue: [0, 1, 2] };
  expect(countText({ ...chosen, filterType: "device-type" })).toBe("3 Device Type Selected");
  expect(countText({ ...chosen, selectValue: [0] })).toBe("1  Selected");
  expect(countText({ ...chosen, selectValue: [0, 2] })).toBe("2  Selected");
  expect(countText({ optionData: options.slice(0, 1), selectValue: [] })).toBe("1  Selected");
});

test("a bar shows a select with something to choose", () => {
  expect(isWorthShowing({ optionData: options.slice(0, 1) })).toBe(false);
  expect(isWorthShowing({ optionData: options.slice(0, 1), showSingleOption: true })).toBe(true);
  expect(isWorthShowing({})).toBe(false);
  expect(isWorthShowing({ optionData: [], loading: true })).toBe(true);
});

test.each<[item: FilterItem, isMarked: boolean]>([
  [{ optionData: options, selectValue: 1 }, true],
  [{ optionData: options, selectValue: 1, allClearDisabled: true }, false],
  [{ type: "date", selectValue: "Last_Week" }, false],
  [{ type: "date", selectValue: "Last_Week", noDefaultValue: true }, true],
  [{ type: "date", selectValue: "", noDefaultValue: true }, false],
])("a phone's filter box with an unused filter and %o is marked: %s", (item, isMarked) => {
  render(<DrawerFilter filterData={[{ optionData: options }, item]} />);
  expect(screen.queryByTitle("A filter is set") !== null).toBe(isMarked);
});

test("suggestions contain the typed text, whatever its case, each once", () => {
  expect(suggestionsOf(["Pump A", "Pump A", "pump B", "Valve"], "PUMP")).toEqual(["Pump A", "pump B"]);
  expect(suggestionsOf(["Pump A"], "")).toEqual([]);
});

const openSelect = (name: string) => fireEvent.mouseDown(screen.getByRole("combobox", { name }));

test("a filter bar reports changes with the place among all items, and clears them all", () => {
  const apply = vi.fn<(value: FilterValue, position: number) => void>();
  const clearAllFilter = vi.fn<() => void>();
  const filterData: FilterItem[] = [
    { optionData: options.slice(0, 1), placeholder: "Only one" },
    { optionData: options, placeholder: "Status", selectValue: "0" },
    // An address has brought its value.
    {
      optionData: options,
      placeholder: "Tags",
      filterType: "tag",
      multiSelect: true,
      showSearch: true,
      selectValue: ["1"],
      allClearDisabled: true,
    },
  ];
  const bar = (items: FilterItem[]) => (
    <FilterSelectWithSearch
      filterData={items}
      applyFilterSelect={apply}
      isClear
      clearAllFilter={clearAllFilter}
    />
  );
  // What a select offers may change with another filter.
  const offersLess = filterData.map((item) => ({ ...item, optionData: item.optionData!.slice(0, 2) }));
  const { rerender } = render(bar(offersLess));
  rerender(bar(filterData));
  expect(screen.queryByRole("combobox", { name: "Only one" })).toBeNull();
  expect(screen.getByText("Stopped")).toBeTruthy();
  screen.getByText("1 Tag Selected");
  // What stands in its own select needs no second place.
  expect(screen.getAllByLabelText(/^Remove/).map(({ ariaLabel }) => ariaLabel)).toEqual(["Remove Running"]);
  openSelect("Status");
  fireEvent.click(screen.getByTitle("Offline"));
  expect(apply).toHaveBeenLastCalledWith(2, 1);
  openSelect("Tags");
  fireEvent.click(screen.getAllByTitle("Offline").at(-1)!);
  expect(apply).toHaveBeenLastCalledWith([1, 2], 2);
  fireEvent.click(screen.getByRole("button", { name: "Remove Running" }));
  expect(apply).toHaveBeenLastCalledWith([], 2);
  fireEvent.click(screen.getByText("Clear All Filters"));
  expect(clearAllFilter).toHaveBeenCalledOnce();
  rerender(bar([filterData[2]!]));
  expect(screen.queryByText("Clear All Filters")).toBeNull();
  // What is searched for narrows the list as well.
  for (const search of ["searchObject", "searchDropdownObject"]) {
    rerender(<FilterSelectWithSearch isClear {...{ [search]: { value: "DG 1" } }} />);
    screen.getByText("Clear All Filters");
  }
});

test("of a row of buttons the pressed one is marked once the page has taken it", async () => {
  function Page() {
    const [radioValue, onRadioChange] = useState<string | number>();
    return (
      <FilterSelectWithSearch
        {...{ filterRadioObject: { optionList: options, radioValue }, onRadioChange }}
      />
    );
  }
  render(<Page />);
  const marked = () => textsOf(".ant-radio-button-wrapper-checked");
  expect(marked()).toEqual(["Stopped"]);
  await press("Offline");
  expect(marked()).toEqual(["Offline"]);
});

test("a select lists its choices in order, takes none that is disabled, can be emptied, and waits while its page loads", async () => {
  const apply = vi.fn();
  const sites = ["Pune", "Agra", "Delhi"].map((title) => ({
    value: title,
    title,
    disabled: title === "Delhi",
  }));
  const item = selectItem("Site", sites, { sorted: true, selectValue: "Pune" });
  const bar = (more: FilterItem, is_all_disabled = false) => (
    <FilterSelectWithSearch
      filterData={[{ ...item, ...more }]}
      applyFilterSelect={apply}
      is_all_disabled={is_all_disabled}
    />
  );
  const { rerender } = render(bar({}));
  openSelect("Site");
  expect(offered()).toEqual(["Agra", "Delhi", "Pune"]);
  fireEvent.click(screen.getByTitle("Delhi"));
  fireEvent.click(document.querySelector(".ant-select-clear")!);
  expect(apply.mock.calls).toEqual([[undefined, 0]]);
  const field = screen.getByRole<HTMLInputElement>("combobox");
  for (const waiting of [bar({ loading: true }), bar({ disabled: true }), bar({}, true)]) {
    rerender(waiting);
    expect(field.disabled).toBe(true);
  }
  rerender(bar({}));
  expect(field.disabled).toBe(false);
});

test("on a phone a long list of choices can be searched, and no keyboard covers one that is seen at once", () => {
  screenKind.isTouchScreen = true;
  const customers = Array.from({ length: 9 }, (_, value) => ({ value, title: `Customer ${value}` }));
  const filterData = [
    { placeholder: "Status", optionData: customers.slice(0, 8) },
    { placeholder: "Customer", optionData: customers },
  ];
  render(<FilterSelectWithSearch filterData={filterData} />);
  screenKind.isTouchScreen = false;
  expect(screen.getByLabelText("Status")).toHaveProperty("readOnly", true);
  type("Customer", "r 7");
  expect(offered()).toEqual(["Customer 7"]);
});

test.each(["bar", "drawer"])(
  "one of the page's periods is chosen by its name in the %s, stands there, and can be taken away again",
  async (place) => {
    const item = {
      ...{ url_name: "range", type: "date", placeholder: "Days" },
      ...{ noDefaultValue: true, allowClear: true },
    };
    const told: FilterValue[] = [];
    const rangePickerConfig = { ranges: () => ({ "Last Shift": [0, 28_800] as TimeRange }) };
    const Page = () => {
      const [selectValue, setValue] = useState<FilterValue>();
      const onChange = (value: FilterValue) => {
        told.push(value);
        setValue(value);
      };
      const chosen = { ...item, selectValue };
      if (place === "drawer") return <DrawerField item={chosen} {...{ rangePickerConfig, onChange }} />;
      return (
        <FilterSelectWithSearch
          filterData={[chosen]}
          applyFilterSelect={onChange}
          {...{ rangePickerConfig }}
        />
      );
    };
    const { container } = render(<Page />);
    await choose(/./, "Last Shift");
    expect(container.textContent).toContain("Last Shift");
    fireEvent.click(container.querySelector(".ant-select-clear")!);
    expect(told).toEqual(["Last_Shift", ""]);
    expect(container.textContent).not.toContain("Last Shift");
  },
);

test("a range that the page takes back leaves the range select, too", () => {
  const config = { format: "DD-MM-YYYY" };
  const bar = (selectValue: string) => (
    <FilterSelectWithSearch
      filterData={[{ type: "date", selectValue, noDefaultValue: true, datePickerConfig: config }]}
    />
  );
  const { rerender } = render(bar("1700000000-1700003600"));
  expect(screen.getByPlaceholderText<HTMLInputElement>("Start date").value).toBe("14-11-2023");
  rerender(bar(""));
  expect(screen.getByText("Select Range")).toBeTruthy();
});

test("while its page loads, no period can be chosen in a bar", () => {
  const filterData = [
    { type: "date", selectValue: "Last_Week" },
    { type: "range_picker", selectValue: "" },
  ];
  const bar = (isLoading: boolean) => (
    <FilterSelectWithSearch filterData={filterData} is_all_disabled={isLoading} />
  );
  const { container, rerender } = render(bar(true));
  const usable = () => [...container.querySelectorAll("input")].map(({ disabled }) => !disabled);
  expect(usable()).toEqual([false, false, false]);
  rerender(bar(false));
  expect(usable()).toEqual([true, true, true]);
});

const items = (search: string): GenericFilterItem[] => {
  const read = (name: string) => readFilter(search, name);
  return [
    {
      url_name: "category",
      placeholder: "Category",
      optionData: [{ value: 18, title: "Genset" }, ...options],
      selectValue: read("category"),
      clears: ["status"],
    },
    {
      url_name: "status",
      placeholder: "Status",
      optionData: options,
      selectValue: read("status"),
      is_inside_filter_drawer: true,
    },
    {
      url_name: "make",
      label: "Make",
      type: "advance",
      input_type: "text",
      selectValue: read("make"),
      is_inside_filter_drawer: true,
    },
  ];
};

test("filters go into the address: those of the bar at once, those of the drawer when applied", () => {
  const address = { search: "?filter=category:18,status:1" };
  const push = vi.fn((path: string) => {
    address.search = path.replace(/^[^?]*/, "");
  });
  /** A page follows its address in its own time. */
  const bar = (search: string) => (
    <GenericFilter
      url="/map"
      location={{ search }}
      history={{ location: address, push, replace: push }}
      default={["all", ""]}
      filterData={items}
      searchObject={{ placeholder: "Search Assets" }}
    />
  );
  const { rerender } = render(bar(address.search));
  const search = screen.getByPlaceholderText<HTMLInputElement>("Search Assets");
  const openDrawer = () => fireEvent.click(screen.getByRole("button", { name: /More filters/ }));
  openSelect("Category");
  fireEvent.click(screen.getByTitle("Running"));
  expect(push).toHaveBeenLastCalledWith("/map?filter=category:1");
  fireEvent.change(search, { target: { value: "pump " } });
  expect(search.value).toBe("pump ");
  expect(push).toHaveBeenLastCalledWith("/map?filter=category:1,search:pump%20");
  expect(screen.getByRole("button", { name: "More filters, 2 at work" })).toBeTruthy();

  openDrawer();
  expect(document.querySelector(".ant-drawer-open")).not.toBeNull();
  openSelect("Status");
  fireEvent.click(screen.getAllByTitle("Stopped").at(-1)!);
  fireEvent.change(screen.getByRole("textbox", { name: "Make" }), { target: { value: "a,b" } });
  expect(textsOf(".gnrc-field-body .ant-select").slice(0, 2)).toEqual(["Running", "Stopped"]);
  expect(push).toHaveBeenCalledTimes(2);
  fireEvent.click(screen.getByRole("button", { name: "Apply" }));
  expect(push).toHaveBeenLastCalledWith("/map?filter=category:1,status:0,make:contains_a%2Cb,search:pump%20");
  expect(document.querySelector(".ant-drawer-open")).toBeNull();

  openDrawer();
  fireEvent.change(screen.getByRole("textbox", { name: "Make" }), { target: { value: "other" } });
  fireEvent.click(screen.getByRole("button", { name: "Cancel" }));
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
  openDrawer();
  expect(screen.getByRole<HTMLInputElement>("textbox", { name: "Make" }).value).toBe("a,b");
  // A press beside it closes it, too, and applies nothing.
  fireEvent.change(screen.getByRole("textbox", { name: "Make" }), { target: { value: "other" } });
  fireEvent.click(document.querySelector(".ant-drawer-mask")!);
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
  expect(push).toHaveBeenCalledTimes(3);

  address.search = "?filter=category:2";
  rerender(bar(address.search));
  expect(search.value).toBe("");
  expect(screen.getByRole("button", { name: "More filters, 1 at work" })).toBeTruthy();

  // As after a reload.
  cleanup();
  render(bar("?filter=category:2,search:fan"));
  expect(screen.getByPlaceholderText("Search Assets")).toHaveProperty("value", "fan");
  expect(textsOf("#generic_filter .ant-select")).toEqual(["Offline"]);
});

test("each filter stands where it belongs, what chooses nothing isn't in the address, and a search is one step for Back", async () => {
  const address = { search: "?filter=phase:1" };
  const steps: string[] = [];
  const go = (way: string) => (path: string) => {
    steps.push(`${way} ${path}`);
    address.search = path.replace(/^[^?]*/, "");
  };
  const filterData = (search: string): GenericFilterItem[] => [
    { url_name: "make", label: "Make", type: "advance", input_type: "text", is_inside_filter_drawer: true },
    // It comes from a link, and stays.
    {
      url_name: "phase",
      label: "Phase",
      optionData: options,
      hideField: true,
      selectValue: readFilter(search, "phase"),
    },
    {
      ...{ url_name: "status", label: "Status", is_outside_filter_drawer: true },
      optionData: [{ value: "all", title: "All" }, ...options],
      selectValue: readFilter(search, "status") ?? "all",
    },
  ];
  const history = { location: address, push: go("push"), replace: go("replace") };
  const search = { placeholder: "Search Assets" };
  const page = { url: "/trips", default: ["all"], location: { ...address }, searchObject: search };
  render(<GenericFilter {...page} {...{ history, filterData }} />);
  expect(textsOf(".select-label")).toEqual(["Status"]);
  await choose("Status", "Running");
  type("Search Assets", "p");
  type("Search Assets", "pu");
  await choose("Status", "All");
  expect(steps).toEqual([
    "push /trips?filter=phase:1,status:1",
    "push /trips?filter=phase:1,status:1,search:p",
    "replace /trips?filter=phase:1,status:1,search:pu",
    "push /trips?filter=phase:1,search:pu",
  ]);
  await press(/^More filters/);
  expect(textsOf(".gnrc-field-body .label")).toEqual(["Make"]);
  // Without a filter inside the drawer nothing opens one.
  cleanup();
  render(<GenericFilter {...page} history={history} filterData={(now) => filterData(now).slice(2)} />);
  expect(textsOf(".select-label")).toEqual(["Status"]);
  expect(screen.queryByLabelText(/^More filters/)).toBeNull();
});

test("the cross beside a tag filter's category empties it, and leaves the tags, which count until they are removed", () => {
  const config = { Entity: { type: "entity", select_arr: [{ id: 1, name: "Device" }] } };
  const told = vi.fn();
  const { container } = render(<SelectWithFilter config={config} onFilterChange={told} />);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Filter" }));
  fireEvent.click(screen.getByTitle("Entity"));
  fireEvent.click(screen.getByTitle("Device"));
  const category = container.querySelector(".filter-select")!;
  fireEvent.mouseDown(category.querySelector(".ant-select-clear")!);
  fireEvent.click(category.querySelector(".ant-select-clear")!);
  expect(category.textContent).toBe("Filter");
  expect(told.mock.calls).toEqual([[{ entity: [1] }]]);
  fireEvent.click(screen.getByRole("button", { name: "Remove Device" }));
  expect(told.mock.lastCall).toEqual([{}]);
  expect(screen.queryByRole("button", { name: "Remove Device" })).toBeNull();
});

test("in a tag filter each value is found by its name, and counts for the category under which it was chosen", async () => {
  const config = {
    Kind: { type: "kind", select_arr: [{ id: 18, name: "Genset" }] },
    User: {
      type: "user",
      select_arr: [
        { id: 505, name: "Asha Rao" },
        { id: 506, name: "Ben Cole" },
      ],
    },
  };
  const told = vi.fn();
  render(<SelectWithFilter config={config} defaultValue={{ kind: [18] }} onFilterChange={told} />);
  await choose("Filter", "User");
  type("Values of User", "cole");
  expect(screen.queryByTitle("Asha Rao")).toBeNull();
  await choose("Values of User", "Ben Cole");
  expect(told.mock.calls).toEqual([[{ kind: [18], user: [506] }]]);
});

test("a group chosen in a tree stands below it under its name, and goes without the others", () => {
  const onFilterChange = vi.fn();
  const treeData = [
    { value: "north", title: "North", children: [{ value: 7, title: "Mill" }] },
    { value: "south", title: "South" },
  ];
  const bar = (selectedOption: (string | number)[]) => (
    <TreeFilterSearchBar
      data={{ treeData, selectedOption, filterProperty: { treeCheckable: true } }}
      onFilterChange={onFilterChange}
    />
  );
  const { rerender } = render(bar([7, "south"]));
  fireEvent.click(screen.getByRole("button", { name: "Remove Mill" }));
  expect(onFilterChange.mock.calls).toEqual([[["south"]]]);
  rerender(bar(["south"]));
  fireEvent.click(screen.getByRole("button", { name: "Remove South" }));
  expect(onFilterChange.mock.lastCall).toEqual([[]]);
});

test("who ticks the last child of a group in a tree chooses the group", async () => {
  const onFilterChange = vi.fn();
  const children = [
    { value: 7, title: "Mill" },
    { value: 8, title: "Pump" },
  ];
  const treeData = [
    { value: "north", title: "North", children },
    { value: "south", title: "South" },
  ];
  const bar = (selectedOption: (string | number)[]) => (
    <TreeFilterSearchBar
      data={{ treeData, selectedOption, filterProperty: { treeCheckable: true, placeholder: "Sites" } }}
      onFilterChange={onFilterChange}
    />
  );
  const { rerender } = render(bar([7]));
  openSelect("Sites");
  await press("Pump");
  expect(onFilterChange.mock.lastCall![0]).toEqual(["north"]);
  rerender(bar(["north"]));
  await press("Mill");
  expect(onFilterChange.mock.lastCall![0]).toEqual([8]);
});

test("days that are compared begin at the first one's midnight and end with the second", async () => {
  setUserZone("Asia/Kolkata");
  const at = (time: string) => Date.parse(`${time}+05:30`) / 1000;
  const changed = vi.fn<(value: FilterValue) => void>();
  const item: GenericFilterItem = {
    url_name: "due",
    label: "Due",
    type: "date_select",
    selectValue: "between_-",
  };
  const { rerender } = render(<DrawerField item={item} onChange={changed} />);
  const enter = (place: number, day: string) => {
    const field = screen.getAllByRole("textbox")[place]!;
    field.focus();
    fireEvent.change(field, { target: { value: day } });
    act(() => field.blur());
    return changed.mock.lastCall![0];
  };
  const first = enter(0, "05 Mar 2026");
  expect(first).toBe(`between_${at("2026-03-05T00:00:00")}-`);
  rerender(<DrawerField item={{ ...item, selectValue: first }} onChange={changed} />);
  const both = enter(1, "07 Mar 2026");
  expect(both).toBe(`between_${at("2026-03-05T00:00:00")}-${at("2026-03-07T23:59:59")}`);
  // As after a reload.
  rerender(<DrawerField key="anew" item={{ ...item, selectValue: both }} onChange={changed} />);
  expect(screen.getAllByRole<HTMLInputElement>("textbox").map(({ value }) => value)).toEqual([
    "05 Mar 2026",
    "07 Mar 2026",
  ]);
  // As lists read it: what is later is more.
  for (const [name, sign] of [
    ["After", ">"],
    ["Before", "<"],
  ] as const) {
    await choose(/^How to compare/, name);
    expect(changed.mock.lastCall![0]).toMatch(new RegExp(`^${sign}_`));
  }
  setUserZone();
});

test("months that narrow a list count from the first's beginning to the last's end, and are taken back as a whole", () => {
  setUserZone("Asia/Kolkata");
  const at = (time: string) => Date.parse(`${time}+05:30`) / 1000;
  const apply = vi.fn();
  const selectValue = `${at("2026-01-01T00:00:00")}-${at("2026-04-30T23:59:59")}`;
  const item = { type: "range_picker", selectValue };
  const { container } = render(<FilterSelectWithSearch filterData={[item]} applyFilterSelect={apply} />);
  const [from, upto] = screen.getAllByRole<HTMLInputElement>("textbox");
  expect([from!.value, upto!.value]).toEqual(["Jan-2026", "Apr-2026"]);
  from!.focus();
  fireEvent.change(from!, { target: { value: "Mar-2026" } });
  act(() => from!.blur());
  fireEvent.click(container.querySelector(".ant-picker-clear")!);
  expect(apply.mock.calls).toEqual([
    [`${at("2026-03-01T00:00:00")}-${at("2026-04-30T23:59:59")}`, 0],
    ["", 0],
  ]);
  setUserZone();
});

test("months and a search with suggestions beside the filters tell what is chosen and typed", async () => {
  setUserZone("Asia/Kolkata");
  const at = (time: string) => Date.parse(`${time}+05:30`) / 1000;
  const onMonths = vi.fn<(range?: TimeRange) => void>();
  function Page() {
    const [value, onSearchDropdown] = useState("");
    const searchDropdownObject = { value, dropdownList: ["Pump A", "Valve"], placeholder: "Search Parts" };
    return (
      <FilterSelectWithSearch
        datePickerConfig={{ onChange: onMonths }}
        {...{ searchDropdownObject, onSearchDropdown }}
      />
    );
  }
  render(<Page />);
  type("Search Parts", "pu");
  await choose("Search Parts", "Pump A");
  expect(screen.getByLabelText("Search Parts")).toHaveProperty("value", "Pump A");
  const [from, upto] = screen.getAllByPlaceholderText(/month/i);
  enterDate(from!, "Mar-2026");
  enterDate(upto!, "Apr-2026");
  expect(onMonths.mock.calls).toEqual([[[at("2026-03-01T00:00:00"), at("2026-04-30T23:59:59")]]]);
  setUserZone();
});

test("what is compared with several choices lists them, and stays when it is compared in another way", async () => {
  const item: GenericFilterItem = {
    ...{ url_name: "status", label: "Status", placeholder: "Any status", type: "advance" },
    ...{ input_type: "select", select_mode: "multiple", optionData: options, selectBefore: true },
    before_options: [
      { value: "is", title: "is" },
      { value: "isNot", title: "is not" },
    ],
    selectValue: "is_[1]",
  };
  const changed = vi.fn<(value: FilterValue) => void>();
  const { container } = render(<DrawerField item={item} onChange={changed} />);
  expect(container.textContent).toMatch(/^Statusis.*Running/);
  await choose("Any status", "Offline");
  expect(offered()).toEqual(["Stopped", "Running", "Offline"]);
  await choose("How to compare Status", "is not");
  fireEvent.click(screen.getByRole("button", { name: "Remove Running" }));
  expect(changed.mock.calls).toEqual([["is_[1,2]"], ["isNot_[1]"], ["is_"]]);
});

test("a choice in the filter drawer can be exchanged, and taken away again", async () => {
  const values: FilterValue[] = [];
  const Field = () => {
    const [selectValue, setValue] = useState<FilterValue>();
    const keep = (value: FilterValue) => {
      values.push(value);
      setValue(value);
    };
    const item = { url_name: "make", label: "Make", placeholder: "Any make", type: "advance" };
    const makes = ["Halden", "Volta"].map((make) => ({ value: make, title: make }));
    return (
      <DrawerField item={{ ...item, input_type: "select", optionData: makes, selectValue }} onChange={keep} />
    );
  };
  const { container } = render(<Field />);
  await choose("Any make", "Halden");
  type("Any make", "vol");
  expect(offered()).toEqual(["Volta"]);
  await press("Volta");
  expect(container.textContent).toContain("Volta");
  fireEvent.click(container.querySelector(".ant-select-clear")!);
  expect(container.textContent).not.toContain("Volta");
  expect(values.map((value) => String(value).replace(/^.*_/, ""))).toEqual(["Halden", "Volta", ""]);
});

test("a figure is compared with one value, with two, or with none", async () => {
  const values: FilterValue[] = [];
  const Field = () => {
    const [selectValue, setValue] = useState<FilterValue>();
    const keep = (value: FilterValue) => {
      values.push(value);
      setValue(value);
    };
    const look = { type: "advance", input_type: "number", selectBefore: true };
    return <DrawerField item={{ url_name: "fuel", label: "Fuel", ...look, selectValue }} onChange={keep} />;
  };
  render(<Field />);
  const fields = () => screen.getAllByLabelText<HTMLInputElement>("Fuel");
  type("Fuel", "12.5");
  await choose("How to compare Fuel", "between");
  type("Fuel", "20");
  expect(fields().map(({ value }) => value)).toEqual(["12.5", "20"]);
  await choose("How to compare Fuel", "is empty");
  expect(fields().map(({ disabled }) => disabled)).toEqual([true]);
  expect(values).toEqual(["=_12.5", "between_12.5-", "between_12.5-20", "empty"]);
});
