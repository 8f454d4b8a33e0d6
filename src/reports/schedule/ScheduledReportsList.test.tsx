import { render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { tellLostAnswer } from "@/data/requests/lost-answers";
import { press, textsOf, type } from "@/kit/fake-user";
import { ScheduledReportsList } from "./ScheduledReportsList";

const schedule = {
  id: 9,
  name: "Stores",
  report_type: "DG Run Report",
  frequency: 7,
  start_date: 1_772_433_000,
  things_client_id: 3001,
  additional_data: JSON.stringify({ things: [8], user_ids: [3], duration: "last_week", format: "csv" }),
};

afterEach(() => void vi.unstubAllGlobals());

test("a partner who edits the schedule of a customer's report chooses among that customer's things, and reads it as it is then", async () => {
  const list = { data: [schedule] };
  const answers = {
    "/customers/1100/scheduled-reports/list": list,
    "/clients/3001/applications/16/things/list": { things: [{ id: 8, name: "North" }] },
  };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  render(<ScheduledReportsList client_id={1100} application_id={17} />);
  await screen.findByLabelText(/Stores/);
  await press("Actions for DG Run Report [Stores]");
  await press("Edit");
  await screen.findByDisplayValue("Stores");
  // Its user has left since.
  expect(textsOf(".ant-drawer").join()).toMatch(/Select Things\*NorthUsers\*Unknown userStart/);
  type("Report Name*", "Yard");
  list.data = [{ ...schedule, name: "Yard" }];
  await press("Update");
  await vi.waitFor(() => expect(textsOf(".schedule-list p[title]")).toEqual(["DG Run Report [Yard] "]));
});

test("schedules whose change got no answer are shown as the platform has them", async () => {
  const list = { data: [{ ...schedule, status: 1 }] };
  vi.stubGlobal("fetch", fakeAnswers({ "/scheduled-reports/list": list }).fetch);
  render(<ScheduledReportsList client_id={1100} application_id={17} />);
  await screen.findByLabelText(/Stores/);
  expect(textsOf(".schedule-list p[title]")).toEqual(["DG Run Report [Stores] "]);
  list.data = [{ ...schedule, status: 2 }];
  tellLostAnswer();
  await vi.waitFor(() =>
    expect(textsOf(".schedule-list p[title]")).toEqual(["DG Run Report [Stores] Paused"]),
  );
});

test.each([
  [
    "Pause",
    1,
    "edit",
    { status: 2 },
    ["DG Run Report [Stores] Paused"],
    /^Scheduled report paused succ.*Stores/,
  ],
  ["Start", 2, "edit", { status: 1 }, ["DG Run Report [Stores] "], /^Scheduled report started succ.*Stores/],
  ["Delete", 1, "delete", undefined, [], /Stores.*deleted successfully$/],
])(
  "who is refused to %s a schedule is told so, and can try again",
  async (action, status, change, body, left, told) => {
    const list = { data: [{ ...schedule, status }] };
    const path = `/customers/1100/scheduled-reports/9/${change}`;
    const answers: Record<string, object> = {
      "/scheduled-reports/list": list,
      [path]: { status: "403", message: `No right to ${action}` },
    };
    const platform = fakeAnswers(answers);
    vi.stubGlobal("fetch", platform.fetch);
    render(<ScheduledReportsList client_id={1100} application_id={17} />);
    await screen.findByLabelText(/Stores/);
    await press("Actions for DG Run Report [Stores]");
    await press(action);
    // There may be several of one kind.
    expect(textsOf(".question-about").at(-1)).toBe("DG Run Report [Stores]");
    await press("Yes");
    await screen.findByText(`No right to ${action}`);
    answers[path] = {};
    list.data = body ? [{ ...schedule, ...body }] : [];
    await press("Yes");
    await vi.waitFor(() => expect(textsOf(".schedule-list p[title]")).toEqual(left));
    await screen.findByText(told);
    expect(platform.taken()).toEqual([1, 2].map(() => (body ? [path, body] : [path])));
  },
);
