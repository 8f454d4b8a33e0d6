import { useState } from "react";
import { isPhone } from "@/data/screen";
import { endOf, now, startOf, wallClock } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { Input } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { ItemSelect } from "@/kit/filters/ItemSelect";
import { type FilterOption, isSet } from "@/kit/filters/items";
import { MobileFilterBox } from "@/kit/filters/MobileFilterBox";
import type { StationCatalogue } from "./catalogue";
import { stationTypeText, WorkflowCategory, type WorkflowFilter } from "./workflows";

interface Props {
  catalogue: StationCatalogue;
  /** What the list is filtered by. */
  applied: WorkflowFilter;
  onApply(filter: WorkflowFilter): void;
}

/** Nothing changes in the list before "Apply". */
export function WorkflowFilters({ catalogue: { all_stations_list }, applied, onApply }: Props) {
  const [filter, setFilter] = useState(applied);
  const [isOpen, setOpen] = useState(false);
  const select = (
    name: keyof WorkflowFilter,
    placeholder: string,
    optionData: FilterOption[],
    cleared?: WorkflowFilter,
  ) => (
    <ItemSelect
      item={{ placeholder, optionData, allowClear: true, selectValue: filter[name] }}
      onChange={(value) => setFilter({ ...filter, ...cleared, [name]: value })}
    />
  );
  // Either end may stay open.
  const moment = (name: "start_time" | "end_time", placeholder: string) => (
    <InstantPicker
      aria-label={placeholder}
      placeholder={placeholder}
      format="DD/MM/YYYY, HH:mm"
      showTime={{
        format: "HH:mm",
        // A day picked for the end counts whole, one picked for the start from its beginning.
        defaultOpenValue: wallClock((name === "end_time" ? endOf : startOf)("day", now())),
      }}
      value={filter[name]}
      onChange={(at) => setFilter({ ...filter, [name]: at })}
    />
  );
  const types = Object.keys(all_stations_list).map((value) => ({ value, title: stationTypeText(value) }));
  const stations = (all_stations_list[filter.station_type ?? ""] ?? []).map(({ name }) => ({ value: name }));
  const categories = Object.keys(WorkflowCategory).map((value) => ({ value }));
  const bar = (
    <div className="workflow-filters">
      {select("station_type", "Select station type", types, { station_list: undefined })}
      {select("station_list", "Select station", stations)}
      {select("category", "Select workflow category", categories, { station_type: undefined })}
      <Input disabled aria-label="Assigned to" prefix="Assigned to" value="VELKA" />
      {moment("start_time", "From")}
      {moment("end_time", "To")}
      <AntButton
        type={isPhone() ? "primary" : "default"}
        onClick={() => {
          setOpen(false);
          onApply(filter);
        }}
      >
        Apply
      </AntButton>
    </div>
  );
  if (!isPhone()) return bar;
  return (
    <>
      <MobileFilterBox isFiltering={Object.values(applied).some(isSet)} onClick={() => setOpen(true)} />
      <BottomDrawer title="Filters" visible={isOpen} height={480} onClose={() => setOpen(false)}>
        {bar}
      </BottomDrawer>
    </>
  );
}
