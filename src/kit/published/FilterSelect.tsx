import { FilterField } from "@/kit/filters/FilterField";
import { ItemChips } from "@/kit/filters/ItemChips";
import { ItemSelect } from "@/kit/filters/ItemSelect";
import type { FilterItem, FilterValue } from "@/kit/filters/items";
import { optimizable } from "./optimizable";
import "@/kit/filters/FilterSelectWithSearch.css";

interface Props {
  filterData?: FilterItem[];
  applyFilterSelect?(value: FilterValue, position: number): void;
}

const samples: FilterItem[] = [
  {
    optionData: [
      { value: "type_1", title: "Type 1" },
      { value: "type_2", title: "Type 2" },
    ],
    selectValue: ["type_1", "type_2"],
    multiSelect: true,
    filterType: "thing-type",
    className: "select-custom",
    placeholder: "Select FilterSelect 1",
  },
  {
    optionData: [
      { value: "type_3", title: "Type 3" },
      { value: "type_4", title: "Type 4" },
    ],
    selectValue: ["type_3"],
    multiSelect: true,
    filterType: "device-type",
    viewClassName: "view-custom",
    placeholder: "Select FilterSelect 2",
  },
  {
    optionData: [
      { value: "type_5", title: "Type 5" },
      { value: "type_6", title: "Type 6" },
    ],
    placeholder: "Select FilterSelect 3",
  },
];

const Selects = ({ filterData = samples, applyFilterSelect }: Props) => (
  <div className="select-filter-component">
    <div className="select-filter-wrapper">
      {filterData.map((item, position) => (
        // Items are told apart by their place alone, as are their values.
        // oxlint-disable-next-line react/no-array-index-key
        <FilterField key={position} item={item}>
          <ItemSelect
            item={{ ...item, showSearch: true }}
            onChange={(value) => applyFilterSelect?.(value, position)}
          />
        </FilterField>
      ))}
    </div>
    <ItemChips items={filterData} onChange={applyFilterSelect} />
  </div>
);

/** A row of searchable selects, shown however few their options are. */
export const FilterSelect = optimizable(Selects);
