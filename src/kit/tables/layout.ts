import type { TableListProps } from "./columns";

export type TableLayout = "large" | "medium" | "small" | "grouped";

/** How a place of this width shows the rows: as lines, as cards, or as cards below the choice of a group. */
export function layoutFor(width: number, props: TableListProps): TableLayout {
  const {
    columns = [],
    horizontalScroll = true,
    breakPoint = 1000,
    breakPoint2 = 500,
    confColumnLength1 = 3,
    confColumnLength2 = 3,
    isGrouped = false,
    largeTable = true,
    mediumTable = true,
    smallTable = true,
  } = props;
  if (horizontalScroll) return "large";
  if (width > breakPoint || columns.length <= confColumnLength1) {
    if (largeTable) return "large";
    if (isGrouped) return "grouped";
    return mediumTable ? "medium" : "small";
  }
  if (isGrouped) return smallTable ? "grouped" : "large";
  const prefersMedium = width > breakPoint2 || columns.length <= confColumnLength2;
  if (mediumTable && (prefersMedium || !smallTable)) return "medium";
  return smallTable ? "small" : "large";
}
