import type { ComponentProps } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { now } from "@/data/time";
import { loadInput } from "./choice";
import type { TripDetailsPanel } from "./details/TripDetailsPanel";
import { filterOf } from "./filters/filter";
import type { RowsProps } from "./rows-props";
import { TripBoard } from "./TripBoard";

vi.mock("@/kit/dates/NewDay", () => ({
  NewDay: ({ onBegin }: { onBegin(): void }) => (
    <button type="button" onClick={onBegin}>
      Midnight
    </button>
  ),
}));
vi.mock("./TripTools", () => ({ TripTools: () => null }));
vi.mock("./details/TripDetailsPanel", () => ({
  TripDetailsPanel: ({ trip, row, things, category, goBack }: ComponentProps<typeof TripDetailsPanel>) => (
    <button type="button" onClick={goBack}>
      {`Trip ${trip.Id} of ${things[0]?.name} (${category}): ${row["distance"]}`}
    </button>
  ),
}));
vi.mock("./SheetList", () => ({
  SheetList: ({ onPageChange, onOpen }: RowsProps) => (
    <>
      <button type="button" onClick={() => onPageChange({ page: 3, pageSize: 50 })}>
        Page 3
      </button>
      <button type="button" onClick={() => onOpen(7)}>
        Open 7
      </button>
    </>
  ),
}));
vi.mock("./choice", () => ({ loadInput: vi.fn<typeof loadInput>(), columnsOf: () => [] }));
vi.mock("./worker", () => ({
  buildSheet: async () => ({ rows: [{}, { distance: "60.00" }], summary: [{}], chart: {} }),
}));

const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole("button", { name })));
const replace = vi.fn<(path: string) => void>();
const push = vi.fn<(path: string) => void>();
const goBack = vi.fn<() => void>();
const boardAt = (search: string, chosen = filter) => {
  const page = {
    location: { pathname: "/trip-view/trips", search },
    history: { replace, push, goBack },
  } as never;
  return <TripBoard {...{ page, catalogue }} filter={chosen} pageType="trips" isNarrow />;
};
const filter = filterOf(`?filter=date_range:1-${now() + 60}`, 67)!;
const catalogue = { things: [{ id: 3, name: "Van", category: 67 }], categories: [], customers: [] };

beforeEach(() => {
  replace.mockClear();
  const reply = { Missions: [{ Id: 8 }, { Id: 7 }] };
  vi.mocked(loadInput)
    .mockClear()
    .mockResolvedValue({ pageType: "trips", reply } as never);
});

test("a trip that is read at midnight stays open, and the list that it leads back to is of the new day", async () => {
  const { rerender } = render(boardAt("?filter=search:x&trip=7"));
  const trip = "Trip 7 of Van (67): 60.00";
  await screen.findByText(trip);
  await press("Midnight");
  expect(loadInput).toHaveBeenCalledTimes(1);
  await press(trip);
  expect(replace.mock.calls).toEqual([["/trip-view/trips?filter=search:x"]]);
  rerender(boardAt("?filter=search:x"));
  await act(async () => {});
  expect(loadInput).toHaveBeenCalledTimes(2);
});

test("a trip is opened over its filtered list, to which its close control steps back", async () => {
  const { rerender } = render(boardAt("?filter=search:x"));
  await act(async () => {});
  await press("Open 7");
  expect(push.mock.calls).toEqual([["/trip-view/trips?filter=search:x?trip=7"]]);
  rerender(boardAt("?filter=search:x?trip=7"));
  await press("Trip 7 of Van (67): 60.00");
  expect([goBack.mock.calls.length, replace.mock.calls.length]).toEqual([1, 0]);
});

test.each([
  ["the last days begins anew, with its first page", filterOf("", 67), 1],
  ["picked days goes on with the page that is read", filter, 3],
])("at midnight the list of %s", async (_, chosen, page) => {
  render(boardAt("", chosen));
  await act(async () => {});
  await press("Page 3");
  await press("Midnight");
  const asked = vi.mocked(loadInput).mock.calls.map(([, paging, isWhole]) => [paging, isWhole]);
  expect(asked.at(-1)).toEqual([{ page, pageSize: 50 }, true]);
});

test("an address of a trip that is gone leads to the list", async () => {
  render(boardAt("?trip=99"));
  await act(async () => {});
  expect(replace.mock.calls).toEqual([["/trip-view/trips"]]);
});

test("another try asks for what has failed: a page, or all with the summary", async () => {
  render(boardAt(""));
  await act(async () => {});

  vi.mocked(loadInput).mockRejectedValueOnce(new Error("No network"));
  await press("Midnight");
  await press("Try again");
  expect(vi.mocked(loadInput).mock.calls.map(([, , isWhole]) => isWhole)).toEqual([true, true, true]);

  vi.mocked(loadInput).mockClear().mockRejectedValueOnce(new Error("No network"));
  await press("Page 3");
  await press("Try again");
  const thirdPage = [{ page: 3, pageSize: 50 }, false];
  expect(vi.mocked(loadInput).mock.calls.map(([, ...asked]) => asked)).toEqual([thirdPage, thirdPage]);
});

test("other filters have a summary of their own, and begin with the first of their pages, as long as those before", async () => {
  const { rerender } = render(boardAt(""));
  await act(async () => {});
  await press("Page 3");
  rerender(boardAt("", filterOf("", 18)));
  await act(async () => {});
  const asked = vi
    .mocked(loadInput)
    .mock.calls.map(([choice, paging, isWhole]) => [choice.filter.category, paging, isWhole]);
  expect(asked).toEqual([
    [67, { page: 1, pageSize: 25 }, true],
    [67, { page: 3, pageSize: 50 }, false],
    [18, { page: 1, pageSize: 50 }, true],
  ]);
});
