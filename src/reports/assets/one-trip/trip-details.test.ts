import { expect, onTestFinished, test } from "vitest";
import { readIsoTime, setUserZone, type TimeRange } from "@/data/time";
import type { ChartData, TextData } from "@/kit/report/description";
import { sampleRun, sampleThing } from "../../framework/samples";
import type { TripReadings } from "./load-trip";
import { tripCharts } from "./trip-charts";
import { describeTrip, namedTripOf, tripFiguresOf } from "./trip-details";

const missions = [
  sampleRun(1, "2026-03-01T09:02:05", "NA", { distance_travelled: 1 }),
  sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:02:05", {
    calculated_runhour: 3725,
    distance_travelled: 60,
    fuel_consumption: 12,
    fuel: { initial: 50, snapshot: 44 },
    vbat_consumed: 15,
    speed: { avg: 58 },
  }),
];

const readings = { path: [], speed: [[1, 31]], fuel: [[1, 50]] } as TripReadings;

test.each([
  [
    67,
    [
      "Distance(Km): 60.00",
      "Runhour(HH:MM:SS): 01 : 02 : 05",
      "Fuel Level Before Trip(L): 100.00",
      "Fuel Consumed (L): 12.00",
      "Fuel Level After Trip(L): 88.00",
      "Mileage (Km/L): 5.00",
      "Average Speed (Km/Hr): 58.00",
    ],
    { Speed: [[1, 31]], Fuel: [[1, 50]] },
  ],
  [
    76,
    [
      "Distance(Km): 60.00",
      "Runhour(HH:MM:SS): 01 : 02 : 05",
      "Average Speed (Km/Hr): 58.00",
      "Battery Consumed(%): 15.00",
    ],
    { Speed: [[1, 31]] },
  ],
])(
  "a vehicle of category %i shows this trip, not the one that follows at once",
  async (category, figures, curves) => {
    const vehicle = sampleThing(1, [], { category, thing_details: { capacity: "200" } });
    const shown = tripFiguresOf({ vehicle, missions }).map(({ name, value }) => `${name}: ${value}`);
    // One name has a blank more on the screen than in the file.
    expect(shown).toEqual(figures.map((text) => text.replace("Consumed(%)", "Consumed (%)")));
    expect(tripCharts(readings, vehicle)).toMatchObject(
      Object.entries(curves).map(([title, data]) => ({ title, chart: { series: [{ data }] } })),
    );

    const range: TimeRange = [readIsoTime("2026-03-01T08:00"), readIsoTime("2026-03-01T09:02:05")];
    const file = describeTrip({ trip_no: 2, thing_id: 1, range, vehicle, missions, readings });
    const texts = file.data.flat().flatMap((data) => (data as TextData).textData ?? []);
    expect(texts.filter(Boolean)).toEqual([
      "Thing 1",
      " (Trip - 2 from 01 Mar 2026, 08:00 to 01 Mar 2026, 09:02)",
      ...figures,
      ...Object.keys(curves).map((name) => (name === "Fuel" ? "Fuel Level" : name)),
    ]);
    const drawn = file.data.flat().flatMap((data) => (data as ChartData).series ?? []);
    expect(drawn).toMatchObject(Object.values(curves).map((data) => ({ data })));
  },
);

test("the charts of a trip stand on the user's clock", () => {
  setUserZone("Asia/Kolkata");
  onTestFinished(() => setUserZone());
  const zones = tripCharts(readings, sampleThing(1, [])).map(({ chart }) => chart.timezone);
  expect(zones).toEqual(["Asia/Kolkata", "Asia/Kolkata"]);
});

test.each([
  "",
  "?thing_id=1&start_time=5",
  "?start_time=5&end_time=9",
  "?thing_id=1&start_time=9&end_time=5",
])("the address '%s' names no trip", (search) => expect(namedTripOf(search)).toBeUndefined());
