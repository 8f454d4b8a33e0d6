import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { geoArea, geoBounds, geoCentroid } from "d3-geo";
import type { FeatureCollection, Geometry, LineString, Polygon } from "geojson";
import { once } from "es-toolkit";
import { feature, mesh } from "topojson-client";

type World = Parameters<typeof mesh>[0];
type Countries = FeatureCollection<Geometry, { name: string }>;

const readWorld = once(() => {
  const atlas = createRequire(import.meta.url).resolve("world-atlas/countries-50m.json");
  const world = JSON.parse(readFileSync(atlas, "utf8")) as World;
  const { features } = feature(world, world.objects.countries!) as Countries;
  return { world, countries: features };
});

/** South, west, north and east in degrees. */
export type Region = readonly [south: number, west: number, north: number, east: number];

interface Bounded<Shape> {
  shape: Shape;
  region: Region;
}

function bounded<Shape extends Geometry>(shape: Shape): Bounded<Shape> {
  const [[west, south], [east, north]] = geoBounds(shape);
  return { shape, region: [south, west, north, east] };
}

/** Land and borders in pieces, so that a tile draws only what it shows. */
const land = once(() =>
  readWorld().countries.flatMap(({ geometry }) => {
    const parts =
      geometry.type === "MultiPolygon" ? geometry.coordinates : [(geometry as Polygon).coordinates];
    return parts.map((coordinates) => bounded<Polygon>({ type: "Polygon", coordinates }));
  }),
);
const borders = once(() => {
  const { world } = readWorld();
  const lines = mesh(
    world,
    world.objects.countries as Parameters<typeof mesh>[1],
    (a, b) => a !== b,
  ).coordinates;
  return lines.map((coordinates) => bounded<LineString>({ type: "LineString", coordinates }));
});

export const countryLabels = once(() =>
  readWorld().countries.map((country) => ({
    name: country.properties.name,
    at: geoCentroid(country),
    /** On a globe of radius 1. */
    area: geoArea(country),
  })),
);

function touches([south, west, north, east]: Region, [low, left, high, right]: Region): boolean {
  // Bounds whose west lies east of their east cross the date line.
  const wide = west > east;
  return (
    south <= high && north >= low && (wide ? west <= right || east >= left : west <= right && east >= left)
  );
}

const within = <Shape>(shapes: Bounded<Shape>[], region: Region) =>
  shapes.filter((shape) => touches(shape.region, region)).map(({ shape }) => shape);

export const landWithin = (region: Region) => within(land(), region);
export const bordersWithin = (region: Region) => within(borders(), region);
