import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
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
  // What is on its way isn't missing.
  expect(screen.queryByText(/^No .* Found/)).toBeNull();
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
  // It stays chosen for other days.
  fireEvent.click(screen.getByText("Last Month"));
  expect(await pumps()).toEqual(["Pump 2"]);
});

test("a phone opens a dispense whatever its id holds", async () => {
  vi.stubGlobal("innerWidth", 390);
  const id = "A/7 50% #2";
  // Two dispensers may give the same id.
  const ids = ["B1", id, id];
  const Missions = ids.map((trnn, place) => ({
    Id: place,
    StartDate: "2026-03-09T10:00",
    Details: {
      aggregate_data: { trnn: { snapshot: trnn }, nzid: { snapshot: `N${place}` }, volm: { sum: 40 } },
    },
  }));
  vi.mocked(fetchDeliveryData).mockResolvedValue({
    category_name: "fuel_dispenser",
    things: [],
    range: [0, 1],
    mission: { Missions } as unknown as DeliveryData["mission"],
    count: 2000,
  });
  const [push, returnTo] = [vi.fn<(path: string) => void>(), vi.fn<(path: string) => void>()];
  const history = { push, returnTo };
  const pageWith = (params: object) => (
    <DeliveryTrackingDashboard {...({ history, match: { params } } as unknown as PageProps)} />
  );
  const { rerender, unmount } = render(pageWith({}));
  await act(async () => {});
  const rows = Array.from(document.querySelectorAll(".delivery-rows li"), ({ textContent }) => textContent);
  expect(rows).toEqual(ids.map((trnn) => `Dispense ID: ${trnn}Dispensed Volume (L): 40.00`));
  screen.getByText(/^The newest 3 of 2000 transactions, from 09 Mar 2026/);
  fireEvent.click(screen.getAllByText(id)[1]!);
  const { params } = matchPath("/dg-monitoring/dashboard/:id/details", push.mock.lastCall![0])!;
  rerender(pageWith(params));
  expect(screen.queryByText("No Data Found")).toBeNull();
  expect(screen.getByRole("heading").textContent).toBe(`Dispense ID: ${id}`);
  const facts = () => Array.from(document.querySelectorAll("dl > div"), ({ textContent }) => textContent);
  expect(facts()).toEqual([
    "Date & Time:09 Mar 2026, 10:00",
    "Nozzle ID:N2",
    "Dispensed Volume (L):40.00",
    "Totalized Dispensed Volume (L):-",
    "Employee Name (Employee ID):-",
  ]);
  fireEvent.click(screen.getByLabelText("Back"));
  expect(returnTo.mock.calls).toEqual([["/dg-monitoring/dashboard"]]);
  rerender(pageWith({}));
  expect(document.querySelectorAll(".delivery-rows li")).toHaveLength(3);
  // A reload shows the first one of that id.
  unmount();
  render(pageWith(params));
  await act(async () => {});
  expect(facts()[1]).toBe("Nozzle ID:N1");
  cleanup();
  // One of other days isn't there.
  render(pageWith({ id: "B2" }));
  await screen.findByText("No Data Found");
  vi.unstubAllGlobals();
});
