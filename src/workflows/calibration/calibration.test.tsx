import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { createService, getServiceDetails, getServicesList } from "@/data/endpoints/services";
import { getClientThingsList } from "@/data/endpoints/things";
import type { Thing } from "@/data/records";
import { openSocket } from "@/data/socket";
import { FakeSocket } from "@/data/socket/fake-socket";
import { now, setUserZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { choose, entriesIn, press, textsOf, type } from "@/kit/fake-user";
import { writeReport } from "@/kit/report/write-report";
import { PageAt } from "@/kit/PageAt";
import { CalibrationDetailsView } from "./CalibrationDetailsView";
import { CalibrationHeader } from "./CalibrationHeader";
import { CalibrationTable } from "./CalibrationTable";
import { CalibrationWorkflowDrawer } from "./CalibrationWorkflowDrawer";
import { RemoteCalibration } from "./RemoteCalibration";
import { type CalibrationFilter, filterOption, tableData } from "./rows";
import { equipmentOf, makeFinalGraphData, rawTableData } from "./run";

vi.mock("@/data/endpoints/services");
vi.mock("@/data/endpoints/things");
vi.mock("@/data/socket", async (original) => ({ ...(await original()), openSocket: vi.fn() }));
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Calibration Details.pdf"),
}));
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: { graphData: GraphData }) => (
    <output>{graphData.series_data!.map((line) => JSON.stringify((line as { data: object }).data))}</output>
  ),
}));
afterEach(() => vi.useRealTimers());

const analyser = {
  make: "Acme",
  model: "M1",
  serial_no: "A1",
  status_flag: "Sound",
  certification: "EN 15267",
  parameters_measured: ["so2", "nox", "pm"],
};
const thing = {
  id: 5,
  name: "Stack",
  category: 21,
  parameters: ["so2", "nox"].map((key) => ({ key, name: key.toUpperCase(), unit: "ppm" })),
  thing_details: {
    parts: [analyser],
    calibration: {
      zero: { cyl_no: "Z", cyl_conc_in_ppm: 20 },
      so2: {
        cyl_no: "S",
        cyl_conc_in_ppm: 0.1,
        cyl_conc_factor: 3,
        cyl_due: Date.parse("2027-01-05T00:00Z") / 1000,
        cyl_supl_by: "Norval",
        cyl_cert: { name: "Analysis", link: "https://files.example/analysis.pdf" },
        docs: [{ name: "Manual", link: "javascript:alert(1)" }],
      },
    },
  },
} as Thing;

test("the list keeps pending runs under the filter Pending, and shows no duration of a schedule", () => {
  const run = (id: number, status: number, type: string) => ({
    id,
    status,
    entity_id: 5,
    generated_at: 50,
    ticket_data: { type, duration: 3725 },
  });
  const rows = tableData(
    [run(1, 0, "zero"), run(2, 1, "zero"), run(3, 0, "schedule")],
    [thing],
    { status: 0 },
    [0, 99],
  );
  expect(rows.map(({ id, duration }) => [id, duration])).toEqual([
    [1, "62:05"],
    [3, "-"],
  ]);
});

const meter = { id: 6, name: "Flow", category: 86 } as Thing;

const runs = [
  [1, 5, 100, 1],
  [2, 5, 200, 4],
  [3, 6, 150, 2],
  [4, 5, 99, 1],
  [5, 5, 201, 1],
].map(([id, entity_id, generated_at, status]) => ({
  ...{ id: id!, entity_id, generated_at, status },
  ticket_data: { type: "span", duration: 90, param: ["so2", "nox"] },
}));

test.each<[CalibrationFilter, number[], string[]]>([
  [{}, [1, 2, 3], ["Stack", "Flow"]],
  [{ category: 86 }, [3], ["Flow"]],
  [{ thing_id: 5 }, [1, 2], ["Stack", "Flow"]],
  [{ status: 4 }, [2], ["Stack", "Flow"]],
])("the calibrations of the chosen days that %j leaves", (filter, ids, things) => {
  const rows = tableData(runs, [thing, meter], filter, [100, 200]);
  expect(rows.map(({ id }) => id)).toEqual(ids);
  const [, offered] = filterOption([thing, meter], [], filter);
  expect(offered!.optionData!.map(({ title }) => title)).toEqual(things);
});

test("a calibration's row names its thing and the gases", () => {
  const rows = tableData(runs, [thing], { status: 4 }, [100, 200]);
  const page = { current: 1, size: 10, onTurn: () => {}, openDetailsView: () => {} };
  render(<CalibrationTable rows={rows} {...page} />);
  const cells = screen.getAllByRole("cell").map(({ textContent }) => textContent);
  expect(cells).toEqual(["2", "01 Jan 1970, 00:03:20", "01:30", "span", "Stack", "SO2, NOX", "Ongoing"]);
});

test("the page begins with the calibrations of the last thirty days, of the thing that its address names", async () => {
  const run = (id: number, daysAgo: number, entity_id = 5) => ({
    ...{ id, entity_id },
    generated_at: now() - daysAgo * 86_400,
  });
  vi.mocked(getServicesList).mockResolvedValue({
    status: "success",
    data: [run(1, 0), run(2, 29), run(3, 32), run(4, 0, 6)],
  });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing, meter] });
  const location = { pathname: "/workflow/calibration", search: "?page=2&filter=thing_id:5" };
  const push = vi.fn();
  const page = { client_id: 1, application_id: 16, location, history: { location, push } };
  render(<RemoteCalibration {...(page as unknown as PageProps)} />);
  await screen.findByLabelText("Open calibration 1");
  const listed = () => screen.getAllByLabelText(/^Open calibration/).map(({ textContent }) => textContent);
  expect(listed()).toEqual(["1", "2"]);
  await press("Open calibration 2");
  expect(push.mock.lastCall![0]).toMatch(/calibration\/details\?page=2&id=2.*filter=thing_id:5$/);
  // So does a press anywhere on its row.
  push.mockClear();
  fireEvent.click(screen.getByLabelText("Open calibration 2").closest("tr")!.lastElementChild!);
  expect(push.mock.lastCall![0]).toMatch(/calibration\/details\?page=2&id=2.*filter=thing_id:5$/);
  await choose("Date range", "Last 7 days");
  expect(push.mock.lastCall![0]).toMatch(/calibration\?page=1.*filter=thing_id:5$/);
  expect(listed()).toEqual(["1"]);
});

test("without the things calibrations are still listed, and none is raised until they have come", async () => {
  const data = [{ id: 7, entity_id: 5, generated_at: now(), ticket_data: { type: "span", param: ["so2"] } }];
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data });
  const failure = { status: "failure", message: "The database is down." };
  vi.mocked(getClientThingsList).mockResolvedValue(failure as never);
  const location = { pathname: "/workflow/calibration", search: "?page=1" };
  const page = { client_id: 1, application_id: 16, location, history: { location } };
  render(<RemoteCalibration {...(page as unknown as PageProps)} />);
  await screen.findByLabelText("Open calibration 7");
  screen.getByText("The things could not be loaded. The database is down.");
  expect([screen.queryByText("Add Calibration"), screen.queryByText("Stack")]).toEqual([null, null]);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  await press("Try again");
  await screen.findByText("Stack");
  await press("Add Calibration");
  screen.getByText("Calibration Workflow", { selector: "[role=dialog] *" });
  await press("Cancel");
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
});

test("a phone has a card for each calibration, page by page, and comes back to the same cards", async () => {
  vi.stubGlobal("innerWidth", 390);
  vi.setSystemTime("2026-11-12T10:00Z");
  onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());
  const data = Array.from({ length: 12 }, (_, place) => ({
    id: place + 1,
    entity_id: place === 0 ? 6 : 5,
    status: 2,
    generated_at: now() - place * 60,
    ticket_data: { type: "zero", duration: 90, param: ["so2", "nox"] },
  }));
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data });
  const things_categories = [{ id: 21, name: "CEMS" }];
  const things = [meter, thing];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things, things_categories });
  vi.mocked(openSocket).mockReturnValue(new FakeSocket().asPlatformSocket);
  vi.mocked(getServiceDetails).mockImplementation(async ({ service_id }) => ({
    status: "success",
    data: { ...finished, result: { message: `Result of ${service_id}` } },
  }));
  render(<PageAt Page={RemoteCalibration} start="/workflow/calibration" />, { wrapper: MemoryRouter });
  await screen.findAllByText("Stack");
  const cards = () => textsOf(".row-card");
  expect(cards()).toHaveLength(10);
  await press("Next Page");
  const facts = "Calibration TypezeroDuration01:30ParameterSO2, NOX";
  const last = [
    `StackFailed#11 | 12 Nov 2026, 09:50:00${facts}`,
    `StackFailed#12 | 12 Nov 2026, 09:49:00${facts}`,
  ];
  expect(cards()).toEqual(last);
  fireEvent.click(screen.getAllByText("Stack")[1]!);
  await screen.findByText("Result of 12");
  const header = "StackCEMSSO2 02:05(MM:SS)successResult of 12";
  expect(textsOf(".calibration-header")).toEqual([header]);
  // What has run meanwhile isn't pending any more.
  const renewed = data.with(11, { ...data[11]!, status: 1 });
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: renewed });
  await press("Close");
  await waitFor(() => expect(cards()).toEqual([last[0], last[1]!.replace("Failed", "Successful")]));
  await choose("Page Size", "20 / page");
  expect(cards()).toHaveLength(12);
});

test("in the view of one kind of things, only these can be calibrated, and are found by their names", async () => {
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [] });
  const other = { ...thing, id: 8, name: "Chimney" };
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing, meter, other] });
  const hub = { dg_in_iot_mode: true, thing_type: 21, client_id: 3001 };
  render(<PageAt Page={RemoteCalibration} start="/workflow/calibration?page=1" {...(hub as object)} />);
  await screen.findByText("Add Calibration");
  await press("Add Calibration");
  fireEvent.mouseDown(screen.getByLabelText("Thing"));
  expect(textsOf(".ant-select-item-option")).toEqual(["Stack", "Chimney"]);
  type("Thing", "chim");
  expect(textsOf(".ant-select-item-option")).toEqual(["Chimney"]);

  // What was raised stands in the list at once, or somebody raises it again.
  await choose("Thing", "Chimney");
  await choose("Calibration Type", "Span");
  await choose("Analyzer", "A1(so2, nox)");
  await choose("Parameter", "NOX");
  const raised = { id: 9, entity_id: 8, generated_at: now(), status: 0, ticket_data: { type: "span" } };
  vi.mocked(createService).mockResolvedValue({ status: "success" });
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [raised] });
  await press("Add Calibration");
  await screen.findByLabelText("Open calibration 9");
  const gas = { type: "span", analyzer_sl_no: "A1", gas: "nox" };
  const sent = { entity_id: 8, data: gas, priority: "high", type: "calibration" };
  expect(vi.mocked(createService).mock.lastCall).toEqual([3001, sent]);
});

test("another kind of things in the filter lets go of the thing and the status", async () => {
  const run = (id: number, entity_id: number, status: number) => ({ id, entity_id, status });
  const data = [run(1, 6, 2), run(2, 6, 1), run(3, 5, 1), run(4, 5, 0)];
  vi.mocked(getServicesList).mockResolvedValue({
    status: "success",
    data: data.map((one) => ({ ...one, generated_at: now() })),
  });
  vi.mocked(getClientThingsList).mockResolvedValue({
    status: "success",
    things: [thing, meter],
    things_categories: [
      { id: 21, name: "CEMS" },
      { id: 86, name: "Flow Meter" },
    ],
  });
  render(
    <PageAt
      Page={RemoteCalibration}
      start="/workflow/calibration?page=1&filter=category:86,thing_id:6,status:2"
    />,
  );
  const listed = () => textsOf("[aria-label^='Open calibration']");
  await screen.findByLabelText("Open calibration 1");
  expect(listed()).toEqual(["1"]);
  await choose("Select Thing Category", "CEMS");
  expect(listed()).toEqual(["3", "4"]);
  await choose("Select Status", "Successful");
  expect(listed()).toEqual(["3"]);
  await choose("Select Status", "Pending");
  expect(listed()).toEqual(["4"]);
});

test("who has read a calibration comes back to the days that he had chosen", async () => {
  vi.mocked(openSocket).mockReturnValue(new FakeSocket().asPlatformSocket);
  const run = (id: number, daysAgo: number) => ({
    id,
    entity_id: 5,
    status: 1,
    generated_at: now() - daysAgo * 86_400,
  });
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [run(1, 0), run(2, 20)] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: finished });
  render(<PageAt Page={RemoteCalibration} start="/workflow/calibration?page=1" />, { wrapper: MemoryRouter });
  await screen.findByLabelText("Open calibration 2");
  await choose("Date range", "Last 7 days");
  await press("Open calibration 1");
  await screen.findByText("Passed");
  await press("Close");
  await screen.findByLabelText("Open calibration 1");
  expect(screen.queryByLabelText("Open calibration 2")).toBeNull();
  expect(textsOf(".ant-select-content-has-value")).toContain("Last 7 days");
});

test("calibrations can be looked up for the last six months", async () => {
  vi.setSystemTime("2026-11-12T10:00Z");
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  render(<PageAt Page={RemoteCalibration} start="/workflow/calibration?page=1" />);
  await screen.findByText("No calibrations in this period.");
  await choose("Date range", "Custom");
  // From October back to May.
  for (let month = 0; month < 5; month++)
    fireEvent.click(document.querySelector(".ant-picker-header-prev-btn")!);
  const canPick = (day: string) => !screen.getAllByTitle(day)[0]!.className.includes("disabled");
  expect(["2026-04-30", "2026-05-01"].map(canPick)).toEqual([false, true]);
});

test("who closes a calibration is back on the page of the list that he came from", async () => {
  vi.mocked(openSocket).mockReturnValue(new FakeSocket().asPlatformSocket);
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [{ id: 7, entity_id: 5 }] });
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: finished });
  const location = { pathname: "/workflow/calibration/details", search: "?page=3&id=7&filter=status:1" };
  const returnTo = vi.fn();
  const page = { client_id: 1, application_id: 16, location, history: { location, returnTo } };
  render(<RemoteCalibration {...(page as unknown as PageProps)} />, { wrapper: MemoryRouter });
  await screen.findByText("Passed");
  await press("Close");
  expect(returnTo.mock.lastCall![0]).toMatch(/workflow\/calibration\?page=3.*filter=status:1$/);
});

test("a calibration is raised for a gas of one of its thing's analysers", async () => {
  vi.mocked(createService)
    .mockResolvedValueOnce({ status: "403", message: "Access denied" } as never)
    .mockResolvedValue({ status: "success" });
  const onDone = vi.fn();
  const other = { serial_no: "B2", parameters_measured: ["so2"] };
  const stack = { ...thing, thing_details: { parts: [other, analyser] } };
  render(
    <CalibrationWorkflowDrawer client_id={1} things={[stack, meter]} onDone={onDone} onClose={() => {}} />,
  );
  const mayAdd = () => !screen.getByText("Add Calibration").closest("button")!.disabled;
  await choose("Thing", "Stack");
  await choose("Analyzer", "A1(so2, nox)");
  await choose("Parameter", "NOX");
  expect(mayAdd()).toBe(false);
  await choose("Calibration Type", "Span");
  await choose("Analyzer", "B2(so2)");
  await choose("Parameter", "SO2");
  // Another analyser measures other gases.
  await choose("Analyzer", "A1(so2, nox)");
  expect(mayAdd()).toBe(false);
  await choose("Parameter", "NOX");
  const shown = ["Stack", "Span", "A1(so2, nox)", "NOX"];
  expect(textsOf("[role=dialog] .ant-select-content")).toEqual(shown);
  await press("Add Calibration");
  await screen.findByText(/Access denied/);
  expect(onDone).not.toHaveBeenCalled();
  await press("Add Calibration");
  await vi.waitFor(() => expect(onDone).toHaveBeenCalledOnce());
  expect(createService).toHaveBeenLastCalledWith(1, {
    entity_id: 5,
    data: { type: "span", analyzer_sl_no: "A1", gas: "nox" },
    priority: "high",
    type: "calibration",
  });
  // Another type asks for the analyser and the gas anew, and another thing has others.
  for (const [field, other] of [
    ["Calibration Type", "Zero"],
    ["Thing", "Flow"],
  ] as const) {
    await choose("Analyzer", "A1(so2, nox)");
    await choose("Parameter", "NOX");
    expect(mayAdd()).toBe(true);
    await choose(field, other);
    expect(mayAdd()).toBe(false);
    expect(entriesIn("[role=dialog]").slice(-2)).toEqual([
      "Analyzer: Select Analyzer",
      "Parameter: Select Parameter",
    ]);
  }
});

const finished = {
  type: "span",
  gas: "so2",
  rc_status: "success",
  duration: 125,
  triggered_by_user_name: "Gwen",
  stages: [{ type: "triggered", time: 3_600_000 }],
  result: { message: "Passed", drift_percent: { so2: "-1.234", nox: 9 } },
  data: [{ t: 3600, so2: { v: "2.456", d: 0.1 } }],
};

test("a finished calibration tells its result, and its file has all that the page shows", async () => {
  vi.mocked(openSocket).mockReturnValue(new FakeSocket().asPlatformSocket);
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: finished });
  const props = { client_id: 1, calibrationId: "7", thing, categoryName: "CEMS", onClose: () => {} };
  const partner = { vendor_name: "Hire", is_white_label: true };
  render(<CalibrationDetailsView {...props} {...partner} />, { wrapper: MemoryRouter });
  await screen.findByText("Passed");
  screen.getByText("#7 Span Calibration");
  const sections = [...document.querySelectorAll("section")].map(({ textContent }) => textContent);
  expect(sections).toEqual([
    "StackCEMSSO2 02:05(MM:SS)successPassedSensor Drift:SO2 : -1.23%",
    "Analyzer DetailsMakeAcmeModel NoM1Serial NoA1Analyzer StatusSoundCertificationEN 15267ParametersSO2, NOXOther DocumentsManual",
    "StagesTriggered by Gwen01 Jan 1970, 01:00",
    "Real-time ValuesTimeSO2 (ppm)Deviation (ppm)01:00:002.460.10",
    "Cylinder DetailsNumberSConcentration0.3Due Date05 Jan 2027, 00:00SupplierNorvalCertificationAnalysis ",
    "Parameter Trends[[3600000,2.46]]",
  ]);
  // What is no web address is no link.
  const links = Array.from(document.querySelectorAll("a"), ({ textContent, href }) => [textContent, href]);
  expect(links).toEqual([["Analysis ", "https://files.example/analysis.pdf"]]);

  await press("Download");
  const [{ data }, format, look] = vi.mocked(writeReport).mock.lastCall!;
  expect([format, look]).toEqual(["pdf", { isPortrait: true, vendor_name: "Hire", is_white_label: true }]);
  const texts = data.flat().flatMap((block) => ("textData" in block ? block.textData : []));
  expect(texts.filter(Boolean)).toEqual([
    "Calibration Details",
    "Station: Stack",
    "Calibration: #7 Span Calibration",
    "Analyzer Details",
    "Make: Acme",
    "Model: M1",
    "Serial: A1",
    "Status: Sound",
    "Certification: EN 15267",
    "Parameters: SO2, NOX",
    "Docs: Manual",
    "Cylinder Details",
    "Number: S",
    "Concentration: 0.3",
    "Due Date: 05 Jan 2027, 00:00",
    "Supplier: Norval",
    "Certification: Analysis",
    "Real-time Values",
    "Parameter Trends",
  ]);
  expect(data.flat()).toContainEqual([{ key: "0", time: "01:00:00", so2: "2.46", so2_deviation: "0.10" }]);
  const drawn = data.flat().flatMap((block) => ("series" in block ? block.series : []));
  expect(drawn).toMatchObject([{ name: "SO2", data: [[3_600_000, 2.46]] }]);
  // It can be had again.
  await waitFor(() => expect(screen.getByLabelText("Download").className).not.toContain("loading"));
});

test("what the page of a calibration lacks is said in its place, and another try brings it", async () => {
  const failure = { status: "failure", message: "The database is down." };
  vi.mocked(openSocket).mockReturnValue(new FakeSocket().asPlatformSocket);
  vi.mocked(getServicesList).mockResolvedValue({ status: "success", data: [{ id: 7, entity_id: 5 }] });
  vi.mocked(getClientThingsList).mockResolvedValue(failure as never);
  vi.mocked(getServiceDetails).mockResolvedValue(failure as never);
  const start = "/workflow/calibration/details?page=1&id=7";
  render(<PageAt Page={RemoteCalibration} start={start} client_id={3001} />, { wrapper: MemoryRouter });
  await screen.findByText("The database is down.");
  screen.getByText("The things could not be loaded. The database is down.");
  expect(screen.queryByText("Start")).toBeNull();
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: finished });
  await press("Try again");
  await screen.findByText("Passed");
  const panels = () => textsOf(".calibration-panels > section").map((text) => text!.slice(0, 36));
  const download = () => screen.getByLabelText<HTMLButtonElement>("Download").disabled;
  expect([download(), ...panels()]).toEqual([
    true,
    "Analyzer DetailsCould not be loaded",
    "StagesTriggered by Gwen01 Jan 1970, ",
    "Real-time ValuesCould not be loaded",
    "Cylinder DetailsCould not be loaded",
    "Parameter TrendsCould not be loaded",
  ]);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [thing] });
  await press("Try again");
  await waitFor(() => expect(panels()[0]).toBe("Analyzer DetailsMakeAcmeModel NoM1Se"));
  expect([download(), panels()[3]]).toEqual([false, "Cylinder DetailsNumberSConcentration"]);
  expect(vi.mocked(getServiceDetails).mock.lastCall).toEqual([{ customer_id: 3001, service_id: "7" }]);
  expect(vi.mocked(getClientThingsList).mock.lastCall).toEqual([{ client_id: 3001, application_id: 16 }]);
});

test("of many gases three are named, and the others counted", () => {
  const parameters = ["SO2", "NOX", "CO", "NH3", "HCl"].map((name) => ({ key: name, name, unit: "ppm" }));
  const run = { gas: parameters.map(({ key }) => key) };
  const stack = { ...thing, parameters } as Thing;
  render(<CalibrationHeader run={run} thing={stack} isStarting={false} onStart={() => {}} />);
  expect(textsOf(".calibration-gases > *")).toEqual(["SO2", "NOX", "CO", "+2"]);
});

test("the state of a calibration is green only once it succeeded, yellow when it was aborted, and red when it failed", () => {
  const lookOf = (rc_status: string) => {
    const header = { thing, isStarting: false, onStart: () => {} };
    const { container, unmount } = render(<CalibrationHeader run={{ rc_status }} {...header} />);
    const look = ["good", "warning", "bad"].filter((tone) => container.querySelector(`.is-${tone}`));
    unmount();
    return look.join();
  };
  expect(["ongoing", "success", "aborted", "failed"].map(lookOf)).toEqual(["", "good", "warning", "bad"]);
});

test.each([
  ["zero", "so2", "A1", "Z", "20"],
  ["span", "all", "A1", "S", "0.3"],
  ["span", "nox", "A1", "NA", "NA"],
  ["span", ["so2"], "NA", "NA", "NA"],
])("a %s run of %j has the analyser %s and the cylinder %s", (type, gas, serial, Number, Concentration) => {
  expect(equipmentOf({ type, gas }, thing)).toMatchObject({
    analyzer: { serial },
    cylinder: { Number, Concentration },
  });
});

test("of a station's analysers and cylinders those of the calibrated gas are told", () => {
  const parts = [
    analyser,
    { make: "Bolt", model: "C2", serial_no: "B2", status_flag: "Worn", parameters_measured: ["co", "nh3"] },
  ];
  const { calibration } = thing.thing_details as { calibration: object };
  const stack = {
    ...thing,
    parameters: [...thing.parameters!, { key: "co", name: "CO", unit: "ppm" }],
    thing_details: { parts, calibration: { ...calibration, co: { cyl_no: "C", cyl_conc_in_ppm: 50 } } },
  } as Thing;
  expect(equipmentOf({ type: "span", gas: "co" }, stack)).toEqual({
    analyzer: {
      make: "Bolt",
      model: "C2",
      serial: "B2",
      status: "Worn",
      certification: "NA",
      parameters: "CO",
    },
    cylinder: { Number: "C", Concentration: "50", "Due Date": "NA", Supplier: "NA", Certification: "NA" },
    certificateLink: undefined,
    docs: [],
  });
});

test("a reading below 0 stands in the table and is a gap in the chart, where gases of one unit share an axis", () => {
  setUserZone("Asia/Kolkata");
  onTestFinished(() => setUserZone());
  const run = {
    data: [
      { t: 1, so2: { v: "2.456" }, nox: { v: 1 } },
      { t: 2, so2: { v: -1, d: "x" } },
    ],
  };
  expect(rawTableData(run, thing).rows[1]).toMatchObject({ so2: "-1.00", so2_deviation: "-" });
  expect(makeFinalGraphData(run, thing).series_data).toMatchObject([
    {
      yAxis: 0,
      data: [
        [1000, 2.46],
        [2000, null],
      ],
    },
    { yAxis: 0, data: [[1000, 1]] },
  ]);
  const [so2, nox] = thing.parameters!;
  const mixed = makeFinalGraphData(run, { ...thing, parameters: [so2!, { ...nox!, unit: "mg" }] });
  expect(mixed.series_data).toMatchObject([{ yAxis: 0 }, { yAxis: 1 }]);
  expect(mixed.config).toMatchObject({
    timezone: "Asia/Kolkata",
    yAxis: [{ title: { text: "ppm" } }, { title: { text: "mg" } }],
  });
});

test("a run is followed live, and neither a slow reply nor a thin message rolls it back", async () => {
  const handlers: Record<string, (message: unknown) => void> = {};
  const socket = { on: (name: string, handler: () => void) => (handlers[name] = handler), close() {} };
  vi.mocked(openSocket).mockReturnValue(socket as never);
  let answer!: (reply: object) => void;
  vi.mocked(getServiceDetails).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  render(<CalibrationDetailsView client_id={1} calibrationId="7" thing={thing} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  });

  act(() => handlers.details_updated({ details: { rc_status: "ongoing", stages: [{ type: "purging" }] } }));
  await act(async () =>
    answer({ status: "success", data: { type: "zero", rc_status: "pending", stages: [] } }),
  );
  act(() => handlers.details_updated({ details: { rc_status: "", duration: 125 } }));

  for (const text of ["ongoing", "Purging", "02:05"]) expect(screen.getByText(text)).toBeTruthy();
  expect(screen.queryByText("Start")).toBeNull();

  // Each further message is followed at once, up to the result.
  const samples = [1, 2].map((t) => ({ t, so2: { v: 2 * t, d: 0 } }));
  act(() => handlers.details_updated({ details: { gas: "so2", data: samples.slice(0, 1) } }));
  expect(textsOf("output")).toEqual(["[[1000,2]]"]);
  const result = { message: "Passed", drift_percent: { so2: 1.5 } };
  act(() => handlers.details_updated({ details: { rc_status: "success", result, data: samples } }));
  expect(textsOf("output")).toEqual(["[[1000,2],[2000,4]]"]);
  expect(textsOf(".calibration-readings tr.ant-table-row")).toHaveLength(2);
  expect(textsOf(".calibration-state")).toEqual(["successPassedSensor Drift:SO2 : 1.50%"]);
});

test.each([
  [
    "at once",
    { status: "failure", message: "The analyser is busy." },
    undefined,
    "pending",
    "The analyser is busy.",
  ],
  // One that was just raised has no state yet.
  ["later", { status: "success" }, { message: "No gas." }, "", "No gas."],
  [
    "without a reason",
    { status: "success" },
    { message: "" },
    "pending",
    "The calibration could not be started.",
  ],
])("a start refused %s says so, and can be pressed again", async (_, answer, error, rc_status, words) => {
  const ask = vi.fn(async (..._asked: unknown[]) => answer);
  const socket = Object.assign(new FakeSocket(), { ask });
  vi.mocked(openSocket).mockReturnValue(socket.asPlatformSocket);
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: { rc_status } });
  const { unmount } = render(
    <CalibrationDetailsView client_id={1} calibrationId="7" thing={thing} onClose={() => {}} />,
    { wrapper: MemoryRouter },
  );
  const start = await screen.findByRole("button", { name: "Start" });
  // Neither stages nor values nor trends are there yet.
  expect(screen.getAllByText("Not started")).toHaveLength(3);
  await press("Start");
  expect(ask.mock.lastCall!.slice(0, 2)).toEqual(["svc::rc::start", { calibration_id: "7" }]);
  if (error) await act(async () => socket.receive("svc::rc::error_occurred", error));
  await screen.findByText(words);
  expect(start.className).not.toContain("loading");
  await press("Start");
  expect(ask).toHaveBeenCalledTimes(2);
  unmount();
  expect(socket.isClosed).toBe(true);
});

test("a start whose refusal was lost with the connection can be pressed again, but not at once", async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const socket = Object.assign(new FakeSocket(), { ask: async () => ({ status: "success" }) });
  vi.mocked(openSocket).mockReturnValue(socket.asPlatformSocket);
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: { rc_status: "pending" } });
  render(<CalibrationDetailsView client_id={1} calibrationId="7" thing={thing} onClose={() => {}} />, {
    wrapper: MemoryRouter,
  });
  const start = await screen.findByRole("button", { name: "Start" });
  await act(async () => start.click());
  expect(start.className).toContain("loading");
  await act(async () => socket.connect());
  // What happens to this run is told to whoever asks for it.
  expect(socket.sent).toEqual([{ name: "subscribe_to_service_details", payload: { service_id: "7" } }]);
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(start.className).toContain("loading");
  await act(() => vi.advanceTimersByTimeAsync(15_000));
  expect(start.className).not.toContain("loading");
  // What has happened while the connection was lost is in no message.
  vi.mocked(getServiceDetails).mockResolvedValue({ status: "success", data: finished });
  await act(async () => socket.connect());
  expect(textsOf(".calibration-state")).toEqual([expect.stringMatching(/^successPassed/)]);
});
