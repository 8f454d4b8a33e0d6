import { fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { getCustomersSummary } from "@/data/endpoints/customers";
import { getServicesList } from "@/data/endpoints/services";
import { endOf, previous, readIsoTime, startOf } from "@/data/time";
import { choose, press } from "@/kit/fake-user";
import type { ReportProps } from "../framework/definition";
import { FuelDeliveryReport } from "./FuelDeliveryReport";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/services");

beforeEach(() => void vi.resetAllMocks());

test("the platform's staff read how many calls for fuel there were since a week ago, and what came of them", async () => {
  vi.mocked(getCustomersSummary).mockResolvedValue({
    status: "success",
    summary: { active_customers: 12 },
  } as never);
  const data = [1, 1, 0].map((status, id) => ({ id, status, ticket_data: { fuel_filled: 50 } }));
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data } as never);
  const history = { returnTo: vi.fn<(path: string) => void>() };
  const page = {
    client_id: 5,
    application_id: 12,
    location: { search: "" },
    history,
  } as unknown as ReportProps;
  const { container } = render(<FuelDeliveryReport {...page} />);
  await screen.findByText("Current Active Customers");
  expect(vi.mocked(getServicesList).mock.calls).toEqual([
    [5, { type: "fuel_delivery", start_time: startOf("day") - 7 * 86_400, end_time: endOf("day") }],
  ]);
  const facts = Array.from(container.querySelectorAll("dl > div"), ({ children }) =>
    Array.from(children, ({ textContent }) => textContent).join(": "),
  );
  expect(facts).toEqual([
    "Current Active Customers: 12",
    "Total Delivery Alert Triggers: 3",
    "Total Fuel Deliveries: 2",
    "Delivery Success (%): 66.67 %",
    "Amount of Fuel Delivered: 100 L",
  ]);
  await choose("Date range", "Last Month");
  const [start_time, end_time] = previous("month");
  expect(vi.mocked(getServicesList).mock.lastCall).toEqual([
    5,
    { type: "fuel_delivery", start_time, end_time },
  ]);
  expect(vi.mocked(getCustomersSummary).mock.calls).toEqual([[5]]);
  await press("Back");
  expect(history.returnTo.mock.calls).toEqual([["/kelvra-x/reports"]]);
});

test("deliveries can be looked up however long ago they were", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T12:00") * 1000, toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  vi.mocked(getCustomersSummary).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [] });
  const page = { client_id: 5, application_id: 12, location: { search: "" } } as ReportProps;
  render(<FuelDeliveryReport {...page} />);
  await choose("Date range", "Custom");
  // None has been made on days that are still to come.
  const canBeChosen = (day: string) => !screen.getAllByTitle(day)[0]!.className.includes("disabled");
  expect(["2026-03-03", "2026-03-04"].map(canBeChosen)).toEqual([true, false]);
  for (let year = 0; year < 2; year++)
    fireEvent.click(document.querySelector(".ant-picker-header-super-prev-btn")!);
  for (const day of ["2024-02-10", "2024-02-12"]) fireEvent.click(screen.getAllByTitle(day)[0]!);
  const [start_time, end_time] = [readIsoTime("2024-02-10"), readIsoTime("2024-02-12T23:59:59")];
  const query = { type: "fuel_delivery", start_time, end_time };
  await vi.waitFor(() => expect(vi.mocked(getServicesList).mock.lastCall).toEqual([5, query]));
});

test("after midnight the last seven days end with the new day", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T23:55") * 1000, toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  vi.mocked(getCustomersSummary).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [] });
  const page = { client_id: 5, application_id: 12, location: { search: "" } } as ReportProps;
  render(<FuelDeliveryReport {...page} />);
  await screen.findByText("Current Active Customers");
  vi.setSystemTime(readIsoTime("2026-03-04T00:05") * 1000);
  document.dispatchEvent(new Event("visibilitychange"));
  const [start_time, end_time] = [readIsoTime("2026-02-25"), readIsoTime("2026-03-04T23:59:59")];
  const query = { type: "fuel_delivery", start_time, end_time };
  await vi.waitFor(() => expect(vi.mocked(getServicesList).mock.lastCall).toEqual([5, query]));
});
