import { act, cleanup, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientRentalOrders } from "@/data/endpoints/rental";
import { getClientThingsList, getThingCategoryDetails } from "@/data/endpoints/things";
import { getAllEvents, getAllRuns } from "@/data/live";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { setUserZone, type TimeRange } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { RentalOrderRunDetails } from "./RentalOrderRunDetails";

vi.mock("@/data/endpoints/rental");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/live");
vi.mock("./RunParameterTrends", () => ({
  RunParameterTrends: ({ page, thing, run }: { page: PageProps; thing: Thing; run: TimeRange }) => (
    <output>{[page.client_id, thing.name, ...run].join()}</output>
  ),
}));

const at = (clock: string) => Date.parse(`2026-03-03T${clock}Z`) / 1000;
const thing = {
  id: 7,
  name: "Machine 7",
  category: 18,
  thing_details: { make: 3, model: "K38", kva: 160 },
  last_data_received_time: at("11:30"),
  parameters: [{ key: "rnhr", value: 1.5 }],
};
const order = {
  order_id: 5,
  rent_status: "ongoing" as const,
  start_date: at("08:00"),
  things: [{ id: 7 }],
};
const sums = { calculated_runhour: 7200, fuel_consumption: 8, calculated_energy: 30 };
const aggregate_data = Object.fromEntries(Object.entries(sums).map(([key, sum]) => [key, { sum }]));
const event = { type: 1, entity_id: 7, message: "Oil pressure low at 9:15", generated_at: at("09:15") };
const returnTo = vi.fn<(to: string) => void>();
// Its address names two more hours, when the machine was still with somebody else.
const page = {
  client_id: 1,
  application_id: 16,
  enabled_features: ["ThingsRental:ThingsRental"],
  match: { params: { order_id: "5", thing_id: "7" } },
  location: { pathname: "/dg-monitoring", search: `?from=${at("06:00")}&upto=${at("10:00")}` },
  history: { returnTo },
} as unknown as PageProps;

beforeEach(() => {
  setUserZone("UTC");
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] } as never);
  const form_items = [{ name: "make", data: [{ value: 3, name: "Corvane" }] }];
  vi.mocked(getThingCategoryDetails).mockResolvedValue({
    status: "success",
    thing_category_details: { sections: [{ form_items }] },
  } as never);
  vi.mocked(getClientRentalOrders).mockResolvedValue({
    status: "success",
    data: { total_order_count: 1, orders: [order] },
  });
  vi.mocked(getAllRuns).mockResolvedValue([
    {
      Id: 1,
      Devices: ["7"],
      StartDate: "2026-03-03T08:00:00Z",
      EndDate: "2026-03-03T10:00:00Z",
      Details: { aggregate_data },
    },
  ]);
  vi.mocked(getAllEvents).mockResolvedValue([
    { ...event, message: "Fuel low at 8:20", generated_at: at("08:20") },
    event,
    { ...event, entity_id: 8 },
    { ...event, type: 2 },
  ] as never);
});

test("a run is told with its machine, its figures and what went wrong in it", async () => {
  await act(async () => render(<RentalOrderRunDetails {...page} />));
  expect(textsOf("h1, .rental-run-facts > span")).toEqual([
    "Machine 7",
    " 03 Mar 2026, 11:30",
    "Make - Corvane",
    "Model - K38",
    "160 KVA",
    "Lifetime Runhour - 01 : 30 Hrs",
  ]);
  expect(textsOf("section")).toEqual([
    "03 Mar 2026,  08:00 to 10:00 Run Time02 : 00 Hr Fuel Consumed8 Litre Energy Generated30 KWh Energy Generate per unit litre3.75 KWh/L Mileage0.25 Hr/L",
    "Violations 2Oil pressure low 03 Mar 2026, 09:15Fuel low 03 Mar 2026, 08:20",
  ]);
  expect(textsOf("output")).toEqual([`1,Machine 7,${at("08:00")},${at("10:00")}`]);
  const ids = { client_id: 1, application_id: 16 };
  const range = [at("08:00"), at("10:00")];
  expect(vi.mocked(getClientThingsList).mock.lastCall).toEqual([ids, { rental: true, order_id: 5 }]);
  expect(vi.mocked(getClientRentalOrders).mock.lastCall).toEqual([ids, { page_no: 1, results_per_page: 25 }]);
  expect(vi.mocked(getAllRuns).mock.lastCall).toEqual([ids, [7], range, { order_id: 5 }]);
  expect(vi.mocked(getAllEvents).mock.lastCall).toEqual([ids, range, { order_id: 5 }]);
  await press("Back");
  expect(returnTo.mock.calls).toEqual([["/dg-monitoring/rental-summary"]]);
});

test("what can't be loaded of a run says so, and the rest of its page stands", async () => {
  await act(async () => render(<RentalOrderRunDetails {...page} />));
  const [figures, violations] = textsOf("section");
  for (const [endpoint, left] of [
    [getClientThingsList, []],
    [getClientRentalOrders, []],
    [getAllRuns, [violations]],
    [getAllEvents, [figures]],
  ] as const) {
    cleanup();
    vi.mocked(endpoint as () => Promise<unknown>).mockRejectedValueOnce(
      new RequestFailure("failed", "Not now."),
    );
    await act(async () => render(<RentalOrderRunDetails {...page} />));
    expect(textsOf("[role=alert] p")).toEqual(["Not now."]);
    expect(textsOf("section").filter((text) => !text.startsWith("Not now."))).toEqual(left);
  }
});

test("of a machine that has told nothing yet no run is made up", async () => {
  vi.mocked(getAllRuns).mockResolvedValue([]);
  vi.mocked(getAllEvents).mockResolvedValue([]);
  const unknown = { id: 7, name: "Machine 7", category: 18 };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [unknown] } as never);
  await act(async () => render(<RentalOrderRunDetails {...page} />));
  expect(textsOf(".rental-run-facts > span, section")).toEqual([
    " No Data Received",
    "Make - NA",
    "Model - NA",
    "-",
    "Lifetime Runhour - 00 : 00 Hrs",
    "NA Run Time- Fuel Consumed- Energy Generated- Energy Generate per unit litre- Mileage-",
    "Violations 0No violations in this run.",
  ]);
});

test("a link that names no time of a run shows nothing of the machine", async () => {
  const location = { ...page.location, search: "?from=5&upto=4" };
  await act(async () => render(<RentalOrderRunDetails {...page} location={location} />));
  screen.getByText("No Data Found");
  expect(screen.queryByText("Machine 7")).toBeNull();
});
