import { compact, uniq } from "es-toolkit";
import { periodText, readPeriod } from "@/data/time";
import { chosenOf, usualRanges } from "@/kit/filters/items";
import { type FilterBar, filterBarOf, type NamedFilter } from "@/kit/filters/named";
import type { Kind } from "../items/kinds";
import { type InventoryRow, productStateOf, productStates } from "../items/rows";
import { type Narrowing, searchTypeOf, searchTypes } from "../items/search";

type Filter = NamedFilter<InventoryRow, "status" | "period" | "searchType">;

const status: Filter = {
  name: "status",
  item: {
    placeholder: "Status",
    optionData: productStates.map(({ title, codes }) => ({ title, value: codes[0] })),
    multiSelect: true,
    filterType: "status",
    allowClear: true,
  },
};

const days: Filter = { name: "period", item: { type: "date", noDefaultValue: true, allowClear: true } };

const searchTypeFilter = (kind: Kind, key: string): Filter => ({
  name: "searchType",
  item: {
    placeholder: "Search by",
    optionData: searchTypes[kind].map(({ key, label }) => ({ value: key, title: label })),
    optionLabelProp: "selectedLabel",
    selectedLabel: `Search: ${searchTypeOf(kind, key).label}`,
    showSearch: false,
    allClearDisabled: true,
  },
});

/** One state can have several codes: the select knows it by the first. */
const codesLike = (code: number) => productStateOf(code)?.codes ?? [code];

export function inventoryFilters(
  kind: Kind,
  narrowing: Narrowing,
  searchType: string,
  onNarrow: (narrowing: Narrowing) => void,
  onSearchType: (key: string) => void,
): FilterBar {
  const { filter, period } = narrowing;
  // On the other tabs it decides which holders a part is found by, so it stays in sight while it is set.
  const filters = compact([
    (kind === "product" || filter.length > 0) && status,
    days,
    searchTypeFilter(kind, searchType),
  ]);
  const values = {
    status: uniq(filter.map((code) => codesLike(code)[0])),
    period: periodText(period),
    searchType,
  };
  return filterBarOf(filters, values, (next, changed) => {
    if (changed === "searchType") onSearchType(String(next.searchType));
    else if (changed === "period") onNarrow({ filter, period: readPeriod(next.period, usualRanges) });
    else onNarrow({ filter: chosenOf(next.status).map(Number).flatMap(codesLike), period });
  });
}
