import { isPellmoraThing } from "@/data/categories";
import { kindOf } from "@/data/categories/kinds";
import type { Thing } from "@/data/records";

/** A station that is held to limits, or what stands beside one. */
export const isPollution = ({ category }: Thing, vendor_id: number | undefined) =>
  kindOf(category)?.role !== undefined && !isPellmoraThing(category, vendor_id);
