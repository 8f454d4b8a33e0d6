import { act, cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import type { Thing } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { formatTime, readIsoTime } from "@/data/time";
import type { ReportProps } from "./definition";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import { reportPage } from "./ReportPage";
import { sampleThing } from "./samples";

const day = (at: number) => formatTime(at, "DD MMM");

let listed: number[];
const listThings = vi.fn(async () => listed.map((id) => sampleThing(id, [])));
/** Answers at once, unless a test has it refuse or wait. */
const platform = vi.fn(async (_asked: string) => {});

/** It tells what it was asked to be about. */
const Report = reportPage({
  id: "sample",
  texts: { header: "Sample Report", fileTitle: "", fileName: "", scheduleType: "Sample" },
  things: () => listThings(),
  hasRunSwitch: true,
  load: async ({ ids, thing_ids, range }) => {
    const asked = `${ids.client_id}/${ids.application_id}, thing ${thing_ids}, ${range.map(day).join(" to ")}`;
    await platform(asked);
    return asked;
  },
  builder: {
    name: "sample",
    build: (asked, _, { onlyRunDays }) => [
      { columns: [], rows: [], note: asked + (onlyRunDays ? ", runs" : "") },
    ],
  },
  Body: ({ section }) => <p>{section.note}</p>,
  chooser: ({ isOpen, selection, onApply, onCancel }) =>
    isOpen && (
      <>
        <p>{`Chosen: ${selection.ids} of ${selection.range}`}</p>
        <button onClick={() => onApply({ ...selection, ids: [1] })}>Only Thing 1</button>
        <button onClick={() => onApply({ ...selection, ids: [2, 1] })}>Thing 2 first</button>
        <button onClick={onCancel}>Cancel</button>
      </>
    ),
  worker: () => {
    throw new Error("One thing needs none.");
  },
});

const reportOf = (changes: Partial<ReportProps>, search = "") => {
  const location = { pathname: "/reports/sample", search };
  const history = { location, replace: vi.fn(), returnTo: vi.fn<(path: string) => void>() };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history, ...changes };
  return { history, report: <Report {...(page as unknown as ReportProps)} /> };
};
const open = (changes: Partial<ReportProps>, search = "") => {
  const { history, report } = reportOf(changes, search);
  render(report);
  return history;
};

beforeEach(() => {
  listed = [1, 2];
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T14:05") * 1000, toFake: ["Date"] });
});

test("a report is about the chosen thing whose tab is open, and says so in its address", async () => {
  const history = open({});
  await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar");
  expect(textsOf("h1")).toEqual(["Sample Report"]);
  expect(screen.queryByText("Only Thing 1")).toBeNull();
  fireEvent.click(screen.getByText("Thing 2"));
  await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
  expect(history.replace.mock.lastCall).toEqual(["/reports/sample?things=all&period=Last_30_Days&tab=2"]);
  fireEvent.click(screen.getByText("Customize"));
  screen.getByText("Chosen: 1,2 of Last 30 Days");
  await press("Thing 2 first");
  await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
  expect(textsOf("[role=tab]")).toEqual(["Thing 2", "Thing 1"]);
  await press("Customize");
  fireEvent.click(screen.getByText("Only Thing 1"));
  await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar");
  expect([screen.queryByText("Only Thing 1"), screen.queryByText("Thing 2")]).toEqual([null, null]);
  // Who comes back to it, or reloads, finds that choice.
  expect(history.replace.mock.lastCall).toEqual(["/reports/sample?things=%5B1%5D&period=Last_30_Days"]);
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
  // It stays so for other days.
  await choose("Date range", "Today");
  await screen.findByText("5/16, thing 2, 03 Mar to 03 Mar, runs");
  // Whoever changes it begins with what it shows, and cancels without changing anything.
  await press("Customize");
  screen.getByText("Chosen: 2 of Today");
  await press("Cancel");
  screen.getByText("5/16, thing 2, 03 Mar to 03 Mar, runs");
});

test("of many things some are chosen first, and who cancels that is back at the reports; later, at the report", async () => {
  listed = [1, 2, 3, 4, 5, 6, 7];
  const { returnTo: fromReport } = open({}, "?things=[2]&period=Yesterday");
  await screen.findByText(/thing 2/);
  fireEvent.click(screen.getByLabelText("Customize"));
  fireEvent.click(await screen.findByText("Cancel"));
  expect(fromReport).not.toHaveBeenCalled();
  cleanup();
  const { returnTo } = open({ logged_in_user_client_id: 5 });
  fireEvent.click(await screen.findByText("Cancel"));
  expect(returnTo.mock.calls).toEqual([["/reports"]]);
});

test("a partner who turns to another customer reads the report of that one", async () => {
  const { rerender } = render(reportOf({ client_id: 5 }).report);
  await screen.findByText(/^5.16, thing 1/);
  listed = [3];
  rerender(reportOf({ client_id: 6 }).report);
  await screen.findByText(/^6.16, thing 3/);
  expect(screen.queryByText("Thing 1")).toBeNull();
  // Of the machines that a partner rents out, each customer has some.
  listed = [4];
  rerender(reportOf({ client_id: 6, filter_client_id: 31 }).report);
  await screen.findByText(/^6.16, thing 4/);
  listed = [5];
  rerender(reportOf({ client_id: 6, filter_client_id: 31, is_rental_selected: true }).report);
  await screen.findByText(/^6.16, thing 5/);
});

test("only those who may schedule a report can, begin with its things and period, and choose among their own users", async () => {
  const users = { user_details: [{ contact_id: 3, first_name: "Asha" }] };
  vi.stubGlobal("fetch", fakeAnswers({ "/clients/1100/applications/17/users/list": users }).fetch);
  open({});
  await screen.findByText(/thing 1/);
  expect(screen.queryByLabelText("Schedule")).toBeNull();
  cleanup();
  // Where the partner is, the next day has begun.
  const parent_timezone = "Pacific/Auckland";
  const ofPartner = { parent_client_id: 1100, parent_application_id: 17, parent_timezone };
  listed = [1, 2, 3];
  open({ isScheduledReport: true, ...ofPartner }, "?things=[2,3]&period=Yesterday");
  await screen.findByText(/thing 2/);
  fireEvent.click(screen.getByLabelText("Schedule"));
  await screen.findByText(/Report Name/);
  const drawer = screen.getByRole("dialog", { hidden: true });
  const begun =
    /Base Report - Sample.*Select Things\*Thing 2Thing 3Users.*Duration \*Yesterday.*00:00 of 03 Mar 2026 to/;
  expect(drawer.textContent).toMatch(begun);
  await choose("Users*", "Asha");
  fireEvent.click(within(drawer).getByLabelText("Close"));
  await vi.waitFor(() => expect(screen.queryByText(/Report Name/)).toBeNull());
  vi.unstubAllGlobals();
});

test.each([
  ["a plan of one month leaves out days of two months ago", 1, false],
  ["without a limit in the plan, those are offered", undefined, true],
])("%s", async (_, months, isOffered) => {
  vi.setSystemTime(readIsoTime("2026-05-10T14:05") * 1000);
  open({ plan_description: { maximum_pre_defined_report_time_aggr_allowed: months } });
  await screen.findByText(/thing 1/);
  fireEvent.mouseDown(screen.getByRole("combobox", { name: "Date range" }));
  fireEvent.click(await screen.findByTitle("Custom"));
  const day = await screen.findByTitle("2026-03-31");
  expect(!day.className.includes("disabled")).toBe(isOffered);
  // Nothing is known yet of the days to come.
  const canBeChosen = (at: string) => !screen.getAllByTitle(at)[0]!.className.includes("disabled");
  expect(["2026-05-10", "2026-05-11"].map(canBeChosen)).toEqual([true, false]);
});

test("a report that can't be had says so, and is there when it is tried again", async () => {
  platform.mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  open({});
  await screen.findByText("No network");
  await press("Try again");
  expect(await screen.findByText(/thing 1/)).toBeTruthy();
});

test.each<[string, () => Promise<void>]>([
  ["another thing", () => press("Thing 2")],
  ["other days", () => choose("Date range", "Yesterday")],
  ["the days with a run", () => press(/Only Show Dates With Run hour/)],
  [
    "fewer things",
    async () => {
      await press("Customize");
      await press("Only Thing 1");
    },
  ],
])("where the figures of %s can't be had, the former ones don't pass for them", async (_, turn) => {
  open({});
  await screen.findByText(/thing 1/);
  platform.mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  await turn();
  await screen.findByText("No network");
  expect(screen.queryByText(/thing \d/)).toBeNull();
});

test("days that are chosen while the things load are those of the report", async () => {
  let answer = (_things: Thing[]) => {};
  listThings.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  open({}, "?things=[2]&period=Last_30_Days");
  await choose("Date range", "Yesterday");
  await act(async () => answer([1, 2].map((id) => sampleThing(id, []))));
  expect(await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar")).toBeTruthy();
});

test("who opens another address of the report in the same window reads what that one names", async () => {
  const { rerender } = render(reportOf({}, "?things=[1]&period=Yesterday").report);
  await screen.findByText("5/16, thing 1, 02 Mar to 02 Mar");
  const period = () => textsOf(".report-header-period .ant-select-content");
  expect(period()).toEqual(["Yesterday"]);
  rerender(reportOf({}, "?things=[2]&period=Today").report);
  await screen.findByText("5/16, thing 2, 03 Mar to 03 Mar");
  expect(period()).toEqual(["Today"]);
  // Such as the one behind a machine's card.
  rerender(reportOf({}, "?thing_id=1").report);
  expect(await screen.findByText("5/16, thing 1, 01 Feb to 03 Mar")).toBeTruthy();
});

test("who turns to another thing before the first has come reads that one, whichever comes last", async () => {
  let answer = () => {};
  platform.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  open({});
  await screen.findByText("Thing 2");
  await press("Thing 2");
  await screen.findByText(/thing 2/);
  await act(async () => answer());
  expect(screen.getByText(/thing \d/).textContent).toMatch(/thing 2/);
});

test("a customer without such things is told so, and has no report to change, to download or to have mailed", async () => {
  listed = [];
  open({ isScheduledReport: true });
  await screen.findByText("No Thing Found");
  const buttons = [...document.querySelectorAll("button")].map((one) => one.getAttribute("aria-label"));
  expect(buttons).toEqual(["Back"]);
});

test("things that are refused are no customer without things, and there is no file of them", async () => {
  listThings.mockRejectedValueOnce(new RequestFailure("refused", "Access denied"));
  open({});
  await screen.findByText("Access denied");
  expect([screen.queryByText("No Thing Found"), screen.queryByText("Download")]).toEqual([null, null]);
});

test("a file is asked for with all chosen things, whichever tab is open, and its button is busy meanwhile", async () => {
  open({}, "?things=all&period=Yesterday&tab=2");
  await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar");
  platform.mockReturnValueOnce(new Promise(() => {}));
  await press("Download");
  expect(platform.mock.lastCall).toEqual(["5/16, thing 1,2, 02 Mar to 02 Mar"]);
  expect(screen.getByLabelText("Download").className).toContain("loading");
  // Days that are chosen meanwhile are those of the file, too.
  await choose("Date range", "Today");
  expect(platform.mock.calls).toContainEqual(["5/16, thing 1,2, 03 Mar to 03 Mar"]);
});

test("a report that stays open is of the new day's yesterday after midnight, and never of the day before", async () => {
  open({}, "?things=[2]&period=Yesterday");
  await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar");
  vi.setSystemTime(readIsoTime("2026-03-04T00:05") * 1000);
  platform.mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  document.dispatchEvent(new Event("visibilitychange"));
  await screen.findByText("No network");
  expect(screen.queryByText(/thing 2/)).toBeNull();
  await press("Try again");
  expect(await screen.findByText("5/16, thing 2, 03 Mar to 03 Mar")).toBeTruthy();
});

test("picked days that go on after midnight stay in sight, and it is said when newer figures can't be had", async () => {
  const [from, upto] = [readIsoTime("2026-03-02"), readIsoTime("2026-03-03T23:59:59")];
  open({}, `?things=[2]&from_time=${from}&upto_time=${upto}`);
  await screen.findByText("5/16, thing 2, 02 Mar to 03 Mar");
  vi.setSystemTime(readIsoTime("2026-03-04T00:05") * 1000);
  platform.mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  document.dispatchEvent(new Event("visibilitychange"));
  await screen.findByText(/could not be refreshed.*No network/);
  screen.getByText("5/16, thing 2, 02 Mar to 03 Mar");
  await press("Try again");
  await vi.waitFor(() => expect(screen.queryByText(/could not be refreshed/)).toBeNull());
});

test.each([
  ["on a phone", 390, 2],
  ["where they are many", 1440, 9],
])(
  "%s the things of a report are chosen from a list, and stay so for other days",
  async (_, width, count) => {
    vi.stubGlobal("innerWidth", width);
    listed = Array.from({ length: count }, (_thing, place) => place + 1);
    open({}, "?things=all&period=Last_30_Days");
    await screen.findByText(/thing 1/);
    await choose("Thing", "Thing 2");
    expect(offered()).toEqual(listed.map((id) => `Thing ${id}`));
    await screen.findByText("5/16, thing 2, 01 Feb to 03 Mar");
    expect(textsOf(".template-report-tab")).toEqual(["Thing 2"]);
    await choose("Date range", "Yesterday");
    await screen.findByText("5/16, thing 2, 02 Mar to 02 Mar");
    vi.unstubAllGlobals();
  },
);

test("among many things the wanted one is found by its name", async () => {
  vi.stubGlobal("innerWidth", 1440);
  listed = Array.from({ length: 12 }, (_thing, place) => place + 1);
  open({}, "?things=all&period=Yesterday");
  await screen.findByText(/thing 1/);
  fireEvent.mouseDown(screen.getByLabelText("Thing"));
  type("Thing", "thing 1");
  expect(offered()).toEqual([1, 10, 11, 12].map((id) => `Thing ${id}`));
  vi.unstubAllGlobals();
});
