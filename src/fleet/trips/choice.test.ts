import { mapValues, pick } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { getMissionList, getThingsParameterData, getTripsList } from "@/data/endpoints/data";
import type { AggregateValues, Mission, ThingDataQuery } from "@/data/records";
import { readIsoTime } from "@/data/time";
import { csvLinesOf } from "@/kit/report/csv-lines";
import type { ReportFile } from "@/reports";
import { type Choice, columnsOf, loadInput, prepareFile } from "./choice";
import { titleOf } from "./columns";
import { filterOf } from "./filters/filter";
import { tripsJob } from "./job";
import type { PageType } from "./kinds";
import type { Sheet } from "./sheet";

vi.mock("@/data/endpoints/data");
vi.mock("./worker", () => ({
  buildDescription: async (input: never, file: never) => tripsJob({ input, file }),
}));

/** What the platform has of one trip, and of its day. */
const values: Record<string, AggregateValues> = {
  calculated_runhour: { sum: 7200 },
  distance_travelled: { sum: 60 },
  speed: { avg: 31, max: 80 },
  fuel: { initial: 50, snapshot: 44 },
  fuel_litre: { initial: 100, snapshot: 88 },
  fuel_consumption: { sum: 12 },
  fuel_filled: { sum: 20 },
  fuel_theft: { sum: 3 },
  fuel_consumption_p_calculated_runhour: { snapshot: 6 },
  enrg: { initial: 900, snapshot: 948 },
  calculated_energy: { sum: 48 },
  fuel_consumption_p_calculated_energy: { snapshot: 0.25 },
  calculated_energy_p_fuel_consumption: { snapshot: 4 },
  load_percentage: { avg: 35, max: 70 },
  th_fuel_consumption: { sum: 13 },
  th_fuel_consumption_p_calculated_runhour: { snapshot: 6.5 },
  distance_travelled_p_fuel_consumption: { snapshot: 5 },
  vbat_consumed: { sum: 15 },
};

/** Of all trips that the filters leave. */
const sums = {
  total_runhour: 36_000,
  total_distance: 300,
  total_fuel_consumed: 61,
  avarage_speed: 30,
  top_speed: 95,
  avg_trip_distance: 50,
  fuel_cons_per_hr: 6.1,
  total_energy: 240,
  fuel_cons_per_kwh: 0.26,
  energy_gen_per_litre: 3.9,
};

const trip: Mission = {
  Id: 77,
  Devices: ["7"],
  StartDate: "2026-03-01T08:00",
  EndDate: "2026-03-01T10:00",
  tags: [1],
  order_purpose: "sales_demo",
};
const withDetails = (aggregate_data: Mission["Details"]) => ({ ...trip, Details: { aggregate_data } });

/** It answers what it is asked for, and nothing else. */
beforeEach(() => {
  vi.clearAllMocks();
  const answerWith = (request: unknown, replyTo: (...asked: never[]) => object) =>
    vi.mocked(request as () => Promise<object>).mockImplementation(async (...asked) => ({
      status: "success",
      ...replyTo(...(asked as never[])),
    }));
  answerWith(getTripsList, (_ids: never, asked: Record<string, string>) => ({
    response: {
      status: "success",
      Missions: [withDetails(pick(values, JSON.parse(asked["parameters"]!)) as never)],
      total_mission_count: 1,
      trip_summary: pick(sums, JSON.parse(asked["summary_parameters"] ?? "[]")),
      tag_options: [{ tag_id: 1, tag_name: "Night", tag_color: "blue" }],
      graph_data: asked["trip_graph"] && [
        { time: readIsoTime("2026-03-01"), runhour: 7200, distance_travelled: 60, fuel_consumed: 12 },
      ],
    },
  }));
  answerWith(getThingsParameterData, (_ids: never, asked: ThingDataQuery) => {
    const known = asked.parameters.length > 0 ? pick(values, asked.parameters) : values;
    const parameter_values = mapValues(known, (all) => pick(all, asked.parameter_attributes));
    return {
      data: asked.things.map((thing_id) => ({ thing_id, time: readIsoTime("2026-03-01"), parameter_values })),
    };
  });
  answerWith(getMissionList, () => ({ Missions: [withDetails(values as never)] }));
});

const page = {
  client_id: 5,
  application_id: 16,
  client_name: "Millbrook",
  is_white_label: true,
  vendor_name: "Hire",
  t: () => [],
  user_preferences: { time_format: "24_hr" },
} as unknown as Choice["page"];

async function shownOf(pageType: PageType, category: number) {
  const thing = {
    id: 7,
    name: "Seven",
    category,
    thing_details: { capacity: "200" },
    parameters: ["calculated_energy", "load_percentage"].map((key) => ({ key, name: key })),
  };
  const days = [readIsoTime("2026-03-01"), readIsoTime("2026-03-03T23:59:59")].join("-");
  const filter = filterOf(`?filter=category:${category},date_range:${days}`, category)!;
  const catalogue = { things: [thing], categories: [], customers: [] };
  const choice: Choice = { page, pageType, filter, catalogue };
  const paging = { page: 1, pageSize: 25, sort: { key: "speed,max", order: "asc" as const } };
  const input = await loadInput(choice, paging, true);
  const { rows, summary, chart } = tripsJob({ input }) as Sheet;
  const columns = columnsOf(choice);
  const cells = columns.map(({ dataIndex }) => rows[0]![dataIndex]);
  const file = (await prepareFile(choice, { input, paging })) as Extract<ReportFile, { look?: unknown }>;
  expect(file.look).toEqual({ is_white_label: true, vendor_name: "Hire" });
  // Hours of generators or kilometres of vehicles, and litres: on the screen and in the file.
  const work = category === 18 ? [2] : [60];
  const columnsDrawn = chart.series!.map((series) => (series as { data: unknown }).data);
  expect(columnsDrawn).toEqual(category === 76 ? [work] : [work, [12]]);
  for (const data of columnsDrawn)
    expect(JSON.stringify(file.description)).toContain(`"data":${JSON.stringify(data)}`);
  // The file has the order of the screen.
  const orders = vi
    .mocked(getTripsList)
    .mock.calls.map(([, query]) => [query["order_key"], query["order_by"]]);
  expect(orders).toEqual(orders.map(() => ["speed,max", "asc"]));
  // All is asked for in the name of the page's customer.
  const calls = [
    ...vi.mocked(getTripsList).mock.calls,
    ...vi.mocked(getThingsParameterData).mock.calls,
    ...vi.mocked(getMissionList).mock.calls,
  ];
  expect(new Set(calls.map(([ids]) => `${ids.client_id}/${ids.application_id}`))).toEqual(new Set(["5/16"]));
  const lines = await csvLinesOf(file.description);
  const [heads, line] = lines.slice(-2);
  expect(line).toBe(cells.join());
  expect(lines.slice(0, 2)).toEqual([
    pageType === "trips" ? "Trip Report - Millbrook" : "Daily Report",
    "From: 01 Mar 2026, 00:00 to 03 Mar 2026, 23:59",
  ]);
  expect(lines.slice(lines.indexOf("Summary") + 2, -3)).toEqual(
    summary.map(({ name, value }) => `${name},${value}`),
  );
  return {
    summary: summary.map(({ name, value }) => `${name}: ${value}`).join(" | "),
    row: columns.map((column, place) => `${titleOf(column)}: ${cells[place]}`).join(" | "),
    heads,
  };
}

test.each<[PageType, string, number, object]>([
  [
    "trips",
    "generators",
    18,
    {
      summary:
        "Total Runhour: 10:00:00 Hrs | Total Fuel Consumed: 61.00 L | Fuel consumption per hr: 6.10 L/Hr | Total Energy: 240.00 kWh | Fuel Consumed Per unit kWh: 0.26 L/kWh | Energy Generated per Unit Litre Fuel Consumed: 3.90 kWh/L | Total Trips: 1",
      row: "Sl No: #1 | Thing: Seven | Start Time: 01 Mar, 08:00 | End Time: 01 Mar, 10:00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Start Fuel (L): 100.00 | Fuel Consumed (L): 12.00 | End Fuel (L): 88.00 | Fuel Filled (L): 20.00 | Fuel Drained (L): 3.00 | Fuel consumption per Hr (L/Hr): 6.00 | Energy Generated (kWh): 48.00 | Fuel Consumed per unit kWh (L/kWh): 0.25 | Energy Generated per unit Litre fuel consumption (kWh/L): 4.00 | Load (%): 35.00 | Peak Load (%): 70.00 | Expected fuel consumption (L): 13.00 | Expected fuel consumption per Hr (L/Hr): 6.50 | Tags: Night",
      heads:
        "Sl No,Thing,Start Time,End Time,Runhour (HH:MM:SS),Start Fuel (L),Fuel Consumed (L),End Fuel (L),Fuel Filled (L),Fuel Drained (L),Fuel consumption per Hr (L/Hr),Energy Generated (kWh),Fuel Consumed per unit kWh (L/kWh),Energy Generated per unit Litre fuel consumption (kWh/L),Load %,Peak Load %,Expected Fuel Consumption (L),Expected fuel consumption per Hr (L/Hr),Tags",
    },
  ],
  [
    "trips",
    "vehicles",
    67,
    {
      summary:
        "Total Distance: 300.00 Km | Total Runhour: 10:00:00 Hrs | Total Fuel Consumed: 61.00 L | Average Speed: 30.00 Km/Hr | Top Speed: 95.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 50.00 Km",
      row: "Sl No: #1 | Thing: Seven | Start Time: 01 Mar, 08:00 | End Time: 01 Mar, 10:00 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Fuel Before Trip (L): 100.00 | Fuel Consumed (L): 12.00 | Fuel After Trip (L): 88.00 | Mileage (Km/L): 5.00 | Average Speed (Km/Hr): 31.00 | Top Speed (Km/Hr): 80.00 | Tags: Night",
      heads:
        "Sl No,Thing,Start Time,End Time,Distance (Km),Runhour (HH:MM:SS),Fuel Before Trip (L),Fuel Consumed (L),Fuel After Trip (L),Mileage (Km/L),Average Speed (Km/Hr),Top Speed (Km/Hr),Tags",
    },
  ],
  [
    "trips",
    "electric vehicles",
    76,
    {
      summary:
        "Total Distance: 300.00 Km | Total Runhour: 10:00:00 Hrs | Average Speed: 30.00 Km/Hr | Top Speed: 95.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 50.00 Km",
      row: "Sl No: #1 | Thing: Seven | Start Time: 01 Mar, 08:00 | End Time: 01 Mar, 10:00 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Top Speed (Km/Hr): 80.00 | Average Speed (Km/Hr): 31.00 | Battery Consumed (%): 15.00 | Tags: Night",
      heads:
        "Sl No,Thing,Start Time,End Time,Distance (Km),Runhour (HH:MM:SS),Top Speed (Km/Hr),Average Speed (Km/Hr),Battery Consumed (%),Tags",
    },
  ],
  [
    "daily",
    "generators",
    18,
    {
      summary:
        "Total Runhour: 02 : 00 : 00 | Total Fuel Consumed: 12.00 | Fuel consumption per hr: 6.00 | Total Energy: 48.00 | Fuel Consumed Per unit kWh: 0.25 | Energy Generated per Unit Litre Fuel Consumed: 4.00 | Load %: 35.00 | Total Fuel Filled: 20.00 | Total Fuel Drained: 3.00",
      row: "Date: 01 Mar 2026 | Thing: Seven | Runhour (HH:MM:SS): 02:00:00 | Total Trips: 1 | Fuel Consumed (L): 12.00 | Energy Generated (kWh): 48.00 | Start Energy (kWh): 900.00 | End Energy (kWh): 948.00 | Fuel consumption per Hr (L/Hr): 6.00 | Start Fuel (L): 100.00 | End Fuel (L): 88.00 | Fuel Consumed per unit kWh (L/kWh): 0.25 | Energy Generated per unit Litre Fuel Consumed (kWh/L): 4.00 | Load (%): 35.00 | Fuel Filled (L): 20.00 | Fuel Drained (L): 3.00",
      heads:
        "Date,Thing,Runhour (HH:MM:SS),Total Trips,Fuel Consumed (L),Energy Generated (kWh),Start Energy (kWh),End Energy (kWh),Fuel consumption per hr (Litre/Hr),Start Fuel (L),End Fuel (L),Fuel Consumed per unit kWh (L/kWh),Energy Generated per unit Litre Fuel Consumed (kWh/L),Load (%),Fuel Filled (L),Fuel Drained (L)",
    },
  ],
  [
    "daily",
    "vehicles",
    67,
    {
      summary:
        "Total Distance: 60.00 Km | Total Runhour: 02:00:00 Hrs | Total Fuel Consumed: 12.00 L | Average Speed: 30.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 60.00 Km",
      row: "Sl No: #1 | Thing: Seven | Date: 01 Mar 2026 | Total Trips: 1 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02:00:00 | Fuel Before (L): 100.00 | Fuel Consumed (L): 12.00 | Fuel After (L): 88.00 | Mileage (Km/L): 5.00 | Average Speed (Km/Hr): 31.00",
      heads:
        "Sl No,Thing,Date,Total Trips,Distance(Km),Runhour (HH:MM:SS),Fuel Before (L),Fuel Consumed (L),Fuel After (L),Mileage (Km/L),Average Speed (Km/Hr)",
    },
  ],
  [
    "daily",
    "electric vehicles",
    76,
    {
      summary:
        "Total Distance: 60.00 Km | Total Runhour: 02:00:00 Hrs | Average Speed: 30.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 60.00 Km",
      row: "Sl No: #1 | Thing: Seven | Date: 01 Mar 2026 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02:00:00 | Average Speed (Km/Hr): 31.00",
      heads: "Sl No,Thing,Date,Distance(Km),Runhour(HH:MM:SS),Average Speed (Km/Hr)",
    },
  ],
])(
  "%s of %s: each figure beside its name, on the screen and in a file",
  async (pageType, _, category, shown) => expect(await shownOf(pageType, category)).toEqual(shown),
);

test("a file of trips has all of them, in the columns that the user has chosen for the screen", async () => {
  vi.mocked(getTripsList).mockImplementation((async (_ids: object, { page_no = 1 }) => ({
    response: {
      Missions: [{ ...withDetails({ calculated_runhour: { sum: 3600 * page_no } }), Id: page_no }],
      total_mission_count: 2,
    },
  })) as never);
  const column = (dataIndex: string, order: number, checked = true) => ({ dataIndex, order, checked });
  const trips_67 = [column("runhour", 1), column("thing_name", 0), column("speed", 2, false)];
  const page_preferences = { trip_view: { trips_67 } };
  const choice = {
    page: { ...page, logged_in_user_client_id: 5, currentUserPreferences: { page_preferences } },
    pageType: "trips",
    filter: filterOf("?filter=category:67", 67)!,
    catalogue: { things: [{ id: 7, name: "Seven", category: 67 }], categories: [], customers: [] },
  } as unknown as Choice;
  // The screen has one page of them.
  const paging = { page: 1, pageSize: 1 };
  const shown = { input: await loadInput(choice, paging, true), paging };
  const fileOf = async (one: Choice) =>
    (await prepareFile(one, shown)) as Extract<ReportFile, { look?: unknown }>;
  const file = await fileOf(choice);
  // As on the screen, the platform's own people have no chart.
  const ofStaff = await fileOf({ ...choice, page: { ...choice.page, application_id: 12 } });
  const hasChart = ({ description }: typeof file) => JSON.stringify(description).includes("Graph");
  expect([hasChart(file), hasChart(ofStaff)]).toEqual([true, false]);
  const lines = await csvLinesOf(file.description);
  expect(lines.slice(-3)).toEqual(["Thing,Runhour (HH:MM:SS)", "Seven,01 : 00 : 00", "Seven,02 : 00 : 00"]);
});

test("a hub can look at the test drives of one purpose, which stands beside each, on the user's own clock", async () => {
  const choice = {
    page: { ...page, t: () => [5], user_preferences: { time_format: "12_hr" } },
    pageType: "trips",
    filter: filterOf("?filter=category:67,order_purpose:sales_demo", 67)!,
    catalogue: { things: [], categories: [], customers: [] },
  } as unknown as Choice;
  const input = await loadInput(choice, { page: 1, pageSize: 25 }, true);
  expect(vi.mocked(getTripsList).mock.lastCall![1]).toMatchObject({ order_purpose: "sales_demo" });
  expect((tripsJob({ input }) as Sheet).rows).toMatchObject([
    { on_time: "01 Mar, 08:00 AM", off_time: "01 Mar, 10:00 AM", tags: "Sales Demo" },
  ]);
  for (const pageType of ["trips", "daily"] as const) {
    const { description } = (await prepareFile({ ...choice, pageType })) as Extract<
      ReportFile,
      { look?: unknown }
    >;
    expect((await csvLinesOf(description))[1]).toMatch(/^From: [^:]*, 12:00 AM to [^:]*, 11:59 PM$/);
  }
});
