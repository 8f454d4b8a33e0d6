import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { formatTime, readIsoTime } from "@/data/time";
import { ReportScheduleDrawer } from "../schedule/ReportScheduleDrawer";
import type { ReportProps } from "./definition";
import { reportPage } from "./ReportPage";
import { sampleThing } from "./samples";

vi.mock("../schedule/ReportScheduleDrawer", () => ({ ReportScheduleDrawer: vi.fn(() => null) }));

const day = (at: number) => formatTime(at, "DD MMM");

/** It tells what it was asked to be about. */
const Report = reportPage({
  id: "sample",
  texts: { header: "Sample Report", fileTitle: "", fileName: "", scheduleType: "Sample" },
  things: async () => [1, 2].map((id) => sampleThing(id, [])),
  hasRunSwitch: true,
  load: async ({ ids, thing_ids, range }) =>
    `${ids.client_id}/${ids.application_id}, thing ${thing_ids}, ${range.map(day).join(" to ")}`,
  builder: {
    name: "sample",
    build: (asked, _, { onlyRunDays }) => [
      { columns: [], rows: [], note: asked + (onlyRunDays ? ", runs" : "") },
    ],
  },
  Body: ({ section }) => <p>{section.note}</p>,
  chooser: ({ isOpen, selection, onApply }) =>
    isOpen && <button onClick={() => onApply({ ...selection, ids: [1] })}>Only Thing 1</button>,
  worker: () => {
    throw new Error("One thing needs none.");
  },
});

const open = (changes: Partial<ReportProps>, search = "") => {
  const location = { pathname: "/reports/sample", search };
  const history = { location, replace: vi.fn() };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history, ...changes };
  render(<Report {...(page as unknown as ReportProps)} />);
  return history;
};

beforeEach(() => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T14:05") * 1000, toFake: ["Date"] });
});

test("a report is about the chosen thing whose tab is open, and says so in its address", async () => {
  const history = open({});
  await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar");
  fireEvent.click(screen.getByText("Thing 2"));
  await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
  expect(history.replace.mock.lastCall).toEqual(["/reports/sample?things=all&period=Last_30_Days&tab=2"]);
  fireEvent.click(screen.getByText("Customize"));
  fireEvent.click(screen.getByText("Only Thing 1"));
  await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar");
});

test("a report is about the things in its address and the chosen days, or those of them with a run", async () => {
  const history = open({}, "?things=%5B2%5D&period=Last_30_Days");
  await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
  fireEvent.mouseDown(screen.getByLabelText("Date range"));
  fireEvent.click(await screen.findByTitle("Yesterday"));
  await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar");
  expect(history.replace.mock.lastCall).toEqual(["/reports/sample?things=%5B2%5D&period=Yesterday"]);
  fireEvent.click(screen.getByLabelText(/Only Show Dates With Run hour/));
  await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar, runs");
});

test("who may schedule a report does so with the things and days on its page; others can't", async () => {
  open({});
  await screen.findByText(/thing 1/);
  expect(screen.queryByRole("button", { name: "Schedule" })).toBeNull();
  cleanup();
  open({ isScheduledReport: true });
  await screen.findByText(/thing 1/);
  fireEvent.click(screen.getByRole("button", { name: "Schedule" }));
  expect(vi.mocked(ReportScheduleDrawer).mock.lastCall![0]).toMatchObject({
    report_type: "Sample",
    client_id: 5,
    app_id: 16,
    selected_things: [1, 2],
    all_things_list: [{ id: 1 }, { id: 2 }],
    period: [readIsoTime("2026-02-01"), readIsoTime("2026-03-03T23:59:59")],
  });
});
