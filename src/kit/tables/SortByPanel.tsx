import { useState } from "react";
import CaretDownOutlined from "@ant-design/icons/CaretDownOutlined";
import CaretUpOutlined from "@ant-design/icons/CaretUpOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import type { TableListColumn } from "./columns";
import { columnTitle } from "./column-title";
import type { Order } from "./rows";

interface Props {
  columns?: TableListColumn[];
  /** Gets the chosen orders; where they leave rows equal, the one before decides. */
  callback?: (orders: Order[]) => void;
}

const directionOf = (order?: Order) => {
  if (!order) return undefined;
  return order.descending ? "descending" : "ascending";
};

/** The columns that cards can be sorted by, each with the arrows of its direction. */
export function SortByPanel({ columns = [], callback }: Props) {
  const [orders, setOrders] = useState<Order[]>([]);
  const fields = columns.map(({ dataIndex = "" }) => dataIndex);
  const chosen = (field: Order["field"]) => orders.find((order) => order.field === field);
  const press = (field: Order["field"]) =>
    setOrders(
      fields.flatMap((each) => {
        const order = chosen(each);
        if (each !== field) return order ?? [];
        return { field, descending: order?.descending === false };
      }),
    );
  return (
    <div className="sort-by-panel">
      {columns.map((column) => {
        const { dataIndex = "" } = column;
        const direction = directionOf(chosen(dataIndex));
        return (
          <button key={dataIndex} type="button" onClick={() => press(dataIndex)}>
            <span>{columnTitle(column.title)}</span>
            <span className="sort-by-arrows">
              <CaretUpOutlined aria-label="ascending" aria-hidden={direction !== "ascending"} />
              <CaretDownOutlined aria-label="descending" aria-hidden={direction !== "descending"} />
            </span>
          </button>
        );
      })}
      <AntButton type="primary" block onClick={() => callback?.(orders)}>
        Apply
      </AntButton>
    </div>
  );
}
