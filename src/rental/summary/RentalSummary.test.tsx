import { act, fireEvent, render, screen } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientRentalOrders } from "@/data/endpoints/rental";
import { getAllRuns, getThingRows } from "@/data/live";
import type { RentalOrder } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, press, textsOf } from "@/kit/fake-user";
import { RentalSummary } from "./RentalSummary";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/live", () => ({
  getAllRuns: vi.fn(() => Promise.resolve([])),
  getThingRows: vi.fn(() => Promise.resolve([])),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output>{JSON.stringify(graphData.series_data?.map((one) => (one as { data: unknown }).data))}</output>
  ),
}));

const page = {
  client_id: 1,
  application_id: 16,
  enabled_features: ["ThingsRental:ThingsRental"],
  user_preferences: {},
  location: { pathname: "/dg-monitoring/rental-summary", search: "" },
} as unknown as PageProps;

beforeEach(() => {
  vi.clearAllMocks();
  vi.mocked(getAllRuns).mockResolvedValue([]);
  vi.mocked(getThingRows).mockResolvedValue([]);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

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
});

test("each rental has its number and figures, and the chosen one the runs of its own machines and days", async () => {
  setUserZone("UTC");
  const at = (clock: string) => Date.parse(`2024-03-${clock}Z`) / 1000;
  const things = [
    // This one went back before the other.
    { id: 8, thing_name: "Machine 8", end_time: at("03T12:00") },
    { id: 7, thing_name: "Machine 7" },
  ];
  const ended: RentalOrder = {
    order_id: 5,
    rent_status: "completed",
    start_date: at("02T09:00"),
    end_date: at("04T18:00"),
    asset_count: 1,
    bill: 4500,
    things,
    order_data: { summary: { runhour: 27_000, fuel_consumption: 40.5 } },
  };
  const upcoming: RentalOrder = { order_id: 6, rent_status: "upcoming", start_date: at("20T09:00"), things };
  vi.mocked(getClientRentalOrders).mockResolvedValue({
    status: "success",
    data: { total_order_count: 12, orders: [ended, upcoming] },
  });
  const sums = { calculated_runhour: 7200, fuel_consumption: 8, calculated_energy: 30 };
  const aggregate_data = Object.fromEntries(Object.entries(sums).map(([key, sum]) => [key, { sum }]));
  const run = { Id: 1, Devices: ["7"], Details: { aggregate_data } };
  const [StartDate, EndDate] = ["2024-03-03T08:00:00Z", "2024-03-03T10:00:00Z"];
  vi.mocked(getAllRuns).mockImplementation(async (_ids, [thing_id]) =>
    thing_id === 7 ? [{ ...run, StartDate, EndDate }] : [],
  );
  const replace = vi.fn<(to: string) => void>();
  const summaryAt = (search: string) => {
    const location = { ...page.location, search };
    return <RentalSummary {...page} location={location} history={{ location, replace } as never} />;
  };
  const rows = () => [...document.querySelectorAll("tr")].map((row) => textsOf("td", row).join(" | "));
  const { rerender } = await act(async () =>
    render(summaryAt("?page=2&page_size=3"), { wrapper: MemoryRouter }),
  );
  expect(vi.mocked(getClientRentalOrders).mock.lastCall).toEqual([
    { client_id: 1, application_id: 16 },
    { page_no: 2, results_per_page: 3 },
  ]);
  expect(rows().filter((text) => /^Rental \d/.test(text))).toEqual([
    "Rental 9 | Mar 20, 2024, 09:00 | - | - | - | - | - | Upcoming",
    "Rental 8 | Mar 2, 2024, 09:00 | Mar 4, 2024, 18:00 | 1 | 7.50 Hrs | 40.50 L | 4500 | Closed",
  ]);
  expect(textsOf(".row-selected-sum")).toEqual(["Rental 9"]);
  await press("Rental 8");
  expect(replace).toHaveBeenCalledWith(`${page.location.pathname}?page=2&page_size=3&order_id=5`);
  await act(async () => rerender(summaryAt("?page=2&page_size=3&order_id=5")));
  expect(vi.mocked(getAllRuns).mock.lastCall).toEqual([
    { client_id: 1, application_id: 16 },
    [7],
    [ended.start_date, ended.end_date],
    { order_id: 5 },
  ]);
  expect(textsOf(".row-selected-sum")).toEqual(["Rental 8"]);
  expect(rows().at(-1)).toBe(
    "1 | Machine 7 03 Mar 2024,  08:00 to 10:00 | 02 : 00 Hr | 8 Litre | 30 KWh | 3.75 KWh/L | 0.25 Hr/L",
  );
  expect(document.querySelector(".rental-run-link")?.getAttribute("href")).toBe(
    `/dg-monitoring/rental-summary/order/5/thing/7/run-details?from=${at("03T08:00")}&upto=${at("03T10:00")}`,
  );
  const chosen = `${page.location.pathname}?page=2&page_size=3&order_id=5`;
  // Other days begin with the first page of their runs.
  await act(async () => rerender(summaryAt("?page=2&page_size=3&order_id=5&run_page=2")));
  const [from] = document.querySelectorAll(".rental-runs-head .ant-picker input");
  fireEvent.click(from!);
  // It was rented from the 2nd to the 4th.
  const isBarred = (day: number) => /disabled/.test(screen.getAllByTitle(`2024-03-0${day}`)[0]!.className);
  expect([1, 2, 4, 5].map(isBarred)).toEqual([true, false, false, true]);
  // It is the last day, too.
  fireEvent.click(screen.getAllByTitle("2024-03-03")[0]!);
  fireEvent.click(screen.getAllByTitle("2024-03-03")[0]!);
  expect(replace).toHaveBeenLastCalledWith(`${chosen}&from=${at("03T00:00")}&upto=${at("03T23:59") + 59}`);
  const days = `&from=${at("03T00:00")}&upto=${at("10T23:59")}`;
  await act(async () => rerender(summaryAt(`?page=2&page_size=3&order_id=5${days}`)));
  expect(vi.mocked(getAllRuns).mock.lastCall![2]).toEqual([at("03T00:00"), ended.end_date]);
  // Another machine, another rental and another page begin with all their days.
  await choose("DG Run Details For", "Machine 7");
  expect(replace).toHaveBeenLastCalledWith(`${chosen}&thing_id=7`);
  await act(async () => rerender(summaryAt("?page=2&page_size=3&order_id=5&thing_id=8")));
  expect(vi.mocked(getAllRuns).mock.lastCall!.slice(1, 3)).toEqual([[8], [ended.start_date, at("03T12:00")]]);
  expect(textsOf(".rental-runs-head .ant-select-content")).toEqual(["Machine 8"]);
  await choose("DG Run Details For", "All");
  expect(replace).toHaveBeenLastCalledWith(chosen);
  await press("Rental 9");
  expect(replace).toHaveBeenLastCalledWith(`${page.location.pathname}?page=2&page_size=3&order_id=6`);
  await press("Page 3");
  expect(replace).toHaveBeenLastCalledWith(`${page.location.pathname}?page=3&page_size=3`);
  await act(async () => void fireEvent.mouseDown(screen.getAllByLabelText("Page Size")[0]!));
  await press("5 / page");
  expect(replace).toHaveBeenLastCalledWith(`${page.location.pathname}?page=1&page_size=5`);
});

test("of machines that were rented together one can be chosen, and its days and runs stand alone", async () => {
  setUserZone("UTC");
  const day = Date.parse("2024-03-03Z") / 1000;
  const things = [7, 8].map((id) => ({ id, thing_name: `Machine ${id}` }));
  const order: RentalOrder = {
    order_id: 5,
    rent_status: "completed",
    billing_type: "uniform",
    start_date: day,
    end_date: day + 86_399,
    things,
  };
  vi.mocked(getClientRentalOrders).mockResolvedValue({
    status: "success",
    data: { total_order_count: 1, orders: [order] },
  });
  const rowOf = (thing_id: number, hours: number, litres: number) => ({
    thing_id,
    time: day,
    parameter_values: {
      calculated_runhour: { sum: hours * 3600 },
      fuel_consumption: { sum: litres },
    },
  });
  vi.mocked(getThingRows).mockResolvedValue([rowOf(7, 2, 8), rowOf(8, 3, 10)] as never);
  const runOf = (Id: number, thing_id: number) => ({
    Id,
    Devices: [String(thing_id)],
    StartDate: `2024-03-03T0${Id}:00:00Z`,
    EndDate: `2024-03-03T0${Id}:30:00Z`,
    Details: { aggregate_data: { calculated_runhour: { sum: 1800 } } },
  });
  vi.mocked(getAllRuns).mockResolvedValue([runOf(1, 7), runOf(2, 8), runOf(3, 7)]);
  const replace = vi.fn<(to: string) => void>();
  const summaryAt = (search: string) => {
    const location = { ...page.location, search };
    return <RentalSummary {...page} location={location} history={{ location, replace } as never} />;
  };
  const { rerender } = await act(async () => render(summaryAt("?run_page=2"), { wrapper: MemoryRouter }));
  const shown = () => textsOf(".rental-summary-card > p, output, .rental-run-link");
  const drawn = (hours: number, litres: number) =>
    JSON.stringify([[[day * 1000, hours]], [[day * 1000, litres]]]);
  const run = (machine: number, hour: number) =>
    `Machine ${machine} 03 Mar 2024,  0${hour}:00 to 0${hour}:30`;
  expect(shown()).toEqual(["Total DG Runs - 3", drawn(5, 18), run(7, 3), run(8, 2), run(7, 1)]);
  expect(vi.mocked(getThingRows).mock.lastCall!.slice(0, 4)).toEqual([
    { client_id: 1, application_id: 16 },
    [7, 8],
    [day, day + 86_399],
    86_400,
  ]);
  await choose("DG Run Details For", "Machine 8");
  expect(replace).toHaveBeenLastCalledWith(`${page.location.pathname}?order_id=5&thing_id=8`);
  await act(async () => rerender(summaryAt("?order_id=5&thing_id=8")));
  expect(shown()).toEqual(["Total DG Runs - 1", drawn(3, 10), run(8, 2)]);
  await act(async () => rerender(summaryAt("?order_id=5&run_page_size=2")));
  await press("Page 2");
  const second = "?order_id=5&run_page_size=2&run_page=2";
  expect(replace).toHaveBeenLastCalledWith(page.location.pathname + second);
  await act(async () => rerender(summaryAt(second)));
  expect(shown()).toEqual(["Total DG Runs - 3", drawn(5, 18), run(7, 1)]);
  // What can't be loaded is no machine that stood still.
  vi.mocked(getThingRows).mockRejectedValue(new RequestFailure("failed", "No days now"));
  vi.mocked(getAllRuns).mockRejectedValue(new RequestFailure("failed", "No runs now"));
  await act(async () => rerender(summaryAt(`?order_id=5&from=${day + 3600}`)));
  expect([...shown(), ...textsOf("[role=alert] p")]).toEqual([
    "Total DG Runs - -",
    "No days now",
    "No runs now",
  ]);
});

test("rentals that can't be loaded are not taken for none", async () => {
  vi.mocked(getClientRentalOrders)
    .mockResolvedValueOnce({ status: "failure", message: "Not now." } as never)
    .mockResolvedValueOnce({ status: "success", data: { total_order_count: 0, orders: [] } });
  await act(async () => render(<RentalSummary {...page} />, { wrapper: MemoryRouter }));
  expect([...textsOf("[role=alert] p"), screen.queryByText("No data !")]).toEqual(["Not now.", null]);
  await press("Try again");
  expect([...textsOf("[role=alert] p"), screen.getByText("No data !").textContent]).toEqual(["No data !"]);
});

test("on a phone the chosen rental's card has its figures, and a press on another chooses that", async () => {
  setUserZone("UTC");
  vi.stubGlobal("innerWidth", 390);
  const day = (count: number) => Date.parse(`2024-03-0${count}T09:00Z`) / 1000;
  const order_data = { summary: { runhour: 27_000, fuel_consumption: 40.5 } };
  const things = [{ id: 7, thing_name: "Machine 7" }];
  const ended = { rent_status: "completed" as const, asset_count: 1, bill: 4500, order_data, things };
  const orders: RentalOrder[] = [
    { ...ended, order_id: 6, start_date: day(5), end_date: day(6) },
    { ...ended, order_id: 5, rent_status: "ongoing", start_date: day(2), end_date: 0 },
  ];
  vi.mocked(getClientRentalOrders).mockResolvedValue({
    status: "success",
    data: { total_order_count: 2, orders },
  });
  const [StartDate, EndDate] = ["2024-03-05T10:00:00Z", "2024-03-05T12:00:00Z"];
  const aggregate_data = { calculated_runhour: { sum: 7200 }, fuel_consumption: { sum: 8 } };
  vi.mocked(getAllRuns).mockResolvedValue([
    { Id: 1, Devices: ["7"], StartDate, EndDate, Details: { aggregate_data } },
  ]);
  const [replace, push] = [vi.fn<(to: string) => void>(), vi.fn<(to: string) => void>()];
  const history = { location: page.location, replace, push } as never;
  const user_preferences = { time_format: "12_hr" } as PageProps["user_preferences"];
  await act(async () =>
    render(<RentalSummary {...page} history={history} user_preferences={user_preferences} />, {
      wrapper: MemoryRouter,
    }),
  );
  expect(textsOf(".row-card")).toEqual([
    "Rental 2ClosedMar 5, 2024, 09:00 AM - Mar 6, 2024, 09:00 AMAsset Count1Total Runhour7.50 HrsTotal Fuel Consumed40.50 LBill4500",
    "Rental 1On-GoingSince Mar 2, 2024, 09:00 AM",
    "1. Machine 705 Mar 2024,  10:00 to 12:00Run Time02 : 00 HrFuel Consumed8 LitreEnergy Generated-Energy Generated per unit liter-Mileage0.25 Hr/L",
  ]);
  await press("1. Machine 7");
  expect(push.mock.calls).toEqual([
    [expect.stringContaining(`order/6/thing/7/run-details?from=${day(5) + 3600}&upto=${day(5) + 10_800}`)],
  ]);
  await press("Rental 1");
  expect(replace).toHaveBeenLastCalledWith(`${page.location.pathname}?order_id=5`);
});
