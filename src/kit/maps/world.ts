import { geoArea, geoCentroid, geoEquirectangular, geoPath } from "d3-geo";
import { maxBy } from "es-toolkit";
import type { FeatureCollection, MultiPolygon, Polygon } from "geojson";
import codes from "i18n-iso-countries/codes.json";
import { feature } from "topojson-client";
// The coarser outlines lack small countries such as Singapore and Bahrain.
import outlines from "world-atlas/countries-50m.json?raw";

/** The units of everything below. */
export const WORLD_SIZE = { width: 1000, height: 400 };

const ANTARCTICA = "010";

const topology = JSON.parse(outlines) as Parameters<typeof feature>[0];
const all = feature(topology, topology.objects["countries"]!) as FeatureCollection<Polygon | MultiPolygon>;
const countries = { ...all, features: all.features.filter(({ id }) => id !== ANTARCTICA) };
const projection = geoEquirectangular().fitSize([WORLD_SIZE.width, WORLD_SIZE.height], countries);

/** All countries as one SVG path. */
export const worldPath = geoPath(projection).digits(1)(countries) ?? "";

/** The middle of the mainland of a country, by its two-letter code: far islands would draw it into the sea. */
export function placeOfCountry(code: string): [x: number, y: number] | undefined {
  const number = codes.find(([letters]) => letters === code.toUpperCase())?.[2];
  const parts = countries.features
    .filter(({ id }) => number && id === number)
    .flatMap(({ geometry }) => (geometry.type === "Polygon" ? [geometry.coordinates] : geometry.coordinates))
    .map((coordinates): Polygon => ({ type: "Polygon", coordinates }));
  const mainland = maxBy(parts, geoArea);
  return (mainland && projection(geoCentroid(mainland))) ?? undefined;
}
