import { isPellmoraThing } from "@/data/categories";
import { accessoryCategories, stationCategories, type Thing } from "@/data/records";

const pollutionThingCats: number[] = [...stationCategories, ...accessoryCategories];

/** A station that is held to limits, or what stands beside one. */
export const isPollution = ({ category }: Thing, vendor_id: number | undefined) =>
  pollutionThingCats.includes(category) && !isPellmoraThing(category, vendor_id);
