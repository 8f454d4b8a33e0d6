import { expect, test } from "vitest";
import { getParamDisplayName, getParamDisplayUnit, parseClientNumericValue, phaseParameterTable } from ".";

test("names and units as people write them", () => {
  const parameters = [
    { key: "rnhr", name: "Run Hours" },
    { key: "pm2.5", name: "Dust" },
  ];
  expect(getParamDisplayName("pm2.5", parameters)).toBe("PM₂.₅");
  expect(getParamDisplayName("rnhr", parameters)).toBe("Run Hours");
  expect(getParamDisplayName("PM2.5", null)).toBeUndefined();
  expect(["mg/Nm3", "°C", "", undefined].map(getParamDisplayUnit)).toEqual(["mg/Nm³", "°C", "", undefined]);
});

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
    const [, ...phases] = phase;
    // Red, yellow and blue, or between two of them.
    expect(phases.map((one) => /_i?(\w+)$/.exec(one)![1]).join()).toMatch(/^(r,y,b|ry,yb,br)$/);
    expect(phase).toHaveLength(phaseColor.length);
  }
});
