/*
 * Draws one list of rows in the form that fits its place. The props lose their empty values first,
 * then the watcher measures the width, layoutFor picks a layout by it, and that layout gets all
 * the props. Colours and sizes travel apart from this, as CSS variables on the outer box.
 */
import type { ComponentType, CSSProperties } from "react";
import { isNotNil, pickBy } from "es-toolkit";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { TableListProps, TableRow } from "./columns";
import { layoutFor, type TableLayout } from "./layout";
import { TableListGrouped } from "./TableListGrouped";
import { TableListLarge } from "./TableListLarge";
import { TableListMedium } from "./TableListMedium";
import { TableListResizeWatcher } from "./TableListResizeWatcher";
import { TableListSmall } from "./TableListSmall";
import "./TableList.css";

/**
 * Being fixed outside the render, a layout keeps its state for as long as the width picks the same
 * one.
 */
const layouts: Record<TableLayout, ComponentType<TableListProps>> = {
  large: TableListLarge,
  medium: TableListMedium,
  small: TableListSmall,
  grouped: TableListGrouped,
};

/**
 * Zero counts as not given, so no variable is set for it; 8 becomes "8px".
 */
const pixels = (length?: number) => (length ? `${length}px` : undefined);

/** Rows as lines where there is room, as cards where there is not. */
export function TableList<Row extends object = TableRow>(given: TableListProps<Row>) {
  // Layouts read the pages' rows by the names of the columns only. What a reply left out may be null.
  const props = pickBy(given, isNotNil) as unknown as TableListProps;
  // Defaults replace only undefined, so they work for null because nulls were dropped above.
  const { shadow = true, tabRadius, headerBackground, headerColor, headerFont, breakPoint = 1000 } = props;
  const look = {
    "--tableRadius": pixels(tabRadius),
    "--headerBackground": headerBackground,
    "--headerColor": headerColor,
    "--headerFont": pixels(headerFont),
  } as CSSProperties;
  return (
    <PartGuard name="The table">
      <div className={shadow ? "klvr-table-list table-box-adjust" : "klvr-table-list"} style={look}>
        <TableListResizeWatcher
          render={(width) => {
            const Layout = layouts[layoutFor(width, props)];
            // The break point itself still counts as narrow: 1000 scrolls, 1001 does not.
            const isNarrow = props.horizontalScroll !== false && width <= breakPoint;
            return <Layout {...props} scroll={props.scroll || isNarrow} />;
          }}
        />
      </div>
    </PartGuard>
  );
}
