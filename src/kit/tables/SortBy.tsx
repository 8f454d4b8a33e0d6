import { useState } from "react";
import SortAscendingOutlined from "@ant-design/icons/SortAscendingOutlined";
import { AntModal } from "@/kit/controls/AntModal";
import type { TableListColumn } from "./columns";
import type { Order } from "./rows";
import { SortByPanel } from "./SortByPanel";

interface Props {
  columns: TableListColumn[];
  isSorted: boolean;
  onSort: (orders: Order[]) => void;
}

/** Cards have no heads to press: a button and a dialog sort them. */
export function SortBy({ columns, isSorted, onSort }: Props) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button
        type="button"
        className={isSorted ? "sort-by-button chosen" : "sort-by-button"}
        aria-haspopup="dialog"
        onClick={() => setOpen(true)}
      >
        <SortAscendingOutlined aria-hidden /> Sort by
      </button>
      <AntModal
        visible={open}
        title="Sort By"
        footer={null}
        width={420}
        className="sortby-modal-body"
        onCancel={() => setOpen(false)}
      >
        <SortByPanel
          columns={columns}
          callback={(orders) => {
            setOpen(false);
            onSort(orders);
          }}
        />
      </AntModal>
    </>
  );
}
