import type { Totals } from "@/data/days/totals";
import { decimals } from "./texts";

export * from "@/data/days/totals";

/** A set that stood still had the load 0. */
export const loadText = ({ seconds, load }: Totals) => (seconds > 0 ? decimals(load) : 0);
