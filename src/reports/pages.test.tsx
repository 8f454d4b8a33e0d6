import type { ComponentType } from "react";
import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { memoize } from "es-toolkit";
import { readSheet } from "read-excel-file/universal";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { choose, isDialogOpen, press, textsOf } from "@/kit/fake-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";
import type { ReportProps } from "./framework/definition";
import type { ReportJob } from "./framework/job";
import { sampleRow, sampleRun, sampleThing } from "./framework/samples";
import { AlertSubscriptionThingsReport } from "./assets/alert-usage/AlertSubscriptionThingsReport";
import { AlertsSubscriptionCustomers } from "./assets/alert-usage/AlertsSubscriptionCustomers";
import { EnergyMeterAvailabilityReport } from "./assets/meters/EnergyMeterAvailabilityReport";
import { FuelTankDailyReports } from "./assets/tanks/FuelTankDailyReports";
import { FuelTankSnapShotReports } from "./assets/tanks/FuelTankSnapShotReports";
import { FleetTripReports } from "./assets/trips/FleetTripReports";
import { FleetDailyReports } from "./assets/vehicles/FleetDailyReports";
import { ComplianceViolationReport } from "./assets/violations/ComplianceViolationReport";
import { CompDailyReports } from "./generator/CompDailyReports";
import { CompDgRunReports } from "./generator/CompDgRunReports";
import { DailyReports } from "./generator/DailyReports";
import { FaultReports } from "./generator/FaultReports";
import { LifetimeReports } from "./generator/LifetimeReports";
import { SummaryReports } from "./generator/SummaryReports";
import { DataAvailabilityReport } from "./partner/availability/DataAvailabilityReport";
import { ElectricalMachinesDailyReport } from "./assets/meters/ElectricalMachinesDailyReport";
import { EnergyMeterDailyReport } from "./assets/meters/EnergyMeterDailyReport";
import { FlowMeterDailyReport } from "./assets/meters/FlowMeterDailyReport";
import { FuelTankFillReport } from "./assets/tanks/FuelTankFillReport";
import { TankerTruckFuelFilledDispenseReports } from "./assets/tanks/TankerTruckFuelFilledDispenseReports";
import { TankerTruckFuelTankerDailyReports } from "./assets/tanks/TankerTruckFuelTankerDailyReports";
import { ElectricalMachinesTripReports } from "./assets/trips/ElectricalMachinesTripReports";
import { TankerTruckTripReports } from "./assets/trips/TankerTruckTripReports";
import { TankerTruckVehicleDailyReports } from "./assets/vehicles/TankerTruckVehicleDailyReports";
import { CriticalReports } from "./generator/CriticalReports";
import { DgRunReports } from "./generator/DgRunReports";
import { FuelFillDrainReport } from "./generator/FuelFillDrainReport";
import { ParameterReports } from "./generator/ParameterReports";
import { YesterdayDailyFaultReport } from "./generator/YesterdayDailyFaultReport";
import { DgStatusReport } from "./partner/DgStatusReport";
import { FuelDeliveryReport } from "./partner/FuelDeliveryReport";
import { MachineInforeport } from "./partner/MachineInforeport";

// A worker's job is done here.
const jobs = vi.hoisted(() => [] as unknown[]);
vi.mock("@/data/backyard/answer-with", () => ({ answerWith: (job: unknown) => jobs.push(job) }));
vi.mock("@/data/backyard/Backyard", () => {
  const jobOf = memoize(async (path: string) => {
    await import(/* @vite-ignore */ path);
    return jobs.at(-1) as ReportJob;
  });
  return {
    Backyard: class {
      readonly answer: Promise<unknown>;
      constructor({ url }: { url: URL }, input: never) {
        this.answer = jobOf(url.pathname).then((job) => job(input));
      }
      terminate() {}
    },
  };
});
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Daily Report.csv"),
}));

vi.mock("@/kit/files/save-report-file-on-device", () => ({
  saveReportFileOnDevice: vi.fn(async (_file: Blob, name: string) => name),
}));

beforeEach(() => {
  vi.clearAllMocks();
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T14:05") * 1000, toFake: ["Date"] });
  vi.stubGlobal("innerWidth", 1440);
  vi.stubGlobal(
    "Worker",
    class {
      constructor(readonly url: URL) {}
    },
  );
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** When the files are made. */
const stamp = " - 03 Mar 2026, 14:05";

function open(Report: ComponentType<ReportProps>, search: string, changes: Partial<ReportProps> = {}) {
  const location = { pathname: "/reports", search };
  const history = { location, replace() {}, returnTo: vi.fn<(path: string) => void>() };
  const ids = { client_id: 5, application_id: 16, client_name: "Millbrook" };
  const page = { ...ids, user_preferences: {}, location, history, ...changes };
  render(<Report {...(page as unknown as ReportProps)} />, { wrapper: MemoryRouter });
  return history;
}

const period = () => screen.getByText(/^from/).textContent;

/** Each with its cells. */
const rows = () =>
  [...document.querySelectorAll("tr.ant-table-row")].map((row) => textsOf("td", row).join(" | "));

test("a file has all chosen vehicles and the days that the screen shows, each vehicle with figures of its own", async () => {
  const things = ["Van", "Lorry", "Bus"].map((name, place) =>
    sampleThing(place + 1, ["fuel_consumption"], { name, category: 67 }),
  );
  // Each drives ten times its number, and is towed on the next day.
  const data = things.flatMap(({ id }) => [
    sampleRow(id, "2026-03-01", { distance_travelled: 10 * id, calculated_runhour: 3600 }),
    sampleRow(id, "2026-03-02", { distance_travelled: 1, calculated_runhour: 0 }),
  ]);
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things }, "things/data": { data } }).fetch);
  open(FleetDailyReports, "?things=[3,1]&period=Last_7_days");
  await screen.findByText("02 Mar 2026");
  await press(/Only Show Dates With Run hour/);
  await vi.waitFor(() => expect(rows()).toEqual([expect.stringMatching(/^01 Mar 2026 \| 30.00 /)]));
  await press("Download");
  fireEvent.click(await screen.findByText("CSV"));
  fireEvent.click(screen.getAllByText("Download").at(-1)!);
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const [description, format] = vi.mocked(writeReport).mock.lastCall!;
  const lines = (await csvLinesOf(description)).flatMap(
    (line) => /^((From|Asset|Total Dist).*|\d\d \w+ \d+,[\d.]+)/.exec(line)?.[0] ?? [],
  );
  expect([format, ...lines]).toEqual([
    "csv",
    "From: 25 Feb 2026, 00:00 to 03 Mar 2026, 23:59",
    ...["Asset: Van", "Total Distance,10.00 Km", "01 Mar 2026,10.00"],
    ...["Asset: Bus", "Total Distance,30.00 Km", "01 Mar 2026,30.00"],
  ]);
});

test("each trip leads to its details, from where the report is found again as it was", async () => {
  const things = [1, 2].map((id) => sampleThing(id, [], { category: 67 }));
  const trip = sampleRun(2, "2026-03-01T08:00", "2026-03-01T10:00", { distance_travelled: 60 });
  const answers = { "things/list": { things }, "missions/list": { Missions: [trip] } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  open(FleetTripReports, "?things=[2]&period=Last_7_days");
  const link = await screen.findByLabelText<HTMLAnchorElement>("Details");
  const [start, end] = ["08:00", "10:00"].map((clock) => readIsoTime(`2026-03-01T${clock}`));
  expect(link.getAttribute("href")).toBe(
    `/dg-monitoring/reports/fleet/trip-reports/details?trip=1&trip_id=${trip.Id}&thing_id=2&start_time=${start}&end_time=${end}&things=[2]&period=Last_7_days`,
  );
});

test("a generator that didn't run has no runs, and the next one has its own", async () => {
  const things = [1, 2].map((id) =>
    sampleThing(id, ["calculated_energy"], { thing_details: { capacity: "200" } }),
  );
  const run = sampleRun(2, "2026-03-01T08:00", "2026-03-01T10:00", {
    calculated_runhour: 7200,
    fuel: { initial: 50, snapshot: 40 },
    fuel_consumption: 20,
    calculated_energy: 80,
  });
  vi.stubGlobal(
    "fetch",
    fakeAnswers({ "things/list": { things }, "missions/list": { Missions: [run] } }).fetch,
  );
  open(DgRunReports, "");
  await screen.findByText("No Trip Data Found");
  expect(rows()).toEqual([]);
  await press("Thing 2");
  await vi.waitFor(() =>
    expect(rows()).toEqual([
      "01 Mar 2026 | DG Run-1 | 08:00 | 10:00 | 02 : 00 : 00 | 100.00 | 20.00 | 80.00 | 10.00 | 80.00 | 0.25 | 4.00",
    ]),
  );
  expect(screen.queryByText("No Trip Data Found")).toBeNull();
});

test("the tanks of a snapshot can be sorted by what they hold, and are told for any other minute", async () => {
  const levels = { North: 50, South: 25, West: 80 };
  const things = Object.keys(levels).map((name, place) =>
    sampleThing(place + 1, [], { name, category: 71, thing_details: { capacity: [200, 300, 100][place] } }),
  );
  const data = Object.values(levels).map((fuel, place) => ({
    thing_id: place + 1,
    time: readIsoTime("2026-03-03T14:04:30"),
    parameter_values: { fuel },
  }));
  const platform = fakeAnswers({ "things/list": { things }, "things/data": { data } });
  vi.stubGlobal("fetch", platform.fetch);
  open(FuelTankSnapShotReports, "");
  await screen.findByText("North");
  const [north, south, west] = ["North | 100.00", "South | 75.00", "West | 80.00"];
  expect(rows()).toEqual([north, south, west]);
  fireEvent.click(screen.getAllByText("Fuel Level (L)")[0]!);
  expect(rows()).toEqual([south, west, north]);
  // At first for the last full minute: in the one that runs, many have yet to report.
  const lastMinute = ["14:04:00", "14:04:59"].map((clock) => readIsoTime(`2026-03-03T${clock}`));
  expect(platform.taken().map(([, body]) => body)).toMatchObject([
    { from_time: lastMinute[0], upto_time: lastMinute[1] },
  ]);

  fireEvent.mouseDown(screen.getByLabelText("Date and time"));
  fireEvent.click(screen.getByLabelText("Date and time"));
  fireEvent.click(await screen.findByTitle("2026-03-01"));
  await press("OK");
  const [from_time, upto_time] = ["14:04:00", "14:04:59"].map((clock) => readIsoTime(`2026-03-01T${clock}`));
  expect(platform.taken().map(([, body]) => body)).toMatchObject([
    { data_type: "raw", from_time, upto_time },
  ]);
});

test("violations are counted for all stations, each station's tab lists its own, and other days begin with the counts", async () => {
  const things = ["North", "South", "West"].map((name, place) =>
    sampleThing(place + 1, [], { name, category: 22, parameters: [{ key: "so2", name: "SO2" }] }),
  );
  const events = [1, 2].map((id) => ({
    entity_id: id,
    generated_at: readIsoTime(`2026-03-0${id}T15:00`),
    tags: ["so2", "Danger"],
    details: {
      param_value: 80 + id,
      rule: { rule_data: { param_view_name: "SO2", param_view_unit: "ppm", param_threshold: 80 } },
    },
  }));
  // Each thing is asked for alone.
  vi.stubGlobal("fetch", (address: string, request: RequestInit) => {
    const own = events.filter(({ entity_id }) => address.includes(`entity_id=${entity_id}`));
    return fakeAnswers({ "things/list": { things }, "events/list": { events: own } }).fetch(address, request);
  });
  open(ComplianceViolationReport, "");
  await screen.findAllByText("South");
  const counts = ["North | 0 | 1 | 0 | 1", "South | 0 | 1 | 0 | 1", "West | 0 | 0 | 0 | 0"];
  expect(rows()).toEqual(counts);
  fireEvent.click(screen.getAllByText("South")[0]!);
  expect(rows()).toEqual(["02 Mar 2026, 15:00 | SO2 | Exceedance | 82.00 ppm | 80.00 ppm"]);
  fireEvent.click(screen.getAllByText("West")[0]!);
  expect(rows()).toEqual([]);
  await choose("Date range", "Last 7 days");
  await vi.waitFor(() => expect(rows()).toEqual(counts));
  // Violations can be looked up for five years.
  await choose("Date range", "Custom");
  for (let year = 0; year < 4; year++)
    fireEvent.click(document.querySelector(".ant-picker-header-super-prev-btn")!);
  expect(screen.getByTitle("2022-02-10").className).not.toContain("disabled");
});

test("the days of a tank are turned over page by page, and another tank has days of its own", async () => {
  const things = ["North", "South"].map((name, place) =>
    sampleThing(place + 1, [], { name, category: 71, thing_details: { capacity: "200" } }),
  );
  const data = things.flatMap(({ id }) =>
    ["2026-02-01", "2026-03-02"].map((day, place) =>
      sampleRow(id, day, {
        fuel: { initial: 10 * id + place, snapshot: 5 },
        fuel_consumption: 7,
        fuel_filled: id,
      }),
    ),
  );
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things }, "things/data": { data } }).fetch);
  open(FuelTankDailyReports, "");
  await screen.findByText("02 Mar 2026");
  const newest = (figures: string) => ["03 Mar 2026 | - | - | - | -", `02 Mar 2026 | ${figures}`];
  expect([rows().length, ...rows().slice(0, 2)]).toEqual([20, ...newest("22.00 | 7.00 | 10.00 | 1.00")]);
  await press("2");
  expect([rows().length, rows().at(-1)]).toEqual([11, "01 Feb 2026 | 20.00 | 7.00 | 10.00 | 1.00"]);
  await press("South");
  await vi.waitFor(() => expect(rows().slice(0, 2)).toEqual(newest("42.00 | 7.00 | 10.00 | 2.00")));
});

test("each meter has a row with its availability on every day", async () => {
  const things = [1, 2].map((id) => sampleThing(id, [], { category: 77 }));
  const data = things.map(({ id }) => sampleRow(id, "2026-03-01", { calculated_avl: 21_600 * id }));
  // A quarter of what has passed of today.
  data.push(sampleRow(2, "2026-03-03", { calculated_avl: 12_675 }));
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things }, "things/data": { data } }).fetch);
  open(EnergyMeterAvailabilityReport, "");
  await screen.findByText("Thing 2");
  const before = "0.00% | 0.00% | 0.00% | 0.00%";
  expect(rows()).toEqual([
    `Thing 1 | 3.57 % | 0.00% | 0.00% | 25.00 % | ${before}`,
    `Thing 2 | 10.71 % | 25.00 % | 0.00% | 50.00 % | ${before}`,
  ]);
  // One has been added since.
  things.push({ ...things[0]!, id: 3, name: "Thing 3" });
  data.push(sampleRow(3, "2026-03-01", { calculated_avl: 64_800 }));
  await choose("Date range", "This Week");
  await vi.waitFor(() =>
    expect(rows()).toEqual([
      "Thing 1 | 8.33 % | 0.00% | 0.00% | 25.00 %",
      "Thing 2 | 25.00 % | 25.00 % | 0.00% | 50.00 %",
      "Thing 3 | 25.00 % | 0.00% | 0.00% | 75.00 %",
    ]),
  );
});

test("a partner's machines are listed, and each has a card with what is known of it", async () => {
  const things = [
    sampleThing(1, [], { name: "Khed DG", thing_details: { make: "2", model: "H1", kva: "125" } }),
    sampleThing(2, [], { name: "Wai DG", thing_details: { make: "1", model: "H2", kva: "62" } }),
  ];
  const field = (name: string, label: string) => ({ props: { name, label } });
  const makes = ["Halden", "Corvid"].map((child, place) => ({ props: { value: place + 1 }, child }));
  const make = { ...field("make", "Make"), child: { select: { child: { ...makes } } } };
  const details = { v2: { Form: { child: { make, kva: field("kva", "KVA") } } } };
  const answers = {
    "/vendors/5/applications/16/things/list": { things },
    "thing-categories/18/details": { thing_category_details: details },
    "/applications/16/thing-categories/list": { things_categories: [{ id: 18, name: "DG Set" }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  open(MachineInforeport, "");
  await screen.findAllByText("Khed DG");
  expect(rows()).toEqual(["1 | Khed DG | DG Set | Corvid | H1", "2 | Wai DG | DG Set | Halden | H2"]);
  // Their share of each make.
  expect(document.querySelectorAll(".report-chart")).toHaveLength(1);
  expect(textsOf(".of-facts")).toEqual([
    "Khed DGThing TypeDG SetIoT EnabledNOMakeCorvidKVA125",
    "Wai DGThing TypeDG SetIoT EnabledNOMakeHaldenKVA62",
  ]);
});

test("who pays for messages reads of each thing what is left, and the use of its months", async () => {
  const things = [sampleThing(1, [], { name: "Khed DG" }), sampleThing(2, [], { name: "Wai DG" })];
  const sms = { opening_balance: 100, subscription: 50, consumption: 130, closing_balance: 20 };
  const whatsapp = { opening_balance: 9, subscription: 0, consumption: 2, closing_balance: 7 };
  const months = [{ time: readIsoTime("2026-02-01"), sms, whatsapp }];
  const usage = { thing_id: 1, kpi: { sms, whatsapp }, data: months };
  const answers = {
    "/clients/5/applications/16/things/list": { things },
    "/customers/5/details": {
      application_details: [{ application_id: 16, alert_delivery_media: ["sms", "whatsapp"] }],
    },
    "/clients/5/usage/things": { things: [usage] },
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  open(AlertSubscriptionThingsReport, "");
  await screen.findAllByText("Khed DG");
  expect(rows()).toEqual([
    "Closing Balance | 20",
    "Opening Balance | 100",
    "New Subscription added | 50",
    "SMS Usage | 130",
    "Closing Balance | 7",
    "Opening Balance | 9",
    "New Subscription added | 0",
    "Whatsapp Usage | 2",
    "Feb 2026 | 100 | 20 | 130 | 9 | 7 | 2",
  ]);
  fireEvent.click(screen.getByText("Wai DG"));
  // Nothing is known of its messages.
  expect(rows()).toEqual([]);

  const shownMonths = () =>
    [...document.querySelectorAll<HTMLInputElement>(".report-header input")].map(({ value }) => value);
  expect(shownMonths()).toEqual(["March-2025", "March-2026"]);
  vi.setSystemTime(readIsoTime("2026-04-01T00:05") * 1000);
  document.dispatchEvent(new Event("visibilitychange"));
  await vi.waitFor(() => expect(shownMonths()).toEqual(["April-2025", "April-2026"]));
  // The open thing stays so.
  await vi.waitFor(() => expect(textsOf(".ant-tabs-tab-active")).toEqual(["Wai DG"]));
});

test("a partner reads what each customer's things have sent, and goes back to the reports of all customers", async () => {
  const sms = { opening_balance: 100, subscription: 50, consumption: 130, closing_balance: 20 };
  const answers = {
    "/vendors/5/applications/17/things/list": { things: [sampleThing(1, [], { name: "Khed DG" })] },
    "/customers/5/details": { application_details: [{ application_id: 17, alert_delivery_media: ["sms"] }] },
    "/customers/list": { customers: [{ id: 7, name: "Mills" }] },
    "/clients/5/usage/customers": { things: [{ thing_id: 1, customer_id: 7, sms }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  const { returnTo } = open(AlertsSubscriptionCustomers, "", { application_id: 17, dg_in_iot_mode: true });
  await screen.findByText("Khed DG");
  expect(rows()).toEqual(["Khed DG | Mills | 100 | 130 | 50 | 20"]);
  await press("Download");
  fireEvent.click(await screen.findByText("CSV"));
  fireEvent.click(screen.getAllByText("Download").at(-1)!);
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const lines = await csvLinesOf(vi.mocked(writeReport).mock.lastCall![0]);
  expect(lines.at(-1)).toBe("Khed DG,Mills,100,130,50,20");
  await press("Back");
  expect(returnTo.mock.calls).toEqual([["/iot-platform/dg-monitoring/oem-reports"]]);
});

test("the spreadsheet of data availability is of what its filters leave, like the screen", async () => {
  const platform = fakeAnswers({
    "things/list": { things: [1, 2].map((id) => sampleThing(id, [], { vendor_id: 10 * id })) },
    "customers/list": { customers: [10, 20].map((id) => ({ id, name: `Partner ${id}`, is_vendor: 1 })) },
    // As if its filters left more than one page.
    "page_no=2&results_per_page=500&category_id=18&vendor_id=10&client_id=7": {
      things: [{ thing_id: 1 }],
      total: 2,
    },
    "data-availability/list": { things: [{ thing_id: 2, overall: 92 }], total: 2 },
  });
  const fetch = vi.fn(platform.fetch);
  vi.stubGlobal("fetch", fetch);
  const [from_time, upto_time] = [readIsoTime("2026-02-01"), readIsoTime("2026-02-01T23:59:59")];
  const search = `?filter=category:18,vendor_id:10,client_id:7,thing_id:2,date_range:${from_time}-${upto_time}`;
  const { returnTo } = open(DataAvailabilityReport, search, { application_id: 12 });
  await screen.findByText("Thing 2");
  await press("Back");
  expect(returnTo.mock.calls).toEqual([["/kelvra-x/reports"]]);
  // The platform's staff narrow it to a partner, too.
  fireEvent.mouseDown(screen.getByLabelText(/Vendor/));
  await screen.findByTitle("Partner 20");
  await press("Download");
  await vi.waitFor(() => expect(saveReportFileOnDevice).toHaveBeenCalledOnce());
  const active = "/vendors/5/applications/12/things/list?lite=true&without_device=false&status=active";
  expect(fetch.mock.calls.filter(([address]) => address.endsWith(active))).toHaveLength(1);
  const asked = fetch.mock.calls.flatMap(([address]) => /page_no=.*/.exec(address) ?? []);
  const pages = [
    "page_no=1&results_per_page=25",
    "page_no=1&results_per_page=500",
    "page_no=2&results_per_page=500",
  ];
  expect(asked).toEqual(pages.map((page) => `${page}&category_id=18&vendor_id=10&client_id=7`));
  const body = { thing_ids: [2], from_time, upto_time };
  expect(platform.taken().map((sent) => sent[1])).toEqual([body, body, body]);
  const [file, name] = vi.mocked(saveReportFileOnDevice).mock.lastCall!;
  const lines = await readSheet(file);
  expect([name, ...lines.map((line) => [line[0], ...line.slice(-2)])]).toEqual([
    "Data Availability Report-03 Mar 2026, 14:05:00.xlsx",
    ["Asset Name", "Overall", "01-Feb-2026"],
    ["Thing 2", 92, "-"],
    ["Thing 1", "-", "-"],
  ]);

  // A program names the same filters in words of its own.
  cleanup();
  fetch.mockClear();
  const named = { thing_category: "18", partner_id: "10", customer_id: "7", things: [2] };
  const wanted = { ...named, from_time, upto_time, type: "xlsx" };
  vi.stubGlobal("getInputDataSet", () => wanted);
  open(DataAvailabilityReport, "?download=true", { application_id: 12 });
  await screen.findByText("Data Availability Report.xlsx");
  expect(platform.taken().map((sent) => sent[1])).toEqual([body, body]);
  expect(String(fetch.mock.lastCall![0])).toMatch(
    /page_no=2&results_per_page=500&category_id=18&vendor_id=10&client_id=7$/,
  );
  expect(await readSheet(vi.mocked(saveReportFileOnDevice).mock.lastCall![0])).toEqual(lines);
  cleanup();
  vi.stubGlobal("getInputDataSet", () => ({ ...wanted, name: "Mills in February" }));
  open(DataAvailabilityReport, "?download=true", { application_id: 12 });
  await screen.findByText("Mills in February.xlsx");
});

const lastThirtyDays = "from 01 Feb 2026, 00:00 to 03 Mar 2026, 23:59";
test.each<[string, ComponentType<ReportProps>, string, string[], string[]]>([
  [
    "days of generators",
    DailyReports,
    "Last 30 Days",
    ["Schedule", "Columns", "Customize", "Download"],
    ["PDF", "CSV", "XLSX"],
  ],
  ["status of generators", DgStatusReport, "", ["Columns", "Download"], ["CSV", "XLSX"]],
  ["faults", FaultReports, lastThirtyDays, ["Schedule", "Customize", "PDF"], ["pdf"]],
  ["days of compressors", CompDailyReports, lastThirtyDays, ["Customize", "PDF"], ["pdf"]],
  ["runs of compressors", CompDgRunReports, lastThirtyDays, ["Customize", "PDF"], ["pdf"]],
])(
  "the report on %s begins with its days, and can be mailed, changed and written as it is meant to",
  async (_, Report, period, buttons, formats) => {
    // Of compressors all are shown, however many.
    const categories = [18, ...Array.from({ length: 7 }, () => 73)];
    const things = categories.map((category, place) => sampleThing(place + 1, [], { category }));
    vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things } }).fetch);
    open(Report, "", { isScheduledReport: true });
    const download = buttons.at(-1)!;
    await screen.findByLabelText(download);
    const shown = [...document.querySelectorAll(".report-header button")];
    expect(shown.map((one) => one.getAttribute("aria-label"))).toEqual(["Back", ...buttons]);
    expect(textsOf(".report-header-period")).toEqual([period]);
    await press(download);
    // In a single format it is written without a question.
    await vi.waitFor(() => {
      const written = vi.mocked(writeReport).mock.calls.map((call) => call[1]);
      expect([...textsOf(".download-formats label"), ...written]).toEqual(formats);
    });
  },
);

test("a report's columns are switched on its page, and what is off isn't there", async () => {
  const things = [sampleThing(1, [], { category: 18, status: "online" })];
  vi.stubGlobal("fetch", fakeAnswers({ "/vendors/5/applications/16/things/list": { things } }).fetch);
  const table = { device_name: false, engine_sr_no: false, kva: false, model: false, territory: false };
  const reports = { dg_status_report: { table } };
  open(DgStatusReport, "", { user_preferences: { reports } as ReportProps["user_preferences"] });
  await screen.findByText("Thing 1");
  expect(rows()).toEqual(["Thing 1 |  | online | 00 : 00 | - |  | No Fault | "]);
  await press("Columns");
  expect(textsOf(".report-chooser .ant-checkbox-wrapper-checked")).toEqual([
    "Thing name",
    "Customer name",
    "Connectivity status",
    "Lifetime runhour",
    "Last data received",
    "DG state",
    "Fault status",
    "Fault names",
  ]);
  await press("Cancel");
  expect(isDialogOpen()).toBe(false);
});

test.each([
  ["faults", "as they were chosen", FaultReports, 18, ["Thing 3", "Thing 1"]],
  ["critical trends", "as they were chosen", CriticalReports, 18, ["Thing 3", "Thing 1"]],
  ["runs of compressors", "as they were chosen", CompDgRunReports, 73, ["Thing 3", "Thing 1"]],
  ["days of compressors", "by their numbers", CompDailyReports, 73, ["Thing 1", "Thing 3"]],
])("tabs and file of the report on %s have the machines %s", async (...row) => {
  const [, , Report, category, names] = row;
  const things = [1, 2, 3].map((id) => sampleThing(id, [], { category }));
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things } }).fetch);
  open(Report, "?things=[3]&period=Yesterday");
  await screen.findByText("Thing 3");
  await press("Customize");
  await choose(/^Select (Thing|Device)/, "Thing 1");
  await press(/^(Apply|Submit)$/);
  await vi.waitFor(() => expect(textsOf("[role=tab]")).toEqual(names));
  await press("PDF");
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const lines = await csvLinesOf(vi.mocked(writeReport).mock.lastCall![0]);
  expect(lines.filter((line) => line.startsWith("Thing "))).toEqual(names);
});

test.each([
  ["days", CompDailyReports],
  ["runs", CompDgRunReports],
])("the %s of compressors can be looked up however long ago they were", async (_, Report) => {
  const things = [sampleThing(1, [], { category: 73 })];
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things } }).fetch);
  const [from, upto] = [readIsoTime("2023-02-01"), readIsoTime("2023-02-02T23:59:59")];
  open(Report, `?things=all&from_time=${from}&upto_time=${upto}`);
  await screen.findByText("Thing 1");
  expect(period()).toBe("from 01 Feb 2023, 00:00 to 02 Feb 2023, 23:59");
});

test("a compressor's card leads to its faults, on the user's clock, and other days ask for those of that time", async () => {
  const things = [18, 73].map((category, place) => sampleThing(place + 1, [], { category }));
  const fetch = vi.fn(fakeAnswers({ "things/list": { things } }).fetch);
  vi.stubGlobal("fetch", fetch);
  const user_preferences = { time_format: "12_hr" } as ReportProps["user_preferences"];
  open(FaultReports, "?thing_id=2", { user_preferences });
  await screen.findByText("Thing 2");
  expect(period()).toBe("from 01 Feb 2026, 12:00 AM to 03 Mar 2026, 11:59 PM");
  expect([screen.queryByText("Thing 1"), screen.queryByLabelText("PDF")]).toEqual([null, expect.anything()]);
  await press("Customize");
  await choose("Date range", "Yesterday");
  await press("Apply");
  expect(period()).toBe("from 02 Mar 2026, 12:00 AM to 02 Mar 2026, 11:59 PM");
  await vi.waitFor(() => {
    const [path, query] = fetch.mock.lastCall![0].split("?");
    expect(path).toMatch(/faults\/list$/);
    expect(Object.fromEntries(new URLSearchParams(query))).toMatchObject({
      from_time: String(readIsoTime("2026-03-02")),
      upto_time: String(readIsoTime("2026-03-02T23:59:59")),
      thing_id: "2",
    });
  });
});

test("the lives of all generators until now can be narrowed to those of a make, and it says so", async () => {
  const answerAfter = (hours: number) => {
    const things = ["2", "1"].map((make, place) =>
      sampleThing(place + 1, [], {
        thing_details: { make, kva: ["125", "62"][place] },
        parameters: [{ key: "rnhr", name: "", value: 100 * (place + 1) + hours }],
      }),
    );
    const makes = ["Corvid", "Halden"].map((name, place) => ({ name, value: String(place + 1) }));
    const details = { sections: [{ form_items: [{ name: "make", data: makes }] }] };
    const answers = {
      "things/list": { things },
      "/clients/5/applications/16/thing-categories/18/details": { thing_category_details: details },
    };
    vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  };
  answerAfter(0);
  open(LifetimeReports, "");
  await screen.findByText("Thing 1");
  answerAfter(3);
  await press("Customize");
  await choose("KVA", "125");
  await choose("Make", "Corvid");
  // It has none of that rating.
  fireEvent.mouseDown(screen.getByLabelText("KVA"));
  expect(screen.queryByTitle("125")).toBeNull();
  await press("Apply");
  await screen.findByText("Make - Corvid");
  expect([textsOf(".report-summary dd")[0], ...rows()]).toEqual([
    "203:00:00 hrs",
    "Thing 2 | 203:00:00 | 0.00 | 0.00",
  ]);
});

test("for other days the figures are those of all generators again, whatever make was chosen before", async () => {
  const things = ["Corvid", "Halden"].map((make, place) =>
    sampleThing(place + 1, [], { thing_details: { make } }),
  );
  const platform = fakeAnswers({ "things/list": { things } });
  vi.stubGlobal("fetch", platform.fetch);
  open(ParameterReports, "");
  await screen.findByText("Thing 1");
  const names = () => textsOf("tr.ant-table-row td:first-child");
  await press("Customize");
  await choose("Make", "Halden");
  await press("Apply");
  await screen.findByText("Make - Halden");
  expect(names()).toEqual(["Thing 2"]);
  // The header's, as the other one stands in the panel that is closing.
  fireEvent.mouseDown(screen.getAllByLabelText("Date range")[0]!);
  platform.taken();
  fireEvent.click(await screen.findByTitle("Last 7 days"));
  await vi.waitFor(() => expect(names()).toEqual(["Thing 1", "Thing 2"]));
  expect(screen.queryByText("Make - Halden")).toBeNull();
  // Today and the seven days before it. The platform's days may begin half a day before the user's.
  const from_time = readIsoTime("2026-02-23T12:00");
  expect(platform.taken().map(([, body]) => body)).toMatchObject([{ things: [1, 2], from_time }]);
});

test("a program that wants a file gets the things, days and figures, or the customer's summary, that it has named", async () => {
  const things = [1, 2].map((id) => sampleThing(id, []));
  const platform = fakeAnswers({ "things/list": { things } });
  vi.stubGlobal("fetch", platform.fetch);
  const write = async (Report: ComponentType<ReportProps>, wanted: object) => {
    vi.stubGlobal("getInputDataSet", () => wanted);
    open(Report, "?download=true");
    await screen.findByText("Your report is saved as");
    cleanup();
  };
  const [from_time, upto_time] = [readIsoTime("2026-02-01"), readIsoTime("2026-02-02T23:59:59")];
  await write(DailyReports, { things: [2], from_time, upto_time, type: "csv", name: "Plant 7" });
  const [daily, format] = vi.mocked(writeReport).mock.lastCall!;
  const lines = await csvLinesOf(daily);
  expect([daily.file_name, format, ...lines.filter((line) => /^(From|Asset)/.test(line))]).toEqual([
    "Plant 7",
    "csv",
    "From: 01 Feb 2026, 00:00 to 02 Feb 2026, 23:59",
    "Asset: Thing 2",
  ]);
  // It waits for a file also where its thing is gone.
  await write(DailyReports, { things: [9], from_time, upto_time, type: "csv" });
  const none = await csvLinesOf(vi.mocked(writeReport).mock.lastCall![0]);
  expect(none.filter((line) => line.startsWith("Asset"))).toEqual([]);
  const violations = { violation_type: ["Exceedance"], parameters: [{ label: "SO2", value: "so2" }] };
  await write(ComplianceViolationReport, { things: [1], from_time, upto_time, type: "csv", ...violations });
  const counts = await csvLinesOf(vi.mocked(writeReport).mock.lastCall![0]);
  expect(counts.slice(5, 7)).toEqual(["Station,Exceedance,SO2(Exceedance)", "Thing 1,0,0"]);
  platform.taken();
  await write(SummaryReports, { client_id: 8, application_id: 17 });
  const ofCustomer = "/clients/8/applications/17/things/data";
  expect(platform.taken().map(([path]) => path)).toEqual([ofCustomer, ofCustomer]);
});

const refusal = { status: "403", message: "Access denied" };

test("who may not see the territories still has the status of the generators, and reads what is missing", async () => {
  const things = [sampleThing(1, [], { category: 18, customer_id: 7, status: "online" })];
  const answers = {
    "/vendors/5/applications/16/things/list": { things },
    "/customers/list": { customers: [{ id: 7, name: "Mills", territory_id: 3 }] },
    "/territories/list": refusal,
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  open(DgStatusReport, "");
  await screen.findByText("The territories could not be loaded.");
  expect(rows()).toEqual(["Thing 1 |  |  |  |  |  | Mills | online | 00 : 00 | - |  | No Fault | "]);
});

test("a partner without generators reads that there are 0 of them", async () => {
  vi.stubGlobal("fetch", fakeAnswers({ "/vendors/5/applications/16/things/list": { things: [] } }).fetch);
  open(DgStatusReport, "");
  await screen.findByText("Total Things");
  expect([textsOf("dd"), rows(), screen.queryByText("No Thing Found")]).toEqual([["0", "0", "0"], [], null]);
});

test.each<[string, ComponentType<ReportProps>, string]>([
  ["status of generators without their customers", DgStatusReport, "customers/list"],
  ["data availability without things", DataAvailabilityReport, "clients/5/applications/16/things/list"],
  ["summary of fuel deliveries without work orders", FuelDeliveryReport, "services/list"],
])("there is no %s, and it is said why", async (_, Report, refused) => {
  const things = [sampleThing(1, [], { category: 18 })];
  const answers = { [refused]: refusal, "/vendors/5/applications/16/things/list": { things } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  open(Report, "");
  await screen.findByText("Access denied");
  expect([rows(), textsOf("dd")]).toEqual([[], []]);
});

test.each<
  [string, ComponentType<ReportProps>, number, file: string, scheduled?: string, canHideIdleDays?: boolean]
>([
  ["days of generators", DailyReports, 18, "Daily Report", "DG Daily Report"],
  ["runs of generators", DgRunReports, 18, "Run Report", "DG Run Report"],
  ["faults of generators", FaultReports, 18, `Fault Parameter Report${stamp}`, "DG Fault Report"],
  ["fuel of generators", FuelFillDrainReport, 18, "Fuel Fill & Drain Report", "DG Fuel Fill Drain Report"],
  [
    "trends of generators",
    CriticalReports,
    18,
    `Critical Trends Template Report${stamp}`,
    "DG Critical Trends Report",
  ],
  ["figures of generators", ParameterReports, 18, "Parameters report", "Summary Parameter report"],
  ["lives of generators", LifetimeReports, 18, "Lifetime report", "Summary Lifetime report"],
  ["days of compressors", CompDailyReports, 73, `Daily Report${stamp}`],
  ["runs of compressors", CompDgRunReports, 73, `Run Report${stamp}`],
  ["days of cars", FleetDailyReports, 67, "Daily Report", "Car Daily Report", true],
  ["trips of cars", FleetTripReports, 67, "Trip Report", "Car Trip Report"],
  [
    "days of tankers",
    TankerTruckVehicleDailyReports,
    74,
    "Vehicle Daily Report",
    "Tanker Truck Vehicle Daily Report",
    true,
  ],
  ["trips of tankers", TankerTruckTripReports, 74, "Trip Report", "Tanker Truck Trip Report"],
  [
    "chambers of tankers",
    TankerTruckFuelTankerDailyReports,
    74,
    "Fuel Tanker Daily Report",
    "Tanker Truck Fuel Tanker Daily Report",
    true,
  ],
  [
    "fills of tankers",
    TankerTruckFuelFilledDispenseReports,
    74,
    "Fuel Fill & Dispense Report",
    "Tanker Truck Fuel Fill & Dispense Report",
    true,
  ],
  ["days of tanks", FuelTankDailyReports, 71, "Daily Report For Fuel Tank", "Fuel Tank Daily Report"],
  ["fills of tanks", FuelTankFillReport, 71, "Fuel Fill Report", "Fuel Tank Fuel Fill Report"],
  ["days of energy meters", EnergyMeterDailyReport, 79, "Daily Report", "Energy Meter Daily Report"],
  ["days of flow meters", FlowMeterDailyReport, 86, "Daily Report", "Flow Meter Daily Report"],
  ["levels of tanks", FuelTankSnapShotReports, 71, "Snapshot Report For Fuel Tank"],
  ["availability of meters", EnergyMeterAvailabilityReport, 77, "Dc Energy Meter Availability Report"],
  ["messages", AlertSubscriptionThingsReport, 18, "Alert Usage Report", "DG Alert Usage Report"],
  ["a partner's machines", MachineInforeport, 18, "Machine Info report"],
  ["days of electrical machines", ElectricalMachinesDailyReport, 78, "Daily Report"],
  ["trips of electrical machines", ElectricalMachinesTripReports, 78, "Trip Report"],
])(
  "the report on %s: its file has a name and all things, and a schedule is for the same report",
  async (_, Report, category, file, scheduled, canHideIdleDays = false) => {
    const things = [1, 2].map((id) => sampleThing(id, [], { category }));
    const answers = Object.fromEntries(
      ["clients", "vendors"].map((whose) => [`/${whose}/5/applications/16/things/list`, { things }]),
    );
    vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
    open(Report, "", { isScheduledReport: true });
    fireEvent.click(await screen.findByLabelText(/^(Download|PDF)$/));
    await vi.waitFor(() => expect(isDialogOpen() || vi.mocked(writeReport).mock.lastCall).toBeTruthy());
    // Printed ones have a single format.
    if (isDialogOpen()) fireEvent.click(screen.getAllByText("Download").at(-1)!);
    await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
    const [description] = vi.mocked(writeReport).mock.lastCall!;
    const text = (await csvLinesOf(description)).join();
    expect(["Thing 1", "Thing 2"].filter((name) => text.includes(name))).toHaveLength(2);
    expect(description.file_name).toBe(file);
    expect(screen.queryAllByText(/^Only Show Dates/)).toHaveLength(canHideIdleDays ? 1 : 0);
    const schedule = screen.queryByLabelText("Schedule");
    if (schedule) fireEvent.click(schedule);
    expect(textsOf(".schedule-base-report")).toEqual(scheduled ? [`Base Report - ${scheduled}`] : []);
  },
);

test.each([
  ["yesterday", YesterdayDailyFaultReport],
  ["all machines", SummaryReports],
])("the report on %s is written at once, of however many machines", async (_, Report) => {
  const things = Array.from({ length: 7 }, (_, place) => sampleThing(place + 1, []));
  vi.stubGlobal("fetch", fakeAnswers({ "things/list": { things } }).fetch);
  open(Report, "");
  expect(await screen.findByText("Your report is saved as")).toBeTruthy();
});
