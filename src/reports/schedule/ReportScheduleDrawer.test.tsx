import { act, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { choose, enterDate, entriesIn, press, textsOf, type } from "@/kit/fake-user";
import { ReportScheduleDrawer } from "./ReportScheduleDrawer";

Element.prototype.scrollIntoView = () => {};

beforeEach(() => vi.useFakeTimers({ now: readIsoTime("2026-03-10T12:00") * 1000, toFake: ["Date"] }));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const start_date = readIsoTime("2026-03-02T06:30");
const stored = {
  id: 9,
  report_type: "DG Run Report",
  name: "Stores",
  status: 1,
  frequency: 7,
  start_date,
  things_client_id: 3001,
  additional_data: JSON.stringify({
    things: [7],
    user_ids: [3],
    duration: "last_week",
    format: "csv",
    recipients: ["a@b.example"],
  }),
};
const answers = {
  "/clients/1100/applications/17/users/list": {
    user_details: [
      { contact_id: 3, first_name: "Asha", email: "asha@b.example", things: "*" },
      { contact_id: 4, first_name: "Bo", email: "bo@b.example", things: "*" },
      { contact_id: 5, first_name: "Cy", things: "*" },
    ],
  },
  "/customers/1100/scheduled-reports/list": { data: [{ ...stored, id: 8, name: "Other" }, stored] },
};

test("a schedule is saved as its form says, and one that is refused stays as it was filled in", async () => {
  const edit = "/customers/1100/scheduled-reports/9/edit";
  // A colleague adds a user while the form is open.
  const shared = { ...JSON.parse(stored.additional_data), user_ids: [3, 5] };
  const platform = fakeAnswers({
    ...answers,
    "/customers/1100/scheduled-reports/list": {
      data: [{ ...stored, additional_data: JSON.stringify(shared) }],
    },
  });
  const refusing = fakeAnswers({ ...answers, [edit]: { status: "403", message: "Access denied" } });
  vi.stubGlobal("fetch", refusing.fetch);
  const [closed, reloaded] = [vi.fn(), vi.fn()];
  render(
    <ReportScheduleDrawer
      report_type="DG Run Report"
      client_id={3001}
      app_id={16}
      parent_client_id={1100}
      parent_application_id={17}
      zone="Asia/Kolkata"
      all_things_list={[7, 8].map((id) => ({ id, name: `DG ${id}` }))}
      // Its list was read before somebody changed it.
      formData={{ ...stored, name: "Old" }}
      scheduleDrawerClosed={closed}
      getScheduleReportData={reloaded}
    />,
  );
  await screen.findByDisplayValue("Stores");
  screen.getByDisplayValue("02 Mar 2026, 12:00");
  screen.getByText("You'll get the reports every week on Monday at 12:00");
  type("Report Name*", "Yard");
  await choose("Select Things*", "DG 8");
  await choose("Users*", "Bo");
  await choose("Report Data Duration *", "Yesterday");
  screen.getByText("00:00 of 09 Mar 2026 to 23:59 of 09 Mar 2026");
  await press("PDF");
  await act(async () => enterDate(document.querySelector(".ant-picker input")!, "02 Mar 2026, 14:15"));
  await press("OK");
  expect(entriesIn(".ant-drawer").slice(0, 5)).toEqual([
    "Report Name*: Yard",
    "Select Things*: DG 7DG 8",
    "Users*: AshaBo",
    "Start Date & Time *: You'll get the reports every week on Monday at 14:1502 Mar 2026, 14:15",
    "Scheduling Frequency *: Weekly",
  ]);
  await press("Update");
  await screen.findAllByText("Access denied");
  expect([closed.mock.calls, reloaded.mock.calls]).toEqual([[], []]);

  vi.stubGlobal("fetch", platform.fetch);
  await press("Update");
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  await screen.findByText("Scheduled report updated successfully");
  expect(reloaded).toHaveBeenCalledOnce();
  const additional_data = {
    things: [7, 8],
    user_ids: [3, 5, 4],
    duration: "yesterday",
    format: "pdf",
    recipients: ["a@b.example"],
  };
  expect(platform.taken()).toEqual([
    [
      edit,
      {
        id: 9,
        name: "Yard",
        report_type: "DG Run Report",
        frequency: "7",
        date: "2026-03-02T08:45:00.000Z",
        start_date: readIsoTime("2026-03-02T08:45"),
        things_client_id: 3001,
        additional_data,
      },
    ],
  ]);
});

test("a partner's schedule covers what its filters say, and each empties those behind it", async () => {
  const things = [
    { id: 7, name: "DG 7", category: 18, customer_id: 11 },
    { id: 8, name: "DG 8", category: 18, customer_id: 21 },
  ];
  const customers = [
    { id: 11, name: "Mills", vendor_id: 1100 },
    { id: 21, name: "Dairy", vendor_id: 1100 },
  ];
  const report_type = "Data Availability Report";
  const data = { ...JSON.parse(stored.additional_data), thing_category: 18, customer_id: 11, format: "xls" };
  const formData = { ...stored, report_type, things_client_id: 1100, additional_data: JSON.stringify(data) };
  const platform = fakeAnswers({
    "/clients/1100/applications/17/users/list": answers["/clients/1100/applications/17/users/list"],
    "/scheduled-reports/list": { data: [formData] },
    "/vendors/1100/applications/17/things/list": { things, things_categories: [{ id: 18, name: "DG Set" }] },
    "/customers/list": { customers },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const closed = vi.fn();
  render(
    <ReportScheduleDrawer
      report_type={report_type}
      formData={formData}
      client_id={1100}
      app_id={17}
      scheduleDrawerClosed={closed}
    />,
  );
  await screen.findByText("DG 7");
  // Only the platform's staff have partners.
  expect(screen.queryByLabelText("Select Partner")).toBeNull();
  await choose("Select Customer", "Dairy");
  expect(screen.queryByText("DG 7")).toBeNull();
  await choose("Select Things", "DG 8");
  // Its day is over, and its hour can still be changed.
  await act(async () => enterDate(document.querySelector(".ant-picker input")!, "02 Mar 2026, 08:45"));
  await press("OK");
  await press("Daily");
  await press("Update");
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  expect(platform.taken()).toMatchObject([
    [
      "/customers/1100/scheduled-reports/9/edit",
      {
        frequency: "2",
        start_date: readIsoTime("2026-03-02T08:45"),
        additional_data: { ...data, thing_category: 18, customer_id: 21, things: [8] },
      },
    ],
  ]);
});

test("the platform's staff can have the figures of another partner mailed, whose customers are offered then", async () => {
  const report_type = "Data Availability Report";
  const data = { things: [7], user_ids: [3], partner_id: 10, customer_id: 11, duration: "yesterday" };
  const formData = { ...stored, report_type, things_client_id: 1, additional_data: JSON.stringify(data) };
  const platform = fakeAnswers({
    "/clients/1/applications/12/users/list": answers["/clients/1100/applications/17/users/list"],
    "/scheduled-reports/list": { data: [formData] },
    "/vendors/1/applications/12/things/list": {
      things: [
        { id: 7, name: "DG 7", category: 18, vendor_id: 10, customer_id: 11 },
        { id: 8, name: "DG 8", category: 18, vendor_id: 20, customer_id: 21 },
      ],
    },
    "/customers/list": {
      customers: [
        { id: 10, name: "Hire", is_vendor: 1 },
        { id: 20, name: "Power", is_vendor: 1 },
        { id: 11, name: "Mills", vendor_id: 10 },
        { id: 21, name: "Dairy", vendor_id: 20 },
      ],
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const closed = vi.fn();
  const subject = { report_type, formData, client_id: 1, app_id: 12 };
  render(<ReportScheduleDrawer {...subject} scheduleDrawerClosed={closed} />);
  await screen.findByText("Mills");
  await choose("Select Partner", "Power");
  await choose("Select Customer", "Dairy");
  expect(screen.queryByTitle("Mills")).toBeNull();
  await press("Update");
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  const [[path, body]] = platform.taken() as [[string, { additional_data: object }]];
  expect([path, body.additional_data]).toEqual([
    "/customers/1/scheduled-reports/9/edit",
    {
      things: [],
      user_ids: [3],
      partner_id: 20,
      customer_id: 21,
      duration: "yesterday",
      format: "xls",
      recipients: [],
    },
  ]);
});

test("a schedule that lacks something isn't saved, nor one for somebody without an email address, until that is mended", async () => {
  const platform = fakeAnswers(answers);
  const closed = vi.fn();
  vi.stubGlobal("fetch", platform.fetch);
  render(
    <ReportScheduleDrawer
      report_type="DG Run Report"
      client_id={1100}
      app_id={17}
      all_things_list={[7, 8].map((id) => ({ id, name: `DG ${id}` }))}
      scheduleDrawerClosed={closed}
    />,
  );
  await screen.findByText("Report Name*");
  await press("Schedule");
  expect(textsOf(".ant-form-item-explain")).toEqual([
    "Please enter thing",
    "Please enter user",
    "Please enter date & time",
  ]);
  // Of a month's last day it has to be said which day is meant.
  await act(async () => enterDate(document.querySelector(".ant-picker input")!, "31 Mar 2026, 09:00"));
  await press("OK");
  await press("Schedule");
  screen.getByText("Please enter scheduling frequency");
  await choose("Users*", "Cy");
  screen.getByText("User(s) selected has no email id");
  expect(screen.getByText("Schedule").closest("button")!.disabled).toBe(true);
  expect(platform.taken()).toEqual([]);

  await choose("Users*", "Cy");
  await choose("Users*", "Bo");
  await choose("Select Things*", "DG 8");
  await press("Daily");
  await press("Schedule");
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  await screen.findByText("Report scheduled successfully");
  const start_date = readIsoTime("2026-03-31T09:00");
  expect(platform.taken()).toEqual([
    [
      "/customers/1100/scheduled-reports/add",
      {
        report_type: "DG Run Report",
        frequency: "2",
        date: "2026-03-31T09:00:00.000Z",
        start_date,
        things_client_id: 1100,
        additional_data: {
          recipients: [],
          things: [8],
          user_ids: [4],
          duration: "last_30_days",
          format: "csv",
        },
      },
    ],
  ]);
});

test.each([
  ["DG Run Report", ["Select Things*", "Report Data Duration *"], ["Hourly"], ["CSV", "PDF", "XLS"]],
  ["DG Fault Report", ["Select Things*", "Report Data Duration *"], ["Hourly"], ["PDF"]],
  ["DG Daily Report", ["Select Things*", "Report Data Duration *"], [], ["CSV", "PDF", "XLS"]],
  ["Summary Lifetime report", [], ["Hourly"], ["CSV", "PDF", "XLS"]],
])("who schedules a %s is asked for what it needs", async (report_type, fields, hourly, formats) => {
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  render(
    <ReportScheduleDrawer
      report_type={report_type}
      client_id={1100}
      app_id={17}
      scheduleDrawerClosed={() => {}}
    />,
  );
  await screen.findByText("Report Name*");
  expect(screen.queryAllByText(/^(Select Things|Report Data)/).map((label) => label.textContent)).toEqual(
    fields,
  );
  const often = ["Daily", "Weekly", "Monthly", "Yearly"];
  expect(textsOf(".schedule-choice label")).toEqual([...hourly, ...often, ...formats]);
});

test.each([
  ["users", "/clients/1100/applications/17/users/list"],
  ["customer's things", "/clients/3001/applications/16/things/list"],
  ["stored schedules", "/customers/1100/scheduled-reports/list"],
])("without the %s none can be changed, and another try brings its form", async (_, refused) => {
  const things = { things: [{ id: 7, name: "North" }] };
  const all: Record<string, object> = { ...answers, "/clients/3001/applications/16/things/list": things };
  const platform = fakeAnswers(all);
  const answer = all[refused]!;
  all[refused] = { status: "failure", message: "Too busy." };
  vi.stubGlobal("fetch", platform.fetch);
  const run = { report_type: "DG Run Report", client_id: 1100, app_id: 17, formData: stored };
  render(<ReportScheduleDrawer {...run} scheduleDrawerClosed={() => {}} />);
  await screen.findByText("Too busy.");
  expect(screen.queryByText("Report Name*")).toBeNull();
  all[refused] = answer;
  await press("Try again");
  await screen.findByDisplayValue("Stores");
  expect(textsOf(".ant-select-selection-item").slice(0, 2)).toEqual(["North", "Asha"]);
});
