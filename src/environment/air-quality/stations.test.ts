import { expect, test } from "vitest";
import type { LatestRow } from "@/data/live";
import type { Thing, ThingDataRow } from "@/data/records";
import { now } from "@/data/time";
import { indexColumns } from "@/monitoring";
import { averageGraph } from "./details/graphs";
import { withLiveReadings } from "./details/readings";
import { stationIndexOf } from "./station-index";
import { stationsFound, stationsOf } from "./stations";

const HOUR = 3600;
const thingOf = (id: number, name = "Park"): Thing => ({ id, name, category: 42 });
const rowOf = (thing_id: number, OnOffStatus: string, age: number): LatestRow => ({
  thing_id,
  type: "raw",
  time: now() - age,
  data: {},
  OnOffStatus,
});

test.each([
  ["online", 1, "1", 0, 230, "FF9900", 230],
  ["without an index", 1, "1", 0, undefined, "808080", undefined],
  ["with an index of 0", 1, "1", 0, 0, "00B050", undefined],
  ["offline for some hours", 1, "2", 5 * HOUR, 230, "808080", 230],
  ["silent for more than a day", 1, "2", 25 * HOUR, 230, "808080", undefined],
  ["whose index is not published", 11719, "1", 0, 230, "FF9900", undefined],
])("marker and list of a station %s", (_, id, state, age, aqi, colour, listed) => {
  const hours = {
    [id]: [
      { time: 0, aqi: 20 },
      { time: HOUR, aqi },
    ],
  };
  const [station] = stationsOf([thingOf(id)], [rowOf(id, state, age)], hours);
  expect([station.colorId, station.air?.aqi]).toEqual([colour, listed]);
});

test("the search ignores case, and the order puts capitals first", () => {
  const things = ["airport", "PORT", "Mill", "Dock port"].map((name, id) => thingOf(id, name));
  expect(stationsFound(stationsOf(things, []), "port").map(({ name }) => name)).toEqual([
    "Dock port",
    "PORT",
    "airport",
  ]);
});

test("sub-indices: the newest hour whatever the reply's order, and extremes without zeros", () => {
  const parameters = ["temperature", "pm10", "co"].map((key) => ({ key, name: key }));
  const rows: ThingDataRow[] = [
    [2, 70],
    [0, 90],
    [1, 0],
  ].map(([hour, index]) => ({
    thing_id: 1,
    time: hour * HOUR,
    parameter_values: { pm10: { aqi_subindex: index }, aqi: { value: index } },
  }));
  const { hours, tiles } = stationIndexOf({ ...thingOf(1), parameters }, rows, [0, 3 * HOUR]);
  expect(hours.map(({ aqi }) => aqi)).toEqual([90, 0, 70]);
  expect(tiles).toMatchObject([
    { paramKey: "pm10", indexValue: 70, min: "70", max: "90" },
    { paramKey: "co", indexValue: undefined, min: "NA", max: "NA" },
  ]);
});

test("an hour has the colour of its sub-index, not of its concentration", () => {
  const { data } = indexColumns("PM2.5", {
    hours: [
      [0, 100],
      [1, 100],
    ],
    indices: [
      [0, 233],
      [1, null],
    ],
  });
  expect(data.map(([, , colour]) => colour)).toEqual(["#FF9900", "#858787"]);
});

test.each([
  ["pm2.5", [0, 60, "#FF9900"]],
  ["temperature", [0, 60]],
])("the hourly averages of %s have the colours of an index only if it has one", (key, column) => {
  const { series_data } = averageGraph(
    { key, name: key, unit: "" },
    { hours: [[0, 60]], indices: [[0, 233]] },
  );
  expect(series_data).toMatchObject([{ data: [column] }]);
});

test("live readings push out what is older than a day, and a missing one breaks the line", () => {
  const messages = [
    { thing_id: 1, type: "raw" as const, time: 24 * HOUR + 10, data: { co: "0" } },
    { thing_id: 1, type: "raw" as const, time: 24 * HOUR + 20, data: {} },
  ];
  const points = withLiveReadings(
    [
      [0, 1],
      [60_000, 2],
    ],
    messages,
    "co",
  );
  expect(points.map(([, value]) => value)).toEqual([2, 0, null]);
});
