import { ThingCategoryId } from "@/data/records";

export const { generator: GENERATOR, vehicle: VEHICLE, electricVehicle: ELECTRIC } = ThingCategoryId;

export type TripCategory = typeof GENERATOR | typeof VEHICLE | typeof ELECTRIC;

export const hasTrips = (category: number | undefined): category is TripCategory =>
  category === GENERATOR || category === VEHICLE || category === ELECTRIC;

export type PageType = "trips" | "daily";

/** Nothing for a word that names neither. */
export function pageTypeOf(pathname: string): PageType | undefined {
  const segment = /\/trip-view\/([^/]+)/.exec(pathname)?.[1] ?? "trips";
  return segment === "trips" || segment === "daily" ? segment : undefined;
}
