import { act, render, screen } from "@testing-library/react";
import { noop } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getInventoryChangeLogs } from "@/data/endpoints/inventory";
import { setUserZone } from "@/data/time";
import { choose, press, textsOf } from "@/kit/fake-user";
import { AdjustmentLogDrawer } from "./AdjustmentLogDrawer";

vi.mock("@/data/endpoints/inventory");

test("today's adjustments are yesterday's once it is past midnight", async () => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: Date.parse("2024-05-10T23:59+05:30") });
  const found = { time: Date.now() / 1000, stock_before_adjust: 1, stock_after_adjust: 2, comment: "Found" };
  const lost = { time: found.time - 12 * 3600, stock_before_adjust: 4, stock_after_adjust: 1 };
  const data = [found, lost];
  vi.mocked(getInventoryChangeLogs).mockResolvedValue({ status: "success", total_count: 2, data });
  await act(async () =>
    render(
      <AdjustmentLogDrawer
        customer_id={1}
        item={{ id: 7, name: "Rope", unit: "m" }}
        time_format="12_hr"
        onClose={noop}
      />,
    ),
  );
  expect(screen.getByText("Today - Friday, May 10, 2024")).toBeTruthy();
  expect(textsOf("li:has(time)")).toEqual([
    "11:59 PMItem adjusted to +01 | Stock in hand after adjustment : 2 mFound",
    "11:59 AMItem adjusted to -03 | Stock in hand after adjustment : 1 m",
  ]);
  act(() => vi.advanceTimersByTime(120_000));
  expect(screen.getByText("Yesterday - Friday, May 10, 2024")).toBeTruthy();
  vi.useRealTimers();
});

test("the log of a chosen period is asked for from its first page", async () => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: Date.parse("2024-05-10T12:00Z") });
  vi.mocked(getInventoryChangeLogs)
    .mockResolvedValueOnce({ status: "failure", message: "Not now." } as never)
    .mockResolvedValue({ status: "success", total_count: 25, data: [] });
  await act(async () =>
    render(<AdjustmentLogDrawer customer_id={1} item={{ id: 7, name: "Ramp" }} onClose={noop} />),
  );
  expect(textsOf("[role=dialog] [role=alert] p")).toEqual(["Not now."]);
  expect(screen.queryByText("No adjustment logs found !")).toBeNull();
  await press("Try again");
  screen.getByText("No adjustment logs found !");
  await choose("Page Size", "20 / page");
  await press("Page 2");
  expect(textsOf(".ant-pagination-total-text")).toEqual(["Showing 21-25 of 25"]);
  await choose("Date range", "Last Month");
  const question = { results_per_page: 20, item_ids: [7], order_by: "DESC" };
  const [from_time, upto_time] = ["2024-04-01T00:00:00Z", "2024-04-30T23:59:59Z"].map(
    (at) => Date.parse(at) / 1000,
  );
  expect(vi.mocked(getInventoryChangeLogs).mock.calls.slice(-2)).toEqual([
    [1, { ...question, page_no: 2 }],
    [1, { ...question, page_no: 1, from_time, upto_time }],
  ]);
  expect(textsOf(".ant-pagination-item-active")).toEqual(["1"]);
  await choose("Date range", "This Month");
  expect(vi.mocked(getInventoryChangeLogs).mock.lastCall![1]).toMatchObject({
    from_time: Date.parse("2024-05-01T00:00:00Z") / 1000,
    upto_time: Date.parse("2024-05-10T23:59:59Z") / 1000,
  });
  for (const [period, firstDay] of [
    ["Last 3 Months", "2024-02-10"],
    ["Last 120 Days", "2024-01-11"],
  ] as const) {
    await choose("Date range", period);
    expect(vi.mocked(getInventoryChangeLogs).mock.lastCall![1]).toMatchObject({
      from_time: Date.parse(`${firstDay}T00:00:00Z`) / 1000,
      upto_time: Date.parse("2024-05-10T23:59:59Z") / 1000,
    });
  }
  await choose("Date range", "Select date range");
  expect(vi.mocked(getInventoryChangeLogs).mock.lastCall).toEqual([1, { ...question, page_no: 1 }]);
  vi.useRealTimers();
});
