import { expect, test } from "vitest";
import { getAqiColorZones, getAqiParameters, getAqiStatus, getPcPointFiveDetails } from ".";

test.each([
  [[undefined, "NA", -1, 0, "50"], "Good"],
  [[50.5, 51, "100"], "Satisfactory"],
  [[101, 200], "Moderate"],
  [[201, 300], "Poor"],
  [[301, 400], "Very Poor"],
  [[401, 2000], "Severe"],
])("%s: %s", (values, status) => {
  expect(values.map((value) => getAqiStatus(value).status)).toEqual(values.map(() => status));
});

test("columns have the colours of their values", () => {
  const zones = getAqiColorZones();
  expect(zones.map(({ value }) => value)).toEqual([51, 101, 201, 301, 401, Number.MAX_VALUE]);
  for (const value of [0, 50, 51, 100, 101, 200, 201, 300, 301, 400, 401]) {
    expect(zones.find((zone) => zone.value > value)!.color).toBe(getAqiStatus(value).color);
  }
});

test.each([
  ["an index", ["pm10"], [true, false, "NA", undefined, undefined]],
  ["a count of particles", ["temp", "pc0.5"], [false, true, "12.50", "The pc0.5", "u"]],
  ["both", ["pc0.5", "co"], [true, true, "12.50", "The pc0.5", "u"]],
  ["neither", ["noise"], [false, false, "NA", undefined, undefined]],
])("of the air at a station that measures %s, pages show what it measures", (_name, keys, told) => {
  const parameters = keys.map((key) => ({ key, name: `The ${key}`, unit: "u" }));
  const station = { id: 1, name: "Station", category: 22, parameters };
  const row = { thing_id: 1, time: 1, data: { "pc0.5": 12.5 } };
  const air = getPcPointFiveDetails(station, row);
  const { isAqi, isPcPointFive, pcPointFiveValue, pcpointFiveName, pcPointFiveUnit } = air;
  expect([isAqi, isPcPointFive, pcPointFiveValue, pcpointFiveName, pcPointFiveUnit]).toEqual(told);
});

test("the pollutants that make the index come in the order of the thing", () => {
  const measured = ["temp", "co", "pm10", "nh3", "no2", "pm2.5", "co2", "o3", "so2"];
  const parameters = measured.map((key) => ({ key, name: key }));
  const counted = getAqiParameters({ id: 1, name: "Station", category: 22, parameters });
  expect(counted).toEqual(["co", "pm10", "no2", "pm2.5", "o3", "so2"]);
  expect(getAqiParameters(undefined)).toEqual([]);
});
