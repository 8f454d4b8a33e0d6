import { isPellmoraThing } from "@/data/categories";
import { ThingCategoryId as Category, type Thing } from "@/data/records";

const pollutionThingCats: number[] = [
  Category.cemsStation,
  Category.aaqmsStation,
  Category.eqmsStation,
  Category.ipCamera,
  Category.displayBoard,
];

/** A station that is held to limits, or what stands beside one. */
export const isPollution = ({ category }: Thing, vendor_id: number | undefined) =>
  pollutionThingCats.includes(category) && !isPellmoraThing(category, vendor_id);
