import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { choose, enterDate, press, textsOf, type } from "@/kit/fake-user";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";
import { DeliveryTrackingDashboard } from "./DeliveryTrackingDashboard";

interface Chart {
  graphData: { series_data: { name: string; data: (number | null)[] }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData: { series_data } }: Chart) => (
    <output>{series_data.map(({ name, data }) => `${name}: ${data.slice(-3).join(" ")}`).join()}</output>
  ),
}));
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Transactions.csv"),
}));

beforeEach(() => vi.useFakeTimers({ now: readIsoTime("2026-03-10T12:00") * 1000, toFake: ["Date"] }));
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

const dispense = (Id: number, thing_id: number, trnn: string) => ({
  Id,
  Name: `${thing_id}-${Id}`,
  StartDate: "2026-03-09T10:00",
  EndDate: "2026-03-09T10:05",
  Details: { aggregate_data: { trnn: { snapshot: trnn }, volm: { sum: 40 } } },
});
const things = [
  { id: 3, name: "Truck", category: 67 },
  { id: 1, name: "North", category: 82 },
  { id: 2, name: "South", category: 82 },
  { id: 4, name: "Gate", category: 84 },
];
const response = {
  status: "success",
  Missions: [dispense(12, 2, "D12"), dispense(11, 1, "D11")],
  summary: { today_dispensed_volume: 0, this_month_dispensed_volume: 80, total_dispensed_volume: 900 },
  trend: [
    { time: readIsoTime("2026-03-09"), parameter_values: { task_count: 2, volm: { sum: 80 } } },
    { time: readIsoTime("2026-03-10"), parameter_values: { task_count: 0, volm: { sum: 0 } } },
  ],
};

/** Where the customer's things are, and no others. */
const THINGS = "/clients/5/applications/16/things/list";
const refusal = { status: "403", message: "Access denied" };

function answer(changes: object = {}) {
  const platform = fakeAnswers({ [THINGS]: { things }, "missions/list": { response }, ...changes });
  vi.stubGlobal("fetch", platform.fetch);
  return platform;
}
async function open(changes: object = {}, hub: object = {}) {
  const platform = answer(changes);
  const location = { pathname: "/dashboard", search: "" };
  const page = {
    client_id: 5,
    application_id: 16,
    vendor_id: 6,
    logged_in_user_client_id: 7,
    user_preferences: {},
    location,
    match: { params: {} },
    ...hub,
  };
  render(<DeliveryTrackingDashboard {...(page as unknown as PageProps)} />);
  await settle();
  return platform;
}
const settle = async () => {
  for (let turn = 0; turn < 5; turn++) await act(async () => new Promise((resolve) => setTimeout(resolve)));
};

test("dispensers are told alone, by their figures and dispenses, for the days that are chosen", async () => {
  const platform = await open();
  const asked = () => platform.taken().map(([, body]) => body);
  // Of too many for one answer, the newest.
  const newest = { OrderBy: "desc", ResultsPerPage: 1000, GetDetails: true };
  const ofNorthAndSouth = { client_id: 5, application_id: 16, thing_list: [1, 2], ...newest };
  expect(asked()).toMatchObject([
    { ...ofNorthAndSouth, StartAfter: "2026-02-08T00:00:00.000Z", StartBefore: "2026-03-10T23:59:59.000Z" },
  ]);
  // Each has a name beside it.
  expect(textsOf(".delivery-figures dl > div")).toEqual(
    ["2", "0.00", "80.00", "900.00"].map((value) => expect.stringMatching(`[^\\d.]${value}$`)),
  );
  const rows = ["D1209 Mar 2026, 10:00-South40.00--", "D1109 Mar 2026, 10:00-North40.00--"];
  expect(textsOf("tr").slice(1)).toEqual(rows);
  const trends = "Fuel Dispense:  80 0,Transactions:  2 0";
  expect(textsOf("output")).toEqual([trends]);
  await press("Enlarge the trends");
  expect(textsOf(".ant-modal-title, output")).toEqual([trends, "Trends", trends]);
  await press("Close");
  expect(textsOf(".ant-modal-title, output")).toEqual([trends]);

  await choose("Date range", "This Month");
  await settle();
  expect(asked()).toMatchObject([
    { ...ofNorthAndSouth, StartAfter: "2026-03-01T00:00:00.000Z", StartBefore: "2026-03-10T23:59:59.000Z" },
  ]);
  await choose("Date range", "Last Month");
  await settle();
  expect(asked()).toMatchObject([
    { ...ofNorthAndSouth, StartAfter: "2026-02-01T00:00:00.000Z", StartBefore: "2026-02-28T23:59:59.000Z" },
  ]);
  // Any days until today can be chosen.
  await choose("Date range", "Custom");
  const days = ["2026-02-02", "2026-03-10", "2026-03-11"].map((day) => screen.getAllByTitle(day).at(-1)!);
  expect(days.map(({ className }) => className.includes("disabled"))).toEqual([false, false, true]);
});

test("of days that somebody picks, the first and the last are asked for whole, also on the next day", async () => {
  const platform = await open();
  await choose("Date range", "Custom");
  for (const [edge, day] of Object.entries({ From: "02-Feb-2026", To: "01-Mar-2026" })) {
    enterDate(screen.getByPlaceholderText(edge), day);
    await settle();
  }
  const picked = { StartAfter: "2026-02-02T00:00:00.000Z", StartBefore: "2026-03-01T23:59:59.000Z" };
  expect(platform.taken().at(-1)![1]).toMatchObject(picked);
  vi.setSystemTime(readIsoTime("2026-03-11T00:10") * 1000);
  fireEvent(window, new Event("online"));
  await settle();
  expect(platform.taken().map(([, body]) => body)).toMatchObject([picked]);
});

test("a file has the dispenses that are looked for, under the partner's own brand", async () => {
  const brand = { vendor_name: "Hire", is_white_label: true };
  await open({}, brand);
  type("Search Dispense ID", "d11");
  await press("Download");
  fireEvent.click(await screen.findByText("CSV"));
  fireEvent.click(screen.getAllByText("Download").at(-1)!);
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const [file, format, look] = vi.mocked(writeReport).mock.lastCall!;
  const lines = await csvLinesOf(file);
  expect([format, look, lines[0]]).toEqual([
    "csv",
    brand,
    "Transactions from 08 Feb 2026, 00:00 to 10 Mar 2026, 23:59",
  ]);
  expect(lines.filter((line) => /^D\d/.test(line))).toEqual([expect.stringMatching(/^D11,.*,North,40.00/)]);
  // The figures above them are those of the whole period.
  expect(lines[1]).toMatch(/ : 2$/);
});

test.each([
  ["refused transactions are no empty list", "missions/list", { response: refusal }, "Access denied"],
  [
    "transactions that can't be loaded don't read as a customer without dispensers",
    "missions/list",
    { response: { status: "failure", message: "No transactions now" } },
    "No transactions now",
  ],
  [
    "a customer without dispensers and beacons is told so",
    THINGS,
    { things: things.slice(0, 1) },
    "No Thing Found",
  ],
  [
    "things that can't be loaded don't read as a customer without any",
    THINGS,
    { status: "failure", message: "Not now." },
    "Not now.",
  ],
])("%s", async (_, path, answer, text) => {
  await open({ [path]: answer });
  expect(document.body.textContent).toContain(text);
  expect(screen.getByLabelText<HTMLButtonElement>("Download").disabled).toBe(true);
});

test("another try brings what couldn't be loaded, and a page that stays open goes on to the new day", async () => {
  await open({ [THINGS]: { status: "failure", message: "Not now." } });
  const platform = answer();
  await press("Try again");
  await settle();
  expect(textsOf("tr").slice(1)).toHaveLength(2);
  platform.taken();
  vi.setSystemTime(readIsoTime("2026-03-11T00:10") * 1000);
  fireEvent(window, new Event("online"));
  await settle();
  expect(platform.taken().map(([, body]) => body)).toMatchObject([
    { StartAfter: "2026-02-09T00:00:00.000Z", StartBefore: "2026-03-11T23:59:59.000Z" },
  ]);
});

test("a partner who looks at what a customer rents sees the dispenses of those things", async () => {
  const listed = things.map((thing) => ({ ...thing, is_rental: Number(thing.name === "South") }));
  const hub = { dg_in_iot_mode: true, is_rental_selected: true };
  const platform = await open({ [THINGS]: { things: listed } }, hub);
  expect(platform.taken().map(([, body]) => body)).toMatchObject([{ thing_list: [2] }]);
});

test.each([
  ["a desk", 1440, "tr.ant-table-row", ["09 Mar 2026, 10:0009 Mar 2026, 10:05B700:05"]],
  [
    "a phone, where they lead nowhere",
    390,
    ".delivery-rows li",
    ["Device: B7Start Date: 09 Mar 2026, 10:00Time (HH:MM): 00:05"],
  ],
])(
  "beacons are told by what they have seen, and looked for by their number, on %s",
  async (_, width, row, seen) => {
    vi.stubGlobal("innerWidth", width);
    const Missions = ["B7", "B8"].map((device, place) => ({
      ...dispense(place, 4, ""),
      Details: { aggregate_data: { device_sl: { snapshot: device } } },
    }));
    const summary = { today_transaction: 1, this_month_transaction: 5 };
    await open({
      [THINGS]: { things: things.slice(3) },
      "missions/list": { response: { status: "success", Missions, summary } },
    });
    expect(textsOf(".delivery-figures dd")).toEqual(["2", "1", "5"]);
    expect(textsOf(row)).toHaveLength(2);
    type("Search Device", "b7");
    await settle();
    expect(textsOf(row)).toEqual(seen);
    expect(document.querySelector(".delivery-rows button")).toBeNull();
  },
);

test("a phone turns the pages of the dispenses", async () => {
  vi.stubGlobal("innerWidth", 390);
  const Missions = Array.from({ length: 11 }, (_, place) => dispense(place + 1, 1, `D${place + 1}`));
  await open({ "missions/list": { response: { ...response, Missions } } });
  expect(textsOf(".delivery-rows li")).toHaveLength(10);
  fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  expect(textsOf(".delivery-rows li")).toEqual(["Dispense ID: D11Dispensed Volume (L): 40.00"]);
  screen.getByText("Showing 11-11 of 11 items");
  // What is sought is listed from its first page.
  type("Search Dispense ID", "d");
  expect(textsOf(".delivery-rows li")).toHaveLength(10);
  // And so are the dispenses of other days.
  fireEvent.click(document.querySelector(".ant-pagination-next button")!);
  await choose("Date range", "Last Month");
  await settle();
  expect(textsOf(".delivery-rows li")).toHaveLength(10);
  expect(screen.getByLabelText<HTMLInputElement>("Search Dispense ID").value).toBe("d");
  // A tablet that is turned has room for the table, with what was sought.
  vi.stubGlobal("innerWidth", 1440);
  fireEvent(window, new Event("resize"));
  expect([textsOf(".delivery-rows li"), textsOf("tr.ant-table-row")[0]]).toEqual([
    [],
    "D109 Mar 2026, 10:00-North40.00--",
  ]);
});
