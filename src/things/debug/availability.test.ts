import { expect, test } from "vitest";
import { availabilityOf, deviceCodes, percentWithin } from "./availability";

test("days come in order with their percentage, which is 0 for one without data", () => {
  const days = availabilityOf([
    { timestamp: 172_800, data_availability: 100 },
    { timestamp: 86_400, data_availability: "89.456" as never },
    { timestamp: 259_200, data_availability: 0 },
  ]);
  expect(days).toEqual([
    { time: 86_400, value: "89.46", tooltip_text: "Data Availability: 89.46%" },
    { time: 172_800, value: "100.00", tooltip_text: "Data Availability: 100.00%" },
    { time: 259_200, value: 0, tooltip_text: "Data Availability: 0%" },
  ]);
  expect(percentWithin(days, [86_400, 172_799])).toBe("89.46%");
  expect(percentWithin(days, [0, 86_399])).toBe("0%");
});

test("the codes of three devices and more are left open", () => {
  const devices = ["A", "B", "C", "D"].map((qr_code, id) => ({ id, qr_code }));
  expect([2, 3, 4].map((count) => deviceCodes(devices.slice(0, count)))).toEqual([
    "A, B",
    "A, B, C ...",
    "A, B, C ...",
  ]);
});
