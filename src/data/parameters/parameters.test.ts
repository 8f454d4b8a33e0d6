import { expect, test } from "vitest";
import { getParamDisplayName, getParamDisplayUnit, parseClientNumericValue } from ".";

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
