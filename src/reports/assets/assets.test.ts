import { mapValues, memoize, pick, takeWhile, uniq } from "es-toolkit";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { getCustomersAlertUsage, getThingsAlertUsage } from "@/data/endpoints/alerts";
import { getClientCustomersList, getCustomerInfo } from "@/data/endpoints/customers";
import { getEventsList, getMissionList, getThingsParameterData } from "@/data/endpoints/data";
import { getClientThingsList, getThingCategoryDetails, getVendorThingsList } from "@/data/endpoints/things";
import { type AggregateValues, type Thing, ThingCategoryId as Category } from "@/data/records";
import type { ClientApplication, Id } from "@/data/requests/endpoint";
import { rangeNow, readIsoTime } from "@/data/time";
import { csvLinesOf } from "@/kit/report/csv-lines";
import type { Section } from "../framework/builder";
import { contextOf } from "../framework/context";
import type { ReportDefinition, ReportProps } from "../framework/definition";
import { periodOf } from "../framework/period";
import { ReportWork } from "../framework/ReportWork";
import { isOfCustomer, refusedInTurn, sampleRun, sampleThing, SILENT } from "../framework/samples";
import { firstSelection } from "../framework/selection";
import { loadThings } from "../framework/things";
import { AlertsSubscriptionCustomers } from "./alert-usage/AlertsSubscriptionCustomers";
import { AlertSubscriptionThingsReport } from "./alert-usage/AlertSubscriptionThingsReport";
import { ElectricalMachinesDailyReport } from "./meters/ElectricalMachinesDailyReport";
import { EnergyMeterAvailabilityReport } from "./meters/EnergyMeterAvailabilityReport";
import { EnergyMeterDailyReport } from "./meters/EnergyMeterDailyReport";
import { FlowMeterDailyReport } from "./meters/FlowMeterDailyReport";
import { FuelTankDailyReports } from "./tanks/FuelTankDailyReports";
import { FuelTankFillReport } from "./tanks/FuelTankFillReport";
import { FuelTankSnapShotReports } from "./tanks/FuelTankSnapShotReports";
import { TankerTruckFuelFilledDispenseReports } from "./tanks/TankerTruckFuelFilledDispenseReports";
import { TankerTruckFuelTankerDailyReports } from "./tanks/TankerTruckFuelTankerDailyReports";
import { ElectricalMachinesTripReports } from "./trips/ElectricalMachinesTripReports";
import { FleetTripReports } from "./trips/FleetTripReports";
import { TankerTruckTripReports } from "./trips/TankerTruckTripReports";
import { FleetDailyReports } from "./vehicles/FleetDailyReports";
import { TankerTruckVehicleDailyReports } from "./vehicles/TankerTruckVehicleDailyReports";
import { ComplianceViolationReport } from "./violations/ComplianceViolationReport";

/* Each report from the platform's records to what it shows and writes. The page around it is tested in a browser. */

vi.mock("@/data/endpoints/alerts");
vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/data");
vi.mock("@/data/endpoints/things");
vi.mock("../framework/ReportPage", () => ({ reportPage: (definition: unknown) => definition }));

// A worker's job is done here.
const jobs = vi.hoisted(() => [] as ((input: unknown) => unknown)[]);
vi.mock("@/data/backyard/answer-with", () => ({ answerWith: (job: never) => jobs.push(job) }));
vi.mock("@/data/backyard/Backyard", () => {
  const jobOf = memoize(async (path: string) => {
    await import(/* @vite-ignore */ path);
    return jobs.at(-1)!;
  });
  return {
    Backyard: class {
      readonly answer: Promise<unknown>;
      constructor({ url }: { url: URL }, input: unknown) {
        this.answer = jobOf(url.pathname).then((job) => job(input));
      }
    },
  };
});

const DAY = "2026-03-01";
/** No report goes back as far by itself. */
const LONG_BEFORE = "2026-01-15";

/** What the platform made of this day, and of its one run. */
const values: Record<string, AggregateValues> = {
  calculated_runhour: { sum: 7200 },
  distance_travelled: { sum: 60 },
  speed: { avg: 31 },
  fuel: { initial: 50, snapshot: 44 },
  fuel_consumption: { sum: 9 },
  fuel_filled: { sum: 20 },
  fuel_c1: { initial: 60, snapshot: 75 },
  fuel_filled_c1: { sum: 100 },
  fuel_dispensed_c1: { sum: 70 },
  fuel_c2: { initial: 10, snapshot: 20 },
  fuel_filled_c2: { sum: 30 },
  fuel_dispensed_c2: { sum: 5 },
  enrg: { initial: 900, snapshot: 912.5 },
  calculated_energy: { sum: 12.5 },
  mt_energy: { initial: 100, snapshot: 140 },
  calculated_mains_energy: { sum: 40 },
  t_flow: { initial: 30, snapshot: 55 },
  calculated_avl: { sum: 43_200 },
};

const names: Record<string, string> = { fuel_c1: "Chamber 1", fuel_c2: "Chamber 2" };
const station = sampleThing(1, [], {
  name: "Station",
  category: Category.cemsStation,
  parameters: [{ key: "so2", name: "SO2" }],
});
const others = {
  Van: Category.vehicle,
  "E-Car": Category.electricVehicle,
  Tanker: Category.tankerTruck,
  Tank: Category.fuelTank,
  "DC meter": Category.dcEnergyMeter,
  Meter: Category.energyMeter,
  Crane: Category.electricalMachine,
  "Flow meter": Category.flowMeter,
  Camera: Category.ipCamera,
  Board: Category.displayBoard,
};
const things: Thing[] = [
  station,
  ...Object.entries(others).map(([name, category], place) =>
    sampleThing(place + 2, [], {
      name,
      category,
      parameters: Object.keys(values).map((key) => ({ key, name: names[key] ?? key, unit: "m<sup>3</sup>" })),
      thing_details: {
        make: "3",
        model: "F2",
        capacity: "200",
        number_of_chambers: 2,
        capacity_c1: 2000,
        capacity_c2: 500,
      },
    }),
  ),
];

const at = readIsoTime(`${DAY}T15:00`);
const rule = { rule_data: { param_view_name: "SO2", param_view_unit: "ppm", param_threshold: "80" } };
const events = [
  { tags: ["so2", "Warning"], details: { param_value: 81.5, rule } },
  { tags: ["so2", "Danger"], details: { param_value: 120, rule } },
  {
    tags: ["Fuel", "Fuel Filled"],
    details: { data: { fuel_filling_start_value: 40, fuel_filled: 20, fuel: 50 } },
  },
  {
    generated_at: at + 3600,
    tags: ["Fuel", "Fuel Drained"],
    details: { data: { fuel_drain_start_value: 50, fuel_theft: 5, fuel: 47.5 } },
  },
];

const months = ["2025-02-01", "2025-03-01", "2026-03-01"].map(readIsoTime);
const sms = { opening_balance: 100, subscription: 50, consumption: 130, closing_balance: 20 };

/** It answers what it is asked for, and nothing else. */
function answerAsPlatform() {
  const answerWith = (request: unknown, replyTo: (...asked: never[]) => object) =>
    vi.mocked(request as () => Promise<object>).mockImplementation(async (...asked) => ({
      status: "success",
      ...replyTo(...(asked as never[])),
    }));
  type Asked = Parameters<typeof getThingsParameterData>[1];
  const isAsked = (time: number, { from_time, upto_time }: Pick<Asked, "from_time" | "upto_time">) =>
    time >= from_time && time <= upto_time;

  answerWith(getClientThingsList, (ids: ClientApplication) => ({ things: isOfCustomer(ids) && things }));
  answerWith(
    getVendorThingsList,
    ({ vendor_id, application_id }: Parameters<typeof getVendorThingsList>[0]) => ({
      things: isOfCustomer({ client_id: vendor_id, application_id }) && things,
    }),
  );
  const make = { name: "make", data: [{ value: "3", name: "Halden" }] };
  answerWith(
    getThingCategoryDetails,
    ({ category_id, ...ids }: ClientApplication & { category_id: number }) => ({
      thing_category_details: {
        sections: isOfCustomer(ids) && category_id === Category.flowMeter ? [{ form_items: [make] }] : [],
      },
    }),
  );
  answerWith(getThingsParameterData, (ids: ClientApplication, asked: Asked) => {
    const isRaw = asked.data_type === "raw";
    const time = isRaw ? readIsoTime("2026-03-03T11:59:30") : readIsoTime(DAY);
    const parameter_values = mapValues(pick(values, asked.parameters), (all) =>
      isRaw ? String(all.snapshot) : pick(all, asked.parameter_attributes),
    );
    return {
      data:
        isOfCustomer(ids) && isAsked(time, asked)
          ? asked.things
              .filter((id) => id !== SILENT)
              .map((thing_id) => ({ thing_id, time, parameter_values }))
          : [],
    };
  });
  type AskedRuns = Parameters<typeof getMissionList>[0];
  answerWith(getMissionList, ({ thing_list = [], StartAfter, StartBefore, ...ids }: AskedRuns) => {
    const window = { from_time: readIsoTime(StartAfter), upto_time: readIsoTime(StartBefore) };
    return {
      Missions: thing_list
        .filter((id) => isOfCustomer(ids) && id !== SILENT)
        .flatMap((id) =>
          [LONG_BEFORE, DAY].map((day) => sampleRun(id, `${day}T08:00`, `${day}T10:00`, values)),
        )
        .filter(({ StartDate }) => isAsked(readIsoTime(StartDate), window)),
    };
  });
  interface AskedEvents {
    entity_id: number;
    tag: { each: string[] };
    generated_after: number;
    generated_before: number;
  }
  answerWith(getEventsList, (ids: ClientApplication, asked: AskedEvents) => {
    const { entity_id, tag, generated_after, generated_before } = asked;
    const window = { from_time: generated_after, upto_time: generated_before };
    return {
      events: events
        .filter(
          ({ tags }) =>
            isOfCustomer(ids) && entity_id !== SILENT && tags.some((one) => tag.each.includes(one)),
        )
        .map((event) => ({ generated_at: at, ...event, entity_id }))
        .flatMap((event) => [event, { ...event, generated_at: readIsoTime(LONG_BEFORE) }])
        .filter(({ generated_at }) => isAsked(generated_at, window)),
    };
  });
  answerWith(getCustomerInfo, (id: Id) => ({
    application_details: id === 5 && [
      { application_id: 17, alert_delivery_media: ["whatsapp"] },
      { application_id: 16, alert_delivery_media: ["sms", "email"] },
    ],
  }));
  answerWith(getClientCustomersList, (id: Id) => ({ customers: id === 5 && [{ id: 7, name: "Mills" }] }));
  answerWith(getThingsAlertUsage, (id: Id, asked: Parameters<typeof getThingsAlertUsage>[1]) => ({
    things: id === 5 && [
      {
        thing_id: 1,
        kpi: { sms },
        data: asked.monthly && months.filter((time) => isAsked(time, asked)).map((time) => ({ time, sms })),
      },
    ],
  }));
  answerWith(getCustomersAlertUsage, (id: Id, asked: Parameters<typeof getCustomersAlertUsage>[1]) => ({
    things: id === 5 && isAsked(at, asked) && [{ thing_id: 1, customer_id: 7, sms }],
  }));
}

beforeAll(() => {
  vi.useFakeTimers({ toFake: ["Date"], now: readIsoTime("2026-03-03T12:00") * 1000 });
  vi.stubGlobal(
    "Worker",
    class {
      constructor(readonly url: URL) {}
    },
  );
  answerAsPlatform();
});
afterAll(() => vi.unstubAllGlobals());

const page = {
  client_id: 5,
  application_id: 16,
  client_name: "Millbrook",
  location: { search: "" },
} as ReportProps;

/** Each name beside its value. Of the days those with data. */
const linesOf = ({ info = [], summary = [], columns, rows }: Section) => {
  const leaves = columns.flatMap(({ children, ...column }) =>
    children ? children.map((one) => ({ ...one, title: `${column.title} ${one.title}` })) : column,
  );
  return [
    ...info,
    summary.map(({ name, value }) => `${name}: ${value}`).join(" | "),
    ...rows
      .filter((row) => leaves.slice(1).some(({ dataIndex }) => row[dataIndex] !== "-"))
      .map((row) => leaves.map(({ title, dataIndex }) => `${title}: ${row[dataIndex]}`).join(" | ")),
  ].filter(Boolean);
};

/** What the page offers, and tells of the first thing at first. The platform knows a scheduled report by its name. */
async function opened(
  definition: ReportDefinition,
  onlyRunDays = false,
  around: Partial<Thing>[] = [],
  user_preferences?: ReportProps["user_preferences"],
) {
  const ids = { client_id: 5, application_id: 16 };
  const offered = await loadThings(definition, ids, page);
  const others = around.map((thing) => ({ ...offered[0]!, ...thing }));
  const first = [...others, ...offered.slice(0, 1), ...others];
  const period = periodOf(undefined, definition.period);
  const range = rangeNow(period.start(), period.presets)!;
  const shown = { ...page, user_preferences: user_preferences! };
  const context = contextOf(definition, shown, firstSelection(definition, first, range), range, onlyRunDays);
  const work = new ReportWork(definition, () => shown);
  const loaded = await work.load(ids, first, context);
  const screen = (await work.sections(loaded)).flatMap(linesOf);
  const file = await work.file(loaded);
  const [title, days, ...lines] = "description" in file ? await csvLinesOf(file.description) : [];
  return {
    schedule: definition.texts.scheduleType,
    hasRunSwitch: definition.hasRunSwitch,
    things: offered.map(({ name }) => name).join(", "),
    screen,
    title,
    days,
    lines,
  };
}

/** Trucks have the same as cars. */
const vehicleDay = {
  screen: [
    "Total Distance: 60.00 Km | Total Runhour: 02:00:00 Hrs | Total Fuel Consumed: 9.00 L | Average Speed: 30.00 km/Hr",
    "Date: 01 Mar 2026 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02:00:00 | Start Fuel Level (L): 100.00 | Fuel Consumed (L): 9.00 | End Fuel Level (L): 88.00 | Average Speed (Km/Hr): 31.00",
  ],
  file: [
    "Summary",
    "Parameter,Value",
    "Total Distance,60.00 Km",
    "Total Runhour,02:00:00 Hrs",
    "Total Fuel Consumed,9.00 L",
    "Average Speed,30.00 km/Hr",
    "Detailed Data",
    "Date,Distance (Km),Runhour (HH:MM:SS),Start Fuel Level (L),Fuel Consumed (L),End Fuel Level (L),Average Speed (Km/Hr)",
    "01 Mar 2026,60.00,02:00:00,100.00,9.00,88.00,31.00",
  ],
};

test.each([
  {
    report: FleetDailyReports,
    schedule: "Car Daily Report",
    hasRunSwitch: true,
    title: "Daily Report - Millbrook",
    things: "Van, E-Car",
    screen: vehicleDay.screen,
    file: ["Asset: Van", ...vehicleDay.file],
  },
  {
    report: TankerTruckVehicleDailyReports,
    schedule: "Tanker Truck Vehicle Daily Report",
    hasRunSwitch: true,
    title: "Vehicle Daily Report - Millbrook",
    things: "Tanker",
    screen: vehicleDay.screen,
    file: ["Asset: Tanker", ...vehicleDay.file],
  },
  {
    report: FleetTripReports,
    schedule: "Car Trip Report",
    title: "Trip Report - Millbrook",
    things: "Van, E-Car",
    screen: [
      "Total Distance: 60.00 Km | Total Runhour: 02:00:00 Hrs | Total Fuel Consumed: 9.00 L | Average Speed: 30.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 60.00 Km",
      "Date: 01 Mar 2026 | Trips: Trip-1 | Start Time: 08:00 | End Time: 10:00 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Fuel Before Trip (L): 100.00 | Fuel Consumed (L): 9.00 | Fuel After Trip (L): 88.00 | Mileage (Km/L): 6.67 | Average Speed (Km/Hr): 31.00 | Details: reports/fleet/trip-reports/details?trip=1&trip_id=1772352002&thing_id=2&start_time=1772352000&end_time=1772359200",
    ],
    file: [
      "Asset: Van",
      "Summary",
      "Parameter,Value",
      "Total Distance,60.00 Km",
      "Total Runhour,02:00:00 Hrs",
      "Total Fuel Consumed,9.00 L",
      "Average Speed,30.00 km/Hr",
      "Total Trips,1",
      "Avg. Trip Distance,60.00 Km",
      "Detailed View",
      "Date,Trips,Start Time,End Time,Distance (Km),Runhour (HH:MM:SS),Fuel Before Trip (L),Fuel Consumed (L),Fuel After Trip (L),Mileage (L/Km),Average Speed (Km/Hr)",
      "01 Mar 2026,Trip 1,08:00,10:00,60.00,02 : 00 : 00,100.00,9.00,88.00,0.15,31.00",
    ],
  },
  {
    report: TankerTruckTripReports,
    schedule: "Tanker Truck Trip Report",
    title: "Trip Report - Millbrook",
    things: "Tanker",
    screen: [
      "Total Distance: 60.00 Km | Total Runhour: 02:00:00 Hrs | Total Fuel Consumed: 9.00 L | Average Speed: 30.00 Km/Hr | Total Trips: 1 | Avg. Trip Distance: 60.00 Km",
      "Date: 01 Mar 2026 | Trips: Trip-1 | On Time: 08:00 | Off Time: 10:00 | Distance (Km): 60.00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Fuel Level Before Trip (L): 100.00 | Fuel Consumed (L): 9.00 | Fuel Level After Trip (L): 88.00 | Mileage (Km/L): 6.67 | Average Speed (Km/Hr): 31.00 | Details: reports/tanker-truck/trip-reports/details?trip=1&trip_id=1772352004&thing_id=4&start_time=1772352000&end_time=1772359200",
    ],
    file: [
      "Asset: Tanker",
      "Summary",
      "Parameter,Value",
      "Total Distance,60.00 Km",
      "Total Runhour,02:00:00 Hrs",
      "Total Fuel Consumed,9.00 L",
      "Average Speed,30.00 km/Hr",
      "Total Trips,1",
      "Avg. Trip Distance,60.00 Km",
      "Detailed View",
      "Date,Trips,On Time,Off Time,Distance(Km),Runhour(HH:MM:SS),Fuel Level Before Trip(L),Fuel Consumed (L),Fuel Level After Trip(L),Mileage(L/Km),Average Speed (Km/Hr)",
      "01 Mar 2026,Trip 1,08:00,10:00,60.00,02 : 00 : 00,100.00,9.00,88.00,0.15,31.00",
    ],
  },
  {
    report: ElectricalMachinesTripReports,
    title: "Trip Report - Millbrook",
    things: "Crane",
    screen: [
      "Total Runhour: 02:00:00 Hrs | Total Energy Consumed: 40.00 kWh | Total Trips: 1",
      "Date: 01 Mar 2026 | Trips: Trip-1 | On Time: 08:00 | Off Time: 10:00 | Runhour (HH:MM:SS): 02 : 00 : 00 | Energy Before Trip (kWh): 100.00 | Energy Consumed (kWh): 40.00 | Energy After Trip (kWh): 140.00",
    ],
    file: [
      "Asset: Crane",
      "Summary",
      "Parameter,Value",
      "Total Runhour,02:00:00 Hrs",
      "Total Energy Consumed,40.00 kWh",
      "Total Trips,1",
      "Detailed View",
      "Date,Trips,On Time,Off Time,Runhour(HH:MM:SS),Start Energy (kWh),Energy Consumed (kWh),Stop Energy (kWh)",
      "01 Mar 2026,Trip 1,08:00,10:00,02 : 00 : 00,100.00,40.00,140.00",
    ],
  },
  {
    report: FuelTankDailyReports,
    schedule: "Fuel Tank Daily Report",
    title: "Daily Report - Millbrook",
    things: "Tank",
    screen: [
      "Fuel tank capacity - 200 L",
      "Date: 01 Mar 2026 | Start Fuel Level (L): 100.00 | Fuel Dispensed (L): 9.00 | End Fuel Level (L): 88.00 | Fuel Filled (L): 20.00",
    ],
    file: [
      "Asset: Tank",
      "Fuel tank capacity - 200 L",
      "Date,Start Fuel Level (L),Fuel Dispensed (L),End Fuel Level (L),Fuel Filled (L)",
      "01 Mar 2026,100.00,9.00,88.00,20.00",
    ],
  },
  {
    report: FuelTankFillReport,
    schedule: "Fuel Tank Fuel Fill Report",
    title: "Fuel Fill Report - Millbrook",
    things: "Tank",
    screen: [
      "Total Fuel Filled: 20.00 L",
      "Date & time: 01 Mar 2026, 15:00 | Fuel before refill (L): 80.00 | Fuel Filled (L): 20.00 | Fuel after refill (L): 100.00",
      "Date & time: 01 Mar 2026, 16:00 | Fuel before refill (L): 100.00 | Fuel Filled (L): - | Fuel after refill (L): 95.00",
    ],
    file: [
      "Asset: Tank",
      "Summary",
      "Parameter,Value",
      "Total Fuel Filled,20.00 L",
      "Detailed Data",
      "Date & time,Fuel before refill (L),Fuel Filled (L),Fuel after refill (L)",
      "01 Mar 2026, 15:00,80.00,20.00,100.00",
      "01 Mar 2026, 16:00,100.00,-,95.00",
    ],
  },
  {
    report: FuelTankSnapShotReports,
    title: "Snapshot Report For Fuel Tank - Millbrook",
    things: "Tank",
    period: "At: 03 Mar 2026, 11:59",
    screen: ["Things: Tank | Fuel Level (L): 88.00"],
    file: ["Things,Fuel Level (L)", "Tank,88.00"],
  },
  {
    report: TankerTruckFuelTankerDailyReports,
    schedule: "Tanker Truck Fuel Tanker Daily Report",
    hasRunSwitch: true,
    title: "Fuel Tanker Daily Report - Millbrook",
    things: "Tanker",
    screen: [
      "Date: 01 Mar 2026 | Start Chamber 1 (L): 1200.00 | Start Chamber 2 (L): 50.00 | Total Start Volume (L): 1250.00 | End Chamber 1 (L): 1500.00 | End Chamber 2 (L): 100.00 | Total End Volume (L): 1600.00 | Total Fuel Filled (L): 130.00 | Total Fuel Dispensed (L): 75.00",
    ],
    file: [
      "Asset: Tanker",
      "Detailed Data",
      "Date,Start Chamber 1 (L),Start Chamber 2 (L),Total Start Volume (L),End Chamber 1 (L),End Chamber 2 (L),Total End Volume (L),Total Fuel Filled (L),Total Fuel Dispensed (L)",
      "01 Mar 2026,1200.00,50.00,1250.00,1500.00,100.00,1600.00,130.00,75.00",
    ],
  },
  {
    report: TankerTruckFuelFilledDispenseReports,
    schedule: "Tanker Truck Fuel Fill & Dispense Report",
    hasRunSwitch: true,
    title: "Fuel Fill & Dispense Report - Millbrook",
    things: "Tanker",
    screen: [
      "Total Fuel Fill: 130.00 L | Total Fuel Dispense: 75.00 L",
      "Date: 01 Mar 2026 | Fuel Filled (Chamber-1) (L): 100.00 | Fuel Dispensed (Chamber-1) (L): 70.00 | Fuel Filled (Chamber-2) (L): 30.00 | Fuel Dispensed (Chamber-2) (L): 5.00 | Total Fuel Filled (L): 130.00 | Total Fuel Dispensed (L): 75.00",
    ],
    file: [
      "Asset: Tanker",
      "Summary",
      "Parameter,Value",
      "Total Fuel Fill,130.00 L",
      "Total Fuel Dispense,75.00 L",
      "Detailed Data",
      "Date,Fuel Filled (Chamber-1) (L),Fuel Dispensed (Chamber-1) (L),Fuel Filled (Chamber-2) (L),Fuel Dispensed (Chamber-2) (L),Total Fuel Filled (L),Total Fuel Dispensed (L)",
      "01 Mar 2026,100.00,70.00,30.00,5.00,130.00,75.00",
    ],
  },
  {
    report: EnergyMeterDailyReport,
    schedule: "Energy Meter Daily Report",
    title: "Daily Report - Millbrook",
    things: "DC meter, Meter",
    screen: [
      "Total Energy Consumed: 12.50 kWh",
      "Date: 01 Mar 2026 | Start Energy (kWh): 900.00 | Energy Consumed (kWh): 12.50 | End Energy (kWh): 912.50",
    ],
    file: [
      "Asset: DC meter",
      "Summary",
      "Parameter,Value",
      "Total Energy Consumed,12.50 kWh",
      "Detailed Data",
      "Date,Start Energy (kWh),Energy Consumed (kWh),Stop Energy (kWh)",
      "01 Mar 2026,900.00,12.50,912.50",
    ],
  },
  {
    report: EnergyMeterAvailabilityReport,
    title: "Dc Energy Meter Availability Report - Millbrook",
    things: "DC meter",
    period: "From: 25 Feb 2026, 00:00 to 03 Mar 2026, 23:59",
    screen: [
      "Asset Name: DC meter | Overall: 7.14 % | 03-Mar-2026: 0.00% | 02-Mar-2026: 0.00% | 01-Mar-2026: 50.00 % | 28-Feb-2026: 0.00% | 27-Feb-2026: 0.00% | 26-Feb-2026: 0.00% | 25-Feb-2026: 0.00%",
    ],
    file: [
      "Asset Name,Overall,03-Mar-2026,02-Mar-2026,01-Mar-2026,28-Feb-2026,27-Feb-2026,26-Feb-2026,25-Feb-2026",
      "DC meter,7.14 %,0.00 %,0.00 %,50.00 %,0.00 %,0.00 %,0.00 %,0.00 %",
    ],
  },
  {
    report: ElectricalMachinesDailyReport,
    title: "Daily Report - Millbrook",
    things: "Crane",
    screen: [
      "Total Runhour: 02:00:00 Hrs | Total Runs: 1 | Total Energy Consumed: 40.00 kWh",
      "Date: 01 Mar 2026 | Runhour (HH:MM:SS): 02:00:00 | Number of Runs: 1 | Start Energy (kWh): 100.00 | Energy Consumed (kWh): 40.00 | Stop Energy (kWh): 140.00",
    ],
    file: [
      "Asset: Crane",
      "Summary",
      "Parameter,Value",
      "Total Runhour,02:00:00 Hrs",
      "Total Runs,1",
      "Total Energy Consumed,40.00 kWh",
      "Detailed Data",
      "Date,Runhour (HH:MM:SS),Number of Runs,Start Energy (kWh),Energy Consumed (kWh),Stop Energy (kWh)",
      "01 Mar 2026,02:00:00,1,100.00,40.00,140.00",
    ],
  },
  {
    report: FlowMeterDailyReport,
    schedule: "Flow Meter Daily Report",
    title: "Daily Report - Millbrook",
    things: "Flow meter",
    screen: [
      "Make - Halden",
      "Model - F2",
      "Serial No. - NA",
      "Total volume: 25.00 m³",
      "Date: 01 Mar 2026 | Start Totalizer Reading (m³): 30.00 | End Totalizer Reading (m³): 55.00 | Total Volume (m³): 25.00",
    ],
    file: [
      "Asset: Flow meter",
      "Make - Halden  |  Model - F2  |  Serial No. - NA",
      "Summary",
      "Parameter,Value",
      "Total volume,25.00 m³",
      "Detailed Data",
      "Date,Start Totalizer Reading (m³),End Totalizer Reading (m³),Total Volume  (m³)",
      "01 Mar 2026,30.00,55.00,25.00",
    ],
  },
  {
    report: ComplianceViolationReport,
    schedule: "Compliance Violation Report",
    title: "Violation Summary - Millbrook",
    things: "Station, Van, E-Car, Tanker, Tank, DC meter, Meter, Crane, Flow meter",
    screen: [
      "Station: Station | Total Warning: 1 | Total Exceedance: 1 | SO2 Warning: 1 | SO2 Exceedance: 1",
      "Date & time: 01 Mar 2026, 15:00 | Parameter Name: SO2 | Type: Warning | Parameter Value: 81.50 ppm | Threshold Value: 80.00 ppm",
      "Date & time: 01 Mar 2026, 15:00 | Parameter Name: SO2 | Type: Exceedance | Parameter Value: 120.00 ppm | Threshold Value: 80.00 ppm",
    ],
    file: [
      "Summary",
      "Station,Warning,Exceedance,SO2(Warning),SO2(Exceedance)",
      "Station,1,1,1,1",
      "Station",
      "Date & time,Parameter Name,Type,Parameter Value,Threshold Value",
      "01 Mar 2026, 15:00,SO2,Warning,81.50 ppm,80.00 ppm",
      "01 Mar 2026, 15:00,SO2,Exceedance,120.00 ppm,80.00 ppm",
    ],
  },
  {
    report: AlertSubscriptionThingsReport,
    schedule: "DG Alert Usage Report",
    title: "Alert Usage Report",
    things: "Station, Van, E-Car, Tanker, Tank, DC meter, Meter, Crane, Flow meter, Camera, Board",
    period: "From: Mar, 2025 to Mar, 2026",
    screen: [
      "Month: Mar 2025 | SMS Opening Balance: 100 | SMS Closing Balance: 20 | SMS Usage: 130",
      "Month: Mar 2026 | SMS Opening Balance: 100 | SMS Closing Balance: 20 | SMS Usage: 130",
    ],
    file: [
      "Station",
      "Summary",
      "SMS,",
      "Closing Balance,20",
      "Opening Balance,100",
      "New Subscription added,50",
      "SMS Usage,130",
      "Detailed Data",
      "Month,SMS Opening Balance,SMS Closing Balance,SMS Average daily Usage",
      "Mar, 2025,100,20,130",
      "Mar, 2026,100,20,130",
    ],
  },
  {
    report: AlertsSubscriptionCustomers,
    title: "Alert Usage Report",
    things: "Station, Van, E-Car, Tanker, Tank, DC meter, Meter, Crane, Flow meter, Camera, Board",
    period: "From: Mar, 2025 to Mar, 2026",
    screen: [
      "Thing: Station | Customer: Mills | SMS Opening Balance: 100 | SMS Consumption: 130 | SMS New Subscription Added: 50 | SMS Closing balance: 20",
    ],
    file: [
      "Thing,Customer,SMS Opening Balance,SMS Consumption,New Subscription Added,SMS Closing balance",
      "Station,Mills,100,130,50,20",
    ],
  },
])(
  "a report of $things has all its figures, on the screen and in its file: $title",
  async ({ report, period = "From: 01 Feb 2026, 00:00 to 03 Mar 2026, 23:59", file, ...shown }) => {
    const { days, lines, ...told } = await opened(report as never);
    expect(told).toEqual(shown);
    const figures = lines.filter((line) => !/^(Generated on|\* All the times)/.test(line));
    expect([days, ...figures]).toEqual([period, ...file]);
  },
);

/** In their files each thing has a part of its own. */
const thingByThing = [
  FleetDailyReports,
  TankerTruckVehicleDailyReports,
  FleetTripReports,
  TankerTruckTripReports,
  ElectricalMachinesTripReports,
  FuelTankDailyReports,
  FuelTankFillReport,
  TankerTruckFuelTankerDailyReports,
  TankerTruckFuelFilledDispenseReports,
  EnergyMeterDailyReport,
  ElectricalMachinesDailyReport,
  FlowMeterDailyReport,
];

test.each([
  ...thingByThing,
  FuelTankSnapShotReports,
  EnergyMeterAvailabilityReport,
  ComplianceViolationReport,
  AlertSubscriptionThingsReport,
  AlertsSubscriptionCustomers,
])("there is no $texts.fileTitle when the platform refuses any part of it", async (report) => {
  const requests = [
    getThingsParameterData,
    getMissionList,
    getEventsList,
    getCustomerInfo,
    getClientCustomersList,
    getThingsAlertUsage,
    getCustomersAlertUsage,
  ];
  expect(uniq(await refusedInTurn(requests, () => opened(report as never)))).toEqual(["Access denied"]);
});

test.each([FuelTankSnapShotReports, AlertSubscriptionThingsReport, AlertsSubscriptionCustomers])(
  "the $texts.fileTitle begins with all things, however many",
  (report) => {
    const many = Array.from({ length: 20 }, (_, id) => sampleThing(id, []));
    const definition = report as unknown as ReportDefinition;
    expect(firstSelection(definition, many, "Yesterday").ids).toHaveLength(20);
  },
);

test("where days without runs can be left out, those with one stay", async () => {
  const reports = [
    FleetDailyReports,
    TankerTruckVehicleDailyReports,
    TankerTruckFuelTankerDailyReports,
    TankerTruckFuelFilledDispenseReports,
  ];
  const files = await Promise.all(reports.map((report) => opened(report as never, true)));
  const days = files.map(({ lines }) => lines.flatMap((line) => /^\d\d \w+ 2026/.exec(line) ?? []));
  expect(days).toEqual(reports.map(() => ["01 Mar 2026"]));
});

test.each<[off: string, object, string]>([
  ["the level before a refill", { "Fuel before refill": false }, "Fuel Filled (L),Fuel after refill (L)"],
  ["what was filled", { fuel_filled: false }, "Fuel before refill (L),Fuel after refill (L)"],
  ["the level after it", { "Fuel after refill": false }, "Fuel before refill (L),Fuel Filled (L)"],
])(
  "who switches off %s keeps the other figures of a tank's fills, on the own clock",
  async (_, table, left) => {
    const reports = { fuel_tank_fill_report: { table } };
    const preferences = { time_format: "12_hr", reports } as ReportProps["user_preferences"];
    const { lines, screen } = await opened(FuelTankFillReport as never, false, [], preferences);
    expect(lines).toContain(`Date & time,${left}`);
    expect([screen.at(-1), lines.at(-1)]).toEqual([
      expect.stringMatching(/^Date & time: 01 Mar 2026, 04:00 PM/),
      expect.stringMatching(/^01 Mar 2026, 04:00 PM/),
    ]);
    const shown = screen
      .at(-1)!
      .split(" | ")
      .map((cell) => cell.replace(/: .*/, ""));
    expect(shown.join()).toBe(`Date & time,${left}`);
  },
);

test.each(thingByThing)(
  "in the file of a $texts.fileTitle, a thing between silent ones has its own figures",
  async (report) => {
    const ownLines = (lines: string[]) => {
      const own = lines.slice(lines.findIndex((line) => /^Asset: (?!Silent)/.test(line)));
      return takeWhile(own, (line) => line !== "Asset: Silent");
    };
    const alone = await opened(report as never);
    // Their own sizes must not count for the thing between them.
    const thing_details = { capacity: 50, number_of_chambers: 1, capacity_c1: 70, capacity_c2: 30 };
    const silent = { id: SILENT, name: "Silent", parameters: [], thing_details };
    const { lines } = await opened(report as never, false, [silent]);
    expect(lines).toContain("Asset: Silent");
    expect(ownLines(lines)).toEqual(ownLines(alone.lines));
  },
);
