import RightOutlined from "@ant-design/icons/RightOutlined";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntSpin } from "@/kit/controls/AntSpin";
import { rowKeyOf } from "@/kit/controls/AntTable";
import type { ReportRecord } from "@/kit/report/description";
import { phonePagerLook } from "@/kit/tables/pager";
import { pageSizeOptions, type RowsProps } from "./rows-props";

/** A day has a date, and a trip its times. */
const Names = ({ row }: { row: ReportRecord }) => (
  <>
    {row["sl_no"] && <span className="trip-item-quiet">{row["sl_no"]}</span>}
    <span className="trip-item-names">
      <strong>{row["date"] ?? [row["on_time"], row["off_time"]].join(" - ")}</strong>
      <span className="trip-item-quiet">{row["thing_name"]}</span>
    </span>
  </>
);

/** A day, or a trip that can't be opened. */
const PlainItem = ({ row }: { row: ReportRecord }) => (
  <div className="trip-item">
    <Names row={row} />
    <span className="trip-item-figure">
      {row["runhour"] ?? row["rnhr"]}
      <span className="trip-item-quiet">Runhour</span>
    </span>
  </div>
);

export function SheetList({ rows, trips, total, paging, isLoading, ...on }: RowsProps) {
  return (
    <>
      <AntPagination
        {...phonePagerLook}
        size="small"
        showTotal={(all, [from, upto]) => `Showing ${from}-${upto} of ${all} items`}
        pageSizeOptions={pageSizeOptions}
        total={total}
        current={paging.page}
        pageSize={paging.pageSize}
        onChange={(page, pageSize) => on.onPageChange({ ...paging, page, pageSize })}
      />
      <AntSpin spinning={isLoading}>
        <ul className="trip-items">
          {rows.map((row, place) => {
            const id = trips[place]?.Id;
            return (
              <li key={rowKeyOf(row)}>
                {id === undefined ? (
                  <PlainItem row={row} />
                ) : (
                  <button type="button" className="trip-item" data-trip={id} onClick={() => on.onOpen(id)}>
                    <Names row={row} />
                    <RightOutlined aria-hidden />
                  </button>
                )}
              </li>
            );
          })}
        </ul>
      </AntSpin>
    </>
  );
}
