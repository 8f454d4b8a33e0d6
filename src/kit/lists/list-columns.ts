import type { ReactNode } from "react";

export interface ListColumn<Row> {
  key: string;
  title: ReactNode;
  width?: number | string;
  align?: "left" | "center" | "right";
  render(row: Row): ReactNode;
  /** Makes the column sortable, by texts or by numbers. */
  sortBy?(row: Row): string | number;
}

export interface ListSort {
  key: string;
  order: "ascend" | "descend";
}

const compareTexts = new Intl.Collator().compare;

/** Equal rows keep their order, in both directions. */
export function sortedRows<Row>(
  rows: readonly Row[],
  sortBy: (row: Row) => string | number,
  order: ListSort["order"],
): Row[] {
  const sign = order === "descend" ? -1 : 1;
  return rows
    .map((row) => ({ row, value: sortBy(row) }))
    .sort(({ value: one }, { value: other }) =>
      typeof one === "number" && typeof other === "number"
        ? sign * (one - other)
        : sign * compareTexts(String(one), String(other)),
    )
    .map(({ row }) => row);
}
