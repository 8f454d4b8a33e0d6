import { expect, test } from "vitest";
import type { AlertRule, Thing, ThingCategory } from "@/data/records";
import { buildRealTimeParam, realTimeKeysOf } from "./readings";

const thingOf = (id: number, ...keys: string[]): Thing => ({
  id,
  name: "Station",
  category: 21,
  parameters: keys.map((key) => ({ key, name: key.toUpperCase(), unit: "mg/m3" })),
});
const stack: ThingCategory = { id: 21, name: "CEMS", pages: { panel: { real_time_parameters: [] } } };

test("stations show what they measure, the important first, and no more than eight", () => {
  const few = [thingOf(1, "co", "temp", "data_availability"), thingOf(2, "pm", "flow", "co")];
  expect(realTimeKeysOf(stack, few, 1)).toEqual(["pm", "co", "temp", "flow"]);
  const many = [thingOf(1, ..."abcdefghijk")];
  expect(realTimeKeysOf(stack, many, 1)).toEqual([..."abcdefgh"]);
});

test.each([
  ["an air station", 22, undefined, ["pm2.5", "pm10", "so2", "temp"]],
  // Of these its kind says what to show.
  ["one of the air-quality brand", 22, 1819, ["temp", "humid"]],
  ["a water station", 23, 1819, ["pm10", "pm2.5", "so2", "temp"]],
  ["a cold store", 45, undefined, ["temp", "humid"]],
])("the card of %s begins with what matters there", (_name, id, vendor_id, shown) => {
  const panel = { real_time_parameters: [{ key: "temp" }, { key: "humid" }] };
  const station = { ...thingOf(1, "pm10", "pm2.5", "so2", "temp"), category: id };
  expect(realTimeKeysOf({ id, name: "", pages: { panel } }, [station], vendor_id)).toEqual(shown);
});

test("a reading is called as the application calls it, but for the brand, whose things bring their own names", () => {
  const station = { ...thingOf(1, "so2"), category: 22 };
  station.parameters![0]!.icon = "so2.svg";
  const row = { thing_id: 1, time: 1, data: { so2: 12 } };
  const reading = { key: "so2", value: "12.00", icon: "so2.svg", threshold: "", isExceeded: false };
  const told = [undefined, 1819].map((vendor_id) => buildRealTimeParam("so2", station, row, [], vendor_id));
  expect(told).toEqual([
    { ...reading, name: "SO₂", unit: "mg/m³" },
    { ...reading, name: "SO2", unit: "mg/m3" },
  ]);
});

const ruleOf = (key: string, rule_data: AlertRule["rule_data"], is_active = true): AlertRule => ({
  id: 1,
  is_active,
  tags: ["Danger", key],
  rule_data,
});

test.each<[key: string, value: unknown, rules: AlertRule[], shown: [string, string, boolean]]>([
  ["ph", 7.1, [ruleOf("ph", { ll_danger: "6.5", ul_danger: 8.5 })], ["7.10", "6.5-8.5", false]],
  ["ph", 9, [ruleOf("ph", { ll_danger: "6.5", ul_danger: 8.5 })], ["9.00", "6.5-8.5", true]],
  ["ph", 6, [ruleOf("ph", { ll_danger: "6.5", ul_danger: 8.5 })], ["6.00", "6.5-8.5", true]],
  ["so2", "12.345", [ruleOf("so2", { ll_danger: 20, ul_danger: 80 })], ["12.35", "80", false]],
  [
    "so2",
    90,
    [ruleOf("so2", { ul_danger: 80 }, false), ruleOf("no2", { ul_danger: 1 })],
    ["90.00", "", false],
  ],
  [
    "so2",
    60,
    [{ ...ruleOf("so2", { ul_danger: 50 }), tags: ["Warning", "so2"] }, ruleOf("so2", { ul_danger: 80 })],
    ["60.00", "80", false],
  ],
  ["so2", "", [ruleOf("so2", { ul_danger: 80 })], ["NA", "80", false]],
  ["so2", 0, [ruleOf("so2", { ul_danger: 80 })], ["NA", "80", false]],
])("%s %s", (key, value, rules, shown) => {
  const row = { thing_id: 1, time: 1, data: { [key]: value as string } };
  const reading = buildRealTimeParam(key, thingOf(1, key), row, rules);
  expect([reading.value, reading.threshold, reading.isExceeded]).toEqual(shown);
  expect(reading.unit).toBe("mg/m³");
});
