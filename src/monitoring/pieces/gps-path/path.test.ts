import { expect, test } from "vitest";
import { distanceText, durationText, speedText } from "./path";

test("speed, distance and duration of a way", () => {
  const half = [
    { lat: 0, lng: 0, time: 0 },
    { lat: 0, lng: 0.11229, time: 1800 },
  ];
  expect(distanceText(half)).toBe("12.50 Km");
  expect(speedText(half)).toBe("25.00 Kmph");
  expect(durationText(-3600, half, "Hrs")).toBe("01:30 Hrs");
  // Its whole way, with the speed of the last part.
  const whole = [{ lat: 0, lng: -0.11229, time: -3600 }, ...half];
  expect([distanceText(whole), speedText(whole)]).toEqual(["25.00 Km", "25.00 Kmph"]);
  // Of two reports that came at once nobody can tell how fast it went.
  expect(speedText([...half, { lat: 0, lng: 0.2, time: 1800 }])).toBe("NA");
  expect([
    distanceText(half.slice(1)),
    speedText(half.slice(1)),
    durationText(-3600, half.slice(1), "Hrs"),
    // Not every machine tells when it left.
    durationText(undefined, half, "Hrs"),
  ]).toEqual(["NA", "NA", "NA", "NA"]);
});
