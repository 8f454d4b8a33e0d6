import { decimals } from "@/data/days/texts";
import type { Totals } from "@/data/days/totals";
import { isCorvane } from "@/data/generator-figures";

/** For the files that write a 0 as they write a missing value. */
export const unlessZero = (value: number | undefined, isFile: boolean) =>
  isFile && value === 0 ? undefined : value;

/** The units in titles such as "Runhour (HH:MM:SS)" and "(Litre/Hr)". */
export const hourUnitsOf = (vendor_id: unknown) =>
  isCorvane(vendor_id) ? { clock: "(SMU)", hour: "SMU" } : { clock: "(HH:MM:SS)", hour: "Hr" };

/** Without run time it is the number 0. */
export const loadText = ({ seconds, load }: Totals) => (seconds > 0 ? decimals(load) : 0);
