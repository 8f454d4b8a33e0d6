import { expect, it } from "vitest";
import { bandColour, buildGaugeConfig, type GaugeOptions } from "./gauge";

it.each<[GaugeOptions["seriesValue"], number]>([
  ["NA", 10],
  [5, 10],
  [60, 60],
  [135, 120],
])("the needle of %s rests at %i", (seriesValue, drawn) => {
  const { series_data } = buildGaugeConfig({
    seriesValue,
    min: 10,
    max: 120,
    height: 100,
    paneSize: 80,
    paneStartAngle: -90,
    paneEndAngle: 90,
    paneCenter: ["50%", "50%"],
  });
  expect(series_data).toMatchObject([{ data: [drawn] }]);
});

it.each([
  [45, "grey"],
  [50, "red"],
  [55, "green"],
  [60, "green"],
  [100, "red"],
])("the mark at %i is %s", (value, colour) => {
  const bands = [
    { color: "red", ranges: [50, 100] },
    { color: "green", ranges: [55, 60] },
  ] as const;
  expect(bandColour(bands, value, "grey")).toBe(colour);
});
