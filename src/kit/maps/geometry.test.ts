import { expect, test } from "vitest";
import { boundsOf, centerOf, getBoundsZoomLevel, pathLength } from "./geometry";

const at = (lat: unknown, lng: unknown) => ({ lat, lng });
const phone = { width: 390, height: 600 };

test.each([
  ["nothing", [], undefined, 0],
  ["one point", [at(18.5, 73.9)], { lat: 18.5, lng: 73.9 }, 21],
  ["points at one place", [at(18.5, 73.9), at("18.5", "73.9")], { lat: 18.5, lng: 73.9 }, 21],
  ["points over a country", [at(13.1, 80.3), at(28.6, 77.2), at(20, 78)], { lat: 20.85, lng: 78.75 }, 5],
  ["both sides of the date line", [at(-17, 170), at(-17, -170)], { lat: -17, lng: 180 }, 4],
  ["things without a place", [at(null, ""), at(0, 0), at(95, 1), at(18, 74)], { lat: 18, lng: 74 }, 21],
])("a map shows %s", (_, points, center, zoom) => {
  const bounds = boundsOf(points);
  expect(bounds && centerOf(bounds)).toEqual(center);
  expect(getBoundsZoomLevel(bounds, phone)).toBe(zoom);
});

test("a map without a size yet still has a zoom", () => {
  const bounds = boundsOf([at(28.6, 77.2), at(13.1, 80.3)]);
  expect(getBoundsZoomLevel(bounds, { width: 0, height: 0 })).toBe(0);
});

test("a path is as long as its way over the ground", () => {
  expect(pathLength([])).toBe(0);
  // A degree of latitude there and back.
  expect(pathLength([at(18, 74), at(19, 74), at(18, 74)] as never)).toBeCloseTo(222_639, 0);
  // In Oslo a degree of longitude is half as long.
  expect(pathLength([at(60, 10), at(60, 11)] as never)).toBeCloseTo(55_659, -1);
});
