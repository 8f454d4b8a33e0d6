import { cleanup, fireEvent, render, screen } from "@testing-library/react";
import { range } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getMissionList, getThingsParameterData, getTripsList } from "@/data/endpoints/data";
import type { Mission } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { addTime, readIsoTime, setUserZone } from "@/data/time";
import { choose, offered, press, textsOf, type } from "@/kit/fake-user";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { writeReport } from "@/kit/report/write-report";
import { tripsJob } from "./job";
import { TripView } from "./TripView";
import type { TripPage } from "./viewer";

vi.mock("@/data/endpoints/data");
vi.mock("./worker", () => ({
  buildSheet: async (input: never) => tripsJob({ input }),
  buildDescription: async (input: never, file: never) => tripsJob({ input, file }),
}));
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Trips.csv"),
}));

Element.prototype.scrollIntoView = () => {};
beforeEach(() => {
  setUserZone("UTC");
  vi.useFakeTimers({ now: readIsoTime("2026-03-31T12:00") * 1000, toFake: ["Date"] });
  vi.stubGlobal("innerWidth", 1440);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  setUserZone();
});

const trip = (Id: number): Mission => ({
  Id,
  Devices: ["7"],
  StartDate: "2026-03-30T08:00",
  EndDate: "2026-03-30T10:00",
  tags: [4],
  Details: { aggregate_data: { distance_travelled: { sum: Id } } },
});

function open(pathname: string, changes: Partial<TripPage> = {}, search = "", answers = {}) {
  const things = [
    { id: 7, name: "Van", category: 67, customer_id: 21, vendor_id: 20 },
    { id: 8, name: "Bus", category: 67, customer_id: 31, vendor_id: 30 },
  ];
  const side = (changes.application_id ?? 16) === 16 ? "clients" : "vendors";
  const lists = {
    [`/${side}/5/applications/${changes.application_id ?? 16}/things/list`]: {
      things,
      things_categories: [{ id: 67, name: "Vehicle" }],
    },
    "/clients/5/customers/list": {
      customers: [
        { id: 20, name: "Hire", is_vendor: 1, vendor_id: 1 },
        { id: 30, name: "Power", is_vendor: 1, vendor_id: 1 },
        { id: 21, name: "Mills", vendor_id: 20 },
        { id: 31, name: "Dairy", vendor_id: 30 },
      ],
    },
  };
  vi.stubGlobal("fetch", fakeAnswers({ ...answers, ...lists }).fetch);
  const location = { pathname, search };
  const history = { location, push: vi.fn<(path: string) => void>() };
  const page = {
    client_id: 5,
    application_id: 16,
    vendor_id: 6,
    logged_in_user_client_id: 7,
    enabled_features: [],
    user_preferences: {},
    t: () => [],
    location,
    history,
    ...changes,
  };
  const pageWith = (more?: object) => <TripView {...({ ...page, ...more } as unknown as TripPage)} />;
  const { rerender } = render(pageWith());
  return { push: history.push, goOn: (more: object) => rerender(pageWith(more)) };
}

const shown = () => ({
  summary: document.querySelector(".report-summary div")?.textContent,
  rows: [...document.querySelectorAll("tr.ant-table-row")].map((row) =>
    [...row.children].slice(0, 5).map(({ textContent }) => textContent),
  ),
});
const turnTo = (page: string) => fireEvent.click(screen.getByText(page, { selector: ".ant-pagination *" }));

const refusal = { response: { status: "403", message: "Access denied" } } as never;
/** Each page has the trip of its number. */
const answerWithTrips = () =>
  vi.mocked(getTripsList).mockImplementation((async (_ids: object, query: Record<string, unknown>) => ({
    response: {
      status: "success",
      Missions: [trip(Number(query["page_no"]))],
      total_mission_count: 60,
      tag_options: [{ tag_id: 4, tag_name: "Night", tag_color: "blue" }],
      trip_summary: query["summary_parameters"] && { total_distance: 300 },
    },
  })) as never);

test("another page of trips keeps the summary of all, a refused one the trips that are read, and a name opens its trip", async () => {
  answerWithTrips();
  const { push } = open("/trip-view/trips");
  await screen.findByText("#60");
  const times = ["30 Mar, 08:00", "30 Mar, 10:00"];
  const summary = "Total Distance300.00 Km";
  expect(shown()).toEqual({ summary, rows: [["#60", "Van", ...times, "1.00"]] });
  expect(document.querySelector("tr.ant-table-row")!.lastElementChild!.textContent).toBe("Night");
  turnTo("2");
  await screen.findByText("#35");
  expect(shown()).toEqual({ summary, rows: [["#35", "Van", ...times, "2.00"]] });

  vi.mocked(getTripsList).mockResolvedValue(refusal);
  turnTo("3");
  await screen.findByText(/Access denied/);
  expect(shown()).toEqual({ summary, rows: [["#35", "Van", ...times, "2.00"]] });
  fireEvent.click(screen.getByText("Van"));
  expect(push.mock.calls).toEqual([[`/trip-view/trips?trip=2&start=${readIsoTime("2026-03-30T08:00")}`]]);
});

test("whoever closes a trip is back on the page of the list from which it was opened", async () => {
  answerWithTrips();
  answerWithDays();
  const { goOn } = open("/trip-view/trips");
  await screen.findByText("#60");
  turnTo("2");
  await screen.findByText("#35");
  const search = `?trip=2&start=${readIsoTime("2026-03-30T08:00")}`;
  goOn({ location: { pathname: "/trip-view/trips", search } });
  expect((await screen.findByLabelText("Trip Details")).textContent).toContain("2.00");
  goOn({ location: { pathname: "/trip-view/trips", search: "" } });
  expect(screen.queryByLabelText("Trip Details")).toBeNull();
  expect(document.querySelector("tr.ant-table-row")!.closest("[hidden]")).toBeNull();
  expect(shown().rows).toEqual([["#35", "Van", "30 Mar, 08:00", "30 Mar, 10:00", "2.00"]]);
});

test("who goes on to another customer sees the trips of that one's things, and from there their days", async () => {
  answerWithTrips();
  const { goOn } = open("/trip-view/trips");
  await screen.findByText("Van");
  const things = [{ id: 7, name: "Loader", category: 67 }];
  vi.stubGlobal("fetch", fakeAnswers({ "clients/6/applications/16/things/list": { things } }).fetch);
  goOn({ client_id: 6 });
  await screen.findByText("Loader");
  expect(screen.queryByText("Van")).toBeNull();
  expect(vi.mocked(getTripsList).mock.lastCall![0]).toEqual({ client_id: 6, application_id: 16 });
  answerWithDays();
  goOn({ client_id: 6, location: { pathname: "/trip-view/daily", search: ofThirtyDays } });
  await screen.findByText("30 Mar 2026");
});

test("a link to a trip on a later page opens that trip, also where the list is open already", async () => {
  answerWithTrips();
  answerWithDays();
  const search = `?trip=3&start=${readIsoTime("2026-03-30T08:00")}`;
  open("/trip-view/trips", {}, search);
  const details = await screen.findByLabelText("Trip Details");
  expect(details.textContent).toContain("3.00");
  cleanup();
  const { goOn } = open("/trip-view/trips");
  await screen.findByText("#60");
  goOn({ location: { pathname: "/trip-view/trips", search } });
  expect((await screen.findByLabelText("Trip Details")).textContent).toContain("3.00");
});

test("the list has the columns that the user has chosen for this kind of things", async () => {
  answerWithTrips();
  const trips_67 = ["thing_name", "distance"].map((dataIndex, order) => ({
    dataIndex,
    order,
    checked: true,
  }));
  const currentUserPreferences = { page_preferences: { trip_view: { trips_67 } } };
  open("/trip-view/trips", { currentUserPreferences, logged_in_user_client_id: 5 } as Partial<TripPage>);
  await screen.findByText("Van");
  expect(shown().rows).toEqual([["Van", "1.00"]]);
});

test("the thing, model and tag that are chosen above the trips go into the address, and only their trips are asked for", async () => {
  answerWithTrips();
  const { push, goOn } = open("/trip-view/trips");
  await screen.findByText("#60");
  await choose("Select Thing", "Bus");
  const follow = () => {
    const [pathname, search] = push.mock.lastCall![0].split("?");
    const location = { pathname, search: `?${search}` };
    goOn({ location, history: { location, push } });
  };
  follow();
  const asked = () => vi.mocked(getTripsList).mock.lastCall![1];
  await vi.waitFor(() => expect(asked()).toMatchObject({ thing_list: 8 }));
  await screen.findByText("#60");

  // Of the further filters, one has the tags of these trips.
  await press(/^More filters/);
  type("Model", "X5");
  await choose("Select Value", "Night");
  await press("Apply");
  follow();
  const all = { thing_list: 8, thing_model: "contains_X5", tags: "contains_[4]" };
  await vi.waitFor(() => expect(asked()).toMatchObject(all));
});

test("whoever chooses other days above the trips gets the trips of those days", async () => {
  answerWithTrips();
  const { push, goOn } = open("/trip-view/trips");
  await screen.findByText("#60");
  await choose("Date range", "Last Month");
  const [pathname, search] = push.mock.lastCall![0].split("?");
  goOn({ location: { pathname, search: `?${search}` } });
  await vi.waitFor(() =>
    expect(vi.mocked(getTripsList).mock.lastCall![1]).toMatchObject({
      start_after: "2026-02-01T00:00:00.000Z",
      start_before: "2026-02-28T23:59:59.000Z",
    }),
  );
});

test("the table of days offers periods of about a week, and custom days", async () => {
  answerWithDays();
  open("/trip-view/daily");
  await screen.findByText("30 Mar 2026");
  fireEvent.mouseDown(screen.getByLabelText("Date range"));
  expect(offered()).toEqual(["This Week", "Last Week", "Last 7 days", "Custom"]);
});

test("on a phone the thing and the days are chosen together with the other filters", async () => {
  vi.stubGlobal("innerWidth", 900);
  answerWithTrips();
  const { push } = open("/trip-view/trips");
  await screen.findByText("#60");
  await press(/^More filters/);
  await choose("Thing", "Bus");
  await choose("Date range", "Last Month");
  await press("Apply");
  const february = [readIsoTime("2026-02-01"), readIsoTime("2026-02-28T23:59:59")].join("-");
  expect(push.mock.calls).toEqual([
    [`/trip-view/trips?filter=category:67,thing_id:8,date_range:${february}`],
  ]);
});

test("a press writes the days that are shown into a file, under the partner's own brand", async () => {
  answerWithDays();
  const brand = { vendor_name: "Hire", is_white_label: true };
  open("/trip-view/daily", brand, ofThirtyDays);
  await screen.findByText("30 Mar 2026");
  await press("Download");
  fireEvent.click(await screen.findByText("CSV"));
  fireEvent.click(screen.getAllByText("Download").at(-1)!);
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  const [file, format, look] = vi.mocked(writeReport).mock.lastCall!;
  const lines = await csvLinesOf(file);
  expect([format, look, lines.filter((line) => line.includes("Van")).length]).toEqual(["csv", brand, 30]);
});

test("without the list of things there are no trips, and it says why", async () => {
  open("/trip-view/trips", {}, "", { "things/list": { status: "403", message: "Access denied" } });
  await screen.findByText(/Access denied/);
  expect(screen.queryByLabelText("Download")).toBeNull();
});

test("a partner whose customers can't be had reads the trips all the same, and that customers are missing", async () => {
  answerWithTrips();
  const refused = { "customers/list": { status: "403", message: "Access denied" } };
  open("/trip-view/trips", { application_id: 17 }, "", refused);
  await screen.findByText("#60");
  expect(screen.getByText(/Customers could not be loaded/)).toBeTruthy();
});

test("a partner whose customers couldn't be loaded has them by another try", async () => {
  answerWithTrips();
  const lost = { "customers/list": { status: "failure", message: "Not now" } };
  open("/trip-view/trips", { application_id: 17 }, "", lost);
  await screen.findByText(/Customers could not be loaded/);
  const things = [
    { id: 7, name: "Van", category: 67, customer_id: 21 },
    { id: 8, name: "Bus", category: 67, customer_id: 31 },
  ];
  const customers = [
    { id: 21, name: "Mills", vendor_id: 5 },
    { id: 31, name: "Dairy", vendor_id: 5 },
  ];
  const answers = { "things/list": { things }, "customers/list": { customers } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await press("Try again");
  await vi.waitFor(() => expect(screen.queryByText(/Customers could not be loaded/)).toBeNull());
  await choose("Select Client", "Mills");
});

test("refused trips are no empty list, and nothing to download", async () => {
  vi.mocked(getTripsList).mockResolvedValue(refusal);
  open("/trip-view/trips");
  await screen.findByText("Access denied");
  const seen = () => [
    screen.getByLabelText<HTMLButtonElement>("Download").disabled,
    screen.queryByText("No Trip Data Found"),
  ];
  expect(seen()).toEqual([true, null]);
  cleanup();
  // Nor are those that are on their way.
  vi.mocked(getTripsList).mockReturnValue(new Promise(() => {}));
  open("/trip-view/trips");
  await screen.findByLabelText("Download");
  expect(seen()).toEqual([true, null]);
  cleanup();
  vi.mocked(getTripsList).mockResolvedValue({ response: { status: "success", Missions: [] } } as never);
  open("/trip-view/trips");
  await screen.findByText("No Trip Data Found");
});

const first = readIsoTime("2026-03-01");
const ofThirtyDays = `?filter=date_range:${first}-${readIsoTime("2026-03-30T23:59:59")}`;
/** Each day has an hour, and the kilometres of its date. */
function answerWithDays() {
  const parameter_values = (date: number) => ({
    distance_travelled: { sum: date },
    calculated_runhour: { sum: 3600 },
  });
  vi.mocked(getThingsParameterData).mockResolvedValue({
    status: "success",
    data: range(30).map((day) => ({
      thing_id: 7,
      time: addTime(first, day, "day"),
      parameter_values: parameter_values(day + 1),
    })),
  } as never);
  vi.mocked(getMissionList).mockResolvedValue({ status: "success", Missions: [] } as never);
}

test("only the days of the chosen vehicle are asked for, once for all pages, and then those of another one that is chosen", async () => {
  answerWithDays();
  const { goOn } = open("/trip-view/daily", {}, `${ofThirtyDays},thing_id:7`);
  await screen.findByText("30 Mar 2026");
  expect(vi.mocked(getThingsParameterData).mock.lastCall![1].things).toEqual([7]);
  // The further filters are those of trips, and would change nothing here.
  expect(screen.queryByLabelText(/^More filters/)).toBeNull();
  vi.mocked(getThingsParameterData).mockClear();
  turnTo("2");
  expect(shown()).toEqual({
    summary: "Total Distance465.00 Km",
    rows: [5, 4, 3, 2, 1].map((day) => [`#${31 - day}`, "Van", `0${day} Mar 2026`, "0", `${day}.00`]),
  });
  expect(getThingsParameterData).not.toHaveBeenCalled();
  goOn({ location: { pathname: "/trip-view/daily", search: `${ofThirtyDays},thing_id:8` } });
  await vi.waitFor(() => expect(vi.mocked(getThingsParameterData).mock.lastCall?.[1].things).toEqual([8]));
});

test("a partner sees the days of the chosen customer's vehicles alone", async () => {
  answerWithDays();
  open("/trip-view/daily", { application_id: 17 }, `${ofThirtyDays},client_id:31`);
  await vi.waitFor(() => expect(vi.mocked(getThingsParameterData).mock.lastCall?.[1].things).toEqual([8]));
  // Days are kept under the application of generators.
  const ids = { client_id: 5, application_id: 16 };
  expect(vi.mocked(getThingsParameterData).mock.lastCall![0]).toEqual(ids);
});

test.each([
  [
    "trips",
    "?filter=category:67",
    "Last 7 days",
    ["#60", "#35"].map((row) => `${row}30 Mar, 08:00 - 30 Mar, 10:00Van`),
    ["Showing 1-25 of 60 items", "Showing 26-50 of 60 items"],
  ],
  [
    "daily",
    `${ofThirtyDays},category:67`,
    "01 Mar 2026 - 30 Mar 2026",
    ["#130 Mar", "#2605 Mar"].map((row) => `${row} 2026Van01:00:00Runhour`),
    ["Showing 1-25 of 30 items", "Showing 26-30 of 30 items"],
  ],
])(
  "on a phone %s are a list, under the kind of things and the days, and can be turned",
  async (type, search, days, [item, next], [counted, thenCounted]) => {
    vi.stubGlobal("innerWidth", 900);
    answerWithTrips();
    answerWithDays();
    const things = [
      { id: 5, name: "Set", category: 18 },
      { id: 7, name: "Van", category: 67 },
    ];
    const things_categories = [
      { id: 18, name: "DG Set" },
      { id: 67, name: "Vehicle" },
    ];
    const { push } = open(`/trip-view/${type}`, {}, search, { "things/list": { things, things_categories } });
    await screen.findAllByText("Van");
    const textOf = (place: string) => document.querySelector(place)?.textContent;
    expect([textOf(".trip-title"), textOf(".trip-items li")]).toEqual([`Vehicle${days}`, item]);
    screen.getByText(counted!);
    expect(screen.getAllByLabelText("Download")).toHaveLength(1);
    // A day can't be opened.
    fireEvent.click(screen.getAllByText("Van")[0]!);
    expect(push).toHaveBeenCalledTimes(type === "trips" ? 1 : 0);
    fireEvent.click(document.querySelector(".ant-pagination-next button")!);
    await vi.waitFor(() => expect(textOf(".trip-items li")).toBe(next));
    screen.getByText(thenCounted!);
  },
);

test("a tablet that is turned upright goes on with its trips as a list, and back to the table", async () => {
  answerWithTrips();
  open("/trip-view/trips");
  await screen.findByText("#60");
  const turn = (width: number) => {
    vi.stubGlobal("innerWidth", width);
    fireEvent(window, new Event("resize"));
  };
  turn(900);
  expect(textsOf(".trip-items li")).toEqual(["#6030 Mar, 08:00 - 30 Mar, 10:00Van"]);
  expect(shown().rows).toEqual([]);
  turn(1200);
  expect(textsOf(".trip-items li")).toEqual([]);
  expect(shown().rows).toEqual([["#60", "Van", "30 Mar, 08:00", "30 Mar, 10:00", "1.00"]]);
});

test.each<[string, Partial<TripPage>, number, number]>([
  ["customers see a chart of the days", {}, 901, 1],
  ["a phone has no room for a chart of the days", {}, 900, 0],
  ["the platform's own people have no chart of the days", { application_id: 12 }, 901, 0],
])("%s", async (_, viewer, width, charts) => {
  vi.stubGlobal("innerWidth", width);
  answerWithTrips();
  open("/trip-view/trips", viewer);
  await screen.findAllByText("Van");
  expect(document.querySelectorAll(".report-chart")).toHaveLength(charts);
  expect(vi.mocked(getTripsList).mock.lastCall![1]["trip_graph"]).toBe(viewer.application_id !== 12);
});

const inHub = { application_id: 17, page_name: "trip-view" };
const [noPage, noType] = ["Page Type not supported!", "Thing Type not supported!"];
test.each<[string, Partial<TripPage>, string, string]>([
  ["/trip-view/monthly", {}, "", noPage],
  ["/trip-view/trips", {}, "?filter=category:74", noType],
  ["/trip-view/trips", inHub, "", noPage],
  ["/trip-view/trips", { ...inHub, enabled_features: ["AccessThingData:TripView"] }, "", "#60"],
  ["/trip-view/trips", { ...inHub, application_id: 12 }, "", "#60"],
])("%s for %j with %j shows: %s", async (path, viewer, search, text) => {
  answerWithTrips();
  open(path, viewer, search);
  expect(await screen.findByText(text)).toBeTruthy();
});

test.each<[string, number, string[], object?]>([
  ["a customer chooses among its things", 16, ["Select Thing"]],
  [
    "a customer with a single vehicle has nothing to choose but the days",
    16,
    [],
    { "things/list": { things: [{ id: 7, name: "Van", category: 67 }] } },
  ],
  ["a partner among its customers, too", 17, ["Select Client", "Select Thing"]],
  ["the platform's people also among partners", 12, ["Select Vendor", "Select Client", "Select Thing"]],
])("%s", async (_, application_id, selects, answers) => {
  answerWithTrips();
  open("/trip-view/trips", { application_id }, "", answers);
  await screen.findByText("#60");
  const usable = screen.getAllByRole<HTMLInputElement>("combobox").filter(({ disabled }) => !disabled);
  const offered = usable.map((one) => one.getAttribute("aria-label"));
  expect(offered).toEqual([...selects, "Date range", "Page Size"]);
});
