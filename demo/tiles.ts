/*
 * Draws map tiles as SVG text and keeps the latest ones. `serveTile` checks the path and asks
 * `draw` for a tile that is not kept; `draw` sets up one Mercator projection that the land,
 * borders, roads and names share, while the streets get the tile's numbers instead. Shapes and
 * towns are looked up by a region somewhat larger than the tile, so that what crosses an edge is
 * drawn on both sides of it.
 */
import { geoMercator, geoPath, type GeoPath, type GeoProjection } from "d3-geo";
import type { Geometry } from "geojson";
import { bordersWithin, countryLabels, landWithin, type Region } from "./map-shapes";
import { streets } from "./map-streets";
import { townsBetween } from "./places";
import { neighboursOf, roadBetween } from "./world/roads";

const SIZE = 256;
/** Labels reach into the neighbouring tiles. */
const MARGIN = 90;
const DEEPEST = 19;
const ROADS_FROM = 9;
/**
 * Pixels at the deepest zoom. It is also the margin by which lines are clipped outside the tile.
 */
const WIDEST_ROAD = 32;

/**
 * The ampersand must go first, or the one in "&lt;" would be escaped again.
 */
const escape = (text: string) => text.replace(/&/g, "&amp;").replace(/</g, "&lt;");

/** The fewest people that give a town its name on the map, by zoom. */
const peopleAt = (zoom: number) => (zoom < 5 ? Infinity : Math.max(4_000_000 / 2.8 ** (zoom - 5), 500));

/**
 * The margin is in parts of a tile, not in pixels or degrees.
 */
function regionOf(zoom: number, x: number, y: number, margin: number): Region {
  const tiles = 2 ** zoom;
  // The inverse of the Mercator projection. At zoom 1, row 1 gives sinh(0), the equator, and row 0
  // gives about 85.05 degrees north.
  const latitude = (row: number) => (Math.atan(Math.sinh(Math.PI * (1 - (2 * row) / tiles))) * 180) / Math.PI;
  const longitude = (column: number) => (column / tiles) * 360 - 180;
  // Rows count from the north, so the southern edge comes from y + 1. The order is south, west,
  // north, east.
  return [latitude(y + 1 + margin), longitude(x - margin), latitude(y - margin), longitude(x + 1 + margin)];
}

type Point = [left: number, top: number];
/**
 * Labels are wide but low, so 20 pixels are enough above and below.
 */
const isNear = ([left, top]: Point) => left > -MARGIN && left < SIZE + MARGIN && top > -20 && top < SIZE + 20;

function countryNames(zoom: number, projection: GeoProjection): string {
  if (zoom < 3 || zoom > 6) return "";
  return countryLabels()
    .flatMap(({ name, at, area }) => {
      const point = projection(at);
      // Compares a rough width of the country in pixels with 5 pixels for each letter. At zoom 3
      // the scale is about 326, so a name of ten letters needs a root of the area above 0.153.
      const hasRoom = Math.sqrt(area) * projection.scale() > name.length * 5;
      if (!point || !hasRoom || !isNear(point)) return [];
      return [`<text class="c" x="${point[0].toFixed(0)}" y="${point[1].toFixed(0)}">${escape(name)}</text>`];
    })
    .join("");
}

function townNames(zoom: number, region: Region, projection: GeoProjection): string {
  // At zoom 5 this is 4,000,000 people, at zoom 7 about 510,000; it never falls below 500.
  const least = peopleAt(zoom);
  if (least === Infinity) return "";
  const towns = townsBetween(...region).flatMap(({ name, population, loc }) => {
    const point = population < least ? null : projection(loc.coordinates);
    // Neighbouring tiles lie a whole 256 pixels apart, so rounding leaves the distances between
    // towns alike in each of them.
    return point ? [{ name, population, left: Math.round(point[0]), top: Math.round(point[1]) }] : [];
  });
  type Town = (typeof towns)[number];
  // Every tile decides alike, whichever of the two it shows.
  const isCovered = (town: Town) =>
    towns.some(
      (other) =>
        other.population > town.population &&
        Math.abs(other.left - town.left) < 48 &&
        Math.abs(other.top - town.top) < 15,
    );
  const drawTown = ({ name, population, left, top }: Town) => {
    const size = population > least * 8 ? 13 : 11;
    return `<circle cx="${left}" cy="${top}" r="2"/><text x="${left}" y="${top - 5}" font-size="${size}">${escape(name)}</text>`;
  };
  // `isCovered` looks at the towns outside the tile too, so a larger one next door still hides a
  // smaller one here. Of two with equal population neither hides the other.
  return towns
    .filter((town) => isNear([town.left, town.top]) && !isCovered(town))
    .map(drawTown)
    .join("");
}

/** The roads on which the demo's vehicles drive. */
function roads(zoom: number, [south, west, north, east]: Region, path: GeoPath): string {
  if (zoom < ROADS_FROM) return "";
  const drawn = new Set<string>();
  const lines: string[] = [];
  // The extra 0.3 degrees find roads that cross the tile although their towns lie outside it.
  for (const town of townsBetween(south - 0.3, west - 0.3, north + 0.3, east + 0.3)) {
    for (const neighbour of neighboursOf(town)) {
      // Sorting makes both directions one key: 12 to 7 and 7 to 12 both give "7,12", so the road
      // is drawn once.
      const key = [town.cityId, neighbour.cityId].toSorted((a, b) => a - b).join();
      if (drawn.has(key)) continue;
      drawn.add(key);
      // GeoJSON puts the longitude first.
      const coordinates = roadBetween(town, neighbour).map(({ latitude, longitude }) => [
        longitude,
        latitude,
      ]);
      lines.push(path({ type: "LineString", coordinates }) ?? "");
    }
  }
  // The steady growth rules at first and the doubling takes over near the end: 1.5 at zoom 9, 8.7
  // at 17, then 16 at 18 and 32 at 19.
  const width = Math.max(1.5 + (zoom - ROADS_FROM) * 0.9, WIDEST_ROAD / 2 ** (DEEPEST - zoom));
  const way = `<path d="${lines.join("")}" fill="none" stroke-linecap="round"`;
  return `${way} stroke="#d9d3c5" stroke-width="${width + 1.6}"/>${way} stroke="#fff" stroke-width="${width}"/>`;
}

function draw(zoom: number, x: number, y: number): string {
  const size = SIZE * 2 ** zoom;
  // The scale makes the whole world `size` pixels wide, and the shift brings this tile's upper
  // left corner to 0, 0. The clip reaches beyond the tile so that the cut ends of lines stay out
  // of sight.
  const projection = geoMercator()
    .scale(size / (2 * Math.PI))
    .translate([size / 2 - x * SIZE, size / 2 - y * SIZE])
    // The outlines are fine enough to be drawn straight from point to point.
    .precision(0)
    .clipExtent([
      [-WIDEST_ROAD, -WIDEST_ROAD],
      [SIZE + WIDEST_ROAD, SIZE + WIDEST_ROAD],
    ]);
  const path = geoPath(projection).digits(1);
  const outline = (shapes: Geometry[]) => shapes.map((shape) => path(shape) ?? "").join("");
  const region = regionOf(zoom, x, y, MARGIN / SIZE);
  const land = outline(landWithin(region));
  // Later parts cover earlier ones, so the names come last. The land's outline also clips the
  // streets, which keeps them off the water.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}">` +
    `<style>text{font-family:sans-serif;fill:#5d6675;text-anchor:middle;paint-order:stroke;stroke:#f7f6f2;stroke-width:2.5px}` +
    `.c{font-size:12px;fill:#8b93a1;letter-spacing:1px}.s{font-size:4.5px;fill:#8b93a1;stroke:none}circle{fill:#8b93a1}</style>` +
    `<rect width="${SIZE}" height="${SIZE}" fill="#d5e4ee"/>` +
    `<path id="land" d="${land}" fill="#f7f6f2" stroke="#c3d3de" stroke-width="0.8"/>` +
    `<clipPath id="dry"><use href="#land"/></clipPath><g clip-path="url(#dry)">${streets(zoom, x, y, SIZE)}</g>` +
    `<path d="${outline(bordersWithin(region))}" fill="none" stroke="#c9c4b8" stroke-dasharray="4 3"/>` +
    roads(zoom, region, path) +
    countryNames(zoom, projection) +
    townNames(zoom, region, projection) +
    `</svg>`
  );
}

const KEPT = 2000;
const kept = new Map<string, string>();

/** Answers /tiles/{z}/{x}/{y}.svg; a tile that cannot be is an empty picture. */
export function serveTile(pathname: string): string {
  const match = /^\/tiles\/(\d+)\/(\d+)\/(\d+)\.svg$/.exec(pathname);
  // A path that doesn't match leaves zoom at Infinity, which the next check turns into the empty
  // picture.
  const [zoom = Infinity, x = 0, y = 0] = (match ?? []).slice(1).map(Number);
  // Zoom 2 has the columns and rows 0 to 3. The pattern admits digits alone, so there is nothing
  // below 0 to check.
  if (zoom > DEEPEST || x >= 2 ** zoom || y >= 2 ** zoom) {
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}"/>`;
  }
  const key = `${zoom}/${x}/${y}`;
  let tile = kept.get(key);
  if (!tile) {
    tile = draw(zoom, x, y);
    // A Map keeps the order of insertion, so the tile drawn longest ago goes. Being served again
    // doesn't make a tile younger.
    if (kept.size >= KEPT) kept.delete(kept.keys().next().value!);
    kept.set(key, tile);
  }
  return tile;
}
