import { round } from "es-toolkit";
import { numberOf } from "@/data/lenient";

/** In degrees. */
export interface Position {
  lat: number;
  lng: number;
}

/** What stands somewhere; pages hand on what the platform knows, and that may be a text or nothing. */
export interface Placed {
  lat?: unknown;
  lng?: unknown;
}

/** Across the date line, east is less than west. */
export interface Bounds {
  north: number;
  south: number;
  east: number;
  west: number;
}

interface Size {
  width: number;
  height: number;
}

export const DEEPEST_ZOOM = 21;
const TILE = 256;
const EARTH_RADIUS = 6_378_137;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Where something stands; nothing for what never told its place, which the platform keeps as 0, 0. */
export function positionOf(point: Placed): Position | undefined {
  const lat = numberOf(point.lat);
  const lng = numberOf(point.lng);
  const isPlace = Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && (lat !== 0 || lng !== 0);
  return isPlace ? { lat, lng } : undefined;
}

/** In degrees, to a centimetre. */
export const positionText = ({ lat, lng }: Position) => `${lat.toFixed(7)}, ${lng.toFixed(7)}`;

/** Names a place to about a kilometre: the address of a vehicle changes with it. */
export const neighbourhoodOf = ({ lat, lng }: Placed) =>
  [lat, lng].map((degrees) => round(numberOf(degrees), 2)).join();

const positionsOf = (points: readonly Placed[]) => points.flatMap((point) => positionOf(point) ?? []);

/** The smallest box that holds all points, across the date line where that is shorter. */
export function boundsOf(points: readonly Placed[]): Bounds | undefined {
  const positions = positionsOf(points);
  if (positions.length === 0) return undefined;
  let south = 90;
  let north = -90;
  for (const { lat } of positions) {
    south = Math.min(south, lat);
    north = Math.max(north, lat);
  }
  const around = positions.map(({ lng }) => lng).sort((one, other) => one - other);
  // The box leaves out the widest gap between two neighbours.
  let west = around[0]!;
  let east = around[around.length - 1]!;
  let widest = west + 360 - east;
  for (let index = 1; index < around.length; index++) {
    const gap = around[index]! - around[index - 1]!;
    if (gap > widest) [widest, west, east] = [gap, around[index]!, around[index - 1]!];
  }
  return { north, south, east, west };
}

const spanOf = ({ east, west }: Bounds) => (east < west ? east - west + 360 : east - west);

export function centerOf(bounds: Bounds): Position {
  const lng = bounds.west + spanOf(bounds) / 2;
  return { lat: (bounds.north + bounds.south) / 2, lng: lng > 180 ? lng - 360 : lng };
}

/** A latitude's place on the map's square world, from -π/2 to π/2. */
function projected(lat: number): number {
  const sine = Math.sin(radians(lat));
  const y = Math.log((1 + sine) / (1 - sine)) / 2;
  return Math.max(Math.min(y, Math.PI), -Math.PI) / 2;
}

const sideZoom = (pixels: number, fraction: number) =>
  fraction === 0 ? DEEPEST_ZOOM : Math.floor(Math.log2(pixels / TILE / fraction));

/** The deepest zoom at which the bounds fit into a map of that size; 0, which chooses none, without bounds. */
export function getBoundsZoomLevel(bounds: Bounds | undefined, { width, height }: Size): number {
  if (!bounds) return 0;
  const latitudes = (projected(bounds.north) - projected(bounds.south)) / Math.PI;
  const zoom = Math.min(sideZoom(height, latitudes), sideZoom(width, spanOf(bounds) / 360), DEEPEST_ZOOM);
  return Math.max(zoom, 0);
}

/** The length of a path in metres. */
export function pathLength(path: readonly Position[]): number {
  let length = 0;
  for (let index = 1; index < path.length; index++) {
    const from = path[index - 1]!;
    const to = path[index]!;
    const half =
      Math.sin(radians(to.lat - from.lat) / 2) ** 2 +
      Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * Math.sin(radians(to.lng - from.lng) / 2) ** 2;
    length += 2 * EARTH_RADIUS * Math.asin(Math.min(Math.sqrt(half), 1));
  }
  return length;
}
