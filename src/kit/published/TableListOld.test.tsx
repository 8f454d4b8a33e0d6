import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { TableListOld } from "./TableListOld";

test("the older table lists its rows in one column where the window is narrow", () => {
  window.innerWidth = 450;
  const columns = [
    { title: "Size", dataIndex: "size", render: (size: number) => `${size} KB` },
    { title: "Name", dataIndex: "name" },
  ];
  const rows = [{ key: 3, name: "Log 4", size: 3 }];
  const table = (
    <TableListOld columns={columns} dataSource={rows} horizontalScroll={false} tableName="Logs" />
  );
  const { container, rerender } = render(table);
  expect(container.querySelector("tbody tr:last-child")?.textContent).toBe("Size : 3 KB Name : Log 4 ");
  window.innerWidth = 451;
  fireEvent(window, new Event("resize"));
  rerender(table);
  expect(screen.getAllByRole("columnheader")).toHaveLength(2);
});

test("the older table tells which rows its page has", () => {
  const onChange = vi.fn();
  const rows = Array.from({ length: 25 }, (_, key) => ({ key, name: `Log ${key}` }));
  const columns = [{ title: "Name", dataIndex: "name" }];
  render(
    <TableListOld columns={columns} dataSource={rows} passProps={{ pagination: {} }} onChange={onChange} />,
  );
  fireEvent.click(screen.getByLabelText("Page 3"));
  expect(onChange.mock.lastCall![0]).toMatchObject({ current: 3, from: 21, to: 30 });
});

test("the numbers above and below the older table lead to their pages", () => {
  const onChange = vi.fn();
  const rows = Array.from({ length: 25 }, (_, key) => ({ key }));
  const unpaged = { passProps: { pagination: false as const }, customPagination: { onChange } };
  render(<TableListOld columns={[]} dataSource={rows} {...unpaged} />);
  for (const page of screen.getAllByLabelText("Page 3")) fireEvent.click(page);
  expect(onChange.mock.calls).toEqual(Array(2).fill([3, 10]));
});
