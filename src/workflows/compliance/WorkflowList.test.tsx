import { act, fireEvent, render, screen, waitFor, within } from "@testing-library/react";
import { expect, onTestFinished, test, vi } from "vitest";
import { getWorkflowReport, getWorkflowReports, updateWorkflowReport } from "@/data/endpoints/services";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import type { Thing, WorkflowReport } from "@/data/records";
import { RENEWAL } from "@/data/time";
import { choose, press, takeOut, textsOf, type } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import { emptyCatalogue, getStationList } from "./catalogue";
import { ComplianceWorkflow } from "./ComplianceWorkflow";
import { WorkflowDetails } from "./WorkflowDetails";
import { WorkflowFilters } from "./WorkflowFilters";
import { wholeList, WorkflowList } from "./WorkflowList";

vi.mock("@/data/endpoints/services");
vi.mock("@/data/endpoints/things");

const secondsOf = (text: string) => Date.parse(`${text}Z`) / 1000;
const workflow: WorkflowReport = {
  id: 9,
  station_type: "CEMS",
  station_name: "Stack 1",
  event: "Storm",
  category: "Power Failure",
  start_time: String(secondsOf("2026-11-10T08:00")),
  end_time: secondsOf("2026-11-11T09:30"),
  time_to_respond: secondsOf("2026-11-12T00:00"),
  time_to_action: secondsOf("2026-11-13T00:00"),
  assigned_to: "VELKA_Regulator",
  status: 2,
  description: "A mast came down",
  comment: [{ time: secondsOf("2026-11-11T07:00"), comment: "The crane is ordered" }],
};

test("each workflow that the filter leaves stands there with its days and its status, and a press opens it", async () => {
  const other = { ...workflow, id: 10, event: "Flood", category: "Site Down" };
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows: [other, workflow] });
  const open = vi.fn();
  const onView = vi.fn();
  render(
    <WorkflowList
      client_id={1}
      catalogue={{
        all_stations_list: { CEMS: [{ id: 5, name: "Stack 1", params: [] }] },
        all_parameters: {},
      }}
      view={{ ...wholeList, filter: { category: "Power Failure" }, page: 2 }}
      onView={onView}
      openAddPage={() => {}}
      openDetailsView={open}
    />,
  );
  const row = (await screen.findByText("Storm")).closest("tr")!;
  expect(
    within(row)
      .getAllByRole("cell")
      .map(({ textContent }) => textContent),
  ).toEqual([
    // Its number is that of the whole list.
    "2",
    "CEMS",
    "Stack 1",
    "Storm",
    "Power Failure",
    "10 Nov 2026",
    "11 Nov 2026",
    "12 Nov 2026",
    "13 Nov 2026",
    "VELKA_Regulator",
    "In Progress",
    "A mast came down",
  ]);
  expect(screen.queryByText("Flood")).toBeNull();
  fireEvent.click(screen.getByText("Storm"));
  expect(open).toHaveBeenCalledWith(expect.objectContaining({ id: 9 }));
  // So does a press anywhere on its row.
  fireEvent.click(row.lastElementChild!);
  expect(open.mock.calls.map(([{ id }]) => id)).toEqual([9, 9]);

  await choose("Select workflow category", "Site Down");
  await choose("Select station type", "CEMS");
  await choose("Select station", "Stack 1");
  await press("Apply");
  const filter = { category: "Site Down", station_type: "CEMS", station_list: "Stack 1" };
  expect(onView).toHaveBeenLastCalledWith({ filter, page: 1, pageSize: 20 });
});

test("what a colleague reports stands in the list after a while", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  const events = () => textsOf(".workflow-event");
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows: [] });
  render(<PageAt Page={ComplianceWorkflow} start="/workflow/compliance" />);
  await wait(0);
  screen.getByText("No workflows yet.");
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows: [workflow] });
  await wait(RENEWAL);
  expect(events()).toEqual(["Storm"]);
  // A filter that is being chosen stays meanwhile, and so does one that is applied.
  await choose("Select workflow category", "Site Down");
  const workflows = [workflow, { ...workflow, id: 10, event: "Flood", category: "Site Down" }];
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows });
  await wait(RENEWAL);
  expect(events()).toEqual(["Storm", "Flood"]);
  await press("Apply");
  await wait(RENEWAL);
  expect(events()).toEqual(["Flood"]);
});

test("each workflow says how far it is, and what it lacks is a dash", async () => {
  const bare = { id: 1, category: "Site Down", assigned_to: "VELKA_Regulator", description: "Down" };
  const statuses = [0, 1, "3", 4, undefined];
  const workflows = statuses.map((status, place) => ({ ...bare, id: place + 1, status })) as WorkflowReport[];
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows });
  render(<PageAt Page={ComplianceWorkflow} start="/workflow/compliance" />);
  await screen.findAllByText("Site Down");
  const rows = [...document.querySelectorAll("tr.ant-table-row")].map((row) =>
    textsOf("td", row).join(" | "),
  );
  const shown = ["Not Started", "Completed", "Closed", "Reopened", "-"].map(
    (status, place) =>
      `${place + 1} | - | - | - | Site Down | - | - | - | - | VELKA_Regulator | ${status} | Down`,
  );
  expect(rows).toEqual(shown);
});

test("a phone has a card for each workflow, page by page, and comes back from one to the same cards", async () => {
  vi.stubGlobal("innerWidth", 390);
  onTestFinished(() => void vi.unstubAllGlobals());
  const workflows = Array.from({ length: 22 }, (_, place) => ({ ...workflow, id: place + 101 }));
  workflows[0]!.category = "Site Down";
  // Of a time that was never set.
  workflows[21]!.time_to_action = 0;
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows });
  vi.mocked(getApplicationThingCategories).mockResolvedValue({ status: "success" } as never);
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things: [] });
  vi.mocked(getWorkflowReport).mockImplementation(async ({ id }) => ({
    status: "success",
    data: { ...workflow, comment: [{ time: 1, comment: `All about ${id}` }] },
  }));
  render(<PageAt Page={ComplianceWorkflow} start="/workflow/compliance" />);
  await screen.findAllByText("Storm");
  const cards = () => textsOf(".row-card");
  expect(cards()).toHaveLength(20);
  await press("Next Page");
  const days = "From10 Nov 2026To11 Nov 2026Time to Respond12 Nov 2026Time to Action13 Nov 2026";
  const card = `StormIn ProgressPower Failure | Stack 1${days}`;
  const last = [card, card.replace("13 Nov 2026", "-")];
  expect(cards()).toEqual(last);
  fireEvent.click(screen.getAllByText("Storm")[1]!);
  await screen.findByText("All about 122");
  // What was closed there is closed in the list, too.
  const closed = workflows.with(21, { ...workflows[21]!, status: 3 });
  vi.mocked(getWorkflowReports).mockResolvedValue({ status: "success", workflows: closed });
  await press("Back");
  await waitFor(() => expect(cards()).toEqual([last[0], last[1]!.replace("In Progress", "Closed")]));

  await press("Filters");
  await choose("Select workflow category", "Site Down");
  await press("Apply");
  expect(cards()).toEqual([card.replace("Power Failure", "Site Down")]);
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
  await press("Add Workflow");
  expect(textsOf("h1")).toEqual(["Add Workflow "]);
});

test("an opened workflow tells its story, and a new status is saved with its new period", async () => {
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: workflow });
  vi.mocked(updateWorkflowReport).mockResolvedValue({ status: "403", message: "Access denied" } as never);
  render(<WorkflowDetails client_id={1} workflow_id="9" openListPage={() => {}} />);
  await screen.findByText("The crane is ordered");
  const lines = [...document.querySelectorAll("dl > *, ol > *")].map(({ textContent }) => textContent);
  expect(lines).toEqual([
    "Station Type:CEMS",
    "Station Name:Stack 1",
    "Event:Storm",
    "Start Time:10 Nov 2026, 08:00",
    "End Time:11 Nov 2026, 09:30",
    "11 Nov 2026, 07:00The crane is ordered",
    "10 Nov 2026, 08:00A mast came down",
  ]);

  await choose("Status", "Closed");
  // A comment goes alone, and the status waits for its own press.
  vi.mocked(updateWorkflowReport).mockResolvedValueOnce({ status: "success" });
  const enter = () => {
    const field = screen.getByLabelText("Enter a comment");
    fireEvent.keyDown(field, { key: "Enter" });
    fireEvent.keyUp(field, { key: "Enter" });
  };
  enter();
  expect(updateWorkflowReport).not.toHaveBeenCalled();
  type("Enter a comment", "It stands again");
  const comment = [{ time: secondsOf("2026-11-11T08:00"), comment: "It stands again" }];
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: { ...workflow, comment } });
  await act(async () => enter());
  const ids = { client_id: 1, id: "9" };
  expect(updateWorkflowReport).toHaveBeenLastCalledWith(ids, { comment: "It stands again" });
  // It stands among the others then, and not in the field, or it would be sent twice.
  await screen.findByText("It stands again", { selector: "li *" });
  expect(screen.getByLabelText<HTMLInputElement>("Enter a comment").value).toBe("");
  type("End Time:", "12-11-2026 10:00");
  fireEvent.blur(screen.getByLabelText("End Time:"));
  await press("Update");
  await screen.findByText(/Access denied/);
  // What wasn't saved stays, also when the workflow is read anew.
  vi.mocked(updateWorkflowReport).mockResolvedValueOnce({ status: "success" });
  const asked = { ...workflow, comment: [{ time: 1, comment: "Who may close it?" }] };
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: asked });
  type("Enter a comment", "Who may close it?");
  await press("Comment");
  await screen.findByText("Who may close it?");
  expect(textsOf(".ant-select-content")).toEqual(["Closed"]);
  const end_time = secondsOf("2026-11-12T10:00");
  const closed = {
    ...workflow,
    end_time,
    status: 3,
    comment: [{ time: 1, comment: "Closed by the regulator" }],
  };
  vi.mocked(updateWorkflowReport).mockImplementation(async () => {
    vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: closed });
    return { status: "success" };
  });
  await press("Update");
  await screen.findByText("Workflow updated successfully!");
  expect(updateWorkflowReport).toHaveBeenLastCalledWith(ids, {
    status: 3,
    start_time: workflow.start_time,
    end_time,
  });
  await screen.findByText("Closed by the regulator");
  // What is saved no longer hides what others change.
  vi.mocked(updateWorkflowReport).mockResolvedValue({ status: "success" });
  vi.mocked(getWorkflowReport).mockResolvedValue({ status: "success", data: { ...closed, status: 4 } });
  type("Enter a comment", "Is it over?");
  await press("Comment");
  await waitFor(() => expect(textsOf(".ant-select-content")).toEqual(["Reopened"]));
});

test("the list is filtered by moments, too, and another category keeps the station but not its type", async () => {
  const onApply = vi.fn();
  const applied = { station_type: "CEMS", station_list: "Stack 1" };
  render(<WorkflowFilters catalogue={emptyCatalogue} applied={applied} onApply={onApply} />);
  for (const [name, value] of [
    ["From", "10/11/2026, 08:00"],
    ["To", "12/11/2026, 09:30"],
  ] as const) {
    type(name, value);
    fireEvent.blur(screen.getByLabelText(name));
  }
  await choose("Select workflow category", "Site Down");
  expect(onApply).not.toHaveBeenCalled();
  await press("Apply");
  expect(onApply).toHaveBeenCalledExactlyOnceWith({
    category: "Site Down",
    station_list: "Stack 1",
    start_time: secondsOf("2026-11-10T08:00"),
    end_time: secondsOf("2026-11-12T09:30"),
  });
});

test("a day that is picked for the filter counts whole, from its first minute to its last", async () => {
  vi.setSystemTime("2026-11-12T10:00Z");
  onTestFinished(() => void vi.useRealTimers());
  const onApply = vi.fn();
  render(<WorkflowFilters catalogue={emptyCatalogue} applied={{}} onApply={onApply} />);
  for (const name of ["From", "To"]) {
    fireEvent.mouseDown(screen.getByLabelText(name));
    fireEvent.click(screen.getByLabelText(name));
    await waitFor(() => expect(screen.getAllByTitle("2026-11-12")).toHaveLength(name === "To" ? 2 : 1));
    fireEvent.click(screen.getAllByTitle("2026-11-12").at(-1)!);
    await press("OK");
  }
  await press("Apply");
  expect(onApply).toHaveBeenCalledExactlyOnceWith({
    start_time: secondsOf("2026-11-12T00:00:00"),
    end_time: secondsOf("2026-11-12T23:59:59"),
  });
});

test("another type of stations in the filter lets go of the station that was chosen", async () => {
  const onApply = vi.fn();
  const catalogue = { all_stations_list: { CEMS: [], AAQMS: [] }, all_parameters: {} };
  const applied = { station_type: "CEMS", station_list: "Stack 1", category: "Site Down" };
  render(<WorkflowFilters catalogue={catalogue} applied={applied} onApply={onApply} />);
  await choose("Select station type", "AAQMS");
  expect(textsOf(".ant-select-content-has-value")).toEqual(["AAQMS", "Site Down"]);
  await press("Apply");
  expect(onApply).toHaveBeenCalledExactlyOnceWith({ station_type: "AAQMS", category: "Site Down" });
  // Each can be emptied again.
  await takeOut("Select station type");
  await press("Apply");
  expect(onApply).toHaveBeenLastCalledWith({ category: "Site Down" });
});

test("the stations to choose from are the customer's own, by the kinds that its application has", async () => {
  const types = [
    { id: 21, name: "CEMS", parameter_details: [{ key: "so2", name: "SO2" }] },
    { id: 18, name: "DG Set", parameter_details: [{ key: "fuel", name: "Fuel" }] },
    { id: 44, name: "Camera", parameter_details: [] },
  ];
  vi.mocked(getApplicationThingCategories).mockResolvedValue({
    status: "success",
    applications: [{ id: 16, categories: [21, 44] }],
    things_categories: types,
  } as never);
  const things = [
    { id: 5, name: "Stack 1", category: 21, parameters: [{ key: "so2" }] },
    { id: 6, name: "DG 1", category: 18, parameters: [{ key: "fuel" }] },
    { id: 7, name: "Gate", category: 44 },
  ] as Thing[];
  vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things });
  const customer = { client_id: 3001, application_id: 16 };
  expect(await getStationList(customer)).toEqual({
    all_stations_list: { CEMS: [{ id: 5, name: "Stack 1", params: ["so2"] }] },
    all_parameters: { so2: "SO2" },
  });
  // All applications with their kinds are the owner's.
  const asked = [getApplicationThingCategories, getClientThingsList].map(
    (one) => vi.mocked(one).mock.lastCall,
  );
  expect(asked).toEqual([[12], [customer]]);
});
