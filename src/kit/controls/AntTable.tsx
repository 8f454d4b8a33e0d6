import type { Key, ReactNode } from "react";
import { Table, type TablePaginationConfig, type TableProps } from "antd";
import { FormattedText } from "@/kit/text/FormattedText";
import { alignTitles, SpokenTitles, spokenTitles, titledRows } from "./titles-apart";

type Columns<Row> = NonNullable<TableProps<Row>["columns"]>;
type Scroll = TableProps["scroll"];

/** From here on, a table without a pager scrolls by itself and draws only the rows in sight. */
const MANY_ROWS = 200;
const LEAST_COLUMN_WIDTH = 140;

const rowKeys = new WeakMap<object, string>();
let unnamed = 0;

/** The row's own key. Rows of reports often have none: they get one that stays through sorting. */
export function rowKeyOf(row: { key?: Key }): Key {
  if (row.key !== undefined && row.key !== null) return row.key;
  const known = rowKeys.get(row) ?? `row-${++unnamed}`;
  rowKeys.set(row, known);
  return known;
}

/** Titles hold names of parameters, such as "PM<sub>2.5</sub>". */
function withFormattedTitles<Row>(columns: Columns<Row>): Columns<Row> {
  let changed = false;
  const formatted = columns.map((column) => {
    const children = "children" in column && withFormattedTitles(column.children);
    const isMarkup = typeof column.title === "string" && /[<&]/.test(column.title);
    if (!isMarkup && (!children || children === column.children)) return column;
    changed = true;
    return {
      ...column,
      ...(isMarkup && { title: <FormattedText text={column.title as string} /> }),
      ...(children && { children }),
    };
  });
  return changed ? formatted : columns;
}

function heightOf(length: string | number | undefined): number {
  if (typeof length === "number") return length;
  const ruler = document.createElement("div");
  ruler.style.cssText = `position: absolute; height: ${length}`;
  document.body.append(ruler);
  const { offsetHeight } = ruler;
  ruler.remove();
  return offsetHeight || Math.round(window.innerHeight * 0.7);
}

const scrollOf = (scroll: Scroll, columns: unknown[] = []) => ({
  ...scroll,
  x: typeof scroll?.x === "number" ? scroll.x : columns.length * LEAST_COLUMN_WIDTH,
  y: heightOf(scroll?.y),
});

function withPlacement({ position, ...pager }: TablePaginationConfig): TablePaginationConfig {
  return position ? { placement: position as TablePaginationConfig["placement"], ...pager } : pager;
}

export const isBusy = (loading: TableProps["loading"]) =>
  typeof loading === "object" ? loading.spinning !== false : Boolean(loading);

/** Else all figures of a live list would be read out whenever one changes. */
const unannounced = { "aria-live": "off" };

function FilledTable({ columns = [], pagination, loading, ...table }: TableProps<object>) {
  const isLong = pagination === false && !table.components && (table.dataSource?.length ?? 0) > MANY_ROWS;
  const hasTitlesApart = !isLong && (table.sticky || table.scroll?.y !== undefined);
  const titled = withFormattedTitles(columns);
  return (
    <SpokenTitles value={hasTitlesApart && spokenTitles(table.rowSelection ? [{}, ...titled] : titled)}>
      <Table
        ref={alignTitles}
        rowKey={rowKeyOf}
        showSorterTooltip={false}
        {...table}
        {...(isLong && { virtual: true, scroll: scrollOf(table.scroll, columns) })}
        {...(hasTitlesApart && {
          components: table.components ? { ...table.components, ...titledRows } : titledRows,
        })}
        // While it loads, an empty table doesn't say that there is no data.
        dataSource={isBusy(loading) && !table.dataSource?.length ? undefined : table.dataSource}
        columns={titled}
        pagination={pagination && withPlacement(pagination)}
        loading={{ ...unannounced, spinning: isBusy(loading) }}
      />
    </SpokenTitles>
  );
}

/** Typed by its rows: `<AntTable<Row> columns={...} dataSource={rows} />`. */
export const AntTable = FilledTable as <Row extends object>(props: TableProps<Row>) => ReactNode;
