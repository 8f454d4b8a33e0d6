import { expect, test } from "vitest";
import { sampleRun, sampleThing } from "../../framework/samples";
import { tripChartBlocks } from "./trip-charts";
import { namedTripOf, tripFiguresOf } from "./trip-details";

const missions = [
  sampleRun(1, "2026-03-01T09:02:05", "NA", { distance_travelled: 1 }),
  sampleRun(1, "2026-03-01T08:00", "2026-03-01T09:02:05", {
    calculated_runhour: 3725,
    distance_travelled: 60,
    fuel_consumption: 12,
    fuel: { initial: 50, snapshot: 44 },
    vbat_consumed: 15,
  }),
];

test.each([
  [67, ["60.00", "01 : 02 : 05", "100.00", "12.00", "88.00", "5.00", "-"], 4],
  [76, ["60.00", "01 : 02 : 05", "-", "15.00"], 2],
])(
  "a vehicle of category %i shows this trip, not the one that follows at once",
  (category, values, blocks) => {
    const vehicle = sampleThing(1, [], { category, thing_details: { capacity: "200" } });
    expect(tripFiguresOf({ vehicle, missions }).map(({ value }) => value)).toEqual(values);
    expect(tripChartBlocks({ path: [], speed: [], fuel: [] }, vehicle)).toHaveLength(blocks);
  },
);

test.each([
  "",
  "?thing_id=1&start_time=5",
  "?start_time=5&end_time=9",
  "?thing_id=1&start_time=9&end_time=5",
])("the address '%s' names no trip", (search) => expect(namedTripOf(search)).toBeUndefined());
