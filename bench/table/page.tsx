import type { ReactNode } from "react";
import { Table } from "antd";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { TableList } from "@/kit/tables/TableList";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";

interface Row {
  key: number;
  name: string;
  status: string;
  hours: number;
  fuel: number;
}

const makeRows = (): Row[] =>
  Array.from({ length: 10_000 }, (_, index) => ({
    key: index,
    name: `Generator ${(index * 7919) % 10_000}`,
    status: index % 3 ? "Running" : "Stopped",
    hours: (index * 379) % 12_041,
    fuel: (index * 13) % 100,
  }));

const columns = [
  { title: "Name", dataIndex: "name", sorter: (one: Row, other: Row) => one.name.localeCompare(other.name) },
  { title: "Status", dataIndex: "status" },
  { title: "Run hours", dataIndex: "hours", sorter: (one: Row, other: Row) => one.hours - other.hours },
  { title: "Fuel", dataIndex: "fuel" },
];

function show(name: string, table: ReactNode) {
  const place = document.createElement("div");
  place.id = name;
  document.body.append(place);
  flushSync(() => createRoot(place).render(<ThemeProvider>{table}</ThemeProvider>));
}

show("kit", <TableList columns={columns} dataSource={makeRows()} />);
show("bare", <Table columns={columns} dataSource={makeRows()} pagination={{ pageSize: 20 }} />);
show("unpaged", <TableList columns={columns} dataSource={makeRows()} customPagination={{ noPagination: true }} />);

/** Until the browser has drawn what the press has changed. */
const press = (selector: string) => {
  flushSync(() => document.querySelector<HTMLElement>(selector)!.click());
  return document.body.offsetHeight;
};

let turns = 0;

Object.assign(window, {
  sort: (table: string) => press(`#${table} .ant-table-column-has-sorters`),
  turn: (table: string) => press(`#${table} .ant-pagination-item-${(turns++ % 2) + 1}`),
  scroll() {
    const body = document.querySelector("#unpaged .ant-table-tbody-virtual-holder")!;
    body.scrollTop = (body.scrollTop + 3000) % 400_000;
    return new Promise((done) => requestAnimationFrame(() => setTimeout(done)));
  },
});
