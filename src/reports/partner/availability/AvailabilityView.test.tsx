import { fireEvent, render, screen } from "@testing-library/react";
import { uniq } from "es-toolkit";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { choose, press, textsOf } from "@/kit/fake-user";
import { readIsoTime } from "@/data/time";
import type { ReportProps } from "../../framework/definition";
import { sampleThing } from "../../framework/samples";
import { AvailabilityView } from "./AvailabilityView";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const things = [12, 11].map((customer_id, place) =>
  sampleThing(place + 1, [], { customer_id, vendor_id: 10 }),
);
const customers = [
  { id: 10, name: "Hire", is_vendor: 1 as const, vendor_id: 1 },
  { id: 11, name: "Mills", is_vendor: 0 as const, vendor_id: 10 },
  { id: 12, name: "Dairy", is_vendor: 0 as const, vendor_id: 10 },
];
const categories = [{ id: 18, name: "DG Set" }];

const refusal = { status: "403", message: "Access denied" };

const open = (search: string, changes: Partial<ReportProps> = {}) => {
  const location = { pathname: "/kelvra-x/partner-reports/data-availability-report", search };
  const history = { location };
  const page = {
    client_id: 1,
    application_id: 12,
    enabled_features: [],
    user_preferences: {},
    location,
    history,
    ...changes,
  };
  return (
    <AvailabilityView
      page={page as unknown as ReportProps}
      catalogue={{ things, categories, customers, hasVendors: true }}
      header={{ title: "Data Availability" }}
    />
  );
};

const sixty = fakeAnswers({ "data-availability/list": { things: [], total: 60 } });

test("another filter begins on its first page, which is as long as the one before", async () => {
  const fetch = vi.fn(sixty.fetch);
  vi.stubGlobal("fetch", fetch);
  const { rerender } = render(open("?filter=category:18"));
  const asked = () => String(fetch.mock.lastCall![0]).split("?")[1];
  await screen.findByTitle("3");
  await press("3");
  expect(asked()).toBe("page_no=3&results_per_page=25&category_id=18");
  await choose("Page Size", "50 / page");
  expect(asked()).toBe("page_no=2&results_per_page=50&category_id=18");
  rerender(open("?filter=vendor_id:10"));
  expect(asked()).toBe("page_no=1&results_per_page=50&vendor_id=10");
});

test("another choice empties those behind it, so that no other customer's asset narrows the table", async () => {
  vi.stubGlobal("fetch", sixty.fetch);
  const push = vi.fn<(path: string) => void>();
  const search = "?filter=category:18,vendor_id:10,client_id:11,thing_id:2";
  const history = { location: { search }, push } as unknown as ReportProps["history"];
  vi.stubGlobal("innerWidth", 1440);
  render(open(search, { history }));
  await screen.findByTitle("3");
  await choose(/Client/, "Dairy");
  expect(push.mock.lastCall![0]).toMatch(
    /\?filter=category:18,vendor_id:10,client_id:12,date_range:\d+-\d+$/,
  );
});

test("neither a refusal nor a lost network is an empty list", async () => {
  const fetch = vi.fn(fakeAnswers({ "data-availability/list": refusal }).fetch);
  vi.stubGlobal("fetch", fetch);
  const { rerender } = render(open("?filter=vendor_id:10"));
  await screen.findByText("Access denied");
  fetch.mockRejectedValue(new TypeError("Failed to fetch"));
  rerender(open("?filter=vendor_id:20"));
  await screen.findByText("Try again");
  fetch.mockImplementation(sixty.fetch);
  await press("Try again");
  expect(await screen.findByTitle("3")).toBeTruthy();
});

test("what the address chooses is asked for, and what a schedule of it begins with", async () => {
  const platform = fakeAnswers({
    "things/list": { things, things_categories: categories },
    "customers/list": { customers },
    "users/list": { user_details: [] },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const search = "?filter=category:18,vendor_id:10,client_id:11,thing_id:2,date_range:1582934400-1583107199";
  render(open(search));
  // While its table loads there is nothing to schedule or to download.
  const mayPress = () =>
    ["Schedule", "Download"].filter((name) => !screen.getByLabelText<HTMLButtonElement>(name).disabled);
  expect(mayPress()).toEqual([]);
  await vi.waitFor(() => expect(mayPress()).toEqual(["Schedule", "Download"]));
  const range = { from_time: 1_582_934_400, upto_time: 1_583_107_199 };
  expect(platform.taken()).toEqual([["/clients/1/data-availability/list", { ...range, thing_ids: [2] }]]);
  await press("Schedule");
  await screen.findByText(/Report Name/);
  expect(screen.getByRole("dialog", { hidden: true }).textContent).toMatch(
    /Base Report - Data Availability Report.*CategoryDG SetSelect PartnerHireSelect CustomerMillsSelect ThingsThing 2Users/,
  );
  await press("Close");
  expect(screen.queryByText(/Report Name/)).toBeNull();
  // While a file is being made its button shows that, and nothing else can be begun.
  vi.stubGlobal("fetch", () => new Promise(() => {}));
  await press("Download");
  expect(screen.getByLabelText("Download").className).toContain("loading");
  expect(mayPress()).toEqual([]);
});

test("days can be picked up to thirty days after the first of those that are shown", async () => {
  vi.stubGlobal("fetch", sixty.fetch);
  vi.stubGlobal("innerWidth", 1440);
  render(open("?filter=date_range:1582934400-1583107199"));
  await screen.findByTitle("3");
  fireEvent.click(document.querySelector(".ant-picker input")!);
  const canPick = (day: string) => !screen.getAllByTitle(day)[0]!.className.includes("disabled");
  expect(["2020-03-30", "2020-03-31"].map(canPick)).toEqual([true, false]);
});

test("after midnight the last seven days are those before the new day", async () => {
  vi.useFakeTimers({ now: readIsoTime("2026-03-03T23:55") * 1000, toFake: ["Date"] });
  const platform = fakeAnswers({ "data-availability/list": { things: [{ thing_id: 1 }], total: 1 } });
  vi.stubGlobal("fetch", platform.fetch);
  render(open(""));
  const days = () => uniq(textsOf("th").flatMap((title) => /^\d\d-\w+-2026$/.exec(title) ?? []));
  await vi.waitFor(() => expect([days()[0], days()[6]]).toEqual(["02-Mar-2026", "24-Feb-2026"]));
  platform.taken();
  vi.setSystemTime(readIsoTime("2026-03-04T00:05") * 1000);
  document.dispatchEvent(new Event("visibilitychange"));
  await vi.waitFor(() => expect([days()[0], days()[6]]).toEqual(["03-Mar-2026", "25-Feb-2026"]));
  const range = { from_time: readIsoTime("2026-02-25"), upto_time: readIsoTime("2026-03-04T23:59:59") };
  expect(platform.taken().map(([, body]) => body)).toEqual([{ ...range, thing_ids: "*" }]);
  await press("Schedule");
  await screen.findByText("Last 7 Days");
});

test.each<[string, ReportProps["enabled_features"], boolean]>([
  ["a partner without the right to schedule can't have the report mailed", [], false],
  ["a partner with the right to schedule can", ["Reports:Scheduled"], true],
])("%s", async (_, enabled_features, canSchedule) => {
  vi.stubGlobal("fetch", fakeAnswers({}).fetch);
  render(open("", { application_id: 17, enabled_features }));
  await screen.findByLabelText("Download");
  expect(screen.queryByLabelText("Schedule") !== null).toBe(canSchedule);
});
