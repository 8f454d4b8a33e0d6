import { cleanup, render, screen, within } from "@testing-library/react";
import { MemoryRouter } from "react-router";
import { afterEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import type { HubProps } from "@/data/page-paths";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { press, textsOf } from "@/kit/fake-user";
import { PartnerReportTemplates } from "./PartnerReportTemplates";
import { ReportTemplates } from "./ReportTemplates";

afterEach(() => vi.unstubAllGlobals());

const answers = {
  "/clients/5/applications/16/things/list": {
    things: [
      { id: 1, name: "Tank", category: 71 },
      { id: 2, name: "Air", category: 73, is_rental: 1 },
    ],
  },
  "/customers/5/details": {
    application_details: [
      { application_id: 6, alert_delivery_media: ["email"] },
      { application_id: 16, alert_delivery_media: ["email", "sms"] },
    ],
  },
  "/customers/5/scheduled-reports/list": { data: [] },
};
const refusal = { status: "403", message: "Access denied" };
const failure = { status: "failure", message: "The database is down." };

async function open(changes: Partial<PageProps & HubProps> = {}, refused?: keyof typeof answers, more = {}) {
  const platform = fakeAnswers({ ...answers, ...more, ...(refused && { [refused]: refusal }) });
  vi.stubGlobal("fetch", platform.fetch);
  vi.stubGlobal("innerWidth", 1440);
  const page = {
    client_id: 5,
    application_id: 16,
    logged_in_user_client_id: 5,
    user_preferences: {},
    location: { pathname: "/reports", search: "" },
    ...changes,
  };
  const { container } = render(<ReportTemplates {...(page as unknown as PageProps)} />, {
    wrapper: MemoryRouter,
  });
  // Beside the page, a former test's notification may still stand there.
  await within(container).findByText(refused ? /Access denied/ : "Run Report");
  return platform;
}

/** Each group with its reports, and where they lead. */
const offered = () =>
  screen.queryAllByRole("region").map((group) => {
    const links = within(group).getAllByRole("link");
    const texts = links.map((link) => `${link.textContent}: ${link.getAttribute("href")}`);
    return [group.getAttribute("aria-label"), ...texts];
  });
const titles = () => screen.queryAllByRole("heading", { level: 2 }).map(({ textContent }) => textContent);

const tank = [
  "Fuel Tank",
  "Daily Report: /reports/fuel-tank/daily-reports",
  "Fuel Fill Report: /reports/fuel-tank-fill",
  "Snapshot Report: /reports/fuel-tank/snapshot-reports",
];
const compressor = [
  "Compressor",
  "Daily Report: /reports/compressor/daily-reports",
  "Run Report: /reports/compressor/run-reports",
];
const custom = "Custom Report: /reports/custom-reports";
const alertUsage = "Alert Usage Report: /reports/alert-delivery-summary-reports";

test.each([
  [false, ["Reports"]],
  [true, ["Reports", "Scheduled Reports"]],
])(
  "customers find the reports of their things and messages, and with the right to schedule (%s) those lists",
  async (isScheduledReport, lists) => {
    await open({ isScheduledReport });
    expect(offered()).toEqual([tank, compressor, ["All Assets", custom, alertUsage]]);
    expect(titles()).toEqual(lists);
    expect(textsOf("h3")).toEqual(["Fuel Tank", "Compressor", "All Assets"]);
  },
);

test("who has a plan without custom reports is offered none", async () => {
  await open({ plan_description: { reports: { daily_report: true } } });
  expect(offered()).toEqual([tank, compressor, ["All Assets", alertUsage]]);
});

async function openSchedules() {
  const schedule = {
    ...{ id: 9, name: "Stores", report_type: "DG Run Report", frequency: 2, status: 2 },
    start_date: readIsoTime("2026-03-02T06:30:00Z"),
    additional_data: JSON.stringify({ things: [1], user_ids: [3], duration: "yesterday", format: "pdf" }),
  };
  const weekly = {
    ...schedule,
    ...{ id: 8, name: "Yard", report_type: "DG Fault Report", frequency: 7, status: 1 },
    additional_data: JSON.stringify({ things: [2], user_ids: [3], duration: "last_week", format: "pdf" }),
  };
  const lists = {
    "/customers/5/scheduled-reports/list": { data: [weekly, schedule] },
    "/customers/5/scheduled-reports/8/edit": refusal,
    "/clients/5/applications/16/users/list": { user_details: [{ contact_id: 3, first_name: "Asha" }] },
  };
  const user_preferences = { timezone: "Asia/Kolkata" } as PageProps["user_preferences"];
  const platform = await open({ isScheduledReport: true, user_preferences }, undefined, lists);
  await screen.findByText(/Stores/);
  return { platform, schedule, lists };
}

test("schedules are listed on the user's clock, and each can be edited", async () => {
  await openSchedules();
  expect(textsOf(".schedule-row p")).toEqual([
    "DG Fault Report [Yard] ",
    "~ Last Week | Weekly / 02 Mar, 12:00",
    "DG Run Report [Stores] Paused",
    "~ Yesterday | Daily / 02 Mar, 12:00",
  ]);
  for (const name of ["Actions for DG Run Report [Stores]", "Edit"]) await press(name);
  await screen.findByDisplayValue("Stores");
  screen.getByDisplayValue("02 Mar 2026, 12:00");
  const form = () => screen.getByRole("dialog", { hidden: true }).textContent;
  expect(form()).toMatch(/Select Things\*TankUsers\*AshaStart Date & Time/);
  await press("Close");
  for (const name of ["Actions for DG Fault Report [Yard]", "Edit"]) await press(name);
  await screen.findByDisplayValue("Yard");
  expect(form()).toMatch(/Select Things\*AirUsers\*AshaStart Date & Time/);
});

test("each schedule can be paused, started and deleted, and one whose change is refused stays", async () => {
  const { platform, schedule, lists } = await openSchedules();
  for (const name of ["Actions for DG Fault Report [Yard]", "Pause", "Yes"]) await press(name);
  await screen.findAllByText(/Access denied/);
  expect(platform.taken()).toEqual([["/customers/5/scheduled-reports/8/edit", { status: 2 }]]);
  await press("Close");
  schedule.status = 1;
  for (const name of ["Actions for DG Run Report [Stores]", "Start", "Yes"]) await press(name);
  expect(platform.taken()).toEqual([["/customers/5/scheduled-reports/9/edit", { status: 1 }]]);
  await vi.waitFor(() => expect(textsOf(".schedule-row p")[2]).toBe("DG Run Report [Stores] "));
  for (const name of ["Actions for DG Run Report [Stores]", "Delete"]) await press(name);
  // A colleague has deleted the other one.
  lists["/customers/5/scheduled-reports/list"].data = [];
  await press("Yes");
  expect(platform.taken()).toEqual([["/customers/5/scheduled-reports/9/delete"]]);
  await screen.findByText("No reports scheduled");
});

test("partners find only the reports of what they chose to see of a customer, and stay with that customer", async () => {
  const search = "?client_id=5";
  const location = { pathname: "/iot-platform/reports", search } as PageProps["location"];
  await open({ dg_in_iot_mode: true, new_partner_reports: true, is_rental_selected: true, location });
  const inSection = (line: string) => line.replace(/: (.*)/, `: /iot-platform$1${search}&end_iot_views=1`);
  expect(offered()).toEqual(
    [compressor, ["All Assets", custom, alertUsage]].map((group) => group.map(inSection)),
  );
});

test("where nobody knows whether messages are sent, the other reports are there, and it says that one may be missing", async () => {
  for (const answer of [refusal, failure]) {
    cleanup();
    await open({}, undefined, { "/customers/5/details": answer });
    expect(offered()).toEqual([tank, compressor, ["All Assets", custom]]);
    screen.getByText(/Some reports could not be listed/);
  }
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await press("Try again");
  await vi.waitFor(() => expect(offered().at(-1)).toEqual(["All Assets", custom, alertUsage]));
  expect(screen.queryByText(/Some reports could not be listed/)).toBeNull();
});

test("schedules that can't be listed are not none, and hide no report", async () => {
  for (const answer of [refusal, failure]) {
    cleanup();
    await open({ isScheduledReport: true }, undefined, { "/customers/5/scheduled-reports/list": answer });
    await vi.waitFor(() => expect(textsOf(".report-landing")[0]).toContain(answer.message));
    expect([offered().length, screen.queryByText("No reports scheduled")]).toEqual([3, null]);
  }
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await press("Try again");
  await screen.findByText("No reports scheduled");
});

test("a refused list of things is no customer without reports", async () => {
  await open({}, "/clients/5/applications/16/things/list");
  expect([offered(), screen.queryByText("No reports available")]).toEqual([[], null]);
});

test("the page of a partner's own reports has fewer than the reports section", async () => {
  const lists = { "/vendors/1100/applications/17/things/list": { things: [{ id: 1, category: 18 }] } };
  vi.stubGlobal("fetch", fakeAnswers(lists).fetch);
  const reseller = { client_id: 1100, application_id: 17, enabled_features: ["Reports:DataAvailability"] };
  const page = { ...reseller, customer_type: [2, 4] } as PageProps;
  render(<PartnerReportTemplates {...page} />, { wrapper: MemoryRouter });
  await screen.findByText("MachineInfo Report");
  expect(screen.getAllByRole("link").map(({ textContent }) => textContent)).toEqual(["MachineInfo Report"]);
});

test("a partner's own reports that can't be listed are not none", async () => {
  vi.stubGlobal("fetch", fakeAnswers({ "/customers/1100/details": failure }).fetch);
  const page = { client_id: 1100, application_id: 17, enabled_features: [] } as object as PageProps;
  render(<PartnerReportTemplates {...page} />, { wrapper: MemoryRouter });
  await screen.findByText(/Some reports could not be listed/);
  vi.stubGlobal("fetch", fakeAnswers({}).fetch);
  await press("Try again");
  expect(await screen.findByText("No reports available")).toBeTruthy();
});

test("a customer whose plan has no reports is told so", async () => {
  vi.stubGlobal("fetch", fakeAnswers({}).fetch);
  const page = { client_id: 5, application_id: 16, plan_description: { reports: {} }, user_preferences: {} };
  const location = { pathname: "/reports", search: "" };
  render(<ReportTemplates {...({ ...page, location } as unknown as PageProps)} />, { wrapper: MemoryRouter });
  expect(await screen.findByText("No reports available")).toBeTruthy();
  expect(offered()).toEqual([]);
});
