import { withTimeout } from "es-toolkit";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { settings } from "@/data/settings";
import type { Position } from "./geometry";

const LONGEST_LOOK_UP = 10_000;

/** One answer of the place service, the most exact one first. */
export interface Place extends Position {
  /** The whole address in one line. */
  formatted_address: string;
  /** What was found: "street_address", "route", "locality" ... */
  types: string[];
  /** The address in its parts, from the house to the country. */
  address_components: { long_name: string; types: string[] }[];
}

async function ask(path: string): Promise<Place[]> {
  const request = async () => {
    // Another service than the platform: it gets neither the session's cookie nor a token.
    const reply = await fetch(settings.MAP_PLACES_URL + path, { credentials: "omit" });
    return reply.ok ? ((await reply.json()) as { results?: Place[] } | null) : null;
  };
  const answer = await withTimeout(request, LONGEST_LOOK_UP).catch(() => null);
  if (!answer) throw new RequestFailure("failed", "The place service doesn't answer.");
  return answer.results ?? [];
}

/** What stands at a position. Rejects when the service can't be asked. */
export const geocodePosition = ({ lat, lng }: Position) => ask(`reverse?lat=${lat}&lng=${lng}`);

/** Places by the beginning of their name. Rejects when the service can't be asked. */
export const findPlaces = (text: string) => ask(`search?text=${encodeURIComponent(text)}`);

const leftOut = ["plus_code", "street_number", "country", "postal_code"];

/** The short address of a position; empty when there is none. Rejects when the service can't be asked. */
export async function shortAddressOf(position: Position): Promise<string> {
  const [place] = await geocodePosition(position);
  return (place?.address_components ?? [])
    .filter(({ types }) => !types.some((type) => leftOut.includes(type)))
    .map(({ long_name }) => long_name)
    .join(", ");
}

/** The same; empty also when the service fails. */
export const reverseGeocodeAddress = (position: Position) => shortAddressOf(position).catch(() => "");

/** The whole address of a position; empty when there is none. Rejects when the service can't be asked. */
export async function formattedAddressOf(position: Position): Promise<string> {
  const [place] = await geocodePosition(position);
  return place?.formatted_address ?? "";
}

/** The same; empty also when the service fails. */
export const reverseGeocode = (position: Position) => formattedAddressOf(position).catch(() => "");

const exactFirst = ["street_address", "route", "locality"];

/** The whole address of a position, of the most exact kind there is. Rejects when the service can't be asked. */
export async function addressOf(position: Position): Promise<string | undefined> {
  const places = await geocodePosition(position);
  const kind = exactFirst.find((type) => places.some(({ types }) => types.includes(type)));
  const place = kind ? places.find(({ types }) => types.includes(kind)) : places[0];
  return place?.formatted_address;
}
