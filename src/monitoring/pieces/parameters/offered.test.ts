import { describe, expect, it } from "vitest";
import { buildThingCategories } from "@/data/categories";
import type { AlertRule, Thing } from "@/data/records";
import { countsQuarterHours, describeParameters, offeredParameters } from "./offered";

const PELLMORA = 1819;

const thingOf = (category: number, ...keys: string[]): Thing => ({
  id: 1,
  name: "Thing",
  category,
  parameters: keys.map((key) => ({ key, name: key.toUpperCase(), unit: "µg/m<sup>3</sup>" })),
});

describe("the parameters of a thing", () => {
  it.each([
    ["of a stack", 21, undefined, ["so2", "temp", "pm", "flow", "data_availability"], "pm so2 temp flow"],
    ["of an air station", 22, undefined, ["temp", "pm10", "pm2.5"], "pm2.5 pm10 temp"],
    ["of the brand's air station", 22, PELLMORA, ["temp", "aqi", "data_availability"], "temp aqi"],
    ["of a display", 85, undefined, ["temp", "pm10"], "temp pm10"],
    ["of a truck, without its position", 67, undefined, ["lat", "fuel", "speed"], "fuel speed"],
    ["of a tank", 71, undefined, ["mc_st", "fuel_filled", "fuel"], "fuel_filled fuel"],
    ["of an unknown kind", 999, undefined, ["lat", "data_availability"], "lat"],
  ])("%s", (_, category, vendor_id, keys, shown) => {
    const thing = thingOf(category, ...keys);
    const offered = offeredParameters(thing, buildThingCategories(false), [], vendor_id);
    expect(offered.map(({ key }) => key).join(" ")).toBe(shown);
    expect(thing.parameters!.map(({ key }) => key)).toEqual(keys);
  });

  it("stand in the platform's order", () => {
    const catalogue = [{ id: 67, name: "", parameter_details: [{ key: "speed", order: 1 }] }];
    const offered = offeredParameters(thingOf(67, "fuel", "speed"), [], catalogue, undefined);
    expect(offered.map(({ key }) => key)).toEqual(["speed", "fuel"]);
  });
});

it.each([
  ["a stack is", true, 21, undefined],
  ["an air station is", true, 22, undefined],
  ["an air station of the brand is not", false, 22, PELLMORA],
  ["waste water is", true, 23, undefined],
  ["a flow meter is", true, 86, undefined],
  ["a weather station is not", false, 42, undefined],
])("%s judged by averages over a quarter of an hour", (_, isJudged, category, vendor_id) => {
  expect(countsQuarterHours(thingOf(category), vendor_id)).toBe(isJudged);
});

describe("danger limits", () => {
  const rule = (key: string, ul_danger: unknown, ll_danger?: unknown, is_active = true) =>
    ({ id: 1, is_active, tags: ["Danger", key], rule_data: { ul_danger, ll_danger } }) as AlertRule;

  it.each([
    [
      "of both sides, for pH alone",
      "ph",
      [rule("ph", "8.5", 6.5)],
      { lower: 6.5, upper: 8.5, threshold: "6.5-8.5" },
    ],
    ["with one side", "ph", [rule("ph", 8.5)], { lower: undefined, upper: 8.5, threshold: "8.5" }],
    ["of others", "so2", [rule("so2", 80, 10)], { lower: undefined, upper: 80, threshold: "80" }],
    [
      "of the first rule with a number",
      "so2",
      [rule("so2", "", 1), rule("so2", 80), rule("so2", 90)],
      { upper: 80 },
    ],
    [
      "of rules that are off, of others, or that only warn",
      "so2",
      [rule("so2", 80, 1, false), rule("pm", 1), { ...rule("so2", 40), tags: ["Warning", "so2"] }],
      { threshold: undefined },
    ],
  ])("%s", (_, key, rules, limits) => {
    const thing = thingOf(23, key);
    expect(describeParameters(thing, thing.parameters!, rules, undefined)[0]).toMatchObject(limits);
  });

  it("names are the application's, but for the brand, whose things bring their own", () => {
    const thing = thingOf(22, "so2");
    const nameFor = (vendor_id?: number) => describeParameters(thing, thing.parameters!, [], vendor_id)[0];
    expect(nameFor()).toMatchObject({ name: "SO₂", unit: "µg/m³" });
    expect(nameFor(PELLMORA)).toMatchObject({ name: "SO2", unit: "µg/m³" });
  });
});
