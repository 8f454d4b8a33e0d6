// Runs in the browser that table.bench.ts opens.
import type { ReactNode } from "react";
import { Table } from "antd";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { TableList } from "@/kit/tables/TableList";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import { drawn } from "../drawn";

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

function show(id: string, table: ReactNode) {
  const place = document.body.appendChild(document.createElement("div"));
  place.id = id;
  flushSync(() => createRoot(place).render(<ThemeProvider>{table}</ThemeProvider>));
}

show("kit", <TableList columns={columns} dataSource={makeRows()} />);
show("bare", <Table columns={columns} dataSource={makeRows()} pagination={{ pageSize: 20 }} />);
show(
  "long",
  <TableList columns={columns} dataSource={makeRows()} customPagination={{ noPagination: true }} />,
);

const press = (selector: string) => drawn(() => document.querySelector<HTMLElement>(selector)!.click());

Object.assign(globalThis, {
  sort: (table: string) => press(`#${table} .ant-table-column-has-sorters`),
  turn: (table: string) => press(`#${table} .ant-pagination-item:not(.ant-pagination-item-active) > a`),
  scroll: () =>
    drawn(() => {
      const rows = document.querySelector("#long .ant-table-tbody-virtual-holder")!;
      rows.scrollTop = (rows.scrollTop + 2000) % 400_000;
      rows.dispatchEvent(new Event("scroll"));
    }),
});
