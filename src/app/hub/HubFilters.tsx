import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { changeChoice, type HubChoice, type HubSetting } from "./choice";
import { createFilterOptions } from "./filter-items";

interface Props {
  choice: HubChoice;
  setting: HubSetting;
  onChange(choice: HubChoice): void;
}

export function HubFilters({ choice, setting, onChange }: Props) {
  const items = createFilterOptions(choice, setting);
  return (
    <FilterSelectWithSearch
      filterData={items}
      applyFilterSelect={(value, position) =>
        onChange(changeChoice(choice, items[position]!.filter, value as string | number | null, setting))
      }
    />
  );
}
