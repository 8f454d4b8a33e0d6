import { range } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getTripsList } from "@/data/endpoints/data";
import type { Mission } from "@/data/records";
import { readIsoTime, setUserZone, type TimeRange } from "@/data/time";
import { getDailyCatwiseColumns } from "../daily/columns";
import { getTripsCatwiseColumns } from "./columns";
import { withFigures } from "./figures";
import type { TripFilter } from "../filters/filter";
import { fetchAllTripsData, pageOfTrip } from "./load";
import type { Paging } from "./query";
import { tripSheetOf, type TripsInput } from "./trip-sheet";

vi.mock("@/data/endpoints/data");

const trip = (Id: number, changes: Partial<Mission> = {}): Mission => ({
  Id,
  Devices: [7],
  StartDate: "2026-03-02T13:05",
  EndDate: "2026-03-02T18:12",
  ...changes,
});

const sheetOf = (reply: TripsInput["reply"], changes: Partial<TripsInput> = {}) =>
  tripSheetOf({
    pageType: "trips",
    ...withFigures(reply, changes.category ?? 18),
    range: [0, 2 * 86_400],
    skipped: 0,
    names: new Map([[7, "Set"]]),
    isTestDrive: false,
    ...changes,
  });

test("rows count down across pages, keep a 0 and mark what is missing", () => {
  const aggregate_data = {
    calculated_runhour: { sum: 18_429 },
    fuel_litre: { initial: 12.3 },
    fuel_theft: { sum: 0 },
  };
  const { rows } = sheetOf(
    {
      Missions: [
        trip(1, { Details: { aggregate_data }, tags: [1, 9] }),
        // It belongs to another thing, too, which isn't listed.
        trip(2, { Devices: [8, "7"], StartDate: "", EndDate: "NA" }),
        trip(3, { EndDate: "" }),
      ],
      total_mission_count: 60,
      tag_options: [{ tag_id: 1, tag_name: "Night", tag_color: "blue" }],
    },
    { skipped: 25, time_format: "12_hr" },
  );
  expect(rows).toMatchObject([
    {
      sl_no: "#35",
      on_time: "02 Mar, 01:05 PM",
      runhour: "05 : 07 : 09",
      start_fuel: "12.30",
      end_fuel: "-",
      fuel_theft: "0.00",
      tags: "Night, 9",
    },
    { sl_no: "#34", thing_name: "Set", on_time: "-", off_time: "Ongoing", runhour: "-" },
    { sl_no: "#33", thing_name: "Set", on_time: "02 Mar, 01:05 PM", off_time: "Ongoing" },
  ]);
  // Without trips there is no summary of zeros.
  expect(sheetOf({ Missions: [], trip_summary: { total_runhour: 0 } })).toMatchObject({
    rows: [],
    summary: [],
  });
});

test("a test drive is tagged with its purpose; its summary and chart have no fuel when it is electric", () => {
  const { rows, summary, chart } = sheetOf(
    {
      Missions: [trip(1, { order_purpose: "sales_DEMO" }), trip(2, { tags: [1] })],
      total_mission_count: 60,
      trip_summary: { total_runhour: 360_000, avarage_speed: "42.5", top_speed: "abc" },
      graph_data: [{ time: 0 }, { time: 86_400, distance_travelled: 1.234 }],
    },
    { category: 76, isTestDrive: true },
  );
  expect(rows.map(({ tags }) => tags)).toEqual(["Sales Demo", "-"]);
  expect(summary.map(({ value }) => value)).toEqual(["-", "100:00:00 Hrs", "42.50 Km/Hr", "-", 60, "-"]);
  expect(chart.series).toMatchObject([{ name: "Distance (Km)", data: [1.23] }]);
});

test.each([
  ["Asia/Dubai", ["20", "21", "22"], [1, 6]],
  ["Asia/Singapore", ["19", "20", "21"], [3, 4]],
])("the chart has the days of somebody in %s, also for trips of the customer's next", (zone, days, km) => {
  setUserZone(zone);
  const range: TimeRange = [readIsoTime("2026-12-20"), readIsoTime("2026-12-21T23:59:59")];
  const graph_data = days.map((day, place) => ({
    time: readIsoTime(`2026-12-${day}T00:00+05:30`),
    distance_travelled: 2 ** place,
    fuel_consumed: 10 * 2 ** place,
  }));
  const { chart } = sheetOf({ graph_data }, { category: 67, range });
  setUserZone();
  expect(chart).toMatchObject({
    xAxis: { categories: ["20 Dec", "21 Dec"] },
    series: [{ data: km }, { data: km.map((sum) => 10 * sum) }],
  });
});

test("the variant pages have ten columns, and one maker's hours are SMU in files", () => {
  const columns = getTripsCatwiseColumns(18, { template_id: 24, vendor_id: 1062 });
  expect(columns).toHaveLength(10);
  expect(columns[4]).toMatchObject({ unit: "HH:MM:SS", pdf_title: "Runhour (SMU)" });
  const ofDays = getDailyCatwiseColumns(18, { template_id: 24, vendor_id: 1062 });
  expect(ofDays.map(({ pdf_title }) => pdf_title)).toEqual([
    "Date",
    "Thing",
    "Runhour (SMU)",
    "Energy Generated (kWh)",
    "Start Fuel (L)",
    "End Fuel (L)",
    "Load (%)",
  ]);
});

const pageOf = (from: number, upto: number, total_mission_count: number) => ({
  Missions: range(from, upto).map((id) => trip(id)),
  total_mission_count,
});

test("an export holds each trip once, also when another begins meanwhile", async () => {
  const pages = [pageOf(0, 1000, 2350), pageOf(999, 1999, 2351), pageOf(1999, 2350, 2351)];
  const ask = vi.fn(async ({ page }: Paging, _withSummary: boolean) => pages[page - 1]!);
  expect((await fetchAllTripsData(ask)).Missions).toHaveLength(2350);
  expect(ask.mock.calls.map(([, withSummary]) => withSummary)).toEqual([true, false, false]);
});

test("an export that loses a page fails", async () => {
  const ask = async ({ page }: Paging) => pageOf(0, page === 1 ? 1000 : 0, 2350);
  await expect(fetchAllTripsData(ask)).rejects.toThrow("could not be loaded");
});

test("a trip is looked for behind the later ones, and one from before the listed days on no page that isn't there", async () => {
  const filter: TripFilter = { category: 18, period: [1000, 2000], range: [1000, 2000], values: {} };
  const page = { client_id: 1, application_id: 16, t: String } as unknown as PageProps;
  const placed = (began: number, counted: number) => {
    vi.mocked(getTripsList).mockResolvedValue({
      status: "success",
      response: pageOf(0, 1, counted),
    } as never);
    return pageOfTrip(page, filter, began, 25);
  };
  expect([await placed(1500, 25), await placed(1500, 26), await placed(1500, 0)]).toEqual([1, 2, 1]);
  // The platform counts those that began with it or later, and sends only one of them.
  expect(vi.mocked(getTripsList).mock.lastCall).toMatchObject([
    { client_id: 1, application_id: 16 },
    {
      category_id: 18,
      start_after: "1970-01-01T00:24:59.000Z",
      start_before: "1970-01-01T00:33:20.000Z",
      page_no: 1,
      results_per_page: 1,
    },
  ]);
  expect(await placed(999, 60)).toBe(1);
});
