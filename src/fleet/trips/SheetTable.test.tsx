import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { Mission } from "@/data/records";
import { choose } from "@/kit/fake-user";
import { filterOf } from "./filters/filter";
import type { RowsProps } from "./rows-props";
import { SheetTable } from "./SheetTable";

test("a head sorts all trips from the first page on, a name opens its trip, and fuel that came or went stands out", async () => {
  const onPageChange = vi.fn<RowsProps["onPageChange"]>();
  const onOpen = vi.fn<RowsProps["onOpen"]>();
  const trip = (Id: number, tags: number[]) => ({ Id, tags }) as Mission;
  const page = { currentUserPreferences: {} } as RowsProps["choice"]["page"];
  const tableAt = (paging: RowsProps["paging"]) => (
    <SheetTable
      choice={{ page, pageType: "trips", filter: filterOf("", 18)!, catalogue: {} as never }}
      rows={[
        { thing_name: "North", fuel_filled: "20.00", fuel_theft: "3.00" },
        { thing_name: "South", fuel_filled: "20.00", fuel_theft: "0.00" },
        { thing_name: "West", fuel_filled: "-", fuel_theft: "-" },
        // Its generator is no longer listed.
        { thing_name: undefined, fuel_filled: "-", fuel_theft: "-" },
      ]}
      trips={[trip(7, [1]), trip(8, []), trip(9, []), trip(10, [])]}
      tags={{ 1: { tag_name: "Night", tag_color: "blue" } }}
      total={60}
      paging={paging}
      isLoading={false}
      onPageChange={onPageChange}
      onOpen={onOpen}
    />
  );
  const { container, rerender } = render(tableAt({ page: 3, pageSize: 25 }));
  const sortedAgain = () => {
    fireEvent.click(screen.getAllByText("Runhour")[0]!);
    const [paging] = onPageChange.mock.lastCall!;
    rerender(tableAt(paging));
    return paging;
  };
  const key = "calculated_runhour,sum";
  expect([sortedAgain(), sortedAgain(), sortedAgain()]).toEqual([
    { page: 1, pageSize: 25, sort: { key, order: "asc" } },
    { page: 1, pageSize: 25, sort: { key, order: "desc" } },
    { page: 1, pageSize: 25, sort: undefined },
  ]);
  const sortedBy = (head: string) => {
    fireEvent.click(screen.getAllByText(head)[0]!);
    return onPageChange.mock.lastCall![0].sort?.key;
  };
  expect(["Start Time", "End Time", "Start Fuel", "Peak Load"].map(sortedBy)).toEqual([
    "tsk_actual_start_time",
    "tsk_actual_end_time",
    "fuel_litre,initial",
    "load_percentage,max",
  ]);
  sortedAgain();
  fireEvent.click(screen.getByText("2"));
  expect(onPageChange.mock.lastCall).toEqual([{ page: 2, pageSize: 25, sort: { key, order: "asc" } }]);
  await choose("Page Size", "50 / page");
  expect(onPageChange.mock.lastCall).toEqual([{ page: 1, pageSize: 50, sort: { key, order: "asc" } }]);
  fireEvent.click(screen.getByText("South"));
  fireEvent.click(screen.getByText("NA"));
  expect(onOpen.mock.calls).toEqual([[8], [10]]);
  const rows = [...container.querySelectorAll("tr.ant-table-row")];
  expect(rows.map(({ className }) => /fuel-\w+/.exec(className)?.[0])).toEqual([
    "fuel-theft",
    "fuel-filled",
    undefined,
    undefined,
  ]);
  expect(rows.map((row) => row.lastElementChild!.textContent)).toEqual(["Night", "-", "-", "-"]);
});
