import type { ComponentType } from "react";
import type { FilterSelectWithSearchProps } from "@/kit/filters/FilterSelectWithSearch";
import { readRange } from "@/kit/filters/items";

type Bar = Pick<FilterSelectWithSearchProps, "filterData" | "applyFilterSelect" | "rangePickerConfig">;

/** Our own pages keep a named range by its name; others are told its two instants. */
export const withInstants =
  <Props extends Bar>(Filters: ComponentType<Props>) =>
  (bar: Props) => (
    <Filters
      {...bar}
      applyFilterSelect={(value, position) => {
        const isPeriod = bar.filterData?.[position]?.type === "date";
        const range = isPeriod ? readRange(value, bar.rangePickerConfig?.ranges) : undefined;
        bar.applyFilterSelect?.(range?.join("-") ?? value, position);
      }}
    />
  );
