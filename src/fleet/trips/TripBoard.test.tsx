import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { now } from "@/data/time";
import { loadInput } from "./choice";
import { filterOf } from "./filters/filter";
import { TripBoard } from "./TripBoard";

vi.mock("@/kit/dates/NewDay", () => ({
  NewDay: ({ onBegin }: { onBegin(): void }) => (
    <button type="button" onClick={onBegin}>
      Midnight
    </button>
  ),
}));
vi.mock("./TripTools", () => ({ TripTools: () => null }));
vi.mock("./SheetList", () => ({ SheetList: () => null }));
vi.mock("./choice", () => ({ loadInput: vi.fn<typeof loadInput>() }));
vi.mock("./worker", () => ({ buildSheet: async () => ({ rows: [{}], summary: [{}], chart: {} }) }));

test("the summary is asked for again with the rows when its renewal has failed", async () => {
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole("button", { name })));
  const filter = filterOf(`?filter=date_range:1-${now() + 60}`, 67)!;
  const catalogue = { things: [], categories: [], customers: [] };
  const page = { location: { pathname: "/trip-view/trips", search: "" } } as never;
  vi.mocked(loadInput).mockResolvedValue({ pageType: "trips", reply: { Missions: [] } } as never);
  render(<TripBoard {...{ page, catalogue, filter }} pageType="trips" isNarrow />);
  await act(async () => {});

  vi.mocked(loadInput).mockRejectedValueOnce(new Error("No network"));
  await press("Midnight");
  await press("Try again");
  expect(vi.mocked(loadInput).mock.calls.map(([, , isWhole]) => isWhole)).toEqual([true, true, true]);
});
