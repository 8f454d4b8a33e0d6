import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import type { FilterItem } from "./items";

/** The place of a filter in its bar. */
export const FilterField = ({ item, children }: { item: FilterItem; children: ReactNode }) => (
  <div
    className={classes(
      "select-container",
      item.multiSelect && "multiple-container",
      (item.type === "date" || item.type === "range_picker") && "date-container",
    )}
  >
    {item.label && <div className="select-label">{item.label}</div>}
    <div className="select-input-container">{children}</div>
  </div>
);
