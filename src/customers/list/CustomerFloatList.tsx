import type { Dispatch } from "react";
import { forSearch } from "@/data/searching";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntPagination } from "@/kit/controls/AntPagination";
import { AntSegmented } from "@/kit/controls/AntSegmented";
import { SearchInput } from "@/kit/controls/SearchInput";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { turnedPage } from "@/kit/lists/turned-page";
import { Initial } from "./cells";
import { type Row, shownName } from "./rows";

export const startingView = { search: "", scope: "all", page: 1 };

interface Props {
  floatVisible: boolean;
  view: typeof startingView;
  setView: Dispatch<typeof startingView>;
  rows: readonly Row[];
  customer_id: number;
  offersPartnersOnly: boolean;
  onOpen(row: Row): void;
  onFloatClose(): void;
}

const PAGE_SIZE = 25;
const scopes = [
  { value: "all", label: "Show All" },
  { value: "partners", label: "Show Partners Only" },
];

/** Leads from one customer's drawer straight to another's. */
export function CustomerFloatList({
  floatVisible,
  view: { search, scope, page: turned },
  setView,
  rows,
  customer_id,
  offersPartnersOnly,
  onOpen,
  onFloatClose,
}: Props) {
  const text = forSearch(search);
  const found = rows.filter(
    (row) => row.text.includes(text) && (scope === "all" || (!row.members && row.is_vendor)),
  );
  const { rows: shown, page, total } = turnedPage(found, turned, PAGE_SIZE);
  return (
    <AntDrawer
      visible={floatVisible}
      className="customer-float-list"
      title="Customers"
      placement="left"
      width={382}
      // Above the drawer of the customer.
      zIndex={1001}
      closable={false}
      maskClosable
      onClose={onFloatClose}
      footer={
        <AntPagination
          size="small"
          align="end"
          simple={{ readOnly: true }}
          showSizeChanger={false}
          current={page}
          pageSize={PAGE_SIZE}
          total={total}
          onChange={(page) => setView({ search, scope, page })}
        />
      }
    >
      <SearchInput
        placeholder="Search by Customer Name"
        value={search}
        onSearch={(search) => setView({ search, scope, page: 1 })}
      />
      {offersPartnersOnly && (
        <AntSegmented
          block
          options={scopes}
          value={scope}
          onChange={(scope) => setView({ search, scope: String(scope), page: 1 })}
        />
      )}
      <div className="customer-float-rows">
        {shown.map((row) => (
          <button
            key={row.id}
            type="button"
            className="customer-cell"
            aria-current={row.id === customer_id}
            onClick={() => onOpen(row)}
          >
            <Initial row={row} />
            {shownName(row)}
          </button>
        ))}
        {total === 0 && <NoDataComponent />}
      </div>
    </AntDrawer>
  );
}
