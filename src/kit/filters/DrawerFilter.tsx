import { useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { BottomDrawer } from "@/kit/controls/BottomDrawer";
import { FilterSelectWithSearch, type FilterSelectWithSearchProps } from "./FilterSelectWithSearch";
import { isClearable } from "./items";
import { MobileFilterBox } from "./MobileFilterBox";
import "./DrawerFilter.css";

interface Props extends Pick<FilterSelectWithSearchProps, "filterData" | "applyFilterSelect"> {
  only_icon?: boolean;
}

/** The phone's form of a filter bar: a box that opens it in a drawer. Choices count at once. */
export function DrawerFilter({ filterData, applyFilterSelect, only_icon }: Props) {
  const [isOpen, setOpen] = useState(false);
  // A period that can't be emptied always has a value.
  const isFiltering = filterData?.some(
    (item) => (item.type !== "date" || item.noDefaultValue) && isClearable(item),
  );
  const close = () => setOpen(false);
  return (
    <div className="kelvra-drawer-filter">
      <MobileFilterBox only_icon={only_icon} isFiltering={isFiltering} onClick={() => setOpen(!isOpen)} />
      <BottomDrawer
        title="Filters"
        className="kelvra-filter-drawer-class"
        visible={isOpen}
        height="auto"
        footer={
          <AntButton type="primary" block onClick={close}>
            Done
          </AntButton>
        }
        onClose={close}
      >
        <FilterSelectWithSearch filterData={filterData} applyFilterSelect={applyFilterSelect} />
      </BottomDrawer>
    </div>
  );
}
