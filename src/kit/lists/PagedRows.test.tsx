import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { ListColumn } from "./list-columns";
import { PagedRows } from "./PagedRows";

test.each([
  ["keeps a line for its pager on the first load", undefined, true],
  ["keeps it in place of other rows", [{ id: 1 }], true],
  ["has none after a search without matches", [], false],
])("an awaited list %s", (_, former, hasLine) => {
  const list = (rows: { id: number }[] = [], loading = false) => (
    <PagedRows rows={rows} loading={loading} columns={[]} asCards card={({ id }) => id} />
  );
  const { container, rerender } = render(list(former, !former));
  rerender(list([], true));
  expect(container.querySelector(".paged-rows-pager") !== null).toBe(hasLine);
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

test("a list that comes page by page shows what has come, and asks for another page", () => {
  const turn = vi.fn<(page: number, pageSize: number) => void>();
  const rows = machines.slice(5, 10);
  render(<PagedRows rows={rows} columns={columns} total={57} page={2} pageSize={5} onTurn={turn} />);
  expect(names()).toEqual(["DG 6", "DG 7", "DG 8", "DG 9", "DG 10"]);
  turnTo(3);
  expect(turn.mock.calls).toEqual([[3, 5]]);
});
