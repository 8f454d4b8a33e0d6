/*
 * Checks the trip page from its address to the text it shows, its file and the way back. Requests
 * are answered from the table `answers`, in which a test can replace entries, while the map, the
 * charts, the lookup of places and the writing of files are mocked. `pageOf` makes the props, and
 * `open` renders the page, lets the answers settle and returns the text for comparison.
 */
import { act, render, screen } from "@testing-library/react";
import { uniq } from "es-toolkit";
import { MemoryRouter } from "react-router";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { readIsoTime } from "@/data/time";
import { formattedAddressOf } from "@/kit/maps/places";
import { press } from "@/kit/fake-user";
import { csvLinesOf } from "@/kit/report/csv-lines";
import type { ChartData } from "@/kit/report/description";
import { writeReport } from "@/kit/report/write-report";
import type { ReportProps } from "../../framework/definition";
import { sampleRun, sampleThing } from "../../framework/samples";
import { SectionTable } from "../../framework/SectionTable";
import { FleetTripDetails, TankerTruckTripDetails } from "./TripDetails";

// Vitest lifts `vi.mock` calls above the imports, so the page under test gets the replacements
// too.
vi.mock("@/kit/maps/places");
// Only `writeReport` is replaced; the module's other exports stay the real ones.
vi.mock("@/kit/report/write-report", async (original) => ({
  ...(await original<object>()),
  writeReport: vi.fn<typeof writeReport>(async () => "Trip Details.pdf"),
}));
// Prints the latitudes in their order, so that the page's text tells which points the map was
// given.
vi.mock("@/kit/maps/TripMap", () => ({
  TripMap: ({ path }: { path: { lat: number }[] }) => <output>{path.map(({ lat }) => lat).join(" ")}</output>,
}));
// Draws nothing, so the curves add no text to the page; their values are checked through the file
// instead.
vi.mock("@/kit/charts/GraphHighcharts", () => ({ GraphHighcharts: () => null }));

/**
 * One hour apart: the seven positions below, 600 seconds from each other, fall on both ends and
 * every ten minutes between.
 */
const [start, end] = [readIsoTime("2026-03-01T08:00"), readIsoTime("2026-03-01T09:00")];
const answers = {
  "things/list": {
    things: [
      sampleThing(7, [], { name: "Van", category: 67, thing_details: { capacity: "200" } }),
      sampleThing(8, [], { name: "Tanker", category: 74 }),
      sampleThing(9, [], { name: "E-Car", category: 76 }),
    ],
  },
  "/clients/5/applications/16/things/data": {
    data: Array.from({ length: 7 }, (_, place) => ({
      thing_id: 7,
      time: start + place * 600,
      parameter_values: { lat: 18 + place, long: 73, speed: 40, fuel: 50 },
    })),
  },
  "missions/list": {
    response: {
      status: "success",
      Missions: [
        sampleRun(7, "2026-03-01T08:00", "2026-03-01T09:00", {
          calculated_runhour: 3600,
          distance_travelled: 60,
          fuel_consumption: 12,
          fuel: { initial: 50, snapshot: 44 },
          speed: { avg: 58 },
        }),
        sampleRun(9, "2026-03-01T08:00", "2026-03-01T09:00", {
          calculated_runhour: 3000,
          distance_travelled: 30,
          vbat_consumed: 15,
          speed: { avg: 36 },
        }),
      ],
    },
  },
};

/**
 * Stands in for the list of trips: the refusal is told by the status inside the body, where the
 * usual answer has "success".
 */
const refusal = { response: { status: "403", message: "Access denied" } };

// `void` is needed: Vitest runs a function returned from `beforeEach` as clean-up, and
// `mockImplementation` returns the mock, which is a function.
beforeEach(() => void vi.mocked(formattedAddressOf).mockImplementation(async ({ lat }) => `Street ${lat}`));
// Takes back the `fetch` that a test has stubbed, so that it doesn't reach the next one.
afterEach(() => vi.unstubAllGlobals());

/**
 * The part of a chart's series that the test of the file reads.
 */
interface TripCurve {
  name: string;
  data: [time: number, value: number | null][];
}

/**
 * One mock for all tests, which therefore look at its last call and don't count calls.
 */
const returnTo = vi.fn<(path: string) => void>();
const brand = { vendor_name: "Hire", is_white_label: true };

/** What the report showed. */
const list = "things=all&period=Yesterday&tab=7";

/**
 * The address holds the trip's own keys and, after them, what the list showed, which alone has to
 * survive the way back. The cast goes through `unknown`, so the compiler won't tell when the page
 * comes to need another prop.
 */
function pageOf(thing_id: number) {
  const search = `?trip=3&thing_id=${thing_id}&start_time=${start}&end_time=${end}&${list}`;
  const location = { pathname: "/reports/fleet/trip-reports/details", search };
  const history = { location, returnTo };
  const page = { client_id: 5, application_id: 16, user_preferences: {}, location, history, ...brand };
  return page as unknown as ReportProps;
}

/**
 * `changes` replaces whole answers by their key, while a given `fetch` takes the place of all of
 * them.
 */
async function open(
  thing_id: number,
  changes: object = {},
  Details = FleetTripDetails,
  fetch?: () => Promise<never>,
) {
  const platform = fakeAnswers({ ...answers, ...changes });
  vi.stubGlobal("fetch", fetch ?? platform.fetch);
  const { container } = render(<Details {...pageOf(thing_id)} />);
  // Each turn lets waiting promises and timers run inside `act`. Several are needed because a
  // render may start the next request; a longer chain could need more than ten.
  for (let turn = 0; turn < 10; turn++) await act(async () => new Promise((resolve) => setTimeout(resolve)));
  // The expected list is made from what was asked, so the check holds for any number of requests,
  // even none: each must name this thing and these times.
  const asked = platform.taken().flatMap(([path, query]) => (path.endsWith("things/data") ? [query] : []));
  expect(asked).toMatchObject(asked.map(() => ({ things: [thing_id], from_time: start, upto_time: end })));
  return container.textContent;
}

/**
 * Levels are percentages of the tank: 50 % of a capacity of 200 is 100.00 litres before the trip,
 * and 44 % is 88.00 after it.
 */
const FIGURES =
  "Distance(Km)60.00Runhour(HH:MM:SS)01 : 00 : 00Fuel Level Before Trip(L)100.00Fuel Consumed (L)12.00";

// A case is its title, the thing, the changed answers and the page's whole text. 60 km on 12
// litres make a mileage of 5.00. Of seven positions every second one has its address shown, from
// the first to the last: 18, 20, 22 and 24.
test.each<[string, number, object, string]>([
  [
    "a trip has its vehicle, times, figures, its whole way and the addresses of some of its places",
    7,
    {},
    "Van(Trip - 3 from 01 Mar 2026, 08:00 to 01 Mar 2026, 09:00)Download PDF" +
      `${FIGURES}Fuel Level After Trip(L)88.00Mileage (Km/L)5.00Average Speed (Km/Hr)58.00` +
      "18 19 20 21 22 23 24Street 1808:00Street 2008:20Street 2208:40Street 2409:00SpeedFuel",
  ],
  [
    "an electric vehicle's trip has its battery in place of fuel",
    9,
    {},
    "E-Car(Trip - 3 from 01 Mar 2026, 08:00 to 01 Mar 2026, 09:00)Download PDF" +
      "Distance(Km)30.00Runhour(HH:MM:SS)00 : 50 : 00Average Speed (Km/Hr)36.00Battery Consumed (%)15.00" +
      "18 19 20 21 22 23 24Street 1808:00Street 2008:20Street 2208:40Street 2409:00Speed",
  ],
  [
    "a trip without positions still has its figures",
    7,
    { "/clients/5/applications/16/things/data": { data: [] } },
    "Van(Trip - 3 from 01 Mar 2026, 08:00 to 01 Mar 2026, 09:00)Download PDF" +
      `${FIGURES}Fuel Level After Trip(L)88.00Mileage (Km/L)5.00Average Speed (Km/Hr)58.00` +
      "No trip data availableSpeedFuel",
  ],
  ["a vehicle of another kind has no trip here", 8, {}, "Trip DetailsNo Trip Data Found"],
  [
    "a trip whose figures are refused isn't drawn without them",
    7,
    { "missions/list": refusal },
    "Trip DetailsAccess denied",
  ],
])("%s", async (_, thing_id, changes, shown) => expect(await open(thing_id, changes)).toBe(shown));

test("a trip becomes a file under the partner's own brand, and leads back to the report as it was", async () => {
  await open(7);
  // A promise that never settles keeps the file in the making, so the button can be seen loading.
  vi.mocked(writeReport).mockReturnValueOnce(new Promise(() => {}));
  await press("Download PDF");
  await vi.waitFor(() => expect(writeReport).toHaveBeenCalledOnce());
  // It takes a while, and the button shows that.
  expect(screen.getByLabelText("Download PDF").className).toContain("loading");
  // Nothing is written here, so the test reads what the writer was handed: the content, the format
  // and the brand.
  const [file, format, look] = vi.mocked(writeReport).mock.lastCall!;
  expect([format, look]).toEqual(["pdf", brand]);
  expect(await csvLinesOf(file)).toEqual([
    "Van",
    " (Trip - 3 from 01 Mar 2026, 08:00 to 01 Mar 2026, 09:00)",
    "Distance(Km): 60.00",
    "Runhour(HH:MM:SS): 01 : 00 : 00",
    "Fuel Level Before Trip(L): 100.00",
    "Fuel Consumed (L): 12.00",
    "Fuel Level After Trip(L): 88.00",
    "Mileage (Km/L): 5.00",
    "Average Speed (Km/Hr): 58.00",
    "Speed",
    "Fuel Level",
  ]);
  // The text lines hold only the titles of the charts, so the curves are read from the data.
  // `uniq` turns seven equal values into one, and nulls drop out. Fuel stays at 50 as it was sent,
  // unlike the figures in litres.
  const drawn = file.data.flat().flatMap((data) => ((data as ChartData).series ?? []) as TripCurve[]);
  expect(drawn.map(({ name, data }) => [name, ...uniq(data.flatMap(([, value]) => value ?? []))])).toEqual([
    ["Speed", 40],
    ["Fuel", 50],
  ]);
  // The trip, the thing and its times are gone from the address, and the rest is as it was.
  await press("Back");
  expect(returnTo.mock.lastCall).toEqual([`/dg-monitoring/reports/fleet/trip-reports?${list}`]);
});

test("a trip that can't be had without a network is there once it is tried again", async () => {
  const offline = async () => Promise.reject(new TypeError("Failed to fetch"));
  // A failed request must not be told as a trip that doesn't exist.
  expect(await open(7, {}, FleetTripDetails, offline)).not.toContain("No Trip Data");
  // The page stays mounted while the network comes back, so the press has to ask anew.
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await press("Try again");
  await screen.findByText("Van");
});

// `rerender` changes the props of a page that stays mounted, so nothing of the first trip may be
// left in its state.
test("who opens another trip in the same window reads that one", async () => {
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  const { rerender } = render(<FleetTripDetails {...pageOf(7)} />);
  await screen.findByText("Van");
  rerender(<FleetTripDetails {...pageOf(9)} />);
  expect(await screen.findByText("E-Car")).toBeTruthy();
});

// The answers hold no run for thing 8, and the page opens all the same. `FleetTripDetails` finds
// no trip for this very thing, so the kind of vehicle depends on the page.
test("a tanker truck's trip leads back to the trips of tanker trucks", async () => {
  expect(await open(8, {}, TankerTruckTripDetails)).toContain("Tanker(Trip - 3");
  await press("Back");
  expect(returnTo.mock.lastCall).toEqual([`/dg-monitoring/reports/tanker-truck/trip-reports?${list}`]);
});

// The link in the row already has a query, so what the report shows is joined to it with "&" and
// the trip's own key stays in front.
test("the link from a report to a trip tells what the report shows, for the way back", () => {
  const columns = [
    { dataIndex: "date", title: "Date" },
    { dataIndex: "to", title: "", link: "Details" },
  ];
  const rows = [{ date: "01 Mar 2026", to: "reports/fleet/trip-reports/details?trip=3" }];
  const page = { location: { search: `?${list}` } } as ReportProps;
  render(<SectionTable section={{ columns, rows }} page={page} />, { wrapper: MemoryRouter });
  const address = `/dg-monitoring/reports/fleet/trip-reports/details?trip=3&${list}`;
  expect(screen.getByLabelText("Details").getAttribute("href")).toBe(address);
});
