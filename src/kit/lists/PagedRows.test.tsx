import { useState } from "react";
import { fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { choose, press, textsOf } from "@/kit/fake-user";
import type { ListColumn } from "./list-columns";
import { PagedRows } from "./PagedRows";

test.each([
  ["keeps a line for its pager on the first load", undefined, true],
  ["keeps it in place of other rows", [{ id: 1 }], true],
  ["has none after a search without matches", [], false],
])("an awaited list %s", (_, former, hasLine) => {
  const list = (rows: { id: number }[] = [], loading = false) => (
    <PagedRows rows={rows} loading={loading} columns={[]} emptyText="None" asCards card={({ id }) => id} />
  );
  const { container, rerender } = render(list(former, !former));
  rerender(list([], true));
  expect(container.querySelector(".paged-rows-pager") !== null).toBe(hasLine);
  // It says so once it knows.
  expect(screen.queryByText("None")).toBeNull();
  rerender(list([]));
  screen.getByText("None");
});

test.each([
  ["table", false],
  ["cards", true],
])("rows that are fetched again stay in the %s, and are seen to be awaited", async (_, asCards) => {
  const column = { key: "id", title: "Id", render: ({ id }: { id: number }) => `DG ${id}` };
  const list = (loading: boolean) => (
    <PagedRows rows={[{ id: 1 }]} columns={[column]} card={column.render} {...{ loading, asCards }} />
  );
  const { rerender } = render(list(false));
  const isBusy = () => document.querySelector(".ant-spin-spinning") !== null;
  expect(isBusy()).toBe(false);
  rerender(list(true));
  await waitFor(() => expect(isBusy()).toBe(true));
  screen.getByText("DG 1");
});

interface Machine {
  id: number;
  name: string;
  /** Unknown for one that has never run. */
  hours?: number;
}

const machines = Array.from({ length: 12 }, (_, index): Machine => {
  const id = index + 1;
  return { id, name: `DG ${id}`, hours: id === 1 ? undefined : 1000 - id };
});

const columns: ListColumn<Machine>[] = [
  { key: "name", title: "Name", render: ({ name }) => <button type="button">{name}</button> },
  { key: "hours", title: "Hours", render: ({ hours }) => hours ?? "-", sortBy: ({ hours }) => hours },
];

function setUp() {
  const told = { open: vi.fn<(row: Machine) => void>(), ticked: vi.fn<(ids: number[]) => void>() };
  const List = ({ search }: { search: string }) => {
    const [ids, setIds] = useState<number[]>([]);
    const tick = (next: number[]) => {
      setIds(next);
      told.ticked(next);
    };
    return (
      <PagedRows
        rows={machines.filter(({ name }) => name.includes(search))}
        columns={columns}
        restartOn={search}
        pageSize={5}
        onRowPress={told.open}
        selection={{ ids, onChange: tick, nameOf: ({ name }) => name, allows: ({ id }) => id !== 7 }}
      />
    );
  };
  const { rerender } = render(<List search="" />);
  return { ...told, search: (text: string) => rerender(<List search={text} />) };
}

const names = () => screen.getAllByText(/^DG \d+$/).map(({ textContent }) => textContent);
const turnTo = (page: number) => fireEvent.click(screen.getAllByRole("button", { name: `Page ${page}` })[0]!);

test("another order and another search begin at the first page, and what isn't known stands last", () => {
  const { search } = setUp();
  turnTo(3);
  expect(names()).toEqual(["DG 11", "DG 12"]);
  fireEvent.click(screen.getAllByText("Hours")[0]!);
  expect(names()).toEqual(["DG 12", "DG 11", "DG 10", "DG 9", "DG 8"]);
  turnTo(3);
  expect(names()).toEqual(["DG 2", "DG 1"]);
  search("DG");
  expect(names()).toEqual(["DG 12", "DG 11", "DG 10", "DG 9", "DG 8"]);
});

test("who deletes the only row of the last page goes on with the page before, in the order that was chosen", () => {
  const list = (rows: Machine[]) => <PagedRows {...{ rows, columns }} pageSize={5} />;
  const { rerender } = render(list(machines.slice(0, 11)));
  turnTo(3);
  expect(names()).toEqual(["DG 11"]);
  rerender(list(machines.slice(0, 10)));
  expect(names()).toEqual(["DG 6", "DG 7", "DG 8", "DG 9", "DG 10"]);
  fireEvent.click(screen.getAllByText("Hours")[0]!);
  turnTo(2);
  expect(names()).toEqual(["DG 5", "DG 4", "DG 3", "DG 2", "DG 1"]);
  // Loaded anew, the fifth has run on.
  const renewed = machines.slice(0, 10).map((row) => (row.id === 5 ? { ...row, hours: 1200 } : row));
  rerender(list(renewed));
  expect(names()).toEqual(["DG 4", "DG 3", "DG 2", "DG 5", "DG 1"]);
});

test("ticks outlast pages and searches, and only a press beside a row's controls opens it", () => {
  const { open, ticked, search } = setUp();
  const tick = (name: string) => fireEvent.click(screen.getByRole("checkbox", { name: `Select ${name}` }));
  tick("DG 3");
  turnTo(2);
  tick("DG 6");
  tick("DG 7");
  search("12");
  tick("DG 12");
  expect(ticked.mock.lastCall).toEqual([[3, 6, 12]]);
  fireEvent.click(screen.getByText("DG 12"));
  expect(open).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText("988"));
  expect(open.mock.calls).toEqual([[machines[11]]]);
});

test("what a search has found best stays first in any order", () => {
  const found = [machines[4]!, machines[1]!, machines[2]!];
  render(<PagedRows rows={found} columns={columns} rankOf={({ id }) => (id === 5 ? 0 : 1)} />);
  const sort = () => fireEvent.click(screen.getAllByText("Hours")[0]!);
  sort();
  expect(names()).toEqual(["DG 5", "DG 3", "DG 2"]);
  sort();
  expect(names()).toEqual(["DG 5", "DG 2", "DG 3"]);
});

test("the third press on a title gives the rows their own order again", () => {
  render(<PagedRows rows={[machines[2]!, machines[4]!, machines[3]!]} columns={columns} />);
  const sorted = () => {
    fireEvent.click(screen.getAllByText("Hours")[0]!);
    return names().join();
  };
  expect([sorted(), sorted(), sorted()]).toEqual(["DG 5,DG 4,DG 3", "DG 3,DG 4,DG 5", "DG 3,DG 5,DG 4"]);
});

test("a list that comes page by page shows what has come, and asks for another page, size and order", async () => {
  const asked: unknown[] = [];
  const page = (rows: Machine[], at: number) => (
    <PagedRows
      {...{ rows, columns, total: 57, page: at, pageSize: 5, pageSizes: [5, 10], jumps: true }}
      onTurn={(...turn) => asked.push(turn)}
      onSort={(sort) => asked.push(sort)}
    />
  );
  const { rerender } = render(page(machines.slice(5, 10), 2));
  expect(names()).toEqual(["DG 6", "DG 7", "DG 8", "DG 9", "DG 10"]);
  const current = () => textsOf(".ant-pagination-item-active");
  expect(current()).toEqual(["2", "2"]);
  turnTo(3);
  rerender(page(machines.slice(10), 3));
  expect([names(), current()]).toEqual([
    ["DG 11", "DG 12"],
    ["3", "3"],
  ]);
  fireEvent.click(screen.getAllByText("Hours")[0]!);
  await choose("Page Size", "10 / page");
  const number = document.querySelector(".ant-pagination-options-quick-jumper input")!;
  fireEvent.change(number, { target: { value: "9" } });
  fireEvent.keyUp(number, { key: "Enter", keyCode: 13 });
  expect(asked).toEqual([[3, 5], { key: "hours", order: "ascend" }, [3, 10], [9, 5]]);
});

test("the page hears which rows are in sight, as many as somebody has chosen", async () => {
  const told: number[][] = [];
  const hear = (rows: readonly Machine[]) => told.push(rows.map(({ id }) => id));
  const sizes = { pageSize: 5, pageSizes: [5, 10] };
  const list = { rows: machines, columns, ...sizes };
  // Who comes back to a list finds the page that was open.
  const { unmount } = render(<PagedRows {...list} page={2} onRowsShown={hear} />);
  turnTo(3);
  await choose("Page Size", "10 / page");
  expect(names()).toEqual(["DG 11", "DG 12"]);
  turnTo(1);
  unmount();
  expect(told).toEqual([[6, 7, 8, 9, 10], [11, 12], [1, 2, 3, 4, 5, 6, 7, 8, 9, 10], []]);
});

test("a phone has the same rows as cards, a page at a time", async () => {
  vi.stubGlobal("innerWidth", 390);
  const card = ({ name, hours }: Machine) => `${name} has run ${hours ?? "-"} h`;
  render(<PagedRows rows={machines} columns={columns} pageSize={5} card={card} />);
  const shown = () => [textsOf(".ant-pagination-total-text")[0], ...textsOf(".paged-rows-cards li")];
  expect(shown().slice(0, 3)).toEqual(["Showing 1-5 of 12 items", "DG 1 has run - h", "DG 2 has run 998 h"]);
  await press("Next Page");
  await press("Next Page");
  expect(shown()).toEqual(["Showing 11-12 of 12 items", "DG 11 has run 989 h", "DG 12 has run 988 h"]);
  vi.unstubAllGlobals();
});

test("who turns the page at its foot reads on at its head", () => {
  const scroll = vi.fn();
  let top = -900;
  vi.spyOn(HTMLElement.prototype, "getBoundingClientRect").mockImplementation(() => ({ top }) as DOMRect);
  Element.prototype.scrollIntoView = scroll;
  render(
    <PagedRows rows={machines} columns={[columns[0]!]} pageSize={5} asCards card={({ name }) => name} />,
  );
  const [atHead, atFoot] = document.querySelectorAll(".ant-pagination-next button");
  fireEvent.click(atFoot!);
  expect(scroll).toHaveBeenCalledOnce();
  // Its head is in sight.
  top = 60;
  fireEvent.click(atHead!);
  expect(scroll).toHaveBeenCalledOnce();
  expect(names()).toEqual(["DG 11", "DG 12"]);
  vi.restoreAllMocks();
});
