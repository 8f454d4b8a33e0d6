import { difference, mapValues, pick, range, takeWhile, uniq } from "es-toolkit";
import readSheets, { readSheet } from "read-excel-file/universal";
import { beforeEach, expect, test, vi } from "vitest";
import { CustomerSpecificIds } from "@/data/access";
import { getEventsList, getFaultsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import {
  type AggregateValues,
  AggregationPeriod,
  type MissionQuery,
  type Thing,
  type ThingDataQuery,
} from "@/data/records";
import type { ClientApplication, TimeWindow } from "@/data/requests/endpoint";
import type { QueryValues } from "@/data/requests/send";
import { rangeNow, readIsoTime, type TimeRange } from "@/data/time";
import { contextOf } from "../framework/context";
import type { ReportDefinition, ReportProps } from "../framework/definition";
import type { ReportJob } from "../framework/job";
import { periodOf } from "../framework/period";
import { ReportWork } from "../framework/ReportWork";
import {
  isOfCustomer,
  linesOf,
  readingOf,
  refusedInTurn,
  sampleRow,
  sampleRun,
  sampleThing,
  SILENT,
} from "../framework/samples";
import { firstSelection } from "../framework/selection";
import { defaultReportColumns } from "../framework/switches";
import { loadThings } from "../framework/things";
import { CompDailyReports } from "./CompDailyReports";
import { CompDgRunReports } from "./CompDgRunReports";
import { CriticalReports } from "./CriticalReports";
import { DailyReports } from "./DailyReports";
import { DgRunReports } from "./DgRunReports";
import { FaultReports } from "./FaultReports";
import { FuelFillDrainReport } from "./FuelFillDrainReport";
import { LifetimeReports } from "./LifetimeReports";
import { ParameterReports } from "./ParameterReports";
import { SummaryReports } from "./SummaryReports";
import { YesterdayDailyFaultReport } from "./YesterdayDailyFaultReport";
import "./generator.worker";

/* From the platform's records to the lines of a file: each report has asked for all that it tells. */

const workers = vi.hoisted(() => ({ job: undefined as unknown }));
vi.mock("@/data/backyard/answer-with", () => ({ answerWith: (job: unknown) => (workers.job = job) }));
vi.mock("@/data/backyard/Backyard", () => ({
  Backyard: class {
    answer: Promise<unknown>;
    constructor(_worker: unknown, input: never) {
      this.answer = Promise.resolve((workers.job as ReportJob)(input));
    }
  },
}));
vi.mock("./worker", () => ({ worker: () => undefined }));
vi.mock("../framework/ReportPage", () => ({ reportPage: (definition: unknown) => definition }));

/** What every machine did on 2 March. */
const figures: Record<string, AggregateValues> = {
  calculated_runhour: { sum: 7200 },
  fuel_consumption: { sum: 20 },
  enrg: { sum: 79, initial: 900, snapshot: 979 },
  calculated_energy: { sum: 80 },
  fuel: { initial: 30, snapshot: 45 },
  fuel_filled: { sum: 60 },
  fuel_theft: { sum: 5 },
  load_percentage: { avg: 40 },
  rpm: { avg: 1500 },
};
const figuresOfAnHour: typeof figures = {
  calculated_runhour: { sum: 3600 },
  calculated_energy: { sum: 45 },
  load_percentage: { avg: 50 },
};
const figuresOfFebruary: typeof figures = { calculated_runhour: { sum: 3600 } };
const figuresOfToday: typeof figures = { calculated_runhour: { sum: 1800 }, load_percentage: { avg: 40 } };
const figuresOfRun = {
  calculated_runhour: 5400,
  fuel_consumption: 15,
  calculated_energy: 50,
  fuel: { initial: 30, snapshot: 25 },
  load_percentage: { avg: 45 },
  rpm: { avg: 1490 },
};
const at = (clock: string) => readIsoTime(`2026-03-02T${clock}`);
const fuelEvent = (clock: string, tag: string, data: object) => ({
  entity_id: 7,
  generated_at: at(clock),
  tags: ["Fuel", tag],
  details: { data },
});
const fill = { fuel_filled: 60, fuel_filling_start_value: 25, fuel_filling_end_detection_value: 55 };
const drain = { fuel_theft: 5, fuel_drain_start_value: 50, fuel: 47.5 };
const fault = (key: string, start: string, end?: string) => ({
  thing_id: 7,
  fault: key,
  start_time: at(start),
  end_time: end ? at(end) : 0,
});
// The reports are about 2 March, and are read on the next day.
const longBefore = readIsoTime("2026-02-27");
const thisMorning = readIsoTime("2026-03-03T08:00");

// It answers what it is asked for, and no more.
vi.mock("@/data/endpoints/data", () => ({
  getThingsParameterData: vi.fn(async (ids: ClientApplication, asked: ThingDataQuery) => {
    const isHourly = asked.aggregation_period === AggregationPeriod.hour;
    const figuresOf = (time: string) => {
      if (time.startsWith("2026-02")) return figuresOfFebruary;
      if (time === "2026-03-03") return figuresOfToday;
      return isHourly ? figuresOfAnHour : figures;
    };
    const valuesOf = (time: string) =>
      mapValues(pick(figuresOf(time), asked.parameters), (all) => pick(all, asked.parameter_attributes));
    const days = ["2026-02-27", "2026-03-02", "2026-03-03"];
    const times = isHourly ? ["2026-02-27", "2026-03-02T09:00", "2026-03-02T15:00"] : days;
    const talking = asked.things.filter((id) => id !== SILENT);
    const rows = talking.flatMap((id) => times.map((time) => sampleRow(Number(id), time, valuesOf(time))));
    return {
      status: "success",
      data: rows.filter(
        ({ time }) => isOfCustomer(ids) && time >= asked.from_time && time <= asked.upto_time,
      ),
    };
  }),
  getMissionList: vi.fn(async ({ thing_list = [], StartAfter, StartBefore, ...ids }: MissionQuery) => ({
    status: "success",
    Missions: thing_list
      .filter((id) => isOfCustomer(ids) && id !== SILENT)
      .flatMap((id) =>
        ["2026-02-27", "2026-03-02", "2026-03-03"].map((day) =>
          sampleRun(Number(id), `${day}T09:00`, `${day}T10:30`, figuresOfRun),
        ),
      )
      .filter(({ StartDate }) => {
        const start = readIsoTime(StartDate);
        return start >= readIsoTime(StartAfter) && start <= readIsoTime(StartBefore);
      }),
  })),
  getEventsList: vi.fn(async (ids: ClientApplication, asked: QueryValues & { tag: { each: string[] } }) => ({
    status: "success",
    events: [
      { ...fuelEvent("11:00", "Fuel Filled", fill), generated_at: longBefore },
      fuelEvent("11:00", "Fuel Filled", fill),
      fuelEvent("12:00", "Fuel Drained", drain),
      { ...fuelEvent("12:00", "Fuel Drained", drain), generated_at: thisMorning },
    ].filter(
      ({ tags, generated_at }) =>
        isOfCustomer(ids) &&
        `${asked["entity_type"]} ${asked["entity_id"]}` === "thing 7" &&
        generated_at >= Number(asked["generated_after"]) &&
        generated_at <= Number(asked["generated_before"]) &&
        tags.some((tag) => asked.tag.each.includes(tag)),
    ),
  })),
  getFaultsList: vi.fn(async (ids: ClientApplication, asked: TimeWindow & { thing_id?: number }) => ({
    status: "success",
    data: {
      faults: [
        { ...fault("oil", "08:00", "08:05"), start_time: longBefore, end_time: longBefore + 60 },
        fault("oil", "08:00", "08:05"),
        fault("oil", "09:10", "09:40"),
        fault("heat", "10:20"),
        { ...fault("heat", "10:20"), start_time: thisMorning },
      ].filter(
        ({ thing_id, start_time }) =>
          isOfCustomer(ids) &&
          thing_id === asked.thing_id &&
          start_time >= asked.from_time &&
          start_time <= asked.upto_time,
      ),
    },
  })),
}));

const machine = (id: number, name: string, category: number) =>
  sampleThing(id, [], {
    name,
    category,
    address: "Khed",
    thing_details: { make: "3", model: "H1", kva: 100, capacity: 200 },
    parameters: [
      ...["fuel", "enrg", "load_percentage"].map((key) => ({ key, name: key })),
      { key: "rnhr", name: "", value: 1234.5 },
      { key: "fuel_consumption", name: "", aggregated_value: { lifetime: { sum: 5000 } } },
      { key: "calculated_energy", name: "", aggregated_value: { lifetime: { sum: 9000 } } },
      { key: "oil", name: "Low Oil", type: "fault" },
      { key: "heat", name: "Overheat", type: "fault" },
    ],
  });

vi.mock("@/data/endpoints/things", () => {
  const make = { name: "make", data: [{ value: 3, name: "Halden" }] };
  return {
    getClientThingsList: async (ids: ClientApplication, query?: { lite?: boolean }) => {
      const things = [machine(7, "Khed DG 1", 18), machine(8, "Khed Air 1", 73), machine(9, "Khed Tank", 71)];
      // The short list has no more than this.
      const told = query?.lite ? things.map((thing) => pick(thing, ["id", "name", "category"])) : things;
      return { status: "success", things: isOfCustomer(ids) ? told : [] };
    },
    getThingCategoryDetails: async ({
      category_id,
      ...ids
    }: ClientApplication & { category_id: number }) => ({
      status: "success",
      thing_category_details: {
        sections: isOfCustomer(ids) && category_id === 18 ? [{ form_items: [make] }] : [],
      },
    }),
  };
});

const page = {
  client_id: 5,
  application_id: 16,
  client_name: "Millbrook",
  application_name: "dg",
  user_preferences: { time_format: "12_hr" },
  location: { search: "" },
} as ReportProps;

async function fileOf(
  report: unknown,
  changes: Partial<ReportProps> = {},
  around: Thing[] = [],
  from = at("00:00"),
) {
  const definition = report as ReportDefinition;
  const shown = { ...page, ...changes };
  const work = new ReportWork(definition, () => shown);
  const things = [...around, ...(await loadThings(definition, shown, shown)), ...around];
  // What is written at once has days of its own.
  const { start, presets } = periodOf(undefined, definition.period);
  const range: TimeRange =
    definition.shows === "nothing" ? rangeNow(start(), presets)! : [from, at("23:59:59")];
  const selection = { range, ids: [], choice: definition.firstChoice?.(things) };
  return work.file(await work.load(shown, things, contextOf(definition, shown, selection, range, false)));
}

async function readingOfFile(...asked: Parameters<typeof fileOf>) {
  const file = await fileOf(...asked);
  if (!("description" in file)) return [];
  const { description, look } = file;
  const paper = look?.isPortrait ? "portrait" : "landscape";
  return [
    description.file_name,
    paper,
    ...linesOf(look?.printed?.clientName ?? ""),
    ...readingOf(description),
  ];
}

beforeEach(() => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T14:05") * 1000, toFake: ["Date"] });
});

const info =
  "Make - Halden | Model - H1 | KVA - 100 KVA | Lifetime Runhour - 1234 : 30 Hrs | Local Name - Khed";
const periodLines = `
  From: 02 Mar 2026, 12:00 AM to 02 Mar 2026, 11:59 PM | Generated on: 03 Mar 2026, 02:05 PM`;
const band = `${periodLines} | * All the times are in 12 Hours time format`;
const faultLines = `
  Insights: Total fault count: 3 | Insights: Highest fault duration- Low Oil (00:30)
  Fault Percentage | Note: * Represents The Open Fault
  Date & Time: 02 Mar 2026, 10:20 | Fault Name: Overheat* | Duration(HH:MM):
  Date & Time: 02 Mar 2026, 09:10 | Fault Name: Low Oil | Duration(HH:MM): 00:30
  Date & Time: 02 Mar 2026, 08:00 | Fault Name: Low Oil | Duration(HH:MM): 00:05`;

test.each<[string, string, unknown, string, Partial<ReportProps>?]>([
  [
    "Daily Report",
    "a customer without a plan",
    DailyReports,
    `landscape | Daily Report - Millbrook | ${band} | Asset: Khed DG 1 | ${info}
    Summary
    Total Runhour (HH:MM:SS): 02 : 00 : 00 | Total Energy (kWh): 80.00 | Total Fuel Consumed(L): 20.00
    Fuel consumption per hr(L/Hr): 10.00 | Fuel Consumed Per unit kWh (L/kWh): 0.25
    Energy Generated per Unit Litre Fuel Consumed (kWh/L): 4.00
    Load %: 45.00 | Total Fuel Filled (L): 60.00 | Total Fuel Drained (L): 5.00
    Detailed Data
    Date: 02 Mar 2026 | Runhour (HH:MM:SS): 02:00:00 | DG Runs: 1
    Fuel Consumed (L): 20.00 | Energy Generated (kWh): 80.00
    Fuel consumption per hr (Litre/Hr): 10.00 | Start Fuel (L): 60.00 | End Fuel (L): 90.00
    Fuel Consumed per unit kWh (L/kWh): 0.25
    Energy Generated per unit Litre Fuel Consumed (kWh/L): 4.00
    Load Percentage (%): 40.00 | Fuel Filled (L): 60.00`,
    { plan_description: {} },
  ],
  [
    "Daily Report",
    "the partner who reads meters",
    DailyReports,
    `landscape | Daily Report - Millbrook | ${band} | Asset: Khed DG 1 | ${info}
    Summary
    Total Runhour (HH:MM:SS): 02 : 00 : 00 | Total Energy (kWh): 80.00 | Total Fuel Consumed(L): 20.00
    Load %: 45.00 | Total Fuel Filled (L): 60.00 | Total Fuel Drained (L): 5.00
    Detailed Data
    Date: 02 Mar 2026 | Runhour (HH:MM:SS): 02:00:00 | DG Runs: 1
    Fuel Consumed (L): 20.00 | Energy Generated (kWh): 80.00
    Start Energy (kWh): 900.00 | End Energy (kWh): 979.00 | Start Fuel (L): 60.00 | End Fuel (L): 90.00
    Load Percentage (%): 40.00 | Fuel Filled (L): 60.00`,
    { vendor_id: CustomerSpecificIds.meterReadingVendor },
  ],
  [
    "Daily Report",
    "a plan with few figures",
    DailyReports,
    `landscape | Daily Report - Millbrook | ${band} | Asset: Khed DG 1 | Model - H1
    Summary | Total Fuel Filled (L): 60.00
    Detailed Data | Date: 02 Mar 2026 | Start Fuel (L): 60.00 | Fuel Filled (L): 60.00`,
    {
      machine_info: [{ key: "model", label: "Model" }],
      plan_description: {
        reports: {
          daily_report_summary_params: ["fuel _filled"],
          daily_report_details_params: ["start_fuel "],
        },
      },
    },
  ],
  [
    "Daily Report",
    "the partner who counts in SMU",
    DailyReports,
    `landscape | Daily Report - Millbrook | ${band} | Asset: Khed DG 1
    Make - Halden | Model - H1 | KVA - 100 KVA | Lifetime Runhour - 1234 : 30 SMU | Local Name - Khed
    Summary
    Total Runhour (SMU): 02 : 00 : 00 | Total Fuel Consumed(L): 20.00
    Fuel consumption per hr(L/SMU): 10.00 | Total Fuel Filled (L): 60.00 | Total Fuel Drained (L): 5.00
    Detailed Data
    Date: 02 Mar 2026 | Runhour (SMU): 02:00:00 | DG Runs: 1 | Fuel Consumed (L): 20.00
    Fuel consumption per hr (Litre/SMU): 10.00 | Start Fuel (L): 60.00 | End Fuel (L): 90.00`,
    { vendor_id: 1062, template_id: 21 },
  ],
  [
    "Run Report",
    "any customer",
    DgRunReports,
    `landscape | Run Report - Millbrook | ${band} | Asset: Khed DG 1 | ${info}
    Summary
    Total Runhour (HH:MM:SS): 01 : 30 : 00 | Total Fuel Consumed(L): 15.00
    Fuel consumption per hr (Litre/Hr): 10.00 | Total Energy(kWh): 50.00
    Fuel Consumed Per unit kWh (L/kWh): 0.30
    Energy Generated per Unit Litre Fuel Consumed (kWh/L): 3.33 | Load %: 45.00
    Detailed View
    Date: 02 Mar 2026 | DG Runs: DG Run-1 | On Time: 09:00 AM | Off Time: 10:30 AM
    Runhour (HH:MM:SS): 01 : 30 : 00 | Start Fuel (Litres): 60.00 | Fuel Consumed (Litres): 15.00
    End Fuel (Litres): 50.00 | Fuel consumption per Hr (L/Hr): 10.00 | Energy Generated (kWh): 50.00
    Fuel Consumed per unit kWh (L/kWh): 0.30
    Energy Generated per unit Litre fuel consumption (kWh/L): 3.33 | Load %: 45.00`,
  ],
  [
    "Run Report",
    "the partner who reads meters",
    DgRunReports,
    `landscape | Run Report - Millbrook | ${band} | Asset: Khed DG 1 | ${info}
    Summary
    Total Runhour (HH:MM:SS): 01 : 30 : 00 | Total Fuel Consumed(L): 15.00
    Total Energy(kWh): 50.00 | Load %: 45.00
    Detailed View
    Date: 02 Mar 2026 | DG Runs: DG Run-1 | On Time: 09:00 AM | Off Time: 10:30 AM
    Runhour (HH:MM:SS): 01 : 30 : 00 | Start Fuel (Litres): 60.00 | Fuel Consumed (Litres): 15.00
    End Fuel (Litres): 50.00 | Energy Generated (kWh): 50.00 | Load %: 45.00`,
    { vendor_id: CustomerSpecificIds.meterReadingVendor },
  ],
  [
    "Fuel Fill & Drain Report",
    "any customer",
    FuelFillDrainReport,
    `landscape | Fuel Fill & Drain Report - Millbrook | ${band} | Asset: Khed DG 1
    Summary | Total Fuel Filled: 60.00 L | Total Fuel Drained: 5.00 L
    Detailed Data
    Date & time: 02 Mar 2026, 11:00 AM | Fuel before refill/drain (L): 50.00
    Fuel Filled (L): 60.00 | Fuel Drained (L): - | Fuel after refill/drain (L): 110.00
    Date & time: 02 Mar 2026, 12:00 PM | Fuel before refill/drain (L): 100.00
    Fuel Filled (L): - | Fuel Drained (L): 5.00 | Fuel after refill/drain (L): 95.00`,
  ],
  [
    "Lifetime report",
    "any customer",
    LifetimeReports,
    `portrait | Lifetime Report - Millbrook
    Generated on: 03 Mar 2026, 02:05 PM | * All the times are in 12 Hours time format
    Insights | Total Runhour: 1234:30:00 hrs
    Total Fuel Consumption: 5000.00 L | Total Energy Generated: 9000.00 kWh
    Detailed data | Things: Khed DG 1 | Runhour (HH:MM:SS): 1234:30:00
    Fuel Consumed (L): 5000.00 | Energy Generated (kWh): 9000.00`,
  ],
  [
    "Parameters report",
    "any customer",
    ParameterReports,
    `portrait | Parameters Report - Millbrook | ${periodLines}
    Fuel Consumption
    Total Fuel Consumption: 20.00 L | Max Fuel Consumption: Khed DG 1 (20.00 L)
    Detailed data
    Dgs: Khed DG 1 | Runhour (HH:MM:SS): 02:00:00 | Fuel Consumed (L): 20.00
    Energy Generated (kWh): 80.00 | Fuel Filled (L): 60.00 | Fuel Drained (L): 5.00
    Fuel Consumption per hr (Litre/Hr): 10.00 | Fuel Consumed per unit kWh (L/kWh): 0.25
    Energy Generated per unit Litre Fuel Consumed (kWh/L): 4.00 | Load Percentage (%): 40.00`,
  ],
  [
    "dg - Fault Parameter Report - 03 Mar 2026, 02:05 PM",
    "any customer",
    FaultReports,
    `portrait | Millbrook | Fault Report | Duration: 02-03-2026, 12:00 AM to 02-03-2026, 11:59 PM
    Khed DG 1 | ${info} | DG Fault Parameter Data | ${faultLines}`,
  ],
  [
    "dg - Daily Summary Report - 03 Mar 2026, 02:05 PM",
    "any customer",
    YesterdayDailyFaultReport,
    `landscape | Daily Report | Date: 02 Mar 2026
    Daily Data
    Thing: Khed DG 1 | Runhour (HH:MM:SS): 02:00:00 | Total DG Runs: 1
    Fuel Consumed (L): 20.00 | Energy Generated (kWh): 80.00
    Start Energy (kWh): 900.00 | End Energy (kWh): 979.00
    Fuel consumption per hr (Litre/Hr): 10.00 | Start Fuel (L): 60.00 | End Fuel (L): 90.00
    Fuel Consumed per unit kWh (L/kWh): 0.25
    Energy Generated per unit Litre Fuel Consumed (kWh/L): 4.00
    Load Percentage (%): 40.00 | Fuel Filled (L): 60.00 | Fuel Drained (L): 5.00
    Fault Data | Khed DG 1 | ${faultLines}`,
  ],
  [
    "dg - Critical Trends Template Report - 03 Mar 2026, 02:05 PM",
    "any customer",
    CriticalReports,
    `landscape | Millbrook | Critical Trends Report | Duration: 02 Mar 2026, 12:00 AM to 02 Mar 2026, 11:59 PM
    Khed DG 1 | ${info}
    Runhour: 02:00 Hrs | Fuel consumption: 20.00 L | Energy Generation: 80.00 kWh
    Energy Generation per unit Fuel: 4.00 kWh/L
    Average Energy Generation per Hour: 40.00 kWh | Fuel Consumption per Hour: 10.00 L/Hr
    Fuel Consumed per Unit Load: 0.25 L/kWh`,
  ],
  [
    "dg - Daily Report - 03 Mar 2026, 14:05",
    "any customer",
    CompDailyReports,
    `portrait | Millbrook | Daily Report | Duration: 02 Mar 2026, 00:00 to 02 Mar 2026, 23:59
    Khed Air 1 | ${info}
    Summary Report | Total Runhour (HH:MM:SS): 02 : 00 : 00 | Total Fuel Consumed(L): 20.00
    Daily Report | Date: 02 Mar 2026 | Runhour (HH:MM:SS): 02:00:00
    Fuel Consumed (L): 20.00 | Average Engine RPM: 1500.00`,
  ],
  [
    "dg - Run Report - 03 Mar 2026, 14:05",
    "any customer",
    CompDgRunReports,
    `portrait | Millbrook | Run Report | Duration: 02 Mar 2026, 00:00 to 02 Mar 2026, 23:59
    Khed Air 1 | ${info}
    Summary Report | Total Runhour (HH:MM:SS): 01 : 30 : 00 | Total Fuel Consumed(L): 15.00
    Daily Run Report | Date: 02 Mar 2026 | Runs: Run-1 | On Time: 09:00 | Off Time: 10:30
    Runhour (HH:MM:SS): 01 : 30 : 00 | Fuel Consumed (Litres): 15.00 | Average Engine RPM: 1490.00`,
  ],
])("the %s of %s tells each figure under its name", async (name, _, report, told, changes) => {
  expect(await readingOfFile(report, changes)).toEqual([name, ...linesOf(told)]);
});

test.each([
  ["daily_report", DailyReports, ["Summary", "Detailed Data", "Date: 02 Mar 2026"]],
  ["dg_run_report", DgRunReports, ["Summary", "Detailed View", "Date: 02 Mar 2026", "DG Runs: DG Run-1"]],
  [
    "fuel_fill_drain_report",
    FuelFillDrainReport,
    [
      ...["Summary", "Total Fuel Filled: 60.00 L", "Total Fuel Drained: 5.00 L"],
      ...["Detailed Data", "Date & time: 02 Mar 2026, 11:00 AM", "Date & time: 02 Mar 2026, 12:00 PM"],
    ],
  ],
] as const)("whatever a %s offers to switch off is gone then", async (name, report, left) => {
  const off = mapValues(defaultReportColumns(5)[name], (switches) => mapValues(switches, () => false));
  const user_preferences = { ...page.user_preferences, reports: { [name]: off } };
  const lines = await readingOfFile(report, { user_preferences });
  expect(lines.slice(lines.indexOf("Summary"))).toEqual(left);
});

test.each([
  [
    "daily_report",
    DailyReports,
    {
      summary: {
        fuel_consumed_per_unit_kwh: "Fuel Consumed Per unit kWh (L/kWh)",
        load: "Load %",
        total_runhour: "Total Runhour (HH:MM:SS)",
        total_energy: "Total Energy (kWh)",
        total_fuel_consumed: "Total Fuel Consumed(L)",
        fuel_consumption_per_hr: "Fuel consumption per hr(L/Hr)",
        total_fuel_filled: "Total Fuel Filled (L)",
        total_fuel_drained: "Total Fuel Drained (L)",
        energy_generated_per_unit_litre_fuel_consumption:
          "Energy Generated per Unit Litre Fuel Consumed (kWh/L)",
      },
      table: {
        fuel_consumed_per_unit_kwh: "Fuel Consumed per unit kWh (L/kWh)",
        runhour: "Runhour (HH:MM:SS)",
        total_dg_runs: "DG Runs",
        fuel_consumed: "Fuel Consumed (L)",
        energy_generated: "Energy Generated (kWh)",
        start_energy: "Start Energy (kWh)",
        end_energy: "End Energy (kWh)",
        fuel_consumption_per_hr: "Fuel consumption per hr (Litre/Hr)",
        start_fuel: "Start Fuel (L)",
        end_fuel: "End Fuel (L)",
        load_percentage: "Load Percentage (%)",
        fuel_filled: "Fuel Filled (L)",
        fuel_drained: "Fuel Drained (L)",
        energy_generated_per_unit_litre_fuel_consumed:
          "Energy Generated per unit Litre Fuel Consumed (kWh/L)",
      },
    },
  ],
  [
    "dg_run_report",
    DgRunReports,
    {
      summary: {
        fuel_consumed_per_unit_kwh: "Fuel Consumed Per unit kWh (L/kWh)",
        load: "Load %",
        total_runhour: "Total Runhour (HH:MM:SS)",
        total_fuel_consumed: "Total Fuel Consumed(L)",
        fuel_consumption_per_hr: "Fuel consumption per hr (Litre/Hr)",
        total_energy: "Total Energy(kWh)",
        energy_generated_per_unit_litre_fuel_consumed:
          "Energy Generated per Unit Litre Fuel Consumed (kWh/L)",
      },
      table: {
        fuel_consumed_per_unit_kwh: "Fuel Consumed per unit kWh (L/kWh)",
        on_time: "On Time",
        off_time: "Off Time",
        runhour: "Runhour (HH:MM:SS)",
        start_fuel: "Start Fuel (Litres)",
        fuel_consumed: "Fuel Consumed (Litres)",
        end_fuel: "End Fuel (Litres)",
        fuel_consumption_per_hr: "Fuel consumption per Hr (L/Hr)",
        energy_generated: "Energy Generated (kWh)",
        load: "Load %",
        energy_generated_per_unit_litre_fuel_consumption:
          "Energy Generated per unit Litre fuel consumption (kWh/L)",
      },
    },
  ],
  [
    "fuel_fill_drain_report",
    FuelFillDrainReport,
    {
      summary: {},
      table: {
        "Fuel before refill/drain": "Fuel before refill/drain (L)",
        fuel_filled: "Fuel Filled (L)",
        fuel_drained: "Fuel Drained (L)",
        "Fuel after refill/drain": "Fuel after refill/drain (L)",
        location: "Location",
      },
    },
  ],
] as const)("each switch of a %s takes its own figure away, and no other", async (name, report, own) => {
  const titlesWith = async (switches: object) => {
    const user_preferences = { ...page.user_preferences, reports: { [name]: switches } };
    const lines = (await readingOfFile(report, { user_preferences })).map((line) => line.split(": ")[0]!);
    const detailed = lines.findIndex((line) => line.startsWith("Detailed"));
    return { summary: lines.slice(lines.indexOf("Summary"), detailed), table: lines.slice(detailed) };
  };
  const on = mapValues(defaultReportColumns(5)[name], (switches) => mapValues(switches, () => true));
  const all = await titlesWith(on);
  const goneWithout = async (section: "summary" | "table", key: string) => {
    const left = await titlesWith({ ...on, [section]: { ...on[section], [key]: false } });
    const other = section === "summary" ? "table" : "summary";
    const titles = [...difference(all[section], left[section]), ...difference(all[other], left[other])];
    return [key, uniq(titles).join()];
  };
  const gone = async (section: "summary" | "table") =>
    Object.fromEntries(await Promise.all(Object.keys(on[section]).map((key) => goneWithout(section, key))));
  expect({ summary: await gone("summary"), table: await gone("table") }).toEqual(own);
});

test.each([
  ["days", DailyReports, 18],
  ["runs", DgRunReports, 18],
  ["fuel", FuelFillDrainReport, 18],
  ["faults", FaultReports, 18],
  ["the faults of yesterday", YesterdayDailyFaultReport, 18],
  ["critical trends", CriticalReports, 18],
  ["days of compressors", CompDailyReports, 73],
  ["runs of compressors", CompDgRunReports, 73],
])("in a file on %s, a machine between silent ones has its own figures", async (_, report, category) => {
  const ownLines = (lines: string[]) => {
    const own = lines.slice(lines.findIndex((line) => /^(Asset: )?Khed (DG|Air) 1$/.test(line)));
    return takeWhile(own, (line) => !line.endsWith("Silent"));
  };
  const alone = ownLines(await readingOfFile(report));
  const silent = {
    ...machine(SILENT, "Silent", category),
    address: "Wai",
    parameters: [],
    thing_details: { make: "4", model: "Q", kva: 30, capacity: 50 },
  };
  const both = await readingOfFile(report, {}, [silent]);
  expect([alone.length > 5, ownLines(both)]).toEqual([true, alone]);
  expect(both.some((line) => line.endsWith("Silent"))).toBe(true);
});

test.each([
  ["days", DailyReports, "Total Energy (kWh): 79.00"],
  ["critical trends", CriticalReports, "Energy Generation: 79.00 kWh"],
])(
  "the report on %s takes the energy from a generator's meter where none is calculated",
  async (_, report, energy) => {
    const parameters = ["fuel", "enrg"].map((key) => ({ key, name: key }));
    const counting = { ...machine(6, "Khed DG 6", 18), parameters };
    expect(await readingOfFile(report, {}, [counting])).toContain(energy);
  },
);

test.each([
  ["days", DailyReports, ["02 Mar", "27 Feb"]],
  ["runs", DgRunReports, ["02 Mar", "27 Feb"]],
  ["days of compressors", CompDailyReports, ["27 Feb", "28 Feb", "01 Mar", "02 Mar"]],
  ["runs of compressors", CompDgRunReports, ["02 Mar", "27 Feb"]],
])("a report on %s goes back to the first chosen day", async (_, report, days) => {
  const lines = await readingOfFile(report, {}, [], readIsoTime("2026-02-27"));
  expect(lines.filter((line) => line.startsWith("Date: "))).toEqual(days.map((day) => `Date: ${day} 2026`));
});

test.each([
  ["days", DailyReports],
  ["runs", DgRunReports],
  ["fuel", FuelFillDrainReport],
  ["faults", FaultReports],
  ["yesterday", YesterdayDailyFaultReport],
  ["critical trends", CriticalReports],
  ["parameters", ParameterReports],
  ["days of compressors", CompDailyReports],
  ["runs of compressors", CompDgRunReports],
  ["all machines", SummaryReports],
])("there is no report on %s when the platform refuses any part of it", async (_, report) => {
  const requests = [getThingsParameterData, getMissionList, getEventsList, getFaultsList];
  expect(uniq(await refusedInTurn(requests, () => fileOf(report)))).toEqual(["Access denied"]);
});

test("the summary of all machines is a sheet with the last day, the month and the life of each", async () => {
  const file = (await fileOf(SummaryReports)) as { blob: Blob; name: string };
  expect(file.name).toBe("Summary Report-03 Mar 2026, 14:05:00.xlsx");
  const [periods, titles, ...rows] = await readSheet(file.blob);
  const none = null;
  expect(periods).toEqual([
    ...[none, "Last 24 Hours", none, none],
    ...["This Month till Now", none, none, "Life-time", none],
  ]);
  const dayTitles = ["Run Hour", "Energy Generated", "Avg.Load Percentage"];
  expect(titles).toEqual(["Thing Name", ...dayTitles, ...dayTitles, "Run Hour", "Energy Generated"]);
  expect(rows).toEqual(
    ["Khed DG 1", "Khed Air 1", "Khed Tank"].map((name) => [
      ...[name, "01 : 00 : 00", 45, 50],
      ...["02 : 30 : 00", 80, 40, "1234 : 30 : 00", 9000],
    ]),
  );
  const titleFor = async (changes: Partial<ReportProps>) => {
    const { blob } = (await fileOf(SummaryReports, changes)) as { blob: Blob };
    return (await readSheets(blob)).map(({ sheet }) => sheet);
  };
  expect([
    await titleFor({ vendor_name: "Hire" }),
    await titleFor({ vendor_name: "Hire", is_white_label: true }),
  ]).toEqual([["KELVRA Report"], ["Hire Report"]]);
});

test.each<[string, reports: unknown[], fromMenu: number, fromLinkToOne: number]>([
  [
    "wait until some are chosen",
    [DailyReports, DgRunReports, FaultReports, FuelFillDrainReport, CriticalReports],
    0,
    1,
  ],
  ["begin with all", [CompDailyReports, CompDgRunReports, YesterdayDailyFaultReport], 7, 1],
  ["are always about all", [LifetimeReports, ParameterReports, SummaryReports], 7, 7],
])("where there are many machines, some reports %s", (_, reports, fromMenu, fromLinkToOne) => {
  const machines = range(1, 8).map((id) => machine(id, `Machine ${id}`, 18));
  const begun = (reports as ReportDefinition[]).map((report) =>
    [undefined, 2].map((named) => firstSelection(report, machines, "Yesterday", named).ids.length),
  );
  expect(begun).toEqual(reports.map(() => [fromMenu, fromLinkToOne]));
});

test.each([
  ["days", DailyReports],
  ["runs", DgRunReports],
  ["faults", FaultReports],
  ["critical trends", CriticalReports],
  ["parameters", ParameterReports],
  ["lives", LifetimeReports],
  ["yesterday", YesterdayDailyFaultReport],
])("the partner who counts in SMU reads that unit everywhere in the report on %s", async (_, report) => {
  const lines = await readingOfFile(report, { vendor_id: 1062 });
  expect(lines.filter((line) => /HH:MM|\/Hr|\d Hrs?\b/i.test(line))).toEqual([]);
  expect(lines.some((line) => line.includes("SMU"))).toBe(true);
});

test.each([
  ["days", CompDailyReports],
  ["runs", CompDgRunReports],
])("the partner who counts in SMU reads the %s of compressors in hours all the same", async (_, report) => {
  const lines = await readingOfFile(report, { vendor_id: 1062 });
  expect(lines.filter((line) => line.includes("SMU"))).toEqual([]);
  expect(lines).toContain("Lifetime Runhour - 1234 : 30 Hrs");
});

test("a partner's own brand stands on its files, and their clock is the user's", async () => {
  const brand = { is_white_label: true, vendor_name: "Northlight" };
  expect(await fileOf(FaultReports, brand)).toMatchObject({
    look: { ...brand, printed: { clock: "12_hr" } },
  });
});
