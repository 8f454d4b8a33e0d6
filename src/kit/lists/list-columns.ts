import type { ReactNode } from "react";
import { sumBy } from "es-toolkit";

type SortValue = string | number | undefined;

export interface ListColumn<Row> {
  key: string;
  title: ReactNode;
  /** Pixels, or a share such as "25%". Columns without one share out the rest. */
  width?: number | string;
  /** What a column without pixels needs, where that isn't the usual: below it the table scrolls sideways. */
  leastWidth?: number;
  align?: "left" | "center" | "right";
  render(row: Row): ReactNode;
  /** Makes the column sortable, by texts or by numbers. What isn't known stands last, in both directions. */
  sortBy?(row: Row): SortValue;
}

export interface ListSort {
  key: string;
  order: "ascend" | "descend";
}

const USUAL_WIDTH = 110;

export const leastWidthOf = (columns: readonly Pick<ListColumn<never>, "width" | "leastWidth">[]) =>
  sumBy(columns, ({ width, leastWidth = USUAL_WIDTH }) => (typeof width === "number" ? width : leastWidth));

/** "DG 2" stands before "DG 14". */
export const compareTexts = new Intl.Collator(undefined, { numeric: true }).compare;

const isUnknown = (value: SortValue) => value === undefined || ["", "-", "NA"].includes(String(value));

/** Equal rows keep their order, in both directions. */
export function sortedRows<Row>(
  rows: readonly Row[],
  sortBy: (row: Row) => SortValue,
  order: ListSort["order"],
): Row[] {
  const sign = order === "descend" ? -1 : 1;
  return rows
    .map((row) => {
      const value = sortBy(row);
      return { row, value, isLast: isUnknown(value) };
    })
    .sort(({ value: one, isLast }, { value: other, isLast: isOtherLast }) => {
      if (isLast || isOtherLast) return Number(isLast) - Number(isOtherLast);
      return typeof one === "number" && typeof other === "number"
        ? sign * (one - other)
        : sign * compareTexts(String(one), String(other));
    })
    .map(({ row }) => row);
}
