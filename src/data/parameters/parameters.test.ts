/*
 * Pins down how parameters are shown and how a client's values are read, and checks the phase
 * table against its own naming rules. The last test walks through the real table, so a group added
 * there is checked without a change here.
 */
import { expect, test } from "vitest";
import { getParamDisplayName, getParamDisplayUnit, parseClientNumericValue, phaseParameterTable } from ".";
import { pairsOf } from "./phase-keys";

test("names and units as people write them", () => {
  const parameters = [
    { key: "rnhr", name: "Run Hours" },
    { key: "pm2.5", name: "Dust" },
  ];
  // The written form wins over the listed name: `pm2.5` is called "Dust" in the list and still
  // shows as "PM₂.₅".
  expect(getParamDisplayName("pm2.5", parameters)).toBe("PM₂.₅");
  expect(getParamDisplayName("rnhr", parameters)).toBe("Run Hours");
  expect(getParamDisplayName("PM2.5", null)).toBeUndefined();
  const dust = ["pm1.0", "pm4.0", "pm10", "pc0.5"].map((key) => getParamDisplayName(key, parameters));
  expect(dust).toEqual(["PM₁.₀", "PM₄.₀", "PM₁₀", "PC₀.₅"]);
  const gases = ["so2", "no2", "co2", "o2", "o3", "nh3", "cl2", "h2s", "ch4"];
  const written = ["SO₂", "NO₂", "CO₂", "O₂", "O₃", "NH₃", "Cl₂", "H₂S", "CH₄"];
  expect(gases.map((key) => getParamDisplayName(key, parameters))).toEqual(written);
  // One microgram starts with the micro sign, the other with the Greek letter mu, and both must
  // keep their own character.
  const units = ["mg/m3", "mg/nm3", "mg/Nm3", "µg/m3", "μg/m3", "m3", "m3/hr", "°C", "", undefined];
  expect(units.map(getParamDisplayUnit)).toEqual([
    "mg/m³",
    "mg/nm³",
    "mg/Nm³",
    "µg/m³",
    "μg/m³",
    "m³",
    "m³/hr",
    "°C",
    "",
    undefined,
  ]);
});

// `toBe` also compares types: "12.50" becomes the number 12.5 for thing 11569 but stays text for
// 11570, and "NA" stays text.
test.each([
  [11_569, "12.50", 12.5],
  [11_569, "NA", "NA"],
  [11_570, "12.50", "12.50"],
])("value of thing %i: %s", (thing_id, value, read) => {
  expect(parseClientNumericValue(thing_id, value)).toBe(read);
});

test("each quantity of the mains or the generator is its own, with its phases in the order of their colours", () => {
  const { paramArray, phaseColor } = phaseParameterTable;
  const all = paramArray.flatMap(({ phase }) => phase);
  expect(new Set(all).size).toBe(all.length);
  for (const { key, name, phase } of paramArray) {
    const isOfMains = name.startsWith("Mains");
    expect([key, ...phase].map((one) => one.startsWith("m"))).toEqual(Array(5).fill(isOfMains));
    // Drops the whole. The pattern below skips an `i` after the underscore, so `cur_ir`, `cur_iy`
    // and `cur_ib` give "r,y,b".
    const [, ...phases] = phase;
    // Red, yellow and blue, or between two of them.
    expect(phases.map((one) => /_i?(\w+)$/.exec(one)![1]).join()).toMatch(/^(r,y,b|ry,yb,br)$/);
    expect(phase).toHaveLength(phaseColor.length);
  }
  expect(pairsOf("gvol_")).toEqual(["gvol_ry", "gvol_yb", "gvol_br"]);
});
