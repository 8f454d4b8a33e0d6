import { render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { press, textsOf } from "@/kit/fake-user";
import { ScheduledReportsList } from "./ScheduledReportsList";

test("a partner who edits the schedule of a customer's report chooses among that customer's things", async () => {
  const schedule = {
    id: 9,
    name: "Stores",
    report_type: "DG Run Report",
    frequency: 7,
    start_date: 1_772_433_000,
    things_client_id: 3001,
    additional_data: JSON.stringify({ things: [8], user_ids: [], duration: "last_week", format: "csv" }),
  };
  const answers = {
    "/customers/1100/scheduled-reports/list": { data: [schedule] },
    "/clients/3001/applications/16/things/list": { things: [{ id: 8, name: "North" }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  render(<ScheduledReportsList client_id={1100} application_id={17} />);
  await screen.findByLabelText(/Stores/);
  await press("Actions for DG Run Report [Stores]");
  await press("Edit");
  await screen.findByDisplayValue("Stores");
  expect(textsOf(".ant-drawer").join()).toMatch(/Select Things\*NorthUsers/);
  vi.unstubAllGlobals();
});
