import { act, fireEvent, render, screen } from "@testing-library/react";
import { matchPath } from "react-router";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { ChosenPeriod } from "@/data/time";
import { notifyUser } from "@/kit/feedback/notify-user";
import { csvLinesOf } from "@/kit/report/csv-lines";
import type { ReportDescriptor } from "@/kit/report/description";
import { DeliveryTrackingDashboard } from "./DeliveryTrackingDashboard";
import { describeTransactions } from "./file";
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
vi.mock("./file", { spy: true });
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

test("list and file hold the dispenses of the chosen things alone", async () => {
  const things = [1, 2].map((id) => ({ id, name: `Pump ${id}`, category: 82 }));
  const Missions = things.map(({ id }) => ({ Id: id, Name: `${id}-1`, Details: {} }));
  vi.mocked(fetchDeliveryData).mockResolvedValue({
    category_name: "fuel_dispenser",
    things,
    range: [0, 1],
    mission: { Missions } as unknown as DeliveryData["mission"],
  });
  render(<DeliveryTrackingDashboard {...({ match: { params: {} } } as PageProps)} />);
  const pumps = async () => {
    await act(async () => {});
    return screen.getAllByText(/^Pump/, { selector: "td" }).map(({ textContent }) => textContent);
  };
  expect(await pumps()).toEqual(["Pump 1", "Pump 2"]);
  fireEvent.mouseDown(screen.getAllByRole("combobox")[0]!);
  await act(async () => {});
  fireEvent.click(screen.getByTitle("Pump 2"));
  expect(await pumps()).toEqual(["Pump 2"]);
  fireEvent.click(screen.getByLabelText(/Download/));
  await act(async () => {});
  const [file] = vi.mocked(describeTransactions).mock.results;
  const lines = await csvLinesOf(file!.value as ReportDescriptor);
  expect(lines.filter((line) => line.includes("Pump"))).toEqual(["-,-,-,Pump 2,-,-,-"]);
});

test("a phone opens a dispense whatever its id holds", async () => {
  vi.stubGlobal("innerWidth", 390);
  const id = "A/7 50% #2";
  // Two dispensers may give the same id.
  const Missions = ["N1", "N2"].map((nozzle, place) => ({
    Id: place,
    Details: { aggregate_data: { trnn: { snapshot: id }, nzid: { snapshot: nozzle }, volm: { sum: 40 } } },
  }));
  vi.mocked(fetchDeliveryData).mockResolvedValue({
    category_name: "fuel_dispenser",
    things: [],
    range: [0, 1],
    mission: { Missions } as unknown as DeliveryData["mission"],
  });
  const [push, returnTo] = [vi.fn<(path: string) => void>(), vi.fn<(path: string) => void>()];
  const history = { push, returnTo };
  const pageWith = (params: object) => (
    <DeliveryTrackingDashboard {...({ history, match: { params } } as unknown as PageProps)} />
  );
  const { rerender } = render(pageWith({}));
  await act(async () => {});
  const rows = Array.from(document.querySelectorAll(".delivery-rows li"), ({ textContent }) => textContent);
  expect(rows).toEqual(Missions.map(() => `Dispense ID: ${id}Dispensed Volume (L): 40.00`));
  fireEvent.click(screen.getAllByText(id)[1]!);
  rerender(pageWith(matchPath("/dg-monitoring/dashboard/:id/details", push.mock.lastCall![0])!.params));
  expect(screen.queryByText("No Data Found")).toBeNull();
  expect(screen.getByRole("heading").textContent).toBe(`Dispense ID: ${id}`);
  const facts = Array.from(document.querySelectorAll("dl > div"), ({ textContent }) => textContent);
  expect(facts).toEqual([
    "Date & Time:-",
    "Nozzle ID:N2",
    "Dispensed Volume (L):40.00",
    "Totalized Dispensed Volume (L):-",
    "Employee Name (Employee ID):-",
  ]);
  fireEvent.click(screen.getByLabelText("Back"));
  expect(returnTo.mock.calls).toEqual([["/dg-monitoring/dashboard"]]);
  vi.unstubAllGlobals();
});
