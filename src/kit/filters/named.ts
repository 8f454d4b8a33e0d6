import { type FilterItem, type FilterValue, isSet } from "./items";

/** One line of a page's table of filters. */
export interface NamedFilter<Row, Name extends string = string> {
  name: Name;
  /** The control; its value comes from the page's values. */
  item: Omit<FilterItem, "selectValue">;
  /** Asked only while the filter has a value. A filter without it changes the request instead. */
  keeps?(row: Row, value: FilterValue): boolean;
  /** Filters whose choices depend on this one, and are emptied when it changes. */
  clears?: readonly Name[];
}

export type FilterValues<Name extends string = string> = Partial<Record<Name, FilterValue>>;

/** For `keeps`: whether an id is the filter's value, or one of them. */
export const isChosen = (value: FilterValue, id: string | number | undefined): boolean =>
  Array.isArray(value) ? id !== undefined && value.includes(id) : value === id;

/** The rows that every filter keeps; the same list while none is set. */
export function keptRows<Row, Name extends string>(
  rows: readonly Row[],
  filters: readonly NamedFilter<Row, Name>[],
  values: FilterValues<Name>,
): readonly Row[] {
  const active = filters.filter(({ name, keeps }) => keeps && isSet(values[name]));
  if (active.length === 0) return rows;
  return rows.filter((row) => active.every((filter) => filter.keeps!(row, values[filter.name])));
}

export interface FilterBar {
  filterData: FilterItem[];
  applyFilterSelect(value: FilterValue, position: number): void;
}

/** What a filter bar takes. A change is told with all the values that hold after it. */
export function filterBarOf<Row, Name extends string>(
  filters: readonly NamedFilter<Row, Name>[],
  values: FilterValues<Name>,
  onChange: (values: FilterValues<Name>, changed: Name) => void,
): FilterBar {
  return {
    filterData: filters.map(({ name, item }) => ({ ...item, selectValue: values[name] })),
    applyFilterSelect(value, position) {
      const { name, clears = [] } = filters[position]!;
      const next = { ...values, [name]: value };
      for (const dependent of clears) delete next[dependent];
      onChange(next, name);
    },
  };
}

/** What "Clear All Filters" leaves: the values that it doesn't count. */
export function clearedValues<Row, Name extends string>(
  filters: readonly NamedFilter<Row, Name>[],
  values: FilterValues<Name>,
): FilterValues<Name> {
  const staying = filters.filter(({ item }) => item.allClearDisabled);
  return Object.fromEntries(staying.map(({ name }) => [name, values[name]])) as FilterValues<Name>;
}
