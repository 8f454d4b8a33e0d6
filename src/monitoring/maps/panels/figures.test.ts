import { expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import { RunStatus, type Thing } from "@/data/records";
import { now, startOf } from "@/data/time";
import { aqiFiguresOf, weatherOf } from "./air-quality";
import { channelChartsOf, channelFiguresOf, countedUntil, loadMeterDay } from "./channels";

vi.mock("@/data/endpoints/data");

const thingOf = (category: number, ...keys: string[]): Thing => ({
  id: 1,
  name: "Thing",
  category,
  parameters: keys.map((key) => ({ key, name: key.toUpperCase(), unit: "u", value: 9 })),
});
const rowOf = (data: Record<string, number>) => ({ thing_id: 1, time: 5, data });

test.each([
  [77, ["avl_st", "volt", "watt"], "Voltage 9.00, Current NA, Power 9.00", ["avl_st", "volt", "watt"]],
  [
    78,
    ["avl_st", "mvol", "mcurr", "mt_power"],
    "Voltage 0.00, Current 9.00, Power 9.00",
    ["mvol", "mcurr", "mt_power"],
  ],
  [86, ["flow", "t_flow"], "Flow Rate 9.00, Totalized Flow Volume 9.00", ["flow"]],
  [
    45,
    ["ph3", "co2", "humidity", "temperature"],
    "TEMPERATURE 9.00, HUMIDITY 9.00, CO2 9.00, PH3 9.00",
    ["temperature", "humidity", "co2", "ph3"],
  ],
])("category %i with %j shows %s", (category, keys, values, drawn) => {
  const thing = thingOf(category, ...keys);
  const figures = channelFiguresOf(thing, rowOf({ mvol: 0 }));
  expect(figures.map(({ name, value }) => `${name} ${value}`).join(", ")).toBe(values);
  expect(channelChartsOf(thing).map(({ series }) => series[0]!.key)).toEqual(drawn);
});

test.each([
  [1800, 3600, 50],
  [4000, 3600, 100],
  [10, 0, 100],
  [43_200, 100_000, 50],
  [0, 3600, undefined],
])("%i seconds up of %i are %s per cent", async (sum, elapsed, availability) => {
  const data = [{ thing_id: 1, time: startOf("day"), parameter_values: { calculated_avl: { sum } } }];
  vi.mocked(getThingsParameterData).mockResolvedValue({ status: "success", data });
  const day = await loadMeterDay({ client_id: 1, application_id: 16 }, 1, startOf("day") + elapsed);
  expect(day.availability).toBe(availability);
});

test.each([
  ["has just been heard", 60, RunStatus.running, 60],
  ["was heard before a sleep", 7200, RunStatus.running, 0],
  ["is out of reach", 60, RunStatus.notConnected, 0],
])("of a meter that %s, the platform has counted what it sent, or goes on", (_, age, status, missing) => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const row = { ...rowOf({}), time: now() - age };
  expect(now() - countedUntil(thingOf(77), row, status)).toBe(missing);
  vi.useRealTimers();
});

test("the newest hour decides the air's band, and without an index it has none", () => {
  const figuresOf = (...values: (number | undefined)[]) =>
    aqiFiguresOf(
      thingOf(22, "pm10"),
      rowOf({ pm10: 87.456 }),
      values.map((aqi, time) => ({ time, aqi, responsible_parameter: "pm10" })),
    );
  expect(figuresOf(42, 0, 180)).toMatchObject({
    band: { status: "Moderate" },
    majorPollutant: "PM10 (87.46 u)",
    min: "42",
    max: "180",
  });
  expect(figuresOf(42, undefined).band).toBeUndefined();
  expect(figuresOf()).toMatchObject({ band: undefined, majorPollutant: "NA", min: "NA" });
});

test.each([
  [["temp", "humid"], "Temperature 21.00 u, Humidity 40.00 u"],
  [["temperature", "humidity"], "Temperature 22.00 u, Humidity 50.00 u"],
])("the weather at a station that measures %j", (keys, told) => {
  const row = rowOf({ temp: 21, temperature: 22, humid: 40, humidity: 50 });
  const figures = weatherOf(thingOf(22, ...keys), row);
  expect(figures.map(({ name, value, unit }) => `${name} ${value} ${unit}`).join(", ")).toBe(told);
});
