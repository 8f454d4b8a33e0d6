import { expect, test, vi } from "vitest";
import { getTripsList } from "@/data/endpoints/data";
import type { Mission } from "@/data/records";
import { setUserZone, toIsoTime } from "@/data/time";
import { createSummary, getFilterLabel, tripRowsOf } from "./figures";
import { getPageData, showsRawData } from "./request";
import { buildTripPath, pinsOf, routeOf, rowsWithin } from "./route";

vi.mock("@/data/endpoints/data");

const rows = [
  [10, 20],
  [10, 21],
  [-11, -22],
  [10, 21],
  ["", 5],
  [12, 23],
].map(([lat, long], index) => ({ thing_id: 1, time: 100 + index, parameter_values: { lat, long } }));

const trip = (Id: number, start: number, end?: number): Mission => ({
  Id,
  StartDate: toIsoTime(start),
  EndDate: end ? toIsoTime(end) : "NA",
  Devices: [1],
  Details: { aggregate_data: { calculated_runhour: { sum: 4509 } } },
});

const told = (path: ReturnType<typeof buildTripPath>) => path.map(({ time, tripNode }) => [time, tripNode]);

test("a path has each position once, and a trip's end takes its position over", () => {
  const whole = buildTripPath(rows, [trip(1, 100, 102), trip(2, 103, 104)]);
  expect(told(whole)).toEqual([
    [100, true],
    [103, true],
    [102, true],
    [105, false],
  ]);
  expect(pinsOf(whole).map(({ hoverText }) => hoverText)).toEqual(["Start", "Stop", "End"]);
  // Points of equal latitude both stay.
  expect(told(buildTripPath(rows.slice(0, 4)))).toEqual([
    [100, true],
    [101, false],
    [102, true],
  ]);
  expect(pinsOf(buildTripPath(rows.slice(0, 1), [])).map(({ hoverText }) => hoverText)).toEqual(["End"]);
  // Without a trip the way's own ends are marked.
  expect(pinsOf(buildTripPath(rows, [])).map(({ hoverText, lng }) => [hoverText, lng])).toEqual([
    ["Start", 20],
    ["End", 23],
  ]);
});

test("the end of a trip under way is where the car is, not where it set off", () => {
  const pins = pinsOf(buildTripPath(rows, [trip(1, 100)]));
  expect(pins.map(({ hoverText, lng }) => [hoverText, lng])).toEqual([
    ["Start", 20],
    ["End", 23],
  ]);
});

test("a trip has the rows at both its ends, and an order of 73 hours has none", () => {
  expect(rowsWithin(rows, [101, 103]).map(({ time }) => time)).toEqual([101, 102, 103]);
  expect([72, 73].map((hours) => showsRawData([0, hours * 3600]))).toEqual([true, false]);
});

test("trips count down, and say where they reach beyond the order", () => {
  const order = {
    order_id: 1,
    start_date: 50,
    actual_start_time: 100,
    end_date: 300,
    rent_status: "completed" as const,
  };
  expect(tripRowsOf([trip(7, 250), trip(8, 150, 300), trip(9, 90, 120)], order)).toMatchObject([
    {
      sl_no: "#3",
      off_time: "-",
      beganBefore: false,
      endedAfter: true,
      runhour: "01 : 15 : 09",
      mileage: "-",
    },
    { sl_no: "#2", beganBefore: false, endedAfter: false },
    { sl_no: "#1", beganBefore: true, endedAfter: false },
  ]);
});

test("a drive's trips and totals each have their figures, and both are asked for within the drive", async () => {
  setUserZone("UTC");
  const [start, end] = [1_700_000_000, 1_700_004_509];
  const aggregate_data = {
    calculated_runhour: { sum: 4509 },
    distance_travelled: { sum: 12 },
    fuel_litre: { initial: 40, snapshot: 38.5 },
    fuel_consumption: { sum: 1.5 },
    distance_travelled_p_fuel_consumption: { snapshot: 8 },
    speed: { avg: 31.25 },
  };
  const whole: Mission = { ...trip(7, start, end), Details: { aggregate_data } };
  const summary = {
    total_runhour: 9018,
    total_distance: 25,
    total_fuel_consumed: 3,
    avarage_speed: 30,
    top_speed: 61.5,
  };
  vi.mocked(getTripsList).mockImplementation(async (_, { results_per_page }) => ({
    response: {
      Status: "Success",
      ...(results_per_page === 1 ? { trip_summary: summary } : { Missions: [whole], total_mission_count: 2 }),
    },
  }));
  const drive = await getPageData({ client_id: 5, application_id: 16 }, 77, [start, end + 80 * 3600]);
  const asked = {
    page_no: 1,
    application_id: 16,
    category_id: 67,
    thing_list: 77,
    // Also those under way, each with its figures.
    partial_trip: true,
    task_type: 1,
    GetDetails: true,
    start_after: toIsoTime(start),
    start_before: toIsoTime(end + 80 * 3600),
  };
  expect(vi.mocked(getTripsList).mock.calls).toMatchObject([
    [
      { client_id: 5, application_id: 16 },
      { ...asked, results_per_page: 500 },
    ],
    [
      { client_id: 5, application_id: 16 },
      {
        ...asked,
        results_per_page: 1,
        summary_parameters:
          '["total_runhour","total_distance","total_fuel_consumed","avarage_speed","top_speed"]',
      },
    ],
  ]);
  expect(createSummary(drive.tripSummary, drive.total_trips).map(({ value }) => value)).toEqual([
    "2",
    "02:30:18 Hrs",
    "25.00 Km",
    "12.50",
    "3.00 L",
    "30.00 Km/Hr",
    "61.50 Km/Hr",
  ]);
  const [row] = tripRowsOf(drive.tripList, { order_id: 1, start_date: start, rent_status: "ongoing" });
  expect(row).toEqual({
    trip_id: 7,
    number: 1,
    sl_no: "#1",
    date: "14 Nov 2023",
    on_time: "22:13",
    off_time: "23:28",
    beganBefore: false,
    endedAfter: false,
    runhour: "01 : 15 : 09",
    distance: "12.00",
    start_fuel: "40.00",
    fuel_cons: "1.50",
    end_fuel: "38.50",
    mileage: "8.00",
    speed: "31.25",
  });
  const stops = ["Adyar", undefined, "Velachery", "Guindy"].map((address) => ({ address }));
  expect(getFilterLabel(row!, stops)).toBe("Trip 1 Adyar → Guindy [12.00 Kms]");
  // One that has just begun has no figures yet.
  const [begun] = tripRowsOf([{ ...trip(8, start), Details: undefined }], { order_id: 1 });
  expect([begun!.runhour, begun!.distance, begun!.fuel_cons, begun!.speed]).toEqual(["", "-", "-", "-"]);
  expect(getFilterLabel(begun!, [{ address: "Adyar" }])).toBe("Trip 1");
});

test("a chosen trip has its own part of the way and of the charts", () => {
  const measured = rows.map((row, at) => ({
    ...row,
    parameter_values: { ...row.parameter_values, speed: 10 * at, fuel: 90 - at },
  }));
  // The last one is under way.
  const tripList = [trip(3, 105), trip(2, 104, 105), trip(1, 100, 102)];
  const drive = {
    range: [100, 106] as [number, number],
    tripList,
    total_trips: 3,
    tripSummary: {},
    raw_data: measured,
  };
  const drawn = (trip_id?: number) => {
    const { path, graphs } = routeOf(drive, 1, trip_id);
    const series = graphs.map(({ graph }) => (graph.series_data![0] as { data: [number, number][] }).data);
    return [
      path.length,
      pinsOf(path)
        .map(({ hoverText }) => hoverText)
        .join(" "),
      ...series.map((points) =>
        points
          .map(([, value]) => value)
          .join(" ")
          .trim(),
      ),
    ];
  };
  expect(drawn()).toEqual([4, "Start Stop End", "0 10 20 30 40 50", "90 89 88 87 86 85"]);
  expect(drawn(1)).toEqual([3, "Start End", "0 10 20", "90 89 88"]);
  expect(drawn(3)).toEqual([1, "End", "50", "85"]);
});
