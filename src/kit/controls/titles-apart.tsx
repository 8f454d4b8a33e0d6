import { type ComponentProps, createContext, type ReactNode, use } from "react";
import type { TableProps } from "antd";

/*
 * Titles that stay in view are drawn as a table of their own, above that of the rows.
 * Here the two become one again, for ears and for eyes.
 */

/** The rows' own titles, which are only heard. */
export const SpokenTitles = createContext<ReactNode>(null);

const TitledRows = ({ children, ...rows }: ComponentProps<"tbody">) => (
  <>
    <thead className="spoken-titles">
      <tr>{use(SpokenTitles)}</tr>
    </thead>
    <tbody {...rows}>{children}</tbody>
  </>
);

export const titledRows = { body: { wrapper: TitledRows } };

export const spokenTitles = (columns: TableProps["columns"] = [], group?: ReactNode): ReactNode =>
  columns.map((column, place) =>
    "children" in column ? (
      spokenTitles(column.children, column.title as ReactNode)
    ) : (
      <th key={place} scope="col">
        <span className="klvr-spoken">
          {group} {column.title as ReactNode}
        </span>
      </th>
    ),
  );

const titlesAt = new WeakMap<Element, number>();

/**
 * Rows take their titles along when they scroll. Titles that Tab or a search in the page brings into sight
 * move alone, and the rows have to follow; but not where the titles only arrive at what the rows have left by now.
 */
function keepAligned({ target }: Event) {
  const moved = target as Element;
  const titles = moved.matches(".ant-table-header") ? moved : moved.previousElementSibling;
  const rows = titles?.nextElementSibling;
  if (!rows || !titles.matches(".ant-table-header")) return;
  if (moved === titles && titles.scrollLeft !== titlesAt.get(titles)) rows.scrollLeft = titles.scrollLeft;
  else titles.scrollLeft = rows.scrollLeft;
  titlesAt.set(titles, titles.scrollLeft);
}

export const alignTitles = (table: { nativeElement: HTMLElement } | null) =>
  table?.nativeElement.addEventListener("scroll", keepAligned, true);
