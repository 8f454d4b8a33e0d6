import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { choose, textsOf } from "@/kit/fake-user";
import { ConfigTable } from "./ConfigTable";

const rows = Array.from({ length: 25 }, (_, index) => ({
  key: index,
  name: `Log ${index + 1}`,
  size: index,
}));
const columns = [
  { title: "Name", dataIndex: "name" },
  { title: "Size", dataIndex: "size" },
];

test.each([
  [{ total: 0 }, { current: 1 }, "1 - 20 of 25 items"],
  [{ total: 57 }, { current: 3, dataSource: rows.slice(8) }, "41 - 57 of 57 items"],
  [{ pageSize: 10 }, { of: "von", items: "Zeilen" }, "1 - 10 von 25 Zeilen"],
])("pager settings %o with %o: %s", (pagination_data, props, text) => {
  render(<ConfigTable config_data={{ pagination_data }} dataSource={rows} columns={columns} {...props} />);
  expect(screen.getByText(text)).toBeTruthy();
  expect(screen.queryByRole("combobox")).toBeNull();
});

test("who wants longer pages gets them, and the page is told", async () => {
  const turned = vi.fn((_page: number, _size: number) => {});
  const config_data = { pagination_data: { pageSize: 10, showSizeChanger: true } };
  render(
    <ConfigTable config_data={config_data} dataSource={rows} columns={columns} onPaginationChange={turned} />,
  );
  await choose("Page Size", "20 / page");
  expect(textsOf(".ant-table-row")).toEqual(rows.slice(0, 20).map(({ name, size }) => `${name}${size}`));
  expect(screen.getByText("1 - 20 of 25 items")).toBeTruthy();
  expect(turned.mock.calls).toEqual([[1, 20]]);
});

test("without pager settings all rows are shown; with them the page is told of every turn", () => {
  const { rerender } = render(<ConfigTable dataSource={rows} columns={columns} />);
  expect(screen.getAllByText(/^Log/)).toHaveLength(25);
  const turned = vi.fn((_page: number, _size: number) => {});
  rerender(
    <ConfigTable
      config_data={{ pagination_data: {} }}
      dataSource={rows}
      columns={columns}
      onPaginationChange={turned}
    />,
  );
  fireEvent.click(screen.getByRole("button", { name: "Page 2" }));
  expect(screen.getAllByText(/^Log/)).toHaveLength(5);
  expect(turned.mock.calls).toEqual([[2, 20]]);
});

test("a log says that it is empty once it has come", () => {
  const config_data = { locale: { emptyText: "No Error" } };
  const log = (loading: boolean) => <ConfigTable {...{ config_data, columns, loading }} dataSource={[]} />;
  const { rerender } = render(log(true));
  expect(screen.queryByText("No Error")).toBeNull();
  rerender(log(false));
  screen.getByText("No Error");
});

test("the page holds which rows are ticked, and is told what a tick makes of them", () => {
  const onChangeRowSelect = vi.fn();
  const table = (selectedRowKeys: number[]) => (
    <ConfigTable
      config_data={{ rowSelect: true }}
      dataSource={rows.slice(0, 3)}
      {...{ columns, selectedRowKeys, onChangeRowSelect }}
    />
  );
  const { rerender } = render(table([1]));
  const ticks = [...document.querySelectorAll<HTMLInputElement>(".ant-table-row input")];
  const ticked = () => ticks.map(({ checked }) => checked);
  expect(ticked()).toEqual([false, true, false]);
  fireEvent.click(ticks[2]!);
  expect(onChangeRowSelect.mock.lastCall!.slice(0, 2)).toEqual([[1, 2], rows.slice(1, 3)]);
  fireEvent.click(document.querySelector("thead input")!);
  expect(onChangeRowSelect.mock.lastCall![0].toSorted()).toEqual([0, 1, 2]);
  rerender(table([]));
  expect(ticked()).toEqual([false, false, false]);
});
