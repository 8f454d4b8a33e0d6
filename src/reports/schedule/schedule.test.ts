import { beforeAll, expect, test, vi } from "vitest";
import type { PageProps, UserAccess } from "@/data/access";
import { createScheduledReport, updateScheduledReport } from "@/data/endpoints/reports";
import { getClientUsersList } from "@/data/endpoints/users";
import { propsOnBehalf } from "@/data/on-behalf";
import type { ScheduledReport } from "@/data/records";
import { lastDays, lastThreeMonths, readIsoTime, setUserZone, type TimeRange, today } from "@/data/time";
import {
  type Draft,
  draftOf,
  gapsOf,
  objectionTo,
  ownersOf,
  recordOf,
  type ScheduleSubject,
  withStart,
} from "./draft";
import { durationOptions, durationText } from "./durations";
import { frequencyOptions, getDateText } from "./frequencies";
import { partnerFilterOptions, withFilter } from "./partner-filters";
import { loadChoices, sendSchedule } from "./requests";
import { detailOf, titleOf } from "./saved";

vi.mock("@/data/endpoints/reports");
vi.mock("@/data/endpoints/users");

beforeAll(() => setUserZone("Asia/Kolkata"));

/** Early in the morning, when it is still the day before in UTC. */
const on = (day: string) => readIsoTime(`${day}T02:05:00+05:30`);
const subject: ScheduleSubject = { report_type: "DG Run Report", client_id: 1100, app_id: 17 };
const data = {
  duration: "last_week",
  format: "xls",
  things: [7],
  user_ids: [3],
  recipients: ["a@b.example"],
  cc: 1,
};
const saved: ScheduledReport = {
  id: 9,
  report_type: "DG Run Report",
  frequency: 7,
  start_date: on("2026-12-05"),
  things_client_id: 3001,
  additional_data: JSON.stringify(data),
};

test("an untouched edit changes nothing, and a partner's keeps its customer", () => {
  // The form of the second one doesn't show its things.
  for (const report_type of ["DG Run Report", "Summary Parameter report"]) {
    const all_things_list = [7, 8].map((id) => ({ id, name: "" }));
    const edited = { ...subject, report_type, all_things_list };
    expect(recordOf(draftOf(edited, saved), edited, saved)).toEqual({
      ...saved,
      report_type,
      frequency: "7",
      date: "2026-12-04T20:35:00.000Z",
      additional_data: data,
    });
  }
});

test("an edited schedule is sent with all that was chosen, and what its form doesn't show", () => {
  const chosen = { things: [8], user_ids: [4], duration: "today", format: "pdf" as const };
  const draft = { ...draftOf(subject, saved), ...chosen, name: "Yard", frequency: "2" };
  const start = on("2026-12-07");
  expect(recordOf(withStart(draft, start, subject, draftOf(subject, saved)), subject, saved)).toEqual({
    ...saved,
    name: "Yard",
    frequency: "2",
    date: "2026-12-06T20:35:00.000Z",
    start_date: start,
    additional_data: { ...data, ...chosen },
  });
});

test("a partner keeps the schedule of a customer's report, and its own people get it", async () => {
  const ofCustomer = {
    report_type: "DG Run Report",
    client_id: 3001,
    app_id: 16,
    parent_client_id: 1100,
    parent_application_id: 17,
    selected_things: [7, 8],
    period: lastDays(7),
  };
  for (const service of [getClientUsersList, createScheduledReport, updateScheduledReport])
    vi.mocked(service as () => unknown).mockResolvedValue({ status: "success" });
  await loadChoices(ofCustomer);
  expect(vi.mocked(getClientUsersList).mock.calls).toEqual([[{ client_id: 1100, application_id: 17 }]]);

  const start = on("2026-12-05");
  await sendSchedule({ ...draftOf(ofCustomer), name: "Stores", user_ids: [3], start }, ofCustomer);
  expect(vi.mocked(createScheduledReport).mock.calls).toEqual([
    [
      1100,
      {
        name: "Stores",
        report_type: "DG Run Report",
        frequency: "3",
        date: "2026-12-04T20:35:00.000Z",
        start_date: start,
        things_client_id: 3001,
        additional_data: {
          duration: "last_7_days",
          format: "csv",
          things: [7, 8],
          user_ids: [3],
          recipients: [],
        },
      },
    ],
  ]);
  await sendSchedule(draftOf(ofCustomer, saved), ofCustomer, saved);
  expect(vi.mocked(updateScheduledReport).mock.lastCall?.[0]).toEqual({ customer_id: 1100, report_id: 9 });
});

test("each duration is named and told as the days that the platform makes of its key", () => {
  vi.useFakeTimers({ now: on("2026-12-16") * 1000, toFake: ["Date"] });
  const told = durationOptions(false).map(
    ({ value, label }) => `${value} | ${label}: ${durationText(value)}`,
  );
  vi.useRealTimers();
  expect(told).toEqual([
    "today | Today: 00:00 of 16 Dec 2026 to 23:59 of 16 Dec 2026",
    "yesterday | Yesterday: 00:00 of 15 Dec 2026 to 23:59 of 15 Dec 2026",
    "this_week | This Week: 00:00 of 13 Dec 2026 to 23:59 of 16 Dec 2026",
    "last_week | Last Week: 00:00 of 06 Dec 2026 to 23:59 of 12 Dec 2026",
    "last_7_days | Last 7 Days: 00:00 of 09 Dec 2026 to 23:59 of 16 Dec 2026",
    "last_month | Last Month: 00:00 of 01 Nov 2026 to 23:59 of 30 Nov 2026",
    "this_month | This Month: 00:00 of 01 Dec 2026 to 23:59 of 16 Dec 2026",
    "last_30_days | Last 30 Days: 00:00 of 16 Nov 2026 to 23:59 of 16 Dec 2026",
    "last_120_days | Last 120 Days: 00:00 of 18 Aug 2026 to 23:59 of 16 Dec 2026",
  ]);
});

test("the availability of data can be mailed for the same durations as other reports, but for 120 days", () => {
  const labelsOf = (isPartnerReport: boolean) => durationOptions(isPartnerReport).map(({ label }) => label);
  const forData = labelsOf(true);
  expect(labelsOf(false).filter((label) => !forData.includes(label))).toEqual(["Last 120 Days"]);
});

test("a schedule is listed, also with damaged data", () => {
  expect([titleOf(saved), titleOf({ ...saved, name: "Stores" })]).toEqual([
    "DG Run Report",
    "DG Run Report [Stores]",
  ]);
  expect(detailOf(saved)).toBe("~ Last Week | Weekly / 05 Dec, 02:05");
  expect(detailOf({ ...saved, frequency: 6, additional_data: "{" })).toBe("~ Monthly / 05 Dec, 02:05");
});

test("a schedule keeps the clock of its owner while a customer's is on screen", () => {
  const partner = { user_preferences: { timezone: "Asia/Kolkata" } } as PageProps;
  const at = on("2027-05-31");
  setUserZone("America/New_York");
  const { zone } = ownersOf(propsOnBehalf(partner, { id: 7 }, {} as UserAccess));
  const texts = [
    detailOf({ ...saved, start_date: at }, zone),
    getDateText("7", at, zone),
    ...frequencyOptions(false, at, zone).map(({ label }) => label),
  ];
  setUserZone("Asia/Kolkata");
  expect(texts).toEqual([
    "~ Last Week | Weekly / 31 May, 02:05",
    "You'll get the reports every week on Monday at 02:05",
    ...["Daily", "Weekly", "Last day of month", "31st of month", "Yearly"],
  ]);
  // A customer's own is on the clock of whoever is signed in.
  const own = { client_id: 5, application_id: 16, user_preferences: { timezone: "Asia/Dubai" } };
  expect(ownersOf(own as PageProps)).toEqual({ client_id: 5, app_id: 16, zone: "Asia/Dubai" });
});

test("a new schedule starts from the page's range and the report's formats", () => {
  const start = (report_type: string, period: TimeRange) => {
    const { duration, format } = draftOf({ ...subject, report_type, period });
    return [duration, format];
  };
  expect(start("DG Fault Report", today())).toEqual(["today", "pdf"]);
  expect(start("DG Run Report", lastDays(7))).toEqual(["last_7_days", "csv"]);
  expect(start("DG Run Report", lastThreeMonths())).toEqual(["last_30_days", "csv"]);
  expect(start("Data Availability Report", lastDays(120))).toEqual(["last_30_days", "xls"]);
  expect(Object.keys(gapsOf(draftOf(subject), "DG Run Report"))).toEqual(["things", "user_ids", "start"]);
  expect(gapsOf(draftOf(subject), "Summary Lifetime report").things).toBeUndefined();
});

test("a report covers the things chosen on its page only where the drawer shows them", () => {
  const all_things_list = [7, 8, 9].map((id) => ({ id, name: "", category: 18 }));
  const thingsOf = (report_type: string) =>
    draftOf({ ...subject, report_type, selected_things: [8], all_things_list }).things;
  expect([thingsOf("DG Run Report"), thingsOf("Summary Parameter report")]).toEqual([[8], [7, 8, 9]]);
});

test.each([
  ["2027-04-30", ["Last day of month", "30th of month"], undefined],
  ["2027-01-31", ["Last day of month", "31st of month"], undefined],
  ["2028-02-28", ["Monthly"], "3"],
  ["2027-05-01", ["Monthly"], "3"],
])("a start on %s offers %j", (day, labels, frequency) => {
  expect(frequencyOptions(false, on(day)).map(({ label }) => label)).toEqual([
    "Daily",
    "Weekly",
    ...labels,
    "Yearly",
  ]);
  expect(withStart(draftOf(subject), on(day), subject).frequency).toBe(frequency);
});

test("who starts on a month's last day says which day is meant", () => {
  const start = on("2027-04-30");
  const told = frequencyOptions(false, start).map(({ label, value }) => [label, getDateText(value, start)]);
  expect(told.slice(2, 4)).toEqual([
    ["Last day of month", "You'll get the reports on last day of every month at 02:05"],
    ["30th of month", "You'll get the reports on 30 of every month at 02:05"],
  ]);
});

test("a frequency that was chosen stays, also back at the stored start", () => {
  const stored = draftOf(subject, { ...saved, frequency: 3 });
  const weekly = withStart({ ...stored, frequency: "7" }, on("2026-12-06"), subject, stored);
  expect(withStart(weekly, stored.start, subject, stored).frequency).toBe("7");
});

test("only the stored start brings its frequency back", () => {
  const stored = draftOf(subject, { ...saved, start_date: on("2027-04-30"), frequency: 5 });
  const frequencyAfter = (first?: Draft) =>
    ["2027-05-15", "2027-05-31", "2027-04-30"].reduce(
      (draft, day) => withStart(draft, on(day), subject, first),
      stored,
    ).frequency;
  expect([frequencyAfter(stored), frequencyAfter()]).toEqual(["5", undefined]);
});

test.each([
  ["1", "2027-05-01", "every hour at 05 mins"],
  ["2", "2027-05-01", "everyday at 02:05"],
  ["7", "2027-05-01", "every week on Saturday at 02:05"],
  ["3", "2027-05-01", "on first day of every month at 02:05"],
  ["3", "2027-05-15", "on 15 of every month at 02:05"],
  ["4", "2027-05-15", "on 15 May of every year at 02:05"],
])("frequency %s from %s is told in words", (frequency, day, words) => {
  expect(getDateText(frequency, on(day))).toBe(`You'll get the reports ${words}`);
});

test("a report goes only to users with an address who may see all its things", () => {
  const users = [
    { contact_id: 1, email: "a@b.example", things: "*" as const },
    { contact_id: 2, email: "" },
    { contact_id: 3, email: "c@b.example", things: [7] },
    { contact_id: 4, email: "d@b.example", things: ["*"] as unknown as number[] },
  ];
  const first = draftOf(subject);
  const objection = (user_ids: number[], things: number[]) =>
    objectionTo({ ...first, user_ids, things }, first, users);
  expect(objection([1, 3], [7])).toBeUndefined();
  expect(objection([1, 4], [7, 8])).toBeUndefined();
  expect(objection([1, 3], [7, 8])).toMatch(/does not have access/);
  expect(objection([2, 3], [7, 8])).toMatch(/no email id/);

  const saved = { ...first, user_ids: [3], things: [7, 8] };
  const objectionToEdit = (things: number[]) => objectionTo({ ...saved, things }, saved, users);
  expect([objectionToEdit([7]), objectionToEdit([7, 8])]).toEqual([undefined, undefined]);
  expect(objectionToEdit([7, 8, 9])).toMatch(/does not have access/);
});

test("each filter of a partner's report narrows the next", () => {
  const stock = {
    categories: [{ id: 18, name: "DG Set" }],
    things: [
      { id: 1, name: "Set", category: 18, vendor_id: 10, customer_id: 11 },
      { id: 2, name: "Tank", category: 71, vendor_id: 20, customer_id: 21 },
    ],
    customers: [
      ...[1, 10, 20].map((id) => ({ id, name: "Partner", is_vendor: 1 })),
      ...[11, 21].map((id) => ({ id, name: "Customer", vendor_id: id - 1 })),
    ],
  };
  const offered = (chosen: object) =>
    Object.values(partnerFilterOptions(stock, { ...draftOf(subject), ...chosen })).map((options) =>
      options.map(({ value }) => value),
    );
  expect(offered({})).toEqual([[18], [10, 20], [11, 21], [1, 2]]);
  expect(offered({ thing_category: 18 })).toEqual([[18], [10], [11], [1]]);
  expect(offered({ partner_id: 20 })).toEqual([[18], [10, 20], [21], [2]]);
});

test("machines of several customers with one name show their numbers, until a customer is chosen", () => {
  const things = [11, 21].map((customer_id) => ({
    id: customer_id + 1,
    name: "DG 1",
    category: 18,
    customer_id,
  }));
  const offered = (customer_id?: number) =>
    partnerFilterOptions({ things, categories: [], customers: [] }, { customer_id }).things;
  expect(offered().map(({ label }) => label)).toEqual(["DG 1 #12", "DG 1 #22"]);
  expect(offered(21)).toEqual([{ value: 22, label: "DG 1" }]);
});

type Choice = [name: Parameters<typeof withFilter>[1], id: number];

test.each<[string, Choice[], Partial<Draft>]>([
  ["empties all behind it", [["thing_category", 71]], { thing_category: 71, things: [] }],
  [
    "back at what is stored, brings it back whole",
    [
      ["thing_category", 71],
      ["thing_category", 18],
    ],
    { thing_category: 18, partner_id: 10, customer_id: 11, things: [1] },
  ],
  [
    "below another category is not the stored one",
    [
      ["thing_category", 71],
      ["partner_id", 10],
    ],
    { thing_category: 71, partner_id: 10, things: [] },
  ],
])("a filter of a partner's saved schedule %s", (_, choices, expected) => {
  const stored: Draft = {
    ...draftOf(subject),
    thing_category: 18,
    partner_id: 10,
    customer_id: 11,
    things: [1],
  };
  const after = (first?: Draft) =>
    choices.reduce((draft, [name, id]) => withFilter(draft, name, id, first), stored);
  const { thing_category, partner_id, customer_id, things } = after(stored);
  expect({ thing_category, partner_id, customer_id, things }).toEqual({
    partner_id: undefined,
    customer_id: undefined,
    ...expected,
  });
  expect(after().things).toEqual([]);
});
