import { expect, test } from "vitest";
import { shownFrequency, shownPowerFactor } from "./shown";

const gauge = { name: "", unit: "", min: 0, max: 2 };

test.each([
  ["lagging 0.8", 1.8, 1, 1.2, "0.80"],
  ["leading 0.8", 0.8, 0, 0.8, "0.80"],
  ["lagging 0", 1, 1, 2, "0"],
  ["leading 1", 1, 0, 1, "1.00"],
  ["unknown", "", 0, "NA", "NA"],
])("a power factor of %s falls on its side of the dial", (_, value, pf_lag, needle, text) => {
  expect(shownPowerFactor({ ...gauge, value, pf_lag, on_off_status: "1" })).toEqual({
    needle,
    text,
    isIdle: false,
  });
});

test.each([
  ["0", 1, "--"],
  ["", 1, "--"],
  ["0", 1062, "49.90"],
  ["2", 1, "49.90"],
])("a set in state %j of maker %i shows the frequency %s", (on_off_status, vendor_id, text) => {
  expect(shownFrequency({ ...gauge, value: 49.9, on_off_status }, vendor_id).text).toBe(text);
});
