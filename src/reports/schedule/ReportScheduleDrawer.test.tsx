import { render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { choose, press, type } from "@/kit/fake-user";
import { ReportScheduleDrawer } from "./ReportScheduleDrawer";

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
    ],
  },
  "/customers/1100/scheduled-reports/list": { data: [{ ...stored, id: 8, name: "Other" }, stored] },
};

test("a schedule is saved as its form says, and one that is refused stays as it was filled in", async () => {
  const edit = "/customers/1100/scheduled-reports/9/edit";
  const platform = fakeAnswers(answers);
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
      all_things_list={[7, 8].map((id) => ({ id, name: `DG ${id}` }))}
      // Its list was read before somebody changed it.
      formData={{ ...stored, name: "Old" }}
      scheduleDrawerClosed={closed}
      getScheduleReportData={reloaded}
    />,
  );
  await screen.findByDisplayValue("Stores");
  type("Report Name*", "Yard");
  await choose("Select Things*", "DG 8");
  await choose("Users*", "Bo");
  await choose("Report Data Duration *", "Yesterday");
  await press("PDF");
  await press("Update");
  await screen.findAllByText("Access denied");
  expect([closed.mock.calls, reloaded.mock.calls]).toEqual([[], []]);

  vi.stubGlobal("fetch", platform.fetch);
  await press("Update");
  await vi.waitFor(() => expect(closed).toHaveBeenCalledOnce());
  expect(reloaded).toHaveBeenCalledOnce();
  const additional_data = {
    things: [7, 8],
    user_ids: [3, 4],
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
        date: "2026-03-02T06:30:00.000Z",
        start_date,
        things_client_id: 3001,
        additional_data,
      },
    ],
  ]);
});
