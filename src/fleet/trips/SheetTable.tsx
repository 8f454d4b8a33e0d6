import type { ReactNode } from "react";
import { sumBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Mission } from "@/data/records";
import { AntTag } from "@/kit/controls/AntTag";
import type { ReportRecord } from "@/kit/report/description";
import { filterAndSortColumns } from "@/kit/tables/column-preferences";
import { type CustomizableColumn, CustomizableTable } from "@/kit/tables/CustomizableTable";
import { pagerLook } from "@/kit/tables/pager";
import { columnsOf } from "./choice";
import type { Column } from "./columns";
import { tagNameOf, type Tags } from "./list/tags";
import { pageSizeOptions, type RowsProps } from "./rows-props";
import { preferenceKeysOf } from "./viewer";

const textWidths: Record<string, number | undefined> = {
  sl_no: 80,
  thing_name: 200,
  date: 120,
  on_time: 150,
  off_time: 150,
  tags: 150,
};

/** A figure's name has room on two lines. */
const widthOf = ({ dataIndex, name }: Column) => textWidths[dataIndex] ?? Math.max(136, 48 + name.length * 4);

const ColumnTitle = ({ name, unit }: Column) => (
  <span className="trip-column-title">
    {name} {unit && <small>({unit})</small>}
  </span>
);

function TripTags({ ids, tags }: { ids?: number[]; tags: Tags }) {
  const known = listOf(ids).filter((id) => Number.isFinite(Number(id)));
  if (known.length === 0) return "-";
  return (
    <div className="trip-tags">
      {known.map((id) => (
        <AntTag key={id} color={tags[id]?.tag_color}>
          {tagNameOf(id, tags)}
        </AntTag>
      ))}
    </div>
  );
}

function rowClassOf(row: ReportRecord) {
  if (Number(row["fuel_theft"]) > 0) return "fuel-theft-highlight";
  return Number(row["fuel_filled"]) > 0 ? "fuel-filled-highlight" : "";
}

function drawCell(
  { dataIndex }: Column,
  text: ReactNode,
  trip: Mission | undefined,
  { tags, onOpen }: RowsProps,
) {
  if (dataIndex === "tags") return <TripTags ids={trip?.tags} tags={tags} />;
  if (dataIndex !== "thing_name" || trip?.Id === undefined) return text;
  return (
    <button type="button" className="klvr-button-link" data-trip={trip.Id} onClick={() => onOpen(trip.Id)}>
      {text ?? "NA"}
    </button>
  );
}

export function SheetTable(props: RowsProps) {
  const { choice, rows, trips, total, paging, isLoading, onPageChange } = props;
  const { page, pageType, filter } = choice;
  const keys = preferenceKeysOf(pageType, filter.category);
  const columns = columnsOf(choice);
  const { sort } = paging;

  const drawn = (column: Column): CustomizableColumn<ReportRecord> => ({
    key: column.sorter_key ?? column.dataIndex,
    dataIndex: column.dataIndex,
    pdf_title: column.pdf_title,
    title: <ColumnTitle {...column} />,
    width: widthOf(column),
    align: column.dataIndex in textWidths ? "left" : "right",
    render: (text: ReactNode, _row, place) => drawCell(column, text, trips[place], props),
    ...(column.sorter_key && {
      sorter: true,
      sortOrder: sort?.key === column.sorter_key ? (`${sort.order}end` as const) : null,
    }),
  });

  return (
    <CustomizableTable<ReportRecord>
      {...page}
      preferenceKeys={keys}
      tableProps={{
        className: "trip-table",
        size: "small",
        sticky: true,
        scroll: { x: sumBy(filterAndSortColumns(page, columns, keys), widthOf) },
        columns: columns.map(drawn),
        dataSource: rows,
        loading: isLoading,
        rowClassName: rowClassOf,
        // Days have nothing to press, and a keyboard needs a place from which to scroll.
        onRow: (_row, place) => (trips.length === 0 && place === 0 ? { tabIndex: 0 } : {}),
        pagination: {
          ...pagerLook,
          placement: ["topEnd"],
          pageSizeOptions,
          total,
          current: paging.page,
          pageSize: paging.pageSize,
        },
        onChange({ current = 1, pageSize = 25 }, _filters, sorter, { action }) {
          if (action !== "sort") return onPageChange({ ...paging, page: current, pageSize });
          const { columnKey, order } = [sorter].flat()[0] ?? {};
          const key = String(columnKey);
          onPageChange({
            page: 1,
            pageSize,
            sort: order ? { key, order: order === "ascend" ? "asc" : "desc" } : undefined,
          });
        },
      }}
    />
  );
}
