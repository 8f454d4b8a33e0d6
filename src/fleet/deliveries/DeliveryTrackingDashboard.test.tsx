import { act, fireEvent, render, screen } from "@testing-library/react";
import { matchPath } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { ChosenPeriod } from "@/data/time";
import { notifyUser } from "@/kit/feedback/notify-user";
import { DeliveryTrackingDashboard } from "./DeliveryTrackingDashboard";
import { type DeliveryData, fetchDeliveryData, fetchWholeDeliveryData } from "./load";

vi.mock("@/kit/feedback/notify-user");
vi.mock("@/kit/dates/PeriodSelect", () => ({
  PeriodSelect: ({ onChange }: { onChange(period: ChosenPeriod): void }) =>
    ["This Month", "Last Month"].map((period) => (
      <button key={period} type="button" onClick={() => onChange(period)}>
        {period}
      </button>
    )),
}));
vi.mock("./GraphWithZoomModal", () => ({ GraphWithZoomModal: () => null }));
vi.mock("./load", async (original) => ({
  ...(await original<object>()),
  getCategoryThings: async () => [{ id: 1, name: "Pump", category: 82 }],
  fetchDeliveryData: vi.fn<typeof fetchDeliveryData>(),
  fetchWholeDeliveryData: vi.fn<typeof fetchWholeDeliveryData>(),
}));

test("a file that is being prepared follows each other period, also while the page loads it", async () => {
  const settle = () => act(async () => {});
  const data: DeliveryData = {
    category_name: "fuel_dispenser",
    things: [],
    range: [0, 1],
    mission: {},
    count: 2000,
  };
  vi.mocked(fetchDeliveryData)
    .mockResolvedValueOnce(data)
    .mockReturnValue(new Promise(() => {}));
  vi.mocked(fetchWholeDeliveryData).mockReturnValue(new Promise(() => {}));
  render(<DeliveryTrackingDashboard {...({ match: { params: {} } } as PageProps)} />);
  await settle();
  fireEvent.click(screen.getByRole("button", { name: /Download/ }));
  await settle();
  for (const period of ["This Month", "Last Month"]) {
    fireEvent.click(screen.getByText(period));
    await settle();
  }
  expect(notifyUser).not.toHaveBeenCalled();
  expect(fetchWholeDeliveryData).toHaveBeenCalledTimes(3);
});

test("a phone opens a dispense whatever its id holds", async () => {
  vi.stubGlobal("innerWidth", 390);
  const id = "A/7 50% #2";
  const Missions = [{ Id: 1, Details: { aggregate_data: { trnn: { snapshot: id } } } }];
  vi.mocked(fetchDeliveryData).mockResolvedValue({
    category_name: "fuel_dispenser",
    things: [],
    range: [0, 1],
    mission: { Missions } as unknown as DeliveryData["mission"],
  });
  const push = vi.fn<(path: string) => void>();
  const pageWith = (params: object) => (
    <DeliveryTrackingDashboard {...({ history: { push }, match: { params } } as unknown as PageProps)} />
  );
  const { rerender } = render(pageWith({}));
  await act(async () => {});
  fireEvent.click(screen.getByText(id));
  rerender(pageWith(matchPath("/dg-monitoring/dashboard/:id/details", push.mock.lastCall![0])!.params));
  expect(screen.queryByText("No Data Found")).toBeNull();
  expect(screen.getByRole("heading").textContent).toBe(`Dispense ID: ${id}`);
  vi.unstubAllGlobals();
});
