import RightOutlined from "@ant-design/icons/RightOutlined";
import { isPhone } from "@/data/screen";
import { AntPagination } from "@/kit/controls/AntPagination";
import { turnedPage } from "@/kit/lists/turned-page";
import { phonePagerLook, rangeText } from "@/kit/tables/pager";
import type { DeliveryKind } from "./load";
import { columns, type Transaction } from "./rows";

export interface Paging {
  page: number;
  size: number;
}

interface Props {
  kind: DeliveryKind;
  rows: readonly Transaction[];
  /** The page keeps it: who comes back from the details goes on where they were. */
  paging: Paging;
  onPaging(paging: Paging): void;
  /** Without it the rows lead nowhere. */
  onOpen?(row: Transaction): void;
}

const listedFields: Record<DeliveryKind, string[]> = {
  fuel_dispenser: ["trnn", "volm"],
  beacon: ["device", "start_date", "duration"],
};

export function TransactionsMobileList({ kind, rows, paging, onPaging, onOpen }: Props) {
  const { rows: shown, page, pageSize, total } = turnedPage(rows, paging.page, paging.size);
  const listed = listedFields[kind].flatMap((field) => columns[kind].filter(({ key }) => key === field));
  const linesOf = (row: Transaction) => (
    <span>
      {listed.map(({ key, title }) => (
        <span key={key}>
          {title}: <strong>{row[key]}</strong>
        </span>
      ))}
    </span>
  );
  return (
    <div className="klvr-card delivery-list">
      <AntPagination
        size="small"
        current={page}
        pageSize={pageSize}
        total={total}
        showLessItems
        showSizeChanger={{ showSearch: false }}
        {...(isPhone() && phonePagerLook)}
        showTotal={(total, range) => `Showing ${String(rangeText()(total, range))}`}
        onChange={(next, nextSize) => onPaging({ page: next, size: nextSize })}
      />
      <ul className="delivery-rows">
        {shown.map((row) => (
          <li key={row.key}>
            {onOpen ? (
              <button type="button" onClick={() => onOpen(row)}>
                {linesOf(row)}
                <RightOutlined aria-hidden />
              </button>
            ) : (
              <div>{linesOf(row)}</div>
            )}
          </li>
        ))}
      </ul>
    </div>
  );
}
