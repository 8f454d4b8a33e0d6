import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { TableListOld } from "./TableListOld";

test("the older table lists its rows in one column where the window is narrow", () => {
  window.innerWidth = 450;
  const columns = [
    { title: "Size", dataIndex: "size", render: (size: number) => `${size} KB` },
    { title: "Name", dataIndex: "name" },
    {
      title: "No.",
      render: (_: unknown, { key }: { key: number }, place: number) => `${place + 1} (${key})`,
    },
  ];
  const rows = [
    { key: 3, name: "Log 4", size: 3 },
    { key: 5, name: "Log 6", size: 0 },
  ];
  const table = (
    <TableListOld columns={columns} dataSource={rows} horizontalScroll={false} tableName="Logs" />
  );
  const { container, rerender } = render(table);
  expect(textsOf(".ant-table-row", container)).toEqual([
    "Size : 3 KB Name : Log 4 No. : 1 (3) ",
    "Size : 0 KB Name : Log 6 No. : 2 (5) ",
  ]);
  window.innerWidth = 451;
  fireEvent(window, new Event("resize"));
  rerender(table);
  expect(screen.getAllByRole("columnheader")).toHaveLength(3);
});

test("the older table tells which rows its page has, and in which order they should be; its rows can be ticked and pressed", () => {
  const onChange = vi.fn();
  const [ticked, pressed] = [vi.fn(), vi.fn()];
  const rows = Array.from({ length: 25 }, (_, key) => ({ key, name: `Log ${key}` }));
  const columns = [{ title: "Name", dataIndex: "name", sorter: true }];
  const passProps = {
    pagination: {},
    rowSelection: { onChange: ticked },
    onRow: ({ name }: { name: string }) => ({ onClick: () => pressed(name) }),
  };
  render(<TableListOld {...{ columns, passProps, onChange }} dataSource={rows} />);
  fireEvent.click(screen.getByLabelText("Page 3"));
  expect(onChange.mock.lastCall![0]).toMatchObject({ current: 3, from: 21, to: 30 });
  fireEvent.click(screen.getByText("Log 22"));
  expect(pressed.mock.calls).toEqual([["Log 22"]]);
  fireEvent.click(screen.getAllByRole("checkbox")[1]!);
  expect(ticked.mock.lastCall![0]).toEqual([20]);
  fireEvent.click(screen.getByText("Name"));
  expect(onChange.mock.lastCall![2]).toMatchObject({ field: "name", order: "ascend" });
});

test("the numbers above and below the older table lead to their pages", () => {
  const onChange = vi.fn();
  const rows = Array.from({ length: 25 }, (_, key) => ({ key }));
  const passProps = { pagination: false as const };
  const table = (customPagination: object) => (
    <TableListOld columns={[]} dataSource={rows} {...{ passProps, customPagination }} />
  );
  const { rerender } = render(table({ onChange }));
  for (const page of screen.getAllByLabelText("Page 3")) fireEvent.click(page);
  expect(onChange.mock.calls).toEqual(Array(2).fill([3, 10]));
  // The platform has more than the rows that are there.
  const ofAll = { total: 70, current: 2 };
  rerender(table({ onChange, topPaginationProps: ofAll, bottomPaginationProps: ofAll }));
  expect(textsOf(".ant-pagination-total-text")).toEqual(Array(2).fill("11 - 20 of 70 items"));
  for (const page of screen.getAllByLabelText("Page 7")) fireEvent.click(page);
  expect(onChange.mock.calls.slice(2)).toEqual(Array(2).fill([7, 10]));
});
