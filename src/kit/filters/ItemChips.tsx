import { listOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import { Chip } from "./Chip";
import { type FilterItem, type FilterValue, valuesOf } from "./items";

interface Props {
  items?: FilterItem[];
  /** Whether the bar shows the select of an item. */
  isShown?: (item: FilterItem) => boolean;
  /** Whether the values of an item must stay. */
  isFixed?: (item: FilterItem) => boolean;
  /** Without chosen values the line takes no room. */
  noSpace?: boolean;
  onChange?: (value: FilterValue, position: number) => void;
}

/** The chosen values of all selects of several values, each to be taken away. */
export function ItemChips({ items = [], isShown, isFixed, noSpace, onChange }: Props) {
  const lines = items.map((item) => item.multiSelect && (!isShown || isShown(item)));
  if (!lines.some(Boolean)) return null;
  const isEmpty = !items.some((item, position) => lines[position] && valuesOf(item.selectValue).length);
  return (
    <div className={classes("select-tag-container", isEmpty && noSpace && "no-space-tag")}>
      {items.map((item, position) => {
        if (!lines[position]) return null;
        const options = listOf(item.optionData);
        const chosen = valuesOf(item.selectValue);
        return (
          // Items are told apart by their place alone, as are their values.
          // oxlint-disable-next-line react/no-array-index-key
          <div key={position} className={classes("select-view-container", item.viewClassName)}>
            {chosen.map((value) => (
              <Chip
                key={value}
                text={
                  options.find((option) => String(option.value) === String(value))?.title ?? String(value)
                }
                disabled={isFixed?.(item)}
                onClose={() =>
                  onChange?.(
                    chosen.filter((other) => other !== value),
                    position,
                  )
                }
              />
            ))}
          </div>
        );
      })}
    </div>
  );
}
