import { fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { formatTime, readIsoTime } from "@/data/time";
import type { ReportProps } from "./definition";
import { reportPage } from "./ReportPage";
import { sampleThing } from "./samples";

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
      {
        columns: [{ dataIndex: "asked", title: "Asked" }],
        rows: [{ asked: asked + (onlyRunDays ? ", runs" : "") }],
      },
    ],
  },
  worker: () => {
    throw new Error("One thing needs none.");
  },
});

const open = (changes: Partial<ReportProps>) => {
  const location = { pathname: "/reports/sample", search: "" };
  const history = { location, replace: vi.fn() };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history, ...changes };
  render(<Report {...(page as unknown as ReportProps)} />);
  return history;
};

beforeEach(() => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T14:05") * 1000, toFake: ["Date"] });
});

test("a report is about the thing of the open tab, and the days that were chosen", async () => {
  const history = open({});
  await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar");
  fireEvent.click(screen.getByRole("tab", { name: "Thing 2" }));
  await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(await screen.findByTitle("Yesterday"));
  await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar");
  expect(history.replace.mock.lastCall).toEqual(["/reports/sample?things=all&period=Yesterday&tab=2"]);
  fireEvent.click(screen.getByRole("switch"));
  await screen.findByText("5/16, thing 1, 02 Mar to 02 Mar, runs");
});

test.each([true, false])("a report can be scheduled by those who may: %s", async (isScheduledReport) => {
  open({ isScheduledReport });
  await screen.findByText(/thing 1/);
  expect(screen.queryAllByRole("button", { name: "Schedule" })).toHaveLength(isScheduledReport ? 1 : 0);
});
