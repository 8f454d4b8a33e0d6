import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime, setUserZone } from "@/data/time";
import { watchBack } from "@/kit/controls/covers";
import { choose, enterDate, isDialogOpen, textsOf } from "@/kit/fake-user";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { shapeReport } from "@/kit/report/shape-report";
import { writeReport } from "@/kit/report/write-report";
import type { ReportProps } from "../framework/definition";
import { CustomReport } from "./CustomReport";
import { customReportJob } from "./custom-report-job";
import type { PredefinedReportOptions } from "./predefined/options";
import { predefinedReportJob } from "./predefined/predefined-report-job";

vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Report.csv"),
}));
// It would take the phone's messages for a worker's.
vi.mock("@/data/backyard/answer-with", () => ({ answerWith() {} }));
vi.mock("@/data/backyard/Backyard", () => ({
  Backyard: class {
    answer: Promise<unknown>;
    constructor(
      _worker: Worker,
      given: Parameters<typeof customReportJob | typeof predefinedReportJob | typeof shapeReport>[0],
    ) {
      const input = structuredClone(given);
      if ("items" in input) this.answer = Promise.resolve(predefinedReportJob(input));
      else this.answer = Promise.resolve("conf" in input ? shapeReport(input) : customReportJob(input));
    }
    terminate() {}
  },
}));

const speed = { key: "rpm", name: "Speed", unit: "RPM", allowed_visualizations: ["raw", "average"] };
const battery = { key: "vbat", name: "Battery", unit: "V", allowed_visualizations: ["raw", "average"] };

const ten = readIsoTime("2026-03-09T10:00:00+05:30");
const answers = {
  "/clients/5/applications/16/things/list": {
    things: [
      { id: 8, name: "North", category: 18, parameters: [speed, battery] },
      {
        id: 7,
        name: "South",
        category: 18,
        parameters: [battery, { key: "rnhr", value: 12.5 }],
        thing_details: { make: "3", model: "X5", kva: 125 },
      },
    ],
    things_categories: [{ id: 18, name: "DG Set", agg_intervals: [3600, 86_400] }],
  },
  "/clients/5/applications/16/thing-categories/18/details": {
    thing_category_details: {
      sections: [{ form_items: [{ name: "make", data: [{ value: "3", name: "Tarrow" }] }] }],
    },
  },
  "/clients/5/applications/16/things/data": {
    data: [8, 7].map((thing_id) => ({
      thing_id,
      time: ten,
      parameter_values: {
        rpm: { min: 1490, max: 1510, avg: 1500 },
        vbat: { min: thing_id, max: thing_id + 2, avg: thing_id + 1 },
      },
    })),
  },
};
const returnTo = vi.fn<(path: string) => void>();
let platform: ReturnType<typeof fakeAnswers>;

beforeEach(() => {
  returnTo.mockClear();
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: new Date("2026-03-10T10:20:30+05:30"), toFake: ["Date"] });
  vi.stubGlobal("Worker", EventTarget);
  vi.stubGlobal("innerWidth", 1440);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  setUserZone();
});

beforeAll(watchBack);

const press = (text: string) => act(async () => void fireEvent.click(screen.getAllByText(text).at(-1)!));
const openTab = (name: string) =>
  act(async () => void fireEvent.click(screen.getByText(name, { selector: ".ant-tabs-tab *" })));
const isTicked = (name: string) => screen.getAllByLabelText<HTMLInputElement>(name).at(-1)!.checked;
/** What the platform was asked about the things since the last time. */
const asked = () => platform.taken().map(([, query]) => query);
const textsOfTable = (title: string) => {
  const rows = screen.getByText(title).closest("section")!.querySelectorAll("tr.ant-table-row");
  return [...rows].map((row) => [...row.children].map(({ textContent }) => textContent).join(" | "));
};

function pageOf(changes: Partial<ReportProps>, search = "") {
  const location = { pathname: "/reports/custom-reports", search };
  return {
    client_id: 5,
    application_id: 16,
    user_preferences: { time_format: "12_hr" },
    location,
    history: { location, returnTo },
    ...changes,
  } as unknown as ReportProps;
}

async function open(
  changes: Partial<ReportProps>,
  refused?: keyof typeof answers,
  host?: object,
  own?: Record<string, object>,
) {
  const refusal = refused && { [refused]: { status: "403", message: "Access denied" } };
  platform = fakeAnswers({ ...answers, ...own, ...refusal });
  vi.stubGlobal("fetch", platform.fetch);
  // A phone's shell has it for everybody, and answers only where a program waits for a file.
  vi.stubGlobal("getInputDataSet", () => host ?? new Promise(() => {}));
  render(<CustomReport {...pageOf(changes, host ? "?download=true" : "")} />);
  const refusedText = refused?.endsWith("things/list") && "Access denied";
  await screen.findByText(refusedText || (host ? "Your report is saved as" : "Generate Report"));
}

const question = {
  data_type: "aggregate",
  aggregation_period: 3600,
  parameter_attributes: ["min", "max", "avg"],
  from_time: readIsoTime("2026-03-03T00:00:00+05:30"),
  upto_time: readIsoTime("2026-03-10T10:19:59+05:30"),
  things: [8, 7],
};
const atTen = "09 Mar 2026, 10:00 AM";

test("each thing of a custom report has the parameters that were chosen for it", async () => {
  await open({ vendor_id: 1062 });
  await press("Select Thing Wise");
  await press("South");
  expect(screen.queryByLabelText("Speed")).toBeNull();
  await press("North");
  await press("Battery");
  await press("South");
  expect(isTicked("Battery")).toBe(true);
  await press("Generate Report");
  expect(asked()).toEqual([{ ...question, parameters: ["vbat", "rpm"] }]);
  expect(screen.queryByText("Schedule")).toBeNull();
  const info = [...document.querySelectorAll(".report-info li")].map(({ textContent }) => textContent);
  expect(info).toEqual([
    "Make - Tarrow",
    "Model - X5",
    "KVA - 125 KVA",
    "Fuel Tank Capacity (L) - NA",
    "Engine Serial No. - NA",
    "Genset Serial No. - NA",
    "Lifetime Runhour - 12 : 30 SMU",
  ]);
  expect(document.querySelector(".report-header")!.textContent).toContain(
    "1 Hr average Datafrom 03 Mar 2026, 12:00 AM to 10 Mar 2026, 10:20 AM",
  );
  expect(textsOfTable("Summary Data")).toEqual([`Battery (V) | 8.00 | 7.00 | ${atTen} | 9.00 | ${atTen}`]);
  await press("North");
  expect(textsOfTable("Summary Data")).toEqual([
    `Speed (RPM) | 1500.00 | 1490.00 | ${atTen} | 1510.00 | ${atTen}`,
  ]);
  fireEvent.click(screen.getByLabelText("Graph"));
  expect(document.querySelectorAll(".report-chart")).toHaveLength(1);
  expect(screen.queryByText("Summary Data")).toBeNull();
});

test("a report is changed once its form says Ok, and Back leads to the form as it was left, and then to the reports", async () => {
  await open({ isScheduledReport: true }, "/clients/5/applications/16/thing-categories/18/details");
  await press("Generate Report");
  screen.getByText("Schedule");
  // The names of makes only decorate it.
  screen.getByText("Make - 3");
  expect(asked()).toEqual([{ ...question, parameters: ["rpm", "vbat"] }]);

  await press("Customise your report");
  await press("Speed");
  await press("Cancel");
  expect(isDialogOpen()).toBe(false);
  expect([asked(), textsOfTable("Detailed Data")]).toEqual([
    [],
    ["09 Mar, 10:00 AM - 09 Mar 2026 , 11:00 AM | 8.00"],
  ]);
  await openTab("North");
  await press("Customise your report");
  expect(isTicked("Speed")).toBe(false);
  // There is no report of nothing.
  const mayApply = () => !screen.getByText("Ok").closest("button")!.disabled;
  await press("Battery");
  expect(mayApply()).toBe(false);
  await press("Battery");
  expect(mayApply()).toBe(true);
  await press("Ok");
  expect(isDialogOpen()).toBe(false);
  expect(asked()).toEqual([{ ...question, parameters: ["vbat"] }]);
  // It may be about fewer things now, and begins with the first.
  expect(document.querySelector(".ant-tabs-tab-active")!.textContent).toBe("South");

  fireEvent.click(screen.getByLabelText("Back"));
  screen.getByText("Generate Report");
  expect([isTicked("Speed"), isTicked("Battery")]).toEqual([false, true]);
  fireEvent.click(screen.getByLabelText("Back"));
  expect(returnTo.mock.lastCall![0]).toMatch(/\/reports$/);
});

test("who changes a report while it loads reads the changed one, whichever comes last", async () => {
  await open({});
  let answer = () => {};
  let held: Promise<void> | undefined = new Promise((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string, request: RequestInit) => {
    await held;
    return platform.fetch(address, request);
  });
  await press("Generate Report");
  held = undefined;
  await press("Customise your report");
  await press("Speed");
  await press("Ok");
  await openTab("North");
  const batteryAlone = [`Battery (V) | 9.00 | 8.00 | ${atTen} | 10.00 | ${atTen}`];
  expect(textsOfTable("Summary Data")).toEqual(batteryAlone);
  await act(async () => answer());
  expect(textsOfTable("Summary Data")).toEqual(batteryAlone);
});

test("the file of a custom report has all its things, whichever is open, in the chosen one of the plan's formats", async () => {
  const brand = { vendor_name: "Hire", is_white_label: true };
  const plan_description = { reports: { custom_report: true, download_format: ["pdf", "csv"] } };
  await open({ client_name: "Millbrook", plan_description, ...brand });
  await press("Generate Report");
  // What is changed and cancelled is no part of it.
  await press("Customise your report");
  await press("Speed");
  await choose("Report Time Range", "Last month");
  await press("Raw");
  await press("Cancel");
  await press("Download");
  expect(textsOf(".ant-modal .ant-radio-button-wrapper")).toEqual(["PDF", "CSV"]);
  await press("CSV");
  await press("Download");
  const [description, format, look] = vi.mocked(writeReport).mock.lastCall!;
  expect(look).toMatchObject(brand);
  const lines = (await csvLinesOf(description)).filter((line) =>
    /^(AVERAGE|RAW|From|Asset|Speed|Battery|09 Mar)/.test(line),
  );
  expect([format, description.file_name, ...lines]).toEqual([
    "csv",
    "KELVRA - 1 Hr Average Report, 10 Mar 2026, 10:20 AM",
    "AVERAGE Report - Millbrook",
    "From: 03 Mar 2026, 12:00 AM to 10 Mar 2026, 10:20 AM",
    "Asset: North",
    `Speed (RPM),1500.00,1490.00,${atTen},1510.00,${atTen}`,
    `Battery (V),9.00,8.00,${atTen},10.00,${atTen}`,
    "09 Mar, 10:00 AM - 09 Mar 2026 , 11:00 AM,1500.00,9.00",
    "Asset: South",
    `Battery (V),8.00,7.00,${atTen},9.00,${atTen}`,
    "09 Mar, 10:00 AM - 09 Mar 2026 , 11:00 AM,8.00",
  ]);
});

test("a report is about the things and days that its form says", async () => {
  await open({});
  await choose("Select things", "South");
  await choose("Report Time Range", "Last month");
  await choose("Select aggregation period", "Daily");
  const shown = ["DG Set", "North", "Daily", "Last month", "Different parameters in different graphs"];
  expect(textsOf(".custom-report-form .ant-select-content")).toEqual(shown);
  await press("Generate Report");
  expect(asked()).toMatchObject([
    {
      aggregation_period: 86_400,
      things: [8],
      parameters: ["rpm", "vbat"],
      // The platform's days may begin before the user's.
      from_time: readIsoTime("2026-01-31T12:00:00+05:30"),
    },
  ]);
  expect(document.querySelector(".report-header")!.textContent).toContain(
    "24 Hr average Datafrom 01 Feb 2026, 12:00 AM to 28 Feb 2026, 11:59 PM",
  );
  // So does the form in which it is changed.
  await press("Customise your report");
  expect(textsOf("[role=dialog] .ant-select-content")).toEqual(shown);
  await press("Cancel");

  // A phone's own button leads back to the form, and what is changed there counts for the next report.
  await act(async () => void window.dispatchEvent(new MessageEvent("message", { data: { type: "back" } })));
  expect(returnTo).not.toHaveBeenCalled();
  await choose("Select aggregation period", "Hourly");
  await press("Generate Report");
  expect(asked()).toMatchObject([{ aggregation_period: 3600, things: [8], parameters: ["rpm", "vbat"] }]);
});

test("who has no things reads so, and can't generate a report of nothing", async () => {
  await open({}, undefined, undefined, { "/clients/5/applications/16/things/list": { things: [] } });
  screen.getByText("Please select at least one thing");
  expect(screen.getByText("Generate Report").closest("button")!.disabled).toBe(true);
});

test("a thing of which nothing was chosen has no graphs, and says so", async () => {
  await open({});
  await press("Battery");
  await press("Generate Report");
  fireEvent.click(screen.getByLabelText("Graph"));
  // The first one has no speed.
  screen.getByText("No Chart Data to Show");
  await openTab("North");
  expect([document.querySelectorAll(".report-chart").length, screen.queryByText(/^No Chart/)]).toEqual([
    1,
    null,
  ]);
});

test("totals are one row for the whole period, and have neither intervals nor graphs to choose", async () => {
  const list = "/clients/5/applications/16/things/list";
  const energy = { key: "enrg", name: "Energy", unit: "kWh", allowed_visualizations: ["cumulative"] };
  const things = [{ id: 8, name: "North", category: 18, parameters: [speed, energy] }];
  const own = { [list]: { ...answers[list], things } };
  await open({}, undefined, undefined, own);
  await press("Cumulative");
  expect([screen.queryByLabelText("Speed"), screen.queryByText("Report View")]).toEqual([null, null]);
  const interval = screen.getByLabelText("Select aggregation period", { selector: "input" });
  expect(interval).toHaveProperty("disabled", true);

  // Of the last day only the hours so far count.
  const sums = [
    [86_400, "2026-03-08T00:00:00+05:30", 30],
    [86_400, "2026-03-09T00:00:00+05:30", 99],
    [3600, "2026-03-09T10:00:00+05:30", 12],
  ] as const;
  vi.stubGlobal("fetch", (address: string, request: RequestInit) => {
    const { aggregation_period, from_time, upto_time } = JSON.parse(String(request.body ?? "{}"));
    const data = sums
      .map(([period, at, sum]) => ({ period, time: readIsoTime(at), parameter_values: { enrg: { sum } } }))
      .filter(({ period, time }) => period === aggregation_period && time >= from_time && time <= upto_time)
      .map((row) => ({ ...row, thing_id: 8 }));
    return fakeAnswers({ ...own, "things/data": { data } }).fetch(address, request);
  });
  await press("Generate Report");
  await screen.findByText("42.00");
  expect([textsOf("th"), textsOf(".ant-table-row td")]).toEqual([["Energy (kWh)"], ["42.00"]]);
  expect(screen.queryByLabelText("Graph")).toBeNull();
});

test("raw data are asked for between the minutes that are picked, at most seven days", async () => {
  await open({});
  await press("Raw");
  await choose("Report Time Range", "Custom (Maximum 7 days)");
  const pick = async (day: string) => {
    await act(async () => void fireEvent.click(screen.getAllByTitle(day).at(-1)!));
    await press("OK");
  };
  const [from] = document.querySelectorAll(".custom-report-range .ant-picker-input input");
  const pickDays = async (first: string, last: string) => {
    fireEvent.mouseDown(from!);
    fireEvent.click(from!);
    await pick(first);
    await pick(last);
  };
  await pickDays("2026-03-01", "2026-03-09");
  screen.getByText("Please select date range within 7 days !");
  await pickDays("2026-03-03", "2026-03-05");
  const picked = [
    ...document.querySelectorAll<HTMLInputElement>(".custom-report-range .ant-picker-input input"),
  ];
  expect(picked.map(({ value }) => value)).toEqual(["03 Mar 2026, 10:20 AM", "05 Mar 2026, 10:20 AM"]);
  await press("Generate Report");
  expect(asked()).toEqual([
    {
      data_type: "raw",
      aggregation_period: 0,
      parameter_attributes: [],
      from_time: readIsoTime("2026-03-03T10:20:00+05:30"),
      upto_time: readIsoTime("2026-03-05T10:20:59+05:30"),
      things: [8, 7],
      parameters: ["rpm", "vbat"],
    },
  ]);
});

test.each([
  ["one for each parameter", "Different parameters in different graphs", 2],
  ["one for all parameters", "All parameters in one graph", 1],
])("who wants graphs alone gets %s, and no tables", async (_, view, graphs) => {
  await open({});
  const canGenerate = () => !screen.getByText("Generate Report").closest("button")!.disabled;
  await press("Grid");
  await press("Graph");
  expect(canGenerate()).toBe(false);
  await press("Graph");
  expect(canGenerate()).toBe(true);
  await choose("Graph View Type", view);
  await press("Generate Report");
  await press("North");
  const shown = document.querySelectorAll(".report-chart").length;
  expect([shown, screen.queryByText("Summary Data")]).toEqual([graphs, null]);
});

const batteryOfSouth = `Battery (V),8.00,7.00,${atTen},9.00,${atTen}`;
const ofIntervals = "Date & time (DD MMM, HH:mm - DD MMM YYYY, HH:mm),Battery (V)";
test.each([
  [
    "averages by day are those of whole days",
    { dtype: "average", tinterval: "86400", name: "South by day" },
    { data_type: "aggregate", aggregation_period: 86_400, parameter_attributes: ["min", "max", "avg"] },
    [
      "South by day",
      "From: 08 Mar 2026, 12:00 AM to 09 Mar 2026, 11:59 PM",
      "Asset: South",
      batteryOfSouth.replaceAll("10:00 AM", "12:00 AM"),
      ofIntervals,
      "09 Mar 2026,8.00",
    ],
  ],
  [
    "raw data are those between the minutes that it names",
    { dtype: "raw", tinterval: "3600" },
    { data_type: "raw", aggregation_period: 0, parameter_attributes: [] },
    [
      "Custom Report",
      "From: 08 Mar 2026, 12:00 PM to 09 Mar 2026, 12:00 PM",
      "Asset: South",
      `Battery (V),8.00,8.00,${atTen},8.00,${atTen}`,
      "Date & time (DD MMM YYYY, HH:mm:ss),Battery (V)",
      "09 Mar 2026, 10:00:00 AM,8.00",
    ],
  ],
  [
    "each thing has the parameters that are named for it",
    { dtype: "average", tinterval: 3600, tpara: undefined, thing_wise_param_selection: { 7: ["vbat"] } },
    { data_type: "aggregate", aggregation_period: 3600 },
    [
      "Custom Report",
      "From: 08 Mar 2026, 12:00 PM to 09 Mar 2026, 12:00 PM",
      "Asset: South",
      batteryOfSouth,
      ofIntervals,
      "09 Mar, 10:00 AM - 09 Mar 2026 , 11:00 AM,8.00",
    ],
  ],
])("a program gets the file that it has ordered: %s", async (_, wanted, question, told) => {
  const [from_time, upto_time] = ["08", "09"].map((day) => readIsoTime(`2026-03-${day}T12:00:00+05:30`));
  const order = { pcategory: 18, device_id_list: ["7"], tpara: ["vbat"], from_time, upto_time, type: "csv" };
  const readings = { data: [{ thing_id: 7, time: ten, parameter_values: { vbat: "8" } }] };
  const own = wanted.dtype === "raw" && { "/clients/5/applications/16/things/data": readings };
  await open({}, undefined, { ...order, ...wanted }, own || {});
  expect(asked()).toMatchObject([{ ...question, things: [7], parameters: ["vbat"] }]);
  const [description, format] = vi.mocked(writeReport).mock.lastCall!;
  const lines = await csvLinesOf(description);
  const figures = lines.filter((line) => /^(From|Asset|Battery|Date|09 Mar)/.test(line));
  expect([format, description.file_name, ...figures]).toEqual(["csv", ...told]);
});

test("a refusal is said, and there is no report to choose or to download", async () => {
  await open({}, "/clients/5/applications/16/things/list");
  expect(screen.queryByText("Generate Report")).toBeNull();
  cleanup();
  await open({}, "/clients/5/applications/16/things/data");
  await press("Generate Report");
  expect([screen.queryByText("Access denied"), screen.queryByText("Download")]).toEqual([
    expect.anything(),
    null,
  ]);
});

test("without a network neither the form nor the report is there, and each comes once it is tried again", async () => {
  platform = fakeAnswers(answers);
  const offline = async () => Promise.reject(new TypeError("Failed to fetch"));
  vi.stubGlobal("fetch", offline);
  render(<CustomReport {...pageOf({})} />);
  await screen.findByText("Try again");
  vi.stubGlobal("fetch", platform.fetch);
  await press("Try again");
  await screen.findByText("Generate Report");
  expect(screen.queryByText("Try again")).toBeNull();
  vi.stubGlobal("fetch", offline);
  await press("Generate Report");
  await screen.findByText("Try again");
  vi.stubGlobal("fetch", platform.fetch);
  await press("Try again");
  expect(await screen.findByText("Summary Data")).toBeTruthy();
});

const batteryReport: PredefinedReportOptions = {
  name: "Battery",
  time_interval_in_days: 7,
  param_with_api: [
    {
      id: 1,
      api: [{ type: "aggregate", aggr_period: 3600, params: ["vbat"], param_attr: ["avg"] }],
      view: [{ type: "Table", value: "summary_table", columns: "value" }],
    },
  ],
};

test("a report that a record describes is about the last days, until other things are chosen", async () => {
  const tank = { id: 9, name: "Tank", category: 71, parameters: [{ ...battery, unit: "mV" }] };
  const list = "/clients/5/applications/16/things/list";
  const known = answers[list];
  const readings = [7, 8, 9].map((thing_id) => ({
    thing_id,
    time: ten,
    parameter_values: { vbat: { avg: thing_id + 0.5 } },
  }));
  platform = fakeAnswers({
    ...answers,
    [list]: {
      things: [...known.things, tank],
      things_categories: [...known.things_categories, { id: 71, name: "Fuel Tank" }],
    },
    "/clients/5/applications/16/things/data": { data: readings },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const names = { client_name: "Millbrook", application_name: "Power" };
  render(<CustomReport {...pageOf(names)} type="pre_defined" options={batteryReport} />);
  await screen.findByText("7.50");
  await openTab("North");
  screen.getByText("8.50");
  const wanted = { data_type: "aggregate", aggregation_period: 3600, parameter_attributes: ["avg"] };
  const upto_time = question.upto_time;
  expect(asked()).toEqual([
    {
      ...wanted,
      parameters: ["vbat"],
      things: [8, 7],
      from_time: readIsoTime("2026-03-03T10:20:30+05:30"),
      upto_time,
    },
  ]);

  await press("Customise your report");
  await choose("Select thing type", "Fuel Tank");
  await act(
    async () => void fireEvent.mouseDown(screen.getByLabelText("Select things", { selector: "input" })),
  );
  expect(textsOf(".ant-select-item-option")).toEqual(["DG Set", "Fuel Tank", "Tank"]);
  const days = [...document.querySelectorAll(".custom-report-form .ant-picker input")];
  for (const [place, day] of ["05 Mar 2026", "09 Mar 2026"].entries())
    await act(async () => enterDate(days[place]!, day));
  await press("Cancel");
  expect(asked()).toEqual([]);
  await press("Customise your report");
  await press("Ok");
  await screen.findByText("9.50");
  const from_time = readIsoTime("2026-03-05T00:00:00+05:30");
  expect(asked()).toMatchObject([{ ...wanted, things: [9], from_time }]);
  await press("Download");
  await press("CSV");
  await press("Download");
  const [description, , look] = vi.mocked(writeReport).mock.lastCall!;
  const header = { left: { text: "KELVRA for Power" }, right: { text: "Millbrook" } };
  expect(look).toEqual({ isPortrait: true, header });
  expect([description.file_name, ...(await csvLinesOf(description))]).toEqual([
    "Battery",
    "Battery",
    "Duration: 05 Mar 2026, 00:00 to 09 Mar 2026, 23:59",
    "Generated at: 10 Mar 2026, 10:20",
    "Tank",
    "Parameters,Values",
    "Battery (mV),9.50",
  ]);
  fireEvent.click(screen.getByLabelText("Back"));
  expect(returnTo.mock.lastCall![0]).toMatch(/\/reports$/);
});

test("a file is about the days that are shown, not about those that were typed and cancelled", async () => {
  platform = fakeAnswers(answers);
  vi.stubGlobal("fetch", platform.fetch);
  render(<CustomReport {...pageOf({})} type="pre_defined" options={batteryReport} />);
  await screen.findByText("8.00");
  await press("Customise your report");
  const [from] = document.querySelectorAll(".custom-report-form .ant-picker input");
  await act(async () => enterDate(from!, "05 Mar 2026"));
  await press("Cancel");
  await press("Download");
  await press("CSV");
  await press("Download");
  expect(await csvLinesOf(vi.mocked(writeReport).mock.lastCall![0])).toEqual([
    "Battery",
    "Duration: 03 Mar 2026, 10:20 to 10 Mar 2026, 10:20",
    "Generated at: 10 Mar 2026, 10:20",
    "North",
    "Parameters,Values",
    "Battery (V),9.00",
    "South",
    "Parameters,Values",
    "Battery (V),8.00",
  ]);
});

test("a partner schedules a customer's report for the things that it shows, and for the partner's users", async () => {
  const ofPartner = { parent_client_id: 1100, parent_application_id: 17 };
  await open({ isScheduledReport: true, ...ofPartner });
  const asha = { contact_id: 3, first_name: "Asha", email: "asha@b.example", things: "*" };
  const users = { user_details: [asha] };
  platform = fakeAnswers({ ...answers, "/clients/1100/applications/17/users/list": users });
  vi.stubGlobal("fetch", platform.fetch);
  await choose("Select things", "South");
  await press("Generate Report");
  // A thing that is added and cancelled is none of them.
  await press("Customise your report");
  await choose("Select things", "South");
  await press("Cancel");
  await press("Schedule");
  await act(async () => {});
  const drawer = screen.getAllByRole("dialog", { hidden: true }).at(-1)!;
  expect(drawer.textContent).toMatch(/Base Report - Custom Report.*Select Things\*NorthUsers/);
  await choose("Users*", "Asha");
  await act(async () => enterDate(drawer.querySelector(".ant-picker input")!, "11 Mar 2026, 09:00"));
  await press("OK");
  platform.taken();
  await press("Schedule");
  await screen.findByText("Report scheduled successfully");
  const additional_data = {
    things: [8],
    user_ids: [3],
    duration: "last_30_days",
    format: "csv",
    recipients: [],
  };
  expect(platform.taken()).toEqual([
    [
      "/customers/1100/scheduled-reports/add",
      {
        report_type: "Custom Report",
        frequency: "3",
        date: "2026-03-11T03:30:00.000Z",
        start_date: readIsoTime("2026-03-11T09:00:00+05:30"),
        things_client_id: 5,
        additional_data,
      },
    ],
  ]);
});
