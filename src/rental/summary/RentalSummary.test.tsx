import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientRentalOrders } from "@/data/endpoints/rental";
import { getAllRuns } from "@/data/live";
import type { RentalOrder } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setUserZone } from "@/data/time";
import { RentalSummary } from "./RentalSummary";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/live", () => ({
  getAllRuns: vi.fn(() => Promise.resolve([])),
  getThingRows: () => Promise.resolve([]),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

const page = {
  client_id: 1,
  application_id: 16,
  enabled_features: ["ThingsRental:ThingsRental"],
  user_preferences: {},
  location: { pathname: "/dg-monitoring/rental-summary", search: "" },
} as unknown as PageProps;

test("a rental that ended yesterday runs no more on a page that is still open, once there is a network", async () => {
  setUserZone("UTC");
  const [opened, ended] = ["2026-03-10T20:00:00Z", "2026-03-10T22:00:00Z"].map((at) => Date.parse(at) / 1000);
  vi.useFakeTimers({ now: opened * 1000 });
  let hasNetwork = true;
  vi.mocked(getClientRentalOrders).mockImplementation(async () => {
    if (!hasNetwork) throw new RequestFailure("failed", "No answer");
    const rent_status: RentalOrder["rent_status"] = Date.now() / 1000 < ended ? "ongoing" : "completed";
    const things = [{ id: 7, thing_name: "Machine 7" }];
    const order = { order_id: 5, rent_status, start_date: opened - 86_400, end_date: ended, things };
    return { status: "success", data: { total_order_count: 1, orders: [order] } };
  });
  const shownAfter = async (hours: number) => {
    await act(async () => void (await vi.advanceTimersByTimeAsync(hours * 3_600_000)));
    const [, , [, upto]] = vi.mocked(getAllRuns).mock.lastCall!;
    return [screen.queryByText("On-Going") !== null, screen.queryByText("Closed") !== null, upto];
  };
  render(<RentalSummary {...page} />);
  expect(await shownAfter(0)).toEqual([true, false, opened]);
  hasNetwork = false;
  expect(await shownAfter(5)).toEqual([true, false, opened]);
  hasNetwork = true;
  for (const event of ["offline", "online"]) window.dispatchEvent(new Event(event));
  expect(await shownAfter(1)).toEqual([false, true, ended]);
  vi.useRealTimers();
});
