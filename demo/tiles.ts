import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { geoCentroid, geoMercator, geoPath } from "d3-geo";
import { feature, mesh } from "topojson-client";
import type { GeometryCollection, Topology } from "topojson-specification";
import { townsBetween } from "./places";

type World = Topology<{ countries: GeometryCollection<{ name: string }>; land: GeometryCollection }>;

const atlas = createRequire(import.meta.url).resolve("world-atlas/countries-50m.json");
const world = JSON.parse(readFileSync(atlas, "utf8")) as World;
const countries = feature(world, world.objects.countries);
const borders = mesh(world, world.objects.countries, (a, b) => a !== b);
const countryLabels = countries.features.map((country) => ({
  name: country.properties.name,
  at: geoCentroid(country),
}));

const SIZE = 256;
/** Labels reach into the neighbouring tiles. */
const MARGIN = 90;
const DEEPEST = 19;

const escape = (text: string) => text.replace(/&/g, "&amp;").replace(/</g, "&lt;");

/** The fewest people that give a town its name on the map, by zoom. */
const peopleAt = (zoom: number) => (zoom < 5 ? Infinity : Math.max(4_000_000 / 2.6 ** (zoom - 5), 500));

function degreesOf(zoom: number, x: number, y: number) {
  const tiles = 2 ** zoom;
  const latitude = (row: number) => (Math.atan(Math.sinh(Math.PI * (1 - (2 * row) / tiles))) * 180) / Math.PI;
  const longitude = (column: number) => (column / tiles) * 360 - 180;
  const margin = MARGIN / SIZE;
  return [
    latitude(y + 1 + margin),
    longitude(x - margin),
    latitude(y - margin),
    longitude(x + 1 + margin),
  ] as const;
}

function draw(zoom: number, x: number, y: number): string {
  const size = SIZE * 2 ** zoom;
  const projection = geoMercator()
    .scale(size / (2 * Math.PI))
    .translate([size / 2 - x * SIZE, size / 2 - y * SIZE])
    .clipExtent([
      [-4, -4],
      [SIZE + 4, SIZE + 4],
    ]);
  const path = geoPath(projection).digits(1);
  const inside = ([left, top]: [number, number]) =>
    left > -MARGIN && left < SIZE + MARGIN && top > -20 && top < SIZE + 20;

  const names = zoom < 3 || zoom > 6 ? [] : countryLabels;
  const countryTexts = names.flatMap(({ name, at }) => {
    const point = projection(at);
    if (!point || !inside(point)) return [];
    return [`<text class="c" x="${point[0].toFixed(0)}" y="${point[1].toFixed(0)}">${escape(name)}</text>`];
  });

  const least = peopleAt(zoom);
  const towns = least === Infinity ? [] : townsBetween(...degreesOf(zoom, x, y));
  const townTexts = towns.flatMap((town) => {
    const point = town.population < least ? null : projection(town.loc.coordinates);
    if (!point || !inside(point)) return [];
    const [left, top] = point.map(Math.round) as [number, number];
    const size = town.population > least * 8 ? 13 : 11;
    return [
      `<circle cx="${left}" cy="${top}" r="2"/>` +
        `<text x="${left}" y="${top - 5}" font-size="${size}">${escape(town.name)}</text>`,
    ];
  });

  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}">` +
    `<style>text{font-family:sans-serif;fill:#5d6675;text-anchor:middle;paint-order:stroke;stroke:#f7f6f2;stroke-width:2.5px}` +
    `.c{font-size:12px;fill:#8b93a1;letter-spacing:1px}circle{fill:#8b93a1}</style>` +
    `<rect width="${SIZE}" height="${SIZE}" fill="#d5e4ee"/>` +
    `<path d="${path(countries) ?? ""}" fill="#f7f6f2" stroke="#c3d3de" stroke-width="0.8"/>` +
    `<path d="${path(borders) ?? ""}" fill="none" stroke="#c9c4b8" stroke-dasharray="4 3"/>` +
    `${countryTexts.join("")}${townTexts.join("")}</svg>`
  );
}

const KEPT = 2000;
const kept = new Map<string, string>();

/** Answers /tiles/{z}/{x}/{y}.svg; a tile that cannot be is an empty picture. */
export function serveTile(pathname: string): string {
  const match = /^\/tiles\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(pathname);
  const [zoom, x, y] = (match ?? []).slice(1).map(Number) as [number?, number?, number?];
  if (
    zoom === undefined ||
    x === undefined ||
    y === undefined ||
    zoom > DEEPEST ||
    x >= 2 ** zoom ||
    y >= 2 ** zoom
  ) {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}"/>`;
  }
  const key = `${zoom}/${x}/${y}`;
  let tile = kept.get(key);
  if (!tile) {
    tile = draw(zoom, x, y);
    if (kept.size >= KEPT) kept.delete(kept.keys().next().value!);
    kept.set(key, tile);
  }
  return tile;
}
